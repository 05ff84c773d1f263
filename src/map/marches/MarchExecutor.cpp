/*
 * Builds and drives what is seen of a marching troop. The component at the end picks an executor
 * from the march's action in its Init and passes later updates, hiding, fighting and destruction
 * on to it. Init leads to CreateModel: an army overrides that and lines up several formations at
 * once, while a single figure overrides CreateModelFromResource and loads one model. Each executor
 * keeps the march data it was last given, so a turn can be found by comparing old with new.
 */
#include "map/marches/MarchExecutor.h"

#include "map/marches/ArmyFormation.h"
#include "util/ComUtil.h"

namespace KorvGame::Map {

void MarchExecutor::Init() {
  HOTFIX(this);
  CreateModel();
}

void MarchExecutor::CreateModel() {
  HOTFIX(this);
  CreateModelFromResource();
}

// ---- an army ----

// One formation for each type of soldier, one behind the other.
class ArmyExecutor : public MarchExecutor {
 public:
  explicit ArmyExecutor(MarchRootEntity* root) : rootVo(root->EntityVO()), rootEntity(root) {
    HOTFIX_CONSTRUCTED(this, root);
  }
  void CreateModel() override;
  void UpdateExecutor(const MarchRootVOPtr& vo) override;
  void FadeIn();

  void Show() override {
    HOTFIX(this);
    for (auto& formation : m_singleTypeFormations) formation->Show();
  }
  void Hide() override {
    HOTFIX(this);
    for (auto& formation : m_singleTypeFormations) formation->Hide();
  }
  void Action() override {
    HOTFIX(this);
    // The offset is three tenths of the whole way, taken from the tile positions: a way of (10, 0)
    // gives (3, 0). It grows with the length of the march.
    for (auto& formation : m_singleTypeFormations)
      formation->Action((rootVo->TargetPos - rootVo->StartPos) * 0.3f, 0.3f);
  }
  void Destroy() override {
    HOTFIX(this);
    // The list is emptied before the first formation is destroyed, so a second Destroy finds
    // nothing left to do.
    for (auto& formation : std::exchange(m_singleTypeFormations, {})) formation->Destroy();
    MarchExecutor::Destroy();
  }

 private:
  // Only kinds listed in TroopsData walk. Wounded of a kind that has no entry there are left out.
  std::vector<MarchSoldierTypeInfo> GroupsWithWounded() const;

