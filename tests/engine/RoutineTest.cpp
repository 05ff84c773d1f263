/*
 * Steps the app by hand through routines, the calls of one frame and preferences on disk. In the
 * first tests routines and hooks add words to one list, which Heard() hands over and empties, so a
 * check sees only what is new. A word from a destructor shows when a routine's locals are gone.
 * The preferences tests open the app again on the same folder to see what was kept, and close it
 * before they damage the files.
 */
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "../HeadlessApp.h"
#include "engine/File.h"
#include "engine/Routine.h"

using namespace KorvGame;
using testing::ElementsAre;

namespace {

struct Owner : Component {};

struct Routines : HeadlessApp {
  std::vector<std::string> heard;
  std::vector<std::string> Heard() { return std::exchange(heard, {}); }
  void Say(std::string what) { heard.push_back(std::move(what)); }
};

// Says when its routine has let go of it.
struct Token {
  Routines* test;
  explicit Token(Routines* t) : test(t) {}
  ~Token() { test->Say("freed"); }
};

Routine Waits(Routines* t) {
  t->Say("begun");
  co_await NextFrame();
  t->Say("next frame");
  co_await EndOfFrame();
  t->Say("end of frame");
  co_await Seconds{0.1f};
  t->Say("0.1 s");
  bool open = false;
  t->Say("asks");
  // exchange returns the old value: the first question gets false and sets the flag, the second, a
  // frame later, gets true.
  co_await Until([&open, t] { return t->Say("?"), std::exchange(open, true); });
  t->Say("done");
}

Routine Nested(Routines* t, std::string name, int depth) {
  Token token(t);
  // The inner routine begins within this co_await. When it ends, the outer one goes on in the same
  // turn and then waits a frame of its own.
  if (depth > 0) co_await Nested(t, name, depth - 1);
  co_await NextFrame();
  t->Say(name + std::to_string(depth));
}

}  // namespace

TEST_F(Routines, TheFirstStepRunsInsideTheCallAndEachWaitTakesItsTime) {
  RoutineHandle h = StartRoutine(Waits(this));
  EXPECT_THAT(Heard(), ElementsAre("begun"));
  Frames();
  EXPECT_THAT(Heard(), ElementsAre("next frame", "end of frame"));
  Frames(5);
  EXPECT_THAT(Heard(), ElementsAre());
  // Five frames are too short for 0.1 s, and the sixth completes it. Until asks at once in that
  // turn, then again in the next frame.
  Frames();
  EXPECT_THAT(Heard(), ElementsAre("0.1 s", "asks", "?"));
  EXPECT_TRUE(h.Running());
  Frames();
  EXPECT_THAT(Heard(), ElementsAre("?", "done"));
  EXPECT_FALSE(h.Running());
}

TEST_F(Routines, ARoutineMayStopItselfAndEndsAtItsNextWait) {
  RoutineHandle handle;
  auto run = [](Routines* t, RoutineHandle& handle) -> Routine {
    Token token(t);
    // The first step runs inside StartRoutine, before its result is stored, so Stop has to wait a
    // frame for a filled handle.
    co_await NextFrame();
    handle.Stop();
    t->Say("stopped");
    // The condition holds already, yet a stopped routine doesn't come back from the wait.
    co_await Until([] { return true; });
    t->Say("never");
  };
  handle = StartRoutine(run(this, handle));
  Frames();
  EXPECT_THAT(Heard(), ElementsAre("stopped", "freed"));
  EXPECT_FALSE(handle.Running());
}

TEST_F(Routines, AnOuterRoutineGoesOnInTheTurnInWhichTheInnerOneEndsAndStopsItToo) {
  StartRoutine(Nested(this, "a", 1));
  Frames(2);
  EXPECT_THAT(Heard(), ElementsAre("a0", "freed", "a1", "freed"));
  RoutineHandle h = StartRoutine(Nested(this, "b", 1));
  // Stopping the outer one frees both tokens, and neither b0 nor b1 is said in the frames after.
  h.Stop();
  Frames(3);
  EXPECT_THAT(Heard(), ElementsAre("freed", "freed"));
}

