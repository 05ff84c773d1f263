// Members, their grades and permissions, and the alliance's settings.

#include "AllianceTest.h"
#include "model/alliance/PrivilegeMgr.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "model/alliance/UnionPermisssionDataCenter.h"
#include "model/alliance/UnionProxy.h"
#include "protocol/Union.pb.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using namespace Services;
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;

// Plays the life inside an alliance: the member list, grades, titles, permissions and settings.
// Each test starts as the veteran, who has an alliance already. Some go the whole way from a click
// to the server and back; others push a grade, a permission or a member's record straight to the
// client, to reach combinations that the server's own data doesn't offer. The stores for members
// and privileges are shared by the windows, so several tests load the list before they open one.
class AllianceLeading : public AllianceTest {
 protected:
  const std::string kMember = "UnionMemberSet Panel/bgSpr/";
  static constexpr int kElite = 10;  // a resident, R2 in the veteran's alliance

  void SetUp() override { EnterAsVeteran(); }
  // The path to the heading of one grade in the member list, so Block(2) ends in "R2/R2TitleSpr".
  // Its rows are found under it too, once a click on the heading's RLbl has unfolded them.
  static std::string Block(int grade) {
    return Format("UnionMember Panel/bgTex/myScrollView/Table/R{0}/R{0}TitleSpr", grade);
  }
  // Builds a member's record from protobuf text. The space after the icon keeps it apart from the
  // fields the caller adds.
  static UnionMemberPtr MemberOf(const std::string& text) {
    return std::make_shared<UnionMemberInfo>(Written<UnionMemberInfo>("icon: 1 " + text));
  }
  // Asks the server for the name instead of repeating it here. The result is filled in by
  // reference, which relies on OnServer having finished when it returns.
  std::string NameOf(int resident) {
    std::string name;
    OnServer([&](Player& p) { name = Resident(p.realm, resident).name; });
    return name;
  }
};

TEST_F(AllianceLeading, APromotionReachesTheListWhenThePopupCloses) {
  const std::string name = NameOf(kElite);
  PressAllianceButton();
  Click("UnionMain Panel/bgTex/fenGeSpr/unionMember");
  Click(Block(2) + "/RLbl");
  Click(Block(2), name);
  Click(kMember + "elevateBtn");
  ASSERT_EQ(Sent<ModifyPlayerNormalGradeReq>().size(), 1u);
  // The grades R1 to R5 travel as 101 to 105, so one step up from R2 is 103.
  EXPECT_EQ(Sent<ModifyPlayerNormalGradeReq>()[0].normal_grade(), 103);
  Acknowledge();
  EXPECT_FALSE(IsOpen("MessageBoxNoTitle"));
  EXPECT_EQ(Node(kMember + "playerGbSpr").spriteName(), "Unionclass_103");

  // The popup shows the new grade at once, but the list beneath is asked for again only when the
  // popup closes. Hence still one request here, and two after the tap outside.
  ASSERT_EQ(Sent<UnionMembersReq>().size(), 1u);
  TapOutside();
  ASSERT_EQ(Sent<UnionMembersReq>().size(), 2u);
  // Zero stands for one's own alliance.
  EXPECT_EQ(Sent<UnionMembersReq>()[1].union_id(), 0);
  EXPECT_THAT(Column(Block(2), "nameLbl"), Not(Contains(name)));
  Click(Block(3) + "/RLbl");
  EXPECT_THAT(Column(Block(3), "nameLbl"), Contains(name));

  Click(Block(3), name);
  Click(kMember + "lowerBtn");
  Acknowledge();
  // Has to be set before the popup closes, since closing it is what sends the request. The answer
  // then arrives when the list's window is gone too, and must not open it again.
  services().faults.delay = 900;
  Do("close \"UnionMemberSet Panel\"");
  Do("close \"UnionMember Panel\"");
  Do("advance 3");
  EXPECT_FALSE(IsOpen("UnionMember Panel")) << "the list came after he had left it";
  EXPECT_THAT(errors, IsEmpty());
}

