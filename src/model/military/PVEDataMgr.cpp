/*
 * Holds the player's progress through the campaign, answers questions about stages and chapters
 * from it and the tables, and plays a battle's result out over time. ResetStarData loads the
 * server's list, counts the stages of each chapter the first time, and has FindCurrentStage work
 * out which stage comes next. A battle's reply goes to ShowPveStageResultWindow, which holds the
 * result back until the march has had time to arrive. Then ApplyResult writes it into the same
 * maps, finds the current stage again and tells the listeners.
 */
#include "model/military/PVEDataMgr.h"

#include "assets/EffectMgr.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/GlobalEventMgr.h"
#include "scenes/FromAbove.h"
#include "scenes/SceneMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/Parse.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {
namespace {

int StageValue(const std::map<int, int>& values, int key) {
  const auto found = values.find(key);
  return found == values.end() ? 0 : found->second;
}

// "2-8": names take eight stages to a chapter for granted.
std::string StageNumber(const PveStagePB& stage) {
  return Format("{0}-{1}", stage.group(), stage.id() % 8 ? stage.id() % 8 : 8);
}

}  // namespace

void PVERankVO::UpdateVO(const PB::Proto::PVELeaderboardPush& data) {
  HOTFIX(this, data);
  // The server's places start at 0, so its 0 shows as 1, and -1 would give the 0 that stands for
  // no rank.
  Rank = data.winpass_ranking() + 1;
  IsActivity = data.activity_state() == 1;
  ActivityTime = data.time_stamp();
}

PVERankRewardVO::PVERankRewardVO(const ActivityPveRangePB& range, const PB::Table::ItemList& items)
    : Items(items.items().begin(), items.items().end()) {
  // Without exactly two bounds the title stays empty. Bounds 1 and 1 take the text for a single
  // place, 4 and 10 the one for a span.
  if (range.range_size() == 2) {
    const int first = range.range(0), last = range.range(1);
    Title = StrUtil::FormatSafe(UIUtil::XLAT(first == last ? "Rank_No_P1" : "Rank_No_P2"), first, last);
  }
  HOTFIX_CONSTRUCTED(this, range, items);
}

KORV_FILLS(PVEDataMgr, Clear)

PVEDataMgr::PVEDataMgr() {
  HOTFIX_CONSTRUCTED(this);
}

// Resets nothing, so the delayed steps of a battle still find isMarching, the stars and the
// attempts after the scene is left.
void PVEDataMgr::Clear() {
  HOTFIX(this);
}

// ---- questions ----

int PVEDataMgr::GetMissionStarData(int id) const {
  HOTFIX(this, id);
  return StageValue(starDic, id);
}

int PVEDataMgr::GetMissionScore(int id) const {
  HOTFIX(this, id);
  return StageValue(scoreDic, id);
}

int PVEDataMgr::GetSectionStageNum(int section) const {
  HOTFIX(this, section);
  return StageValue(sectionStageNumDic, section);
}

int PVEDataMgr::GetSectionStarNum(int section) const {
  HOTFIX(this, section);
  int stars = 0;
  if (sectionStageNumDic.contains(section))
    for (auto& stage : GetChapterStageInfo(section)) stars += GetMissionStarData(stage->id());
  return stars;
}

PveStageTable::Rows PVEDataMgr::GetChapterStageInfo(int chapter) const {
  HOTFIX(this, chapter);
  return TableDataMgr::GetTable<PveStageTable>()->GetChapterStageInfo(chapter);
}

PveStageTable::Rows PVEDataMgr::GetChapterStageInfo() const {
  HOTFIX(this);
  return GetChapterStageInfo(ChapterID);
}

PveStageTable::Row PVEDataMgr::GetStage(int id) {
  HOTFIX(id);
  return id ? TableDataMgr::GetTable<PveStageTable>()->GetData(id) : nullptr;
}

// A text such as "120,-45" gives {120, -45}. Fewer than two fields, or one that is no number, give
// nullopt; further fields are ignored.
std::optional<Vec2> PVEDataMgr::GetStagePosition(const PveStagePB& stage) {
  HOTFIX(stage);
  const auto fields = FieldsOf(stage.postion(), ',');
  if (fields.size() < 2) return std::nullopt;
  const auto x = Parse<float>(fields[0]), y = Parse<float>(fields[1]);
  return x && y ? std::optional(Vec2{*x, *y}) : std::nullopt;
}

int PVEDataMgr::GetMarchTime(int id) const {
  HOTFIX(this, id);
  const auto stage = GetStage(id);
  return stage ? stage->time() : 0;
}

