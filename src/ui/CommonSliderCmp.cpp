#include "ui/CommonSliderCmp.h"

#include "engine/Log.h"
#include "ui/UITransEvent.h"
#include "util/Format.h"
#include "util/Hotfix.h"
#include "util/StrUtil.h"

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
  m_Input->onSubmit.Set({this, &CommonSliderCmp::OnSubmit});
  // Who types a number and then taps "Buy" means that number.
  UITransEvent::Get(m_Input->Object())->onDeselect.Set({this, &CommonSliderCmp::OnSubmit});
  m_Slider->onChange.Set({this, &CommonSliderCmp::OnSliderChange});
  m_AddBtn->onClick.Set({this, [this] { Choose(int64_t(currentValue_) + 1); }});
  m_ReduceBtn->onClick.Set({this, [this] { Choose(int64_t(currentValue_) - 1); }});
  SetMaxValue(0);
  SetMinValue(0);
  SetDefaultValue(0);
}

void CommonSliderCmp::SetMaxValue(int max) {
  HOTFIX(this, max);
  maxValue = std::max(max, 0);
  if (m_MaxNumLabel) m_MaxNumLabel->SetText(Format("/{0}", maxValue));
}
void CommonSliderCmp::SetMinValue(int min) {
  HOTFIX(this, min);
  minValue = std::max(min, 0);
}

void CommonSliderCmp::SetDefaultValue(int dft) {
  HOTFIX(this, dft);
  defaultValue = dft;
  if (Place(Within(dft))) OnSliderChanging(currentValue_);
}
void CommonSliderCmp::SetToZero() {
  HOTFIX(this);
  Choose(minValue);
}
void CommonSliderCmp::SetToOne() {
  HOTFIX(this);
  Choose(maxValue);
}

// What can't be had isn't chosen, also where the least number is larger than the largest.
int CommonSliderCmp::Within(int64_t value) const {
  HOTFIX(this, value);
  return int(std::min<int64_t>(std::max<int64_t>(value, minValue), maxValue));
}

float CommonSliderCmp::PositionOf(int value) const {
  HOTFIX(this, value);
  return Engine::Clamp01(float(value - minValue) / std::max(maxValue - minValue, 1));
}

bool CommonSliderCmp::Place(int value) {
  HOTFIX(this, value);
  currentValue_ = value;
  if (!m_Slider) return false;
  const float before = m_Slider->Value();
  m_Slider->SetSilently(PositionOf(value));
  Show();
  return m_Slider->Value() != before;
}

void CommonSliderCmp::Choose(int64_t value) {
  HOTFIX(this, value);
  const int before = currentValue_;
  if (Place(Within(value)) || currentValue_ != before) OnSliderChanging(currentValue_);
}

void CommonSliderCmp::OnSliderChange() {
  HOTFIX(this);
  // Large numbers lie closer together than the slider's positions; one that stands where it should is kept.
  if (m_Slider->Value() != PositionOf(currentValue_))
    currentValue_ = Within(int(std::nearbyint(double(m_Slider->Value()) * (maxValue - minValue) + minValue)));
  Show();
  OnSliderChanging(currentValue_);
}

void CommonSliderCmp::OnSubmit() {
  HOTFIX(this);
  if (m_Input->Value() == std::to_string(currentValue_)) return;
  int number = 0;
  if (StrUtil::ReadInt(m_Input->Value(), number)) return Choose(number);
  Engine::Log::Error("input content is not a number!  check why");
  Show();
}

void CommonSliderCmp::Show() {
  HOTFIX(this);
  const std::string number = std::to_string(currentValue_);
  m_Input->SetSilently(number);
  m_InputDesc->SetText(number);
}

}  // namespace KorvGame
