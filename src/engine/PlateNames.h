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
