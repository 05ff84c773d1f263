// Founding an alliance, finding one, and letting others in.

#include "../services/BareClient.h"
#include "AllianceTest.h"
#include "model/alliance/PrivilegeMgr.h"
#include "model/alliance/UnionHelper.h"
#include "protocol/Session.pb.h"
#include "protocol/Union.pb.h"
#include "protocol/UnionGift.pb.h"
#include "services/Lord.h"
#include "state/ServerDataMgr.h"
#include "util/Settings.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using namespace Services;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;

// Plays the ways into an alliance through the client's own windows against a local server. A test
// enters as a lord without an alliance, or as a veteran member, then clicks and types on node
// paths. State on the server is changed through OnServer, and windows are opened or fed directly
// through Tell. What counts is what the screens then show and which requests Sent finds, so the
// order of steps inside a test matters: each one works on the windows and messages left by those
// before it.
class AllianceJoining : public AllianceTest {
 protected:
  // kHub ends in a slash and is a prefix for the labels of the alliance's main window. The others
  // are whole paths, to an input, a button or the list whose rows are searched.
  const std::string kFound = "UnionSearch Panel/scrollViewBg/scrollView/loopTool",
                    kName = "UnionCreate Panel/bgSpr/nameLbl/nameInput",
                    kShortName = "UnionCreate Panel/bgSpr/shortNameLbl/shortNameInput",
                    kCreate = "UnionCreate Panel/bgSpr/createBtn", kHub = "UnionMain Panel/bgTex/msgBgSpr/",
                    kApplicants = "UnionApproveMember Panel/scrollViewBg/scrollView/loopTool",
                    kGuests = "UnionManageInviteWnd/scrollViewBg/scrollView/loopTool";

  // Fills in the whole form and presses the button once. The names are typed anew on each call, so
  // a refused attempt leaves nothing behind for the next. It doesn't answer the question that
  // follows an accepted trial; the caller must Confirm.
  void AskToFound(const std::string& name, const std::string& shortName) {
    Type(kName, name);
    Type(kShortName, shortName);
    Type("UnionCreate Panel/bgSpr/announce/announceInput", "We stand.");
    Click(kCreate);
  }
  // Writes the invitation into the alliance's record first and tells the client afterwards, since
  // the message is about what the server holds by then. The alliance must exist in the player's
  // realm, because the pointer found is used unchecked.
  void BeInvitedBy(int allianceId) {
    OnServer([=](Player& p) {
      FindAlliance(p.realm, allianceId)->invited.insert(p.id);
      TellInvitations(p);
    });
  }
};

// Founding takes two rounds: a request marked is_test that tries the names, and after the player's
// confirmation the same request in earnest.
TEST_F(AllianceJoining, FoundingTriesTheNamesAndThenTakesThePrice) {
  EnterAsFreeLord();
  PressAllianceButton();
  Click("UnionSearch Panel/CreateNode/CreateBtn");
  // Nothing has been typed yet, and an empty form can't be sent.
  EXPECT_FALSE(TakesTaps(kCreate));

  // Another case doesn't make a name new: SHT belongs to Silver Hart, and "sht" is refused as
  // well. The full name is tried in lower case below for the same reason.
  AskToFound("Oaks", "sht");
  EXPECT_THAT(Texts(), HasSubstr(UIUtil::XLAT("GuildAbbreviationRepetition")));
  Do("advance 4");  // toasts take turns
  AskToFound("silver hart", "ABC");
  EXPECT_THAT(Texts(), HasSubstr(UIUtil::XLAT("GuildNameRepetition")));
  // The spaces around the name are typed on purpose. The hub below shows "(ABC)Oaks", so they are
  // gone by the time the alliance is founded.
  AskToFound("  Oaks ", "ABC");
  // Two refused trials and one accepted make three requests. The ASSERT also keeps back() from
  // being called on an empty list.
  ASSERT_EQ(Sent<CreateUnionReq>().size(), 3u);
  EXPECT_TRUE(Sent<CreateUnionReq>().back().is_test());

  Confirm();
  ASSERT_EQ(Sent<CreateUnionReq>().size(), 4u);
  EXPECT_FALSE(Sent<CreateUnionReq>().back().is_test());
  EXPECT_EQ(Text(kHub + "unionNameSpr/unionNameLbl"), "(ABC)Oaks");
  EXPECT_EQ(Text(kHub + "memberNumSpr/memberNumLbl"), "1/35");
  EXPECT_EQ(ServerDataMgr::Instance()->GetItemInfoBaseNum(kGold), 300);
  EXPECT_THAT(errors, IsEmpty());
}

