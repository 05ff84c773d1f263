// Wishes for resources: first the free ones, then those from wish stones, then for more and more gold.

#include "config/ActivityTables.h"
#include "config/CityTables.h"
#include "config/ItemTables.h"
#include "core/GlobalEventMgr.h"
#include "core/OpenRequest.h"
#include "core/Subscriptions.h"
#include "engine/Canvas.h"
#include "events/EventWindow.h"
#include "model/city/CityEntity.h"
#include "model/city/CityMgr.h"
#include "model/city/RingButtons.h"
#include "model/events/GiftBagNotifyPublic.h"
#include "model/events/WishTreeDataMgr.h"
#include "model/events/WishTreeProxy.h"
#include "model/player/BagNotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "protocol/WishTree.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/AudioManager.h"
#include "ui/Helper.h"
#include "util/BaseUtil.h"

namespace KorvGame {
namespace {

// Those that the server hasn't answered yet; they count as made.
int WishesUnderWay() {
  // Asks the network layer each time and keeps no counter of its own, so there is none to correct
  // when an answer arrives.
  return int(Net::Unanswered<PB::Proto::UseWishTreeItemReq>().size());
}

}  // namespace

// One kind of wish.
class WishTreeItem : public FindNoder {
 public:
  void OnInit() override;
  void Enabled() override;
  void Disabled() override;
  void InitItem(const WishTreeTypeTable::Row& type, const WishTreeTable::Row& level);

 private:
  static bool IsOpen(int level);
  static bool HasFreeNum();
  int64_t GoldPrice() const;
  void ShowLock(bool isLocked);
  void UpdateResNum();
  void ShowPrice();
  void UpdateItemData(int id);
  void OnWishTreeItemClick();
  static void PlaySoundOnItemClick(int id);

