#pragma once
// How far the player has come in the campaign. Stages count from 1 through all chapters.

#include <map>

#include "config/PveTables.h"
#include "core/LoadTicket.h"
#include "core/PlayerStore.h"
#include "engine/SceneObject.h"
#include "model/military/PVENotifyPublic.h"
#include "protocol/Campaign.pb.h"

namespace KorvGame {

// What came of one battle.
struct PVEStageResultVO {
  int id = 0;  // the stage
  bool result = false;
  int star = 0, own_lost_power = 0, enemy_lost_power = 0;
  std::vector<PB::Proto::ItemsField> items;
  int score = 0;
};

// The contest of the rankings.
struct PVERankVO {
  int Rank = 0;  // by stages, from 1; 0: none
  bool IsActivity = false;
  int ActivityTime = 0;  // when that changes
  void UpdateVO(const PB::Proto::PVELeaderboardPush& data);
};

// What a band of places gets.
struct PVERankRewardVO {
  PVERankRewardVO() = default;
  PVERankRewardVO(const ActivityPveRangePB& range, const PB::Table::ItemList& items);
  std::string Title;
  std::vector<PB::Table::ItemField> Items;
};

class PVEDataMgr : public PlayerStore<PVEDataMgr> {
 public:
  static constexpr int kStarsOfStage = 3;

  PVEDataMgr();

  int MaxChapterID = 0, curStageID = 0;  // of the stage to win next: its chapter, and its place there from 1
  int newestStageID = 1;                 // that stage; one more than there are when all are won
  int ChapterID = 0, StageID = 0;        // that the player looks at
  Ref<SceneObject> CurrentClickStage;
  int RemainNum = 0;  // attempts
  PVERankVO PVERankData;
  std::vector<int> sectionNum;  // the chapters; none before the server's first list

  // The battle is decided at once, and the march to it is only for the eye.
  int fightStageID = 0;
  int createMarchID = 0;
  bool isMarching = false;  // until its result is shown
  int marchStartTime = 0, marchEndTime = 0;
  bool isShowPVEResultWindow = false;
  Callbacks<> OnMarchOver;

  int GetMissionStarData(int id) const;
  int GetMissionScore(int id) const;
  int GetSectionStageNum(int section) const;
  int GetSectionStarNum(int section) const;
  PveStageTable::Rows GetChapterStageInfo(int chapter) const;
  PveStageTable::Rows GetChapterStageInfo() const;
  static PveStageTable::Row GetStage(int id);
  static std::optional<Vec2> GetStagePosition(const PveStagePB& stage);  // in its chapter's view
  int GetMarchTime(int id) const;                                        // there and back
  bool IsChapterLock(int chapterID) const;
  bool IsStageOpen(int id) const;
  bool IsMarchInCurrChapter() const;

  std::string GetSectionName(int num) const;
  std::string GetMaxChapterName() const;    // a language key
  std::string GetMaxChapterStarts() const;  // "10/24"
  std::string GetStageNameByID(int id) const;
  std::string GetStageMaxName() const;  // of the furthest that is won
  std::string GetStageMaxName(int id) const;

  void ResetStarData(const google::protobuf::RepeatedPtrField<PB::Proto::PVEStageInfo>& list);
  void UpdateStarData(int id, int star);  // these only ever raise
  void UpdateScoreData(int id, int score);
  void UpdateRemainNum(int remainNum);  // newer than what a battle that is still shown has left
  void UpdateActInfo(const PB::Proto::PVELeaderboardPush& push);

  // Each ends in ShowRankReward.
  void InitStageRewardList(std::vector<PB::Proto::AttrKV> tholds);
  void InitScoreRewardList();

  // Plays out a battle, whether the player stays in the scene or not.
  void ShowPveStageResultWindow(int stageID, const PB::Proto::PVEStageBattleResp& resp);
  void Clear();  // at every leaving of the scene: all of it stays

 private:
  void FindCurrentStage();
  void ShowBattleEffect(bool isVictory);
  void ApplyResult(int stageID, const PB::Proto::PVEStageBattleResp& resp);

  std::map<int, int> starDic, scoreDic, sectionStageNumDic;
  std::optional<int> remainAfterBattle_;
  LoadTicket battle_;
};

}  // namespace KorvGame
