/*
 * Holds the rules for paying for and starting a spin, used by both the wheel's window and the
 * popup of prizes. Callers ask IsBusy first and then call Spin, which doesn't check for a running
 * spin itself. Spin sets the run flag in ActivityDataMgr, and the wheel's window clears it when
 * the spin finishes or the window is hidden.
 */
#include "events/activities/LuckyDraw.h"

#include "config/GoldActivityTables.h"
#include "config/TextTables.h"
#include "events/EventWindow.h"
#include "model/events/ActivityCentricProxy.h"
#include "model/events/ActivityDataMgr.h"
#include "state/ServerDataMgr.h"

namespace KorvGame::LuckyDraw {
namespace {

bool CanPay(int price) {
  return ServerDataMgr::Instance()->GetItemInfoNum(ItemBaseType::Gold) >= price;
}

}  // namespace

void ReadPrices(int& one, int& group) {
  HOTFIX(one, group);
  const auto prices = TableDataMgr::GetTable<ArgsTable>()->GetDataByName("gold_turntable_consume_gold");
  if (!prices) return Debuger::LogError("ArgsTable not find  gold_turntable_consume_gold");
  // The constant holds both prices in one value: the single spin first, the group second.
  const TwoField both = StrUtil::ParseTwoFieldArg(prices->value());
  one = both.f1;
  group = both.f2;
}

std::string PriceText(int price) {
  HOTFIX(price);
  return Format(CanPay(price) ? "[FFFFFFFF]X{0}[-]" : "[D25555FF]X{0}[-]", price);
}

bool IsBusy() {
  HOTFIX();
  if (!ActivityDataMgr::Instance()->LuckyDrawIsRun()) return false;
  ToastOfKey("luckywheel_txt9");
  return true;
}

void Spin(bool isGroup, int price) {
  HOTFIX(isGroup, price);
  const auto wheel = ActivityDataMgr::Instance()->LuckyDrawActivityInfo();
  // Only a single spin can be free. With one free spin left, a group still needs its full price.
  const bool isFree = !isGroup && wheel && wheel->remain_free() >= 1;
  if (!isFree && !CanPay(price)) return Notify(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
  ActivityCentricProxy::Instance()->SendLuckyDrawActivityReq(isGroup);
  ActivityDataMgr::Instance()->SetLuckyDrawIsRun(true);
}

void ShowPrizes(const std::vector<int>& ids) {
  HOTFIX(ids);
  const Rewards::Items items = TableDataMgr::GetTable<GoldTurntableDropTable>()->GetItems(ids);
  // Ids that give no items open no reward popup.
  if (!items.empty()) Rewards::Show(items);
}

}  // namespace KorvGame::LuckyDraw
