#pragma once
// Colours and their codes: six or eight hexadecimal digits, with or without "#" or "0x", or a number 0xRRGGBB.

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/Math.h"

namespace KorvGame {

struct ByteColor {
  uint8_t r = 0, g = 0, b = 0, a = 255;
  ByteColor() = default;
  ByteColor(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
  ByteColor(const Color& c);
  operator Color() const { return {r / 255.f, g / 255.f, b / 255.f, a / 255.f}; }
};

namespace ColorUtil {

std::string ColorToHex(ByteColor color);  // RRGGBB
std::string ToHex(const Color& color);    // RRGGBBAA

// A code that is malformed is reported and gives a colour of four zeros.
Color HexToColor(std::string_view hex);
Color HexToColor3WithAlpha(std::string_view hex, uint8_t alpha);
Color HexToColor3WithAlpha(std::string_view hex, float alpha);
Color HexToColor3WithAlphaPercent(std::string_view hex, int alphaPercent);

Color ToColor(int HexVal);
Color ToColorWithAlpha(int HexVal, uint8_t alpha);
Color ToColorWithAlphaPercent(int HexVal, int alphaPercent);

}  // namespace ColorUtil
}  // namespace KorvGame
