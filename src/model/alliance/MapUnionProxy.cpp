/*
 * Turns calls about an alliance's places on the map into server requests, and the replies into
 * notices, toasts and message boxes. OnRegister ties the request types to their replies; small
 * templates fill in the id that a request is about. Several handlers take that id back from the
 * request through Net::Answered and compare it with the touched tile or the mine in
 * MagicMineDataMgr, so that a late answer doesn't show up on another place. For an investment, the
 * reply about the limit stores InvestTopLimit before windows hear of it, and the march then goes
 * out with the chosen troops.
 */
#include "model/alliance/MapUnionProxy.h"

#include "model/alliance/MagicMineDataMgr.h"
#include "model/alliance/TerritoryMgr.h"
#include "model/alliance/UnionNotifyPublic.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/EmbassyNotifyPublic.h"
#include "model/military/FromAbove.h"
#include "model/military/MapMarchDataCenter.h"
#include "model/military/MapMarchQueue.h"
#include "model/military/SoldierDataMgr.h"
#include "net/NetSocketMgr.h"
#include "protocol/MagicMine.pb.h"
#include "protocol/March.pb.h"
#include "protocol/Market.pb.h"
#include "scenes/SceneMgr.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/Whole.h"

namespace KorvGame {

KORV_PROXY(MapUnionProxy)

namespace {

// Request can't be deduced from the arguments, so callers name it: About<ReadBuildingReq>(id). It
// fits only messages that have an id field; those about a castle go through AboutCastle.
template <class Request>
Request About(int id) {
  Request req;
  req.set_id(id);
  return req;
}

// The same for messages whose field is castle_id.
template <class Request>
Request AboutCastle(int id) {
  Request req;
  req.set_castle_id(id);
  return req;
}

// Takes the mine's id at the moment of sending, so BuildID must be set before a request about the
// mine is made.
template <class Request>
Request AboutMagicMine() {
  return About<Request>(MagicMineDataMgr::Instance()->BuildID);
}

// Copies the soldiers into the message; the caller's list is left as it is.
template <class Request>
Request WithSoldiers(int id, const MapUnionProxy::Soldiers& soldiers) {
  Request req = About<Request>(id);
  req.mutable_soldiers()->Add(soldiers.begin(), soldiers.end());
  return req;
}

// For marches whose troops were picked in the march window: MapMarchDataCenter adds them to a
// request that already has its id.
template <class Request>
Request WithChosenTroops(int id) {
  return MapMarchDataCenter::Instance()->WithChosenTroops(About<Request>(id));
}

// A reply that windows take as it is.
template <class Reply>
Delegate<void(const Reply&)> PassedOn(Notice<Reply> notice) {
  // The notice is captured by value, because the delegate is kept in the mapping and runs long
  // after PassedOn has returned.
  return [notice](const Reply& reply) { AppFacade::Instance()->SendNotification(notice, reply); };
}
// One about the magic mine; the player may look at another by now.
template <class Request, class Reply>
Delegate<void(const Reply&)> AboutTheMine(Notice<Reply> notice) {
  return [notice](const Reply& reply) {
    // Read when the reply arrives, not when the mapping is made, so it is the mine looked at now.
    // If the request was about mine 7 and the player has moved on to mine 9, the ids differ and
    // the reply is dropped.
    const int mine = MagicMineDataMgr::Instance()->BuildID;
    if (Net::Answered(&Request::id, mine) == mine) AppFacade::Instance()->SendNotification(notice, reply);
  };
}

// The tile that the answer is about; none when the player has touched another meanwhile.
Map::TileDataPtr TileOf(int asked) {
  // An asked id of 0 means that the request isn't known; the touched tile is then taken as it is.
  // With no touched tile the result is null in either case, so callers must test it.
  const auto tile = TileGridDataMgr::Instance()->CurrentClickTileData();
  return tile && (!asked || tile->ServerID == asked) ? tile : nullptr;
}

// Looks through the player's march queue for a line that is still going out to reinforce that
// player. An entry whose line can't be found is passed over, and one in another step, such as the
// way back, doesn't count.
bool IsReinforcementOnItsWayTo(int playerID) {
  return std::ranges::any_of(MapMarchQueueMgr::Instance()->GetMarchQueueAll(), [playerID](auto& entry) {
    const MarchRootVOPtr line = Above::MapMarchMgr::GetLine(entry->TargetID);
    // DestUnionID must not be 0, or a target without an alliance would match a player who has none
    // either.
    return line && line->ActionType == MarchActionType::Reinforce && line->StepType == MarchStepType::Forward &&
           line->DestUserID == playerID && line->DestUnionID && line->DestUnionID == UserDataMgr::Instance()->UnionID();
  });
}

}  // namespace

void MapUnionProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  using namespace MapNetNotifyPublic;
  using P = MapUnionProxy;

