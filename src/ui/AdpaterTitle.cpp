/*
 * Fits the ornaments on both sides of a title to the room its text leaves. AdpaterTitle does so
 * whenever the label reports a new size, BTBAdapter at once in SetTitle.
 */
#include "ui/AdpaterTitle.h"

namespace KorvGame {
namespace {

constexpr int kBannerWidth = 700;
constexpr const char *kLeft = "leftSpr", *kRight = "rightSpr", *kCenter = "centerLab";

void SetWidth(const UITransform& ornament, int width) {
  if (Sprite* sprite = ornament.sprite()) sprite->SetWidth(width);
}

}  // namespace

KORV_COMPONENT(AdpaterTitle)
KORV_COMPONENT(BTBAdapter)

void AdpaterTitle::OnInit() {
  HOTFIX(this);
  Trans().Init({SpriteLeft, SpriteRight, LabelTitle});
  // SetTitle sets just the text; this subscription does the rest. It is made only if the label
  // exists, so the handler needs no check.
  if (Label* label = Trans()[LabelTitle].label()) label->onSizeChanged.Add({this, &AdpaterTitle::OnLabelSizeChanged});
}

void AdpaterTitle::SetTitle(const std::string& txt) {
  HOTFIX(this, txt);
  Trans()[LabelTitle].SetText(txt);
}

void AdpaterTitle::OnLabelSizeChanged() {
  HOTFIX(this);
  // A label 300 wide leaves (700 - 300) / 2 = 200 for each side.
  const int width = (kBannerWidth - Trans()[LabelTitle].label()->Width()) / 2;
  for (const char* ornament : {SpriteLeft, SpriteRight}) SetWidth(Trans()[ornament], width);
}

void BTBAdapter::OnInit() {
  HOTFIX(this);
  Trans().Init({kLeft, kRight, kCenter});
  // Measured before SetTitle resizes the ornaments.
  CalcWidth();
}

void BTBAdapter::CalcWidth() {
  HOTFIX(this);
  oriW = int(WidgetBounds(Object()).Size().x);
}

void BTBAdapter::SetTitle(const std::string& content, bool inverse) {
  HOTFIX(this, content, inverse);
  // The two sides get opposite signs, so they mirror each other.
  const float way = inverse ? 1 : -1;
  if (SceneObject* left = Trans()[kLeft].gameObject()) left->SetLocalScale({way, 1, 1});
  if (SceneObject* right = Trans()[kRight].gameObject()) right->SetLocalScale({-way, 1, 1});
  Trans()[kCenter].SetText(content);
  const Label* label = Trans()[kCenter].label();
  // With oriW 600, a label of 200 and offsetX 10, each side gets 190.
  const int width = int((oriW - (label ? label->Width() : 0)) * 0.5f - offsetX);
  for (const char* ornament : {kLeft, kRight}) SetWidth(Trans()[ornament], width);
}

}  // namespace KorvGame
