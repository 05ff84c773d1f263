/*
 * Shows the lord's talents page by page and starts the requests that unlock, activate or reset a
 * page. Each list from the server makes the mediator open the window and run InitWindow, which
 * copies the chosen page from the data center and redraws trees, points, buttons and prices. A tap
 * on an open page changes that shared choice and redraws without a request. Paid actions ask the
 * player first and then reach the proxy, directly or by a notification that the mediator answers.
 */
#include <algorithm>
#include <array>

#include "config/ItemTables.h"
#include "config/LordTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "core/OpenRequest.h"
#include "model/military/TroopsInfo.h"
#include "model/player/LordTalentDataCenter.h"
#include "model/player/LordTalentProxy.h"
#include "model/shop/VIPDataMgr.h"
#include "net/NetSocketMgr.h"
#include "player/ItemPrice.h"
#include "player/PlayerWindow.h"
#include "player/talents/LordTalentItem.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/BaseUtil.h"
#include "util/StrUtil.h"
#include "widgets/Nodes.h"
#include "widgets/Tabs.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

// The lord's talents: three pages, each with the same three trees.
class LordTalentWindow : public PlayerPage {
 public:
  void OnInit() override;
  void OnPreClose() override;
  void InitWindow();
  void UpdateRemainPoint();
  void UpdateActiveGroup();
  void ShowInitiativeSkillDetail(int id);

 private:
  static constexpr const char* Trees[] = {"Bottom/Fight", "Bottom/Growth", "Bottom/Assist"};

  void ReleaseToPool();
  void InitTrees();
  void InitPrices();
  void UpdateGroupBtn();
  void GroupLockView(int GroupID, bool isOpen);
  void OnTalentButtonClick(int tree);
  void OnTalentGroupClick(int GroupID);
  bool MeetsConditions(int GroupID, const TalentGroupTypePB& page);
  void OnResetButtonClick();
  void OnActiveButtonClick();
  // Takes an index from 0 to 2 as in Trees, whereas the tables number the trees from 1.
  UITransform NodesOf(int tree) {
    HOTFIX(this, tree);
    return Trans()[Trees[tree]]["ScrollviewBG/ScrollView/ItemContainer"];
  }

  // The page on view, copied from the data center by InitWindow. It need not be the active page.
  int curGroup = 0;
  // Empty until InitPrices has read a price; without one the activate button does nothing.
  std::optional<int> activationPrice;
  ItemPrice resetPrice;
  std::array<bool, 3> isTreeShown{};  // it has been moved to its start
};
KORV_COMPONENT(LordTalentWindow)

namespace {

// Splits a constant's text at the commas, so "3,500" gives 3 and 500.
std::vector<int> TalentConstant(const char* name) {
  return LordTalentItem::Numbers(Helper::GetArgsText(name), ",");
}

}  // namespace

void LordTalentWindow::OnInit() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "Talent_Title1");
  // Pages are numbered from 1 and trees from 0, so the first pass sets up TalentGroup1 and
  // Trees[0]. The lambdas copy i, since the loop is over by the time of a click.
  for (int i = 0; i < 3; ++i) {
    const UITransform& page = Trans()["Middle/TalentGroup" + std::to_string(i + 1)];
    page["NameLabel"].SetText(UIUtil::XLAT("Talent_Name_" + std::to_string(i + 1), true, true));
    page.SetOnClick({this, [this, i] { OnTalentGroupClick(i + 1); }});
    Trans()[Trees[i]].SetOnClick({this, [this, i] { OnTalentButtonClick(i); }});
  }
  Trans()["Middle/Container/ActivingLabel"].SetText(UIUtil::XLAT("Talent_Txt1", true));
  Trans()["Middle/Container/ResetButton/Label"].SetText(UIUtil::XLAT("TalentDesc_05"));
  Trans()["Middle/Container/ActiveButton/Label"].SetText(UIUtil::XLAT("TalentDesc_06"));
  Trans()["Middle/Container/ResetButton"].SetOnClick({this, &LordTalentWindow::OnResetButtonClick});
  Trans()["Middle/Container/ActiveButton"].SetOnClick({this, &LordTalentWindow::OnActiveButtonClick});
}

