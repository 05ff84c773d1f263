/*
 * Words a bonus, fills the bar of VIP points and picks VIP boosts out of buff changes; of the
 * three, only KeepIfVip changes shared state, by storing the buff in VIPDataMgr.
 */
#include "shop/vip/VipLooks.h"

#include "config/AttrID.h"
#include "config/BuffType.h"
#include "config/CityTables.h"
#include "model/player/GlobalBuffMgr.h"
#include "model/shop/VIPDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

std::string VipLooks::BonusText(const AttributePB& attribute, int value) {
  HOTFIX(attribute, value);
  if (attribute.id() == AttrID::BuildFreeTime) return Format("+ {0}{1}", value, UIUtil::XLAT("Second"));
  // Percentages are held in hundredths: 250 / 100.f shows as 2.5%.
  return attribute.ispercent() ? Format("+ {0}%", value / 100.f) : Format("+ {0}", value);
}

void VipLooks::ShowPoints(const UITransform& bar, int points, const VipPB& next) {
  HOTFIX(bar, points, next);
  // A level that needs no points gets a full bar instead of a division by zero.
  bar.SetProgressBarValue(next.upgradeexp() > 0 ? float(points) / next.upgradeexp() : 1);
  bar["VipSliderLabel"].SetText(LocalizationMgr::ConcatLanguageText("{0}/{1}", points, next.upgradeexp()));
}

std::shared_ptr<GlobalBuff> VipLooks::KeepIfVip(int buffId) {
  HOTFIX(buffId);
  const auto buff = GlobalBuffMgr::Instance()->GetGlobalBuff(buffId);
  if (!buff || !buff->cfgTable || buff->cfgTable->type() != int(BuffType::Vip)) return nullptr;
  VIPDataMgr::Instance()->SetVipBuff(buff);
  return buff;
}

}  // namespace KorvGame
