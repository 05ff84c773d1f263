// Texts in the player's language, and what windows make of them.

#include <filesystem>
#include <fstream>

#include "TestPaths.h"
#include "Windows.h"
#include "config/PurchaseTables.h"
#include "config/SoldierTables.h"
#include "engine/TextLayout.h"
#include "state/UserDataMgr.h"
#include "ui/FromAbove.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"

namespace KorvGame {
namespace {

using PB::Table::LanguageData, PB::Table::LanguagetwoData;

// Sets up two small language tables, both in memory and as files, because a change of language
// reads the files again. The rows have gaps on purpose: "Both" is in both tables but has no German
// in the second, and "Rank" has its English word in the Arabic cell.
class Texts : public HeadlessApp {
 protected:
  Texts() {
    const std::string first = FileOf<LanguageData>(R"(
      languagePB{ Key:"Hello" English:"Hello" German:"Hallo" Turkish:"iyi" Arabic:"مرحبا" TraditionalChinese:"您好" }
      languagePB{ Key:"Rank" English:"Rank" Arabic:"Rank" }
      languagePB{ Key:"{0}d {1}" English:"{0}d {1}" Arabic:"{0}ي {1}" }
      languagePB{ Key:"Both" English:"first" German:"erst" }
      languagePB{ Key:"UnionLvReq" English:"Level" German:"Stufe" })");
    const std::string second = FileOf<LanguagetwoData>(R"(
      languagetwoPB{ Key:"Both" English:"second" })");
    Write("", "languagepb.data", first);
    // Both files lie in the same folder, so one assetsFolder serves the two tables.
    TableDataMgr::Source.assetsFolder = Write("", "languagetwopb.data", second);
    TableDataMgr::Instance();
    TableDataMgr::GetTable<LanguageTable>()->Decode(first);
    TableDataMgr::GetTable<LanguagetwoTable>()->Decode(second);
  }
  // The source of the tables is shared by the whole program, so it is put back for the tests that
  // follow.
  ~Texts() override { TableDataMgr::Source = before; }
  // Another choice of language reads the texts again. Gives the folder that the game knows.
  static std::string Write(const std::string& folder, const std::string& name, const std::string& body) {
    // The folder is joined as it is and has to end with a slash, as in "update/".
    const std::string path = App::Get().WritableFolder() + folder;
    std::filesystem::create_directories(path + "data");
    // The stream is a temporary and closes at the end of this statement, so the file is complete
    // before its folder is handed out.
    std::ofstream(path + "data/" + name, std::ios::binary) << body;
    return path;
  }

