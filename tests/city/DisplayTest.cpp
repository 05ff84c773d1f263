// What hangs over buildings and around them.

#include "CityTest.h"
#include "assets/PoolMgr.h"
#include "camera/GameCameraMgr.h"
#include "city/buildings/CityDisplays.h"
#include "city/walkers/SkyMark.h"
#include "config/CityTables.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "login/sdk/SDKMgr.h"
#include "model/alliance/UnionHelpDataMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/events/DailyTaskDataCenter.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {
namespace {

// Checks the bars, badges, tips, names and locks attached to the buildings' models, along with
// grey colouring, wall models and the moving sky. Tests tell the client about a building, or
// change its data directly, and then read the picture names and texts found below named places of
// its model. Time matters throughout: countdowns run on the server's clock, and some displays
// appear only after their assets have loaded. Most tests put their building on the farm's plot,
// and loops clear that plot before the next case.
constexpr int kCastle = 101, kWalls = 4201, kFarm = 301, kBarracks = 1001;  // plots

class DisplayTest : public CityTest {
 protected:
  static CityEntity& At(int plot) { return *CityMgr::GetEntityByPID(plot); }
  // What hangs at one of the model's places, when it is shown.
  static SceneObject* Shown(int plot, const char* place) {
    // The city's own display is the first child of its place. A component that a test creates
    // itself therefore appears as Child(1), and this helper doesn't see it.
    SceneObject* at = At(plot).Model->Find(place);
    SceneObject* object = at ? at->Child(0) : nullptr;
    return object && object->ActiveInHierarchy() ? object : nullptr;
  }
  static std::string Picture(SceneObject* object, std::string_view part = {}) {
    SceneObject* found = object ? object->Find(part) : nullptr;
    return found && found->ActiveInHierarchy() ? found->Get<ScenePicture>()->SpriteName() : "";
  }
  static std::string Bar(int plot) {
    SceneObject* bar = Shown(plot, "ProgressPos");
    return bar ? Picture(bar, "Icon") + " " + bar->Find("Time")->Get<SceneText>()->Text() : "";
  }
  static TipType Tip(int plot) { return At(plot).Tip->CurrType; }
  // Writes straight into the client's data; unlike Hold it sends no push and lets no time pass.
  static void Give(int item, int count) {
    Received<ItemsField> items;
    items.Add()->set_item_id(item);
    items[0].set_count(count);
    ServerDataMgr::Instance()->ResetItemInfoDic(items);
  }
  // Works on a copy and leaves the building progress as it was, so one message can carry both
  // times.
  static BuildInfo Working(BuildInfo info, int seconds) {
    info.set_build_state(BuildInfo::PRODUCING);
    info.mutable_working_progress()->set_begin_time(TimeDataMgr::Instance()->ServerTime());
    info.mutable_working_progress()->set_total_time(seconds);
    info.mutable_working_progress()->set_pass_time(0);
    return info;
  }
};

// ---- the bar ----

TEST_F(DisplayTest, TheBarShowsWhatGoesOn) {
  struct Case {
    int kind, level, state;
    const char* bar;
  };
  // Picture 34 stands for a new building and for dismantling, 35 for an upgrade; the level, 0 or
  // 3, tells the first from the last.
  for (const Case& c : std::initializer_list<Case>{{19, 0, BuildInfo::BUILDING, "34 01:00:00"},
                                                   {19, 3, BuildInfo::BUILDING, "35 01:00:00"},
                                                   {19, 3, BuildInfo::DISMANTLING, "34 01:00:00"},
                                                   {10, 3, BuildInfo::PRODUCING, "30 1d 01:00:00"},
                                                   {12, 3, BuildInfo::PRODUCING, "33 1d 01:00:00"},
                                                   {14, 3, BuildInfo::PRODUCING, "36 1d 01:00:00"},
                                                   {19, 3, BuildInfo::PRODUCING, ""},  // fields just yield
                                                   {10, 3, 0, ""}}) {
    // Tell lets 0.1 seconds pass, so it has to start early in a second; otherwise 01:00:00 could
    // already read 00:59:59.
    for (const int now = TimeDataMgr::Instance()->ServerTime(); TimeDataMgr::Instance()->ServerTime() == now;)
      Do("advance 0.05");  // no second ends before the bar is read
    BuildInfo info = Building(501, c.kind * 100 + c.level, kFarm, c.state, 3600);
    // 90000 seconds are 86400 + 3600, shown as 1d 01:00:00. The message still holds 3600 for the
    // building progress, so a bar reading the wrong one would lack the day.
    if (c.state == BuildInfo::PRODUCING) info = Working(info, 90000);
    Tell(info);
    EXPECT_EQ(Bar(kFarm), c.bar) << c.kind << " " << c.level << " " << c.state;
    CityMgr::DestroyEntityByPID(kFarm);
  }

  Tell(Building(501, 1900, kFarm, BuildInfo::BUILDING, 3600));
  const auto filled = [] { return Shown(kFarm, "ProgressPos")->Find("Back/Progress")->LocalScale().x; };
  EXPECT_NEAR(filled(), 0, 0.01);
  // 1800 of 3600 seconds fill half the bar.
  Do("skip 1800");
  Do("advance 0.2");
  EXPECT_NEAR(filled(), 0.5, 0.01);
}

TEST_F(DisplayTest, TheGoldMinesBarComesWithItsActivation) {
  BuildInfo mine = Working(Building(501, 3501, kFarm), 7200);
  // The work is already running in the message, but while the mine is locked its bar stays hidden.
  mine.set_is_locked(true);
  Tell(mine);
  EXPECT_EQ(Bar(kFarm), "");
  mine.set_is_locked(false);
  Tell(mine);
  EXPECT_EQ(Bar(kFarm), "38 02:00:00");
}

TEST_F(DisplayTest, ABarThatWasHiddenBeforeItHadLoadedStaysAway) {
  Tell(Building(501, 1903, kFarm, BuildInfo::BUILDING, 3600));
  SceneObject* place = At(kFarm).Model->Find("ProgressPos");
  for (const bool isHidden : {false, true}) {
    // With the loaded assets gone, the bar arrives a moment after ShowView, which leaves room for
    // HideView to come first.
    ResourceMgr::Instance()->OnDestroy();  // everything is loaded anew
    CityProgressComponent bar(&At(kFarm));
    bar.Init();
    bar.ShowView();
    if (isHidden) bar.HideView();
    // The one child is the city's own bar; the second appears once the test's bar has loaded.
    EXPECT_EQ(place->ChildCount(), 1);
    Do("advance 0.1");
    ASSERT_EQ(place->ChildCount(), 2);
    EXPECT_EQ(place->Child(1)->ActiveSelf(), !isHidden);
    bar.Destroy(true);
  }
}

TEST_F(DisplayTest, TheRestOfAConstructionIsFree) {
  // SetUp makes the last 300 seconds free. With 302 to go there is no tip yet; 4 seconds later
  // about 298 are left and the tip appears.
  Tell(Building(501, 1903, kFarm, BuildInfo::BUILDING, 302));
  EXPECT_EQ(Tip(kFarm), TipType::Null);
  Do("advance 4");
  EXPECT_EQ(Tip(kFarm), TipType::Free);
  EXPECT_TRUE(At(kFarm).EntityVO()->IsFreeBuild);
  EXPECT_EQ(Picture(Shown(kFarm, "TipPos")), "50");
  EXPECT_EQ(Picture(Shown(kFarm, "TipPos"), "Icon"), "");

  // 900 seconds are above the 300 again, so both the tip and the flag on the building must be
  // taken back.
  Tell(Building(501, 1903, kFarm, BuildInfo::BUILDING, 900));  // it takes longer than was thought
  EXPECT_EQ(Tip(kFarm), TipType::Null);
  EXPECT_FALSE(At(kFarm).EntityVO()->IsFreeBuild);
  Tell(Building(501, 1904, kFarm));
  EXPECT_EQ(Bar(kFarm), "");
}

TEST_F(DisplayTest, ADismantledBuildingIsToldOnce) {
  std::vector<int> told;
  const Ear ear(CityNotifyPublic::DISMANTLE_BUILD, [&](int plot) { told.push_back(plot); });
  Tell(Building(501, 1903, kFarm, BuildInfo::DISMANTLING, 2));
  EXPECT_THAT(told, IsEmpty());
  Do("advance 3");
  EXPECT_THAT(told, ElementsAre(kFarm));
}

// ---- level and upgrade arrow ----

TEST_F(DisplayTest, TheBadgeShowsTheLevel) {
  Tell(Building(501, 1012, kBarracks));
  // The pictures count from zero: 1012 is kind 10 at level 12, which gives picture 11.
  EXPECT_EQ(Picture(Shown(kBarracks, "HudPos"), "Level"), "11");
  Tell(Building(502, 1900, kFarm, BuildInfo::BUILDING, 60));
  EXPECT_EQ(Picture(Shown(kFarm, "HudPos"), "Level"), "");
  // Level 31 would lead to picture 30, the one the barracks' bar uses while it works.
  At(kBarracks).EntityVO()->Level = 31;  // no soldier's picture in its place
  At(kBarracks).HUD->RefreshLevel();
  EXPECT_EQ(Picture(Shown(kBarracks, "HudPos"), "Level"), "");
}

TEST_F(DisplayTest, TheArrowSaysThatAnUpgradeIsWithinReach) {
  struct Case {
    const char* what;
    // These values fulfil every condition; each row below changes what its text names, so a
    // failure points to a single rule.
    int owned = 1000, workers = 2, farm = 5, level = 3, nextID = 1;
    CityState state = CityState::Normal;
    bool isReduce = false, hasCost = true, isShown = false;
  };
  using enum CityState;
  for (const Case& c : std::initializer_list<Case>{
           {.what = "all is there", .isShown = true},
           {.what = "while it works", .state = Product, .isShown = true},
           {.what = "while it is upgraded", .state = Upgrade},
           {.what = "one bread is missing", .owned = 999},
           {.what = "the gift makes it cheaper", .owned = 800, .isReduce = true, .isShown = true},
           {.what = "but not that cheap", .owned = 799, .isReduce = true},
           {.what = "a worker is missing", .workers = 1},
           {.what = "the best farm is too low", .farm = 4},
           {.what = "the last step", .nextID = 0},
           {.what = "not built yet", .level = 0},
           {.what = "no price is known", .hasCost = false}}) {
    Tell(Building(501, 1901, kFarm));
    // The first farm stays at level 1 and this one gets the level under test, so the best farm has
    // to count and not the first one found.
    Tell(Building(502, 1900 + c.farm, kFarm + 1));
    Give(ItemBaseType::Wood, c.owned);
    Give(ItemBaseType::IdlePeople, c.workers);
    // The gift takes a fifth off the price: 1000 becomes 800, so 800 is enough and 799 isn't.
    UserDataMgr::Instance()->SetIsSecondPay(c.isReduce);
    UserDataMgr::Instance()->SetIsSecondPayEnable(c.isReduce);

    auto next = std::make_shared<PB::Table::BuildLvPB>();
    next->set_nextid(c.nextID);
    next->set_workder(2);
    // Kind 19 at level 5: a farm of level 5 passes, one of level 4 doesn't.
    next->add_needbuild(1905);
    if (c.hasCost) {
      auto* price = next->mutable_conitem()->add_items();
      price->set_itemid(ItemBaseType::Wood);
      price->set_count(1000);
    }
    CityEntityVO& castle = *At(kCastle).EntityVO();
    castle.Level = c.level;
    castle.State = c.state;
    castle.NextLvData = next;
    // The castle's fields were changed directly, without a push, so the display has to be
    // refreshed by hand.
    At(kCastle).HUD->Refresh();
    EXPECT_EQ(Shown(kCastle, "HudPos")->Find("Upgrade")->ActiveSelf(), c.isShown) << c.what;
    CityMgr::DestroyEntityByPID(kFarm);
    CityMgr::DestroyEntityByPID(kFarm + 1);
  }
}

TEST_F(DisplayTest, NamesAreReadWhileThePlayerDragsTheCity) {
  EXPECT_FALSE(Shown(kCastle, "InfoPos"));
  Do("swipe 360 640 150 0");
  Do("advance 2");
  EXPECT_FALSE(Shown(kCastle, "InfoPos"));  // the city has come to rest
  // The slide is started without an end, which keeps the drag going while the name is read.
  GameCameraMgr::Instance()->OnSlideBgnEvent({});
  ASSERT_TRUE(Shown(kCastle, "InfoPos"));
  EXPECT_EQ(Shown(kCastle, "InfoPos")->Find("Name")->Get<SceneText>()->Text(), "CASTLE");
  GameCameraMgr::Instance()->OnSlideEndEvent({});
  GameCameraMgr::Instance()->SetIsFocusMoving(true);  // the camera flies to a building by itself
  GameCameraMgr::Instance()->OnSlideBgnEvent({});
  EXPECT_FALSE(Shown(kCastle, "InfoPos"));
  GameCameraMgr::Instance()->SetIsFocusMoving(false);
}

// ---- tips ----

TEST_F(DisplayTest, TheLastWishCountsOnceTheTipHasLoaded) {
  ResourceMgr::Instance()->OnDestroy();
  CityTipComponent tip(&At(kCastle));
  tip.Init();
  // Both wishes come before the tip has loaded. CurrType stays Null until then, and only the later
  // wish may take effect.
  tip.SetActive(TipType::Apply);
  tip.SetActive(TipType::Gift);
  EXPECT_EQ(tip.CurrType, TipType::Null);
  Do("advance 0.1");
  EXPECT_EQ(tip.CurrType, TipType::Gift);
  SceneObject* object = At(kCastle).Model->Find("TipPos")->Child(1);
  EXPECT_EQ(Picture(object), "49");
  EXPECT_EQ(Picture(object, "Icon"), "47");
  // The object is named after the castle's plot.
  EXPECT_EQ(object->Name(), "101");

  // It shakes for a second, and rests for four.
  const auto shakes = [&] {
    // A turned object counts as shaking. The readings fall about 0.1, 1.7 and 5.2 seconds after
    // loading: within the first shake, in the rest, and in the second shake, as one round takes
    // five seconds.
    Do("advance 0.1");
    return object->LocalRotation() != Vec3();
  };
  EXPECT_TRUE(shakes());
  Do("advance 1.5");
  EXPECT_FALSE(shakes());
  Do("advance 3.4");
  EXPECT_TRUE(shakes());
  tip.SetActive(TipType::Null);
  // Longer than a whole round, so a shake that was still scheduled would have begun.
  Do("advance 5");
  EXPECT_FALSE(object->ActiveSelf());
  EXPECT_FALSE(shakes());
  tip.Destroy(true);
}

TEST_F(DisplayTest, TheAllianceIsAskedForHelp) {
  auto* help = UnionHelpDataMgr::Instance();
  help->UpdateHelpQualifyData(kFarm);
  Tell(Building(501, 1903, kFarm, BuildInfo::BUILDING, 302));
  Tell(Building(502, 601, 601));
  CityHelpComponent &farm = *At(kFarm).Help, &embassy = *At(601).Help;

  farm.CheckAddUnionHelpApply();
  EXPECT_EQ(Tip(kFarm), TipType::Apply);
  EXPECT_TRUE(farm.CheckBuildApplyHelp());
  farm.CheckRemoveUnionHelpApply();
  EXPECT_EQ(Tip(kFarm), TipType::Null);
  farm.CheckAddUnionHelpApply();
  // 302 seconds drop below the free 300, and the free tip takes the place of the request for help.
  Do("advance 4");  // the rest is free
  EXPECT_EQ(Tip(kFarm), TipType::Free);
  EXPECT_FALSE(farm.CheckBuildApplyHelp());

  help->UpdateHelpMemberData(7, 101);
  embassy.CheckCtrlUnionHelpMember();
  // The farm makes the same check, but a member's wish may show at the embassy alone.
  farm.CheckCtrlUnionHelpMember();
  EXPECT_EQ(Tip(601), TipType::Help);
  EXPECT_TRUE(embassy.CheckEmbassyHelpMemberState());
  EXPECT_FALSE(farm.CheckEmbassyHelpMemberState());
  help->RemoveHelpMemberData(7, 101);
  embassy.CheckCtrlUnionHelpMember();
  EXPECT_EQ(Tip(601), TipType::Null);
}

TEST_F(DisplayTest, TheTavernHasSomethingToOffer) {
  CityTipComponent& tip = *At(3101).Tip;
  // With boxes to receive the tip is Gift; with none it falls back to SubScribe, unless that was
  // cancelled or the channel doesn't offer it.
  const auto check = [&](int count) {
    DailyTaskDataCenter::Instance()->SetReceiveBoxNum(count);
    tip.DoCheck();
    return tip.CurrType;
  };
  EXPECT_EQ(check(0), TipType::SubScribe);
  EXPECT_EQ(Picture(Shown(3101, "TipPos")), "51");
  EXPECT_TRUE(tip.DoTipClick());
  EXPECT_EQ(check(2), TipType::Gift);
  EXPECT_TRUE(tip.DoTipClick());
  check(0);
  GlobalEventMgr::Instance()->Broadcast(NotifyPublic::SUBSCRIBE_CANCEL_NOTICE);
  EXPECT_EQ(tip.CurrType, TipType::Null);
  EXPECT_FALSE(tip.DoTipClick());

  // Has to be in place before InitChannel runs, and must live until the last check.
  const Answering channel(Above::AndroidMyActivity::Channel, [] { return ChannelType::Samsung; });
  SDKMgr::InitChannel();
  EXPECT_EQ(check(0), TipType::Null);
}

// ---- locked buildings ----

TEST_F(DisplayTest, ALockedBuildingIsGreyUntilItIsActivated) {
  std::vector<bool> lion;
  GlobalEventMgr::Instance()->AddListener(CityNotifyPublic::CITY_LION_CHANGE_LOCK,
                                          [&](bool isThere) { lion.push_back(isThere); });
  const auto look = [](int plot) { return At(plot).Model->Get<ScenePicture>()->GetColor(); };
  const auto tell = [&](int kind, int state, bool isLocked) {
    BuildInfo info = Building(900 + kind, kind * 100 + 1, kFarm, state);
    info.set_is_locked(isLocked);
    Tell(info);
  };
  for (int kind : {5, 35}) {
    tell(kind, kind == 35 ? BuildInfo::PRODUCING : 0, false);
    const Color free = look(kFarm);
    // Throws away what was heard so far, so the counts below begin with the lock.
    Heard();
    tell(kind, kind == 35 ? BuildInfo::PRODUCING : 0, true);
    EXPECT_LT(look(kFarm).r, free.r);
    SceneObject* lock = Shown(kFarm, "LockPos");
    EXPECT_TRUE(lock->Find("Locked")->ActiveSelf());
    EXPECT_EQ(lock->Find("GoldLocked")->ActiveSelf(), kind == 35);
    // The comparison turns into a number: one notification for kind 35, none for kind 5.
    EXPECT_EQ(std::ranges::count(heard, "remove_res_field_data"), kind == 35);
    tell(kind, kind == 35 ? BuildInfo::PRODUCING : 0, false);
    EXPECT_EQ(look(kFarm), free);
    EXPECT_FALSE(lock->Find("Locked")->ActiveSelf());
    EXPECT_EQ(std::ranges::count(heard, "add_modify_res_field_data"), kind == 35);
    if (kind == 35) {
      tell(kind, BuildInfo::BUILDING, true);
      EXPECT_FALSE(lock->Find("Locked")->ActiveSelf()) << "nothing covers the countdown of its upgrade";
    }
    // The next building of its kind gets a clean model.
    tell(kind, 0, true);
    // Kept before the entity goes, because the colour is read from the model afterwards.
    SceneObject* model = At(kFarm).Model.Get();
    CityMgr::DestroyEntityByPID(kFarm);
    EXPECT_EQ(model->Get<ScenePicture>()->GetColor(), free);
  }
  EXPECT_THAT(lion, ElementsAre(true, false, true, false));
}

TEST_F(DisplayTest, TheWallsGetAnotherModelEveryFewLevels) {
  const int id = At(kWalls).EntityVO()->ServerID();
  const auto model = [] { return At(kWalls).Model->Find("4201")->Child(0); };
  // The reference turns empty when its object is destroyed. At level 2 the same object must still
  // be there; at level 11 it must be gone, with one new model in its place.
  const Ref<SceneObject> first = model();
  ASSERT_TRUE(first);
  Tell(Building(id, 202, kWalls));
  EXPECT_EQ(model(), first.Get());
  Tell(Building(id, 211, kWalls));
  EXPECT_FALSE(first);
  EXPECT_EQ(At(kWalls).Model->Find("4201")->ChildCount(), 1);
}

TEST_F(DisplayTest, TheSkyMovesSlowerThanTheGround) {
  SceneObject* sky = SceneObject::New("Cloud");
  sky->SetPosition({1, 4, -2});
  sky->Add<SkyMark>();
  // The sky takes 0.3 of the camera's x: 20 gives 6 and -10 gives -3. At 30 and -30 it stays where
  // it was, at 6, instead of stopping at the nearer limit; y and z don't change.
  for (auto [camera, expected] : {std::pair(20.f, 6.f), {30.f, 6.f}, {-30.f, 6.f}, {-10.f, -3.f}}) {
    GameCameraMgr::Instance()->OnSlideIngEvent({camera, 9, 0});
    EXPECT_EQ(sky->Position(), Vec3(expected, 4, -2)) << camera;
  }
}

TEST_F(DisplayTest, VisitsLeaveNothingBehind) {
  Tell(Building(501, 1903, kFarm, BuildInfo::BUILDING, 7200));
  Tell(Working(Building(502, 1003, kBarracks), 7200));
  // Uses the id of the building already standing there, so the push changes that one.
  BuildInfo locked = Building(At(401).EntityVO()->ServerID(), 401, 401);
  locked.set_is_locked(true);
  Tell(locked);
  std::vector<int> objects;
  for (int visit = 0; visit < 4; ++visit) {
    Visit(NotifyPublic::GoToMap, "Map");
    Visit(NotifyPublic::GoToCity, "City");
    objects.push_back(World::ObjectCount());
    // Two hours minus the time of the visits: the countdown must go on across scenes and not start
    // again at 02:00:00.
    EXPECT_TRUE(Bar(kFarm).starts_with("35 01:5")) << Bar(kFarm);
    EXPECT_TRUE(Bar(kBarracks).starts_with("30 01:5"));
    EXPECT_EQ(Picture(Shown(kFarm, "HudPos"), "Level"), "2");
    EXPECT_TRUE(Shown(401, "LockPos"));
    EXPECT_EQ(Shown(kFarm, "TipPos"), nullptr);
  }
  // The first visit may still fill pools, so the comparison starts with the second; two more
  // visits must add nothing.
  EXPECT_EQ(objects[3], objects[1]);
  EXPECT_THAT(errors, IsEmpty());
}

}  // namespace
}  // namespace KorvGame
