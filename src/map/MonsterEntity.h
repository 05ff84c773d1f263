#pragma once
// Wild beasts and camps on the map. Those with a solid model turn to whoever attacks them, fight, and fall.

#include "map/BaseMapEntity.h"

namespace KorvGame::Map {

class March;
class MonsterFSMComponent;

enum class MonsterState { IdleState = 0, FreeState = 1, AttackState = 2, DeadState = 3 };

class MonsterEntity : public MapEntityOf<MonsterEntityVO> {
 public:
  bool IsDead = false;  // the server has removed it; it is still to be seen falling

  void OnAttack(const March* march);
  void OnDie();
  void Destroy(bool isDestroyData) override;

 protected:
  std::string GetResPath() override;
  void InitEntity() override;

 private:
  void EndAttack();

  Ref<MonsterFSMComponent> fsm;
  Ref<SceneObject> child;  // the part that turns
  Vec3 originRotation;
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::MonsterEntity;
}
