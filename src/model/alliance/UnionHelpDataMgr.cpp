/*
 * Keeps the open help requests, with the player's own by plot and the others' by member and plot,
 * besides the list of plots that may ask and a map from each member to his waiting plots. These
 * collections are updated by separate calls, so whoever adds or removes a request has to keep the
 * request maps and the member map in step. The getters read one list of rows that runs through
 * both request maps, and SortUnionHelpDic puts each map in order beforehand.
 */
#include "model/alliance/UnionHelpDataMgr.h"

#include <algorithm>

#include "core/AppFacade.h"
#include "model/alliance/UnionHelper.h"
#include "model/alliance/UnionNotifyPublic.h"
#include "scenes/FromAbove.h"
#include "state/UserDataMgr.h"

namespace KorvGame {
namespace {

template <class Key>
using HelpRequests = OrderedMap<Key, UnionHelpDataMgr::Pack>;

// The text between the numbers keeps pairs apart: 12 and 34 give "12help34", 1 and 234 give
// "1help234", where bare digits would be 1234 for both.
std::string HelpKey(int userID, int buildID) {
  return std::to_string(userID) + UnionHelpDataMgr::helpStr + std::to_string(buildID);
}

template <class Key>
void PutNewestFirst(HelpRequests<Key>& requests) {
  // The map is reordered by emptying and refilling it. The shared pointers in this copy keep the
  // packs alive through Clear.
  std::vector<std::pair<Key, UnionHelpDataMgr::Pack>> sorted(requests.begin(), requests.end());
  // Stable, so times of 50, 90 and 50 become 90, 50, 50 with the two equal ones in their former
  // order.
  std::ranges::stable_sort(sorted, std::greater(), [](auto& entry) { return entry.second->timestamp(); });
  requests.Clear();
  for (auto& [key, pack] : sorted) requests.Set(key, pack);
}

// Gives null for a row outside 1 to the size, so a caller can try the two getters in turn.
template <class Key>
UnionHelpDataMgr::Pack NthRequest(const HelpRequests<Key>& requests, int index) {
  return index >= 1 && index <= int(requests.Size()) ? std::next(requests.begin(), index - 1)->second : nullptr;
}

}  // namespace

KORV_FILLS(UnionHelpDataMgr, Clear)

void UnionHelpDataMgr::Clear() {
  HOTFIX(this);
  UnionHelpQualifyLst.clear();
  MyHelpInfoDic.Clear();
  ClearHelpInfoDic();
  // This number lives in another store and would otherwise go on counting requests that are gone.
  UnionHelper::Instance()->helpNum = 0;
}

void UnionHelpDataMgr::UpdateHelpQualifyData(int buildID) {
  HOTFIX(this, buildID);
  if (!CheckBuildHasHelpQualify(buildID)) UnionHelpQualifyLst.push_back(buildID);
}

void UnionHelpDataMgr::RemoveHelpQualifyData(int buildID) {
  HOTFIX(this, buildID);
  std::erase(UnionHelpQualifyLst, buildID);
}

bool UnionHelpDataMgr::CheckBuildHasHelpQualify(int buildID) const {
  HOTFIX(this, buildID);
  return std::ranges::count(UnionHelpQualifyLst, buildID) > 0;
}

void UnionHelpDataMgr::UpdateMyHelpInfoDic(const PB::Proto::UnionHelpPack& pack) {
  HOTFIX(this, pack);
  // A new copy replaces the old pack, so a pointer that was handed out earlier keeps the former
  // content.
  MyHelpInfoDic.Set(pack.build_id(), std::make_shared<PB::Proto::UnionHelpPack>(pack));
}

void UnionHelpDataMgr::RemoveMyHelpInfoDic(int buildID) {
  HOTFIX(this, buildID);
  MyHelpInfoDic.Remove(buildID);
}

void UnionHelpDataMgr::UpdateHelpInfoDic(const PB::Proto::UnionHelpPack& pack) {
  HOTFIX(this, pack);
  helpInfoDic.Set(HelpKey(pack.user_id(), pack.build_id()), std::make_shared<PB::Proto::UnionHelpPack>(pack));
}

void UnionHelpDataMgr::RemoveHelpInfoDic(int userID, int buildID) {
  HOTFIX(this, userID, buildID);
  helpInfoDic.Remove(HelpKey(userID, buildID));
}

void UnionHelpDataMgr::UpdateHelpMemberData(int userID, int buildID) {
  HOTFIX(this, userID, buildID);
  // The brackets create the list for a new member. His plot is added at once, so no empty list is
  // left behind.
  if (auto& plots = UnionHelpMemberDic[userID]; !std::ranges::count(plots, buildID)) plots.push_back(buildID);
}

void UnionHelpDataMgr::RemoveHelpMemberData(int userID, int buildID) {
  HOTFIX(this, userID, buildID);
  auto* plots = UnionHelpMemberDic.Find(userID);
  if (!plots) return;
  std::erase(*plots, buildID);
  // A member with an empty list would still count as waiting in CheckValidHelpMemberData.
  if (plots->empty()) UnionHelpMemberDic.Remove(userID);
}

bool UnionHelpDataMgr::CheckValidHelpMemberData() const {
  HOTFIX(this);
  // The player's own entry is discounted: alone he gives 1 > 1, which is false; with one other
  // member it is 2 > 1; an empty map gives 0 > 0.
  return UnionHelpMemberDic.Size() > size_t(UnionHelpMemberDic.Contains(UserDataMgr::Instance()->UserID()));
}

void UnionHelpDataMgr::ClearHelpInfoDic() {
  HOTFIX(this);
  helpInfoDic.Clear();
  UnionHelpMemberDic.Clear();
}

// Changes the packs in place, unlike the Update methods, so rows that already hold a pointer see
// the new icon too.
void UnionHelpDataMgr::UpdateHelpMmeberIcon(int userID, int iconID) {
  HOTFIX(this, userID, iconID);
  if (UserDataMgr::Instance()->IsSelf(userID))
    for (auto& [plot, pack] : MyHelpInfoDic) pack->set_icon_id(iconID);
  for (auto& [key, pack] : helpInfoDic)
    if (pack->user_id() == userID) pack->set_icon_id(iconID);
  AppFacade::Instance()->SendNotification(UnionNotifyPublic::UPDATE_UNION_HELP_ITEM);
}

void UnionHelpDataMgr::SortUnionHelpDic() {
  HOTFIX(this);
  PutNewestFirst(helpInfoDic);
  PutNewestFirst(MyHelpInfoDic);
}

UnionHelpDataMgr::Pack UnionHelpDataMgr::GetMyHelpInfo(int index) const {
  HOTFIX(this, index);
  return NthRequest(MyHelpInfoDic, index);
}

UnionHelpDataMgr::Pack UnionHelpDataMgr::GetHelpInfo(int index) const {
  HOTFIX(this, index);
  // With 2 own requests, row 3 becomes 1, the first of the others, while row 2 becomes 0 and gives
  // null.
  return NthRequest(helpInfoDic, index - int(MyHelpInfoDic.Size()));
}

}  // namespace KorvGame
