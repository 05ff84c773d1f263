#include "model/social/IllegalWordsUtils.h"

#include <unicode/uchar.h>

#include <bitset>

#include "login/FromAbove.h"
#include "login/RoleCreateMgr.h"
#include "util/BaseUtil.h"
#include "util/Utf16.h"

namespace KorvGame {

KORV_FILLS(IllegalWordsUtils, WarningIllegalWords)

namespace {

// What may stand between the letters of a word without hiding it.
constexpr std::u16string_view SkipList =
    u" \t\r\n."
    u"~!@#$%^&*()_+-=【】、{}|;':\""
    u"，。、《》？αβγδεζηθικλμνξοπρστυφχψωΑΒΓΔΕΖΗΘΙΚΛΜΝΞΟΠΡΣΤΥΦΧΨΩ。，、；：？！…—·ˉ¨‘’“”々～‖∶＂＇｀｜〃〔"
    u"〕〈〉《》「」『』．〖〗【】（）［］｛｝ⅠⅡⅢⅣⅤⅥⅦⅧⅨⅩⅪⅫ⒈⒉⒊⒋⒌⒍⒎⒏⒐⒑⒒⒓⒔⒕⒖⒗⒘⒙⒚⒛㈠㈡㈢㈣㈤㈥㈦㈧㈨㈩①②③④⑤⑥⑦⑧⑨⑩⑴⑵⑶⑷⑸⑹⑺⑻"
    u"⑼⑽⑾⑿⒀⒁⒂⒃⒄⒅⒆⒇≈≡≠＝≤≥＜＞≮≯∷±＋－×÷／∫∮∝∞∧∨∑∏∪∩∈∵∴⊥∥∠⌒⊙≌∽√§№☆★○●◎◇◆□℃‰€■△▲※→←↑↓〓¤°＃＆＠＼︿＿"
    u"￣―♂♀┌┍┎┐┑┒┓─┄┈├┝┞┟┠┡┢┣│┆┊┬┭┮┯┰┱┲┳┼┽┾┿╀╁╂╃└┕┖┗┘┙┚┛━┅┉┤┥┦┧┨┩┪┫┃┇┋┴┵┶┷┸┹┺┻╋╊╉╈╇╆╅╄";

constexpr bool IsCapital(char16_t c) {
  return c >= u'A' && c <= u'Z';
}

// The words, and for every letter what words do with it: most positions of a text are passed by without a look at the
// words themselves.
struct Words : Singleton<Words> {
  static constexpr int kUnits = 0x10000;
  std::set<std::u16string> wordsSet;
  // Bit p: some word has the letter at position p; bit 7 also stands for all later ones.
  std::vector<uint8_t> fastCheck = std::vector<uint8_t>(kUnits);
  // Bit n: some word that begins with the letter is n + 1 long; bit 7 also stands for all longer ones.
  std::vector<uint8_t> fastLength = std::vector<uint8_t>(kUnits);
  std::vector<uint8_t> startCache = std::vector<uint8_t>(kUnits);  // the longest of these words, at most 8
  std::bitset<kUnits> endCache;                                    // some word ends with it
  std::bitset<kUnits> SkipBitArray;

  Words() {
    for (char16_t c : SkipList) SkipBitArray.set(c);
  }
  void Add(const std::u16string& word) {
    const int length = int(word.size());
    for (int p = 0; p < length; ++p) fastCheck[word[p]] |= 1 << std::min(p, 7);
    fastLength[word[0]] |= 1 << (std::min(length, 8) - 1);
    startCache[word[0]] = std::max<uint8_t>(startCache[word[0]], std::min(length, 8));
    endCache.set(word.back());
    wordsSet.insert(word);
  }
  // How much of the text the word takes that begins there; 0 when none does. The shortest word wins, unless it is a
  // single letter.
  int LengthAt(const std::u16string& text, size_t start) const {
    const char16_t first = text[start];
    const int alone = fastLength[first] & 1;
    std::u16string word(1, first);
    for (size_t i = start + 1; i < text.size(); ++i) {
      const char16_t c = text[i];
      if (SkipBitArray[c]) continue;
      const int position = int(word.size());
      if (fastCheck[c] >> std::min(position, 7) == 0) break;
      word += c;
      if (fastLength[first] >> std::min(position - 1, 7) && endCache[c]) {
        if (wordsSet.contains(word)) return int(i - start) + 1;
      } else if (startCache[first] < 8 && position > startCache[first]) {
        break;
      }
    }
    return alone;
  }
};

struct State : Singleton<State> {
  bool inited = false;
  std::vector<std::string> lineArray;
};

}  // namespace

// ---- what the game asks ----

void IllegalWordsUtils::Init() {
  HOTFIX();
  auto& lines = State::Instance()->lineArray;
  lines = BaseUtil::ToArray(RoleCreateMgr::Instance()->Pattern(), "|", true);
  IllegalWordDetection::Init(lines);
}

void IllegalWordsUtils::Dispose() {
  HOTFIX();
  State::Instance()->inited = false;
}

std::string IllegalWordsUtils::Filter(const std::string& content) {
  HOTFIX(content);
  if (!std::exchange(State::Instance()->inited, true)) Init();
  return IllegalWordDetection::Filter(content, "*");
}

bool IllegalWordsUtils::WarningIllegalWords(const std::string& content) {
  HOTFIX(content);
  return Filter(content) != content;
}

// ---- the search ----

void IllegalWordDetection::Init(const std::vector<std::string>& badwords) {
  HOTFIX(badwords);
  for (auto& word : badwords)
    if (!word.empty()) Words::Instance()->Add(OriginalToLower(ToUtf16(word)));
}

std::map<int, int> IllegalWordDetection::DetectIllegalWords(const std::u16string& text) {
  HOTFIX(text);
  std::u16string lower = text;
  if (EnsuranceLower(text))
    for (char16_t& c : lower) c = char16_t(u_tolower(c));
  std::map<int, int> found;
  const Words& words = *Words::Instance();
  for (size_t i = 0; i < lower.size(); ++i)
    if (const int length = words.fastCheck[lower[i]] & 1 ? words.LengthAt(lower, i) : 0) {
      found[int(i)] = length;
      i += length - 1;
    }
  return found;
}

std::string IllegalWordDetection::Filter(const std::string& text, const std::string& mask) {
  HOTFIX(text, mask);
  std::u16string units = ToUtf16(text);
  const auto found = DetectIllegalWords(units);
  if (found.empty()) return text;
  for (auto& [start, length] : found) std::fill_n(units.begin() + start, length, ToUtf16(mask)[0]);
  return ToUtf8(units);
}

bool IllegalWordDetection::EnsuranceLower(const std::u16string& text) {
  HOTFIX(text);
  return std::any_of(text.begin(), text.end(), IsCapital);
}

std::u16string IllegalWordDetection::OriginalToLower(std::u16string text) {
  HOTFIX(text);
  for (char16_t& c : text)
    if (IsCapital(c)) c += u'a' - u'A';
  return text;
}

}  // namespace KorvGame
