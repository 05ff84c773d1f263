/*
 * Holds shared colours as compile-time constants, so they can be used without an object or any
 * set-up.
 */
#pragma once
// The interface's colours, as many windows share them.

#include "engine/Math.h"

namespace KorvGame {

struct ConstColor {
  // The eight hex digits are red, green, blue and alpha, two each. A final FF is fully opaque.
  static constexpr Color BlackGreen = Color::Hex(0x10430FFF);
  static constexpr Color BlackRed = Color::Hex(0x780F0AFF);
  static constexpr Color Golden = Color::Hex(0xFFDD83FF);
  static constexpr Color LightYellow = Color::Hex(0xF5F0B7FF);
  static constexpr Color BuleBtnLblContour = Color::Hex(0x163544FF);
  static constexpr Color RedBtnLblContour = Color::Hex(0x5B0E0EFF);
  static constexpr Color LightGreen = Color::Hex(0x30D78BFF);
  static constexpr Color LightRed = Color::Hex(0xD25555FF);
  // This has the value D25555, a red, and follows any change to LightRed. LightGreen is the
  // constant that holds a green.
  static constexpr Color Green = LightRed;  // as the windows were drawn
  static constexpr Color LightGray = Color::Hex(0xB5B5B5FF);
  static constexpr Color Orange = Color::Hex(0xFBA846FF);
  static constexpr Color HUDLightBlue = Color::Hex(0x49CEF9FF);
  static constexpr Color HUDLightGreen = Color::Hex(0x01CC8CFF);
};

}  // namespace KorvGame
