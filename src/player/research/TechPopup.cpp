/*
 * Fills what the two technology popups have in common, from the title down to the bonus at the
 * current and the next level. ShowTech takes the path of the next-bonus label as an argument
 * because the two popups keep that label under different nodes.
 */
#include "player/research/TechPopup.h"

#include "model/player/Tech.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

void TechPopup::OnInitEvent() {
  HOTFIX(this);
  Trans()["popBg/curLvLab"].SetText(UIUtil::XLAT("Current_level"));
}

void TechPopup::ShowTech(const Tech& tech, std::string_view nextBonus) {
  HOTFIX(this, tech, nextBonus);
  const auto now = tech.Attr();
  const auto next = tech.state == TechState::Full ? nullptr : tech.GetNextLvCfgData();
  Trans()["popBg/titleBg/titleLab"].SetText(tech.Name());
  Trans()["popBg/techIcon"].SetSpriteName(tech.Icon());
  Trans()["popBg/lvLab"].SetText(tech.GetLvString());
  Trans()["popBg/descLabel"].SetText(tech.Desc());
  Trans()["popBg/powerLabel"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("Tech_power_Add"), std::to_string(tech.Power())));
  Trans()["popBg/CurrentLevel"].SetText("Lv:" + std::to_string(tech.CurLevel));
  // Written for a complete technology too, so level 30 gives "Lv:31" here; the detail popup hides
  // this label then.
  Trans()["popBg/NextLevel"].SetText("Lv:" + std::to_string(tech.CurLevel + 1));
  Trans()["popBg/curLvValueLab"].SetText(UIUtil::GetAttrString(now.name(), now.value()));
  if (next) Trans()[nextBonus].SetText(UIUtil::GetAttrString(next->attr().name(), next->attr().value()));
}

}  // namespace KorvGame
