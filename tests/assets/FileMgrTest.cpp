/*
 * Reads files in the background and writes them at once or on quitting, all in the app's writable
 * folder.
 */
#include <filesystem>
#include <thread>

#include "assets/FileMgr.h"
#include "engine/WebRequest.h"
#include "tests/HeadlessApp.h"

using namespace KorvGame;

class FileMgrTest : public HeadlessApp {
 protected:
  // The first call only starts the read. Once no request waits, a frame takes in the result, and
  // the second call returns it.
  Bytes Read(const std::string& path) {
    files->ReadBytesAsyn(path);
    while (WebRequest::Waiting()) std::this_thread::yield();
    Frames();
    return files->ReadBytesAsyn(path);
  }
  FileMgr* files = FileMgr::Instance();
};

TEST_F(FileMgrTest, FilesAreReadWhileFramesGoOn) {
  ASSERT_TRUE(files->WriteBytes("notes", {1, 2, 3}));
  EXPECT_TRUE(files->ReadBytesAsyn("notes").empty());
  EXPECT_EQ(Read("notes"), (Bytes{1, 2, 3}));
  EXPECT_EQ(files->ReadStreamAsyn("notes")->str().size(), 3u);
  EXPECT_TRUE(Read("nothing").empty());
  EXPECT_EQ(errors.size(), 1u);
}

TEST_F(FileMgrTest, SomeDataIsWrittenAtTheEnd) {
  files->PreWriteBytes("late", {1});
  files->PreWriteStream("late", std::make_shared<std::stringstream>("ab"));
  // An empty stream does not replace what was set before, so "ab" is written.
  files->PreWriteStream("late", std::make_shared<std::stringstream>());
  Frames();
  EXPECT_FALSE(std::filesystem::exists(App::Get().WritableFolder() + "late"));
  App::Get().Quit();
  Frames();
  EXPECT_EQ(files->ReadBytes("late"), (Bytes{'a', 'b'}));
}