TEST_F(Routines, ARoutineEndsWithItsOwnerAndGoesOnWhileThatIsHidden) {
  Owner* owner = SceneObject::New("o")->Add<Owner>();
  RoutineHandle h = owner->StartRoutine(Nested(this, "a", 0));
  owner->Object()->SetActive(false);
  Frames();
  EXPECT_THAT(Heard(), ElementsAre("a0", "freed"));
  h = owner->StartRoutine(Nested(this, "b", 1));
  owner->Object()->Destroy();
  // Destroy takes effect in the next frame, so the routine still runs here. Whether b0 is said in
  // that frame is left open; what counts is that both tokens go.
  EXPECT_TRUE(h.Running());
  App::Get().Frame();
  EXPECT_THAT(Heard(), testing::Contains("freed").Times(2));
  EXPECT_FALSE(h.Running());
}

TEST_F(Routines, AnExceptionEndsTheRoutineAlone) {
  auto fails = []() -> Routine {
    co_await NextFrame();
    throw std::runtime_error("lost");
  };
  StartRoutine(fails());
  StartRoutine(Nested(this, "a", 0));
  Frames();
  EXPECT_THAT(Heard(), ElementsAre("a0", "freed"));
  EXPECT_THAT(errors, ElementsAre("A routine threw: lost"));
}

TEST_F(Routines, TheOrderOfAFrame) {
  struct Hooks : Component {
    Routines* test = nullptr;
    void Started() override { test->Say("started"); }
    void Stepped() override { test->Say("step"); }
    void Updated() override { test->Say("update"); }
    void Animated() override { test->Say("animated"); }
    void LateUpdated() override { test->Say("late"); }
    void Focused(bool on) override { test->Say(on ? "focus" : "blur"); }
    void Paused(bool on) override { test->Say(on ? "pause" : "resume"); }
    void Quitting() override { test->Say("quit"); }
    void Destroyed() override { test->Say("destroyed"); }
  };
  App& app = App::Get();
  auto say = [this](const char* what) { return [this, what] { Say(what); }; };
  auto* hooks = SceneObject::New("o")->Add<Hooks>();
  hooks->test = this;
  // Kept in variables because Remove at the end needs the same actions. They hold this test, so
  // the app must not keep them.
  const Action input = say("input"), layout = say("layout"), draw = say("draw");
  app.onInput.Add(input), app.onLayout.Add(layout), app.onDraw.Add(draw);
  auto waits = [](Routines* t) -> Routine {
    co_await NextFrame();
    t->Say("routine");
    co_await EndOfFrame();
    t->Say("frame's end");
  };
  // From here things are set up in another order than the one expected below, so that order has to
  // come from the frame.
  StartRoutine(waits(this));
  app.CallNextFrame(say("next-frame call"));
  app.CallOnMain(say("from a thread"));
  app.ReportBack();
  app.onBack.Add(say("back"));
  // Destroyed before its first frame, the object still goes through the whole of it and leaves
  // last.
  hooks->Object()->Destroy();
  Engine::Clock::Advance(0.02);
  app.Frame();
  EXPECT_THAT(Heard(),
              ElementsAre("input", "back", "started", "focus", "from a thread", "step", "update", "routine", "animated",
                          "late", "layout", "draw", "next-frame call", "frame's end", "destroyed"));

  SceneObject::New("o")->Add<Hooks>()->test = this;
  app.Frame();
  Heard();
  app.ReportPause(true);
  app.Frame();
  Heard();
  const double game = Engine::Clock::GameTime();
  app.Advance(30);
  app.ReportPause(false);
  app.Frame();
  EXPECT_THAT(Heard(), testing::Contains("resume"));
  EXPECT_EQ(Engine::Clock::GameTime(), game);  // time in the background is no frame time
  EXPECT_GE(Engine::Clock::RealTime(), 30);
  app.Quit();
  app.Frame();
  EXPECT_EQ(heard.back(), "quit");
  app.onInput.Remove(input), app.onLayout.Remove(layout), app.onDraw.Remove(draw);
}

namespace {

class PreferencesTest : public HeadlessApp {
 protected:
  PreferencesTest() { Open(); }
  ~PreferencesTest() override {
    for (const char* client : {"", "-2"}) std::filesystem::remove_all(folder + client);
  }
  void Open() { App::Get().Open({.headless = true, .manualClock = true, .writableFolder = folder}); }

