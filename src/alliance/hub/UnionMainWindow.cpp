// The alliance's hub. Its controller also keeps the badges' numbers while the hub is closed.

#include "alliance/UnionWindow.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionGiftDataCenter.h"
#include "model/alliance/UnionHelpDataMgr.h"
#include "model/alliance/UnionHelper.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "model/alliance/UnionProxy.h"
#include "model/events/NewbieGuideDataMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "model/settings/SetDataMgr.h"
#include "model/social/MailNotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "protocol/Union.pb.h"
#include "state/UserDataMgr.h"
#include "ui/DotMgr.h"
#include "util/DataUtil.h"

namespace KorvGame {

// A button with a badge that sends a notification. For scripts: the hub's own buttons are fixed nodes.
class UnionMainItem : public UIBase {
 public:
  void OnInit() override {
    HOTFIX(this);
    // No badge until UpdateMsgNum reports a number of at least 1.
    Trans()["NumSpr"].SetActiveSelf(false);
    Trans().Root().SetOnClick({this, &UnionMainItem::MyClickFunction});
  }
  // Stores the notification as a name, which the click sends later; a script can so decide where
  // the button leads.
  void UpdateView(const std::string& titleKey, const std::string& notification) {
    HOTFIX(this, titleKey, notification);
    Caption(Trans()["titleLbl"], titleKey);
    msg = notification;
  }
  // Zero and negative numbers hide the badge. Its text is then left as it was, since nobody sees
  // it.
  void UpdateMsgNum(int num) {
    HOTFIX(this, num);
    Trans()["NumSpr"].SetActiveSelf(num >= 1);
    if (num >= 1) Trans()["NumSpr/NumLbl"].SetText(std::to_string(num));
  }
  void MyClickFunction() {
    HOTFIX(this);
    AppFacade::Instance()->SendByName(msg);
  }

 private:
  std::string msg;
};
KORV_COMPONENT(UnionMainItem)

class UnionMainWindow : public UnionFullScreen {
 public:
  // One notice for each way out of the hub. The window only broadcasts them; OpenHub binds each to
  // the mediator's method that leads on.
  static constexpr Notice<> notice_wnd{"notice_wnd"}, gift_wnd{"gift_wnd"}, shop_wnd{"shop_wnd"}, help_wnd{"help_wnd"},
      war_wnd{"war_wnd"}, contribution_wnd{"contribution_wnd"}, manor_wnd{"manor_wnd"}, mail_wnd{"mail_wnd"},
      member_wnd{"member_wnd"}, replace_boss{"replace_boss"};
  static constexpr Notice<int> manage_wnd{"manage_wnd"};  // the player's grade

  void OnInit() override;
  void Started() override;
  void UpdateView(const UnionInfo& info);
  std::string UpdateNoticeView(const std::string& announce);  // its first line

  void OnBtnGiftWnd() {
    HOTFIX(this);
    Broadcast(gift_wnd);
  }
  void OnBtnShopWnd() {
    HOTFIX(this);
    Broadcast(shop_wnd);
  }
  void OnBtnHelpWnd() {
    HOTFIX(this);
    Broadcast(help_wnd);
  }
  void OnBtnWarWnd() {
    HOTFIX(this);
    Broadcast(war_wnd);
  }
  void OnBtnContribution() {
    HOTFIX(this);
    Broadcast(contribution_wnd);
  }
  void OnReplaceBoss() {
    HOTFIX(this);
    Broadcast(replace_boss);
  }
  void OnBtnManorWnd() {
    HOTFIX(this);
    Broadcast(manor_wnd);
  }
  void OnBtnAllMailWnd() {
    HOTFIX(this);
    Broadcast(mail_wnd);
  }
  void OnBtnMemberWnd() {
    HOTFIX(this);
    Broadcast(member_wnd);
  }
  void OnBtnNoticeWnd() {
    HOTFIX(this);
    Broadcast(notice_wnd);
  }
  void OnBtnShop() {  // for scripts: no node is bound to it
    HOTFIX(this);
    OnBtnShopWnd();
  }
  void OnBtnManagerWnd();

