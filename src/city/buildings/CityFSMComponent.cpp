/*
 * Runs the state machine of a city building, which turns the State in its record into effects,
 * sounds, displays and notices. Refresh compares the record with the current state and calls
 * ChangeState when they differ; scripted steps of the states call it as well. Each state does its
 * visible work on entering and leaving, with steps shared through BuildState. The states hold
 * hardly any data: they read the record through the machine's owner, so the owner must be there
 * whenever a state runs.
 */
#include "city/buildings/CityFSMComponent.h"

#include "assets/EffectMgr.h"
#include "city/buildings/CityDisplays.h"
#include "config/CityTables.h"
#include "core/AppFacade.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/AudioManager.h"
#include "util/BaseCalls.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

using FSM::StateArgs;

using CityStateMachine = FSM::StateMachine<CityState, CityFSMComponent>;
KORV_BASE_CALL(CityStateMachine, ChangeState)

namespace {

void PlaySound(GameSoundEnum sound) {
  AudioManager::Instance()->PlaySound(sound);
}
// A display that a kind of building doesn't have is passed over.
void ShowProgress(const CityEntity& building, bool isShown) {
  if (building.Progress) isShown ? building.Progress->ShowView() : building.Progress->HideView();
}
void ShowTip(const CityEntity& building, TipType tip) {
  if (building.Tip) building.Tip->SetActive(tip);
}

void AddEffect(const CityEntityVO& vo, const std::string& path, Vec3 at) {
  EffectMgr::Instance()->AddEffect(path, vo.EntityTrans.Get(), at);
}
// Finds the effect by the path and object it was added with, so both ends of a state have to name
// the same path.
void RemoveEffect(const CityEntityVO& vo, const std::string& path) {
  EffectMgr::Instance()->RemoveEffect(path, vo.EntityTrans.Get());
}

}  // namespace

// What the states do.
class BuildState : public FSM::State<CityState, CityFSMComponent> {
 public:
  explicit BuildState(CityState state) : State(state) { HOTFIX_CONSTRUCTED(this, state); }

 protected:
  CityEntity& Building() const {
    HOTFIX(this);
    return *Machine->EntityOwner();
  }
  // Asked for anew at each use, because UpdateEntity can put in another record while a state
  // lasts. That is how the end of some work sees the new level.
  const CityEntityVOPtr& _vo() const {
    HOTFIX(this);
    return Building().EntityVO();
  }
  // Goes through the component, which also writes the new state into the record.
  void ChangeState(CityState state) const {
    HOTFIX(this, state);
    Machine->ChangeState(state);
  }

  // ---- construction and upgrade ----
  void BeginWork(const Notice<CityEntityVOPtr>& notice) {
    HOTFIX(this, notice);
    // EndWork compares with this. An upgrade that starts at level 4 is done if the record says 5
    // when the state is left, and was called off if it still says 4. A construction goes from 0 to
    // 1 in the same way.
    level_ = _vo()->Level;
    AddEffect(*_vo(), CityUtil::GetBuildEffect(_vo()->Type), {0, 0, -0.01f});
    PlaySound(GameSoundEnum::CITY_BUILD_BEGIN);
    ShowProgress(Building(), true);
    if (CityLockComponent* lock = HiddenLock()) lock->HideLocked();
    Notify(notice, _vo());
  }
  // Work that was called off ends without a higher level, and without a celebration.
  void EndWork(const Notice<CityEntityVOPtr>& notice) {
    // The level is judged from the record as it is on leaving, so the new record must be in place
    // before the state changes. A construction that was called off sends no notice from here; an
    // upgrade still reports its field.
    HOTFIX(this, notice);
    const bool isDone = _vo()->Level > level_;
    ShowTip(Building(), TipType::Null);
    RemoveEffect(*_vo(), CityUtil::GetBuildEffect(_vo()->Type));
    if (isDone) Celebrate();
    // Also needed if the bar has not loaded yet, since hiding it cancels the wish to show it.
    ShowProgress(Building(), false);
    if (CityLockComponent* lock = HiddenLock()) lock->ShowLocked();
    if (isDone)
      TellDone(notice);
    else if (SelfState == CityState::Upgrade)
      Notify(NotifyPublic::ADD_MODEIFY_RES_FIELD_DATA, _vo());  // the field yields again, as before
  }
  // A gold mine may be upgraded while it is locked.
  CityLockComponent* HiddenLock() const {
    // IsLocked is read again at the end of the work, so a building unlocked in the meantime
    // doesn't get its lock back.
    HOTFIX(this);
    return SelfState == CityState::Upgrade && _vo()->IsLocked ? Building().Lock : nullptr;
  }

  // What the client had no phase for.
  void GoOn() const {
    // Called on entering, so an immediate state is left at once and its celebration comes from
    // leaving it. A farm goes on to Product, a castle to Normal.
    HOTFIX(this);
    ChangeState(CityMgr::IsResField(_vo()->Type) ? CityState::Product : CityState::Normal);
  }
  void Appear(const Notice<CityEntityVOPtr>& notice) const {
    HOTFIX(this, notice);
    Celebrate();
    TellDone(notice);
  }

