// The public chat and private conversations.

#include <re2/re2.h>

#include <iterator>
#include <sstream>

#include "SocialTest.h"
#include "engine/Keyboard.h"
#include "model/social/ChatDataCenter.h"
#include "model/social/ChatMgr.h"
#include "model/social/ChatNotifyPublic.h"
#include "model/social/ChatProxy.h"
#include "model/social/IllegalWordsUtils.h"
#include "model/social/TranslateMgr.h"
#include "services/Alliance.h"
#include "services/Chat.h"
#include "social/ChatMergeTools.h"
#include "ui/LoopTool.h"
#include "ui/RedDotMgr.h"
#include "util/StrUtil.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::Not;

// Messages come from the player's own input, from residents on the server or as packs handed
// straight to the client, and the tests follow them through filter, channel, layout and unread
// badge. ChatTest supplies the steps: Write and Hear produce messages, Newest finds the last row,
// and Layout sets a single text without any window. Channel tests compare the held messages with
// the range asked from the server. The tests of private rooms log in again, because what counts as
// read must also hold with the server.
const std::string kChat = "ChatMain Panel", kRoom = "ChatRoomWnd", kList = "/scrollViewBg/scrollView/content";

// The format is left unset without a key, so a pack with only a message differs from one with an
// empty format. Channel 0 is the kingdom's.
ChatPack PackOf(int type, const std::string& message, const std::string& key = "",
                const std::vector<std::string>& paras = {}) {
  ChatPack pack;
  pack.set_id(0);
  pack.set_pid(3);
  pack.set_name("Cedric");
  pack.set_time(0);
  pack.set_type(type);
  pack.set_message(message);
  if (!key.empty()) pack.mutable_format()->set_content(key);
  for (auto& para : paras) pack.mutable_format()->add_paras(para);
  return pack;
}

// The name carries a markup tag, so the tests can see that it is shown as letters and not obeyed.
std::string ReportOfKind(int kind) {
  Mail mail;
  mail.mutable_content()->set_type(kind);
  mail.mutable_content()->mutable_fight_report()->mutable_defence()->set_name("[b]Eve");
  return ChatMgr::MailToBase64(mail);
}

class ChatTest : public SocialTest {
 protected:
  void OpenChat() { Tap("MainUI Panel/ContainerBottom/Chat"); }
  void Write(const std::string& window, const std::string& text) {
    Do("type \"" + window + "/InputPanel/InputNode/input\" \"" + text + "\"");
    Tap(window + "/InputPanel/InputNode/sendBtn");
  }
  void Hear(const std::string& text, int resident = 3) {
    // The words are spoken on the server, so they reach the client by the same way as those of any
    // other lord.
    OnServer([&](Services::Player& p) { Services::Say(Services::Resident(p.realm, resident), 0, PackOf(101, text)); });
  }
  static UITransform Newest(const std::string& window = kChat) {
    const auto rows = Node(window + kList).GetComponent<LoopTool>()->GetItemList<LoopItem>();
    // An empty list gives an empty transform, which a test can check as false.
    return UITransform(rows.empty() ? nullptr : rows.back()->Object());
  }
  void TapNewest(const std::string& node) {
    SceneObject* row = Newest().gameObject();
    const std::string name = row->Name();
    // Taps go by path, and rows can share a name. The row is therefore renamed for this one tap
    // and gets its name back, since other paths rely on it.
    row->SetName("newest");
    Tap(kChat + kList + "/newest/chatContainer/" + node);
    row->SetName(name);
  }
  // With the lord 2, who has written already.
  void OpenBrennasRoom() {
    Tell(ChatNotifyPublic::OpenChatRoomWnd, Format("{0}_2", Me()), std::string("Brenna"), std::string());
  }
  static int UnreadRooms() { return RedDotMgr::Instance()->GetPCNode()->NoticeCount(); }
  static ChatChannel& Kingdom() { return *ChatDataCenter::Instance()->GetChatChannel(0); }
  std::pair<int, int> AskForOlder() {
    ChatProxy::Instance()->SendChatHistoryReq(Kingdom());
    // The request is read back from what was sent, so the frames must pass first.
    Frames(3);
    const auto asked = Sent<ChannelHistoryReq>().back();
    return {asked.sindex(), asked.eindex()};
  }

