/*
 * Keeps two flags on a building: that its player may ask the union for help, and that the embassy
 * has others to help. Each flag is raised together with its tip, and is taken back either with the
 * tip or silently. An update handler clears both silently as soon as the record says the building
 * can be finished for free. The checks at the end read the record without testing it, so the
 * entity must have one when they are called.
 */
#include "city/buildings/CityDisplays.h"
#include "model/alliance/UnionHelpDataMgr.h"

namespace KorvGame {

void CityHelpComponent::Init() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnUpdateEvent.Add({this, &CityHelpComponent::Update});
}

// Who can finish for free needs no help.
void CityHelpComponent::Update() {
  HOTFIX(this);
  if (!_entity || !_entity->EntityVO() || !_entity->EntityVO()->IsFreeBuild) return;
  // The flags go but the tip stays: CityProgressComponent puts up the Free tip just before it sets
  // IsFreeBuild, and CheckRemoveUnionHelpApply would wipe that tip if it still found its flag
  // raised.
  DisableUnionApply();
  DisableEmbassyHelp();
}

void CityHelpComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  TimeDataMgr::Instance()->OnUpdateEvent.Remove({this, &CityHelpComponent::Update});
  CityComponent::Destroy(isDestroyData);
}

void CityHelpComponent::ShowTip(TipType type) {
  HOTFIX(this, type);
  if (_entity->Tip) _entity->Tip->SetActive(type);
}

// ---- the player's own wish ----

void CityHelpComponent::CheckAddUnionHelpApply() {
  HOTFIX(this);
  if (!CheckInBuildingNoFreeState() && !CheckInDismantlingNoFreeState() && !CheckInProducingIsHospital() &&
      !CheckInProducingResearch())
    return;
  if (!UnionHelpDataMgr::Instance()->CheckBuildHasHelpQualify(_entity->EntityVO()->PositionID)) return;
  ShowTip(TipType::Apply);
  _unionHelpBuildApply = true;
}

void CityHelpComponent::CheckRemoveUnionHelpApply() {
  HOTFIX(this);
  // Only a raised flag clears the tip, so a call without one leaves a tip that something else has
  // put up.
  if (std::exchange(_unionHelpBuildApply, false)) ShowTip(TipType::Null);
}

bool CityHelpComponent::CheckBuildApplyHelp() const {
  HOTFIX(this);
  return _unionHelpBuildApply;
}

void CityHelpComponent::DisableUnionApply() {
  HOTFIX(this);
  _unionHelpBuildApply = false;
}

// ---- that of others, at the embassy ----

void CityHelpComponent::CheckCtrlUnionHelpMember() {
  HOTFIX(this);
  const bool isNeeded = UnionHelpDataMgr::Instance()->CheckValidHelpMemberData();
  // If help is needed but the building is no embassy, or one in another state, neither branch
  // runs, and flag and tip stay as they are.
  if (isNeeded && CheckEmbassyAndCanHelpState()) {
    ShowTip(TipType::Help);
    _unionHelpMember = true;
  } else if (!isNeeded && std::exchange(_unionHelpMember, false)) {
    ShowTip(TipType::Null);
  }
}

bool CityHelpComponent::CheckEmbassyHelpMemberState() const {
  HOTFIX(this);
  return _unionHelpMember;
}

void CityHelpComponent::DisableEmbassyHelp() {
  HOTFIX(this);
  _unionHelpMember = false;
}

// ---- what the building is about ----

bool CityHelpComponent::CheckInBuildingNoFreeState() const {
  HOTFIX(this);
  const CityEntityVO& vo = *_entity->EntityVO();
  return (vo.State == CityState::Construct || vo.State == CityState::Upgrade) && !vo.IsFreeBuild;
}
bool CityHelpComponent::CheckInDismantlingNoFreeState() const {
  HOTFIX(this);
  const CityEntityVO& vo = *_entity->EntityVO();
  return vo.State == CityState::Dismantle && !vo.IsFreeBuild;
}
bool CityHelpComponent::CheckInProducingIsHospital() const {
  HOTFIX(this);
  const CityEntityVO& vo = *_entity->EntityVO();
  // Of the buildings at work only hospital and university count; the free finish plays no part
  // here, unlike in the two checks above.
  return vo.State == CityState::Product && vo.Type == BuildType::Hospital;
}
bool CityHelpComponent::CheckInProducingResearch() const {
  HOTFIX(this);
  const CityEntityVO& vo = *_entity->EntityVO();
  return vo.State == CityState::Product && vo.Type == BuildType::University;
}
bool CityHelpComponent::CheckEmbassyAndCanHelpState() const {
  HOTFIX(this);
  const CityEntityVO& vo = *_entity->EntityVO();
  return vo.Type == BuildType::Embassy && (vo.State == CityState::Normal || CheckInBuildingNoFreeState());
}

}  // namespace KorvGame
