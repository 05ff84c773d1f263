/*
 * Runs a building through its states, from construction over work and harvest to removal, and
 * shows each change with effects, sounds, displays and notices. The current state is kept twice,
 * in the machine and in the building's data: ChangeState writes both, and Refresh brings the
 * machine after data that was changed elsewhere. Most of the work is done on entering and leaving
 * a state, with the shared parts in BuildState. The immediate states move on as soon as they are
 * entered and do their work on the way out.
 */
#include "city/CityFSMComponent.h"

#include "assets/EffectMgr.h"
#include "city/CityDisplays.h"
#include "city/CityMgr.h"
#include "city/CityNotifyPublic.h"
#include "core/AppFacade.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/AudioManager.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

using FSM::StateArgs;

// What the states have in common. A display that a kind of building doesn't have is passed over.
class BuildState : public FSM::State<CityState, CityFSMComponent> {
 public:
  using State::State;

 protected:
  CityEntity& Building() const { return *Machine->EntityOwner(); }
  const CityEntityVOPtr& _vo() const { return Building().EntityVO(); }
  bool Is(BuildType type) const { return _vo()->Type == type; }

  // The types come from the notice alone; type_identity_t keeps the values out of the deduction,
  // so they may convert to what the notice carries.
  template <class... A>
  void Tell(const Notice<A...>& notice, const std::type_identity_t<A>&... values) const {
    AppFacade::Instance()->SendNotification(notice, values...);
  }
  void TellOf(const Notice<CityEntityVOPtr>& notice) const { Tell(notice, _vo()); }
  static void Sound(GameSoundEnum sound) { AudioManager::Instance()->PlaySound(sound); }

  void AddEffect(const std::string& path, Vec3 at) const {
    EffectMgr::Instance()->AddEffect(path, _vo()->EntityTrans.Get(), at);
  }
  void RemoveEffect(const std::string& path) const {
    EffectMgr::Instance()->RemoveEffect(path, _vo()->EntityTrans.Get());
  }
  void ShowProgress(bool isShown) const {
    if (CityProgressComponent* progress = Building().Progress) isShown ? progress->ShowView() : progress->HideView();
  }
  void ShowTip(TipType tip) const {
    if (Building().Tip) Building().Tip->SetActive(tip);
  }

  // ---- construction and upgrade ----
  void BeginWork(const Notice<CityEntityVOPtr>& notice) {
    HOTFIX(this, notice);
    // Kept until EndWork. The machine owns one object per state, so the value lasts from entering
    // to leaving.
    level_ = _vo()->Level;
    AddEffect(CityUtil::GetBuildEffect(_vo()->Type), {0, 0, -0.01f});
    Sound(GameSoundEnum::CITY_BUILD_BEGIN);
    ShowProgress(true);
    // A locked building shows its bar in place of the lock while it is upgraded; EndWork brings
    // the lock back if it is still locked.
    if (_vo()->IsLocked && Is(CityState::Upgrade) && Building().Lock) Building().Lock->HideLocked();
    TellOf(notice);
  }
  // Work that was called off ends without a higher level, and without a celebration.
  void EndWork(const Notice<CityEntityVOPtr>& notice) {
    HOTFIX(this, notice);
    // Going from level 4 to 5 counts as done, while 4 to 4 was called off. The new level must
    // therefore be in the data before the state changes.
    const bool isDone = _vo()->Level > level_;
    ShowTip(TipType::Null);
    RemoveEffect(CityUtil::GetBuildEffect(_vo()->Type));
    if (isDone) Celebrate();
    ShowProgress(false);
    if (_vo()->IsLocked && Is(CityState::Upgrade) && Building().Lock) Building().Lock->ShowLocked();
    if (isDone)
      TellDone(notice);
    else if (Is(CityState::Upgrade))
      TellOf(NotifyPublic::ADD_MODEIFY_RES_FIELD_DATA);  // the field yields again, as before
  }
  void Celebrate() const {
    HOTFIX(this);
    EffectMgr::Instance()->PlayOnceEffect(EffectName::CityUpgrade, _vo()->EntityTrans.Get(), {0, 1, -0.02f}, 0.5f);
    Sound(GameSoundEnum::CITY_BUILD_COMPLETE);
  }
  void TellDone(const Notice<CityEntityVOPtr>& notice) const {
    HOTFIX(this, notice);
    TellOf(NotifyPublic::ADD_MODEIFY_RES_FIELD_DATA);
    TellOf(notice);
    // Only a finished upgrade of the castle counts as its level up; the same path after a
    // construction sends no such notice.
    if (notice == NotifyPublic::BUILD_UPGRADE_COMPLETE.name && Is(BuildType::Castle))
      Tell(CityNotifyPublic::CASTLE_LEVEL_UP);
  }
  // Resource fields go straight on to producing, while other buildings wait in Normal.
  void GoOn() const {
    HOTFIX(this);
    Machine->ChangeState(CityMgr::IsResField(_vo()->Type) ? CityState::Product : CityState::Normal);
  }

 private:
  bool Is(CityState state) const { return SelfState == state; }
  int level_ = 0;  // before the work
};

