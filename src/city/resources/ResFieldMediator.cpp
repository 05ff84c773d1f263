// Tells the service of resource buildings what happens in the city, and lets it count along while the city is shown.

#include "config/CityTables.h"
#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "core/Mediator.h"
#include "model/city/CityEntityMgr.h"
#include "model/city/CityMgr.h"
#include "model/city/ResFieldMgr.h"
#include "model/city/ResFieldProxy.h"
#include "model/city/RingButtons.h"
#include "model/player/BuffBase.h"
#include "model/player/BuffMgr.h"
#include "model/shop/ShopProxy.h"
#include "state/ServerDataMgr.h"
#include "ui/AudioManager.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "util/TimeMgr.h"

namespace KorvGame {

// Passes city notices on to ResFieldMgr and ResFieldProxy, and drives the proxy's ResInc from a
// repeating timer. The timer decides when to count, while the server time kept in countedUntil_
// decides how much, so late or bunched ticks don't distort the sum.
class ResFieldMediator : public BaseMediator<ResFieldMediator, UIBase> {
 public:
  // Serves both as the timer's interval and as the measure for a leap: TimerCallback accepts up to
  // twice this before it recalculates in full.
  static constexpr int DELTA_TIME = 1;

  ResFieldMediator();

  // ---- production ----
  void HandleUpdateResFieldData();
  void HandleAddModifyResFieldData(const CityEntityVOPtr& vo);
  void HandleRemoveResFieldData(const CityEntityVOPtr& vo);
  void HandleUpdateBuildInfo(const BuildInfo& info);
  void HandleCloseTimer();

  // ---- what the player does ----
  void HandleResFieldHarvestState(const std::vector<int>& idList);
  void HandleWBShouJi(const CityEntityVOPtr& vo);
  void HandleWBZengYi(const CityEntityVOPtr& vo);

 private:
  void StartResIncTimer();
  void TimerCallback();
  void OfferBoost(const CityEntityVO& vo);

  // Still -1 when the first UPDATE_RES_FIELD_DATA closes the timer before starting one.
  int m_timerID = -1;
  // Set when the timer starts and moved to the present by each tick, so the next tick sees just
  // the time since then.
  int countedUntil_ = 0;  // server time
};
KORV_MEDIATOR(ResFieldMediator)

ResFieldMediator::ResFieldMediator() {
  using M = ResFieldMediator;
  On(NotifyPublic::UPDATE_RES_FIELD_DATA, &M::HandleUpdateResFieldData);
  On(NotifyPublic::ADD_MODEIFY_RES_FIELD_DATA, &M::HandleAddModifyResFieldData);
  On(NotifyPublic::REMOVE_RES_FIELD_DATA, &M::HandleRemoveResFieldData);
  On(NotifyPublic::RES_FIELD_HARVEST, &M::HandleResFieldHarvestState);
  On(NotifyPublic::RES_FIELD_CLOSE_TIMER, &M::HandleCloseTimer);
  On(CityNotifyPublic::WB_ZENG_YI, &M::HandleWBZengYi);
  On(CityNotifyPublic::WB_SHOU_JI, &M::HandleWBShouJi);
  On(NotifyPublic::UPDATE_BUILD_INFO, &M::HandleUpdateBuildInfo);
}

// ---- production ----

void ResFieldMediator::HandleUpdateResFieldData() {
  HOTFIX(this);
  // A full rebuild in a fixed order: the manager is matched with the city's present fields, the
  // proxy parses its arguments, and then the proxy works out the data.
  ResFieldMgr::Instance()->ReMatchData(CityMgr::GetAllResEntity());
  ResFieldProxy::Instance()->ParseArgs();
  ResFieldProxy::Instance()->UpdateResFieldData();
  // StartResIncTimer overwrites m_timerID, so a timer still running would be left without an id to
  // close it by.
  HandleCloseTimer();
  StartResIncTimer();
}

// Updates a single field without touching the timer. Other kinds of building are dropped here, so
// a sender needn't sort them out first. The manager is updated before the proxy, in the same order
// as in the full rebuild.
void ResFieldMediator::HandleAddModifyResFieldData(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo || !CityMgr::IsResField(vo->Type)) return;
  ResFieldMgr::Instance()->UpdateData(*vo);
  ResFieldProxy::Instance()->AddModifyResInfo(*vo);
}

// Takes a field out of both the manager and the proxy, so that neither keeps an entry the other
// has lost.
void ResFieldMediator::HandleRemoveResFieldData(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo || !CityMgr::IsResField(vo->Type)) return;
  ResFieldMgr::Instance()->RemoveData(*vo);
  ResFieldProxy::Instance()->RemoveResInfo(*vo);
}

// Workers came or went, or a boost began: from now on it is quicker or slower.
void ResFieldMediator::HandleUpdateBuildInfo(const BuildInfo& info) {
  HOTFIX(this, info);
  const CityEntity* field = CityMgr::GetEntityBySID(info.id());
  // The id may belong to no entity, and the entity may have no data, so both are checked. A field
  // that isn't producing, or is locked, has no running production to adjust.
  if (const auto vo = field ? field->EntityVO() : nullptr; vo && vo->State == CityState::Product && !vo->IsLocked)
    HandleAddModifyResFieldData(vo);
}