  // A reply type is handled only through its line here, so a new request needs both a mapping and,
  // unless it is just passed on, a handler. Four replies have no handler of their own: three about
  // the mine go through AboutTheMine, and the one about a super mine through PassedOn.
  AddMapping<GroupToReq, GroupToResp>({this, &P::HandleGroupToResp});
  AddMapping<LayoutBuildReq, LayoutBuildResp>({this, &P::HandleLayoutBuildResp});
  AddMapping<ReadBuildingReq, ReadBuildingResp>({this, &P::HandleReadBuildingResp});
  AddMapping<ReadBuildSoldierReq, ReadBuildSoldierResp>({this, &P::HandleReadBuildSoldierResp});
  AddMapping<BuildingReq, BuildingResp>({this, &P::HandleBuildingResp});
  AddMapping<GarrisonReq, GarrisonResp>({this, &P::HandleGarrisonResp});
  AddMapping<UnionBuildListReq, UnionBuildListResp>({this, &P::HandleUnionBuildListResp});
  AddMapping<DestoryBuildReq, DestoryBuildResp>({this, &P::HandleDestoryBuildResp});
  AddMapping<JoinDefReq, JoinDefResp>({this, &P::HandleJoinDefResp});
  AddMapping<UnionBuildRequirementReq, UnionBuildRequirementResp>({this, &P::HandleUnionOpenCondResp});
  AddMapping<ReadMagicPowerReq, ReadMagicPowerResp>(AboutTheMine<ReadMagicPowerReq>(MsgReadMagicPowerResp));
  AddMapping<ActivateFundReq, ActivateFundResp>({this, &P::HandleActivateFundResp});
  AddMapping<ReadInvestSurveyReq, ReadInvestSurveyResp>(AboutTheMine<ReadInvestSurveyReq>(MsgReadInvestInfoResp));
  AddMapping<PowerIntoReq, PowerIntoResp>({this, &P::HandlePowerInfoResp});
  AddMapping<MyInvestLimitReq, MyInvestLimitResp>({this, &P::HandleMyInvestLimitResp});
  AddMapping<InvestReq, InvestResp>({this, &P::HandleInvestResp});
  AddMapping<InvestorListReq, InvestorListResp>(AboutTheMine<InvestorListReq>(MsgInvestorListResp));
  AddMapping<ReadSuperMineReq, ReadSuperMineResp>(PassedOn(MsgReadSuperMineResp));
  AddMapping<DefenseListReq, DefenseListResp>({this, &P::HandleDefenseListResp});
  AddMapping<RepatriateDefenseReq, RepatriateDefenseResp>({this, &P::HandleRepatriateDefenseResp});
  AddMapping<RecallDefenseReq, RecallDefenseResp>({this, &P::HandleRecallDefenseResp});
  AddMapping<DefenseInfoReq, DefenseInfoResp>({this, &P::HandleDefenseInfoResp});
  AddMapping<AidResourceReq, AidResourceResp>({this, &P::HandleResAssistResp});
}

// ---- replies that say nothing: pushes show what has happened ----

void MapUnionProxy::HandleGroupToResp(const PB::Proto::GroupToResp& resp) {
  HOTFIX(this, resp);
}

