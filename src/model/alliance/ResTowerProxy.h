#pragma once
// The contest for the resource towers: its steps by the server's clock, and all that is asked about a tower.

#include <climits>

#include "core/Proxy.h"
#include "model/events/ActivityNotifyPublic.h"
#include "protocol/ResTower.pb.h"

namespace KorvGame {

// The server knows 50 to 52. The part of its waiting step before the next contest is announced is the client's own.
enum class ResTowerActiveStep { WaitHide = 30, WaitShow = 50, Allot = 51, Fight = 52 };

namespace ResTowerNotifyPublic {

// An event of GlobalEventMgr first, then a notification.
inline constexpr Notice<ResTowerActiveStep> ResTower_ActivityStepChange{"ResTower_ActivityStepChange"};

// Events of GlobalEventMgr.
inline constexpr Notice<PB::Proto::ResTowerTradeInfoResp> ResTower_TradeInfoResp{"ResTower_TradeInfoResp"};
inline constexpr Notice<PB::Proto::ResTowerLogResp> ResTower_WarRecordResp{"ResTower_WarRecordResp"};
inline constexpr Notice<std::shared_ptr<const PB::Proto::BitPlayer>> ResTower_WinnerResp{"ResTower_WinnerResp"};

inline constexpr Notice<PB::Proto::ResTowerTaxResp> ResTowerTaxResp{"ResTowerTaxResp"};
inline constexpr Notice<PB::Proto::ResTowerMemberResp> ResTowerMemberResp{"ResTowerMemberResp"};
using ActivityNotifyPublic::OpenResTowerActEntry;
inline constexpr Notice<> OpenResTowerAllotCtrlWnd{"OpenResTowerAllotCtrlWnd"};
inline constexpr Notice<> OnAllotNumSelectChange{"OnAllotNumSelectChange"};

}  // namespace ResTowerNotifyPublic

// entityId is the tower's number on the map.
class ResTowerProxy : public BaseProxy<ResTowerProxy> {
 public:
  using OwnerReceiver = Delegate<void(const PB::Proto::ResTowerKingResp&)>;

  ResTowerActiveStep CurrentStep = ResTowerActiveStep::WaitShow;
  int StepEndTime = INT_MAX;
  int ShowStepEndTime = INT_MAX;  // when the next contest is announced
  int PreShowStepLen = 0;         // so many seconds before it begins
  int FirstPreShowDay = 0;        // or days, before the kingdom's first
  std::string FightStepKey, AllotStepKey, WaitStepKey;
  int TodayRemainTimes = 4;  // trades
  bool IsFirstAct = false;
  std::vector<PB::Proto::TowerInfo> Towers;

  void OnRegister() override;
  void OnRemove() override;

  std::string GetCurrentActKey() const;                       // language key
  const PB::Proto::TowerInfo* GetTowerInfo(int cfgId) const;  // good until the next step

  void SendResTowerActReq();
  void SendMenberReq(int entityId);
  void SendResTowerTaxReq(int entityId);
  void SendResTowerTradeInfoReq(int entityId);
  void SendResTowerTradeReq(int id);
  void SendResTowerWarRecordReq(int entityId);
  void SendResTowerEnsureAllotReq(int entityId, const std::vector<PB::Proto::AttrKV>& amounts);  // by player
  void SendResTowerOwnerReq(int entityId, OwnerReceiver callback);

 private:
  template <class Request>
  void AskAbout(int entityId);
  void ReadCfgData();
  void UpdateActivity(int state, int endTime, const google::protobuf::RepeatedPtrField<PB::Proto::TowerInfo>& towers);
  void OnSecond(int st);
  void TellStep();

  void OnResTowerActResp(const PB::Proto::ResTowerActResp& resp);
  void OnResTowerStatePush(const PB::Proto::ResTowerStatePush& push);
  void OnResTowerKingResp(const PB::Proto::ResTowerKingResp& resp);
  void OnResTowerLogResp(const PB::Proto::ResTowerLogResp& resp);
  void OnResTowerTaxResp(const PB::Proto::ResTowerTaxResp& resp);
  void OnResTowerTradeInfoResp(const PB::Proto::ResTowerTradeInfoResp& resp);
  void OnResTowerMemberResp(const PB::Proto::ResTowerMemberResp& resp);

  OwnerReceiver _resTowerKingReqAction;
};

}  // namespace KorvGame
