#pragma once
// The grade of every member of the player's alliance, pushed unasked, and the one rule that needs it: whose troops he
// may send home. Only the next list replaces it.

#include <unordered_map>

#include "core/PlayerStore.h"
#include "protocol/Union.pb.h"

namespace KorvGame {

class PrivilegeMgr : public PlayerStore<PrivilegeMgr> {
 public:
  void UpdatePrivilegeLst(const google::protobuf::RepeatedPtrField<PB::Proto::UnionPrivilegesInfo>& list);
  void OnChange(const PB::Proto::PushUnionPrivilegesChange& push);

  int GetRGradeByPID(int id) const;  // R1 for somebody unknown
  bool IsUnionMember(const PB::Proto::BitPlayer& player) const;
  bool HasRepatriate() const;
  bool IsRLvLowThanMe(const PB::Proto::BitPlayer& player) const;
  // Whether the player may send that owner's troops out of a building of that alliance.
  bool IsCorrespondRepatriate(const PB::Proto::BitPlayer& PlayerInfo, int BuildOwerUnionID) const;

 private:
  std::unordered_map<int, int> mDict;
};

}  // namespace KorvGame
