/*
 * Shows an icon with a shortened number; UpdateNum can run alone later to change the amount and
 * keep the icon.
 */
#include "widgets/ResAssistItem.h"

#include "util/DataUtil.h"

namespace KorvGame {

KORV_COMPONENT(ResAssistItem)

void ResAssistItem::InitInfo(const std::string& icon, int num) {
  HOTFIX(this, icon, num);
  Trans()["Icon"].SetSpriteName(icon);
  UpdateNum(num);
}

void ResAssistItem::UpdateNum(int num) {
  HOTFIX(this, num);
  Trans()["Num"].SetText(DataUtil::NumberFormatShort(num));
}

}  // namespace KorvGame
