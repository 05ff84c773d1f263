#pragma once
// Who gathers on a field: nobody, the player, an ally or somebody else. Its mark and its menu go by that.

#include "fsm/StateMachine.h"
#include "map/MapBuildingEntity.h"

namespace KorvGame::Map {

enum class ResFieldState { IdleState = 0, SelfCollecting = 1, EnemyCollecting = 2, FriendCollecting = 3 };

class MapResFieldFSMComponent : public FSM::StateMachine<ResFieldState, MapResFieldFSMComponent>,
                                public IEntityComponent {
 public:
  explicit MapResFieldFSMComponent(MapBuildingEntity* owner);

  Ref<MapBuildingEntity> Owner;

  // The states of gathering take the holder, a BitPlayerPtr.
  void ChangeState(ResFieldState state, const FSM::StateArgs& args = FSM::kNoArgs) override;
  void CheckState();

  void Init() override;
  void Refresh() override;
  void Update() override;
  void Destroy(bool isDestroyData) override;

 private:
  void OnUnionChanged(int unionId);

  Ref<MapBuildingHUDComponent> HUD;
  bool _isInitEvent = false;
};

}  // namespace KorvGame::Map
