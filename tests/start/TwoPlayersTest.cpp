// Two whole clients at one server: this game, and the program itself in a process of its own.

#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include "../map/KingdomTest.h"
#include "TestPaths.h"
#include "model/alliance/UnionNotifyPublic.h"
#include "services/Alliance.h"

namespace KorvGame {
namespace {

using testing::HasSubstr;

// Obeys the driver's commands. Its clock moves no faster than the real one, and only while it does.
class OtherClient {
 public:
  // Starts the program with one end of a socket pair as both its input and its output.
  // Close-on-exec keeps the original ends out of it, while the copies made for input and output
  // stay open. The environment points its login at the server of this process and turns its local
  // services off.
  explicit OtherClient(const std::string& loginAddress) {
    int ends[2];
    socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends);
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    for (int standard : {STDIN_FILENO, STDOUT_FILENO}) posix_spawn_file_actions_adddup2(&files, ends[1], standard);
    // Kept in a variable because the list below only points into it.
    const std::string host = "KORV_LOGIN_HOST_TEST=" + loginAddress;
    const char* words[] = {"env",  "KORV_LOCAL_SERVICES=no", host.c_str(), CLIENT, "--headless", "--drive", "-",
                           nullptr};
    EXPECT_EQ(posix_spawnp(&process_, words[0], &files, nullptr, const_cast<char**>(words), environ), 0);
    posix_spawn_file_actions_destroy(&files);
    // With this copy left open, reading would never see the end of the stream when the other
    // program dies.
    close(ends[1]);
    line_ = ends[0];
  }
  // Closing the line ends the program's input, so it has to come before the wait, which would
  // otherwise last forever. The program must then leave by itself with status 0. The status starts
  // at -1, so a wait that fails is noticed too.
  ~OtherClient() {
    close(line_);
    int status = -1;
    waitpid(process_, &status, 0);
    EXPECT_EQ(status, 0);
  }

  // Gives what it printed. A command that fails ends the program.
  std::string Do(const std::string& command) {
    // The output has no end of its own, so an advance by nothing follows each command, and the
    // line it prints marks the end. If the command prints "a", then "a" and "0.0 s later" are
    // read, and the marker is cut off again.
    const std::string both = command + "\nadvance 0.0\n", end = "0.0 s later\n";
    // If the program is gone, this fails without a signal that would kill the tests. The read
    // below then throws, with what was said so far.
    send(line_, both.data(), both.size(), MSG_NOSIGNAL);
    std::string said;
    for (char letter; !said.ends_with(end); said += letter)
      if (read(line_, &letter, 1) != 1) throw std::runtime_error("the other client: " + command + ": " + said);
    return said.substr(0, said.size() - end.size());
  }
  // With a text, it clicks the part of the place that bears it; the time afterwards lets the click
  // take effect.
  void Press(const std::string& place, const std::string& text = "") {
    Do("click \"" + place + "\"" + (text.empty() ? "" : " \"" + text + "\""));
    Do("advance 0.7");
  }

 private:
  pid_t process_ = 0;
  int line_ = -1;
};

class TwoPlayersTest : public KingdomTest {
 protected:
  const std::string buttons = "MainUI Panel/ContainerBottom/";

  // The order counts: the server must run before its address can be given out, and anna enters
  // before bert so that his number is the one after hers.
  void SetUp() override {
    Settings::Set("GameLogin", "Login");
    Start();
    Do("enter anna");
    bert.emplace(services().LoginAddress());
    bert->Do("enter bert");
  }
  // The other client goes first, while the server is still up, as its destructor waits for an
  // orderly end.
  void TearDown() override {
    bert.reset();
    KingdomTest::TearDown();
  }
  // His number follows this player's.
  Services::Thing BertsCastle() {
    // Only valid once bert has entered, since the player found is used without a check.
    Services::Thing castle;
    OnServer([&](Services::Player& p) { castle = Services::World(p).CastleOf(*p.realm.Find(p.id + 1)); });
    return castle;
  }

