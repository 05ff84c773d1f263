#pragma once

#include "ui/UIBase.h"

namespace KorvGame {

namespace PB::Table {
class KvField;
}

// The cell of one gift: an item and its count. A tap tells its name. Put it in with
// use=UI/Panel/GiftBag/OnLineAwardItem.
class OnLineAwardItem : public UIBase {
 public:
  void OnInit() override;
  void UpdateView(const PB::Table::KvField& award);

 private:
  void OnClick();

  int awardId = 0;
};

}  // namespace KorvGame
