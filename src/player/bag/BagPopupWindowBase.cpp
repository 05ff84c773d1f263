/*
 * Connects a popup's item block and its slider, so that a derived window only has to name a
 * maximum and react to OnSliderChange.
 */
#include "player/bag/BagPopupWindowBase.h"

#include "model/military/TroopsInfo.h"
#include "ui/CommonSliderCmp.h"
#include "widgets/BlockView.h"

namespace KorvGame {

void BagPopupWindowBase::OnInit() {
  HOTFIX(this);
  mBlock = Trans()["BlockItem"].GetComponent<BlockView>();
  mSlider = Trans()["CommonSlider"].GetComponent<CommonSliderCmp>();
  InitEvent();
}

void BagPopupWindowBase::InitEvent() {
  HOTFIX(this);
  if (mSlider) mSlider->OnSliderChanging.Add({this, &BagPopupWindowBase::OnSliderChange});
}

void BagPopupWindowBase::OnPreClose() {
  HOTFIX(this);
  // Takes back what InitEvent added, or a window opened again could hear each change twice.
  if (mSlider) mSlider->OnSliderChanging.Remove({this, &BagPopupWindowBase::OnSliderChange});
  Mediated::OnPreClose();
}

void BagPopupWindowBase::Choose(int max, int value) {
  HOTFIX(this, max, value);
  if (!mSlider) return;
  mSlider->SetMaxValue(max);
  // The start value never exceeds the maximum: 1 of 0 becomes 0.
  mSlider->SetDefaultValue(std::min(value, max));
  OnSliderChange(Chosen());
}

int BagPopupWindowBase::Chosen() const {
  HOTFIX(this);
  return mSlider ? mSlider->CurrentValue() : 0;
}

}  // namespace KorvGame
