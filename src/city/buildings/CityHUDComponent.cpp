/*
 * Hangs a sign over a building that shows its level and whether its next upgrade could start now.
 * Init only asks for the sign; once it has loaded, Placed picks out the parts and draws them, and
 * later calls of Refresh draw them again from the current record. The upgrade mark depends on
 * state, required buildings, items and idle people, checked in that order until one fails.
 */
#include "city/CitySceneRes.h"
#include "city/buildings/CityDisplays.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "model/city/CityMgr.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "util/EnumName.h"

namespace KorvGame {

constexpr int kLevels = 30;  // have a picture; they stand first in the city's sheet

void CityHUDComponent::Init() {
  HOTFIX(this);
  _isDisable = !Vo() || !_entity->Model || Vo()->BuildData->isfixed() > 1;
  if (!_isDisable) Hang(_hudObj, "Prefabs/Scene/City/HUD/HUD", "HudPos", 0.5f);
}

void CityHUDComponent::Placed() {
  HOTFIX(this);
  _level = Part<ScenePicture>("Level", "HUD->Level Component", "HUD->Level SpriteRenderer");
  _upgradeObj = Part("Upgrade", "HUD->Upgrade Component");
  Refresh();
}

void CityHUDComponent::Refresh() {
  HOTFIX(this);
  if (!Vo() || _isDisable) return;
  RefreshLevel();
  RefreshUpgrade();
}

void CityHUDComponent::RefreshLevel() {
  HOTFIX(this);
  if (!_level) return;
  const int level = Vo()->Level;
  // Places count from zero: level 1 takes place 0 and level 30 takes 29. Without the limit, level
  // 31 would ask for place 30, which the progress display uses for a kind of work.
  const bool isKnown = level <= kLevels && CitySceneRes::Instance()->ShowSign(*_level, level - 1);
  _level->Object()->SetActive(isKnown);
}

void CityHUDComponent::RefreshUpgrade() {
  HOTFIX(this);
  if (_upgradeObj) _upgradeObj->SetActive(CheckActive());
}

// Not for the step onto the last level.
bool CityHUDComponent::CheckActive() {
  HOTFIX(this);
  const CityEntityVOPtr vo = Vo();
  const auto& next = vo->NextLvData;
  if (vo->Level <= 0 || !next || !next->nextid()) return false;
  using enum CityState;
  constexpr CityState kReady[] = {Normal, Product, Harvest, ConstructImmediate, UpgradeImmediate};
  if (std::ranges::find(kReady, vo->State) == std::end(kReady)) return false;

  for (int id : next->needbuild()) {
    const auto need = TableDataMgr::GetTable<BuildLvTable>()->GetData(id);
    if (!need) {
      Debuger::LogError("BuildLvTable Not Find ID={0} Data", id);
      return false;
    }
    // One building of the kind is enough, so only the one with the highest level is compared.
    const CityEntity* best = CityMgr::GetEntitySingle(BuildType(need->buildtype()), /*isMaxLv=*/true);
    if (!best || best->EntityVO()->Level < need->lv()) return false;
  }
  return OwnsItems() && UserDataMgr::Instance()->IdlePeople() >= next->workder();
}

bool CityHUDComponent::OwnsItems() const {
  HOTFIX(this);
  const CityEntityVOPtr vo = Vo();
  if (!vo->NextLvData->has_conitem()) return false;
  const bool isReduce = UserDataMgr::Instance()->IsBuildReduce() && vo->Type != BuildType::GoldMine;
  for (const auto& item : vo->NextLvData->conitem().items()) {
    // Rounded up, so a reduced price never falls below the exact share: 5 at a factor of 0.5 gives
    // 2.5 and asks for 3.
    const int need = isReduce ? int(std::ceil(float(item.count()) * Helper::GetBuildResReduce())) : item.count();
    const auto owned = ServerDataMgr::Instance()->GetItemInfo(item.itemid());
    if (owned && owned->count() >= need) continue;
    Debuger::Log("name={0} level={1} needCount={2}", EnumName(vo->Type), vo->Level, need);
    return false;
  }
  return true;
}

}  // namespace KorvGame