// The full name holds 12 characters, so the 13 of "Thirteen oaks" lose their last one, and the
// short name holds 3.
TEST_F(AllianceJoining, NamesAreCutAsTheyAreTyped) {
  EnterAsFreeLord();
  Tell(UnionNotifyPublic::SHOW_UNION_CREATE_WND);
  const struct {
    std::string input, typed, kept;
  } cases[] = {{kName, "Thirteen oaks", "Thirteen oak"},
               {kShortName, "ABCD", "ABC"},
               {kShortName, "AB_", ""},
               {kShortName, "123", "123"}};
  // The cases share one open window, and each starts from what the last one left. "AB_" therefore
  // ends empty although the field held "ABC" before: a character that isn't allowed costs the
  // whole text and doesn't bring the old one back. Digits are allowed.
  for (auto& [input, typed, kept] : cases) {
    Type(input, typed);
    EXPECT_EQ(Text(input), kept) << typed;
  }
}

TEST_F(AllianceJoining, AnAcceptedInvitationOpensTheHubAndOutlastsALostLine) {
  EnterAsFreeLord();
  BeInvitedBy(kProudAlliance);  // whose conditions he doesn't meet
  PressAllianceButton();
  Click("UnionSearch Panel/invitationBtn");
  Click("UnionInvite Panel/scrollViewBg/scrollView/loopTool", "Accept");
  EXPECT_EQ(Text(kHub + "unionNameSpr/unionNameLbl"), "(IWF)Iron Wolves");
  // The alliance's record is asked for once on joining, not once for each window or message that
  // wants it.
  EXPECT_EQ(Sent<MyUnionReq>().size(), 1u);

  Do("drop");
  Do("wait log EnterGameServerResp 60");
  // Looks ten times over five seconds instead of once at the end, because a toast that came and
  // went in between would otherwise be missed.
  for (int i = 0; i < 10; ++i) {
    Do("advance 0.5");
    ASSERT_THAT(Texts(), Not(HasSubstr(UIUtil::XLAT("Leave_Alliance_Tips"))));
  }
  EXPECT_EQ(UserDataMgr::Instance()->UnionID(), kProudAlliance);
}

// The founding happens on the server while two windows for outsiders are open. Nobody clicks
// anything, so the client must close the search and open the hub by itself on hearing of the
// alliance.
TEST_F(AllianceJoining, WhoIsLetInWhileHeLooksAroundComesToTheHub) {
  EnterAsFreeLord();
  PressAllianceButton();
  Click("UnionSearch Panel/CreateNode/CreateBtn");
  OnServer([](Player& p) { Found(p, "Oaks", "ABC"); });
  Do("wait closed \"UnionSearch Panel\" 3");
  EXPECT_EQ(Text(kHub + "unionNameSpr/unionNameLbl"), "(ABC)Oaks");
}

TEST_F(AllianceJoining, TheMainScreenShowsTheWarsOnlyToMembers) {
  EnterAsFreeLord();
  // Looks the button up anew at each call, so one lambda serves before the founding, after it and
  // after leaving.
  const auto showsWars = [&] { return Node("MainUI Panel/ContainerBottom/UnionWarBtn").activeSelf(); };
  EXPECT_FALSE(showsWars());
  OnServer([](Player& p) { Found(p, "Oaks", "ABC"); });
  EXPECT_TRUE(showsWars());
  OnServer(Leave);
  EXPECT_FALSE(showsWars());
}

