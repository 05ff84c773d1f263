#pragma once
// What the troop overview shows: the server's count of the army, and the stacks that are at home.

#include "core/PlayerStore.h"
#include "core/Proxy.h"
#include "model/military/TrainDataMgr.h"

namespace KorvGame {

enum class TDTipType { Soldier = 1, Trap = 2 };

class TDMgr : public PlayerStore<TDMgr> {
 public:
  std::shared_ptr<const CoreDataVO> VO;  // none until the first reply
  Ref<Bindable> Wnd;                     // for scripts

  int TrapNum();
  std::vector<SoldierInfo> GetLstBySoldierType(SoldierType Type);  // highest level first
  TipVO CreateTipVO(TDTipType Type);
  SoldierTable::Row FindPBData(const SoldierInfo& Info);
};

class TroopDetailProxy : public BaseProxy<TroopDetailProxy> {
 public:
  void OnRegister() override;
  void SendQueryReq();

 private:
  void HandleQueryResp(const PB::Proto::SoldierListResp& resp);
};

}  // namespace KorvGame
