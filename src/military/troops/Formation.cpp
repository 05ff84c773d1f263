// The parade: the soldiers who are at home stand in four blocks, one figure for every twenty.

#include <map>

#include "assets/PoolMgr.h"
#include "assets/ResourceMgr.h"
#include "core/LoadTicket.h"
#include "core/Mediator.h"
#include "core/NotifyPublic.h"
#include "core/PlayerStore.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "fsm/MoveBase.h"
#include "scenes/SceneMgr.h"
#include "state/ServerDataMgr.h"
#include "util/BaseUtil.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"
#include "util/EnumName.h"
#include "util/Whole.h"

namespace KorvGame {

struct FormationConst {
  static constexpr const char *Infantry = "Infantry", *Cavalry = "Cavalry", *Archer = "Archer", *Chariot = "Chariot";
  // A float, so that the division keeps its fraction for the rounding up: 21 soldiers give 1.05
  // and so two figures.
  static constexpr float OneConvertMany = 20;
  // Nine rows of four make 36 places, so a block is full from 701 soldiers on.
  static constexpr int RowTotalEach = 9, ColumnEach = 4;
  static constexpr int RowSingle = 3;                       // rows, and then a gap
  static constexpr Vec3 RowOffset{0.25f, 0.12138636f, 0};   // to the next figure of a row
  static constexpr Vec3 ColOffset{0.25f, -0.12665366f, 0};  // to the next row
  static constexpr Vec3 InfantryLS{2, 2, 2}, CavalryLs{2, 2, 2}, ArcherLs{2, 2, 2}, ChariotLs{1.2f, 1.2f, 1.2f};
};

// The block of one type. Figures come and go at its end, so that the front rows stay full.
class Formation {
 public:
  explicit Formation(SoldierType type);
  void ReadyRepos();
  void RleaseToPool();

 private:
  int RealTimeAmt() const;
  SceneObject* Root();
  bool ExecProtect() const;
  void OnLoadResComplete(AssetResource& asset);
  void Repos();
  void Place(int Row, int Col);
  std::string ConstructNodeName(int Row, int Col) const;

  SoldierType mType;
  int mCacheAmt = 0;  // also those that there is no room for
  // mResObj is the loaded model that figures are taken from, and mRoot the scene node they stand
  // under.
  Ref<SceneObject> mResObj, mRoot;
  std::string mRootName, mPrefabName;
  Vec3 mLocalScale;
  LoadTicket mLoad;
};

// Owns the four blocks and knows the name, prefab and scale of each type. Init has to come before
// Repos, which does nothing while the dictionary is empty, and Clear has to come before the next
// Init.
class FormationMgr : public PlayerStore<FormationMgr> {
 public:
  void Init() {
    HOTFIX(this);
    InitFormationDict();
  }
  void Repos() {
    HOTFIX(this);
    for (auto& [type, formation] : mDict) formation->ReadyRepos();
  }
  void Clear() {
    HOTFIX(this);
    // The figures go back to the pool while the blocks still exist, because each block holds the
    // root its figures are found under.
    for (auto& [type, formation] : mDict) formation->RleaseToPool();
    mDict.Clear();
  }

  SceneObject* Root() {
    HOTFIX(this);
    // Searched by tag only while no root is held.
    if (!mRoot) mRoot = World::FindTagged("CityFormation");
    return mRoot.Get();
  }
  SceneObject* GetChildRoot(SoldierType type) {
    HOTFIX(this, type);
    const std::string name = GetChildRootName(type);
    return Root() && !name.empty() ? Root()->Find(name) : nullptr;
  }
  // An unknown type gives an empty string, which GetChildRoot checks before it searches.
  std::string GetChildRootName(SoldierType type) const {
    HOTFIX(this, type);
    const Kind* kind = KindOf(type, "GetChildRootName");
    return kind ? kind->name : "";
  }
  std::string GetPrefabName(SoldierType type) const {
    HOTFIX(this, type);
    const Kind* kind = KindOf(type, "GetPrefabName");
    // The same name serves for the child node and the prefab, so Infantry loads
    // "Prefabs/Scene/Map/Troops/Infantry".
    return kind ? std::string("Prefabs/Scene/Map/Troops/") + kind->name : "";
  }
  Vec3 GetChildLocalScale(SoldierType type) const {
    HOTFIX(this, type);
    const Kind* kind = KindOf(type, "GetChildLocalScale");
    return kind ? kind->scale : Vec3();
  }