void MapUnionProxy::HandleLayoutBuildResp(const PB::Proto::LayoutBuildResp& resp) {
  HOTFIX(this, resp);
}

void MapUnionProxy::HandleBuildingResp(const PB::Proto::BuildingResp& resp) {
  HOTFIX(this, resp);
}

void MapUnionProxy::HandleGarrisonResp(const PB::Proto::GarrisonResp& resp) {
  HOTFIX(this, resp);
}

void MapUnionProxy::HandleJoinDefResp(const PB::Proto::JoinDefResp& resp) {
  HOTFIX(this, resp);
}

// ---- buildings ----

void MapUnionProxy::SendUnionBuildListReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::UnionBuildListReq());
}

void MapUnionProxy::HandleUnionBuildListResp(const PB::Proto::UnionBuildListResp& resp) {
  HOTFIX(this, resp);
  // The reply holds the plans anew, so the store is reset before they go in. The notice carries no
  // data and comes last: listeners that look into TerritoryMgr then find the new plans.
  TerritoryMgr::Instance()->ResetData();
  TerritoryMgr::Instance()->UpdateData(resp.plans());
  SendNotification(MapNetNotifyPublic::MsgUnionTerritoryResp);
}

void MapUnionProxy::SendUnionOpenCondReq(int planID) {
  HOTFIX(this, planID);
  // Asks by plan_id rather than id, so About doesn't fit here.
  PB::Proto::UnionBuildRequirementReq req;
  req.set_plan_id(planID);
  SendRequest(req);
}

void MapUnionProxy::HandleUnionOpenCondResp(const PB::Proto::UnionBuildRequirementResp& resp) {
  HOTFIX(this, resp);
  // The notice carries a vector, so the requirements are copied out of the reply's repeated field.
  SendNotification(MapNetNotifyPublic::MsgUnionBuildOpenResp,
                   std::vector(resp.requirements().begin(), resp.requirements().end()));
}

void MapUnionProxy::SendLayoutBuildReq(Vec2 pos, int buildingCfgId) {
  HOTFIX(this, pos, buildingCfgId);
  PB::Proto::LayoutBuildReq req;
  // The message takes whole coordinates, while Vec2 is converted one axis at a time by Whole.
  req.mutable_pos()->set_x(Whole(pos.x));
  req.mutable_pos()->set_y(Whole(pos.y));
  req.set_cfg_id(buildingCfgId);
  SendRequest(req);
}

void MapUnionProxy::SendReadBuildingReq(int buildingID) {
  HOTFIX(this, buildingID);
  SendRequest(About<PB::Proto::ReadBuildingReq>(buildingID));
}

void MapUnionProxy::HandleReadBuildingResp(const PB::Proto::ReadBuildingResp& resp) {
  HOTFIX(this, resp);
  SendNotification(MapNetNotifyPublic::MsgLookUnionBuildResp, resp);
}

void MapUnionProxy::SendReadBuildSoldierReq(int buildingID) {
  HOTFIX(this, buildingID);
  SendRequest(About<PB::Proto::ReadBuildSoldierReq>(buildingID));
}

// The reply doesn't say what kind of place it is about.
void MapUnionProxy::HandleReadBuildSoldierResp(const PB::Proto::ReadBuildSoldierResp& resp) {
  HOTFIX(this, resp);
  // The touched tile tells the kind, but only if it is the one that was asked about. Without such
  // a tile the reply is dropped, and so is one for a tile of a type not listed below.
  const auto tile = TileOf(Net::Answered(&PB::Proto::ReadBuildSoldierReq::id, 0));
  if (!tile) return;
  if (tile->Type == Map::MapEntityType::ResourceTower) {
    std::vector<TroopsInfoPtr> troops;
    // Each troop becomes an object of its own, shared with the window, which doesn't depend on the
    // reply after that.
    for (auto& troop : resp.troops()) troops.push_back(std::make_shared<TroopsInfo>(troop));
    SendNotification(MapNotifyPublic::ShowResTowerArmDetailWnd, troops);
  } else if (tile->Type == Map::MapEntityType::MarchTent && !resp.troops().empty()) {
    // Only the first troop of a tent is shown. troops(0) needs at least one entry, which is why
    // the condition above tests for an empty list; an empty tent opens nothing.
    SendNotification(MapNotifyPublic::ShowMarchTentTroopDetailWindow, std::make_shared<TroopsInfo>(resp.troops(0)));
  } else if (tile->Type == Map::MapEntityType::UnionBuilding) {
    // The store is brought up to date before the notice, so a listener may read either
    // SoldierDataMgr or the reply.
    SoldierDataMgr::Instance()->UpdateDict(resp.troops());
    SendNotification(MapNetNotifyPublic::MsgReadBuildSoldierResp, resp);
  }
}

