/*
 * Carries a building's boost from the server's record to its effects on the scene and away again.
 * EntityBuffMgr builds the Buff, and AddToViewBuff puts the same object into the building's own
 * container, which draws through EffectMgr. When its time is up, TickBuff leads to EndBuff, which
 * queues it, and the next OnUpdate drops it from both lists.
 */
#include "model/player/BuffMgr.h"

#include <algorithm>

#include "assets/EffectMgr.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "model/city/CityEntity.h"
#include "protocol/Bag.pb.h"
#include "start/FromAbove.h"
#include "util/BaseUtil.h"
#include "util/Debuger.h"

namespace KorvGame {

KORV_FILLS(EntityBuffMgr, OnUpdate)

namespace {
std::string BuffEffectPath(const std::string& name) {
  return "Prefabs/Effect/Scene/City/" + name;
}
}  // namespace

void Buff::Destroy() {
  HOTFIX(this);
  UnLoadEffects();
}

void Buff::LoadEffects() {
  HOTFIX(this);
  // The owner is empty until AddToViewBuff sets it and again once the building's container is
  // gone; then there is nothing to draw on.
  if (const auto shown = owner.lock())
    for (const std::string& name : buffEffectLst) shown->AddBuffEffects(name);
}

void Buff::UnLoadEffects() {
  HOTFIX(this);
  if (const auto shown = owner.lock())
    for (const std::string& name : buffEffectLst) shown->RemoveBuffEffect(name);
}

void Buff::EndBuff() {
  HOTFIX(this);
  // This runs inside OnUpdate's loop over buffLst, so the boost is queued instead of erased, which
  // would break the iteration.
  EntityBuffMgr::Instance()->RemoveBuff(shared_from_this());
}

// ---- a container ----

void BuffMgr::Init(CityEntity* entity) {
  HOTFIX(this, entity);
  owner = entity;
}

void BuffMgr::AddBuff(const Ptr& buff) {
  HOTFIX(this, buff);
  buffLst.push_back(buff);
}

void BuffMgr::RemoveBuff(const Ptr& buff) {
  HOTFIX(this, buff);
  removeLst.push_back(buff);
}

BuffMgr::Ptr BuffMgr::GetBuff(int id) const {
  HOTFIX(this, id);
  const auto found = std::ranges::find(buffLst, id, &Buff::id);
  return found == buffLst.end() ? nullptr : *found;
}

void BuffMgr::LoadAllEffects() {
  HOTFIX(this);
  for (const Ptr& buff : buffLst) buff->LoadEffects();
}

void BuffMgr::DestoryAllEffect() {
  HOTFIX(this);
  removeLst.clear();
  // The list is emptied before the loop. In a building's own container, shown is this very object,
  // and the erase below would otherwise change the vector being walked.
  for (const Ptr& buff : std::exchange(buffLst, {})) {
    buff->Destroy();
    if (const auto shown = buff->owner.lock()) std::erase(shown->buffLst, buff);
  }
}

SceneObject* BuffMgr::OwnerNode() const {
  HOTFIX(this);
  return owner && owner->EntityVO() ? owner->EntityVO()->EntityTrans.Get() : nullptr;
}

void BuffMgr::AddBuffEffects(const std::string& buffName) {
  HOTFIX(this, buffName);
  SceneObject* node = OwnerNode();
  if (!node) return;
  EffectMgr::Instance()->AddEffect(BuffEffectPath(buffName), node, {}, [](SceneObject* effect) {
    if (effect) effect->SetLocalPosition({effect->LocalPosition().x, effect->LocalPosition().y, 0.5f});
  });
}

void BuffMgr::RemoveBuffEffect(const std::string& buffEffectName) {
  HOTFIX(this, buffEffectName);
  if (SceneObject* node = OwnerNode()) EffectMgr::Instance()->RemoveEffect(BuffEffectPath(buffEffectName), node);
}

void BuffMgr::Drop(const Ptr& buff) {
  HOTFIX(this, buff);
  buff->Destroy();
  std::erase(buffLst, buff);
  const auto shown = buff->owner.lock();
  if (!shown) return;
  std::erase(shown->buffLst, buff);
  shown->LoadAllEffects();  // another boost may have shared its effect
}

void BuffMgr::OnUpdate(float dt) {
  HOTFIX(this, dt);
  // The queue is worked off before the ticks, so an ended boost stays in the list until the next
  // update. If UpdateBuff resets its time in between, canUpdate is true again and it is kept.
  for (; !removeLst.empty(); removeLst.pop_back())
    if (const Ptr buff = removeLst.back(); buff && !buff->canUpdate) Drop(buff);  // else it was renewed meanwhile
  for (const Ptr& buff : buffLst) buff->TickBuff(dt);
}

// ---- all buildings ----

void EntityBuffMgr::AddBuff(const PB::Proto::BuffItem& item) {
  HOTFIX(this, item);
  // A known id is refused here; renewals go through UpdateBuff, which keeps the existing object
  // and thus its owner.
  if (GetBuff(item.id())) return Debuger::LogError("EntityBuffMgr AddBuff() has buff {0} already", item.id());
  const auto row = TableDataMgr::GetTable<BuffTable>()->GetData(item.cfg_id());
  if (!row) return;
  if (row->buffeffect().empty())
    return Debuger::LogError("EntityBuffMgr AddBuff() buff {0} has no effect", item.cfg_id());
  const auto buff = std::make_shared<Buff>();
  buff->id = item.id();
  buff->entityID = item.object_id();
  buff->configID = item.cfg_id();
  buff->type = BuffObjectType::Entity;
  buff->ResetTime(item.time());
  // "A|NoEffect" leaves just A. A lone "NoEffect" passes the check for an empty cell above and
  // gives a boost that is timed but draws nothing.
  for (const std::string& name : BaseUtil::ToArray(row->buffeffect(), "|"))
    if (name != "NoEffect") buff->buffEffectLst.push_back(name);
  // A boost with less than one second left is not taken in. The base class must be named, as the
  // AddBuff of this class hides it.
  if (buff->remainTime >= 1) BuffMgr::AddBuff(buff);
}

void EntityBuffMgr::UpdateBuff(const PB::Proto::BuffItem& item) {
  HOTFIX(this, item);
  if (const Ptr known = GetBuff(item.id()))
    known->ResetTime(item.time());
  else
    AddBuff(item);
}

void EntityBuffMgr::AddToViewBuff(CityEntity* entity, int entityId) {
  HOTFIX(this, entity, entityId);
  if (!entity) return Debuger::LogError("EntityBuffMgr AddToViewBuff() no building {0}", entityId);
  const auto shown = entity->CityBuff.lock();
  if (!shown) return Debuger::LogError("EntityBuffMgr AddToViewBuff() building {0} shows no buffs", entityId);
  for (const Ptr& buff : buffLst) {
    if (buff->entityID != entityId || shown->GetBuff(buff->id)) continue;
    // The owner must be set before the effects are loaded, because LoadEffects draws through it.
    buff->owner = shown;
    shown->AddBuff(buff);
    shown->LoadAllEffects();
  }
}

// A building may have several boosts; this gives the first in the list, or null without one.
BuffMgr::Ptr EntityBuffMgr::GetBuffByEntityServerID(int serverID) const {
  HOTFIX(this, serverID);
  const auto found = std::ranges::find(buffLst, serverID, &Buff::entityID);
  return found == buffLst.end() ? nullptr : *found;
}

int EntityBuffMgr::EntityBuffNumByID(int serverID) const {
  HOTFIX(this, serverID);
  return int(std::ranges::count(buffLst, serverID, &Buff::entityID));
}

bool EntityBuffMgr::IsEntityExistBuffByID(int serverID) const {
  HOTFIX(this, serverID);
  return EntityBuffNumByID(serverID) > 0;
}

}  // namespace KorvGame
