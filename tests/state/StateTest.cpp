/*
 * Checks how the data of the player and of the server change when messages arrive. Messages and
 * table rows are written as protobuf text, parsed, and handed to the two managers; the tests then
 * read back values, events and notifications. Both managers are shared through Instance(), so the
 * fixture empties them and sets its tables before each test. The last two tests let Lua scripts
 * take the place of the managers' methods and handle the same messages by field name.
 */
#include "../config/Tables.h"
#include "config/CityTables.h"
#include "config/ItemTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/Mediator.h"
#include "core/NotifyPublic.h"
#include "core/Proxy.h"
#include "state/FromAbove.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "util/LuaEnvironment.h"

using namespace KorvGame;
using testing::ElementsAre;

namespace {

// Partial messages are allowed, so a test may leave out required fields that don't matter to it.
// Text that can't be parsed fails the test and is shown.
template <class T>
T Parsed(const std::string& text) {
  T message;
  google::protobuf::TextFormat::Parser parser;
  parser.AllowPartialMessage(true);
  EXPECT_TRUE(parser.ParseFromString(text, &message)) << text;
  return message;
}

struct State : testing::Test {
  // ClearAll alone isn't enough, as it keeps what a reconnection keeps, such as the hero's
  // attributes. A change of the user id drops those too.
  State() {
    server->ClearAll();
    user->SetUserID(0);
    // Item 2 differs from the others in PosType, for the case of equipment below.
    Rows<ItemTable>("row{ID: 1 PosType: 1 Type: 3} row{ID: 2 PosType: 2} row{ID: 3 PosType: 1}");
    Rows<BuildLvTable>("row{ID: 10 BuildType: 1 lv: 4} row{ID: 11 BuildType: 1 lv: 9} row{ID: 20 BuildType: 5 lv: 1}");
    // Group 12 has a position here but no row in the table of groups that follows, and group 0
    // never appears in the lists of land.
    Rows<BuildPositionTable>(
        "row{ID: 100 Group: 0} row{ID: 101 Group: 3} row{ID: 102 Group: 7} row{ID: 103 Group: 3} row{ID: 104 Group: "
        "12}");
    Rows<BuildPositionGroupTable>("row{ID: 3 AreaId: 1} row{ID: 7 AreaId: 1}");
    Rows<SoldierTable>("row{ID: 50 Type: 2} row{ID: 51 Type: 3}");
    // The castle's levels in the test of buildings, 4 and then 9, lie on either side of this 8.
    Rows<ArgsTable>("row{ID: 1 Name: 'buid_reduce_lv_condition' Value: '8'}");
  }
  // "id count change" of every event, in order.
  std::string Events(const std::function<void()>& change) {
    // The count is the new one and the last number is the change, so "-1:0:-7 " says that item 1
    // was removed, has 0 left and lost 7.
    std::string all;
    auto note = [&](const char* kind) {
      return [&all, kind](int id, int count, int by) { all += Format("{0}{1}:{2}:{3} ", kind, id, count, by); };
    };
    server->OnItemAdded.Set(note("+"));
    server->OnItemRemoved.Set(note("-"));
    server->OnItemChanged.Set(note(""));
    change();
    // The handlers write to a local string, so they must not outlast this call.
    for (auto* list : {&server->OnItemAdded, &server->OnItemRemoved, &server->OnItemChanged}) list->Clear();
    return all;
  }
  // Reward serves just as a message that has a list of items.
  static Received<ItemsField> Items(const std::string& items) { return Parsed<PB::Proto::Reward>(items).items(); }
  ServerDataMgr* server = ServerDataMgr::Instance();
  UserDataMgr* user = UserDataMgr::Instance();
};

}  // namespace