// The same list is shown twice, first as one's own and then as another alliance's.
TEST_F(AllianceLeading, OnlyTheOwnListTellsWhoIsOnline) {
  const auto list = Written<UnionMembersResp>(R"(
      normal_member {id: 1 name: "A" normal_grade: 102 login_state: false power: 900}
      normal_member {id: 2 name: "B" normal_grade: 102 login_state: true power: 100}
      normal_member {id: 3 name: "C" normal_grade: 102 login_state: true power: 500})");
  // Loads the real list first, leader included. The list told afterwards has no leader, and his
  // name must not linger in the heading.
  UnionProxy::Instance()->SendUnionMemberReq(0);
  Do("advance 0.7");
  Tell(UnionNotifyPublic::SHOW_UNION_MENMBER_WND, list);
  Click(Block(2) + "/RLbl");
  // Those online come first, and within them the stronger: C with 500, B with 100, and then A, who
  // has 900 but is away.
  EXPECT_THAT(Column(Block(2), "nameLbl"), ElementsAre("C", "B", "A"));
  EXPECT_EQ(Text(Block(2) + "/RNumLbl"), "2/3");
  EXPECT_THAT(Column(Block(2), "onLineLbl"), ElementsAre("Online", "Online", Not(IsEmpty())));
  EXPECT_EQ(Text("UnionMember Panel/bgTex/Container/R5item/nameLbl"), "") << "the leader of the list before";

  // This id decides whose list it is. For a foreign one the count takes in everybody, 3/3, and no
  // row says anything about being online.
  UnionMemberDataCenter::Instance()->union_id = kProudAlliance;
  Tell(UnionNotifyPublic::SHOW_UNION_MENMBER_WND, list);
  EXPECT_EQ(Text(Block(2) + "/RNumLbl"), "3/3");
  EXPECT_THAT(Column(Block(2), "onLineLbl"), ElementsAre("", "", ""));
}

TEST_F(AllianceLeading, OneActsOnlyOnLowerGrades) {
  // A grade can be raised only to below one's own: R5 raises R1 but not R4, and R4 raises R2 but
  // not R3. R1 can't be lowered further. Handing over the alliance is offered to R5 alone, and
  // even the permission to expel gives no power over an equal.
  const struct {
    int own, his;
    bool mayExpel;
    std::string active;
  } cases[] = {{105, 104, true, "lower bossMakeOver kickedOutUnion "},
               {105, 101, false, "elevate bossMakeOver "},
               {104, 103, true, "lower kickedOutUnion "},
               {104, 103, false, "lower "},
               {104, 102, false, "elevate lower "},
               {103, 103, true, ""},
               {102, 105, false, "kickedOutUnion "}};  // which replaces a leader
  for (auto& [own, his, mayExpel, expected] : cases) {
    // 104 is the permission to expel, and 113 is a different one, pushed so that the list isn't
    // empty.
    Push<PermissionPush>(Format("normal_grade: {0} permission: {1}", own, mayExpel ? 104 : 113));
    Tell(UnionNotifyPublic::SHOW_SET_UNION_MEMEBER_WND, MemberOf(Format("id: 7 normal_grade: {0}", his)));
    // Collected in the order of the loop below, which is why the expected strings name the buttons
    // in that order.
    std::string active;
    for (std::string button : {"elevate", "lower", "bossMakeOver", "kickedOutUnion"})
      if (TakesTaps(kMember + button + "Btn")) active += button + " ";
    EXPECT_EQ(active, expected) << own << " on " << his;
  }
}

TEST_F(AllianceLeading, TheGradePopupTakesATitleFirstAndCountsOnlyItsOwnChanges) {
  const std::string popup = "UnionNormalGrade Panel/bgSpr/";
  auto* members = UnionMemberDataCenter::Instance();
  // The counts on the buttons come from the loaded list, so it has to be there before the popup
  // opens.
  UnionProxy::Instance()->SendUnionMemberReq(0);
  Do("advance 0.7");
  Tell(UnionNotifyPublic::SHOW_UNION_NORMAL_GRADE_WND,
       MemberOf(Format("id: {0} normal_grade: 102 special_grade: 201", kElite)));
  EXPECT_FALSE(TakesTaps(popup + "eliteBtn"));
  EXPECT_EQ(Text(popup + "deputyLeaderBtn"), "R4(1/7)");
  Do("check");
  Click(popup + "deputyLeaderBtn");
  // He holds the title 201, and a title must be given up before the grade changes. The click
  // therefore only asks, and until the answer nothing is sent.
  EXPECT_THAT(Sent<ModifyPlayerNormalGradeReq>(), IsEmpty());
  Confirm();
  EXPECT_EQ(Sent<UnionRevokeSpecialGradeReq>().size(), 1u);
  Acknowledge();
  EXPECT_EQ(Text(popup + "deputyLeaderBtn"), "R4(2/7)");
  EXPECT_FALSE(TakesTaps(popup + "deputyLeaderBtn"));
  // One move changes two counts: R4 goes from 1 to 2, and R2 loses him.
  EXPECT_EQ(members->R2Num, 1);

  // The same notification comes without a change made in this popup. The toast may appear, but
  // counting him a second time would make R4 3 and R2 0.
  Tell(UnionNotifyPublic::MODIDY_PLAYER_NORMAL_GRADE_RESP);  // another window's
  EXPECT_THAT(Texts(), HasSubstr(UIUtil::XLAT("SuccessfullyAdjusted")));
  EXPECT_EQ(members->R4Num, 2);
  EXPECT_EQ(members->R2Num, 1);
}

