// What can be done with one member: the popup that the member list opens, the popup that sets a grade outright, and
// taking the place of a leader who stays away.

#include <optional>
#include <ranges>

#include "alliance/UnionWindow.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "model/alliance/UnionProxy.h"
#include "net/NetSocketMgr.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "util/BaseUtil.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "widgets/Captions.h"

namespace KorvGame {
namespace {

// After how long an absence of the leader a grade may take his place, and for what.
struct DeposeTerms {
  // The hours are compared with an absence in seconds, so they are multiplied by 3600 there; the
  // gold is the price that the player must own.
  int hours = 0, gold = 0;
};

// The constant holds R4's, then everybody else's: "1,168,1000|2,336,1000".
std::optional<DeposeTerms> DeposeTermsOf(int grade) {
  const TextTable entries = BaseUtil::ToTable(Helper::GetArgsText("ReplaceTheLord_Tips"), "|", ",");
  // For the example above, R4 reads the first entry and gets 168 hours and 1000 gold; another
  // grade reads the second and gets 336 hours and 1000 gold. The first number of an entry isn't
  // read, so the order of the entries is what counts.
  const size_t own = grade == UnionRGrade::R4 ? 0 : 1;
  DeposeTerms terms;
  // The sizes are tested before the fields are read. A missing entry, a short one or a field that
  // isn't a number all lead to the error below.
  if (own < entries.size() && entries[own].size() >= 3 && StrUtil::ReadInt(entries[own][1], terms.hours) &&
      StrUtil::ReadInt(entries[own][2], terms.gold))
    return terms;
  // Callers must be ready for no terms: the windows gray their button or show 0, and the mediator
  // stops.
  Debuger::LogError("ReplaceTheLord_Tips says nothing for the grade {0}", grade);
  return std::nullopt;
}

// Shared by both popups. The action runs on confirmation, so it must carry the id of the member
// itself. The name is escaped because it stands inside colour tags.
void AskToHandOver(const std::string& name, Action confirmed) {
  UIMgr::Instance()
      ->MsgBox(Format(UIUtil::XLAT("Leader_Exchange_P1"), Format("[F9A745FF]{0}[-]", EscapeMarkup(name))))
      .OnConfirm(std::move(confirmed));
}

// Escaped for the same reason as a name: the titles go into texts that contain markup.
std::string OwnGradeTitle(int grade) {
  return EscapeMarkup(UnionDataMgr::Instance()->GetUnionNormalGradeCall(grade));
}

}  // namespace

// ---- a grade, set outright ----

class UnionNormalGradeWindow : public Mediated<UIPopup> {
 public:
  // From R1 to R5.
  static constexpr Notice<> events[] = {Notice<>{"member"}, Notice<>{"elite"}, Notice<>{"elder"},
                                        Notice<>{"deputy_leader"}, Notice<>{"transfer_leader"}};

  // The events and the buttons are both indexed by the distance from R1, so a grade's button sends
  // the event at the same place.
  void OnInit() override {
    HOTFIX(this);
    for (int grade = UnionRGrade::R1; grade <= UnionRGrade::R5; ++grade)
      Relay(ButtonOf(grade), events[grade - UnionRGrade::R1]);
    // The leader's option is a transfer and shows no count, so it is written once here;
    // UpdateLabel is called for R1 to R4.
    LabelOf(UnionRGrade::R5)
        .SetText(LocalizationMgr::ConcatLanguageText("[B]{0}{1}[-]", OwnGradeTitle(UnionRGrade::R5),
                                                     UIUtil::XLAT("Transfer", false, true)));
  }
  // A cap of 0 stands for a grade to which the caps give no entry.
  void UpdateLabel(int grade, int count, int cap) {
    HOTFIX(this, grade, count, cap);
    LabelOf(grade).SetText(Format("[B]{0}({1}/{2}[-])", OwnGradeTitle(grade), count, cap));
  }
  void GrayOption(int grade, bool gray) {
    HOTFIX(this, grade, gray);
    using W = UnionNormalGradeWindow;
    // The row is the grade, the column the flag: false picks the first function, true the second.
    // For R3 and true that is row 2, column 1, GrayElderView. The grade must lie between R1 and
    // R5, as nothing checks the index.
    constexpr void (W::*kLooks[][2])() = {{&W::ReveaMemberView, &W::GrayMemberView},
                                          {&W::ReveaEliteView, &W::GrayEliteView},
                                          {&W::RevealElderView, &W::GrayElderView},
                                          {&W::RevealDeputyLaderView, &W::GrayDeputyLeaderView},
                                          {&W::RevealTransferLeaderView, &W::GrayTransferLeaderView}};
    (this->*kLooks[grade - UnionRGrade::R1][gray])();
  }

