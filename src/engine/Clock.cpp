/*
 * Answers questions about time from one shared State, out of the system's clocks or, in manual
 * mode, out of a counter that Advance moves. Frame and game times are not measured when asked for:
 * BeginFrame sets them once, and they hold until it is called again.
 */
#include "engine/Clock.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <ctime>
#include <optional>
#include <string>

namespace KorvGame::Engine::Clock {
namespace {

constexpr double kLongestFrame = 1 / 3.;

struct State {
  bool manual = false;
  double moved = 0;      // manual: seconds moved since start
  int64_t utcStart = 0;  // manual: 100 ns
  double lastFrame = 0;  // real time at the last frame's beginning
  float scale = 1, trueFrame = 0;
  double game = 0, trueGame = 0;
  int64_t frames = 0;
  std::optional<std::string> deviceZone;
};
State now;

int64_t Read(clockid_t id) {
  timespec t{};
  clock_gettime(id, &t);
  return int64_t(t.tv_sec) * 10'000'000 + t.tv_nsec / 100;
}

int64_t Since() {  // 100 ns since the process began to ask
  // Set by the first call, which therefore gets 0 or close to it.
  static const int64_t start = Read(CLOCK_BOOTTIME);
  return Read(CLOCK_BOOTTIME) - start;
}

int64_t Moved() {
  // Half a tick is added because the cast cuts off: a sum just below a whole tick would lose one.
  return int64_t(now.moved * 1e7 + 0.5);
}

}  // namespace

double RealTime() {
  return now.manual ? now.moved : double(Since()) / 1e7;
}
float FrameTime() {
  return now.trueFrame * now.scale;
}
double GameTime() {
  return now.game;
}
float TrueFrameTime() {
  return now.trueFrame;
}
double TrueGameTime() {
  return now.trueGame;
}
void SetTimeScale(float scale) {
  now.scale = std::max(scale, 0.f);
}
int64_t FrameCount() {
  return now.frames;
}

int64_t UtcTicks() {
  return now.manual ? now.utcStart + Moved() : Read(CLOCK_REALTIME);
}
int64_t SteadyTicks() {
  return now.manual ? Moved() : Since();
}

int LocalOffset(int64_t utcSeconds) {
  const time_t t = utcSeconds;
  tm local{};
  localtime_r(&t, &local);
  return int(local.tm_gmtoff);
}

bool IsManual() {
  return now.manual;
}

void SetManual(bool on, int64_t utcSeconds) {
  // Game times go back to 0 and the scale to 1; the frame count and the remembered zone are
  // carried over.
  now = {.manual = on, .utcStart = utcSeconds * 10'000'000, .frames = now.frames, .deviceZone = now.deviceZone};
  now.lastFrame = RealTime();
}

void Advance(double seconds) {
  if (now.manual) now.moved += std::max(seconds, 0.);
}

void SetTimeZone(const char* name) {
  // Must come before TZ is overwritten below, and happens once, so a second call can't take a
  // test's zone for the device's.
  if (!now.deviceZone) now.deviceZone = std::getenv("TZ") ? std::getenv("TZ") : "";
  const std::string zone = *name ? name : *now.deviceZone;
  zone.empty() ? unsetenv("TZ") : setenv("TZ", zone.c_str(), 1);
  tzset();
}

void BeginFrame(bool afterBackground) {
  const double real = RealTime();
  // With a scale of 0.5, a gap of 2 s gives a true frame of 1/3 s and moves the game by 1/6 s.
  now.trueFrame = afterBackground ? 0 : float(std::clamp(real - now.lastFrame, 0., kLongestFrame));
  now.lastFrame = real;
  now.trueGame += now.trueFrame;
  now.game += FrameTime();
  ++now.frames;
}

}  // namespace KorvGame::Engine::Clock
