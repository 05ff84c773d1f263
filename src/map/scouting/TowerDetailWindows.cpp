// What the watch tower knows of one march: its troops, or the goods that it brings.

#include "config/ScoutTables.h"
#include "config/TableDataMgr.h"
#include "map/scouting/TowerSpyItem.h"
#include "model/military/SoldierDataMgr.h"
#include "model/player/ItemBase.h"
#include "net/NetSocketMgr.h"
#include "ui/CommonHeadBar.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "widgets/Nodes.h"
#include "widgets/TowerDisplayAttr.h"
#include "widgets/TowerMassMemberInfo.h"

namespace KorvGame {

using PB::Proto::WarnDetailResp;

// The march's row of the list as a head, and below it what the server says when it is asked.
class TowerDetailWindow : public Mediated<UIFullScreen> {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
  }
  // Runs at opening and again on each list refresh that still holds the march, so an override must
  // bear being called repeatedly.
  virtual void ProcessSpyItem(const WarnPlayer& march) {
    HOTFIX(this, march);
    Trans()["TowerSpyItem"].SetActiveSelf(true);
    Trans()["TowerSpyItem"].GetComponent<TowerSpyItem>()->RefreshView(march, /*showBtn=*/false);
  }

 protected:
  static constexpr const char *scrollView = "scrollViewBg/scrollView",
                              *contentTable = "scrollViewBg/scrollView/content";

  void LayOut() {
    HOTFIX(this);
    Nodes::ShowFromStart(Trans()[contentTable], Trans()[scrollView]);
  }
};

// Asks for the details once, and keeps the head in step with the list.
template <class TMediator, class TView>
class TowerDetailMediator : public WindowMediator<TMediator, TView> {
 public:
  void HandleRefreshWnd(const WarnDetailResp& detail) {
    HOTFIX(this, detail);
    // Without the comparison, a late answer about the march looked at before would be drawn below
    // the head of this one.
    if (this->View() && Net::Answered(&PB::Proto::WarnDetailReq::id, data.id()) == data.id())
      this->View()->DrawDetail(detail);
  }
  void UpdateProgress(const std::vector<WarnPlayer>& list) {
    HOTFIX(this, list);
    // A march that has left the list changes nothing: the window stays open with the head it last
    // had.
    const auto same = std::ranges::find(list, data.id(), &WarnPlayer::id);
    // The new row is stored before it is drawn, so data and the head stay the same march in the
    // same state.
    if (this->View() && same != list.end()) this->View()->ProcessSpyItem(data = *same);
  }

 protected:
  // True when it has opened.
  bool Show(const WarnPlayer& march, const char* window, const char* uiPath) {
    HOTFIX(this, march, window, uiPath);
    // This only logs; whether the opening goes on is decided by OpenOnce.
    if (this->View()) Debuger::LogError("window {0} allready exist!!", window);
    if (!this->OpenOnce(uiPath, UIMgr::Layer::UI)) return false;
    // Asked once the window exists, as HandleRefreshWnd drops answers without a view. The head
    // doesn't wait for the answer but is drawn from the list's row.
    TowerProxy::Instance()->SendWarnDetailReq(march.id());
    this->View()->ProcessSpyItem(data = march);
    return true;
  }

 private:
  // The march on show. Its id decides which answers and which rows of the list concern this
  // window. It outlives the window, which is why both handlers also test the view.
  WarnPlayer data;
};

// ---- troops ----

// The row of the tower's level says of each block: 0 nothing is known, 1 about how much, 2 exactly.
class TowerArmyDetailWindow : public TowerDetailWindow {
 public:
  void OnInit() override;
  void DrawDetail(const WarnDetailResp& resp);

 private:
  using Attrs = google::protobuf::RepeatedPtrField<PB::Proto::AttrKV>;
  static constexpr int kExactly = 2;

  template <class Block>
  Block* AddBlock(const char* pattern);
  void DrawTotal(int column, int total);
  void DrawSoldier(const PB::Proto::TowerDetailArmyInfo& army, const WarningItemPB& cfg);
  void DrawAttr(const char* title, const Attrs& list, int column);
  void DrawACtionPlayer(const PB::Proto::ActionPlayerLst& p, const WarningItemPB& cfg);
  void OnSwitchMore();
};
KORV_COMPONENT(TowerArmyDetailWindow)

