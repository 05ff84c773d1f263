/*
 * Turns taps in the city and notifications from other features into server requests, camera moves
 * and state changes of buildings. A tap arrives in OnClick, is sorted by the tag of the scene
 * object, and for a building runs through OnClickBuild and OnClickUnlocked to a help request, a
 * free completion, a harvest or SelectBuild. Buildings are looked up in CityMgr afresh on each
 * call, so the mediator keeps none between calls. Position IDs name a place in the city and server
 * IDs name a building to the server; the two must not be mixed. CityNavMgr, at the end, returns
 * the walking figures to the pool.
 */
#include "city/CityMediator.h"

#include <charconv>

#include "assets/EffectMgr.h"
#include "assets/PoolMgr.h"
#include "camera/GameCameraMgr.h"
#include "city/CityScene.h"
#include "city/CitySceneController.h"
#include "city/buildings/CityDisplays.h"
#include "city/buildings/CityFSMComponent.h"
#include "city/walkers/PatrolMgr.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/GameDefine.h"
#include "login/sdk/AIHelpMgr.h"
#include "model/alliance/UnionProxy.h"
#include "model/city/Area.h"
#include "model/city/BuildingVO.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/CityProxy.h"
#include "model/city/RingButtons.h"
#include "model/events/ActivityCenterDataMgr.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/events/GiftBagNotifyPublic.h"
#include "model/events/NewbieGuideDataMgr.h"
#include "model/player/QuickBuyMsgBody.h"
#include "model/settings/SetNotifyPublic.h"
#include "scenes/SceneMgr.h"
#include "state/ServerDataMgr.h"
#include "ui/AudioManager.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/Parse.h"
#include "util/StrUtil.h"