 private:
  // From here on the functions come in pairs, one pair for each grade, and are reached through the
  // table in GrayOption. A new grade needs a pair, a line in that table, an event and an entry in
  // kOptions.
  void GrayMemberView() {
    HOTFIX(this);
    UIUtil::SetBtnGray(Trans()[ButtonOf(UnionRGrade::R1)], true);
  }
  void ReveaMemberView() {
    HOTFIX(this);
    UIUtil::SetBtnGray(Trans()[ButtonOf(UnionRGrade::R1)], false);
  }
  void GrayEliteView() {
    HOTFIX(this);
    UIUtil::SetBtnGray(Trans()[ButtonOf(UnionRGrade::R2)], true);
  }
  void ReveaEliteView() {
    HOTFIX(this);
    UIUtil::SetBtnGray(Trans()[ButtonOf(UnionRGrade::R2)], false);
  }
  void GrayElderView() {
    HOTFIX(this);
    UIUtil::SetBtnGray(Trans()[ButtonOf(UnionRGrade::R3)], true);
  }
  void RevealElderView() {
    HOTFIX(this);
    UIUtil::SetBtnGray(Trans()[ButtonOf(UnionRGrade::R3)], false);
  }
  void GrayDeputyLeaderView() {
    HOTFIX(this);
    UIUtil::SetBtnGray(Trans()[ButtonOf(UnionRGrade::R4)], true);
  }
  void RevealDeputyLaderView() {
    HOTFIX(this);
    UIUtil::SetBtnGray(Trans()[ButtonOf(UnionRGrade::R4)], false);
  }
  void GrayTransferLeaderView() {
    HOTFIX(this);
    UIUtil::SetBtnGray(Trans()[ButtonOf(UnionRGrade::R5)], true);
  }
  void RevealTransferLeaderView() {
    HOTFIX(this);
    UIUtil::SetBtnGray(Trans()[ButtonOf(UnionRGrade::R5)], false);
  }
  // Parts of node paths, from R1 to R5 like the events. The spelling differs from theirs,
  // deputyLeader here and deputy_leader there, so neither can replace the other.
  static constexpr const char* kOptions[] = {"member", "elite", "elder", "deputyLeader", "transferLeader"};

  // R4, for example, gives bgSpr/deputyLeaderBtn. A grade outside R1 to R5 would read past the
  // array.
  static std::string ButtonOf(int grade) {
    HOTFIX(grade);
    return Format("bgSpr/{0}Btn", kOptions[grade - UnionRGrade::R1]);
  }
  // The option's name goes in twice: R2 gives bgSpr/eliteBtn/eliteLbl.
  UITransform LabelOf(int grade) {
    HOTFIX(this, grade);
    return Trans()[Format("bgSpr/{0}Btn/{0}Lbl", kOptions[grade - UnionRGrade::R1])];
  }
};
KORV_COMPONENT(UnionNormalGradeWindow)

// Also confirms every change of a grade to the player, whichever window asked for it.
class UnionNormalGradeMediator : public WindowMediator<UnionNormalGradeMediator, UnionNormalGradeWindow> {
 public:
  // The two replies are heard even while the window is closed, because the confirmations are shown
  // from here.
  UnionNormalGradeMediator() {
    On(UnionNotifyPublic::SHOW_UNION_NORMAL_GRADE_WND, &UnionNormalGradeMediator::OpenWnd);
    On(UnionNotifyPublic::MODIDY_PLAYER_NORMAL_GRADE_RESP, &UnionNormalGradeMediator::OnGradeChanged);
    On(UnionNotifyPublic::UNION_CHANGELE_LEADER_RESP, &UnionNormalGradeMediator::OnLeaderChanged);
  }

  // Public because UnionMemberSetMediator sets it to 0 when its window closes, after which the
  // next opening reads the member's record again.
  int memberNormalGrade = 0;  // as last known here, which may be newer than his record; 0: not known

