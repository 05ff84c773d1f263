#pragma once
// The gifts that wait for the player: his own, which he may share out, and those of which he may still take a share.
// Every login asks for both lists anew.

#include <memory>
#include <string>
#include <vector>

#include "config/AllianceTables.h"
#include "core/PlayerStore.h"
#include "protocol/UnionGift.pb.h"
#include "util/OrderedMap.h"

namespace KorvGame {

struct UnionGiftItemData {
  PB::Proto::UnionGiftItem unionGiftItem;
  std::shared_ptr<const UnionGiftPB> unionGiftPB;
};

// Who gave a gift, and who got how much.
struct CheckGiftVO {
  std::string player_name;
  int gift_id = 0, received_player_num = 0;
  bool anonymity_state = false;
  std::vector<PB::Proto::ReceivedPlayerItem> receivedPlayerItem;
  int icon_id = 0;
};

// The shares that the player has had, the oldest first.
struct RewardRecordVO {
  std::vector<PB::Proto::ReceiveRecordItem> recordItemList;
};

class UnionGiftDataCenter : public PlayerStore<UnionGiftDataCenter> {
 public:
  bool AnonymityState = false;  // for the gifts that he opens next

  void ResetPersonalGift(std::vector<int> giftIds);
  const std::vector<int>& GetPersonalGiftData() const;
  void SetPersonalGiftNum(int num);
  int GetPersonalGiftNum() const;

  // Keeps only those that are neither over, nor taken by the player, nor used up.
  void SetUnionGiftNum(const google::protobuf::RepeatedPtrField<PB::Proto::UnionGiftItem>& gifts);
  void UpdateGiftItem(const PB::Proto::UnionGiftItem& gift);
  void DeleteUnionGiftDicData(int id);  // the count stays until the next list
  int GetDataCount() const;
  std::shared_ptr<UnionGiftItemData> GetItemDataByIndex(int index) const;  // from 0
  int GetUnionGiftNum() const;

  int GetAllGiftNum() const;

 private:
  OrderedMap<int, std::shared_ptr<UnionGiftItemData>> dicGiftItemData;
  std::vector<int> personalGiftList;
  int unionGiftNum = 0, personalGiftNum = 0;
};

}  // namespace KorvGame