TEST_F(State, ItemCountsAreAnnouncedOneByOne) {
  server->UpdateItemInfoDic(Items("items{item_id: 1 count: 7} items{item_id: 3 count: 2147483600}"));
  auto reset = [&](const char* items) { return Events([&] { server->ResetItemInfoDic(Items(items)); }); };
  auto regulate = [&](const char* items) { return Events([&] { server->RegulateItemInfoDic(Items(items)); }); };

  // Setting the count it already has is still announced, with a change of 0.
  EXPECT_EQ(reset("items{item_id: 1 count: 7}"), "1:7:0 ");
  // Item 1 falls from 7 to 0 and is told as removed and as changed. Item 9 has no row and was
  // never held, yet counts as added even with 0.
  EXPECT_EQ(reset("items{item_id: 1 count: 0} items{item_id: 9 count: 0}"), "-1:0:-7 1:0:-7 +9:0:0 9:0:0 ");
  // Regulating adds to the count instead of setting it, and the count may fall below zero: 0 - 3
  // gives -3. The base count below doesn't show that.
  EXPECT_EQ(regulate("items{item_id: 1 count: -3}"), "+1:-3:-3 1:-3:-3 ");
  EXPECT_EQ(server->GetItemInfoNum(1), -3);
  EXPECT_EQ(server->GetItemInfoBaseNum(1), 0);
  // -3 + 3 is 0, and reaching 0 removes the item also when it comes from below.
  EXPECT_EQ(regulate("items{item_id: 1 count: 3}"), "-1:0:3 1:0:3 ");
  EXPECT_EQ(regulate("items{item_id: 2 count: 5}"), "");                     // equipment
  // Reset leaves items it doesn't name alone, so item 3 still has 2147483600. Adding 100 would
  // pass the largest int by 53; the count stops there, while the event tells the full 100.
  EXPECT_EQ(regulate("items{item_id: 3 count: 100}"), "3:2147483647:100 ");  // full, not gone
  // Together the two counts exceed an int. The limit has to stay at the largest value and not turn
  // negative.
  reset("items{item_id: 1100006 count: 2147483647} items{item_id: 1100015 count: 9}");
  EXPECT_EQ(user->PeopleLimit(), 2147483647);
}

TEST_F(State, BuildingsTellTheCastlesLevelAndEndTheGift) {
  struct Ear : Mediator {
    Ear() : Mediator("Ear") { On(NotifyPublic::CITY_BUILD_GIFT_PAY_PUSH, &Ear::Hear); }
    void Hear() { ++heard; }
    int heard = 0;
  };
  auto ear = std::make_shared<Ear>();
  AppFacade::Instance()->RegisterMediator(ear);
  std::vector<int> removed;
  auto before = Above::WelfareDataMgr::RemoveWelfareVO.Fill([&](WelfareType type) { removed.push_back(int(type)); });

  // The building at position 2 comes first on purpose, so that the search by type has to go past
  // it. The castle is type 1, and its level comes from the row of its config_id: 10 gives 4.
  auto enter = Parsed<EnterGameServerResp>(
      "build_info{build_position: 2 config_id: 20} build_info{build_position: 1 config_id: 10}");
  server->UpdateBuildInfoDic(enter.build_info());
  EXPECT_EQ(user->CastleLv(), 4);
  EXPECT_EQ(ear->heard, 0);
  EXPECT_EQ(server->GetBuildInfoByBuildType(1)->build_position(), 1);
  // Row 11 is the same type with level 9. This one update raises the level, sends the notification
  // and removes the welfare.
  server->UpdateBuildInfo(Parsed<BuildInfo>("build_position: 1 config_id: 11"));
  EXPECT_EQ(user->CastleLv(), 9);
  EXPECT_EQ(ear->heard, 1);
  // This 8 is a WelfareType, not a level.
  EXPECT_THAT(removed, ElementsAre(8));
  // One building that no table knows hides those behind it.
  server->UpdateBuildInfo(Parsed<BuildInfo>("build_position: 2 config_id: 999"));
  // The search for a single building gives up at the row it can't find, whereas the list below
  // passes over it.
  EXPECT_EQ(server->GetBuildInfoByBuildType(1), nullptr);
  EXPECT_EQ(server->GetBuildInfoListByBuildType(1).size(), 1u);
  Above::WelfareDataMgr::RemoveWelfareVO.Fill(before);
}