 private:
  // Takes over the member to be changed, then draws. Opening it again for the same member keeps
  // what is known of his grade and of a pending change.
  void OpenWnd(const UnionMemberPtr& member) {
    HOTFIX(this, member);
    if (!member) return;
    // Listeners are added for a newly opened window alone, or one click would ask twice. Each
    // holds its own copy of the grade.
    if (OpenOnce(GameDefine::UIPathDefine::unionNormalGradePanel, UIMgr::Layer::UI))
      for (int grade = UnionRGrade::R1; grade <= UnionRGrade::R5; ++grade)
        View()->AddListener(View()->events[grade - UnionRGrade::R1],
                            {this, [this, grade] { RevocationSpecialGrade(grade); }});
    if (!View()) return;
    // The caps depend on the level of the alliance. If the table has no entry for that level, the
    // caps stored before remain.
    if (const auto caps =
            TableDataMgr::GetTable<UnionGradeNumTable>()->GetDataById(UnionDataMgr::Instance()->Info().level()))
      for (auto& cap : caps->num().kv()) UnionDataMgr::Instance()->AddUnionGradeNum(cap.key(), cap.value());
    // What was known or asked for belongs to the former member. This must happen before the next
    // line, which takes the grade from the record just when it is 0.
    if (member->id() != memberNormalGradeId) memberNormalGrade = modificationGrade = 0;
    if (!memberNormalGrade) memberNormalGrade = member->normal_grade();
    specialGrade = member->special_grade();
    memberNormalGradeId = member->id();
    memberName = member->name();
    // Handing over is open to the leader alone. UpdateGrayView stops at R4 and doesn't touch this
    // button.
    View()->GrayOption(UnionRGrade::R5, UnionMemberDataCenter::Instance()->MyGrade() != UnionRGrade::R5);
    UpdateGrayView();
  }
  // Redraws the options R1 to R4 from the counters, so it runs again after these have moved.
  void UpdateGrayView() {
    HOTFIX(this);
    if (!View()) return;
    const auto& caps = UnionDataMgr::Instance()->UnionGradeNum;
    for (int grade = UnionRGrade::R1; grade <= UnionRGrade::R4; ++grade) {
      const int count = *UnionMemberDataCenter::Instance()->GradeCounter(grade);
      const bool hasCap = caps.contains(grade);
      // A grade is out of reach when it is full or not below the player's own. For a player of R4,
      // R3 with 5 of 5 places taken is closed, with 4 of 5 it is open, and R4 is closed whatever
      // its count.
      const bool isBeyond =
          (hasCap && count >= caps.at(grade)) || UnionMemberDataCenter::Instance()->MyGrade() <= grade;
      View()->UpdateLabel(grade, count, hasCap ? caps.at(grade) : 0);
      // His present grade is always gray. R1 is exempt from the cap and the rank, so he can be set
      // back to it even if its count has reached the cap.
      View()->GrayOption(grade, grade == memberNormalGrade || (grade != UnionRGrade::R1 && isBeyond));
    }
  }

  // A title goes first, and stays gone whatever becomes of the change.
  void RevocationSpecialGrade(int grade) {
    // Without a title the change goes on at once. With one the player must confirm first, and a
    // transfer then asks him a second time in ChangeTo.
    HOTFIX(this, grade);
    if (!specialGrade) return ChangeTo(grade);
    UIMgr::Instance()
        ->MsgBox(UIUtil::XLAT("WhetherDismissed"))
        .OnConfirm({this, [this, grade] {
                      UnionProxy::Instance()->SendRevocationSpecialGradeReq(memberNormalGradeId);
                      ChangeTo(grade);
                    }});
  }
  // Notes the wish before anything is sent, because the replies are compared with it. For a
  // transfer it is noted even before the player confirms.
  void ChangeTo(int grade) {
    HOTFIX(this, grade);
    modificationGrade = grade;
    // The id is copied into the action, so opening the popup for somebody else can't redirect a
    // question that is still on the screen.
    if (grade == UnionRGrade::R5)
      return AskToHandOver(memberName,
                           [id = memberNormalGradeId] { UnionProxy::Instance()->SendTransferLeaderReq(id); });
    UnionProxy::Instance()->SendModifyPlayerNormalGradeReq(memberNormalGradeId, grade);
  }

