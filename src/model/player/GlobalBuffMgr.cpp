/*
 * Keeps the player's own boosts in one list and passes those of buildings on to EntityBuffMgr.
 * Pushes from the server enter through AddBuffPush and UpdateBuffPush, which sort the items by
 * object type and find known boosts by id. OnUpdate then ticks the list, and a boost that ends
 * removes itself through EndBuff and LocalRemoveBuff, so the list can shrink in the middle of a
 * tick. The getters search the same list and give shared pointers, which may outlive a boost's
 * place in it.
 */
#include "model/player/GlobalBuffMgr.h"

#include <algorithm>

#include "config/CityTables.h"
#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "model/city/CityMgr.h"
#include "model/player/BuffMgr.h"
#include "protocol/Bag.pb.h"
#include "scenes/FromAbove.h"
#include "scenes/SceneMgr.h"
#include "start/FromAbove.h"
#include "util/Debuger.h"

namespace KorvGame {

KORV_FILLS(GlobalBuffMgr, Clear)
KORV_FILLS(GlobalBuffMgr, OnUpdate)

namespace {

// Searches in list order and gives null if nothing fits. The result shares ownership, so it stays
// valid even if the boost is then removed.
template <class Fits>
GlobalBuffMgr::Ptr FirstBuff(const std::vector<GlobalBuffMgr::Ptr>& buffs, Fits fits) {
  for (const auto& buff : buffs)
    if (fits(*buff)) return buff;
  return nullptr;
}

void AddBuildingBuff(const PB::Proto::BuffItem& item, bool mayBeKnown) {
  auto* buffs = EntityBuffMgr::Instance();
  // Asked before the update, after which the boost could no longer be told from one known earlier.
  const bool renewed = mayBeKnown && buffs->GetBuff(item.id());
  mayBeKnown ? buffs->UpdateBuff(item) : buffs->AddBuff(item);
  // A renewed boost needs no second view, and outside the city scene there is no building to
  // attach one to. The data above is stored in both cases.
  if (renewed || SceneMgr::Instance()->CurrSceneType() != SceneType::City) return;
  buffs->AddToViewBuff(CityMgr::GetEntityBySID(item.object_id()), item.object_id());
  GlobalEventMgr::Instance()->Broadcast(NotifyPublic::UPDATE_CITY_INFO_ITEM, item.object_id());
}

}  // namespace

GlobalBuff::GlobalBuff(int buffId) {
  id = buffId;
  type = BuffObjectType::Global;
  HOTFIX_CONSTRUCTED(this, buffId);
}

void GlobalBuff::SetConfigId(int cfgId) {
  HOTFIX(this, cfgId);
  configID = cfgId;
  // The row may be null for an unknown id. Such a boost can still be found by its own id, but the
  // getters by type and by configuration pass over it.
  cfgTable = TableDataMgr::GetTable<BuffTable>()->GetData(cfgId);
}

void GlobalBuff::EndBuff() {
  HOTFIX(this);
  GlobalBuffMgr::Instance()->LocalRemoveBuff(this);
}

void GlobalBuffMgr::AddBuffPush(const Received<PB::Proto::BuffItem>& buffs) {
  HOTFIX(this, buffs);
  for (const PB::Proto::BuffItem& item : buffs) {
    // A building's item is handled here and then leaves at the next test, as does any other type
    // that is not Global.
    if (item.object_type() == int(BuffObjectType::Entity)) AddBuildingBuff(item, /*mayBeKnown=*/false);
    if (item.object_type() != int(BuffObjectType::Global)) continue;
    const auto buff = std::make_shared<GlobalBuff>(item.id());
    buff->SetConfigId(item.cfg_id());
    buff->ResetTime(item.time());
    if (const Ptr known = GetGlobalBuff(item.id())) {
      // The new object takes the old one's place, which keeps ids unique and the order that the
      // first-match getters depend on.
      std::ranges::replace(_globalBuffList, known, buff);
    } else {
      _globalBuffList.push_back(buff);
      AppFacade::Instance()->SendNotification(NotifyPublic::GLOBAL_BUFF_CHANGE, item.id());
    }
  }
}

void GlobalBuffMgr::UpdateBuffPush(const Received<PB::Proto::BuffItem>& buffs) {
  HOTFIX(this, buffs);
  for (const PB::Proto::BuffItem& item : buffs) {
    if (item.object_type() == int(BuffObjectType::Entity)) AddBuildingBuff(item, /*mayBeKnown=*/true);
    if (item.object_type() != int(BuffObjectType::Global)) continue;
    Ptr buff = GetGlobalBuff(item.id());
    // Unlike AddBuffPush, this changes a known boost in place, so pointers held elsewhere see the
    // new time as well.
    if (!buff) buff = _globalBuffList.emplace_back(std::make_shared<GlobalBuff>(item.id()));
    buff->SetConfigId(item.cfg_id());
    buff->ResetTime(item.time());
    AppFacade::Instance()->SendNotification(NotifyPublic::GLOBAL_BUFF_CHANGE, item.id());
  }
}

void GlobalBuffMgr::LocalRemoveBuff(const GlobalBuff* gb) {
  HOTFIX(this, gb);
  if (!gb) return;
  // Copied first, since erasing may destroy the object that gb points to.
  const int id = gb->id;
  // Compares addresses, not ids, so an object already replaced by AddBuffPush cannot take its
  // successor with the same id out of the list.
  if (!std::erase_if(_globalBuffList, [gb](const Ptr& buff) { return buff.get() == gb; }))
    return Debuger::LogError("GlobalBuffMgr LocalRemoveBuff() has no buff {0}", id);
  AppFacade::Instance()->SendNotification(NotifyPublic::GLOBAL_BUFF_CHANGE, id);
}

GlobalBuffMgr::Ptr GlobalBuffMgr::GetGlobalBuff(int id) const {
  HOTFIX(this, id);
  return FirstBuff(_globalBuffList, [id](const GlobalBuff& buff) { return buff.id == id; });
}

GlobalBuffMgr::Ptr GlobalBuffMgr::GetGlobalBuffByType(BuffType type) const {
  HOTFIX(this, type);
  return GetCurBuffByType(int(type));
}

GlobalBuffMgr::Ptr GlobalBuffMgr::GetCurBuffByType(int type) const {
  HOTFIX(this, type);
  return FirstBuff(_globalBuffList,
                   [type](const GlobalBuff& buff) { return buff.cfgTable && buff.cfgTable->type() == type; });
}

GlobalBuffMgr::Ptr GlobalBuffMgr::GetGlobalBuffByCfgId(int cfgId) const {
  HOTFIX(this, cfgId);
  return FirstBuff(_globalBuffList,
                   [cfgId](const GlobalBuff& buff) { return buff.cfgTable && buff.cfgTable->id() == cfgId; });
}

std::vector<int> GlobalBuffMgr::GetBuffPropIds(BuffType type) const {
  HOTFIX(this, type);
  std::vector<int> ids;
  // The number of the boost type is the key in CityGainTable, whose row names the item subtypes to
  // collect. Without a row the list stays empty.
  if (const auto gain = TableDataMgr::GetTable<CityGainTable>()->GetData(int(type)))
    for (const auto& item : TableDataMgr::GetTable<ItemTable>()->GetDataBySub(gain->itemsubtypes()))
      ids.push_back(item->id());
  return ids;
}

// Backwards, since one that ends leaves the list.
void GlobalBuffMgr::OnUpdate(float dt) {
  HOTFIX(this, dt);
  // With three boosts it visits 2, 1, 0, so removing the current one does not shift those still to
  // come. The index is tested again because a tick may shorten the list by more than one. The
  // copied pointer keeps the boost alive while its own EndBuff drops it from the list.
  for (size_t i = _globalBuffList.size(); i-- > 0;)
    if (i < _globalBuffList.size()) Ptr(_globalBuffList[i])->TickBuff(dt);
}

void GlobalBuffMgr::Clear() {
  HOTFIX(this);
  _globalBuffList.clear();
  EntityBuffMgr::Instance()->DestoryAllEffect();
  // Sent after both stores are emptied. The -1 stands in place of an id, since no single boost is
  // meant.
  AppFacade::Instance()->SendNotification(NotifyPublic::GLOBAL_BUFF_CHANGE, -1);
}

}  // namespace KorvGame
