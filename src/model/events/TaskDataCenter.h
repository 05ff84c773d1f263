#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/PlayerStore.h"
#include "model/events/TaskProxy.h"
#include "util/OrderedMap.h"
#include "util/Property.h"

namespace KorvGame {

namespace PB::Table {
class TaskPB;
}

// A task with its row.
struct TaskItemData {
  TaskPtr task;
  std::shared_ptr<const PB::Table::TaskPB> taskPB;
};

// The tasks as one list, with that of the main line kept apart.
class TaskDataCenter : public PlayerStore<TaskDataCenter> {
 public:
  using Item = std::shared_ptr<TaskItemData>;
  static constexpr int cMainLineType = 1;  // TaskPB.Type

  int GetDataCount() const;
  int GetFinishedTaskNum() const;
  Item GetTopData() const;       // none without a task of the main line
  Item GetMainlineData() const;  // never none, but its task may be
  Item GetItemDataByIndex(int index) const;
  Item GetItemDataByCfgID(int cfgID) const;

  void RemoveData(int cfgID);
  void ClearData();  // the main line stays
  void ResetData(const std::vector<TaskPtr>& taskLst);
  void UpdateItems(const std::vector<TaskPtr>& taskLst);
  void UpdateItem(const TaskPtr& task);

  KORV_STORED(bool, IsOpenWnd);

 private:
  void UpdateTask(const TaskPtr& task);
  void AssertMainLine(const std::vector<TaskPtr>& taskLst) const;

  OrderedMap<int, Item> dicTaskData;
  Item mainlineTaskData = std::make_shared<TaskItemData>();
};

// What a task asks for, in words.
class TaskUtil {
 public:
  static std::string GetTaskShortName(const PB::Table::TaskPB& cfg, bool isShort);
  static std::string GetTaskShortName(int taskCfgId);  // empty for an unknown task
  static int _parse(const std::string& src);           // 0 for what is no number
};

}  // namespace KorvGame