  int ID = 0;  // WishItemType
  // Empty until InitItem has run. UpdateItemData and the click handler test it first, since both
  // can be called from outside.
  WishTreeTable::Row itemTreeData;
  WishTreeTypeTable::Row itemTypeData;
  // Both are split at "|" with one entry for each kind of wish, and kind 1 stands at index 0. An
  // entry of ResStart is split once more at ",".
  std::vector<std::string> ResStart, ResIncrease;
  int conditionLevel = 0;  // of the castle
  Subscriptions news_;
};
KORV_COMPONENT(WishTreeItem)

void WishTreeItem::OnInit() {
  HOTFIX(this);
  Trans()["IconSpr"].SetOnClick({this, &WishTreeItem::OnWishTreeItemClick});
}

void WishTreeItem::Enabled() {
  HOTFIX(this);
  // A disabled tile misses these broadcasts. InitItem draws it from the current counts when it is
  // filled again.
  news_.Add(NotifyPublic::UPDATE_WISH_TREE_ITEM_DATA, {this, &WishTreeItem::UpdateItemData});
}

void WishTreeItem::Disabled() {
  HOTFIX(this);
  news_.Clear();
}

void WishTreeItem::InitItem(const WishTreeTypeTable::Row& type, const WishTreeTable::Row& level) {
  HOTFIX(this, type, level);
  // The fields are set before anything is drawn, because the calls below read them: ShowLock needs
  // the type's row, UpdateResNum the ID and both lists, GoldPrice the row of the tree's level.
  ID = type->id();
  itemTypeData = type;
  itemTreeData = level;
  ResStart = BaseUtil::ToArray(level->resstart(), "|");
  ResIncrease = BaseUtil::ToArray(level->resincrease(), "|");
  Object()->SetName(Format("Wish{0}", ID));
  if (const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(type->icon()))
    Trans()["IconSpr"].SetSpriteName(item->icon());
  // Only the second part counts, as the castle level: with "1,8" the wish opens at castle level 8.
  const auto condition = BaseUtil::ToArray(type->startcondition(), ",");
  if (condition.size() < 2 || !StrUtil::ReadInt(condition[1], conditionLevel)) return;
  ShowLock(!IsOpen(conditionLevel));
  // A locked tile stops here. Its label holds the tip that ShowLock has just written, and
  // ShowPrice, called from UpdateResNum, would overwrite it.
  if (IsOpen(conditionLevel)) UpdateResNum();
}

bool WishTreeItem::IsOpen(int level) {
  HOTFIX(level);
  const CityEntity* castle = CityMgr::GetEntitySingle(BuildType::Castle);
  // Without a castle the wish is locked, even if the level asked for is 0.
  return castle && castle->EntityVO()->Level >= level;
}

bool WishTreeItem::HasFreeNum() {
  HOTFIX();
  // Strictly greater, because unanswered wishes count as made: with 2 unpaid wishes and 2 under
  // way the next one costs gold. Without the subtraction, quick taps would go on seeing a free
  // wish that is already used.
  return WishTreeDataMgr::Instance()->UnpaidNum() > WishesUnderWay();
}

int64_t WishTreeItem::GoldPrice() const {
  HOTFIX(this);
  // Each gold wish of this kind raises the price by one step: with incrementgold 10 and 3 such
  // wishes made, the next costs 10 * (3 + 1) = 40. The cast comes before the sum and the product,
  // so both are worked out in 64 bits.
  return itemTreeData->incrementgold() * (int64_t(WishTreeDataMgr::Instance()->GetUseGoldNumData(ID)) + 1);
}

void WishTreeItem::ShowLock(bool isLocked) {
  HOTFIX(this, isLocked);
  Trans()["LockSpr"].SetActiveSelf(isLocked);
  UIUtil::SetBtnGray(Trans()["IconSpr"], isLocked);
  Trans()["ResourceNumSpr"].SetActiveSelf(!isLocked);
  Trans()["DescBG"].SetSpriteName(isLocked ? "InputBg" : "TY_GreenButton1");
  // For an open tile the label and the gold icon belong to ShowPrice, so they are filled here only
  // when the tile is locked.
  if (!isLocked) return;
  Trans()["DescBG/Label"].SetText(UIUtil::XLAT(itemTypeData->wishingtips()));
  Trans()["DescBG/GoldSpr"].SetActiveSelf(false);
}

// Every wish of a kind makes the next one larger.
void WishTreeItem::UpdateResNum() {
  HOTFIX(this);
  // ID is used as index ID - 1 in both lists and has to fit the shorter one. With four entries ID
  // 4 reads index 3, while 0 and 5 are logged and refused.
  if (ID < 1 || ID > std::ssize(ResStart) || ID > std::ssize(ResIncrease))
    return Debuger::LogError("The wish tree has no amounts for wish {0}", ID);
  // From an entry such as "2,500" only the 500 is used, as the amount of the first wish.
  const auto entry = BaseUtil::ToArray(ResStart[ID - 1], ",");
  int first = 0, increase = 0;
  if (entry.size() < 2 || !StrUtil::ReadInt(entry[1], first) || !StrUtil::ReadInt(ResIncrease[ID - 1], increase))
    return;
  // Held in 64 bits so that the product below is too. With first 500, increase 50 and 3 wishes
  // made, the label shows 500 + 3 * 50 = 650.
  const int64_t wishes = WishTreeDataMgr::Instance()->GetItemClickNumData(ID);
  Trans()["ResourceNumSpr/ResourceNumLabel"].SetText(std::to_string(first + wishes * increase));
  ShowPrice();
}

void WishTreeItem::ShowPrice() {
  HOTFIX(this);
  // Label and icon must follow the same test, so that a tile shows either the word or the price.
  // The number is a child of GoldSpr and vanishes with it, so it can be set in both cases.
  Trans()["DescBG/Label"].SetText(HasFreeNum() ? UIUtil::XLAT("Free") : "");
  Trans()["DescBG/GoldSpr"].SetActiveSelf(!HasFreeNum());
  Trans()["DescBG/GoldSpr/GoldNumLabel"].SetText(std::to_string(GoldPrice()));
}

// Of the kind that was wished for; the last free wish changes the price of all.
void WishTreeItem::UpdateItemData(int id) {
  HOTFIX(this, id);
  // The id is not compared with the tile's own: each listening tile that is filled and open
  // redraws itself. That is why the 0 sent by Wish reaches them all.
  if (!itemTreeData || !IsOpen(conditionLevel)) return;
  // The castle may have grown since InitItem, so a tile that was drawn locked is unlocked here as
  // well.
  ShowLock(false);
  UpdateResNum();
}

// ---- the window ----

class WishTreeWindow : public EventWindow {
 public:
  void OnInit() override;
  void ReleaseToPool() override;
  void InitWindow();
  void UpdateRemainNum();
  void UpdateResourceNumLabel();

