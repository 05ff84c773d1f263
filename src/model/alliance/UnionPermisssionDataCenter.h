#pragma once
// Which grade may do what, while the permission window is open. There is one matrix, whatever "i" says.

#include <map>
#include <vector>

#include "core/PlayerStore.h"
#include "protocol/Union.pb.h"
#include "util/Property.h"

namespace KorvGame {

// What the button of the titles window does.
namespace SpecialGradeBtn {
enum Type : int { Revocation = 1, Appoint = 2 };
}

class UnionPermisssionDataCenter : public PlayerStore<UnionPermisssionDataCenter> {
 public:
  using Matrix = std::map<int, std::vector<int>>;  // each grade's permissions, in the order they were granted

  void InitiDic(const PB::Proto::PermissionDistributeResp& resp);
  void AddDictionary(int i, int grade, int permission);
  void RemoveDic(int i, int grade, int permission);
  bool GetMemberData(int i, int grade, int permission);
  Matrix& DIC(int i);
  void ClearData();

  // ---- the request that saves it: always R1 to R4, never the leader ----
  PB::Proto::PermissionModifyReq& GetReq();
  void AttCommonDic(const Matrix& matrix);
  const PB::Proto::PermissionModifyReq& GetDIC();
  void ClesrReq();

  // ---- the titles window ----
  KORV_PROPERTY(int, IsRevocation, m_isRevocation)
  std::map<int, Ref<SceneObject>> specialGradeItem;  // each row's mark

 private:
  int m_isRevocation = SpecialGradeBtn::Appoint;
  Matrix commonDic;
  PB::Proto::PermissionModifyReq req;
};

}  // namespace KorvGame