TEST_F(AllianceLeading, TheTitlesWindowChangesItsModeWithEveryRevocation) {
  const std::string affirm = "UnionSpecialGrade Panel/bgTex/affirmBtn";
  Tell(UnionNotifyPublic::SHOW_SPECIAL_GRADE_WND);
  // The same request is sent twice. The first answer turns the window to dismissing, with its
  // button open, and the second turns it back to appointing, where nobody is chosen yet and the
  // button is closed.
  for (const bool revokes : {true, false}) {
    UnionProxy::Instance()->SendRevocationSpecialGradeReq(kElite);
    Do("advance 0.2");
    EXPECT_EQ(Text(affirm), UIUtil::XLAT(revokes ? "Dismissed" : "Appointment"));
    EXPECT_EQ(TakesTaps(affirm), revokes);
  }
  UnionProxy::Instance()->SendAppointSpecialGradeReq(UnionOfficerErrorCode::Mars, kElite);
  Do("advance 0.7");
  EXPECT_FALSE(IsOpen("UnionSpecialGrade Panel"));
  EXPECT_EQ(Sent<UnionMembersReq>().size(), 1u);
}

TEST_F(AllianceLeading, TroopsOfLowerGradesMayBeSentHome) {
  const int ours = UserDataMgr::Instance()->UnionID();
  Push<PermissionPush>("normal_grade: 104 permission: 123");
  // Player 7 stands under two grades, and 104 is the one that must count.
  Push<PushUnionPrivilegesList>("privileges_list {grade: 104 member_list: [7, " + std::to_string(Me()) +
                                "]} privileges_list {grade: 102 member_list: [7, 8]}");
  const auto mayGo = [](int owner, int hisAlliance, int buildingsAlliance) {
    return PrivilegeMgr::Instance()->IsCorrespondRepatriate(
        Written<BitPlayer>(Format("id: {0} union_id: {1}", owner, hisAlliance)), buildingsAlliance);
  };
  EXPECT_EQ(PrivilegeMgr::Instance()->GetRGradeByPID(7), 104);
  // One's own troops may go home from anywhere, whatever alliance the building belongs to.
  EXPECT_TRUE(mayGo(Me(), 0, 99));
  // Here 7 is R4 like the player, and an equal's troops stay. Player 8 on the next line is R2 and
  // may be sent away.
  EXPECT_FALSE(mayGo(7, ours, ours));
  EXPECT_TRUE(mayGo(8, ours, ours));
  EXPECT_TRUE(mayGo(55, ours, ours)) << "somebody unknown counts as R1";
  // Both the owner of the troops and the building must belong to the player's alliance; this line
  // breaks the second condition and the next one the first.
  EXPECT_FALSE(mayGo(8, ours, 99));
  EXPECT_FALSE(mayGo(8, 99, ours));
  // The same grade without permission 123 is not enough.
  Push<PermissionPush>("normal_grade: 104");
  EXPECT_FALSE(mayGo(8, ours, ours));

  // Without an alliance the player's own id is 0, the same as that of the two arguments below.
  // Grade and permission are pushed again, so that this equality alone is left to be refused.
  OnServer([](Player& p) { Dissolve(OwnAlliance(p)); });
  Push<PermissionPush>("normal_grade: 104 permission: 123");
  Push<PushUnionPrivilegesChange>(Format("player_id: {0} old_grade: 0 new_grade: 104", Me()));
  EXPECT_FALSE(mayGo(8, 0, 0));
}

