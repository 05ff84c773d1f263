/*
 * Carries the city's traffic with the server: the Send methods fill one request each, and the
 * handlers take the answers and pushes that OnRegister ties to them. Records from the full list,
 * from a new building or from a push go through UpdateBuildInfo, which writes the store, then the
 * scene, then notifies. Answers to smaller requests become notifications or changes of the store.
 * The Send methods change no building themselves; what is shown follows the server's word.
 */
#include "model/city/CityProxy.h"

#include "assets/EffectMgr.h"
#include "core/GlobalEventMgr.h"
#include "login/sdk/DataStatisticsMgr.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/FromAbove.h"
#include "model/events/NewbieGuideDataMgr.h"
#include "model/military/PVENotifyPublic.h"
#include "protocol/City.pb.h"
#include "scenes/SceneMgr.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

using namespace PB::Proto;

KORV_PROXY(CityProxy)

void CityProxy::OnRegister() {
  HOTFIX(this);
  BaseProxy::OnRegister();
  // Registered by message type: each request is paired with its answer here, while the pushes
  // below come without one.
  AddMapping<AllBuildReq, AllBuildResp>({this, &CityProxy::HandleAllBuildResp});
  AddMapping<BuildHouseReq, BuildHouseResp>({this, &CityProxy::HandleBuildHouseResp});
  AddMapping<UpgradeHouseReq, UpgradeHouseResp>({this, &CityProxy::HandleUpgradeHouseResp});
  AddMapping<CancelBuildingReq, CancelBuildingResp>({this, &CityProxy::HandleCancelBuildingResp});
  AddMapping<DismantleBuildingReq, DismantleBuildingResp>({this, &CityProxy::HandleDismantleBuildingResp});
  AddMapping<UnDispatchedAndDismantleReq, UnDispatchedAndDismantleResp>(
      {this, &CityProxy::HandleDismantleResBuildingResp});
  AddMapping<BuildAtOnceReq, BuildAtOnceResp>({this, &CityProxy::HandleBuildAtOnceResp});
  AddMapping<UseItemofSpeedUpBuildingHouseReq, UseItemofSpeedUpBuildingHouseResp>(
      {this, &CityProxy::HandleUseItemofSpeedUpBuildingHouseResp});
  AddMapping<BuildAttributeReq, BuildAttributeResp>({this, &CityProxy::HandleBuildAttributeResp});
  AddMapping<FreeCompleteBuildingReq, FreeCompleteBuildingResp>({this, &CityProxy::HandleFreeCompleteBuildingResp});
  AddMapping<DispatchedPeopleReq, DispatchedPeopleResp>({this, &CityProxy::HandleDispatchWorkerResp});
  AddMapping<ClearPeopleReq, ClearPeopleResp>({this, &CityProxy::HandleRevokeWorkerResp});
  AddMapping<UnlockBuildingReq, UnlockBuildingResp>({this, &CityProxy::HandleUnlockBuildResp});
  AddMapping<GoldHarvestSetReq, GoldHarvestSetResp>({this, &CityProxy::HandleGoldSetResp});
  AddMapping<GoldMineStateReq, GoldMineStateResp>({this, &CityProxy::HandleGoldStateResp});
  AddMapping<UpgradeGloryReq, UpgradeGloryResp>({this, &CityProxy::HandleUpgradeGloryResp});
  AddPushListen<UpdateBuildPush>({this, &CityProxy::HandleUpdateBuildPush});
  AddPushListen<UnlockBuildingPush>({this, &CityProxy::HandleUnlockBuildingPush});
  AddPushListen<GoldResBuildTotalOutputPush>({this, &CityProxy::HandleGoldResBuildTotalOutputPush});
}

// ---- wishes ----

void CityProxy::SendAllBuildReq() {
  HOTFIX(this);
  // The answer runs each record through UpdateBuildInfo, just as a push for a single building
  // does.
  SendRequest(AllBuildReq());
}

void CityProxy::SendBuildHouseReq(int type, int pos, bool isAtOnce, int peopleNum) {
  HOTFIX(this, type, pos, isAtOnce, peopleNum);
  BuildHouseReq req;
  // A new building is named by kind and plot; its number comes with the answer, where
  // HandleBuildHouseResp reads it.
  req.set_build_type(type);
  req.set_build_pos(pos);
  req.set_people_num(peopleNum);
  req.set_isatonce(isAtOnce);
  SendRequest(req);
}

