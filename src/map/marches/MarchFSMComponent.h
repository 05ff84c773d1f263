#pragma once
// A troop walks its line, perhaps fights for a moment at its end, and is gone.

#include "fsm/StateMachine.h"
#include "map/March.h"

namespace KorvGame::Map {

enum class MarchState { Move = 1, Action = 2, Done = 3 };

class MarchFSMComponent : public IEntityComponent, public FSM::StateMachine<MarchState, MarchFSMComponent> {
 public:
  explicit MarchFSMComponent(MarchRootEntity* owner);
  MarchRootEntity* EntityOwner() const;

  void Init() override;
  void Refresh() override { HOTFIX(this); }
  void Update() override;
  void Destroy(bool isDestroyData) override;

  // Only while it walks.
  void OnAction();
  void OnReturn();

 private:
  Ref<MarchRootEntity> owner_;
};

}  // namespace KorvGame::Map
