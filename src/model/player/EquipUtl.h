#pragma once

#include <memory>
#include <sstream>
#include <string>
#include <vector>

#include "engine/Widget.h"

namespace KorvGame {

class ItemBase;

// Colours, frames and icons of equipment. A part is given as the number of its EquipPartID.
class EquipUtl {
 public:
  static constexpr int ColNum = 5;  // of the storehouse
  static constexpr Color red{210 / 255.f, 85 / 255.f, 85 / 255.f, 1}, grayClr{181 / 255.f, 181 / 255.f, 181 / 255.f, 1},
      goldClr{245 / 255.f, 240 / 255.f, 183 / 255.f, 1}, greenClr{48 / 255.f, 215 / 255.f, 139 / 255.f, 1};

  static Color GetQualityColor(int quality);
  static std::string GetQualityColorString(int quality);  // a format
  static std::string GetQualitySpriteName(int quality);
  static std::string GetLevelString(int level);
  static std::string GetEquipIcon(int part, int level);                                // level 0: the empty slot
  static std::string FormatIconName(int part, int level);                              // one icon serves five levels
  static std::string GetForgeItemIconByType(int part, int level, const Sprite* icon);  // or the next lower that exists

  static std::vector<std::pair<std::string, std::string>> PairsOf(const std::string& cell);  // "a,1|b,2"
  static std::vector<std::shared_ptr<ItemBase>> RowOf(const std::vector<std::shared_ptr<ItemBase>>& all, int row,
                                                      int columns);
};

}  // namespace KorvGame
