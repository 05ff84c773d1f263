/*
 * Gathers the state behind the welfare windows: entries and banners, daily gifts, cards, the
 * growth fund, recharge rewards and timed offers. Init builds from the tables what does not depend
 * on the server, and the Update, Set and Save methods then lay the server's news over it. For
 * cards and the fund, separate sets hold the ids that can be collected now, and their sizes are
 * the numbers that MonthCardNum and GrowthFundNum give. A change to a collected flag must
 * therefore go through the methods here, or those numbers drift from the rows.
 */
#include "model/events/WelfareDataMgr.h"

#include <algorithm>

#include "config/PurchaseType.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "model/player/BagNotifyPublic.h"
#include "scenes/FromAbove.h"
#include "state/FromAbove.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

KORV_FILLS(WelfareDataMgr, Init)
KORV_FILLS(WelfareDataMgr, Clear)
KORV_FILLS(WelfareDataMgr, SetIsShowFirstAndCityGift)
KORV_FILLS(WelfareDataMgr, RemoveWelfareVO)
KORV_FILLS(WelfareDataMgr, RemoveCarouselsVO)

WelfareDataMgr::WelfareDataMgr() {
  HOTFIX_CONSTRUCTED(this);
}

void WelfareDataMgr::Init() {
  HOTFIX(this);
  // Cards must be created here before news about them comes, because an update for an unknown card
  // is ignored.
  InitWelfareData();
  InitFirstRechargeData();
  InitCityBuildGiftData();
  InitMonthCardData();
  InitGrowthFundData();
}

void WelfareDataMgr::Clear() {
  HOTFIX(this);
  SetIsShowFirstAndCityGift(false);
  _welfareDict.Clear();
  _carouselsLDict.Clear();
  _receiveMonCardList.clear();
  _monthCardDict.Clear();
  _receiveGrowthFundList.clear();
  _growthFundDict.Clear();
  _rechargeActivityList.clear();
}

// ---- entries and banners ----

void WelfareDataMgr::InitWelfareData() {
  HOTFIX(this);
  const auto* user = UserDataMgr::Instance();
  auto rows = TableDataMgr::GetTable<WelfareTable>()->GetAllData();
  // Entries are added by rising priority, and rows of equal priority keep the order of the table.
  std::ranges::stable_sort(rows, {}, &WelfarePB::priority);
  for (auto& row : rows) {
    const auto type = WelfareType(row->id());
    if (type == WelfareType::SignInDaily) continue;  // it lies in the window of the day's packs
    // The offers below depend on the player: the first recharge goes once he has paid, the city
    // gift shows only while the user data allows it, and the fund goes once it is bought.
    if (type == WelfareType::FirstRecharge && user->IsFirstPay()) continue;
    if (type == WelfareType::CityBuildGift && !user->IsBuildReduceCanShow()) continue;
    if (type == WelfareType::GrowthFund && user->IsGrowthFund()) continue;
    AddWelfareVO(row);
    AddCarouselsVO(row);
  }
}

void WelfareDataMgr::AddForceWelfareData(WelfareType type) {
  HOTFIX(this, type);
  // Adds the entry without the conditions that InitWelfareData checks; a type without a row adds
  // nothing.
  const auto row = TableDataMgr::GetTable<WelfareTable>()->GetData(int(type));
  if (!row) return;
  AddWelfareVO(row);
  AddCarouselsVO(row);
}

void WelfareDataMgr::AddWelfareVO(const WelfareTable::Row& row) {
  HOTFIX(this, row);
  _welfareDict.Add(WelfareType(row->id()), std::make_shared<WelfareVO>(row));
}

void WelfareDataMgr::AddCarouselsVO(const WelfareTable::Row& row) {
  HOTFIX(this, row);
  // Only rows marked for broadcast get a banner, so an entry may have none. Entry and banner are
  // also removed separately, and taking an offer away completely needs both calls.
  if (row->broadcast()) _carouselsLDict.Add(WelfareType(row->id()), std::make_shared<CarouselsVO>(*row));
}

void WelfareDataMgr::RemoveWelfareVO(WelfareType type) {
  HOTFIX(this, type);
  _welfareDict.Remove(type);
}

