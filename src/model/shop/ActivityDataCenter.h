#pragma once

#include <vector>

#include "config/PurchaseTables.h"
#include "config/PurchaseType.h"
#include "core/PlayerStore.h"
#include "protocol/Shop.pb.h"
#include "util/TimeInfo.h"

namespace KorvGame {

using PB::Proto::AffordGift, PB::Proto::GiftPush, PB::Proto::GiftState;

// One step of a ladder of super gifts.
struct SupergiftVo {
  std::shared_ptr<const SuperGiftPB> Data;
  bool HasBuy = false;  // today
  bool CanBuy = false;  // its level is open
};

// What the gift shop offers, and what the player has bought of it.
class ActivityDataCenter : public PlayerStore<ActivityDataCenter> {
  KORV_STORED(std::shared_ptr<TimeInfo>, MysteriousGifTime, std::make_shared<TimeInfo>());
  KORV_STORED(bool, MysteriousGifIsOpen);

 public:
  std::vector<GiftState> GoldGifts, DailyGifts;
  SuperGiftTypeTable::Rows AllSuperGiftTypes;  // the open ones, in the order of their pages

  void Init();
  void Clear();
  void InitSuperGiftWhole();

  void UpdateAllGoldGifts(std::vector<GiftState> gifts);
  void UpdateAllDailyGifts(std::vector<GiftState> gifts);
  void UpdateSuperGifts(std::vector<AffordGift> gifts);
  void UpdateOneGoldGift(const GiftPush& push);
  void UpdateOneDailyGift(const GiftPush& push);
  void UpdateOneSuperGift(const GiftPush& push);

  void AddMysteriousGif(const GiftState& gift);
  void UpdateMysteriousGifTime(const PB::Proto::Progress& progress);
  void RemoveMysteriousGift();

  // What may be bought next, then the locked levels, then the lower ones from the highest down.
  std::vector<SupergiftVo> GetSuperGiftListByType(int type) const;

  void OnNextDay();
  void ResetDailyGift();
  void ResetSuperGift();

 private:
  std::vector<AffordGift> _recentSuperGifts;
};

}  // namespace KorvGame