void LordTalentWindow::OnPreClose() {
  HOTFIX(this);
  ReleaseToPool();
  // The data center outlives the window, so the chosen page and a jump still waiting are cleared
  // here.
  LordTalentDataCenter::Instance()->curGroupID = 0;
  LordTalentDataCenter::Instance()->isInitiativeSkillShow = false;
  PlayerPage::OnPreClose();
}

void LordTalentWindow::ReleaseToPool() {
  HOTFIX(this);
  for (int tree = 0; tree < 3; ++tree) UIUtil::ReleaseUIObj(NodesOf(tree).gameObject());
}

void LordTalentWindow::InitWindow() {
  HOTFIX(this);
  // InitTrees only adds nodes, so the old ones must go first or each redraw would put another set
  // on top.
  ReleaseToPool();
  // Has to come before the calls below, which all work on curGroup or on what belongs to it.
  curGroup = LordTalentDataCenter::Instance()->curGroupID;
  InitTrees();
  UpdateRemainPoint();
  UpdateActiveGroup();
  UpdateGroupBtn();
  InitPrices();
  // Holds only on the first run of a window. Later redraws keep the tree the player has selected.
  if (std::ranges::count(isTreeShown, true) == 0) OnTalentButtonClick(0);
}

void LordTalentWindow::InitTrees() {
  HOTFIX(this);
  using Center = LordTalentDataCenter;
  const auto* talents = Center::Instance();
  const int counts[] = {talents->GetFightTalentCount(), talents->GetGrowthTalentCount(),
                        talents->GetAssistTalentCount()};
  // Getters, counts and Trees are matched by index, so all three must keep the order fight,
  // growth, assist.
  constexpr Center::Talent (Center::*rowAt[])(int) const = {
      &Center::GetFightTalentDataByIndex, &Center::GetGrowthTalentDataByIndex, &Center::GetAssistTalentDataByIndex};
  std::vector<int> levels = talents->GetTalentTypeNumList(curGroup);
  // A shorter list is filled up with zeros. Both the comparison with three zeros and levels[tree]
  // below rely on three entries.
  levels.resize(3);
  UIUtil::SetBtnGray(Trans()["Middle/Container/ResetButton"], levels == std::vector{0, 0, 0});  // nothing to forget
  for (int tree = 0; tree < 3; ++tree) {
    for (int i = 0; i < counts[tree]; ++i)
      if (auto* node =
              TakeFromPool<LordTalentItem>(GameDefine::UIPathDefine::LordTalentItem, NodesOf(tree).gameObject()))
        node->InitItem((talents->*rowAt[tree])(i));
    // The keys run from Talent_Title2 to Talent_Title4, because Talent_Title1 is the title of the
    // window itself.
    Trans()[Trees[tree]]["NameLabel"].SetText(
        LocalizationMgr::ConcatLanguageText(UIUtil::XLAT("Talent_Title" + std::to_string(tree + 2), true, true),
                                            LocalizationMgr::ConcatLanguageText("X", std::to_string(levels[tree]))));
  }
}

void LordTalentWindow::InitPrices() {
  HOTFIX(this);
  // The price is the second number, so a constant with fewer than two leaves activationPrice
  // unchanged.
  if (const auto price = TalentConstant("activation_price"); price.size() > 1) {
    activationPrice = price[1];
    Trans()["Middle/Container/ActiveButton/GoldSpr/GoldNum"].SetText(std::to_string(price[1]));
  }
  const auto reset = TalentConstant("talent_reset");
  // The first number is the id of the item that pays for a reset. An empty constant passes null,
  // and the labels are filled only if the price is known.
  resetPrice = ItemPrice(reset.empty() ? nullptr : TableDataMgr::GetTable<ItemTable>()->GetData(reset[0]));
  if (!resetPrice.IsKnown()) return;
  const UITransform& button = Trans()["Middle/Container/ResetButton"];
  // Either the gold price or the item count is shown: with 2 items held the count 2 appears and
  // the gold is hidden, with none it is the other way round.
  button["GoldSpr"].SetActiveSelf(resetPrice.Held() == 0);
  button["GoldSpr/GoldNum"].SetText(std::to_string(resetPrice.Shown()));
  button["ResetProp"].SetActiveSelf(resetPrice.Held() > 0);
  button["ResetProp/PropNum"].SetText(std::to_string(resetPrice.Held()));
}

