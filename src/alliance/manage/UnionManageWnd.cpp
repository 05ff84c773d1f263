// The management menu: an entry for each thing that the player's permissions allow.

#include "alliance/UnionWindow.h"
#include "config/AllianceTables.h"
#include "config/TableDataMgr.h"
#include "model/alliance/UnionHelper.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "net/SocketController.h"
#include "ui/DotMgr.h"
#include "util/ComUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame {
namespace {

// An entry of the menu. Its index is a permission, but for the two that everybody sees.
struct UnionManageItem {
  // SetView takes from the server's list only the numbers above kDonations. A 1 or a 2 in that
  // list is therefore passed over, and these two entries come once, from CertainlyShowItem.
  enum Fixed { kMatrix = 1, kDonations = 2 };
  int Index;
  const char *Key, *Sprite;
  const Notice<>* opens;
};

// A permission needs a row here to get an entry in the menu. Each index must stand once, for
// FindManageItem stops at the first row that matches, and both the look of an entry and its click
// go through that search.
constexpr UnionManageItem itemsToal[] = {
    {Permission::ModifyFlag, "Banner", "LMqizhi", &UnionNotifyPublic::SHOW_UNION_SETFLAG_POPUP},
    {Permission::ModifyUnionName, "Name", "LMmingcheng", &UnionNotifyPublic::SHOW_UNION_SETNAME_POPUP},
    {Permission::ModifyUnionAbbreviation, "Referred", "LMjiancheng", &UnionNotifyPublic::SHOW_UNION_SETSHORTNAME_POPUP},
    {Permission::InvitedMembers, "Invite", "LMyaoqing", &UnionNotifyPublic::SHOW_UNIONMANAGEINVITE_WND},
    {Permission::RevisionUnionDeclaration, "Declaration", "LMxuanyan",
     &UnionNotifyPublic::SHOW_UNION_SETDECLARATION_POPUP},
    {Permission::AmendmentUnionNotice, "AmendmentUnionNotice", "LMxiugaigonggao",
     &UnionNotifyPublic::SHOW_UNION_SETANNOUNCEMENT_POPUP},
    {Permission::UpdateLanguage, "Language", "LMyuyan", &UnionNotifyPublic::SHOW_UNION_SETLANGUAGE_POPUP},
    {Permission::ModifyUnionSettings, "Recruit", "LMzhaomu", &UnionNotifyPublic::SHOW_UNION_SETCONDITION_POPUP},
    {Permission::QuitAlliance, "DropOut", "LMtuichu", &UnionNotifyPublic::SHOW_UNION_QUIT_POPUP},
    {Permission::ModifyTitle, "Title", "LMchengwei", &UnionNotifyPublic::SHOW_UNION_SETAPPELLATION_POPUP},
    {Permission::ApprovedMember, "ApprovedMember", "LMjiaru", &UnionNotifyPublic::SHOW_UNION_APPROVEMEMBER_POPUP},
    {UnionManageItem::kMatrix, "ModifyUnionState", "LMquanxiang", &UnionNotifyPublic::SHOW_UNION_PERMISSION_WND},
    {UnionManageItem::kDonations, "DonationRanking", "LMjuanxian", &UnionNotifyPublic::SHOW_UNION_DONATE_RANK_WINDOW}};

// The pointer leads into the constant table, so it stays valid as long as the program runs. An
// index without a row gives nullptr, which both callers test.
const UnionManageItem* FindManageItem(int index) {
  const auto found = std::ranges::find(itemsToal, index, &UnionManageItem::Index);
  return found == std::end(itemsToal) ? nullptr : found;
}

}  // namespace

