/*
 * Keeps the alliance's gifts in a map by unique id and the player's own as a plain list of gift
 * ids. SetUnionGiftNum filters an incoming list, fills the map through UpdateGiftItem and then
 * takes unionGiftNum from its size. The personal list and the personal count are set by separate
 * calls, and GetAllGiftNum adds the two stored counts, not the map's present size.
 */
#include "model/alliance/UnionGiftDataCenter.h"

#include "config/TableDataMgr.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

void UnionGiftDataCenter::ResetPersonalGift(std::vector<int> giftIds) {
  HOTFIX(this, giftIds);
  personalGiftList = std::move(giftIds);
}

const std::vector<int>& UnionGiftDataCenter::GetPersonalGiftData() const {
  HOTFIX(this);
  return personalGiftList;
}

void UnionGiftDataCenter::SetPersonalGiftNum(int num) {
  HOTFIX(this, num);
  personalGiftNum = num;
}

int UnionGiftDataCenter::GetPersonalGiftNum() const {
  HOTFIX(this);
  return personalGiftNum;
}

void UnionGiftDataCenter::SetUnionGiftNum(const google::protobuf::RepeatedPtrField<PB::Proto::UnionGiftItem>& gifts) {
  HOTFIX(this, gifts);
  // The loop below only adds, so without this a gift that is absent from the new list would stay.
  dicGiftItemData.Clear();
  const int now = TimeDataMgr::Instance()->ServerTime();
  for (auto& gift : gifts) {
    const auto row = TableDataMgr::GetTable<UnionGiftTable>()->GetData(gift.gift_id());
    // With a row num of 10, a gift taken by 9 players is kept and one taken by 10 is dropped. An
    // end time equal to now counts as over.
    if (row && gift.end_time() > now && !gift.received_state() && gift.received_player_num() < row->num())
      UpdateGiftItem(gift);
  }
  unionGiftNum = GetDataCount();
}

// Stores a copy of the message beside its table row, so a reader needs no second lookup.
// unionGiftNum is not touched here.
void UnionGiftDataCenter::UpdateGiftItem(const PB::Proto::UnionGiftItem& gift) {
  HOTFIX(this, gift);
  const auto row = TableDataMgr::GetTable<UnionGiftTable>()->GetData(gift.gift_id());
  if (!row)
    return Debuger::LogError("UnionGiftDataCenter UpdateGiftItem() No Find unionGiftPB, id {0}", gift.gift_id());
  dicGiftItemData.Set(gift.unique_id(), std::make_shared<UnionGiftItemData>(UnionGiftItemData{gift, row}));
}

void UnionGiftDataCenter::DeleteUnionGiftDicData(int id) {
  HOTFIX(this, id);
  dicGiftItemData.Remove(id);
}

int UnionGiftDataCenter::GetDataCount() const {
  HOTFIX(this);
  return int(dicGiftItemData.Size());
}

std::shared_ptr<UnionGiftItemData> UnionGiftDataCenter::GetItemDataByIndex(int index) const {
  HOTFIX(this, index);
  if (index >= 0 && index < GetDataCount()) return std::next(dicGiftItemData.begin(), index)->second;
  Debuger::LogError("UnionGiftDataCenter GetItemDataByIndex() index more than border");
  return nullptr;
}

int UnionGiftDataCenter::GetUnionGiftNum() const {
  HOTFIX(this);
  return unionGiftNum;
}

int UnionGiftDataCenter::GetAllGiftNum() const {
  HOTFIX(this);
  return unionGiftNum + personalGiftNum;
}

}  // namespace KorvGame
