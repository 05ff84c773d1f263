// The gifts of a new player's first seven days. After the last one they are gone for good.

#include "config/WelfareTables.h"
#include "events/gifts/GiftLadderWindow.h"
#include "model/events/GiftBagDataMgr.h"
#include "model/events/GiftBagNotifyPublic.h"
#include "model/events/GiftBagProxy.h"

namespace KorvGame {

// Supplies the ladder's row with its data: the gifts from NewPlayerGiftTable and the standing from
// the store. The rules for what can be claimed stay in GiftLadderItem.
class NewGiftBagItem : public GiftLadderItem {
  Day DayOf(int day) const override {
    HOTFIX(this, day);
    const auto row = TableDataMgr::GetTable<NewPlayerGiftTable>()->GetDataById(day);
    // An empty Day makes the row show no caption and no gifts.
    return row ? Day{row->name(), row->gift()} : Day{};
  }
  Standing OwnStanding() const override {
    HOTFIX(this);
    const auto& run = GiftBagDataMgr::Instance()->newGiftBagInfo;
    return {run.drawnum(), run.isdraw()};
  }
  void OnGetBtn() override {
    HOTFIX(this);
    // The row does not change on the tap; HandleDrawn marks it when the draw notice arrives.
    GiftBagProxy::Instance()->SendNewGiftBagDrawReq();
  }
};
KORV_COMPONENT(NewGiftBagItem)

class NewGiftBagWindow : public GiftLadderWindow {
 public:
  NewGiftBagWindow() : GiftLadderWindow("xinshou", "DailyRewardNote", GameDefine::UIPathDefine::NewGiftItem) {}
};
KORV_COMPONENT(NewGiftBagWindow)

class NewGiftBagMediator : public WindowMediator<NewGiftBagMediator, NewGiftBagWindow> {
 public:
  NewGiftBagMediator() {
    On(GiftBagNotifyPublic::SHOW_NEW_GIFT_BAG_WND, &NewGiftBagMediator::OpenWnd);
    On(GiftBagNotifyPublic::NEW_GIFT_BAG_DRAW_RESP, &NewGiftBagMediator::HandleDrawn);
    On(GiftBagNotifyPublic::ZERO_UPDATE_GIFT, &NewGiftBagMediator::HandleNewDay);
  }

 private:
  void OpenWnd() {
    HOTFIX(this);
    OpenOnce(GameDefine::UIPathDefine::NewGiftBagPanel, UIMgr::Layer::UI);
  }
  void HandleDrawn() {
    HOTFIX(this);
    // drawnum must already include the claim when the notice arrives, because it names the day to
    // mark: 3 marks day 3 and shows that day's gifts.
    const int day = GiftBagDataMgr::Instance()->newGiftBagInfo.drawnum();
    if (!View()) return;
    // At the last day the window closes instead of marking the row. The rewards below still
    // appear, since they come from the table and not from the window.
    day >= GiftBagDataMgr::LadderDays ? View()->OnCloseBtnClick() : View()->ShowReceived(day);
    if (const auto row = TableDataMgr::GetTable<NewPlayerGiftTable>()->GetDataById(day))
      Rewards::Show(Rewards::Of(row->gift()));
  }
  void HandleNewDay() {
    HOTFIX(this);
    // Redraws every day, because the row that can be claimed depends on the standing, which is
    // read anew.
    if (View()) View()->UpdateView();
  }
};
KORV_MEDIATOR(NewGiftBagMediator)

}  // namespace KorvGame
