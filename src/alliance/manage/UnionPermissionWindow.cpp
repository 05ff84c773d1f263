// Which of the four lower grades may do what. One button begins the editing, and sends the whole matrix at its end.

#include "alliance/UnionWindow.h"
#include "config/TableDataMgr.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "model/alliance/UnionPermisssionDataCenter.h"
#include "model/alliance/UnionProxy.h"
#include "ui/LoopTool.h"

namespace KorvGame {
namespace {

// Shows a matrix of permissions against the four lower grades and lets a player with the right to
// do so change it. The request goes out first, and its answer opens the window, fills the shared
// data centre and then draws the list. While the mediator's editing flag is set, a click on a cell
// changes the data centre alone; the second press of the button sends the result, and the reply
// closes the window. The window counts its rows from this function and each item reads its
// contents from it, so both must use the same list.
PermissionTable::Rows EditablePermissions() {
  constexpr int kLeaderDecides = 1;
  return TableDataMgr::GetTable<PermissionTable>()->GetDataByState(kLeaderDecides);
}

}  // namespace

class UnionPermissionWindow : public UnionFullScreen {
 public:
  static constexpr Notice<> modification_titles{"modification_titles"};

  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("bgTex/Top", "AlliancePermission");
    Trans()["bgTex/TitlesSpr/cashingBgSpr/Label"].SetText(UIUtil::XLAT("AlliancePermission", false, true));
    // The button's click is passed on as this notice, which the mediator hears; the window itself
    // holds no editing state.
    Relay(modificationBtn, modification_titles);
    permissionNum = int(EditablePermissions().size());
  }
  void OnNormalBtn() {
    HOTFIX(this);
    // The label number counts from 1 and the grade from R1: n = 3 puts the title of R1 + 2 into
    // labelR3.
    for (int n = 1; n <= 4; ++n)
      Trans()[Format("bgTex/TitlesSpr/cashingBgSpr/labelR{0}", n)].SetText(
          EscapeMarkup(UnionDataMgr::Instance()->GetUnionNormalGradeCall(UnionRGrade::R1 + n - 1)));
    // Starting the list makes its items draw their marks, so the data centre must be filled before
    // this method is called.
    Refresh(permissionNum);
  }
  void Refresh(int count) {
    HOTFIX(this, count);
    if (LoopTool* list = Trans()["bgTex/TitlesSpr/scrollView/loopTool"].loopTool()) list->Init(count);
  }
  void UpdateModificationView(bool isEditing) {
    HOTFIX(this, isEditing);
    Caption(Trans()[modificationBtn]["modificationLbl"], isEditing ? "ConfirmTheChanges" : "ModifyPermissions",
            CaptionStyle::BoldCapitals);
  }
  void GrayModificationBtn() {
    HOTFIX(this);
    Caption(Trans()[modificationBtn]["modificationLbl"], "NoModificationRights", CaptionStyle::BoldCapitals);
    UIUtil::SetButtonGray(Trans()[modificationBtn], true);
  }

 private:
  static constexpr const char* modificationBtn = "bgTex/fenGeSpr/modificationBtn";
  int permissionNum = 0;
};
KORV_COMPONENT(UnionPermissionWindow)

class UnionPermisssionMeditor : public WindowMediator<UnionPermisssionMeditor, UnionPermissionWindow> {
 public:
  UnionPermisssionMeditor() {
    On(UnionNotifyPublic::SHOW_UNION_PERMISSION_WND, &UnionPermisssionMeditor::AskForMatrix);
    On(UnionNotifyPublic::UNION_PERMISSION_RESP, &UnionPermisssionMeditor::OpenWnd);
    On(UnionNotifyPublic::REPAIR_PERMISSION_RESP, &UnionPermisssionMeditor::OnSaved);
  }

  // The items read this flag through the mediator's instance to decide whether a click on a cell
  // counts. It goes back to false when the window closes.
  bool modificationOrAffirm = false;  // editing

  // Changes that weren't sent are lost on closing. Resetting the flag as well makes the next
  // opening start by showing the matrix, with the first press beginning the editing.
  void OnPreClose() override {
    HOTFIX(this);
    UnionPermisssionDataCenter::Instance()->ClesrReq();
    modificationOrAffirm = false;
    WindowMediator::OnPreClose();
  }

