// Gift codes, and the way to the game's page, where players find them.

#include <sstream>

#include "engine/App.h"
#include "events/EventWindow.h"
#include "model/events/GiftBagProxy.h"
#include "util/Settings.h"

namespace KorvGame {

// The window sends a typed code to the proxy itself, but passes the tap on the page link to the
// mediator as a notice, so other senders of TO_FACEBOOK get the same behaviour.
class CDKeyWnd : public EventWindow {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar("top/backBtn", "top/closeBtn");
    Trans()["exchangeBtn"].SetOnClick({this, &CDKeyWnd::OnExchangeClick});
    Trans()["goToCntr/lbl"].SetOnClick([] { Notify(NotifyPublic::TO_FACEBOOK); });
    // Typing and submitting share one handler, and neither sends the code; only exchangeBtn does.
    Trans()["input"].SetInputOnChange({this, &CDKeyWnd::OnInput});
    Trans()["input"].SetInputOnSubmit({this, &CDKeyWnd::OnInput});
  }
  void InitView() {
    HOTFIX(this);
    SetTitleName("top/nameLbl", "Exchange_CDkey_Title");
    Trans()["exchangeBtn/lbl"].SetText(UIUtil::XLAT("Exchange", true, true));
    Trans()["decoratorBar/lbl"].SetText(UIUtil::XLAT("Exchange_CDkey_Title"));
    Trans()["goToCntr/lbl"].SetText(Format("[u]{0}[/u]", UIUtil::XLAT("Goto_Facebook_Get_CDkey", true, true)));
  }

 private:
  void OnInput() {
    HOTFIX(this);
    if (Input* code = Trans()["input"].input()) code->SetPlaceholder(code->Value());
  }
  void OnExchangeClick() {
    HOTFIX(this);
    const Input* code = Trans()["input"].input();
    // A missing input node and an empty field get the same message. Nothing else about the code is
    // checked before it is sent.
    if (!code || code->Value().empty()) return ToastOfKey("CDkey_invalid");
    CDKeyProxy::Instance()->SendExchangeReq(code->Value());
  }
};
KORV_COMPONENT(CDKeyWnd)

class CDKeyMediator : public WindowMediator<CDKeyMediator, CDKeyWnd> {
 public:
  CDKeyMediator() {
    On(NotifyPublic::OPEN_CDKEY, &CDKeyMediator::HandleOpenCDKey);
    On(NotifyPublic::TO_FACEBOOK, &CDKeyMediator::ToFaceBook);
  }
  // Takes the address meant for the Facebook app if its package is listed on the phone, otherwise
  // the web address.
  void ToFaceBook() {
    HOTFIX(this);
    const bool isThere = checkPackageAppIsPresent("com.facebook.katana");
    App::Get().OpenAddress(Settings::Text(isThere ? "SocialPage.App" : "SocialPage.Web"));
  }
  // For scripts, in builds where that page can't be reached.
  void ToCafebazaar() {
    HOTFIX(this);
    App::Get().OpenAddress(Settings::Text("SocialPage.Photos"));
  }

 private:
  void HandleOpenCDKey() {
    HOTFIX(this);
    // InitView sets nothing but captions, so it is enough to run it when OpenOnce reports that it
    // opened the window.
    if (OpenOnce(GameDefine::UIPathDefine::CDKeyPanel, UIMgr::Layer::UI)) View()->InitView();
  }
  // The phone's other applications stand in the settings.
  bool checkPackageAppIsPresent(const std::string& package) {
    HOTFIX(this, package);
    // The setting is read as names separated by white space and compared whole, so a package whose
    // name merely begins the same does not match. An empty setting means that no application is
    // present.
    std::istringstream installed(Settings::Text("Phone.Apps"));
    for (std::string name; installed >> name;)
      if (name == package) return true;
    return false;
  }
};
KORV_MEDIATOR(CDKeyMediator)

}  // namespace KorvGame
