// The settings' hub: the way to each of them, the server's time and the version.

#include "assets/VersionMgr.h"
#include "core/Subscriptions.h"
#include "login/sdk/AIHelpMgr.h"
#include "model/settings/SetNotifyPublic.h"
#include "model/social/ChatNotifyPublic.h"
#include "settings/SettingsPage.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

class SystemSettingWindow : public SettingsPage {
 public:
  static constexpr Notice<> account_wnd{"account_wnd"}, language_wnd{"language_wnd"}, inform_wnd{"inform_wnd"},
      options_wnd{"options_wnd"}, forum_wnd{"forum_wnd"}, system_service_wnd{"system_service_wnd"};

  void OnInitEvent() override;
  void Started() override;
  void OnPreClose() override;

 private:
  Subscriptions clock_;
};
KORV_COMPONENT(SystemSettingWindow)

// Each button is named after its caption's key.
void SystemSettingWindow::OnInitEvent() {
  HOTFIX(this);
  const UITransform& buttons = Trans()["buttons"];
  // The window only broadcasts; SystemSettingMediator listens and sends the notification that
  // opens the next window. Capturing event by reference works because the notices are static
  // members and outlive the click; a temporary would not.
  const auto raises = [&](const char* button, const Notice<>& event) {
    buttons[button].SetOnClick({this, [this, &event] { Broadcast(event); }});
  };
  const auto asksService = [&](const char* button, const char* uiPath) {
    // The pointer is copied, not the text, so callers must pass a string that outlives the window,
    // such as the literals below.
    buttons[button].SetOnClick([uiPath] { AIHelpMgr::Instance()->ProcessUIPath(uiPath); });
  };
  // The kind ends up as the argument of PrivacyServiceTermsWnd::UpdateView: 0 shows the terms of
  // service, another number the privacy policy.
  const auto showsTerms = [&](const char* link, int kind) {
    Trans()[link].SetOnClick(
        [kind] { AppFacade::Instance()->SendNotification(SetNotifyPublic::SHOW_PRIVACY_SERVICE_TERMS_WND, kind); });
  };
  raises("AccountNumber", account_wnd);
  raises("Language", language_wnd);
  raises("Reminder", inform_wnd);
  raises("SystemOptions", options_wnd);
  asksService("Forum", "GameForum");
  asksService("SystemService", "SystemService");
  asksService("GameDescription", "GameDescription");
  buttons["BlackList"].SetOnClick([] { AppFacade::Instance()->SendNotification(ChatNotifyPublic::OpenBlackListWnd); });
  showsTerms("Bottom/termsLink", 0);
  showsTerms("Bottom/privacyLink", 1);
  // The time is written on the timer event and not in Started, so until the first event the label
  // keeps the text it had. The handler uses this, which is why OnPreClose clears clock_.
  clock_.Add(TimeDataMgr::Instance()->OnTimerEvent, [this](TimerProgress) {
    Trans()["Bottom/timeValue"].SetText(DataUtil::LondonConvertUnixTime(TimeDataMgr::Instance()->ServerTime()));
  });
}

void SystemSettingWindow::Started() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "Setting");
  // The object's name serves as the text key, so renaming a button in the prefab changes its
  // caption as well as the path that OnInitEvent looks up.
  for (SceneObject* button : Trans()["buttons"].gameObject()->Children())
    UITransform(button).SetText(UIUtil::XLAT(button->Name(), false, true));
  Trans()["Bottom/timeCaption"].SetText(Format("{0}:", UIUtil::XLAT("ServerTime_txt")));
  Trans()["Bottom/version"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}: {1}", UIUtil::XLAT("Version"), VersionMgr::LoacalVersion));
  Trans()["Bottom/termsLink"].SetText(Format("[u]{0}[/u]", UIUtil::XLAT("SystemService")));
  Trans()["Bottom/privacyLink"].SetText(Format("[u]{0}[/u]", UIUtil::XLAT("SystemPrivacy")));
}

void SystemSettingWindow::OnPreClose() {
  HOTFIX(this);
  // Goes before the base's closing work, so that no timer event reaches a window that is already
  // shutting down.
  clock_.Clear();
  SettingsPage::OnPreClose();
}

class SystemSettingMediator : public WindowMediator<SystemSettingMediator, SystemSettingWindow> {
 public:
  SystemSettingMediator() { On(SetNotifyPublic::SHOW_SYSTEM_SET_WND, &SystemSettingMediator::OpenWnd); }

 private:
  void OpenWnd() {
    HOTFIX(this);
    using W = SystemSettingWindow;
    // Listeners are added only to a window just opened; adding them again to one that is open
    // would make one click send its notification twice.
    if (!OpenOnce("Prefabs/UI/Panel/Set/SystemSet Panel", UIMgr::Layer::UI)) return;
    PassOn(W::account_wnd, SetNotifyPublic::SHOW_ACCOUNT_SET_WND);
    PassOn(W::language_wnd, SetNotifyPublic::SHOW_LANGUAGE_SET_WND);
    PassOn(W::inform_wnd, SetNotifyPublic::SHOW_INFORM_SET_WND);
    PassOn(W::options_wnd, SetNotifyPublic::SHOW_OPTIONS_SET_WND);
    PassOn(W::forum_wnd, SetNotifyPublic::SHOW_FORUM_SET_WND);
    View()->AddListener(W::system_service_wnd, [] { AIHelpMgr::Instance()->ProcessUIPath("SystemService"); });
  }
  void PassOn(const Notice<>& event, const Notice<>& notification) {
    HOTFIX(this, event, notification);
    // The notification is captured by value, so the handler doesn't depend on the reference passed
    // in.
    View()->AddListener(event, {this, [this, notification] { SendNotification(notification); }});
  }
};
KORV_MEDIATOR(SystemSettingMediator)

}  // namespace KorvGame