TEST_F(AllianceLeading, TheMatrixGoesBackWholeWithWhatItDoesNotShow) {
  const std::string modify = "UnionPermission Panel/bgTex/fenGeSpr/modificationBtn";
  Tell(UnionNotifyPublic::SHOW_UNION_PERMISSION_WND);
  // The rows carry no telling names, so the wanted one is found by its title, without markup and
  // in the current language. It is then renamed, which lets the clicks below reach it by path.
  SceneObject* list = Node("UnionPermission Panel/bgTex/TitlesSpr/scrollView/loopTool").gameObject();
  for (SceneObject* row : list->Children())
    if (row->ActiveSelf() &&
        StripMarkup(row->Find("titlesNameLbl")->Get<Label>()->Text()) == UIUtil::XLAT("Permission_InvitedMembers"))
      row->SetName("inviting");
  const std::string cell = "UnionPermission Panel/bgTex/TitlesSpr/scrollView/loopTool/inviting/";
  // Must change nothing: R3 has the permission before and still has it in the request below.
  Click(cell + "r3Btn");  // not yet editing
  Click(modify);
  Click(cell + "r1Btn");
  Click(cell + "r2Btn");
  // The button that started the editing also ends it and sends the matrix.
  Click(modify);

  ASSERT_EQ(Sent<PermissionModifyReq>().size(), 1u);
  const auto grades = Sent<PermissionModifyReq>()[0].normal_permission();
  // Four grades travel, 101 to 104; the leader's is not among them.
  ASSERT_EQ(grades.size(), 4);
  for (int i = 0; i < 4; ++i) EXPECT_EQ(grades[i].id(), 101 + i);
  // R1 has gained 105, the right to invite, and R2 has lost it. The 113 has no row in the window,
  // but the server takes the lists as a whole, so leaving it out would revoke it.
  EXPECT_THAT(grades[0].valuelst(), ElementsAre(113, 105));
  EXPECT_THAT(grades[1].valuelst(), ElementsAre(113));
  EXPECT_THAT(grades[2].valuelst(), Contains(105));
  OnServer([](Player& p) {
    EXPECT_THAT(OwnAlliance(p).permissions.at(UnionRGrade::R1), Contains(Permission::InvitedMembers));
    EXPECT_FALSE(OwnAlliance(p).Allows(Resident(p.realm, kElite), Permission::InvitedMembers));
  });
}

TEST_F(AllianceLeading, TheMenuFollowsThePermissionsAndClosesWhenTheyChange) {
  Push<PermissionPush>("normal_grade: 103 permission: [113, 104, 109, 101]");
  Tell(UnionNotifyPublic::SHOW_UNION_MANAGE_WND, 103);
  std::vector<std::string> shown;
  for (SceneObject* entry : Node("UnionManage Panel/mainBg/secondBg/grid").gameObject()->Children())
    if (entry->ActiveSelf()) shown.push_back(entry->Name());
  // 104 and 109 have no entry of their own in this menu, while item1 and item2 appear without a
  // permission of that number. The order is that of the grid, not of the push.
  EXPECT_THAT(shown, ElementsAre("item113", "item101", "item1", "item2"));

  // A changed grade makes the open menu out of date, so it closes and says why.
  Push<PermissionPush>("normal_grade: 101 permission: 113");
  Do("advance 0.7");
  EXPECT_FALSE(IsOpen("UnionManage Panel"));
  EXPECT_THAT(Texts(), HasSubstr(UIUtil::XLAT("AllianceGradeChanged")));
}

TEST_F(AllianceLeading, ANewNameIsCleanedAndPaidOnlyWhenItIsGranted) {
  const std::string input = "UnionSetShortNamePopup/bg/input", ok = "UnionSetShortNamePopup/bg/okBtn";
  const int gold = UnionProxy::Instance()->GetCurGold();
  Tell(UnionNotifyPublic::SHOW_UNION_SETSHORTNAME_POPUP);
  EXPECT_FALSE(TakesTaps(ok));
  const struct {
    const char *typed, *kept;
    bool fits;
  } cases[] = {{"AB", "AB", false},
               {"ABCD", "ABCD", false},
               {"[x]", "【x】", true},
               {"O L D", "OLD", false},  // as before
               {"S H T", "SHT", true}};
  for (auto [typed, kept, fits] : cases) {
    Type(input, typed);
    EXPECT_EQ(Text(input), kept);
    EXPECT_EQ(TakesTaps(ok), fits) << typed;
  }
  // The client can't know that SHT is taken, so the button was open and the server refuses. The
  // text stays for correcting and no gold is gone.
  Click(ok);
  Confirm();
  Acknowledge();  // Silver Hart has it
  EXPECT_EQ(Text(input), "SHT");
  EXPECT_EQ(UnionProxy::Instance()->GetCurGold(), gold);

  Type(input, "NEW");
  Click(ok);
  Confirm();
  EXPECT_FALSE(IsOpen("UnionSetShortNamePopup"));
  EXPECT_EQ(UnionDataMgr::Instance()->Info().short_name(), "NEW");
  EXPECT_EQ(UnionProxy::Instance()->GetCurGold(), gold - 200);
}

