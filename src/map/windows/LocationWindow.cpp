// Where the player types the place that the map shall go to.

#include "core/GameDefine.h"
#include "model/map/Coordinate.h"
#include "model/map/MapNotifyPublic.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/StrUtil.h"

namespace KorvGame::Map::UI {

// Takes a kingdom, an X and a Y from the player and sends the map there. The fields are filled by
// UpdateView and kept within their limits while he types. OnGoTo packs them into a coordinate and
// broadcasts it; the mediator then closes the window and passes the coordinate on.
class LocationWindow : public Mediated<UIPopup> {
 public:
  static constexpr Notice<CurrentCoordinateVOPtr> GoToButton{"GoToButton"};
  static constexpr const char *LocationTitle = "PopUpFrame/PopUpTop/LabelPopUpTitle", *CloseSprite = "TextureBlur";
  static constexpr const char *KingdomInputField = "KingdomInputField", *XInputField = "XInputField",
                              *YInputField = "YInputField";

  void OnInit() override {
    HOTFIX(this);
    SetPopUpTitle(LocationTitle, "InputCordinates");
    Trans()["KingdomLabel"].SetText(UIUtil::XLAT("KingDom"));
    Trans()["GoToButton/GoToText"].SetText(UIUtil::XLAT("OverView_Button1"));
    // The player's own kingdom stands in for an empty field, because Displayed falls back on the
    // placeholder.
    if (Input* kingdom = Trans()[KingdomInputField].input()) kingdom->SetPlaceholder(GameServerMgr::GetMyKingdomID());
  }

  void OnInitEvent() override {
    HOTFIX(this);
    Trans()[GoToButton.name].SetOnClick({this, &LocationWindow::OnGoTo});
    Trans()[CloseSprite].SetOnClick({this, &LocationWindow::OnMaskClick});
    AddWayOut(CloseSprite);
    // Path and limit are captured by value, since the handlers run long after this loop is over.
    for (auto [path, highest] : {std::pair(XInputField, MaxWidth), {YInputField, MaxWidth}, {KingdomInputField, 1200}})
      Trans()[path].SetInputOnChange({this, [=, this] { Limit(Trans()[path].input(), highest); }});
  }

  void UpdateView(const CurrentCoordinateVO& vo) {
    HOTFIX(this, vo);
    for (auto& [path, value] : {std::pair(XInputField, std::to_string(vo.X)),
                                {YInputField, std::to_string(vo.Y)},
                                {KingdomInputField, vo.Kingdom}})
      if (Input* input = Trans()[path].input()) input->SetValue(value);
  }

 private:
  // Tiles count from 0, so the last one is one less than the width. The same limit serves X and Y.
  static constexpr int MaxWidth = CONTransUtil::Width - 1;

  // What is no number stays as it was typed.
  static void Limit(Input* input, int highest) {
    HOTFIX(input, highest);
    // In the kingdom field 1500 becomes 1200 and -3 becomes 0. A value within the range isn't
    // written back, so even if SetValue reports a change, the second pass ends here.
    if (int value; input && StrUtil::ReadInt(input->Value(), value) && (value < 0 || value > highest))
      input->SetValue(std::to_string(std::clamp(value, 0, highest)));
  }

  // What the player sees in the field, typed or placeholder; empty if there is no such input.
  std::string Displayed(const char* path) {
    HOTFIX(this, path);
    const Input* input = Trans()[path].input();
    return !input ? "" : input->Value().empty() ? input->Placeholder() : input->Value();
  }

  void OnGoTo() {
    HOTFIX(this);
    const auto vo = std::make_shared<CurrentCoordinateVO>();
    vo->Kingdom = Displayed(KingdomInputField);
    // Both numbers must be readable, otherwise nothing is sent and the window stays open. The
    // kingdom goes along as text, unchecked here.
    if (StrUtil::ReadInt(Displayed(XInputField), vo->X) && StrUtil::ReadInt(Displayed(YInputField), vo->Y))
      Broadcast(GoToButton, vo);
  }
};
KORV_COMPONENT(LocationWindow)

class LocationMediator : public WindowMediator<LocationMediator, LocationWindow> {
 public:
  LocationMediator() {
    On(MapNotifyPublic::ShowLocationWindow, &LocationMediator::HandleShow);
    On(MapNotifyPublic::UpdateLocationCoordinate, &LocationMediator::HandleUpdate);
    On(MapNotifyPublic::CloseLocationWindow, &LocationMediator::HandleClose);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    if (OpenOnce(GameDefine::UIPathDefine::MapGoToCoordinate, UIMgr::Layer::UI))
      Hear(LocationWindow::GoToButton, &LocationMediator::OnGoTo);
  }
  void HandleUpdate(const CurrentCoordinateVOPtr& vo) {
    HOTFIX(this, vo);
    // A coordinate that comes while the window is closed is dropped, so the show has to be sent
    // first.
    if (vo && View()) View()->UpdateView(*vo);
  }
  void HandleClose() {
    HOTFIX(this);
    CloseView();
  }
  void OnGoTo(const CurrentCoordinateVOPtr& vo) {
    HOTFIX(this, vo);
    if (!vo) return;
    HandleClose();
    SendNotification(MapNotifyPublic::TransmitCoordinate, vo);
  }
};
KORV_MEDIATOR(LocationMediator)

}  // namespace KorvGame::Map::UI
