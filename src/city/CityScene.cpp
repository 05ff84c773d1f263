#include "city/CityScene.h"

#include "model/city/FromAbove.h"
#include "util/Hotfix.h"

namespace KorvGame {

KORV_COMPONENT(CityScene)

void CityScene::Created() {
  HOTFIX(this);
  areaTrans_ = Object()->Find("Area");
  areaGroupTrans_ = Object()->Find("AreaGroup");
  buildTrans_ = Object()->Find("Build");
  christmasTrees_ = Object()->Find("Build/ChristmasTrees");
  if (SceneObject* gift = Object()->Find("Build/OnLineGift")) {
    const Engine::ComponentClass* kind = Engine::FindClass("OnLineGiftEntity");
    const auto there = std::ranges::find(gift->Components(), kind, [](auto* c) { return &c->Class(); });
    onLineGift_ = there != gift->Components().end() ? *there : kind ? gift->Add(*kind) : nullptr;
  }
  if (christmasTrees_) christmasTrees_->SetActive(Above::ActivityDataMgr::IsShowChristmasKeyGift());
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

}  // namespace KorvGame