  // A message on its own, outside any window.
  struct Layout {
    // A line is 460 wide and 40 high, so the heights expected below are multiples of 40.
    explicit Layout(const std::string& text, ChatMergeShowType type = ChatMergeShowType::ChatMain)
        : root(SceneObject::New("message")), merge(460, 40, root, type) {
      merge.SetContent(text);
    }
    ~Layout() { merge.Clear(); }
    // Joins the texts of all pieces, so a letter lost or doubled where a line breaks shows up in
    // the comparison.
    std::string Letters() const {
      std::string all;
      for (auto& line : Reads(root)) all += line;
      return all;
    }
    int Count(const std::string& piece) const {
      return int(std::ranges::count(root->GetAllBelow<Widget>(), piece, [](Widget* w) { return w->Object()->Name(); }));
    }
    // Members are initialised in the order of their declaration, and merge is built on root, so
    // root has to stay first.
    SceneObject* root;
    ChatMergeTools merge;
  };
};

TEST_F(ChatTest, WhatIsTypedComesBackFilteredAndLinked) {
  EnterCity();
  OpenChat();
  Write(kChat, "moderator at 12:34");
  ASSERT_EQ(Sent<SendChatReq>().size(), 1u);
  const SendChatReq sent = Sent<SendChatReq>()[0];
  // The nine letters of the forbidden word become nine stars, and the time is wrapped as if it
  // were a coordinate, which makes it a link in the bubble.
  EXPECT_EQ(std::tuple(sent.id(), sent.type(), sent.message()), std::tuple(0, 101, "********* at <12:34>"));
  EXPECT_EQ(StripMarkup(Newest()["chatContainer/contentRoot/LabelObj/chatClickLabel"].text()), "12:34");
  Back(kChat);
  EXPECT_THAT(Reads("MainUI Panel/ContainerBottom/Chat"), ElementsAre(HasSubstr(":********* at "), "12:34"));

  OpenChat();
  // Blanks alone are not sent: the count of three further down is the first message plus the two
  // that follow.
  Write(kChat, "   ");
  services().faults.silentId = SendChatReq::ID;
  pause = 0.1f;  // the same again before the first is answered: he means it
  for (int i = 0; i < 2; ++i) Write(kChat, "[b]" + std::string(298, 'o'));
  ASSERT_EQ(Sent<SendChatReq>().size(), 3u);
  // The text typed has 3 + 298 = 301 characters and is cut to 300, so one letter o is lost. The
  // square brackets are replaced by wide ones, which cannot form markup.
  EXPECT_EQ(Sent<SendChatReq>()[1].message(), "【b】" + std::string(297, 'o'));
}

TEST_F(ChatTest, PagesCountAsTheServerDoes) {
  EnterCity();
  for (int i = 0; i < 12; ++i) Hear("more");
  for (int i = 0; i < 3; ++i) Do("server notice");
  Frames(3);
  ASSERT_EQ(Kingdom().GetLength(), 25);
  // Ten messages came with the login and twelve were heard, which makes 22 on the server. The
  // three notices are held by the client too but must not move the page, so it starts at 22 and
  // not at 25.
  EXPECT_EQ(AskForOlder(), std::pair(22, 32));

  // Two of the newest ten are a blocked lord's.
  Hear("one", 5);
  Hear("two", 5);
  ChatProxy::Instance()->SendAddBlackListReq(5);
  Frames(3);
  Reconnect();
  // The newest ten are fetched again and two of them are hidden, which leaves eight. The next page
  // must still start at 10, because the server counts the hidden ones as well.
  ASSERT_EQ(Kingdom().GetLength(), 8);
  EXPECT_EQ(AskForOlder(), std::pair(10, 20));
}