namespace KorvGame {

KORV_MEDIATOR(CityMediator)

namespace {

// What a building of that kind sounds like when it is harvested.
const char* HarvestSound(BuildType type) {
  // Harvest looks this name up in SoundsTable to get the id to play; a kind that falls through to
  // nullptr is harvested in silence.
  switch (type) {
    case BuildType::HallOfWar:
      return "harvest_walls";
    case BuildType::Cavalry:
      return "harvest_cavalryman";
    case BuildType::Infantry:
      return "harvest_infantry";
    case BuildType::Range:
      return "harvest_bowman";
    case BuildType::Chariot:
      return "harvest_chariot";
    case BuildType::Farm:
      return "harvest_farm";
    case BuildType::Sawmill:
      return "harvest_wood";
    case BuildType::IronMine:
      return "harvest_iron";
    case BuildType::SilverMine:
      return "harvest_stone";
    case BuildType::Hospital:
      return "harvest_heal";
    default:
      return nullptr;
  }
}

// Gives the text key for a building that is still locked. A kind without one, such as a Farm,
// gives nullptr, and ShowLockToast then shows nothing.
const char* LockToast(BuildType type) {
  switch (type) {
    case BuildType::WonderLand:
      return "WonderLand_unlock_p1_tips";
    case BuildType::LionThrone:
      return "LionThrone_unlock_p1_tips";
    case BuildType::Prison:
      return "PVE_unlock_p1_tips";
    default:
      return nullptr;
  }
}

}  // namespace

// The handlers differ in which ID they take: HandleUnlockPush and HandleResFieldOver get server
// IDs, while those with a positionID parameter get places.
CityMediator::CityMediator() {
  On(UnionNotifyPublic::UPDATE_SELF_BUILD_APPLY_HELP, &CityMediator::HandleApplyHelp);
  On(UnionNotifyPublic::REMOVE_SELF_BUILD_APPLY_HELP, &CityMediator::HandleRemoveHelp);
  On(UnionNotifyPublic::UPDATE_MEMBER_BUILD_NEED_HELP, &CityMediator::HandleMemberHelp);
  On(NotifyPublic::NOTIFY_RES_FIELD_HARVEST, &CityMediator::HandleResFieldReady);
  On(NotifyPublic::RES_FIELD_HARVEST_OVER, &CityMediator::HandleResFieldOver);
  On(NotifyPublic::DAILY_TASK_BOX_CHANGE_PUSH, &CityMediator::HandleDailyTaskBox);
  On(CityNotifyPublic::BUILD_CANCEL_OPERATION, &CityMediator::HandleCancel);
  On(CityNotifyPublic::WB_CHA_KAN, &CityMediator::HandleView);
  On(CityNotifyPublic::DISMANTLE_BUILD, &CityMediator::HandleDismantle);
  On(CityNotifyPublic::BUILD_DEMAND_JUMP, &CityMediator::HandleDemandJump);
  On(CityNotifyPublic::HelpBar, &CityMediator::HandleHelpBar);
  On(CityNotifyPublic::HOSPITAL_HAVE_HURT_SOLDIER, &CityMediator::HandleHurtSoldier);
  On(ActivityNotifyPublic::UpdateActivityCenterTips, &CityMediator::HandleActivityTips);
  On(CityNotifyPublic::UNLOACK_BUILD_PUSH, &CityMediator::HandleUnlockPush);
  On(NotifyPublic::SCENE_COMPLETE, &CityMediator::HandleSceneComplete);
}

void CityMediator::OnRegister() {
  HOTFIX(this);
  GameCameraMgr::Instance()->OnClickEvent.Add({this, &CityMediator::OnClick});
}

void CityMediator::OnRemove() {
  HOTFIX(this);
  // Must name the same object and method as the Add in OnRegister, or the camera manager would go
  // on calling a mediator that has been removed.
  GameCameraMgr::Instance()->OnClickEvent.Remove({this, &CityMediator::OnClick});
}

// ---- taps ----

void CityMediator::OnClick(Vec2 point, SceneObject* hit) {
  HOTFIX(this, point, hit);
  // The newbie guide can refuse a tap; a refused one does not reach CheckClickTarget either.
  if (!hit || !NewbieGuideDataMgr::Instance()->IsClickCityScene(hit)) return;
  // The & belongs to tag alone: name is a copy, so it stays valid even if a notification below
  // changes the scene object.
  const std::string &tag = hit->Tag(), name = hit->Name();
  if (tag == "CityGround") {
    OnClickGround(point, hit);
  } else if (tag == "CityArea") {
    // A plot's object is named after its position ID, so "12" asks for the construct window of
    // place 12. A name that is no number is passed over without a message. BuildType::Null leaves
    // the kind open, where HandleDemandJump passes a definite one.
    if (const auto position = Parse<int>(name)) {
      SendNotification(NotifyPublic::SHOW_BUILD_CONSTRUCT, *position, BuildType::Null);
      SendNotification(NotifyPublic::HIDE_BUILD_FUNCTION);
    }
  } else if (tag == "CityAreaGroup") {
    SendNotification(NotifyPublic::SHOW_LANDGROUP_UNLOCK_WIN, name);
  } else if (tag == "CityBuild") {
    OnClickBuildPart(hit);
  } else if (tag == "CityTip") {
    // The tip itself bears the position ID, unlike a CityBuild part, whose parent bears it.
    OnClickBuild(name);
  } else if (tag == "Guide") {
    PatrolMgr::Instance()->RemoveGuideHeardObj();
    SendNotification(SetNotifyPublic::SHOW_GUIDE_CONTENT_WND);
  } else if (tag == "GiftList") {
    SendNotification(GiftBagNotifyPublic::SHOW_GIFT_BAG_MAIN_WND);
  }
  // Runs after the tap has had its effect, and also for accepted taps whose tag matched nothing.
  NewbieGuideDataMgr::Instance()->CheckClickTarget();
}

void CityMediator::OnClickGround(Vec2 point, SceneObject* ground) {
  HOTFIX(this, point, ground);
  // Only x and y come from the tap; the depth of the effect is fixed at -1.
  const Vec3 place = GameCameraMgr::Instance()->ScreenPosToWorldPos(point);
  EffectMgr::Instance()->PlayOnceEffect(EffectName::CityClick, ground, {place.x, place.y, -1}, 0.35f);
  SendNotification(NotifyPublic::HIDE_BUILD_FUNCTION);
}

// The tapped object is a child, and its parent's name tells what was hit. Two parents bear fixed
// names instead of a position ID and are taken out first, since OnClickBuild would log an error
// for them.
void CityMediator::OnClickBuildPart(SceneObject* part) {
  HOTFIX(this, part);
  const SceneObject* whole = part->Parent();
  if (!whole) return;
  if (whole->Name() == "OnLineGift")
    CityScene::TapOnLineGift();
  else if (whole->Name() == "ChristmasTrees")
    SendNotification(ActivityNotifyPublic::ShowChristmasKeyGiftWnd);
  else
    OnClickBuild(whole->Name());
}

void CityMediator::OnClickBuild(const std::string& name) {
  HOTFIX(this, name);
  const auto position = Parse<int>(name);
  if (!position) return Debuger::LogError("CityBuild Name={0} To PositionID Error", name);
  CityEntity* entity = CityMgr::GetEntityByPID(*position);
  if (!entity) return Debuger::LogError("CityBuild PositionID={0} Not Find", *position);
  const CityEntityVO& vo = *entity->EntityVO();
  // The order matters: a building that can be unlocked now may still count as locked, and it must
  // send the request instead of showing the toast. A locked GoldMine skips the toast and is
  // handled like an unlocked building.
  if (vo.IsCanUnLock())
    CityProxy::Instance()->SendUnlockBuildReq(vo.ServerID(), 0, 0);
  else if (vo.IsLocked && vo.Type != BuildType::GoldMine)
    ShowLockToast(vo);
  else
    OnClickUnlocked(*entity);
}

void CityMediator::ShowLockToast(const CityEntityVO& vo) {
  HOTFIX(this, vo);
  if (const char* key = LockToast(vo.Type))
    UIMgr::Instance()->Toast(StrUtil::FormatSafe(UIUtil::XLAT(key), vo.BuildData->initbuildunlock()));
}

// Help comes before everything else that a tap may mean.
void CityMediator::OnClickUnlocked(CityEntity& entity) {
  HOTFIX(this, entity);
  const CityEntityVO& vo = *entity.EntityVO();
  // Traced by state: Construct and Upgrade try ApplyHelp, then the embassy, then
  // CheckFreeComplete; Dismantle tries ApplyHelp, then CheckFreeComplete; Product tries ApplyHelp,
  // then selects; Normal tries the embassy, then selects; Harvest goes straight to the harvest.
  // Other states leave the tap without effect. Each step returns, so one tap takes one path.
  const bool isBuilding = vo.State == CityState::Construct || vo.State == CityState::Upgrade;
  const bool isBusy = isBuilding || vo.State == CityState::Dismantle || vo.State == CityState::Product;
  // An entity without a Help part falls through to the tests below.
  if (isBusy && entity.Help && entity.Help->CheckBuildApplyHelp())
    return UnionProxy::Instance()->SendApplyHelpReq(vo.PositionID);
  if ((isBuilding || vo.State == CityState::Normal) && entity.Help && entity.Help->CheckEmbassyHelpMemberState())
    return UnionProxy::Instance()->SendHelpAllMemberReq();
  if (isBuilding || vo.State == CityState::Dismantle) return CheckFreeComplete(entity);
  if (vo.State == CityState::Normal || vo.State == CityState::Product) return SelectBuild(entity, true);
  if (vo.State == CityState::Harvest) Harvest(vo);
}

// A building that is free to finish sends its request and opens no ring; otherwise the tap selects
// it, as it would in the Normal state.
void CityMediator::CheckFreeComplete(CityEntity& entity) {
  HOTFIX(this, entity);
  if (entity.EntityVO()->IsFreeBuild)
    CityProxy::Instance()->SendFreeCompleteBuildingReq(entity.EntityVO()->ServerID());
  else
    SelectBuild(entity, true);
}

// Moves the camera, then ends in one of three ways: a window named in the table comes first, then
// the tavern's own OnClick, then the ring. A Tavern with a directfunction entry would therefore
// open that window and not reach entity.OnClick.
void CityMediator::SelectBuild(CityEntity& entity, bool isSmooth) {
  HOTFIX(this, entity, isSmooth);
  const CityEntityVOPtr vo = entity.EntityVO();
  GameCameraMgr::Instance()->MoveToBuilding(vo->Position, isSmooth);
  // A sound of 0 in the table means that selecting the building is silent.
  if (vo->BuildData->sound() != 0) AudioManager::Instance()->PlaySound(GameSoundEnum(vo->BuildData->sound()));
  if (const std::string& window = vo->BuildData->directfunction(); !window.empty())
    SendByName(window);
  else if (vo->Type == BuildType::Tavern)
    entity.OnClick();
  else
    SendNotification(NotifyPublic::SHOW_BUILD_FUNCTION, vo);
}

// All ready fields of a kind are harvested together.
void CityMediator::Harvest(const CityEntityVO& vo) {
  HOTFIX(this, vo);
  // A barrack is harvested by itself: its own server ID and place go out, without a search for
  // others of its kind.
  if (CityMgr::IsBarrack(vo.Type))
    SendNotification(CityNotifyPublic::BUILD_TRAIN_HARVEST_STATE, vo.ServerID(), vo.Type, vo.Position);
  const BuildType type = vo.Type;
  if (CityMgr::IsResField(type)) {
    // With three farms of server IDs 11, 12 and 13 in the states Harvest, Product and Harvest, ids
    // becomes {11, 13} and fields holds the same two in the same order. Both lists are complete
    // before the first notification, so a listener that changes states cannot alter what the
    // second one announces.
    std::vector<CityEntityVOPtr> fields;
    std::vector<int> ids;
    for (CityEntity* field : CityMgr::GetEntityMulti(type))
      if (field->EntityVO()->State == CityState::Harvest) {
        fields.push_back(field->EntityVO());
        ids.push_back(field->EntityVO()->ServerID());
      }
    if (!fields.empty()) {
      SendNotification(NotifyPublic::RES_FIELD_HARVEST_STATE, fields);
      SendNotification(NotifyPublic::RES_FIELD_HARVEST, ids);
    }
  }
  // Played once, however many fields were gathered; a name without a row in the table plays
  // nothing.
  if (const char* sound = HarvestSound(type))
    if (const auto row = TableDataMgr::GetTable<SoundsTable>()->GetDataByResName(sound))
      AudioManager::Instance()->PlaySound(GameSoundEnum(row->id()));
}

// ---- notifications ----

void CityMediator::HandleApplyHelp(int positionID) {
  HOTFIX(this, positionID);
  // A missing entity is no error here, since the notification can come while no building stands.
  if (CityEntity* entity = CityMgr::GetEntityByPID(positionID); entity && entity->Help)
    entity->Help->CheckAddUnionHelpApply();
}

void CityMediator::HandleRemoveHelp(int positionID) {
  HOTFIX(this, positionID);
  if (CityEntity* entity = CityMgr::GetEntityByPID(positionID); entity && entity->Help)
    entity->Help->CheckRemoveUnionHelpApply();
}

// Help for members hangs on the embassy alone, so no position is passed.
void CityMediator::HandleMemberHelp() {
  HOTFIX(this);
  if (CityEntity* embassy = CityMgr::GetEntitySingle(BuildType::Embassy); embassy && embassy->Help)
    embassy->Help->CheckCtrlUnionHelpMember();
}

void CityMediator::HandleResFieldReady(int positionID) {
  HOTFIX(this, positionID);
  CityEntity* field = CityMgr::GetEntityByPID(positionID);
  // Only a field in Product may turn ripe. One that is being upgraded or dismantled keeps its
  // state, and a repeated notice for a field already in Harvest does nothing.
  if (field && field->EntityVO()->State == CityState::Product) field->FSM->ChangeState(CityState::Harvest);
}

// Takes server IDs, like those that Harvest sends. Unknown ones are skipped and the rest are still
// handled. A locked field goes to Normal rather than Product, so HandleResFieldReady, which asks
// for Product, will not make it ripe.
void CityMediator::HandleResFieldOver(const std::vector<int>& serverIDs) {
  HOTFIX(this, serverIDs);
  for (int id : serverIDs)
    if (CityEntity* field = CityMgr::GetEntityBySID(id))
      field->FSM->ChangeState(field->EntityVO()->IsLocked ? CityState::Normal : CityState::Product);
}

void CityMediator::HandleDailyTaskBox() {
  HOTFIX(this);
  CityEntity* tavern = CityMgr::GetEntitySingle(BuildType::Tavern);
  // The message below is also logged for a tavern that stands but has no Tip.
  if (tavern && tavern->Tip)
    tavern->Tip->DoCheck();
  else
    Debuger::Log("No Tavern");
}

void CityMediator::HandleCancel(const BuildingVOPtr& building) {
  HOTFIX(this, building);
  if (!building) return Debuger::LogError("BuildingVO Null");
  // The request needs the id of the stored BuildInfo, which is found by position. Without that
  // entry nothing is sent, and the screen and camera stay as they are.
  const auto info = ServerDataMgr::Instance()->GetBuildInfo(building->positionID);
  if (!info) return Debuger::LogError("BuildInfo PositionID={0} Null", building->positionID);
  CityProxy::Instance()->SendCancelBuildingResp(info->id());
  SendNotification(NotifyPublic::SHOW_MAIN_WIN);
  GameCameraMgr::Instance()->RollBackBuilding();
}

void CityMediator::HandleView(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo) return Debuger::LogError("BuildingEntityVO Null");
  // Only a Depot has something to show here; for other kinds the notification passes without
  // effect.
  if (vo->Type == BuildType::Depot) SendNotification(NotifyPublic::SHOW_RES_SUPPLY, ItemSubType::Food);
}

