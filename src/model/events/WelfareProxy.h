/*
 * Declares the calls through which the game asks the server about welfare offers, and the handlers
 * that take what comes back. The Send methods return nothing: a result arrives later through a
 * handler, which stores it, notifies listeners, or does both.
 */
#pragma once

#include "core/Proxy.h"
#include "protocol/Welfare.pb.h"

namespace KorvGame {

// The service of the welfare centre: collects, and tells the windows what the server says.
class WelfareProxy : public BaseProxy<WelfareProxy> {
 public:
  // Has to run before a reply or push can reach any of the handlers below.
  void OnRegister() override;

  void SendSignInDailyDrawReq();
  void SendFreeDailyDealDrawReq();
  void SendMonthCardDrawReq(int id);
  void SendFreshGrowthFundReq();  // nothing once the fund is finished
  void SendClaimFreshReq(int id);
  void SendNoBuyRedTabReadReq();  // the fund has been looked at
  void SendSingleBillActReq();
  // Also records the id in WelfareDataMgr, where the handler of the reply falls back on it to know
  // which reward to show.
  void SendSingleBillClaimReq(int id);
  void SendGoldAccumutedTopUpDrawReq(int id);

 private:
  // The handlers are private because OnRegister, a member itself, is what hands them out as
  // callbacks.
  void HandleSignInDailyPush(const PB::Proto::SignInDailyPush& push);
  void HandleSignInDailyDrawResp(const PB::Proto::SignInDailyDrawResp& resp);
  void HandleFreeDailyDealPush(const PB::Proto::FreeDailyDealPush& push);
  void HandleFreeDailyDealDrawResp(const PB::Proto::FreeDailyDealDrawResp& resp);
  void HandleMonthCardBuyLstPush(const PB::Proto::MonthCardBuyLstPush& push);
  void HandleMonthCardBuyPush(const PB::Proto::MonthCardBuyPush& push);
  void HandleMonthCardDrawResp(const PB::Proto::MonthCardDrawResp& resp);
  // Not a handler: the draw and single purchase handlers call it after storing the card.
  void AnnounceMonthCard(int id);
  void HandleFreshGrowthFundResp(const PB::Proto::FreshGrowthFundResp& resp);
  void HandleClaimFreshResp(const PB::Proto::ClaimFreshResp& resp);
  void HandNoBuyRedTabReadResp(const PB::Proto::ReadGrowthFundResp& resp);
  void HandleSingleBillActResp(const PB::Proto::SingleBillActResp& resp);
  void HandleSingleBillClaimResp(const PB::Proto::SingleBillClaimResp& resp);
  void HandleSingleBillPush(const PB::Proto::SingleBillPush& push);
  void HandleGoldAccumutedTopUpPush(const PB::Proto::GoldAccumutedTopUpPush& push);
  void HandleGoldAccumutedTopUpDrawResp(const PB::Proto::GoldAccumutedTopUpDrawResp& resp);
  void HandleUnclaimedGiftNumPush(const PB::Proto::UnclaimedGiftNumPush& push);
  void HandleSecondGiftPush(const PB::Proto::SecondGiftPush& push);
  void HandleFestivalSuperGiftPush(const PB::Proto::FestivalSuperGiftPush& push);
};

}  // namespace KorvGame
