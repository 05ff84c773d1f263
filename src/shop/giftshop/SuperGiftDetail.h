#pragma once
// The two halves of a super gift, as the shop's page and the gift's own popup show them.

#include "config/PurchaseTables.h"
#include "ui/PoolRows.h"
#include "ui/UIBase.h"
#include "widgets/BlockView.h"

namespace KorvGame {

// Its name in one line; a tap opens its popup.
class SuperGiftBar : public FindNoder {
 public:
  void OnInit() override;
  void DrawBar(const SuperGiftTable::Row& vo, bool halfGray, bool canBuy);
  void HideBtn();

 private:
  void OnBarClick();
  SuperGiftTable::Row cfg;
  bool _hasBuy = false, _canBuy = false;
};

// What is in it, and the button that buys it.
class SuperGiftDetail : public FindNoder {
 public:
  void OnInit() override;
  void Refresh(const SuperGiftPB& cfg, bool canBuy);
  void ClearList();

 private:
  void OnBuy();
  PoolRows<BlockView> _itemlist;
  int _chargeId = 0;
  float currency = 0;
  bool _canBuy = false;
};

}  // namespace KorvGame
