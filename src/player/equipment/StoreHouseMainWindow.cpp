// The forge's storehouse: materials and pieces, five to a row, and the popup that tells about one.

#include "assets/ResourceMgr.h"
#include "core/AppFacade.h"
#include "core/GameDefine.h"
#include "model/city/ResFieldProxy.h"
#include "model/player/EquipDataMgr.h"
#include "model/player/EquipNotifyPub.h"
#include "model/player/EquipProxy.h"
#include "model/player/EquipUtl.h"
#include "model/player/InventoryDataMgr.h"
#include "model/player/ItemBase.h"
#include "state/UserDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "widgets/ItemRow.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"
#include "widgets/Tabs.h"

namespace KorvGame {

// What a block tells, and for a piece the button that wears it or takes it off.
class StorageItemDetailWindow : public UIPopup {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["Bottom/BtnWear"].SetOnClick({this, &StorageItemDetailWindow::ClickWear});
    Trans()["Bottom/BtnUnWear"].SetOnClick({this, &StorageItemDetailWindow::ClickUnload});
    Trans()["Bottom/BtnWear/Label"].SetText(UIUtil::XLAT("Wear", true, true));
    Trans()["Bottom/BtnUnWear/Label"].SetText(UIUtil::XLAT("Unload", true, true));
  }
  // It keeps the item, for the block may show another by the time of a tap.
  void InitData(const std::shared_ptr<ItemBase>& item) {
    // The item must not be null, as UpdateView reads it at once. The tap handler of a block makes
    // sure of that.
    HOTFIX(this, item);
    _item = item;
    UpdateView();
  }

 private:
  void UpdateView() {
    HOTFIX(this);
    // Both lookups come before any drawing, so a missing row is logged and leaves the popup's
    // texts and the stored head untouched.
    const auto head = EquipDataMgr::GetUpperInfoByCfgId(_item->Id());
    if (!head) return Debuger::LogError("EnableAsEquip failed to GetUpperInfoBySvrId: {0}", _item->Id());
    const auto low = EquipDataMgr::GetLowerInfoByCfgId(_item->Id());
    if (!low) return Debuger::LogError("EnableAsEquip failed to GetLowerInfoBySvrId: {0}", _item->Id());
    up = *head;
    // The worn state is looked up for pieces alone, so a material can never show the mark or the
    // unload button.
    const bool isPiece = up.IsEquip(),
               isWorn = isPiece && EquipDataMgr::Instance()->GetActiveEquipBySvrID(_item->SerId());
    Trans()["Top/Title"].SetText(ToBold(_item->displayName()));
    if (isPiece) Trans()["Top/Title"].SetColor(EquipUtl::GetQualityColor(up.equipQuality));
    Trans()["Top/lvl"].SetText(isPiece ? EquipUtl::GetLevelString(up.equipLvl)
                                       : Format("({0})", UIUtil::XLAT("Materials")));
    Trans()["Top/Icon"].SetSpriteName(_item->Icon());
    Trans()["Top/Icon/quality"].SetSpriteName(EquipUtl::GetQualitySpriteName(up.equipQuality));
    Trans()["Top/Icon/on"].SetActiveSelf(isWorn);
    // Only a material tells how many are owned, as in "Own:12"; for a piece the text is emptied.
    Trans()["Top/number"].SetText(
        isPiece ? "" : LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("Own"), Str(_item->Count)));
    Trans()["Middle/Title"].SetText(UIUtil::XLAT(isPiece ? "Equipment Attribute" : "Instruction", true));
    Trans()["Middle/Descs"].SetText(isPiece ? low->attributeDescs : _item->displayDescribe());
    Trans()["Middle/Numbers"].SetText(low->attributeNumbers);
    // A piece gets exactly one of the two buttons, and a material gets neither.
    Trans()["Bottom/BtnWear"].SetActiveSelf(isPiece && !isWorn);
    Trans()["Bottom/BtnUnWear"].SetActiveSelf(isWorn);
  }
  void ClickWear() {
    HOTFIX(this);
    UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
    // The popup closes either way. With a piece of level 20 a lord of level 19 gets the message
    // and nothing is sent, while one of level 20 passes.
    if (UserDataMgr::Instance()->Level() < up.equipLvl)
      ToastOfKey("GradeNoEnough");
    else
      EquipProxy::Instance()->SendEquipWearReq(_item->SerId());
  }
  void ClickUnload() {
    HOTFIX(this);
    UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
    // The marks in the grid do not change here but when the reply arrives as TAKE_OFF_EQUIP_RESP.
    EquipProxy::Instance()->SendEquipTakeOffReq(_item->SerId());
  }

  std::shared_ptr<ItemBase> _item;
  // Kept from the last successful drawing, for the level check in ClickWear.
  UpperInfo up;
};
KORV_COMPONENT(StorageItemDetailWindow)

