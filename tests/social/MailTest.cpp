// The mailbox and its reports.

#include "SocialTest.h"
#include "model/social/ChatMgr.h"
#include "model/social/MailDataCenter.h"
#include "model/social/MailMgr.h"
#include "model/social/MailNotifyPublic.h"
#include "model/social/MailProxy.h"
#include "protocol/Chat.pb.h"
#include "services/Mail.h"
#include "social/mail/MailShareSubEnsurePopup.h"
#include "ui/RedDotMgr.h"
#include "util/DataUtil.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using Services::kBattleMail, Services::kSystemMail, Services::NewMail;
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;

// The places below a window start with a slash, so they are appended to its name as they are:
// kGift + kContent is "MailResSupport Panel/scrollViewBg/scrollView/content".
const std::string kBox = "MailMain Panel", kEntry = "MailEntry Panel", kGift = "MailResSupport Panel",
                  kFight = "MailFightReport Panel2", kContent = "/scrollViewBg/scrollView/content";

// Mail reaches the game in two ways here. Deliver hands it to the server, which gives it an id;
// Numbered makes one with an id of the test's choice, to be pushed or shown without the server
// having stored it.
class MailTest : public SocialTest {
 protected:
  void OpenList(int category) {
    Tap("MainUI Panel/ContainerBottom/Function/MailBtn");
    Tap(kBox + "/cateParent/" + MailConfig::GetCategoryNameConfig(category));
  }
  void OpenMail(int kind) { Click(kEntry, UIUtil::XLAT(Format("Mail_{0}_Title", kind))); }
  int Deliver(const Mail& mail) {
    int id = 0;
    // The id comes back through the captured variable, so the function has to have run by the time
    // OnServer returns.
    OnServer([&](Services::Player& p) { id = SendMail(p, mail); });
    return id;
  }
  static Mail Numbered(int id, int category = kBattleMail, int kind = 306) {
    Mail mail = NewMail(category, kind);
    mail.set_id(id);
    mail.set_send_time(0);
    return mail;
  }
  static std::vector<MailBasePtr> Mails(int category) {
    // The vector is copied, so a caller may walk through it while windows and answers change the
    // group.
    return MailDataCenter::Instance()->GetGroupData(category)->mails;
  }
  static std::vector<int> Ids(int category) {
    std::vector<int> ids;
    for (auto& vo : Mails(category)) ids.push_back(vo->mail()->id());
    return ids;
  }
  static int Unread(int category) { return RedDotMgr::Instance()->GetMailNode(category)->NoticeCount(); }

  // Fetches categories 2 to 8 page by page, as scrolling would, and joins what the client then
  // holds.
  std::vector<MailBasePtr> WholeMailbox() {
    std::vector<MailBasePtr> all;
    for (int category = 2; category <= 8; ++category) {
      const auto group = MailDataCenter::Instance()->GetGroupData(category);
      // A group without its first page needs one in any case; after that the group itself tells
      // whether more is to come. The limit of nine ends the loop even if no answer arrives.
      for (int page = 0; page < 9 && (!group->BNetInit || group->IsNeedNewPage()); ++page) {
        // The second argument is how many mails the client has already: 0 for the first page, then
        // 15 if that brought 15.
        MailProxy::Instance()->SendFetchMailReq(category, group->BNetInit ? group->GetClientMailCount() : 0);
        Frames(3);
      }
      all.insert(all.end(), group->mails.begin(), group->mails.end());
    }
    return all;
  }
  static UIBase* TopWindow() { return UIMgr::Instance()->LayerOf(UIMgr::Layer::UI).List().back().Get(); }
  // The window that it has opened, if any.
  UIBase* Show(const MailBasePtr& vo) {
    // A new window is recognised by the top of the layer having changed. Whoever gets one should
    // close it before the next call, or the windows pile up.
    const UIBase* before = TopWindow();
    MailMgr::EnsureSubWinow(vo);
    Frames(2);
    return TopWindow() == before ? nullptr : TopWindow();
  }
  void Close(UIBase* window) {
    UIMgr::Instance()->PopUI(window, UIMgr::Layer::UI);
    Frames();
  }
};