void MapUnionProxy::SendBuildingReq(int buildingID) {
  HOTFIX(this, buildingID);
  // The troops come from the march window, so they must be chosen before this call; the overload
  // below takes them from its caller and leaves the window out of it.
  SendRequest(WithChosenTroops<PB::Proto::BuildingReq>(buildingID));
}

void MapUnionProxy::SendBuildingReq(int buildingID, const Soldiers& soldierInfos) {
  HOTFIX(this, buildingID, soldierInfos);
  SendRequest(WithSoldiers<PB::Proto::BuildingReq>(buildingID, soldierInfos));
}

void MapUnionProxy::SendGarrisonReq(int buildingID) {
  HOTFIX(this, buildingID);
  SendRequest(WithChosenTroops<PB::Proto::GarrisonReq>(buildingID));
}

void MapUnionProxy::SendGarrisonReq(int buildingID, const Soldiers& soldierInfos) {
  HOTFIX(this, buildingID, soldierInfos);
  SendRequest(WithSoldiers<PB::Proto::GarrisonReq>(buildingID, soldierInfos));
}

void MapUnionProxy::SendUnForceDestoryBuildReq(int buildingID) {
  HOTFIX(this, buildingID);
  // Leaves force unset, which makes this the first of two steps: a nonzero code in the reply makes
  // the handler ask the player, and his consent sends the forced request.
  SendRequest(About<PB::Proto::DestoryBuildReq>(buildingID));
}

void MapUnionProxy::SendForceDestoryBuildReq(int buildingID) {
  HOTFIX(this, buildingID);
  auto req = About<PB::Proto::DestoryBuildReq>(buildingID);
  // Same message as the plain request but for this flag, so its reply comes to the same handler.
  req.set_force(true);
  SendRequest(req);
}

void MapUnionProxy::HandleDestoryBuildResp(const PB::Proto::DestoryBuildResp& resp) {
  HOTFIX(this, resp);
  // 0 means done. Any other code leads to the question below, also when it answers a forced
  // request.
  if (resp.retcode() == 0) return SendNotification(MapNetNotifyPublic::MsgDestroyBuildResp);
  // The box is answered long after this handler has returned, so the lambda keeps a copy of the
  // building's id and not a reference to the reply.
  UIMgr::Instance()
      ->MsgBox(UIUtil::XLAT("DismantleUnionBuild"), MB::COMMON, "Desmantle")
      .OnConfirm({this, [this, id = resp.id()] { SendForceDestoryBuildReq(id); }});
}

void MapUnionProxy::SendReadSuperMineReq(int id) {
  HOTFIX(this, id);
  SendRequest(About<PB::Proto::ReadSuperMineReq>(id));
}

// ---- allies ----

void MapUnionProxy::SendJoinDefReq(int buildingID) {
  HOTFIX(this, buildingID);
  SendRequest(WithChosenTroops<PB::Proto::JoinDefReq>(buildingID));
}

void MapUnionProxy::SendGroupToReq(int id, int timeOpition, int clientAction, const Soldiers& soldierInfos) {
  HOTFIX(this, id, timeOpition, clientAction, soldierInfos);
  // The soldiers are always given by the caller here; there is no form that takes them from the
  // march window.
  auto req = WithSoldiers<PB::Proto::GroupToReq>(id, soldierInfos);
  req.set_time_option(timeOpition);
  req.set_client_action(clientAction);
  SendRequest(req);
}

