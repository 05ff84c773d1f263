/*
 * Runs entities in a headless scene and checks what becomes of them while their models load, are
 * reused or are taken away. Parts and towers append their steps to one shared string, which Told()
 * returns and empties, so an expectation covers what happened since the last reading. Loads and
 * removals end only as frames pass, hence the Frames() calls between an action and its check. The
 * tests begin with a single tower and go on to the manager, which keeps one entity for each server
 * id. The rest choose animation clips by direction and keep a figure's clip while it is hidden.
 */
#include "../HeadlessApp.h"
#include "assets/PoolMgr.h"
#include "engine/SceneParts.h"
#include "fsm/AIUtil.h"
#include "fsm/EntityMgr.h"
#include "fsm/NpcEntity.h"

namespace KorvGame {
namespace Map {
// Empty, as Scout needs a record to be created but reads nothing from it.
class MarchRootVO : public Entity::IEntityVO {};
}  // namespace Map
using Map::MarchRootVO;
}  // namespace KorvGame

using namespace KorvGame;

namespace {

std::string told;
std::string Told() {
  return std::exchange(told, {});
}

struct TowerVO : IEntityVO {
  TowerVO(int id, std::string model = "UI/Frame/UIMask") : model(std::move(model)) { SetServerID(id); }
  std::string model;
};

class Part : public IEntityComponent {
 public:
  explicit Part(std::string name) : name(std::move(name)) {}
  void Init() override { told += name + ".init "; }
  void Refresh() override {
    told += name + ".refresh ";
    // Called last, because the hook may end the entity that owns this part; nothing of the part
    // should be used after it.
    if (onRefresh) onRefresh();
  }
  void Update() override {}
  // Writes ".end" when the data goes too and ".rest" when only the visual is given up.
  void Destroy(bool isDestroyData) override { told += name + (isDestroyData ? ".end " : ".rest "); }
  std::string name;
  std::function<void()> onRefresh;
};
// Adds nothing but a type of its own, by which GetComponent and RemoveComponent tell it from a
// plain Part.
class Flag : public Part {
  using Part::Part;
};

class Tower : public Entity::Entity<TowerVO> {
 public:
  void Create(std::shared_ptr<TowerVO> vo, LoadComplete loadComplete) override {
    Entity::Create(std::move(vo), pooled, std::move(loadComplete));
  }
  // Has to be set before Create(), which passes it on.
  bool pooled = true;
  // Static, because the manager makes its towers itself and a test cannot reach one before its
  // InitEntity() runs.
  static inline bool ruined = false;  // its model lacks something

 protected:
  std::string GetResPath() override { return EntityVO()->model; }
  void InitEntity() override {
    EntityObj->SetName("Tower" + std::to_string(EntityVO()->ServerID()));
    // Ends the tower before it has any components, so no step of theirs is ever written.
    if (ruined) return Destroy(true);
    AddComponent<Part>(std::make_unique<Part>("walls"));
    AddComponent<Flag>(std::make_unique<Flag>("flag"));
  }
  void StartEntity() override { told += "start "; }
};

struct Towers : HeadlessApp {
  Towers() {
    Debuger::EnableLog = true;
    ObjectPool::PoolMgr::UIRoot = [] { return nullptr; };
    // The string and the flag below are shared by all tests, so both are reset before each one.
    Told();
    Tower::ruined = false;
  }
  static auto Vo(int id, const char* model = "UI/Frame/UIMask") { return std::make_shared<TowerVO>(id, model); }
  static Entity::Entity<TowerVO>::LoadComplete Done() {
    return [](bool loaded) { told += loaded ? "done " : "failed "; };
  }
  static auto Made() {
    return [](bool loaded, Tower* tower) {
      told += loaded ? "made " : "failed ";
      // Holds for a failed load as well: the callback gets the tower either way.
      EXPECT_TRUE(tower);
    };
  }
  // How many towers are to be seen.
  static int Standing() { return Standing(World::Tops()); }
  static int Standing(const std::vector<SceneObject*>& objects) {
    int count = 0;
    // Does not go down into inactive objects, so a tower below a hidden parent is not counted.
    for (SceneObject* o : objects)
      if (o->ActiveSelf()) count += o->Name().starts_with("Tower") + Standing(o->Children());
    return count;
  }
  EntityMgr<Tower, TowerVO> towers;
};

}  // namespace