void WelfareDataMgr::RemoveCarouselsVO(WelfareType type) {
  HOTFIX(this, type);
  _carouselsLDict.Remove(type);
}

const WelfareDataMgr::Listed<WelfareType, WelfareVO>& WelfareDataMgr::GetWelfareMainData() const {
  HOTFIX(this);
  return _welfareDict;
}

const WelfareDataMgr::Listed<WelfareType, CarouselsVO>& WelfareDataMgr::GetCarouselsData() const {
  HOTFIX(this);
  return _carouselsLDict;
}

std::string WelfareDataMgr::GetTitleName(WelfareType type) const {
  HOTFIX(this, type);
  const auto row = TableDataMgr::GetTable<WelfareTable>()->GetData(int(type));
  return row ? row->name() : "";
}

// ---- free once a day ----

void WelfareDataMgr::UpdateSignInDailyData(const PB::Proto::SignInDailyPush& push) {
  HOTFIX(this, push);
  // The object is changed in place, so a window that holds it from GetSignInDailyVO sees the new
  // state.
  _signInDailyVO->IsReceive = push.isdraw();
  _signInDailyVO->Items = push.items();
}

std::shared_ptr<SignInDailyVO> WelfareDataMgr::GetSignInDailyVO() const {
  HOTFIX(this);
  return _signInDailyVO;
}

void WelfareDataMgr::SetSignInDailyDrawReceive() {
  HOTFIX(this);
  _signInDailyVO->IsReceive = true;
}

void WelfareDataMgr::UpdateFreeDailyDealData(const FreeDailyDealPush& push) {
  HOTFIX(this, push);
  // Unlike the sign-in data this is a new object with each push; a pointer fetched earlier keeps
  // showing the old one.
  _freeDailyDealGift = std::make_shared<FreeDailyDealPush>(push);
}

std::shared_ptr<const FreeDailyDealPush> WelfareDataMgr::GetFreeDailyDealData() const {
  HOTFIX(this);
  return _freeDailyDealGift;
}

void WelfareDataMgr::SetFreeDailyDrawReceive() {
  HOTFIX(this);
  // Marks the stored push itself, so those who already hold it see the gift as taken.
  _freeDailyDealGift->set_isdraw(true);
}

// ---- sold once ----

void WelfareDataMgr::InitFirstRechargeData() {
  HOTFIX(this);
  // Both packs are rows of the same table, told apart by fixed ids. If a row is missing, the
  // member keeps what it had.
  if (auto row = TableDataMgr::GetTable<FirstRechargeTable>()->GetData(10100001)) _firstRechargePB = row;
}

void WelfareDataMgr::InitCityBuildGiftData() {
  HOTFIX(this);
  if (auto row = TableDataMgr::GetTable<FirstRechargeTable>()->GetData(10100002)) _cityBuildGiftPB = row;
}

FirstRechargeTable::Row WelfareDataMgr::GetFirstRechargeData() const {
  HOTFIX(this);
  return _firstRechargePB;
}

FirstRechargeTable::Row WelfareDataMgr::GetCityBuildGiftData() const {
  HOTFIX(this);
  return _cityBuildGiftPB;
}

// ---- cards ----

void WelfareDataMgr::InitMonthCardData() {
  HOTFIX(this);
  for (auto& row : TableDataMgr::GetTable<MonthCardTable>()->GetAllData()) InitMonthCardVO(row);
}

void WelfareDataMgr::InitMonthCardVO(const MonthCardTable::Row& row) {
  HOTFIX(this, row);
  _monthCardDict.Add(row->id(), std::make_shared<MonthCardVO>(row));
}

void WelfareDataMgr::UpdateMonthCardData(const List<PB::Proto::MonthCardInfo>& list) {
  HOTFIX(this, list);
  // Cards that the list does not name keep their state.
  for (auto& info : list) UpdateMonthCardData(info);
}

void WelfareDataMgr::UpdateMonthCardData(const PB::Proto::MonthCardInfo& info) {
  HOTFIX(this, info);
  const auto card = GetMonthCardVO(info.id());
  if (!card) return;
  card->UpdateVO(info);
  // A card waits only when it is bought and not yet collected. Since the other case erases the id,
  // repeated news cannot count a card twice, and a card that has run out of either condition
  // leaves the set.
  if (card->IsBuy && !card->IsReceive)
    _receiveMonCardList.insert(card->ID);
  else
    _receiveMonCardList.erase(card->ID);
}

