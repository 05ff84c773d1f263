/*
 * Holds the member list of one alliance in two separate forms, and the player's own permissions
 * beside them. AddRgunionMmeber sorts members into lists by grade and counts them as it goes;
 * PositionSort then orders each list. AddDictionary fills the maps by id and title that
 * GetMemberData and GetSpecialGradeData read by row. Each form has its own clearing method, and
 * neither clears the other or the permissions.
 */
#include "model/alliance/UnionMemberDataCenter.h"

#include <algorithm>

#include "model/alliance/UnionDataMgr.h"
#include "state/UserDataMgr.h"

namespace KorvGame {
namespace {

// A grade that nobody has yet has no entry and counts as 0; find also leaves the map as it is.
int CountOfGrade(const std::map<int, int>& counts, int grade) {
  const auto found = counts.find(grade);
  return found == counts.end() ? 0 : found->second;
}

int CountOfAllGrades(const std::map<int, int>& counts) {
  int sum = 0;
  for (auto [grade, count] : counts) sum += count;
  return sum;
}

UnionMemberPtr NthMember(const OrderedMap<int, UnionMemberPtr>& members, int index, const char* asker) {
  // Only an index above the size is logged; 0 or less gives null without a word.
  if (index > int(members.Size())) Debuger::LogError("UnionMemberDataCenter  {0}  Error!", asker);
  return index >= 1 && index <= int(members.Size()) ? std::next(members.begin(), index - 1)->second : nullptr;
}

}  // namespace

bool UnionMemberDataCenter::CheckPerms(int permissionId) const {
  HOTFIX(this, permissionId);
  if (!m_myMemberMsg) Debuger::LogError("UnionMemberDataCenter m_myMemberMsg is null");
  // Before the first push the answer is no for every permission, and the null test must stand
  // first.
  return m_myMemberMsg && std::ranges::count(m_myMemberMsg->permission(), permissionId) > 0;
}

int UnionMemberDataCenter::MyGrade() const {
  HOTFIX(this);
  return m_myMemberMsg ? m_myMemberMsg->normal_grade() : UnionRGrade::R1;
}

bool UnionMemberDataCenter::IsOtherUnion() const {
  HOTFIX(this);
  const int own = UserDataMgr::Instance()->UnionID();
  // With own alliance 7, a union_id of 0 or 7 is his own and 9 is another. A player without an
  // alliance gets true whatever union_id says.
  return !own || (union_id && union_id != own);
}

int* UnionMemberDataCenter::GradeCounter(int grade) {
  HOTFIX(this, grade);
  // The order must follow R1 to R4, because the grade's distance from R1 is the index. The pointer
  // leads into this object, so writing through it changes the field.
  int* const counters[] = {&R1Num, &R2Num, &R3Num, &R4Num};
  return grade >= UnionRGrade::R1 && grade <= UnionRGrade::R4 ? counters[grade - UnionRGrade::R1] : nullptr;
}

// Does not look whether the member is there already, so a fresh list needs ClearRgunionMmeber
// first or its people are counted on top of the old ones.
void UnionMemberDataCenter::AddRgunionMmeber(int grade, const UnionMemberPtr& item) {
  HOTFIX(this, grade, item);
  if (item->login_state()) ++RgOnlineNum[grade];
  ++RgNum[grade];
  // Keeps the public field equal to the count in the map; a grade outside R1 to R4 is counted in
  // the map alone.
  if (int* counter = GradeCounter(grade)) *counter = RgNum[grade];
  UnionMmeber[grade].push_back(item);
}

void UnionMemberDataCenter::ClearRgunionMmeber() {
  HOTFIX(this);
  UnionMmeber.clear();
  RgNum.clear();
  RgOnlineNum.clear();
  R1Num = R2Num = R3Num = R4Num = 0;
}

// Returns a copy of the list, so a later PositionSort does not reorder what the caller holds,
// though the records are shared.
UnionMemberDataCenter::Members UnionMemberDataCenter::GetRgunionMmeber(int grade) const {
  HOTFIX(this, grade);
  const auto found = UnionMmeber.find(grade);
  return found == UnionMmeber.end() ? Members() : found->second;
}

int UnionMemberDataCenter::GetRgNum(int grade) const {
  HOTFIX(this, grade);
  return CountOfGrade(RgNum, grade);
}

int UnionMemberDataCenter::GetRgOnlineNum(int grade) const {
  HOTFIX(this, grade);
  return CountOfGrade(RgOnlineNum, grade);
}

int UnionMemberDataCenter::GetTotalNum() const {
  HOTFIX(this);
  return CountOfAllGrades(RgNum);
}

int UnionMemberDataCenter::GetTotalOnlineNum() const {
  HOTFIX(this);
  return CountOfAllGrades(RgOnlineNum);
}

void UnionMemberDataCenter::PositionSort() {
  HOTFIX(this);
  // Pairs compare the online state first: online with 500, offline with 2000 and online with 900
  // become 900, 500, 2000.
  for (auto& [grade, members] : UnionMmeber)
    std::ranges::stable_sort(members, std::greater(), [](auto& m) { return std::pair(m->login_state(), m->power()); });
}

std::string UnionMemberDataCenter::GetRestsUnionNormalGradeCall(int grade_num) {
  HOTFIX(grade_num);
  return UnionDataMgr::UnionnNormalGradeCallChange(grade_num, "");
}

// Adding somebody a second time takes him out of the deputies and the title holders again.
void UnionMemberDataCenter::AddDictionary(int id, const UnionMemberPtr& unionMember) {
  HOTFIX(this, id, unionMember);
  RemoveDictionary(id);
  // Remove tells whether he was there: the first call finds nothing and puts him in, the second
  // takes him out and adds nothing.
  if (unionMember->normal_grade() == UnionRGrade::R4 && !R4Dic.Remove(id)) R4Dic.Set(id, unionMember);
  if (const int title = unionMember->special_grade(); title && !specialGradeDic.Remove(title))
    specialGradeDic.Set(title, unionMember);
  dic.Set(id, unionMember);
}

// Leaves R4Dic and specialGradeDic alone. AddDictionary calls this first and then still has to
// find there what an earlier call put in.
void UnionMemberDataCenter::RemoveDictionary(int id) {
  HOTFIX(this, id);
  dic.Remove(id);
}

int UnionMemberDataCenter::DicCount() const {
  HOTFIX(this);
  return int(dic.Size());
}

// Counts R4Dic, the same map that GetSpecialGradeData reads, so this is the highest index to ask
// it for.
int UnionMemberDataCenter::SpecialGradeDicCount() const {
  HOTFIX(this);
  return int(R4Dic.Size());
}

UnionMemberPtr UnionMemberDataCenter::GetMemberData(int index) const {
  HOTFIX(this, index);
  return NthMember(dic, index, "GetMemberData");
}

UnionMemberPtr UnionMemberDataCenter::GetSpecialGradeData(int index) const {
  HOTFIX(this, index);
  return NthMember(R4Dic, index, "GetSpecialGradeData");
}

void UnionMemberDataCenter::ClearData() {
  HOTFIX(this);
  dic.Clear();
  specialGradeDic.Clear();
  R4Dic.Clear();
}

}  // namespace KorvGame
