/*
 * Sends the requests of the activities to the server and deals with the answers and pushes that
 * come back. OnRegister ties each message to its handler, and a handler stores the data, notifies
 * the windows, shows rewards, or does several of these. Where a handler both stores and notifies,
 * it stores first, because listeners may read ActivityDataMgr as soon as they are told. After most
 * claims the stored copy is adjusted here or the windows are notified, without asking the server
 * again; a claim in the spending activity asks for the whole state anew.
 */
#include "model/events/ActivityCentricProxy.h"

#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "model/events/AccumulativeSignDataMgr.h"
#include "model/events/ActivityDataMgr.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/events/FromAbove.h"
#include "model/events/LordhonourDataMgr.h"
#include "model/events/Rewards.h"
#include "model/map/Coordinate.h"
#include "model/map/MapNotifyPublic.h"
#include "scenes/SceneMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

KORV_PROXY(ActivityCentricProxy)
KORV_FILLS(ActivityCentricProxy, Send7DayEndTimeReq)

void ActivityCentricProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  using P = ActivityCentricProxy;
  // AddMapping pairs a request with the answer to it, while AddPushListen takes what the server
  // sends unasked. A new message needs its entry here as well as its handler, or the handler is
  // not reached.
  AddMapping<SignInSevenDaysDrawReq, SignInSevenDaysDrawResp>({this, &P::HandleSignInSevenDaysDrawResp});
  AddMapping<ActiveListReq, ActiveListResp>({this, &P::HandleActiveListResp});
  AddMapping<ActiveReciveReq, ActiveReciveResp>({this, &P::HandleActiveReciveResp});
  AddPushListen<SignInSevenDaysPush>({this, &P::HandleSignInSevenDaysPush});
  AddPushListen<ActivityListPush>({this, &P::HandleActivityListPush});
  AddMapping<SevenDayActivityTimeReq, SevenDayActivityTimeResp>({this, &P::Handle7DayEndTimeResp});
  AddMapping<DrawSevenDayActivityReq, DrawSevenDayActivityResp>({this, &P::HandleRecvRoad7DayResp});
  AddMapping<ActivitySevenDayReq, ActivitySevenDayResp>({this, &P::HandleRoad7DayTaskDetailResp});
  AddMapping<DrawSevenDayTotalAwardsReq, DrawSevenDayTotalAwardsResp>({this, &P::HandleRoad7DayFinalRewardResp});
  AddPushListen<PushSevenDayUnclaimedLst>({this, &P::HandleRoad7DayNoticePush});
  AddMapping<GoldActivityReq, GoldActivityResp>({this, &P::HandGoldActivityResp});
  AddMapping<GoldActivityBoxDrawReq, GoldActivityBoxDrawResp>({this, &P::HandGoldActivityBoxDrawResp});
  AddMapping<GoldSubActivityRankReq, GoldSubActivityRankResp>({this, &P::HandGoldSubActivityRankResp});
  AddMapping<GoldTotalActivityRankReq, GoldTotalActivityRankResp>({this, &P::HandGoldTotalActivityRankResp});
  AddMapping<MagicminActivityReq, MagicminActivityResp>({this, &P::HandMagicminActivityResp});
  AddMapping<CumulativeResourceReq, CumulativeResourceResp>({this, &P::HandleCumulativiResourceResp});
  AddMapping<DrawCumulativeResourceAwardReq, DrawCumulativeResourceAwardResp>(
      {this, &P::HandleDrawCumulativiResourceResp});
  AddMapping<ShareActivityAchieveReq, ShareActivityAchieveResp>({this, &P::HandShareActivityAchieveResp});
  AddMapping<ShareActivityDrawAwardsReq, ShareActivityDrawAwardsResp>({this, &P::HandShareActivityDrawAwardsResp});
  AddMapping<ActivityGiftRedRemindReadReq, ActivityGiftRedRemindReadResp>(
      {this, &P::HandActivityGiftRedRemindReadResp});
  AddMapping<DrawChristmasAwardsReq, DrawChristmasAwardsResp>({this, &P::HandDrawChristmasAwardsResp});
  AddMapping<TodayReadReq, TodayReadResp>({this, &P::HandTodayReadResp});
  AddPushListen<ShareActivityPush>({this, &P::HandShareActivityPush});
  AddMapping<ExchangeAwardsReq, ExchangeAwardsResp>({this, &P::HandExchangeAwardsResp});
  AddPushListen<ExchangeActivityPush>({this, &P::HandExchangeActivityPush});
  AddPushListen<ActivityGiftRedRemindPush>({this, &P::HandActivityGiftRedRemindPush});
  AddPushListen<ChristmasSevenDayPush>({this, &P::HandChristmasSevenDayPush});
  AddPushListen<LuckyDrawActivityPush>({this, &P::HandLuckyDrawActivityPush});
  AddMapping<LuckyDrawActivityReq, LuckyDrawActivityResp>({this, &P::HandLuckyDrawActivityResp});
  AddMapping<LuckyDrawBoxDrawReq, LuckyDrawBoxDrawResp>({this, &P::HandLuckyDrawBoxDrawResp});
}

