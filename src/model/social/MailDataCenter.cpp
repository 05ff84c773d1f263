/*
 * Keeps the fetched mails grouped by category and applies the server's news to them. Pages, pushed
 * mails and the fill-ins after a deletion go through _AddNewMail, which updates a mail already
 * held or inserts a new one at the front or back. Reading, collecting and deleting look a mail up
 * by id with Find and lower the red dot only if it was still unread. InitGroup has to make the
 * groups first, as mails for a category without one are dropped. SubMinInfo stands apart and
 * builds a mail's second line from its report.
 */
#include "model/social/MailDataCenter.h"

#include <algorithm>

#include "config/ItemTables.h"
#include "config/ScoutTables.h"
#include "config/TableDataMgr.h"
#include "model/social/ForeignText.h"
#include "model/social/FromAbove.h"
#include "model/social/MailProxy.h"
#include "net/MailContentType.h"
#include "protocol/Mail.pb.h"
#include "scenes/FromAbove.h"
#include "ui/RedDotMgr.h"
#include "ui/UIUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"

namespace KorvGame {

KORV_FILLS(MailDataCenter, Clear)

namespace {

// The change is relative: 1 for a new mail, -1 for one that was read or deleted. A category
// without a red dot is passed over.
void CountUnreadMail(int category, int change) {
  if (const auto leaf = RedDotMgr::Instance()->GetMailNode(category)) leaf->IncrementUpdate(change);
}

// "Food1200 Wood300 "
std::string GatheredThings(const PB::Proto::Reward& reward) {
  std::vector items(reward.items().begin(), reward.items().end());
  // Sorting a copy leaves the report as it came. Entries with the same item_id keep their order
  // and are listed separately, not summed.
  std::ranges::stable_sort(items, {}, &PB::Proto::ItemsField::item_id);
  std::string text;
  for (auto& item : items)
    if (const auto row = TableDataMgr::GetTable<ItemTable>()->GetData(item.item_id()))
      text += UIUtil::XLAT(row->name()) + std::to_string(item.count()) + " ";
  return text;
}

}  // namespace

std::string MailConfig::GetCategoryInonConfig(int category) {
  HOTFIX(category);
  // Categories count from 1 and the array from 0, so category 1 reads element 0. The range is
  // tested first, so 0 or kMailCategories + 1 gives an empty string.
  return category >= 1 && category <= kMailCategories ? cateIconCfg[category - 1] : "";
}

std::string MailConfig::GetCategoryNameConfig(int category) {
  HOTFIX(category);
  return category >= 1 && category <= kMailCategories ? cateNameCfg[category - 1] : "";
}

bool MailGroupData::IsNeedNewPage() const {
  HOTFIX(this);
  // Until the first page has come the total means nothing, so a page is due. Later the counts
  // decide: 20 mails held of 45 want another page, 45 of 45 don't.
  return !BNetInit || GetClientMailCount() < ServerTotalNum;
}

int MailGroupData::GetClientMailCount() const {
  HOTFIX(this);
  return int(mails.size());
}

void MailGroupData::Clear() {
  HOTFIX(this);
  mails.clear();
  BNetInit = false;
}

// ---- the categories ----

void MailDataCenter::Init() {
  HOTFIX(this);
  InitGroup();
}

bool MailDataCenter::IsInit() const {
  HOTFIX(this);
  return !groupDic.empty();
}

void MailDataCenter::InitGroup() {
  HOTFIX(this);
  groupDic.clear();
  for (int category = 1; category <= kMailCategories; ++category)
    (groupDic[category] = std::make_shared<MailGroupData>())->Category = category;
}

void MailDataCenter::Clear() {
  HOTFIX(this);
  // Each group is emptied before the map lets go of it, so whoever still holds a MailGroupDataPtr
  // sees an empty list instead of old mails.
  for (auto& [category, group] : groupDic) group->Clear();
  groupDic.clear();
  MailProxy::Instance()->Clear();
}

MailGroupDataPtr MailDataCenter::GetGroupData(int category) const {
  HOTFIX(this, category);
  if (const auto found = groupDic.find(category); found != groupDic.end()) return found->second;
  // Valid categories end here too while groupDic is empty, so callers have to test for null.
  Debuger::LogError("mail type error----->{0}", category);
  return nullptr;
}

const std::map<int, MailGroupDataPtr>& MailDataCenter::GetGroupDataAll() const {
  HOTFIX(this);
  return groupDic;
}

MailBasePtr MailDataCenter::Find(int mailId) const {
  HOTFIX(this, mailId);
  // The id alone doesn't tell the category, so the groups are searched in turn; a mail that hasn't
  // been fetched gives null.
  for (auto& [category, group] : groupDic)
    for (const MailBasePtr& vo : group->mails)
      if (vo->mail()->id() == mailId) return vo;
  return nullptr;
}

// ---- what the server tells ----

void MailDataCenter::_AddNewMail(const Mail& mail, bool front) {
  HOTFIX(this, mail, front);
  const auto group = GetGroupData(mail.type());
  if (!group) return;
  const auto held = std::ranges::find(group->mails, mail.id(), [](auto& vo) { return vo->mail()->id(); });
  const bool isNew = held == group->mails.end();
  // A mail already held keeps its MailBase and its place in the list. Only the contents change, so
  // whoever shares the pointer sees the new record.
  const MailBasePtr vo = isNew ? std::make_shared<MailBase>(/*isReadonly=*/false) : *held;
  vo->SetMail(std::make_shared<Mail>(mail));

  const auto row = TableDataMgr::GetTable<MessageGroupTable>()->GetData(mail.content().type());
  if (!row) return;  // no window could show it
  vo->Cfg = row;
  vo->canMarked = row->iscollection();
  vo->IsShare = row->isshare();
  vo->Icon = row->iconname();
  // Both marks begin equal, so a difference between them can only arise later.
  vo->ClientMarked = vo->ServerMarked = mail.marked() != 0;
  vo->ClientReaded = mail.has_read() != 0;
  if (!isNew) return;
  group->mails.insert(front ? group->mails.begin() : group->mails.end(), vo);
  // front adds 1 or 0: a pushed mail raises the total, while a page leaves it to NetInitMails,
  // which takes it from the reply.
  group->ServerTotalNum += front;
}

void MailDataCenter::NetInitUnread(const std::vector<PB::Proto::Remind>& list) {
  HOTFIX(this, list);
  // new_count replaces the number shown, unlike the steps of CountUnreadMail. Message is left out
  // here, and so are categories without a group.
  for (auto& remind : list)
    if (remind.type() != int(MailCategory::Message) && groupDic.contains(remind.type()))
      if (const auto leaf = RedDotMgr::Instance()->GetMailNode(remind.type())) leaf->FullUpdate(remind.new_count());
}

void MailDataCenter::NetInitMails(const PB::Proto::NewFetchMailResp& resp) {
  HOTFIX(this, resp);
  for (auto& mail : resp.mails()) _AddNewMail(mail, /*front=*/false);
  const auto group = GetGroupData(resp.type());
  if (!group) return;
  group->ServerTotalNum = resp.total();
  // std::exchange gives the old flag while setting the new one: the first page shows the list from
  // its start, later pages keep the current position.
  std::exchange(group->BNetInit, true) ? Above::MailEntryMediator::RefreshAtCurPos()
                                       : Above::MailEntryMediator::RefreshAtBegin();
}

void MailDataCenter::NetNewMail(const Mail& mail) {
  HOTFIX(this, mail);
  _AddNewMail(mail, /*front=*/true);
  if (groupDic.contains(mail.type())) CountUnreadMail(mail.type(), 1);
}

void MailDataCenter::DeleteMail(const std::vector<int>& ids, const std::vector<Mail>& tailMails) {
  HOTFIX(this, ids, tailMails);
  for (int id : ids)
    if (const MailBasePtr vo = Find(id)) {
      // The red dot is lowered while the mail's read state and category are still at hand. vo is a
      // pointer of its own, so the mail outlives its removal from the list.
      if (!vo->GetReaded()) CountUnreadMail(vo->mail()->type(), -1);
      std::erase(groupDic[vo->mail()->type()]->mails, vo);
    }
  // These go to the back, behind the mails still held, and don't raise ServerTotalNum.
  for (auto& mail : tailMails) _AddNewMail(mail, /*front=*/false);
}

void MailDataCenter::ReadMail(const std::vector<int>& ids) {
  HOTFIX(this, ids);
  for (int id : ids)
    if (const MailBasePtr vo = Find(id); vo && !vo->GetReaded()) {
      // Set before the next id is looked at, so an id that comes twice lowers the red dot only
      // once.
      vo->ClientReaded = true;
      CountUnreadMail(vo->mail()->type(), -1);
    }
}

std::vector<PB::Proto::Mail> MailDataCenter::RecvAndReadMail(const std::vector<int>& ids) {
  HOTFIX(this, ids);
  ReadMail(ids);
  std::vector<Mail> spent;
  for (int id : ids)
    if (const MailBasePtr vo = Find(id)) {
      // From here on CanRecieve is false, so the mail's items no longer protect it from deletion.
      vo->mail()->set_received(1);
      // Copies of the mails are given rather than ids, as AutoDeleteMails also needs their
      // category.
      if (vo->Cfg->delete_() == 1) spent.push_back(*vo->mail());
    }
  return spent;
}

// ---- the line under a mail's title ----

std::string MailDataCenter::SubMinInfo(const MessageGroupPB& row, const Mail& mail) {
  HOTFIX(row, mail);
  const auto& content = mail.content();
  const auto& params = content.params_report().params();
  const auto& fight = content.fight_report();
  const std::string pattern = ForeignText::OfKey(row.mininfo());
  const auto fill = [&](const std::string& whom, const std::string& what = "") {
    // whom is escaped, so brackets in a player's name can't act as markup; what takes translated
    // words and stays as it is.
    return StrUtil::FormatSafe(pattern, EscapeMarkup(whom), what);
  };
  // Returning the pattern shows the bare text and is a normal outcome. A break means that the
  // type's report or parameters aren't as expected: the error is logged, and then the same bare
  // text is shown.
  switch (content.type()) {
    using enum MailContentType::Type;
    case Message:
      return EscapeMarkup(content.str_info());
    case BeSeeSuccess:
    case BeSeeFail:
    case SeeFail:
      if (!content.has_be_spy_report()) return pattern;
      return fill(GameExtensions::CombAlliNoSpace(content.be_spy_report().name(), content.be_spy_report().gname()));
    case SeeSuccess:
      if (!content.spy_report().has_player_info()) return pattern;
      return fill(GameExtensions::CombineAllianceName(content.spy_report().player_info().name(),
                                                      content.spy_report().us_name()));
    case SpyResTower: {
      const auto& report = content.union_spy_report();
      if (!report.has_captain_info()) return "";
      return fill(GameExtensions::CombineAllianceName(report.captain_info().bit_player().name(), report.us_name()));
    }
    case Collection:
      if (!content.has_resource_report()) break;
      if (content.resource_report().reward().items().empty()) return pattern;
      return fill(GatheredThings(content.resource_report().reward()));
    case RobMagicOre:
    case RobMagicOreNoItem:
      if (params.size() != 1) break;
      return fill(params[0]);
    case MagicOreBeRobbed:
    case MagicOreBeRobbedNoGarrison:
      // With ABC, Bob and a text key, the first two become one combined name and the key's text
      // becomes the second argument.
      if (params.size() != 3) break;
      return fill(GameExtensions::CombAlliNoSpace(params[1], params[0]), ForeignText::OfKey(params[2]));
    case AttackMineWin:
    case AttackMineLose:
      if (!fight.has_defence()) break;
      return fill(fight.defence().union_name());
    case DefenceMineBattleWin:
    case DefenceMineBattleLose:
      if (!fight.has_attack()) break;
      // Union ABC and name Bob give "(ABC)Bob"; is_mass picks the word for the kind of attack.
      return fill(Format("({0}){1}", fight.attack().union_name(), fight.attack().name()),
                  UIUtil::XLAT(fight.is_mass() ? "Mass" : "AttackButton"));
    default:
      return pattern;
  }
  Debuger::LogError("Mail {0} of type {1} lacks its report", mail.id(), content.type());
  return pattern;
}

}  // namespace KorvGame
