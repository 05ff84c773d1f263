/*
 * Converts colours between float channels, bytes and hexadecimal codes. Text is cleaned by Strip
 * and read pair by pair, numbers are split by shifts, and both ways meet in ByteColor, which
 * converts to Color. The variants with an alpha hand their work on, from percent to float to byte.
 * Malformed text, or an alpha out of range for a text code, ends in Malformed.
 */
#include "util/ColorUtil.h"

#include <charconv>

#include "engine/Log.h"
#include "util/Format.h"
#include "util/Hotfix.h"

namespace KorvGame {

ByteColor::ByteColor(const Color& c) {
  // Clamping comes first because casting a float that doesn't fit the byte is undefined. The cast
  // cuts off: 0.5 gives 127.
  const auto byte = [](float channel) { return uint8_t(Engine::Clamp01(channel) * 255); };
  r = byte(c.r), g = byte(c.g), b = byte(c.b), a = byte(c.a);
}

namespace ColorUtil {
namespace {

// Removes the prefixes wherever they stand, not just at the front.
std::string Strip(std::string_view code) {
  std::string hex(code);
  for (std::string_view prefix : {"0x", "#"})
    for (size_t at; (at = hex.find(prefix)) != std::string::npos;) hex.erase(at, prefix.size());
  return hex;
}

bool ReadByte(const std::string& hex, size_t at, uint8_t& value) {
  const char* from = hex.data() + at;
  // Parsing stops at the first character that is no hexadecimal digit, so the end has to be
  // checked: "1G" would otherwise pass as 1.
  return hex.size() >= at + 2 && std::from_chars(from, from + 2, value, 16).ptr == from + 2;
}

Color Malformed() {
  Engine::Log::Error("颜色参数的格式错误");
  return {0, 0, 0, 0};
}

}  // namespace

std::string ColorToHex(ByteColor color) {
  HOTFIX(color);
  return Format("{0:X2}{1:X2}{2:X2}", color.r, color.g, color.b);
}

std::string ToHex(const Color& color) {
  HOTFIX(color);
  const ByteColor c(color);
  return Format("{0:X2}{1:X2}{2:X2}{3:X2}", c.r, c.g, c.b, c.a);
}

Color HexToColor(std::string_view hex) {
  HOTFIX(hex);
  const std::string code = Strip(hex);
  ByteColor c;
  const bool read = ReadByte(code, 0, c.r) && ReadByte(code, 2, c.g) && ReadByte(code, 4, c.b) &&
                    (code.size() != 8 || ReadByte(code, 6, c.a));
  return read ? Color(c) : Malformed();
}

Color HexToColor3WithAlpha(std::string_view hex, uint8_t alpha) {
  HOTFIX(hex, alpha);
  if (Strip(hex).size() != 6) return Malformed();
  const Color color = HexToColor(hex);
  // Six digits leave the alpha at 255, so an alpha of 0 here can only come from Malformed.
  return color.a == 0 ? color : color.WithAlpha(alpha / 255.f);
}

Color HexToColor3WithAlpha(std::string_view hex, float alpha) {
  HOTFIX(hex, alpha);
  // Written this way round, the test also turns away NaN.
  return alpha >= 0 && alpha <= 1 ? HexToColor3WithAlpha(hex, uint8_t(alpha * 255)) : Malformed();
}

Color HexToColor3WithAlphaPercent(std::string_view hex, int alphaPercent) {
  HOTFIX(hex, alphaPercent);
  return alphaPercent >= 0 && alphaPercent <= 100 ? HexToColor3WithAlpha(hex, alphaPercent / 100.f) : Malformed();
}

Color ToColor(int HexVal) {
  HOTFIX(HexVal);
  return ToColorWithAlpha(HexVal, uint8_t(255));
}

Color ToColorWithAlpha(int HexVal, uint8_t alpha) {
  HOTFIX(HexVal, alpha);
  // The casts keep the low eight bits of each shift: 0xFF8000 gives 255, 128, 0.
  return ByteColor(uint8_t(HexVal >> 16), uint8_t(HexVal >> 8), uint8_t(HexVal), alpha);
}

Color ToColorWithAlphaPercent(int HexVal, int alphaPercent) {
  HOTFIX(HexVal, alphaPercent);
  // A percentage out of range is clamped here, not reported as it is for text codes; 50 gives 127.
  return ToColorWithAlpha(HexVal, uint8_t(std::clamp(alphaPercent, 0, 100) / 100.f * 255));
}

}  // namespace ColorUtil
}  // namespace KorvGame
