/*
 * Greys a locked building and hangs a lock over it. Init notes the colours of the model's own
 * pictures before anything is tinted, then asks for the lock; RefreshLocked runs when that is
 * placed and again on each Refresh. It sets tint, lock, wiggle and the notices to other features
 * from the one record. Destroy has to undo the tint, because the model outlives this component.
 */
#include "city/buildings/CityDisplays.h"
#include "core/AppFacade.h"
#include "core/GlobalEventMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

namespace {

constexpr Color kGrey{0.6f, 0.6f, 0.62f, 1};

// The building's own pictures, without what hangs at its places.
void Collect(SceneObject* node, const std::function<void(ScenePicture*)>& add) {
  for (Component* component : node->Components())
    if (auto* picture = dynamic_cast<ScenePicture*>(component)) add(picture);
  for (SceneObject* child : node->Children())
    if (!child->Name().ends_with("Pos")) Collect(child, add);
}

}  // namespace

void CityLockComponent::Init() {
  HOTFIX(this);
  _isDisable = !Vo() || !_entity->Model || !_entity->Model->Find("LockPos");
  if (_isDisable) return;
  Collect(_entity->Model.Get(), [this](ScenePicture* picture) { _build.push_back({picture, picture->GetColor()}); });
  if (_build.empty()) return LogMissing("Build->SpriteRenderer");
  Hang(_lockObj, "Prefabs/Scene/City/HUD/Lock", "LockPos", 0.8f);
}

void CityLockComponent::Placed() {
  HOTFIX(this);
  _lockedObj = Part("Locked", "HUD->Locked Component");
  _goldLockObj = Part("GoldLocked", "HUD->GoldLocked Component");
  _rotation.Attach(_lockedObj.Get());
  RefreshLocked();
}

void CityLockComponent::Refresh() {
  HOTFIX(this);
  if (Vo() && !_isDisable) RefreshLocked();
}

void CityLockComponent::RefreshLocked() {
  HOTFIX(this);
  const CityEntityVOPtr vo = Vo();
  if (!_lockedObj || !vo) return;
  Tint(vo->IsLocked);
  // A locked building that is being upgraded stays grey but shows no lock.
  vo->IsLocked && vo->State != CityState::Upgrade ? ShowLocked() : HideLocked();
  if (vo->Type == BuildType::GoldMine && vo->State == CityState::Product)
    AppFacade::Instance()->SendNotification(
        vo->IsLocked ? NotifyPublic::REMOVE_RES_FIELD_DATA : NotifyPublic::ADD_MODEIFY_RES_FIELD_DATA, vo);
  // The lock wiggles only while the record says it can be opened.
  vo->IsCanUnLock() ? _rotation.Start() : _rotation.Stop();
  RefreshLion();
}

void CityLockComponent::RefreshLion() {
  HOTFIX(this);
  const CityEntityVOPtr vo = Vo();
  if (vo->Type != BuildType::LionThrone) return;
  // Stored before the broadcast, so a listener that asks UserDataMgr finds the new value. The
  // broadcast carries the opposite sense: true means open.
  UserDataMgr::Instance()->SetIsLockLion(vo->IsLocked);
  GlobalEventMgr::Instance()->Broadcast(CityNotifyPublic::CITY_LION_CHANGE_LOCK, !vo->IsLocked);
}

void CityLockComponent::ShowLocked() {
  HOTFIX(this);
  if (_lockedObj) _lockedObj->SetActive(true);
  if (_goldLockObj) _goldLockObj->SetActive(Vo()->Type == BuildType::GoldMine);
}

void CityLockComponent::HideLocked() {
  HOTFIX(this);
  if (_lockedObj) _lockedObj->SetActive(false);
  if (_goldLockObj) _goldLockObj->SetActive(false);
}

void CityLockComponent::Tint(bool isGrey) {
  HOTFIX(this, isGrey);
  for (const Painted& part : _build)
    if (part.picture) part.picture->SetColor(isGrey ? part.own * kGrey : part.own);
}

void CityLockComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  _rotation.Stop();
  Tint(false);  // the model goes to the next building of its kind
  _build.clear();
  _lockedObj = _goldLockObj = nullptr;
  CityOverlay::Destroy(isDestroyData);
}

}  // namespace KorvGame