  // Filled before the body of the constructor runs, and so before assetsFolder is changed there.
  TableSource before = TableDataMgr::Source;
};

TEST_F(Texts, FollowTheLanguage) {
  EXPECT_EQ(UIUtil::XLAT("Hello"), "Hello");  // before any language was set
  LocalizationMgr::SetType(LanguageType::German);
  EXPECT_EQ(UIUtil::XLAT("Hello"), "Hallo");
  EXPECT_EQ(LanguageKey::UnionLevel(), "Stufe");
  EXPECT_EQ(UIUtil::XLAT("Both"), "Both") << "an empty cell of the second table hides the first table's text";
  // GetLanguage gives the empty cell itself, while XLAT falls back to the key.
  EXPECT_EQ(LocalizationMgr::GetLanguage("Both"), "");
  // Numbers follow the language too: German has the point between thousands and the comma before
  // decimals.
  EXPECT_EQ(Format("{0:N1}", 1234.5), "1.234,5");
  LocalizationMgr::SetType(LanguageType::English);
  EXPECT_EQ(LanguageKey::UnionLevel(), "Level");
  EXPECT_EQ(UIUtil::XLAT("Both"), "second");
  // The second argument makes the text bold and the third makes it upper case. The tags are put on
  // first, so they become capitals as well.
  EXPECT_EQ(UIUtil::XLAT("Hello", true, true), "[B]HELLO[/B]");
  EXPECT_EQ(UIUtil::XLAT("not there", true), "[b]not there[/b]");
  LocalizationMgr::SetType(LanguageType::Turkish);
  // Turkish has a capital İ with a dot; the usual rule would give "IYI".
  EXPECT_EQ(UIUtil::XLAT("Hello", false, true), "İYİ");
  // A number that is no language reads as English, also for the alias, but the culture falls back
  // to "zh-CN".
  LocalizationMgr::SetType(LanguageType(99));
  EXPECT_EQ(UIUtil::XLAT("Hello"), "Hello");
  EXPECT_EQ(LocalizationMgr::GetLanguageAlias(), "en");
  EXPECT_EQ(LanguageTag::CurrCultureInfo(), "zh-CN");
}

TEST_F(Texts, AreOrderedFromRightToLeft) {
  LocalizationMgr::SetType(LanguageType::English);
  EXPECT_EQ(LocalizationMgr::ConcatLanguageText("{0}/{1}", 3, 5), "3/5");
  EXPECT_EQ(LocalizationMgr::ConcatLanguageText("ab", "cd"), "abcd");
  LocalizationMgr::SetType(LanguageType::Arabic);
  // For Arabic the places of the two values are swapped, and a pattern without places is joined
  // the other way round.
  EXPECT_EQ(LocalizationMgr::ConcatLanguageText("{0}/{1}", 3, 5), "5/3");
  EXPECT_EQ(LocalizationMgr::ConcatLanguageText("ab", "cd"), "cdab");
  EXPECT_EQ(LocalizationMgr::ConcatLanguageText("{0} {1}", "Level", "5"), "5 Level");
  EXPECT_EQ(UIUtil::XLAT("Hello"), ShapeRightToLeft("مرحبا"));
  EXPECT_EQ(UIUtil::XLAT("مر"), ShapeRightToLeft("مر")) << "keys that are texts themselves";
  // 93784 seconds are 86400 + 7384, one day and 02:03:04. The pattern is itself a key of the
  // table. In the order of the screen the day comes last, which is first for someone reading from
  // the right.
  EXPECT_EQ(DataUtil::SecondsFormat(93784, true), "02:03:04 " + ShapeRightToLeft("ي") + "1") << "the day is read first";

  // A plain "Level" changes places with "5" above, but "Rank" from XLAT stays in front of "16".
  // Only beside a text that is really Arabic does it move to the right. The results pass through
  // Unmarked before they are compared.
  const auto joined = [](const std::string& a, const std::string& b) {
    return LocalizationMgr::Unmarked(LocalizationMgr::ConcatLanguageText("{0}:{1}", a, b));
  };
  const std::string arabic = UIUtil::XLAT("Hello");
  EXPECT_EQ(joined(UIUtil::XLAT("Rank", true), "16"), "[b]Rank[/b]:16") << "what is still English reads as English";
  EXPECT_EQ(joined(UIUtil::XLAT("Rank"), arabic), arabic + ":Rank");
}

TEST_F(Texts, BeginInTheDevicesLanguageUntilThePlayerChooses) {
  // Only the language counts, not the country, except that zh_TW means the traditional script.
  // What isn't supported here becomes English, and so does fa_IR, though Persian can be chosen.
  const std::pair<const char*, LanguageType> cases[] = {{"de_AT.UTF-8", LanguageType::German},
                                                        {"zh_CN.UTF-8", LanguageType::Chinese},
                                                        {"zh_TW", LanguageType::TraditionChinese},
                                                        {"pt_BR", LanguageType::Portuguese},
                                                        {"ja_JP.UTF-8", LanguageType::English},
                                                        {"fa_IR", LanguageType::English},
                                                        {"C", LanguageType::English}};
  for (auto& [device, language] : cases) {
    setenv("LC_ALL", device, 1);
    EXPECT_EQ(LocalizationMgr::GetSystemToLanguageType(), language) << device;
  }
  setenv("LC_ALL", "de_DE", 1);
  LocalizationMgr::InitLanguageType();
  EXPECT_EQ(LocalizationMgr::Type(), LanguageType::German);
  // None is a choice as well: once it is set, the device's language no longer replaces it.
  LocalizationMgr::SetType(LanguageType::None);
  LocalizationMgr::InitLanguageType();
  EXPECT_EQ(LocalizationMgr::Type(), LanguageType::None);
}

TEST_F(Texts, OfTheChosenLanguageAndOfEnglishAreInMemory) {
  LocalizationMgr::SetType(LanguageType::German);
  const auto kept = TableDataMgr::GetTable<LanguageTable>()->GetData("Hello");
  // The row was read for German, so the Turkish, Arabic and Chinese cells of the file have been
  // dropped. English stays beside the chosen language.
  EXPECT_EQ(kept->ShortDebugString(), R"(Key: "Hello" English: "Hello" German: "Hallo")");

  const std::string update =
      FileOf<LanguageData>(R"(languagePB{ Key:"Hello" ID:7 English:"Hi" German:"Hei" FA:"Ho" })");
  // A file in deviceFolder goes before the one in assetsFolder. The second table has none there
  // and is still read from the assets.
  TableDataMgr::Source.deviceFolder = Write("update/", "languagepb.data", update);
  for (auto [language, text] : {std::pair(LanguageType::Persian, "Ho"), {LanguageType::English, "Hi"}}) {
    LocalizationMgr::SetType(language);
    EXPECT_EQ(UIUtil::XLAT("Hello"), text);
  }
  EXPECT_EQ(UIUtil::XLAT("Both"), "second") << "of which there is no update";
  // Reading again makes new rows and leaves the old ones alone, so the row held here does not turn
  // into "Hei".
  EXPECT_EQ(kept->german(), "Hallo") << "for whoever keeps the row";

  // Each shorter beginning of the file, from one byte up to all but the last, has to be refused
  // and not taken for a smaller table.
  for (size_t size = 1; size < update.size(); ++size)
    EXPECT_FALSE(TableDataMgr::GetTable<LanguageTable>()->Decode(update.substr(0, size))) << "it ends too early";
}

TEST_F(Texts, OfBadgesAttributesAndNames) {
  const std::pair<int, const char*> badges[] = {{-1, ""}, {0, ""}, {1, "1"}, {99, "99"}, {100, "99[sup]+[-]"}};
  for (auto [number, text] : badges) EXPECT_EQ(UIUtil::IntToMax99String(number), text);

  Rows<AttributeTable>(R"(
    row{ ID:1 Index:"Speed" IsPercent:1 } row{ ID:2 Index:"Load" IsPercent:0 })");
  // A percentage is kept in hundredths of a percent: 1250 is 12.5%, without needless zeros at the
  // end. Only values above zero get a plus sign, and an unknown name gives an empty text.
  const std::tuple<const char*, int, const char*> attributes[] = {
      {"Speed", 1250, "+12.5%"}, {"Speed", 1000, "+10%"}, {"Speed", 0, "0%"},   {"Speed", -50, "-0.5%"},
      {"Load", 300, "+300"},     {"Load", 0, "0"},        {"Load", -20, "-20"}, {"Nothing", 5, ""}};
  for (auto [name, value, text] : attributes) EXPECT_EQ(UIUtil::GetAttrString(name, value), text) << name << value;

  EXPECT_EQ(UIUtil::GetDayIndexString(0) + UIUtil::GetDayIndexString(2) + UIUtil::GetDayIndexString(8), "NextDay");
  EXPECT_EQ(UIUtil::GetUtf8FixLen("ab"), 2);
  // The results agree with half the sum of bytes and letters: (6 + 2) / 2 = 4 here, (4 + 2) / 2 =
  // 3 for the Cyrillic pair, and plain letters count 1 each.
  EXPECT_EQ(UIUtil::GetUtf8FixLen("你好"), 4);
  EXPECT_EQ(UIUtil::GetUtf8FixLen("пр"), 3);
  // An empty name passes this check, so it says nothing about length. Spaces, underscores,
  // accented letters and brackets are refused.
  for (const char* good : {"", "Leo7", "狮子"}) EXPECT_TRUE(UIUtil::CheckNameValid(good)) << good;
  for (const char* bad : {"a b", "a_b", "Zoë", "[b]"}) EXPECT_FALSE(UIUtil::CheckNameValid(bad)) << bad;
}

TEST_F(Texts, CutToOneLine) {
  auto* label = SceneObject::New("Label")->Add<Label>();
  label->SetOverflow(Overflow::Fixed);
  label->SetSize(200, 30);
  EXPECT_EQ(UIUtil::GetRestrictedString("Leo", label), "Leo");
  const std::string cut = UIUtil::GetRestrictedString("A long name that no list has room for", label);
  EXPECT_TRUE(cut.starts_with("A long") && cut.ends_with("...")) << cut;
  EXPECT_EQ(label->Text(), cut);
  // This measures the text the label holds now, so it relies on the cut text having been put into
  // the label by the call above.
  EXPECT_LE(UIUtil::CalcStringGlyphWidth(label), 200);
  // Shaped text is in the order of the screen, so its last words stand at the front of the string
  // and the cut has to be made there.
  const std::string arabic = ShapeRightToLeft("هذا اسم طويل لا تتسع له أي قائمة في اللعبة");
  EXPECT_TRUE(UIUtil::GetRestrictedString(arabic, label).starts_with("..."))
      << "the end of the sentence is on the left";
}

TEST_F(Texts, PricesByChannel) {
  // Product 7 finds its currency row by the equal price "99.99". Product 8 has no such row and
  // keeps the dollar price that was passed in; product 99 isn't in the table at all.
  Rows<PaymentTable>(R"(row{ ID:7 Price:"99.99" } row{ ID:8 Price:"1.5" })");
  Rows<CurrencyBaseTable>(R"(
    row{ ID:1 StandardPrice:"99.99" THPrice:"3500" VNPrice:"2300000" IDPrice:"1000" YLPrice:"500" })");
  struct Case {
    ChannelType channel;
    const char *country, *number, *price;
    int product = 7;
  };
  // Has to live as long as the cases, which keep only a pointer to its letters.
  const std::string rial = ShapeRightToLeft("ريال") + " 500";
  // The number is a percentage of the table's price: 2300000 at 1000% is 23000000, with 2300000000
  // on the way. The Thai price is in hundredths, so 3500 at 100% gives 35. A number that can't be
  // read counts as 100% for BluePay, but leads to the dollar price for Google.
  const Case cases[] = {
      {ChannelType::Google, "TH", "100", "store 7 100"},  {ChannelType::Google, "TH", "half", "$ 9.99"},
      {ChannelType::HuaWei, "TH", "100", "$ 9.99"},       {ChannelType::BluePay, "TH", "100", "฿ 35"},
      {ChannelType::BluePay, "VN", "1000", "₫ 23000000"},  // more than 32 bits on the way
      {ChannelType::BluePay, "ID", "junk", "Rp 1000"},    {ChannelType::BluePay, "US", "100", "$ 9.99"},
      {ChannelType::BluePay, "TH", "100", "$ 9.99", 8},   {ChannelType::CafeBazaar, "", "100", rial.c_str()},
      {ChannelType::CafeBazaar, "", "100", "", 99},
  };
  const auto store = Above::Purchaser::GetGoogleLocalPrice.Fill(
      [](int product, int part) { return Format("store {0} {1}", product, part); });
  // Filled with nothing just to get hold of the old function, which is put back after the loop.
  const auto channel = Above::SDKMgr::Channel.Fill(nullptr);
  for (const Case& c : cases) {
    Above::SDKMgr::Channel.Fill([&] { return c.channel; });
    UserDataMgr::Instance()->SetPhoneCountryId(c.country);
    EXPECT_EQ(UIUtil::ToCoinSymbolGGLocalPrice(c.product, "9.99", c.number), c.price);
  }
  Above::SDKMgr::Channel.Fill(channel);
  Above::Purchaser::GetGoogleLocalPrice.Fill(store);
}

TEST_F(Windows, EveryLanguageHasItsWordsAndTheLettersForThem) {
  // The text of "Loading_Txt4" has to differ between all languages, since a second insert of the
  // same text fails. A language that fell back to another one's words would show here.
  std::set<std::string> gates;
  constexpr char32_t kBox = 0x25A1;  // stands in for what no font has
  const Engine::Letter box = Engine::FindLetter(kBox, "", false);
  std::set<char32_t> letters{kBox};
  const auto read = [&](const std::string& text, const std::string& from) {
    // Each letter is looked up once, however many texts use it, and the message names the first
    // text it was met in. Spaces, control signs and invisible signs need no picture.
    for (auto& sign : Engine::TextSigns::Read(text, false).signs)
      if (sign.code > ' ' && !Engine::IsInvisible(sign.code) && letters.insert(sign.code).second) {
        const Engine::Letter letter = Engine::FindLetter(sign.code, "", false);
        EXPECT_TRUE(letter.glyph != box.glyph || letter.face != box.face) << from << ": " << int(sign.code);
      }
  };
  for (int type = int(LanguageType::English); type <= int(LanguageType::Persian); ++type) {
    LocalizationMgr::SetType(LanguageType(type));
    EXPECT_TRUE(gates.insert(UIUtil::XLAT("Loading_Txt4")).second) << type;
    for (auto& row : TableDataMgr::GetTable<LanguageTable>()->GetAllData()) read(UIUtil::XLAT(row->key()), row->key());
  }
  // Guards against a run that passes because the tables were empty.
  EXPECT_GT(letters.size(), 800u);
  // Some texts stand in the code, or in tables of their own: the questions of a country's carriers, names of languages.
  for (const char* folder : {SOURCES, SOURCES "/../content/tables"})
    for (auto& file : std::filesystem::recursive_directory_iterator(folder)) {
      if (!file.is_regular_file()) continue;
      std::ifstream in(file.path());
      // The whole file is read as one text, code and all, and its path stands in for the key in
      // the message.
      read({std::istreambuf_iterator(in), {}}, file.path());
    }
}

}  // namespace
}  // namespace KorvGame