// The newest arrives between the question for older ones and its answer, whose page it moves by one.
TEST_F(ChatTest, APageHoldsNothingThatIsHeldAlready) {
  EnterCity();
  for (int i = 0; i < 8; ++i) Hear(Format("word {0}", i));
  // No frames are waited for here, so that the next message can overtake the answer.
  ChatProxy::Instance()->SendChatHistoryReq(Kingdom());
  Hear("the newest");
  // A multiset keeps repeated texts while a set merges them, so equal sizes mean that nothing is
  // held twice. All texts sent here differ from each other.
  std::multiset<std::string> held;
  for (int i = 0; i < Kingdom().GetLength(); ++i) held.insert(Kingdom().GetItem(i)->packData->message());
  EXPECT_EQ(held.count("the newest"), 1u);
  EXPECT_EQ(held.size(), std::set(held.begin(), held.end()).size());
}

TEST_F(ChatTest, AChannelIsCutOnlyWhileNobodyReadsIt) {
  EnterCity();
  const std::vector many(520, PackOf(101, "hello"));
  Tell(ChatNotifyPublic::NetPushNewMessage, many);
  EXPECT_EQ(Kingdom().GetLength(), 500);
  OpenChat();
  // An open chat keeps all 530, since cutting would move the rows under the reader's eyes. The 30
  // oldest go when the window closes.
  Tell(ChatNotifyPublic::NetPushNewMessage, std::vector(30, PackOf(101, "again")));
  EXPECT_EQ(Kingdom().GetLength(), 530);
  Back(kChat);
  EXPECT_EQ(Kingdom().GetLength(), 500);
}

TEST_F(ChatTest, EveryTypeOfMessageHasItsText) {
  EnterCity();
  // Where the parameters do not suit the type or the key, the pack's own message stands. A report
  // that cannot be decoded gives two dashes, while one of a kind without a text gives an empty
  // string.
  const std::pair<ChatPack, std::string> cases[] = {
      {PackOf(101, "[ff0000]red"), "[ff0000]red"},
      {PackOf(102, "plain"), "plain"},
      {PackOf(102, "", "AttackWin", {"[u]Eve"}), "I have beaten [u]Eve!"},
      {PackOf(103, "three", "AttackWin", {"a", "b", "c"}), "three"},
      {PackOf(104, "odd", "Chat_Share_Equip", {"1", "x"}), "odd"},
      {PackOf(108, "hidden"), "--"},
      {PackOf(111, ReportOfKind(306)), "I have beaten [b]Eve!"},
      {PackOf(116, ReportOfKind(311)), "[b]Eve was too strong for me."},
      {PackOf(111, ReportOfKind(304)), ""},
      {PackOf(111, "no report"), "--"},
      {PackOf(112, "12:34,"),
       StrUtil::FormatSafe(UIUtil::XLAT("ShareCoordinates"), UIUtil::XLAT("EmptyArea"), " 12:34")},
      {PackOf(113, "Send", "Send", {"x"}), "Send"},
      {PackOf(115, "", "-", {"0", "0", "0", "1100001", "3"}), "I need Food. Who can help?"},
      {PackOf(115, "odd", "-", {"9", "0", "0", "1100001", "3"}), "odd"}};
  // Markup is stripped before the comparison, so brackets that remain were escaped and are shown
  // as letters.
  for (auto& [pack, text] : cases)
    EXPECT_EQ(StripMarkup(ChatMgr::GetRealShowText({std::make_shared<ChatPack>(pack)})), text) << pack.DebugString();

  // A coordinate has at most four digits on each side, so the leading 1 stays outside the link. Of
  // several coordinates the last one counts.
  EXPECT_EQ(ChatMgr::WrapCoordinate("go 12345:6"), "go 1<2345:6>");
  EXPECT_EQ(ChatMgr::WrapCoordinate("1:2 and 1:2"), "<1:2> and <1:2>");
  EXPECT_EQ(ChatMgr::GetPosNum("<1:2> then <30:40>"), std::pair(30, 40));
}

