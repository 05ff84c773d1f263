// What the chosen troops carry into a magic mine. The four rows share one limit.

#include "core/GameDefine.h"
#include "model/alliance/MagicMineDataMgr.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/map/MapNotifyPublic.h"
#include "model/military/MapMarchDataCenter.h"
#include "protocol/MagicMine.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/AmountPicker.h"
#include "ui/LocalizationMgr.h"
#include "ui/MapItemBase.h"
#include "ui/PoolRows.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "util/Whole.h"
#include "widgets/Captions.h"
#include "widgets/Nodes.h"

namespace KorvGame {

namespace {

// Lets the player pick how much of four resources the chosen troops bring into a magic mine, and
// sends the picks. The mediator first stores the troops' load, then asks for the player's limits,
// and the answer opens or refreshes the window. Each row writes its pick to MagicMineDataMgr and
// asks it what room is left, which is how the rows share one limit. On confirming, the mediator
// reads the picks back from there, not from the rows.
constexpr int kInvestedResources[] = {ItemBaseType::Food, ItemBaseType::Wood, ItemBaseType::Iron, ItemBaseType::Silver};

// A count below zero is taken as zero, so that neither the labels nor the range of a slider goes
// negative.
int StockToInvest(int resource) {
  return std::max<int>(ServerDataMgr::Instance()->GetItemInfoNum(resource), 0);
}

}  // namespace

// One resource.
class ItemSelectResView : public MapItemBase {
 public:
  void InitEvent() override {
    HOTFIX(this);
    amount_.roundsDown = true;
    // The limit is asked through a callback because it shrinks and grows with the picks in the
    // other rows. A row that cannot slide always gets 0.
    amount_.Bind(Trans()["slider"], Trans()["reduceBtn"], Trans()["addBtn"], {this, &ItemSelectResView::OnSliderChange},
                 [this] { return bCanSlide ? MagicMineDataMgr::Instance()->GetRemainAmt(type) : 0; });
  }
  void InitView(int resource) {
    HOTFIX(this, resource);
    InitBase();
    auto* mine = MagicMineDataMgr::Instance();
    type = resource;
    const int stock = StockToInvest(type), least = mine->InvestLowerLimit();
    topLimit = std::min(stock, mine->InvestTopLimit);
    // With a least of 100 and a top of 300, a stock of 500 gives a range up to 300, while a stock
    // of 80 gives a topLimit of 80 and locks the row.
    bCanSlide = topLimit >= least;
    Trans()["resSpr"].SetSpriteName(mine->GetSpriteName(type));
    // A locked row has one of two reasons: the stock is below the least amount, or the stock would
    // do but the top limit itself is below it. The text is set either way and shown only on a
    // locked row.
    Trans()["notEnoughLbl"].SetText(UIUtil::XLAT(stock < least ? "ResNotEnough" : "ForbiddenInvest"));
    Trans()["notEnoughLbl"].SetActiveSelf(!bCanSlide);
    Trans()["amountLbl"].SetActiveSelf(bCanSlide);
    amount_.SetRange(0, topLimit);
    amount_.Choose(0);
  }

 private:
  void OnSliderChange(int amount) {
    HOTFIX(this, amount);
    curSelectNum = amount;
    Trans()["amountLbl"].SetText(DataUtil::NumberFormatShort(amount));
    // This stored amount is the one that counts: OnConfirm reads it.
    MagicMineDataMgr::Instance()->SetCurSelAmt(type, amount);
  }

  AmountPicker amount_;
  int type = 0, topLimit = 0, curSelectNum = 0;
  bool bCanSlide = false;
};
KORV_COMPONENT(ItemSelectResView)

class SelectResourceWindow : public Mediated<UIPopup> {
 public:
  static constexpr Notice<> confirm{"confirm"};

