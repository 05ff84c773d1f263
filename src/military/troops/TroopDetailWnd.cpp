// The whole army at a glance: its figures, the soldiers at home by type, and the traps.

#include "core/GameDefine.h"
#include "model/city/CityNotifyPublic.h"
#include "model/military/TroopDetailProxy.h"
#include "net/NetSocketMgr.h"
#include "protocol/Soldiers.pb.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/GameExtensions.h"
#include "widgets/Nodes.h"
#include "widgets/SoldierItem.h"

namespace KorvGame {

namespace {

// Presents the army as one scrolling table: overall figures, a tip line and a group of blocks for
// each soldier type, then the same for traps. Opening the window and a soldier push both go
// through the TroopDetails notification, which asks the server first; the answer then opens or
// refreshes the window. Items are copied from patterns in the table on first use and reused
// afterwards, so a refresh mostly changes texts and visibility. A tap on a block sends the
// soldier's details on to whoever shows them, and the borrowed row's info button uses the same
// helper.
void ShowSoldierDetail(int soldierID) {
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_SOLDIER_DETAIL,
                                          TrainDataMgr::Instance()->GetSoldierInfo(soldierID));
}

}  // namespace

// ---- what stands in it ----

// The army in figures.
class TDStaticItem : public FindNoder {
 public:
  void OnInit() override {
    HOTFIX(this);
    for (auto [node, key] : {std::pair("soldierKeyLbl", "Total number of soldiers"),
                             {"conKeyLbl", "TroopInfo_TotalUpkeep"},
                             {"marchKeyLbl", "Force"},
                             {"woundedKeyLbl", "Number of wounded soldier"},
                             {"hideKeyLbl", "HideNum"}})
      Trans()[node].SetText(UIUtil::XLAT(key) + " :");
  }
  void Refresh() {
    HOTFIX(this);
    const auto vo = TDMgr::Instance()->VO;
    // Without data the old values stay on show.
    if (!vo) return;
    // Joins a current value and its limit, so 3 of 5 reads 3/5.
    const auto of = [](int num, int max) {
      return LocalizationMgr::ConcatLanguageText("{0}/{1}", ToTS(num), ToTS(max));
    };
    Trans()["soldierValLbl"].SetText(ToTS(vo->SoldierTotalNum));
    Trans()["conValLbl"].SetText(ToTS(vo->FoodConsumption) + "/h");
    Trans()["marchValLbl"].SetText(of(vo->BattleTroopNum, vo->BattleTroopTotal));
    Trans()["woundedValLbl"].SetText(of(vo->CurrentHealNum, vo->CanHealMaxNum));
    Trans()["hideValLbl"].SetText(of(vo->PvtProp.num(), vo->PvtProp.max()));
  }
};
KORV_COMPONENT(TDStaticItem)

// One value with its name.
class TDTipItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void Refresh(const TipVO& VO) {
    HOTFIX(this, VO);
    // The bracket marks wrap the value alone, so the name keeps the label's own look.
    Trans()["lbl"].SetText(
        LocalizationMgr::ConcatLanguageText("{0} : {1}", VO.Name, Format("[F5F0B7FF]{0}[-]", VO.Val)));
  }
};
KORV_COMPONENT(TDTipItem)

// A block that leads to the soldier's details.
class TDSoldierItem : public SoldierItem {
 public:
  // TDGroupItem sets this anew on every refresh, because a block can pass from one soldier to
  // another.
  int SoldierID = 0;
  void OnInitEvent() override {
    HOTFIX(this);
    // The id is read when the block is tapped, so a reused block leads to the soldier it shows
    // now.
    Trans().Root().SetOnClick({this, [this] { ShowSoldierDetail(SoldierID); }});
  }
};
KORV_COMPONENT(TDSoldierItem)

// The blocks of one type; it keeps those that it has made.
class TDGroupItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void Refresh(const std::vector<SoldierInfo>& Lst) {
    HOTFIX(this, Lst);
    // The list only grows. A failed copy is stored as well, which lets the loop end, and is
    // skipped below.
    while (ItemLst.size() < Lst.size())
      ItemLst.push_back(Nodes::Copy<TDSoldierItem>(Trans()["itemSoldier"], Trans().Root()));
    for (size_t i = 0; i < ItemLst.size(); ++i) {
      if (!ItemLst[i]) continue;
      // Spare blocks are hidden rather than destroyed. With five made and three stacks, blocks 0
      // to 2 are filled and 3 and 4 are switched off.
      ItemLst[i]->Object()->SetActive(i < Lst.size());
      if (i >= Lst.size()) continue;
      ItemLst[i]->SoldierID = Lst[i].cfg_id();
      ItemLst[i]->Refresh(Lst[i], true);
    }
    // Laid out after the switching, since the number of visible blocks may have changed.
    Nodes::LayOut(Trans().Root());
  }

 private:
  std::vector<Ref<TDSoldierItem>> ItemLst;
};
KORV_COMPONENT(TDGroupItem)