TEST_F(ChatTest, LayingOutLosesAndGainsNothing) {
  EnterCity();
  // None of these is a link or a face, so every character must stay and no such piece may be made.
  for (const std::string plain : {"<<1:2>>", "<>", "<1234>", "<1:2:3>", "<a:b>", "a < b"}) {
    const Layout laid(plain);
    EXPECT_EQ(laid.Letters(), plain);
    EXPECT_EQ(laid.Count("chatClickLabel") + laid.Count("chatFaceSpr"), 0) << plain;
  }
  std::string faces, word;
  for (int i = 0; i < 11; ++i) faces += "<001>";
  for (int i = 0; i < 200; ++i) word += char('a' + i % 26);
  EXPECT_EQ(Layout(faces + "behind").Letters(), "behind");
  // Eleven faces and the word do not fit into one line, so there are two, 2 x 40 = 80.
  EXPECT_EQ(Layout(faces + "behind").merge.GetMergeHeight(), 80);
  // The blank before a link must keep its width, or the link would stick to the word.
  EXPECT_GT(Layout("at <1:2>").merge.GetMergeWidth(), Layout("at<1:2>").merge.GetMergeWidth() + 3);
  // A word of 200 letters is wider than a line and has no blank to break at. It must be split
  // without loss, also when a face stands before it.
  EXPECT_EQ(Layout(word).Letters(), word);
  EXPECT_EQ(Layout("<002>" + word).Letters(), word);
  // The brief form does not wrap: it keeps the beginning and ends with dots.
  EXPECT_THAT(Reads(Layout(word, ChatMergeShowType::Brief).root), ElementsAre(testing::StartsWith("abc"), "..."));

  OpenChat();
  for (auto [text, height] : {std::pair<std::string, int>("short", 88), {faces + faces + "<001>", 140}}) {
    Hear(text);
    EXPECT_EQ(Newest()["chatContainer/di"].widget()->Height(), height);
  }
}

// Whatever the player's own language is.
TEST_F(ChatTest, AnArabicMessageIsReadFromTheRightOnEveryLine) {
  EnterCity();
  const std::string message =
      "مرحبا يا أصدقاء، كيف حالكم اليوم؟ في 12:30 نبدأ <007> هل يستطيع أحد أن يساعدني قرب <440:760> شكرا لكم";
  const auto wordsOf = [](std::string text) {
    // No-break spaces count as blanks here, so the comparison does not depend on which of the two
    // the layout uses.
    RE2::GlobalReplace(&text, "\u00A0", " ");
    std::istringstream in(text);
    return std::vector<std::string>(std::istream_iterator<std::string>(in), {});
  };
  std::vector<std::string> written;
  // Labels hold letters already shaped and ordered for drawing, so the expected words go through
  // the same shaping.
  for (auto& word : wordsOf(message)) written.push_back(ShapeRightToLeft(word));
  for (const char* language : {"English", "Arabic", "Persian"}) {
    Do("language " + std::string(language));
    const Layout laid(message);
    std::map<std::pair<float, float>, Widget*> pieces;  // from line to line, in each from the right
    for (Widget* piece : laid.root->GetAllBelow<Widget>()) {
      const Vec3 at = piece->Object()->LocalPosition();
      EXPECT_TRUE(at.x > -3 && at.x + piece->Width() < 463) << language;
      // Positions fall from line to line, so the negated y sorts lines from the top, and the
      // negated x sorts the pieces of a line from the right.
      pieces[{-at.y, -at.x}] = piece;
    }
    std::vector<std::string> read;
    for (auto& [place, piece] : pieces) {
      const auto* label = dynamic_cast<Label*>(piece);
      const bool isLink = piece->Object()->Name() == "chatClickLabel";
      // A piece that is no label is the face, which is put back as its code. A link is shown
      // without its angle brackets, so they are added again.
      auto words = label ? wordsOf(StripMarkup(label->Text())) : std::vector<std::string>{"<007>"};
      if (isLink) words = {"<" + words.at(0) + ">"};
      // A label holds its words from left to right as drawn, so they are taken backwards to get
      // the order of reading.
      read.insert(read.end(), words.rbegin(), words.rend());
    }
    EXPECT_EQ(read, written) << language;
    EXPECT_EQ(laid.merge.GetMergeHeight(), 120) << language;
  }
}

