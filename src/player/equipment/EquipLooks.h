#pragma once

#include "model/player/EquipDataMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIBase.h"

namespace KorvGame {

namespace PB::Table {
class EquipGroupAddAttr;
}

// One bonus of a set; green once enough of its pieces are worn.
class EquipGroupItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void InitView(const PB::Table::EquipGroupAddAttr& data, const std::string& key, int count);
};

// What the windows of equipment show alike.
class EquipLooks {
 public:
  // On the nodes EquipIcon, EquipIcon/QualityBg, EquipName and EquipLvl below it.
  static void ShowHead(const UITransform& node, const UpperInfo& info);
  // False, and nothing shown, for a set without a row.
  static bool ShowSet(int groupId, const UITransform& name, const UITransform& line, const UITransform& grid,
                      PoolRows<EquipGroupItem>& lines);
};

}  // namespace KorvGame
