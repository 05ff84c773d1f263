#pragma once
// All time comes from here. Tests and the headless driver switch it to manual and move it themselves.

#include <cstdint>

namespace KorvGame::Engine::Clock {

double RealTime();  // seconds since start, also while the application is in the background
float FrameTime();  // length of the current frame; time in the background is left out, and no frame exceeds 1/3 s
double GameTime();  // the sum of all frame times
// The game may run slower or faster than life; both above follow, these two don't.
float TrueFrameTime();
double TrueGameTime();
void SetTimeScale(float scale);  // 1 at start
int64_t FrameCount();

int64_t UtcTicks();     // 100 ns since 1970-01-01 UTC
int64_t SteadyTicks();  // 100 ns, never set back, counts device sleep
inline int64_t UtcSeconds() {
  return UtcTicks() / 10'000'000;
}
int LocalOffset(int64_t utcSeconds);  // seconds to add for the local time in force at that moment

bool IsManual();
void SetManual(bool on, int64_t utcSeconds = 1'700'000'000);
void Advance(double seconds);        // manual only: moves every clock, as between two frames
void SetTimeZone(const char* name);  // "" for the device's own; for tests

// By the frame loop: begins the next frame.
void BeginFrame(bool afterBackground = false);

}  // namespace KorvGame::Engine::Clock