bool PVEDataMgr::IsChapterLock(int chapterID) const {
  HOTFIX(this, chapterID);
  const auto stages = GetChapterStageInfo(chapterID);
  // A chapter opens with its first stage: if that is 9, stage 8 must have a star. A chapter
  // without rows counts as locked.
  return stages.empty() || !IsStageOpen(stages.front()->id());
}

bool PVEDataMgr::IsStageOpen(int id) const {
  HOTFIX(this, id);
  return id < 2 || GetMissionStarData(id - 1) != 0;
}

bool PVEDataMgr::IsMarchInCurrChapter() const {
  HOTFIX(this);
  const auto stage = GetStage(fightStageID);
  return !stage || stage->group() == ChapterID;
}

// ---- names ----

std::string PVEDataMgr::GetSectionName(int num) const {
  HOTFIX(this, num);
  return UIUtil::XLAT(Format("Chapter0{0}", num));
}

std::string PVEDataMgr::GetMaxChapterName() const {
  HOTFIX(this);
  return Format("PVEChapter{0}", MaxChapterID);
}

std::string PVEDataMgr::GetMaxChapterStarts() const {
  HOTFIX(this);
  return Format("{0}/{1}", GetSectionStarNum(MaxChapterID), kStarsOfStage * GetSectionStageNum(MaxChapterID));
}

std::string PVEDataMgr::GetStageNameByID(int id) const {
  HOTFIX(this, id);
  const auto stage = GetStage(id);
  return stage ? LocalizationMgr::ConcatLanguageText("{0}  {1}", UIUtil::XLAT("Stage"), StageNumber(*stage)) : "";
}

std::string PVEDataMgr::GetStageMaxName() const {
  HOTFIX(this);
  // newestStageID is the stage still to win, so the last one won lies one below; at the start that
  // is 0, which gets its own text.
  return GetStageMaxName(newestStageID - 1);
}

std::string PVEDataMgr::GetStageMaxName(int id) const {
  HOTFIX(this, id);
  if (!id) return UIUtil::XLAT("DefaultTroops_null");
  const auto stage = GetStage(id);
  return stage ? Format("{0} {1}", GetSectionName(stage->group()), StageNumber(*stage)) : UIUtil::XLAT("Unkown");
}

// ---- news ----

void PVEDataMgr::ResetStarData(const google::protobuf::RepeatedPtrField<PB::Proto::PVEStageInfo>& list) {
  HOTFIX(this, list);
  starDic.clear();
  scoreDic.clear();
  for (auto& stage : list) {
    starDic[stage.id()] = stage.star();
    scoreDic[stage.id()] = stage.max_score();
  }
  // Counted only with the first list, else later ones would add the stages again. The count before
  // the increment is 0 at a chapter's first stage, and that is when the chapter joins sectionNum.
  // This comes before FindCurrentStage, which subtracts these counts.
  if (sectionNum.empty())
    for (auto& stage : TableDataMgr::GetTable<PveStageTable>()->GetAllData())
      if (!sectionStageNumDic[stage->group()]++) sectionNum.push_back(stage->group());
  FindCurrentStage();
}

void PVEDataMgr::FindCurrentStage() {
  HOTFIX(this);
  const auto& stages = TableDataMgr::GetTable<PveStageTable>()->GetAllData();
  if (stages.empty()) return;
  newestStageID = 1;
  // The map runs in rising order, so the highest stage with stars has the last word: stars on 1
  // and 2 and none on 3 give 3.
  for (auto [id, stars] : starDic)
    if (stars > 0) newestStageID = id + 1;
  // Once all of 24 stages are won, newestStageID is 25 and has no row, so the lookup is held
  // between the table's first and last id.
  const auto current = GetStage(std::max(std::min(newestStageID, stages.back()->id()), stages.front()->id()));
  if (!current) return;
  MaxChapterID = current->group();
  // Starts as the id across all chapters; the loop takes off the stages of earlier chapters, so
  // with eight to each, stage 12 becomes 12 - 8 = 4.
  curStageID = current->id();
  for (auto [chapter, count] : sectionStageNumDic)
    if (chapter < MaxChapterID) curStageID -= count;
}

void PVEDataMgr::UpdateStarData(int id, int star) {
  HOTFIX(this, id, star);
  starDic[id] = std::max(starDic[id], star);
}

void PVEDataMgr::UpdateScoreData(int id, int score) {
  HOTFIX(this, id, score);
  scoreDic[id] = std::max(scoreDic[id], score);
}

void PVEDataMgr::UpdateRemainNum(int remainNum) {
  HOTFIX(this, remainNum);
  RemainNum = remainNum;
  // A number still waiting from a battle is older and is dropped here. If the battle left 4 and 9
  // comes in meanwhile, ApplyResult finds nothing waiting and keeps the 9.
  remainAfterBattle_.reset();
}

void PVEDataMgr::UpdateActInfo(const PB::Proto::PVELeaderboardPush& push) {
  HOTFIX(this, push);
  PVERankData.UpdateVO(push);
}

