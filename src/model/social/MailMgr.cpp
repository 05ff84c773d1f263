#include "model/social/MailMgr.h"

#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "login/FromAbove.h"
#include "model/social/FromAbove.h"
#include "model/social/MailDataCenter.h"
#include "model/social/MailProxy.h"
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

// Which window shows which runs of MailContentType.
const struct {
  void (*open)(const MailBasePtr&);
  std::vector<std::pair<int, int>> types;
} kMailWindows[] = {
    {MailMgr::ShowPlayerMailWindow, {{101, 101}}},
    {MailMgr::ShowSysReportWindow,
     {{201, 201}, {206, 206}, {217, 217}, {225, 230}, {343, 346}, {404, 404}, {409, 411}, {417, 422}}},
    {MailMgr::ShowParasReportWindow,
     {{203, 205},
      {207, 215},
      {218, 224},
      {305, 305},
      {312, 312},
      {319, 338},
      {340, 342},
      {347, 348},
      {401, 403},
      {406, 408},
      {412, 416},
      {503, 503},
      {510, 510}}},
    {ShowInviteTransfer, {{216, 216}}},
    {MailMgr::ShowBeSeeWindow, {{301, 302}, {304, 304}}},
    {MailMgr::ShowSeeSuccessWindow, {{303, 303}}},
    {ShowSpyBuild, {{501, 502}, {504, 504}}},
    {MailMgr::ShowFightReportWindow, {{306, 311}, {313, 314}, {511, 513}, {515, 515}, {801, 802}}},
    {MailMgr::ShoMonsterReportWindow, {{315, 316}}},
    {MailMgr::ShowCollectionReportWindow, {{317, 317}, {602, 602}}},
    {MailMgr::ShowFirstKillWindow, {{318, 318}}},
    {MailMgr::ShowMagicOreWnd, {{339, 339}}},
};

}  // namespace

void MailMgr::Init() {
  HOTFIX(this);
  _ctrlRecord.clear();
  MailDataCenter::Instance()->Init();
}

int MailMgr::GetCurCategory() const {
  HOTFIX(this);
  return Above::MailEntryMediator::CurCategory();
}

void MailMgr::AddRecord(int mailId, bool marked) {
  HOTFIX(this, mailId, marked);
  _ctrlRecord[mailId] = marked;
}

void MailMgr::DecideChangeMarkes() {
  HOTFIX(this);
  std::vector<int> changed;
  for (auto [id, marked] : std::exchange(_ctrlRecord, {}))
    if (const auto vo = MailDataCenter::Instance()->Find(id); vo && vo->ServerMarked != marked) changed.push_back(id);
  if (!changed.empty()) MailProxy::Instance()->SendChangeMarkedReq(changed);
}

std::string MailMgr::FormatPosString(const PB::Proto::Position& pos) {
  HOTFIX(pos);
  return Format("[4f8dc1][u]X:{0} Y:{1}[/u][-]", pos.x(), pos.y());
}

std::string MailMgr::GetHeroIcon(int iconId) {
  HOTFIX(iconId);
  const auto row = iconId ? TableDataMgr::GetTable<PlayerImageTable>()->GetData(iconId) : nullptr;
  return row ? row->icon() : "lingzhu02";
}

// ---- the windows ----

void MailMgr::EnsureSubWinow(const MailBasePtr& data) {
  HOTFIX(data);
  if (!data) return;
  const int type = data->mail()->content().type();
  for (auto& window : kMailWindows)
    for (auto [first, last] : window.types)
      if (type >= first && type <= last) return window.open(data);
  Debuger::LogError("mail content type not find{0}", type);
}

void MailMgr::ShowPlayerMailWindow(const MailBasePtr& vo) {
  HOTFIX(vo);
  AppFacade::Instance()->SendNotification(MailNotifyPublic::ShowMailPlayerDialogWindow, vo);
}

void MailMgr::ShowSysReportWindow(const MailBasePtr& vo) {
  HOTFIX(vo);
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