  void OnInit() override {
    HOTFIX(this);
    Relay("confirmBtn", confirm);
    SetCaptions(Trans(), {{"titleLbl", "ChooseResource"},
                          {"tipLbl", "InvestTip"},
                          {"confirmBtn/Label", "Confirm"},
                          {"city/lbl", "CityHave"},
                          {"totalKeyLbl", "Gross"},
                          {"timesKeyLbl", "InvestTimes"}});
    int item = ItemBaseType::Food;
    // The item number is counted up from Food, so the four ids must follow each other in the order
    // of these node names.
    for (const char* resource : {"food", "wood", "iron", "silver"})
      Trans()["city"][resource].SetText(DataUtil::NumberFormatShort(StockToInvest(item++)));
  }
  void UpdateView(const PB::Proto::MyInvestLimitResp& data) {
    HOTFIX(this, data);
    using L = LocalizationMgr;
    const auto &amount = data.res_process(), &times = data.times_process();
    Trans()["totalValLbl"].SetText(L::ConcatLanguageText("{0}/{1}", DataUtil::NumberFormatShort(amount.num()),
                                                         DataUtil::NumberFormatShort(amount.max())));
    Trans()["timesValLbl"].SetText(L::ConcatLanguageText("{0}/{1}", times.num(), times.max()));
    // At 3 of 3 investments the button turns grey; at 2 of 3 the same call gives it back its
    // normal look.
    UIUtil::SetBtnGray(Trans()["confirmBtn"], times.num() == times.max());
    rows_.Fill(Trans()["scrollview/grid/itemRes"], Trans()["scrollview/grid"], kInvestedResources,
               [](ItemSelectResView& row, int resource) { row.InitView(resource); });
    Nodes::ScrollToStart(Trans()["scrollview"]);
  }

 private:
  PoolRows<ItemSelectResView> rows_;
};
KORV_COMPONENT(SelectResourceWindow)

class SelectResourceMediator : public WindowMediator<SelectResourceMediator, SelectResourceWindow> {
 public:
  SelectResourceMediator() {
    On(MapNotifyPublic::ShowSelectResWin, &SelectResourceMediator::HandleShow);
    On(MapNetNotifyPublic::MsgInvestLimitResp, &SelectResourceMediator::HandleInvestLimitResp);
  }
  void OnPreClose() override {
    HOTFIX(this);
    // Closing clears the shared data, so OnConfirm has to read the picks and send them before it
    // calls CloseView.
    MagicMineDataMgr::Instance()->ClearData();
    WindowMediator::OnPreClose();
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    // The load is taken from the troops before the request, so it is in place when the answer
    // builds the rows.
    MagicMineDataMgr::Instance()->LoadAmt = MapMarchDataCenter::Instance()->AllSelectedBearLoad();
    MapUnionProxy::Instance()->SendMyInvestLimitReq();
  }
  void HandleInvestLimitResp(const PB::Proto::MyInvestLimitResp& data) {
    HOTFIX(this, data);
    // The button is hooked up only when this call has opened the window. A second answer finds it
    // open and only updates it, so one click does not confirm twice.
    if (OpenOnce(GameDefine::UIPathDefine::SelectResourceWindow, UIMgr::Layer::UI))
      Hear(SelectResourceWindow::confirm, &SelectResourceMediator::OnConfirm);
    if (View()) View()->UpdateView(data);
  }
  void OnConfirm() {
    HOTFIX(this);
    auto* mine = MagicMineDataMgr::Instance();
    const int least = mine->InvestLowerLimit();
    MapUnionProxy::Items items;
    bool hasAny = false, hasTooLittle = false;
    for (int resource : kInvestedResources) {
      const int amount = mine->GetCurSelAmt(resource);
      hasAny |= amount != 0;
      // Zero is allowed for single resources but not for all of them. With a least of 100, picks
      // of 0, 0, 150 and 0 pass, while 0, 50, 150 and 0 bring the warning.
      hasTooLittle |= amount != 0 && amount < least;
      // Resources left at zero are sent too, so the request always lists all four.
      items.emplace_back().set_item_id(resource);
      items.back().set_count(amount);
    }
    if (!hasAny || hasTooLittle)
      return UIMgr::Instance()->Toast(StrUtil::FormatSafe(UIUtil::XLAT("InvestWarn"), least));
    MapUnionProxy::Instance()->SendInvestReq(items);
    CloseView();
  }
};
KORV_MEDIATOR(SelectResourceMediator)

}  // namespace KorvGame