TEST_F(MailTest, AGiftIsCollectedOnce) {
  EnterCity();
  // Both numbers are taken before the mail is opened, since reading lowers the one and collecting
  // raises the other.
  const int sacks = Held(1101101), unread = Unread(kSystemMail);
  OpenList(kSystemMail);
  OpenMail(206);
  Tap(kGift + kContent + "/RecBtn");
  EXPECT_EQ(Sent<ReadMailReq>().size(), 1u);
  EXPECT_EQ(Sent<ReceiveAttachmentReq>().size(), 1u);
  EXPECT_EQ(Sent<NewDeleteMailReq>().size(), 1u);
  EXPECT_TRUE(IsShown("BagCommomReward Popup"));
  EXPECT_EQ(Unread(kSystemMail), unread - 1);
  EXPECT_FALSE(IsLive(kGift + kContent + "/RecBtn"));

  // The button is dead by now, so the same id is sent past it. The sacks must stay at two more
  // than at first, which only holds if the server pays an attachment once.
  MailProxy::Instance()->SendReceiveAttachmentReq({Sent<ReceiveAttachmentReq>()[0].mail_ids(0)});
  Frames(3);
  EXPECT_EQ(Held(1101101), sacks + 2);
}

TEST_F(MailTest, ARefusedGiftIsKeptAndCanBeCollectedLater) {
  EnterCity();
  const int sacks = Held(1101101);
  OpenList(kSystemMail);
  OpenMail(206);
  // The refusal lasts until the field is set back to 0 further down.
  services().faults.refuseId = ReceiveAttachmentReq::ID;
  Tap(kGift + kContent + "/RecBtn");
  UIMgr::Instance()->CloseLayerAll(UIMgr::Layer::System);
  EXPECT_TRUE(IsLive(kGift + kContent + "/RecBtn"));
  Back(kGift);

  // Everything is selected and deleted, yet the mail whose gift is still to be had must remain.
  for (const char* button : {"switchModeBox", "on/allSelectBox", "on/deleteBtn"}) Tap(kEntry + "/CtrlPanel/" + button);
  Confirm();
  ASSERT_EQ(Mails(kSystemMail).size(), 1u);
  EXPECT_TRUE(Mails(kSystemMail)[0]->CanRecieve());

  services().faults.refuseId = 0;
  // Outside the selection mode the button for reading all also collects, so the gift refused
  // before arrives now and the list ends up empty.
  for (const char* button : {"switchModeBox", "off/allReadBtn"}) Tap(kEntry + "/CtrlPanel/" + button);
  EXPECT_EQ(Held(1101101), sacks + 2);
  EXPECT_TRUE(IsShown(kEntry + "/noMailLabel"));

  AwaitRewards();
  for (const char* button : {"switchModeBox", "on/deleteBtn"}) Tap(kEntry + "/CtrlPanel/" + button);
  EXPECT_TRUE(IsOpen("MessageBoxNoTitleTwoButton"));
  Reconnect();
  EXPECT_FALSE(IsOpen("MessageBoxNoTitleTwoButton")) << "the list that asked is closed";
}

TEST_F(MailTest, MailsSentAheadJoinTheirOwnPageOnly) {
  EnterCity();
  // Pushes mails that the server doesn't hold, so whatever shows up with an id above 900 can only
  // have come from the push.
  const auto sendAhead = [&](int category, std::vector<int> ids) {
    NewFetchMailPush push;
    push.set_type(category);
    for (int id : ids) *push.add_mails() = Numbered(id, category);
    Push(push);
  };
  const auto fetch = [&](int category) {
    MailProxy::Instance()->SendFetchMailReq(category, 0);
    Frames(3);
    return Ids(category);
  };
  // The list has the newest first, so d, delivered second, stands before e.
  const int e = Deliver(NewMail(5, 306)), d = Deliver(NewMail(5, 306));
  // This one is pushed before the connection is renewed and must be forgotten with it, as the last
  // expectation checks.
  sendAhead(7, {907});
  Reconnect();
  sendAhead(5, {901, 902});
  // It comes between two pushes for category 5, so mails kept in one common heap would turn up on
  // the wrong page.
  sendAhead(6, {906});
  sendAhead(5, {903});
  EXPECT_THAT(fetch(5), ElementsAre(901, 902, 903, d, e));
  // A pushed mail stays out of sight until the first page of its category has been fetched.
  EXPECT_THAT(Ids(6), IsEmpty());
  EXPECT_THAT(fetch(6), ElementsAre(906));
  EXPECT_THAT(fetch(7), IsEmpty()) << "it came on the old connection";
}

