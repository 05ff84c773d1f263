#pragma once
// A lord at full height, among the six slots of what he wears. The player's own window and another lord's share it.

#include <map>
#include <string>
#include <vector>

#include "model/military/TroopsInfo.h"
#include "model/player/EquipDataMgr.h"
#include "model/player/EquipNotifyPub.h"
#include "ui/UITransform.h"

namespace KorvGame {

class LordFigure {
 public:
  using Equips = EquipDataMgr::Equips;
  struct Slot {
    EquipPartID part;
    const char *node, *emptyIcon;
  };
  static constexpr Slot id_ui_mapping[] = {
      {EquipPartID::TouKui, "TouKui", "ZB_TK0"}, {EquipPartID::WuQi, "WuQi", "ZB_WQ0"},
      {EquipPartID::KaiJia, "KaiJia", "ZB_KJ0"}, {EquipPartID::ShouTao, "ShouTao", "ZB_ST0"},
      {EquipPartID::XieZi, "XieZi", "ZB_XZ0"},   {EquipPartID::XiangLian, "XiangLian", "ZB_XL0"}};

  static bool IsTablet();
  static void ShowPicture(const UITransform& view, int iconID);  // keeps the old one when there is none

  void Init(const UITransform& container, bool isOtherLord);
  void UpdateHeroTexture(int iconID);
  void UpdateActiveEquipList(const Equips& worn);
  void OnSlotClick(Delegate<void(int)> tapped);  // with the slot's type of equipment

 private:
  void UpdateEffect(const std::map<int, std::vector<const Slot*>>& group_dic);

  UITransform container_;
  bool isOtherLord_ = false;
  std::vector<std::pair<const Slot*, std::string>> equip_effect;
};

}  // namespace KorvGame
