// The gift for coming every day. Whoever misses a day begins again.

#include "config/WelfareTables.h"
#include "events/gifts/GiftLadderWindow.h"
#include "model/events/GiftBagDataMgr.h"
#include "model/events/GiftBagNotifyPublic.h"
#include "model/events/GiftBagProxy.h"
#include "ui/AudioManager.h"

namespace KorvGame {

// One day of the ladder. The table says what the day holds, the player's run says how far he has
// come, and the base class gets both through these overrides.
class SignInDayItem : public GiftLadderItem {
  Day DayOf(int day) const override {
    HOTFIX(this, day);
    const auto row = TableDataMgr::GetTable<SignInGiftTable>()->GetDataById(day);
    // A day without a row becomes an empty Day, so the caller gets a value in either case.
    return row ? Day{row->day(), row->gift()} : Day{};
  }
  Standing OwnStanding() const override {
    HOTFIX(this);
    const auto& run = GiftBagDataMgr::Instance()->signIngift;
    // Read anew on each call; nothing is kept here that would have to be reset when a run begins
    // again.
    return {run.drawnum(), run.isdraw()};
  }
  void OnGetBtn() override {
    HOTFIX(this);
    // The request names no day, so the tile doesn't decide which gift is drawn.
    GiftBagProxy::Instance()->SendSignInGiftDrawReq();
  }
};
KORV_COMPONENT(SignInDayItem)

class SignInDayWindow : public GiftLadderWindow {
 public:
  SignInDayWindow()
      : GiftLadderWindow("ContinuousSignInGift", "ContinuousSignInReward", GameDefine::UIPathDefine::SignInItem) {}
};
KORV_COMPONENT(SignInDayWindow)

class SignInDayMediator : public WindowMediator<SignInDayMediator, SignInDayWindow> {
 public:
  SignInDayMediator() {
    On(GiftBagNotifyPublic::SHOW_SIGN_IN_WND, &SignInDayMediator::OpenWnd);
    On(GiftBagNotifyPublic::SIGN_IN_GIFT_DRAW_RESP, &SignInDayMediator::HandleDrawn);
    On(GiftBagNotifyPublic::ZERO_UPDATE_GIFT, &SignInDayMediator::HandleNewDay);
  }

 private:
  void OpenWnd() {
    HOTFIX(this);
    OpenOnce(GameDefine::UIPathDefine::SignInDayPanel, UIMgr::Layer::UI);
  }
  void HandleDrawn() {
    HOTFIX(this);
    // Read once, so that the day marked in the window and the rewards shown belong together: with
    // drawnum 3 both are those of day 3.
    const int day = GiftBagDataMgr::Instance()->signIngift.drawnum();
    AudioManager::Instance()->PlaySound(GameSoundEnum::ITEM_GET);
    if (View()) View()->ShowReceived(day);
    // Doesn't depend on the window: the rewards are shown even if it was closed before the answer
    // came.
    if (const auto row = TableDataMgr::GetTable<SignInGiftTable>()->GetDataById(day))
      Rewards::Show(Rewards::Of(row->gift()));
  }
  void HandleNewDay() {
    HOTFIX(this);
    if (View()) View()->UpdateView();
  }
};
KORV_MEDIATOR(SignInDayMediator)

}  // namespace KorvGame
