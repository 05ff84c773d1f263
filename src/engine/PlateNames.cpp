/*
 * Derives a kind, a hue, a symbol and a number from a name made of joined words. The constructor
 * does it all: it splits the name into lower-case words, keeps the whole beside them, and looks
 * both up in three constant tables. For kinds and hues the first matching row wins, so a new row
 * may change the outcome for names that a row below it used to catch. A name without a known
 * symbol gets its initials or the end of its number, and a hue that nothing decides comes from a
 * hash.
 */
#include "engine/PlateNames.h"

#include <algorithm>

namespace KorvGame::Engine {
namespace {

// Rows are tried from the top. A word of five letters or more may stand anywhere in the name, a shorter one only by
// itself; "^" asks for the first word, with others behind it.
struct KindRow {
  PlateKind kind;
  std::string_view words;
};
// Rows with compounds stand above those with their parts: "PopupTop" holds popup as well, so
// Header must come before Frame. "MailIcon" is an Icon by ^mail, but "TY_MailDiTiao02" starts with
// ty and goes on down to ditiao, a Row.
constexpr KindRow kKinds[] = {
    {PlateKind::Icon,
     "^item ^mail ^map ^skill ^soldier ^npc ^event ^daily ^gain ^vip ^welfare ^tech ^gift ^card ^lion "
     "^lionskill ^flag ^button"},
    {PlateKind::Choice, "selectframe"},
    {PlateKind::Mask, "mask blur"},
    {PlateKind::Button, "button btn anniu"},
    {PlateKind::Tab, "tab"},
    {PlateKind::Page, "windowbg page beijing background"},
    {PlateKind::Strip, "topbar bottombar title biaoti"},
    {PlateKind::Well, "jindutiaodi barbg sliderbg input shuru well"},
    {PlateKind::Knob, "barthumb thumb"},
    {PlateKind::Bar, "barfront jindu progress foreground bar"},
    {PlateKind::Switch, "switch"},
    {PlateKind::Dot, "reddot hongdian dot"},
    {PlateKind::Header, "popuptop"},
    {PlateKind::Frame, "popup window"},
    {PlateKind::Slot, "pz quality slot pinzhi"},
    {PlateKind::Row, "ditiao tiao row"},
    {PlateKind::Frame, "kuang frame panel box bg"},
    {PlateKind::Row, "di"},
    {PlateKind::Line, "xian line"},
    {PlateKind::Head, "lingzhu head portrait touxiang tx txy"},
    {PlateKind::Bare, "arrow jiantou star xing jiangbei qizhi flag close back check gou suo lock finger"},
};

struct HueRow {
  PlateHue hue;
  std::string_view words;
};
constexpr HueRow kHues[] = {
    {PlateHue::Green, "green lv"}, {PlateHue::Red, "red hong redjindu"}, {PlateHue::Gold, "orange yellow huang"},
    {PlateHue::Blue, "blue lan"},  {PlateHue::Purple, "purple zi"},      {PlateHue::Grey, "grey gray hui"},
};

// The last word that has a symbol decides: "Mail_Trade" is about trade.
struct SymbolRow {
  const char* symbol;
  std::string_view words;
  int hue = -1;                 // of the icon around it; -1: by lot
  uint32_t color = 0xe4eaf5ff;  // without an icon
};
constexpr int kGreen = int(PlateHue::Green), kRed = int(PlateHue::Red), kGold = int(PlateHue::Gold),
              kGrey = int(PlateHue::Grey), kBlue = int(PlateHue::Blue), kPurple = int(PlateHue::Purple),
              kTeal = int(PlateHue::Teal);
constexpr uint32_t kYellow = 0xf0c766ff;
// jiangbei01 and jiangbei02 must stay above jiangbei, which is found inside both of them as well.
constexpr SymbolRow kSymbols[] = {
    {"★", "pvestar04", kGrey, 0x59647dff},
    {"❖", "scicon01", kRed},
    {"☀", "scevents", kPurple},
    {"◉", "scicon03 scicon05", kGold},
    {"⚒", "scicon06", kBlue},
    {"☝", "finger", kGold, kYellow},
    {"♛", "jiangbei01", kGold, kYellow},
    {"♛", "jiangbei02", kGrey, 0xd3dae6ff},
    {"♛", "jiangbei", kGold, 0xd19a6cff},
    {"✖", "close guanbi teardown cancel", kRed, 0xe9c9c2ff},
    {"◀", "back return left fanhui"},
    {"▶", "right arrow jiantou next enter"},
    {"▲", "up upgrade boost", kGreen, 0x8fd0a2ff},
    {"▼", "down"},
    {"✚", "add plus tianjia increase heal aid hospital medical reinforce rations help", kGreen},
    {"−", "minus decrease"},
    {"✔", "check gou tasks task activate deeds", kGreen, 0x8fd0a2ff},
    {"❀", "food farm farming harvest bread", kGreen},
    {"♣", "wood sawmill timber", kGold},
    {"⬢", "iron steel ironmine", kGrey},
    {"◉", "silver silvermine", kBlue},
    {"◉", "gold goldmine coin fund spend invest goldback recharge shouchong", kGold},
    {"◆", "gem diamond shard crystal", kPurple},
    {"❖", "gift liwu baoxiang bxiang box supplies chest packback basket depot", kRed},
    {"⚔", "attack war jingong duizhan arms train troops trials army swordsmanship might fight battle", kRed},
    {"♜", "shield defense defence garrison truce castle tower towers wall walls infantry shieldwall watch oakshield",
     kBlue},
    {"➤", "march charge cavalry move haste pursuit road marchsize sharing share"},
    {"⚑", "flag qizhi rally banner occupy territory gatherflag", kRed, 0xdb7b6bff},
    {"♛", "crown vip glory throne lord king victory hall", kGold, kYellow},
    {"★", "star xing exp wish wishstone", kGold, kYellow},
    {"✉", "mail letter herald news"},
    {"⚙", "setting settings shezhi option"},
    {"⚒", "hammer forge build builder worker workers foreman repair axe mine gather stores builders axes ingot"},
    {"◔", "time clock hourglass hastebuild month week day daily", kTeal},
    {"⚡", "speed jiasu stamina draught energy", kGold},
    {"⌂", "zhucheng city home tent"},
    {"☀", "chengwai map"},
    {"⇄", "trade swap", kTeal},
    {"☸", "wheel turntable chariot"},
    {"♌", "lion mane paws roar", kGold},
    {"➳", "hunt archer marksmen range volley firearrows arrows pikes"},
    {"◎", "scout search prospect nose"},
    {"⚛", "tech keji research scholarship university", kPurple},
    {"✦", "skill jineng magic divining talent", kPurple},
    {"?", "help about mystery"},
    {"i", "info details state tips"},
    {"✎", "chat edit name code signin"},
    {"♥", "heart friends calm calming"},
    {"♫", "yinyue music drum festival"},
    {"♪", "yinxiao sound horn whistle"},
    {"⚄", "dice"},
    {"%", "discount sale free"},
    {"⚷", "key"},
    {"☰", "book tome"},
    {"♨", "meat feast tavern"},
    {"▣", "suo lock prison", kGrey, 0xb7c2d8ff},
    {"☠", "skull monster diren defeat"},
    {"☺", "pengyou friend steward captain playful disguise villager idleworkers"},
    {"⚜", "union lianmeng alliance embassy", kPurple},
    {"⚖", "shop market store"},
    {"⊘", "heimingdan ban"},
    {"◇", "default"},
};

std::string Lower(std::string_view text) {
  std::string lower(text);
  for (char& c : lower) c = c >= 'A' && c <= 'Z' ? c + 32 : c;
  return lower;
}

// "TY_MailDiTiao02" is ty, mail, di, tiao, 02.
std::vector<std::string> Split(std::string_view name) {
  std::vector<std::string> words;
  auto kind = [](char c) {
    return c >= 'A' && c <= 'Z' ? 'A' : c >= '0' && c <= '9' ? '0' : c >= 'a' && c <= 'z' ? 'a' : '_';
  };
  char before = '_';
  for (char c : name) {
    const char now = kind(c);
    if (now != '_') {
      // A change of kind starts a word, save from a capital to a small letter, so "MailDi" parts
      // before the D. A run of capitals sticks to what follows: "VIPIcon" is the one word vipicon,
      // in which the short word vip isn't found. A new word gets its first character at once, so
      // none is empty and that character may be read unchecked.
      if (now != before && !(before == 'A' && now == 'a')) words.emplace_back();
      words.back() += c;
    }
    before = now;
  }
  for (auto& word : words) word = Lower(word);
  return words;
}

struct Words {
  // Lower case and without underscores, so that a long word is also found across them.
  std::string whole;
  std::vector<std::string> each;

