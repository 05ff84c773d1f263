// The bag, and beside it the shop's page.

#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/military/TroopsInfo.h"
#include "model/player/BagDataCenter.h"
#include "model/player/BagMgr.h"
#include "model/player/BagNotifyPublic.h"
#include "player/PlayerWindow.h"
#include "player/bag/BagItemTips2.h"
#include "state/ServerDataMgr.h"
#include "ui/AudioManager.h"
#include "ui/GameSoundEnum.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"
#include "util/GameExtensions.h"
#include "widgets/BlockView.h"
#include "widgets/Nodes.h"
#include "widgets/Tabs.h"

namespace KorvGame {

enum class BagMainWinType { None = 0, Bag = 1, Shop = 2 };

// Five items side by side.
class BagLoopItem : public UIBase {
 public:
  // Rows count from 1. The number given to each block counts through the whole bag from 0: with
  // five columns, the block at i = 2 of row 3 gets 2 + 5 * 2 = 12.
  void Init(int index) {
    HOTFIX(this, index);
    const auto data = BagMgr::Instance()->GetBlockData(index);
    for (int i = 0; i < BagMgr::BagViewCol; ++i)
      if (auto* block = Trans()["grid/BlockItem" + std::to_string(i)].GetComponent<BlockView>())
        block->InitBlock(data[i], false, i + BagMgr::BagViewCol * (index - 1), /*canClick=*/true);
  }
};
KORV_COMPONENT(BagLoopItem)

// The bag's own page: four kinds of items, and a tip among their rows.
class BagWindow : public UIBase {
 public:
  void OnInit() override;
  void OnShow() override;
  void Refresh();
  void OnBlockClick(BlockView* block);

 private:
  void SelectTab(BagShowType type);
  void ScrollToTip(BagItemTips2& tips);
  UITransform& Rows() {
    HOTFIX(this);
    return Trans()["scrollViewBg/scrollView/table"];
  }
  UITransform& Tip() {
    HOTFIX(this);
    return Trans()["scrollViewBg/scrollView/table/BagItemTips2"];
  }

