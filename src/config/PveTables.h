/*
 * Finds rows by columns other than the key, which stays ID for these tables. The lookups scan
 * DataList from front to back through First or All, so their cost grows with the table. A list
 * comes back as a new vector of shared rows, which a caller may sort without disturbing the table.
 * Conditions with a name have a miss reported as a warning.
 */
#pragma once
// The campaign's stages and the rewards of its rankings.

#include "config/TableBase.h"
#include "config/records/PveRecords.pb.h"

namespace KorvGame::PB::Table {

class PveStageTable : public TableBase<PveStagePB, PveStageData, PveStageTable> {
 public:
  int GetChapterStageNum(int chapter) const {
    HOTFIX(this, chapter);
    // Builds the whole list only to count it; a chapter without stages gives 0 and a warning.
    return int(GetChapterStageInfo(chapter).size());
  }
  Rows GetChapterStageInfo(int chapter) const {
    HOTFIX(this, chapter);
    return All(Is{&PveStagePB::group, chapter, "Group"});
  }
};

class PveStageRewardTable : public TableBase<PveStageRewardPB, PveStageRewardData, PveStageRewardTable> {
 public:
  Rows GetDataBySectionID(int section) const {
    HOTFIX(this, section);
    return All(Is{&PveStageRewardPB::section, section, "section"});
  }
};

class PveStageRoadTable : public TableBase<PveStageRoadPB, PveStageRoadData, PveStageRoadTable> {
 public:
  Rows GetRoadDataByGroupID(int group) const {
    HOTFIX(this, group);
    return All(Is{&PveStageRoadPB::group, group, "Group"});
  }
};

class ActivityPveRangeTable : public TableBase<ActivityPveRangePB, ActivityPveRangeData, ActivityPveRangeTable> {
 public:
  Rows GetDatasByTpye(int type) const {
    HOTFIX(this, type);
    // Without a name in the condition an unknown type gives an empty list and no warning;
    // GetRangeIdByTypeAndValue logs its own error.
    return All(Is{&ActivityPveRangePB::type, type});
  }
  Row GetRangeIdByTypeAndValue(int type, int value) const;
};

class ActivityPveRewardPointTable
    : public TableBase<ActivityPveRewardPointPB, ActivityPveRewardPointData, ActivityPveRewardPointTable> {
 public:
  Row GetDataByLv(int level) const {
    HOTFIX(this, level);
    // Level isn't the key, so of two rows with one level the earlier answers.
    return First(Is{&ActivityPveRewardPointPB::level, level, "Level"});
  }
};

class ActivityPveRewardRankTable
    : public TableBase<ActivityPveRewardRankPB, ActivityPveRewardRankData, ActivityPveRewardRankTable> {
 public:
  // Compares rangeId with the column checkpoint and levelId with level; one row must fit both.
  Row GetDataByRangeIdAndLevel(int rangeId, int levelId) const;
};

}  // namespace KorvGame::PB::Table

namespace KorvGame {
using PB::Table::PveStageTable, PB::Table::PveStagePB, PB::Table::PveStageRewardTable, PB::Table::PveStageRewardPB,
    PB::Table::PveStageRoadTable, PB::Table::PveStageRoadPB, PB::Table::ActivityPveRangeTable,
    PB::Table::ActivityPveRangePB, PB::Table::ActivityPveRewardPointTable, PB::Table::ActivityPveRewardPointPB,
    PB::Table::ActivityPveRewardRankTable, PB::Table::ActivityPveRewardRankPB;
}  // namespace KorvGame