void MapUnionProxy::SendDefenseListReq(int castleId) {
  HOTFIX(this, castleId);
  SendRequest(AboutCastle<PB::Proto::DefenseListReq>(castleId));
}

void MapUnionProxy::HandleDefenseListResp(const PB::Proto::DefenseListResp& resp) {
  HOTFIX(this, resp);
  // Built once and shared by whichever window the current scene calls for.
  const auto guests = std::make_shared<ReinForceVO>(resp);
  const SceneType scene = SceneMgr::Instance()->CurrSceneType();
  const int castle = Net::Answered(&PB::Proto::DefenseListReq::castle_id, 0);
  // In the city the list is shown only if it is about the player's own castle. An unknown castle,
  // 0, is let through.
  if (scene == SceneType::City && (!castle || castle == TileGridDataMgr::Instance()->SelfCastleID()))
    SendNotification(EmbassyNotifyPublic::ShowReinforceInfoWindow, guests);
  // On the map the touched tile has to be the castle asked about. With an unknown castle the test
  // is skipped, and the window opens even if no tile is touched. In a scene that is neither city
  // nor map nothing is shown.
  if (scene == SceneType::Map && (!castle || TileOf(castle)))
    SendNotification(EmbassyNotifyPublic::ShowSoliderAidDetailWindow, guests);
}

void MapUnionProxy::SendDefenseInfoReq(int castleId) {
  HOTFIX(this, castleId);
  SendRequest(AboutCastle<PB::Proto::DefenseInfoReq>(castleId));
}

void MapUnionProxy::HandleDefenseInfoResp(const PB::Proto::DefenseInfoResp& resp) {
  HOTFIX(this, resp);
  // A castle that can take no defenders ends here with a toast. This comes before the tile is
  // looked up, so the player is told even if he has touched another tile since.
  if (resp.defenders_num_max() <= 0) return ToastOfKey("AidFailed");
  const auto tile = TileOf(Net::Answered(&PB::Proto::DefenseInfoReq::castle_id, 0));
  if (!tile) return;
  // One reinforcement at a time: while a march is still on its way to the tile's owner, a message
  // box takes the place of the window that would send another.
  if (IsReinforcementOnItsWayTo(tile->OwnerID))
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("Reinforce_ForOnce"), MB::NO_CANCEL_COMMON);
  else
    SendNotification(EmbassyNotifyPublic::ShowSoliderAidWindow,
                     SoldierAidVO{.AidMax = resp.defenders_num_max(), .AidNum = resp.defenders_num()});
}

void MapUnionProxy::SendRepatriateDefenseReq(int playerId) {
  HOTFIX(this, playerId);
  // Names the player whose troops are sent home, not a castle, so AboutCastle doesn't fit.
  PB::Proto::RepatriateDefenseReq req;
  req.set_player_id(playerId);
  SendRequest(req);
}

void MapUnionProxy::HandleRepatriateDefenseResp(const PB::Proto::RepatriateDefenseResp& resp) {
  HOTFIX(this, resp);
  // The id comes from the reply, so the right entry is removed even when several of these requests
  // are under way.
  SendNotification(EmbassyNotifyPublic::RemoveOneReinforceFromPlayerId, resp.player_id());
}

void MapUnionProxy::SendRecallDefenseReq(int castleId) {
  HOTFIX(this, castleId);
  SendRequest(AboutCastle<PB::Proto::RecallDefenseReq>(castleId));
}

void MapUnionProxy::HandleRecallDefenseResp(const PB::Proto::RecallDefenseResp& resp) {
  HOTFIX(this, resp);
  SendNotification(EmbassyNotifyPublic::HideReinforceInfoWindow);
}

void MapUnionProxy::SendResAssistReq(int receiverCastleID, const Items& lst) {
  HOTFIX(this, receiverCastleID, lst);
  // An empty list is logged and nothing is sent, so the caller gets no reply and no notice.
  if (lst.empty()) return Debuger::LogError("MapUnionProxy SendResAssistReq() there is nothing to send");
  auto req = AboutCastle<PB::Proto::AidResourceReq>(receiverCastleID);
  // Add with a range appends copies of the items to the message.
  req.mutable_items()->Add(lst.begin(), lst.end());
  SendRequest(req);
}