TEST_F(ChatTest, AnyBytesAreShownAndHarmNothing) {
  EnterCity();
  OpenChat();
  const std::string pieces[] = {"<",  ">",    ":",  "007", "<12:34>", "[", "]",  "[ff0000]",  "[-]", "{0}",
                                "{9", "\xff", "\n", " ",   "مرحبا",   "😀", "李", "moderator", ",",   "99999999999"};
  // Up to 29 pieces are joined and then up to two bytes overwritten at random, which can tear a
  // character of several bytes apart.
  const auto some = [&] {
    std::string text;
    for (int n = chance() % 30; n > 0; --n) text += pieces[chance() % std::size(pieces)];
    for (int n = chance() % 3; n > 0 && !text.empty(); --n) text[chance() % text.size()] = char(chance());
    return text;
  };
  for (int round = 0; round < 300; ++round) {
    // The types run from 101 to 118, and every second pack has a format with up to five equal
    // parameters. This also brings types and keys together that do not belong to each other.
    ChatPack pack = PackOf(101 + round % 18, some(), round % 2 ? some() : "", std::vector(chance() % 6, some()));
    pack.set_name(some());
    pack.set_cfg_id(round % 3 ? 20005 : int(chance()));
    AppFacade::Instance()->SendNotification(ChatNotifyPublic::NetPushNewMessage, std::vector{pack});
    Frames();
    for (const std::string& text : {pack.name(), some()})
      EXPECT_THAT(IllegalWordsUtils::Filter(text), Not(HasSubstr("moderator")));
  }
  // An ordinary message must still get through and be drawn after all the odd ones.
  Hear("still here");
  EXPECT_THAT(Reads(Newest().gameObject()), Contains("still here"));
}

TEST_F(ChatTest, ABubbleIsTranslatedCopiedAndItsSenderBlocked) {
  EnterCity();
  OpenChat();
  Hear("see <12:34> <007>");
  TapNewest("translateBtn");
  Do("advance 1");
  EXPECT_THAT(Reads(Newest().gameObject()), Contains("(en) see "));
  // The same button switches back to the original text.
  TapNewest("translateBtn");
  EXPECT_THAT(Reads(Newest().gameObject()), Contains("see "));

  TapNewest("di");
  Tap("ChatFuncBtns Panel/grid/btn1");
  // The link is copied without its angle brackets, but the face keeps its code, so that it becomes
  // a face again when pasted into a message.
  EXPECT_EQ(Engine::Keyboard::Copied(), "see 12:34 <007>");
  Do("advance 0.1");
  EXPECT_THAT(Reads("Toast"), Contains("Copied"));

  TapNewest("di");
  Tap("ChatFuncBtns Panel/grid/btn4");
  Confirm();
  // The length is taken after the blocking, so that only the next message can change it.
  const int held = Kingdom().GetLength();
  Hear("unheard");
  EXPECT_EQ(Kingdom().GetLength(), held);

  Tell(ChatNotifyPublic::OpenBlackListWnd);
  Click("BlackList", "Unblock");
  EXPECT_TRUE(IsShown("BlackList/noMailLabel"));
  Hear("heard");
  Back("BlackList");
  EXPECT_THAT(Reads(Newest().gameObject()), Contains("heard")) << "it came while the list was covered";
}