void LordTalentWindow::UpdateRemainPoint() {
  HOTFIX(this);
  Trans()["Middle/Container/TalentPointLabel"].SetText(LocalizationMgr::ConcatLanguageText(
      UIUtil::XLAT("Talent_Txt2"), std::to_string(LordTalentDataCenter::Instance()->GetCurGroupTalentPoint(curGroup))));
}

void LordTalentWindow::UpdateActiveGroup() {
  HOTFIX(this);
  // Looking at a page does not activate it, so the page on view is compared with the active one to
  // choose between the label and the button.
  const bool isActive = curGroup == LordTalentDataCenter::Instance()->activeGroupID;
  Trans()["Middle/Container/ActivingLabel"].SetActiveSelf(isActive);
  Trans()["Middle/Container/ActiveButton"].SetActiveSelf(!isActive);
}

void LordTalentWindow::UpdateGroupBtn() {
  HOTFIX(this);
  const auto* talents = LordTalentDataCenter::Instance();
  GroupLockView(1, talents->isGroup1Open);
  GroupLockView(2, talents->isGroup2Open);
  GroupLockView(3, talents->isGroup3Open);
}

void LordTalentWindow::GroupLockView(int GroupID, bool isOpen) {
  HOTFIX(this, GroupID, isOpen);
  const UITransform& button = Trans()["Middle/TalentGroup" + std::to_string(GroupID)];
  button["LockSpr"].SetActiveSelf(!isOpen);
  // Only a page that is both open and on view keeps its full color.
  UIUtil::SetBtnGray(button, !isOpen || GroupID != curGroup, /*isBoxcollider=*/true);
  if (Label* name = button["NameLabel"].label()) {
    // Pivot and position change together: a locked page's name starts at its left edge at -55, an
    // open page's name is centered at 0.
    name->SetPivot(isOpen ? Pivot::Center : Pivot::Left);
    name->Object()->SetLocalPosition({isOpen ? 0.f : -55.f, 4, 0});
  }
}

// ---- trees ----

void LordTalentWindow::OnTalentButtonClick(int tree) {
  HOTFIX(this, tree);
  for (int i = 0; i < 3; ++i) {
    Trans()[Trees[i]]["HighLightSpr"].SetActiveSelf(i == tree);
    Trans()[Trees[i]]["ScrollviewBG"].SetActiveSelf(i == tree);
  }
  Tabs::Select(Trans()[Trees[tree]]);
  // std::exchange returns the old value, so a tree is moved to its start only the first time it is
  // shown and keeps its scroll position afterwards.
  if (!std::exchange(isTreeShown[tree], true))
    Nodes::ShowFromStart(NodesOf(tree), Trans()[Trees[tree]]["ScrollviewBG/ScrollView"]);
}

// Selects the tree that holds the talent and moves its nodes so that the talent comes into view. A
// talent without a row, a valid place or a tree from 1 to 3 is ignored.
void LordTalentWindow::ShowInitiativeSkillDetail(int id) {
  HOTFIX(this, id);
  const auto talent = TableDataMgr::GetTable<TalentTechTypeTable>()->GetData(id);
  const auto place = talent ? LordTalentItem::PlaceOf(*talent) : std::nullopt;
  if (!place || talent->tree() < 1 || talent->tree() > 3) return;
  OnTalentButtonClick(talent->tree() - 1);
  // The tree must be selected first, as its first showing moves it to its start and would undo
  // this offset. A talent at y -180 puts the container at 280, and 280 - 180 = 100, the same
  // height for each talent.
  if (SceneObject* nodes = NodesOf(talent->tree() - 1).gameObject()) nodes->SetLocalPosition({0, 100 - place->y, 0});
}

// ---- pages ----