  // The message is for each granted change, but the counters move just when the answered request
  // names this member and the grade asked for here. A promotion from the other popup with nothing
  // pending here gets the message alone.
  void OnGradeChanged() {
    HOTFIX(this);
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("SuccessfullyAdjusted"), MB::CONFIRM);
    const auto asked = Net::Answered<PB::Proto::ModifyPlayerNormalGradeReq>();
    if (asked && asked->player_id() == memberNormalGradeId && asked->normal_grade() == modificationGrade)
      MoveCounters();
  }
  // Here no request is compared: the counters move if the last wish noted in this popup was a
  // transfer.
  void OnLeaderChanged() {
    HOTFIX(this);
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("SuccessfulTransfer"), MB::CONFIRM);
    if (modificationGrade == UnionRGrade::R5) MoveCounters();
  }
  // Until the next list. A former leader becomes R1.
  void MoveCounters() {
    // The order matters. MinusNum needs the old grade and then overwrites it, AddNum still needs
    // the wish, and the redraw comes last to show the new counts. A change from R2 to R3 lowers R2
    // by one and raises R3 by one.
    HOTFIX(this);
    // With no wish pending there is nothing to move, so a second reply doesn't count the same
    // change twice.
    if (!modificationGrade) return;
    MinusNum();
    AddNum();
    modificationGrade = 0;
    UpdateGrayView();
  }
  // The old grade may have no counter, for instance when it was reset to 0, hence the test. The
  // grade is updated in any case.
  void MinusNum() {
    HOTFIX(this);
    if (int* before = UnionMemberDataCenter::Instance()->GradeCounter(memberNormalGrade)) --*before;
    memberNormalGrade = modificationGrade;
  }
  // After a transfer it is the former leader who enters a counted grade. If an R4 takes over,
  // MinusNum lowers R4 and this raises R1. The player no longer leads then, so the popup closes.
  void AddNum() {
    HOTFIX(this);
    const bool leads = modificationGrade == UnionRGrade::R5;
    ++*UnionMemberDataCenter::Instance()->GradeCounter(leads ? UnionRGrade::R1 : modificationGrade);
    if (leads && View()) CloseView();
  }

  // Copied from the member on opening, as the questions and the replies come later.
  int specialGrade = 0, memberNormalGradeId = 0;
  int modificationGrade = 0;  // asked for here, and not yet granted
  std::string memberName;
};
KORV_MEDIATOR(UnionNormalGradeMediator)

// ---- one member ----

class UnionMemberSetWindow : public Mediated<UIPopup> {
 public:
  // The last button of the member, expelling, sends either kicked_out_union or depose_union_boss,
  // depending on whom the window shows.
  static constexpr Notice<> player_message{"player_message"}, invite_to_base{"invite_to_base"},
      kicked_out_union{"kicked_out_union"}, depose_union_boss{"depose_union_boss"}, boss_make_over{"boss_make_over"},
      elevate_normal_grade{"elevate_normal_grade"}, lower_normal_grade{"lower_normal_grade"};