void TowerArmyDetailWindow::OnInit() {
  HOTFIX(this);
  TowerDetailWindow::OnInit();
  SetTitleName("Top/NameLabel", "WatchTower");
  SoldierDataMgr::Instance()->CurLionAttrType = LionAttrType::Battle;
}

// Copies a pattern found under the scroll view into the content and switches the copy on. The
// pattern is not taken from the content, which DrawDetail empties each time. Callers use the
// result untested, so the pattern must carry a Block component.
template <class Block>
Block* TowerArmyDetailWindow::AddBlock(const char* pattern) {
  HOTFIX(this, pattern);
  SceneObject* block = Trans()[scrollView][pattern].gameObject()->Copy(Trans()[contentTable].gameObject());
  block->SetActive(true);
  return block->Get<Block>();
}

void TowerArmyDetailWindow::DrawDetail(const WarnDetailResp& resp) {
  HOTFIX(this, resp);
  const auto& army = resp.army_info();
  // The level comes with the answer, and its row decides how much of that answer is shown. If
  // there is no army or no row, the method ends before the clearing below, and what was drawn
  // earlier stays.
  const auto cfg = resp.has_army_info() ? TableDataMgr::GetTable<WarningItemTable>()->GetData(army.towerlv()) : nullptr;
  if (!cfg) return;
  // DestroyNow has to take the child out of its parent at once. If the removal were put off,
  // ChildCount would not fall and the loop would not end.
  for (SceneObject* blocks = Trans()[contentTable].gameObject(); blocks->ChildCount();) blocks->Child(0)->DestroyNow();
  DrawTotal(cfg->soldiernum(), army.soldier_num());
  DrawSoldier(army, *cfg);
  DrawAttr("Lord Attribute", army.hero_attrs(), cfg->heroattr());
  DrawAttr("Technolegy Attribute", army.technology_attrs(), cfg->scieattr());
  DrawAttr("Equipment Attribute", army.equipment_attrs(), cfg->equipattr());
  // This column only decides whether allies appear at all. How exact their troops are follows from
  // soldierinfo, as for the main army.
  if (cfg->allyinfo() >= 1)
    for (auto& member : army.action_player_lst()) DrawACtionPlayer(member, *cfg);
  LayOut();
}

void TowerArmyDetailWindow::DrawTotal(int column, int total) {
  HOTFIX(this, column, total);
  // The column is the index: for a total of 1500, 0 gives the text for unknown, 1 gives ≈1500, and
  // 2 the formatted number. The total is not rounded for 1, just marked. A column outside 0 to 2
  // gives an empty text instead of reading past the array.
  const std::string byColumn[] = {UIUtil::XLAT("Unknow"), Format("≈{0}", total), DataUtil::NumberFormat(total)};
  AddBlock<CommonHeadBar>("bar")->Set(UIUtil::XLAT("TotalTroops"), "",
                                      column >= 0 && column <= kExactly ? byColumn[column] : "");
}

void TowerArmyDetailWindow::DrawSoldier(const PB::Proto::TowerDetailArmyInfo& army, const WarningItemPB& cfg) {
  HOTFIX(this, army, cfg);
  const bool showsPet = cfg.petlv() >= 1 && army.has_lion_info();
  // No value means that the soldiers are unknown, while an empty list means that the answer named
  // none; Draw gets the two as different arguments.
  std::optional<std::vector<PB::Proto::SoldierInfo>> soldiers;
  if (cfg.soldierinfo() >= 1) soldiers.emplace(army.soldiers().begin(), army.soldiers().end());
  AddBlock<TowerDisplaySoldier>("displaySoldier")
      ->Draw(showsPet ? std::make_shared<PB::Proto::PetInfo>(army.lion_info()) : nullptr, std::move(soldiers),
             army.leaderid(), cfg.soldierinfo() == kExactly, /*lionDetail=*/true);
}

void TowerArmyDetailWindow::DrawAttr(const char* title, const Attrs& list, int column) {
  HOTFIX(this, title, list, column);
  auto* block = AddBlock<TowerDisplayAttr>("displayAttr");
  // Any column but 0 shows the list, and 2 alone marks it as exact. At 0 the values are dropped
  // here and the text for unknown takes their place.
  if (column)
    block->Draw(UIUtil::XLAT(title), "", "", {list.begin(), list.end()}, column == kExactly);
  else
    block->Draw(UIUtil::XLAT(title), "", UIUtil::XLAT("Unknow"), {}, false);
}