  BagShowType curType = BagShowType::None;
  // Grows to the longest list shown so far and never shrinks, so changing tabs mostly reuses rows.
  std::vector<Ref<BagLoopItem>> list;  // those that aren't needed wait, switched off
  Ref<BlockView> lastClickBlock;
};
KORV_COMPONENT(BagWindow)

void BagWindow::OnInit() {
  HOTFIX(this);
  int tab = 0;
  for (const char* key : {"Resources", "Speedups", "Gain", "Other"}) {
    const UITransform& node = Trans()["Toggle/tab_" + std::to_string(++tab)];
    node.SetText(UIUtil::XLAT(key, true, true));
    // The number is captured by value, so each tab keeps its own while the loop counts on. It is
    // cast straight to BagShowType, so the order of the keys must match that enum.
    node.SetOnClick({this, [this, tab] { SelectTab(BagShowType(tab)); }});
  }
  Trans()["noItemLabel"].SetText(UIUtil::XLAT("ZeroItems"));
}

void BagWindow::OnShow() {
  HOTFIX(this);
  // The first time no kind is chosen yet, and SelectTab does the drawing. Later the chosen kind
  // stays and is only drawn again, as SelectTab would return at once for the same kind.
  curType == BagShowType::None ? SelectTab(BagShowType::Res) : Refresh();
}

void BagWindow::SelectTab(BagShowType type) {
  HOTFIX(this, type);
  if (type == curType) return;
  curType = type;
  for (int tab = 1; tab <= int(BagShowType::Special); ++tab)
    UIUtil::SetColor(Trans()["Toggle/tab_" + std::to_string(tab)].gameObject(),
                     tab == int(type) ? UIUtil::activeColor : UIUtil::deactiveColor);
  // Must come before Refresh, which takes the number of items and the blocks of the kind set here.
  BagDataCenter::Instance()->SetCurShowType(type);
  Refresh();
}

void BagWindow::Refresh() {
  HOTFIX(this);
  // The blocks are about to receive other items, so the remembered tap and its tip no longer fit.
  lastClickBlock = nullptr;
  Tip().SetActiveSelf(false);
  // Rounds up, so a partly filled row counts: with five columns, 11 items give (11 + 4) / 5 = 3
  // rows, and 0 items give none.
  const size_t rows = (BagDataCenter::Instance()->totalCount + BagMgr::BagViewCol - 1) / BagMgr::BagViewCol;
  Trans()["noItemLabel"].SetActiveSelf(rows == 0);
  const SceneObject* pattern = Trans()["scrollViewBg/scrollView/BagLoopItem"].gameObject();
  while (pattern && list.size() < rows) list.push_back(pattern->Copy(Rows().gameObject())->GetOrAdd<BagLoopItem>());
  for (size_t i = 0; i < list.size(); ++i) {
    list[i]->Object()->SetActive(i < rows);
    // Init counts rows from 1, the list from 0.
    if (i < rows) list[i]->Init(int(i) + 1);
  }
  Nodes::ShowFromStart(Rows(), Trans()["scrollViewBg/scrollView"]);
}

// A tap on another block moves the tip there; a second tap on the same block folds it away.
void BagWindow::OnBlockClick(BlockView* block) {
  HOTFIX(this, block);
  auto* tips = Tip().GetComponent<BagItemTips2>();
  if (!tips) return;
  // Whichever block was pressed before is released, even if it is the one tapped now.
  if (lastClickBlock) lastClickBlock->OnReleasePress();
  lastClickBlock = lastClickBlock == block ? nullptr : block;
  Tip().SetActiveSelf(bool(lastClickBlock));
  if (lastClickBlock) {
    tips->RefreshView(*block);
    AudioManager::Instance()->PlaySound(GameSoundEnum::ITEM_CLICK);
  }
  // Lays out the rows in either case, to make room for the tip or to close the gap it leaves. It
  // has to come before ScrollToTip, which measures where the tip now stands.
  if (auto* table = Rows().table()) table->Reposition();
  if (lastClickBlock) ScrollToTip(*tips);
}

// Moves the list just far enough to show the whole tip, and not at all if its lower end is already
// in view.
void BagWindow::ScrollToTip(BagItemTips2& tips) {
  HOTFIX(this, tips);
  ScrollView* view = Trans()["scrollViewBg/scrollView"].scrollView();
  if (!view) return;
  const float bottom = tips.BottomY() + Rows().transform()->LocalPosition().y;
  const float edge = view->GetPanel()->ClipOffset().y - view->GetPanel()->ClipSize().y / 2;
  // Heights fall downwards. If the tip ends at -620 and the visible part at -550, the list moves
  // up by 70.
  if (bottom < edge) view->MoveRelative({0, edge - bottom, 0});
}

class BagShopMainWindow : public PlayerPage {
 public:
  static constexpr Notice<BagMainWinType> switchWinTab{"switchWinTab"};

  Ref<BagWindow> bagWnd;

  void OnInit() override {
    HOTFIX(this);
    bagWnd = Trans()["BagWnd"].GetComponent<BagWindow>();
    shopWnd = Trans()["ShopWnd"].GetComponent<UIBase>();
    // A missing page ends the setup here. ShowPage tests for both again, since the mediator calls
    // it regardless.
    if (!bagWnd || !shopWnd) return Debuger::LogError("BagShopMainWindow lacks one of its pages");
    SetTitleName("Top/NameLabel", "Items");
    InitTab("TypeToggle/leftTab", "Bag", BagMainWinType::Bag);
    InitTab("TypeToggle/rightTab", "Shop", BagMainWinType::Shop);
    Trans()["GoldButton"].SetOnClick(
        [] { AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN); });
    ShowGold();
  }
  void ShowGold() {
    HOTFIX(this);
    Trans()["GoldButton/GoldLabel"].SetText(ToBold(DataUtil::NumberFormat(GoldHeld())));
  }
  void ShowPage(BagMainWinType type) {
    HOTFIX(this, type);
    if (!bagWnd || !shopWnd) return;
    // The comparison serves as the index: for the shop, page 0 is hidden and page 1 shown, and for
    // the bag the other way round.
    UIBase* const pages[] = {bagWnd.Get(), shopWnd.Get()};
    const bool isShop = type == BagMainWinType::Shop;
    pages[!isShop]->Hide();
    pages[isShop]->Show();
  }

