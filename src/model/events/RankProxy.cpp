/*
 * Requests the leaderboards and passes the replies to RankDataCenter, then announces that there is
 * something to show. OnRegister ties each request to its reply handler. The type of a board is
 * taken from the request that was answered, and the handlers store their data before they notify,
 * so that a window finds the new rows when it reads them.
 */
#include "model/events/RankProxy.h"

#include "model/events/RankNotifypublic.h"
#include "net/NetSocketMgr.h"
#include "protocol/Rank.pb.h"

namespace KorvGame {

KORV_PROXY(RankProxy)

void RankProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  AddMapping<RankChartLordReq, RankChartLordResp>({this, &RankProxy::HandleRankChartLordResp});
  AddMapping<RankChartUnionReq, RankChartUnionResp>({this, &RankProxy::HandleRankChartUnionResp});
  AddMapping<RankChartInfoReq, RankChartInfoResp>({this, &RankProxy::HandleRankChartInfoResp});
}

void RankProxy::SendRankChartInfoReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::RankChartInfoReq());
}

void RankProxy::SendRankChartLordReq(int type) {
  HOTFIX(this, type);
  PB::Proto::RankChartLordReq request;
  request.set_type(type);
  SendRequest(request);
}

void RankProxy::SendRankChartUnionReq(int type) {
  HOTFIX(this, type);
  PB::Proto::RankChartUnionReq request;
  request.set_type(type);
  SendRequest(request);
}

void RankProxy::HandleRankChartInfoResp(const PB::Proto::RankChartInfoResp& resp) {
  HOTFIX(this, resp);
  RankDataCenter::Instance()->UpdateRankInfo(resp);
  SendNotification(RankNotifypublic::UPDATE_RANK_MAIN_WIN);
}

void RankProxy::HandleRankChartLordResp(const PB::Proto::RankChartLordResp& resp) {
  HOTFIX(this, resp);
  auto* boards = RankDataCenter::Instance();
  // Without a matching request the state and the board type stay as they were, though the rows
  // below are replaced all the same.
  if (const auto asked = Net::Answered<PB::Proto::RankChartLordReq>()) {
    boards->rankState = RankState::Lord;
    boards->lordRankType = LordRankType(asked->type());
  }
  boards->AdaptLordRank(resp);
  SendNotification(RankNotifypublic::SHOW_RANK_DETAIL_WIN);
}

void RankProxy::HandleRankChartUnionResp(const PB::Proto::RankChartUnionResp& resp) {
  HOTFIX(this, resp);
  auto* boards = RankDataCenter::Instance();
  // rankState has to say Union before the windows are told, because GetDataCount picks the list to
  // count by it.
  if (const auto asked = Net::Answered<PB::Proto::RankChartUnionReq>()) {
    boards->rankState = RankState::Union;
    boards->unionRankType = UnionRankType(asked->type());
  }
  boards->AdaptUnionRank(resp);
  SendNotification(RankNotifypublic::SHOW_RANK_DETAIL_WIN);
}

}  // namespace KorvGame