  void Celebrate() const {
    HOTFIX(this);
    EffectMgr::Instance()->PlayOnceEffect(EffectName::CityUpgrade, _vo()->EntityTrans.Get(), {0, 1, -0.02f}, 0.5f);
    PlaySound(GameSoundEnum::CITY_BUILD_COMPLETE);
  }
  void TellDone(const Notice<CityEntityVOPtr>& notice) const {
    HOTFIX(this, notice);
    // The field data goes out before the completion notice, so those who hear of the completion
    // come second. The castle's own notice follows an upgrade only, not a construction.
    Notify(NotifyPublic::ADD_MODEIFY_RES_FIELD_DATA, _vo());
    Notify(notice, _vo());
    if (notice == NotifyPublic::BUILD_UPGRADE_COMPLETE.name && _vo()->Type == BuildType::Castle)
      Notify(CityNotifyPublic::CASTLE_LEVEL_UP);
  }

  // ---- the end ----
  void BeginDismantling() const {
    HOTFIX(this);
    PlaySound(GameSoundEnum::CITY_BUILD_BEGIN);
    ShowProgress(Building(), true);
  }
  // Serves the immediate dismantling too, where no bar was put up by this state; hiding it then
  // changes nothing that matters to the steps after it.
  void EndDismantling() const {
    HOTFIX(this);
    PlaySound(GameSoundEnum::CITY_BUILD_COMPLETE);
    ShowProgress(Building(), false);
    Notify(NotifyPublic::REMOVE_RES_FIELD_DATA, _vo());
  }
  // At the end of the next frame, since the building's components still run.
  void Leave() const {
    HOTFIX(this);
    // Captures the id and not the state or the building, either of which may be gone by then. The
    // building is looked up again and left standing if its state is no longer Null.
    TimeDataMgr::Instance()->ExecuteForNextFrame([id = _vo()->ServerID()] {
      CityEntity* building = CityMgr::GetEntityBySID(id);
      if (!building || building->EntityVO()->State != CityState::Null) return;
      // Else windows that ask the store would take it for standing until the next visit to the map.
      const int plot = building->EntityVO()->PositionID;
      const auto stored = ServerDataMgr::Instance()->GetBuildInfo(plot);
      // The plot may already hold another building. If number 7 leaves and the store lists number
      // 9 there, that entry stays.
      if (stored && stored->id() == id) ServerDataMgr::Instance()->RemoveBuildInfo(plot);
      CityMgr::DestroyEntity(building);
    });
  }

  // ---- in between ----
  bool ShowsIdle() const {
    HOTFIX(this);
    return _vo()->BuildData->isproducting() == 1 && _vo()->Level > 0;
  }
  void Idle() const {
    HOTFIX(this);
    // Comes before the early return, so a building without an idle effect still gets its help
    // marker checked.
    if (Building().Help) Building().Help->CheckCtrlUnionHelpMember();  // its own work has hidden who waits
    if (!ShowsIdle()) return;
    // Hurt soldiers take precedence over the idle effect, and show even on a locked hospital.
    if (_vo()->Type == BuildType::Hospital && UserDataMgr::Instance()->IsOwnHurtSoldier())
      AddEffect(*_vo(), EffectName::HaveHurtSoldier, {0, 0, -0.01f});
    else if (!_vo()->IsLocked)
      AddEffect(*_vo(), EffectName::BuildIdle, {0, 0, -1});
  }
  void EndIdling() const {
    HOTFIX(this);
    if (!ShowsIdle()) return;
    RemoveEffect(*_vo(), EffectName::BuildIdle);
    // Goes by the kind and not by whether there are hurt soldiers now, since they may have healed
    // since the effect was added.
    if (_vo()->Type == BuildType::Hospital) RemoveEffect(*_vo(), EffectName::HaveHurtSoldier);
  }
  // Fields work without a sign of it, until there is something to harvest.
  void ShowProduct(bool isProduct) const {
    HOTFIX(this, isProduct);
    // The gold mine is a field by kind but goes on, and so shows its work like a barracks.
    if (CityMgr::IsResField(_vo()->Type) && _vo()->Type != BuildType::GoldMine) return;
    // Only the beginning is held back by a lock. The end passes, so that a building locked while
    // it worked still loses its bar.
    if (isProduct && _vo()->IsLocked) return;
    if (Building().Product) Building().Product->UpdateProductState(isProduct);
    if (_vo()->Type != BuildType::WonderLand) ShowProgress(Building(), isProduct);
    Notify(isProduct ? NotifyPublic::BUILD_PRODUCT : NotifyPublic::BUILD_PRODUCT_COMPLETE, _vo());
  }
  // Entering passes the tip and true, leaving passes Null and false, which restores the normal
  // look. The notice goes out for the beginning alone.
  void ShowHarvest(TipType tip, bool isHarvest) const {
    HOTFIX(this, tip, isHarvest);
    ShowTip(Building(), tip);
    if (Building().Res) Building().Res->UpdateResState(isHarvest);
    if (isHarvest) Notify(NotifyPublic::BUILD_HARVEST_STATE, _vo());
  }