void CityProxy::SendUpgradeHouseReq(int id, bool isAtOnce, int peopleNum) {
  HOTFIX(this, id, isAtOnce, peopleNum);
  UpgradeHouseReq req;
  req.set_id(id);
  req.set_isatonce(isAtOnce);
  req.set_people_num(peopleNum);
  SendRequest(req);
}

void CityProxy::SendCancelBuildingResp(int id) {
  HOTFIX(this, id);
  // This sends the request, whatever the method's name says.
  CancelBuildingReq req;
  req.set_id(id);
  SendRequest(req);
}

void CityProxy::SendDismantleBuildingReq(int id, bool isAtOnce) {
  HOTFIX(this, id, isAtOnce);
  DismantleBuildingReq req;
  req.set_id(id);
  req.set_isatonce(isAtOnce);
  SendRequest(req);
}

void CityProxy::SendDismantleResBuildingReq(int id, bool isAtOnce) {
  HOTFIX(this, id, isAtOnce);
  // A message of its own with an answer of its own, apart from the plain dismantling above.
  UnDispatchedAndDismantleReq req;
  req.set_id(id);
  req.set_isatonce(isAtOnce);
  SendRequest(req);
}

void CityProxy::SendBuildAtOnceReq(int serverID) {
  HOTFIX(this, serverID);
  // The answer is passed on as GOLD_COIN_ACCE_RESP, without its content.
  BuildAtOnceReq req;
  req.set_id(serverID);
  SendRequest(req);
}

void CityProxy::SendUseItemofSpeedUpBuildingHouseResp(int serverID, int propID, int propNum) {
  HOTFIX(this, serverID, propID, propNum);
  UseItemofSpeedUpBuildingHouseReq req;
  req.set_id(serverID);
  // mutable_iteminfo creates the nested message at the first call, and the second call fills the
  // same one.
  req.mutable_iteminfo()->set_item_id(propID);
  req.mutable_iteminfo()->set_count(propNum);
  SendRequest(req);
}

void CityProxy::SendFreeCompleteBuildingReq(int id) {
  HOTFIX(this, id);
  FreeCompleteBuildingReq req;
  req.set_id(id);
  SendRequest(req);
}

void CityProxy::SendGoldSetReq(int PosID, bool IsAuto) {
  HOTFIX(this, PosID, IsAuto);
  // The answer goes out whole as GOLD_MINE_SET_RESP.
  GoldHarvestSetReq req;
  req.set_id(PosID);
  req.set_is_auto_harvest(IsAuto);
  SendRequest(req);
}

void CityProxy::SendGoldStateReq(int PosID) {
  HOTFIX(this, PosID);
  GoldMineStateReq req;
  req.set_id(PosID);
  SendRequest(req);
}

void CityProxy::SendUpgradeGloryReq(int buildID, int gloryID) {
  HOTFIX(this, buildID, gloryID);
  UpgradeGloryReq req;
  req.set_build_id(buildID);
  req.set_honour_id(gloryID);
  SendRequest(req);
}

void CityProxy::SendQueryBuildAttrReq(int buildID) {
  HOTFIX(this, buildID);
  BuildAttributeReq req;
  req.set_id(buildID);
  SendRequest(req);
}

void CityProxy::SendDispatchWorkerReq(int serverID, int num) {
  HOTFIX(this, serverID, num);
  DispatchedPeopleReq req;
  req.set_build_id(serverID);
  req.set_people(num);
  SendRequest(req);
}

void CityProxy::SendRevokeWorkerReq(int category) {
  HOTFIX(this, category);
  ClearPeopleReq req;
  // Category 2 is the one whose answer also clears the workers of the resource fields in the
  // store.
  req.set_category(category);
  SendRequest(req);
}

void CityProxy::SendUnlockBuildReq(int serverID, int itemID, int itemNum) {
  HOTFIX(this, serverID, itemID, itemNum);
  UnlockBuildingReq req;
  req.set_id(serverID);
  req.set_item_id(itemID);
  req.set_num(itemNum);
  SendRequest(req);
}

