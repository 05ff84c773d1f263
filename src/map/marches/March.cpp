/*
 * Carries one march from loading to its end, as two entities: the route on the ground and the
 * troop that walks it. CreateMarch loads the route first and then the troop, so a set MarchRoot
 * means that both have loaded. DestroyMarch(false) frees the scene objects, which a later
 * UpdateMarch builds anew, while DestroyMarch(true) ends the march for good. Finish picks the
 * manager's container that holds the march. The troop's state machine, executor and lion display
 * are components that are dropped and rebuilt along with its object.
 */
#include "map/March.h"

#include "camera/GameCamera.h"
#include "map/MapEntityMgr.h"
#include "map/MapMarchMgr.h"
#include "map/marches/FootPrintEntity.h"
#include "map/marches/MarchExecutor.h"
#include "map/marches/MarchFSMComponent.h"
#include "map/marches/MarchLionHUDComponent.h"
#include "model/map/MathUtiExtensions.h"
#include "ui/UIUtil.h"

namespace KorvGame::Map {

// ---- the line ----

template <class E>
void March::CreateEntity(std::shared_ptr<E> entity, Delegate<void(std::shared_ptr<E>)> complete) {
  HOTFIX(this, entity, complete);
  // Set before Create, since the callback can already run inside that call.
  loading_ = entity;
  entity->Create(EntityVO, {this, [this, complete](bool isLoaded) {
                              // Cleared before complete runs, because complete may start loading
                              // the troop and set loading_ again; clearing it afterwards would
                              // lose track of the troop.
                              const auto made = std::static_pointer_cast<E>(std::exchange(loading_, nullptr));
                              if (isLoaded) return complete(made);
                              Debuger::LogError("Create " + ClassName<E>() + " Error!");
                              Entity::EntityBase::KeepForNow(made);
                              Loaded(false);
                            }});
}

void March::CreateMarch(MarchRootVOPtr vo, Delegate<void(bool)> complete) {
  HOTFIX(this, vo, complete);
  EntityVO = std::move(vo);
  // Answered once the troop has loaded, or as soon as either load fails.
  waiting_.push_back(std::move(complete));
  CreateEntity<FootPrintEntity>(std::make_shared<FootPrintEntity>(), [this](auto route) {
    FootPrint = route;
    CreateTroop();
  });
}

void March::CreateTroop() {
  HOTFIX(this);
  const auto troop = std::make_shared<MarchRootEntity>();
  troop->MarchOwner = this;  // a model that is known already is built inside the call
  CreateEntity<MarchRootEntity>(troop, [this](auto made) {
    MarchRoot = made;
    Loaded(true);
  });
}

void March::WhenLoaded(Delegate<void(bool)> complete) {
  HOTFIX(this, complete);
  // Loaded(true) has already gone by once MarchRoot is set, so a late caller is answered here and
  // not left in the list.
  MarchRoot ? complete(true) : waiting_.push_back(std::move(complete));
}

void March::Loaded(bool isWhole) {
  HOTFIX(this, isWhole);
  // The list is emptied first, so a callback may end the march or add a new waiter without
  // disturbing this loop.
  for (auto& complete : std::exchange(waiting_, {})) complete(isWhole);
}

void March::UpdateMarch(MarchRootVOPtr vo) {
  HOTFIX(this, vo);
  EntityVO = vo;
  // An entity that still loads is only given the record, so that it is built from the newest one.
  if (loading_) static_cast<Entity::Entity<MarchRootVO>&>(*loading_).SetEntityVO(vo);
  if (FootPrint) FootPrint->UpdateEntity(vo);
  if (MarchRoot) MarchRoot->UpdateEntity(vo);
  // An update also brings back a march that was hidden.
  Show();
}

void March::Show() {
  HOTFIX(this);
  if (FootPrint) FootPrint->Show();
  if (MarchRoot) MarchRoot->Show();
  isShow_ = true;
}

void March::Hide() {
  HOTFIX(this);
  HideLine();
  if (MarchRoot) MarchRoot->Hide();
  isShow_ = false;
}

void March::HideLine() {
  HOTFIX(this);
  if (FootPrint) FootPrint->Hide();
}

bool March::IsAction() const {
  HOTFIX(this);
  return MarchRoot && MarchRoot->IsAction();
}

bool March::IsEntirelyRelease() const {
  HOTFIX(this);
  const auto isOn = [](const auto& entity) { return entity && entity->EntityObj && entity->EntityObj->ActiveSelf(); };
  // One of the two without an active object is enough for true.
  return !isOn(FootPrint) || !isOn(MarchRoot);
}

bool March::IsInView() const {
  HOTFIX(this);
  if (!EntityVO || !GameCamera::SceneCamera) return false;
  // The whole route is tested against a circle round the camera, not the troop's place on it. With
  // a Radius of 10 the circle reaches 8.
  return MathUtiExtensions::LineInterCircle(GameCamera::SceneCamera->Object()->Position(), 0.8f * GameCamera::Radius(),
                                            EntityVO->WorldStartPos, EntityVO->WorldTargetPos);
}

void March::DelayRemove() {
  HOTFIX(this);
  // The exchange lets only the first call through. Finish later reads the same flag to know that
  // the march is in delayed_.
  if (!std::exchange(isDelayRemove_, true)) MapMarchMgr::Instance()->RemoveFromDic(this);
}

void March::EndActionLater() {
  HOTFIX(this);
  const auto end = [this] {
    // A troop still striking goes on to Done. One whose objects were freed has no state machine
    // left to finish it, so the march ends here. In another state it has moved on and is left
    // alone.
    if (IsAction()) return MarchRoot->FSMComponent->ChangeState(MarchState::Done);
    if (!MarchRoot->FSMComponent) Finish();  // it has gone out of view meanwhile
  };
  TimeDataMgr::Instance()->DelayedExecute(MarchConfig::ActionTime, {this, end});
}

// By its own walk, or when the server says so: whichever comes first.
void March::Finish() {
  HOTFIX(this);
  auto* all = MapMarchMgr::Instance();
  // Comes before the calls below, which clear EntityVO.
  if (EntityVO->ActionType == MarchActionType::Reinforce && EntityVO->StepType == MarchStepType::Forward &&
      EntityVO->IsFromSelf())
    ToastOfKey("AidArrived");
  // The branches follow where the March is stored. A delayed one is ended by pointer, because its
  // id no longer leads to it in marchDict.
  if (EntityVO->ActionType == MarchActionType::PVEStageAttack)
    all->DestroyPVEMarch(EntityVO->ServerID());
  else if (isDelayRemove_)
    all->DestroyDelayed(this);
  else
    all->DestroyMapMarch(EntityVO->ServerID());
}

void March::DestroyMarch(bool isRemove) {
  HOTFIX(this, isRemove);
  if (FootPrint) FootPrint->Destroy(isRemove);
  if (MarchRoot) MarchRoot->Destroy(isRemove);
  if (NextNodeMarch) NextNodeMarch->Show();
  if (!isRemove) return;
  // An entity that still loads is in neither FootPrint nor MarchRoot, so it is ended separately.
  if (loading_) loading_->Destroy(true);
  // Both members are empty from here on, while the tuple keeps the entities alive past this call.
  Entity::EntityBase::KeepForNow(std::make_shared<std::tuple<decltype(FootPrint), decltype(MarchRoot)>>(
      std::exchange(FootPrint, nullptr), std::exchange(MarchRoot, nullptr)));
  EntityVO = nullptr;
  NextNodeMarch = nullptr;
  EndLife();
}

// ---- its troop ----

void MarchRootEntity::Create(MarchRootVOPtr vo, LoadComplete loadComplete) {
  HOTFIX(this, vo, loadComplete);
  Entity::Create(std::move(vo), /*isUsePool=*/true, std::move(loadComplete));
}

std::string MarchRootEntity::GetResPath() {
  HOTFIX(this);
  return "Prefabs/Scene/Map/Ground/March";
}

void MarchRootEntity::InitEntity() {
  HOTFIX(this);
  EntityObj->SetParent(MapEntityMgr::MapMarchRoot(), /*keepWorld=*/false);
  EntityObj->SetPosition({0, 0, kDepth});
  EntityObj->SetName(std::to_string(EntityVO()->ServerID()));  // by which a tap finds the march
  InitMarchRootComponent();
}

void MarchRootEntity::InitMarchRootComponent() {
  HOTFIX(this);
  FSMComponent = AddComponent<MarchFSMComponent>(std::make_unique<MarchFSMComponent>(this));
  // When the components are rebuilt, an earlier lion display is removed first; a record without
  // LionPetInfo then leaves none.
  RemoveComponent<MarchLionHUDComponent>();
  hudComponent = EntityVO()->LionPetInfo
                     ? AddComponent<MarchLionHUDComponent>(std::make_unique<MarchLionHUDComponent>(this))
                     : nullptr;
  ExecutorComponent = AddComponent<MarchExecutorComponent>(std::make_unique<MarchExecutorComponent>(this));
}

void MarchRootEntity::UpdateEntity(MarchRootVOPtr vo) {
  HOTFIX(this, vo);
  if (!vo) return;
  // Read before SetEntityVO replaces it, as the turn below depends on the old step.
  const MarchRootVOPtr before = EntityVO();
  SetEntityVO(vo);
  if (!EntityObj) {
    // Without an object the troop has to be built again, for instance after it was freed out of
    // view. If that does not finish inside the call, InitEntity adds the components later.
    Entity::UpdateEntity(vo);
    Entity::Show();
    if (!EntityObj) return;
  } else if (before && before->ServerID() == vo->ServerID() && vo->IsBack) {
    vo->WorldStartPos = EntityObj->Position();  // it turns where it stands
    // Only the change from Forward calls OnReturn; a further record on the way home does not start
    // the turn again.
    if (before->StepType == MarchStepType::Forward && FSMComponent) FSMComponent->OnReturn();
  }
  if (ExecutorComponent) return ExecutorComponent->UpdateExecutor();
  InitMarchRootComponent();
  InitComponent();
}

void MarchRootEntity::UpdateLionHUDPos(Vec3 pos) {
  HOTFIX(this, pos);
  if (!hudComponent) return;
  if (EntityVO()->LionPetInfo) return hudComponent->UpdateHudPos(pos);
  // The display is taken away at the first position update after LionPetInfo has left the record.
  RemoveComponent<MarchLionHUDComponent>();
  hudComponent = nullptr;
}

// Its own object stays on, and walks on.
void MarchRootEntity::Hide() {
  HOTFIX(this);
  // Figures that load later read this flag in ArmyEntity::InitEntity and start clear.
  IsHidden = true;
  if (ExecutorComponent) ExecutorComponent->Hide();
  if (hudComponent) hudComponent->Hide();
}

void MarchRootEntity::Show() {
  HOTFIX(this);
  IsHidden = false;
  if (ExecutorComponent) ExecutorComponent->Show();
  if (hudComponent) hudComponent->Show();
}

bool MarchRootEntity::IsAction() const {
  HOTFIX(this);
  return FSMComponent && FSMComponent->IsCurrentState(MarchState::Action);
}

void MarchRootEntity::OnAction() {
  HOTFIX(this);
  if (FSMComponent) FSMComponent->OnAction();
}

SceneObject* MarchRootEntity::Holder() const {
  HOTFIX(this);
  // Once the object is freed, the one remembered by Destroy takes its place, until the data is
  // destroyed too.
  return (EntityObj ? EntityObj : LastTransform).Get();
}

void MarchRootEntity::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  if (EntityObj) LastTransform = EntityObj;
  // Held here because Dispose needs the record after the base class's Destroy.
  const MarchRootVOPtr vo = EntityVO();
  Entity::Destroy(isDestroyData);
  // The empty pointers make IsAction false and let the next UpdateEntity build the components
  // again.
  FSMComponent = nullptr;
  ExecutorComponent = nullptr;
  hudComponent = nullptr;
  if (!isDestroyData) return;
  MarchOwner = nullptr;
  LastTransform = nullptr;
  if (vo) vo->Dispose();
}

}  // namespace KorvGame::Map
