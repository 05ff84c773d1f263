/*
 * Fetches the donation rankings, sorts each and keeps it under its type in UnionDonateRankDic,
 * then notifies listeners which type is new. The reading methods all work on the list that
 * mRankType selects. Several rankings can therefore be held at once, and an answer for another
 * type leaves the selected one untouched.
 */
#include "model/alliance/UnionDonateRankProxy.h"

#include <algorithm>

#include "model/alliance/UnionNotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

using namespace PB::Proto;

KORV_PROXY(UnionDonateRankProxy)

void UnionDonateRankProxy::OnRegister() {
  HOTFIX(this);
  BaseProxy::OnRegister();
  AddMapping<UnionDonateRankReq, UnionDonateRankResp>({this, &UnionDonateRankProxy::HandleUnionDonateRankResp});
}

void UnionDonateRankProxy::SendUnionDonateRankReq(UnionDonateRankType rankType) {
  HOTFIX(this, rankType);
  UnionDonateRankReq req;
  req.set_type(int(rankType));
  SendRequest(req);
}

void UnionDonateRankProxy::HandleUnionDonateRankResp(const UnionDonateRankResp& resp) {
  HOTFIX(this, resp);
  // The type comes from the request being answered, because mRankType may have changed since it
  // was sent.
  const auto type = UnionDonateRankType(Net::Answered(&UnionDonateRankReq::type, int(mRankType)));
  // Stores the sorted list before the notification, so listeners can read it at once.
  UpdateDonateRankData(type, {resp.items().begin(), resp.items().end()});
  SendNotification(UnionNotifyPublic::UPDATE_UNION_DONATE_RANK_DATA, type);
}

void UnionDonateRankProxy::UpdateDonateRankData(UnionDonateRankType type, Ranking list) {
  HOTFIX(this, type, list);
  SortDonateRank(list);
  UnionDonateRankDic[type] = std::move(list);
}

void UnionDonateRankProxy::SortDonateRank(Ranking& list) {
  HOTFIX(this, list);
  // Highest first by score, then by grade, then by power: score 100 with grade 3 and power 50
  // comes before score 100 with grade 2 and power 900. Members equal in all three keep the
  // server's order.
  std::ranges::stable_sort(list, std::greater(),
                           [](auto& r) { return std::tuple(r.score(), r.normal_grade(), r.power()); });
}

void UnionDonateRankProxy::ResetRankType() {
  HOTFIX(this);
  // Only the selection goes back; the lists already received stay.
  mRankType = UnionDonateRankType::Daily;
}

int UnionDonateRankProxy::GetDonateRankDataCount() const {
  HOTFIX(this);
  const auto list = UnionDonateRankDic.find(mRankType);
  // A ranking not yet received counts as empty.
  return list == UnionDonateRankDic.end() ? 0 : int(list->second.size());
}

const UnionDonateRank* UnionDonateRankProxy::GetItemDataByIndex(int index) const {
  HOTFIX(this, index);
  // A count above the index proves that the entry exists, so at() cannot throw. The pointer holds
  // until the next answer for this type.
  if (index >= 0 && index < GetDonateRankDataCount()) return &UnionDonateRankDic.at(mRankType)[index];
  Debuger::LogError("UnionDataMgr GetItemDataByIndex() index more than count");
  return nullptr;
}

int UnionDonateRankProxy::GetSelfRank() const {
  HOTFIX(this);
  // Ranks start at 1, so index 0 gives 1. -1 means the player is not in the list, or there is no
  // list yet.
  for (int i = 0; i < GetDonateRankDataCount(); ++i)
    if (UserDataMgr::Instance()->IsSelf(GetItemDataByIndex(i)->user_id())) return i + 1;
  return -1;
}

}  // namespace KorvGame
