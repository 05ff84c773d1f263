// The titles of single members. Nothing in the game opens this window or fills its list; scripts may.

#include "alliance/UnionWindow.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "model/alliance/UnionPermisssionDataCenter.h"
#include "model/alliance/UnionProxy.h"
#include "ui/LoopTool.h"

namespace KorvGame {

// A deputy who could hold a title.
class UnionSpecialGradeItem : public LoopItem {
 public:
  static inline int s_num = -1;
  int myNum = 0, PlayerId = 0;
  bool isSpecialGrade = false;

  void OnInit() override {
    HOTFIX(this);
    // The tap does not say which row it came from; the notification carries no data.
    Trans()["selectBtn"].SetOnClick(
        [] { AppFacade::Instance()->SendNotification(UnionNotifyPublic::UPDATE_UNION_SPECIAL_GRADE_BTN); });
  }
  void Enabled() override {
    // Listens only while enabled. Disabled clears the subscription, so a row out of use is not
    // called, and one that is enabled again does not listen twice.
    HOTFIX(this);
    _heard.Add(UnionNotifyPublic::UPDATE_UNION_SPECIAL_GRADE_ITEM, {this, &UnionSpecialGradeItem::OnRevoked});
  }
  void Disabled() override {
    HOTFIX(this);
    _heard.Clear();
  }
  void InitView(int index) override {
    HOTFIX(this, index);
    myNum = index;
    // The row's mark is registered under its index before the member is looked up, so it is there
    // even for an index without a member. The entries stay until the mediator's OnPreClose clears
    // them.
    UnionPermisssionDataCenter::Instance()->specialGradeItem.emplace(index,
                                                                     Trans()["selectBtn/selectSpr"].gameObject());
    const UnionMemberPtr member = UnionMemberDataCenter::Instance()->GetSpecialGradeData(index);
    // With no member for this index the texts and PlayerId are left as they were.
    if (!member) return;
    PlayerId = member->id();
    // The name is escaped so that brackets a player put into it are shown as text; the bold tags
    // around it are added afterwards and still work.
    Trans()["nameLbl"].SetText(Format("[B]{0}[-]", EscapeMarkup(member->name())));
    Trans()["militaryLbl"].SetText(std::to_string(member->power()));
    // While the button stands for dismissal no further deputy can be picked, so the row is shown
    // locked.
    OfferChoice(UnionPermisssionDataCenter::Instance()->IsRevocation() != SpecialGradeBtn::Revocation);
  }

 private:
  void OnRevoked() {
    HOTFIX(this);
    // After a dismissal the rows without a title can be picked again; those with one stay as they
    // are.
    if (!isSpecialGrade) OfferChoice(true);
  }
  // Taps and colour follow the flag, but the mark is hidden in either case: whenever the offer is
  // set anew, an earlier selection is dropped.
  void OfferChoice(bool isOffered) {
    HOTFIX(this, isOffered);
    UIUtil::SetBoxCollider(Trans()["selectBtn"].gameObject(), isOffered);
    Trans()["selectBtn"].SetColor(isOffered ? UIUtil::activeColor : UIUtil::deactiveColor);
    Trans()["selectBtn/selectSpr"].SetActiveSelf(false);
  }

