// The account page of the settings: who the player is, what his game is tied to, and the ways to change that.

#include "config/PlayerTables.h"
#include "core/AppFacade.h"
#include "login/AccountDataMgr.h"
#include "login/AccountNotifyPublic.h"
#include "login/FromAbove.h"
#include "login/GameServerMgr.h"
#include "state/UserDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

// Whether one kind of account is tied.
class ThirdAccountStateItem : public FindNoder {
 public:
  static constexpr const char* Icon = "Icon";
  static constexpr const char* Name = "Name";
  static constexpr const char* State = "State";

  void OnInit() override { HOTFIX(this); }
  void InitView(const AccountVO& account);
};
KORV_COMPONENT(ThirdAccountStateItem)

class AccountSettingWindow : public UIFullScreen {
 public:
  // The window just reports which of the two buttons was pressed; AccountSettingMediator hears
  // these notices and asks for the next window.
  static constexpr Notice<> bind_wnd{"bind_wnd"};
  static constexpr Notice<> switchAccount_wnd{"switchAccount_wnd"};

  static constexpr const char* iconSpr = "topWid/playerMsgSpr/iconSpr";
  static constexpr const char* nameLbl = "topWid/playerMsgSpr/nameLbl";
  static constexpr const char* versionInformationLbl = "topWid/playerMsgSpr/versionInformationLbl";
  static constexpr const char* serverLbl = "topWid/playerMsgSpr/serverLbl";
  static constexpr const char* fightingCapacityLbl = "topWid/playerMsgSpr/powerSpr/fightingCapacityLbl";
  static constexpr const char* BindStateBack = "topWid/bindingStateSpr";
  static constexpr const char* BindStateGrid = "topWid/bindingStateSpr/Grid";
  static constexpr const char* BindStateItem = "topWid/bindingStateSpr/Grid/StateItem";
  static constexpr const char* fistBindMsgLbl = "topWid/bindingAccountSpr/fistBindMsgLbl";
  static constexpr const char* safeStateLbl = "topWid/bindingAccountSpr/safeStateLbl";
  static constexpr const char* bindBtn = "topWid/bindingAccountSpr/bindBtn";
  static constexpr const char* bindLbl = "topWid/bindingAccountSpr/bindBtn/bindLbl";
  static constexpr const char* switchAccountBtn = "accountSetBottomSpr/switchAccountBtn";
  static constexpr const char* switchAccountLbl = "accountSetBottomSpr/switchAccountBtn/switchAccountLbl";
  static constexpr const char* nextStartBtn = "accountSetBottomSpr/nextStartBtn";
  static constexpr const char* nextStartLbl = "accountSetBottomSpr/nextStartBtn/nextStartLbl";
  static constexpr const char* Label = "accountSetBottomSpr/Label";
  static constexpr const char* closeBtn = "Top/CloseButton";
  static constexpr const char* backButton = "Top/BackButton";
  static constexpr const char* NameLabel = "Top/NameLabel";

  void OnInitEvent() override;
  void Started() override;
  void OnPreClose() override;
  // Redraws what depends on the ties. It runs at the start and again after an account was tied or
  // untied, so it must be able to run repeatedly on the same window.
  void UpdateView();

 private:
  void OnBind();
  void OnSwitchAccount();
  void OnNextStart();
  void ShowPlayer();
  PoolRows<ThirdAccountStateItem> _itemList;
};
KORV_COMPONENT(AccountSettingWindow)

void ThirdAccountStateItem::InitView(const AccountVO& account) {
  HOTFIX(this, account);
  Trans()[Icon].SetSpriteName(account.Icon);
  Trans()[Name].SetText(UIUtil::XLAT(account.Name));
  // The state selects a text key, and the player sees its translation.
  Trans()[State].SetText(UIUtil::XLAT(account.State ? "Tied" : "NotTied"));
}

void AccountSettingWindow::OnInitEvent() {
  HOTFIX(this);
  Trans()[bindBtn].SetOnClick({this, &AccountSettingWindow::OnBind});
  Trans()[switchAccountBtn].SetOnClick({this, &AccountSettingWindow::OnSwitchAccount});
  Trans()[nextStartBtn].SetOnClick({this, &AccountSettingWindow::OnNextStart});
  BindTitleBar(backButton, closeBtn);
}

void AccountSettingWindow::Started() {
  HOTFIX(this);
  SetTitleName(NameLabel, "Account");
  ShowPlayer();
  Trans()[Label].SetText(UIUtil::XLAT("NewProcess"));
  Trans()[nextStartLbl].SetText(UIUtil::XLAT("StartNewGame", true, true));
  Trans()[bindLbl].SetText(UIUtil::XLAT("TiedAccountNumber", true, true));
  Trans()[switchAccountLbl].SetText(UIUtil::XLAT("SwitchAccountNumber", true, true));
  // The texts above are set once; what can change while the window is open is left to UpdateView.
  UpdateView();
}

