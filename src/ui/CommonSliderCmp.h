#pragma once
// Chooses a number: with a slider, a minus and a plus button, or typed. Put it in with use=UI/Common/CommonSlider.
//
//   slider->SetMinValue(1), slider->SetMaxValue(held), slider->SetDefaultValue(1);  // the bounds first
//   slider->OnSliderChanging.Add({this, &BagWindow::ShowPrice});

#include "engine/Controls.h"
#include "ui/AmountPicker.h"
#include "util/Hotfix.h"

namespace KorvGame {

class CommonSliderCmp : public Component {
 public:
  Ref<Input> m_Input;
  Ref<Label> m_InputDesc;  // the number
  Ref<Button> m_ReduceBtn, m_AddBtn;
  Ref<Slider> m_Slider;
  Ref<Label> m_MaxNumLabel;

  Callbacks<int> OnSliderChanging;
  int CurrentValue() const {
    HOTFIX(this);
    return currentValue_;
  }

  void SetMaxValue(int max);  // neither moves the slider nor changes the number
  void SetMinValue(int min);
  void SetDefaultValue(int dft);
  void SetToZero();  // the least number
  void SetToOne();   // the largest

  void Prepared() override;
  void Settings(Fields& fields) override;

 private:
  void OnChosen(int value);
  void OnType();
  void OnSubmit();
  void Show();

  int minValue = 0, maxValue = 0, defaultValue = 0, currentValue_ = 0;
  AmountPicker amount_;
};

}  // namespace KorvGame
