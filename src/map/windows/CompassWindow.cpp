// While the player's castle is off the screen an arrow points to it, tells how far it is, and leads there.

#include "camera/GameCamera.h"
#include "camera/GameCameraMgr.h"
#include "core/GameDefine.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MathUtiExtensions.h"
#include "model/map/TileGridDataMgr.h"
#include "ui/WindowMediator.h"

namespace KorvGame::Map::UI {

// Keeps an arrow at the edge of the view that points to the player's castle while it is out of
// sight. The window listens to the camera's update event as long as it is enabled, and on each
// update decides whether the arrow shows, then sets its distance, place and angle. A tap is
// broadcast to the mediator, which sends the map to the castle.
class CompassWindow : public Mediated<UIBase> {
 public:
  // The name is also the path of the sprite's node, so the two must change together.
  static constexpr Notice<> SpriteCompass{"SpriteCompass"};

  void OnInit() override {
    HOTFIX(this);
    Trans()[SpriteCompass.name].SetOnClick({this, &CompassWindow::OnClickCompass});
    Trans()[SpriteCompass.name].SetActiveSelf(false);
  }
  void Enabled() override {
    HOTFIX(this);
    GameCameraMgr::Instance()->OnUpdateEvent.Add({this, &CompassWindow::UpdateDistanceToSelfCastle});
  }
  void Disabled() override {
    HOTFIX(this);
    GameCameraMgr::Instance()->OnUpdateEvent.Remove({this, &CompassWindow::UpdateDistanceToSelfCastle});
  }

  void UpdateDistanceToSelfCastle() {
    HOTFIX(this);
    namespace Convert = CoordinateTransformationUtil;
    if (!GameCamera::SceneCamera) return;
    const auto* grid = TileGridDataMgr::Instance();
    const bool isLost = !grid->IsSelfCastleVisiable();
    // It makes way for a tile's menu and for a placement, whose buttons would lie under it.
    using Paths = GameDefine::UIPathDefine;
    const bool isInTheWay =
        UIMgr::Instance()->Find(Paths::MapPopUpMenuWindow) || UIMgr::Instance()->Find(Paths::MapPlacePanel);
    // The sprite alone is switched, not the window, whose Disabled would remove this very handler.
    // Behind a menu the arrow is hidden but still follows the camera, so it is right when it comes
    // back.
    Trans()[SpriteCompass.name].SetActiveSelf(isLost && !isInTheWay);
    if (!isLost) return;
    const Vec2 middle = GameCamera::SceneCamera->Object()->Position();
    const float distance = (Convert::WorldPointToTiledPosition(middle) - grid->SelfCastlePos()).Length();
    // The text is set only when the distance has changed. The field starts at -1, which no length
    // can equal, so the first distance is always written.
    if (std::exchange(_distance, distance) != distance) UpdateLabelDistance(distance);

    const Vec2 from = Convert::WorldPosToUIPos(middle), castle = Convert::TilePosToUIPos(grid->SelfCastlePos());
    // Without a crossing the arrow keeps its last place.
    if (Vec2 crossing; MathUtiExtensions::MainCameraRectIntersection({}, from, castle, crossing))
      Object()->SetPosition(crossing);
    // The picture points to the left.
    UpdateCompassPosAndRot(MathUtiExtensions::AngleFromPositiveXAxis(Vec2(Object()->Position()) - castle));
  }

  void UpdateLabelDistance(float km) {
    // A tile counts as one km, rounded to the nearest: 12.4 becomes 12 and 12.5 becomes 13.
    HOTFIX(this, km);
    Trans()["SpriteCompass/LabelDistance"].SetText(Format("{0} km", std::lround(km)));
  }

  // Degrees. The text never stands on its head.
  void UpdateCompassPosAndRot(float rot) {
    // The label hangs under the sprite and turns with it. With the castle straight to the right
    // the arrow turns by 180, and another 180 on the text makes a full circle, so it reads
    // upright.
    HOTFIX(this, rot);
    if (SceneObject* arrow = Trans()[SpriteCompass.name].transform()) arrow->SetLocalRotation({0, 0, rot});
    if (SceneObject* text = Trans()["SpriteCompass/LabelDistance"].transform())
      text->SetLocalRotation({0, 0, rot > 90 && rot < 270 ? 180.f : 0});
  }

  void OnClickCompass() {
    HOTFIX(this);
    Broadcast(SpriteCompass);
  }

 private:
  float _distance = -1;
};
KORV_COMPONENT(CompassWindow)

class CompassMediator : public WindowMediator<CompassMediator, CompassWindow> {
 public:
  CompassMediator() {
    On(MapNotifyPublic::ShowWorldCompassWindow, &CompassMediator::HandleShow);
    On(MapNotifyPublic::HideWorldCompassWindow, &CompassMediator::HandleHide);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    if (OpenOnce(GameDefine::UIPathDefine::MapCompassPanel, UIMgr::Layer::UI))
      Hear(CompassWindow::SpriteCompass, &CompassMediator::OnCompass);
  }
  void HandleHide() {
    HOTFIX(this);
    CloseView();
  }
  // The jump also lets go of a march that the camera follows.
  void OnCompass() {
    HOTFIX(this);
    const Vec2 castle = TileGridDataMgr::Instance()->SelfCastlePos();
    SendNotification(MapNotifyPublic::TransmitCoordinate, PlaceOnMap(castle));
  }
};
KORV_MEDIATOR(CompassMediator)

}  // namespace KorvGame::Map::UI
