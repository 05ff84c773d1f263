#pragma once

#include "protocol/CityRecords.pb.h"
#include "ui/UIBase.h"

namespace KorvGame {

// A stack of soldiers on one card.
class TowerSoldierInfoItem : public UIBase {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Panel/Tower/TowerSoldierInfoItem";
  void Set(const PB::Proto::SoldierInfo& info, bool exact);
};

}  // namespace KorvGame