  void OnInit() override {
    HOTFIX(this);
    InitButton("playerMsg", "PlayerInformation", player_message);
    InitButton("inviteToBase", "inviteToBase", invite_to_base);
    InitButton("bossMakeOver", "Transfer", boss_make_over);
    InitButton("elevate", "PromotionUnionLevel", elevate_normal_grade);
    InitButton("lower", "DowngradeUnionLevel", lower_normal_grade);
    // The choice is made on the click, since the same window can be filled with another member by
    // UpdateView.
    Trans()[kickedOutUnionBtn].SetOnClick(
        {this, [this] { Broadcast(is_depose_view ? depose_union_boss : kicked_out_union); }});
  }
  // Fills the window for one member. It sets both looks of the expel button in full, so a window
  // that showed the leader before is right for an ordinary member too.
  void UpdateView(const UnionMemberInfo& member) {
    HOTFIX(this, member);
    const int grade = member.normal_grade(), own = UnionMemberDataCenter::Instance()->MyGrade();
    UpdatergLbl(grade);
    Trans()["bgSpr/nameSpr/nameLbl"].SetText(EscapeMarkup(member.name()));
    UpdateHeroTex(member.icon());
    is_depose_view = grade == UnionRGrade::R5;
    Caption(Trans()[kickedOutUnionBtn]["kickedOutUnionLbl"], is_depose_view ? "ReplaceTheLord" : "OutUnion",
            CaptionStyle::BoldCapitals);
    Trans()[kickedOutUnionBtn]["kickedOutUnionIcon"].SetSpriteName(is_depose_view ? "TY_QudaiR5" : "TY_ZhuChu");
    // For the leader it is enough that the terms can be read; grade, absence and gold are examined
    // after the click, with a message for each. For others the player must stand higher and hold
    // the permission: an R4 can expel an R3 with it, but not another R4.
    if (is_depose_view ? DeposeTermsOf(own).has_value()
                       : grade < own && UnionMemberDataCenter::Instance()->CheckPerms(Permission::DismissMembers))
      RevealKickedOutUnionView();
    else
      GrayKickedOutUnionView();
    UpdateChangeGdView(grade);
  }
  // A grade outside the known range gets the badge of R1, so that a sprite name is always formed
  // from a known grade.
  void UpdatergLbl(int grade) {
    HOTFIX(this, grade);
    const bool isKnown = grade >= UnionRGrade::R1 && grade <= UnionRGrade::R5;
    Trans()["bgSpr/playerGbSpr"].SetSpriteName(Format("Unionclass_{0}", isKnown ? grade : int(UnionRGrade::R1)));
  }
  // Only those below the player, and only to a grade that is still below his.
  void UpdateChangeGdView(int grade) {
    // Takes the grade as an argument because after a change it is newer than the member's record.
    HOTFIX(this, grade);
    const int own = UnionMemberDataCenter::Instance()->MyGrade();
    GraybossMakeOverBtn(own <= grade || own != UnionRGrade::R5);
    // Raising needs two steps of distance, so that the result is still below the player. An R4 may
    // raise an R2, as 4 - 2 = 2, but not an R3, as 4 - 3 = 1.
    UIUtil::SetBtnGray(Trans()["bgSpr/elevateBtn"], own - grade < 2 || grade == UnionRGrade::R4);
    UIUtil::SetBtnGray(Trans()["bgSpr/lowerBtn"], own <= grade || grade == UnionRGrade::R1);
  }
  void RevealKickedOutUnionView() {
    HOTFIX(this);
    UIUtil::SetBtnGray(Trans()[kickedOutUnionBtn], false);
  }
  void GrayKickedOutUnionView() {
    HOTFIX(this);
    UIUtil::SetBtnGray(Trans()[kickedOutUnionBtn], true);
  }
  // The default serves the moment after a transfer, when the button has to go gray whatever the
  // grades were.
  void GraybossMakeOverBtn(bool gray = true) {
    HOTFIX(this, gray);
    UIUtil::SetBtnGray(Trans()["bgSpr/bossMakeOverBtn"], gray);
  }

 private:
  static constexpr const char* kickedOutUnionBtn = "bgSpr/kickedOutUnionBtn";

  // Derives the paths from one name: playerMsg stands for the button bgSpr/playerMsgBtn and the
  // label playerMsgLbl inside it. A button that breaks this pattern, or whose caption changes, has
  // to be set up by hand.
  void InitButton(const char* name, const char* key, const Notice<>& event) {
    HOTFIX(this, name, key, event);
    Relay(Format("bgSpr/{0}Btn", name), event);
    Caption(Trans()[Format("bgSpr/{0}Btn/{0}Lbl", name)], key, CaptionStyle::BoldCapitals);
  }
  // The number is padded to two digits, so icon 7 ends in JS_LingZhu07.
  static std::string GetHeroTexPath(int icon) {
    HOTFIX(icon);
    return Format("Textures/PlayerAllImage/JS_LingZhu{0:D2}", icon);
  }
  void UpdateHeroTex(int icon) {
    HOTFIX(this, icon);
    ShowFigure(Trans()["bgSpr/heroTexture"], GetHeroTexPath(icon));
  }

  bool is_depose_view = false;  // he is the leader, who can't be expelled but replaced
};
KORV_COMPONENT(UnionMemberSetWindow)