TEST_F(AllianceLeading, TheFlagsGoRoundAndTheOneInTheMiddleIsSent) {
  Tell(UnionNotifyPublic::SHOW_UNION_SETFLAG_POPUP);
  std::string seen;
  // Four flags in a ring, starting at 1: left goes round to 4, then right gives 1, 2 and 3.
  for (std::string turn : {"left", "right", "right", "right"}) {
    Click("UnionSetFlagPopup/bg/" + turn + "Btn");
    seen += Node("UnionSetFlagPopup/bg/chosenSpr").spriteName().back();
  }
  EXPECT_EQ(seen, "4123");
  Click("UnionSetFlagPopup/bg/confirmBtn");
  EXPECT_EQ(UnionDataMgr::Instance()->Info().flag(), "03");
}

TEST_F(AllianceLeading, ConditionsStayWithinTheirBounds) {
  const std::string popup = "UnionSetConditionPopup/bg/";
  OnServer([](Player& p) { OwnAlliance(p).needCastle = 7; });
  Tell(UnionNotifyPublic::SHOW_UNION_SETCONDITION_POPUP);
  Type(popup + "castleInput", "45");
  EXPECT_EQ(Text(popup + "castleInput"), "30");
  // One more than the largest 32-bit integer, so it can't be read as a number and nothing is sent.
  Type(popup + "powerInput", "2147483648");
  Click(popup + "saveBtn");
  EXPECT_THAT(Sent<ConditionModifyReq>(), IsEmpty());
  Click(popup + "powerInput");
  EXPECT_EQ(Text(popup + "powerInput"), "0") << "what is no number gives way to the server's";

  Type(popup + "powerInput", "500");
  // An emptied field falls back to the server's value as well, which is why the request below
  // carries the 7 set at the start and not 0 or 30.
  Type(popup + "castleInput", "");
  Click(popup + "openBtn");
  Click(popup + "saveBtn");
  ASSERT_EQ(Sent<ConditionModifyReq>().size(), 1u);
  EXPECT_EQ(Sent<ConditionModifyReq>()[0].ShortDebugString(), "city_level: 7 power: 500 check_apply: false");
}

// Every reconnection empties the stores under open windows.
TEST_F(AllianceLeading, PopupsOpenWithoutTheAlliancesRecord) {
  // Leaves the client without its alliance's record and without the player's own, while he is
  // still a member.
  UnionDataMgr::Instance()->ClearData();
  UnionMemberDataCenter::Instance()->SetMyMemberMsg(nullptr);
  Tell(UnionNotifyPublic::SHOW_UNION_REPLACE_BOSS_WND);
  EXPECT_FALSE(TakesTaps("UnionReplaceBossPopup/bg/okBtn"));
  Tell(UnionNotifyPublic::SHOW_UNION_SETAPPELLATION_POPUP);
  // Without a record there is no title of the alliance's own, and the plain grade stands in.
  EXPECT_EQ(Text("UnionSetAppellationPopup/bgSprite/R4/input"), "R4");
  Tell(UnionNotifyPublic::SHOW_UNION_SETNAME_POPUP);
  EXPECT_EQ(Text("UnionSetNamePopup/bg/input"), "");

  // What stands in for an empty notice is not published as one.
  Tell(UnionNotifyPublic::SHOW_UNION_SETANNOUNCEMENT_POPUP);
  Click("UnionSetAnnouncementPopup/secondBgSprite/editButton");
  Click("UnionSetAnnouncementPopup/secondBgSprite/saveButton");
  EXPECT_THAT(Sent<UnionAttrModifyReq>(), IsEmpty());
}

}  // namespace
}  // namespace KorvGame