void CityMediator::HandleDismantle(int positionID) {
  HOTFIX(this, positionID);
  // Position 0 stands for no place; InitArea in the scene controller leaves out plots with that ID
  // as well.
  CityEntity* entity = positionID != 0 ? CityMgr::GetEntityByPID(positionID) : nullptr;
  if (entity) entity->FSM->ChangeState(CityState::Null);
}

void CityMediator::HandleDemandJump(BuildType type) {
  HOTFIX(this, type);
  SendNotification(NotifyPublic::HIDE_BUILD_FUNCTION);  // asked for a second time, a ring would close
  // A building of the kind that already stands is preferred to a plot for a new one. Both ways
  // move the camera with isSmooth false, unlike a tap.
  if (CityEntity* highest = CityMgr::GetEntitySingle(type, /*isMaxLv=*/true)) {
    const CityEntityVO& vo = *highest->EntityVO();
    // The toast does not end the jump: a locked building is selected all the same, so the camera
    // still goes to it.
    if (vo.IsLocked && !vo.IsCanUnLock()) ShowLockToast(vo);  // its ring is empty
    return SelectBuild(*highest, false);
  }
  // The number of the type is the row key in BuildTable, and about() of that row tells
  // GetAreaActive which plot to look for. No row ends the jump silently; no plot ends it with a
  // toast.
  const auto row = TableDataMgr::GetTable<BuildTable>()->GetData(int(type));
  if (!row) return;
  const Area* plot = CityMgr::GetAreaActive(row->about());
  if (!plot) return ToastOfKey("NeedAvailableGroup");
  GameCameraMgr::Instance()->MoveToBuilding(plot->Object()->Position(), false);
  SendNotification(NotifyPublic::SHOW_BUILD_CONSTRUCT, plot->positionID, type);
}