 private:
  struct Kind {
    SoldierType type;
    const char* name;
    Vec3 scale;
  };
  static constexpr Kind kKinds[] = {{SoldierType::Infantry, FormationConst::Infantry, FormationConst::InfantryLS},
                                    {SoldierType::Cavalry, FormationConst::Cavalry, FormationConst::CavalryLs},
                                    {SoldierType::Archer, FormationConst::Archer, FormationConst::ArcherLs},
                                    {SoldierType::Chariot, FormationConst::Chariot, FormationConst::ChariotLs}};
  // asker serves only the log line, to tell which lookup was given a type that is not in the
  // table.
  static const Kind* KindOf(SoldierType type, const char* asker) {
    HOTFIX(type, asker);
    for (const Kind& kind : kKinds)
      if (kind.type == type) return &kind;
    Debuger::LogError("FormationMgr {0}() Type Exception {1}", asker, EnumName(type));
    return nullptr;
  }
  void InitFormationDict() {
    HOTFIX(this);
    // Filling over existing blocks would lose their counts while their figures still stand, so a
    // second Init without Clear is refused.
    if (!mDict.Empty()) return Debuger::LogError("FormationMgr Dict Count Is Not 0");
    for (const Kind& kind : kKinds) mDict.Set(kind.type, std::make_shared<Formation>(kind.type));
  }

