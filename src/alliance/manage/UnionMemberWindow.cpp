// The members of an alliance by grade: the leader above, then four blocks that open and close.

#include "alliance/UnionWindow.h"
#include "core/NotifyPublic.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionHelper.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "state/UserDataMgr.h"
#include "util/ColorUtil.h"
#include "util/DataUtil.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {
namespace {

// Other alliances' own titles aren't known here.
std::string TitleInMemberList(int grade) {
  return EscapeMarkup(UnionMemberDataCenter::Instance()->IsOtherUnion()
                          ? UnionMemberDataCenter::GetRestsUnionNormalGradeCall(grade)
                          : UnionDataMgr::Instance()->GetUnionNormalGradeCall(grade));
}

}  // namespace

// One row of the list. It serves for the leader's fixed place as well as for the pooled rows of
// the grades, and the same object is filled again with other members. UpdateView must therefore
// set each state both ways, or traces of the former member would remain.
class UnionMemberItem : public FindNoder {
 public:
  void OnInit() override {
    HOTFIX(this);
    // The whole row and its button lead to the same handler. On the player's own row UpdateView
    // takes away both, the button by hiding it and the row by switching off its collider.
    Trans().Root().SetOnClick({this, &UnionMemberItem::OnMemberMsg});
    Trans()["memberSetBtn"].SetOnClick({this, &UnionMemberItem::OnMemberMsg});
  }
  void UpdateView(const UnionMemberPtr& member) {
    HOTFIX(this, member);
    // Kept for the click, which comes later and needs the id or the whole record.
    itemMemberMsg = member;
    Trans()["nameLbl"].SetText(UIUtil::GetBoldBBCodeString(Format("[b]{0}[-]", EscapeMarkup(member->name()))));
    Trans()["militarySpr/militaryLbl"].SetText(DataUtil::NumberFormat(member->power()));
    // Icon 0 counts as icon 1, so it gives "lingzhu01", as icon 1 does; icon 3 gives "lingzhu03".
    Trans()["iconFrameSpr/iconSpr"].SetSpriteName(Format("lingzhu0{0}", member->icon() ? member->icon() : 1));
    const bool isSelf = UserDataMgr::Instance()->IsSelf(member->id());
    Trans()["memberSetBtn"].SetActiveSelf(!isSelf);
    // For another alliance the row is shown lit and the login state isn't used.
    if (UnionMemberDataCenter::Instance()->IsOtherUnion())
      CandelaView();
    else
      OnLineView(member->login_state(), member->logout_time());
    if (BoxArea* area = Trans().Root().boxcollider()) area->SetEnabled(!isSelf);
  }

 private:
  void OnLineView(bool isOnline, int logoutTime) {
    HOTFIX(this, isOnline, logoutTime);
    constexpr Color kGrey{0.5f, 0.5f, 0.5f, 1}, kGreen{0, 1, 0, 1};
    // Both conditions must hold to hide who is online. A player of grade R2 whose castle is below
    // OpenLevel sees nothing of it, but at OpenLevel he does, and one of grade R4 sees it at any
    // castle level.
    if (UnionMemberDataCenter::Instance()->MyGrade() <= UnionRGrade::R3 &&
        UserDataMgr::Instance()->CastleLv() < UnionHelper::Instance()->OpenLevel)
      return CandelaView();
    if (isOnline) {
      CandelaView();
    } else {
      // The object as a whole is coloured before the labels, as in CandelaView, so that the
      // labels' own colours are set last.
      UIUtil::SetColor(Object(), ColorUtil::ToColor(0xC7C8C8));
      Trans()["militarySpr/militaryLbl"].SetColor(kGrey);
      Trans()["nameLbl"].SetColor(kGrey);
    }
    // CandelaView empties this label, so the text and its colour must be set after that call.
    Trans()["onLineLbl"].SetText(isOnline ? UIUtil::XLAT("Online") : DataUtil::GetTimeConvert(logoutTime));
    Trans()["onLineLbl"].SetColor(isOnline ? kGreen : kGrey);
  }
  // Lit, and without a word on who is online.
  void CandelaView() {
    HOTFIX(this);
    Trans()["onLineLbl"].SetText("");
    UIUtil::SetColor(Object(), Color{1, 1, 1, 1});
    Trans()["nameLbl"].SetColor(ColorUtil::ToColor(0xF5F0B7));
  }
  void OnMemberMsg() {
    HOTFIX(this);
    // A row not yet filled has no record, and one whose record has no id leads nowhere.
    // OnMemberResp puts a blank record in the leader's place when the answer names no leader.
    if (!itemMemberMsg || !itemMemberMsg->id()) return;
    // For a member of another alliance the id alone is sent, for one of the player's own the whole
    // record.
    if (UnionMemberDataCenter::Instance()->IsOtherUnion())
      AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_OTHER_LORD_DETAIL_WIN, itemMemberMsg->id());
    else
      AppFacade::Instance()->SendNotification(UnionNotifyPublic::SHOW_SET_UNION_MEMEBER_WND, itemMemberMsg);
  }

  UnionMemberPtr itemMemberMsg;
};
KORV_COMPONENT(UnionMemberItem)

