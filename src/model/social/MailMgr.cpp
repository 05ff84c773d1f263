/*
 * Decides which window a mail opens and collects changes to favourites until they are sent.
 * EnsureSubWinow looks the mail's content type up in a table and calls the matching opener, which
 * only sends a notification with the mail; showing the window is up to whoever listens. AddRecord
 * stores the latest choice for a mail, and DecideChangeMarkes sends those that differ from the
 * server's state. Init drops the stored choices and sets up the mailbox afresh.
 */
#include "model/social/MailMgr.h"

#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "login/FromAbove.h"
#include "model/social/FromAbove.h"
#include "model/social/MailDataCenter.h"
#include "model/social/MailProxy.h"
#include "net/MailContentType.h"
#include "protocol/MailRecords.pb.h"

namespace KorvGame {

KORV_FILLS(MailMgr, Init)

namespace {

void ShowInviteTransfer(const MailBasePtr& vo) {
  AppFacade::Instance()->SendNotification(MailNotifyPublic::ShowAllianceInviteTransfer, vo);
}

void ShowSpyBuild(const MailBasePtr& vo) {
  AppFacade::Instance()->SendNotification(MailNotifyPublic::ShowMailSpyBuildWnd, vo);
}

// A run of MailContentType.
struct MailTypes {
  // Not explicit, so that a bare type in the table of EnsureSubWinow turns into a run of one.
  MailTypes(int only) : MailTypes(only, only) {}
  MailTypes(int first, int last) : first(first), last(last) {}
  int first, last;
};

}  // namespace

void MailMgr::Init() {
  HOTFIX(this);
  // Choices not yet sent are dropped, since the mails they refer to go with the old groups on the
  // next line.
  _ctrlRecord.clear();
  MailDataCenter::Instance()->Init();
}

int MailMgr::GetCurCategory() const {
  HOTFIX(this);
  return Above::MailEntryMediator::CurCategory();
}

void MailMgr::AddRecord(int mailId, bool marked) {
  HOTFIX(this, mailId, marked);
  // A later choice for the same mail replaces the earlier one, so one entry per mail is left.
  _ctrlRecord[mailId] = marked;
}

void MailMgr::DecideChangeMarkes() {
  HOTFIX(this);
  std::vector<int> changed;
  // The records are taken out first, so a second call doesn't send them again. A mail marked and
  // then unmarked ends as false against a ServerMarked of false and is left out. That matters
  // because the request carries only ids, without the wanted state, and SendChangeMarkedReq flips
  // the mark of each mail it is given.
  for (auto [id, marked] : std::exchange(_ctrlRecord, {}))
    if (const auto vo = MailDataCenter::Instance()->Find(id); vo && vo->ServerMarked != marked) changed.push_back(id);
  if (!changed.empty()) MailProxy::Instance()->SendChangeMarkedReq(changed);
}

std::string MailMgr::FormatPosString(const PB::Proto::Position& pos) {
  HOTFIX(pos);
  // x 12 and y 34 give "X:12 Y:34", coloured and underlined by the label's markup.
  return Format("[4f8dc1][u]X:{0} Y:{1}[/u][-]", pos.x(), pos.y());
}

std::string MailMgr::GetHeroIcon(int iconId) {
  HOTFIX(iconId);
  // 0 doesn't ask the table; it and an id without a row both end with the default portrait.
  const auto row = iconId ? TableDataMgr::GetTable<PlayerImageTable>()->GetData(iconId) : nullptr;
  return row ? row->icon() : "lingzhu02";
}

// ---- the windows ----

void MailMgr::EnsureSubWinow(const MailBasePtr& data) {
  HOTFIX(data);
  if (!data) return;
  using enum MailContentType::Type;
  // Built once, at the first call. Inner braces around two types make a run that includes both
  // ends and everything between, while types listed side by side stand alone: Collection and
  // GatherInAlliance are two single types, AttackMonsterWin to AttackMonsterLose is a run. Runs go
  // by the enum's numeric values, so a new type numbered inside one gets that window without an
  // entry here.
  static const struct {
    void (*open)(const MailBasePtr&);
    std::vector<MailTypes> types;
  } kWindows[] = {
      {ShowPlayerMailWindow, {Message}},
      {ShowSysReportWindow,
       {System,
        SystemAid,
        UnionGift,
        {GroupGoMonsterNumNotEnough, GroupGoNotArriveOnTime},
        {LoopResExchange, LoopCityResExchange},
        AccountBind,
        {PveUnlock, SoldiersHoleUnlock},
        {GloryUnlockMail, BattleDamageMail}}},
      {ShowParasReportWindow,
       {{UnionResAidSuccess, UnionDonateRankReward},
        {UnionJoinMassFail, UnionLeaderChange},
        {UnionNameChange, DeposeUnionBoss},
        AttackCityTotalLose,
        AttackTotalLose,
        {ActivityCoinPersonRankReward, MagicOreInvest},
        {MagicOreQuitUnion, MysteriousGift},
        {FestivalSupergift, FestivalKeyGift},
        {InvincibleStart, AttackMineReward},
        {CDKeyReward, GoldMineHarvest},
        {RobMagicOre, TwoFirstPay},
        SpyMineBuildFail,
        AttackAllFail}},
      {ShowInviteTransfer, {UnionTransferInvatation}},
      {ShowBeSeeWindow, {BeSeeSuccess, BeSeeFail, SeeFail}},
      {ShowSeeSuccessWindow, {SeeSuccess}},
      {ShowSpyBuild, {SpyAllianceBuildSuccess, SpyMineBuildSuccess, SpyResTower}},
      {ShowFightReportWindow,
       {{AttackCityWin, AttackLose},
        {DefenseWin, DefenseLose},
        {AttackMineWin, DefenceMineBattleWin},
        DefenceMineBattleLose,
        {PVE_LevelWin, PVE_LevelLose}}},
      {ShoMonsterReportWindow, {{AttackMonsterWin, AttackMonsterLose}}},
      {ShowCollectionReportWindow, {Collection, GatherInAlliance}},
      {ShowFirstKillWindow, {FirstKill}},
      {ShowMagicOreWnd, {MagicOreProfit}},
  };
  // The first match wins, so if runs overlap, the earlier row decides.
  const int type = data->mail()->content().type();
  for (auto& window : kWindows)
    for (auto [first, last] : window.types)
      if (type >= first && type <= last) return window.open(data);
  // A type in no row opens nothing and leaves only this log line.
  Debuger::LogError("mail content type not find{0}", type);
}

void MailMgr::ShowPlayerMailWindow(const MailBasePtr& vo) {
  HOTFIX(vo);
  AppFacade::Instance()->SendNotification(MailNotifyPublic::ShowMailPlayerDialogWindow, vo);
}

void MailMgr::ShowSysReportWindow(const MailBasePtr& vo) {
  HOTFIX(vo);
  // The notification is named differently from the method: its listeners get the System types as
  // well as the aid mails.
  AppFacade::Instance()->SendNotification(MailNotifyPublic::ShowMailResSupportWindow, vo);
}

void MailMgr::ShowParasReportWindow(const MailBasePtr& vo) {
  HOTFIX(vo);
  AppFacade::Instance()->SendNotification(MailNotifyPublic::ShowMailParasReportWindow, vo);
}

void MailMgr::ShowBeSeeWindow(const MailBasePtr& vo) {
  HOTFIX(vo);
  AppFacade::Instance()->SendNotification(MailNotifyPublic::ShowMailBeSeeWindow, vo);
}

void MailMgr::ShowSeeSuccessWindow(const MailBasePtr& vo) {
  HOTFIX(vo);
  AppFacade::Instance()->SendNotification(MailNotifyPublic::ShowMailSeeSuccessWindow, vo);
}

void MailMgr::ShowFightReportWindow(const MailBasePtr& vo) {
  HOTFIX(vo);
  AppFacade::Instance()->SendNotification(MailNotifyPublic::ShowMailFightReportWindow, vo);
}

void MailMgr::ShoMonsterReportWindow(const MailBasePtr& vo) {
  HOTFIX(vo);
  AppFacade::Instance()->SendNotification(MailNotifyPublic::ShowMonsterReport, vo);
}

void MailMgr::ShowCollectionReportWindow(const MailBasePtr& vo) {
  HOTFIX(vo);
  AppFacade::Instance()->SendNotification(MailNotifyPublic::ShowMailGatherReport, vo);
}

void MailMgr::ShowMagicOreWnd(const MailBasePtr& vo) {
  HOTFIX(vo);
  AppFacade::Instance()->SendNotification(MailNotifyPublic::ShowMagicoreEarningWnd, vo);
}

void MailMgr::ShowFirstKillWindow(const MailBasePtr& vo) {
  HOTFIX(vo);
  AppFacade::Instance()->SendNotification(MailNotifyPublic::ShowMailFirstKillWindow, vo);
}

}  // namespace KorvGame
