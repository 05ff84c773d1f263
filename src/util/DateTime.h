#pragma once
// A calendar date and time of day, as a clock on some wall shows it. Which wall is the caller's business.

#include <cstdint>
#include <string>

namespace KorvGame {

struct DateTime {
  static constexpr int64_t kTicksPerSecond = 10'000'000;          // a tick is 100 ns
  static constexpr int64_t kTicks1970 = 621'355'968'000'000'000;  // since 0001-01-01

  int64_t Ticks = 0;  // since 0001-01-01 00:00:00

  static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0);
  static DateTime UtcNow();
  static DateTime Now();                         // the device's local time
  static DateTime FromUnix(int64_t utcSeconds);  // the UTC reading of a moment
  // The local reading of a moment, by the zone's offset in force then.
  static DateTime FromUnixLocal(int64_t utcSeconds);
  // The moment at which local clocks read this.
  int64_t LocalToUnix() const;

  struct Parts {
    int Year, Month, Day, Hour, Minute, Second, Millisecond;
  };
  Parts Split() const;
  std::string Text(bool withMilliseconds = false) const;  // yyyy/MM/dd HH:mm:ss, and .fff

  auto operator<=>(const DateTime&) const = default;
};

}  // namespace KorvGame