TEST_F(AllianceJoining, TheBadgeCountsInvitationsOutsideAndWorkInside) {
  EnterAsFreeLord();
  auto* counts = UnionHelper::Instance();
  // The count is 1 without an invitation, and 3 with three of them below, not 4: the one is not
  // added to the invitations.
  EXPECT_EQ(counts->NoticeNum(), 1);
  for (int id : {kOpenAlliance, kReviewingAlliance, kProudAlliance}) BeInvitedBy(id);
  OnServer([](Player& p) { TellLord(p); });  // as for any experience
  EXPECT_EQ(counts->NoticeNum(), 3);

  OnServer([](Player& p) { Found(p, "Oaks", "ABC"); });
  Push<PushApplyNotice>("num: 1");
  // With the one applicant pushed above this makes 1 + 2 + 5 + 0 = 8. The three invitations from
  // before have dropped out, or it would be 11.
  counts->warNum = 2, counts->helpNum = 5, counts->giftNum = 0;
  EXPECT_EQ(counts->NoticeNum(), 8);
}

TEST_F(AllianceJoining, AFailedTranslationLeavesTheDeclarationAndIsTriedAgain) {
  EnterAsFreeLord();
  // The texts are changed before the search opens, so that the list already carries the name by
  // which the row is clicked.
  OnServer([](Player& p) {
    Alliance& open = *FindAlliance(p.realm, kOpenAlliance);
    open.name = open.declaration = "Hallo";
  });
  PressAllianceButton();
  Click(kFound, "(OPH)Hallo");
  // Kept before the loop overwrites the setting. The second round puts this value back, so the
  // setting ends as it began.
  const std::string host = Settings::Text("Translate.FallbackHost"),
                    box = "UnionInformation Panel/bgTex/bodyBgSpr/manifestoSpr/";
  // The first round has no host to ask and must leave "Hallo" standing. The second presses the
  // same button in the same window, which proves that the failure wasn't remembered as a result.
  for (auto [translator, text] : {std::pair<std::string, std::string>("", "Hallo"), {host, "(en) Hallo"}}) {
    Settings::Set("Translate.FallbackHost", translator);
    Click(box + "translateBtn");
    Do("advance 1");
    EXPECT_EQ(Text(box + "mainfestoLbl"), text);
  }
}

TEST_F(AllianceJoining, NamesAreNoMarkup) {
  // The brackets would read as bold and as a colour if a label took them for markup. Each place
  // that shows the name must show them letter by letter.
  const std::string name = "[b]x[FF0000]";
  EnterAsFreeLord();
  OnServer([&](Player& p) {
    Alliance& open = *FindAlliance(p.realm, kOpenAlliance);
    // One text goes into four fields and, on the next line, into the log, so that the windows
    // opened below each have it to show.
    open.name = open.declaration = open.announcement = open.Leader().name = name;
    Log(open, UnionNoticeType::Left, {name});
  });
  PressAllianceButton();
  Click(kFound, "(OPH)" + name);
  EXPECT_EQ(Text("UnionInformation Panel/bgTex/bodyBgSpr/nameSpr/nameLbl"), "(OPH)" + name);
  EXPECT_EQ(Text("UnionInformation Panel/bgTex/bodyBgSpr/manifestoSpr/mainfestoLbl"), name);
  // This alliance takes people in without review, so the click leads straight to the hub.
  Click("UnionInformation Panel/bgTex/applyForJoinBtn");
  EXPECT_EQ(Text(kHub + "unionNameSpr/unionNameLbl"), "(OPH)" + name);
  EXPECT_EQ(Text(kHub + "unionBoss"), "R5 : " + name);
  EXPECT_EQ(Text("UnionMain Panel/bgTex/announcementSpr/announceItem/noticLbl"), name);
  Tell(UnionNotifyPublic::SHOW_UNION_ANNOUNCEMENT_WND);
  EXPECT_THAT(Column("UnionAnnouncement Panel/bgTex/announcementSpr/scrollView", "msgLbl"),
              testing::Contains(HasSubstr(name)));
}