void ResFieldMediator::StartResIncTimer() {
  HOTFIX(this);
  // HandleUpdateResFieldData has just run the full update, so the ticks count from this moment on.
  countedUntil_ = TimeDataMgr::Instance()->ServerTime();
  m_timerID = TimeMgr::Instance()->ScheduleUpdate({this, &ResFieldMediator::TimerCallback}, DELTA_TIME, true);
}

void ResFieldMediator::TimerCallback() {
  HOTFIX(this);
  // Ticks that were missed in a pause come one a frame; the fields don't wait for them.
  const int now = TimeDataMgr::Instance()->ServerTime(), passed = now - std::exchange(countedUntil_, now);
  // If the last tick was at 100, one at 102 gives 2 and is counted normally, while one at 103
  // gives 3 and is a leap. A server time that was set back gives a negative number and is a leap
  // too. Further ticks within the same second give 0 and add nothing.
  const bool isLeap = passed < 0 || passed > 2 * DELTA_TIME;
  if (isLeap) ResFieldProxy::Instance()->UpdateResFieldData();
  // After a leap the full update has stood in for the elapsed time, so 0 is passed to keep it from
  // being counted twice.
  ResFieldProxy::Instance()->ResInc(isLeap ? 0 : passed);
}

void ResFieldMediator::HandleCloseTimer() {
  HOTFIX(this);
  // Counting then rests until the next UPDATE_RES_FIELD_DATA, whose handler is the one place that
  // starts the timer.
  TimeMgr::Instance()->Close(m_timerID);
}

// ---- harvests ----

void ResFieldMediator::HandleResFieldHarvestState(const std::vector<int>& idList) {
  HOTFIX(this, idList);
  // With no ids there is nothing to gain, so no request goes out.
  if (!idList.empty()) ResFieldProxy::Instance()->SendResGainReq(idList);
}

void ResFieldMediator::HandleWBShouJi(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  Debuger::Log("ResFieldMediator HandleWBShouJi()");
  if (!vo) return Debuger::LogError("BuildingEntityVO Null");
  // One building goes the same way as a whole list, as a list with a single id.
  HandleResFieldHarvestState({vo->ServerID()});
}

// ---- boosts ----

void ResFieldMediator::HandleWBZengYi(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo || !vo->BuildData) return Debuger::LogError("BuildingEntityVO Null");
  // A building that already has a buff gets neither a second one nor an offer.
  if (EntityBuffMgr::Instance()->EntityBuffNumByID(vo->ServerID()) > 0) return;
  auto* fields = ResFieldProxy::Instance();
  // Three results matter: -1 means that no item fits this kind of building, 0 that the player has
  // none of it, and more that one can be used at once.
  const int count = fields->GetResBuffItemCountByBuildType(vo->BuildData->id());
  if (count == -1) return Debuger::LogError("ResFieldMediator HandleWBZengYi() no item for {0}", vo->BuildData->id());
  // SendUseBuffReq takes no arguments, so the building and its type have to be in the proxy before
  // it is called.
  fields->SetBuildID(vo->ServerID());
  fields->SetResBuildType(vo->Type);
  if (count == 0) return OfferBoost(*vo);
  AudioManager::Instance()->PlaySound(GameSoundEnum::CITY_RESOURCE_BOOST);
  fields->SendUseBuffReq();
}

// The player holds none: he may buy one and use it at once.
void ResFieldMediator::OfferBoost(const CityEntityVO& vo) {
  HOTFIX(this, vo);
  // Follows a chain of tables: the building's kind gives the boost item, the item gives its shop
  // entry, and the entry gives the item it is paid with. A break anywhere in the chain ends the
  // call before a question is put together.
  const int itemID = ResFieldProxy::Instance()->GetResBuffItemIDByBuildType(vo.BuildData->id());
  const auto items = TableDataMgr::GetTable<ItemTable>();
  const auto itemData = items->GetData(itemID);
  // A shop id of 0 means that no shop entry exists to offer.
  if (!itemData || itemData->shopid() == 0)
    return Debuger::LogError("ResFieldMediator HandleWBZengYi() itemData is null or shopID is 0! {0}", itemID);
  const auto offer = TableDataMgr::GetTable<ShopTable>()->GetData(itemData->shopid());
  if (!offer) return;
  const auto needItemData = items->GetData(offer->needitem().itemid());
  if (!needItemData) return Debuger::LogError("ResFieldMediator HandleWBZengYi() needItemData is null!");
  const std::string question = StrUtil::FormatSafe(UIUtil::XLAT("AddPropByGold"), offer->needitem().count(),
                                                   UIUtil::XLAT(needItemData->name()), UIUtil::XLAT(itemData->name()));
  // The answer comes after this method has returned, when the reference vo may no longer be valid.
  // The callback therefore holds copies of the two ids it needs.
  UIMgr::Instance()->MsgBox(question).OnConfirm({this, [building = vo.ServerID(), shopID = itemData->shopid()] {
                                                   ItemsField bought;
                                                   // This field gets the id of the shop entry, not that
                                                   // of the boost item.
                                                   bought.set_item_id(shopID);
                                                   bought.set_count(1);
                                                   ShopProxy::Instance()->SendBuyUseBuffReq(
                                                       building, int(BuffObjectType::Entity), bought);
                                                 }});
}

}  // namespace KorvGame