 private:
  // Ties a resource's node name to its item number, for the stock label, and to the building whose
  // opening level decides whether the strip is gray.
  struct Stock {
    const char* name;
    int item;
    BuildType field;
  };
  // The names are pieces of node paths: "Food" leads to ResourceContainer/FoodItemBG/FoodNumLabel.
  // They have to change together with the layout.
  static constexpr Stock kStocks[] = {{"Food", ItemBaseType::Food, BuildType::Farm},
                                      {"Wood", ItemBaseType::Wood, BuildType::Sawmill},
                                      {"Iron", ItemBaseType::Iron, BuildType::IronMine},
                                      {"Silver", ItemBaseType::Silver, BuildType::SilverMine}};

  static bool HasFreeNum();
  void UpdateWishStoneNum();
  void UpdateResStrip();
  static void IsResOpenLv(const UITransform& node, BuildType field, int castleLevel);
  void OnWishButtonClick();
  void AdjustPad();

  PoolRows<WishTreeItem> tiles_;
};
KORV_COMPONENT(WishTreeWindow)

void WishTreeWindow::OnInit() {
  HOTFIX(this);
  BindTitleBar();
  Trans()["ResourceContainer/WishButton"].SetOnClick({this, &WishTreeWindow::OnWishButtonClick});
  SetTitleName("Top/NameLabel", "WishingTree");
  AdjustPad();
}

void WishTreeWindow::AdjustPad() {
  HOTFIX(this);
  SceneObject* tree = Trans()["WishTreeTexture"].gameObject();
  // Compares the screen with 3:4 in whole numbers, without a division. At 1536 by 2048 both sides
  // are 6144 and the tree shrinks to 0.7; at 1080 by 1920 it is 4320 against 5760 and the tree
  // keeps its size.
  if (tree && 4 * Engine::Screen::Width() >= 3 * Engine::Screen::Height()) tree->SetLocalScale({0.7f, 0.7f, 1});
}

void WishTreeWindow::InitWindow() {
  HOTFIX(this);
  // This also runs on an open window when counts come again, so the old tiles go back first. If
  // one of the returns below is taken, the grid stays empty instead of showing old tiles.
  ReleaseToPool();
  const CityEntity* tree = CityMgr::GetEntitySingle(BuildType::WishingTree);
  if (!tree) return;
  const auto levels = TableDataMgr::GetTable<WishTreeTable>()->GetDataByLv(tree->EntityVO()->Level);
  // The lambda below takes levels[0], so an empty list has to stop here.
  if (levels.empty()) return;
  // The tiles differ by type but share the row of the tree's level. The lambda refers to the local
  // list, so it may run only while this method does.
  tiles_.Fill(EventUI::Template(GameDefine::UIPathDefine::WishTreeItem), Trans()["Grid/grid"],
              TableDataMgr::GetTable<WishTreeTypeTable>()->GetAllData(),
              [&](WishTreeItem& tile, const auto& type) { tile.InitItem(type, levels[0]); });
  UpdateRemainNum();
  UpdateResourceNumLabel();
  UpdateResStrip();
  Trans()["Bottom/TipsLabel"].SetText(UIUtil::XLAT("WishDesc"));
}

// Here wishes from stones don't count.
bool WishTreeWindow::HasFreeNum() {
  HOTFIX();
  // Unanswered wishes aren't subtracted here, as they are in the tiles' own test. While the last
  // free wish is under way, the tiles already show gold and this count still stands at 1.
  return WishTreeDataMgr::Instance()->RemainFreeNum() > 0;
}

void WishTreeWindow::UpdateRemainNum() {
  HOTFIX(this);
  const auto* wishes = WishTreeDataMgr::Instance();
  // The two labels share one place in turn: both follow HasFreeNum, one of them negated, so
  // exactly one is on.
  Trans()["FreeNumLabel"].SetActiveSelf(HasFreeNum());
  Trans()["FreeNumLabel"].SetText(Format(UIUtil::XLAT("Free: {0}"), wishes->RemainFreeNum()));
  Trans()["TotalNumLabel"].SetActiveSelf(!HasFreeNum());
  Trans()["TotalNumLabel"].SetText(
      LocalizationMgr::ConcatLanguageText(UIUtil::XLAT("Remainder"), std::to_string(wishes->RemainTotalNum())));
  UpdateWishStoneNum();
}

void WishTreeWindow::UpdateWishStoneNum() {
  HOTFIX(this);
  // The number is UnpaidNum, the same count that the tiles and OnWishButtonClick go by, and not
  // the number of stones in the bag.
  Trans()["ResourceContainer/WishButton/WishButtonLabel"].SetText(
      Format("[b]x{0}[/b]", WishTreeDataMgr::Instance()->UnpaidNum()));
}

void WishTreeWindow::UpdateResourceNumLabel() {
  HOTFIX(this);
  for (const Stock& stock : kStocks)
    Trans()[Format("ResourceContainer/{0}ItemBG/{0}NumLabel", stock.name)].SetText(
        DataUtil::NumberFormatShort(ServerDataMgr::Instance()->GetItemInfoBaseNum(stock.item), "N1"));
}

void WishTreeWindow::UpdateResStrip() {
  HOTFIX(this);
  // Takes the castle from the server's building list, while the tiles ask the city's entity. The
  // building's config_id leads to the row that holds its level.
  const auto castle = ServerDataMgr::Instance()->GetBuildInfoByBuildType(int(BuildType::Castle));
  if (!castle) return Debuger::LogError("WishTreeWindow UpdateResStrip() No Find ChengBao buildinfo");
  const auto level = TableDataMgr::GetTable<BuildLvTable>()->GetData(castle->config_id());
  if (!level) return Debuger::LogError("WishTreeWindow UpdateResStrip() buildLvPB is null! {0}", castle->config_id());
  for (const Stock& stock : kStocks)
    IsResOpenLv(Trans()[Format("ResourceContainer/{0}ItemBG", stock.name)], stock.field, level->lv());
}

void WishTreeWindow::IsResOpenLv(const UITransform& node, BuildType field, int castleLevel) {
  HOTFIX(node, field, castleLevel);
  const auto kind = TableDataMgr::GetTable<BuildTable>()->GetData(int(field));
  if (!kind) return Debuger::LogError("MainWindow IsResOpenLv() Not Find BuildType={0}", int(field));
  // Gray below the opening level: with opnlv 6 a castle of level 5 leaves the strip gray, and
  // level 6 lights it.
  UIUtil::SetButtonGray(node, castleLevel < kind->opnlv());
}

// Stones are used only once the other wishes that cost nothing are gone.
void WishTreeWindow::OnWishButtonClick() {
  HOTFIX(this);
  const auto stone = TableDataMgr::GetTable<ItemTable>()->GetData(ItemBaseType::WishTreeProp);
  if (!stone) return Debuger::LogError("data is null");
  // As long as one wish that costs nothing is left, the tap is dropped without a message, and no
  // stone is offered.
  if (WishTreeDataMgr::Instance()->UnpaidNum() >= 1) return;
  const auto held = ServerDataMgr::Instance()->GetItemInfo(stone->id());
  if (!held || held->count() < 1)
    return UIMgr::Instance()->Toast(StrUtil::FormatSafe(UIUtil::XLAT("ItemNotEnough"), UIUtil::XLAT(stone->name())));
  // No stone is spent here. A new ItemBase made from the held one goes to whoever shows the tip
  // for using it.
  Notify(BagNotifyPublic::SHOW_USE_VIP_PROP_TIPS, std::make_shared<ItemBase>(*held, ItemType::propItem));
}

void WishTreeWindow::ReleaseToPool() {
  HOTFIX(this);
  tiles_.Release();
}

// The window opens when the counts have come.
class WishTreeMediator : public WindowMediator<WishTreeMediator, WishTreeWindow> {
 public:
  WishTreeMediator() {
    // The request to open only sends a query. The window is built in HandleCounts, which also
    // serves an open window that asked again on a new day.
    On(CityNotifyPublic::WB_XU_YUAN, &WishTreeMediator::AskForCounts);
    On(NotifyPublic::INIT_WISH_TREE_NUM_DATA, &WishTreeMediator::HandleCounts);
    On(NotifyPublic::SHOW_RES_NUM_CHANGE_TIPS, &WishTreeMediator::UpdateRemainNum);
    On(NotifyPublic::UPDATE_WISH_TREE_FREE_NUM, &WishTreeMediator::UpdateRemainNum);
    On(GiftBagNotifyPublic::ZERO_UPDATE_GIFT, &WishTreeMediator::HandleNewDay);
  }