 private:
  void InitItems();
  void InitUnionGiftNum();
  void InitUnionHelpNum();
  void InitUnionWarNum();
  void InitBadge(const char* parent, const char* key, int count);
};
KORV_COMPONENT(UnionMainWindow)

namespace {

// Ties a button's node to the label below it, the key of its text and the method that a tap calls.
struct HubButton {
  std::string path;
  const char *label, *key;
  void (UnionMainWindow::*onClick)();
};

// Read twice: OnInit binds the clicks and InitItems writes the captions. Another button needs an
// entry here, and for its method to lead anywhere, a notice that OpenHub binds as well.
const HubButton kHubButtons[] = {
    {"bgTex/unionBodySpr/uiGrid/unionGift", "giftNameLbl", "GiftName5", &UnionMainWindow::OnBtnGiftWnd},
    {"bgTex/unionBodySpr/uiGrid/unionShop", "shopNameLbl", "AllianceShop", &UnionMainWindow::OnBtnShopWnd},
    {"bgTex/unionBodySpr/uiGrid/unionHelp", "helpNameLbl", "AllianceToHelp", &UnionMainWindow::OnBtnHelpWnd},
    {"bgTex/unionBodySpr/uiGrid/unionWar", "warNameLbl", "AllianceWar", &UnionMainWindow::OnBtnWarWnd},
    {"bgTex/unionBodySpr/uiGrid/unionContribution", "contributionNameLbl", "AllianceDonate",
     &UnionMainWindow::OnBtnContribution},
    {"bgTex/unionBodySpr/uiGrid/replaceBossbution", "replaceNameLbl", "alliance_replace_button1",
     &UnionMainWindow::OnReplaceBoss},
    {"bgTex/fenGeSpr/unionManor", "manorNameLbl", "AllianceManor", &UnionMainWindow::OnBtnManorWnd},
    {"bgTex/fenGeSpr/unionAllMail", "mailNameLbl", "Mail", &UnionMainWindow::OnBtnAllMailWnd},
    {"bgTex/fenGeSpr/unionMember", "memberNameLbl", "AllianceMember", &UnionMainWindow::OnBtnMemberWnd},
    {"bgTex/fenGeSpr/unionManage", "managerNameLbl", "AllianceManager", &UnionMainWindow::OnBtnManagerWnd}};

}  // namespace

void UnionMainWindow::OnInit() {
  HOTFIX(this);
  InitTitleBar("bgTex/Top", "AllianceSet");
  // Has to follow InitTitleBar, which gives the back button its usual action; this one replaces
  // it.
  Trans()["bgTex/Top/BackButton"].SetOnClick(
      {this, &UnionMainWindow::OnCloseBtnClick});  // no window lies below the hub
  for (auto& button : kHubButtons) Trans()[button.path].SetOnClick({this, button.onClick});
  Trans()["bgTex/announcementSpr/announceItem/noticeBtn"].SetOnClick({this, &UnionMainWindow::OnBtnNoticeWnd});
  // The badge of the management button is drawn here and the other three in InitItems.
  InitBadge("bgTex/fenGeSpr/unionManage/manageSpr", "AllyMain_MgrBtn", UnionHelper::Instance()->MgrBtnNum());
}

void UnionMainWindow::Started() {
  HOTFIX(this);
  Caption(Trans()["bgTex/announcementSpr/announcementTitleLbl"], "Announcement", CaptionStyle::BoldCapitals);
  InitItems();
}

// The numbers come from UnionHelper, where the mediator stores gifts and calls for help even while
// no hub is open. A hub that opens later so starts with the current counts.
void UnionMainWindow::InitItems() {
  HOTFIX(this);
  InitUnionGiftNum();
  InitUnionHelpNum();
  InitUnionWarNum();
  for (auto& button : kHubButtons) Caption(Trans()[button.path][button.label], button.key, CaptionStyle::Bold);
}

void UnionMainWindow::InitUnionGiftNum() {
  HOTFIX(this);
  InitBadge("bgTex/unionBodySpr/uiGrid/unionGift/dotParent", "AllyMain_GiftIcon", UnionHelper::Instance()->giftNum);
}

void UnionMainWindow::InitUnionHelpNum() {
  HOTFIX(this);
  InitBadge("bgTex/unionBodySpr/uiGrid/unionHelp/dotParent", "AllyMain_HelpIcon", UnionHelper::Instance()->helpNum);
}

void UnionMainWindow::InitUnionWarNum() {
  HOTFIX(this);
  InitBadge("bgTex/unionBodySpr/uiGrid/unionWar/dotParent", "AllyMain_WarIcon", UnionHelper::Instance()->warNum);
}

// The key names the badge. ShowCount broadcasts new counts under the same names, so a key changed
// here has to be changed there too.
void UnionMainWindow::InitBadge(const char* parent, const char* key, int count) {
  HOTFIX(this, parent, key, count);
  DotMgr::Instance()->CreateOrRefreshDot(Trans()[parent].gameObject(), key, count);
}

// Writes the whole sheet from one record. It runs for the first answer and again for each later
// change, so it sets every text anew.
void UnionMainWindow::UpdateView(const UnionInfo& info) {
  HOTFIX(this, info);
  // Joins a caption and its value in one label, with the value in white: level 7 ends in ":
  // [FFFFFFFF]7[-]". The value is put between tags as it is, so names have to be escaped by the
  // caller.
  const auto captioned = [](const std::string& caption, const FormatArg& value) {
    return LocalizationMgr::ConcatLanguageText("{0} : {1}", caption, Format("[FFFFFFFF]{0}[-]", value));
  };
  const UITransform& sheet = Trans()["bgTex/msgBgSpr"];
  sheet["unionNameSpr/unionNameLbl"].SetText(Format("[B]{0}[-]", UnionFullName(info.short_name(), info.name())));
  // The caption's label now holds the value too, so the separate one is switched off. The level
  // below is treated the same way.
  sheet["unionBoss/unionBossLbl"].SetActiveSelf(false);
  // Title and name are both escaped first, so that only the added colour tags act as markup.
  sheet["unionBoss"].SetText(captioned(EscapeMarkup(UnionDataMgr::Instance()->GetUnionNormalGradeCall(UnionRGrade::R5)),
                                       EscapeMarkup(info.boss().name())));
  sheet["languageSpr"].SetSpriteName(UnionDataMgr::GetFlagNameByLanType(info.lang()));
  sheet["militarySpr/militaryLbl"].SetText(DataUtil::NumberFormat(info.power()));
  sheet["memberNumSpr/memberNumLbl"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}/{1}", info.cur_num(), info.max_num()));
  sheet["levelLbl/lvLbl"].SetActiveSelf(false);
  sheet["levelLbl"].SetText(captioned(UIUtil::XLAT("AllianceLevel"), info.level()));
  sheet["levelLbl/lvSdr/exeLbl"].SetText(
      LocalizationMgr::ConcatLanguageText("[B]{0}/{1}[-]", info.exp(), info.max_exp()));
  // Cut first and escaped afterwards. The other way round, the cut could fall inside an escaped
  // piece, and the width would be measured with characters that are not displayed.
  Trans()["bgTex/announcementSpr/announceItem/noticLbl"].SetText(EscapeMarkup(UpdateNoticeView(info.announce())));
  sheet["unionLogoSpr"].SetSpriteName(UnionDataMgr::GetFlagName(info.flag()));
  // Guards the division below. It stands at the end, so an alliance without a maximum still gets
  // all its texts and only the bar keeps its old value.
  if (!info.max_exp()) return Debuger::LogError("ExpNoZero");
  // The casts keep the fraction: 250 of 1000 fills a quarter of the bar.
  sheet["levelLbl/lvSdr"].SetProgressBarValue(float(info.exp()) / float(info.max_exp()));
}

// Sets nothing itself, despite its name: it returns the line and UpdateView writes it. Without the
// label there is no width to wrap to, and the text comes back whole.
std::string UnionMainWindow::UpdateNoticeView(const std::string& announce) {
  HOTFIX(this, announce);
  constexpr int kMargin = 80;
  const Label* label = Trans()["bgTex/announcementSpr/announceItem/noticLbl"].label();
  if (!label) return announce;
  // A copy, so that switching the markup off for measuring does not change the label. The notice
  // is still unescaped here, and its brackets have to count as plain characters.
  TextStyle style = label->Style();
  style.markup = false;
  // The margin leaves room for the dots: a label 600 wide wraps at 520.
  const std::string wrapped = WrapText(announce, style, label->Width() - kMargin);
  const size_t end = wrapped.find('\n');
  // The first break may come from wrapping or from the notice itself: "Meet at noon", a new line
  // and "Bring troops" give "Meet at noon...". A text that fits on one line gets no dots.
  return end == wrapped.npos ? wrapped : wrapped.substr(0, end) + "...";
}

void UnionMainWindow::OnBtnManagerWnd() {
  HOTFIX(this);
  // The grade comes from the player's own member record. While that is not there, the tap does
  // nothing.
  if (const auto me = UnionMemberDataCenter::Instance()->MyMemberMsg()) Broadcast(manage_wnd, me->normal_grade());
}

// ---- when it opens, and where it leads ----

class UnionMainMediator : public WindowMediator<UnionMainMediator, UnionMainWindow> {
 public:
  // Bound with the mediator and not with the hub, so that the counts go on being kept while the
  // hub is closed.
  UnionMainMediator() {
    On(UnionNotifyPublic::SHOW_UNION_MAIN_WND, &UnionMainMediator::HandleShowUnionMainWnd);
    On(UnionNotifyPublic::UNION_MAIN_INFO_RESP, &UnionMainMediator::HandleUpdateUnionMainView);
    On(UnionNotifyPublic::NET_INFO_CHANGE_PUSH, &UnionMainMediator::HandleUpdateUnionMainViewPush);
    On(UnionNotifyPublic::UPDATE_UNION_HELP_ITEM, &UnionMainMediator::UpdateHelpNum);
    On(NotifyPublic::UPDATE_UNION_GIFT_NUM, &UnionMainMediator::HandleUpdateUnionGiftNum);
    On(MapNotifyPublic::UnionFightNoticePush, &UnionMainMediator::HandleUnionFightNoticePushNum);
    On(NotifyPublic::LEAVE_UNION, &UnionMainMediator::LevelUnion);
  }

