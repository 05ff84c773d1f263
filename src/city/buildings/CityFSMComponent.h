#pragma once
// What a building goes through, from the first stone to the last. Each change of its state brings the effects, sounds
// and displays that the player notices it by, and tells the features that live on it.

#include "fsm/StateMachine.h"
#include "model/city/CityEntity.h"

namespace KorvGame {

class CityFSMComponent : public FSM::StateMachine<CityState, CityFSMComponent>, public IEntityComponent {
 public:
  explicit CityFSMComponent(CityEntity* entity);

  CityEntity* EntityOwner() const;

  void Init() override;     // enters the record's state
  void Refresh() override;  // follows a new record
  void Update() override;
  void Destroy(bool isDestroyData) override;
  // The record follows.
  void ChangeState(CityState state, const FSM::StateArgs& args = FSM::kNoArgs) override;

 private:
  Ref<CityEntity> entityOwner_;
};

}  // namespace KorvGame
