#pragma once
// Turns the state that the server reports of an alliance building into what is seen. Only the end of a building's
// active time comes by the clock.

#include "fsm/StateMachine.h"
#include "map/objects/UnionBuildingLooks.h"

namespace KorvGame::Map {

class MapUnionBuildingFSMComponent : public FSM::StateMachine<MapUnionBuildingState, MapUnionBuildingFSMComponent>,
                                     public MapComponent<UnionBuildingEntity> {
 public:
  explicit MapUnionBuildingFSMComponent(UnionBuildingEntity* owner);
  using MapComponent::VO;

  // One of these three, by the building's kind.
  Ref<UnionBuildingEffectComponent> EffectComponent;
  Ref<MagicMineEffectComponent> MagicMineEffect;
  Ref<UnionSuperMineEffectComponent> SuperMineEffect;
  Ref<UnionBuildingHUDComponent> HudComponent;

  // Active and Prepare take the time when they end.
  void ChangeState(MapUnionBuildingState state, const FSM::StateArgs& args = FSM::kNoArgs) override;
  void RefreshState();

  void Init() override;
  void Refresh() override;
  void Update() override;
  void Destroy(bool isDestroyData) override;

 private:
  void ChangeToActiveState();
  void ChangeToPrepState();
  int EndTime(int stateID) const;
};

}  // namespace KorvGame::Map