 private:
  // Asks for the alliance's data and opens nothing. The hub appears when the answer is announced.
  // While a request is still open, a second call sends none.
  void HandleShowUnionMainWnd() {
    HOTFIX(this);
    // Who has just joined may hear of it from two sides.
    if (!Net::IsOpen<PB::Proto::MyUnionReq>()) UnionProxy::Instance()->SendUnionReq();
  }
  // The answer to the request: opens the hub if needed, stores the record, draws it and may start
  // the guide.
  void HandleUpdateUnionMainView(const UnionInfoPtr& info) {
    HOTFIX(this, info);
    if (!View()) OpenHub();
    if (!info) return Debuger::LogError("UnionInfo is null");
    // Stored before the next call, which takes no argument and reads the record back from the data
    // manager.
    UnionDataMgr::Instance()->BasicData.info = info;
    HandleUpdateUnionMainViewPush();
    StartGuideOnce();
  }
  // Also runs by itself when a change is pushed. It then redraws an open hub, but never opens one.
  void HandleUpdateUnionMainViewPush() {
    HOTFIX(this);
    if (const auto info = UnionDataMgr::Instance()->BasicData.info; info && View()) View()->UpdateView(*info);
  }
  void OpenHub() {
    HOTFIX(this);
    using M = UnionMainMediator;
    // The hub is opened through ChangeUI, where the gift, help and notice windows use OpenOnce.
    auto* hub =
        UIMgr::Instance()->ChangeUI<UnionMainWindow>(GameDefine::UIPathDefine::unionMainPanel, UIMgr::Layer::UI);
    if (!hub) return;
    // Hands the new hub to the mediator, so that View() can find it for the update that follows.
    // The notices are bound only here, once for each hub that is opened.
    Hold(hub);
    Hear(hub->gift_wnd, &M::OpenUnionGiftWnd);
    Hear(hub->shop_wnd, &M::OpenShopWnd);
    Hear(hub->help_wnd, &M::OpenUnionHelpWnd);
    Hear(hub->war_wnd, &M::OpenUnionWarWnd);
    Hear(hub->contribution_wnd, &M::OpendContributionWnd);
    Hear(hub->manor_wnd, &M::OpenUnionManorWnd);
    Hear(hub->mail_wnd, &M::OpenUnionMailWnd);
    Hear(hub->member_wnd, &M::OpenUnionMemberWnd);
    Hear(hub->manage_wnd, &M::OnManageBtn);
    Hear(hub->notice_wnd, &M::OpenNoticeWnd);
    Hear(hub->replace_boss, &M::OpenReplaceBossWnd);
  }
  // For everybody but the leader; a text of the settings remembers that it was begun.
  void StartGuideOnce() {
    HOTFIX(this);
    constexpr int kCustomGuide = 5, kWasBegun = 1;
    const auto me = UnionMemberDataCenter::Instance()->MyMemberMsg();
    // All three have to hold: the player's member record is there, he is not of the leader's
    // grade, and he belongs to an alliance.
    if (!me || me->normal_grade() == UnionRGrade::R5 || !UserDataMgr::Instance()->UnionID()) return;
    if (NewbieGuideDataMgr::Instance()->IsFinish(NewbieGuideDataMgr::kAllianceNode)) return;
    // A setting that was never written counts as an empty text. Both that and "0" mean that the
    // guide has not begun; any other text ends the method.
    const std::string begun = SetDataMgr::Instance()->GetContent(kWasBegun).value_or("");
    if (!begun.empty() && begun != "0") return;
    SendNotification(NotifyPublic::CUSTOM_GUIDE, kCustomGuide);
    // Written when the guide starts, not when it ends, so a guide that is broken off is not
    // started again from here.
    SetDataMgr::Instance()->SetContent(kWasBegun, "1");
  }
  // The message appears wherever the player is. He is led to the main window only if the hub is
  // open, so that other screens are not taken from him.
  void LevelUnion() {
    HOTFIX(this);
    ToastOfKey("Leave_Alliance_Tips");
    if (View()) SendNotification(NotifyPublic::SHOW_MAIN_WIN);
  }

