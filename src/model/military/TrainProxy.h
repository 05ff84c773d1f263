/*
 * Declares the requests for training, finishing and dismissing soldiers, and the handlers for what
 * the server sends back. Each public Send method has a private handler for its reply; the
 * soldiers' push has a handler but no request. The Send methods return nothing, so a caller can't
 * read a result from the call itself.
 */
#pragma once

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
// These messages appear below by reference alone, so declaring them is enough here. Code that
// builds or reads one needs the generated protocol header as well.
class CreateSoldierResp;
class DemobilizedSoldiersResp;
class FinishTrainSoldierResp;
class QueryAllSoldierResp;
class SoldierInfo;
class SoldiersPush;
class TrainAtOnceByItemResp;
class TrainAtOnceResp;
class TrainSoldierPrduceInfoResp;
}  // namespace PB::Proto

// Training and dismissal, and the push that keeps the player's soldiers up to date. serverID is the barracks.
class TrainProxy : public BaseProxy<TrainProxy> {
 public:
  void OnRegister() override;

  void SendTrainReq(int serverID, int soldierID, int num, bool isAtOnce);
  void SendFireSoldierReq(const PB::Proto::SoldierInfo& info);
  void SendTrainAtOnceGoldReq(int serverID);
  void SendTrainAtOnceItemReq(int serverID, int propID, int propNum);
  void SendFinishTrainReq(int serverID);
  void SendQueryAllSoldierReq();
  void SendQueryTrainSoldierReq(int serverID);

 private:
  void HandleTrainResp(const PB::Proto::CreateSoldierResp& resp);
  void HandleFireSoldierResp(const PB::Proto::DemobilizedSoldiersResp& resp);
  void HandleTrainAtOnceGoldResp(const PB::Proto::TrainAtOnceResp& resp);
  void HandleTrainAtOnceItemResp(const PB::Proto::TrainAtOnceByItemResp& resp);
  void HandleFinishTrainResp(const PB::Proto::FinishTrainSoldierResp& resp);
  void HandleQueryAllSoldierResp(const PB::Proto::QueryAllSoldierResp& resp);
  void HandleQueryTrainSoldierResp(const PB::Proto::TrainSoldierPrduceInfoResp& resp);
  void HandleSoldiersPush(const PB::Proto::SoldiersPush& push);
};

}  // namespace KorvGame
