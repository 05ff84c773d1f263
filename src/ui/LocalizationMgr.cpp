/*
 * Keeps the player's language and turns text keys into text ready for display. One shared Culture
 * holds the language, its tag and the tags of the known languages. SetType changes it: it sets the
 * table column, the tag and the number signs together and stores the choice; InitLanguageType
 * calls it with the stored or detected language. GetLanguage then reads that language's column
 * and, for Arabic and Persian, shapes the text or marks it as still English. ConcatLanguageText
 * relies on that mark to decide the order of two parts.
 */
#include "ui/LocalizationMgr.h"

#include <unicode/dcfmtsym.h>
#include <unicode/unistr.h>

#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "engine/App.h"
#include "engine/Text.h"
#include "util/Debuger.h"
#include "util/EnumName.h"
#include "util/Singleton.h"

namespace KorvGame {
namespace {

constexpr const char* kPreference = "GAME_LANGUAGE";
constexpr const char* kDefaultTag = "zh-CN";

struct Language {
  int column;  // of the texts
  const char* tag;
  const char* alias = "en";
};
// By LanguageType.
const Language kLanguages[] = {
    {LanguagePB::kEnglishFieldNumber, "en-US"},
    {LanguagePB::kEnglishFieldNumber, "en-US"},
    {LanguagePB::kGermanFieldNumber, "de-DE", "de"},
    {LanguagePB::kFrenchFieldNumber, "fr-FR", "fr"},
    {LanguagePB::kTurkishFieldNumber, "tr-TR", "tr"},
    {LanguagePB::kIndonesianFieldNumber, "id-ID"},
    {LanguagePB::kTraditionalChineseFieldNumber, "zh-TW", "zh_TW"},
    {LanguagePB::kSimplifiedChineseFieldNumber, "zh-CN", "zh_CN"},
    {LanguagePB::kSpanishFieldNumber, "es-ES", "es"},
    {LanguagePB::kItalianoFieldNumber, "it-IT"},
    {LanguagePB::kPortuguesFieldNumber, "pt-PT"},
    {LanguagePB::kKoreanFieldNumber, "ko-KR"},
    {LanguagePB::kArabicFieldNumber, "ar-AE"},
    {LanguagePB::kPolishFieldNumber, "pl-PL"},
    {LanguagePB::kCzechFieldNumber, "cs-CZ"},
    {LanguagePB::kRussianFieldNumber, "ru-RU"},
    {LanguagePB::kFAFieldNumber, "fa-IR"},
};

// A stored preference may hold any number.
const Language& Known(LanguageType type) {
  // The cast turns a negative number into a huge one, so this one comparison catches both ends; a
  // number outside the table reads as row 0, which is English.
  return kLanguages[size_t(type) < std::size(kLanguages) ? size_t(type) : 0];
}

// A phone in one of these begins in it; Persian only by choice.
constexpr std::pair<std::string_view, LanguageType> kDeviceLanguages[] = {
    {"ar", LanguageType::Arabic},     {"zh", LanguageType::Chinese}, {"cs", LanguageType::Czech},
    {"fr", LanguageType::French},     {"de", LanguageType::German},  {"id", LanguageType::Indonesian},
    {"it", LanguageType::Italian},    {"ko", LanguageType::Korean},  {"pl", LanguageType::Polish},
    {"pt", LanguageType::Portuguese}, {"ru", LanguageType::Russian}, {"es", LanguageType::Spanish},
    {"tr", LanguageType::Turkish},
};

// As "pt_BR.UTF-8", from the environment.
std::string DeviceLanguage() {
  // In the order of POSIX: LC_ALL overrides LC_MESSAGES, which overrides LANG, and a variable that
  // is set but empty counts as unset.
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
    if (const char* value = std::getenv(name); value && *value) return value;
  return "";
}

struct Culture {
  LanguageType type = LanguageType::None;
  std::string tag;
  std::map<LanguageType, std::string> tags;
};
Culture& Current() {
  static Culture culture;
  return culture;
}

icu::Locale LocaleOf(const std::string& tag) {
  UErrorCode error = U_ZERO_ERROR;
  return icu::Locale::forLanguageTag(tag, error);
}

// Western digits in every language, with the language's own signs between them.
NumberCulture NumbersOf(const std::string& tag) {
  UErrorCode error = U_ZERO_ERROR;
  icu::Locale locale = LocaleOf(tag);
  locale.setKeywordValue("numbers", "latn", error);  // a tag with "-u-nu-latn" has all key words read first
  const icu::DecimalFormatSymbols symbols(locale, error);
  // ICU calls do nothing once the code holds a failure, so one check covers both steps above; a
  // default NumberCulture is used then.
  if (U_FAILURE(error)) return {};
  const auto sign = [&](icu::DecimalFormatSymbols::ENumberFormatSymbol which) {
    std::string text;
    symbols.getSymbol(which).toUTF8String(text);
    return text == "\u202F" ? "\u00A0" : text;  // few fonts have the narrow blank
  };
  return {sign(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol),
          sign(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol)};
}

// Stands before a text that is still English in a language that is read from the right. Labels don't draw it.
constexpr std::string_view kLeftToRight = "\u200E";

// Two parts change places for those who read from the right, unless all that there is to read is still English.
bool ChangePlaces(const std::string& a, const std::string& b) {
  if (!LocalizationMgr::IsArabicLanguage()) return false;
  const std::string both = a + b;
  // A marked "Level" beside "5" holds no Arabic letters and keeps its order; a player's name
  // beside a number has no mark and changes places.
  return both.find(kLeftToRight) == both.npos || HasArabicLetters(both);
}

}  // namespace

// ---- cultures ----

void LanguageTag::InitTag() {
  HOTFIX();
  for (size_t i = 0; i < std::size(kLanguages); ++i) AddTag(LanguageType(i), kLanguages[i].tag);
}

void LanguageTag::AddTag(LanguageType type, const std::string& tga) {
  HOTFIX(type, tga);
  Current().tags.emplace(type, tga);
}

void LanguageTag::SetCurrTag(LanguageType type) {
  HOTFIX(type);
  const auto& tags = Current().tags;
  const auto found = tags.find(type);
  if (found == tags.end()) Debuger::LogError("Can't Find LanguageType Type={0}", EnumName(type));
  Current().tag = found == tags.end() ? kDefaultTag : found->second;
  NumberCulture::SetCurrent(NumbersOf(Current().tag));
}

const std::string& LanguageTag::CurrCultureInfo() {
  HOTFIX();
  return Current().tag;
}

std::string LanguageTag::ToUpper(const std::string& text) {
  HOTFIX(text);
  std::string upper;
  // The locale matters: in Turkish a small i becomes the dotted capital, in English the plain one.
  icu::UnicodeString::fromUTF8(text).toUpper(LocaleOf(Current().tag)).toUTF8String(upper);
  return upper;
}

// ---- the language ----

LanguageType LocalizationMgr::Type() {
  HOTFIX();
  return Current().type;
}

void LocalizationMgr::SetType(LanguageType type) {
  HOTFIX(type);
  // SetCurrTag looks the type up among the tags, so they are filled first. Closing empties them
  // again, and the next SetType then sets up both the tags and the closing step anew.
  if (Current().tags.empty()) {
    LanguageTag::InitTag();
    OnClosed([] { Current() = {}, NumberCulture::SetCurrent({}); });
  }
  Current().type = type;
  LanguageTable::SetLanguage(Known(type).column);
  LanguageTag::SetCurrTag(type);
  // The enum's number is what is stored, so moving an entry of LanguageType would change the
  // language of players who have one stored.
  Preferences::SetInt(kPreference, int(type));
}

void LocalizationMgr::InitLanguageType() {
  HOTFIX();
  // Since SetType stores what it gets, the device's language is remembered like a choice, and
  // later starts read it from the preference.
  SetType(Preferences::Has(kPreference) ? LanguageType(Preferences::GetInt(kPreference)) : GetSystemToLanguageType());
}

LanguageType LocalizationMgr::GetSystemToLanguageType() {
  HOTFIX();
  const std::string device = DeviceLanguage();
  // Must come before the table below, where the bare "zh" means Chinese: "zh_HK.UTF-8" is caught
  // here and "zh_CN.UTF-8" goes on.
  for (const char* traditional : {"zh_TW", "zh_HK", "zh_MO"})
    if (device.starts_with(traditional)) return LanguageType::TraditionChinese;
  // "pt_BR.UTF-8" is cut to "pt", while a plain "de" has none of these signs and stays whole. "C"
  // matches no entry and ends in English.
  const std::string_view language = std::string_view(device).substr(0, device.find_first_of("_.@"));
  for (auto& [code, type] : kDeviceLanguages)
    if (code == language) return type;
  return LanguageType::English;
}

// Every text passes here on its way to the windows.
std::string LocalizationMgr::GetLanguageTag(const std::string& text) {
  HOTFIX(text);
  return text;
}

std::string LocalizationMgr::GetLanguage(const std::string& key) {
  HOTFIX(key);
  if (key.empty()) return "";
  // A row found here takes precedence over one with the same key in LanguageTable.
  auto row = TableDataMgr::GetTable<LanguagetwoTable>()->GetDataKey(key);
  if (!row) row = TableDataMgr::GetTable<LanguageTable>()->GetData(key);
  if (row) {
    // The column depends on the language at run time, so the cell is read by its protobuf field
    // number; a column named in kLanguages must be a string field of the row.
    const auto* column = row->GetDescriptor()->FindFieldByNumber(Known(Type()).column);
    const std::string text = GetLanguageTag(row->GetReflection()->GetString(*row, column));
    if (!IsArabicLanguage()) return text;
    // A cell equal to the English one counts as not yet translated. It gets the mark and is not
    // shaped, since it reads from left to right.
    const bool isEnglish = !text.empty() && text == row->english() && !HasArabicLetters(text);
    return isEnglish ? std::string(kLeftToRight) + text : ShapeRightToLeft(text);
  }
  Debuger::Log("Not Find Language Key={0}", key);
  // An unknown key becomes its own text and gets no mark, even if it is English.
  const std::string text = GetLanguageTag(key);
  return IsArabicLanguage() && HasArabicLetters(text, 5) ? ShapeRightToLeft(text) : text;
}

std::string LocalizationMgr::Unmarked(std::string text) {
  HOTFIX(text);
  // Marks may also sit in the middle once marked texts were joined, so the search goes on until
  // none is left.
  for (size_t at; (at = text.find(kLeftToRight)) != text.npos;) text.erase(at, kLeftToRight.size());
  return text;
}

bool LocalizationMgr::IsArabicLanguage() {
  HOTFIX();
  return Type() == LanguageType::Arabic || Type() == LanguageType::Persian;
}

std::string LocalizationMgr::GetLanguageAlias() {
  HOTFIX();
  return Known(Type()).alias;
}

std::string LocalizationMgr::ConcatLanguageText(const std::string& str1, const std::string& str2) {
  HOTFIX(str1, str2);
  return ChangePlaces(str1, str2) ? str2 + str1 : str1 + str2;
}
std::string LocalizationMgr::ConcatLanguageText(const std::string& format, const std::string& str1,
                                                const std::string& str2) {
  HOTFIX(format, str1, str2);
  // The arguments are swapped, not the placeholders: "{0}/{1}" with "3" and "10" becomes "10/3" in
  // Arabic.
  return ChangePlaces(str1, str2) ? Format(format, str2, str1) : Format(format, str1, str2);
}
std::string LocalizationMgr::ConcatLanguageText(const std::string& format, int num1, int num2) {
  HOTFIX(format, num1, num2);
  // Bare numbers can't carry the mark, so the language alone decides.
  return IsArabicLanguage() ? Format(format, num2, num1) : Format(format, num1, num2);
}

// Asked for at each read, since the player may change the language.
std::string LanguageKey::UnionLevel() {
  HOTFIX();
  return LocalizationMgr::GetLanguage("UnionLvReq");
}
std::string LanguageKey::UnionNum() {
  HOTFIX();
  return LocalizationMgr::GetLanguage("UnionMemberReq");
}
std::string LanguageKey::UnionPower() {
  HOTFIX();
  return LocalizationMgr::GetLanguage("UnionPowerReq");
}
std::string LanguageKey::UnionBuildLv() {
  HOTFIX();
  return LocalizationMgr::GetLanguage("UnionBuildLvReq");
}
std::string LanguageKey::UnionBuildNum() {
  HOTFIX();
  return LocalizationMgr::GetLanguage("UnionBuildAmtReq");
}
std::string LanguageKey::UnionBuildUpper() {
  HOTFIX();
  return LocalizationMgr::GetLanguage("UnionBuildAmtLimitReq");
}

}  // namespace KorvGame
