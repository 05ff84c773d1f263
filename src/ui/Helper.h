#pragma once
// Rules of the game that are settled by named constants (ArgsPB).

#include <cstdint>
#include <map>
#include <optional>
#include <string>

namespace KorvGame {

class UITransform;

// The constants in the price of time, and what the log calls a resource without a price.
struct ExchangeGoldCoinType {
  static constexpr const char *TIME_ARG_A = "exchange_time_a", *TIME_ARG_B = "exchange_time_b",
                              *TIME_ARG_C = "exchange_time_c", *TIME_ARG_D = "exchange_time_d";
};
struct ExchangeGoldCoinTypeDesc {
  static constexpr const char *FOOD = "food", *WOOD = "wood", *IRON = "gold", *SILVER = "silver";
};

class Helper {
 public:
  // 0 for a constant that is not there, or no number.
  static int GetArgs(const std::string& name);
  static float GetArgsFloat(const std::string& name);
  static std::optional<int> FindArgs(const std::string& name);  // none in place of that 0
  static std::string GetArgsText(const std::string& name, const std::string& missing = "");

  // What the city-building gift leaves of a building's time and price, and up to which castle level it counts.
  static float GetBuildTimeReduce();
  static float GetBuildResReduce();
  static int GetBuidCastleLvLimit();
  static bool IsReduceWithOut(int itemID);  // whether the price in that item is reduced, too

  static int GetBuildGloryLimit();  // the level from which buildings offer their glory

  // What a worker adds to the speed, in ten-thousandths.
  static int GetWorkerProductSpeed();
  static int GetWorkerTrainSpeed();
  static int GetWorkerResearchSpeed();

  // What gold buys: seconds of waiting, and an amount of a resource. 0 for nothing, for less, and for anything else.
  static float GetTimeExchangeGoldCoin(int64_t seconds);
  static float GetExchangeGoldCoin(int itemID, const std::string& label, int64_t amount);
  static float GetExchangeGoldCoinByPair(int itemID, int64_t amount);
  static float GetFoodExchangeGoldCoin(int64_t amount);
  static float GetWoodExchangeGoldCoin(int64_t amount);
  static float GetIronExchangeGoldCoin(int64_t amount);
  static float GetSilverExchangeGoldCoin(int64_t amount);
  static int GetGoldCoinNumByClearDonateCd(int seconds);  // until the next donation
  static void GoldUnEnough();                             // asks whether the player wants more

  // Resources are shown from the castle's level on that allows their fields.
  static void ShowResByChengBaoLv(const UITransform& food, const UITransform& wood, const UITransform& iron,
                                  const UITransform& silver);

 private:
  static std::map<int, int> ExchangeDict();  // how much of each resource one gold buys
};

}  // namespace KorvGame