  MarchRootVOPtr rootVo;
  Ref<MarchRootEntity> rootEntity;
  std::vector<std::unique_ptr<MarchFormation>> m_singleTypeFormations;
};

// The wounded walk along. They are added to copies: the troop's details count only those who can fight.
std::vector<MarchSoldierTypeInfo> ArmyExecutor::GroupsWithWounded() const {
  HOTFIX(this);
  MarchSoldierMap walking;
  for (auto& [id, kind] : rootVo->TroopsData->TroopDic) {
    // Map and local share one new copy, so adding to it changes what walks but not the troop's own
    // data. With 100 fit and 20 hurt the copy says 120.
    const auto all = walking[id] = std::make_shared<MarchSoliderInfoVO>(*kind);
    if (const auto hurt = rootVo->HurtTroopsData->TroopDic.Get(id)) all->TotolNum += hurt->TotolNum;
  }
  return MarchSoldierTotalInfo(walking).SoldierTypeInfos;
}

void ArmyExecutor::CreateModel() {
  HOTFIX(this);
  const auto groups = GroupsWithWounded();
  const bool hasInfantry = std::ranges::count(groups, SoldierType::Infantry, &MarchSoldierTypeInfo::MarchSoldierType);
  // Running totals over the formations placed so far: the length of the column, its rows and its
  // figures. Their order in groups is therefore the order of the column from the head back.
  float length = 0;
  int rows = 0, figures = 0;
  for (const MarchSoldierTypeInfo& group : groups) {
    auto data = ArmyFormationData::Of(group.MarchSoldierType);
    // A kind without formation data is skipped before the totals change, so it leaves no gap in
    // the column.
    if (!data) continue;
    // With infantry in the army, cavalry starts its index at four for each row already placed:
    // after 3 rows that is 12. Without infantry it starts at 0.
    if (group.MarchSoldierType == SoldierType::Cavalry) data->ArrangeIndex = hasInfantry ? rows * 4 : 0;
    if (group.MarchSoldierType == SoldierType::Chariot) data->UnitColumnCount = group.SingleTypeColumnNum;
    data->UnitRowCount = group.SingleTypeRowNum;
    // Taken before this group's own length is added: the first formation gets 0, the next one the
    // length of the first with its spacing.
    data->DistanceToHead = length;
    // Asked only after the row and column counts are set. The sum handed to the formation below
    // includes its own figures.
    figures += data->UnitTotalCount();
    rows += data->UnitRowCount;
    // Two rows at an interval of 0.5 add 1 plus ColumnSpacing. The last group adds its spacing
    // too.
    length += float(data->UnitRowCount) * data->UnitRowInterval + ArmyFormationData::ColumnSpacing;
    // Moving gives the data away, so everything that reads it has to stand above.
    m_singleTypeFormations.push_back(std::make_unique<ArmyFormation>(rootEntity.Get(), std::move(data), figures));
  }
  // The marker goes half the column's length back from the head, against the heading.
  rootEntity->UpdateLionHUDPos(HeadingOf(*rootVo) * (-length / 2));
  for (auto& formation : m_singleTypeFormations) formation->Init();
}

void ArmyExecutor::UpdateExecutor(const MarchRootVOPtr& vo) {
  HOTFIX(this, vo);
  // A march has turned when its ends have changed places. This needs the old data, so it must be
  // worked out before rootVo is replaced below.
  const bool hasTurned = rootVo->StartPos == vo->TargetPos && rootVo->TargetPos == vo->StartPos;
  if (hasTurned && !m_singleTypeFormations.empty()) {
    for (auto& formation : m_singleTypeFormations) formation->ResetPosition(vo);
    // Here the marker goes back half the distance from the head to the last formation: if that one
    // begins 6 behind, the marker sits 3 behind.
    rootEntity->UpdateLionHUDPos(HeadingOf(*vo) * (-m_singleTypeFormations.back()->Data().DistanceToHead / 2));
  }
  rootVo = vo;
  for (auto& formation : m_singleTypeFormations) formation->UpdateFormation(vo);
}

// Each formation appears where the head began.
void ArmyExecutor::FadeIn() {
  HOTFIX(this);
  if (rootVo->StepType != MarchStepType::Forward) return;
  for (auto& formation : m_singleTypeFormations) {
    formation->Hide();
    // The delay is the time the march needs to cover the gap: 6 behind the head at speed 2 makes
    // 3. A speed of 0 gives no delay instead of a division by zero.
    formation->FadeIn(rootVo->Speed > 0 ? formation->Data().DistanceToHead / rootVo->Speed : 0);
  }
}

// ---- one figure for all ----

class SpecialArmEntity : public NpcEntity {
 public:
  // Must be set before Create, since InitEntity and StartEntity both read it. OneFigureExecutor
  // does so in its constructor.
  Ref<MarchRootEntity> rootEntity;

  void Create(MarchRootVOPtr vo, LoadComplete loadComplete) override {
    HOTFIX(this, vo, loadComplete);
    Entity::Create(std::move(vo), /*isUsePool=*/true, std::move(loadComplete));
  }
  void UpdateEntity(MarchRootVOPtr vo) override {
    HOTFIX(this, vo);
    NpcEntity::UpdateEntity(std::move(vo));
    // The new data may point another way, so the direction is handed to the animation again.
    InitAnimator();
  }

 protected:
  std::string GetResPath() override {
    HOTFIX(this);
    return "Prefabs/Scene/Map/Troops/Gather";
  }
  void InitEntity() override {
    HOTFIX(this);
    ComUtil::AttachIdentity(rootEntity->Holder(), EntityObj.Get());
    EntityObj->SetName(std::to_string(EntityVO()->ServerID()));
    EntityObj->SetLocalScale({0.5f, 0.5f, 0.5f});
    animControl = AddComponent<NpcAnimationController>(std::make_unique<NpcAnimationController>(this));
  }
  void StartEntity() override {
    HOTFIX(this);
    InitAnimator();
    // The troop may have been hidden while its model was still loading, and the new object has to
    // follow.
    if (rootEntity->IsHidden) Hide();
  }

 private:
  void InitAnimator() {
    HOTFIX(this);
    // An update can come before InitEntity has added the controller. It is skipped then, and
    // StartEntity sets the direction later.
    if (!animControl) return;
    animControl->TileDir = EntityVO()->WorldDir;
    animControl->ChangeAnimState();
  }

