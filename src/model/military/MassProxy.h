/*
 * Declares the channel through which the alliance's fights are followed and a rally is steered.
 * Callers use the Send methods, which return nothing; what the server answers reaches the private
 * handlers later and goes on from there as stored data, notifications or toasts. The list request
 * starts the flow of changes, and SendDisableSubReq asks the server to end it.
 */
#pragma once
// The service of the alliance's wars. A rally begins with MarchProxy::SendGroupToReq.

#include "core/Proxy.h"
#include "model/military/MassDataMgr.h"

namespace KorvGame {

class MassProxy : public BaseProxy<MassProxy> {
 public:
  void OnRegister() override;

  void SendFightLstReq();  // from then on the server tells of every change
  void SendDisableSubReq();
  void SendJoinGroupFightingReq(int id, int castle_id, int client_action, const std::vector<SoldierInfo>& soldiers);
  void SendRecallMassReq(int MassID);
  void SendDisbandMassReq(int MassID);
  void SendKickReq(int MassID, int UserID);
  void SendFightRecordReq();  // the next page

 private:
  void HandleFightLstResp(const PB::Proto::UnionMemberFightingListResp& resp);
  void HandleKickResp(const PB::Proto::GroupKickResp& resp);
  void HandleDisbandMassResp(const PB::Proto::DismissGroupResp& resp);
  void HandleFightRecordResp(const PB::Proto::UnionFightingLogResp& resp);
  void HandleRecallMassResp(const PB::Proto::RecallGroupResp& resp);
  // This answer and the next one change no stored data and notify nobody.
  void HandleSubWarsResp(const PB::Proto::SubscribeWarsResp& resp) { HOTFIX(this, resp); }
  void HandJoinGroupFightingResp(const PB::Proto::JoinGroupFightingResp& resp) { HOTFIX(this, resp); }
  void HandleFightingPush(const PB::Proto::UnionFightingPush& push);
  void HandleUnionFightingNoticePush(const PB::Proto::UnionFightingNoticePush& push);
  void LeaveWith(const char* toastKey);
};

}  // namespace KorvGame
