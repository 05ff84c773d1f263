/*
 * Lists the items that set a building to work for a time, each with a button to use it or to buy
 * it, above them the time that is left. The mediator takes the building from a notification, turns
 * its table entries into rows and passes them to the popup, which copies a template for each. A
 * row's click goes out as a notification: use comes back to the mediator and becomes a request,
 * buying goes to the shop. When the number of an item changes, the row works out its state anew
 * through the mediator's static InitUnLockBuildVO.
 */
#include "city/construction/UnLockBuildPopup.h"

#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "core/GlobalEventMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/CityProxy.h"
#include "model/city/RingButtons.h"
#include "state/ServerDataMgr.h"
#include "ui/ConstColor.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/ComUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "widgets/BlockView.h"
#include "widgets/ItemRow.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(UnLockBuildPopup)
KORV_COMPONENT(UnLockBuildItem)
KORV_MEDIATOR(UnLockBuildMediator)

// ---- an item ----

void UnLockBuildItem::OnInit() {
  HOTFIX(this);
  Trans()[UseButton].SetOnClick({this, &UnLockBuildItem::OnUseItemClick});
  Trans()[BuyButton].SetOnClick({this, &UnLockBuildItem::OnBuyItemClick});
}

void UnLockBuildItem::Enabled() {
  HOTFIX(this);
  // Listens only while the row is enabled; Disabled must take away the same pair of object and
  // method.
  GlobalEventMgr::Instance()->AddListener(CityNotifyPublic::BUILD_UNLOCK_REFRESH, {this, &UnLockBuildItem::OnRefresh});
}
void UnLockBuildItem::Disabled() {
  HOTFIX(this);
  GlobalEventMgr::Instance()->RemoveListener(CityNotifyPublic::BUILD_UNLOCK_REFRESH,
                                             {this, &UnLockBuildItem::OnRefresh});
}

void UnLockBuildItem::InitView(const UnLockBuildVOPtr& vo) {
  HOTFIX(this, vo);
  _currVO = vo;
  ItemRow::Describe({Trans()[BlockItem], Trans()[NameLabel], Trans()[DescLabel]}, vo->ItemID, vo->ItemNum,
                    /*isCircle=*/false);
  // Exactly one of the two buttons is shown. The labels are children of their buttons and vanish
  // with them, so the price may be set even where it isn't needed.
  Trans()[UseButton].SetActiveSelf(!vo->IsNeedBuy);
  Trans()[UseLabel].SetText(UIUtil::XLAT("Use"));
  Trans()[BuyButton].SetActiveSelf(vo->IsNeedBuy);
  ItemRow::ShowPrice(Trans()[BuyLabel], vo->Gold, Str(vo->Gold));
}

void UnLockBuildItem::OnRefresh() {
  HOTFIX(this);
  if (!_currVO) return;
  // Asks again with the item and the number needed, so a row can turn from use to buy and back.
  // When neither is possible _currVO stays as it was, which lets a later refresh bring the right
  // button back.
  if (auto vo = UnLockBuildMediator::InitUnLockBuildVO(_currVO->ItemID, _currVO->ItemNeedNum)) return InitView(vo);
  // Used up, and nobody sells it.
  Trans()[UseButton].SetActiveSelf(false);
  Trans()[BuyButton].SetActiveSelf(false);
}

void UnLockBuildItem::OnUseItemClick() {
  HOTFIX(this);
  // The whole object goes along, since the request needs the item and its number; the shop below
  // needs only the id of its offer.
  if (_currVO) AppFacade::Instance()->SendNotification(CityNotifyPublic::USE_UNLOCK_ITEM, _currVO);
}
void UnLockBuildItem::OnBuyItemClick() {
  HOTFIX(this);
  if (_currVO) AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_SHOP_BUY_ITEM, _currVO->ShopID, false);
}

// ---- the window ----

void UnLockBuildPopup::OnInit() {
  HOTFIX(this);
  Trans()[BackBtn].SetOnClick({this, [this] { UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI); }});
  AddWayOut(BackBtn);
  Trans()[GoldBtn].SetOnClick(
      {this, [] { AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN); }});
  RefreshGold();
}

