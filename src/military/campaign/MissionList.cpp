/*
 * Fills the stage view with markers and road arrows for the current chapter of PVEDataMgr, and
 * refreshes the markers when a result changes the stars. Init closes what was shown, listens for
 * results, then takes markers and arrows from the pool; Close gives them back. A result runs
 * InitItem again on the stage and its successor, which may flag the latter as newly opened. The
 * flagged marker plays its effect when the separate unlock notice arrives.
 */
#include "military/campaign/MissionList.h"

#include "assets/EffectMgr.h"
#include "assets/PoolMgr.h"
#include "military/campaign/StageRules.h"
#include "model/military/PVEDataMgr.h"
#include "util/ComUtil.h"
#include "util/Parse.h"

namespace KorvGame {

// ---- a stage ----

KORV_COMPONENT(PVEMissionItem)

void PVEMissionItem::Settings(Fields& fields) {
  fields("spriteNormal", spriteNormal)("spriteGrey", spriteGrey);
}

void PVEMissionItem::Enabled() {
  HOTFIX(this);
  heard_.Add(PVENotifyPublic::ShowNewStageUnlockEffect, {this, &PVEMissionItem::ShowEffect});
}

void PVEMissionItem::Disabled() {
  HOTFIX(this);
  heard_.Clear();
}

ScenePicture* PVEMissionItem::Picture(std::string_view path) {
  HOTFIX(this, path);
  return Trans()[path].GetComponent<ScenePicture>();
}

void PVEMissionItem::InitItem(const PveStageTable::Row& data, bool isNewOpen) {
  HOTFIX(this, data, isNewOpen);
  const auto* campaign = PVEDataMgr::Instance();
  ID = data->id();
  stageData = data;
  const auto enemy = StageRules::EnemyOf(*data);
  if (!enemy) return Debuger::LogError("soldierData is null");
  Picture("Item/Stage/Icon")->SetSpriteName(enemy->icon());
  // The arrow must be set before the stars, because UpdateStarState reads it to tell the next
  // stage from a locked one.
  UpdateCurStageArrow(isNewOpen && ID == campaign->newestStageID);
  UpdateStarState(campaign->GetMissionStarData(ID));
  const int stages = campaign->GetSectionStageNum(data->group());
  // Turns a running ID into the place within its chapter, which needs IDs that run on and chapters
  // of equal length. With 10 stages, ID 20 gives 20 / 10.01 = 1.99, cut to 1, so 20 - 10 = 10; ID
  // 21 gives 2.09, cut to 2, so 21 - 20 = 1.
  const int number = ID - stages * int(ID / (stages + 0.01));  // the hundredth keeps the last one from being 0
  Trans()["Item/LevelName/TextLevelName"].GetComponent<SceneText>()->SetText(Format("{0}-{1}", data->group(), number));
}

void PVEMissionItem::UpdateCurStageArrow(bool isNewOpen) {
  HOTFIX(this, isNewOpen);
  // The arrow depends on the newest stage alone, while isNewOpen only decides whether the effect
  // is still due.
  Trans()["Item/Arrow"].SetActiveSelf(ID == PVEDataMgr::Instance()->newestStageID);
  IsNewOpen = isNewOpen;
}

void PVEMissionItem::UpdateStarState(int star) {
  HOTFIX(this, star);
  // Without both sprite names, or with a star count out of range, the marker stays as it is.
  if (spriteNormal.empty() || spriteGrey.empty() || star < 0 || star > PVEDataMgr::kStarsOfStage) return;
  // A stage without stars is locked unless it bears the arrow, since that is the one to be fought
  // next.
  const bool isLocked = !star && !Trans()["Item/Arrow"].activeSelf();
  Trans()["Item/Stage/Lock"].SetActiveSelf(isLocked);
  Picture("Item/Stage/Icon")->SetColor(isLocked ? Color{0.5f, 0.5f, 0.5f, 1} : Color{1, 1, 1, 1});
  for (int i = 1; i <= PVEDataMgr::kStarsOfStage; ++i)
    Picture(Format("Item/Star/star{0}", i))->SetSpriteName(i <= star ? spriteNormal : spriteGrey);
}

void PVEMissionItem::UpdateModeState(int star) {
  HOTFIX(this, star);
  const SceneObject* figure = stageData ? Object()->Find("monster/" + stageData->mode()) : nullptr;
  if (auto* animator = figure ? figure->Get<ModelAnimator>() : nullptr) animator->speed = star ? 1 : 0;
}

void PVEMissionItem::ShowEffect() {
  HOTFIX(this);
  // Every enabled marker hears the notice, but only the flagged one plays. The flag is cleared in
  // the same step, so a second notice doesn't repeat the effect.
  if (std::exchange(IsNewOpen, false))
    EffectMgr::Instance()->PlayOnceEffect(EffectName::PveStageNewUnlock, Object(), {}, 1.5f);
}

// ---- the chapter ----

KORV_COMPONENT(MissionList)

void MissionList::Init() {
  HOTFIX(this);
  // Gives back the markers of the previous chapter and drops the old subscription, so that
  // UpdateStar isn't called twice for one result.
  Close();
  heard_.Add(PVENotifyPublic::UpdateResultStar, {this, &MissionList::UpdateStar});
  InitStage();
  InitStageRoad();
}

void MissionList::Close() {
  HOTFIX(this);
  heard_.Clear();
  // Forgotten before the objects go back to the pool, so UpdateStar can't fill a marker that is no
  // longer this list's.
  _stageDict.clear();
  for (auto& object : std::exchange(taken_, {}))
    if (object) ObjectPool::PoolMgr::Instance()->ReleasePool(object.Get(), PoolType::UI);
}

void MissionList::Disabled() {
  HOTFIX(this);
  // Only the subscription ends here. The markers and arrows stay in taken_ until Close, which Init
  // also calls.
  heard_.Clear();
}

SceneObject* MissionList::Take(std::string_view pattern, SceneObject* parent) {
  HOTFIX(this, pattern, parent);
  SceneObject* object = ObjectPool::PoolMgr::Instance()->InitPool(Object()->Find(pattern), PoolType::UI);
  ComUtil::AttachIdentity(parent, object);
  // Whatever is taken must be noted here, or Close would not return it to the pool.
  taken_.push_back(object);
  return object;
}

void MissionList::InitStage() {
  HOTFIX(this);
  for (auto& stage : PVEDataMgr::Instance()->GetChapterStageInfo()) {
    SceneObject* marker = Take("PVEMissionItem", Object());
    auto* item = marker ? marker->Get<PVEMissionItem>() : nullptr;
    if (!item) continue;
    marker->SetName(std::to_string(stage->id()));
    // Opening a chapter never flags a stage as new; only UpdateStar can do that.
    item->InitItem(stage, false);
    _stageDict[stage->id()] = item;
    const auto place = PVEDataMgr::GetStagePosition(*stage);
    if (!place) return;
    marker->SetLocalPosition({place->x, place->y, 0});
  }
}

void MissionList::InitStageRoad() {
  HOTFIX(this);
  SceneObject* road = Object()->Find("RoadLine");
  if (!road) return Debuger::LogError("roadList is null");
  // The road table holds its numbers as text; what can't be parsed counts as 0.
  const auto number = [](const std::string& text) { return Parse<float>(text).value_or(0); };
  for (auto& step :
       TableDataMgr::GetTable<PveStageRoadTable>()->GetRoadDataByGroupID(PVEDataMgr::Instance()->ChapterID)) {
    SceneObject* arrow = Take("RoadLine/ArrowItem", road);
    if (!arrow) return;
    arrow->SetLocalPosition({number(step->x()), number(step->y()), 0});
    arrow->SetLocalRotation({0, 0, number(step->rotation())});
    arrow->SetLocalScale({1.2f, 1.2f, 1});
  }
}

void MissionList::UpdateStar(int id, bool isNewOpen) {
  HOTFIX(this, id, isNewOpen);
  // A result for stage 7 refreshes 7 and 8, and only 8 can count as newly opened. If 8 belongs to
  // another chapter it isn't in the map and is skipped.
  for (const int stage : {id, id + 1})
    if (const auto shown = _stageDict.find(stage); shown != _stageDict.end() && shown->second)
      shown->second->InitItem(PVEDataMgr::GetStage(stage), stage != id && isNewOpen);
}

}  // namespace KorvGame