  Ref<NpcAnimationController> animControl;
};

// Also stands for caravans, and for whatever else is no army.
class GatherEntity : public SpecialArmEntity {
 protected:
  void InitEntity() override {
    HOTFIX(this);
    SpecialArmEntity::InitEntity();
    // Must follow the base call, which sets half size. The scout inherits this full size.
    EntityObj->SetLocalScale({1, 1, 1});
  }
};

class InvestgateEntity : public GatherEntity {
 protected:
  std::string GetResPath() override {
    HOTFIX(this);
    return "Prefabs/Scene/Map/Troops/Scout";
  }
};

// Holds the figure by value, so it lives exactly as long as the executor. A Figure needs a
// rootEntity field and the entity calls used below.
template <class Figure>
class OneFigureExecutor : public MarchExecutor {
 public:
  explicit OneFigureExecutor(MarchRootEntity* root) : rootVo(root->EntityVO()), rootEntity(root) {
    figure.rootEntity = root;
    HOTFIX_CONSTRUCTED(this, root);
  }
  void CreateModelFromResource() override {
    HOTFIX(this);
    // When loading fails OnLoaded is not called: ViewObj stays empty, and subclasses don't place
    // the marker.
    figure.Create(rootVo, {this, [this](bool isLoaded) {
                             if (isLoaded) OnLoaded();
                           }});
  }
  void UpdateExecutor(const MarchRootVOPtr& vo) override {
    HOTFIX(this, vo);
    rootVo = vo;
    figure.UpdateEntity(vo);
  }
  void Show() override {
    HOTFIX(this);
    figure.Show();
  }
  void Hide() override {
    HOTFIX(this);
    figure.Hide();
  }
  void Destroy() override {
    HOTFIX(this);
    MarchExecutor::Destroy();
    figure.Destroy(true);
  }

 protected:
  // Subclasses that extend this call it first, so ViewObj is set before their own steps.
  virtual void OnLoaded() {
    HOTFIX(this);
    ViewObj = figure.EntityObj;
  }

  MarchRootVOPtr rootVo;
  Ref<MarchRootEntity> rootEntity;
  Figure figure;
};

class GatherExecutor : public OneFigureExecutor<GatherEntity> {
 public:
  using OneFigureExecutor::OneFigureExecutor;

 protected:
  void OnLoaded() override {
    HOTFIX(this);
    OneFigureExecutor::OnLoaded();
    rootEntity->UpdateLionHUDPos({0.025f, 0.388f, -20});
  }
};

class InvestgateExecutor : public OneFigureExecutor<InvestgateEntity> {
 public:
  using OneFigureExecutor::OneFigureExecutor;
};

// ---- which of them ----

namespace {

// Returns an executor for every action. One that is neither in the list nor Recon becomes a
// gatherer, so a new kind of fighting march must be added to armies to be shown as soldiers.
std::unique_ptr<MarchExecutor> ExecutorFor(MarchRootEntity* troop) {
  using enum MarchActionType;
  constexpr MarchActionType armies[] = {
      Attack,          LaunchRallyAttack, PartakeRally,      PartakeRallyAttack, Reinforce,      Occupy,
      UnionGarrison,   MagicMineGarrison, UnionConstruct,    UnionDismantle,     PVEStageAttack, CasterGroupAidOut,
      ActorGroupAidTo, ActorGroupAidOut,  BeginGroupMonster, JoinGroupMonster};
  const MarchActionType action = troop->EntityVO()->ActionType;
  if (std::ranges::count(armies, action)) return std::make_unique<ArmyExecutor>(troop);
  if (action == Recon) return std::make_unique<InvestgateExecutor>(troop);
  return std::make_unique<GatherExecutor>(troop);
}

}  // namespace

MarchExecutorComponent::MarchExecutorComponent(MarchRootEntity* owner) : EntityOwner(owner) {
  HOTFIX_CONSTRUCTED(this, owner);
}

void MarchExecutorComponent::Init() {
  HOTFIX(this);
  // The action is read here only. Later updates go to the same executor even if the action in the
  // data changes.
  marchExecutor = ExecutorFor(EntityOwner.Get());
  marchExecutor->Init();
}

void MarchExecutorComponent::UpdateExecutor() {
  HOTFIX(this);
  // There is no executor before Init or after Clear, and then the calls passed on here and below
  // do nothing.
  if (marchExecutor) marchExecutor->UpdateExecutor(EntityOwner->EntityVO());
}

void MarchExecutorComponent::Hide() {
  HOTFIX(this);
  if (marchExecutor) marchExecutor->Hide();
}

void MarchExecutorComponent::Show() {
  HOTFIX(this);
  if (marchExecutor) marchExecutor->Show();
}

void MarchExecutorComponent::Action() {
  HOTFIX(this);
  if (marchExecutor) marchExecutor->Action();
}

void MarchExecutorComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  if (marchExecutor) marchExecutor->Destroy();
  // Without isDestroyData the owner is kept, so Init can build a new executor for it. After Clear
  // it can't.
  if (isDestroyData) Clear();
}

void MarchExecutorComponent::AddEventHandler() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnUpdateEvent.Add({this, &MarchExecutorComponent::Process});
}

void MarchExecutorComponent::RemoveEventHanlder() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnUpdateEvent.Remove({this, &MarchExecutorComponent::Process});
}

void MarchExecutorComponent::Clear() {
  HOTFIX(this);
  EntityOwner = nullptr;
  marchExecutor = nullptr;
}

}  // namespace KorvGame::Map