// A refusal has to put the button back, both in the list of alliances and in the window of a
// single one.
TEST_F(AllianceJoining, ARefusedApplicationCanBeMadeAgain) {
  EnterAsFreeLord();
  PressAllianceButton();
  Refuse(ApplyReq::ID);
  Click(kFound, "Apply");
  Acknowledge();
  EXPECT_THAT(Column(kFound, "applyLabel"), ElementsAre("Apply", "Apply"));

  const std::string apply = "UnionInformation Panel/bgTex/applyForJoinBtn";
  Tell(UnionNotifyPublic::SHOW_UNION_INFORMATION, int(kReviewingAlliance));
  Click(apply);
  Acknowledge();
  EXPECT_EQ(Text(apply), "APPLY");
  // Zero lifts the refusal, so the next application goes through.
  Refuse(0);
  Click(apply);
  EXPECT_EQ(Text(apply), "APPLIED");
  EXPECT_FALSE(TakesTaps(apply));
  // One from the list and one from the window were refused, and the third was accepted.
  EXPECT_EQ(Sent<ApplyReq>().size(), 3u);
  Click("UnionInformation Panel/bgTex/Top/BackButton");
  // The application was made in the other window, yet the row in the list beneath has changed too,
  // and its neighbour hasn't.
  EXPECT_THAT(Column(kFound, "applyLabel"), ElementsAre("Applied", "Apply"));
}

TEST_F(AllianceJoining, OneApplicationDoesntWaitForAnother) {
  EnterAsFreeLord();
  PressAllianceButton();
  pause = 0.1;
  // The first application gets no answer and is still open when the second button is pressed. Both
  // requests must go out all the same.
  services().faults.silentId = ApplyReq::ID;
  Click(kFound, "Apply");
  Click(kFound, "Join");
  EXPECT_EQ(Sent<ApplyReq>().size(), 2u);
}

// In both halves the list is replaced while a question is on the screen. The answer must go to the
// player named when it was asked, not to whoever now fills that row.
TEST_F(AllianceJoining, AQuestionMeansThePlayerThatItWasAskedAbout) {
  EnterAsVeteran();
  Tell(UnionNotifyPublic::SHOW_UNION_APPROVEMEMBER_POPUP);
  Click(kApplicants, "ACCEPT");
  Tell(UnionReply::ApplyList, Written<ApplyListResp>(R"(players {id: 12 name: "Another"})"));
  Confirm();
  ASSERT_EQ(Sent<ExamineReq>().size(), 1u);
  // The question was about 11; the list that came in between holds only 12.
  EXPECT_EQ(Sent<ExamineReq>()[0].player_id(), 11);

  Tell(UnionNotifyPublic::SHOW_UNIONMANAGEINVITE_WND);
  Refuse(InvitationReq::ID);
  Click(kGuests, "INVITE");
  Confirm();
  Acknowledge();
  EXPECT_THAT(Column(kGuests, "btnLabel"), ElementsAre("INVITE"));
  Refuse(0);
  Click(kGuests, "INVITE");
  Tell(UnionReply::PlayerList, Written<PlayerListForUnionResp>(R"(players {id: 77 name: "Another" city_level: 9})"));
  Confirm();
  EXPECT_EQ(Sent<InvitationReq>().back().pid(), 12);
  // The row now shows 77, so the success of inviting 12 must not mark it as invited.
  EXPECT_THAT(Column(kGuests, "btnLabel"), ElementsAre("INVITE"));
}

TEST_F(AllianceJoining, TheLogShowsWhatItCanOfOddEntries) {
  EnterAsVeteran();
  OnServer([](Player& p) {
    Alliance& ours = OwnAlliance(p);
    // Emptied so that the column below holds the three odd entries and nothing else.
    ours.log.clear();
    Log(ours, UnionNoticeType::Type(9), {"unknown"});
    Log(ours, UnionNoticeType::Battle, {"Ann"});
    Log(ours, UnionNoticeType::Battle, {"Ann", "Bo", "hidden", "Cy"});
    ours.announcement.clear();
    Changed(ours);
  });
  Do("advance 0.7");
  Do("language German");
  Tell(UnionNotifyPublic::SHOW_UNION_ANNOUNCEMENT_WND);
  // The newest entry comes first. With four values the third is left out and the fourth stands in
  // brackets before the second, with one value the missing name stays blank, and an unknown type
  // gives an empty line.
  EXPECT_THAT(Column("UnionAnnouncement Panel/bgTex/announcementSpr/scrollView", "msgLbl"),
              ElementsAre("Ann kämpft gegen (Cy)Bo.", "Ann kämpft gegen .", ""));
  const UITransform notice = Node("UnionAnnouncement Panel/bgTex/announcementSpr");
  EXPECT_THAT(Column("UnionAnnouncement Panel/bgTex/announcementSpr/scrollView", "timeLbl"),
              Contains(testing::StartsWith("14.11.2023, ")))
      << "in the chosen language's form";
  EXPECT_FALSE(notice["translateBtn"].gameObject()->ActiveSelf()) << "there is nothing to translate";
}

