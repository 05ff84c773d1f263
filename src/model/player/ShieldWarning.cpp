/*
 * Looks up the war shield among the global buffs and picks its text: one for the newcomer's
 * shield, another with 30 filled in for the rest.
 */
#include "model/player/ShieldWarning.h"

#include "config/BuffType.h"
#include "model/player/GlobalBuffMgr.h"
#include "util/StrUtil.h"

namespace KorvGame {

std::optional<std::string> ShieldWarning() {
  HOTFIX();
  const auto shield = GlobalBuffMgr::Instance()->GetGlobalBuffByType(BuffType::WarShield);
  if (!shield) return std::nullopt;
  return shield->configID == kNewcomerShield ? UIUtil::XLAT("BreakShield_Novice")
                                             : StrUtil::FormatSafe(UIUtil::XLAT("BreakShield"), 30);
}

}  // namespace KorvGame