TEST_F(ChatTest, TextsGoOnlyToTranslatorsThatCanBeTrusted) {
  EnterCity();
  EXPECT_EQ(GoogleTranslator::ReadReply(R"([[["Good ","Guten"],["evening","Abend"]],null])"), "Good evening");
  // The reply breaks off in the middle, yet the part already complete is used and its escapes are
  // decoded.
  EXPECT_EQ(GoogleTranslator::ReadReply(R"([[["\u003c1:2\u003e","x"],,)"), "<1:2>");
  EXPECT_EQ(MicrosoftTranslate::ReadReply(R"([{"translations":[]}])"), "");

  for (const char* host : {"Translate.Host", "Translate.FallbackHost"})
    Settings::Set(host, "http://far.example.invalid");
  std::vector<std::string> results;
  ChatMgr::Instance()->TransAsync("secret", [&](const std::string& result) { results.push_back(result); });
  Frames(3);
  // The callback must come even when no host is accepted, exactly once and with an empty text, or
  // the caller would wait forever.
  EXPECT_THAT(results, ElementsAre(""));
  EXPECT_THAT(errors, Contains(HasSubstr("untrusted host")));
}

TEST_F(ChatTest, MessagesOutOfViewAreCountedAndOlderOnesPulledIn) {
  EnterCity();
  OpenChat();
  const std::string pull = "swipe 690 1000 0 -600";
  // Each pull asks for one page and gets time for the answer. The limit of twelve ends the loop if
  // the history never reports its end.
  for (int i = 0; i < 12 && !Kingdom().IsAllRequested; ++i) {
    Do(pull);
    Do("advance 1.5");
  }
  EXPECT_EQ(Kingdom().GetLength(), 25);
  // The list now stands at its old end, so new messages only raise the counter. A tap on it jumps
  // to the newest and hides it.
  for (int i = 0; i < 3; ++i) Hear("down here");
  EXPECT_THAT(Reads(kChat + "/upperPanel/newMsg"), ElementsAre("3"));
  Tap(kChat + "/upperPanel/newMsg");
  EXPECT_FALSE(IsShown(kChat + "/upperPanel/newMsg"));
  EXPECT_THAT(Reads(Newest().gameObject()), Contains("down here"));
}

TEST_F(ChatTest, TheAlliancesTabNeedsAnAllianceAndOutlivesTheLine) {
  EnterCity();
  OpenChat();
  Tap(kChat + "/Toggle/tab2");
  // Words from the kingdom must not slip into the alliance's tab, which stays empty and cannot
  // send.
  Hear("for the kingdom");
  EXPECT_FALSE(Newest());
  EXPECT_FALSE(IsLive(kChat + "/InputPanel/InputNode/sendBtn"));

  // The player joins on the server only, so the client learns of it with the next login.
  OnServer([](Services::Player& p) { Services::Join(*FindAlliance(p.realm, Services::kOpenAlliance), p, 101); });
  Reconnect();
  OpenChat();
  Tap(kChat + "/Toggle/tab2");
  Write(kChat, "for my friends");
  ASSERT_FALSE(Sent<SendChatReq>().empty());
  EXPECT_EQ(Sent<SendChatReq>().back().id(), Services::kOpenAlliance);
  EXPECT_THAT(Reads(Newest().gameObject()), Contains("for my friends"));
}

TEST_F(ChatTest, AShareIsDoneWhenTheServerSaysSo) {
  EnterAsVeteran();
  const auto report = *ChatMgr::Base64ToMail(ReportOfKind(306));
  const auto toasts = [&] { return Do("texts"); };
  // The share costs 100. With 99 the request still goes out, and the message of success must not
  // appear before the server has agreed.
  Hold(Services::kGold, 99);
  Tell(ChatNotifyPublic::ShareFightReportInWorld, report);
  EXPECT_THAT(toasts(), Not(HasSubstr("\"Shared\"")));
  Hold(Services::kGold, 100);
  Do("advance 5");
  Tell(ChatNotifyPublic::ShareFightReportInWorld, report);
  EXPECT_THAT(toasts(), HasSubstr("\"Shared\""));
  EXPECT_EQ(Held(), 0);

  // Three requests are the two reports and the first coordinates. The second coordinates come
  // after 58 seconds and are held back, the third after 61 and go out.
  for (auto [pause, sentSoFar] : {std::pair("0", 3u), {"58", 3u}, {"3", 4u}}) {
    Do(std::string("skip ") + pause);
    Tell(ChatNotifyPublic::SharePos, Vec2{12, 34});
    EXPECT_EQ(Sent<SendChatReq>().size(), sentSoFar) << pause;
  }
}

