/*
 * Converts between ticks, Unix seconds, calendar parts and text. Ticks count from year 1 and the
 * standard library's clock from 1970, so kTicks1970 is added on the way in and taken off on the
 * way out. A value doesn't know whether it is UTC or local, so callers must not mix the two.
 */
#include "util/DateTime.h"

#include <chrono>

#include "engine/Clock.h"
#include "util/Format.h"

namespace KorvGame {
namespace {

using namespace std::chrono;
using Tick = duration<int64_t, std::ratio<1, DateTime::kTicksPerSecond>>;
using Moment = time_point<system_clock, Tick>;

// The calendar ends there; a stamp beyond it is nonsense from outside.
constexpr int64_t kEarliest = -DateTime::kTicks1970 / DateTime::kTicksPerSecond, kLatest = 253'402'300'799;

}  // namespace

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second, int millisecond) {
  // Times of day simply add up, so an hour of 25 runs into the next day.
  const Moment m = sys_days(std::chrono::year(year) / month / day) + hours(hour) + minutes(minute) + seconds(second) +
                   milliseconds(millisecond);
  return {m.time_since_epoch().count() + kTicks1970};
}

DateTime DateTime::UtcNow() {
  return {Engine::Clock::UtcTicks() + kTicks1970};
}

DateTime DateTime::Now() {
  return {UtcNow().Ticks + Engine::Clock::LocalOffset(Engine::Clock::UtcSeconds()) * kTicksPerSecond};
}

DateTime DateTime::FromUnix(int64_t utcSeconds) {
  // Clamped before multiplying, so a wild stamp can't overflow the ticks.
  return {std::clamp(utcSeconds, kEarliest, kLatest) * kTicksPerSecond + kTicks1970};
}

DateTime DateTime::FromUnixLocal(int64_t utcSeconds) {
  utcSeconds = std::clamp(utcSeconds, kEarliest, kLatest);
  // The offset may push a stamp past either end again; FromUnix clamps once more.
  return FromUnix(utcSeconds + Engine::Clock::LocalOffset(utcSeconds));
}

int64_t DateTime::LocalToUnix() const {
  const int64_t local = (Ticks - kTicks1970) / kTicksPerSecond;
  // The offset depends on the moment being sought, so a first guess finds the offset for the
  // second step. Say the offset grows from 3600 to 7200 at second 10000: local 12000 gives the
  // guess 4800, there the offset is 3600, and the result is 8400.
  const int64_t near = local - Engine::Clock::LocalOffset(local);
  return local - Engine::Clock::LocalOffset(near);
}

DateTime::Parts DateTime::Split() const {
  const Moment m{Tick(Ticks - kTicks1970)};
  // Rounding down, not towards zero, keeps moments before 1970 on their own day.
  const auto midnight = floor<days>(m);
  const year_month_day date(midnight);
  const hh_mm_ss time(floor<milliseconds>(m - midnight));
  return {int(date.year()),
          int(unsigned(date.month())),
          int(unsigned(date.day())),
          int(time.hours().count()),
          int(time.minutes().count()),
          int(time.seconds().count()),
          int(time.subseconds().count())};
}

std::string DateTime::Text(bool withMilliseconds) const {
  const Parts p = Split();
  std::string text =
      Format("{0:D4}/{1:D2}/{2:D2} {3:D2}:{4:D2}:{5:D2}", p.Year, p.Month, p.Day, p.Hour, p.Minute, p.Second);
  return withMilliseconds ? text + Format(".{0:D3}", p.Millisecond) : text;
}

}  // namespace KorvGame