void CityMediator::HandleHelpBar() {
  HOTFIX(this);
  AIHelpMgr::ProcessUIPath("HelpBar");
}

void CityMediator::HandleHurtSoldier(bool isHurt) {
  HOTFIX(this, isHurt);
  CityEntity* hospital = CityMgr::GetEntitySingle(BuildType::Hospital);
  // In any other state the effects are left alone and nothing is announced.
  if (!hospital || hospital->EntityVO()->State != CityState::Normal) return;
  SceneObject* place = hospital->EntityVO()->EntityTrans.Get();
  EffectMgr* effects = EffectMgr::Instance();
  if (isHurt) {
    effects->AddEffect(EffectName::HaveHurtSoldier, place, {0, 0, -0.01f});
    if (!hospital->EntityVO()->IsLocked) effects->RemoveEffect(EffectName::BuildIdle, place);
    // Sent just when there are hurt soldiers; the other branch changes effects only.
    SendNotification(NotifyPublic::OWN_HURT_SOLDIER);
  } else {
    effects->AddEffect(EffectName::BuildIdle, place, {0, 0, -1});
    effects->RemoveEffect(EffectName::HaveHurtSoldier, place);
  }
}

void CityMediator::HandleActivityTips() {
  HOTFIX(this);
  CityEntity* center = CityMgr::GetEntitySingle(BuildType::EventCenter);
  // Without activity items the tip stays as it is; with them, a waiting reward decides between
  // Activity and Null.
  if (!center || !center->Tip || !ActivityCenterDataMgr::Instance()->AcitivityItems()) return;
  center->Tip->SetActive(ActivityCenterDataMgr::Instance()->HasReward() ? TipType::Activity : TipType::Null);
}