class UnionMemberSetMediator : public WindowMediator<UnionMemberSetMediator, UnionMemberSetWindow> {
 public:
  // The reply to a change of grade is also heard by UnionNormalGradeMediator. That one shows the
  // message and moves the counters, this one redraws the member.
  UnionMemberSetMediator() {
    On(UnionNotifyPublic::SHOW_SET_UNION_MEMEBER_WND, &UnionMemberSetMediator::HandleShowUnionCreateWnd);
    On(UnionNotifyPublic::MODIDY_PLAYER_NORMAL_GRADE_RESP, &UnionMemberSetMediator::ChangeGd);
    On(UnionNotifyPublic::UNION_KICK_OUT_MEMBER_RESP, &UnionMemberSetMediator::UnionKickOutMember);
    On(UnionNotifyPublic::UPDATE_INITIATIVE_TRANSFER_LEADER, &UnionMemberSetMediator::UpdateTransferLeaderView);
    On(UnionNotifyPublic::DEPOSE_UNION_BOSS_RESP, &UnionMemberSetMediator::DeposeUnionBossResp);
  }

  // What was changed here reaches the list only now, if that is still open when it comes.
  void OnPreClose() override {
    HOTFIX(this);
    // The grade kept by the other popup ends with this visit; the next one starts from the record.
    UnionNormalGradeMediator::Instance()->memberNormalGrade = 0;
    // The list is requested just when something was changed and the player is still in an
    // alliance.
    if (UnionMemberDataCenter::Instance()->Is_member_update() && UserDataMgr::Instance()->UnionID())
      UnionProxy::Instance()->SendUnionMemberReq(0, [](const PB::Proto::UnionMembersResp& list) {
        // Tested when the reply arrives, not when the request is sent: the player may have closed
        // the list in between, and the notice asks to show it.
        if (UIMgr::Instance()->Find(GameDefine::UIPathDefine::unionMemberPanel))
          Notify(UnionNotifyPublic::SHOW_UNION_MENMBER_WND, list);
      });
    WindowMediator::OnPreClose();
  }

 private:
  void HandleShowUnionCreateWnd(const UnionMemberPtr& shown) {
    HOTFIX(this, shown);
    using M = UnionMemberSetMediator;
    if (!shown) return;
    // An open window is brought to the front and filled anew. Its listeners are already in place
    // and must not be added again.
    if (View()) {
      RaiseView();
    } else {
      if (!OpenOnce(GameDefine::UIPathDefine::unionMemberSetPanel, UIMgr::Layer::UI)) return;
      Hear(UnionMemberSetWindow::player_message, &M::OnPlayerMsgBtn);
      Hear(UnionMemberSetWindow::invite_to_base, &M::OnInviteToBaseBtn);
      Hear(UnionMemberSetWindow::kicked_out_union, &M::OnKickedOutUnionBtn);
      Hear(UnionMemberSetWindow::depose_union_boss, &M::OnDeposeUnionBoss);
      Hear(UnionMemberSetWindow::boss_make_over, &M::OnBossMakeOver);
      Hear(UnionMemberSetWindow::elevate_normal_grade, &M::OnElevateNormalGrade);
      Hear(UnionMemberSetWindow::lower_normal_grade, &M::OnLowerNormalGrade);
    }
    member = shown;
    // Starts from the record and then follows the confirmed changes, while the record itself is
    // left as it is.
    new_grade = member->normal_grade();
    View()->UpdateView(*member);
  }
  void Close() {
    HOTFIX(this);
    CloseView();
  }

  // The member's details are shown before this popup closes.
  void OnPlayerMsgBtn() {
    HOTFIX(this);
    if (!UserDataMgr::Instance()->IsSelf(member->id()) && UnionMemberDataCenter::Instance()->Is_member_update())
      UnionMemberDataCenter::Instance()->SetMember_view_is_top(false);
    ShowLordDetail(member->id());
    Close();
  }
  void OnInviteToBaseBtn() {
    HOTFIX(this);
    UnionProxy::Instance()->SendInviteTransToBaseReq(member->id());
  }

