#pragma once
// Numbers, durations and moments as windows show them, and a few hashes.

#include <cstdint>
#include <string>
#include <string_view>

#include "util/DateTime.h"

namespace KorvGame::DataUtil {

std::string NumberFormatShort(int64_t num, std::string_view format = "N1");  // 1234 -> 1.2K
std::string NumberFormat(int64_t num);                                       // 1234567 -> 1,234,567

std::string SecondsFormat(int seconds, bool isShowDay = false);  // 1d 02:03:04, or 02:03:04 without the days
int DaysFormat(int seconds);

std::string GetTimeConvert(int stamp);   // "5 minutes ago", or the date when it is a day or older
std::string GetTimeConvert1(int stamp);  // 2024-03-05 07:08:09, local

std::string GetRomeNumberString(int n);  // 1 to 12, else empty
// The item frame's sprite for qualities 1 to 7, else empty.
std::string GetPropQualityName(int n, bool isCircle = false);

int64_t ConvertDateTime(DateTime time);                // a local reading to Unix seconds
std::string ConvertUnixTime(int64_t timeStamp);        // local yyyy/MM/dd HH:mm:ss
std::string LondonConvertUnixTime(int64_t timeStamp);  // the same in UTC
std::string ConverNetTime(DateTime time);              // yyyy/MM/dd HH:mm:ss.fff
int GetTime();                                         // the start of the current hour, Unix seconds
std::string GetCurrTime();                             // UTC with milliseconds; the network's log lines begin with it

std::string GetMD5(std::string_view text);  // 32 lower-case digits
std::string GetHash(std::string_view text, int time);
std::string Base64Encode(std::string_view message);
std::string Base64Decode(std::string_view message);  // empty for what is no Base64

}  // namespace KorvGame::DataUtil
