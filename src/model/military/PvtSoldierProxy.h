#pragma once
// Soldiers in the hidden valley, where no enemy finds them, and the choice of those who go there next.

#include "config/SoldierTables.h"
#include "core/PlayerStore.h"
#include "core/Proxy.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {

namespace PB::Proto {
class PrivateSoldierInfoResp;
class PrivateSoldierResp;
class RevokePrivateSoldierResp;
}  // namespace PB::Proto

enum class PSState { None = 0, Has = 1, No = 2 };

struct PvtSoldierVO {
  PSState State = PSState::None;
  PB::Proto::Proportion Prop;  // hidden now, and at most
  std::vector<SoldierInfo> SoldierLst;
};

// One kind in the choice.
struct PvtSelVO {
  int ID = 0, SelAmt = 0;
  int Top = 0;  // so many are at home
  int SortType = 0, Lv = 0;
};

// A row tells that its number has changed.
struct PvtItemVO {
  int ID = 0, SelAmt = 0;
};

class PvtSoldierMgr : public PlayerStore<PvtSoldierMgr> {
 public:
  std::shared_ptr<PvtSoldierVO> VO;  // none until the first reply
  OrderedMap<int, PvtSelVO> selDict;
  float maxFastsliderValue = 0;  // the share of all soldiers that fits in

  static SoldierTable* ST();

  // ---- who is hidden ----
  void UpdateVOByResp(const PB::Proto::PrivateSoldierInfoResp& resp);
  void Sort();
  int CompareFunc(const SoldierInfo& a, const SoldierInfo& b);  // by type, then the higher level
  int GetSoldiersAmt(const std::vector<SoldierInfo>& list);
  std::vector<SoldierInfo> GetSolidersByType(int type);
  void OnPvtSoliderSuccess();
  void OnRevokePvtSuccess();

  // ---- the choice ----
  void UpdateDict();
  std::vector<PvtSelVO*> GetSortedLst();  // by the higher level, then type; good until UpdateDict
  int GetSurplus(int ID);                 // the room that the other kinds leave
  int GetSelTotalAmt();
  bool GetSelState();
  int GetSoldierIdNum(int ID);
  void UpdateSelAmt(const PvtItemVO& item);
  float RatioCahngeSoldier(float value);  // the same share of every kind; gives the share that fits
  void InitSelectedSoldiersWithMaxMarhcingNum();
  std::vector<ItemsField> GetSelLst();
  const OrderedMap<int, PvtSelVO>& GetEnumerator();

 private:
  int Capacity() const;
};

class PvtSoldierProxy : public BaseProxy<PvtSoldierProxy> {
 public:
  void OnRegister() override;
  void SendPvtSoldierInfoReq();
  void SendPvtSoldierReq();
  void SendRevokePvtSoldierReq();

 private:
  void HandlePvtSoldierInfoResp(const PB::Proto::PrivateSoldierInfoResp& resp);
  void HandlePvtSoldierResp(const PB::Proto::PrivateSoldierResp& resp);
  void HandleRevokePvtSoldierResp(const PB::Proto::RevokePrivateSoldierResp& resp);
};

}  // namespace KorvGame