  // The last free one changes the price of all.
  void Wish(int id) {
    HOTFIX(this, id);
    const auto showPrices = [] { GlobalEventMgr::Instance()->Broadcast(NotifyPublic::UPDATE_WISH_TREE_ITEM_DATA, 0); };
    wishes_.Begin(showPrices);
    WishTreeProxy::Instance()->SendUseWishTreeItemReq(id);
    // Has to follow the sending, because only then does WishesUnderWay count this wish. With 1
    // unpaid wish the test was 1 > 0 before and is 1 > 1 now, so the tiles turn to gold at once.
    showPrices();
  }

 private:
  void AskForCounts() {
    HOTFIX(this);
    isRefresh_ = View();
    WishTreeProxy::Instance()->SendQueryWishTreeListReq();
  }
  void HandleCounts() {
    HOTFIX(this);
    // An answer to an open window's query is dropped if that window was closed in the meantime;
    // otherwise the window would come back by itself.
    if (!View() && isRefresh_ && Net::Answered<PB::Proto::WishTreeListReq>()) return;
    // The watch is added only when OpenOnce has opened the window, so a refresh doesn't add a
    // second one.
    if (OpenOnce(GameDefine::UIPathDefine::WishTreePanel, UIMgr::Layer::UI))
      Watch(ServerDataMgr::Instance()->OnItemChanged, &WishTreeMediator::OnItemChanged);
    if (View()) View()->InitWindow();
  }
  void UpdateRemainNum() {
    HOTFIX(this);
    if (View()) View()->UpdateRemainNum();
  }
  void HandleNewDay() {
    HOTFIX(this);
    // An open window is rebuilt through a new query and HandleCounts. A closed one asks when it is
    // next opened.
    if (View()) AskForCounts();
  }
  void OnItemChanged(int item, int count, int change) {
    HOTFIX(this, item, count, change);
    // Takes the four stocks to lie between Food and Silver in number. A stock added to kStocks
    // with a number outside that range would not be refreshed here.
    if (View() && item >= ItemBaseType::Food && item <= ItemBaseType::Silver) View()->UpdateResourceNumLabel();
  }