 private:
  void AskForMatrix() {
    HOTFIX(this);
    // The old matrix is dropped before the request, so none of its marks can mix with those of the
    // answer.
    UnionPermisssionDataCenter::Instance()->ClesrReq();
    UnionProxy::Instance()->SendUnionPermisssionReq();
  }
  void OpenWnd(const PB::Proto::PermissionDistributeResp& resp) {
    HOTFIX(this, resp);
    // The listener is added only when OpenOnce succeeds. A second one on the same window would
    // flip the mode twice for one press, and so leave it unchanged.
    if (OpenOnce(GameDefine::UIPathDefine::unionPermissionPanel, UIMgr::Layer::UI))
      Hear(UnionPermissionWindow::modification_titles, &UnionPermisssionMeditor::ModificationPermisssion);
    if (!View()) return;
    JudjeIsPermission();
    // InitiDic must come before OnNormalBtn, whose list shows the marks straight from this data.
    UnionPermisssionDataCenter::Instance()->InitiDic(resp);
    View()->OnNormalBtn();
  }
  void JudjeIsPermission() {
    HOTFIX(this);
    if (UnionMemberDataCenter::Instance()->CheckPerms(Permission::ModifyUnionState))
      View()->UpdateModificationView(modificationOrAffirm);
    else
      View()->GrayModificationBtn();
  }
  void ModificationPermisssion() {
    HOTFIX(this);
    // The flag flips before it is used. The first press makes it true and the caption asks to
    // confirm; the second makes it false, restores the caption and sends the matrix.
    modificationOrAffirm = !modificationOrAffirm;
    View()->UpdateModificationView(modificationOrAffirm);
    if (!modificationOrAffirm) UnionProxy::Instance()->SendPermissionModifyReq();
  }
  void OnSaved() {
    HOTFIX(this);
    // The reply may come when the player has already closed the window, and then it is passed
    // over.
    if (!View()) return;
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("SuccessfullyChanged"), MB::CONFIRM);
    View()->OnBackBtnClick();
  }
};
KORV_MEDIATOR(UnionPermisssionMeditor)

// One permission, with a cell for each grade.
class UnionPermissionItem : public LoopItem {
 public:
  void OnInit() override {
    HOTFIX(this);
    PermissionLst = EditablePermissions();
    Trans()["r1Btn"].SetOnClick({this, &UnionPermissionItem::OnR1Btn});
    Trans()["r2Btn"].SetOnClick({this, &UnionPermissionItem::OnR2Btn});
    Trans()["r3Btn"].SetOnClick({this, &UnionPermissionItem::OnR3Btn});
    Trans()["r4Btn"].SetOnClick({this, &UnionPermissionItem::OnR4Btn});
  }
  void InitView(int index) override {
    HOTFIX(this, index);
    // The index counts from 1, so with 6 permissions 1 to 6 are taken, and index 1 reads element
    // 0.
    if (index < 1 || index > int(PermissionLst.size())) return;
    // Set for each index, not just switched on for the first, so an item that is shown again
    // further down loses the line.
    Trans()["casingLineSpr7"].SetActiveSelf(index == 1);
    // The permission's id is the key of all four cells, so it must be set before ShowMark looks
    // them up.
    itemNum = PermissionLst[index - 1]->id();
    Caption(Trans()["titlesNameLbl"], PermissionLst[index - 1]->desc());
    for (int grade = UnionRGrade::R1; grade <= UnionRGrade::R4; ++grade) ShowMark(grade);
  }

 private:
  void OnR1Btn() {
    HOTFIX(this);
    OnCell(UnionRGrade::R1);
  }
  void OnR2Btn() {
    HOTFIX(this);
    OnCell(UnionRGrade::R2);
  }
  void OnR3Btn() {
    HOTFIX(this);
    OnCell(UnionRGrade::R3);
  }
  void OnR4Btn() {
    HOTFIX(this);
    OnCell(UnionRGrade::R4);
  }
  void OnCell(int grade) {
    HOTFIX(this, grade);
    if (!UnionPermisssionMeditor::Instance()->modificationOrAffirm) return;
    // A click turns the right over: present, it is removed; absent, it is added. Nothing goes to
    // the server until the button is pressed again.
    if (UnionPermisssionDataCenter::Instance()->GetMemberData(0, grade, itemNum))
      UnionPermisssionDataCenter::Instance()->RemoveDic(0, grade, itemNum);
    else
      UnionPermisssionDataCenter::Instance()->AddDictionary(0, grade, itemNum);
    ShowMark(grade);
  }
  // The mark is read back from the data centre, not flipped by itself, so it can't differ from
  // what will be sent. A grade one above R1 uses "r2Btn/signR2Spr".
  void ShowMark(int grade) {
    HOTFIX(this, grade);
    Trans()[Format("r{0}Btn/signR{0}Spr", grade - UnionRGrade::R1 + 1)].SetActiveSelf(
        UnionPermisssionDataCenter::Instance()->GetMemberData(0, grade, itemNum));
  }

  PermissionTable::Rows PermissionLst;
  int itemNum = 0;
};
KORV_COMPONENT(UnionPermissionItem)

}  // namespace KorvGame
