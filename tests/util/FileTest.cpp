/*
 * Checks reading, writing and deleting through BaseUtil in a folder made for the test, and then
 * its patterns and plane geometry. The fixture opens the app with that folder as the writable one
 * and gathers the log lines, so a test can compare the files on disk with what was said about
 * them. Reads look in the writable folder first and fall back to the files that came with the app;
 * writes go to the writable folder or are refused. The last two groups need neither app nor files.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <filesystem>
#include <fstream>

#include "engine/App.h"
#include "engine/Log.h"
#include "util/BaseUtil.h"

using namespace KorvGame;
namespace fs = std::filesystem;

namespace {

class Files : public testing::Test {
 protected:
  // The process id keeps test programs that run side by side out of each other's folders.
  Files() {
    // Signs in the folder's name that a pattern would take for its own.
    own_ = fs::temp_directory_path() / ("korv+(files" + std::to_string(getpid())) / "";
    App::Get().Open({.headless = true, .manualClock = true, .writableFolder = own_});
    Engine::Log::Echo(false);
    log_ = Engine::Log::Listen([this](auto, auto& line) { lines_.push_back(line); });
  }
  // The listener holds a pointer to this fixture and must go before lines_ does. The folder is
  // removed last, once the app that writes there is closed.
  ~Files() {
    Engine::Log::Unlisten(log_);
    Engine::Log::Echo(true);
    App::Get().Close();
    fs::remove_all(own_);
  }
  // Ends in a slash, which joining an empty part adds, so names can simply be appended.
  std::string own_;
  int log_;
  std::vector<std::string> lines_;
};

}  // namespace

// The table has an empty cell, letters beyond ASCII and rows of unequal length, and all must
// survive.
TEST_F(Files, TextsReadBackAsTheyWereWritten) {
  const TextTable table{{"id", "", "名字"}, {"1", "a"}};
  for (Encoding encoding : {Encoding::None, Encoding::UTF8, Encoding::Unicode, Encoding::BigEndianUnicode}) {
    EXPECT_TRUE(BaseUtil::Write("tables\\deep/t.txt", table, encoding, "\r\n", "\t"));
    // Read without naming the encoding, whichever one wrote it. It was also written with a
    // backslash in its path and is found with a slash.
    EXPECT_EQ(BaseUtil::ReadTable("tables/deep/t.txt", Encoding::None, "\r\n", "\t"), table);
    EXPECT_EQ(BaseUtil::ReadArray(own_ + "tables/deep/t.txt", Encoding::None, "\r\n").size(), 2u);
  }
  EXPECT_EQ(BaseUtil::ToBytes("abc"), (Bytes{0xEF, 0xBB, 0xBF, 'a', 'b', 'c'}));
  // Latin-1 has é as E9 but no sign for 城, which becomes a question mark.
  EXPECT_EQ(BaseUtil::ToBytes("é城", Encoding::Latin1), (Bytes{0xE9, '?'}));
  // Empty parts at the end are dropped in any case, those in between only when the last argument
  // is true.
  EXPECT_EQ(BaseUtil::ToArray("a,b,,c,,", ","), (TextArray{"a", "b", "", "c"}));
  EXPECT_EQ(BaseUtil::ToArray("a,b,,c,,", ",", true), (TextArray{"a", "b", "c"}));
  // The last round of the loop wrote big-endian text, whose byte order mark is FE FF.
  EXPECT_EQ(BaseUtil::ReadStream("tables/deep/t.txt")->str().substr(0, 2), "\xFE\xFF");
}

TEST_F(Files, PathsLeadToTheWritableFolderFirst) {
  const std::string came = BaseUtil::SStreaming();
  EXPECT_EQ(BaseUtil::GetReadPath("http://x/y"), "http://x/y");
  EXPECT_EQ(BaseUtil::GetReadPath(came + "a"), came + "a");
  EXPECT_EQ(BaseUtil::GetReadPath("a"), came + "a");
  // From here on the same name leads to the written copy instead of the one that came with the
  // app.
  BaseUtil::Write("a", Bytes{1});
  EXPECT_EQ(BaseUtil::GetReadPath("a"), "file://" + own_ + "a");
  EXPECT_EQ(BaseUtil::GetReadPath(own_ + "a"), "file://" + own_ + "a");
  // A path among the app's own files is turned into the same place in the writable folder.
  EXPECT_EQ(BaseUtil::GetWritePath(came + "x/y"), own_ + "x/y");
  EXPECT_EQ(BaseUtil::GetWritePath(own_ + "x"), own_ + "x");
  // The third goes down one folder and up two, so it is outside only once the dots are worked out.
  for (const char* outside : {"/etc/passwd", "../up", "x/../../up", "x/", ""}) {
    EXPECT_EQ(BaseUtil::GetWritePath(outside), "") << outside;
    EXPECT_FALSE(BaseUtil::Write(outside, Bytes{1})) << outside;
  }
  // Leads to a neighbour whose name is the folder's own plus an x, which merely comparing the
  // beginnings without the slash would let through.
  EXPECT_FALSE(BaseUtil::DeleteFile("file://" + own_ + "../" + fs::path(own_).parent_path().filename().string() + "x"));
}

TEST_F(Files, OnlyAFileOfLengthZeroIsDeletedAsBroken) {
  std::ofstream(own_ + "empty");
  fs::create_directory(own_ + "folder");
  std::ofstream(own_ + "locked") << "kept";
  // Can't be read but isn't empty, so it must not be taken for broken.
  fs::permissions(own_ + "locked", fs::perms::none);
  for (const char* name : {"empty", "folder", "missing"}) EXPECT_TRUE(BaseUtil::ReadBytes(name).empty());
  // The superuser reads a file whatever its permissions say.
  if (getuid() != 0) {
    EXPECT_TRUE(BaseUtil::ReadBytes("locked").empty());
  }
  EXPECT_FALSE(fs::exists(own_ + "empty"));
  EXPECT_TRUE(fs::exists(own_ + "locked"));
  // The empty file accounts for two lines, its deletion and then its absence, and the folder for
  // the third, so the missing one is at index 3.
  EXPECT_EQ(lines_[0], "Deleted broken file: [file://" + own_ + "empty]");
  EXPECT_EQ(lines_[1], "File Not Found: [file://" + own_ + "empty] !");
  EXPECT_EQ(lines_[3], "File Not Found: [" + BaseUtil::SStreaming() + "missing] !");
}

TEST_F(Files, AWriteThatFailsSaysSoAndLeavesTheOldFile) {
  EXPECT_TRUE(BaseUtil::Write("settings", "old"));
  fs::create_directory(own_ + "folder");
  EXPECT_FALSE(BaseUtil::Write("folder", "x"));          // nothing may take a folder's place
  EXPECT_FALSE(BaseUtil::Write("settings/below", "x"));  // nor stand below a file
  // No bytes at all are refused as well, which keeps the old content.
  EXPECT_FALSE(BaseUtil::Write("settings", Bytes{}));
  EXPECT_FALSE(BaseUtil::Write("file://" + own_ + "settings", "x"));
  EXPECT_EQ(BaseUtil::ReadString("settings"), "old");
  EXPECT_TRUE(BaseUtil::Write("settings", "new"));
  EXPECT_EQ(BaseUtil::ReadString("settings"), "new");
  // No half-written file stays behind.
  EXPECT_EQ(std::distance(fs::directory_iterator(own_), {}), 2);
  EXPECT_TRUE(BaseUtil::DeleteFile("file://" + own_ + "settings"));
  EXPECT_FALSE(BaseUtil::DeleteFile(own_ + "settings"));
}

TEST(BaseUtil, Patterns) {
  EXPECT_TRUE(BaseUtil::IsMatch("say [ff00aa]hi", "\\[[0-9a-f]{6}\\]"));
  EXPECT_FALSE(BaseUtil::IsMatch("say hi", "\\[[0-9a-f]{6}\\]"));
  // A pattern that can't be parsed matches nothing, instead of throwing.
  EXPECT_FALSE(BaseUtil::IsMatch("(", "("));
  // An engine that backtracks would try the nested stars in exponentially many ways before giving
  // up.
  EXPECT_FALSE(BaseUtil::IsMatch(std::string(500'000, 'a'), "(a*)*b"));  // takes no longer than any other
  // Placeholders are numbered as they come, in either case, and the S right after %d is swallowed.
  // A percent sign before a space stays.
  EXPECT_EQ(BaseUtil::AnalysisConfig("%s has %dS, 100% of %D"), "{0} has {1}, 100% of {2}");
}

TEST(BaseUtil, Geometry) {
  const Vec2 x{2, 1}, y{-1, 3};
  // This is the point (1, 11). Signs don't follow the sum: three steps along y come back as -3,
  // and minus two along x, below, as 2.
  const Vec2 found = BaseUtil::ToCoordinate(x * 2 + y * 3, x, y);
  EXPECT_FLOAT_EQ(found.x, 2);
  EXPECT_FLOAT_EQ(found.y, -3);
  EXPECT_EQ(BaseUtil::ToCoordinate(x * -2, x, y), (Vec2{2, 0}));
  // The axes are parallel, so there is no one answer, and the result is zero.
  EXPECT_EQ(BaseUtil::ToCoordinate(Vec2{1, 5}, x, x * 2), Vec2());
  EXPECT_EQ(BaseUtil::ToCoordinate(Vec3(0, 9, 3), Vec3(1, 0, 0), Vec3(0, 0, 1)), Vec3(0, 0, -3));
  // At x = 1 the line from (0, 0) to (2, 4) is at height 2; CrossY asks the other way round. An
  // upright line at x = 3 never meets x = 1, which gives -1.
  EXPECT_EQ(BaseUtil::CrossX(1, {0, 0}, {2, 4}), 2);
  EXPECT_EQ(BaseUtil::CrossY(2, {0, 0}, {2, 4}), 1);
  EXPECT_EQ(BaseUtil::CrossX(1, {3, 0}, {3, 4}), -1);
  EXPECT_EQ(BaseUtil::ComparsionMonotone({1, 2, 3}, {1, 2, 3}), -1);
  EXPECT_EQ(BaseUtil::SyncHeight({1, 200, 9}, -1), Vec3(1, 200, 1));
  EXPECT_EQ(BaseUtil::ToTextAnchor({}, 10), 4);
  EXPECT_EQ(BaseUtil::ToTextAnchor({-10, 10}, 10), 0);
}
