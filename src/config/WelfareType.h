#pragma once

namespace KorvGame {

// The offers of the welfare centre (WelfarePB.ID).
enum class WelfareType {
  SignInDaily = 1,
  DailyDiscount = 2,
  MonthCard = 3,
  FirstRecharge = 4,
  GrowthFund = 5,
  GoldActivity = 6,
  RechargeActivity = 7,
  CityBuildGift = 8,
  FreeDailyDealGift = 9,
  FestivalSuperGift = 11,
};

}  // namespace KorvGame
