/*
 * Keeps the grade of alliance members by player id and decides who may send whose troops home.
 * PrivilegeProxy feeds it from two pushes: a full list replaces the map, a change touches one
 * player. The checks read that map through GetRGradeByPID, where an unknown player counts as the
 * lowest grade named here, R1. IsCorrespondRepatriate combines the other checks into one answer.
 */
#include "model/alliance/PrivilegeMgr.h"

#include "core/Proxy.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

// Hands the two pushes to the store.
class PrivilegeProxy : public BaseProxy<PrivilegeProxy> {
 public:
  void OnRegister() override {
    HOTFIX(this);
    BaseProxy::OnRegister();
    AddPushListen<PB::Proto::PushUnionPrivilegesList>({this, &PrivilegeProxy::HandlePrivilegeLst});
    AddPushListen<PB::Proto::PushUnionPrivilegesChange>({this, &PrivilegeProxy::HandlePrivilegeChange});
  }

 private:
  void HandlePrivilegeLst(const PB::Proto::PushUnionPrivilegesList& push) {
    HOTFIX(this, push);
    PrivilegeMgr::Instance()->UpdatePrivilegeLst(push.privileges_list());
  }
  void HandlePrivilegeChange(const PB::Proto::PushUnionPrivilegesChange& push) {
    HOTFIX(this, push);
    PrivilegeMgr::Instance()->OnChange(push);
  }
};
KORV_PROXY(PrivilegeProxy)

void PrivilegeMgr::UpdatePrivilegeLst(const google::protobuf::RepeatedPtrField<PB::Proto::UnionPrivilegesInfo>& list) {
  HOTFIX(this, list);
  // The list is complete, so players who are no longer in it must go.
  mDict.clear();
  // emplace doesn't overwrite: a player listed under grade 3 and then under 4 keeps 3, and the
  // second entry is logged.
  for (auto& grade : list)
    for (int id : grade.member_list())
      if (!mDict.emplace(id, grade.grade()).second)
        Debuger::LogError("PrivilegeMgr InitPrivilegeLst() ID has many privilege {0}", id);
}

void PrivilegeMgr::OnChange(const PB::Proto::PushUnionPrivilegesChange& push) {
  HOTFIX(this, push);
  // A new grade of 0 removes the player, and an id that wasn't there is logged. Any other grade
  // adds or overwrites.
  if (push.new_grade())
    mDict[push.player_id()] = push.new_grade();
  else if (!mDict.erase(push.player_id()))
    Debuger::LogError("PrivilegeMgr OnChange() No Find player ID {0}", push.player_id());
}

int PrivilegeMgr::GetRGradeByPID(int id) const {
  HOTFIX(this, id);
  const auto found = mDict.find(id);
  return found == mDict.end() ? UnionRGrade::R1 : found->second;
}

bool PrivilegeMgr::IsUnionMember(const PB::Proto::BitPlayer& player) const {
  HOTFIX(this, player);
  // The test for 0 keeps two players without an alliance from passing as allies.
  return player.union_id() && player.union_id() == UserDataMgr::Instance()->UnionID();
}

bool PrivilegeMgr::HasRepatriate() const {
  HOTFIX(this);
  return UnionMemberDataCenter::Instance()->CheckPerms(Permission::RepatriateGarrision);
}

bool PrivilegeMgr::IsRLvLowThanMe(const PB::Proto::BitPlayer& player) const {
  HOTFIX(this, player);
  // Strictly lower: with equal grades neither may act on the other, and nobody ranks below
  // himself.
  return GetRGradeByPID(player.id()) < GetRGradeByPID(UserDataMgr::Instance()->UserID());
}

bool PrivilegeMgr::IsCorrespondRepatriate(const PB::Proto::BitPlayer& PlayerInfo, int BuildOwerUnionID) const {
  HOTFIX(this, PlayerInfo, BuildOwerUnionID);
  const auto* user = UserDataMgr::Instance();
  // A player's own troops need no permission, whoever owns the building.
  if (PlayerInfo.id() == user->UserID()) return true;
  // For another's troops everything must hold: the building and the troops belong to the user's
  // alliance, he has the permission, and their owner ranks below him.
  return BuildOwerUnionID == user->UnionID() && IsUnionMember(PlayerInfo) && HasRepatriate() &&
         IsRLvLowThanMe(PlayerInfo);
}

}  // namespace KorvGame