void MapUnionProxy::HandleResAssistResp(const PB::Proto::AidResourceResp& resp) {
  HOTFIX(this, resp);
  SendNotification(UnionNotifyPublic::UNION_RES_ASSIST_RESP);
}

// ---- the magic mine ----

void MapUnionProxy::SendReadMagicPowerReq() {
  HOTFIX(this);
  SendRequest(AboutMagicMine<PB::Proto::ReadMagicPowerReq>());
}

void MapUnionProxy::SendPowerIntoReq(int ItemAmt) {
  HOTFIX(this, ItemAmt);
  auto req = AboutMagicMine<PB::Proto::PowerIntoReq>();
  // ItemAmt travels as times, the number of items to use at once.
  req.set_times(ItemAmt);
  SendRequest(req);
}

void MapUnionProxy::HandlePowerInfoResp(const PB::Proto::PowerIntoResp& resp) {
  HOTFIX(this, resp);
  SendNotification(MapNetNotifyPublic::MsgPowerIntoResp, resp);
}

void MapUnionProxy::SendActivateFundReq() {
  HOTFIX(this);
  SendRequest(AboutMagicMine<PB::Proto::ActivateFundReq>());
}

void MapUnionProxy::HandleActivateFundResp(const PB::Proto::ActivateFundResp& resp) {
  HOTFIX(this, resp);
  // Only a toast: the reply's content isn't read, and nothing in MagicMineDataMgr changes here.
  ToastOfKey("ActivateSuccess");
}

void MapUnionProxy::SendReadInvestInfoReq() {
  HOTFIX(this);
  SendRequest(AboutMagicMine<PB::Proto::ReadInvestSurveyReq>());
}

void MapUnionProxy::SendInvestorListReq() {
  HOTFIX(this);
  SendRequest(AboutMagicMine<PB::Proto::InvestorListReq>());
}

void MapUnionProxy::SendMyInvestLimitReq() {
  HOTFIX(this);
  SendRequest(AboutMagicMine<PB::Proto::MyInvestLimitReq>());
}

void MapUnionProxy::HandleMyInvestLimitResp(const PB::Proto::MyInvestLimitResp& resp) {
  HOTFIX(this, resp);
  auto* mine = MagicMineDataMgr::Instance();
  // The limit is the smaller of what the player may still invest and what his troops can carry.
  // With max 5000 and num 1200, 3800 are left: a load of 3000 gives 3000, a load of 6000 gives
  // 3800. LoadAmt must therefore be set before the reply comes; at 0 it holds the limit at 0 or
  // below. The limit is stored ahead of the notice because GetRemainAmt counts from it.
  mine->InvestTopLimit = std::min(resp.res_process().max() - resp.res_process().num(), mine->LoadAmt);
  SendNotification(MapNetNotifyPublic::MsgInvestLimitResp, resp);
}

void MapUnionProxy::SendInvestReq(const Items& lst) {
  HOTFIX(this, lst);
  // Both the troops and the mine's id are taken at this moment, so neither may be changed between
  // the player's choice and this call.
  auto req = WithChosenTroops<PB::Proto::InvestReq>(MagicMineDataMgr::Instance()->BuildID);
  // Resources of which nothing was chosen are left out. If all counts are 0 the request still
  // goes, with troops but no items.
  for (auto& item : lst)
    if (item.count()) *req.add_base_items() = item;
  // Marks the march as an investment; the other marches sent with chosen troops in this class set
  // no client_action.
  req.set_client_action(int(MarchActionType::MagicMineInvestment));
  SendRequest(req);
}

void MapUnionProxy::HandleInvestResp(const PB::Proto::InvestResp& resp) {
  HOTFIX(this, resp);
  SendNotification(MapNetNotifyPublic::MsgInvestResp);
}

}  // namespace KorvGame
