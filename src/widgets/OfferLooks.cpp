/*
 * Stateless helpers for windows that sell things, each working only on the arguments it is handed.
 * They turn a price text into a number or a display string, put a loaded picture into a view, set
 * the captions and sprites of gifts and buttons, and fit a list's clip area to its window. Where a
 * needed component isn't found, the picture, the animation or the clip area stays as it is.
 */
#include "widgets/OfferLooks.h"

#include "assets/ResourceMgr.h"
#include "engine/Tween.h"
#include "model/player/ItemBase.h"
#include "ui/UIUtil.h"
#include "util/GameExtensions.h"
#include "widgets/BlockView.h"

namespace KorvGame {

float OfferLooks::PriceOf(int packId, const std::string& price) {
  HOTFIX(packId, price);
  char* end = nullptr;
  const float number = std::strtof(price.c_str(), &end);
  // The whole text must be a number: "4.99" gives 4.99, while "4.99 USD" stops at the space, is
  // logged and gives 0. Empty text needs its own test, because there the end pointer already
  // stands on the terminator.
  if (!price.empty() && !*end) return number;
  Debuger::Log("Pack {0} has the price {1}", packId, price);
  return 0;
}

std::string OfferLooks::PriceText(int packId, const std::string& price) {
  HOTFIX(packId, price);
  return UIUtil::ToCoinSymbolGGLocalPrice(packId, price, "100");
}

void OfferLooks::ShowBanner(const UITransform& view, const std::string& path, const Bindable* owner,
                            const char* missing) {
  HOTFIX(view, path, owner, missing);
  // The callback keeps its own copies of the view and path, but only the pointer of the message,
  // so that text must outlive the load, as a literal does.
  ResourceMgr::Instance()->LoadAsync<Engine::Texture>(path, {owner, [=](AssetResource& asset) {
                                                               const auto picture = asset.resObj.As<Engine::Texture>();
                                                               if (!picture) return Debuger::LogError(missing, path);
                                                               if (auto* shown = view.GetComponent<TextureView>())
                                                                 shown->SetTexture(picture);
                                                             }});
}

void OfferLooks::ShowPresent(const UITransform& present, const UITransform& label, bool isReceived) {
  HOTFIX(present, label, isReceived);
  present.SetSpriteName(isReceived ? "7D_liwu02" : "7D_liwu01");
  label.SetText(ToColor(UIUtil::XLAT(isReceived ? "HasBeenReceived" : "WaitReceive", true, true),
                        isReceived ? "F5F0B7FF" : "02F472FF"));
  if (auto* sway = present.GetComponent<Tween>()) sway->SetEnabled(!isReceived);
}

void OfferLooks::ShowReceive(const UITransform& button, bool isReceived, bool isGrey) {
  HOTFIX(button, isReceived, isGrey);
  button.SetText(UIUtil::XLAT(isReceived ? "HasBeenReceived" : "Receive", true, true));
  // Caption and greyness are independent, so a button can be grey and still say "Receive".
  UIUtil::SetButtonGray(button, isGrey, {0, 0, 0, 1});
}

void OfferLooks::FitList(const UITransform& list, int top, int bottom) {
  HOTFIX(list, top, bottom);
  auto* panel = list.GetComponent<Panel>();
  const Widget* window = panel ? UITransform(list.gameObject()->Parent())["Bg"].widget() : nullptr;
  // Both offsets count upwards from the window's edges. With a window 1000 high, top -200 and
  // bottom 100 give centre -50 and height 700. The width stays, and dividing by 2.f keeps half
  // units.
  if (window) panel->SetClip({0, (top + bottom) / 2.f}, {panel->ClipSize().x, float(window->Height() + top - bottom)});
}

}  // namespace KorvGame
