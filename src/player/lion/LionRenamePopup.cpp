// A new name for the lion.

#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/military/TroopsInfo.h"
#include "model/player/ItemBase.h"
#include "model/player/LionDataCenter.h"
#include "model/player/LionNotifyPublic.h"
#include "model/player/LionProxy.h"
#include "net/NetSocketMgr.h"
#include "player/ItemPrice.h"
#include "player/RenamePopup.h"
#include "player/lion/LionMainWnd.h"
#include "protocol/Lion.pb.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/Debuger.h"
#include "util/StrUtil.h"
#include "util/Utf16.h"

namespace KorvGame {

class LionRenamePopup : public RenamePopup {
 public:
  // Runs on each opening, called by the mediator rather than from OnInit, so the field starts with
  // the current name each time. Without a lion it stops after the two labels, before a price is
  // set.
  void InitWindow() {
    HOTFIX(this);
    Trans()["LabelTitle"].SetText(UIUtil::XLAT("ItemName203"));
    Trans()["DesLbl"].SetText(UIUtil::XLAT("LordName_Desc01"));
    const auto lion = LionDataCenter::Instance()->GetCurLion();
    if (!lion) return;
    // Labels read bracket codes such as [b] and [-], so a name that holds one has to be escaped to
    // show as typed.
    Trans()["ChangeNameInput/ChangeNameLabel"].SetText(EscapeMarkup(lion->name));
    price = ItemPrice(itembase.CfgData());
    ShowPrice();
  }

 private:
  void OnInputNameChange() override {
    HOTFIX(this);
    constexpr int kLetters = 16;
    // Length counts UTF-16 units, not bytes: 18 units are cut to the first 16, and exactly 16 pass
    // through the cut unchanged. A character outside the basic plane, such as many emoji, takes
    // two of them.
    if (const std::string name = Typed(); Utf16Length(name) >= kLetters) CutTo(Utf16Left(name, kLetters));
  }
  void OnNameConfirmed(const std::string& name) override {
    HOTFIX(this, name);
    // While a rename request is still open, a further confirmation is dropped before the price
    // question comes up.
    if (Net::IsOpen<PB::Proto::LionRenameReq>()) return;
    // The send callback holds its own copy of the name, because the parameter is only a reference
    // and the answer may come after this call has ended.
    price.Ask(
        StrUtil::FormatSafe(UIUtil::XLAT("Lion_Rename1"), itembase.CfgData() ? itembase.GetColorDisplayName() : ""),
        UIUtil::XLAT("Lion_Rename2"), [name] { LionProxy::Instance()->SendLionRenameReq(name); },
        [] { AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN); });
  }

  const ItemBase itembase{1103045, ItemType::propItem};
};
KORV_COMPONENT(LionRenamePopup)

// Templates may name these two; they do nothing.
class LionChangeNameMediator : public Component {};
class LionChangeNamePopup : public Component {};
KORV_COMPONENT(LionChangeNameMediator)
KORV_COMPONENT(LionChangeNamePopup)

class LionRenameMediator : public WindowMediator<LionRenameMediator, LionRenamePopup> {
 public:
  LionRenameMediator() {
    On(LionNotifyPublic::ShowLionChangeName, &LionRenameMediator::OpenWindow);
    On(LionNotifyPublic::LionRenamed, &LionRenameMediator::OnRenameResp);
  }
  void OnPreClose() override {
    HOTFIX(this);
    WindowMediator::OnPreClose();
    LionMainMediator::Instance()->HideLion(false);
  }

 private:
  void OpenWindow() {
    HOTFIX(this);
    // Paired with HideLion(false) in OnPreClose; a new way to close this window must still pass
    // there, or the lion stays hidden.
    LionMainMediator::Instance()->HideLion(true);
    OpenOnce(GameDefine::UIPathDefine::LionRenamePopup, UIMgr::Layer::UI);
    View() ? View()->InitWindow() : Debuger::LogError("LionRenamePopup is null!!");
  }
  void OnRenameResp() {
    HOTFIX(this);
    CloseView();
  }
};
KORV_MEDIATOR(LionRenameMediator)

}  // namespace KorvGame