void WelfareDataMgr::UpdateMonthCardData(int id) {
  HOTFIX(this, id);
  // For use once a card has been collected: the flag and the waiting set change together, without
  // news from the server.
  if (const auto card = GetMonthCardVO(id)) card->IsReceive = true;
  _receiveMonCardList.erase(id);
}

const WelfareDataMgr::Listed<int, MonthCardVO>& WelfareDataMgr::GetMonthCardData() const {
  HOTFIX(this);
  return _monthCardDict;
}

std::shared_ptr<MonthCardVO> WelfareDataMgr::GetMonthCardVO(int id) const {
  HOTFIX(this, id);
  return _monthCardDict.Get(id);
}

int WelfareDataMgr::MonthCardNum() const {
  HOTFIX(this);
  return int(_receiveMonCardList.size());
}

// ---- the growth fund ----

void WelfareDataMgr::InitGrowthFundData() {
  HOTFIX(this);
  // Only the row for the purchase comes from the table; the fund's levels arrive through
  // UpdateGrowthFundData.
  if (auto row = TableDataMgr::GetTable<EventMallTable>()->GetDataByType(int(PurchaseType::GrowthFund)))
    SetGrowthFundData(row);
}

void WelfareDataMgr::UpdateGrowthFundData(const List<PB::Proto::GrowthFundItem>& list) {
  HOTFIX(this, list);
  // The list replaces the old one entirely, and the waiting ids are worked out again from the new
  // rows.
  _growthFundDict.Clear();
  for (auto& item : list) _growthFundDict.Add(item.id(), std::make_shared<GrowthFundVO>(item));
  UpdateGrowthFundNum();
}

bool WelfareDataMgr::CanReceive(const GrowthFundVO& row) const {
  HOTFIX(this, row);
  // For a row that needs castle level 10, a castle at 9 is refused and one at 10 is enough,
  // provided the fund is bought and the row not yet collected.
  return IsBuyGrowthFund() && !row.IsReceive && UserDataMgr::Instance()->CastleLv() >= row.NeedCastleLv;
}

void WelfareDataMgr::UpdateGrowthFundNum() {
  HOTFIX(this);
  // The set is a snapshot of castle level and purchase at this moment. When either changes, this
  // has to be called again, or GrowthFundNum goes on giving the old number.
  _receiveGrowthFundList.clear();
  for (auto& [id, row] : _growthFundDict)
    if (CanReceive(*row)) _receiveGrowthFundList.insert(id);
}

const WelfareDataMgr::Listed<int, GrowthFundVO>& WelfareDataMgr::GetGrowthFundData() const {
  HOTFIX(this);
  return _growthFundDict;
}

std::shared_ptr<GrowthFundVO> WelfareDataMgr::GetGrowthFundVO(int id) const {
  HOTFIX(this, id);
  return _growthFundDict.Get(id);
}

std::shared_ptr<GrowthFundVO> WelfareDataMgr::UpdateGrowthFundVO(int id) {
  HOTFIX(this, id);
  const auto row = GetGrowthFundVO(id);
  // The row's flag and the waiting set must change together. An unknown id gives back null and
  // leaves the rows alone.
  if (row) row->IsReceive = true;
  _receiveGrowthFundList.erase(id);
  return row;
}

int WelfareDataMgr::FindUnReceiveIndex() const {
  HOTFIX(this);
  // The result is the row's id and not a position. It is the first row not collected, even if the
  // castle is still too low for it; -1 means that none is left.
  for (auto& [id, row] : _growthFundDict)
    if (!row->IsReceive) return id;
  return -1;
}

int WelfareDataMgr::GrowthFundNum() const {
  HOTFIX(this);
  return int(_receiveGrowthFundList.size());
}

// ---- rewards for the day's packs ----

void WelfareDataMgr::SetRechargeActivityData(const List<SingleBill>& list, int superGiftBuyAmt) {
  HOTFIX(this, list, superGiftBuyAmt);
  _rechargeActivityList.assign(list.begin(), list.end());
  SetSuperGiftBuyNum(superGiftBuyAmt);
}