// The head of one grade's block. It stays open or closed from one list to the next, and makes its rows only when they
// are to be seen.
class UnionMemberGradeItem : public FindNoder {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans().Root().SetOnClick({this, &UnionMemberGradeItem::OnMmeberLst});
  }
  void UpdateView(int grade) {
    HOTFIX(this, grade);
    const auto* members = UnionMemberDataCenter::Instance();
    const int total = members->GetRgNum(grade);
    member_lst = members->GetRgunionMmeber(grade);
    Trans()["RLbl"].SetText(TitleInMemberList(grade));
    // Another alliance shows its total twice, such as 12/12, since its online count isn't used.
    // The player's own shows those online first: 5 of 12 give 5/12.
    Trans()["RNumLbl"].SetText(
        Format("{0}/{1}", members->IsOtherUnion() ? total : members->GetRgOnlineNum(grade), total));
    // An open block with members stays open, and going through SetOpen also fills its rows with
    // the new list. A block that has lost its last member closes.
    SetOpen(Trans()["itemTable"].activeSelf() && !member_lst.empty());
  }
  // The references to the rows are dropped before itemTable is released, so the head holds none of
  // them afterwards. The window calls this for each head before it closes.
  void ReleaseRows() {
    HOTFIX(this);
    lstItem.clear();
    UIUtil::ReleaseUIObj(Trans()["itemTable"].gameObject());
  }

 private:
  void OnMmeberLst() {
    HOTFIX(this);
    // A grade without members can't be opened.
    if (member_lst.empty()) return;
    SetOpen(!Trans()["itemTable"].activeSelf());
    // The block has changed its height. The window hears this notice in UpdateTable and moves the
    // other blocks to fit.
    GlobalEventMgr::Instance()->Broadcast(UnionNotifyPublic::UPDATE_UNION_MEMEBER_WND);
  }
  void SetOpen(bool isOpen) {
    HOTFIX(this, isOpen);
    Trans()["itemTable"].SetActiveSelf(isOpen);
    if (SceneObject* arrow = Trans()["arrowsSpr"].gameObject()) arrow->SetLocalRotation({0, 0, isOpen ? -90.f : 0.f});
    // A closed block leaves its rows as they are, perhaps with old data. That does no harm to what
    // is seen, for opening it passes through RefreshItemLst first.
    if (!isOpen) return;
    RefreshItemLst();
    Nodes::LayOut(Trans()["itemTable"]);
  }
  void RefreshItemLst() {
    HOTFIX(this);
    // Rows are added up to the number of members and never taken away here. If a row can't be made
    // the method ends, as the list wouldn't grow and the loop would go on for ever.
    while (lstItem.size() < member_lst.size())
      if (!CreateDetailItem()) return;
    for (size_t i = 0; i < lstItem.size(); ++i) {
      // Spare rows are hidden and kept for a longer list. With 8 rows and 5 members, rows 0 to 4
      // are filled and rows 5 to 7 go dark.
      lstItem[i]->Object()->SetActive(i < member_lst.size());
      if (i < member_lst.size()) lstItem[i]->UpdateView(member_lst[i]);
    }
  }
  bool CreateDetailItem() {
    HOTFIX(this);
    auto* row =
        TakeFromPool<UnionMemberItem>(GameDefine::UIPathDefine::UnionMmeberItem, Trans()["itemTable"].gameObject());
    if (row) lstItem.push_back(row);
    return row;
  }

  std::vector<Ref<UnionMemberItem>> lstItem;
  UnionMemberDataCenter::Members member_lst;
};
KORV_COMPONENT(UnionMemberGradeItem)