// The building goes: at the end of the next frame, since its components still run.
class NullState : public BuildState {
 public:
  NullState() : BuildState(CityState::Null) {}
  void Enter(const StateArgs& args) override {
    HOTFIX(this, args);
    // Only the id is captured, since the building may be gone by the time this runs; it is looked
    // up again then.
    TimeDataMgr::Instance()->ExecuteForNextFrame([id = _vo()->ServerID()] {
      CityEntity* building = CityMgr::GetEntityBySID(id);
      // A building that has been given another state in the meantime stays.
      if (!building || building->EntityVO()->State != CityState::Null) return;
      // Else it would stand there again after the next visit to the map.
      const int plot = building->EntityVO()->PositionID;
      // The plot may already hold the data of another building, so its entry is removed only if
      // the id is still the same.
      const auto stored = ServerDataMgr::Instance()->GetBuildInfo(plot);
      if (stored && stored->id() == id) ServerDataMgr::Instance()->RemoveBuildInfo(plot);
      // Comes last, because the plot is read from the building's own data.
      CityMgr::DestroyEntity(building);
    });
  }
};

class NormalState : public BuildState {
 public:
  NormalState() : BuildState(CityState::Normal) {}
  void Enter(const StateArgs& args) override {
    HOTFIX(this, args);
    if (!ShowsIdle()) return;
    // Wounded soldiers are shown even in a locked hospital; the idle effect needs an unlocked
    // building.
    if (Is(BuildType::Hospital) && UserDataMgr::Instance()->IsOwnHurtSoldier())
      AddEffect(EffectName::HaveHurtSoldier, {0, 0, -0.01f});
    else if (!_vo()->IsLocked)
      AddEffect(EffectName::BuildIdle, {0, 0, -1});
  }
  void Exit(const StateArgs& args) override {
    HOTFIX(this, args);
    if (!ShowsIdle()) return;
    // Wounded soldiers or the lock may have changed since Enter chose an effect, so a hospital has
    // both removed.
    RemoveEffect(EffectName::BuildIdle);
    if (Is(BuildType::Hospital)) RemoveEffect(EffectName::HaveHurtSoldier);
  }

 private:
  // Only for kinds that the building's table marks as producing, and not before the first level is
  // built.
  bool ShowsIdle() const { return _vo()->BuildData->isproducting() == 1 && _vo()->Level > 0; }
};

class ConstructState : public BuildState {
 public:
  ConstructState() : BuildState(CityState::Construct) {}
  void Enter(const StateArgs& args) override {
    HOTFIX(this, args);
    BeginWork(NotifyPublic::BUILD_CONSTRUCT);
  }
  void Exit(const StateArgs& args) override {
    HOTFIX(this, args);
    EndWork(NotifyPublic::BUILD_CONSTRUCT_COMPLETE);
  }
};

class ConstructImmediateState : public BuildState {
 public:
  ConstructImmediateState() : BuildState(CityState::ConstructImmediate) {}
  void Enter(const StateArgs& args) override {
    HOTFIX(this, args);
    // Changes the state while this one is still being entered, so nobody finds the building
    // resting here; the celebration follows in Exit.
    GoOn();
  }
  void Exit(const StateArgs& args) override {
    HOTFIX(this, args);
    // No comparison of levels as in EndWork: an immediate construction counts as done whenever
    // this state is left.
    Celebrate();
    TellDone(NotifyPublic::BUILD_CONSTRUCT_COMPLETE);
  }
};

class UpgradeState : public BuildState {
 public:
  UpgradeState() : BuildState(CityState::Upgrade) {}
  void Enter(const StateArgs& args) override {
    HOTFIX(this, args);
    BeginWork(NotifyPublic::BUILD_UPGRADE);
  }
  void Exit(const StateArgs& args) override {
    HOTFIX(this, args);
    EndWork(NotifyPublic::BUILD_UPGRADE_COMPLETE);
  }
};

class UpgradeImmediateState : public BuildState {
 public:
  UpgradeImmediateState() : BuildState(CityState::UpgradeImmediate) {}
  void Enter(const StateArgs& args) override {
    HOTFIX(this, args);
    // As with immediate construction, the building is sent on to Product or Normal at once and
    // Exit does the rest.
    GoOn();
  }
  void Exit(const StateArgs& args) override {
    HOTFIX(this, args);
    Celebrate();
    TellDone(NotifyPublic::BUILD_UPGRADE_COMPLETE);
  }
};

class DismantleState : public BuildState {
 public:
  DismantleState() : BuildState(CityState::Dismantle) {}
  void Enter(const StateArgs& args) override {
    HOTFIX(this, args);
    Sound(GameSoundEnum::CITY_BUILD_BEGIN);
    ShowProgress(true);
  }
  void Exit(const StateArgs& args) override {
    HOTFIX(this, args);
    Sound(GameSoundEnum::CITY_BUILD_COMPLETE);
    ShowProgress(false);
    // Sent on leaving, while the building's data is still there; NullState destroys the building
    // in a later frame.
    TellOf(NotifyPublic::REMOVE_RES_FIELD_DATA);
  }
};