TEST_F(AllianceJoining, TwoPeopleShareOneAlliance) {
  // Static, so that the lambda without captures further down can pass it on.
  static constexpr int kFriend = 20001;
  EnterAsFreeLord();
  int allianceId = 0;
  OnServer([&](Player& p) { allianceId = Found(p, "Oaks", "ABC").id; });
  // The second player is a connection without windows on the same server. It has to enter the game
  // before it can ask for anything else.
  BareClient other(services(), kFriend);
  other.Ask<EnterGameServerResp>(EnterGameServerReq());
  ASSERT_EQ(other.error, 0);

  EXPECT_EQ(other.Ask<ApplyResp>(Written<ApplyReq>(Format("union_id: {0}", allianceId))).apply_state(),
            ApplyResp::WAIT_CHECK);
  Frames(3);
  EXPECT_EQ(UnionHelper::Instance()->toExaminNum, 1);
  Tell(UnionNotifyPublic::SHOW_UNION_APPROVEMEMBER_POPUP);
  Click(kApplicants, "ACCEPT");
  Confirm();
  EXPECT_THAT(Do("texts \"UnionApproveMember Panel\""), Not(HasSubstr("ACCEPT"))) << "he waits no longer";
  // The bare client takes in what was pushed to it only when it reads, so this must come before
  // Heard.
  other.Read();
  EXPECT_EQ(other.Heard<UnionInfoChangePush>().back().info().cur_num(), 2);
  EXPECT_EQ(UnionHelper::Instance()->toExaminNum, 0);

  // The newcomer may not send the leader away, but gives a gift of which the leader takes a share.
  other.Ask<UnionKickOutMemberResp>(Written<UnionKickOutMemberReq>(Format("id: {0}", Me())));
  EXPECT_EQ(other.error, kNotPermitted);
  other.Ask<ReceivePersonalGiftResp>(Written<ReceivePersonalGiftReq>("gift_id: 1 anonymity_state: false"));
  Tell(NotifyPublic::SHOW_UNION_GIFT_WIN);
  Click("UnionGift Panel/Toggle/UnionGiftBtn");
  Click("UnionGift Panel/Toggle/UnionGiftContainer/ScrollView", "OPEN");
  EXPECT_EQ(ServerDataMgr::Instance()->GetItemInfoBaseNum(kGold), 510);

  // Once he leads, he may.
  OnServer(
      [](Player& p) { Perform<UnionChangeLeaderResp>(p, Written<UnionChangeLeaderReq>(Format("id: {0}", kFriend))); });
  EXPECT_EQ(PrivilegeMgr::Instance()->GetRGradeByPID(kFriend), UnionRGrade::R5);
  // The hub is opened first so that the expulsion has a window to close.
  Tell(UnionNotifyPublic::SHOW_UNION_MAIN_WND);
  other.Ask<UnionKickOutMemberResp>(Written<UnionKickOutMemberReq>(Format("id: {0}", Me())));
  Do("advance 0.7");
  EXPECT_EQ(UserDataMgr::Instance()->UnionID(), 0);
  EXPECT_THAT(Texts(), HasSubstr(UIUtil::XLAT("Leave_Alliance_Tips")));
  EXPECT_FALSE(IsOpen("UnionMain Panel"));
}

}  // namespace
}  // namespace KorvGame