// On the troop row that other windows borrow. Whoever places one says which soldier it shows.
class TroopDetailItemView : public Component {
 public:
  int SoldierID = 0;
  void Created() override {
    HOTFIX(this);
    UITransform(Object())["InfoBtn"].SetOnClick({this, &TroopDetailItemView::OnSoldierInfoBtnClick});
  }
  void OnSoldierInfoBtnClick() {
    HOTFIX(this);
    // Zero means that no soldier has been set, and the click then does nothing.
    if (SoldierID) ShowSoldierDetail(SoldierID);
  }
  void Settings(Fields& fields) override { fields("SoldierID", SoldierID); }
};
KORV_COMPONENT(TroopDetailItemView)

// ---- the window ----

enum class TDDetailType {
  Statics = 1,
  SoldierTip,
  // The four groups from here must stay consecutive and in the order of RefreshSoldierData,
  // because RefreshSoldierView adds the list index to this value. Index 2 gives 3 + 2 = 5, the
  // archers.
  InfantryGroup,
  CavalryGroup,
  ArcherGroup,
  ChariotGroup,
  TrapTip,
  TrapGroup
};
// Soldier has no pattern in CreateGO, which returns null for it; TDGroupItem copies the soldier
// blocks itself.
enum class TDItemType { Statics = 1, Tip, Group, Soldier, Seperate };

// Its items are made when they are first filled, and so stand in the order of RefreshBase.
class TroopDetailWnd : public Mediated<UIFullScreen> {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar("top/backBtn", "top/closeBtn");
    Nodes::OnEveryTap(Trans()["containerBottom/editBtn"], {this, &TroopDetailWnd::OnEditBtnClick});
  }
  void Started() override {
    HOTFIX(this);
    SetTitleName("top/nameLbl", "TroopDetails");
    Trans()["containerBottom/editBtn"].SetText(UIUtil::XLAT("DefaultTroops_modify", true, true));
  }

  void Create() {
    HOTFIX(this);
    Refresh();
    // Only the first filling scrolls to the start; Refresh leaves the player's place in the list
    // alone.
    Nodes::ScrollToStart(Trans()["containerSV/scrollview"]);
  }
  void Refresh() {
    HOTFIX(this);
    RefreshBase();
    // The table is laid out once all items are filled, and the touch area is fitted to the result.
    Nodes::LayOut(Trans()[table]);
    Nodes::FitTouchArea(Trans()[table], "avatarSpr");
  }

 private:
  // This node holds the patterns as well as the copies made from them.
  static constexpr const char* table = "containerSV/scrollview/table";

  void RefreshBase() {
    HOTFIX(this);
    RefreshStaticsView();
    RefreshComTipView();
    RefreshSoldierView();
    RefreshTrapTipView();
    RefreshTrapView();
  }
  void RefreshStaticsView() {
    HOTFIX(this);
    if (auto* item = GetScriptObj<TDStaticItem>(TDDetailType::Statics, TDItemType::Statics)) item->Refresh();
  }
  void RefreshComTipView() {
    HOTFIX(this);
    RefreshTipView(TDDetailType::SoldierTip, TDTipType::Soldier);
  }
  void RefreshTrapTipView() {
    HOTFIX(this);
    RefreshTipView(TDDetailType::TrapTip, TDTipType::Trap);
  }
  void RefreshTrapView() {
    HOTFIX(this);
    if (auto* traps = GetScriptObj<TDGroupItem>(TDDetailType::TrapGroup, TDItemType::Group))
      traps->Refresh(TDMgr::Instance()->GetLstBySoldierType(SoldierType::Trap));
  }
  void RefreshTipView(TDDetailType line, TDTipType type) {
    HOTFIX(this, line, type);
    if (auto* item = GetScriptObj<TDTipItem>(line, TDItemType::Tip))
      item->Refresh(TDMgr::Instance()->CreateTipVO(type));
  }
  std::vector<std::vector<SoldierInfo>> RefreshSoldierData() {
    HOTFIX(this);
    std::vector<std::vector<SoldierInfo>> stacks;
    // Empty lists are kept too, so that an index always stands for the same type.
    for (SoldierType type : {SoldierType::Infantry, SoldierType::Cavalry, SoldierType::Archer, SoldierType::Chariot})
      stacks.push_back(TDMgr::Instance()->GetLstBySoldierType(type));
    return stacks;
  }
  // A line stands between two groups that are shown.
  void RefreshSoldierView() {
    HOTFIX(this);
    const auto stacks = RefreshSoldierData();
    for (size_t i = 0; i < stacks.size(); ++i) {
      if (auto* group =
              GetScriptObj<TDGroupItem>(TDDetailType(int(TDDetailType::InfantryGroup) + i), TDItemType::Group)) {
        group->Object()->SetActive(!stacks[i].empty());
        // An empty list is passed on as well, so that blocks from an earlier refresh are hidden.
        group->Refresh(stacks[i]);
      }
      // There are four groups but only three lines, so nothing follows the chariots.
      if (i == _seperates.size()) break;

      // Looks past empty groups to any later one. With only infantry and archers, the line after
      // infantry shows, the one after the empty cavalry does not, and the one after archers has
      // nothing behind it: one line in all.
      const bool isFollowed =
          std::any_of(stacks.begin() + i + 1, stacks.end(), [](auto& later) { return !later.empty(); });
      // The line is created even if it stays hidden, which fixes its place between the groups on
      // the first pass.
      if (SceneObject* line = GetSeperateObj(_seperates[i])) line->SetActive(!stacks[i].empty() && isFollowed);
    }
  }
  SceneObject* GetSeperateObj(Ref<SceneObject>& line) {
    HOTFIX(this, line);
    // The argument refers to an entry of _seperates, so the new line is remembered and made only
    // once.
    if (!line) line = CreateGO(TDItemType::Seperate);
    return line.Get();
  }

  template <class T>
  T* GetScriptObj(TDDetailType detail, TDItemType type) {
    HOTFIX(this, detail, type);
    // A first request adds an empty entry, and the reference lets the copy below be stored
    // straight into the map. T has to be the component that belongs to the pattern of this type.
    Ref<SceneObject>& item = _items[detail];
    if (!item) item = CreateGO(type);
    if (!item) Debuger::LogError("TroopDetailWnd Create() GO Is Null");
    return ComUtil::GetSafeComponent<T>(item.Get());
  }
  SceneObject* CreateGO(TDItemType type) {
    HOTFIX(this, type);
    static const std::map<TDItemType, const char*> patterns = {{TDItemType::Statics, "itemStatics"},
                                                               {TDItemType::Tip, "itemTip"},
                                                               {TDItemType::Group, "itemGroup"},
                                                               {TDItemType::Seperate, "itemSeperate"}};
    // The check comes first because at() throws for a type that is not in the map.
    return patterns.contains(type) ? Nodes::Copy(Trans()[table][patterns.at(type)], Trans()[table]) : nullptr;
  }
  void OnEditBtnClick() {
    HOTFIX(this);
    AppFacade::Instance()->SendNotification(NotifyPublic::EDIT_BATTLE_MAIN);
  }

  std::map<TDDetailType, Ref<SceneObject>> _items;
  std::array<Ref<SceneObject>, 3> _seperates;  // behind infantry, cavalry and archers
};
KORV_COMPONENT(TroopDetailWnd)