TEST_F(MailTest, LongListsComeInPagesAndAreFilledUpAfterADeletion) {
  EnterCity();
  Mail large = NewMail(kBattleMail, 306);
  large.set_title(std::string(9000, 'x'));  // three fill a frame
  std::vector<int> ids;
  // Each new id goes to the front, so ids has the order of the list: ids[0] is the mail delivered
  // last.
  for (int i = 0; i < 20; ++i) ids.insert(ids.begin(), Deliver(large));
  Reconnect();
  OpenList(kBattleMail);
  EXPECT_EQ(Ids(kBattleMail), std::vector(ids.begin(), ids.begin() + 15));

  // The list is closed before the answer comes.
  MailProxy::Instance()->SendDeleteMailReq({ids.begin(), ids.begin() + 4}, 15);
  Close(TopWindow());
  Frames(3);
  // Four of the fifteen are gone and the answer brings four more: the list now runs from ids[4] to
  // ids[18].
  EXPECT_EQ(Ids(kBattleMail), std::vector(ids.begin() + 4, ids.begin() + 19));
  // All mails on the server count, not just those loaded: 20 - 4 = 16.
  EXPECT_EQ(Unread(kBattleMail), 16);

  // While the line is down the list stands over an empty mailbox; the new entry then closes all windows.
  Tell(MailNotifyPublic::OpenMailEntry, int(kBattleMail));
  // The window still shows its entries while the data behind them is gone; opening one and going
  // back must work all the same.
  MailDataCenter::Instance()->Clear();
  OpenMail(306);
  Back(kFight);
  Reconnect();
  OpenList(kBattleMail);
  EXPECT_EQ(Ids(kBattleMail).size(), 15u);
  // Fifteen of the sixteen are loaded, so scrolling has to fetch one more page, with a single mail
  // in it.
  for (int i = 0; i < 4; ++i) {
    Do("swipe 360 300 0 700");
    Do("advance 1.5");
  }
  EXPECT_EQ(Ids(kBattleMail), std::vector(ids.begin() + 4, ids.end()));
}

TEST_F(MailTest, AFavouriteCanBeTakenBack) {
  EnterCity();
  const int id = Deliver(NewMail(kBattleMail, 306));
  const auto change = [this] {
    OpenList(kBattleMail);
    OpenMail(306);
    Tap(kFight + "/CtrlNode/favoriteBox");
    Tap(kFight + "/Top/CloseButton");
  };
  // The first change is refused. If the client kept the mark nonetheless, the next tap would take
  // it away and the loop below would find false where it wants true.
  Refuse(SendChangeMarkReq::ID);
  change();
  UIMgr::Instance()->CloseLayerAll(UIMgr::Layer::System);
  Refuse(0);
  for (const bool wanted : {true, false}) {
    change();
    // The server is asked directly, since the client's own view could be ahead of it.
    OnServer([&](Services::Player& p) {
      MailsReq ask;
      ask.add_mail_ids(id);
      EXPECT_EQ(Services::Perform<MailsResp>(p, ask).mails(0).marked(), wanted);
    });
  }
  // One refused and two accepted; the refused one isn't sent again by itself.
  EXPECT_EQ(Sent<SendChangeMarkReq>().size(), 3u);
}

TEST_F(MailTest, APullAsksAgainForARefusedPage) {
  EnterCity();
  Refuse(NewFetchMailReq::ID);
  OpenList(kSystemMail);
  Tap("MessageBoxNoTitle/BtnConfirm");
  // A page that couldn't be fetched must not look like an empty mailbox, so the label has a text
  // of its own for it.
  EXPECT_EQ(Says(kEntry + "/noMailLabel"), UIUtil::XLAT("Mail_Not_Fetched"));
  Refuse(0);
  Do("swipe 360 400 0 400");
  Do("advance 1");
  EXPECT_FALSE(IsShown(kEntry + "/noMailLabel"));
}

TEST_F(MailTest, ATroopsShareIsRoundedToTheEvenNeighbour) {
  EnterCity();
  Mail mail = Numbered(1);
  auto& side = *mail.mutable_content()->mutable_fight_report()->mutable_attack();
  // Together they make 2 * 2147483647 = 4294967294, which a signed 32-bit sum could not hold.
  side.set_losted(INT32_MAX);
  side.set_alive(INT32_MAX);
  auto& troop = *side.add_units();
  // The side knows the kills of each kind and the troop its share, matched by cfg_id. 3 * 0.5 =
  // 1.5 becomes 2, 5 * 0.5 = 2.5 becomes 2 as well, and a share that isn't a number gives 0.
  for (auto [kind, kills, factor] : {std::tuple(2010003, 3, 0.5f), {2010002, 5, 0.5f}, {2010001, 7, NAN}}) {
    side.add_soldier_record()->set_cfg_id(kind);
    side.mutable_soldier_record()->rbegin()->set_kill_num(kills);
    troop.add_soldier_record()->set_cfg_id(kind);
    troop.mutable_soldier_record()->rbegin()->set_factor(factor);
  }
  Show(MailBase::Readonly(mail));
  EXPECT_THAT(Reads(kFight), Contains("4,294,967,294"));
  Tap(kFight + kContent + "/detailBtn");
  std::vector<std::string> kills;
  for (Label* label : TopWindow()->Object()->GetAllBelow<Label>())
    if (label->Object()->FullPath().ends_with("gridLab/kills")) kills.push_back(label->Text());
  EXPECT_THAT(kills, ElementsAre("2", "2", "0"));
}

