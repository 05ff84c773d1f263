#pragma once
// One kind of an enemy's soldiers: in a camp on the map, or in a stage of the campaign.

#include "config/SoldierTables.h"
#include "ui/UIBase.h"

namespace KorvGame {

class PVESpySoldierItem : public UIBase {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Panel/PVEStage/SpySoldierItem";

  void InitItem(const SoldierPB& soldier, const std::string& monsterNum, bool isShow);  // else their number is a secret
};

}  // namespace KorvGame
