#pragma once
// Tasks, daily tasks with their boxes, and the newbie guide.

#include "config/TableBase.h"
#include "config/records/TaskRecords.pb.h"

namespace KorvGame::PB::Table {

class TaskTable : public TableBase<TaskPB, TaskData, TaskTable> {};
class DailyTaskTable : public TableBase<DailyTaskPB, DailyTaskData, DailyTaskTable> {};

class DailyTaskRewardTable : public TableBase<DailyTaskRewardPB, DailyTaskRewardData, DailyTaskRewardTable> {
 public:
  // The points of all boxes, each once, in the file's order. A window has one box for each.
  std::vector<int> ScoreSection;

  void LoadTable(const File& tableData) override;
  void Destroy() override;
  void InitScoreSection();
  Row GetDataByLevelAndPoint(int level, int point) const;
  Rows GetDataByLevel(int level) const {
    HOTFIX(this, level);
    return All(Is{&DailyTaskRewardPB::level, level, "level"});
  }
};

class NewbieGuideTable : public TableBase<NewbieGuidePB, NewbieGuideData, NewbieGuideTable> {
 public:
  // The scene of the guide that an event starts. Without a second parameter those of the rows don't matter.
  Row GetDataByTypeAndParamet(int type, int scene, int parametOne, const KvField* parametTwo = nullptr) const;
  Rows GetDataByType(int type) const {
    HOTFIX(this, type);
    return All(Is{&NewbieGuidePB::type, type});
  }
  Rows GetDataByGroup(int group) const {
    HOTFIX(this, group);
    return All(Is{&NewbieGuidePB::group, group});
  }
};

class NewbieGuideSubTable : public TableBase<NewbieGuideSubPB, NewbieGuideSubData, NewbieGuideSubTable> {};

class GuideTipsTable : public TableBase<GuideTipsPB, GuideTipsData, GuideTipsTable> {
 public:
  std::string GetRandomKey() const;  // empty when there are no tips
};

}  // namespace KorvGame::PB::Table

namespace KorvGame {
using PB::Table::TaskTable, PB::Table::TaskPB, PB::Table::DailyTaskTable, PB::Table::DailyTaskPB,
    PB::Table::DailyTaskRewardTable, PB::Table::DailyTaskRewardPB, PB::Table::NewbieGuideTable,
    PB::Table::NewbieGuidePB, PB::Table::NewbieGuideSubTable, PB::Table::NewbieGuideSubPB, PB::Table::GuideTipsTable,
    PB::Table::GuideTipsPB;
}  // namespace KorvGame
