// What a chat message says, by its type. What players wrote stays in the order they wrote it in: whoever lays it out
// finds its faces, links and lines first, and puts each line into display order.

#include <re2/re2.h>

#include "config/CityTables.h"
#include "config/CompanionTables.h"
#include "config/ItemTables.h"
#include "config/LordTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "engine/TextLayout.h"
#include "model/map/MapDataUtil.h"
#include "model/player/ItemBase.h"
#include "model/social/ChatMgr.h"
#include "model/social/ForeignText.h"
#include "net/MailContentType.h"
#include "protocol/Chat.pb.h"
#include "protocol/MailRecords.pb.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"

namespace KorvGame {
namespace {

using ForeignText::OfKey;
using PB::Proto::ChatPack;
using StrUtil::FormatSafe;

// Shown for a record without data, for a type that has no text here, and for a report that can't
// be decoded.
constexpr const char* kUnreadable = "--";
constexpr int kNoticeOfItem = 9100020;  // its second parameter is an item's id

// Built once, at first use. Latin1 makes it match byte by byte, which is enough for digits and a
// colon and leaves other letters alone, whatever their encoding.
const RE2& TilePattern() {
  static const RE2 pattern("([0-9]{1,4}):([0-9]{1,4})", RE2::Latin1);
  return pattern;
}

int NumberOrZero(const std::string& text) {
  int number;
  return StrUtil::ReadInt(text, number) ? number : 0;
}

// An id without a row gives an empty name, so callers need no check for null; GetNoticeText tells
// an unknown item by it.
template <class Table>
std::string NameOfRow(int id) {
  const auto row = TableDataMgr::GetTable<Table>()->GetData(id);
  return row ? UIUtil::XLAT(row->name()) : "";
}

std::string SharedEquipText(const ChatPack& pack) {
  const auto& paras = pack.format().paras();
  int id, unused;
  // Expects the same two numbers as ChatMgr::ShowEquipDetailPopup. Anything else is shown as the
  // plain message, with its markup escaped because a player may have written it.
  if (paras.size() != 2 || !StrUtil::ReadInt(paras[0], id) || !StrUtil::ReadInt(paras[1], unused))
    return EscapeMarkup(pack.message());
  const auto level = TableDataMgr::GetTable<EquipLvTable>()->GetData(id);
  return FormatSafe(OfKey(pack.format().content()), level ? level->lv() : 0, NameOfRow<ItemTable>(id));
}

std::string SharedPositionText(const ChatPack& pack) {
  const std::string& message = pack.message();
  // "12:34,Farm" gives the word "Farm" and the coordinates "12:34". Without a comma the word is
  // empty and the whole message stands as the coordinates, since substr up to npos takes
  // everything.
  const size_t comma = message.find(',');
  const std::string rest = comma == message.npos ? "" : message.substr(comma + 1);
  const std::string word = rest.substr(0, rest.find(','));
  std::string object = UIUtil::XLAT("EmptyArea");
  // A cfg_id of 0 keeps the text for an empty area.
  if (pack.cfg_id()) object = MapDataUtil::AsmLocalCoorShr(pack.cfg_id(), pack.player_name(), word);
  return FormatSafe(UIUtil::XLAT("ShareCoordinates"), EscapeMarkup(object),
                    EscapeMarkup(" " + message.substr(0, comma)));
}

std::string GroupMonsterText(const ChatPack& pack) {
  const std::string text = OfKey(pack.message());
  int id;
  // Without a readable id the text goes out with its placeholders unfilled. An id that has no row
  // fills them with nothing instead.
  if (pack.format().paras().empty() || !StrUtil::ReadInt(pack.format().paras(0), id)) return text;
  const auto row = TableDataMgr::GetTable<WorldTable>()->GetData(id);
  return row ? FormatSafe(text, UIUtil::XLAT(row->name()), row->lv()) : FormatSafe(text, "", "");
}

std::string ResourceAidText(const ChatPack& pack) {
  const auto& paras = pack.format().paras();
  // The count is checked before the parameters are read by index. They are the kind of request,
  // the id of a row, an amount and an item's id; the fifth isn't read here.
  if (paras.size() != 5) return EscapeMarkup(pack.message());
  const int id = NumberOrZero(paras[1]);
  const auto say = [&](const char* key, const std::string& nameKey) {
    const ItemBase wanted(NumberOrZero(paras[3]), ItemType::propItem);
    return FormatSafe(UIUtil::XLAT(key), wanted.displayName(), NumberOrZero(paras[2]), OfKey(nameKey));
  };
  // The kind picks both the table and the sentence: 1, 7, 50 and 300 name building 7 and ask for
  // 50 of item 300. If the row doesn't exist, the switch is left and the message itself is shown.
  switch (NumberOrZero(paras[0])) {
    case 0:
      return say("chat_market_p1_desc", "");
    case 1:
      if (const auto row = TableDataMgr::GetTable<BuildTable>()->GetData(id))
        return say("chat_market_build_desc", row->name());
      break;
    case 2:
      if (const auto row = TableDataMgr::GetTable<SoldierTable>()->GetData(id))
        return say("chat_market_train_desc", row->name());
      break;
    case 3:
      if (const auto row = TableDataMgr::GetTable<TechTypeTable>()->GetDataByTechId(id))
        return say("chat_market_study_desc", row->namekey());
  }
  return EscapeMarkup(pack.message());
}

std::string SharedReportText(const ChatPack& pack) {
  const auto mail = ChatMgr::Base64ToMail(pack.message());
  // The message comes from another player's game, so it may be no report at all.
  if (!mail) return kUnreadable;
  const auto& content = mail->content();
  const auto& building = content.union_spy_report();
  // Names inside a report are players' words too, and are escaped here for the cases below that
  // use this helper.
  const auto say = [](const char* key, const std::string& whom) {
    return FormatSafe(UIUtil::XLAT(key), EscapeMarkup(whom));
  };
  // An attacker's report names the defender, and a defender's report names the attacker. A type
  // without a case gives an empty text, unlike a report that can't be read.
  switch (content.type()) {
    using enum MailContentType::Type;
    case SeeSuccess:
      return say("SpyWin", content.spy_report().player_info().name());
    case AttackCityWin:
    case AttackWin:
    case AttackMonsterWin:
    case AttackMineWin:
      return say("AttackWin", content.fight_report().defence().name());
    case AttackCityTotalLose:
    case AttackCityLose:
    case AttackLose:
    case AttackTotalLose:
    case AttackMonsterLose:
    case AttackMineLose:
      return say("AttackLose", content.fight_report().defence().name());
    case DefenseCityWin:
    case DefenseWin:
    case DefenceMineBattleWin:
      return say("DefWin", content.fight_report().attack().name());
    case DefenseCityLose:
    case DefenseLose:
    case DefenceMineBattleLose:
      return say("DefLose", content.fight_report().attack().name());
    case SpyAllianceBuildSuccess:
    case SpyMineBuildSuccess:
      // Gives "(ABC)Tower" for an alliance named ABC.
      return say("SpyWin", Format("({0}){1}", building.us_name(), NameOfRow<WorldTable>(building.build_id())));
    case SpyResTower:
      return say("SpyWin", NameOfRow<WorldTable>(building.build_id()));
    case UnionLeaderChange:
      return UIUtil::XLAT("Notice_LeaderChange");
  }
  return "";
}

}  // namespace

std::string ChatMgr::GetRealShowText(const ChatVO& vo) {
  HOTFIX(vo);
  if (!vo.packData) return kUnreadable;
  const ChatPack& pack = *vo.packData;
  const auto& format = pack.format();
  // Whatever a player may have written has to pass through EscapeMarkup on its way out, here or in
  // the helpers. A new case must keep to that, or a message could open markup in the label.
  switch (pack.type()) {
    using enum ChatMessageTextType::Type;
    case NoticeText:
    case NoticeKeyText:
      return GetNoticeText(pack);
    case Text:
    case AllyMsg:
      return EscapeMarkup(vo.showTranslate ? vo.translatedContent : pack.message());
    case KeyText:
      // The key is in the format, so without one there is nothing to look up and the message is
      // shown as it is.
      if (!pack.has_format()) return EscapeMarkup(pack.message());
      return FormatSafe(OfKey(format.content()), ForeignText::Arguments(format.paras()));
    case AllyWar:
      if (format.paras_size() != 2) return EscapeMarkup(pack.message());
      return FormatSafe(OfKey(format.content()), EscapeMarkup(format.paras(0)));
    case ShareEquip:
      return SharedEquipText(pack);
    case AllyGreet:
    case Battle_Damage:
      return OfKey(pack.message());  // the tables' texts come in display order
    case SharePos:
      return EscapeMarkup(pack.message());
    case ShareMail:
    case WorldShareFightReport:
      return SharedReportText(pack);
    case ShareNewPos:
      return SharedPositionText(pack);
    case GroupMonster:
      return GroupMonsterText(pack);
    case Aidresource:
      return ResourceAidText(pack);
  }
  return kUnreadable;
}

// A plain notice is the kingdom's own word, and may be coloured.
std::string ChatMgr::GetNoticeText(const ChatPack& pack) {
  HOTFIX(pack);
  if (pack.type() == ChatMessageTextType::NoticeText)
    return HasArabicLetters(pack.message()) ? ShapeRightToLeft(pack.message()) : pack.message();
  const std::string text = OfKey(pack.message());
  const auto& params = pack.notice_info().param();
  if (params.empty()) return text;
  // Other notices take their parameters as they come. In this one the second is an id, which has
  // to be turned into the item's name first.
  if (pack.notice_info().notice_id() != kNoticeOfItem) return FormatSafe(text, ForeignText::Arguments(params));
  const std::string item = params.size() < 2 ? "" : NameOfRow<ItemTable>(NumberOrZero(params[1]));
  // A name was found only if there were two parameters, so params[0] exists here. With no name the
  // text keeps its placeholders.
  return item.empty() ? text : FormatSafe(text, EscapeMarkup(params[0]), item);
}

std::string ChatMgr::LocalRevertByLang(const std::string& text) {
  HOTFIX(text);
  return LocalizationMgr::IsArabicLanguage() ? ShapeRightToLeft(text) : text;
}

bool ChatMgr::IsReadFromTheRight(const std::string& text) {
  HOTFIX(text);
  // For other languages the whole text has to run from right to left. For Arabic and Persian
  // players some Arabic letters are enough, provided that Unmarked finds nothing to change in it.
  if (!LocalizationMgr::IsArabicLanguage()) return Engine::IsAllRightToLeft(text);
  return HasArabicLetters(text) && LocalizationMgr::Unmarked(text) == text;
}

std::string ChatMgr::WrapCoordinate(const std::string& text) {
  HOTFIX(text);
  std::string wrapped = text;
  // \0 stands for the whole match. A tile that is already in brackets gets a second pair, so text
  // should be wrapped once.
  RE2::GlobalReplace(&wrapped, TilePattern(), "<\\0>");
  return wrapped;
}

std::string ChatMgr::UnwrapCoordinate(const std::string& text) {
  HOTFIX(text);
  // The brackets must enclose a complete tile: <12:34> loses them, while a face such as <007>
  // keeps its own.
  static const RE2 link("<([0-9]{1,4}:[0-9]{1,4})>", RE2::Latin1);
  std::string plain = text;
  RE2::GlobalReplace(&plain, link, "\\1");
  return plain;
}

std::pair<int, int> ChatMgr::GetPosNum(const std::string& text) {
  HOTFIX(text);
  std::optional<std::pair<int, int>> tile;
  re2::StringPiece rest(text);
  // Each find moves rest past the match, so the last tile stays: "1:2 or 30:40" gives 30 and 40.
  // With no tile the result is 0 and 0, the same as for "0:0".
  for (int x, y; RE2::FindAndConsume(&rest, TilePattern(), &x, &y);) tile = {x, y};
  if (!tile) Debuger::LogError("!!");
  return tile.value_or(std::pair(0, 0));
}

std::string ChatMgr::MailToBase64(const PB::Proto::Mail& mail) {
  HOTFIX(mail);
  // The partial form also writes a mail that lacks required fields. Its bytes are binary, and
  // Base64 makes them fit for a chat text.
  return DataUtil::Base64Encode(mail.SerializePartialAsString());
}

std::shared_ptr<PB::Proto::Mail> ChatMgr::Base64ToMail(const std::string& text) {
  HOTFIX(text);
  auto mail = std::make_shared<PB::Proto::Mail>();
  // No bytes at all parse as a valid mail with nothing set, so success in parsing isn't enough and
  // the content must be there.
  return mail->ParsePartialFromString(DataUtil::Base64Decode(text)) && mail->has_content() ? mail : nullptr;
}

}  // namespace KorvGame
