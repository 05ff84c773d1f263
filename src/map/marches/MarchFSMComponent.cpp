/*
 * Moves a marching troop along its line and decides what happens at the end. The machine starts in
 * Move, is stepped by the update event of TimeDataMgr, and goes on to Action for a fight that
 * should be seen or straight to Done. The states hold no copy of the march data but read it from
 * the owning entity, so a replaced line takes effect without a restart. Action and Done both hand
 * the end of the march over to its March object.
 */
#include "map/marches/MarchFSMComponent.h"

#include "engine/Clock.h"
#include "fsm/AIUtil.h"
#include "map/MapScenceController.h"
#include "map/MonsterEntity.h"
#include "map/marches/MarchExecutor.h"
#include "model/map/MapDataUtil.h"
#include "model/map/TileGridDataMgr.h"

namespace KorvGame::Map {

namespace {

using MarchStateBase = FSM::State<MarchState, MarchFSMComponent>;

void PutTroop(SceneObject* troop, Vec2 place) {
  troop->SetPosition({place.x, place.y, MarchRootEntity::kDepth});
}

// The part is not limited here: 0 gives from, 1 gives to, and a larger one lies beyond. Callers
// that need a limit clamp it first.
Vec2 PartOfWay(Vec2 from, Vec2 to, float part) {
  return from + (to - from) * part;
}

// Gives null for a stage attack, for an unknown tile and for a tile with nothing on it, so a
// caller that gets a tile can use its MapEntity.
TileDataPtr TargetTile(const MarchRootVO& line) {
  const auto tile =
      line.ActionType == MarchActionType::PVEStageAttack ? nullptr : TileGridDataMgr::Instance()->Get(line.TargetPos);
  return tile && tile->MapEntity ? tile : nullptr;
}

}  // namespace

// The server's progress places the troop once; from then on it walks by the clock, also while the game is away.
class MarchMoveState : public MarchStateBase {
 public:
  MarchMoveState() : State(MarchState::Move) { HOTFIX_CONSTRUCTED(this); }

  void Initialize() override {
    HOTFIX(this);
    entityObj = Machine->EntityOwner()->EntityObj;
  }

  void Enter(const FSM::StateArgs& args) override {
    HOTFIX(this, args);
    const MarchRootVO* line = _vo();
    // Without data or object nothing is placed, and Execute waits in the same way.
    if (!line || !entityObj) return;
    const float length = (line->WorldTargetPos - line->WorldStartPos).Length();
    float part = 1;  // without a way or a time it has arrived
    if (length > 0 && line->TotalTime > 0) {
      // What the server told is already old, so the way walked since then is added. With a length
      // of 10, a rate of half tenThousand, speed 2 and 1 second since, told is 5 and part is (5 +
      // 2) / 10 = 0.7.
      const float since = float(TimeDataMgr::Instance()->ServerTime() - line->Progress->last_update_time());
      const float told = length * float(line->Progress->line_pos_rate()) / DefaultConstantsValue::tenThousand;
      part = (told + line->Speed * since) / length;
    }
    startPosition = PartOfWay(line->WorldStartPos, line->WorldTargetPos, part);
    // An exact 0 for a troop that has arrived keeps rounding from leaving a tiny rest to walk.
    // Execute then leaves this state on its first call.
    remainDistance = part == 1 ? 0 : (line->WorldTargetPos - startPosition).Length();
    lastStep_ = Engine::Clock::RealTime();
    PutTroop(entityObj.Get(), startPosition);
  }

  void Execute(const FSM::StateArgs& args) override {
    HOTFIX(this, args);
    const MarchRootVO* line = _vo();
    if (!line || !entityObj) return;
    // Real time between two calls, not a frame's length: after a long pause the next step covers
    // all of it.
    const double now = Engine::Clock::RealTime(), sinceLast = now - std::exchange(lastStep_, now);
    // Tested before the step, so the troop is drawn at its target for one call before the state
    // changes. With 3 to go and 2 a step it stands at 2, then at 3 by the clamp, and the third
    // call moves on. The test also keeps a zero remainDistance out of the division below.
    if (!(currentDistance < remainDistance)) return Machine->ChangeState(StateAtTarget());
    currentDistance += float(sinceLast) * line->Speed;
    PutTroop(entityObj.Get(),
             PartOfWay(startPosition, line->WorldTargetPos, Engine::Clamp01(currentDistance / remainDistance)));
  }

  void Exit(const FSM::StateArgs& args) override {
    HOTFIX(this, args);
    if (const auto& march = Machine->EntityOwner()->MarchOwner) march->HideLine();
  }

  // Expects the entity to hold the data of the way back already, and starts at the beginning of
  // that line. The object itself moves with the next Execute, and lastStep_ stays valid because
  // Execute has kept it current.
  void Return() {
    HOTFIX(this);
    currentDistance = 0;
    startPosition = _vo()->WorldStartPos;
    remainDistance = (_vo()->WorldTargetPos - startPosition).Length();
  }

 private:
  const MarchRootVO* _vo() const {
    HOTFIX(this);
    return Machine && Machine->EntityOwner() ? Machine->EntityOwner()->EntityVO().get() : nullptr;
  }

