// Mails that are a text of the language table and maybe something to collect: plain ones, and those with parameters.

#include <algorithm>

#include "config/ScoutTables.h"
#include "core/OpenRequest.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/social/ChatMgr.h"
#include "model/social/ForeignText.h"
#include "model/social/MailDataCenter.h"
#include "model/social/MailProxy.h"
#include "net/MailContentType.h"
#include "protocol/MailRecords.pb.h"
#include "social/mail/MailGainParts.h"
#include "social/mail/MailSecondaryWindowBase.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"

namespace KorvGame {

// Sender, text, items and the button that collects them.
class MailTextWindow : public MailSecondaryWindowBase {
 public:
  void InitEvent() override;
  void ReFreshView(const MailBasePtr& vo) override;

 protected:
  void Draw(const std::string& text, const MailItems& items, const char* resTitle = "ResGain",
            const char* propTitle = "PropGain");
  // The mail drawn last. Draw and ShowCollecting dereference it, so ReFreshView sets it before a
  // subclass draws.
  MailBasePtr _curVo;

 private:
  void OnRec();
  void ShowCollecting(bool isUnderWay);

  std::vector<MailBasePtr> shown_;  // of the player's own mailbox
  OpenRequest collecting_;
};

void MailTextWindow::InitEvent() {
  HOTFIX(this);
  MailSecondaryWindowBase::InitEvent();
  Content("RecBtn").SetOnClick({this, &MailTextWindow::OnRec});
}

void MailTextWindow::ReFreshView(const MailBasePtr& vo) {
  HOTFIX(this, vo);
  MailSecondaryWindowBase::ReFreshView(vo);
  ShowSender("tiao/from", *vo);
  _curVo = vo;
  // Where the controller lets mails join, this list grows from refresh to refresh, and one press
  // of the button collects them together. A mail drawn twice is entered once, and shared mails
  // stay out.
  if (!vo->IsReadonly && !std::ranges::count(shown_, vo)) shown_.push_back(vo);
}

void MailTextWindow::Draw(const std::string& text, const MailItems& items, const char* resTitle,
                          const char* propTitle) {
  HOTFIX(this, text, items, resTitle, propTitle);
  Content("MainContent").SetText(text);
  if (ChatMgr::IsReadFromTheRight(text)) Content("MainContent").label()->SetAlignment(Engine::Align::Right);
  auto* resources = Content("MailResGainPart").GetComponent<MailResGainPart>();
  auto* others = Content("MailPropGainPart").GetComponent<MailPropGainPart>();
  resources->SetTitle(UIUtil::XLAT(resTitle, true));
  resources->DrawPart(items);
  others->SetTitle(UIUtil::XLAT(propTitle, true));
  others->DrawPart(items);

  // A shared mail's number is that of somebody else's mailbox.
  Content("RecBtn").SetActiveSelf(!_curVo->IsReadonly && _curVo->mail()->items_size() > 0);
  // The button follows the mail's own items, not the list passed in: items that came from a report
  // are drawn without a button unless the mail has some too.
  Content("RecBtn").SetText(UIUtil::XLAT(_curVo->GetRecieved() ? "HasBeenReceived" : "Collect", true, true));
  // A redraw closes the request under way; from here the grey state follows GetRecieved alone.
  collecting_.End();
  UIUtil::SetBtnGray(Content("RecBtn"), _curVo->GetRecieved());
  LayOut();
}

// One press covers the whole of shown_: after three joined mails the request carries three ids.
// When Begin refuses, nothing is sent, which keeps repeated presses from asking twice. The
// function handed to Begin puts the buttons back to what GetRecieved says.
void MailTextWindow::OnRec() {
  HOTFIX(this);
  if (!collecting_.Begin({this, [this] { ShowCollecting(false); }})) return;
  std::vector<int> ids;
  for (auto& vo : shown_) ids.push_back(vo->mail()->id());
  MailDataCenter::Instance()->ReadMail(ids);
  MailProxy::Instance()->SendReceiveAttachmentReq(ids);
  ShowCollecting(true);
}

// Some kinds of mail go by themselves once they are collected.
void MailTextWindow::ShowCollecting(bool isUnderWay) {
  HOTFIX(this, isUnderWay);
  const bool isTaken = isUnderWay || _curVo->GetRecieved();
  // A mail without Cfg counts as one that stays. With two mails whose delete_ is 1 and 0, allGo is
  // false and the delete button remains; with 1 and 1 it is hidden once collecting starts.
  const bool allGo = std::ranges::all_of(shown_, [](auto& vo) { return vo->Cfg && vo->Cfg->delete_() == 1; });
  UIUtil::SetBtnGray(Content("RecBtn"), isTaken);
  Trans()[deleteBtn.name].SetActiveSelf(!(isTaken && allGo));
}

// ---- plain ones ----

class MailResSupportWnd : public MailTextWindow {
 public:
  void ReFreshView(const MailBasePtr& vo) override {
    HOTFIX(this, vo);
    MailTextWindow::ReFreshView(vo);
    const auto& content = vo->mail()->content();
    if (content.has_params_report())
      Draw(ForeignText::OfKey(content.params_report().content()), content.params_report().items());
    else
      Draw(ForeignText::OfKey(content.str_info()), vo->mail()->items());
  }
  void Started() override {
    HOTFIX(this);
    Content("RecBtn").SetText(UIUtil::XLAT("Receive", true, true));
  }
};
KORV_COMPONENT(MailResSupportWnd)

class MailResSupportMediator : public MailSubMediatorBase<MailResSupportMediator, MailResSupportWnd> {
 public:
  // Joins keeps the window open for further mails, and that is what lets shown_ hold more than
  // one.
  MailResSupportMediator()
      : MailSubMediatorBase(MailNotifyPublic::ShowMailResSupportWindow,
                            "Prefabs/UI/Panel/MailSystem/MailResSupport Panel", Second::Joins) {}
};
KORV_MEDIATOR(MailResSupportMediator)

// ---- with parameters ----

class MailParamsReportWnd : public MailTextWindow {
 public:
  void ReFreshView(const MailBasePtr& vo) override;
  std::string GetContent(const PB::Proto::MailParamsReport& info) const;
};
KORV_COMPONENT(MailParamsReportWnd)

namespace {

const char* OfficerKey(int title) {
  constexpr const char* kTitles[] = {"WarGod", "Diplomat", "Tutor", "RecruitmentOfficer"};
  // Titles 201 to 204 index the table from 0, so 203 gives Tutor. Others give an empty key.
  return title >= 201 && title <= 204 ? kTitles[title - 201] : "";
}

// Some kinds of mail send language keys, times or grades for their parameters. None when these don't fit the kind.
std::optional<FormatArgs> ArgumentsByKind(int type, const google::protobuf::RepeatedPtrField<std::string>& p) {
  const auto key = [&](int i) { return ForeignText::OfKey(p[i]); };
  // Escaped, so that markup inside a parameter, such as a player's name, is shown as text.
  const auto plain = [&](int i) { return EscapeMarkup(p[i]); };
  int first, second;
  // Each case checks the number of parameters before it indexes them, and parses numbers before it
  // uses them. A mail that doesn't fit its case ends at the nullopt below, so it is still shown,
  // with the general arguments.
  switch (type) {
    using enum MailContentType::Type;
    case ActivityCoinPersonRankReward:
    case UnionBossAutoAbdicate:
    case DeposeUnionBoss:
      if (p.size() == 2) return FormatArgs{key(0), plain(1)};
      break;
    case MonthCardEndRemind:
    case WeekCardEndRemind:
    case DailyGifts:
    case AllyGiftsFirstRecharge:
    case UnionBossBeDepose:
    case FestivalSupergift:
      if (p.size() == 1) return FormatArgs{key(0)};
      break;
    case SuperGifts:
    case AllySuperGifts:
    case AllySuperGiftsNew:
      // Two parameters become one argument: the first names a text with a gap of its own, the
      // second fills it, and the result goes into the mail's text.
      if (p.size() == 2) return FormatArgs{StrUtil::FormatSafe(key(0), plain(1))};
      break;
    case BuyMonthCard:
    case BuyWeekCard:
      if (p.size() == 4 && StrUtil::ReadInt(p[1], first) && StrUtil::ReadInt(p[2], second))
        return FormatArgs{key(0), DataUtil::GetTimeConvert1(first), DataUtil::GetTimeConvert1(second), plain(3)};
      break;
    case ActCoinPersonRankFail:
      if (p.size() == 3) return FormatArgs{key(0), plain(1), plain(2)};
      break;
    case UnionMemberLvUp:
    case UnionMemberLvDown:
      // The third parameter wins when it isn't empty. Otherwise the grade number in the second is
      // turned into a name: with Ann, 3 and an empty third, the arguments are Ann and the name of
      // grade 3.
      if (p.size() == 3 && !p[2].empty()) return FormatArgs{plain(0), plain(2)};
      if (p.size() == 3 && StrUtil::ReadInt(p[1], first))
        return FormatArgs{plain(0), UnionDataMgr::UnionnNormalGradeCallChange(first, "")};
      break;
    case UnionGradeGet:
      if (p.size() == 2 && StrUtil::ReadInt(p[1], first))
        return FormatArgs{plain(0), ForeignText::OfKey(OfficerKey(first))};
  }
  return std::nullopt;
}

const char* PurchaseTitle(int type) {
  using enum MailContentType::Type;
  if (type == BuyMonthCard || type == BuyWeekCard) return "Mail_ ExtraGift_txt";
  // The range leans on the numeric order of the enum, so a type inserted between FirstPay and
  // DailyGifts gets this heading too. Null leaves the choice to the caller's defaults.
  return (type >= FirstPay && type <= DailyGifts) || type == TwoFirstPay ? "Mail_actRes_subtitle" : nullptr;
}

}  // namespace

void MailParamsReportWnd::ReFreshView(const MailBasePtr& vo) {
  HOTFIX(this, vo);
  MailTextWindow::ReFreshView(vo);
  const auto& mail = *vo->mail();
  if (!mail.content().has_params_report()) return;
  const auto& report = mail.content().params_report();
  const char* title = PurchaseTitle(mail.content().type());
  Draw(GetContent(report), mail.items().empty() ? report.items() : mail.items(), title ? title : "ResGain",
       title ? title : "PropGain");
}

std::string MailParamsReportWnd::GetContent(const PB::Proto::MailParamsReport& info) const {
  HOTFIX(this, info);
  if (!_curVo) return "";
  const std::string text = ForeignText::OfKey(info.content());
  if (info.params().empty()) return text;
  const auto arguments = ArgumentsByKind(_curVo->mail()->content().type(), info.params());
  // Kinds without a rule, and mails that don't fit theirs, use ForeignText::Arguments. value_or
  // has its argument evaluated in either case, so that call runs even when its result is not
  // needed.
  return StrUtil::FormatSafe(text, arguments.value_or(ForeignText::Arguments(info.params())));
}

class MailParamsReportMediator : public MailSubMediatorBase<MailParamsReportMediator, MailParamsReportWnd> {
 public:
  MailParamsReportMediator()
      : MailSubMediatorBase(MailNotifyPublic::ShowMailParasReportWindow,
                            "Prefabs/UI/Panel/MailSystem/MailParamsReport Panel", Second::IsIgnored) {}
};
KORV_MEDIATOR(MailParamsReportMediator)

}  // namespace KorvGame