  OpenRequests wishes_;
  bool isRefresh_ = false;  // the open window has asked last, and may be closed before the answer
};
KORV_MEDIATOR(WishTreeMediator)

// ---- wishing ----

void WishTreeItem::OnWishTreeItemClick() {
  HOTFIX(this);
  auto* wishes = WishTreeDataMgr::Instance();
  if (!itemTreeData) return;
  // Unanswered wishes use up the day's rest too: with 3 left and 3 under way the next tap gets the
  // message.
  if (wishes->RemainTotalNum() <= WishesUnderWay()) {
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("WishMax"), MB::NO_CANCEL_COMMON);
    return;
  }
  // The order decides what the player meets: first missing gold, then the question about spending
  // it, then the wish itself. A free wish skips the first two.
  if (!HasFreeNum() && GoldHeld() < GoldPrice())
    Helper::GoldUnEnough();
  else if (!HasFreeNum() && wishes->isShowUseGoldTip)
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("WishGoldUse"), MB::COMMON).OnConfirm([id = ID] {
      // Confirming turns the question off for later gold wishes. The id was copied into the lambda
      // because the tile may show another kind, or be gone, when the player answers.
      WishTreeDataMgr::Instance()->isShowUseGoldTip = false;
      WishTreeMediator::Instance()->Wish(id);
    });
  else
    WishTreeMediator::Instance()->Wish(ID);
  // Reached by each tap that gets past the limit, so the sound also plays when gold is missing or
  // the question is still open.
  PlaySoundOnItemClick(ID);
}

void WishTreeItem::PlaySoundOnItemClick(int id) {
  HOTFIX(id);
  // In the order of the wish IDs: ID 1 plays index 0. An ID outside 1 to 4 stays silent and never
  // reads past the array.
  constexpr GameSoundEnum kSounds[] = {GameSoundEnum::CITY_WISH_FOOD, GameSoundEnum::CITY_WISH_WOOD,
                                       GameSoundEnum::CITY_WISH_ORE, GameSoundEnum::CITY_WISH_SILVER};
  if (id >= 1 && id <= std::ssize(kSounds)) AudioManager::Instance()->PlaySound(kSounds[id - 1]);
}

}  // namespace KorvGame