// ---- buildings as the server has them ----

void CityProxy::UpdateBuildInfo(const BuildInfo& info) {
  HOTFIX(this, info);
  Debuger::Log("State={0} workerNum={1}", info.build_state(), info.worker_num());
  // The store comes first and the notifications last, so listeners find the new record in the
  // store and the scene already told.
  ServerDataMgr::Instance()->UpdateBuildInfo(info);
  // Elsewhere only the store knows; the city is built from it when the player comes back.
  if (SceneMgr::Instance()->CurrSceneType() == SceneType::City && Above::CitySceneController::IsSceneEntityInit())
    CityMgr::UpdateEntity(&info);
  SendNotification(NotifyPublic::UPDATE_BUILD_INFO, info);
  SendNotification(NotifyPublic::TOAST_HEAL_FINISHED, info);
}

// Workers walk to where there is something to build.
void CityProxy::PlayWorkerAction(int serverID) {
  HOTFIX(this, serverID);
  const CityEntity* entity = CityMgr::GetEntityBySID(serverID);
  // A building whose visual is still loading isn't found, and then no workers set out.
  if (!entity) return;
  const CityEntityVO& vo = *entity->EntityVO();
  if (vo.State == CityState::Construct || vo.State == CityState::Upgrade)
    SendNotification(NotifyPublic::WORKER_IN, vo.Position);
}

void CityProxy::HandleAllBuildResp(const AllBuildResp& resp) {
  HOTFIX(this, resp);
  // Buildings that the answer doesn't name stay as they are; nothing is taken away here.
  for (const BuildInfo& info : resp.build_list()) UpdateBuildInfo(info);
}

void CityProxy::HandleBuildHouseResp(const BuildHouseResp& resp) {
  HOTFIX(this, resp);
  if (!resp.has_info()) return Debuger::LogError("CityProxy HandleBuildHouseResp() resp or resp.info is null!");
  // Comes first, because PlayWorkerAction looks the building up by its number and reads its new
  // state.
  UpdateBuildInfo(resp.info());
  PlayWorkerAction(resp.info().id());
}

void CityProxy::HandleUpgradeHouseResp(const UpgradeHouseResp& resp) {
  HOTFIX(this, resp);
  if (!resp.has_buildinfo()) return;
  // The record is used just to find the standing building and isn't stored here. A castle reports
  // the level that UserDataMgr holds at this moment.
  const CityEntity* entity = CityMgr::GetEntityByPID(resp.buildinfo().build_position());
  if (entity && entity->EntityVO()->Type == BuildType::Castle)
    DataStatisticsMgr::OnCastleLevelUp(UserDataMgr::Instance()->CastleLv());
  // Sends workers only if the building shown is already in Construct or Upgrade.
  PlayWorkerAction(resp.buildinfo().id());
}

void CityProxy::HandleUpdateBuildPush(const UpdateBuildPush& push) {
  HOTFIX(this, push);
  if (!push.has_buildinfo()) return Debuger::LogError("HandleUpdateBuildPush Buildinfo Is Null");
  // Store and scene get the record before the tips hear of it.
  UpdateBuildInfo(push.buildinfo());
  SendNotification(NotifyPublic::BUILD_STATE_INFO_UPDATE_TIPS, push.buildinfo());
}

// ---- other answers ----

void CityProxy::HandleBuildAtOnceResp(const BuildAtOnceResp& resp) {
  HOTFIX(this, resp);
  SendNotification(NotifyPublic::GOLD_COIN_ACCE_RESP);
}

void CityProxy::HandleUseItemofSpeedUpBuildingHouseResp(const UseItemofSpeedUpBuildingHouseResp& resp) {
  HOTFIX(this, resp);
  SendNotification(NotifyPublic::PROP_ACCE_RESP);
}

void CityProxy::HandleBuildAttributeResp(const BuildAttributeResp& resp) {
  HOTFIX(this, resp);
  // Nothing is stored; listeners get the whole answer.
  SendNotification(NotifyPublic::QUERY_BUILD_ATTR, resp);
  Debuger::Log(resp.id());
}