  OrderedMap<SoldierType, std::shared_ptr<Formation>> mDict;
  Ref<SceneObject> mRoot;
};

// ---- one block ----

namespace {

// Walkers and marches take their figures from the same pool, and sway.
void SetSwaying(SceneObject* figure, bool sways) {
  if (auto* sway = figure->Get<RotationTween>()) sway->SetEnabled(sways);
  // Switching the tween off could leave the figure at whatever angle it had reached, so the
  // rotation is reset as well.
  figure->SetLocalRotation({});
}

void Dismiss(SceneObject* figure) {
  // The sway is restored before the release, since the next taker of this figure may be a walker
  // or a march.
  SetSwaying(figure, true);
  ObjectPool::PoolMgr::Instance()->ReleasePool(figure, PoolType::Entity);
}

}  // namespace

// The lookups go through FormationMgr, whose table is fixed, so they work while Init is still
// filling the dictionary.
Formation::Formation(SoldierType type)
    : mType(type),
      mRootName(FormationMgr::Instance()->GetChildRootName(type)),
      mPrefabName(FormationMgr::Instance()->GetPrefabName(type)),
      mLocalScale(FormationMgr::Instance()->GetChildLocalScale(type)) {
  HOTFIX_CONSTRUCTED(this, type);
}

int Formation::RealTimeAmt() const {
  HOTFIX(this);
  // Rounding up lets even a single soldier show as one figure; none gives 0, and a negative count
  // is held at 0.
  return std::max(WholeUp(float(ServerDataMgr::Instance()->GetNormalSoldier(mType)) / FormationConst::OneConvertMany),
                  0);
}

SceneObject* Formation::Root() {
  HOTFIX(this);
  if (!mRoot) mRoot = FormationMgr::Instance()->GetChildRoot(mType);
  return mRoot.Get();
}

// Asked once the model has arrived, because the player may have left the city while it was
// loading.
bool Formation::ExecProtect() const {
  HOTFIX(this);
  return SceneMgr::Instance()->CurrSceneType() == SceneType::City;
}

// Row 2, column 3 of the infantry is "Infantry_23". Rows end at 8 and columns at 3, so the two
// digits cannot be confused. Repos finds the figures to dismiss by this name.
std::string Formation::ConstructNodeName(int Row, int Col) const {
  HOTFIX(this, Row, Col);
  return Format("{0}_{1}{2}", mRootName, Row, Col);
}

// Nothing is placed here; the block is brought up to date in OnLoadResComplete, with the soldier
// count as it stands by then.
void Formation::ReadyRepos() {
  HOTFIX(this);
  ResourceMgr::Instance()->LoadAsync(mPrefabName,
                                     {mLoad.Renew(), [this](AssetResource& asset) { OnLoadResComplete(asset); }});
}

void Formation::OnLoadResComplete(AssetResource& asset) {
  HOTFIX(this, asset);
  SceneObject* model = asset.resObj.As<SceneObject>();
  // mCacheAmt is untouched on failure, so a later call still sees the whole difference.
  if (!model) return Debuger::LogError("Formation OnLoadResComplete() Load Res Failed {0}", EnumName(mType));
  mResObj = model;
  if (ExecProtect()) Repos();
}

void Formation::Repos() {
  HOTFIX(this);
  // Tested before mCacheAmt is exchanged, so a missing root does not make the block believe its
  // figures are placed.
  if (!Root()) return Debuger::LogError("Formation Repos() No Find Root {0}", mRootName);
  constexpr int kColumns = FormationConst::ColumnEach, kPlaces = FormationConst::RowTotalEach * kColumns;
  // The stored count becomes the new one, and both are cut to the 36 places. Going from 100
  // soldiers to 50 gives before = 5 and now = 3, so places 3 and 4 are emptied; going from 40
  // figures to 38 changes nothing, as both are cut to 36.
  const int before = std::min(std::exchange(mCacheAmt, RealTimeAmt()), kPlaces), now = std::min(mCacheAmt, kPlaces);
  // Places are numbered row by row: place 5 is row 1, column 1. Only one of the two loops does any
  // work in a call.
  for (int k = before; k < now; ++k) Place(k / kColumns, k % kColumns);
  for (int k = now; k < before; ++k) {
    if (SceneObject* figure = Root()->Find(ConstructNodeName(k / kColumns, k % kColumns)))
      Dismiss(figure);
    else
      Debuger::LogError("Formation Arrange() No Find Should Release Object! {0}", k);
  }
}

void Formation::Place(int Row, int Col) {
  HOTFIX(this, Row, Col);
  SceneObject* figure = MoveBase::Take(mResObj.Get(), Root());
  if (!figure) return;
  SetSwaying(figure, false);
  figure->SetLayer("Scene");
  figure->SetLocalScale(mLocalScale);
  // Adds an empty step after every third row: rows 0 to 2 stand at steps 0 to 2, row 3 at step 4
  // and row 6 at step 8.
  const int steps = Row + Row / FormationConst::RowSingle;
  figure->SetPosition(BaseUtil::SyncHeight(
      Root()->Position() + FormationConst::ColOffset * float(steps) + FormationConst::RowOffset * float(Col), 0));
  // Without this name Repos could not find the figure again when the block shrinks.
  figure->SetName(ConstructNodeName(Row, Col));
  ComUtil::GetSafeComponent<ModelAnimator>(figure)->Play("standleftforward");
}

void Formation::RleaseToPool() {
  HOTFIX(this);
  if (!mRoot) return;
  // Goes through a copy of the children, as a release may take figures out of the list being
  // walked. mCacheAmt is not reset; FormationMgr::Clear drops the block afterwards and Init makes
  // a new one that starts at 0.
  for (SceneObject* figure : std::vector(mRoot->Children())) Dismiss(figure);
}

// ---- when it stands ----

class FormationHolder : public Component {};

// Ties the parade to the city scene: blocks are made when the city is ready, adjusted when the
// troops change, and given back on leaving, which also leaves the dictionary empty for the next
// Init.
class FormationMediator : public BaseMediator<FormationMediator, FormationHolder> {
 public:
  FormationMediator() {
    On(NotifyPublic::CITY_SCENE_CREATE_COMPLETE, &FormationMediator::HandleCityCreated);
    On(NotifyPublic::UPDATE_FORMATION, &FormationMediator::HandleUpdateFormation);
    On(NotifyPublic::EXIT_CITY_SCENE, &FormationMediator::HandleExitCity);
  }

 private:
  void HandleCityCreated() {
    HOTFIX(this);
    if (SceneMgr::Instance()->CurrSceneType() != SceneType::City) return;
    FormationMgr::Instance()->Init();
    FormationMgr::Instance()->Repos();
  }
  void HandleUpdateFormation() {
    HOTFIX(this);
    // Outside the city the update is dropped. Nothing is lost, since the next entry builds the
    // blocks from the counts of that time.
    if (SceneMgr::Instance()->CurrSceneType() == SceneType::City) FormationMgr::Instance()->Repos();
  }
  void HandleExitCity() {
    HOTFIX(this);
    FormationMgr::Instance()->Clear();
  }
};
KORV_MEDIATOR(FormationMediator)

}  // namespace KorvGame
