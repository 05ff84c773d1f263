#pragma once

namespace KorvGame {

// The kinds of pack that are sold for money (PaymentPB.ProductType).
enum class PurchaseType {
  FirstRecharge = 1,
  ChargeCoin = 2,
  DailyGift = 3,
  SuperGift = 4,
  MonthCard = 5,
  GrowthFund = 8,
  Subscribe = 9,
  CityBuildGift = 10,
  FestivalSuperGift = 11,
  ChristmasKeyGift = 12,
};

constexpr int kAnyPrice = -1;  // RechargeAccumulativePB.Cny

// Daily gifts that are on offer only for a short while.
namespace GiftId {
enum Id : int { MysteriousGift = 10330001, TwoMysteriousGift = 10330002 };
}
inline constexpr auto IsMysteriousGift = [](int id) {
  return id == GiftId::MysteriousGift || id == GiftId::TwoMysteriousGift;
};

}  // namespace KorvGame