void UnLockBuildPopup::Enabled() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnTimerEvent.Add({this, &UnLockBuildPopup::OnTimer});
  // Rows don't hear of refreshes while they are disabled, so the counts are taken again when the
  // popup comes back.
  RefreshItems();
}
void UnLockBuildPopup::Disabled() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnTimerEvent.Remove({this, &UnLockBuildPopup::OnTimer});
}

void UnLockBuildPopup::InitView(const Rows& rows, int output) {
  HOTFIX(this, rows, output);
  Trans()[TitleLabel].SetText(UIUtil::XLAT("GoldMine_Activate"));
  SceneObject *grid = Trans()[ScrollGrid].gameObject(), *item = Trans()[UnLockItem].gameObject();
  if (!grid || !item) return;
  // The popup may be filled again while it is open. The old rows must go from the grid and from
  // the dictionary, so that later refreshes reach only the rows on show.
  for (auto& [id, old] : _itemDict)
    if (old) old->Object()->Destroy();
  _itemDict.Clear();
  for (auto& [id, vo] : rows) {
    SceneObject* row = item->Copy();
    ComUtil::AttachIdentity(grid, row);
    row->SetActive(true);
    row->SetName(Str(id));
    auto* face = ComUtil::GetSafeComponent<UnLockBuildItem>(row);
    face->InitView(vo);
    _itemDict.Set(id, face);
  }
  Nodes::ShowFromStart(Trans()[ScrollGrid], Trans()[SV]);
  Trans()[DescLabel].SetText(StrUtil::FormatSafe(UIUtil::XLAT("GoldMine_desc"), output));
}

void UnLockBuildPopup::UpdateView(int itemID) {
  HOTFIX(this, itemID);
  // The mediator passes on changes of other items too; those without a row here find nothing and
  // are dropped.
  if (const auto row = _itemDict.Get(itemID)) row->OnRefresh();
}

void UnLockBuildPopup::RefreshItems() {
  HOTFIX(this);
  for (auto& [id, row] : _itemDict)
    if (row) row->OnRefresh();
}

void UnLockBuildPopup::RefreshGold() {
  HOTFIX(this);
  Trans()[GoldBtn].SetText(UIUtil::GetBoldBBCodeString(DataUtil::NumberFormat(GoldHeld())));
}

void UnLockBuildPopup::SetWorkState(const TimeInfo* time) {
  HOTFIX(this, time);
  // Keeps a copy, because the pointer need not outlive the call: HandleUpdate passes one into a
  // temporary that is gone right after it.
  mTimeInfo = time ? std::optional(*time) : std::nullopt;
  // Brings the copy up to date before the first drawing, so that the label needn't wait for the
  // next tick.
  if (mTimeInfo) TimeDataMgr::Instance()->GetProgress(&*mTimeInfo);
  UpdTime();
}

void UnLockBuildPopup::UpdTime() {
  HOTFIX(this);
  // An ended time is dropped here, so the label changes to inactive, and OnTimer has nothing more
  // to do until SetWorkState brings a new one.
  if (mTimeInfo && mTimeInfo->IsTimeEnd()) mTimeInfo.reset();
  Trans()[TimeLbl].SetText(
      mTimeInfo ? UIUtil::GetBoldBBCodeString(DataUtil::SecondsFormat(mTimeInfo->RemainTime(), /*isShowDay=*/true))
                : UIUtil::XLAT("Goldmine_Nonactivate"));
}

void UnLockBuildPopup::OnTimer(TimerProgress progress) {
  HOTFIX(this, progress);
  if (!mTimeInfo) return;
  progress(&*mTimeInfo);
  UpdTime();
}

void UnLockBuildPopup::OnPreClose() {
  HOTFIX(this);
  _itemDict.Clear();
  Broadcast(PreClose);
}

// ---- when it opens, and what it asks for ----

UnLockBuildMediator::UnLockBuildMediator() {
  On(CityNotifyPublic::WB_JI_HUO, &UnLockBuildMediator::HandleBuildUnlock);
  On(CityNotifyPublic::USE_UNLOCK_ITEM, &UnLockBuildMediator::HandleUseUnLockItem);
  On(NotifyPublic::UPDATE_ITEM_PUSH, &UnLockBuildMediator::HandleUpdateItem);
  On(NotifyPublic::UPDATE_BUILD_INFO, &UnLockBuildMediator::HandleUpdate);
}