// ---- the centre and its red marks ----

void ActivityCentricProxy::SendActivityGiftRedRemindReadReq(int type, bool is_activity) {
  HOTFIX(this, type, is_activity);
  // GetTypeIsReadRed is true while the type is not yet in the list of read ones. A second call for
  // the same type therefore stops here, with no request and no notification.
  if (!ActivityDataMgr::Instance()->GetTypeIsReadRed(type)) return;
  PB::Proto::ActivityGiftRedRemindReadReq request;
  request.set_type(type);
  SendRequest(request);
  // Entered at once, without waiting for the answer. It has to come before the notification, since
  // GetActivityIsUnreadRed and GetGiftIsUnreadRed look in this list.
  ActivityDataMgr::Instance()->AddRedReadLst(type);
  // The flag only picks who is told, the activity centre or the gift count; the request and the
  // stored type are the same for both.
  SendNotification(is_activity ? ActivityNotifyPublic::UpdateActivityCenterTips
                               : NotifyPublic::UNCLAIMED_GIFT_NUM_PUSH);
}

void ActivityCentricProxy::SendMagicminActivityReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::MagicminActivityReq());
}

void ActivityCentricProxy::HandleActivityListPush(const PB::Proto::ActivityListPush& push) {
  HOTFIX(this, push);
  // The push is handed on whole, and nothing of it is stored here.
  SendNotification(ActivityNotifyPublic::UpdateAcivityCenterState, push);
}

void ActivityCentricProxy::HandActivityGiftRedRemindPush(const PB::Proto::ActivityGiftRedRemindPush& push) {
  HOTFIX(this, push);
  // The push names the types that were already read. A type missing from the list counts as
  // unread, so an empty list leaves all marks on.
  ActivityDataMgr::Instance()->SetActivityGiftReadRedLst({push.read_type_lst().begin(), push.read_type_lst().end()});
}

// The mark went when it was asked for.
void ActivityCentricProxy::HandActivityGiftRedRemindReadResp(const PB::Proto::ActivityGiftRedRemindReadResp& resp) {
  HOTFIX(this, resp);
}

void ActivityCentricProxy::HandMagicminActivityResp(const PB::Proto::MagicminActivityResp& resp) {
  HOTFIX(this, resp);
  // Both the flag and a position are needed. If either is missing, the player gets a message box
  // and the view does not move.
  if (!resp.is_magicmin() || !resp.has_pos()) {
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("ActivityMagic_NotBuilding"), UIUtil::XLAT("Prompt"), MB::CONFIRM);
    return;
  }
  const auto tile = PlaceOnMap(resp.pos().x(), resp.pos().y());
  const bool isOnMap = SceneMgr::Instance()->CurrSceneType() == SceneType::Map;
  // The same tile goes out in both cases. On the map scene it is sent as TransmitCoordinate; from
  // any other scene it goes with GoToMap, as the map has to be entered first.
  SendNotification(isOnMap ? MapNotifyPublic::TransmitCoordinate : NotifyPublic::GoToMap, tile);
}

// ---- the great deeds ----

void ActivityCentricProxy::SendGoldActivityReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::GoldActivityReq());
}

void ActivityCentricProxy::SendGoldActivityBoxDrawReq(int box_id, int type) {
  HOTFIX(this, box_id, type);
  PB::Proto::GoldActivityBoxDrawReq request;
  // Box and type both go to the server, but the handler of the answer passes on the box alone.
  request.set_box_id(box_id);
  request.set_box_type(type);
  SendRequest(request);
}