  // Counts from the last confirmed grade, not from the record. If he was R1 and has just been
  // raised to R2, the next click asks for R3.
  void OnElevateNormalGrade() {
    HOTFIX(this);
    AskForGrade(new_grade + 1);
  }
  void OnLowerNormalGrade() {
    HOTFIX(this);
    AskForGrade(new_grade - 1);
  }
  // Sends the wish without touching new_grade, so a refusal leaves the window as it is. The range
  // isn't checked here; UpdateChangeGdView grays the steps that don't apply.
  void AskForGrade(int grade) {
    HOTFIX(this, grade);
    transition_grade = grade;
    UnionProxy::Instance()->SendModifyPlayerNormalGradeReq(member->id(), grade);
  }
  void ChangeGd() {
    HOTFIX(this);
    using Asked = PB::Proto::ModifyPlayerNormalGradeReq;
    // The window is tested first, because member is empty until one has been opened. Replies about
    // other members are passed over; the second argument of Answered stands in if the request
    // can't be told.
    if (!View() || Net::Answered(&Asked::player_id, member->id()) != member->id()) return;
    // Takes the grade from the answered request, so a change made in the other popup for the same
    // member shows here as well.
    new_grade = Net::Answered(&Asked::normal_grade, transition_grade);
    View()->UpdatergLbl(new_grade);
    View()->UpdateChangeGdView(new_grade);
  }

  // The id is copied when the question is asked, so the confirmation expels the member named in
  // it, even if the window shows another by then.
  void OnKickedOutUnionBtn() {
    HOTFIX(this);
    UIMgr::Instance()
        ->MsgBox(Format(UIUtil::XLAT("EvictionAlliance_DoubleConfirm_Txt_P1"), EscapeMarkup(member->name())))
        .OnConfirm([id = member->id()] { UnionProxy::Instance()->SendUnionKickOutMemberReq(id); });
  }
  // The success is announced in any case, but the window closes just when the expelled member is
  // the one it shows.
  void UnionKickOutMember() {
    HOTFIX(this);
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("OutOfSuccess"), MB::CONFIRM);
    if (View() && Net::Answered(&PB::Proto::UnionKickOutMemberReq::id, member->id()) == member->id()) Close();
  }

  void OnBossMakeOver() {
    HOTFIX(this);
    AskToHandOver(member->name(), [id = member->id()] { UnionProxy::Instance()->SendTransferLeaderReq(id); });
  }
  // The toast appears for each such notice. If this member was the one asked about, he is shown as
  // the leader, and the buttons for transfer and expulsion are closed.
  void UpdateTransferLeaderView() {
    HOTFIX(this);
    ToastOfKey("Leader_Exchange_tips");
    if (!View() || Net::Answered(&PB::Proto::UnionChangeLeaderReq::id, member->id()) != member->id()) return;
    View()->GraybossMakeOverBtn();
    View()->GrayKickedOutUnionView();
    View()->UpdatergLbl(UnionRGrade::R5);
  }

  // Goes through the obstacles one by one and shows the first: too low a grade or a leader who is
  // online, too short an absence, too little gold. Just when none is left is the player asked to
  // confirm the price.
  void OnDeposeUnionBoss() {
    HOTFIX(this);
    const UnionMemberPtr leader = UnionMemberDataCenter::Instance()->BossUnionMmember();
    const auto terms = DeposeTermsOf(UnionMemberDataCenter::Instance()->MyGrade());
    if (!terms) return;
    // Both operands are made wide and signed by the cast, so a logout time ahead of the server's
    // gives a negative absence, which counts as too short.
    const int64_t away = int64_t(TimeDataMgr::Instance()->ServerTime()) - leader->logout_time();
    if (UnionMemberDataCenter::Instance()->MyGrade() < UnionRGrade::R3 || leader->login_state())
      UIMgr::Instance()->MsgBox(UIUtil::XLAT("ReplaceTheLord_Tips2"), MB::NO_CANCEL_COMMON);
    else if (away <= int64_t(terms->hours) * 3600)
      UIMgr::Instance()->MsgBox(Format(UIUtil::XLAT("ReplaceTheLord_Tips1_P2"), terms->hours), MB::NO_CANCEL_COMMON);
    else if (UnionProxy::Instance()->GetCurGold() < terms->gold)
      Helper::GoldUnEnough();
    else
      UIMgr::Instance()->MsgBox(Format(UIUtil::XLAT("ReplaceTheLord_Tips3_P1"), terms->gold)).OnConfirm([] {
        UnionProxy::Instance()->SendDeposeUnionBossReq();
      });
  }
  // Names the alliance, not the member, and then closes the popup.
  void DeposeUnionBossResp() {
    HOTFIX(this);
    UIMgr::Instance()->Toast(
        Format(UIUtil::XLAT("alliance_replace_txt3"), EscapeMarkup(UnionDataMgr::Instance()->Info().short_name())));
    Close();
  }

  // Stays set after the window closes, which is why the reply handlers test the window and not
  // this pointer.
  UnionMemberPtr member;
  int new_grade = 0;         // his, as the server last confirmed it
  int transition_grade = 0;  // as last asked for
};
KORV_MEDIATOR(UnionMemberSetMediator)