// The mediator below opens this window and hands it the grade. The window builds its entries once,
// and a click sends the notice of the entry's row, so it needs to know nothing of the popups
// behind them.
class UnionManageWnd : public UnionFullScreen {
 public:
  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("mainBg/Top", "LMsetting");
  }

  // In the order of the server's list. It is built once: another list closes the window.
  void SetView(int grade) {
    HOTFIX(this, grade);
    // This test stands before _isBuilt is set, so a call refused here leaves the menu unbuilt and
    // a later call with a grade from R1 to R5 can still build it.
    if (grade < UnionRGrade::R1 || grade > UnionRGrade::R5 ||
        !TableDataMgr::GetTable<UnionNormalGradeTable>()->GetCount())
      return;
    // The exchange sets the flag and gives back its former value: false on the first call, which
    // goes on, and true on the second, which returns. Without it a second call would copy each
    // entry into the grid again.
    if (std::exchange(_isBuilt, true)) return;
    // Without a record of the player himself no permission is read, but the two fixed entries
    // still appear.
    if (const auto me = UnionMemberDataCenter::Instance()->MyMemberMsg())
      for (int permission : me->permission())
        if (permission > UnionManageItem::kDonations) InitItem(permission);
    // The fixed entries are added after the permissions, and the grid is laid out once, when all
    // copies are in it.
    CertainlyShowItem();
    Nodes::LayOut(Trans()["mainBg/secondBg/grid"]);
  }

 private:
  void CertainlyShowItem() {
    HOTFIX(this);
    InitItem(UnionManageItem::kMatrix);
    InitItem(UnionManageItem::kDonations);
  }
  void InitItem(int index) {
    HOTFIX(this, index);
    const UnionManageItem* item = FindManageItem(index);
    SceneObject* pattern = Trans()["mainBg/secondBg/item"].gameObject();
    // A permission that the table doesn't know is left out without a message, so the server may
    // send numbers that have no entry here.
    if (!item || !pattern) return;
    SceneObject* node = pattern->Copy(Trans()["mainBg/secondBg/grid"].gameObject());
    ComUtil::AttachIdentity(Trans()["mainBg/secondBg/grid"].gameObject(), node);
    node->SetName(Format("item{0}", index));
    const UITransform entry(node);
    // The click keeps the index by value and looks the row up again in ShowPoPup.
    entry.SetOnClick({this, [this, index] { ShowPoPup(index); }});
    Caption(entry["label"], item->Key, CaptionStyle::Bold);
    entry.SetSpriteName(item->Sprite);
    // The language entry is made like the others but stays hidden, so its row in the table gives
    // no visible button.
    entry.SetActiveSelf(index != Permission::UpdateLanguage);
    if (index != Permission::ApprovedMember) return;
    // The shift is added to the badge's present position: from (0, 0) it goes to (-10, -10), and a
    // second run on the same badge would take it to (-20, -20). It belongs here, where the entry
    // is newly made.
    if (DotCmp* badge =
            DotMgr::Instance()->CreateOrRefreshDot(node, "AllyMgr_ExaminBtn", UnionHelper::Instance()->toExaminNum))
      badge->Object()->SetLocalPosition(badge->Object()->LocalPosition() + Vec3{-10, -10, 0});
  }
  void ShowPoPup(int index) {
    HOTFIX(this, index);
    if (const UnionManageItem* item = FindManageItem(index)) AppFacade::Instance()->SendNotification(*item->opens);
  }

  bool _isBuilt = false;
};
KORV_COMPONENT(UnionManageWnd)

class UnionManageMediator : public WindowMediator<UnionManageMediator, UnionManageWnd> {
 public:
  UnionManageMediator() {
    On(UnionNotifyPublic::SHOW_UNION_MANAGE_WND, &UnionManageMediator::OpenUnionManageWindow);
    On(UnionNotifyPublic::UPDATE_UNION_PERMISSION_PUSH, &UnionManageMediator::UpdatePermissionPush);
  }

 private:
  void OpenUnionManageWindow(int grade) {
    HOTFIX(this, grade);
    OpenOnce(GameDefine::UIPathDefine::UnionManagePanel, UIMgr::Layer::UI);
    // This runs for a window that was already open too, where _isBuilt makes a repeated SetView do
    // nothing.
    if (View()) View()->SetView(grade);
  }
  // The window is closed rather than refilled, because SetView won't build twice. The player sees
  // his new entries when he opens the menu again.
  void UpdatePermissionPush() {
    HOTFIX(this);
    // A reconnection brings the rights again, and closes the window anyway.
    if (!View() || Net::SocketController::Instance()->IsReconnect()) return;
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("AllianceGradeChanged"), MB::NO_CANCEL_COMMON);
    CloseView();
  }
};
KORV_MEDIATOR(UnionManageMediator)

}  // namespace KorvGame
