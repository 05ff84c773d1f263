/*
 * Holds the permissions of each grade while they are edited and turns them into the request that
 * saves them. InitiDic adds a reply to whatever the matrix already holds, so a fresh start needs
 * ClearData or ClesrReq first. GetDIC rebuilds the request from the matrix at each call, so edits
 * made after it are not in the request until it is called again.
 */
#include "model/alliance/UnionPermisssionDataCenter.h"

#include <algorithm>

#include "protocol/UnionTypes.h"

namespace KorvGame {

void UnionPermisssionDataCenter::InitiDic(const PB::Proto::PermissionDistributeResp& resp) {
  HOTFIX(this, resp);
  for (auto& grade : resp.normal_permission())
    for (int permission : grade.valuelst()) AddDictionary(0, grade.id(), permission);
}

void UnionPermisssionDataCenter::AddDictionary(int i, int grade, int permission) {
  HOTFIX(this, i, grade, permission);
  // The check keeps a permission from standing twice in a grade's list.
  if (!GetMemberData(i, grade, permission)) DIC(i)[grade].push_back(permission);
}

void UnionPermisssionDataCenter::RemoveDic(int i, int grade, int permission) {
  HOTFIX(this, i, grade, permission);
  if (GetMemberData(i, grade, permission)) std::erase(DIC(i)[grade], permission);
}

bool UnionPermisssionDataCenter::GetMemberData(int i, int grade, int permission) {
  HOTFIX(this, i, grade, permission);
  // contains must come first: operator[] alone would insert an empty list for an unknown grade.
  return DIC(i).contains(grade) && std::ranges::count(DIC(i)[grade], permission) > 0;
}

UnionPermisssionDataCenter::Matrix& UnionPermisssionDataCenter::DIC(int i) {
  HOTFIX(this, i);
  return commonDic;
}

void UnionPermisssionDataCenter::ClearData() {
  HOTFIX(this);
  commonDic.clear();
}

PB::Proto::PermissionModifyReq& UnionPermisssionDataCenter::GetReq() {
  HOTFIX(this);
  return req;
}

void UnionPermisssionDataCenter::AttCommonDic(const Matrix& matrix) {
  HOTFIX(this, matrix);
  // The request is a reused member, so without this the entries of an earlier save would be sent
  // again.
  GetReq().clear_normal_permission();
  for (int grade = UnionRGrade::R1; grade <= UnionRGrade::R4; ++grade) {
    auto* entry = GetReq().add_normal_permission();
    entry->set_id(grade);
    // A grade missing from the matrix still gets its entry, with an empty list.
    if (const auto held = matrix.find(grade); held != matrix.end())
      entry->mutable_valuelst()->Assign(held->second.begin(), held->second.end());
  }
}

const PB::Proto::PermissionModifyReq& UnionPermisssionDataCenter::GetDIC() {
  HOTFIX(this);
  AttCommonDic(commonDic);
  return GetReq();
}

void UnionPermisssionDataCenter::ClesrReq() {
  HOTFIX(this);
  ClearData();
  GetReq().clear_normal_permission();
}

}  // namespace KorvGame
