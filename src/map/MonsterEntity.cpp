/*
 * Puts a monster on the map: its model, its clips, its name plate and its answer to taps and
 * attacks. InitEntity looks up the model's parts and adds three components, for the states, the
 * tap and the plate. OnAttack turns the model, starts the attack clip and books EndAttack for
 * three seconds later, which goes back to idle or on to the death clip. IsDead ties these
 * together, as it both refuses taps and decides how the fight ends. Destroy undoes the turn before
 * the model is given up.
 */
#include "map/MonsterEntity.h"

#include "config/WorldTables.h"
#include "core/AppFacade.h"
#include "fsm/StateMachine.h"
#include "map/MapMarchMgr.h"
#include "map/MapPiece.h"
#include "map/PopUpMenuMgr.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapPaths.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame::Map {

// Each of its states plays one clip, if the model has any.
class MonsterFSMComponent : public FSM::StateMachine<MonsterState, MonsterFSMComponent>,
                            public MapComponent<MonsterEntity> {
 public:
  explicit MonsterFSMComponent(MonsterEntity* owner);
  Ref<ModelAnimator> MonsterAnimator;
};

class MonsterClipState : public FSM::State<MonsterState, MonsterFSMComponent> {
 public:
  MonsterClipState(MonsterState state, const char* clip) : State(state), clip_(clip) {
    HOTFIX_CONSTRUCTED(this, state, clip);
  }
  void Enter(const FSM::StateArgs& args) override {
    HOTFIX(this, args);
    // A flat monster has no animator: its state still changes, but nothing is played.
    if (Machine->MonsterAnimator) Machine->MonsterAnimator->Play(clip_);
  }

 private:
  // The pointer is kept, not the text, so the name has to outlive the state. The literals passed
  // by the structs below do.
  const char* clip_;
};
struct MonsterIdleState : MonsterClipState {
  MonsterIdleState() : MonsterClipState(MonsterState::IdleState, "Idle") { HOTFIX_CONSTRUCTED(this); }
};
struct MonsterFreeState : MonsterClipState {
  MonsterFreeState() : MonsterClipState(MonsterState::FreeState, "Free") { HOTFIX_CONSTRUCTED(this); }
};
struct MonsterAttackState : MonsterClipState {
  MonsterAttackState() : MonsterClipState(MonsterState::AttackState, "Attack") { HOTFIX_CONSTRUCTED(this); }
};
struct MonsterDeadState : MonsterClipState {
  MonsterDeadState() : MonsterClipState(MonsterState::DeadState, "Die") { HOTFIX_CONSTRUCTED(this); }
};

MonsterFSMComponent::MonsterFSMComponent(MonsterEntity* owner) : MapComponent(owner) {
  // Stays null for a flat model, which Enter allows for. Inactive parts are searched too, so an
  // animator that is switched off at this moment is still found.
  if (owner->Is3D()) MonsterAnimator = owner->EntityObj->GetBelow<ModelAnimator>(/*inactiveToo=*/true);
  AddState(std::make_unique<MonsterIdleState>());
  AddState(std::make_unique<MonsterFreeState>());
  AddState(std::make_unique<MonsterAttackState>());
  AddState(std::make_unique<MonsterDeadState>());
  // The machine starts in idle, so the states are added before this call.
  Initialize(MonsterState::IdleState, this);
  HOTFIX_CONSTRUCTED(this, owner);
}

// A tap opens the monster's window; there is no menu.
class MonsterLogicComponent : public MapComponent<MonsterEntity, IEntityClick> {
 public:
  using MapComponent::MapComponent;

  void OnClick(const TileDataPtr& tileData) override {
    HOTFIX(this, tileData);
    const auto vo = VO();
    // A dying monster can still be seen on the map, so its taps have to be turned away here.
    if (!IsTapOn(tileData, vo.get(), "monster") || !vo->MonsterType || EntityOwner->IsDead) return;
    PopUpMenuMgr::Instance()->HideSelection();
    // A range of 1 gets the square for one tile; every other range gets the one for two by two.
    PopUpMenuMgr::Instance()->ShowSelection(
        vo->TilePosition, vo->WorldProp->range() == 1 ? FloorAreaType::OneGrid : FloorAreaType::FourGrid, true);
    AppFacade::Instance()->SendNotification(MapNotifyPublic::ShowMonsterWindow, vo);
  }
};

// Its name and its level, red above the highest one that the player has beaten. The plate goes back to the pool apart
// from the model, which the monster's window borrows.
class MonsterHUDComponent : public MapComponent<MonsterEntity> {
 public:
  using MapComponent::MapComponent;

  void Init() override {
    HOTFIX(this);
    if (!EntityOwner) return;
    // The texts are filled in by the callback, since the plate has no nodes to write to until it
    // is loaded.
    hudObj.Load(MapHUDPath::MonsterInfoHUD, EntityOwner->Node("hudInfo"),
                {this, &MonsterHUDComponent::UpdateMonsterInfoHUD});
  }
  void Destroy(bool isDestroyData) override {
    HOTFIX(this, isDestroyData);
    hudObj.Release();
    MapComponent::Destroy(isDestroyData);
  }

