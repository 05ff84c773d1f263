#pragma once

#include "model/player/EquipNotifyPub.h"
#include "ui/LoopTool.h"

namespace KorvGame {

// The icon of one part.
class ForgeItem : public LoopItem {
 public:
  EquipPartID equipType = EquipPartID::None;
  Delegate<void(EquipPartID)> OnClickItem;

  void OnInit() override;
  const UITransform& ForgeIconTran();
  void SetForgeInfo(const std::string& icon);
  void OnClickSelect();
  Vec2 GetUISize();
};

// The band of the six parts, above the forge's list.
class ForgeScrollWindow : public UIBase {
 public:
  int moveGrid = 0;  // icons by which it moves at its start; below 0 backwards

  void OnInit() override;
  void Started() override;
  ForgeItem* GetForgeItem(const std::string& upperName);  // made when it is missing
  void RePosition();
  void ClickGoBack();
  void ClickGoForward();

 private:
  void OnClickItemHappen(EquipPartID part);
  void MoveRelative(int steps);
  Vec2 uiSize;  // of one icon
};

}  // namespace KorvGame
