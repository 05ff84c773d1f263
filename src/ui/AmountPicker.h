#pragma once
// Chooses an amount with a slider, minus and plus; a member of the window or row that has them. The slider's length
// stands for the largest amount. A window that needs no look of its own takes UI/Common/CommonSlider instead.
//
//   amount_.Bind(Trans()["Slider"], Trans()["DecBtn"], Trans()["IncBtn"], {this, &DismissPopup::ShowAmount});
//   amount_.SetRange(0, held), amount_.Choose(held);

#include "ui/UITransform.h"

namespace KorvGame {

class AmountPicker : public Bindable {
 public:
  bool roundsDown = false;     // what lies between two amounts on the slider; else the nearer one is chosen
  bool startsAtLeast = false;  // the slider; else at none

  // "chosen" also hears of amounts that are the same as before. "room" tells how much others have left for this one.
  void Bind(const UITransform& slider, const UITransform& minus, const UITransform& plus, Delegate<void(int)> chosen,
            std::function<int()> room = {});
  void SetRange(int least, int most);  // where the least is more than the most, the most is chosen
  void Choose(int64_t amount);         // the nearest that can be had
  void Place(int amount);              // without a word, and whatever the room

 private:
  void OnSlid();
  float Position() const;
  int Start() const {
    HOTFIX(this);
    return startsAtLeast ? least_ : 0;
  }

  UITransform slider_;
  Delegate<void(int)> chosen_;
  std::function<int()> room_;
  int least_ = 0, most_ = 0, amount_ = 0;
};

}  // namespace KorvGame
