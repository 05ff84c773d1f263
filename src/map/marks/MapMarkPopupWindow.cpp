// Marks a tile: its name, and whether it is important, a friend's or an enemy's.

#include "map/marks/MarkLooks.h"
#include "model/map/Coordinate.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapMarkMgr.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

// What the popup opens with.
struct MapMarkInfo {
  Vec2 tilePos;
  std::string describe;  // what stands there: the name, unless the player changes it
};

class MapMarkPopupWindow : public Mediated<UIPopup> {
 public:
  static constexpr Notice<PB::Proto::MapLabel> ensureBtn{"widget/ensureBtn"};

  void OnInit() override {
    HOTFIX(this);
    Trans()["widget/PopUpTop/LabelPopUpTitle"].SetText(UIUtil::XLAT("Mark", true, true));
    Trans()["widget/chooseLab"].SetText(UIUtil::XLAT("Mark_Kind"));
    // The counter names the toggle, picks the sprite and is the type sent on confirming, so the
    // order of the keys must match MarkLooks. "Friend" comes second: toggle_2, sprite SC_Pengyou,
    // type 2. Only the second call of the pair advances the counter.
    for (int type = 1; const char* key : {"Important", "Friend", "Enemy"}) {
      Choice(type)["icon"].SetSpriteName(MarkLooks::GetSpriteNameByType(type));
      Choice(type++).SetText(UIUtil::XLAT(key));
    }
    Trans()[ensureBtn.name].SetText(UIUtil::XLAT("Confirm", true, true));
    Trans()[ensureBtn.name].SetOnClick({this, &MapMarkPopupWindow::OnEnsureBtnClick});
  }
  void Review(const MapMarkInfo& info) {
    HOTFIX(this, info);
    // Converted once here, so the coordinates shown below are the same ones that OnEnsureBtnClick
    // sends.
    tile_ = PositionOfTile(info.tilePos);
    Trans()["widget/desInput"].input()->SetValue(info.describe);
    Trans()["widget/posLabel"].SetText(MarkLooks::FormatPos(tile_.x(), tile_.y()));
  }

 private:
  const UITransform& Choice(int type) {
    HOTFIX(this, type);
    return Trans()[Format("widget/Toggle/toggle_{0}", type)];
  }
  void OnEnsureBtnClick() {
    HOTFIX(this);
    PB::Proto::MapLabel mark;
    mark.set_name(Trans()["widget/desInput"].input()->Value());
    // The third kind is not tested: with neither toggle 1 nor toggle 2 on, the mark goes out as
    // type 3.
    mark.set_type(Choice(1).toggle()->Value() ? 1 : Choice(2).toggle()->Value() ? 2 : 3);
    *mark.mutable_position() = tile_;
    // With an empty name nothing is broadcast, and since the popup is closed by OnFavorite, it
    // stays open for the player to type one.
    if (!mark.name().empty()) Broadcast(ensureBtn, mark);
  }

  PB::Proto::Position tile_;
};
KORV_COMPONENT(MapMarkPopupWindow)

class MapMarkPopupMediator : public WindowMediator<MapMarkPopupMediator, MapMarkPopupWindow> {
 public:
  MapMarkPopupMediator() { On(MapMarkPublic::OpenMapMarkPopupWindow, &MapMarkPopupMediator::HandleOpenMapMarkWindow); }

 private:
  void HandleOpenMapMarkWindow(Vec2 tile) {
    HOTFIX(this, tile);
    int row = 0;
    std::string owner;
    // Only the returned description is used; row and owner are there to satisfy the call.
    const MapMarkInfo info{tile, MapDataUtil::HandlePosInfo(tile, row, owner)};
    // The listener is added only when OpenOnce reports an opening. Review runs either way, so a
    // request for another tile refills the popup that is already there.
    if (OpenOnce("Prefabs/UI/Panel/MapMark/MapMarkPop Panel", UIMgr::Layer::UI))
      Hear(MapMarkPopupWindow::ensureBtn, &MapMarkPopupMediator::OnFavorite);
    if (View()) View()->Review(info);
  }
  void OnFavorite(const PB::Proto::MapLabel& label) {
    HOTFIX(this, label);
    MapMarkProxy::Instance()->SendMarkLocationReq(label);
    CloseView();
  }
};
KORV_MEDIATOR(MapMarkPopupMediator)

}  // namespace KorvGame
