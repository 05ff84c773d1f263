#pragma once
// Boosts of single buildings. EntityBuffMgr holds and times them all; each building has a BuffMgr of its own, never
// ticked, which only shows their effects.

#include <memory>
#include <string>
#include <vector>

#include "model/player/BuffBase.h"
#include "util/Singleton.h"

namespace KorvGame {

class BuffMgr;
class CityEntity;
namespace PB::Proto {
class BuffItem;
}  // namespace PB::Proto

// A boost of one building.
class Buff : public BuffBase, public std::enable_shared_from_this<Buff> {
 public:
  std::vector<std::string> buffEffectLst;
  std::weak_ptr<BuffMgr> owner;  // the building's; it goes with the city's scene

  void Create() { HOTFIX(this); }
  void Destroy();
  void LoadEffects();
  void UnLoadEffects();
  void EndBuff() override;
};

class BuffMgr {
 public:
  using Ptr = std::shared_ptr<Buff>;
  virtual ~BuffMgr() = default;

  void Init(CityEntity* entity);
  void AddBuff(const Ptr& buff);
  void RemoveBuff(const Ptr& buff);  // with the next OnUpdate
  Ptr GetBuff(int id) const;
  void LoadAllEffects();
  void DestoryAllEffect();  // and forgets the boosts
  void AddBuffEffects(const std::string& buffName);
  void RemoveBuffEffect(const std::string& buffEffectName);
  void OnUpdate(float dt);

 protected:
  std::vector<Ptr> buffLst;

 private:
  void Drop(const Ptr& buff);
  SceneObject* OwnerNode() const;

  Ref<CityEntity> owner;
  std::vector<Ptr> removeLst;
};

class EntityBuffMgr : public BuffMgr, public Singleton<EntityBuffMgr> {
 public:
  void AddBuff(const PB::Proto::BuffItem& item);
  void UpdateBuff(const PB::Proto::BuffItem& item);
  void AddToViewBuff(CityEntity* entity, int entityId);
  Ptr GetBuffByEntityServerID(int serverID) const;
  int EntityBuffNumByID(int serverID) const;
  bool IsEntityExistBuffByID(int serverID) const;
};

}  // namespace KorvGame
