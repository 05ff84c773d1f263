#pragma once
// How fast troops gather from the map's resource fields: what anybody does, what the player and his lion add.

#include <string>

#include "core/PlayerStore.h"

namespace KorvGame {

enum class MapResFieldType { Food = 1, Wood = 2, Stone = 3, Iron = 4, Gold = 5 };

class ResFieldDataMgr : public PlayerStore<ResFieldDataMgr> {
 public:
  int FoodGatherSpeed();
  int WoodGatherSpeed();
  int StoneGatherSpeed();
  int IronGatherSpeed();
  int SilverGatherSpeed();  // of no field
  int GoldGatherSpeed();
  int GetResFieldGatherSpeed(MapResFieldType type);  // -1 for others

  int GetResFieldTotalGatherSpeed(MapResFieldType type) const;
  int GetResFieldTotalGatherSpeed(int id) const;
  int ResourceGatherPlayerBouns() const;

  int ResourceGatherLionBouns() const;
  int GetResFieldLionBonusGatherSpeed(MapResFieldType type) const;
  int GetResFieldLionBonusGatherSpeed(const std::string& attrName) const;

  // What an attribute is without any bonus. The second name is the one that scripts know.
  int GetGatherAttr(int id) const;
  int GetGatherAttr2(int id) const;

 private:
  static constexpr int defautSpeed = -1;  // not read yet
  int Cached(int& speed, int id);
  int foodGatherSpeed = defautSpeed, woodGatherSpeed = defautSpeed, stoneGatherSpeed = defautSpeed,
      ironGatherSpeed = defautSpeed, silverGatherSpeed = defautSpeed, goldGatherSpeed = defautSpeed;
};

}  // namespace KorvGame