// One square of a grid.
class StorageBlockView : public FindNoder {
 public:
  int Index = 0;  // in its tab's list
  std::shared_ptr<ItemBase> data;
  int RowIndex() const {
    HOTFIX(this);
    // Rows count from 1 but columns from 0: with five to a row, index 7 is row 2, column 2.
    // CaculIndex in the row class is the inverse.
    return Index / EquipUtl::ColNum + 1;
  }
  int ColIndex() const {
    HOTFIX(this);
    return Index % EquipUtl::ColNum;
  }

  // A square only to be looked at, on the common template, which has no marks.
  static StorageBlockView* GetBlockItem(int propId) {
    // Gives null when the prefab cannot be loaded, so the caller has to check.
    HOTFIX(propId);
    SceneObject* node = ResourceMgr::Instance()->LoadObject("Prefabs/UI/Common/BlockItem", PoolType::UI);
    auto* block = node ? node->GetOrAdd<StorageBlockView>() : nullptr;
    if (block) block->InitBlock(std::make_shared<ItemBase>(propId, ItemType::propItem), false, 1, false);
    return block;
  }

  void OnInit() override { HOTFIX(this); }
  // Sets up a square completely, since a row may be filled again with other items. A null item is
  // allowed and hides the square.
  void InitBlock(const std::shared_ptr<ItemBase>& itemBase, bool isCircle, int realIndex, bool canClick) {
    HOTFIX(this, itemBase, isCircle, realIndex, canClick);
    Index = realIndex;
    // Stored before UpdateEquipingIcon below, which reads it.
    data = itemBase;
    if (auto* box = Object()->Get<BoxArea>()) box->SetEnabled(canClick);
    // The empty action replaces a handler that an earlier use may have left on the node.
    Trans().Root().SetOnClick(canClick ? Action(this, &StorageBlockView::OnCkick) : Action());
    // A square that is used again could still carry the light of the item it showed before.
    OnReleasePress();
    UpdateItemBase(itemBase, isCircle);
    UpdateEquipingIcon();
  }
  void UpdateEquipingIcon() {
    HOTFIX(this);
    Mark("Equipping", data && EquipDataMgr::Instance()->GetActiveEquipBySvrID(data->SerId()));
  }
  void OnReleasePress() {
    HOTFIX(this);
    Mark("HighLightSpr", false);
  }
  void SetCount(int count) {
    HOTFIX(this, count);
    // A count of 0 hides the plate, while a count of 1 is still shown.
    Trans()["CountBg"].SetActiveSelf(count >= 1);
    Trans()["CountBg/CountLab"].SetText(ToBold(count));
  }

 private:
  void Mark(const char* name, bool isOn) {
    HOTFIX(this, name, isOn);
    // A template without this mark is accepted, and the call then does nothing.
    if (SceneObject* mark = Object()->Find(name)) mark->SetActive(isOn);
  }
  void UpdateItemBase(const std::shared_ptr<ItemBase>& itemBase, bool isCircle) {
    HOTFIX(this, itemBase, isCircle);
    // An empty place and an item without a configuration row are treated alike: the square is
    // switched off and the rest is left as it was.
    const auto row = itemBase ? itemBase->CfgData() : nullptr;
    Object()->SetActive(bool(row));
    if (!row) return;
    ItemRow::ShowIcon(Trans()["Icon"], itemBase->Icon());
    Trans()["Quality"].SetSpriteName(DataUtil::GetPropQualityName(row->quality(), isCircle));
    SetCount(itemBase->Count);
    Trans()["ValueBg"].SetActiveSelf(!row->artfont().empty());
    Trans()["ValueBg"].SetText(row->artfont());
    Mark("newArrive", EquipDataMgr::Instance()->FetchNewArrive(itemBase->SerId()));
  }
  void OnCkick() {
    HOTFIX(this);
    if (!data) return;
    // The square lights itself first, and the window then settles the lights. On a second tap the
    // window puts out this same light, which would fail in the opposite order.
    Mark("HighLightSpr", true);
    AppFacade::Instance()->SendNotification(EquipNotifyPub::UPDATE_STOREHOUSE_HIGHLIGHTS, Ref<StorageBlockView>(this));
    if (auto* popup = UIMgr::Instance()->PushUI<StorageItemDetailWindow>(
            GameDefine::UIPathDefine::StorageItemDetailWindowPanel, UIMgr::Layer::UI))
      popup->InitData(data);
    else
      Debuger::LogError("Open StorageItemDetailWindowPanel failed!");
  }
};
KORV_COMPONENT(StorageBlockView)