void CityProxy::HandleDispatchWorkerResp(const DispatchedPeopleResp& resp) {
  HOTFIX(this, resp);
  // The store gets the new count and time; no notification goes out from here.
  ServerDataMgr::Instance()->UpdateResFieldPopulationByID(resp.build_id(), resp.cur_people(), resp.next_active_time());
}

void CityProxy::HandleRevokeWorkerResp(const ClearPeopleResp& resp) {
  HOTFIX(this, resp);
  ToastOfKey("OneKeyRecallCompleted");
  // Any category gets the message above; 2 stands for the resource fields, the only ones with
  // counts to clear here.
  if (resp.category() != 2) return;
  // Zeroed before the notification, so that listeners read no workers left.
  ServerDataMgr::Instance()->ZeroResFieldPopulationLst();
  SendNotification(NotifyPublic::UPDATE_RES_FIELD_DATA);
}

void CityProxy::HandleUnlockBuildResp(const UnlockBuildingResp& resp) {
  HOTFIX(this, resp);
  Debuger::Log(resp.id());
  const CityEntity* entity = CityMgr::GetEntityBySID(resp.id());
  // Gold mines get no effect or text. ShowUnlocked needs a standing building, as the effect is
  // played on that building's own transform.
  if (entity && entity->EntityVO()->Type != BuildType::GoldMine) ShowUnlocked(*entity->EntityVO());
  // Sent even when no building was found, and through GlobalEventMgr, not as a notification of the
  // proxy.
  GlobalEventMgr::Instance()->Broadcast(CityNotifyPublic::BUILD_UNLOCK_REFRESH);
}

void CityProxy::ShowUnlocked(const CityEntityVO& vo) {
  HOTFIX(this, vo);
  EffectMgr::Instance()->PlayOnceEffect(EffectName::CityUpgrade, vo.EntityTrans.Get(), {0, 1, -0.02f}, 0.5f);
  constexpr std::pair<BuildType, const char*> kTexts[] = {{BuildType::WonderLand, "WonderLand_unlock_tips"},
                                                          {BuildType::LionThrone, "LionThrone_unlock_tips"},
                                                          {BuildType::Prison, "PVE_unlock_tips"}};
  // Kinds outside the table get the effect without a text.
  for (auto [type, text] : kTexts)
    if (vo.Type == type) ToastOfKey(text);
  // Only a prison goes on from here: it announces PVEUnLock, and asks for guide 6 as long as guide
  // 20 isn't finished.
  if (vo.Type != BuildType::Prison) return;
  SendNotification(PVENotifyPublic::PVEUnLock);
  constexpr int kCampaignGuide = 20;
  if (!NewbieGuideDataMgr::Instance()->IsFinish(kCampaignGuide)) SendNotification(NotifyPublic::CUSTOM_GUIDE, 6);
}

void CityProxy::HandleUnlockBuildingPush(const UnlockBuildingPush& push) {
  HOTFIX(this, push);
  // A number that was never set reads as 0 in protobuf, so such a push is dropped.
  if (push.id() > 0) SendNotification(CityNotifyPublic::UNLOACK_BUILD_PUSH, push.id());
}

void CityProxy::HandleGoldSetResp(const GoldHarvestSetResp& resp) {
  HOTFIX(this, resp);
  SendNotification(CityNotifyPublic::GOLD_MINE_SET_RESP, resp);
}

void CityProxy::HandleGoldStateResp(const GoldMineStateResp& resp) {
  HOTFIX(this, resp);
  // Nothing is stored; listeners take what they need from the whole answer.
  SendNotification(CityNotifyPublic::GOLD_MINE_STATE_RESP, resp);
}

void CityProxy::HandleUpgradeGloryResp(const UpgradeGloryResp& resp) {
  HOTFIX(this, resp);
  // A building's glory is read from glory_id of its record, not from this answer, so the
  // notification carries no data.
  SendNotification(CityNotifyPublic::UPGRADE_GLORY_RESP);
}

void CityProxy::HandleGoldResBuildTotalOutputPush(const GoldResBuildTotalOutputPush& push) {
  HOTFIX(this, push);
  // The outputs go to the store without a notification from here.
  ServerDataMgr::Instance()->UpdateOutput(push.outputs());
}

}  // namespace KorvGame
