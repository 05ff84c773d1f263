// What a tap on the map offers, and the windows behind it.

#include "../Ear.h"
#include "KingdomTest.h"
#include "config/AttrID.h"
#include "config/SoldierTables.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/alliance/TerritoryMgr.h"
#include "model/player/LionDataCenter.h"
#include "services/City.h"
#include "services/Rules.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {
namespace {

using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::Not;

class MapMenuTest : public KingdomTest {
 protected:
  // A new player has one of these. A move uses it up, and the next one has to be paid for in gold,
  // for which 999 is too little.
  static constexpr int kMoveItem = 1102029;
  // Takes the player's way, from the tile's menu to the placing window; the tile must be one whose
  // menu offers Move here.
  void BeginMoveAt(Tile tile) {
    Tap(tile);
    Do("click \"WorldMapPopupMenu Panel/Circle\" \"Move here\"");
    Do("wait window \"Place Panel\" 2");
    Do("advance 1");
  }
  void CloseMonsterWindow() { AppFacade::Instance()->SendNotification(MapNotifyPublic::HideMonsterWindow); }
  std::string Detail(const std::string& path) { return Do("text \"GatherDetail Panel/basicInfo/" + path + "\""); }
};

TEST_F(MapMenuTest, TheCityMovesOntoFreeTilesOnly) {
  OpenEmptyPlain();
  Do("server put 10101 620 620");
  Frames(10);
  BeginMoveAt(kPlain + Tile{1, 1});  // the field is under its upper tile
  Do("tap 490 450");
  Do("advance 1");
  EXPECT_THAT(Do("windows"), Not(HasSubstr("MessageBox")));

  Do("swipe 360 700 0 200");
  Do("advance 3");
  const Vec2 middle = TileGridDataMgr::Instance()->CurrentCenterPos();
  // The city covers two tiles each way and its pos is the lower one, so with the middle at (620,
  // 630) it moves to (619, 629) and also covers (620, 630).
  const Tile place{int(middle.x) - 1, int(middle.y) - 1};
  Do("click \"Place Panel/ButtonMoveCity\"");
  Do("advance 0.5");
  Do("click MessageBoxNoTitleTwoButton/BtnConfirm");
  Do("advance 1");
  const auto moves = Sent<PB::Proto::MoveCityReq>();
  ASSERT_EQ(moves.size(), 1u);
  EXPECT_EQ(Services::TileOf(moves[0].pos()), place);
  EXPECT_EQ(ServerDataMgr::Instance()->GetItemInfoNum(kMoveItem), 0);
  EXPECT_EQ(IdAt(place + Tile{1, 1}), TileGridDataMgr::Instance()->SelfCastleID());
  EXPECT_TRUE(Node(IdAt(place), "Model"));
  EXPECT_EQ(IdAt(kHome), 0);
  EXPECT_TRUE(Node(IdAt(place), "EF_chuansong")) << "the answer has cut its effect short";
  Do("advance 2");
  EXPECT_FALSE(Node(IdAt(place), "EF_chuansong"));
}

TEST_F(MapMenuTest, OverWoodsTheCityStaysWhereItIs) {
  OpenEmptyPlain();
  Tile wood = kPlain;
  while (Services::Kingdom::IsBare(wood)) ++wood.x;
  BeginMoveAt(kPlain);
  // The wood has to come first: the plain leaves its MessageBox open, and that would be found
  // again on the second look.
  for (Tile tile : {wood, kPlain}) {
    JumpTo(tile);
    Do("swipe 360 700 0 30");
    Do("advance 3");
    Do("try click \"Place Panel/ButtonMoveCity\"");
    Do("advance 1");
    EXPECT_EQ(Do("windows").find("MessageBox") != std::string::npos, tile == kPlain);
  }
  EXPECT_TRUE(Sent<PB::Proto::MoveCityReq>().empty());
}

TEST_F(MapMenuTest, ThePlacesButtonIsDarkOnlyWhereNothingCanStand) {
  OpenEmptyPlain();
  Notify(MapNotifyPublic::MessagePlaceEntity,
         std::make_shared<TerritoryVO>(TerritoryVO{.PlanID = 1, .BuildID = 40001}));
  // Home is taken by the player's own castle, so the button goes dark there; the second visit to
  // the plain shows that it lights up again.
  for (Tile tile : {kPlain, kHome, kPlain}) {
    JumpTo(tile);
    Do("advance 0.5");
    UIBase* window = UIMgr::Instance()->Find(GameDefine::UIPathDefine::MapPlacePanel);
    ASSERT_TRUE(window);
    EXPECT_EQ(window->Trans()["ButtonPlace"].sprite()->DrawnColor() == Color(), tile == kPlain);
  }
}

TEST_F(MapMenuTest, TheServerRefusesBadPlacesAndTakesNothingForThem) {
  EnterCity();
  OnServer([](Services::Player& p) {
    // Gives the code of the refusal, or 0 when the move was carried out: the comma drops the
    // answer of Perform(), and a throw skips the 0.
    const auto refusal = [&](Tile tile) {
      PB::Proto::MoveCityReq move;
      *move.mutable_pos() = Services::PositionOf(tile);
      try {
        return Services::Perform<PB::Proto::MoveCityResp>(p, move), 0;
      } catch (const Services::Refused& refused) {
        return refused.code;
      }
    };
    Tile wood = kHome;
    while (Services::Kingdom::IsBare(wood)) ++wood.x;
    // At (1199, 5) the second column would be off the map, and with INT_MAX even adding 1 for it
    // would overflow. The other tiles are woods, the player's own castle, a negative one and the
    // middle of the map.
    for (Tile tile : {wood, kHome + Tile{1, 1}, Tile{1199, 5}, Tile{-1, 5}, Tile{INT_MAX, INT_MAX}, Tile{599, 599}})
      EXPECT_EQ(refusal(tile), Services::kPlaceTaken) << tile.x << "," << tile.y;
    EXPECT_EQ(refusal(Services::World(p).FreeNear({404, 800}, 2)), Services::kTooSmallForTowers);
    EXPECT_EQ(p.Count(kMoveItem), 1);
    EXPECT_EQ(refusal(Services::World(p).FreeNear(kPlain, 2)), 0);
    p.Set(Services::kGold, 999);
    EXPECT_EQ(refusal(Services::World(p).FreeNear(kHome, 2)), Services::kNotEnoughItems);
  });
}

TEST_F(MapMenuTest, ButtonsGoByWhatStandsThere) {
  OpenEmptyPlain();
  EXPECT_THAT(ButtonsAt(kPlain), ElementsAre(1, 13));
  constexpr int kRally = 6;
  Show(Owned(Thing(1, kCastle + 6, kPlain), "Bert"));
  EXPECT_THAT(ButtonsAt(kPlain), Not(Contains(kRally)));
  Show(Owned(Thing(1, kCastle + 7, kPlain), "Bert"));
  EXPECT_THAT(ButtonsAt(kPlain), Contains(kRally));

  // an alliance's building, before and after he joins it
  Record building = Owned(Thing(2, 40005, kPlain + Tile{4, 0}), "Bert", 3);
  building.add_state_pairs()->set_id(5);
  building.mutable_state_pairs(0)->set_value(INT_MAX);
  Show(building);
  const auto asStranger = ButtonsAt(kPlain + Tile{4, 0});
  // No new record is pushed: the buttons are worked out anew with the player's alliance as it is
  // at the time of asking.
  UserDataMgr::Instance()->UpdateUnionID(3);
  EXPECT_NE(ButtonsAt(kPlain + Tile{4, 0}), asStranger);

  // The interface has a sound for some of the table's rows.
  int sound = 0;
  const Ear ear(NotifyPublic::PLAY_SOUND_ON_WORLD_ENTITY_CLICK, [&](int row) { sound = row; });
  const int me = UserDataMgr::Instance()->UserID();
  // The expected sound also serves as the record's id and as its distance from the plain's tile.
  // The same castle gives 4 when a stranger owns it and 15 when the player does.
  for (auto [thing, owner, row] : {std::tuple(kCastle + 7, 777, 4), {kCastle + 7, me, 15}, {80001, 0, 12}}) {
    Record record = Thing(row, thing, kPlain + Tile{row, 0});
    if (owner) record = Owned(record, "Bert"), record.mutable_owner()->set_id(owner);
    Show(record);
    // Asked for the sound alone: working out the buttons also announces the click.
    ButtonsAt(kPlain + Tile{row, 0});
    EXPECT_EQ(sound, row);
  }

  // Five buttons share a half circle of radius 150 in steps of 45 degrees: the second lies 150 *
  // cos 45 = 106.07 to the left and as far up.
  const Vec2 expected[] = {{-150, 0}, {-106.07f, 106.07f}, {0, 150}, {106.07f, 106.07f}, {150, 0}};
  const std::vector<Vec2> places = PopUpMenuMgr::CalcCirclePos(5);
  ASSERT_EQ(places.size(), 5u);
  for (size_t i = 0; i < 5; ++i) EXPECT_LT((places[i] - expected[i]).Length(), 0.01f);
}

TEST_F(MapMenuTest, NoAllianceBuildingIsWithoutButtons) {
  OpenEmptyPlain();
  UserDataMgr::Instance()->UpdateUnionID(3);
  int id = 0;
  // 7 rows, 9 states and 5 pairings of alliance and holder make 315 buildings, one after the other
  // on the same tile; destroying each frees it for the next.
  for (int row = 40001; row <= 40007; ++row)
    for (int state = 0; state <= 8; ++state)
      for (auto [alliance, holder] :
           {std::pair(3, 0), {3, 777}, {3, UserDataMgr::Instance()->UserID()}, {4, 0}, {4, 777}}) {
        Record building = Owned(Thing(++id, row, kPlain), "Bert", alliance);
        if (holder) *building.mutable_acplayer() = building.owner(), building.mutable_acplayer()->set_id(holder);
        building.add_state_pairs()->set_id(state);
        building.mutable_state_pairs(0)->set_value(INT_MAX);
        MapEntityMgr::Instance()->CreateMapEntity(building);
        if (IdAt(kPlain) != id) Frames(3);  // its model is loaded for the first time
        EXPECT_FALSE(ButtonsAt(kPlain).empty()) << building.ShortDebugString();
        MapEntityMgr::Instance()->DestroyMapEntity(id);
      }
}

TEST_F(MapMenuTest, TheFirstTapOnlyClosesAMenuAndItGoesWithItsPlace) {
  OpenEmptyPlain();
  Show(Owned(Thing(1, kCastle + 6, kPlain), "Bert"));
  // A look also checks that the square and the menu come and go together.
  const auto isOpen = [this] {
    const bool isMenu = Do("windows").find("WorldMapPopupMenu") != std::string::npos;
    EXPECT_EQ(World::Find("Selection") != nullptr, isMenu) << "the square around the tile";
    return isMenu;
  };
  // Opened and closed within the same frame, before the square may have loaded; the frames after
  // it give a late one the chance to turn up.
  PopUpMenuMgr::Instance()->OpenPopUpMenu({kPlain.x, kPlain.y}, FloorAreaType::FourGrid, true);
  PopUpMenuMgr::Instance()->HidePopUpMenu();
  Frames(6);
  EXPECT_FALSE(isOpen()) << "its square came late";
  Tap(kPlain);
  EXPECT_TRUE(isOpen());
  Tap(kPlain + Tile{-5, -5});
  EXPECT_FALSE(isOpen());
  Tap(kPlain);
  PB::Proto::DestoryEntityResp gone;
  gone.add_ids(1);
  Push(gone);
  EXPECT_FALSE(isOpen());
  Tap(kPlain);
  EXPECT_TRUE(isOpen());
  JumpTo(kPlain + Tile{5, 0});
  EXPECT_FALSE(isOpen());
  JumpTo(kPlain);
  Tap(kPlain);
  // The first swipe leaves the menu's tile in reach and the second, just as long, carries it away.
  for (bool isThere : {true, false}) {
    Do("swipe 360 900 0 -500");
    Do("advance 2");
    EXPECT_EQ(isOpen(), isThere);
  }
}

TEST_F(MapMenuTest, AtAnEdgeTheRingGlidesIntoReachAndQuickFingersGetWhatTheyMean) {
  OpenEmptyPlain();
  // Three quick taps: as a tap with a menu open just closes it, the menu is open again after the
  // third.
  for (int i = 0; i < 3; ++i) {
    Do("tap 50 850");
    Do("frame 12");
  }
  Do("advance 1");
  const auto placeOf = [this](const char* button) {
    return Do(Format("at \"WorldMapPopupMenu Panel/Circle/{0}\"", button));
  };
  EXPECT_GT(std::stoi(placeOf("Map_Occupy")), 50) << "the ring's left end is off the screen";
  // Where the button rests once the ring has come to a stop. Below, the same tap at the edge opens
  // the menu again and this spot is hit after 25 frames, when the ring may still be on its way.
  const std::string move = placeOf("Map_Move");

  Do("escape");
  JumpTo(kPlain);
  Do("tap 50 850");
  Do("frame 25");
  Do("tap " + move);
  Do("wait window \"Place Panel\" 1");
}

TEST_F(MapMenuTest, GatheringIsShownInFigures) {
  OpenEmptyPlain();
  Do("server put 10101 620 620 1");
  const auto setAttributes = [](int forFood, int forAll) {
    SetAttributes({{AttrID::FoodGatherSpeed, forFood}, {AttrID::ResouceGatherSpeedup, forAll}});
  };
  OnServer([](Services::Player& p) {
    auto& stock = Services::World(p).At(kPlain)->Of<Services::Stock>();
    // 50 seconds at 0.5 make 25 gathered so far; the wait below is for 30, which comes after 10
    // more seconds and leaves 10000 - 30 = 9970.
    stock.amount = 10000, stock.since = p.Now() - 50, stock.speed = 0.5f;
  });
  setAttributes(3600, 1500);
  Frames(10);
  Tap(kPlain);
  Do("click \"WorldMapPopupMenu Panel/Circle\" Details");
  Do("wait text \"GatherDetail Panel/basicInfo/EdRes/EdResNum\" 30 11");
  EXPECT_EQ(Detail("totalRes/totalResNum"), "9970");
  EXPECT_EQ(Detail("speed/speedOri"), "3000 /h");
  // 3600 - 3000 = 600. After QUERY_HERO_ATTR the 1500 counts too, as 15 percent: 3600 * 1.15 =
  // 4140, which is 1140 above 3000.
  EXPECT_EQ(Detail("speed/speedAdd"), "+600 /h");
  AppFacade::Instance()->SendNotification(NotifyPublic::QUERY_HERO_ATTR);
  EXPECT_EQ(Detail("speed/speedAdd"), "+1140 /h");
}

TEST_F(MapMenuTest, TheLionAddsToThePaceOfGathering) {
  OpenEmptyPlain();
  Do(Format("server put 10101 620 620 {0}", UserDataMgr::Instance()->UserID()));
  OnServer([](Services::Player& p) {
    auto& stock = Services::World(p).At(kPlain)->Of<Services::Stock>();
    stock.since = p.Now(), stock.speed = 0.5f;
    stock.pet.emplace().set_character_cfg_id(201);
  });
  const auto row = TableDataMgr::GetTable<AttributeTable>()->GetData(int(AttrID::FoodGatherSpeed));
  const_cast<PB::Table::AttributePB&>(*row).set_defaultnum(1000);
  auto& lion = LionDataCenter::Instance()->GetCurLion()->TotalAttr;
  lion.Clear();
  lion.Set("FoodGatherSpeedup", 500);
  SetAttributes({{AttrID::FoodGatherSpeed, 1200}, {AttrID::ResouceGatherSpeedup, 1500}});
  Frames(10);
  Tap(kPlain);
  Do("click \"WorldMapPopupMenu Panel/Circle\" Details");
  Do("advance 1");
  // 200 come from 1200 - 1000 and 50 from the lion, whose 500 means 5 percent of the base 1000.
  // Once the 15 percent for everything counts as well, both shares are put on 1200: 1200 * 1.2 =
  // 1440, or 440 above the base.
  EXPECT_EQ(Detail("speed/speedAdd"), "+250 /h");
  EXPECT_THAT(Do("texts \"GatherDetail Panel/scrollViewBg\""), HasSubstr("itemLion"));
  AppFacade::Instance()->SendNotification(NotifyPublic::QUERY_HERO_ATTR);
  EXPECT_EQ(Detail("speed/speedAdd"), "+440 /h");
}

TEST_F(MapMenuTest, ATypedPlaceIsKeptOnTheMap) {
  OpenMap();
  Do("click \"Coordinate Panel/CoordinateBg\"");
  Do("advance 1");
  Do("type \"Location Panel/XInputField\" 1500");
  Do("type \"Location Panel/YInputField\" 580");
  Do("click \"Location Panel/GoToButton\"");
  Do("advance 1");
  // 1500 is brought back to 1199, the last column. A jump from elsewhere to 1200 is not corrected
  // but answered with a message.
  EXPECT_EQ(Do("text \"Coordinate Panel/CoordinateBg/CoordinateLabel\""), "Kingdom:5    X: 1199    Y: 580");
  JumpTo({1200, 5});
  Do("advance 1");
  EXPECT_THAT(Do("texts"), HasSubstr(UIUtil::XLAT("InvalidCoordinates")));
}

TEST_F(MapMenuTest, OneLevelAboveTheRecordMayBeHunted) {
  OpenEmptyPlain();
  UserDataMgr::Instance()->SetKillMonsterMaxLv(4);
  const auto textsFor = [this](int row) {
    Record monster = Thing(row, row, kPlain);
    monster.set_remain_defeat_num(3);
    Show(monster);
    Tap(kPlain);
    const std::string texts = Do("texts \"Monster Panel\"");
    CloseMonsterWindow();
    Do("advance 1");
    return texts;
  };
  // With a record of 4, level 5 can be attacked and level 6 cannot; its tip names 5, and the
  // pattern keeps to one line so that a 5 further down does not count.
  EXPECT_THAT(textsFor(kWolves + 5), AllOf(HasSubstr("attackLabel"), Not(HasSubstr("searchBtn"))));
  EXPECT_THAT(textsFor(kWolves + 6), AllOf(Not(HasSubstr("attackLabel")), HasSubstr("searchBtn"),
                                           testing::ContainsRegex("killMaxLvTipLbl[^\n]*5")));
  // Level 9 is far above the record, yet the camp still shows its attacks left: the limit for
  // monsters does not bind it.
  for (int level : {1, 9})
    EXPECT_THAT(textsFor(Services::kCampRow + level), AllOf(HasSubstr("Attacks left:3"), HasSubstr("NumLabel")));
}

}  // namespace
}  // namespace KorvGame