// One row of a grid.
class InventoryLoopItem : public UIBase {
 public:
  enum class Mode { Inventory = 0, Equip = 1 };

  // The index is the row's number, counted from 1, and the mode chooses the store that is asked
  // for its items.
  void Init(int index, Mode mode) {
    HOTFIX(this, index, mode);
    InitBlock(mode == Mode::Equip ? EquipDataMgr::Instance()->GetBlockData(index, col)
                                  : InventoryDataMgr::Instance()->GetBlockData(index, col),
              index);
  }
  static int CaculIndex(int row, int column) {
    HOTFIX(row, column);
    // Row 3, column 4 gives 4 + 5 * 2 = 14, the position in the whole list counted from 0.
    return column + col * (row - 1);
  }

 private:
  static constexpr int col = EquipUtl::ColNum;

  // Reads one entry for each column, so a last row that is not full has to come with null in its
  // empty places.
  void InitBlock(const EquipDataMgr::Blocks& items, int row) {
    HOTFIX(this, items, row);
    for (int i = 0; i < col; ++i)
      if (auto* block = Trans()[Format("grid/BlockItem{0}", i)].GetComponent<StorageBlockView>())
        block->InitBlock(items[i], false, CaculIndex(row, i), true);
  }
};
KORV_COMPONENT(InventoryLoopItem)

// One of the two grids. It is built when it is first shown.
class StorageWindow : public UIBase {
 public:
  // Has to be set before Started, whose Refresh chooses the store by it.
  InventoryLoopItem::Mode mode = InventoryLoopItem::Mode::Inventory;

  void Started() override {
    HOTFIX(this);
    Trans()["noItemLabel"].SetText(UIUtil::XLAT("ZeroItems"));
    Refresh();
  }
  void Enabled() override {
    HOTFIX(this);
    // Refresh can also refill a grid whose tab is hidden, so the layout is asked for again when it
    // is shown.
    if (Table* table = Trans()["scrollViewBg/scrollView/table"].table()) table->RepositionLater();
  }
  void Refresh() {
    HOTFIX(this);
    // After the refill the remembered square may show another item. Kept, it would make the next
    // tap on it count as a second one.
    lastClickBlock = nullptr;
    std::vector<int> rows(getBagLineNum());
    // Numbered from 1, as Init expects: 12 items make the rows 1, 2 and 3.
    std::iota(rows.begin(), rows.end(), 1);
    Trans()["noItemLabel"].SetActiveSelf(rows.empty());
    list.Fill(Trans()["scrollViewBg/scrollView/BagLoopItem"], Trans()["scrollViewBg/scrollView/table"], rows,
              [this](InventoryLoopItem& row, int index) { row.Init(index, mode); });
    Nodes::ScrollToStart(Trans()["scrollViewBg/scrollView"]);
  }
  // The block has lit itself already. A second tap on it puts the light out.
  void UpdateHighlights(StorageBlockView* block) {
    HOTFIX(this, block);
    // After taps on A and then B, A goes dark and B is remembered. Another tap on B puts it out
    // and leaves none remembered, so the tap after that counts as a first one.
    if (lastClickBlock) lastClickBlock->OnReleasePress();
    lastClickBlock = lastClickBlock == block ? nullptr : block;
  }
  void UpdateEquipingIcon() {
    HOTFIX(this);
    for (auto& row : list.Rows())
      if (row)
        for (auto* block : row->Object()->GetAllBelow<StorageBlockView>(true)) block->UpdateEquipingIcon();
  }
  void HideCur() {
    HOTFIX(this);
    list.Release();
  }

 private:
  int getBagLineNum() const {
    HOTFIX(this);
    const int count = mode == InventoryLoopItem::Mode::Equip ? EquipDataMgr::Instance()->TotalCount()
                                                             : InventoryDataMgr::Instance()->TotalCount();
    // Rounds up: 11 items give 15 / 5 = 3 rows, 10 give 14 / 5 = 2, and none give 0, which brings
    // up the label for an empty grid.
    return (count + EquipUtl::ColNum - 1) / EquipUtl::ColNum;
  }

  PoolRows<InventoryLoopItem> list;
  Ref<StorageBlockView> lastClickBlock;
};
KORV_COMPONENT(StorageWindow)