// ---- the leader's place, from the hub ----

// Only the server knows here how long the leader has been away.
class UnionReplaceBossPopupWnd : public Mediated<UIPopup> {
 public:
  static constexpr Notice<> replace_boss{"replace_boss"};

  void OnInit() override {
    HOTFIX(this);
    Trans()["bg/okBtn"].SetOnClick({this, &UnionReplaceBossPopupWnd::OnReplaceClock});
  }
  // Works out the terms on each start, as the player's grade may differ from the last time.
  void Started() override {
    HOTFIX(this);
    const int grade = UnionMemberDataCenter::Instance()->MyGrade();
    const auto deputy = DeposeTermsOf(UnionRGrade::R4), elder = DeposeTermsOf(UnionRGrade::R3);
    // The terms for both grades are read for the explanation, but just R4 and R3 may act on them.
    // Anybody else, the leader included, gets no terms: the button is gray, the price is hidden
    // and pay_num is 0.
    const auto own = grade == UnionRGrade::R4 ? deputy : grade == UnionRGrade::R3 ? elder : std::nullopt;
    pay_num = own ? own->gold : 0;
    Caption(Trans()["bg/okBtn/okBtnLabel"], "alliance_replace_button2");
    Trans()["bg/okBtn/goldSpr/goldLbl"].SetText(Format("X{0}", pay_num));
    Trans()["bg/okBtn/goldSpr"].SetActiveSelf(own.has_value());
    UIUtil::SetBtnGray(Trans()["bg/okBtn"], !own);
    Caption(Trans()["bg/title"], "alliance_replace_title", CaptionStyle::Bold);
    // Whole days, rounded down: 168 hours give 7, 336 give 14, and 100 would give 4. Terms that
    // can't be read show as 0.
    const auto days = [](auto& terms) { return Format("[D25555FF]{0}[-]", terms ? terms->hours / 24 : 0); };
    // The order of the arguments is fixed by the places in the localized text: R4 and its days, R3
    // and its days, then the two grades that have no terms here.
    Trans()["bg/explainLbl"].SetText(Format(UIUtil::XLAT("alliance_replace_txt1"), OwnGradeTitle(UnionRGrade::R4),
                                            days(deputy), OwnGradeTitle(UnionRGrade::R3), days(elder),
                                            OwnGradeTitle(UnionRGrade::R1), OwnGradeTitle(UnionRGrade::R2)));
  }

 private:
  // Gold is the one thing tested before the notice goes out; the absence isn't compared here.
  void OnReplaceClock() {
    HOTFIX(this);
    if (UnionProxy::Instance()->GetCurGold() < pay_num) return Helper::GoldUnEnough();
    Broadcast(replace_boss);
  }

  // Set in Started and read on the click, so the price tested is the one that was shown.
  int pay_num = 0;
};
KORV_COMPONENT(UnionReplaceBossPopupWnd)

class UnionReplaceBossPopupMediator : public WindowMediator<UnionReplaceBossPopupMediator, UnionReplaceBossPopupWnd> {
 public:
  UnionReplaceBossPopupMediator() {
    On(UnionNotifyPublic::SHOW_UNION_REPLACE_BOSS_WND, &UnionReplaceBossPopupMediator::OpenWindow);
  }

 private:
  // The listener is added with a newly opened window alone, so that one click sends one request.
  void OpenWindow() {
    HOTFIX(this);
    if (OpenOnce(GameDefine::UIPathDefine::UnionReplaceBossPopup, UIMgr::Layer::UI))
      Hear(UnionReplaceBossPopupWnd::replace_boss, &UnionReplaceBossPopupMediator::OnReplace);
  }
  // The same request as from the member's popup, but without a further question: the button
  // already shows the price.
  void OnReplace() {
    HOTFIX(this);
    UnionProxy::Instance()->SendDeposeUnionBossReq();
  }
};
KORV_MEDIATOR(UnionReplaceBossPopupMediator)

}  // namespace KorvGame
