/*
 * Shows a building's name while the player drags the camera and hides it when the drag ends.
 * Placed fills in the text and only then listens to the camera, so the handlers start once the
 * sign exists. Starting a drag also sends the notice to hide the building's function menu.
 */
#include "camera/GameCameraMgr.h"
#include "city/buildings/CityDisplays.h"
#include "config/CityTables.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "ui/UIUtil.h"

namespace KorvGame {

void CityInfoComponent::Init() {
  HOTFIX(this);
  if (Vo() && Vo()->BuildData) Hang(_nameInfo, "Prefabs/Scene/City/Info/Info", "InfoPos", 0.9f);
}

void CityInfoComponent::Placed() {
  HOTFIX(this);
  // The ground lies at 2 and the name at 3, both below the tip, which takes 4 and 5.
  if (auto* ground = Part<Engine::SceneLook>("", "", "Info->Renderer Transform")) ground->SetSortingOrder(2);
  _textMesh = Part<SceneText>("Name", "Info->Name Transform", "Info->Name TextMesh");
  if (_textMesh) {
    _textMesh->SetSortingOrder(3);
    _textMesh->SetText(UIUtil::XLAT(Vo()->BuildData->name(), /*isBold=*/false, /*isUpper=*/true));
  }
  UpdateInfoState(false);
  GameCameraMgr::Instance()->OnSlideBgnEvent.Add({this, &CityInfoComponent::OnSlideBgn});
  GameCameraMgr::Instance()->OnSlideEndEvent.Add({this, &CityInfoComponent::OnSlideEnd});
}

void CityInfoComponent::UpdateInfoState(bool isEnabel) {
  HOTFIX(this, isEnabel);
  if (_nameInfo) _nameInfo->SetActive(isEnabel);
}

// The camera flies to a building when it is chosen; only the player's own drags count.
void CityInfoComponent::OnSlideBgn(Vec3 position) {
  HOTFIX(this, position);
  if (GameCameraMgr::Instance()->IsFocusMoving()) return;
  AppFacade::Instance()->SendNotification(NotifyPublic::HIDE_BUILD_FUNCTION);
  UpdateInfoState(true);
}

void CityInfoComponent::OnSlideEnd(Vec3 position) {
  // Needs no test for a camera flight, since hiding a hidden name changes nothing.
  HOTFIX(this, position);
  UpdateInfoState(false);
}

void CityInfoComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // Must go before the base gives the sign back, or a drag would still call into this component.
  GameCameraMgr::Instance()->OnSlideBgnEvent.Remove({this, &CityInfoComponent::OnSlideBgn});
  GameCameraMgr::Instance()->OnSlideEndEvent.Remove({this, &CityInfoComponent::OnSlideEnd});
  CityOverlay::Destroy(isDestroyData);
}

}  // namespace KorvGame