TEST_F(MailTest, ParametersAreReadByTheKindOfMail) {
  EnterCity();
  // For 209 a third parameter that isn't empty wins; otherwise 103 turns into R3, and what isn't a
  // number stays as it is. For 211 the number 202 has a title and 205 leaves a gap. For 319 the
  // first parameter is translated if there are two, and taken literally if there are three.
  const std::tuple<int, std::vector<std::string>, std::string> cases[] = {
      {209, {"[b]Eve", "103", ""}, "[b]Eve has given you the grade R3."},
      {209, {"Eve", "103", "Knight"}, "Eve has given you the grade Knight."},
      {209, {"Eve", "high", ""}, "Eve has given you the grade high."},
      {211, {"Eve", "202"}, "Eve has given you the grade " + UIUtil::XLAT("Diplomat") + "."},
      {211, {"Eve", "205"}, "Eve has given you the grade ."},
      {319, {"Mail_Reply", "3"}, "Reply has given you the grade 3."},
      {319, {"Mail_Reply", "3", "4"}, "Mail_Reply has given you the grade 3."}};
  for (auto& [kind, params, text] : cases) {
    Mail mail = Numbered(1, 2, kind);
    mail.mutable_content()->mutable_params_report()->set_content("AllianceMail_Grade");
    mail.mutable_content()->mutable_params_report()->mutable_params()->Assign(params.begin(), params.end());
    UIBase* window = Show(MailBase::Readonly(mail));
    EXPECT_THAT(Reads(window->Object()), Contains(text));
    Close(window);
  }
}

TEST_F(MailTest, TheVeteranCanReadEveryKindOfMail) {
  EnterAsVeteran();
  std::set<int> kinds;
  std::set<std::string> windows;
  for (const MailBasePtr& vo : WholeMailbox()) {
    SCOPED_TRACE(vo->mail()->content().type());
    EXPECT_THAT(vo->SubText(), Not(HasSubstr("{0}")));
    UIBase* window = Show(vo);
    // It has to be an assertion, since the lines below use the window.
    ASSERT_TRUE(window);
    Do("check");
    kinds.insert(vo->mail()->content().type());
    windows.insert(window->Object()->Name());
    Close(window);
  }
  // The sets count each kind and window once. Without these numbers a mailbox that came back empty
  // would pass the loop unnoticed.
  EXPECT_EQ(kinds.size(), 110u);
  EXPECT_EQ(windows.size(), 11u);
  // Kinds without a window must open nothing, instead of an empty or a wrong one.
  for (int kind : {202, 318, 405, 514, 999}) EXPECT_FALSE(Show(MailBase::Readonly(Numbered(1, 2, kind)))) << kind;
}

TEST_F(MailTest, AForgedReportOffersNothingAndHarmsNothing) {
  EnterAsVeteran();
  int opened = 0;
  for (const MailBasePtr& vo : WholeMailbox())
    for (int round = vo->IsShare ? 8 : 1; round > 0; --round) {
      // A shared mail gets eight rounds, with 7 flipped bits down to none, so its unharmed form is
      // tried too; other mails only go unharmed. The generator starts from a fixed number, which
      // makes a failure repeatable.
      std::string bytes = vo->mail()->SerializePartialAsString();
      for (int flips = round - 1; flips > 0; --flips) bytes[chance() % bytes.size()] ^= char(1 << chance() % 7);
      // The bytes take the way of a mail shared in the chat. Damaged ones may yield no mail, or
      // one that opens no window, and such rounds are passed over.
      const auto forged = ChatMgr::Base64ToMail(DataUtil::Base64Encode(bytes));
      UIBase* window = forged ? Show(MailBase::Readonly(*forged)) : nullptr;
      if (!window) continue;
      ++opened;
      const std::string name = window->Object()->Name();
      for (const std::string control : {"/CtrlNode/favoriteBox", "/CtrlNode/shareBtn", "/CtrlNode/deleteBtn"})
        EXPECT_FALSE(IsShown(name + control)) << name;
      EXPECT_FALSE(IsShown(name + kContent + "/RecBtn")) << name;
      Close(window);
    }
  // Since rounds without a window are skipped, this makes sure that enough of them really tested
  // something.
  EXPECT_GT(opened, 130);
}