class TroopDetailMediator : public WindowMediator<TroopDetailMediator, TroopDetailWnd> {
 public:
  TroopDetailMediator() {
    On(CityNotifyPublic::TroopDetails, &TroopDetailMediator::HandleEnterNotify);
    On(NotifyPublic::QUERY_TROOP_DETAIL_RESP, &TroopDetailMediator::HandleShowWnd);
    On(NotifyPublic::PUSH_NOTIFICATION_SOLDIER, &TroopDetailMediator::HandleUpdatePush);
  }

 private:
  void HandleEnterNotify() {
    HOTFIX(this);
    // Notes whether the window was open when the question was asked; HandleShowWnd needs this when
    // the answer comes.
    isRefresh_ = View();
    TroopDetailProxy::Instance()->SendQueryReq();
  }
  void HandleShowWnd() {
    HOTFIX(this);
    // Keeps a refresh from reopening a window closed in the meantime. If the window was shut when
    // the question was asked, isRefresh_ is false and the answer opens it.
    if (!View() && isRefresh_ && Net::Answered<PB::Proto::SoldierListReq>()) return;
    if (OpenOnce(GameDefine::UIPathDefine::TroopDetailPanel, UIMgr::Layer::UI))
      View()->Create();
    else if (View())
      View()->Refresh();
  }
  void HandleUpdatePush() {
    HOTFIX(this);
    // A push counts only while the window is open. It takes the normal entry route, so the figures
    // are asked for again and isRefresh_ becomes true.
    if (View()) SendNotification(CityNotifyPublic::TroopDetails);
  }

  bool isRefresh_ = false;  // the open window has asked last, and may be closed before the answer
};
KORV_MEDIATOR(TroopDetailMediator)

}  // namespace KorvGame