void TowerArmyDetailWindow::DrawACtionPlayer(const PB::Proto::ActionPlayerLst& p, const WarningItemPB& cfg) {
  HOTFIX(this, p, cfg);
  auto* member = AddBlock<TowerMassMemberInfo>("memberInfo");
  // A member's block can change its size when it is switched, so the content has to be told to lay
  // itself out again.
  member->OnSwitchMore.Add({this, &TowerArmyDetailWindow::OnSwitchMore});
  member->InitView(p, cfg.soldierinfo() == kExactly, /*lionDetail=*/true, /*showRecall=*/false);
}

void TowerArmyDetailWindow::OnSwitchMore() {
  HOTFIX(this);
  // Not the class's own LayOut, which shows the content from the start and is meant for a fresh
  // answer.
  Nodes::LayOut(Trans()[contentTable]);
}

class TowerArmyDetailMediator : public TowerDetailMediator<TowerArmyDetailMediator, TowerArmyDetailWindow> {
 public:
  TowerArmyDetailMediator() {
    On(NotifyPublic::SHOW_TOWER_ARMY_DETAIL, &TowerArmyDetailMediator::HandleOpenWnd);
    On(NotifyPublic::TOWER_ARMY_DETAIL_REFRESH, &TowerArmyDetailMediator::HandleRefreshWnd);
    On(NotifyPublic::TOWER_SPY_REFRESH, &TowerArmyDetailMediator::UpdateProgress);
  }

 private:
  void HandleOpenWnd(const WarnPlayer& march) {
    HOTFIX(this, march);
    Show(march, "TowerArmyDetailWindow", "Prefabs/UI/Panel/Tower/TowerArmyDetail Panel");
  }
};
KORV_MEDIATOR(TowerArmyDetailMediator)

// ---- goods ----

// One kind of them.
class TowerResTradeItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void SetItem(const ItemBase& item) {
    HOTFIX(this, item);
    Trans()["icon"].SetSpriteName(item.Icon());
    Trans()["name"].SetText(item.displayName());
    Trans()["num"].SetText(DataUtil::NumberFormat(item.Count));
  }
};
KORV_COMPONENT(TowerResTradeItem)

// What an ally's caravan brings.
class TowerResTradeWnd : public TowerDetailWindow {
 public:
  void ProcessSpyItem(const WarnPlayer& march) override {
    HOTFIX(this, march);
    // The title follows the march's purpose, so it is set here, where the march is known, and not
    // in OnInit.
    SetTitleName("Top/NameLabel", TowerUtil::GetActionType(march.purpose()));
    TowerDetailWindow::ProcessSpyItem(march);
  }
  void DrawDetail(const WarnDetailResp& resp) {
    HOTFIX(this, resp);
    // An answer without goods leaves the window as it is.
    if (!resp.has_res_info()) return;
    Trans()[contentTable]["bar"].GetComponent<CommonHeadBar>()->Set("", UIUtil::XLAT("AidItems"), "");
    // The cells are filled through the pool, so nothing needs to be cleared first as it is for the
    // troops.
    cells_.Fill(Trans()[scrollView]["item"], Trans()[contentTable]["grid"], resp.res_info().items(),
                [](TowerResTradeItem& cell, auto& goods) { cell.SetItem(ItemBase(goods, ItemType::propItem)); });
    LayOut();
  }

 private:
  PoolRows<TowerResTradeItem> cells_;
};
KORV_COMPONENT(TowerResTradeWnd)

class TowerResTradeMediator : public TowerDetailMediator<TowerResTradeMediator, TowerResTradeWnd> {
 public:
  TowerResTradeMediator() {
    On(NotifyPublic::SHOW_TOWER_RES_TRADE, &TowerResTradeMediator::HandleOpenWnd);
    On(NotifyPublic::TOWER_SPY_REFRESH, &TowerResTradeMediator::UpdateProgress);
  }

 private:
  void HandleOpenWnd(const WarnPlayer& march) {
    HOTFIX(this, march);
    // The goods are watched only if the window has opened, so a failed opening adds no listener.
    // They arrive through TowerMediator rather than by a notification as the troops do, but pass
    // the same id check.
    if (Show(march, "TowerResTradeWnd", "Prefabs/UI/Panel/Tower/TowerResTrade Panel"))
      Watch(TowerMediator::Instance()->OnGoods, &TowerResTradeMediator::HandleRefreshWnd);
  }
};
KORV_MEDIATOR(TowerResTradeMediator)

}  // namespace KorvGame
