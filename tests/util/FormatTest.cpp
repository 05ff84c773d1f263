/*
 * Checks the text formatter, which follows the composite formats of .NET, and the log that is
 * built on it. Single values go through a table of formats and expected texts; then come formats
 * that can't be filled, which return unchanged. The last test listens to the engine's log to see
 * what Debuger lets through.
 */
#include <gtest/gtest.h>

#include <limits>

#include "util/Debuger.h"
#include "util/Format.h"

using namespace KorvGame;

TEST(Format, FillsItemsByTheirFormats) {
  struct Case {
    const char* format;
    FormatArg value;
    const char* text;
  };
  // Floats are cut to seven significant digits before rounding. 1.15f is really a little less than
  // 1.15, but becomes 1.150000 first and so rounds up to 1.2. Text put in for an item isn't
  // searched for items again, as "ü{0}" shows.
  for (const Case& c : std::initializer_list<Case>{
           {"a{0}b", 5, "a5b"},
           {"{{{0}}}", 5, "{5}"},
           {"{0}", nullptr, ""},
           {"{0}", "ü{0}", "ü{0}"},
           {"{0}", true, "True"},
           {"{0}", 1.5f, "1.5"},
           {"{0}", 0.1, "0.1"},
           {"{0}", -0.0f, "0"},
           {"{0}", 0.00012f, "0.00012"},
           {"{0}", 12345678.0f, "1.234568E+07"},
           {"{0:D2}", 7, "07"},
           {"{0:D2}", -7, "-07"},
           {"{0:D2}", 123, "123"},
           {"{0:N0}", 1234567, "1,234,567"},
           {"{0:N0}", -999, "-999"},
           {"{0:N0}", std::numeric_limits<int64_t>::min(), "-9,223,372,036,854,775,808"},
           {"{0:N0}", 0.5f, "1"},
           {"{0:N1}", 1.15f, "1.2"},  // seven digits first, then halves away from zero
           {"{0:N1}", 999.999f, "1,000.0"},
           {"{0:N2}", 0.004f, "0.00"},
           {"{0:N2}", -0.001f, "0.00"},
           {"{0:N2}", 0.0996, "0.10"},
           {"{0:F1}", 1234.25, "1234.3"},
           {"{0:P0}", 0.15f, "15%"},
           {"{0:P2}", 0.5f, "50.00%"},
           {"{0:X2}", 10, "0A"},
           {"{0:x2}", 255, "ff"},
           {"{0:X}", -1, "FFFFFFFF"},
           {"{0:0.00%}", 0.1234f, "12.34%"},
           {"{0:00}", 5, "05"},
           {"{0:0.##}", 1.5, "1.5"},
           {"{0:#,##0}", 12345, "12,345"},
           {"{0,4}", 12, "  12"},
           {"{0,-4}|", 12, "12  |"},
           {"{0,4}", "城😀", " 城😀"},  // widths count UTF-16 units
       })
    EXPECT_EQ(Format(c.format, c.value), c.text) << c.format;
}

TEST(Format, WhatCantBeFilledStaysAsItIs) {
  // One argument is given, so only item 0 exists. Huge widths and precisions are refused too, and
  // one bad item leaves the whole text alone.
  for (const char* text : {"{", "}", "{0", "{}", "{x}", "{1}", "{-1}", "{99999999999}", "{0:D999999999}",
                           "{0,999999999}", "%s%n {0:Q9}", "{0:"})
    EXPECT_EQ(Format(text, 1), text);
}

TEST(Debuger, TheSwitchDecidesWhetherAnythingIsWritten) {
  std::vector<std::pair<Engine::Log::Level, std::string>> lines;
  const int id = Engine::Log::Listen([&](auto level, auto& text) { lines.emplace_back(level, text); });
  Debuger::EnableLog = false;
  Debuger::LogError("unheard");
  EXPECT_TRUE(lines.empty());
  Debuger::EnableLog = true;
  // Without further arguments the text isn't treated as a format, so its braces stay.
  Debuger::LogError("raw {0}");
  Debuger::Log("{0}-{1}", 1, 2);
  // Leaves no line at all, which is why only three are expected.
  Debuger::Log("{0}-{2}", 1, 2);  // doesn't fit
  Debuger::LogWarning(3.5f);
  // The switch is shared by the whole program, so it is turned off again for the tests that
  // follow.
  Debuger::EnableLog = false;
  Engine::Log::Unlisten(id);
  using enum Engine::Log::Level;
  EXPECT_EQ(lines, (decltype(lines){{Error, "raw {0}"}, {Info, "1-2"}, {Warning, "3.5"}}));
}
