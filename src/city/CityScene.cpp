/*
 * Finds the main branches of the city object by path when it is created and hands them out through
 * static getters, so callers need no instance. The getters can give null, as they do before the
 * first Created, and callers have to test for it.
 */
#include "city/CityScene.h"

#include "model/events/ActivityDataMgr.h"
#include "model/events/FromAbove.h"
#include "util/Hotfix.h"

namespace KorvGame {

KORV_COMPONENT(CityScene)
KORV_FILLS(CityScene, ChristmasTrees)

void CityScene::Created() {
  HOTFIX(this);
  areaTrans_ = Object()->Find("Area");
  areaGroupTrans_ = Object()->Find("AreaGroup");
  buildTrans_ = Object()->Find("Build");
  christmasTrees_ = Object()->Find("Build/ChristmasTrees");
  if (SceneObject* gift = Object()->Find("Build/OnLineGift")) {
    // A component that is on the object already is reused, not added twice. If no class of that
    // name is known, the result is null and TapOnLineGift does nothing.
    const Engine::ComponentClass* kind = Engine::FindClass("OnLineGiftEntity");
    const auto there = std::ranges::find(gift->Components(), kind, [](auto* c) { return &c->Class(); });
    onLineGift_ = there != gift->Components().end() ? *there : kind ? gift->Add(*kind) : nullptr;
  }
  if (christmasTrees_) christmasTrees_->SetActive(ActivityDataMgr::Instance()->IsShowChristmasKeyGift());
}

SceneObject* CityScene::AreaTrans() {
  HOTFIX();
  return areaTrans_.Get();
}
SceneObject* CityScene::AreaGroupTrans() {
  HOTFIX();
  return areaGroupTrans_.Get();
}
SceneObject* CityScene::BuildTrans() {
  HOTFIX();
  return buildTrans_.Get();
}
SceneObject* CityScene::ChristmasTrees() {
  HOTFIX();
  return christmasTrees_.Get();
}
Component* CityScene::OnLineGift() {
  HOTFIX();
  return onLineGift_.Get();
}

void CityScene::TapOnLineGift() {
  HOTFIX();
  if (onLineGift_) onLineGift_->Receive("OnClickOnLineGift");
}

}  // namespace KorvGame
