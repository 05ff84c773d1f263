#pragma once
// The service of the player's marches. Who goes along is what MapMarchDataCenter holds at the moment of sending.

#include <map>

#include "core/Proxy.h"
#include "model/military/MapMarchQueue.h"

namespace KorvGame {

class MarchProxy : public BaseProxy<MarchProxy> {
 public:
  static constexpr Notice<int> EntityLeft{"MessageQuitEntity"};  // an event of GlobalEventMgr, with its id

  void OnRegister() override;

  void SendConquestReq(int id, MarchActionType action);
  void SendGroupToReq(int id, int gatherSeconds, MarchActionType action);
  void SendCampReq(Vec2 tile);
  void SendReconReq(int id, MarchActionType action);
  void SendRecallReq(int lineID, int itemID);
  void SendDecLineTimeReq(int lineID, int itemID);
  void SendQuitEntityReq(int id);
  void SendRepatriateReq(int buildID, int playerID);
  void SendArmyLineDetailsReq(int lineID);
  void Send_GetGroupMonsterActionReq(int actionID, int initiatorID);
  void SendMarchQueueInfoReq();

 private:
  void HandleDecLineTimeResp(const PB::Proto::DecLineTimeResp& resp);
  void HandleRecallResp(const PB::Proto::RecallResp& resp);
  void HandleQuitEntityResp(const PB::Proto::QuitEntityResp& resp);
  void HandleRepatriateResp(const PB::Proto::RepatriateGarrisonResp& resp);
  void HandleArmyLineDetailsResp(const PB::Proto::ArmyLineDetailsResp& resp);
  void HandleGetGroupMonsterActionResp(const PB::Proto::GetGroupMonsterActionResp& resp);
  void HandleNewLineResp(const PB::Proto::NewLineResp& push);
  void HandleDestoryLineResp(const PB::Proto::DestoryLineResp& push);
  void HandlePushMarchQueueInfo(const PB::Proto::PushMarchQueueInfo& push);
  void HandlePushMarchQueueState(const PB::Proto::PushMarchQueueState& push);

  std::map<int, int> recallItems_;  // by the march: the player hears of them once they have been taken
};

}  // namespace KorvGame