void WelfareDataMgr::UpdateRechargeActivityData(const SingleBill& sb) {
  HOTFIX(this, sb);
  // The first bill for an empty list is added. After that a bill only replaces the one with its
  // id, and a bill whose id is not listed changes nothing.
  if (_rechargeActivityList.empty()) _rechargeActivityList.push_back(sb);
  for (auto& bill : _rechargeActivityList)
    if (bill.id() == sb.id()) bill = sb;
}

std::optional<SingleBill> WelfareDataMgr::GetRechargeActivityById(int id) const {
  HOTFIX(this, id);
  // The caller gets a copy, so changes to it do not reach the list; an unknown id gives an empty
  // optional.
  for (auto& bill : _rechargeActivityList)
    if (bill.id() == id) return bill;
  return {};
}

bool WelfareDataMgr::IsCanReceiveRechargeRaward() const {
  HOTFIX(this);
  // One bill in the state Reached is enough.
  return std::ranges::count(_rechargeActivityList, int(BillState::Reached), &SingleBill::state) > 0;
}

void WelfareDataMgr::ResetRechargeAct() {
  HOTFIX(this);
  // The bills stay listed and only their state and progress start again, so lookups by id go on
  // working after the reset.
  for (auto& bill : _rechargeActivityList) {
    bill.set_state(BillState::Open);
    bill.mutable_prop()->set_num(0);
  }
  SetSuperGiftBuyNum(0);
}

void WelfareDataMgr::ShowItemsRaward(int id) const {
  HOTFIX(this, id);
  const auto row = TableDataMgr::GetTable<RechargeActivityTable>()->GetData(id);
  if (!row || !row->has_reward()) return;
  // The table's items are of another type than the protocol's, which the window's notice carries,
  // so they are copied field by field.
  List<ItemsField> items;
  for (auto& item : row->reward().items()) {
    auto* shown = items.Add();
    shown->set_item_id(item.itemid());
    shown->set_count(item.count());
  }
  AppFacade::Instance()->SendNotification(BagNotifyPublic::ShowBagRewardItemWindow, items);
}

// ---- offers that run for a while ----

void WelfareDataMgr::SaveRechargeGoldActivityData(const GoldAccumutedTopUpPush& push) {
  HOTFIX(this, push);
  // Stored before the notice goes out, so that a listener asking for the data gets the new push.
  _goldPush = std::make_shared<GoldAccumutedTopUpPush>(push);
  AppFacade::Instance()->SendNotification(NotifyPublic::RECHARGE_GOLD_ACTIVITY_PUSH);
}

std::shared_ptr<const GoldAccumutedTopUpPush> WelfareDataMgr::GetRechargeGoldActivityData() const {
  HOTFIX(this);
  return _goldPush;
}

bool WelfareDataMgr::IsCanReceiveGoldActivityRaward() const {
  HOTFIX(this);
  return _goldPush && _goldPush->is_start() && (GoldAccumutedIsRed() || _goldPush->is_received());
}

// The offer is withdrawn when both of its packs are sold out.
void WelfareDataMgr::UpdateFestivalSuperGift(const FestivalSuperGiftPush& push) {
  HOTFIX(this, push);
  // Kept before the checks below, because they may return early and GetFestivalSuperGiftNum reads
  // the numbers from it.
  SetFestival_super_gift(std::make_shared<FestivalSuperGiftPush>(push));
  if (push.buy_num_lst_size() < 2) return;
  // f1 is the pack and f2 the number bought. With limits of 5 and 5, purchases of 5 and 4 return
  // here and the offer stays, while 5 and 5 get past the loop. A pack without a row does not hold
  // the offer open.
  for (auto& bought : push.buy_num_lst())
    if (const auto row = TableDataMgr::GetTable<FestivalGiftTable>()->GetData(bought.f1());
        row && bought.f2() < row->numlimit())
      return;
  SetIsShowFestivalSuperGift(false);
}

int WelfareDataMgr::GetFestivalSuperGiftNum(int gift_id) const {
  HOTFIX(this, gift_id);
  if (_festival_super_gift)
    for (auto& bought : _festival_super_gift->buy_num_lst())
      if (bought.f1() == gift_id) return bought.f2();
  // A pack missing from the push, or no push at all, counts as not bought.
  return 0;
}

}  // namespace KorvGame
