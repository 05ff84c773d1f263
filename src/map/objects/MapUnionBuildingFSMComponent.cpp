/*
 * Switches an alliance building's state machine to the state in its record and passes the change
 * on to the effect and HUD components. RefreshState reads the record, adds an end time for Active
 * and Prepare, and calls ChangeState, which picks the components by the building's kind. Update
 * comes from the time manager's event and drives the current state, so the two timed states can
 * count down. When Active runs out, it writes the end into the record and the tile and calls
 * ChangeState itself. Init must fetch the components before its first RefreshState, or that change
 * would not reach them.
 */
#include "map/objects/MapUnionBuildingFSMComponent.h"

#include "config/WorldTables.h"
#include "map/PopUpMenuMgr.h"
#include "model/map/MapDataUtil.h"
#include "model/map/TileGridDataMgr.h"
#include "util/TimeDataMgr.h"

namespace KorvGame::Map {

using UnionBuildingStateBase = FSM::State<MapUnionBuildingState, MapUnionBuildingFSMComponent>;

// States in which nothing happens until the next record.
template <MapUnionBuildingState kState>
struct RestingUnionBuildingState : UnionBuildingStateBase {
  RestingUnionBuildingState() : UnionBuildingStateBase(kState) { HOTFIX_CONSTRUCTED(this); }
};
struct MapUnionBuildingUnFinishedState : RestingUnionBuildingState<MapUnionBuildingState::UnFinished> {};
struct MapUnionBuildingUnderBuildingState : RestingUnionBuildingState<MapUnionBuildingState::UnderBuilding> {};
struct MapUnionBuildingDamagedState : RestingUnionBuildingState<MapUnionBuildingState::Damaged> {};
struct MapUnionBuildingGarrisonState : RestingUnionBuildingState<MapUnionBuildingState::Garrison> {};
struct MapUnionDismantlingState : RestingUnionBuildingState<MapUnionBuildingState::Dismantling> {};
struct MapUnionRepairingState : RestingUnionBuildingState<MapUnionBuildingState::Repairing> {};
struct MapUnionBuildingFinishedState : RestingUnionBuildingState<MapUnionBuildingState::Finished> {};

// Counts down on a magic mine's plate, once a second.
class TimedUnionBuildingState : public UnionBuildingStateBase {
 public:
  using UnionBuildingStateBase::UnionBuildingStateBase;

  void Initialize() override {
    HOTFIX(this);
    // May be null on another kind of building; Execute then keeps the time without writing any
    // text.
    _comp = Machine->EntityOwner->GetComponent<MagicMineEffectComponent>();
  }
  void Enter(const FSM::StateArgs& args) override {
    HOTFIX(this, args);
    // Only an int is taken; with no argument or another type the earlier end time stays.
    if (const int* end = args.empty() ? nullptr : std::any_cast<int>(&args.front())) _endTime = *end;
    // Makes the first Execute after an entry go through, even within the second in which the last
    // one ran.
    _lastTime = 0;
  }
  void Execute(const FSM::StateArgs& args) override {
    HOTFIX(this, args);
    const int now = TimeDataMgr::Instance()->ServerTime();
    // Stores the new second and compares the old: with 99 stored, a call at 100 goes on, and
    // further calls at 100 stop here.
    if (std::exchange(_lastTime, now) == now) return;
    // With an end of 100 the plate still gets 0 at 100, and the time is over at 101. From then on
    // TimeIsOver is called once a second for as long as the state lasts, which in Prepare does
    // nothing.
    if (now > _endTime) return TimeIsOver();
    if (_comp) _comp->SetPrepUpdTxt(_endTime - now);
  }

 protected:
  virtual void TimeIsOver() { HOTFIX(this); }

 private:
  int _endTime = 0, _lastTime = 0;
  Ref<MagicMineEffectComponent> _comp;
};

struct MapUnionBuildingPrepareState : TimedUnionBuildingState {
  MapUnionBuildingPrepareState() : TimedUnionBuildingState(MapUnionBuildingState::Prepare) { HOTFIX_CONSTRUCTED(this); }
};

// Ends by itself: the building is idle again, and its charge is spent.
struct MapUnionBuildingActiveState : TimedUnionBuildingState {
  MapUnionBuildingActiveState() : TimedUnionBuildingState(MapUnionBuildingState::Active) { HOTFIX_CONSTRUCTED(this); }

