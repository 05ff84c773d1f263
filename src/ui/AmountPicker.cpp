/*
 * Turns slider drags and button taps into one whole amount. Each of these inputs ends in Choose,
 * which limits the amount, moves the bar through Place and then tells the listener. SetRange only
 * stores the bounds, so an earlier amount stands until the next Choose or Place.
 */
#include "ui/AmountPicker.h"

#include "util/Whole.h"

namespace KorvGame {

void AmountPicker::Bind(const UITransform& slider, const UITransform& minus, const UITransform& plus,
                        Delegate<void(int)> chosen, std::function<int()> room) {
  HOTFIX(this, slider, minus, plus, chosen, room);
  slider_ = slider;
  chosen_ = std::move(chosen);
  room_ = std::move(room);
  slider.SetSliderOnChange({this, &AmountPicker::OnSlid});
  for (auto& [button, step] : {std::pair(&minus, -1), {&plus, 1}}) {
    button->SetOnClick({this, [this, step] { Choose(int64_t(amount_) + step); }});
    if (*button) button->uiTransEvent()->SetIntervalTime(0);  // it is tapped fast
  }
}

void AmountPicker::SetRange(int least, int most) {
  HOTFIX(this, least, most);
  least_ = least;
  most_ = std::max(most, 0);
}

void AmountPicker::Choose(int64_t amount) {
  HOTFIX(this, amount);
  const int most = room_ ? std::clamp(room_(), 0, most_) : most_;
  // The upper bound is applied last and so wins: with a least of 5 and a most of 3, a wish for 4
  // becomes 5 and then 3.
  Place(int(std::min<int64_t>(std::max<int64_t>(amount, least_), most)));
  chosen_(amount_);
}

void AmountPicker::Place(int amount) {
  HOTFIX(this, amount);
  amount_ = amount;
  if (Slider* bar = slider_.slider()) bar->SetSilently(Position());
}

float AmountPicker::Position() const {
  HOTFIX(this);
  return Engine::Clamp01(Fraction(amount_ - Start(), most_ - Start()));
}

// Large amounts lie closer together than the slider's positions; one that stands where it should is kept.
void AmountPicker::OnSlid() {
  HOTFIX(this);
  const float position = slider_.sliderValue();
  if (position == Position()) return Choose(amount_);
  const int way = most_ - Start();
  // With a start of 0, a most of 10 and the slider at 0.37 the spot is 3.7, which gives 3 when
  // rounding down and 4 otherwise.
  Choose(roundsDown ? Start() + Whole(position * float(way)) : WholeNearest(double(position) * way + Start()));
}

}  // namespace KorvGame
