// What the marked walker in the city has to say. Whoever listens to him gets a gift.

#include "config/TaskTables.h"
#include "events/EventWindow.h"
#include "model/settings/SetNotifyPublic.h"
#include "model/settings/SetProxy.h"
#include "state/UserDataMgr.h"
#include "widgets/Captions.h"

namespace KorvGame {

// The tap that closes the tip is also what asks for the gift. The tip and the player's figure are
// chosen once, in OnInit.
class GuideContentWindow : public EventPopup {
 public:
  // Without a popup's mask: only a tap on the tip closes it.
  void Created() override {
    HOTFIX(this);
    // The call below names FindNoder outright, so nothing that EventPopup adds to Created is run;
    // the type is therefore set by hand.
    mUIType = UIType::Popup;
    FindNoder::Created();
  }

  void OnInit() override {
    HOTFIX(this);
    Trans()["bgSpr/contentSpr"].SetOnClick({this, &GuideContentWindow::OnDrawClick});
    const std::string tip = TableDataMgr::GetTable<GuideTipsTable>()->GetRandomKey();
    // An empty key gives an empty text and is not looked up.
    Trans()["bgSpr/contentSpr/contentLbl"].SetText(tip.empty() ? "" : UIUtil::XLAT(tip));
    UpdateHeroTex(UserDataMgr::Instance()->IconID());
  }

 private:
  static std::string GetHeroTexPath(int index) {
    HOTFIX(index);
    // The number is padded to two digits: 7 gives JS_LingZhu07 and 12 gives JS_LingZhu12.
    return Format("Textures/PlayerAllImage/JS_LingZhu{0:D2}", index);
  }

  void UpdateHeroTex(int index) {
    HOTFIX(this, index);
    ShowFigure(Trans()["bgSpr/HeroTexture"], GetHeroTexPath(index));
  }

  void OnDrawClick() {
    HOTFIX(this);
    // The answer isn't awaited. The window goes right after the request, and with it the node that
    // could be tapped again.
    SetProxy::Instance()->SendDrawGuideAwardsReq();
    UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
  }
};
KORV_COMPONENT(GuideContentWindow)

class GuideContentMediator : public WindowMediator<GuideContentMediator, GuideContentWindow> {
 public:
  GuideContentMediator() { On(SetNotifyPublic::SHOW_GUIDE_CONTENT_WND, &GuideContentMediator::OpenWnd); }

 private:
  void OpenWnd() {
    HOTFIX(this);
    OpenOnce(GameDefine::UIPathDefine::GuideContentPanel, UIMgr::Layer::UI);
  }
};
KORV_MEDIATOR(GuideContentMediator)

}  // namespace KorvGame
