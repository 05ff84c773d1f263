/*
 * Fills one cell with a soldier's name, icon, level and number; when the number may not be shown,
 * a red "?" replaces it and the other labels stay readable.
 */
#include "widgets/PVESpySoldierItem.h"

#include "ui/UIUtil.h"

namespace KorvGame {

KORV_COMPONENT(PVESpySoldierItem)

void PVESpySoldierItem::InitItem(const SoldierPB& soldier, const std::string& monsterNum, bool isShow) {
  HOTFIX(this, soldier, monsterNum, isShow);
  Trans()["NameLabel"].SetText(UIUtil::XLAT(soldier.name()));
  Trans()["Icon"].SetSpriteName(soldier.icon());
  Trans()["LevelLabel"].SetText(std::to_string(soldier.lv()));
  Trans()["NumLabel"].SetText(isShow ? monsterNum : "?");
  Trans()["NumLabel"].SetColor(isShow ? Color() : Color{1, 0, 0, 1});
}

}  // namespace KorvGame