void UnLockBuildMediator::HandleBuildUnlock(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo) return;
  // Kept even when there are no rows, since HandleUpdate finds the building by its position.
  _posID = vo->PositionID;
  if (!View()) {
    if (!OpenOnce(GameDefine::UIPathDefine::BuildUnLockPanel, UIMgr::Layer::UI)) return;
    // Only after opening, so that the item event is watched once and not again for each building
    // shown in the open popup.
    AddEvent();
  }
  if (const auto rows = InitUnLockBuildVO(*vo); !rows.Empty()) {
    // Set together with the rows, so a use request goes to the building whose items are listed.
    _serverID = vo->ServerID();
    View()->InitView(rows, ServerDataMgr::Instance()->GetGoldBuildTotalOutput(_serverID));
  }
  View()->SetWorkState(vo->WorkTimeInfo.get());
}

UnLockBuildPopup::Rows UnLockBuildMediator::InitUnLockBuildVO(const CityEntityVO& vo) {
  HOTFIX(vo);
  UnLockBuildPopup::Rows rows;
  // Items that can be neither used nor bought give null and get no row.
  for (const auto& item : vo.BuildData->unlockitems().items())
    if (auto row = InitUnLockBuildVO(item.itemid(), item.count())) rows.Set(item.itemid(), row);
  return rows;
}

UnLockBuildVOPtr UnLockBuildMediator::InitUnLockBuildVO(int itemID, int needNum) {
  HOTFIX(itemID, needNum);
  const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(itemID);
  if (!item) return nullptr;
  auto vo = std::make_shared<UnLockBuildVO>();
  vo->ItemID = itemID;
  vo->ItemNeedNum = needNum;
  // Say 2 are needed. With 3 held the row offers use and shows 3. With 1 held it looks for an
  // offer in the shop: ItemNum stays 0 and Gold is the price of that one offer, not multiplied by
  // the number missing. A shop id of 0 means that there is no offer, and the result is null.
  if (const int held = ServerDataMgr::Instance()->GetItemInfoNum(itemID); held >= needNum) {
    vo->ItemNum = held;
    return vo;
  }
  const auto offer = item->shopid() != 0 ? TableDataMgr::GetTable<ShopTable>()->GetData(item->shopid()) : nullptr;
  if (!offer) return nullptr;
  vo->IsNeedBuy = true;
  vo->ShopID = offer->id();
  vo->Gold = offer->needitem().count();
  return vo;
}

void UnLockBuildMediator::HandleUseUnLockItem(const UnLockBuildVOPtr& vo) {
  HOTFIX(this, vo);
  // A server id of 0 means that no rows have been shown since the popup last closed, so there is
  // no building to send for.
  if (vo && _serverID != 0) CityProxy::Instance()->SendUnlockBuildReq(_serverID, vo->ItemID, vo->ItemNeedNum);
}

void UnLockBuildMediator::HandleUpdate(const BuildInfo& info) {
  HOTFIX(this, info);
  // This update comes for other buildings as well; only the one on show matters. Without working
  // progress the popup gets null and shows itself as inactive.
  if (!View() || info.build_position() != _posID) return;
  View()->SetWorkState(info.has_working_progress() ? CityUtil::AnalyticTime(&info.working_progress()).get() : nullptr);
}

void UnLockBuildMediator::HandleUpdateItem() {
  HOTFIX(this);
  if (View()) View()->RefreshGold();
}

void UnLockBuildMediator::OnItemChangedEvent(int id, int count, int change) {
  HOTFIX(this, id, count, change);
  if (!View()) return;
  if (id == ItemBaseType::Gold) return View()->RefreshItems();  // their prices may be within reach now
  View()->UpdateView(id);
}

void UnLockBuildMediator::AddEvent() {
  HOTFIX(this);
  Watch(ServerDataMgr::Instance()->OnItemChanged, &UnLockBuildMediator::OnItemChangedEvent);
}

void UnLockBuildMediator::OnPreClose() {
  HOTFIX(this);
  WindowMediator::OnPreClose();
  // Forgets the building, so that a late use notification sends nothing.
  _serverID = _posID = 0;
}

}  // namespace KorvGame