class UnionMemberWindow : public UnionFullScreen {
 public:
  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("bgTex/Top", "AllianceMember");
    if (ScrollView* view = Trans()[myScrollView].scrollView())
      view->onStopped.Add({this, &UnionMemberWindow::OnStopped});
  }
  // The window listens only while it is enabled. Disabled clears the subscription, so that
  // enabling it again doesn't leave two and run UpdateTable twice for each notice.
  void Enabled() override {
    HOTFIX(this);
    _heard.Add(UnionNotifyPublic::UPDATE_UNION_MEMEBER_WND, {this, &UnionMemberWindow::UpdateTable});
  }
  void Disabled() override {
    HOTFIX(this);
    _heard.Clear();
  }
  void OnPreClose() override {
    HOTFIX(this);
    // The rows go back before the base class does its part of the closing, while the heads can
    // still be found.
    for (int grade = UnionRGrade::R4; grade >= UnionRGrade::R1; --grade)
      if (auto* head = HeadOf(grade)) head->ReleaseRows();
    UnionFullScreen::OnPreClose();
  }
  // Everything shown here is read from the data centre, so the answer must have been stored by
  // OnMemberResp before this is called.
  void UpdateView() {
    HOTFIX(this);
    const auto* members = UnionMemberDataCenter::Instance();
    Trans()["bgTex/Container/totalNumLbl"].SetText(
        Format("{0}:{1}/{2}", UIUtil::XLAT("AllianceMember02"), members->GetTotalNum(), members->UnionMaxNum1()));
    Trans()["bgTex/Container/R5TitleSpr/R5Lbl"].SetText(TitleInMemberList(UnionRGrade::R5));
    if (auto* leader = Trans()["bgTex/Container/R5item"].GetComponent<UnionMemberItem>())
      leader->UpdateView(members->BossUnionMmember());
    // R5 is missing from the loop because the leader has a row of his own above. A head makes rows
    // only if its block is open.
    for (int grade = UnionRGrade::R4; grade >= UnionRGrade::R1; --grade)
      if (auto* head = HeadOf(grade)) head->UpdateView(grade);
    // Filling the heads may change the height of the blocks, so they are placed after it.
    UpdateTable();
  }

 private:
  static constexpr const char* myScrollView = "bgTex/myScrollView";

  UnionMemberGradeItem* HeadOf(int grade) {
    HOTFIX(this, grade);
    // The number counts from R1 and is used twice in the path: a grade two above R1 gives
    // "Table/R3/R3TitleSpr".
    return Trans()[Format("bgTex/myScrollView/Table/R{0}/R{0}TitleSpr", grade - UnionRGrade::R1 + 1)]
        .GetComponent<UnionMemberGradeItem>();
  }
  // The view stays where the player left it, unless that is now past the end.
  void UpdateTable() {
    HOTFIX(this);
    constexpr float kSlack = 10, kSpring = 10;
    ScrollView* view = Trans()[myScrollView].scrollView();
    Table* blocks = Trans()["bgTex/myScrollView/Table"].table();
    if (!view || !blocks) return;
    // The order matters: the blocks are placed first, the bounds are measured from their new
    // places, and the tests below rely on those bounds.
    blocks->Reposition();
    view->UpdateBounds();
    if (!view->CanScroll(false)) return view->ResetPosition();
    // An offset of -6 lies within the slack and the view stays. One of -25 is past it, and a
    // spring moves the view by -25 in y.
    if (const float past = view->ConstrainOffset().y; past < -kSlack)
      SpringMover::Begin(view->Object(), view->Object()->LocalPosition() + Vec3{0, past, 0}, kSpring);
  }
  // A list too short to scroll can still be dragged from its place. When the movement stops it is
  // put back.
  void OnStopped() {
    HOTFIX(this);
    if (ScrollView* view = Trans()[myScrollView].scrollView(); !view->CanScroll(false)) view->ResetPosition();
  }

  Subscriptions _heard;
};
KORV_COMPONENT(UnionMemberWindow)

class UnionMemberMediator : public WindowMediator<UnionMemberMediator, UnionMemberWindow> {
 public:
  UnionMemberMediator() {
    On(UnionNotifyPublic::SHOW_UNION_MENMBER_WND, &UnionMemberMediator::OpenWnd);
    On(UnionNotifyPublic::UPDATE_UNION_MEMBER_VIEW_RESP, &UnionMemberMediator::OnMemberResp);
  }

 private:
  void OpenWnd(const PB::Proto::UnionMembersResp& resp) {
    HOTFIX(this, resp);
    // The data is stored first, because UpdateView at the end reads it from the data centre and
    // not from resp.
    OnMemberResp(resp);
    if (!View()) {
      if (!OpenOnce(GameDefine::UIPathDefine::unionMemberPanel, UIMgr::Layer::UI)) return;
    } else if (UnionMemberDataCenter::Instance()->Member_view_is_top()) {
      // The window is open and already on top of its own pair, so raising it is enough.
      RaiseView();
    } else {  // a lord's window was opened over it meanwhile
      UnionMemberDataCenter::Instance()->SetMember_view_is_top(true);
      UIMgr::Instance()->ShowUI(View());
    }
    View()->UpdateView();
  }
  // Replaces the whole stored list. It also answers UPDATE_UNION_MEMBER_VIEW_RESP by itself, and
  // then an open window isn't redrawn from here.
  void OnMemberResp(const PB::Proto::UnionMembersResp& resp) {
    HOTFIX(this, resp);
    auto* members = UnionMemberDataCenter::Instance();
    members->SetIs_member_update(false);
    // Without this the members of the new answer would be added to those of the last one, perhaps
    // of another alliance.
    members->ClearRgunionMmeber();
    // A blank leader takes the place of the former one, who would otherwise stay if the answer
    // held no member of grade R5.
    members->SetBossUnionMmember(std::make_shared<UnionMemberInfo>());
    for (auto& record : resp.normal_member()) {
      const UnionMemberPtr member = std::make_shared<UnionMemberInfo>(record);
      if (member->normal_grade() == UnionRGrade::R5) members->SetBossUnionMmember(member);
      // The leader goes into the list of his grade as well as into his own place.
      members->AddRgunionMmeber(member->normal_grade(), member);
    }
    // Sorting waits until all members are in their lists.
    members->PositionSort();
  }
};
KORV_MEDIATOR(UnionMemberMediator)

}  // namespace KorvGame