void ActivityCentricProxy::SendGoldSubActivityRankReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::GoldSubActivityRankReq());
}

void ActivityCentricProxy::SendGoldTotalActivityRankReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::GoldTotalActivityRankReq());
}

void ActivityCentricProxy::HandGoldActivityResp(const PB::Proto::GoldActivityResp& resp) {
  HOTFIX(this, resp);
  // Stored before the notification, which carries no data: a listener has to read it from
  // ActivityDataMgr.
  ActivityDataMgr::Instance()->SetMyGoldActivityInfo(resp);
  SendNotification(ActivityNotifyPublic::UPDATE_GOLD_ACTIVITY_WIN);
}

void ActivityCentricProxy::HandGoldActivityBoxDrawResp(const PB::Proto::GoldActivityBoxDrawResp& resp) {
  HOTFIX(this, resp);
  // Listeners get the id of the box with the notification. Nothing is stored and no reward is
  // shown here, so both are left to them.
  SendNotification(ActivityNotifyPublic::BOX_AWARD_RESP, resp.box_id());
}

void ActivityCentricProxy::HandGoldSubActivityRankResp(const PB::Proto::GoldSubActivityRankResp& resp) {
  HOTFIX(this, resp);
  // The player's own rank and the list of the ranking arrive in one answer but are kept apart.
  // Both must be set before the notification, which carries neither.
  ActivityDataMgr::Instance()->SetMyGoldSubRank(resp.integral_rank());
  ActivityDataMgr::Instance()->SetGoldSubActivityRankInfo({resp.rangk_info().begin(), resp.rangk_info().end()});
  SendNotification(ActivityNotifyPublic::GOLD_ACTIVITY_DAY_DATA_PAGING_RESP);
}

void ActivityCentricProxy::HandGoldTotalActivityRankResp(const PB::Proto::GoldTotalActivityRankResp& resp) {
  HOTFIX(this, resp);
  // Takes the same path as the sub-activity ranking, but with its own setters and its own
  // notification, so a window can tell which of the two has arrived.
  ActivityDataMgr::Instance()->SetMyGoldTotalRank(resp.integral_rank());
  ActivityDataMgr::Instance()->SetGoldTotalActivityRankInfo({resp.rank_info().begin(), resp.rank_info().end()});
  SendNotification(ActivityNotifyPublic::GOLD_ACTIVITY_WEEK_DATA_PAGING_RESP);
}

// ---- signing in ----

void ActivityCentricProxy::SendSignInSevenDaysDrawReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::SignInSevenDaysDrawReq());
}

void ActivityCentricProxy::HandleSignInSevenDaysPush(const PB::Proto::SignInSevenDaysPush& push) {
  HOTFIX(this, push);
  // The push counts days from 1 and the sign-in list from 0, so day 3 becomes CurrentDay 2. The
  // flag tells whether that day's reward was already drawn.
  SendNotification(ActivityNotifyPublic::UpdateAccumulativeSignState,
                   AccumulativeSignVO{push.day() - 1, push.isdraw()});
}

void ActivityCentricProxy::HandleSignInSevenDaysDrawResp(const PB::Proto::SignInSevenDaysDrawResp& resp) {
  HOTFIX(this, resp);
  // The arrival of the answer is the whole signal: nothing is read from it, and the notification
  // carries no data.
  SendNotification(ActivityNotifyPublic::AccumulativeSignFetched);
}

// ---- lord honour ----

void ActivityCentricProxy::SendActiveListReq(int type) {
  HOTFIX(this, type);
  PB::Proto::ActiveListReq request;
  // The answer brings the type back, and HandleActiveListResp chooses by it which window to show.
  request.set_active_type(type);
  SendRequest(request);
}

void ActivityCentricProxy::SendActiveReciveReq(int type, int id) {
  HOTFIX(this, type, id);
  PB::Proto::ActiveReciveReq request;
  request.set_active_type(type);
  // The id is sent with its type, so the caller has to give both from the same list.
  request.set_id(id);
  SendRequest(request);
}

