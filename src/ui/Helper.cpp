/*
 * Works out prices, speeds and limits from constants that the config tables hold as text. The
 * number getters go through GetArgsText, so a changed row changes the rule without new code.
 * Prices of resources run from the item's own method or GetExchangeGoldCoinByPair to
 * GetExchangeGoldCoin, which reads the rates anew through ExchangeDict. The class keeps no state
 * of its own; two methods act on the interface instead of returning a value.
 */
#include "ui/Helper.h"

#include <charconv>

#include "config/BuildType.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "state/ServerDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/BaseUtil.h"
#include "util/Debuger.h"
#include "util/Hotfix.h"
#include "util/Parse.h"
#include "util/StrUtil.h"

namespace KorvGame {
// The second argument stands in for an absent row; a row whose value is empty still gives that
// empty text.
std::string Helper::GetArgsText(const std::string& name, const std::string& missing) {
  HOTFIX(name, missing);
  const auto row = TableDataMgr::GetTable<ArgsTable>()->GetDataByName(name);
  return row ? row->value() : missing;
}

std::optional<int> Helper::FindArgs(const std::string& name) {
  HOTFIX(name);
  return Parse<int>(GetArgsText(name));
}

int Helper::GetArgs(const std::string& name) {
  HOTFIX(name);
  return FindArgs(name).value_or(0);
}
float Helper::GetArgsFloat(const std::string& name) {
  HOTFIX(name);
  return Parse<float>(GetArgsText(name)).value_or(0);
}

float Helper::GetBuildTimeReduce() {
  HOTFIX();
  return GetArgsFloat("build_time_reduce");
}
float Helper::GetBuildResReduce() {
  HOTFIX();
  return GetArgsFloat("build_res_reduce");
}
int Helper::GetBuidCastleLvLimit() {
  HOTFIX();
  return GetArgs("buid_reduce_lv_condition");
}
bool Helper::IsReduceWithOut(int itemID) {
  HOTFIX(itemID);
  const TextArray whole = BaseUtil::ToArray(GetArgsText("build_res_reduce_without"), ",");
  // The constant lists the exceptions, so not finding the item means reduced. Entries are compared
  // as text: "07" would not match item 7.
  return std::ranges::find(whole, std::to_string(itemID)) == whole.end();
}

int Helper::GetBuildGloryLimit() {
  HOTFIX();
  return GetArgs("build_glory_level");
}

int Helper::GetWorkerProductSpeed() {
  HOTFIX();
  return GetArgs("speed_produce");
}
int Helper::GetWorkerTrainSpeed() {
  HOTFIX();
  return GetArgs("speed_train");
}
int Helper::GetWorkerResearchSpeed() {
  HOTFIX();
  return GetArgs("speed_research");
}

float Helper::GetTimeExchangeGoldCoin(int64_t seconds) {
  HOTFIX(seconds);
  if (seconds <= 0) return 0;
  bool readable = true;
  const auto read = [&](const char* name) {
    const std::string text = GetArgsText(name);
    float number = 0;
    // from_chars must stop at the very end of the text, so "1.5x" counts as unreadable instead of
    // as 1.5; &= keeps one such failure through the later reads.
    readable &= std::from_chars(text.data(), text.data() + text.size(), number).ptr == text.data() + text.size();
    return number;
  };
  const float a = read(ExchangeGoldCoinType::TIME_ARG_A), b = read(ExchangeGoldCoinType::TIME_ARG_B),
              c = read(ExchangeGoldCoinType::TIME_ARG_C), d = read(ExchangeGoldCoinType::TIME_ARG_D);
  const float t = float(seconds), divisor = b + t * d;
  if (!readable || divisor == 0) {
    Debuger::LogError("Helper GetTimeExchangeGoldCoin() Not Get All 4 Args!");
    return 0;
  }
  // With a = 100, b = 200, c = 0.5 and d = 1, a wait of 200 seconds costs 200 * (300 / 400 - 0.5)
  // = 50 gold.
  return t * ((t + a) / divisor - c);
}

int Helper::GetGoldCoinNumByClearDonateCd(int seconds) {
  HOTFIX(seconds);
  const std::string perGold = GetArgsText("clear_donate_cd_per_gold");
  if (perGold.empty()) return 0;
  const int each = Parse<int>(perGold).value_or(0);
  // A begun unit costs a whole gold: 125 seconds at 60 a gold is 2.08, so 3. A constant of 0 or
  // without a number gives 1, which also avoids a division by zero.
  return each ? int(std::ceil(float(seconds) / float(each))) : 1;
}

std::map<int, int> Helper::ExchangeDict() {
  HOTFIX();
  std::map<int, int> rates;
  // The text has the form "item,rate|item,rate". A broken pair is logged and left out while the
  // others still count, and of a repeated item the first rate stays.
  for (const std::string& pair : BaseUtil::ToArray(GetArgsText("resource_exchange_payitem"), "|")) {
    const TextArray fields = BaseUtil::ToArray(pair, ",");
    int item = 0, rate = 0;
    if (fields.size() != 2 || !StrUtil::ReadInt(fields[0], item) || !StrUtil::ReadInt(fields[1], rate))
      Debuger::LogError("Helper ExchangeDict() can't read {0}", pair);
    else if (!rates.emplace(item, rate).second)
      Debuger::LogError("Helper ExchangeDict() repeats {0}", item);
  }
  return rates;
}

float Helper::GetExchangeGoldCoin(int itemID, const std::string& label, int64_t amount) {
  HOTFIX(itemID, label, amount);
  if (amount < 0) return 0;
  // Indexing the temporary map gives 0 for an item without a rate, so absent, zero and negative
  // rates fall through to the log. At a rate of 500, an amount of 1200 costs 2.4; nothing is
  // rounded here.
  if (const int rate = ExchangeDict()[itemID]; rate > 0) return float(amount) / float(rate);
  Debuger::LogError("No price in gold for {0}", label);
  return 0;
}

float Helper::GetExchangeGoldCoinByPair(int itemID, int64_t amount) {
  HOTFIX(itemID, amount);
  switch (itemID) {
    case ItemBaseType::Food:
      return GetFoodExchangeGoldCoin(amount);
    case ItemBaseType::Wood:
      return GetWoodExchangeGoldCoin(amount);
    case ItemBaseType::Iron:
      return GetIronExchangeGoldCoin(amount);
    case ItemBaseType::Silver:
      return GetSilverExchangeGoldCoin(amount);
    default:
      return 0;
  }
}

float Helper::GetFoodExchangeGoldCoin(int64_t amount) {
  HOTFIX(amount);
  return GetExchangeGoldCoin(ItemBaseType::Food, ExchangeGoldCoinTypeDesc::FOOD, amount);
}
float Helper::GetWoodExchangeGoldCoin(int64_t amount) {
  HOTFIX(amount);
  return GetExchangeGoldCoin(ItemBaseType::Wood, ExchangeGoldCoinTypeDesc::WOOD, amount);
}
float Helper::GetIronExchangeGoldCoin(int64_t amount) {
  HOTFIX(amount);
  return GetExchangeGoldCoin(ItemBaseType::Iron, ExchangeGoldCoinTypeDesc::IRON, amount);
}
float Helper::GetSilverExchangeGoldCoin(int64_t amount) {
  HOTFIX(amount);
  return GetExchangeGoldCoin(ItemBaseType::Silver, ExchangeGoldCoinTypeDesc::SILVER, amount);
}

void Helper::ShowResByChengBaoLv(const UITransform& food, const UITransform& wood, const UITransform& iron,
                                 const UITransform& silver) {
  HOTFIX(food, wood, iron, silver);
  const auto castle = ServerDataMgr::Instance()->GetBuildInfoByBuildType(int(BuildType::Castle));
  if (!castle) return Debuger::LogError("Helper ShowResByChengBaoLv() No Find Castle!");
  const auto level = TableDataMgr::GetTable<BuildLvTable>()->GetData(castle->config_id());
  if (!level) return Debuger::LogError("Helper ShowResByChengBaoLv() No Find BuildLvPB {0}", castle->config_id());
  int kind = int(BuildType::Farm);  // the other fields follow in this order
  // The nodes must stand in the order of the building types from Farm on, since kind just counts
  // up beside them. A field with an opnlv of 10 hides its resource at castle level 9 and shows it
  // at 10.
  for (const UITransform* node : {&food, &wood, &iron, &silver}) {
    const auto field = TableDataMgr::GetTable<BuildTable>()->GetData(kind);
    if (!field) return Debuger::LogError("Helper ShowResByChengBaoLv() No Find BuildPB {0}", kind);
    node->SetActiveSelf(level->lv() >= field->opnlv());
    ++kind;
  }
}

void Helper::GoldUnEnough() {
  HOTFIX();
  // The recharge window is asked for inside the callback, so it waits until the player confirms.
  UIMgr::Instance()->MsgBox(UIUtil::XLAT("AltarText10")).OnConfirm([] {
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
  });
}

}  // namespace KorvGame
