/*
 * Keeps one amount in step with a slider and two step buttons. Taps and slides all go through
 * Choose, which limits the amount, has Place move the slider and then reports the result.
 */
#include "widgets/AmountPicker.h"

#include "util/Whole.h"
#include "widgets/Nodes.h"

namespace KorvGame {

void AmountPicker::Bind(const UITransform& slider, const UITransform& minus, const UITransform& plus,
                        Delegate<void(int)> chosen, std::function<int()> room) {
  HOTFIX(this, slider, minus, plus, chosen, room);
  slider_ = slider;
  chosen_ = std::move(chosen);
  room_ = std::move(room);
  slider.SetSliderOnChange({this, &AmountPicker::OnSlid});
  // Widened first, so that a step beyond the range of int cannot overflow before Choose limits it.
  Nodes::OnEveryTap(minus, {this, [this] { Choose(int64_t(amount_) - 1); }});
  Nodes::OnEveryTap(plus, {this, [this] { Choose(int64_t(amount_) + 1); }});
}

void AmountPicker::SetRange(int least, int most) {
  HOTFIX(this, least, most);
  least_ = least;
  most_ = std::max(most, 0);
}

void AmountPicker::Choose(int64_t amount) {
  HOTFIX(this, amount);
  const int most = room_ ? std::clamp(room_(), 0, most_) : most_;
  // The upper limit wins over the lower: with least_ 1 and room for 0, the amount is 0.
  Place(int(std::min<int64_t>(std::max<int64_t>(amount, least_), most)));
  chosen_(amount_);
}

void AmountPicker::Place(int amount) {
  HOTFIX(this, amount);
  amount_ = amount;
  if (Slider* bar = slider_.slider()) bar->SetSilently(Fraction(amount_, most_));
}

// Large amounts lie closer together than the slider's positions; one that stands where it should is kept.
void AmountPicker::OnSlid() {
  HOTFIX(this);
  const float position = slider_.sliderValue();
  if (position == Fraction(amount_, most_)) return Choose(amount_);
  // With most_ 10, a position of 0.58 gives 5 when rounding down and 6 otherwise.
  Choose(roundsDown ? Whole(position * float(most_)) : WholeNearest(double(position) * most_));
}

}  // namespace KorvGame