void ActivityCentricProxy::HandleActiveListResp(const PB::Proto::ActiveListResp& resp) {
  HOTFIX(this, resp);
  // The data goes out before the notifications below, which carry none. Were the order turned
  // round, a window could be shown before its data had been updated.
  SendNotification(ActivityNotifyPublic::UpdateLordhonourData, LordhonourVO(resp));
  const auto kind = LordhonourType(resp.active_type());
  // Two kinds have a notification that shows their window. For any other kind the data update
  // above is all that is sent.
  if (kind == LordhonourType::MilitaryCapability)
    SendNotification(ActivityNotifyPublic::ShowLordhonourWndMilitaryCapability);
  if (kind == LordhonourType::CastleLevel) SendNotification(ActivityNotifyPublic::ShowLordhonourWndCastleLv);
}

void ActivityCentricProxy::HandleActiveReciveResp(const PB::Proto::ActiveReciveResp& resp) {
  HOTFIX(this, resp);
  // The answer is passed on whole, and showing the awards is left to the listeners.
  SendNotification(ActivityNotifyPublic::UpdateLordhonourAwards, resp);
}

// ---- the road of the first seven days ----

void ActivityCentricProxy::Send7DayEndTimeReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::SevenDayActivityTimeReq());
}

void ActivityCentricProxy::SendRoad7DayTaskDetailReq(const std::vector<int>& taskIds) {
  HOTFIX(this, taskIds);
  PB::Proto::ActivitySevenDayReq request;
  // The ids keep the order of the vector. An empty vector still sends a request, one without ids.
  for (int id : taskIds) request.add_task_lst(id);
  SendRequest(request);
}

void ActivityCentricProxy::SendRecvRoad7DayRewardReq(int taskId) {
  HOTFIX(this, taskId);
  PB::Proto::DrawSevenDayActivityReq request;
  request.set_task_id(taskId);
  SendRequest(request);
}

void ActivityCentricProxy::SendRoad7DayFinalRewardReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::DrawSevenDayTotalAwardsReq());
}

void ActivityCentricProxy::Handle7DayEndTimeResp(const PB::Proto::SevenDayActivityTimeResp& resp) {
  HOTFIX(this, resp);
  // This class keeps no end time of its own; whoever needs it has to take it from this
  // notification.
  SendNotification(ActivityNotifyPublic::InitRoad7DayEndTime, resp);
}

void ActivityCentricProxy::HandleRoad7DayTaskDetailResp(const PB::Proto::ActivitySevenDayResp& resp) {
  HOTFIX(this, resp);
  // Handed on as it came, so the listeners match the tasks in it to their own.
  SendNotification(ActivityNotifyPublic::Road7DayTaskDetailResp, resp);
}

void ActivityCentricProxy::HandleRecvRoad7DayResp(const PB::Proto::DrawSevenDayActivityResp& resp) {
  HOTFIX(this, resp);
  // Without a task state the answer is dropped whole: no reward is shown and no window is told.
  if (!resp.has_task_state()) return;
  Rewards::Show(resp.item());
  // Only the state of the task goes on, not the reward, which is why its presence is checked
  // above.
  SendNotification(ActivityNotifyPublic::Road7DayRecvRewardResp, resp.task_state());
}

void ActivityCentricProxy::HandleRoad7DayFinalRewardResp(const PB::Proto::DrawSevenDayTotalAwardsResp& resp) {
  HOTFIX(this, resp);
  // The notification goes out before the reward is shown, the other way round from the reward of a
  // single task.
  SendNotification(ActivityNotifyPublic::Road7DayFinalRewardResp);
  Rewards::Show(resp.item());
}

void ActivityCentricProxy::HandleRoad7DayNoticePush(const PB::Proto::PushSevenDayUnclaimedLst& push) {
  HOTFIX(this, push);
  // The entries are copied out of the message into a vector, which is the type that listeners
  // receive.
  const std::vector<PB::Proto::ThreeIntInfo> tabs(push.unclaimed_lst().begin(), push.unclaimed_lst().end());
  // An empty list is not passed on, so a listener can count on at least one entry.
  if (!tabs.empty()) SendNotification(ActivityNotifyPublic::Road7DayNoticePush, tabs);
}

// ---- spending ----

void ActivityCentricProxy::SendCumulativeResourceReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::CumulativeResourceReq());
}

