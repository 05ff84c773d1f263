#pragma once
// The one magic mine that the player is looking at, and what he has chosen to invest in it.

#include "core/PlayerStore.h"

namespace KorvGame {

namespace PB::Table {
class WorldPB;
}

enum class ActiveInvestState { None = 0, PowerInto = 1, Active = 2 };  // being charged; full

// Opens the window that charges and wakes a mine.
struct ActiveInvestVO {
  int BuildID = 0;
  std::shared_ptr<const PB::Table::WorldPB> BuildData;
  ActiveInvestState State = ActiveInvestState::None;
};

class MagicMineDataMgr : public PlayerStore<MagicMineDataMgr> {
 public:
  // Two windows live on the same reply: each opens only when it was asked for.
  bool IsShowNoActive = false, IsShowActive = false;
  int LoadAmt = 0;  // what the chosen troops can carry
  int BuildID = 0;  // on the map
  std::shared_ptr<const PB::Table::WorldPB> BuildData;
  int InvestTopLimit = 0;  // of the four resources together
  ActiveInvestState ActivatePanelState = ActiveInvestState::None;
  int FoodSelectAmt = 0, WoodSelectAmt = 0, IronSelectAmt = 0, SilverSelectAmt = 0;

  // Constants, read once. To set 0 has one read again.
  int PowerIntoItemID();
  int GarrisionReturnRate();  // ten-thousandths
  int PwrLimit();
  int InvestLowerLimit();  // of each resource, and of the load of an investing march
  void SetPowerIntoItemID(int value);
  void SetGarrisionReturnRate(int value);
  void SetInvestLowerLimit(int value);

  int PowerIntoItemCount();

  // type is a resource's item.
  void ClearData();
  void SetCurSelAmt(int type, int num);
  int GetCurSelAmt(int type);
  int GetRemainAmt(int type);  // what the other three leave; may be below 0
  std::string GetSpriteName(int type) const;
  bool IsSelf(int userID) const;

 private:
  int* SelectAmtOf(int type);

  int garrisionReturnRate = 0, pwrLimit = 0, powerIntoItemID = 0, investLowerLimit = 0;
};

}  // namespace KorvGame
