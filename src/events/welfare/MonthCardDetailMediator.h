#pragma once

#include "model/events/WelfareVO.h"
#include "ui/PoolRows.h"
#include "ui/WindowMediator.h"
#include "widgets/RewardLine.h"

namespace KorvGame {

class MonthCardDetailItem : public RewardLine {
 public:
  void InitView(const PB::Table::ItemField& item);
};

// One card in full.
class MonthCardDetailPopup : public UIPopup {
 public:
  static constexpr Notice<int, std::string> BuyBtnClick{"BuyBtnClick"};  // card, price
  static constexpr Notice<int> ReceiveBtnClick{"ReceiveBtnClick"};
  std::shared_ptr<MonthCardVO> card;

  void OnInit() override;
  void OnPreClose() override;
  void InitView(const std::shared_ptr<MonthCardVO>& vo);
  void UpdateView(const std::shared_ptr<MonthCardVO>& vo);
  void SetBtnEnable(bool enable);

 private:
  void InitDesc();
  void InitItem();
  void InitBtn();
  PoolRows<MonthCardDetailItem> _rewards;
};

// Also draws a card's gold for the list, whether the popup is open or not.
class MonthCardDetailMediator : public WindowMediator<MonthCardDetailMediator, MonthCardDetailPopup> {
 public:
  MonthCardDetailMediator();
  void OnReceiveBtnClick(int id);

 private:
  void HandleShow(const std::shared_ptr<MonthCardVO>& card);
  void HandleUpdate(int id);
  void OnBuyBtnClick(int id, const std::string& price);
};

}  // namespace KorvGame
