#include "ui/Helper.h"

#include <charconv>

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

namespace KorvGame {
namespace {

std::string Constant(const std::string& name) {
  const auto row = TableDataMgr::GetTable<ArgsTable>()->GetDataByName(name);
  return row ? row->value() : "";
}

template <class T>
T Number(const std::string& text) {
  T number = 0;
  const char* end = text.data() + text.size();
  return std::from_chars(text.data(), end, number).ptr == end ? number : 0;
}

}  // namespace

int Helper::GetArgs(const std::string& name) {
  HOTFIX(name);
  return Number<int>(Constant(name));
}
float Helper::GetArgsFloat(const std::string& name) {
  HOTFIX(name);
  return Number<float>(Constant(name));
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
  const TextArray whole = BaseUtil::ToArray(Constant("build_res_reduce_without"), ",");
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
  const float a = GetArgsFloat("exchange_time_a"), b = GetArgsFloat("exchange_time_b"),
              c = GetArgsFloat("exchange_time_c"), d = GetArgsFloat("exchange_time_d");
  const float t = float(seconds), divisor = b + t * d;
  if (divisor == 0) {
    Debuger::LogError("Helper GetTimeExchangeGoldCoin() Not Get All 4 Args!");
    return 0;
  }
  return t * ((t + a) / divisor - c);
}

int Helper::GetGoldCoinNumByClearDonateCd(int seconds) {
  HOTFIX(seconds);
  const std::string perGold = Constant("clear_donate_cd_per_gold");
  if (perGold.empty()) return 0;
  const int each = Number<int>(perGold);
  return each ? int(std::ceil(float(seconds) / float(each))) : 1;
}

float Helper::GetExchangeGoldCoinByPair(int itemID, int64_t amount) {
  HOTFIX(itemID, amount);
  if (amount < 0) return 0;
  for (const std::string& pair : BaseUtil::ToArray(Constant("resource_exchange_payitem"), "|")) {
    const TextArray fields = BaseUtil::ToArray(pair, ",");
    if (fields.size() == 2 && Number<int>(fields[0]) == itemID)
      if (const float rate = Number<float>(fields[1]); rate > 0) return float(amount) / rate;
  }
  Debuger::LogError("No price in gold for item {0}", itemID);
  return 0;
}

float Helper::GetFoodExchangeGoldCoin(int64_t amount) {
  HOTFIX(amount);
  return GetExchangeGoldCoinByPair(ItemBaseType::Food, amount);
}
float Helper::GetWoodExchangeGoldCoin(int64_t amount) {
  HOTFIX(amount);
  return GetExchangeGoldCoinByPair(ItemBaseType::Wood, amount);
}
float Helper::GetIronExchangeGoldCoin(int64_t amount) {
  HOTFIX(amount);
  return GetExchangeGoldCoinByPair(ItemBaseType::Iron, amount);
}
float Helper::GetSilverExchangeGoldCoin(int64_t amount) {
  HOTFIX(amount);
  return GetExchangeGoldCoinByPair(ItemBaseType::Silver, amount);
}

void Helper::ShowResByChengBaoLv(const UITransform& food, const UITransform& wood, const UITransform& iron,
                                 const UITransform& silver) {
  HOTFIX(food, wood, iron, silver);
  constexpr int kCastle = 1, kFarm = 19;  // BuildPB; the other fields follow in this order
  const auto castle = ServerDataMgr::Instance()->GetBuildInfoByBuildType(kCastle);
  if (!castle) return Debuger::LogError("Helper ShowResByChengBaoLv() No Find Castle!");
  const auto level = TableDataMgr::GetTable<BuildLvTable>()->GetData(castle->config_id());
  if (!level) return Debuger::LogError("Helper ShowResByChengBaoLv() No Find BuildLvPB {0}", castle->config_id());
  int kind = kFarm;
  for (const UITransform* node : {&food, &wood, &iron, &silver}) {
    const auto field = TableDataMgr::GetTable<BuildTable>()->GetData(kind);
    if (!field) return Debuger::LogError("Helper ShowResByChengBaoLv() No Find BuildPB {0}", kind);
    node->SetActiveSelf(level->lv() >= field->opnlv());
    ++kind;
  }
}

void Helper::GoldUnEnough() {
  HOTFIX();
  UIMgr::Instance()->MsgBox(UIUtil::XLAT("AltarText10")).OnConfirm([] {
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
  });
}

}  // namespace KorvGame
