#pragma once
// The gold mine works for a time that items open: those that do, for use or for gold, and what the mine has given.

#include "model/city/CityEntityVO.h"
#include "ui/UIBase.h"
#include "ui/WindowMediator.h"
#include "util/OrderedMap.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

class BlockView;

struct UnLockBuildVO {
  int ItemID = 0;
  int ItemNeedNum = 0;
  int ItemNum = 0;         // held, when that is enough
  bool IsNeedBuy = false;  // it isn't
  int ShopID = 0, Gold = 0;
};
using UnLockBuildVOPtr = std::shared_ptr<UnLockBuildVO>;

class UnLockBuildItem : public UIBase {
 public:
  static constexpr std::string_view BlockItem = "BlockItem";
  static constexpr std::string_view NameLabel = "Content/NameLabel", DescLabel = "Content/DescLabel";
  static constexpr std::string_view UseButton = "UseButton", UseLabel = "UseButton/UseLabel";
  static constexpr std::string_view BuyButton = "BuyButton", BuyLabel = "BuyButton/BuyLabel";

  void OnInit() override;
  void Enabled() override;
  void Disabled() override;
  void InitView(const UnLockBuildVOPtr& vo);
  void OnRefresh();  // counts the items again

 private:
  void OnUseItemClick();
  void OnBuyItemClick();
  UnLockBuildVOPtr _currVO;
};

class UnLockBuildPopup : public UIBase {
 public:
  static constexpr std::string_view TitleLabel = "Top/NameLabel", GoldBtn = "Top/GoldButton";
  static constexpr std::string_view BackBtn = "Top/BackButton", TimeLbl = "Top/TimeSpr/lbl";
  static constexpr std::string_view SV = "ScrollView", ScrollGrid = "ScrollView/Grid";
  static constexpr std::string_view UnLockItem = "ScrollView/Grid/Item";
  static constexpr std::string_view DescLabel = "DescLabel";
  using Rows = OrderedMap<int, UnLockBuildVOPtr>;  // by item

  void OnInit() override;
  void OnPreClose() override;
  void Enabled() override;
  void Disabled() override;
  void InitView(const Rows& rows, int output);
  void UpdateView(int itemID);              // another number of them is held
  void SetWorkState(const TimeInfo* time);  // none: the mine is closed
  void RefreshGold();
  void RefreshItems();

 private:
  void UpdTime();
  void OnTimer(TimerProgress progress);

  OrderedMap<int, Ref<UnLockBuildItem>> _itemDict;
  std::optional<TimeInfo> mTimeInfo;  // while the mine works
};

class UnLockBuildMediator : public WindowMediator<UnLockBuildMediator, UnLockBuildPopup> {
 public:
  UnLockBuildMediator();

  // None for what can neither be used nor bought.
  static UnLockBuildVOPtr InitUnLockBuildVO(int itemID, int needNum);

 private:
  void HandleBuildUnlock(const CityEntityVOPtr& vo);
  static UnLockBuildPopup::Rows InitUnLockBuildVO(const CityEntityVO& vo);
  void HandleUseUnLockItem(const UnLockBuildVOPtr& vo);
  void HandleUpdate(const BuildInfo& info);
  void HandleUpdateItem();
  void OnItemChangedEvent(int id, int count, int change);
  void AddEvent();
  void OnPreClose() override;

  int _serverID = 0, _posID = 0;  // of the building on show
};

}  // namespace KorvGame