TEST_F(Towers, AVisualComesWithItsComponentsAndIsTakenUpAgain) {
  for (const bool pooled : {true, false}) {
    Tower tower;
    tower.pooled = pooled;
    tower.Create(Vo(7), Done());
    // On the first pass the model is still loading and there is no object yet. On the second it is
    // loaded already, and the object is there at once.
    EXPECT_EQ(!tower.EntityObj, pooled);  // the second one finds the model there
    Frames(2);
    EXPECT_EQ(Told(), "walls.init flag.init start done ");
    EXPECT_EQ(Standing(), 1);
    // A Ref turns false when its object is destroyed. That shows below whether the visual went
    // back to the pool or was really removed.
    const Ref<SceneObject> visual = tower.EntityObj;
    tower.Hide();
    EXPECT_EQ(Standing(), 0);
    tower.Show();
    // The new record has the same model, so the components are only refreshed and the visual
    // stays.
    tower.UpdateEntity(Vo(8));
    EXPECT_EQ(Told(), "walls.refresh flag.refresh ");
    EXPECT_EQ(tower.EntityObj, visual);

    tower.Destroy(false);
    Frames();
    EXPECT_EQ(Standing(), 0);
    EXPECT_EQ(bool(visual), pooled);
    tower.UpdateEntity(Vo(9));  // the asset is still there: no load, no callback
    EXPECT_EQ(Told(), "walls.rest flag.rest walls.init flag.init start ");
    // A pooled tower gets its old visual back, another one a new visual. The components are made
    // anew in both cases.
    EXPECT_EQ(tower.EntityObj == visual, pooled);

    EXPECT_EQ(tower.GetComponent<Flag>()->name, "flag");
    // The flag ends here at once, so the tower's own end below has only the walls left to end.
    tower.RemoveComponent<Flag>();
    EXPECT_FALSE(tower.GetComponent<Flag>());
    tower.Destroy(true);
    EXPECT_EQ(Told(), "flag.end walls.end ");
    EXPECT_FALSE(tower.EntityVO());
    Frames();
    EXPECT_EQ(Standing(), 0);
  }
}

TEST_F(Towers, ALoadThatEndsTooLateChangesNothing) {
  // Each case acts on a tower whose first model is still loading, and says how many towers stand
  // afterwards and what has been told. However often the tower is made or changed meanwhile, there
  // is at most one set of components and one "done".
  const struct {
    const char* what;
    std::function<void(Tower&)> meanwhile;
    int standing;
    const char* told;
  } cases[] = {
      {"ended", [](Tower& t) { t.Destroy(true); }, 0, ""},
      {"out of sight", [](Tower& t) { t.Destroy(false); }, 0, ""},
      {"made again", [](Tower& t) { t.Create(Vo(2), Done()); }, 1, "walls.init flag.init start done "},
      {"new record", [](Tower& t) { t.UpdateEntity(Vo(3)); }, 1, "walls.init flag.init start done "},
      {"another model", [](Tower& t) { t.UpdateEntity(Vo(3, "UI/Frame/UIBlur")); }, 1,
       "walls.init flag.init start done "},
      {"back in sight", [](Tower& t) { t.Destroy(false), t.UpdateEntity(Vo(3)); }, 1,
       "walls.init flag.init start done "},
  };
  // Picks a different model for each of the six cases, since one that an earlier case has loaded
  // would be there at once.
  int id = 0;
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    // A model that nobody has loaded yet, so that it takes a frame.
    const char* models[] = {"UI/Common/TitleBar",
                            "UI/Common/PopUpFrame",
                            "UI/Frame/MessageBox/Toast",
                            "UI/Frame/MessageBox/MessageBoxTitle",
                            "UI/Frame/MessageBox/MessageBoxNoTitle",
                            "Sample/Sample Panel"};
    Tower tower;
    tower.Create(Vo(1, models[id++]), Done());
    c.meanwhile(tower);
    Frames(4);
    EXPECT_EQ(Standing(), c.standing);
    EXPECT_EQ(Told(), c.told);
    // The first record has id 1 and those that replace it have 2 or 3, so this proves that the
    // newer record won. A tower that doesn't stand may have no record, so it isn't asked.
    EXPECT_TRUE(!c.standing || tower.EntityVO()->ServerID() > 1);
    tower.Destroy(true);
    Frames();
    Told();
  }
}