  // Nobody needs to see a fight that is far away, and a tower shows none.
  MarchState StateAtTarget() const {
    // A stage attack fights before anything else is asked, as it needs neither a tile nor a view.
    // Otherwise only an attack on its way out, with its march in view, is shown fighting; a troop
    // coming home is simply done.
    HOTFIX(this);
    const MarchRootVO& line = *_vo();
    if (line.ActionType == MarchActionType::PVEStageAttack) return MarchState::Action;
    const auto& march = Machine->EntityOwner()->MarchOwner;
    const TileDataPtr tile = TargetTile(line);
    if (!march || !march->IsInView() || (tile && tile->Type == MapEntityType::ResourceTower)) return MarchState::Done;
    if (!MapDataUtil::IsAttackAction(line.ActionType) || line.StepType != MarchStepType::Forward)
      return MarchState::Done;
    MapScenceController::Instance()->QuitLookAtMarchRoot();
    return MarchState::Action;
  }

  Ref<SceneObject> entityObj;
  Vec2 startPosition;
  // Both count from startPosition, where the troop was placed, and not from the start of the line.
  float currentDistance = 0, remainDistance = 0;
  double lastStep_ = 0;
};

class MarchActionState : public MarchStateBase {
 public:
  MarchActionState() : State(MarchState::Action) { HOTFIX_CONSTRUCTED(this); }

  void Initialize() override {
    HOTFIX(this);
    entity = Machine->EntityOwner();
  }

  void Enter(const FSM::StateArgs& args) override {
    HOTFIX(this, args);
    const MarchRootVO& line = *entity->EntityVO();
    Debuger::Log("进入动作状态" + std::to_string(line.ServerID()));
    const float length = (line.WorldTargetPos - line.WorldStartPos).Length();
    // ActPositionRatio is used as a distance kept from the target. If it were 1, a way of 10 would
    // put the troop at 0.9. A way shorter than it gives 0, the start of the line.
    const float part = length > 0 ? Engine::Clamp01((length - MarchConfig::ActPositionRatio) / length) : 0;
    if (entity->EntityObj) PutTroop(entity->EntityObj.Get(), PartOfWay(line.WorldStartPos, line.WorldTargetPos, part));
    // Done before the march is looked up, so the figures fight even when there is no March to end
    // the action.
    if (entity->ExecutorComponent) entity->ExecutorComponent->Action();

    March* march = entity->MarchOwner.Get();
    if (!march) return;
    march->HideLine();
    if (const TileDataPtr tile = TargetTile(line))
      if (auto* monster = dynamic_cast<MonsterEntity*>(tile->MapEntity.Get())) monster->OnAttack(march);
    // This state has no Execute, so the march is what brings the fight to its end.
    march->EndActionLater();
  }

 private:
  Ref<MarchRootEntity> entity;
};

class MarchDoneState : public MarchStateBase {
 public:
  MarchDoneState() : State(MarchState::Done) { HOTFIX_CONSTRUCTED(this); }

  void Enter(const FSM::StateArgs& args) override {
    HOTFIX(this, args);
    const MarchRootEntity* troop = Machine ? Machine->EntityOwner() : nullptr;
    // With any of these missing there is no march to finish, so the loss is only logged.
    if (!troop || !troop->EntityVO() || !troop->MarchOwner) return Debuger::LogError("行军数据丢失");
    troop->MarchOwner->Finish();
  }
};

MarchFSMComponent::MarchFSMComponent(MarchRootEntity* owner) : owner_(owner) {
  AddState(std::make_unique<MarchMoveState>());
  AddState(std::make_unique<MarchActionState>());
  AddState(std::make_unique<MarchDoneState>());
  HOTFIX_CONSTRUCTED(this, owner);
}

MarchRootEntity* MarchFSMComponent::EntityOwner() const {
  HOTFIX(this);
  return owner_.Get();
}

void MarchFSMComponent::Init() {
  HOTFIX(this);
  // The first state is set before the event is joined, so the first Update finds one to run.
  Initialize(MarchState::Move, this);
  TimeDataMgr::Instance()->OnUpdateEvent.Add({this, &MarchFSMComponent::Update});
}

void MarchFSMComponent::Update() {
  HOTFIX(this);
  UpdateState();
}

void MarchFSMComponent::OnAction() {
  HOTFIX(this);
  // A troop that already fights or is done ignores the call, so a fight isn't started twice.
  if (!IsCurrentState(MarchState::Move)) return;
  MapScenceController::Instance()->QuitLookAtMarchRoot();
  ChangeState(MarchState::Action);
}

void MarchFSMComponent::OnReturn() {
  HOTFIX(this);
  // The cast holds because the constructor registers MarchMoveState under Move.
  if (IsCurrentState(MarchState::Move)) static_cast<MarchMoveState*>(CurrentState())->Return();
}

void MarchFSMComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // Needs the same object and method as the Add in Init, or the machine would go on being stepped.
  TimeDataMgr::Instance()->OnUpdateEvent.Remove({this, &MarchFSMComponent::Update});
  if (isDestroyData) owner_ = nullptr;
  EndLife();  // a frame that has begun would still walk the object, which is the pool's again
}

}  // namespace KorvGame::Map
