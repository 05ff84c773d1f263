// Two windows with a button for each kind of account: one ties the player's game to such an account, or unties it, the
// other changes to the game that such an account leads to.

#include "core/AppFacade.h"
#include "login/AccountDataMgr.h"
#include "login/AccountNotifyPublic.h"
#include "ui/ConstColor.h"
#include "ui/PoolRows.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

class ThirdAccountItem : public FindNoder {
 public:
  static constexpr const char* Icon = "Icon";
  static constexpr const char* Name = "Name";

  void OnInit() override;
  void InitBindItem(const AccountVO& account);
  void InitSwitchItem(const AccountVO& account);

 private:
  void InitView(const AccountVO& account);
  void OnClick();
  bool _isBind = false;  // the window it stands in
  TokenType _tokenType = TokenType::Default;
};
KORV_COMPONENT(ThirdAccountItem)

class ThirdAccountWindow : public UIFullScreen {
 public:
  static constexpr const char* CloseBtn = "Top/CloseButton";
  static constexpr const char* BackButton = "Top/BackButton";
  static constexpr const char* NameLabel = "Top/NameLabel";
  static constexpr const char* MsgLbl = "MsgLbl";
  static constexpr const char* AccountGrid = "Account/Grid";
  static constexpr const char* AccountItem = "Account/Grid/AccountItem";

  void OnInitEvent() override;
  void OnPreClose() override;
  void UpdateView();

 protected:
  using Fill = void (ThirdAccountItem::*)(const AccountVO&);
  explicit ThirdAccountWindow(Fill fill) : _fill(fill) { HOTFIX_CONSTRUCTED(this, fill); }

 private:
  const Fill _fill;
  PoolRows<ThirdAccountItem> _itemList;
};

class BindAccountWindow : public ThirdAccountWindow {
 public:
  BindAccountWindow() : ThirdAccountWindow(&ThirdAccountItem::InitBindItem) {}
  void Started() override;
};
KORV_COMPONENT(BindAccountWindow)

class SwitchAccountWindow : public ThirdAccountWindow {
 public:
  SwitchAccountWindow() : ThirdAccountWindow(&ThirdAccountItem::InitSwitchItem) {}
  void Started() override;
};
KORV_COMPONENT(SwitchAccountWindow)

// ---- one kind ----

void ThirdAccountItem::OnInit() {
  HOTFIX(this);
  Trans().Root().SetOnClick({this, &ThirdAccountItem::OnClick});
}

void ThirdAccountItem::InitBindItem(const AccountVO& account) {
  HOTFIX(this, account);
  _isBind = true;
  InitView(account);
}
void ThirdAccountItem::InitSwitchItem(const AccountVO& account) {
  HOTFIX(this, account);
  _isBind = false;
  InitView(account);
}

void ThirdAccountItem::InitView(const AccountVO& account) {
  HOTFIX(this, account);
  _tokenType = account.TokenType;
  Trans()[Icon].SetSpriteName(account.Icon);
  Trans()[Name].SetText(UIUtil::XLAT(account.Name, true, true));
  if (Label* name = Trans()[Name].label())
    name->SetOutline(true, account.State ? ConstColor::RedBtnLblContour : ConstColor::BuleBtnLblContour);
  Trans().Root().SetSpriteName(account.State ? "TY_RedButton4" : "TY_BlueButton5");
}

void ThirdAccountItem::OnClick() {
  HOTFIX(this);
  AppFacade::Instance()->SendNotification(
      _isBind ? AccountNotifyPublic::BIND_ACCOUNT_ACTION : AccountNotifyPublic::CHANGE_ACCOUNT_ACTION, _tokenType);
}

// ---- the windows ----

void ThirdAccountWindow::OnInitEvent() {
  HOTFIX(this);
  BindTitleBar(BackButton, CloseBtn);
}

void ThirdAccountWindow::UpdateView() {
  HOTFIX(this);
  _itemList.Release();
  const auto accounts = AccountDataMgr::Instance()->GetAccountVOList();
  if (accounts.empty()) Trans()[MsgLbl].SetText(UIUtil::XLAT("NoAccountKinds"));
  for (auto& account : accounts)
    if (auto* row = _itemList.Add(Trans()[AccountItem], Trans()[AccountGrid])) (row->*_fill)(*account);
  if (Grid* grid = Trans()[AccountGrid].grid()) grid->Reposition();
}

void ThirdAccountWindow::OnPreClose() {
  HOTFIX(this);
  Broadcast(PreClose);
  _itemList.Release();
}

void BindAccountWindow::Started() {
  HOTFIX(this);
  SetTitleName(NameLabel, "TiedAccountNumber");
  Trans()[MsgLbl].SetText(UIUtil::XLAT("FacebookAndGoogleplay"));
  UpdateView();
}

void SwitchAccountWindow::Started() {
  HOTFIX(this);
  SetTitleName(NameLabel, "SwitchAccountNumber");
  Trans()[MsgLbl].SetText(UIUtil::XLAT("SwitchAccountNumberCaveat", true));
  UpdateView();
}

// ---- when they open ----

class BindAccountMediator : public WindowMediator<BindAccountMediator, BindAccountWindow> {
 public:
  BindAccountMediator() {
    On(AccountNotifyPublic::SHOW_BIND_ACCOUNT_WND, &BindAccountMediator::HandleShow);
    On(AccountNotifyPublic::PUSH_BIND_ACCOUNT, &BindAccountMediator::HandleUpdate);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    OpenOnce("Prefabs/UI/Panel/Set/BindAccount Panel", UIMgr::Layer::UI);
  }
  void HandleUpdate() {
    HOTFIX(this);
    if (View()) View()->UpdateView();
  }
};
KORV_MEDIATOR(BindAccountMediator)

class SwitchAccountMediator : public WindowMediator<SwitchAccountMediator, SwitchAccountWindow> {
 public:
  SwitchAccountMediator() { On(AccountNotifyPublic::SHOW_SWITCH_ACCOUNT_WND, &SwitchAccountMediator::HandleShow); }

 private:
  void HandleShow() {
    HOTFIX(this);
    OpenOnce("Prefabs/UI/Panel/Set/SwitchAccount Panel", UIMgr::Layer::UI);
  }
};
KORV_MEDIATOR(SwitchAccountMediator)

}  // namespace KorvGame
