/*
 * Turns the use of an item into a notification, a question or a request to the server.
 * ProcessByType sends functions, materials and consumables their separate ways, and boosts end in
 * UseBuff, which other windows also call directly. Nothing is stored here: each call reads the
 * tables, the running boosts and the requests still unanswered. What has no matching row or branch
 * is ignored without a message.
 */
#include "player/bag/ItemUse.h"

#include "config/BuildType.h"
#include "config/CityTables.h"
#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "model/alliance/UnionProxy.h"
#include "model/map/MapNotifyPublic.h"
#include "model/player/BagMgr.h"
#include "model/player/BagNotifyPublic.h"
#include "model/player/GlobalBuffMgr.h"
#include "model/player/ItemBase.h"
#include "model/player/LionNotifyPublic.h"
#include "model/player/LordDataCenter.h"
#include "model/player/QuickBuyMsgBody.h"
#include "net/NetSocketMgr.h"
#include "protocol/City.pb.h"
#include "protocol/Items.pb.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/StrUtil.h"

namespace KorvGame {

bool ItemUse::IsBuffItem(const ItemPB& row) {
  HOTFIX(row);
  // Integer division keeps the group of the subtype: 1200 to 1299 give 12, while 1300 gives 13 and
  // is no boost.
  return row.subtypes() / 100 == 12;
}

bool ItemUse::IsOfUse(const ItemPB& row) {
  HOTFIX(row);
  if (row.subtypes() != ItemSubType::WishTreeStone) return !ItemSubType::IsLearnt(row.subtypes());
  const auto tree = ServerDataMgr::Instance()->GetBuildInfoByBuildType(int(BuildType::WishingTree));
  // The last two digits of the config id must be above 0: an id ending in 03 passes, one ending in
  // 00 doesn't. No building at all also counts as no use.
  return tree && tree->config_id() % 100 > 0;  // it stands
}

std::string ItemUse::ButtonText(const ItemPB& row) {
  HOTFIX(row);
  // Checked before the type, so a consumable that is of no use at present gets no button text
  // either.
  if (!IsOfUse(row)) return "";
  if (row.type() == Material) return UIUtil::XLAT("Compound", true, true);
  return row.type() == Consumable || row.type() == Function ? UIUtil::XLAT("Use", true, true) : "";
}

void ItemUse::ProcessByType(const ItemBase& item, From from) {
  HOTFIX(item, from);
  const auto row = item.CfgData();
  if (!row) return;
  if (row->type() == Function) return UseFunction(*row, from);
  if (row->type() == Material) return Compose(row->id());
  if (row->type() != Consumable) return;
  // Of the consumables, subtypes 12xx start a boost and 11xx or 13xx open the use window. Others
  // do nothing.
  if (IsBuffItem(*row))
    UseBuff(item, from);
  else if (row->subtypes() / 100 == 11 || row->subtypes() / 100 == 13)
    AppFacade::Instance()->SendNotification(BagNotifyPublic::ShowBagUseItemWindow, row->id(), 0);
}

void ItemUse::UseFunction(const ItemPB& row, From from) {
  HOTFIX(row, from);
  const auto* lord = LordDataCenter::Instance();
  const int alliance = UserDataMgr::Instance()->UnionID();
  // There is no default branch, so a function item with an unlisted subtype does nothing.
  switch (row.subtypes()) {
    case ItemSubType::Portrait:
      return AppFacade::Instance()->SendNotification(
          lord->isLordChangeIcon ? NotifyPublic::CLICK_CHANGE_ICON_BTN : NotifyPublic::SHOW_LORD_CHANGE_ICON_WINDOW);
    case ItemSubType::LordName:
      return AppFacade::Instance()->SendNotification(lord->isLordChangeName ? NotifyPublic::CLICK_CHANGE_NAME_BTN
                                                                            : NotifyPublic::SHOW_CHANGE_NAME_WIN);
    case ItemSubType::MoveAtRandom:
      return AppFacade::Instance()->SendNotification(MapNotifyPublic::MessageMapRandMoveCity);
    case ItemSubType::LionName:
      if (from == From::Bag) AppFacade::Instance()->SendNotification(LionNotifyPublic::ShowLionChangeName);
      return;
    case ItemSubType::MoveToAlliance:
      // Works from the bag only. Without an alliance the player gets a message; with one, only the
      // item that moves to the leader asks for a position.
      if (from != From::Bag) return;
      if (!alliance)
        UIMgr::Instance()->MsgBox(UIUtil::XLAT("Ally_Trans_No_Ally"), MB::CONFIRM);
      else if (row.id() == MoveItem::ToLeader)
        UnionProxy::Instance()->SendLeaderPosReq(alliance, true);
      return;
  }
}

void ItemUse::Compose(int materialId) {
  HOTFIX(materialId);
  // The first item in table order that needs the material wins, even if several do. If none needs
  // it, no window opens.
  for (const auto& target : TableDataMgr::GetTable<ItemTable>()->GetAllData())
    for (const auto& need : target->comneed().items())
      if (need.itemid() == materialId)
        return AppFacade::Instance()->SendNotification(BagNotifyPublic::ShowBagComposeItemWindow, target->id());
}

namespace {

std::shared_ptr<const BuffPB> BuffOf(const std::shared_ptr<const ItemPB>& row) {
  return row ? TableDataMgr::GetTable<BuffTable>()->GetDataByName(row->getbuff()) : nullptr;
}

// The boost of that type that runs, or will as soon as the server has answered.
std::shared_ptr<const BuffPB> RunningBuff(int type) {
  // A boost already running is preferred. Only then are the unanswered requests searched, so that
  // a second quick click finds the boost the first one asked for.
  if (const auto running = GlobalBuffMgr::Instance()->GetCurBuffByType(type)) return running->cfgTable;
  for (auto& asked : Net::Unanswered<PB::Proto::UseItemOfGetBuffReq>())
    if (auto buff = BuffOf(TableDataMgr::GetTable<ItemTable>()->GetData(asked.item_id())); buff && buff->type() == type)
      return buff;
  return nullptr;
}

}  // namespace

void ItemUse::UseBuff(const ItemBase& item, From from) {
  HOTFIX(item, from);
  const auto buff = BuffOf(item.CfgData());
  if (!buff) return;
  // Holds the id by value, because the question may be answered after the caller's item is gone.
  const auto use = [id = item.Id()] { BagMgr::Instance()->mProxy()->SendUseGlobalBuffItemReq(id); };
  const auto running = RunningBuff(buff->type());
  const bool inBag = from == From::Bag;
  // From the bag, any running boost of this type raises the question, except for VIP time. From
  // elsewhere only a different subtype does: 1201 on 1201 goes straight through, 1202 on 1201
  // asks. The row can't be null here, since a boost was found through it.
  if (!running ||
      (inBag ? item.CfgData()->subtypes() == ItemSubType::VipTime : running->subtypes() == buff->subtypes()))
    return use();
  const std::string name = inBag ? TableDataMgr::GetTable<ItemTable>()->GetBuffKey(running->name()) : running->name();
  UIMgr::Instance()
      ->MsgBox(
          StrUtil::FormatSafe(UIUtil::XLAT("GainClash"), name.empty() ? "" : UIUtil::XLAT(name), item.displayName()))
      .OnConfirm(use);
}

}  // namespace KorvGame