// ---- what the rankings bring ----

void PVEDataMgr::InitStageRewardList(std::vector<PB::Proto::AttrKV> tholds) {
  HOTFIX(this, tholds);
  // Sorted by id, the level by which the reward is looked up, so the tiers come out in that order.
  // A band without a reward or a range is left out.
  std::ranges::stable_sort(tholds, {}, &PB::Proto::AttrKV::id);
  std::vector<PVERankRewardVO> tiers;
  for (auto& band : tholds) {
    const auto reward =
        TableDataMgr::GetTable<ActivityPveRewardRankTable>()->GetDataByRangeIdAndLevel(band.value(), band.id());
    const auto range = reward ? TableDataMgr::GetTable<ActivityPveRangeTable>()->GetData(reward->level()) : nullptr;
    if (range) tiers.emplace_back(*range, reward->rewards());
  }
  GlobalEventMgr::Instance()->Broadcast(PVENotifyPublic::ShowRankReward, tiers);
}

void PVEDataMgr::InitScoreRewardList() {
  HOTFIX(this);
  std::vector<PVERankRewardVO> tiers;
  for (auto& reward : TableDataMgr::GetTable<ActivityPveRewardPointTable>()->GetAllData())
    if (const auto range = TableDataMgr::GetTable<ActivityPveRangeTable>()->GetData(reward->level()))
      tiers.emplace_back(*range, reward->rewards());
  GlobalEventMgr::Instance()->Broadcast(PVENotifyPublic::ShowRankReward, tiers);
}

// ---- a battle, as the player sees it ----

void PVEDataMgr::ShowPveStageResultWindow(int stageID, const PB::Proto::PVEStageBattleResp& resp) {
  HOTFIX(this, stageID, resp);
  // The time is for both ways, so half of it is the arrival: with 10 the effect starts after 6
  // seconds and the result follows after 8.
  const float arrival = float(GetMarchTime(stageID)) / 2;
  remainAfterBattle_ = resp.remain_num();
  auto* clock = TimeDataMgr::Instance();
  // Both lambdas copy the reply, as the caller's reference may be gone when they run.
  clock->DelayedExecute(arrival + 1, {battle_.Current(), [=, this] { ShowBattleEffect(resp.result()); }});
  clock->DelayedExecute(arrival + 3, {battle_.Current(), [=, this] { ApplyResult(stageID, resp); }});
}

void PVEDataMgr::ShowBattleEffect(bool isVictory) {
  HOTFIX(this, isVictory);
  if (!SceneMgr::Instance()->IsGameScene()) return;  // he had to sign in again
  constexpr int kDepth = 1500;
  constexpr float kSeconds = 2;
  const char* path = isVictory ? EffectName::BattleVictory2 : EffectName::BattleDefeat2;
  EffectMgr::Instance()->AddEffectUI(path, UIMgr::Instance()->GetUIRoot(), {}, [path](SceneObject* effect) {
    if (auto* panel = effect->Get<Panel>()) panel->SetDepth(kDepth);
    const auto remove = [path] { EffectMgr::Instance()->RemoveEffectUI(path, UIMgr::Instance()->GetUIRoot()); };
    TimeDataMgr::Instance()->DelayedExecute(kSeconds, {effect, remove});
  });
}

void PVEDataMgr::ApplyResult(int stageID, const PB::Proto::PVEStageBattleResp& resp) {
  HOTFIX(this, stageID, resp);
  isMarching = false;
  OnMarchOver();
  RemainNum = std::exchange(remainAfterBattle_, {}).value_or(RemainNum);
  // Has to be asked before FindCurrentStage moves newestStageID on. Winning an older stage again
  // gives false.
  const bool isNewOpen = resp.result() && newestStageID == stageID;
  UpdateStarData(stageID, resp.star());
  UpdateScoreData(stageID, resp.score());
  FindCurrentStage();
  GlobalEventMgr::Instance()->Broadcast(PVENotifyPublic::UpdateResultStar, stageID, isNewOpen);
  // Meanwhile the player may have gone back to the lands, or opened another stage.
  AppFacade::Instance()->SendNotification(PVENotifyPublic::UpdatePVEChapterData);
  AppFacade::Instance()->SendNotification(PVENotifyPublic::UpdatePveRemainNum, RemainNum);
  const PVEStageResultVO result{stageID,
                                resp.result(),
                                resp.star(),
                                resp.own_lost_power(),
                                resp.enemy_lost_power(),
                                {resp.items().begin(), resp.items().end()},
                                resp.score()};
  AppFacade::Instance()->SendNotification(PVENotifyPublic::ShowPVEStageResultWindow, result);
}

}  // namespace KorvGame
