// A magic mine that sleeps: its charge, and what it will pay.

#include "alliance/territory/TerritoryLooks.h"
#include "core/GameDefine.h"
#include "core/OpenRequest.h"
#include "model/alliance/MagicMineDataMgr.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "protocol/MagicMine.pb.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/StrUtil.h"
#include "widgets/Captions.h"

namespace KorvGame {

// Shows how far a sleeping magic mine is charged and what share it will return, and offers to
// dismantle it. The notice to show it opens nothing yet: the mediator sets IsShowNoActive and asks
// the server for the mine's power, and the window opens only when the answer comes. The flag tells
// an answer wanted here from one that is not, so it must be set before the request and cleared on
// closing. The window takes its building from the tile tapped last, not from the answer.
class MagicMineNoActiveWindow : public UnionBuildingWindow {
 public:
  void OnInit() override {
    HOTFIX(this);
    UnionBuildingWindow::OnInit();
    Trans()["containerBottom/dismantleBtn"].SetOnClick({this, [this] {
                                                          // The id stays -1 until InitTitle finds a building,
                                                          // and until then a click does nothing.
                                                          if (id != -1) AskToDismantle(id, "UnionMine");
                                                        }});
  }
  void Started() override {
    HOTFIX(this);
    InitView();
  }
  void UpdateView(const PB::Proto::ReadMagicPowerResp& data) {
    HOTFIX(this, data);
    // A charge of 30 out of 100 reads "30/100", with only the maximum in the colour tag.
    Trans()["top/info/chargeValLbl"].SetText(LocalizationMgr::ConcatLanguageText(
        "{0}/{1}", std::to_string(data.power().num()), Format("[30D78B]{0}[-]", data.power().max())));
    Trans()["top/info/returnValLbl"].SetText(
        StrUtil::FormatSafe(UIUtil::XLAT("ReturnTip"), GetBBCode(data.return_rate())));
  }

 private:
  void InitView() {
    HOTFIX(this);
    InitTitle();
    SetCaptions(Trans(), {{"top/nameLbl", "UnionMine"}, {"containerBottom/dismantleBtn/lbl", "Desmantle"}},
                CaptionStyle::BoldCapitals);
    SetCaptions(Trans(), {{"top/info/chargeKeyLbl", "HasCharged"},
                          {"top/info/returnKeyLbl", "ReturnRate"},
                          {"lbl", "MagicMine_txt"},
                          {"top/info/stateLbl", "NotActivation"},
                          {"top/info/buildLbl", "FunctionalityBuilding"}});
    Trans()["tipLbl"].SetText(StrUtil::FormatSafe(UIUtil::XLAT("GarrisonTip"),
                                                  GetBBCode(MagicMineDataMgr::Instance()->GarrisionReturnRate())));
  }
  void InitTitle() {
    HOTFIX(this);
    const auto tile = TileGridDataMgr::Instance()->CurrentClickTileData();
    if (!tile) return Debuger::LogError("MagicMineNoActiveWindow InitTitle() tileData is null!");
    // With no building on the tile the id keeps its -1, which turns the dismantle button off.
    if (const auto mine = MapDataUtil::GetEntityVO<UnionBuildingEntityVO>(tile->ServerID)) id = mine->ServerID();
  }

  int id = -1;
};
KORV_COMPONENT(MagicMineNoActiveWindow)

class MagicMineNoActiveMediator : public WindowMediator<MagicMineNoActiveMediator, MagicMineNoActiveWindow> {
 public:
  MagicMineNoActiveMediator() {
    On(MapNotifyPublic::ShowMagicMineNoActiveWin, &MagicMineNoActiveMediator::HandleShowMagicMineNoActiveWin);
    On(MapNetNotifyPublic::MsgReadMagicPowerResp, &MagicMineNoActiveMediator::HandleReadMagicPowerResp);
    On(MapNetNotifyPublic::MsgDestroyBuildResp, &MagicMineNoActiveMediator::HandleMsgDestroyBuildResp);
  }
  void OnPreClose() override {
    HOTFIX(this);
    // From here on HandleReadMagicPowerResp drops late answers, which would otherwise open the
    // window again.
    MagicMineDataMgr::Instance()->IsShowNoActive = false;
    WindowMediator::OnPreClose();
  }

 private:
  void HandleShowMagicMineNoActiveWin() {
    HOTFIX(this);
    MagicMineDataMgr::Instance()->IsShowNoActive = true;
    // When this callback runs, the flag falls back to whether a window is there: true with an open
    // view, false without one.
    reading_.Begin({this, [this] { MagicMineDataMgr::Instance()->IsShowNoActive = View(); }});
    MapUnionProxy::Instance()->SendReadMagicPowerReq();
  }
  void HandleReadMagicPowerResp(const PB::Proto::ReadMagicPowerResp& Data) {
    HOTFIX(this, Data);
    if (!MagicMineDataMgr::Instance()->IsShowNoActive) return;
    OpenOnce(GameDefine::UIPathDefine::MagicMineNoActiveWin, UIMgr::Layer::UI);
    // Runs for a window just opened and for one already open, so a further answer refreshes the
    // numbers in place.
    if (View()) View()->UpdateView(Data);
  }
  void HandleMsgDestroyBuildResp() {
    HOTFIX(this);
    // The notice is handled without any building id, so every such answer closes the window.
    CloseView();
  }

  OpenRequest reading_;
};
KORV_MEDIATOR(MagicMineNoActiveMediator)

}  // namespace KorvGame
