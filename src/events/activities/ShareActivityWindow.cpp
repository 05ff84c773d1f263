// A reward for telling others of the game. It counts from the tap on: nobody asks whether the player really did.

#include "config/ActivityTables.h"
#include "events/EventWindow.h"
#include "login/sdk/FacebookMgr.h"
#include "model/events/ActivityCentricProxy.h"
#include "model/events/ActivityDataMgr.h"
#include "model/events/ActivityNotifyPublic.h"
#include "util/Settings.h"

namespace KorvGame {

// The window only draws the reward state and broadcasts the two taps. The mediator turns them into
// requests, and when an update notice arrives it has the buttons drawn again from ActivityDataMgr.
class ShareActivityWindow : public EventWindow {
 public:
  // The mediator hears these two in OpenWnd; the window itself sends no request.
  static constexpr Notice<> share_btn{"share_btn"}, draw_btn{"draw_btn"};

  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
    Share()["GoBtn"].SetOnClick({this, [this] { Broadcast(share_btn); }});
    Share()["RecvBtn"].SetOnClick({this, [this] { Broadcast(draw_btn); }});
  }
  void Started() override {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", "ShareGameReward");
    Trans()["explainTitle/titleLbl"].SetText(UIUtil::XLAT("Activity_Description"));
    Trans()["Container/ExplainLbl"].SetText(UIUtil::XLAT("Activity_share_description"));
    Share()["ShareTitle"].SetText(UIUtil::XLAT("Activity_share_reward"));
    Share()["GoBtn/GoLbl"].SetText(UIUtil::XLAT("Activity_share_btn"));
    Share()["RecvBtn/RecvLbl"].SetText(UIUtil::XLAT("Receive"));
    Share()["Recved/RecvedLbl"].SetText(UIUtil::XLAT("CompleteReceive"));
    Praise()["PraiseTitle"].SetText(UIUtil::XLAT("Activity_share_approve"));
    Praise()["PraiseLbl"].SetText(UIUtil::XLAT("Activity_reward_give"));
  }
  // Without a table row the reward grids are left alone, but the buttons are still brought up to
  // date.
  void InitView() {
    HOTFIX(this);
    if (const auto row = TableDataMgr::GetTable<ShareRewardTable>()->GetShareRewardData()) SetItemInfo(*row);
    UpdateBtn();
  }
  void SetItemInfo(const ShareRewardPB& row) {
    HOTFIX(this, row);
    RewardBlocks::Fill(Share()["ShareGrid"], RewardBlocks::Of(row.share_reward()));
    RewardBlocks::Fill(Praise()["PraiseGrid"], RewardBlocks::Of(row.laud_reward()));
  }
  void UpdateBtn() {
    HOTFIX(this);
    // Exactly one of the three nodes is visible: state 1 shows RecvBtn, state 2 shows Recved, and
    // any other value, 0 included, shows GoBtn.
    const int state = ActivityDataMgr::Instance()->ShareActivityInfo().award_state();
    Share()["GoBtn"].SetActiveSelf(state != 1 && state != 2);
    Share()["RecvBtn"].SetActiveSelf(state == 1);
    Share()["Recved"].SetActiveSelf(state == 2);
  }

 private:
  UITransform& Share() {
    HOTFIX(this);
    return Trans()["Container/Container/ShareItem"];
  }
  UITransform& Praise() {
    HOTFIX(this);
    return Trans()["Container/Container/PraiseItem"];
  }
};
KORV_COMPONENT(ShareActivityWindow)

class ShareActivityMediator : public WindowMediator<ShareActivityMediator, ShareActivityWindow> {
 public:
  ShareActivityMediator() {
    On(ActivityNotifyPublic::ShowShareActivityWnd, &ShareActivityMediator::OpenWnd);
    // Both notices can share one handler, because UpdateBtn rereads the state from the store and
    // needs nothing from the notice.
    On(ActivityNotifyPublic::ShowShareActivityWndUpdate, &ShareActivityMediator::UpdateWnd);
    On(ActivityNotifyPublic::DrawShowShareActivityWnd, &ShareActivityMediator::UpdateWnd);
  }

 private:
  void OpenWnd() {
    HOTFIX(this);
    // Opening the window counts as reading it. The store is told before the tips notice goes out,
    // so that a listener that looks there finds the mark already handled. When nothing is unread,
    // no request is sent.
    if (ActivityDataMgr::Instance()->ShareActivityInfo().unread_red()) {
      ActivityCentricProxy::Instance()->SendTodayReadReq();
      ActivityDataMgr::Instance()->SetShareRead();
      SendNotification(ActivityNotifyPublic::UpdateActivityCenterTips);
    }
    // The taps are hooked up only when OpenOnce returns true. InitView below runs either way, so a
    // repeated notice still redraws a window that is there.
    if (OpenOnce(GameDefine::UIPathDefine::ShareActivityPanel, UIMgr::Layer::UI)) {
      Hear(ShareActivityWindow::share_btn, &ShareActivityMediator::OnShare);
      Hear(ShareActivityWindow::draw_btn, &ShareActivityMediator::OnDraw);
    }
    if (!View()) return Debuger::LogError("ShareActivityWindow is null!!");
    View()->InitView();
  }
  // Redraws the buttons only; the rewards come from the table and were filled when the window was
  // opened.
  void UpdateWnd() {
    HOTFIX(this);
    if (View()) View()->UpdateBtn();
  }
  // The request goes out before the share call, whose result is not used. GoBtn stays until an
  // update notice makes UpdateBtn read a new award_state.
  void OnShare() {
    HOTFIX(this);
    ActivityCentricProxy::Instance()->SendShareActivityAchieveReq();
    FacebookMgr::Share(Settings::Text("ShareLink"));
  }
  // Nothing is redrawn here; the button changes with DrawShowShareActivityWnd.
  void OnDraw() {
    HOTFIX(this);
    ActivityCentricProxy::Instance()->SendShareActivityDrawAwardsReq();
  }
};
KORV_MEDIATOR(ShareActivityMediator)

}  // namespace KorvGame