void ActivityCentricProxy::SendDrawCumulativeResourceAwardReq(int id) {
  HOTFIX(this, id);
  PB::Proto::DrawCumulativeResourceAwardReq request;
  request.set_id(id);
  SendRequest(request);
}

void ActivityCentricProxy::HandleCumulativiResourceResp(const PB::Proto::CumulativeResourceResp& resp) {
  HOTFIX(this, resp);
  // Sent for each answer, including the one to the request that follows a claim, so a listener has
  // to cope with getting it while its window is already open.
  SendNotification(ActivityNotifyPublic::ShowAccumulationCostWnd, resp);
}

void ActivityCentricProxy::HandleDrawCumulativiResourceResp(const PB::Proto::DrawCumulativeResourceAwardResp& resp) {
  HOTFIX(this, resp);
  Rewards::Show(resp.items());
  // The claim changes nothing in a local copy. The whole state is asked for again, and its answer
  // reaches the windows through HandleCumulativiResourceResp.
  SendCumulativeResourceReq();
}

// ---- sharing ----

void ActivityCentricProxy::SendShareActivityAchieveReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::ShareActivityAchieveReq());
}

void ActivityCentricProxy::SendShareActivityDrawAwardsReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::ShareActivityDrawAwardsReq());
}

void ActivityCentricProxy::SendTodayReadReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::TodayReadReq());
}

void ActivityCentricProxy::HandShareActivityPush(const PB::Proto::ShareActivityPush& push) {
  HOTFIX(this, push);
  // The content is set before the activity is marked open, because the unread mark in it counts as
  // soon as the flag is on.
  ActivityDataMgr::Instance()->SetShareActivityInfo(push);
  // The arrival of the push is itself what marks the activity as open. Until then
  // GetActivityIsUnreadRed leaves out the unread mark of sharing.
  ActivityDataMgr::Instance()->SetShareActivityIsOpen(true);
}

void ActivityCentricProxy::HandTodayReadResp(const PB::Proto::TodayReadResp& resp) {
  HOTFIX(this, resp);
  // This mark goes only when the answer has come, unlike the marks of
  // SendActivityGiftRedRemindReadReq, which go with the request. No notification follows.
  ActivityDataMgr::Instance()->SetShareRead();
}

void ActivityCentricProxy::HandShareActivityAchieveResp(const PB::Proto::ShareActivityAchieveResp& resp) {
  HOTFIX(this, resp);
  // The answer to the share sets the state to 1 and the answer to the draw sets it to 2. Both
  // numbers are set by the client and not read from the answer.
  ActivityDataMgr::Instance()->SetShareAwardState(1);
  SendNotification(ActivityNotifyPublic::ShowShareActivityWndUpdate);
}

void ActivityCentricProxy::HandShareActivityDrawAwardsResp(const PB::Proto::ShareActivityDrawAwardsResp& resp) {
  HOTFIX(this, resp);
  // Set before the window is told, so that it no longer finds the state left by the share.
  ActivityDataMgr::Instance()->SetShareAwardState(2);
  Rewards::Show(resp.items());
  SendNotification(ActivityNotifyPublic::ShowShareActivityWndUpdate);
}

// ---- exchanges ----

void ActivityCentricProxy::SendExchangeAwardsReq(int box_id) {
  HOTFIX(this, box_id);
  PB::Proto::ExchangeAwardsReq request;
  request.set_id(box_id);
  SendRequest(request);
}

void ActivityCentricProxy::HandExchangeActivityPush(const PB::Proto::ExchangeActivityPush& push) {
  HOTFIX(this, push);
  // A push replaces the counts as a whole, including those that AddExchangeNum has raised since
  // the last one. No window is told.
  ActivityDataMgr::Instance()->UpdateExchangeActivityInfo(push);
}

void ActivityCentricProxy::HandExchangeAwardsResp(const PB::Proto::ExchangeAwardsResp& resp) {
  HOTFIX(this, resp);
  // Counted here so that the window, told below, finds the new number without another push: a box
  // exchanged twice before now stands at 3.
  ActivityDataMgr::Instance()->AddExchangeNum(resp.id());
  Rewards::Show(resp.items());
  // The window is told the id of the activity, whereas the count above goes by the id of the box.
  SendNotification(ActivityNotifyPublic::DrawExchangeActivityResp, resp.activity_id());
}