  const std::string folder = testing::TempDir() + "korv-preferences" + std::to_string(getpid());
  const std::string file = folder + "/preferences.json";
};

}  // namespace

TEST_F(PreferencesTest, OutliveTheProcess) {
  // The quote and the line break must come back unchanged, and 0.1f exactly.
  Preferences::SetText("server", "s\"1\n");
  Preferences::SetFloat("volume", 0.1f);
  Preferences::SetInt("count", -7);
  Open();
  EXPECT_EQ(Preferences::GetText("server"), "s\"1\n");
  EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
  EXPECT_EQ(Preferences::GetInt("count"), -7);
  EXPECT_EQ(Preferences::GetInt("volume", 3), 3);  // kept as another kind
  Preferences::Remove("count");
  EXPECT_FALSE(Preferences::Has("count"));
}

TEST_F(PreferencesTest, AreSavedAsSoonAsTheDiskHasRoomAgain) {
  std::filesystem::create_directory(file + ".new");  // nobody can write there
  Preferences::SetText("DeviceID", "me");
  App::Get().Advance(3);
  EXPECT_EQ(errors.size(), 1u);
  std::filesystem::remove(file + ".new");
  // Nothing is set again in between: the failed save is tried anew by itself.
  App::Get().Advance(3);
  EXPECT_THAT(Engine::ReadFile(file).value_or(""), testing::HasSubstr("me"));
}

TEST_F(PreferencesTest, WhatMovesIsWrittenOnceItRests) {
  // The value changes in 180 frames over 3 s and never rests, so no file appears. Then 1.1 s
  // without a change is enough, and the file holds the last value, 179.
  for (int frame = 0; frame < 180; ++frame) Preferences::SetFloat("volume", float(frame)), App::Get().Advance(1 / 60.);
  EXPECT_FALSE(Engine::ReadFile(file));
  App::Get().Advance(1.1);
  EXPECT_THAT(Engine::ReadFile(file).value_or(""), testing::HasSubstr("179"));
}

TEST_F(PreferencesTest, DamageCostsNoMoreThanWhatItHits) {
  Preferences::SetText("DeviceID", "me");
  Preferences::SetInt("volume", 3);
  Open();
  const std::string whole = *Engine::ReadFile(file);
  // DeviceID is written before volume, so a cut here leaves the first readable and loses the
  // second.
  const size_t last = whole.find("volume");
  const std::string kDamaged[] = {"", std::string(whole.size(), 0), whole.substr(0, last), "{}}"};
  // The same file is hit in each round, so an opening that meets damage must leave a good copy for
  // the round after. Each opening reports one error.
  for (const std::string& damaged : kDamaged) {
    App::Get().Close();
    std::ofstream(file) << damaged;
    errors.clear();
    Open();
    EXPECT_EQ(Preferences::GetText("DeviceID") + std::to_string(Preferences::GetInt("volume")), "me3") << damaged;
    EXPECT_EQ(errors.size(), 1u) << damaged;
  }
  // Where every copy is hit, what can still be read is kept.
  App::Get().Close();
  for (auto& copy : std::filesystem::directory_iterator(folder)) std::ofstream(copy.path()) << whole.substr(0, last);
  Open();
  EXPECT_EQ(Preferences::GetText("DeviceID"), "me");
}

TEST_F(PreferencesTest, TwoClientsAtOnceAreTwoDevices) {
  Preferences::SetText("DeviceID", "first");
  const pid_t other = fork();
  if (!other) {
    // The child asks for the folder that its parent still has open, and is given the one ending in
    // -2.
    Open();
    // Falls back to "second" only if nothing of the parent's "first" came along.
    Preferences::SetText("DeviceID", Preferences::GetText("DeviceID", "second"));
    App::Get().Close();
    // _exit skips destructors, so the child doesn't delete the folders that the parent is about to
    // read.
    _exit(0);
  }
  waitpid(other, nullptr, 0);
  App::Get().Close();
  EXPECT_THAT(Engine::ReadFile(file).value_or(""), testing::HasSubstr("first"));
  EXPECT_THAT(Engine::ReadFile(folder + "-2/preferences.json").value_or(""), testing::HasSubstr("second"));
}
