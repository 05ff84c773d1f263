// The strip that names the tile in the middle of the screen. A tap on it asks where to go.

#include "camera/GameCamera.h"
#include "core/GameDefine.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"

namespace KorvGame::Map::UI {

// Shows the kingdom and the tile in the middle of the screen, and opens the window for typing a
// place when tapped. The mediator fills the label once on showing and again with each update it is
// sent while the window is there. The tap comes back to it as CoordinateBtn.
class CoordinateWindow : public Mediated<UIBase> {
 public:
  static constexpr Notice<> CoordinateBtn{"CoordinateBg/CoordinateBtn"};

  void OnInit() override {
    HOTFIX(this);
    _kingDom = UIUtil::XLAT("KingDom");
    Relay("CoordinateBg", CoordinateBtn);
  }

  void UpdateView(const CurrentCoordinateVO& vo) {
    HOTFIX(this, vo);
    UpdateCoordinateLabel(vo.X, vo.Y, vo.Kingdom);
  }
  void UpdateCoordinateLabel(int x, int y, const std::string& kingdom) {
    HOTFIX(this, x, y, kingdom);
    Trans()["CoordinateBg/CoordinateLabel"].SetText(
        Format("{0}    X: {1}    Y: {2}", LocalizationMgr::ConcatLanguageText("{0}:{1}", _kingDom, kingdom), x, y));
  }

 private:
  std::string _kingDom;
};
KORV_COMPONENT(CoordinateWindow)

class CoordinateMediator : public WindowMediator<CoordinateMediator, CoordinateWindow> {
 public:
  CoordinateMediator() {
    On(MapNotifyPublic::ShowCoordinateWindow, &CoordinateMediator::HandleShow);
    On(MapNotifyPublic::UpdateCoordinateLabel, &CoordinateMediator::HandleUpdate);
    On(MapNotifyPublic::CloseCoordinateWindow, &CoordinateMediator::HandleClose);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    if (OpenOnce(GameDefine::UIPathDefine::MapCurrentCoordinate, UIMgr::Layer::UI))
      Hear(CoordinateWindow::CoordinateBtn, &CoordinateMediator::OnCoordinateBtn);
    // This runs even if the window was open already, so a repeated show refreshes the label. The
    // tile is also stored in TileGridDataMgr as the current centre. Only X and Y are given, so the
    // kingdom has the default of CurrentCoordinateVO.
    const Vec2 tile = CoordinateTransformationUtil::ScreenCenterToTilePos();
    TileGridDataMgr::Instance()->SetCurrentCenterPos(tile);
    if (View()) View()->UpdateView({int(tile.x), int(tile.y)});
  }
  void HandleUpdate(const CurrentCoordinateVOPtr& vo) {
    HOTFIX(this, vo);
    if (vo && View()) View()->UpdateView(*vo);
  }
  void HandleClose() {
    HOTFIX(this);
    CloseView();
  }
  void OnCoordinateBtn() {
    HOTFIX(this);
    // The window has to be asked for first, since LocationMediator drops a coordinate that arrives
    // while it has no view. Without a camera it still opens, but its fields aren't filled from
    // here.
    SendNotification(MapNotifyPublic::ShowLocationWindow);
    if (!GameCamera::SceneCamera) return;
    const Vec2 tile =
        CoordinateTransformationUtil::WorldPointToTileIndex(GameCamera::SceneCamera->Object()->Position());
    SendNotification(MapNotifyPublic::UpdateLocationCoordinate, PlaceOnMap(tile));
  }
};
KORV_MEDIATOR(CoordinateMediator)

}  // namespace KorvGame::Map::UI