TEST_F(Towers, OneThingHasOneEntity) {
  // Refused with an error only. The callback is not called, as no "failed" turns up in the string
  // below.
  towers.CreateEntity(nullptr, Made());
  EXPECT_EQ(errors.back(), "CreateEntity Error! EntityVO Is Null");
  towers.CreateEntity(Vo(5), Made());
  const auto newest = Vo(5);
  towers.CreateEntity(newest, Made());
  // A tower still loading cannot be found by its id yet.
  EXPECT_FALSE(towers.GetEntity(5));
  Frames(3);
  // Two requests for id 5 make one tower, and both callbacks are called. The later record is the
  // one it keeps.
  EXPECT_EQ(Told(), "walls.init flag.init start made made ");
  EXPECT_EQ(Standing(), 1);
  EXPECT_EQ(towers.GetEntity(5)->EntityVO(), newest);
  towers.CreateEntity(Vo(5), Made());
  // The tower exists now, so the request refreshes it and calls back at once, without a frame in
  // between.
  EXPECT_EQ(Told(), "walls.refresh flag.refresh made ");
  EXPECT_TRUE(towers.UpdateOneEntity(5, newest));
  EXPECT_FALSE(towers.UpdateOneEntity(6, newest));

  towers.CreateEntity(Vo(6, "no such model"), Made());
  // Drops what the update above has written, so that only the failed load is left to compare.
  Told();
  Frames(3);
  EXPECT_EQ(Told(), "failed ");
  EXPECT_EQ(errors[errors.size() - 2], "Entity ResLoad Error Path=>no such model");
  EXPECT_FALSE(towers.GetEntity(6));

  // Its model lacks something, and it ends itself.
  Tower::ruined = true;
  towers.CreateEntity(Vo(7), Made());
  Frames(3);
  // The load itself succeeded, and the callback says so, but a tower that has ended itself is not
  // kept.
  EXPECT_EQ(Told(), "made ");
  EXPECT_FALSE(towers.GetEntity(7));
  Tower::ruined = false;

  // A component that ends its own entity while it is refreshed.
  towers.GetEntity(5)->GetComponent<Part>()->onRefresh = [&] { EXPECT_TRUE(towers.DestroyEntity(5)); };
  towers.ForceRefreshComponent();
  // The flag is ended without being refreshed first: the round over the components stops when
  // their entity is gone.
  EXPECT_EQ(Told(), "walls.refresh walls.end flag.end ");
  EXPECT_FALSE(towers.DestroyEntity(5));

  towers.CreateEntity(Vo(8), Made());
  towers.CreateEntity(Vo(9, "Sample/Sample Panel"), Made());
  towers.DestroyAll();  // the scene is left while the last one loads
  Frames(5);
  EXPECT_EQ(Standing(), 0);
  EXPECT_TRUE(towers.EntityDict().Empty());
}

TEST(AIUtil, TheNearestOfEightDirectionsHasItsClip) {
  // Half of the 45 degrees between two directions. The last case lies just past this edge, so it
  // must already give "walkrightforward" and not "walkforward".
  const float edge = float(M_PI / 8);
  const struct {
    Vec3 velocity;
    int state;
    const char* clip;
  } cases[] = {{{0, 0, 0}, 1, "walkrightback"},  {{0, 0, 5}, 1, "walkrightback"},
               {{0, 1, 0}, 1, "walkforward"},    {{0, 1, 0}, 2, "attackforward"},
               {{0, 9, 0}, 0, "attackforward"},  {{1, 0, 0}, 1, "walkright"},
               {{-1, 0, 0}, 3, "attackleft"},    {{0, -2, 0}, 1, "walkback"},
               {{-1, -1, 0}, 1, "walkleftback"}, {{-3, 2.9f, 0}, 1, "walkleftforward"},
               {{1, -1, 0}, 1, "walkrightback"}, {{std::sin(edge) + 0.001f, std::cos(edge), 0}, 1, "walkrightforward"}};
  for (auto& c : cases) EXPECT_EQ(AIUtil::GetAnimatorName(c.velocity, c.state), c.clip);
  for (const SinCosPair& p : AIUtil::SinCosPairs) {
    // The entry's index times 45 degrees: entry 2 stands for 90 degrees, with a sine of 1 and a
    // cosine of 0.
    const double angle = (&p - AIUtil::SinCosPairs.data()) * M_PI / 4;
    EXPECT_NEAR(p.SinVal, std::sin(angle), 1e-6);
    EXPECT_NEAR(p.CosVal, std::cos(angle), 1e-6);
  }
}

namespace {
class Scout : public NpcEntity {
 public:
  void Create(std::shared_ptr<MarchRootVO> vo, LoadComplete done) override {
    Entity::Create(std::move(vo), true, done);
  }
  // Owned by the entity and set in InitEntity(), so it is null until the model is there.
  NpcAnimationController* clips = nullptr;

 protected:
  std::string GetResPath() override { return "UI/Common/TitleBar"; }
  void InitEntity() override {
    // The model used here is no figure, so the animator is added before the controller that is to
    // drive it.
    EntityObj->GetOrAdd<ModelAnimator>();
    clips = AddComponent<NpcAnimationController>(std::make_unique<NpcAnimationController>(this));
  }
};
}  // namespace

TEST_F(Towers, AFigureWalksOnWhenItIsShownAgain) {
  for (int owner = 0; owner < 2; ++owner) {  // the second one gets the first one's model, in the same frame
    Scout scout;
    scout.Create(std::make_shared<MarchRootVO>(), {});
    // Only the first scout has to wait for its model. The second must be usable right after
    // Create().
    if (!owner) Frames(3);
    scout.clips->TileDir = {-1, 0};
    scout.clips->ChangeAnimState();
    auto* animator = scout.EntityObj->Get<ModelAnimator>();
    EXPECT_EQ(animator->State(), "walkleft");
    // Gives two frames to whatever the first scout's end has left to be done, which must not
    // disturb the new owner of the model.
    if (owner) Frames(2);
    scout.Hide();
    // Puts a different clip on while the scout is hidden, so that Show() has to start the walk
    // again by itself.
    animator->Play("stand");
    scout.Show();
    EXPECT_EQ(animator->State(), "walkleft");
    scout.Destroy(true);
  }
}
