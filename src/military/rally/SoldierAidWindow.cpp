// Before troops are sent to an ally: how much room his embassy has left.

#include "core/GameDefine.h"
#include "model/map/MapNotifyPublic.h"
#include "model/military/EmbassyNotifyPublic.h"
#include "model/military/MapMarchDataCenter.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

// Shows the room that is taken and passes the button on as a notice; what happens then is up to
// the mediator.
class SoldierAidWindow : public Mediated<UIPopup> {
 public:
  static constexpr Notice<> ButtonDispatch{"ButtonDispatch"};

  void OnInit() override {
    HOTFIX(this);
    // Ties the node of that name to the notice, which SoldierAidMediator listens to from
    // HandleShow on.
    Relay("ButtonDispatch", ButtonDispatch);
  }
  void Started() override {
    HOTFIX(this);
    Trans()[LabelPopUpTitle].SetText(UIUtil::XLAT("SoldiersAssistance", true));
    Trans()["tipsLbl"].SetText(UIUtil::XLAT("SoldierAidTxt", true));
    Trans()["capacityLbl"].SetText(UIUtil::XLAT("UTech_Name_106", true));
    Trans()["ButtonDispatch/Label"].SetText(UIUtil::XLAT("DispatchTroops", true, true));
  }
  void UpdateAidNum(const SoldierAidVO& vo) {
    HOTFIX(this, vo);
    Trans()["progress/numLbl"].SetText(LocalizationMgr::ConcatLanguageText("{0}/{1}", vo.AidNum, vo.AidMax));
    // The division is done in floats, as whole numbers would give 0 until the embassy is full. 300
    // of 400 fills 0.75 of the bar, 500 of 400 is cut to 1, and a maximum of 0 shows a full bar
    // without dividing.
    Trans()["progress"].SetProgressBarValue(vo.AidMax > 0 ? Engine::Clamp01(float(vo.AidNum) / float(vo.AidMax)) : 1);
    // The room left is put where it outlasts this popup: with 300 of 400 it is 100.
    MapMarchDataCenter::Instance()->SoldierAidLimit = vo.AidMax - vo.AidNum;
  }
};
KORV_COMPONENT(SoldierAidWindow)

class SoldierAidMediator : public WindowMediator<SoldierAidMediator, SoldierAidWindow> {
 public:
  SoldierAidMediator() {
    On(EmbassyNotifyPublic::ShowSoliderAidWindow, &SoldierAidMediator::HandleShow);
    On(EmbassyNotifyPublic::HideSoliderAidWindow, &SoldierAidMediator::HandleHide);
  }

 private:
  void HandleShow(const SoldierAidVO& vo) {
    HOTFIX(this, vo);
    auto* window =
        UIMgr::Instance()->PushUI<SoldierAidWindow>(GameDefine::UIPathDefine::SoldierAidPanel, UIMgr::Layer::UI);
    if (!window) return Debuger::LogError("SoldierAidWindow is null!");
    Hold(window);
    Hear(SoldierAidWindow::ButtonDispatch, &SoldierAidMediator::OnDispatch);
    window->UpdateAidNum(vo);
  }
  void HandleHide() {
    HOTFIX(this);
    CloseView();
  }
  void OnDispatch() {
    HOTFIX(this);
    // The type tells the march window that this is a reinforcement. The popup is not closed here.
    SendNotification(MapNotifyPublic::ShowMarchWindow, MarchWindowType::Reinforce);
  }
};
KORV_MEDIATOR(SoldierAidMediator)

}  // namespace KorvGame