TEST_F(ChatTest, ALetterLeavesUnreadWhatWasSaidBefore) {
  EnterAsVeteran();
  ChatProxy::Instance()->Send_SendPrivateChatReq("a letter", {"Brenna"});
  Frames(3);
  Do("enter veteran");
  // The earlier words from Brenna are still unread after the new login, though the player has
  // written to her since.
  EXPECT_EQ(UnreadRooms(), 1);
}

TEST_F(ChatTest, ARoomShowsOwnWordsAlsoWithoutItsChannelInTheList) {
  EnterCity();
  ASSERT_EQ(UnreadRooms(), 1);
  OpenBrennasRoom();
  services().faults.residents = 1;
  // The list of rooms is empty at this point, as checked below, so the room must show these words
  // without finding its channel there.
  Write(kRoom, "thank you");
  EXPECT_THAT(Reads(Newest(kRoom).gameObject()), Contains("thank you"));
  EXPECT_TRUE(ChatProxy::Instance()->ChatRooms.empty());
  Do("advance 4");
  EXPECT_THAT(Reads(Newest(kRoom).gameObject()), Contains(HasSubstr("your letter")));
  // The answer is on the screen, but the badge goes out only when the room is closed.
  EXPECT_EQ(UnreadRooms(), 1);

  // A letter written meanwhile stands there too, once, also when its page is fetched.
  ChatProxy::Instance()->Send_SendPrivateChatReq("a letter", {"Brenna"});
  Frames(3);
  EXPECT_THAT(Reads(Newest(kRoom).gameObject()), Contains("a letter"));
  // Fetching the page brings the letter a second time, and it must be matched with the one already
  // shown.
  ChatProxy::Instance()->Send_PrivateChatRecordReq(0, Format("{0}_2", Me()));
  Frames(3);
  EXPECT_EQ(std::ranges::count(Reads(Node(kRoom + kList).gameObject()), "a letter"), 1);
  Back(kRoom);
  EXPECT_EQ(UnreadRooms(), 0);
}

TEST_F(ChatTest, AnAnswerThatCameIntoTheOpenRoomIsReadAlsoAfterALogin) {
  EnterAsVeteran();
  services().faults.residents = 1;
  // The room is left once by closing it and once by going away with it still open. Both must tell
  // the server that the answer was read.
  for (const std::string leave : {"close ChatRoomWnd", "away 5"}) {
    OpenBrennasRoom();
    Write(kRoom, "thank you");
    Do("advance 4");
    ASSERT_THAT(Reads(Newest(kRoom).gameObject()), Contains(HasSubstr("your letter")));
    Do(leave);
    services().Drop();  // as after a long pause
    Do("enter veteran");
    EXPECT_EQ(UnreadRooms(), 0) << leave;
  }

  OpenBrennasRoom();
  Write(kRoom, "thank you");
  // A tap on the head opens the lord's details, which cover the room before the answer arrives.
  Do("click ChatRoomWnd/scrollViewBg/scrollView/content/row/chatContainer/headSpr");
  Do("advance 4");
  Do("click \"OtherLordDetail Panel/Top/CloseButton\"");
  Do("enter veteran");
  EXPECT_EQ(UnreadRooms(), 1) << "it came while another window covered the room";

  OpenBrennasRoom();
  Write(kRoom, "thank you");
  Do("advance 4");
  services().faults.residents = 0;
  Write(kRoom, "good night");
  services().Drop();
  // The client comes back by itself here, without a fresh start, so the test waits for its log
  // line.
  Do("wait log \"Back in the game\" 60");
  EXPECT_EQ(UnreadRooms(), 0) << "he had the last word";
}

}  // namespace
}  // namespace KorvGame