namespace {
// Until the list after a paid change has come, the window shows what was before.
template <class TReq>
bool IsChanging() {
  return Net::IsOpen<TReq>() || Net::IsOpen<PB::Proto::TalentListReq>();
}
}  // namespace

// Page 1 has no conditions and no price. For pages 2 and 3 the conditions are checked first; then
// an open page is shown at once, and a closed one is offered for gold.
void LordTalentWindow::OnTalentGroupClick(int GroupID) {
  HOTFIX(this, GroupID);
  auto* talents = LordTalentDataCenter::Instance();
  if (GroupID == curGroup) return;
  const auto page = GroupID == 1 ? nullptr : talents->GetTalentGroupTypeDataByIndex(GroupID - 1);
  if (GroupID != 1 && (!page || !MeetsConditions(GroupID, *page))) return;
  if (GroupID == 1 || (GroupID == 2 ? talents->isGroup2Open : talents->isGroup3Open)) {
    talents->curGroupID = GroupID;
    // InitWindow takes the page from curGroupID, so that has to be set before this call.
    return InitWindow();
  }
  // Page 1 has returned above, so page cannot be null here. The cell openneed holds the kind of
  // payment and then the amount.
  const auto price = LordTalentItem::Numbers(page->openneed(), ",");
  if (price.size() < 2 || price[0] != ItemBaseType::Gold || IsChanging<PB::Proto::TalentUnlockGroupReq>()) return;
  UIMgr::Instance()
      ->MsgBox(StrUtil::FormatSafe(UIUtil::XLAT(GroupID == 2 ? "Talent_Txt7" : "Talent_Txt4"), price[1], GroupID),
               MB::NO_CANCEL_COMMON)
      .OnConfirm([GroupID] { LordTalentProxy::Instance()->SendTalentUnlockGroupReq(GroupID); });
}

// When it is false, the player has been told what he lacks.
bool LordTalentWindow::MeetsConditions(int GroupID, const TalentGroupTypePB& page) {
  HOTFIX(this, GroupID, page);
  enum { LordLevel = 1, VipLevel = 2 };
  auto conditions = BaseUtil::ToArray(page.opentree(), "|");
  // A cell with a single condition would leave conditions[1] out of range. The added empty text
  // becomes an empty list of numbers and so asks for nothing.
  conditions.resize(2);
  const auto first = LordTalentItem::Numbers(conditions[0], ","), second = LordTalentItem::Numbers(conditions[1], ",");
  const bool needsVip = second.size() > 1 && second[0] == VipLevel;
  // A cell "1,20|2,5" asks for lord level 20 and VIP level 5. A missing condition leaves 0 as the
  // level to reach. For page 2 the first number is taken as a lord level whatever its kind.
  const int level = first.size() > 1 && (GroupID == 2 || first[0] == LordLevel) ? first[1] : 0,
            vip = needsVip ? second[1] : 0;
  if (UserDataMgr::Instance()->Level() >= level && VIPDataMgr::Instance()->VipInfo()->level >= vip) return true;
  // Talent_Txt3 is given both levels and is used for page 3 even without a VIP condition;
  // Talent_Txt9 is given the lord level only.
  UIMgr::Instance()->MsgBox(needsVip || GroupID == 3
                                ? StrUtil::FormatSafe(UIUtil::XLAT("Talent_Txt3"), level, vip, GroupID)
                                : StrUtil::FormatSafe(UIUtil::XLAT("Talent_Txt9"), level, GroupID),
                            MB::NO_CANCEL_COMMON);
  return false;
}

void LordTalentWindow::OnResetButtonClick() {
  HOTFIX(this);
  if (resetPrice.IsKnown() && !IsChanging<PB::Proto::TalentResetReq>())
    resetPrice.Ask(
        UIUtil::XLAT("Talent_Txt6"), UIUtil::XLAT("Talent_Txt5"),
        [] { AppFacade::Instance()->SendNotification(NotifyPublic::CLICK_LORD_TALENT_RESET_BUTTON); },
        &Helper::GoldUnEnough);
}

