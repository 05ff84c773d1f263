/*
 * Checks how a text is read, measured, wrapped and brought into display order. Markup is read into
 * signs and looks; WrapText returns the text with line breaks put in, and ShapeRightToLeft returns
 * Arabic as it is displayed, from left to right. Lines and Words take such results apart for
 * comparison, and Displayed asks the layout itself. Much is checked by agreement between
 * functions, such as measuring with a width against measuring the wrapped text, so a change to one
 * of them can show up as a failure of another.
 */
#include <gtest/gtest.h>

#include <random>
#include <sstream>

#include "engine/Text.h"
#include "engine/TextLayout.h"

namespace KorvGame::Engine {
namespace {

// Empty lines in the middle are kept, but a break at the very end adds none: "a\n" is one line.
std::vector<std::string> Lines(const std::string& text) {
  std::vector<std::string> lines;
  std::istringstream in(text);
  for (std::string line; std::getline(in, line);) lines.push_back(line);
  return lines;
}

// Runs of spaces and line breaks separate alike and give no empty words, so spacing isn't
// compared.
std::vector<std::string> Words(const std::string& text) {
  std::vector<std::string> words;
  std::istringstream in(text);
  for (std::string word; in >> word;) words.push_back(word);
  return words;
}

// What stands on the first line from left to right.
std::u32string Displayed(std::string_view text) {
  const TextLayout layout = TextLayout::Of(text, {});
  std::u32string shown;
  // Place gives the signs in their order on the line, which for Arabic is not the order of
  // reading.
  for (auto& placed : layout.Place(layout.lines.at(0))) shown += placed.sign->code;
  return shown;
}

TEST(Text, MarkupShowsNothingOfItself) {
  // Tags count in either case, and a [-] with nothing left to close vanishes as well. A colour has
  // six or eight hex digits, so [ABC], [12345] and [ff00zz] are shown as they stand.
  const std::pair<const char*, const char*> cases[] = {
      {"[b]{0}[-]", "{0}"},
      {"99[sup]+[-]", "99+"},
      {"[B]GO[/B] [U]now[/u]", "GO now"},
      {"[FF00ff]a[00FF0080]b[-]c[-]d[-][-]", "abcd"},
      {"[url=https://x.y/z]here[/URL]", "here"},
      {"[ABC]Bob", "[ABC]Bob"},  // an alliance's short name
      {"[12345] [] [ff00zz] [", "[12345] [] [ff00zz] ["},
  };
  for (auto& [text, shown] : cases) {
    EXPECT_EQ(StripMarkup(text), shown);
    // The colour tag in front must add no width, and whatever StripMarkup leaves as text must be
    // measured as text.
    EXPECT_EQ(MeasureText("[ff0000]" + std::string(shown), {}), MeasureText(shown, {})) << text;
  }
  // Names that look like tags have to come through unchanged when put between real ones. Measured
  // alone, an escaped name is as large as the bare one with markup switched off, so escaping adds
  // no visible sign.
  for (const char* name : {"[b]x", "[ff0000]", "[[b]", "[-][url=a]"}) {
    const std::string text = "[u]" + EscapeMarkup(name) + "[/u]";
    EXPECT_EQ(StripMarkup(text), name);
    EXPECT_EQ(MeasureText(EscapeMarkup(name), {}), MeasureText(name, {.markup = false}));
  }
}

TEST(Text, LooksFollowTheOpenTags) {
  // Tags take no index, so a to h are signs 0 to 7. Colours are stacked: the first [-] goes from
  // green back to red, the second to no tint. Bold and script are separate, so [/b] ends the bold
  // while h is still raised by the open [sup].
  const auto text = TextSigns::Read("a[ff0000]b[00ff00]c[-]d[-]e[b]f[sup]g[/b]h", true);
  auto look = [&](int i) { return text.looks[text.signs[i].look]; };
  EXPECT_FALSE(look(0).tinted);
  EXPECT_EQ(look(1).tint, (Color{1, 0, 0, 1}));
  EXPECT_EQ(look(2).tint, (Color{0, 1, 0, 1}));
  EXPECT_EQ(look(3).tint, (Color{1, 0, 0, 1}));
  EXPECT_FALSE(look(4).tinted);
  EXPECT_TRUE(look(5).bold && !look(5).script);
  EXPECT_TRUE(look(6).bold && look(6).script == 1);
  EXPECT_TRUE(!look(7).bold && look(7).script == 1);
  EXPECT_GT(MeasureText("[b]Castle[/b]", {}).x, MeasureText("Castle", {}).x);
  EXPECT_LT(MeasureText("9[sup]+[/sup]", {}).x, MeasureText("9+", {}).x);
}

TEST(Text, WrapsBetweenWords) {
  const TextStyle style{.size = 22};
  // In the third case the tag has no width, so it is the second space that pushes "the" to the
  // next line; at the break both spaces go. In the Chinese one 堡 goes down along with the full
  // stop. A number too long for any line is cut wherever the width ends: 4, 4 and 2 digits.
  const struct {
    const char* text;
    int width;
    std::vector<std::string> lines;
  } cases[] = {
      {"Go", 10000, {"Go"}},
      {"Upgrade the castle now", 130, {"Upgrade the", "castle now"}},
      {"Upgrade  [ff0000]the castle[-] now", 130, {"Upgrade", "[ff0000]the castle[-]", "now"}},
      {"one\ntwo", 1000, {"one", "two"}},
      {"升级城堡。", 90, {"升级城", "堡。"}},  // no full stop at a line's start
      {"성 업그레이드", 120, {"성", "업그레이드"}},
      {"1250000000", 60, {"1250", "0000", "00"}},  // longer than a line
  };
  for (auto& c : cases) {
    const std::string wrapped = WrapText(c.text, style, c.width);
    EXPECT_EQ(Lines(wrapped), c.lines) << c.text;
    EXPECT_LE(MeasureText(wrapped, style).x, c.width);
    // Measuring with a width has to break lines exactly as WrapText does, or a box sized by one
    // would not fit the other.
    EXPECT_EQ(MeasureText(c.text, style, c.width), MeasureText(wrapped, style));
  }
}

// "Welcome to the kingdom, you can build 5 farms here", as the tables have it.
const char* const kArabic = "مرحبا بك في المملكة، يمكنك بناء 5 مزارع هنا";

TEST(Text, ArabicSentenceBeginsOnTheFirstLine) {
  const std::string shaped = ShapeRightToLeft(kArabic);
  const std::vector<std::string> words = Words(shaped);
  EXPECT_EQ(words.size(), Words(kArabic).size());
  EXPECT_EQ(words.back(), ShapeRightToLeft("مرحبا"));  // read first, so displayed last
  // Shaping what is shaped already changes nothing, so a text may pass through twice.
  EXPECT_EQ(ShapeRightToLeft(shaped), shaped);
  // In "Lion مرحبا" the Arabic begins behind the first five signs, and asked with 5 the answer is
  // no.
  EXPECT_TRUE(IsRightToLeft(shaped) && HasArabicLetters(shaped, 5) && !HasArabicLetters("Lion مرحبا", 5));

  // Half of the full width forces at least one break.
  const int width = int(MeasureText(shaped, {}).x) / 2;
  const std::vector<std::string> lines = Lines(WrapText(shaped, {}, width));
  ASSERT_GE(lines.size(), 2u);
  std::vector<std::string> together;
  for (auto& line : lines) {
    EXPECT_LE(MeasureText(line, {}).x, width);
    const auto own = Words(line);
    // A line's words go in front of those before it, because the first line holds the right end of
    // the shaped text. With A B C D displayed, the lines are "C D" and "A B", and this puts A B C
    // D together again.
    together.insert(together.begin(), own.begin(), own.end());
  }
  EXPECT_EQ(together, words);
}

TEST(Text, ShapedTextsKeepTheirTagsAndPlaces) {
  const std::string castle = ShapeRightToLeft("قلعة"), level = ShapeRightToLeft("مستوى");
  // Placeholders stay whole while the words around them change sides, and brackets still enclose
  // the same words. A tag's pair keeps its opening half on the left of the word it colours and
  // comes out in capitals. Text lines are shaped one by one, so their order stays.
  const std::pair<std::string, std::string> cases[] = {
      {"Castle {0}", "Castle {0}"},
      {"قلعة {0}", "{0} " + castle},
      {"[ff0000]قلعة[-] مستوى {0}/{1:N0}", "{0}/{1:N0} " + level + " [FF0000]" + castle + "[-]"},
      {"قلعة (VIP 5)!", "!(VIP 5) " + castle},
      {"قلعة\nمستوى", castle + "\n" + level},
  };
  for (auto& [text, shaped] : cases) EXPECT_EQ(ShapeRightToLeft(text), shaped) << text;
  // A coloured part that is cut keeps its colour on both lines.
  const std::string red = ShapeRightToLeft("[ff0000]قلعة مستوى[-]");
  // Room for the wider word and 5 more can't hold both. The castle is read first, so it takes the
  // first line although it is displayed on the right.
  EXPECT_EQ(WrapText(red, {}, int(MeasureText(level, {}).x) + 5),
            "[FF0000]" + castle + "[-]\n[FF0000]" + level + "[-]");
}

TEST(Text, AnEnglishSentenceWithAnArabicWordBeginsAtItsLeftEnd) {
  // Led by the left-to-right mark, the sentence is broken from its left end, where a shaped Arabic
  // one is broken from its right.
  const std::string sentence = "\u200EUpgrading " + ShapeRightToLeft("قلعة") + " to level eleven at last";
  const std::vector<std::string> lines = Lines(WrapText(sentence, {}, int(MeasureText(sentence, {}).x) / 2));
  ASSERT_GE(lines.size(), 2u);
  EXPECT_NE(lines.front().find("Upgrading"), std::string::npos);
  EXPECT_TRUE(lines.back().ends_with("last"));
}

TEST(Text, PlainArabicIsJoinedWhereItStands) {
  // Turns bytes into the signs' codes, with markup off, so that the expectation can be compared
  // with Displayed.
  auto wide = [](const std::string& text) {
    std::u32string all;
    for (auto& sign : TextSigns::Read(text, false).signs) all += sign.code;
    return all;
  };
  const std::string name = ShapeRightToLeft("محمد علی"), castle = ShapeRightToLeft("قلعة");
  EXPECT_EQ(Displayed("Player محمد علی: 5/10"), wide("Player " + name + ": 5/10"));
  // With numbers behind it the name keeps its place on the left; with nothing but "!" the text
  // runs from right to left and the mark comes out on the left.
  EXPECT_EQ(Displayed("محمد علی: 5/10"), wide(name + ": 5/10"));
  EXPECT_EQ(Displayed("محمد علی!"), wide("!" + name));
  // A name filled into a text that is in display order already.
  EXPECT_EQ(Displayed(castle + " محمد علی 3/5 " + castle), wide(castle + " " + name + " 3/5 " + castle));
}

TEST(Text, AnyBytesAreAText) {
  // Cut UTF-8 sequences, halves of tags, joiners and marks of direction. The zero byte needs its
  // length given, since a literal would end there.
  const std::string pieces[] = {"\xff", "\xE2\x82", "[b]",    "[ff0000]", "[",      "]",  "[-]",
                                "\n",   " ",        "م",      "ﻣ",        "\u202E", "城", "a",
                                "5",    "{0}",      "\u200D", "😀",       "[url=",  "\t", std::string(1, '\0'),
                                "ِ",     "!",        "("};
  // The fixed seed makes a failing round come again on the next run.
  std::mt19937 random(7);
  for (int round = 0; round < 2000; ++round) {
    std::string text;
    // Runs from random() % 12 down to 0, so a text has 1 to 12 pieces.
    for (int i = random() % 12; i >= 0; --i) text += pieces[random() % std::size(pieces)];
    const int width = 1 + random() % 100;
    const Vec2 size = MeasureText(text, {}, width);
    // Written as bounds that must hold, so a size that isn't a number fails too.
    EXPECT_TRUE(size.x >= 0 && size.x < 10000 && size.y < 10000);
    // From here on nothing is compared: the calls merely have to come back, also for a wrapped
    // text that is read once more.
    MeasureText(WrapText(text, {}, width), {});
    ShapeRightToLeft(text);
    StripMarkup(text);
    PaintText(text, {}, width);
  }
}

}  // namespace
}  // namespace KorvGame::Engine