// Whether the building is known is asked of the store: before the first view of the city no building stands yet.
void CityMediator::HandleUnlockPush(int serverID) {
  HOTFIX(this, serverID);
  // Away from the city the push waits in UnLockBuild until HandleSceneComplete takes it out; in
  // the city it is shown at once.
  if (SceneMgr::Instance()->CurrSceneType() != SceneType::City) {
    // The store is keyed by position but the push brings a server ID, so the entries have to be
    // searched. An ID that no entry has is dropped, not queued.
    for (const auto& [position, info] : ServerDataMgr::Instance()->GetBuildInfoDic())
      if (info->id() == serverID) return CitySceneController::Instance()->UnLockBuild.push_back(serverID);
    return;
  }
  CityEntity* entity = CityMgr::GetEntityBySID(serverID);
  if (!entity) return;
  if (entity->Lock) entity->Lock->Refresh();
  SendNotification(NotifyPublic::SHOW_MAIN_WIN);
  GameCameraMgr::Instance()->MoveToBuilding(entity->EntityVO()->Position, true);
}

void CityMediator::HandleSceneComplete() {
  HOTFIX(this);
  auto& waiting = CitySceneController::Instance()->UnLockBuild;
  if (SceneMgr::Instance()->CurrSceneType() != SceneType::City || waiting.empty()) return;
  // Takes the oldest one only: with 21 and 35 waiting, this call shows 21, and 35 stays for the
  // next completed city scene. The ID is popped before the lookup, so one without an entity cannot
  // block the queue.
  const int serverID = waiting.front();
  waiting.pop_front();
  CityEntity* entity = CityMgr::GetEntityBySID(serverID);
  if (!entity) return;
  UIMgr::Instance()->CloseAllExcept(GameDefine::UIPathDefine::MainPanel, true);
  SendNotification(NotifyPublic::SHOW_MAIN_WIN);  // binds the main screen again
  GameCameraMgr::Instance()->MoveToBuilding(entity->EntityVO()->Position, true);
}

// ---- where the city's figures live ----

SceneObject* CityNavMgr::Root() {
  HOTFIX(this);
  // Searched for whenever the reference is empty, so a root that was missing at the first call can
  // still be found later. Until then the result is null, which callers must expect.
  if (!mRoot) mRoot = World::FindTagged("CityNav");
  return mRoot.Get();
}

void CityNavMgr::RleaseToPool() {
  HOTFIX(this);
  SceneObject* root = Root();
  if (!root) return;
  // A copy of the children, because a release may take a figure out from under the root and so
  // change the list being walked. The test in the loop skips references that have become empty
  // meanwhile.
  const std::vector<Ref<SceneObject>> figures(root->Children().begin(), root->Children().end());
  for (const auto& figure : figures)
    if (figure) ObjectPool::PoolMgr::Instance()->ReleasePool(figure.Get(), PoolType::Entity);
}

}  // namespace KorvGame