// ---- the holidays ----

void ActivityCentricProxy::SendDrawChristmasAwardsReq(int day) {
  HOTFIX(this, day);
  PB::Proto::DrawChristmasAwardsReq request;
  request.set_day(day);
  SendRequest(request);
}

void ActivityCentricProxy::HandChristmasSevenDayPush(const PB::Proto::ChristmasSevenDayPush& push) {
  HOTFIX(this, push);
  auto* store = ActivityDataMgr::Instance();
  store->SetChristmasSevenDayInfo(push);
  // This runs only while the flag is off. Later pushes find it on, so they update the stored days
  // and the window but leave the trees alone.
  if (!store->IsShowChristmasKeyGift()) {
    store->SetIsShowChristmasKeyGift(true);
    // There may be no trees to show, in which case the pointer is null and only the flag is set.
    if (SceneObject* trees = Above::CityScene::ChristmasTrees()) trees->SetActive(true);
  }
  SendNotification(ActivityNotifyPublic::UpdateChristmasActivityWnd);
}

void ActivityCentricProxy::HandDrawChristmasAwardsResp(const PB::Proto::DrawChristmasAwardsResp& resp) {
  HOTFIX(this, resp);
  // The claimed day is added to the stored push, so the window sees it as received without a new
  // push. A day that is already listed is not added twice.
  ActivityDataMgr::Instance()->AddChristmasSevenDayInfo(resp.day());
  Rewards::Show(resp.items());
  SendNotification(ActivityNotifyPublic::UpdateChristmasActivityWnd);
}

// ---- the wheel ----

void ActivityCentricProxy::SendLuckyDrawActivityReq(bool is_group) {
  HOTFIX(this, is_group);
  PB::Proto::LuckyDrawActivityReq request;
  request.set_is_group(is_group);
  SendRequest(request);
}

void ActivityCentricProxy::SendLuckyDrawBoxDrawReq(int box_id) {
  HOTFIX(this, box_id);
  PB::Proto::LuckyDrawBoxDrawReq request;
  request.set_box_id(box_id);
  SendRequest(request);
}

void ActivityCentricProxy::HandLuckyDrawActivityPush(const PB::Proto::LuckyDrawActivityPush& push) {
  HOTFIX(this, push);
  // A copy is stored because the push is const, while the two handlers below change the stored
  // wheel in place.
  ActivityDataMgr::Instance()->SetLuckyDrawActivityInfo(std::make_shared<PB::Proto::LuckyDrawActivityPush>(push));
}

// No push follows a spin: the client counts for itself.
void ActivityCentricProxy::HandLuckyDrawActivityResp(const PB::Proto::LuckyDrawActivityResp& resp) {
  HOTFIX(this, resp);
  // Without a stored wheel there is nothing to count, but the result still goes to the listeners.
  if (const auto wheel = ActivityDataMgr::Instance()->LuckyDrawActivityInfo()) {
    // Only an answer with a single id uses up a free turn, and the number never falls below 0
    // here. With 1 free turn and a total of 5, one id gives 0 and 6, while ten ids give 1 and 15.
    if (resp.ids_size() == 1 && wheel->remain_free() >= 1) wheel->set_remain_free(wheel->remain_free() - 1);
    wheel->set_total_num(wheel->total_num() + resp.ids_size());
  }
  // The ids go out in the server's order, as a vector that no longer depends on the message.
  SendNotification(ActivityNotifyPublic::LuckyDrawActivityResp, std::vector<int>(resp.ids().begin(), resp.ids().end()));
}

void ActivityCentricProxy::HandLuckyDrawBoxDrawResp(const PB::Proto::LuckyDrawBoxDrawResp& resp) {
  HOTFIX(this, resp);
  // The box is entered among the drawn ones of the stored wheel before the window is told. If no
  // wheel is stored, only this step is left out and the reward is still shown.
  if (const auto wheel = ActivityDataMgr::Instance()->LuckyDrawActivityInfo()) wheel->add_draw_box_lst(resp.box_id());
  Rewards::Show(resp.items());
  SendNotification(ActivityNotifyPublic::LuckyDrawBoxDrawResp);
}

}  // namespace KorvGame
