#pragma once
// Who is in the alliance that was last looked at, and what the player may do in his own. No login clears it: the next
// list and the next push replace it.

#include <map>
#include <string>

#include "core/PlayerStore.h"
#include "model/alliance/UnionNotifyPublic.h"
#include "protocol/Union.pb.h"
#include "util/OrderedMap.h"
#include "util/Property.h"

namespace KorvGame {

using PB::Proto::PermissionPush, PB::Proto::UnionMemberInfo;

class UnionMemberDataCenter : public PlayerStore<UnionMemberDataCenter> {
 public:
  using Members = std::vector<UnionMemberPtr>;

  // ---- the player himself ----
  KORV_PROPERTY(std::shared_ptr<const PermissionPush>, MyMemberMsg, m_myMemberMsg)  // none before the first push
  bool CheckPerms(int permissionId) const;
  int MyGrade() const;  // R1 before the first push

  // ---- the list, by grade ----
  int union_id = 0;  // whose list was asked for last; 0: the player's own
  int R4Num = 0, R3Num = 0, R2Num = 0, R1Num = 0;
  KORV_PROPERTY(UnionMemberPtr, BossUnionMmember, bossUnionMmember)  // an empty record until a list names one
  KORV_PROPERTY(int, UnionMaxNum1, UnionMaxNum)
  KORV_PROPERTY(bool, Is_member_update, is_member_update)      // the list is stale
  KORV_PROPERTY(bool, Member_view_is_top, member_view_is_top)  // a new list raises its window

  bool IsOtherUnion() const;
  int* GradeCounter(int grade);  // R1Num to R4Num; none for other grades
  void AddRgunionMmeber(int grade, const UnionMemberPtr& item);
  void ClearRgunionMmeber();
  Members GetRgunionMmeber(int grade) const;
  int GetRgNum(int grade) const;
  int GetRgOnlineNum(int grade) const;
  int GetTotalNum() const;
  int GetTotalOnlineNum() const;
  void PositionSort();                                             // who is online first, then by power
  static std::string GetRestsUnionNormalGradeCall(int grade_num);  // for the lists of other alliances

  // ---- members added one by one, for the titles window; indices from 1 ----
  void AddDictionary(int id, const UnionMemberPtr& unionMember);
  void RemoveDictionary(int id);
  int DicCount() const;
  int SpecialGradeDicCount() const;
  UnionMemberPtr GetMemberData(int index) const;
  UnionMemberPtr GetSpecialGradeData(int index) const;
  void ClearData();

 private:
  UnionMemberPtr bossUnionMmember = std::make_shared<UnionMemberInfo>();
  std::map<int, Members> UnionMmeber;
  std::map<int, int> RgNum, RgOnlineNum;
  int UnionMaxNum = 0;
  bool is_member_update = false, member_view_is_top = true;
  std::shared_ptr<const PermissionPush> m_myMemberMsg;
  OrderedMap<int, UnionMemberPtr> dic, specialGradeDic, R4Dic;
};

}  // namespace KorvGame
