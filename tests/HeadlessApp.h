#pragma once
// A test with an application of its own: no window, a clock that only the test moves, an empty device folder.

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/World.h"

namespace KorvGame {

class HeadlessApp : public testing::Test {
 protected:
  HeadlessApp() {
    listener_ = Engine::Log::Listen([this](Engine::Log::Level level, const std::string& line) {
      if (level == Engine::Log::Level::Error) errors.push_back(line);
    });
    App::Get().Open({.headless = true, .manualClock = true});
  }
  ~HeadlessApp() override { Engine::Log::Unlisten(listener_); }
  void TearDown() override { App::Get().Close(); }  // while the test's own members still stand
  void Frames(int count = 1) {
    for (; count > 0; --count) App::Get().Advance(1 / 60.);
  }

  std::vector<std::string> errors;

 private:
  int listener_;
};

}  // namespace KorvGame