  void HandleUpdateUnionGiftNum() {
    HOTFIX(this);
    // Counts, stores and broadcasts in one step. The stored number serves a hub that opens later,
    // the broadcast a badge that is already there.
    ShowCount("AllyMain_GiftIcon", UnionHelper::Instance()->giftNum = UnionGiftDataCenter::Instance()->GetAllGiftNum());
    SendNotification(NotifyPublic::REFRESH_UNION_NOTICE);
  }
  void UpdateHelpNum() {
    HOTFIX(this);
    // Counts only the calls of others, which are the ones the player can answer; his own are kept
    // in a separate collection.
    UnionHelper::Instance()->helpNum = int(UnionHelpDataMgr::Instance()->helpInfoDic.Size());
    SendNotification(NotifyPublic::REFRESH_UNION_NOTICE);
    ShowCount("AllyMain_HelpIcon", UnionHelper::Instance()->helpNum);
  }
  // Counts nothing itself, unlike the two above: it passes on the number that UnionHelper already
  // holds.
  void HandleUnionFightNoticePushNum() {
    HOTFIX(this);
    SendNotification(NotifyPublic::REFRESH_UNION_NOTICE);
    ShowCount("AllyMain_WarIcon", UnionHelper::Instance()->warNum);
  }
  // Reaches the badge by its key and not through the view, so it needs no check whether the hub is
  // open.
  void ShowCount(const char* badge, int count) {
    HOTFIX(this, badge, count);
    GlobalEventMgr::Instance()->Broadcast(DotMgr::DotSystemRefreshNotice, badge, count);
  }

