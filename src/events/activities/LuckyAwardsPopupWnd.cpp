// The prizes of five spins, one after the other, and the offer to spin five times more.

#include "config/GoldActivityTables.h"
#include "events/EventWindow.h"
#include "events/activities/LuckyDraw.h"
#include "model/events/ActivityNotifyPublic.h"

namespace KorvGame {

// The window only shows prizes and broadcasts its two notices. LuckyAwardsPopupMediator hears them
// and does the closing and the spinning.
class LuckyAwardsPopupWnd : public EventPopup {
 public:
  static constexpr Notice<> closebtn{"closebtn"};
  static constexpr Notice<int> groupbuy{"groupbuy"};  // the price

  void OnInit() override {
    HOTFIX(this);
    Trans()["Background/groupBtn"].SetOnClick({this, [this] { Broadcast(groupbuy, group_price); }});
    Relay("Background/closeBtn", closebtn);
    AddWayOut("Background/closeBtn");
    int one = 0;
    // ReadPrices fills both prices, but only the group price is needed here. If the constant is
    // missing, group_price keeps its 900.
    LuckyDraw::ReadPrices(one, group_price);
    Trans()["Background/groupBtn/goldGroupSpr/goldGroupLbl"].SetText(LuckyDraw::PriceText(group_price));
  }
  void Started() override {
    HOTFIX(this);
    Trans()["Background/titleLbl"].SetText(UIUtil::XLAT("luckywheel_txt1"));
    Trans()["Background/groupBtn/groupLbl"].SetText(Format(UIUtil::XLAT("luckywheel_txt12"), LuckyDraw::GroupSize));
    Trans()["Background/closeBtn/closeLbl"].SetText(UIUtil::XLAT("luckywheel_txt10"));
  }
  // Can be called again while prizes are still appearing. The old routine is stopped first, or it
  // would go on filling blocks with the earlier prizes after they were hidden.
  void UpdateView(const std::vector<int>& ids) {
    HOTFIX(this, ids);
    reveal_.Stop();
    for (int i = 0; i < LuckyDraw::GroupSize; ++i) Block(i).SetActiveSelf(false);
    reveal_ = StartRoutine(Reveal(TableDataMgr::GetTable<GoldTurntableDropTable>()->GetItems(ids)));
  }

 private:
  // Blocks count from 0 in code and from 1 in the layout: Block(0) is BlockItem1.
  UITransform& Block(int i) {
    HOTFIX(this, i);
    return Trans()[Format("Background/awardsSpr/Grid/BlockItem{0}", i + 1)];
  }
  // Takes the prizes by value because the routine lives on after UpdateView has returned. With the
  // wait before the loop, the first prize appears after about 0.4 seconds and the fifth after
  // about 1.2. Fewer prizes leave the remaining blocks hidden.
  Routine Reveal(Rewards::Items prizes) {
    HOTFIX_ROUTINE(this, prizes);
    co_await Seconds{0.2f};
    for (int i = 0; i < LuckyDraw::GroupSize && i < std::ssize(prizes); ++i) {
      co_await Seconds{0.2f};
      Block(i).SetActiveSelf(true);
      RewardBlocks::Show(Block(i), {prizes[i].item_id(), prizes[i].count()});
    }
  }

  int group_price = 900;
  RoutineHandle reveal_;
};
KORV_COMPONENT(LuckyAwardsPopupWnd)

class LuckyAwardsPopupMediator : public WindowMediator<LuckyAwardsPopupMediator, LuckyAwardsPopupWnd> {
 public:
  LuckyAwardsPopupMediator() { On(ActivityNotifyPublic::ShowLuckyAwardsPopup, &LuckyAwardsPopupMediator::OpenWnd); }

 private:
  void OpenWnd(const std::vector<int>& ids) {
    HOTFIX(this, ids);
    // The notices are hooked up only when OpenOnce returns true, so a further result doesn't hook
    // them twice. UpdateView below runs in either case.
    if (OpenOnce(GameDefine::UIPathDefine::LuckyAwardsPopup, UIMgr::Layer::UI)) {
      Hear(LuckyAwardsPopupWnd::closebtn, &LuckyAwardsPopupMediator::CloseWin);
      Hear(LuckyAwardsPopupWnd::groupbuy, &LuckyAwardsPopupMediator::OnGroupBuyBtn);
    }
    if (View()) View()->UpdateView(ids);
  }
  void CloseWin() {
    HOTFIX(this);
    CloseView();
  }
  void OnGroupBuyBtn(int price) {
    HOTFIX(this, price);
    // Checked before closing, so a refused spin leaves the prizes on show.
    if (LuckyDraw::IsBusy()) return;
    CloseWin();
    LuckyDraw::Spin(true, price);
  }
};
KORV_MEDIATOR(LuckyAwardsPopupMediator)

}  // namespace KorvGame
