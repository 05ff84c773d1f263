#pragma once

#include "ui/UITransform.h"

namespace KorvGame {

// What the windows that sell for money have in common.
class OfferLooks {
 public:
  static float PriceOf(int packId, const std::string& price);          // 0 for a text that is no number
  static std::string PriceText(int packId, const std::string& price);  // as the player's channel writes it

  // A picture that can't be loaded leaves the view as it was.
  static void ShowBanner(const UITransform& view, const std::string& path, const Bindable* owner,
                         const char* missing = "No Find Texture {0}");
  static void ShowPresent(const UITransform& present, const UITransform& label,
                          bool isReceived);  // the day's free gift
  static void ShowReceive(const UITransform& button, bool isReceived, bool isGrey);

  // Ties a list to the upper and lower edge of its full window.
  static void FitList(const UITransform& list, int top, int bottom);
};

}  // namespace KorvGame
