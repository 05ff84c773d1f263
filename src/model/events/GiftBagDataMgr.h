#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/Notice.h"
#include "core/PlayerStore.h"
#include "protocol/GiftBag.pb.h"
#include "util/OrderedMap.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

namespace PB::Table {
class OnLineGiftPB;
}

// The rows of GiftGradeTable.
namespace GiftBagType {
enum Type : int { OnLineGift = 1, NewPlayerGift = 2, SignInGift = 3, MonthCardGift = 4 };
}

// An entry of the list of free gifts.
struct GiftBagCondition {
  int GiftId = 0;
  int DrawCondition = 0;    // 1: there was nothing to draw when this was written
  std::string GotoWndPath;  // the notification that opens its window
  int Importance = 0;
};

// The gifts that cost nothing: for staying online, for being new, and for coming back every day.
class GiftBagDataMgr : public PlayerStore<GiftBagDataMgr> {
 public:
  static constexpr int LadderDays = 7;

  // ---- the list ----
  void AddGiftInfo(int giftId, const GiftBagCondition& giftBag);
  void RemoveGiftInfo(int giftId);
  void ClearGiftInfo();
  void UpdateOnLineTimeInfo(int open_time, int gift_id);
  void UpdateSginGiftInfo(int num, int isdraw);
  void UpdateNewGiftBagInfo(int num, int isdraw, int isshow);
  void UpdateMonthCardInfo(int isbuy, int isdraw, int remainingdays, int nexttime);
  void UpdateData();  // a new day
  void Clear();

  // ---- those that have something to draw ----
  void AddDrawGift(int gift);
  void RemoveDrawGift(int gift);
  void UpdateDrawGiftLst(const std::vector<int>& removed, const std::vector<int>& added);
  void ClearAllGift();
  int CountDrawGift() const;
  bool IsDrawGift(int gift) const;

  // What the online gift holds for a castle of the player's level; may be none.
  std::shared_ptr<const PB::Table::OnLineGiftPB> GetOnLineGiftRewards() const;

  // Always the same object: windows and the city hold it. Without a start time there is no gift.
  const std::shared_ptr<TimeInfo> onLineTimeInfo = std::make_shared<TimeInfo>();
  int onLineGiftBagId = 0;
  PB::Proto::SignInGiftPush signIngift;
  PB::Proto::NewGiftBagPush newGiftBagInfo;
  OrderedMap<int, GiftBagCondition> giftInfo;
  std::vector<int> drawGift;

 private:
  void WriteEntry(int giftId, int drawCondition, const NoticeName& opener);
  void AwaitOnLineGift(TimerProgress progress);
  static int GiftRank();
};

}  // namespace KorvGame
