#pragma once
// Allies' troops that stay in a castle.

#include <map>

#include "model/military/TroopsInfo.h"

namespace KorvGame {

// What one of them has sent. His names are as he typed them.
struct ReinPlayerForceVO {
  explicit ReinPlayerForceVO(const PB::Proto::TroopInfo& troop);
  int TotalSoldierNum() const;
  void Dispose();

  TroopsInfoPtr ReinTroopsInfo;
  std::string PlayerName, PlayerUnionShortName;
  int TotalTime = 0;  // seconds until they arrive
  int PlayerId = 0;
  bool IsSelf = false;
  bool IsShow = false;  // it was asked for in the city
  std::shared_ptr<const PB::Proto::PetInfo> lionInfo;
  int Icon = 0;
};

struct ReinForceVO {
  ReinForceVO() = default;
  ReinForceVO(int total, int limit,
              const Received<PB::Proto::TroopInfo>& troops = {});  // a player's first troop counts
  // From DefenseListResp, or from DefenseInfoResp, which has only the sums.
  template <class Resp>
  requires requires(const Resp& resp) { resp.defenders_num_max(); }
  explicit ReinForceVO(const Resp& resp) : ReinForceVO(resp.defenders_num(), resp.defenders_num_max()) {
    if constexpr (requires { resp.arrived_info(); }) AddPlayers(resp.arrived_info());
    HOTFIX_CONSTRUCTED(this, resp);
  }
  int RemoveOnePlayer(int playerId);  // gives the soldiers that are left
  void Dispose();

  std::vector<ReinPlayerForceVO> ReinPlayerForces;
  int TotalReinForceNum = 0, ReinForceLimit = 0;
  std::map<int, Ref<SceneObject>> ItemObjDic;  // the embassy window's rows, by player

 private:
  void AddPlayers(const Received<PB::Proto::TroopInfo>& troops);
};
using ReinForceVOPtr = std::shared_ptr<ReinForceVO>;

// How full an ally's embassy is.
struct SoldierAidVO {
  int AidMax = 0, AidNum = 0;
};

}  // namespace KorvGame
