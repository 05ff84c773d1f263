#pragma once
// Rewards as tables and replies list them, and the popup that shows what the player has got.

#include <vector>

#include "config/records/CellRecords.pb.h"
#include "protocol/Records.pb.h"

namespace KorvGame::Rewards {

using Items = std::vector<PB::Proto::ItemsField>;

PB::Proto::ItemsField Of(int itemId, int count);
Items Of(const google::protobuf::RepeatedPtrField<PB::Table::ItemField>& row);
Items Of(const PB::Table::KvList& row);

void Show(const Items& items);
void Show(const google::protobuf::RepeatedPtrField<PB::Proto::ItemsField>& items);

}  // namespace KorvGame::Rewards