TEST_F(State, LandOutsideTheWallsOpensUpToTheFirstUnknownGroup) {
  server->InitLandGroup();
  // The exact lists below would show any group or position that is entered twice.
  server->InitLandGroup();                                         // as a second login does
  EXPECT_THAT(server->GetEnabledLandGroupLst(), ElementsAre(12));  // no row, so nothing to open
  // Ordered by group first: 101 and 103 belong to group 3, 102 to group 7.
  EXPECT_THAT(server->GetDisabledPosIDLst(), ElementsAre(101, 103, 102));
  google::protobuf::RepeatedField<int> ids;
  for (int id : {3, 99, 7}) ids.Add(id);
  // 3 is opened, 99 is unknown and ends the loop, so 7 stays closed although it exists.
  server->EnableLandGroups(ids);
  EXPECT_THAT(server->GetEnabledLandGroupLst(), ElementsAre(3, 12));
  // Group 12 is in the list of enabled ones but isn't counted as an extra.
  EXPECT_EQ(server->GetExtraLandGroupOpenAmt(), 1);
  EXPECT_EQ(server->GetGridNumByLandGroupID(99), -1);
}

TEST_F(State, OnlySoldiersThatAreFreeCount) {
  auto enter = Parsed<EnterGameServerResp>(
      "InCitySoldires{cfg_id: 50 num: 5 soldier_state: 0} InCitySoldires{cfg_id: 50 num: 9 soldier_state: 1}"
      "InCitySoldires{cfg_id: 51 num: 2 soldier_state: 0}");
  server->UpdateSoliderInfoLst(enter.incitysoldires());
  // The 9 of the same kind are in state 1 and the 2 with id 51 are of another type, so 5 remain.
  EXPECT_EQ(server->GetNormalSoldier(SoldierType::Infantry), 5);
  EXPECT_EQ(server->GetNormalSoldier(SoldierType(6)), 0);
}

TEST_F(State, AnAllianceIsNewsOnlyDuringPlayAndAnotherPlayerBringsNothingAlong) {
  std::vector<int> news;
  user->OnUnionIdChanged.Set([&](int id) { news.push_back(id); });
  // Coming in with an alliance is no change, so nothing is announced; leaving it later, by
  // union_id 0, is.
  user->UpdateEnterGameInfo(Parsed<EnterGameServerResp>("union_id: 12 info{id: 5 union_id: 12 name: 'Ada'}"));
  EXPECT_THAT(news, ElementsAre());
  user->UpdateUserInfo(Parsed<ShortPlayer>("id: 5 union_id: 0"));
  EXPECT_THAT(news, ElementsAre(0));
  // The handler writes to a local list, and the union changes again below.
  user->OnUnionIdChanged.Clear();

  user->UpdatePower(900);
  user->SetUnionShortName("OLD");
  // A new alliance drops the short name of the old one, so the name has to be set after the id.
  user->UpdateUnionID(7);
  EXPECT_EQ(user->UnionShortName(), "");
  user->SetUnionShortName("ADA");
  google::protobuf::RepeatedPtrField<AttrKV> attrs;
  *attrs.Add() = Parsed<AttrKV>("id: 20046 value: 100");
  server->UpdateHeroAttrDic(attrs);
  server->ClearAll();
  EXPECT_EQ(user->PhysicalMax(), 100);  // a reconnection keeps them
  user->SetUserID(6);
  EXPECT_EQ(user->Power(), 0);
  EXPECT_EQ(user->UnionShortName(), "");
  EXPECT_EQ(user->PhysicalMax(), 0);
}

