#pragma once
// The three pages of the gift shop. Each lies in its window from the start, and keeps its content while it is hidden.

#include "core/LoadTicket.h"
#include "model/shop/ActivityDataCenter.h"
#include "ui/Countdown.h"
#include "ui/PoolRows.h"
#include "ui/UIBase.h"

namespace KorvGame {

// A pack of gold.
class ChargeCoinItem : public FindNoder {
 public:
  void OnInit() override;
  void Refresh(const GiftState& info);

 private:
  void OnBuy();
  int buyId = 0;
  float currency = 0;
};

// Gold for money, under two adverts.
class ChargeCoinWnd : public FindNoder {
 public:
  static constexpr int AdCount = 2;
  int centredAd = 0;
  Callbacks<int> OnCenterIndex;  // when another advert comes to the middle

  void OnInit() override;
  void Show();
  void RefreshChargeCoin();
  void ReleaseItems();

 private:
  void OnUpdateAd(SceneObject* slot, int wrapIndex, int realIndex);
  PoolRows<ChargeCoinItem> _show;
};

// A pack that can be bought once a day.
class ChargeDailyGiftItem : public FindNoder {
 public:
  void OnInit() override;
  void Disabled() override;
  void Refresh(const GiftState& info);

 private:
  void OnBuy();
  void ShowBought(bool isBought);
  void ShowMysteriousTime(int left);

  int buyId = 0;
  float currency = 0;
  bool _canBuy = false;
  Countdown mysteriousGifTimeInfo;
};

// The packs of the day, the day's free gift, and the way to the subscriptions.
class ChargeDailyGiftWnd : public FindNoder {
 public:
  void OnInit() override;
  void Enabled() override;
  void Disabled() override;
  void Show();
  void UpdateFreeAward(bool state);
  void ReleaseItems();

 private:
  void RefreshTime();
  void RefreshDailyGift();
  void OnNextDay();

  PoolRows<ChargeDailyGiftItem> _show;
  Countdown _remainTime;
};

// The ladder of one type of super gifts, with the first that can be bought laid open.
class SuperGiftTypeView : public FindNoder {
 public:
  int TypeIndex = 0;

  void OnInit() override;
  void Enabled() override;
  void Disabled() override;
  void Refresh(int index);
  void RefreshTime();

 private:
  void OnNextDay();
  bool InitCreate(const std::vector<SupergiftVo>& gifts);  // true: all were bought today

  int _dataIndex = 0;
  std::vector<Ref<SceneObject>> _barList;
  Countdown _remainTime;
  LoadTicket _banner;
};

// Turns from one type of super gifts to the next.
class ChargeSuperGiftWnd : public FindNoder {
 public:
  Callbacks<int> OnCenterIndex;  // the page that is drawn

  void OnInit() override;
  void OpenWithType(int type);  // 0: the page that was shown last
  void RefreshSuperGift();
  void WrapToIndex(int index);
  static int ConvertToUiIndex(int type);  // -1 when it is not open

 private:
  void Turn(int step);
  int _currentIndex = -1;
};

}  // namespace KorvGame
