#pragma once

#include <set>

#include "core/PlayerStore.h"
#include "model/events/WelfareVO.h"
#include "util/OrderedMap.h"
#include "util/Property.h"

namespace KorvGame {

// Which offers the welfare centre lists, and how the player stands in each, as the server last told.
class WelfareDataMgr : public PlayerStore<WelfareDataMgr> {
  KORV_STORED(int, WelfareNum);  // things to collect, by the server's count
  KORV_STORED(bool, GrowthFundRemind);
  KORV_STORED(int, SuperGiftBuyNum);          // today
  KORV_STORED(bool, IsShowFirstAndCityGift);  // that window has opened by itself, or is not to
  KORV_STORED(bool, IsBuyGrowthFund);
  KORV_STORED(std::shared_ptr<const EventMallPB>, GrowthFundData);
  KORV_STORED(bool, GoldAccumutedIsRed, true);  // until the top-up's window was opened
  KORV_STORED(bool, IsShowFestivalSuperGift);

 public:
  template <class Key, class VO>
  using Listed = OrderedMap<Key, std::shared_ptr<VO>>;
  template <class T>
  using List = google::protobuf::RepeatedPtrField<T>;

  WelfareDataMgr();
  void Init();
  void Clear();  // also at every reconnection

  // ---- entries and banners ----
  void InitWelfareData();
  const Listed<WelfareType, WelfareVO>& GetWelfareMainData() const;
  const Listed<WelfareType, CarouselsVO>& GetCarouselsData() const;
  void AddForceWelfareData(WelfareType type);
  void RemoveWelfareVO(WelfareType type);
  void RemoveCarouselsVO(WelfareType type);
  std::string GetTitleName(WelfareType type) const;  // a language key

  // ---- free once a day ----
  void UpdateSignInDailyData(const PB::Proto::SignInDailyPush& push);
  std::shared_ptr<SignInDailyVO> GetSignInDailyVO() const;
  void SetSignInDailyDrawReceive();
  void UpdateFreeDailyDealData(const FreeDailyDealPush& push);
  std::shared_ptr<const FreeDailyDealPush> GetFreeDailyDealData() const;
  void SetFreeDailyDrawReceive();

  // ---- sold once ----
  FirstRechargeTable::Row GetFirstRechargeData() const;
  FirstRechargeTable::Row GetCityBuildGiftData() const;

  // ---- cards ----
  void UpdateMonthCardData(const List<PB::Proto::MonthCardInfo>& list);
  void UpdateMonthCardData(const PB::Proto::MonthCardInfo& info);
  void UpdateMonthCardData(int id);  // drawn for today
  const Listed<int, MonthCardVO>& GetMonthCardData() const;
  std::shared_ptr<MonthCardVO> GetMonthCardVO(int id) const;
  int MonthCardNum() const;  // that can be drawn

  // ---- the growth fund ----
  void InitGrowthFundData();
  void UpdateGrowthFundData(const List<PB::Proto::GrowthFundItem>& list);
  void UpdateGrowthFundNum();
  const Listed<int, GrowthFundVO>& GetGrowthFundData() const;
  std::shared_ptr<GrowthFundVO> GetGrowthFundVO(int id) const;
  std::shared_ptr<GrowthFundVO> UpdateGrowthFundVO(int id);  // collected
  bool CanReceive(const GrowthFundVO& row) const;
  int FindUnReceiveIndex() const;  // the first row that is not collected, or -1
  int GrowthFundNum() const;       // that can be collected

  // ---- rewards for the day's packs ----
  int m_CurRechargeRewardId = 0;  // the tier that was last asked for
  void SetRechargeActivityData(const List<SingleBill>& list, int superGiftBuyAmt);
  void UpdateRechargeActivityData(const SingleBill& sb);
  std::optional<SingleBill> GetRechargeActivityById(int id) const;
  bool IsCanReceiveRechargeRaward() const;
  void ResetRechargeAct();
  void ShowItemsRaward(int id) const;

  // ---- offers that run for a while; none until the server has told of them ----
  void SaveRechargeGoldActivityData(const GoldAccumutedTopUpPush& push);
  std::shared_ptr<const GoldAccumutedTopUpPush> GetRechargeGoldActivityData() const;
  bool IsCanReceiveGoldActivityRaward() const;
  KORV_PROPERTY(std::shared_ptr<const FestivalSuperGiftPush>, Festival_super_gift, _festival_super_gift)
  void UpdateFestivalSuperGift(const FestivalSuperGiftPush& push);
  int GetFestivalSuperGiftNum(int gift_id) const;  // times bought

 private:
  void InitFirstRechargeData();
  void InitCityBuildGiftData();
  void InitMonthCardData();
  void InitMonthCardVO(const MonthCardTable::Row& row);
  void AddWelfareVO(const WelfareTable::Row& row);
  void AddCarouselsVO(const WelfareTable::Row& row);

  Listed<WelfareType, WelfareVO> _welfareDict;
  Listed<WelfareType, CarouselsVO> _carouselsLDict;
  std::shared_ptr<SignInDailyVO> _signInDailyVO = std::make_shared<SignInDailyVO>();
  std::shared_ptr<FreeDailyDealPush> _freeDailyDealGift = std::make_shared<FreeDailyDealPush>();
  FirstRechargeTable::Row _firstRechargePB, _cityBuildGiftPB;
  std::set<int> _receiveMonCardList, _receiveGrowthFundList;
  Listed<int, MonthCardVO> _monthCardDict;
  Listed<int, GrowthFundVO> _growthFundDict;
  std::vector<SingleBill> _rechargeActivityList;
  std::shared_ptr<const GoldAccumutedTopUpPush> _goldPush;
  std::shared_ptr<const FestivalSuperGiftPush> _festival_super_gift;
};

}  // namespace KorvGame
