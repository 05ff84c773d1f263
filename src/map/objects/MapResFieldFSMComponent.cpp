/*
 * Works out who gathers on a field and writes the answer where others read it. CheckState judges
 * by the holder in the field's record and calls ChangeState, which runs the state machine and then
 * tells the HUD component. The state entered writes the occupancy into the field's record and, if
 * the tile bears the field's ID, into the tile's; leaving a gathering state clears the holder.
 * Init fetches the HUD component before the first check, since that check already sets the mark.
 */
#include "map/objects/MapResFieldFSMComponent.h"

#include "map/objects/MapBuildingHUDComponent.h"
#include "model/map/TileGridDataMgr.h"
#include "state/UserDataMgr.h"

namespace KorvGame::Map {

// Writes who holds the field into its record and into its tile's.
class ResFieldStateBase : public FSM::State<ResFieldState, MapResFieldFSMComponent> {
 protected:
  ResFieldStateBase(ResFieldState state, MapOccupy occupy) : State(state), occupy_(occupy) {
    HOTFIX_CONSTRUCTED(this, state, occupy);
  }

  std::shared_ptr<MapBuildingEntityVO> Field() const {
    HOTFIX(this);
    return Machine->Owner ? Machine->Owner->EntityVO() : nullptr;
  }
  // Gives the tile's record, if the field has one yet.
  TileDataPtr Occupy(MapBuildingEntityVO& field) const {
    HOTFIX(this, field);
    field.BelongOccuyStateType->MapOccupyState = occupy_;
    const TileDataPtr tile = TileGridDataMgr::Instance()->Get(field.TilePosition);
    // A tile that is absent or bears another entity's ID is left alone; the field's own record has
    // been written by then.
    if (!tile || tile->ServerID != field.ServerID()) return nullptr;
    if (!tile->BelongOccuyStateType) tile->BelongOccuyStateType = std::make_shared<BelongOccuyState>();
    tile->BelongOccuyStateType->MapOccupyState = occupy_;
    return tile;
  }

 private:
  MapOccupy occupy_;
};

class ResFieldIdleState : public ResFieldStateBase {
 public:
  ResFieldIdleState() : ResFieldStateBase(ResFieldState::IdleState, MapOccupy::UnOccupy) { HOTFIX_CONSTRUCTED(this); }
  void Enter(const FSM::StateArgs& args) override {
    HOTFIX(this, args);
    if (const auto field = Field()) Occupy(*field);
  }
};

// The field keeps a short copy of its holder for as long as he gathers.
class CollectingState : public ResFieldStateBase {
 public:
  void Enter(const FSM::StateArgs& args) override {
    HOTFIX(this, args);
    const bool isSelf = SelfState == ResFieldState::SelfCollecting;
    if (args.empty())
      return Debuger::LogError(isSelf ? "SelfCollectingState was entered with no arguments"
                                      : "The player information argument is wrong");
    // The pointer form of any_cast gives null for a wrong type instead of throwing. The type must
    // match exactly, so a raw BitPlayer pointer would be passed over.
    const auto* given = std::any_cast<BitPlayerPtr>(&args.front());
    const auto field = Field();
    if (!given || !*given || !field) return;
    const PB::Proto::BitPlayer& holder = **given;
    // The player's own gathering leaves OwnerID as it was.
    if (const TileDataPtr tile = Occupy(*field); tile && !isSelf) tile->OwnerID = holder.id();
    // A holder already in the record is kept. Otherwise these four values are copied, and others,
    // such as union_icon, read as their defaults.
    if (field->PlayerInfo) return;
    const auto copy = std::make_shared<PB::Proto::BitPlayer>();
    copy->set_id(holder.id());
    copy->set_name(holder.name());
    copy->set_union_id(holder.union_id());
    copy->set_union_name(holder.union_name());
    field->PlayerInfo = copy;
  }
  void Exit(const FSM::StateArgs& args) override {
    HOTFIX(this, args);
    if (const auto field = Field()) field->PlayerInfo = nullptr;
  }

 protected:
  using ResFieldStateBase::ResFieldStateBase;
};

struct SelfCollectingState : CollectingState {
  SelfCollectingState() : CollectingState(ResFieldState::SelfCollecting, MapOccupy::SelfOccupy) {
    HOTFIX_CONSTRUCTED(this);
  }
};
struct EnemyCollectingState : CollectingState {
  EnemyCollectingState() : CollectingState(ResFieldState::EnemyCollecting, MapOccupy::EnemyOccupy) {
    HOTFIX_CONSTRUCTED(this);
  }
};
struct FriendCollectingState : CollectingState {
  FriendCollectingState() : CollectingState(ResFieldState::FriendCollecting, MapOccupy::AllyOccupy) {
    HOTFIX_CONSTRUCTED(this);
  }
};

// ---- the machine ----

MapResFieldFSMComponent::MapResFieldFSMComponent(MapBuildingEntity* owner) : Owner(owner) {
  AddState(std::make_unique<ResFieldIdleState>());
  AddState(std::make_unique<SelfCollectingState>());
  AddState(std::make_unique<EnemyCollectingState>());
  AddState(std::make_unique<FriendCollectingState>());
  Initialize(ResFieldState::IdleState, this);
  HOTFIX_CONSTRUCTED(this, owner);
}

void MapResFieldFSMComponent::Init() {
  HOTFIX(this);
  if (Owner) HUD = Owner->GetComponent<MapBuildingHUDComponent>();
  CheckState();
  // The exchange gives the old value, so Init may run again without a second subscription; Destroy
  // resets the flag and so allows a new one.
  if (!std::exchange(_isInitEvent, true))
    UserDataMgr::Instance()->OnUnionIdChanged.Add({this, &MapResFieldFSMComponent::OnUnionChanged});
}

void MapResFieldFSMComponent::Refresh() {
  HOTFIX(this);
}
void MapResFieldFSMComponent::Update() {
  HOTFIX(this);
}

void MapResFieldFSMComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  if (std::exchange(_isInitEvent, false))
    UserDataMgr::Instance()->OnUnionIdChanged.Remove({this, &MapResFieldFSMComponent::OnUnionChanged});
  // Once Owner is null, Field() and CheckState find no record and change nothing.
  if (isDestroyData) HUD = nullptr, Owner = nullptr;
}

void MapResFieldFSMComponent::OnUnionChanged(int unionId) {
  HOTFIX(this, unionId);
  // With a new alliance a stranger's field may become an ally's, or the reverse.
  CheckState();
}

void MapResFieldFSMComponent::CheckState() {
  HOTFIX(this);
  const auto field = Owner ? Owner->EntityVO() : nullptr;
  if (!field) return;
  // Held here by its own pointer, because Exit of a gathering state clears PlayerInfo, and the
  // next state's Enter builds its copy from this argument.
  const BitPlayerPtr holder = field->PlayerInfo;
  // A record with both IDs 0 counts as nobody; an id of 0 with a union_id of 7 is held.
  const bool isHeld = holder && (holder->id() || holder->union_id());
  ChangeState(!isHeld            ? ResFieldState::IdleState
              : field->IsSelf()  ? ResFieldState::SelfCollecting
              : field->IsUnion() ? ResFieldState::FriendCollecting
                                 : ResFieldState::EnemyCollecting,
              {holder});
}

void MapResFieldFSMComponent::ChangeState(ResFieldState state, const FSM::StateArgs& args) {
  HOTFIX(this, state, args);
  StateMachine::ChangeState(state, args);
  if (HUD) HUD->ChangeResFieldOccupyStateHUD(state);
}

}  // namespace KorvGame::Map