  void OpenUnionGiftWnd() {
    HOTFIX(this);
    SendNotification(NotifyPublic::SHOW_UNION_GIFT_WIN);
  }
  void OpenShopWnd() {
    HOTFIX(this);
    SendNotification(UnionNotifyPublic::SHOW_UNION_SHOP_PANEL);
  }
  void OpenUnionHelpWnd() {
    HOTFIX(this);
    SendNotification(UnionNotifyPublic::SHOW_UNION_HELP_WND);
  }
  void OpenUnionWarWnd() {
    HOTFIX(this);
    SendNotification(MapNotifyPublic::ShowMassWnd);
  }
  void OpendContributionWnd() {
    HOTFIX(this);
    SendNotification(UnionNotifyPublic::SHOW_UNION_TECH_TREE_WND);
  }
  void OpenUnionManorWnd() {
    HOTFIX(this);
    SendNotification(MapNotifyPublic::ShowTerritoryWnd);
  }
  void OpenUnionMailWnd() {
    HOTFIX(this);
    SendNotification(MailNotifyPublic::ShowUnionMailWriteWindow);
  }
  // Differs from its neighbours in asking the server for the members directly, instead of sending
  // a notification to open a window.
  void OpenUnionMemberWnd() {
    HOTFIX(this);
    UnionProxy::Instance()->SendUnionMemberReq(0);
  }
  // Passes on the grade that came with the tap, so that the management window gets it together
  // with the call to open.
  void OnManageBtn(int grade) {
    HOTFIX(this, grade);
    SendNotification(UnionNotifyPublic::SHOW_UNION_MANAGE_WND, grade);
  }
  void OpenNoticeWnd() {
    HOTFIX(this);
    SendNotification(UnionNotifyPublic::SHOW_UNION_ANNOUNCEMENT_WND);
  }
  void OpenReplaceBossWnd() {
    HOTFIX(this);
    SendNotification(UnionNotifyPublic::SHOW_UNION_REPLACE_BOSS_WND);
  }
};
KORV_MEDIATOR(UnionMainMediator)

}  // namespace KorvGame