 private:
  void InitTab(const char* path, const char* key, BagMainWinType type) {
    HOTFIX(this, path, key, type);
    // A tab only announces the wish. The mediator switches the page, so that its curSubWinType and
    // the page shown stay in step.
    Tabs::Bind(Trans()[path], key, {this, [this, type] { Broadcast(switchWinTab, type); }});
  }

  Ref<UIBase> shopWnd;
};
KORV_COMPONENT(BagShopMainWindow)

class BagShopMainMediator : public WindowMediator<BagShopMainMediator, BagShopMainWindow> {
 public:
  BagShopMainMediator() {
    On(BagNotifyPublic::OpenBagShopMainWindow, &BagShopMainMediator::HandleOpen);
    On(BagNotifyPublic::CloseBagShopMainWindow, &BagShopMainMediator::HandleClose);
    On(BagNotifyPublic::BagBlockClick, &BagShopMainMediator::HandleBlockClick);
    On(BagNotifyPublic::RefreshBagWindow, &BagShopMainMediator::HandleRefresh);
    On(BagNotifyPublic::BagDataInitFinished, &BagShopMainMediator::HandleRefresh);  // after a lost connection
  }

 private:
  void HandleOpen() {
    HOTFIX(this);
    // Asking for a window that is open already changes nothing, so the player stays on his page
    // and the handlers below aren't added twice.
    if (!OpenOnce(GameDefine::UIPathDefine::BagShopMainPanel, UIMgr::Layer::UI)) return;
    Hear(BagShopMainWindow::switchWinTab, &BagShopMainMediator::OnSwitchTab);
    Watch(ServerDataMgr::Instance()->OnItemChanged, &BagShopMainMediator::OnItemChanged);
    View()->ShowPage(curSubWinType = BagMainWinType::Bag);
  }
  void HandleClose() { HOTFIX(this); }
  void HandleBlockClick(const Ref<BlockView>& block) {
    HOTFIX(this, block);
    if (BagWindow* bag = ShownBag(); bag && block) bag->OnBlockClick(block.Get());
  }
  void HandleRefresh() {
    HOTFIX(this);
    if (!View()) return;
    // Setting the same kind again looks needless, but Refresh only reads what the data centre
    // holds for it. It is done even while the shop is shown; only the drawing waits for the bag's
    // page.
    BagDataCenter::Instance()->SetCurShowType(BagDataCenter::Instance()->curShowType);
    if (BagWindow* bag = ShownBag()) bag->Refresh();
  }
  void OnSwitchTab(const BagMainWinType& type) {
    HOTFIX(this, type);
    // Tapping the tab of the current page does nothing, so the bag keeps its tip and its place in
    // the list.
    if (type != curSubWinType) View()->ShowPage(curSubWinType = type);
  }
  void OnItemChanged(int id, int count, int change) {
    HOTFIX(this, id, count, change);
    if (View() && id == ItemBaseType::Gold) View()->ShowGold();
  }
  // Null unless the window is open on the bag's page, so clicks and refreshes that arrive while
  // the shop is shown don't reach the hidden page.
  BagWindow* ShownBag() const {
    HOTFIX(this);
    return View() && curSubWinType == BagMainWinType::Bag ? View()->bagWnd.Get() : nullptr;
  }

  BagMainWinType curSubWinType = BagMainWinType::Bag;
};
KORV_MEDIATOR(BagShopMainMediator)

}  // namespace KorvGame