class DismantleImmediateState : public BuildState {
 public:
  DismantleImmediateState() : BuildState(CityState::DismantleImmediate) {}
  void Enter(const StateArgs& args) override {
    HOTFIX(this, args);
    // NullState then takes care of the removal, so both ways of dismantling end in the same place.
    Machine->ChangeState(CityState::Null);
  }
  void Exit(const StateArgs& args) override {
    HOTFIX(this, args);
    Sound(GameSoundEnum::CITY_BUILD_COMPLETE);
    TellOf(NotifyPublic::REMOVE_RES_FIELD_DATA);
  }
};

// Fields work without a sign of it, until there is something to harvest.
class ProductState : public BuildState {
 public:
  ProductState() : BuildState(CityState::Product) {}
  void Enter(const StateArgs& args) override {
    HOTFIX(this, args);
    // A locked building shows no work and sends no notice on entering, but leaving always goes
    // through Show.
    if (!_vo()->IsLocked) Show(true, NotifyPublic::BUILD_PRODUCT);
  }
  void Exit(const StateArgs& args) override {
    HOTFIX(this, args);
    Show(false, NotifyPublic::BUILD_PRODUCT_COMPLETE);
  }

 private:
  void Show(bool isProduct, const Notice<CityEntityVOPtr>& notice) {
    HOTFIX(this, isProduct, notice);
    // Farms and the other fields stop here, without a bar or a notice. The gold mine is a field
    // too, but is shown like a working building.
    if (CityMgr::IsResField(_vo()->Type) && !Is(BuildType::GoldMine)) return;
    if (Building().Product) Building().Product->UpdateProductState(isProduct);
    // A WonderLand gets no bar, yet its display and its listeners still learn of the work.
    if (!Is(BuildType::WonderLand)) ShowProgress(isProduct);
    TellOf(notice);
  }
};

class HarvestState : public BuildState {
 public:
  HarvestState() : BuildState(CityState::Harvest) {}
  void Enter(const StateArgs& args) override {
    HOTFIX(this, args);
    // The tip and the full look of the field are switched on together here and off together in
    // Exit.
    Show(GetHarvestTip(), true);
    TellOf(NotifyPublic::BUILD_HARVEST_STATE);
  }
  void Exit(const StateArgs& args) override {
    HOTFIX(this, args);
    Show(TipType::Null, false);
  }

 private:
  void Show(TipType tip, bool isHarvest) {
    HOTFIX(this, tip, isHarvest);
    ShowTip(tip);
    if (Building().Res) Building().Res->UpdateResState(isHarvest);
  }
  TipType GetHarvestTip() const {
    HOTFIX(this);
    constexpr std::pair<BuildType, TipType> kTips[] = {{BuildType::Farm, TipType::Food},
                                                       {BuildType::Sawmill, TipType::Wood},
                                                       {BuildType::IronMine, TipType::Iron},
                                                       {BuildType::SilverMine, TipType::Silver},
                                                       {BuildType::GoldMine, TipType::Gold}};
    // Barracks are a group of types and are asked for first; the table below is for single types.
    // Anything found in neither gets Null, and so no picture.
    if (CityMgr::IsBarrack(_vo()->Type)) return TipType::Soldier;
    for (auto [type, tip] : kTips)
      if (Is(type)) return tip;
    return TipType::Null;
  }
};

// Its display shows the lock by itself.
class LockState : public BuildState {
 public:
  LockState() : BuildState(CityState::Lock) {}
};

CityFSMComponent::CityFSMComponent(CityEntity* entity) : entityOwner_(entity) {
  // The null pointer only carries the list of types into the lambda, and no tuple is ever made. A
  // new state must be added to this list, or the machine won't have it.
  const auto add = [this]<class... S>(std::tuple<S...>*) { (AddState(std::make_unique<S>()), ...); };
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
  // Starts from the state in the data, so a building that is loaded in the middle of an upgrade
  // begins in Upgrade.
  Initialize(EntityOwner()->EntityVO()->State, this);
}

void CityFSMComponent::Refresh() {
  HOTFIX(this);
  const CityState state = EntityOwner()->EntityVO()->State;
  // Without this check each refresh would ask for a change to the same state, which could repeat
  // its sounds and notices.
  if (!IsCurrentState(state)) ChangeState(state);
}

void CityFSMComponent::ChangeState(CityState state, const FSM::StateArgs& args) {
  HOTFIX(this, state, args);
  // Written before the machine switches, since an immediate state changes again inside its Enter.
  // For a field the data goes from ConstructImmediate to Product; written afterwards, the outer
  // call would put ConstructImmediate back.
  EntityOwner()->EntityVO()->State = state;
  StateMachine::ChangeState(state, args);
}

void CityFSMComponent::Update() {
  HOTFIX(this);
  UpdateState();
}

void CityFSMComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // The owner is let go only together with its data; otherwise the machine keeps it and can be
  // used again.
  if (isDestroyData) entityOwner_ = nullptr;
}

}  // namespace KorvGame