  std::optional<OtherClient> bert;
};

TEST_F(TwoPlayersTest, OneMovesHisCityAndTheOtherSeesIt) {
  const Services::Thing before = BertsCastle();
  Tile to;
  OnServer([&](Services::Player& p) { to = Services::World(p).FreeNear(before.tile + Tile{3, 3}, 2); });
  OpenMap();
  ASSERT_EQ(IdAt(before.tile), before.id);

  bert->Press(buttons + "Function/WorldBtn");
  bert->Do("wait window \"Coordinate Panel\" 30");
  bert->Do("advance 3");
  // A castle covers two by two tiles and is named by its lowest one, while the tap goes to the
  // highest. For a free place at 10, 20 he taps 11, 21, and the castle then covers 10 to 11 and 20
  // to 21.
  bert->Do(Format("tile {0} {1}", to.x + 1, to.y + 1));
  bert->Do("advance 1");
  bert->Press("WorldMapPopupMenu Panel/Circle", "Move here");
  bert->Do("advance 1");
  bert->Press("Place Panel/ButtonMoveCity");
  bert->Press("MessageBoxNoTitleTwoButton/BtnConfirm");
  bert->Do("check");

  // Each client has its own clock, so the time bert spent doesn't count here. This game needs some
  // of its own to show the news.
  Do("advance 1");
  for (Tile tile : {Tile{0, 0}, {0, 1}, {1, 0}, {1, 1}}) {
    EXPECT_EQ(IdAt(before.tile + tile), 0);
    EXPECT_EQ(IdAt(to + tile), before.id);
  }
  EXPECT_TRUE(Node(before.id, "Model"));
}

// The second sign-in is made from the other client. This game is told that it lost the account,
// and the other must be able to play on.
TEST_F(TwoPlayersTest, AnAccountPlaysWhereItWasSignedInLast) {
  bert->Do("enter anna");
  Do("wait window MessageBoxNoTitle 5");
  EXPECT_THAT(Do("texts MessageBoxNoTitle"), HasSubstr(UIUtil::XLAT("AccountLoginInOtherEquipment")));
  bert->Press(buttons + "Function/ItemsBtn");
  bert->Do("wait window \"BagShopMain Panel\" 5");
}

TEST_F(TwoPlayersTest, OneIsLetIntoTheOthersAllianceAndTheyTalkThere) {
  OnServer([](Services::Player& p) { Services::Found(p, "Oaks", "ABC"); });
  // Done for the owner of bert's castle, not for this player. His client then gets a second to
  // take it in.
  services().Obey("level", {101, 6}, BertsCastle().owner);
  bert->Do("advance 1");
  const std::string search = "UnionSearch Panel/", chat = "ChatMain Panel/";
  bert->Press(buttons + "Function/UnionBtn");
  bert->Do("wait window \"UnionSearch Panel\" 10");
  bert->Do("type \"" + search + "SearchNode/input\" Oaks");
  bert->Press(search + "SearchNode/searchBtn");
  bert->Press(search + "scrollViewBg/scrollView/loopTool", "Apply");

  AppFacade::Instance()->SendNotification(UnionNotifyPublic::SHOW_UNION_APPROVEMEMBER_POPUP);
  Do("advance 1");
  Do("click \"UnionApproveMember Panel/scrollViewBg/scrollView/loopTool\" ACCEPT");
  Do("advance 1");
  Press("MessageBoxNoTitleTwoButton/BtnConfirm");

  // Both players write by the same commands, and only the one who obeys differs. Time passes
  // before each command, so that the window of the one before is there.
  const auto write = [&](auto&& obey, const std::string& text) {
    for (const std::string& command :
         {std::string("send ShowMainWindow"), "click \"" + buttons + "Chat\"", "click \"" + chat + "Toggle/tab2\"",
          "type \"" + chat + "InputPanel/InputNode/input\" " + text,
          "click \"" + chat + "InputPanel/InputNode/sendBtn\""})
      obey("advance 0.7"), obey(command);
  };
  write([&](const std::string& command) { bert->Do(command); }, "Thanks");
  write([&](const std::string& command) { Do(command); }, "Welcome");
  // Both clocks must move before the texts are read, or the last line could be missing on one
  // side.
  Do("advance 1");
  bert->Do("advance 1");
  for (const std::string& texts : {Do("texts \"ChatMain Panel\""), bert->Do("texts \"ChatMain Panel\"")})
    EXPECT_THAT(texts, AllOf(HasSubstr("\"Thanks\""), HasSubstr("\"Welcome\"")));
  bert->Do("check");
  Do("check");
}

}  // namespace
}  // namespace KorvGame
