#pragma once
// The hospital: its wounded by kind, how many of each are chosen for healing, and what that would cost.

#include "config/BuildType.h"
#include "core/Proxy.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {

namespace PB::Proto {
class DemobilizedSoldiersResp;
class HealSoldierAtOnceResp;
class HealSoldierResp;
class HospitalSoldierResp;
class UseItemofSpeedUpHealingSolidersResp;
}  // namespace PB::Proto

// The wounded of one kind. Prices and time are for one of them.
struct MedicalTentItemValue {
  int Type = 0, Lv = 0;
  int TotolNum = 0;   // waiting, or being healed
  int SelectNum = 0;  // chosen; while the hospital works, being healed
  std::string Name, IconName;
  int HealConFood = 0, HealConWood = 0, HealConIron = 0, HealconSilver = 0;
  float HealConTime = 0;
  int SortType = 0;
  bool IsHeal = false;  // the hospital was at work when this was made
  int HealNum = 0;
};

struct MedicalTentVO {
  int TopLimt = 0;  // beds
  std::vector<SoldierInfo> listSoldierInfo;
};

// Before a dismissal: how many are wounded. After it: how many are left.
struct MedicalTentFireVO {
  int SoliderID = 0, Num = 0;
};

struct MedicalTentPublic {};

// serverID is the hospital.
class MedicalTentProxy : public BaseProxy<MedicalTentProxy> {
 public:
  OrderedMap<int, MedicalTentItemValue> DicHurtSoldier;  // in the order of the window, which fills it
  int TopLimit = 0;
  int OutCityAmt = 0;  // wounded who are still on their way home
  int BuildID = 79, BuildLv = 1;
  CityState State = CityState::Null;
  int UnlockSoldierLv = 0;

  void OnRegister() override;

  void SendQueryHurtSoldierReq();
  void SendHealSoldierReq(int serverID);
  void SendHealSoldierAtOnceReq(int serverID);  // the chosen ones, for gold
  void SendFireSoldierReq(int soldierID, int selectNum);
  void SendGoldCoinAcceHealReq(int serverID);  // the healing that runs, for gold
  void SendPropAcceHealReq(int serverID, int itemID, int num);

  int64_t GetInCityAmt() const;
  int64_t GetAllAmt() const;
  int64_t GetSelectTotalNum() const;
  bool IsAnySelected() const;
  float CureReduceFactor() const;
  int64_t GetConTotalFood() const;
  int64_t GetConTotalWood() const;
  int64_t GetConTotalIron() const;
  int64_t GetConTotalSilver() const;
  int GetConTotalTime() const;
  bool GetCureItemNum(int soldierID, int& conFood, int& conWood, int& conIron, int& conSilver) const;

 private:
  void SendHeal(int serverID, bool isAtOnce);
  int64_t GetConTotal(int MedicalTentItemValue::*price) const;

  void HandleQueryHurtSoldierResp(const PB::Proto::HospitalSoldierResp& resp);
  void HandleHealSoldierResp(const PB::Proto::HealSoldierResp& resp);
  void HandleGoldCoinResp(const PB::Proto::HealSoldierAtOnceResp& resp);
  void HandleFireSoldierResp(const PB::Proto::DemobilizedSoldiersResp& resp);
  void HandlePropAcceHealResp(const PB::Proto::UseItemofSpeedUpHealingSolidersResp& resp);

  bool bIsAtOnce = false;  // the last healing that was asked for
};

}  // namespace KorvGame