 private:
  // Construct and Upgrade each have their own copy, which means something only between entering
  // and leaving.
  int level_ = 0;  // before the work
};

// What each state begins and ends with. Every one has steps of its own, which scripts can replace one by one.
#define BUILD_STATE(Name, enter, exit, ...)                              \
  class Name##State : public BuildState {                                \
   public:                                                               \
    Name##State() : BuildState(CityState::Name) {}                       \
    void Enter(const StateArgs& args) override {                         \
      HOTFIX(this, args);                                                \
      enter;                                                             \
    }                                                                    \
    void Execute(const StateArgs& args) override { HOTFIX(this, args); } \
    void Exit(const StateArgs& args) override {                          \
      HOTFIX(this, args);                                                \
      exit;                                                              \
    }                                                                    \
                                                                         \
   private:                                                              \
    __VA_ARGS__                                                          \
  };

// The lasting states begin on entering and clean up on leaving, while the immediate ones merely
// move on when entered and do the rest on leaving. DismantleImmediate, for example, changes to
// Null at once, its exit ends the dismantling, and Null then has the building removed.
BUILD_STATE(Null, Leave(), )
BUILD_STATE(Normal, Idle(), EndIdling())
BUILD_STATE(Construct, BeginWork(NotifyPublic::BUILD_CONSTRUCT), EndWork(NotifyPublic::BUILD_CONSTRUCT_COMPLETE))
BUILD_STATE(ConstructImmediate, GoOn(), Appear(NotifyPublic::BUILD_CONSTRUCT_COMPLETE))
BUILD_STATE(Upgrade, BeginWork(NotifyPublic::BUILD_UPGRADE), EndWork(NotifyPublic::BUILD_UPGRADE_COMPLETE))
BUILD_STATE(UpgradeImmediate, GoOn(), Appear(NotifyPublic::BUILD_UPGRADE_COMPLETE))
BUILD_STATE(Dismantle, BeginDismantling(), EndDismantling())
BUILD_STATE(DismantleImmediate, ChangeState(CityState::Null), EndDismantling())
BUILD_STATE(Product, ShowProduct(true), ShowProduct(false))
BUILD_STATE(Harvest, ShowHarvest(GetHarvestTip(), true), ShowHarvest(TipType::Null, false),
            TipType GetHarvestTip() const;)
BUILD_STATE(Lock, , )  // its display shows the lock by itself

TipType HarvestState::GetHarvestTip() const {
  HOTFIX(this);
  constexpr std::pair<BuildType, TipType> kTips[] = {{BuildType::Farm, TipType::Food},
                                                     {BuildType::Sawmill, TipType::Wood},
                                                     {BuildType::IronMine, TipType::Iron},
                                                     {BuildType::SilverMine, TipType::Silver},
                                                     {BuildType::GoldMine, TipType::Gold}};
  // Barracks are several kinds, so they are asked for by a test and not listed in the table. A
  // farm gets Food from the table; a kind found in neither gets Null, which means no tip.
  if (CityMgr::IsBarrack(_vo()->Type)) return TipType::Soldier;
  for (auto [type, tip] : kTips)
    if (_vo()->Type == type) return tip;
  return TipType::Null;
}

CityFSMComponent::CityFSMComponent(CityEntity* entity) : entityOwner_(entity) {
  const auto add = [this]<class... S>(std::tuple<S...>*) { (AddState(std::make_unique<S>()), ...); };
  // The null pointer is never followed; it only carries the list of types, from which one object
  // of each state is made. A new state has to be added here too, or the machine has no object for
  // it.
  add((std::tuple<NullState, NormalState, ConstructState, ConstructImmediateState, UpgradeState, UpgradeImmediateState,
                  DismantleState, DismantleImmediateState, ProductState, HarvestState, LockState>*)nullptr);
  HOTFIX_CONSTRUCTED(this, entity);
}

CityEntity* CityFSMComponent::EntityOwner() const {
  HOTFIX(this);
  return entityOwner_.Get();
}

void CityFSMComponent::Init() {
  HOTFIX(this);
  // Starts from the state in the record, so a building first shown in the middle of an upgrade
  // begins with Upgrade.
  Initialize(EntityOwner()->EntityVO()->State, this);
}

void CityFSMComponent::Refresh() {
  HOTFIX(this);
  const CityState state = EntityOwner()->EntityVO()->State;
  // A record that brings the same state must not start it again, or each update during an upgrade
  // would end and restart the work, with its sounds and notices.
  if (!IsCurrentState(state)) ChangeState(state);
}

void CityFSMComponent::ChangeState(CityState state, const FSM::StateArgs& args) {
  HOTFIX(this, state, args);
  // Written first, so steps that run during the change already read the new state, and the next
  // Refresh finds record and machine in agreement.
  EntityOwner()->EntityVO()->State = state;
  StateMachine::ChangeState(state, args);
}

void CityFSMComponent::Update() {
  HOTFIX(this);
  UpdateState();
}

void CityFSMComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // The current state is not left here, so no closing sounds or notices follow. Once the owner is
  // dropped no state may run, because each reaches its building through it.
  if (isDestroyData) entityOwner_ = nullptr;
}

}  // namespace KorvGame
