/*
 * Checks the helpers for text, numbers, colours and measures with fixed inputs and exact results.
 * The helpers are called directly; where one also reports bad input, LogLines opens the log for
 * the length of the test and collects what was written. Bad input is mostly answered with a
 * fallback instead of an exception, such as empty or unchanged text, a pair of zeros or a colour
 * of zeros, and the tests pin down which.
 */
#include <gtest/gtest.h>

#include "util/ColorUtil.h"
#include "util/ComUtil.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"
#include "util/FromAbove.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "util/Utf16.h"

using namespace KorvGame;

namespace {

// What the log gate lets through while this lives.
struct LogLines {
  std::vector<std::string> lines;
  int id;
  LogLines() : id(Engine::Log::Listen([this](auto, auto& text) { lines.push_back(text); })) {
    Debuger::EnableLog = true;
  }
  ~LogLines() {
    Debuger::EnableLog = false;
    Engine::Log::Unlisten(id);
  }
};

}  // namespace

TEST(DataUtil, ShortNumbersKeepOneDecimalAndTheUnitOfTheirDigits) {
  struct Case {
    int64_t num;
    const char* text;
  };
  // Halves go up in decimal: 1150 gives 1.2K, though 1.15 as a double lies just below the half and
  // printf would make it 1.1. The unit is chosen before rounding, so 999,999 stays in K and shows
  // 1,000.0K, not 1.0M.
  for (auto [num, text] :
       {Case{-5, "0"}, Case{0, "0"}, Case{999, "999"}, Case{1000, "1.0K"}, Case{1150, "1.2K"}, Case{1234, "1.2K"},
        Case{1250, "1.3K"}, Case{999'999, "1,000.0K"}, Case{1'500'000, "1.5M"}, Case{INT64_MAX, "9.2E"}})
    EXPECT_EQ(DataUtil::NumberFormatShort(num, "N1"), text);
  EXPECT_EQ(DataUtil::NumberFormatShort(1234, "N2"), "1.23K");
}

TEST(DataUtil, DurationsShowTheirDaysOnlyWhenAsked) {
  struct Case {
    int seconds;
    const char *with, *without;
  };
  // 93784 is one day and 7384 seconds, or 02:03:04. Negative durations ignore the flag and put
  // their days before a dot. INT32_MIN has no positive counterpart in 32 bits, so its sign can't
  // be dropped in an int.
  for (auto [seconds, with, without] :
       {Case{0, "00:00:00", "00:00:00"}, Case{3723, "01:02:03", "01:02:03"}, Case{86399, "23:59:59", "23:59:59"},
        Case{86400, "1d 00:00:00", "00:00:00"}, Case{93784, "1d 02:03:04", "02:03:04"},
        Case{-5, "-00:00:05", "-00:00:05"}, Case{-90000, "-1.01:00:00", "-1.01:00:00"},
        Case{INT32_MIN, "-24855.03:14:08", "-24855.03:14:08"}}) {
    EXPECT_EQ(DataUtil::SecondsFormat(seconds, true), with);
    EXPECT_EQ(DataUtil::SecondsFormat(seconds, false), without);
  }
}

TEST(DataUtil, Digests) {
  EXPECT_EQ(DataUtil::GetMD5(""), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(DataUtil::GetMD5("abc"), "900150983cd24fb0d6963f7d28e17f72");
  FromAbove::LoginPublicKey = "key";
  EXPECT_EQ(DataUtil::GetHash("name", 7), DataUtil::GetMD5("name@7@key"));
  // Lengths of zero to three bytes cover each kind of padding; the last text is one character of
  // three bytes.
  for (const char* text : {"", "a", "ab", "abc", "城"}) {
    const std::string code = DataUtil::Base64Encode(text);
    EXPECT_EQ(code.size() % 4, 0u);
    EXPECT_EQ(DataUtil::Base64Decode(code), text);
  }
  EXPECT_EQ(DataUtil::Base64Encode("ab"), "YWI=");
  // Invalid code gives the same empty text as empty code does, so a caller can't tell them apart.
  EXPECT_EQ(DataUtil::Base64Decode("no base64!"), "");
}

TEST(StrUtil, FormatSafeFillsWhatIsMissingWithNothing) {
  LogLines log;
  EXPECT_EQ(StrUtil::FormatSafe("{0} of {1:D2}", 3, 5), "3 of 05");
  EXPECT_TRUE(log.lines.empty());
  EXPECT_EQ(StrUtil::FormatSafe("{0}-{2:D2}|", "a"), "a-|");
  EXPECT_EQ(StrUtil::FormatSafe("plain", FormatArgs{}), "plain");
  // Having no arguments at all is logged too, even though "plain" has no place to fill.
  EXPECT_EQ(log.lines, (std::vector<std::string>{"format set error!!!{0}-{2:D2}|", "format set error!!!plain"}));
  // A huge index must not make the formatter reserve that many places; this text comes back as it
  // was.
  EXPECT_EQ(StrUtil::FormatSafe("{2000000000} {", "a"), "{2000000000} {");
}

TEST(StrUtil, WidthsCountUtf16Bytes) {
  // Only bytes that aren't zero count: "a" is 0x0061 and gives 1, "城" is 0x57CE and gives 2.
  EXPECT_EQ(StrUtil::GetRealLength("a城"), 3);
  EXPECT_EQ(StrUtil::GetRealLength("一"), 1);  // U+4E00: its low byte is zero
  EXPECT_EQ(StrUtil::SubByBytesLength("abc", 3, true), "abc");
  EXPECT_EQ(StrUtil::SubByBytesLength("abcd", 3, true), "abc...");
  // The cut comes after the character that reaches the limit, so the result may exceed it: two
  // characters make 4, not 3.
  EXPECT_EQ(StrUtil::SubByBytesLength("城城城", 3), "城城");
  EXPECT_EQ(StrUtil::SubByBytesLength("a😀bc", 3), "a😀");  // never half a character
}

TEST(StrUtil, TypedAndListedTexts) {
  LogLines log;
  const auto pair = [](const char* text) {
    const TwoField f = StrUtil::ParseTwoFieldArg(text);
    return std::pair(f.f1, f.f2);
  };
  EXPECT_EQ(pair("3,7,9"), std::pair(3, 7));
  EXPECT_EQ(pair("-3, 7"), std::pair(-3, 7));
  EXPECT_TRUE(log.lines.empty());
  // One bad field voids both, so the 5 that could be read is dropped as well. Each bad text writes
  // one line.
  for (const char* bad : {"5", "5,x", "", "5,99999999999"}) EXPECT_EQ(pair(bad), std::pair(0, 0));
  EXPECT_EQ(log.lines.size(), 4u);
  // Full-width brackets keep typed text from acting as markup such as [b].
  EXPECT_EQ(StrUtil::FilterSpecialSymbols("[b]hi\n[/b]"), "【b】hi【/b】");
  EXPECT_EQ(StrUtil::NumToCommaSplitString(-5000), "-5000");
  EXPECT_EQ(StrUtil::NumToCommaSplitString(999), "999");
  EXPECT_EQ(StrUtil::NumToCommaSplitString(1234567), "1,234,567");
}

TEST(Utf16, BrokenTextsBecomeReplacementCharacters) {
  EXPECT_EQ(ToUtf16("aé城😀"), u"aé城😀");
  EXPECT_EQ(ToUtf8(u"aé城😀"), "aé城😀");
  const std::u16string half{u'a', 0xD83D};
  EXPECT_EQ(ToUtf8(half), "a\uFFFD");
  // In turn: a byte that UTF-8 never uses, an overlong form, an encoded surrogate, a sequence cut
  // short, and a value above U+10FFFF. The "b" is appended separately because it would be read as
  // a hex digit of the escape before it.
  for (const char* broken : {"\xFF", "\xC0\xAF", "\xED\xA0\x80", "\xE5\x9F", "\xF5\x80\x80\x80"}) {
    const std::string clean = StrUtil::ForceUTF8Encode(std::string("a") + broken + "b");
    EXPECT_TRUE(clean.starts_with("a\uFFFD") && clean.ends_with("b")) << clean;
    EXPECT_EQ(StrUtil::ForceUTF8Encode(clean), clean);
  }
  EXPECT_EQ(Utf16Length("a😀"), 3);
  // Position 2 falls inside the surrogate pair, so the whole character is dropped, whereas
  // SubByBytesLength keeps it.
  EXPECT_EQ(Utf16Left("a😀b", 2), "a");
  EXPECT_EQ(Utf16Left("a😀b", 3), "a😀");
}

TEST(ColorUtil, CodesWithAndWithoutPrefix) {
  const Color red{1, 0, 0, 1};
  // Six digits give full alpha, and so do seven, where the odd digit is ignored.
  for (const char* code : {"FF0000", "ff0000", "#FF0000", "0xFF0000", "FF00007", "FF0000FF"})
    EXPECT_EQ(ColorUtil::HexToColor(code), red) << code;
  EXPECT_EQ(ColorUtil::HexToColor("FF000080").a, 128 / 255.f);
  // 50 percent of 255 is 127.5, and the fraction is cut off.
  EXPECT_EQ(ColorUtil::HexToColor3WithAlphaPercent("FF0000", 50).a, 127 / 255.f);
  EXPECT_EQ(ColorUtil::HexToColor3WithAlphaPercent("FF0000", 0), red.WithAlpha(0));
  // The top byte, 7F, is not taken as alpha; the colour comes out opaque.
  EXPECT_EQ(ColorUtil::ToColor(0x7F00FF00), (Color{0, 1, 0, 1}));
  EXPECT_EQ(ColorUtil::ToHex({2, 0.5f, -1, 1}), "FF7F00FF");
  EXPECT_EQ(ColorUtil::ColorToHex(ByteColor(1, 2, 255, 4)), "0102FF");

  const Color none{0, 0, 0, 0};
  // A separate alpha goes only with a six-digit code, so eight digits are refused.
  EXPECT_EQ(ColorUtil::HexToColor3WithAlpha("#FF0000FF", uint8_t(9)), none);
  EXPECT_EQ(ColorUtil::HexToColor3WithAlpha("FF0000", 1.5f), none);
  EXPECT_EQ(ColorUtil::HexToColor3WithAlphaPercent("FF0000", 101), none);
  EXPECT_EQ(ColorUtil::HexToColor("red"), none);
}

TEST(GameExtensions, NamesAndMarkup) {
  EXPECT_EQ(GameExtensions::CombineAllianceName("Ann", "ABC"), "(ABC) Ann");
  EXPECT_EQ(GameExtensions::CombAlliNoSpace("Ann", "ABC"), "(ABC)Ann");
  EXPECT_EQ(GameExtensions::CombineAllianceName("Ann", ""), "Ann");
  EXPECT_EQ(ToBold(5), "[b]5[/b]");
  EXPECT_EQ(Str(nullptr), "");
  EXPECT_EQ(ToColor("hi", "ff00aa"), "[ff00aa]hi[-]");
  // Exactly six hex digits without a prefix are accepted; otherwise the text stays without markup.
  for (const char* bad : {"#ff00aa", "ff00a", "ff00ag", ""}) EXPECT_EQ(ToColor("hi", bad), "hi");
}

TEST(ComUtil, Measures) {
  EXPECT_EQ(ComUtil::GetFileName("a/b/c"), "c");
  EXPECT_EQ(ComUtil::GetFileName("c"), "c");
  EXPECT_EQ(ComUtil::GetFileName("a/"), "");
  // The last flag leaves out the height: 3 and 4 make a distance of exactly 5, and the limit
  // itself counts as close.
  EXPECT_TRUE(ComUtil::IsClosed({0, 9, 0}, {3, 0, 4}, 5, true));
  EXPECT_FALSE(ComUtil::IsClosed({0, 9, 0}, {3, 0, 4}, 5));
  // Without the height the two points coincide, and the answer is a zero vector, not a division by
  // zero.
  EXPECT_EQ(ComUtil::GetDirection({1, 2, 3}, {1, 5, 3}, true), Vec3());
  EXPECT_EQ(ComUtil::GetDirection({1, 2, 3}, {1, 5, 3}), Vec3(0, 1, 0));
  EXPECT_EQ(ComUtil::GetDeltaPos({1, 1, 1}, {1, 1, 0}, 2, 0.5f, true), Vec3(2, 1, 1));
  const Rect field{0, 0, 10, 5};
  EXPECT_EQ(ComUtil::ClampWithRect({12, -1, 7}, field), Vec3(10, 0, 7));
  EXPECT_TRUE(ComUtil::IsInRect({10, 5, 99}, field));
}