  void UpdateMonsterInfoHUD() {
    HOTFIX(this);
    const auto vo = VO();
    // A missing record or node ends this quietly; a node that is there but carries no text is
    // logged below.
    if (!vo || !hudObj.Find("MonsterLevelBg/TextLevel") || !hudObj.Find("TextName")) return;
    SceneText *level = hudObj.Text("MonsterLevelBg/TextLevel"), *name = hudObj.Text("TextName");
    if (!level)
      return Debuger::LogError("MonsterHUDComponent ID {0} Not Find Level->Renderer Transform", vo->ServerID());
    if (!name) return Debuger::LogError("MonsterHUDComponent ID {0} Not Find Name->Renderer Transform", vo->ServerID());
    const WorldPB& row = *vo->WorldProp;
    const auto* user = UserDataMgr::Instance();
    // Camps and beasts each have their own highest beaten level. With 5 beaten, a monster of level
    // 5 keeps the default colour and one of level 6 turns red.
    const int beaten = MapDataUtil::IsCampsite(row) ? user->KillCampsiteMaxLv() : user->KillMonsterMaxLv();
    level->SetText(std::to_string(row.lv()));
    level->SetColor(row.lv() > beaten ? Color{1, 0, 0, 1} : Color());
    name->SetText(UIUtil::XLAT(row.name()));
    // Comes after the name is set, because the plate follows the width of the text: a name 1.2
    // wide gets a plate of 1.5.
    if (const SceneObject* plate = hudObj.Find("Plate"); plate && plate->Get<ScenePicture>())
      plate->Get<ScenePicture>()->SetSize({name->Width() + 0.3f, 0.24f});
  }

 private:
  MapPiece hudObj;
};

// ---- the monster ----

std::string MonsterEntity::GetResPath() {
  HOTFIX(this);
  return MapEntityPath::Monster + EntityVO()->WorldProp->model();
}

void MonsterEntity::InitEntity() {
  HOTFIX(this);
  InitObjTransform();
  if (Is3D()) SetShown(Node("shadow"), true);
  SetShown(Node("hudInfo"), true);
  child = EntityObj->Child(0);
  // Taken before a fight can turn the part, as EndAttack and Destroy both go back to this value.
  if (child) originRotation = child->LocalRotation();
  fsm = AddComponent<MonsterFSMComponent>(std::make_unique<MonsterFSMComponent>(this));
  LogicComponent = AddComponent<MonsterLogicComponent>(std::make_unique<MonsterLogicComponent>(this));
  AddComponent<MonsterHUDComponent>(std::make_unique<MonsterHUDComponent>(this));
}

void MonsterEntity::OnAttack(const March* march) {
  HOTFIX(this, march);
  constexpr float kFight = 3;  // seconds
  // Flat models do not act out a fight, so no EndAttack is booked for them either.
  if (!fsm || !Is3D()) return;
  fsm->ChangeState(MonsterState::AttackState);
  if (child && march && march->EntityVO) {
    const Vec2 toAttacker = march->EntityVO->WorldDir * -1;
    // A march without a direction has length 0, which cannot be divided by; the monster then keeps
    // the way it faces.
    if (const float length = toAttacker.Length(); length > 0) {
      // The three axes stand at right angles to each other: ahead (0, 1) gives right (1, 0), and
      // up is the negative z axis. Split turns them into the angles that the model part takes.
      const Vec3 ahead = toAttacker / length, up{0, 0, -1}, right{ahead.y, -ahead.x};
      Vec3 position, degrees, scale{1, 1, 1};
      Engine::Placement{right, up, ahead, {}}.Split(position, degrees, scale);
      child->SetLocalRotation(degrees);
    }
    MapDataUtil::Get3DEntityRotation(child.Get(), toAttacker);
  }
  // Bound to this model's machine, so that it ends with the model.
  TimeDataMgr::Instance()->DelayedExecute(kFight, {fsm.Get(), [monster = Ref(this)] {
                                                     // The monster is held by a reference that is tested
                                                     // when the time is up, not by a bare pointer.
                                                     if (monster) monster->EndAttack();
                                                   }});
}

void MonsterEntity::EndAttack() {
  HOTFIX(this);
  // If IsDead was set during the fight, the monster falls now instead of going back to idle.
  if (IsDead)
    OnDie();
  else if (fsm)
    fsm->ChangeState(MonsterState::IdleState);
  if (child) child->SetLocalRotation(originRotation);
}

void MonsterEntity::OnDie() {
  HOTFIX(this);
  if (fsm) fsm->ChangeState(MonsterState::DeadState);
  // The name goes at once, while the body is still playing its death clip.
  SetShown(Node("hudInfo"), false);
}

void MonsterEntity::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  ClearFootprint();
  // Has to happen while child still points into the model. If the same model were used again, it
  // would otherwise start out facing the last attacker.
  if (child) child->SetLocalRotation(originRotation);
  child = nullptr;
  BaseMapEntity::Destroy(isDestroyData);
  // Left set, this would make OnClick refuse taps if the entity were given a model again.
  IsDead = false;
  fsm = nullptr;
}

}  // namespace KorvGame::Map