  bool Has(std::string_view word) const {
    // Small letters sort after '9', so this asks for a second word that is no number: ^mail takes
    // "MailIcon" but not "Mail02".
    if (word[0] == '^') return each.size() > 1 && each[0] == word.substr(1) && each[1][0] > '9';
    return word.size() > 4 ? whole.find(word) != whole.npos : std::find(each.begin(), each.end(), word) != each.end();
  }
};

template <class Test>
bool AnyWord(std::string_view words, Test test) {
  while (!words.empty()) {
    const size_t end = std::min(words.find(' '), words.size());
    if (test(words.substr(0, end))) return true;
    words.remove_prefix(std::min(end + 1, words.size()));
  }
  return false;
}

// The order of rows decides, then that of the words in a row; where in the name a word stands
// doesn't matter. Null if no row fits.
template <class Row, size_t N>
const Row* First(const Row (&table)[N], const Words& name) {
  for (const Row& row : table)
    if (AnyWord(row.words, [&](auto word) { return name.Has(word); })) return &row;
  return nullptr;
}

const SymbolRow* FindSymbol(const Words& name) {
  // Long words first, as they may hold short ones ("TearDown" is no "down"); then single words from the end.
  for (const SymbolRow& row : kSymbols)
    if (AnyWord(row.words, [&](auto word) { return word.size() >= 8 && name.whole.find(word) != name.whole.npos; }))
      return &row;
  // The name's words are the outer loop here, so the last known word wins over the order of the
  // table: "TY_MailDiTiao02" passes 02, tiao and di and ends at mail.
  for (auto it = name.each.rbegin(); it != name.each.rend(); ++it)
    for (const SymbolRow& row : kSymbols)
      if (AnyWord(row.words, [&](auto word) { return word == *it; })) return &row;
  // What is left for this are words of five to seven letters inside longer ones, as hammer in
  // "Hammers".
  return First(kSymbols, name);
}

// The first letters of its own words, or the end of its number.
std::string Initials(const Words& name) {
  std::string initials;
  // Begins at the second word when the first is a mere prefix: in "TY_BigRoom07" ty is skipped, 07
  // is no letter, and BR remains.
  for (size_t i = name.each.size() > 1 && (name.each[0].size() <= 2 || name.each[0] == "item"); i < name.each.size();
       ++i)
    if (const char c = name.each[i][0]; c > '9' && initials.size() < 2) initials += char(c - 32);
  if (!initials.empty() || name.each.empty()) return initials.empty() ? "?" : initials;
  // No word after the prefix began with a letter, so the last one is a number; "Item_10234" gives
  // 234.
  const std::string& number = name.each.back();
  return number.substr(number.size() > 3 ? number.size() - 3 : 0);
}

}  // namespace

PlateName::PlateName(const std::string& text) {
  // Split needs the capitals to find the words, so it gets the text as it came, not the lowered
  // one.
  Words name{Lower(text), Split(text)};
  std::erase(name.whole, '_');
  if (const KindRow* row = First(kKinds, name)) kind = row->kind;
  const SymbolRow* row = FindSymbol(name);
  symbolKnown = row != nullptr;
  symbol = row ? row->symbol : Initials(name);
  if (row) symbolColor = row->color;
  const HueRow* named = First(kHues, name);
  hueNamed = named != nullptr;
  // A hue in the name comes first, then the symbol's own, then one by lot. The hash takes the text
  // as it came, so the same name gets the same hue throughout a run; the remainder lies between 0
  // and Rose.
  hue = named                  ? named->hue
        : row && row->hue >= 0 ? PlateHue(row->hue)
                               : PlateHue(std::hash<std::string>()(text) % (int(PlateHue::Rose) + 1));
  // Six digits at most, so that a long number can't overflow: "Icon_12345678" gives 123456.
  if (!name.each.empty() && name.each.back()[0] <= '9') number = std::atoi(name.each.back().substr(0, 6).c_str());
  on = name.whole.ends_with("on");
}

}  // namespace KorvGame::Engine