  void TimeIsOver() override {
    HOTFIX(this);
    const auto vo = Machine->VO();
    if (!vo) return;
    // The record comes first: ChangeState passes GlobalState to a magic mine's components, and a
    // later RefreshState would go back to Active if UnionBuildingState still said so.
    vo->UnionBuildingState = MapUnionBuildingState::Finished;
    vo->GlobalState = MapUnionBuildingGlobalState::Finished;
    vo->PowerPoint = 0;
    if (const TileDataPtr tile = TileGridDataMgr::Instance()->Get(vo->TilePosition))
      tile->State = int(MapUnionBuildingState::Finished);
    PopUpMenuMgr::Instance()->HidePopUpMenu();
    // Comes last, because it leaves the state whose Execute is still running.
    Machine->ChangeState(MapUnionBuildingState::Finished);
  }
};

// ---- the machine ----

MapUnionBuildingFSMComponent::MapUnionBuildingFSMComponent(UnionBuildingEntity* owner) : MapComponent(owner) {
  AddState(std::make_unique<MapUnionBuildingUnFinishedState>());
  AddState(std::make_unique<MapUnionBuildingUnderBuildingState>());
  AddState(std::make_unique<MapUnionBuildingDamagedState>());
  AddState(std::make_unique<MapUnionBuildingGarrisonState>());
  AddState(std::make_unique<MapUnionDismantlingState>());
  AddState(std::make_unique<MapUnionRepairingState>());
  AddState(std::make_unique<MapUnionBuildingFinishedState>());
  AddState(std::make_unique<MapUnionBuildingActiveState>());
  AddState(std::make_unique<MapUnionBuildingPrepareState>());
  Initialize(MapUnionBuildingState::UnFinished, this);
  HOTFIX_CONSTRUCTED(this, owner);
}

void MapUnionBuildingFSMComponent::Init() {
  HOTFIX(this);
  MagicMineEffect = EntityOwner->GetComponent<MagicMineEffectComponent>();
  SuperMineEffect = EntityOwner->GetComponent<UnionSuperMineEffectComponent>();
  EffectComponent = EntityOwner->GetComponent<UnionBuildingEffectComponent>();
  HudComponent = EntityOwner->GetComponent<UnionBuildingHUDComponent>();
  TimeDataMgr::Instance()->OnUpdateEvent.Add({this, &MapUnionBuildingFSMComponent::Update});
  RefreshState();
}

void MapUnionBuildingFSMComponent::Refresh() {
  HOTFIX(this);
  RefreshState();
}
void MapUnionBuildingFSMComponent::Update() {
  HOTFIX(this);
  UpdateState();
}
void MapUnionBuildingFSMComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  TimeDataMgr::Instance()->OnUpdateEvent.Remove({this, &MapUnionBuildingFSMComponent::Update});
  MapComponent::Destroy(isDestroyData);
}

void MapUnionBuildingFSMComponent::RefreshState() {
  HOTFIX(this);
  const auto vo = VO();
  if (!vo) return;
  // Active and Prepare need an end time, which the plain call at the end would not give them.
  if (vo->UnionBuildingState == MapUnionBuildingState::Active) return ChangeToActiveState();
  if (vo->UnionBuildingState == MapUnionBuildingState::Prepare) return ChangeToPrepState();
  ChangeState(vo->UnionBuildingState);
}

int MapUnionBuildingFSMComponent::EndTime(int stateID) const {
  HOTFIX(this, stateID);
  const auto vo = VO();
  // Without an entry the end is now: at server time 500 the countdown writes 0, and it is over at
  // 501. The record must exist, as RefreshState has made sure.
  return vo->StateKVS.contains(stateID) ? vo->StateKVS.at(stateID) : TimeDataMgr::Instance()->ServerTime();
}
void MapUnionBuildingFSMComponent::ChangeToActiveState() {
  HOTFIX(this);
  ChangeState(MapUnionBuildingState::Active, {EndTime(UnionBuildingEntityVO::kActiveUntil)});
}
void MapUnionBuildingFSMComponent::ChangeToPrepState() {
  HOTFIX(this);
  ChangeState(MapUnionBuildingState::Prepare, {EndTime(UnionBuildingEntityVO::kPreparedAt)});
}

void MapUnionBuildingFSMComponent::ChangeState(MapUnionBuildingState state, const FSM::StateArgs& args) {
  HOTFIX(this, state, args);
  StateMachine::ChangeState(state, args);
  const auto vo = VO();
  if (!vo || !HudComponent) return;
  if (MapDataUtil::IsUnionMine(vo->WorldProp->child())) {
    // A magic mine goes by the record's GlobalState and not by the state passed in, so the record
    // must be current before the call.
    HudComponent->UpdateMaginMineState(vo->GlobalState);
    if (MagicMineEffect) MagicMineEffect->UpdateState(vo->GlobalState);
  } else if (MapDataUtil::IsUnionSuperMine(vo.get())) {
    SuperMineEffect ? SuperMineEffect->UpdateState(state) : Debuger::LogError("SuperMineEffect is not found");
    // The plate shows a garrison as Collecting, while the effect above still gets Garrison. The
    // constructor adds no state for Collecting.
    HudComponent->UpdateHUDState(state == MapUnionBuildingState::Garrison ? MapUnionBuildingState::Collecting : state);
  } else {
    EffectComponent ? EffectComponent->UpdateState(state) : Debuger::LogError("EffectComponent is not found");
    HudComponent->UpdateHUDState(state);
  }
}

}  // namespace KorvGame::Map
