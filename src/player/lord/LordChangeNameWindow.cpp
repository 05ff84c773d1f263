// A new name for the lord.

#include <climits>

#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/events/NewbieGuideDataMgr.h"
#include "model/military/TroopsInfo.h"
#include "model/player/LordDataCenter.h"
#include "model/player/LordDetailProxy.h"
#include "model/player/QuickBuyMsgBody.h"
#include "net/NetSocketMgr.h"
#include "player/ItemPrice.h"
#include "player/RenamePopup.h"
#include "protocol/Lord.pb.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/StrUtil.h"

namespace KorvGame {

// Takes a new name and its payment. The mediator below opens the popup and calls InitWindow by
// hand. RenamePopup supplies the typed text; a confirmed name is parked in LordDataCenter, and the
// notification given to price.Ask makes the mediator send it.
class LordChangeNameWindow : public RenamePopup {
 public:
  void InitWindow() {
    HOTFIX(this);
    _nameMaxLength = Helper::GetArgs("name_len");
    LordDataCenter::Instance()->UpdateChangeNameState(true);
    // The empty name means that nothing is confirmed yet; HandleSend stops on it, so a name from
    // an earlier visit can't be sent.
    LordDataCenter::Instance()->UpdateLordName("");
    Trans()["LabelTitle"].SetText(UIUtil::XLAT("LordRenamed"));
    Trans()["DesLbl"].SetText(UIUtil::XLAT("LordName_Desc01"));
    if (Input* input = Trans()["ChangeNameInput"].input()) input->SetPlaceholder(UIUtil::XLAT("LordName_Desc02"));
    price = ItemPrice::OfKind(ItemSubType::LordName);
    ShowPrice();
  }
  void UpdateNameView(const std::string& name) {
    HOTFIX(this, name);
    if (Input* input = Trans()["ChangeNameInput"].input()) input->SetValue(name);
  }
  void OnPreClose() override {
    HOTFIX(this);
    LordDataCenter::Instance()->UpdateChangeNameState(false);
    RenamePopup::OnPreClose();
  }
  // The guide has led a new player here, and goes on.
  void Destroyed() override {
    HOTFIX(this);
    if (UserDataMgr::Instance()->IsFirst() && NewbieGuideDataMgr::Instance()->IsFinish(14))
      AppFacade::Instance()->SendNotification(NotifyPublic::CUSTOM_GUIDE, 4);
  }

 private:
  void OnInputNameChange() override {
    HOTFIX(this);
    const std::string name = Typed();
    // Cuts only what is over the limit: with a limit of 12, a length of 12 stays as typed and 13
    // is shortened.
    if (StrUtil::GetRealLength(name) > _nameMaxLength) CutTo(StrUtil::SubByBytesLength(name, _nameMaxLength));
  }
  void OnNameConfirmed(const std::string& name) override {
    HOTFIX(this, name);
    // While a rename request is still open a second confirmation is dropped, before it can
    // overwrite the stored name.
    if (!price.IsKnown() || Net::IsOpen<PB::Proto::ChangeNameReq>()) return;
    LordDataCenter::Instance()->UpdateLordName(name);
    // Without captures it doesn't depend on the popup's lifetime. The flag is looked up when it
    // runs: either the request goes out or the window is shown again.
    const auto send = [] {
      AppFacade::Instance()->SendNotification(LordDataCenter::Instance()->isLordChangeName
                                                  ? NotifyPublic::CLICK_CHANGE_NAME_BTN
                                                  : NotifyPublic::SHOW_CHANGE_NAME_WIN);
    };
    price.Ask(UIUtil::XLAT("LordName_Desc04"), UIUtil::XLAT("LordName_Desc03"), send,
              [] { AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN); });
  }

  // No limit in effect until InitWindow has read the configured one.
  int _nameMaxLength = INT_MAX;
};
KORV_COMPONENT(LordChangeNameWindow)

class LordChangeNameMediator : public WindowMediator<LordChangeNameMediator, LordChangeNameWindow> {
 public:
  LordChangeNameMediator() {
    On(NotifyPublic::SHOW_CHANGE_NAME_WIN, &LordChangeNameMediator::HandleShow);
    On(NotifyPublic::CLICK_CHANGE_NAME_BTN, &LordChangeNameMediator::HandleSend);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    OpenOnce(GameDefine::UIPathDefine::LordChangeNamePanel, UIMgr::Layer::UI);
    // Runs for a popup that was already open too, which refreshes its price and clears the stored
    // name.
    if (View()) View()->InitWindow();
  }
  void HandleSend() {
    HOTFIX(this);
    if (LordDataCenter::Instance()->GetLordName().empty()) return;
    LordDetailProxy::Instance()->SendChangeNameReq();
    // The popup goes as soon as the request is sent; it doesn't wait for the answer.
    CloseView();
  }
};
KORV_MEDIATOR(LordChangeNameMediator)

}  // namespace KorvGame