class StoreHouseMainWindow : public UIFullScreen {
 public:
  void OnInit() override {
    HOTFIX(this);
    InventoryView = Trans()["InventoryWnd"].GetComponent<StorageWindow>();
    EquipView = Trans()["EquipWnd"].GetComponent<StorageWindow>();
    // The tabs are bound after this test, so OnSwitch can count on both grids being there.
    if (!InventoryView || !EquipView) return Debuger::LogError("StoreHouseMainWindow lacks one of its grids");
    EquipView->mode = InventoryLoopItem::Mode::Equip;
    InventoryDataMgr::Instance()->GetAllInventories();
    BindTitleBar();
    Tabs::Bind(Trans()["TypeToggle/leftTab"], "Materials", {this, [this] { OnSwitch(WIN_TYPE::INVENTORY); }});
    Tabs::Bind(Trans()["TypeToggle/rightTab"], "equip", {this, [this] { OnSwitch(WIN_TYPE::EQUIPPING); }});
    SetTitleName("Top/NameLabel", "StorageBin");
  }
  void OnPreClose() override {
    HOTFIX(this);
    Broadcast(PreClose);
    // Either grid may be missing here, as OnInit returns early in that case.
    for (auto& grid : {InventoryView, EquipView})
      if (grid) grid->HideCur();
  }

  void UpdateHighlights(StorageBlockView* sbv) {
    HOTFIX(this, sbv);
    // Taps come from the grid on show, so the current tab tells which one keeps the light.
    if (auto* grid = GridOf(curWinType)) grid->UpdateHighlights(sbv);
  }
  void RefreshData(WIN_TYPE winType) {
    HOTFIX(this, winType);
    if (auto* grid = GridOf(winType)) grid->Refresh();
  }
  // Changes the marks in place. A full Refresh would also put out the light and scroll back to the
  // start.
  void UpdateEquipIcon() {
    HOTFIX(this);
    if (EquipView) EquipView->UpdateEquipingIcon();
  }

 private:
  StorageWindow* GridOf(WIN_TYPE tab) const {
    HOTFIX(this, tab);
    return (tab == WIN_TYPE::INVENTORY ? InventoryView : EquipView).Get();
  }
  void OnSwitch(WIN_TYPE tab) {
    HOTFIX(this, tab);
    // The old grid goes off before the new one comes on. Choosing the current tab again therefore
    // still ends with its grid visible.
    GridOf(std::exchange(curWinType, tab))->Object()->SetActive(false);
    GridOf(tab)->Object()->SetActive(true);
  }

  Ref<StorageWindow> InventoryView, EquipView;
  WIN_TYPE curWinType = WIN_TYPE::INVENTORY;
};
KORV_COMPONENT(StoreHouseMainWindow)

class StoreHouseMediator : public WindowMediator<StoreHouseMediator, StoreHouseMainWindow> {
 public:
  StoreHouseMediator() {
    On(EquipNotifyPub::OPEN_STOREHOUSE_WINDOW, &StoreHouseMediator::HandleOpen);
    On(EquipNotifyPub::UPDATE_STOREHOUSE_HIGHLIGHTS, &StoreHouseMediator::HandleHighlight);
    On(EquipNotifyPub::EQUIPS_BAG_PUSH_UPDATED, &StoreHouseMediator::HandleBag);
    On(EquipNotifyPub::WEAR_EQUIP_RESP, &StoreHouseMediator::HandleWorn);
    On(EquipNotifyPub::TAKE_OFF_EQUIP_RESP, &StoreHouseMediator::HandleWorn);
  }

 private:
  void HandleOpen() {
    HOTFIX(this);
    OpenOnce(GameDefine::UIPathDefine::StoreHouseMainWindowPanel, UIMgr::Layer::UI);
  }
  void HandleHighlight(const Ref<StorageBlockView>& block) {
    HOTFIX(this, block);
    // The reference may be empty by now if the square has gone.
    if (block && View()) View()->UpdateHighlights(block.Get());
  }
  void HandleBag(WIN_TYPE changed) {
    HOTFIX(this, changed);
    // A change of the other kind is ignored here, so the grid of pieces keeps its rows and its
    // scroll place.
    if (changed == WIN_TYPE::INVENTORY && View()) View()->RefreshData(changed);
  }
  void HandleWorn() {
    HOTFIX(this);
    if (View()) View()->UpdateEquipIcon();
  }
};
KORV_MEDIATOR(StoreHouseMediator)

}  // namespace KorvGame
