// The arrow over what the search has found. It stays there until the player taps a tile, or nothing is there any more.

#include "camera/GameCameraMgr.h"
#include "config/WorldTables.h"
#include "core/NotifyPublic.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapEntityVO.h"
#include "model/map/TileGridDataMgr.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

class FoundHereArrowWindow : public Mediated<UIBase> {
 public:
  Vec2 ArrowTile;
  bool isSeen = false;  // what it marks; right after a jump the map doesn't know it yet

  void LateUpdated() override {
    HOTFIX(this);
    constexpr float offsetHeight = 0.1f;  // of half the screen
    const auto tile = TileGridDataMgr::Instance()->Get(ArrowTile);
    const int found = tile ? tile->ServerID : 0;
    if (isSeen && !found) return AppFacade::Instance()->SendNotification(NotifyPublic::HIDE_FOUND_HERE_ARROW);
    isSeen = found != 0;
    const auto monster = MapDataUtil::GetEntityVO<MonsterEntityVO>(found);
    Vec3 uiPos = CoordinateTransformationUtil::TilePosToUIPos(ArrowTile);
    uiPos.y += offsetHeight * (monster && monster->WorldProp->range() != 1 ? 2 : 1);
    Object()->SetPosition(uiPos);
    Object()->SetLocalScale(GameCameraMgr::Instance()->SizeToUIScale());
  }
  static Vec3 GetTotalLocalScale(const SceneObject* node) {
    HOTFIX(node);
    return node ? node->WorldScale() : Vec3{1, 1, 1};
  }
};
KORV_COMPONENT(FoundHereArrowWindow)

class FoundHereArrowMediator : public WindowMediator<FoundHereArrowMediator, FoundHereArrowWindow> {
 public:
  FoundHereArrowMediator() {
    On(NotifyPublic::SHOW_FOUND_HERE_ARROW, &FoundHereArrowMediator::HandleShowFoundHereArrow);
    On(NotifyPublic::HIDE_FOUND_HERE_ARROW, &FoundHereArrowMediator::HandleHideFoundHereArrow);
  }

 private:
  void HandleShowFoundHereArrow(Vec2 tile) {
    HOTFIX(this, tile);
    OpenOnce("Prefabs/UI/Panel/SearchWorld/FoundHereArrow", UIMgr::Layer::Scene);
    if (!View()) return;
    View()->Object()->SetLocalScale({1, 1, 1});
    View()->ArrowTile = tile;
    View()->isSeen = false;
  }
  void HandleHideFoundHereArrow() {
    HOTFIX(this);
    CloseView(UIMgr::Layer::Scene);
  }
};
KORV_MEDIATOR(FoundHereArrowMediator)

}  // namespace KorvGame