TEST_F(MailTest, ALetterGoesToEveryNameAndBecomesAConversation) {
  EnterCity();
  Tap("MainUI Panel/ContainerBottom/Function/MailBtn");
  Tap(kBox + "/writeBtn");
  // The two spaces are meant: they leave an empty name in the middle, which is sent along with the
  // others.
  Do(R"(type "MailWrite Panel/nameInput" "Aldric  Nobody")");
  EXPECT_FALSE(IsLive("MailWrite Panel/CtrlNode/sendBtn"));
  Do(R"(type "MailWrite Panel/contentInput" "[b]Peace?")");
  Tap("MailWrite Panel/CtrlNode/sendBtn");
  ASSERT_EQ(Sent<SendPrivateChatReq>().size(), 1u);
  const auto letter = Sent<SendPrivateChatReq>()[0];
  EXPECT_THAT(letter.player_names(), ElementsAre("Aldric", "", "Nobody"));
  EXPECT_THAT(Do("texts"), HasSubstr(UIUtil::XLAT("MailSys02")));

  Tap(kBox + "/cateParent/Message");
  // Square brackets would be markup in a label, so those typed by a player are shown as other
  // brackets.
  EXPECT_THAT(Reads("MailChatEntryWnd"), Contains("【b】Peace?"));
  for (const char* button : {"switchModeBox", "on/allSelectBox", "on/deleteBtn"})
    Tap(std::string("MailChatEntryWnd/CtrlPanel/") + button);
  EXPECT_EQ(Sent<RemovePrivateChatChannelReq>().at(0).ids_size(), 2);
  EXPECT_EQ(Unread(1), 0);
}

TEST_F(MailTest, TheServicesOwnLetterComesAsMail) {
  EnterCity();
  // The category gets its first page before the letter is sent; without it, a mail that arrives
  // stays hidden.
  MailProxy::Instance()->SendFetchMailReq(Services::kAllianceMail, 0);
  // The first name is the player's own with a tag in front, so the letter comes back to him
  // although the other name belongs to nobody.
  MailProxy::Instance()->SendSendChatReq({"(ABC) " + UserDataMgr::Instance()->UserName(), "Nobody"}, "A note");
  Frames(3);
  ASSERT_EQ(Mails(Services::kAllianceMail).size(), 1u);
  EXPECT_EQ(Mails(Services::kAllianceMail)[0]->mail()->content().str_info(), "A note");
}

TEST_F(MailTest, AFailedTranslationLeavesTheLetterAndIsTriedAgain) {
  EnterCity();
  Mail letter = Numbered(1, 2, 101);
  letter.mutable_content()->set_str_info("Guten Tag");
  Show(MailBase::Readonly(letter));
  const std::string host = Settings::Text("Translate.FallbackHost"), window = "MailPlayerDialog Panel";
  // The order matters. Without a translator the text stays; with one it is translated; the next
  // tap shows the original again; the last brings the translation back with no translator set, so
  // it must have been kept.
  for (auto [translator, text] : {std::pair<std::string, std::string>("", "Guten Tag"),
                                  {host, "(en) Guten Tag"},
                                  {"", "Guten Tag"},
                                  {"", "(en) Guten Tag"}}) {
    Settings::Set("Translate.FallbackHost", translator);
    Tap(window + "/CtrlNode/translateBtn");
    EXPECT_THAT(Reads(window + kContent), ElementsAre(text));
  }
}

TEST_F(MailTest, TheKingdomReadsAReportOnlyForGold) {
  EnterAsVeteran();
  // A hundred pieces of gold are just enough and 99 are not. Sent counts from the start of the
  // test, so the second 1 means that nothing was added.
  for (auto [gold, shares] : {std::pair(100, 1u), {99, 1u}}) {
    Hold(Services::kGold, gold);
    UIMgr::Instance()
        ->PushUI<MailShareSubEnsurePopup>(MailShareSubEnsurePopup::PrefabPath, UIMgr::Layer::UI)
        ->SetMailData(MailBase::Readonly(Numbered(1)));
    Do("advance 0.5");
    for (const char* node : {"worldBox", "BtnConfirm"}) Tap(std::string("MailShareSubEnsure Popup/") + node);
    EXPECT_EQ(Sent<SendChatReq>().size(), shares);
  }
}

}  // namespace
}  // namespace KorvGame