  Subscriptions _heard;
};
KORV_COMPONENT(UnionSpecialGradeItem)

class UnionSpecialGradeWindow : public UnionFullScreen {
 public:
  static constexpr Notice<> modification_special_grade{"modification_special_grade"};

  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("bgTex/Top", "ModifyTitle");
    Relay("bgTex/affirmBtn", modification_special_grade);
    Caption(Trans()["bgTex/affirmBtn/affirmLbl"],
            UnionPermisssionDataCenter::Instance()->IsRevocation() == SpecialGradeBtn::Revocation ? "Dismissed"
                                                                                                  : "Appointment");
  }
  void Started() override {
    HOTFIX(this);
    UpdateViewTitle();
  }
  void UpdateViewTitle() {
    HOTFIX(this);
    Refresh(UnionMemberDataCenter::Instance()->SpecialGradeDicCount());
  }
  void Refresh(int count) { HOTFIX(this, count); }
  // Stores the mode, then makes the button match. With true it is usable and reads "Dismissed";
  // with false it reads "Appointment" and is grey. The mode lives in the data centre, where the
  // rows and the mediator read it.
  void UpdateBtn(bool revokes) {
    HOTFIX(this, revokes);
    UnionPermisssionDataCenter::Instance()->SetIsRevocation(revokes ? SpecialGradeBtn::Revocation
                                                                    : SpecialGradeBtn::Appoint);
    GrayOrHighlightBtn(!revokes, UIUtil::XLAT(revokes ? "Dismissed" : "Appointment"));
  }
  // Expects a text that is already translated, not a key.
  void GrayOrHighlightBtn(bool gray, const std::string& text) {
    HOTFIX(this, gray, text);
    UIUtil::SetBtnGray(Trans()["bgTex/affirmBtn"], gray);
    Trans()["bgTex/affirmBtn/affirmLbl"].SetText(text);
  }
};
KORV_COMPONENT(UnionSpecialGradeWindow)

class UnionSpecialGradeMediator : public WindowMediator<UnionSpecialGradeMediator, UnionSpecialGradeWindow> {
 public:
  UnionSpecialGradeMediator() {
    On(UnionNotifyPublic::SHOW_SPECIAL_GRADE_WND, &UnionSpecialGradeMediator::OpenWnd);
    On(UnionNotifyPublic::UNION_REVOCATION_GRADE_RESP, &UnionSpecialGradeMediator::OnRevoked);
    On(UnionNotifyPublic::UNION_APPOIN_GRADE_RESP, &UnionSpecialGradeMediator::OnAppointed);
    On(UnionNotifyPublic::UPDATE_UNION_SPECIAL_GRADE_BTN, &UnionSpecialGradeMediator::GrayOrHighlight);
  }

  int playerId = 0;  // whom the button means

  // The static number and the map of marks outlive the window, so both are reset here; otherwise
  // the next opening would begin with entries pointing into the closed one. The member list is
  // asked for again only if it was flagged as changed, and the base class closes last.
  void OnPreClose() override {
    HOTFIX(this);
    UnionSpecialGradeItem::s_num = -1;
    UnionPermisssionDataCenter::Instance()->specialGradeItem.clear();
    if (UnionMemberDataCenter::Instance()->Is_member_update()) UnionProxy::Instance()->SendUnionMemberReq(0);
    WindowMediator::OnPreClose();
  }

 private:
  void OpenWnd() {
    HOTFIX(this);
    if (OpenOnce(GameDefine::UIPathDefine::unionSpecialGradePanel, UIMgr::Layer::UI))
      Hear(UnionSpecialGradeWindow::modification_special_grade, &UnionSpecialGradeMediator::ModificationSpecialGrade);
    WndInformation();
  }
  void WndInformation() { HOTFIX(this); }
  void GrayOrHighlight() { HOTFIX(this); }
  void ModificationSpecialGrade() {
    HOTFIX(this);
    // Sends only in dismissal mode and only for a real player: an id of 0 means nobody.
    if (UnionPermisssionDataCenter::Instance()->IsRevocation() == SpecialGradeBtn::Revocation && playerId)
      UnionProxy::Instance()->SendRevocationSpecialGradeReq(playerId);
  }
  void OnRevoked() {
    HOTFIX(this);
    if (!View()) return;
    // The mode flips with each answer: if it was Appoint the argument is true and it becomes
    // Revocation, otherwise it becomes Appoint. This comes before the broadcast, so the rows that
    // react to it find the new mode in place.
    View()->UpdateBtn(UnionPermisssionDataCenter::Instance()->IsRevocation() == SpecialGradeBtn::Appoint);
    GlobalEventMgr::Instance()->Broadcast(UnionNotifyPublic::UPDATE_UNION_SPECIAL_GRADE_ITEM);
  }
  void OnAppointed() {
    HOTFIX(this);
    if (!View()) return;
    // The message is raised before the window is told to go back, since the view should not be
    // used after that call.
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("SuccessfulAppointment"), MB::CONFIRM);
    View()->OnBackBtnClick();
  }
};
KORV_MEDIATOR(UnionSpecialGradeMediator)

}  // namespace KorvGame
