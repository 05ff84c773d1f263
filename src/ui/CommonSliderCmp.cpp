/*
 * Joins a number field to an AmountPicker. Slider, buttons, typing and the setters for a value all
 * lead to its Choose, which limits the number and calls OnChosen. That stores the number,
 * refreshes the field and tells the listeners if it is a new one.
 */
#include "ui/CommonSliderCmp.h"

#include "engine/Log.h"
#include "ui/UITransEvent.h"
#include "util/Format.h"
#include "util/Hotfix.h"
#include "util/Parse.h"

namespace KorvGame {

KORV_COMPONENT(CommonSliderCmp)

void CommonSliderCmp::Settings(Fields& fields) {
  fields("m_Input", m_Input)("m_InputDesc", m_InputDesc)("m_ReduceBtn", m_ReduceBtn)("m_AddBtn", m_AddBtn);
  fields("m_Slider", m_Slider)("m_MaxNumLabel", m_MaxNumLabel);
}

void CommonSliderCmp::Prepared() {
  HOTFIX(this);
  if (!m_Input || !m_InputDesc || !m_ReduceBtn || !m_AddBtn || !m_Slider || !m_MaxNumLabel)
    return Engine::Log::Error("serialize error! check prefab CommonSliderCmp");
  m_Input->onChange.Set({this, &CommonSliderCmp::OnType});
  m_Input->onSubmit.Set({this, &CommonSliderCmp::OnSubmit});
  UITransEvent::Get(m_Input->Object())->onDeselect.Set({this, &CommonSliderCmp::OnSubmit});
  // The slider's left end stands for the least number: with bounds of 1 and 5, a 3 sits at (3 - 1)
  // / (5 - 1) = 0.5.
  amount_.startsAtLeast = true;
  amount_.Bind(UITransform(m_Slider->Object()), UITransform(m_ReduceBtn->Object()), UITransform(m_AddBtn->Object()),
               {this, &CommonSliderCmp::OnChosen});
  // The bounds come before the default, because Choose limits the number by the bounds it has at
  // that time.
  SetMaxValue(0);
  SetMinValue(0);
  SetDefaultValue(0);
}

void CommonSliderCmp::SetMaxValue(int max) {
  HOTFIX(this, max);
  maxValue = std::max(max, 0);
  amount_.SetRange(minValue, maxValue);
  if (m_MaxNumLabel) m_MaxNumLabel->SetText(Format("/{0}", maxValue));
}
void CommonSliderCmp::SetMinValue(int min) {
  HOTFIX(this, min);
  minValue = std::max(min, 0);
  amount_.SetRange(minValue, maxValue);
}

void CommonSliderCmp::SetDefaultValue(int dft) {
  HOTFIX(this, dft);
  defaultValue = dft;
  amount_.Choose(dft);
}
void CommonSliderCmp::SetToZero() {
  HOTFIX(this);
  amount_.Choose(minValue);
}
void CommonSliderCmp::SetToOne() {
  HOTFIX(this);
  amount_.Choose(maxValue);
}

void CommonSliderCmp::OnChosen(int value) {
  HOTFIX(this, value);
  // The new number is stored before the listeners run, so CurrentValue already returns it inside
  // them.
  const bool isNew = std::exchange(currentValue_, value) != value;
  Show();
  if (isNew) OnSliderChanging(value);
}

// A typed number counts at once. An emptied field stands for as few as can be.
void CommonSliderCmp::OnType() {
  HOTFIX(this);
  const std::string& text = m_Input->Value();
  // Text that is no number changes nothing here. With a maximum of 100, a typed 500 chooses 100 at
  // once, while the selected field goes on showing 500.
  if (const auto number = text.empty() ? minValue : ParseAmount(text)) amount_.Choose(*number);
}

// At the done key, and when the field is left.
void CommonSliderCmp::OnSubmit() {
  HOTFIX(this);
  if (const std::string& text = m_Input->Value(); !text.empty() && !ParseAmount(text))
    Engine::Log::Error("input content is not a number!  check why");
  // Once the field is no longer selected, this replaces what was typed with the number that
  // counts, such as 100 for the 500.
  Show();
}

// A field that is being typed in keeps its text.
void CommonSliderCmp::Show() {
  HOTFIX(this);
  if (!m_Input || m_Input->IsSelected()) return;
  const std::string number = std::to_string(currentValue_);
  // Set silently, so that the component's own text does not come back through OnType as if it had
  // been typed.
  m_Input->SetSilently(number);
  m_InputDesc->SetText(number);
}

}  // namespace KorvGame
