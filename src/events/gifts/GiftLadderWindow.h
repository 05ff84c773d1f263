#pragma once
// Seven days of gifts, of which one can be taken each day: the sign-in gift and the new player's.

#include "events/EventWindow.h"
#include "widgets/OnLineAwardItem.h"

namespace KorvGame {

// One day.
class GiftLadderItem : public UIBase {
 public:
  void OnInit() override;
  void UpdateView(int day, ScrollView* parentScroll, int depth);
  void ShowReceived();

 protected:
  struct Day {
    std::string caption;  // a language key; empty for a day without a row
    PB::Table::KvList gifts;
  };
  struct Standing {
    int drawNum, isDraw;
  };
  virtual Day DayOf(int day) const = 0;
  virtual Standing OwnStanding() const = 0;
  virtual void OnGetBtn() = 0;

 private:
  void ShowButton(const char* key, bool canDraw);
  void ShowGift(OnLineAwardItem& cell, const PB::Table::KvField& gift, ScrollView* parentScroll);

  PoolRows<OnLineAwardItem> cells_;
};

class GiftLadderWindow : public EventWindow {
 public:
  GiftLadderWindow(const char* titleKey, const char* explainKey, const char* dayTemplate);
  void OnInit() override;
  void Started() override;
  void ReleaseToPool() override;
  void UpdateView();
  void ShowReceived(int day);

 private:
  const char *titleKey_, *explainKey_, *dayTemplate_;
  PoolRows<GiftLadderItem> items;
};

}  // namespace KorvGame
