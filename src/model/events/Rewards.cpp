/*
 * Converts reward lists from the tables into the item records of the protocol and sends them to
 * the bag's reward window.
 */
#include "model/events/Rewards.h"

#include "core/AppFacade.h"
#include "model/player/BagNotifyPublic.h"
#include "util/Hotfix.h"

namespace KorvGame::Rewards {

PB::Proto::ItemsField Of(int itemId, int count) {
  HOTFIX(itemId, count);
  PB::Proto::ItemsField item;
  item.set_item_id(itemId);
  item.set_count(count);
  return item;
}

Items Of(const google::protobuf::RepeatedPtrField<PB::Table::ItemField>& row) {
  HOTFIX(row);
  Items items;
  for (auto& item : row) items.push_back(Of(item.itemid(), item.count()));
  return items;
}

Items Of(const PB::Table::KvList& row) {
  HOTFIX(row);
  Items items;
  // In this form the key is the item id and the value is the count.
  for (auto& pair : row.kv()) items.push_back(Of(pair.key(), pair.value()));
  return items;
}

void Show(const Items& items) {
  HOTFIX(items);
  // The copy into a repeated field selects the other overload, which sends the notice; both kinds
  // of list thus reach the window in the same type.
  Show(google::protobuf::RepeatedPtrField<PB::Proto::ItemsField>(items.begin(), items.end()));
}

void Show(const google::protobuf::RepeatedPtrField<PB::Proto::ItemsField>& items) {
  HOTFIX(items);
  AppFacade::Instance()->SendNotification(BagNotifyPublic::ShowBagRewardItemWindow, items);
}

}  // namespace KorvGame::Rewards