void AccountSettingWindow::ShowPlayer() {
  HOTFIX(this);
  const auto* user = UserDataMgr::Instance();
  // The format is a parameter because the castle level appears as "label:value" and the kingdom as
  // "(label:value)".
  auto line = [](const char* format, const char* key, const std::string& value) {
    return LocalizationMgr::ConcatLanguageText(format, UIUtil::XLAT(key), value);
  };
  // An icon id of 0 falls back to 1: 0 gives "lingzhu01", and 3 gives "lingzhu03".
  Trans()[iconSpr].SetSpriteName("lingzhu0" + std::to_string(user->IconID() ? user->IconID() : 1));
  // The name is escaped before it is put between the tags, so that brackets in it can't end the
  // bold text or begin markup of their own.
  Trans()[nameLbl].SetText(Format("[B]{0}[-]", EscapeMarkup(user->UserName())));
  Trans()[versionInformationLbl].SetText(line("{0}:{1}", "CastleLevel", std::to_string(user->CastleLv())));
  // Without server data there is no kingdom to name, and the label keeps the text it had.
  if (GameServerMgr::GameServerData())
    Trans()[serverLbl].SetText(line("({0}:{1})", "KingDom", GameServerMgr::GetMyKingdomID()));
  Trans()[fightingCapacityLbl].SetText(std::to_string(user->Power()));
}

void AccountSettingWindow::UpdateView() {
  HOTFIX(this);
  const auto accounts = AccountDataMgr::Instance()->GetAccountVOList();
  // The rows of the last run are given back first, or each update would add the accounts once more
  // below the old ones.
  _itemList.Release();
  for (auto& account : accounts)
    if (auto* row = _itemList.Add(Trans()[BindStateItem], Trans()[BindStateGrid])) row->InitView(*account);
  if (Grid* grid = Trans()[BindStateGrid].grid()) {
    // Done after the loop, when the rows to be arranged are in place.
    grid->Reposition();
    if (Widget* back = Trans()[BindStateBack].widget())
      back->SetSize(back->Width(), int(accounts.size() * grid->cellHeight + 20));
  }

  const auto settings = Above::SetDataMgr::systemSetInfo();
  // Missing settings count as not yet tied, so the hint for the first tie is shown then too.
  const bool wasBound = settings && settings->is_fist_bind() == 1;
  Trans()[fistBindMsgLbl].SetActiveSelf(!wasBound);
  if (!wasBound) Trans()[fistBindMsgLbl].SetText(UIUtil::XLAT("FirstTied"));

  // Builds the line from the inside out: the translated state goes into the colour tags first, and
  // the result then follows the label. `color` is therefore a format with a place for the word,
  // not a bare colour.
  auto safety = [](const char* color, const char* key) {
    return LocalizationMgr::ConcatLanguageText("{0}: {1}", UIUtil::XLAT("AccountNumberDanger"),
                                               Format(color, UIUtil::XLAT(key)));
  };
  // One tied account of whatever kind is enough for the safe line. Otherwise the danger line
  // appears, with the advice to tie an account on a second line.
  Trans()[safeStateLbl].SetText(
      AccountDataMgr::Instance()->GetIsAccountBind()
          ? safety("[30D78BFF]{0}[-]", "Safety")
          : Format("{0}\n({1})", safety("[FF0000FF]{0}[-]", "Danger"), UIUtil::XLAT("TiedSuggest")));
}

void AccountSettingWindow::OnBind() {
  HOTFIX(this);
  Broadcast(bind_wnd);
}
void AccountSettingWindow::OnSwitchAccount() {
  HOTFIX(this);
  Broadcast(switchAccount_wnd);
}
void AccountSettingWindow::OnNextStart() {
  HOTFIX(this);
  // Unlike the other two buttons this one sends the notice itself; AccountServerListMediator opens
  // the window for it.
  AppFacade::Instance()->SendNotification(AccountNotifyPublic::SHOW_ACCOUNT_SERVER_WND);
}

void AccountSettingWindow::OnPreClose() {
  HOTFIX(this);
  // Listeners are told while the rows still stand; the rows are given back afterwards.
  Broadcast(PreClose);
  _itemList.Release();
}

// ---- when it opens ----

class AccountSettingMediator : public WindowMediator<AccountSettingMediator, AccountSettingWindow> {
 public:
  AccountSettingMediator() {
    On(AccountNotifyPublic::SHOW_ACCOUNT_SET_WND, &AccountSettingMediator::HandleShow);
    // AccountMediator sends this after a successful tie or untie, once AccountDataMgr holds the
    // new states.
    On(AccountNotifyPublic::PUSH_BIND_ACCOUNT, &AccountSettingMediator::HandleUpdate);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    // The listeners are added only after a successful opening. Adding them again for a window that
    // already has them would let one press ask for the next window twice.
    if (!OpenOnce("Prefabs/UI/Panel/Set/AccountSetting Panel", UIMgr::Layer::UI)) return;
    Hear(AccountSettingWindow::bind_wnd, &AccountSettingMediator::ShowBind);
    Hear(AccountSettingWindow::switchAccount_wnd, &AccountSettingMediator::ShowSwitch);
  }
  void HandleUpdate() {
    HOTFIX(this);
    // Ties can change while this window is closed. Nothing is lost then, because Started reads the
    // states afresh at the next opening.
    if (View()) View()->UpdateView();
  }
  void ShowBind() {
    HOTFIX(this);
    SendNotification(AccountNotifyPublic::SHOW_BIND_ACCOUNT_WND);
  }
  void ShowSwitch() {
    HOTFIX(this);
    SendNotification(AccountNotifyPublic::SHOW_SWITCH_ACCOUNT_WND);
  }
};
KORV_MEDIATOR(AccountSettingMediator)

}  // namespace KorvGame
