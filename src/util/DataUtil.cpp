/*
 * Makes display texts out of numbers, durations and timestamps, and wraps hashing and Base64 for
 * strings. The number and time texts are put together by Format, translated ones with a pattern
 * from XLAT. Calendar work is left to DateTime, and the age of a stamp is measured against the
 * server's time, not the device's.
 */
#include "util/DataUtil.h"

#include <cmath>

#include "engine/Clock.h"
#include "util/BaseUtil.h"
#include "util/Format.h"
#include "util/FromAbove.h"
#include "util/Hotfix.h"
#include "util/TimeDataMgr.h"

namespace KorvGame::DataUtil {
namespace {

// Entry 0 stands for one group of three digits. The largest int64_t has 19 digits and so six
// groups, which is the last entry.
constexpr const char* units[] = {"K", "M", "G", "T", "P", "E"};
constexpr const char* RomeNumbers[] = {"Ⅰ", "Ⅱ", "Ⅲ", "Ⅳ", "Ⅴ", "Ⅵ", "Ⅶ", "Ⅷ", "Ⅸ", "Ⅹ", "Ⅺ", "Ⅻ"};
constexpr int kQualities = 7;
constexpr int kMinute = 60, kHour = 3600, kDay = 86400;

}  // namespace

std::string NumberFormatShort(int64_t num, std::string_view format) {
  HOTFIX(num, format);
  if (num <= 0) return "0";
  const std::string digits = std::to_string(num);
  // Counts the full groups of three behind the leading digits: 1234567 has 7 digits, so (7 - 1) /
  // 3 = 2, the number is divided by 10^6 and "N1" gives 1.2M.
  const size_t thousands = (digits.size() - 1) / 3;
  if (thousands == 0) return digits;
  const float shortened = float(num) / std::pow(10.f, float(3 * thousands));
  return FormatArg(shortened).Text(format).value_or(digits) + units[thousands - 1];
}

std::string NumberFormat(int64_t num) {
  HOTFIX(num);
  return Format("{0:N0}", num);
}

std::string SecondsFormat(int seconds, bool isShowDay) {
  HOTFIX(seconds, isShowDay);
  // Widened before taking the absolute value, since the smallest int has no positive counterpart
  // in an int.
  const int64_t whole = std::abs(int64_t(seconds));
  const int64_t days = whole / kDay;
  const std::string clock =
      Format("{0:D2}:{1:D2}:{2:D2}", whole % kDay / kHour, whole % kHour / kMinute, whole % kMinute);
  // A negative duration shows its days whatever isShowDay says: -93784 gives -1.02:03:04. The
  // positive one without isShowDay gives 02:03:04.
  if (seconds < 0) return days ? Format("-{0}.{1}", days, clock) : "-" + clock;
  return days && isShowDay ? Format(FromAbove::XLAT("{0}d {1}", false, false), days, clock) : clock;
}

int DaysFormat(int seconds) {
  HOTFIX(seconds);
  // Division cuts towards zero, so anything shorter than a day, negative ones too, gives 0.
  return seconds / kDay;
}

std::string GetTimeConvert(int stamp) {
  HOTFIX(stamp);
  const int64_t age = int64_t(TimeDataMgr::Instance()->ServerTime()) - stamp;
  // A stamp ahead of the server's time has no age to show and gives an empty text.
  if (age < 0) return "";
  if (age < kMinute) return FromAbove::XLAT("InAMin", false, false);
  // The division rounds down: an age of 119 seconds still counts as 1 minute.
  if (age < kHour) return Format(FromAbove::XLAT("minsAgo", false, false), age / kMinute);
  if (age < kDay) return Format(FromAbove::XLAT("hoursAgo", false, false), age / kHour);
  const auto date = DateTime::FromUnixLocal(stamp).Split();
  return Format("{0}-{1}-{2}", date.Year, date.Month, date.Day);
}

std::string GetTimeConvert1(int stamp) {
  HOTFIX(stamp);
  const auto t = DateTime::FromUnixLocal(stamp).Split();
  return Format("{0}-{1:D2}-{2:D2} {3:D2}:{4:D2}:{5:D2}", t.Year, t.Month, t.Day, t.Hour, t.Minute, t.Second);
}

std::string GetRomeNumberString(int n) {
  HOTFIX(n);
  return n >= 1 && n <= int(std::size(RomeNumbers)) ? RomeNumbers[n - 1] : "";
}

std::string GetPropQualityName(int n, bool isCircle) {
  HOTFIX(n, isCircle);
  // Quality 3 gives PZ_Rect03, or PZ_Circle03 with isCircle.
  return n >= 1 && n <= kQualities ? Format("{0}{1:D2}", isCircle ? "PZ_Circle" : "PZ_Rect", n) : "";
}

int64_t ConvertDateTime(DateTime time) {
  HOTFIX(time);
  return time.LocalToUnix();
}

std::string ConvertUnixTime(int64_t timeStamp) {
  HOTFIX(timeStamp);
  return DateTime::FromUnixLocal(timeStamp).Text();
}

std::string LondonConvertUnixTime(int64_t timeStamp) {
  HOTFIX(timeStamp);
  return DateTime::FromUnix(timeStamp).Text();
}

std::string ConverNetTime(DateTime time) {
  HOTFIX(time);
  return time.Text(true);
}

int GetTime() {
  HOTFIX();
  const int64_t now = Engine::Clock::UtcSeconds();
  // Takes off what has passed since the last full hour: 7500 - 300 = 7200.
  return int(now - now % kHour);
}

std::string GetCurrTime() {
  HOTFIX();
  return DateTime::UtcNow().Text(true);
}

std::string GetMD5(std::string_view text) {
  HOTFIX(text);
  std::string digits;
  // "x2" pads to two digits, so that 10 becomes 0a and the length stays fixed.
  for (uint8_t byte : BaseUtil::ToMD5(Bytes(text.begin(), text.end()))) digits += *FormatArg(byte).Text("x2");
  return digits;
}

std::string GetHash(std::string_view text, int time) {
  HOTFIX(text, time);
  // Whoever compares this hash has to join the same three parts in the same order with the same
  // separator.
  return GetMD5(Format("{0}@{1}@{2}", text, time, FromAbove::LoginPublicKey));
}

std::string Base64Encode(std::string_view message) {
  HOTFIX(message);
  return BaseUtil::ToBase64(Bytes(message.begin(), message.end()));
}

std::string Base64Decode(std::string_view message) {
  HOTFIX(message);
  const Bytes bytes = BaseUtil::FromBase64(message);
  return std::string(bytes.begin(), bytes.end());
}

}  // namespace KorvGame::DataUtil
