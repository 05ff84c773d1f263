#pragma once
// What the words in a picture's name say about its looks.

#include <string>
#include <string_view>
#include <vector>

namespace KorvGame::Engine {

enum class PlateKind {
  Page,
  Strip,
  Header,
  Frame,
  Row,
  Tab,
  Button,
  Slot,
  Choice,
  Well,
  Bar,
  Knob,
  Line,
  Dot,
  Mask,
  Switch,
  Bare,
  Icon,
  Head
};
enum class PlateHue { Blue, Green, Red, Gold, Grey, Purple, Teal, Rose };

// What an item is worth, from the commonest to the rarest: the colour of its frame and of its name.
inline constexpr uint32_t kQualityColors[] = {0x717171, 0xffffff, 0x30d78b, 0x4f8dc1, 0x954fc1, 0xfba846, 0xe7582b};

struct PlateName {
  explicit PlateName(const std::string& text);
  PlateKind kind = PlateKind::Icon;
  PlateHue hue;  // named, or fitting the symbol, or drawn from the name by lot
  bool hueNamed = false;
  std::string symbol;                 // or the first letters
  bool symbolKnown = false;           // it is a symbol
  uint32_t symbolColor = 0xffffffff;  // where it stands without a plate
  int number = 0;                     // at the name's end
  bool on = false;                    // ends with "On"
};

}  // namespace KorvGame::Engine
