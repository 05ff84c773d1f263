#include "city/CityScene.h"

#include "city/FromAbove.h"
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

}  // namespace KorvGame