TEST_F(State, AScriptReplacesWhoThePlayerIs) {
  user->SetUserID(5);
  EXPECT_FALSE(user->IsSelf(7));
  LuaEnvironment lua;
  lua.DoString("hotfix('UserDataMgr', 'IsSelf', function(self, id) return id == 7 or id == self:UserID() end)");
  // 7 is accepted by the script's own rule and 5 through the call back into the C++ object; 8
  // meets neither.
  EXPECT_TRUE(user->IsSelf(7));
  EXPECT_TRUE(user->IsSelf(5));
  EXPECT_FALSE(user->IsSelf(8));
}

TEST_F(State, ScriptsHandleMessagesByTheirFields) {
  // Takes the place of the connection and keeps the text of the last request, so that a script's
  // message can be read back.
  struct Link : MessageLink {
    void Send(const google::protobuf::Message& request, ConnectType) override { sent = request.ShortDebugString(); }
    void AddReply(const google::protobuf::Message&, const google::protobuf::Message&, Handler) override {}
    void AddPush(const google::protobuf::Message&, Handler) override {}
    std::string sent;
  } link;
  // The link is shared by the whole program and this one is local, so the former one has to return
  // before the test ends.
  auto* before = std::exchange(MessageLink::sLink, &link);
  LuaEnvironment lua;
  // Lists count from 1 in Lua. With the message below, seen becomes 'Ada', then 2 for the number
  // of buildings, then 20 for the second one's config_id: 'Ada220'. The method in the second hook
  // is named with its parameter type.
  lua.DoString(R"lua(
    hotfix("UserDataMgr", "UpdateEnterGameInfo", function(self, info)
      seen = info.info.name .. #info.build_info .. info.build_info[2].config_id
      kept = info
      return own
    end)
    hotfix("ServerDataMgr", "GetItemInfo(int)", function(self, id) return new("ItemsField", {item_id = id, count = 70}) end))lua");
  {
    auto enter = Parsed<EnterGameServerResp>(
        "info{id: 5 name: 'Ada'} build_info{config_id: 10} build_info{config_id: 20} union_id: 3");
    user->UpdateEnterGameInfo(enter);
  }
  EXPECT_EQ(user->UserName(), "Ada");  // the own body ran as well
  // The count is taken from the item that the script made, as the server holds none with id 8.
  EXPECT_EQ(server->GetItemInfoNum(8), 70);
  lua.DoString("assert(seen == 'Ada220' and kept.union_id == 3)");  // the message itself is long gone
  // A plain Lua table is accepted for a list of messages and replaces the two buildings by one.
  lua.DoString("kept.info.name = 'Bea'; kept.build_info = {{config_id = 7}}; assert(#kept.build_info == 1)");
  lua.DoString(
      "AppFacade.SendRequest(new('ConnectGameServerReq', {userid = kept.build_info[1].config_id, session = 1}))");
  EXPECT_EQ(link.sent, "userid: 7 session: 1");
  // A part ends with the list in which it stood.
  lua.DoString(R"lua(
    local part = kept.build_info[1]
    kept.build_info = {{config_id = 8}, part}
    assert(LuaExtention.IsNull(part) and kept.build_info[2].config_id == 7))lua");
  // A script that keeps a part too long gets an error instead of reading memory that is gone.
  EXPECT_THROW(lua.DoString("local part = kept.build_info[1]; kept.build_info = {}; print(part.config_id)"),
               std::runtime_error);
  // Nor is there an item with a field that items don't have: what the game knows counts.
  lua.DoString("hotfix('ServerDataMgr', 'GetItemInfo(int)', function() return {amount = 70} end)");
  // Since amount is no field of an item, its 70 isn't taken for a count.
  EXPECT_EQ(server->GetItemInfoNum(8), 0);
  // Field names are matched letter for letter: the field is userid.
  EXPECT_THROW(lua.DoString("new('ConnectGameServerReq', {userId = 5})"), std::runtime_error);
  MessageLink::sLink = before;
}