void LordTalentWindow::OnActiveButtonClick() {
  HOTFIX(this);
  if (!activationPrice || Net::IsOpen<PB::Proto::TalentActivateReq>()) return;
  UIMgr::Instance()
      ->MsgBox(StrUtil::FormatSafe(UIUtil::XLAT("Talent_Txt7"), *activationPrice), MB::NO_CANCEL_COMMON)
      .OnConfirm([price = *activationPrice] {
        if (GoldHeld() >= price)
          AppFacade::Instance()->SendNotification(NotifyPublic::ACTIVE_LORD_TALENT_GROUP);
        else
          Helper::GoldUnEnough();
      });
}

// It is the server's list that opens the window, whoever has asked for it.
class LordTalentMediator : public WindowMediator<LordTalentMediator, LordTalentWindow> {
 public:
  LordTalentMediator() {
    On(NotifyPublic::SHOW_LORD_TALENT_WINDOW, &LordTalentMediator::HandleShowLordTalentWindow);
    On(NotifyPublic::SHOW_INITIATIVE_SKILL_DETAIL, &LordTalentMediator::HandleShowInitiativeSkillDetail);
    On(NotifyPublic::UPDATE_LORD_TALENT_SERVER_DATA, &LordTalentMediator::HandleUpdateLordTalentServerData);
    On(NotifyPublic::STUDY_LORD_TALENT_RESULT, &LordTalentMediator::HandleStudyLordTalentResult);
    On(NotifyPublic::ACTIVE_LORD_TALENT_RESP, &LordTalentMediator::HandleActiveLordTalentResp);
    On(NotifyPublic::CLICK_LORD_TALENT_RESET_BUTTON, &LordTalentMediator::HandleClickLordTalentResetButton);
    On(NotifyPublic::ACTIVE_LORD_TALENT_GROUP, &LordTalentMediator::HandleActiveLordTalentGroup);
  }

 private:
  // Opens no window: that happens when UPDATE_LORD_TALENT_SERVER_DATA arrives.
  void HandleShowLordTalentWindow() {
    HOTFIX(this);
    LordTalentDataCenter::Instance()->InitTalentData();
    SendNotification(NotifyPublic::OPEN_UI, 301);  // for the guide
  }
  void HandleShowInitiativeSkillDetail(int id) {
    HOTFIX(this, id);
    talentID = id;
    // Begin is handed the callback that lowers the flag again. While the flag is up, the next list
    // makes the window jump to talentID.
    list_.Begin([] { LordTalentDataCenter::Instance()->isInitiativeSkillShow = false; });
    LordTalentDataCenter::Instance()->isInitiativeSkillShow = true;
    LordTalentProxy::Instance()->SendQueryTalentListReq();
    HandleShowLordTalentWindow();
  }
  void HandleUpdateLordTalentServerData() {
    HOTFIX(this);
    OpenOnce(GameDefine::UIPathDefine::LordTalentPanel, UIMgr::Layer::UI);
    if (!View()) return;
    View()->InitWindow();
    // Taking the flag down as it is read makes the jump happen once; later lists only redraw.
    // InitWindow goes first, since on a new window it selects the first tree, which the jump then
    // replaces.
    if (std::exchange(LordTalentDataCenter::Instance()->isInitiativeSkillShow, false))
      View()->ShowInitiativeSkillDetail(talentID);
  }
  // Only the remaining points are refreshed here. The levels on the tree nodes change with the
  // next InitWindow.
  void HandleStudyLordTalentResult() {
    HOTFIX(this);
    if (View()) View()->UpdateRemainPoint();
  }
  void HandleActiveLordTalentResp() {
    HOTFIX(this);
    if (View()) View()->UpdateActiveGroup();
  }
  void HandleClickLordTalentResetButton() {
    HOTFIX(this);
    LordTalentProxy::Instance()->SendTalentResetReq();
  }
  void HandleActiveLordTalentGroup() {
    HOTFIX(this);
    LordTalentProxy::Instance()->SendTalentActivateReq();
  }

  int talentID = 0;  // to be brought into view
  OpenRequest list_;
};
KORV_MEDIATOR(LordTalentMediator)

}  // namespace KorvGame
