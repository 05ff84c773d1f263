/*
 * Connects the main window with the rest of the game in both directions. Notifications are bound
 * once in the constructor and can arrive while no window is open, so their handlers store what
 * must be kept and then check View() before painting. Clicks and item changes are bound in
 * AddEvent for one opening of the window and released through RemoveEvent. HandleShowMainWindow
 * drives the opening: it holds the window, binds it, and then paints everything from the data
 * managers. Clicks mostly leave again as notifications, some of them after a check of scene,
 * castle level or task.
 */
#include "hud/MainMediator.h"

#include "config/AttrID.h"
#include "config/BuffType.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "config/TaskTables.h"
#include "core/GameDefine.h"
#include "map/WorldMapDataCenter.h"
#include "military/PVESceneController.h"
#include "model/alliance/UnionHelper.h"
#include "model/alliance/UnionNotifyPublic.h"
#include "model/city/CityEntityVO.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/RingButtons.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/events/TaskDataCenter.h"
#include "model/events/TaskProxy.h"
#include "model/map/MapMarkPublic.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "model/map/TowerMediator.h"
#include "model/military/PVENotifyPublic.h"
#include "model/player/BagNotifyPublic.h"
#include "model/player/GlobalBuffMgr.h"
#include "model/player/LordDetailProxy.h"
#include "model/settings/SetDataMgr.h"
#include "model/settings/SetNotifyPublic.h"
#include "model/shop/ShopNotifyPublic.h"
#include "model/shop/VIPDataMgr.h"
#include "model/social/ChatDataCenter.h"
#include "model/social/ChatMgr.h"
#include "model/social/ChatNotifyPublic.h"
#include "model/social/MailNotifyPublic.h"
#include "protocol/Task.pb.h"
#include "protocol/Union.pb.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "ui/UIMgr.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

KORV_MEDIATOR(MainMediator)

namespace {

constexpr int kTaskBorder = 100;  // directives above it lead to the main screen, others to buildings

SceneType Scene() {
  return SceneMgr::Instance()->CurrSceneType();
}

// Asks the server data on every call, so a repaint shows the current amount and nothing here can
// go stale.
int Held(ItemBaseType::Type item) {
  return ServerDataMgr::Instance()->GetItemInfoBaseNum(item);
}

// A missing buff or one without its table row counts as not VIP, so callers may pass on whatever a
// lookup gave them.
bool IsVip(const std::shared_ptr<GlobalBuff>& buff) {
  return buff && buff->cfgTable && buff->cfgTable->type() == int(BuffType::Vip);
}

}  // namespace

// Several notifications share a handler where the same part of the screen has to be redrawn. This
// works because those handlers take nothing from the message and read the current state
// themselves.
MainMediator::MainMediator() {
  using M = MainMediator;
  On(NotifyPublic::SHOW_MAIN_WIN, &M::HandleShowMainWindow);
  On(NotifyPublic::ACTIVE_MAIN_WIN, &M::HandleActiveMainWindow);
  On(NotifyPublic::UPDATE_ITEM_PUSH, &M::HandleUpdateItem);
  On(NotifyPublic::QUERY_HERO_ATTR, &M::HandleQueryHeroAttr);
  On(NotifyPublic::UPDATE_BUILD_INFO, &M::HandleUpdateBuildInfo);
  On(NotifyPublic::UPDATE_TOWER_WORKING_STATE, &M::HandleUpdateTowerSpyBtn);
  On(NotifyPublic::UPDATE_TOWER_ALLY_WORKING_STATE, &M::HandleUpdateTowerSpyBtnForAlly);
  On(NotifyPublic::RES_FIELD_HARVEST_STATE, &M::HandleResFieldHarvest);
  On(NotifyPublic::TaskUpdate, &M::HandleUpdateTaskData);
  On(NotifyPublic::OPEN_PANEL, &M::HandleOpenPanel);
  On(ChatNotifyPublic::MainUIRecvChatMsg, &M::HandleMainUIRecvChatMsg);
  On(UnionNotifyPublic::NET_INVITELIST_PUSH, &M::HandleUnionNoticeNum);
  On(NotifyPublic::GLOBAL_BUFF_CHANGE, &M::HandleVipBuffChange);
  On(VIPNotifyPublic::UPDATA_VIP_DATA, &M::HandleUpdateVipData);
  On(NotifyPublic::JUMP_TO_MAIN_WINDOW_POS, &M::HandleJumpToMainWindowPos);
  On(NotifyPublic::UPDATE_LORD_ICON_DATA, &M::HandleUpdateLordIconData);
  On(CityNotifyPublic::WB_JIN_RU, &M::HandleShowPveStageScene);
  On(CityNotifyPublic::BUILD_WORKER_UPDATE, &M::HandleBuildWorkerUpdate);
  On(CityNotifyPublic::UPDATE_BUILD_PUSH, &M::HandleBuildWorkerUpdate);
  On(NotifyPublic::REFRESH_UNION_NOTICE, &M::HandleUnionNoticeNum);
  On(NotifyPublic::LEAVE_UNION, &M::HandleUnionNoticeNum);
  On(NotifyPublic::HARVEST_ALL_RES_EFFECT, &M::HandleResFieldHarvest);
  On(NotifyPublic::FIRST_RECHARGE_PAY_PUSH, &M::HandleFirstRechargePayPush);
  On(NotifyPublic::UNCLAIMED_GIFT_NUM_PUSH, &M::HandleFirstRechargePayPush);
  On(MapNotifyPublic::UnionFightNoticePush, &M::HandleUnionFightNoticePush);
  On(ActivityNotifyPublic::UpdateActivityCenterTips, &M::HandleFirstRechargePayPush);
  On(NotifyPublic::SECOND_PAY_PUSH, &M::HandleFirstRechargePayPush);
  On(NotifyPublic::CITY_BUILD_GIFT_PAY_PUSH, &M::HandleFirstRechargePayPush);
  On(NotifyPublic::DAILY_TASK_BOX_CHANGE_PUSH, &M::HandleUpdateTaskRedTabNum);
  On(PVENotifyPublic::PVEUnLock, &M::HandlePVEUnlock);
  On(SetNotifyPublic::UPDATE_FREE_MOVE_CITY, &M::UpdateFreeMoveCityBtn);
}

// ---- the window comes and goes ----

void MainMediator::AddEvent() {
  HOTFIX(this);
  using M = MainMediator;
  using W = MainWindow;
  Hear(W::ResourcesClick, &M::OnResourcesClick);
  Hear(W::WorldBtnClick, &M::OnWorldButtonClick);
  Hear(W::UnionBtnClick, &M::OnUnionButtonClick);
  Hear(W::MailBtnClick, &M::OnMailButtonClick);
  Hear(W::ItemsBtnClick, &M::OnKnapsackButtonClick);
  Hear(W::TaskBtnClick, &M::OnTaskButtonClick);
  Hear(W::GoldBtnClick, &M::OnGoldButtonClick);
  Hear(W::MapMarkBtnClick, &M::OnMapMarkButtonClick);
  Hear(W::TowerSpyBtnClick, &M::OnTowerSpyBtnClick);
  Hear(W::LordDetailClick, &M::OnLordDetailBtnClick);
  Hear(W::TipBtnClick, &M::OnTipBtnClick);
  Hear(W::ChatEntryClick, &M::OnChatEntryClick);
  Hear(W::PowerBtnClick, &M::OnPowerBtnClick);
  Hear(W::CampaignBtnClick, &M::OnCampaignBtnClick);
  Hear(W::ForgeEquipBtnClick, &M::OnForgeEquipBtnClick);
  Hear(W::VIPBtnClick, &M::OnVIPClick);
  Hear(W::WorkerBtnClick, &M::OnPopulationBtn);
  Hear(W::WorldMapBtnClick, &M::OnWorldMapBtnClick);
  Hear(W::OverviewBtnClick, &M::OnOverviewBtnClick);
  Hear(W::InitiativeSkillBtnClick, &M::OnInitiativeSkillBtnClick);
  Hear(W::UnionWarBtnClick, &M::OnUnionWarBtnClick);
  Hear(W::SearchWorldFloatClick, &M::OnSearchWorldFloatClick);
  Hear(W::PVEBtnClick, &M::OnPVEBtnClick);
  Hear(W::FreeMoveCityClick, &M::OnFreeMoveCityClick);
  // Watched only while a window is bound, unlike PVEUnLock, which the constructor registers for
  // good.
  Watch(PVENotifyPublic::UpdateResultStar, &M::HandlePVEResult);
  // This event belongs to ServerDataMgr and not to the window, so it does not end with the
  // window's bindings; RemoveEvent has to take it off by hand.
  ServerDataMgr::Instance()->OnItemChanged.Add({this, &M::OnItemChangedEvent});
}

void MainMediator::RemoveEvent() {
  HOTFIX(this);
  // Must name the same object and method as the Add in AddEvent, or the listener stays and the
  // next opening adds a second one.
  ServerDataMgr::Instance()->OnItemChanged.Remove({this, &MainMediator::OnItemChangedEvent});
  // Named with its class on purpose: a plain OnPreClose() would reach the override below, which
  // calls RemoveEvent again without end.
  WindowMediator::OnPreClose();
}

// A window that stays open says "PreClose" as well, and is bound anew.
void MainMediator::HandleShowMainWindow() {
  HOTFIX(this);
  auto* window = UIMgr::Instance()->ChangeUI<MainWindow>(GameDefine::UIPathDefine::MainPanel, UIMgr::Layer::UI);
  // Without a window nothing is bound or painted.
  if (!window) return;
  // The window has to be held before AddEvent and before the painting below, which goes through
  // View().
  Hold(window);
  AddEvent();
  // Some scenes bring companion windows: the map has coordinates, marches and compass, a campaign
  // stage has its chapter windows. In the city the main window stands alone.
  if (Scene() == SceneType::Map) {
    SendNotification(MapNotifyPublic::ShowCoordinateWindow);
    SendNotification(MapNotifyPublic::ShowMarchQueueWindow);
    SendNotification(MapNotifyPublic::ShowWorldCompassWindow);
  } else if (Scene() == SceneType::PVEStage) {
    SendNotification(PVENotifyPublic::ShowPVEChapterWindow);
    SendNotification(PVENotifyPublic::ShowPVEChapterInfoWindow);
  }
  ShowVip();
  InitMainView();
  InitLatestMsg();
  UpateTaskView();
  HandleUnionNoticeNum();
  View()->InitSearchWorld();
  View()->InitWorldMapBtn();
  View()->InitPVE();
  View()->UpdateWorker();
  View()->UpdateButtonStateInPVEScene();
  View()->UpdateOverviewBtn();
}

// Closing undoes everything that AddEvent bound, the item listener included.
void MainMediator::OnPreClose() {
  HOTFIX(this);
  RemoveEvent();
}

void MainMediator::HandleActiveMainWindow() {
  HOTFIX(this);
  if (View()) View()->Show();
}

// ---- all that it shows ----

void MainMediator::InitMainView() {
  HOTFIX(this);
  if (!View()) return;
  using namespace ItemBaseType;
  // Gold is passed only here; the update after a single item change covers the other four.
  View()->InitItemBaseView(Held(Food), Held(Wood), Held(Iron), Held(Silver), Held(Gold));
  View()->UpdatePowerLabel(UserDataMgr::Instance()->Power());
  View()->InitUnionNoticeNum(UnionHelper::Instance()->NoticeNum());
  View()->UpdateSceneIcon();
  View()->InitTaskGuide();
  View()->InitMapMark();
  View()->UpdateResStrip();
  // Both flags are kept by TowerMediator. A tower notification that arrives while no window is
  // open paints nothing here, so the state has to be picked up again on opening.
  View()->InitTowerSpyBtn(TowerMediator::EnemyIconFlag);
  View()->InitTowerSpyBtnForAlly(TowerMediator::AllyIconFlag);
  View()->UpdateLordIcon();
  View()->UpdateLordPhysical();
  View()->UpdateFreeMoveCityBtn();
}

void MainMediator::InitLatestMsg() {
  HOTFIX(this);
  if (!View()) return;
  const auto last = ChatDataCenter::Instance()->GetCurChatChannel()->GetLast();
  // The current channel may have no message yet; then the line last shown by ChatMgr is used.
  View()->ShowChatMessage(last ? last : ChatMgr::Instance()->lastShowData());
}

void MainMediator::UpateTaskView() {
  HOTFIX(this);
  if (!View()) return;
  // The tip names the recommended task and the second call redraws the task button's side. A
  // change of the daily task box needs only the latter, see HandleUpdateTaskRedTabNum.
  View()->UpdateTipLabel(TaskProxy::Instance()->GetMainRecommendTask());
  View()->UpdateTaskView();
}

void MainMediator::ShowVip() {
  HOTFIX(this);
  const auto buff = VIPDataMgr::Instance()->VipBuff();
  // The end is the start plus the duration, and the last second still counts: a buff begun at 1000
  // for 600 seconds is lit at 1600 and grey from 1601. No buff, or one of another type, is grey
  // too.
  if (IsVip(buff) && buff->beginTime + buff->totalTime >= TimeDataMgr::Instance()->ServerTime())
    View()->SetVipBtnNormal(buff);
  else
    View()->SetVipBtnGray();
}

// ---- news ----

void MainMediator::HandleUpdateItem() {
  // The push does not say which item changed, so the whole view is painted again.
  HOTFIX(this);
  InitMainView();
}

// The id only selects what to repaint. The amounts are read afresh through Held, and count and
// variable are not used.
void MainMediator::OnItemChangedEvent(int id, int count, int variable) {
  HOTFIX(this, id, count, variable);
  if (!View()) return;
  using namespace ItemBaseType;
  // Relies on the ids from Food to Silver forming one unbroken run of resources. A new id placed
  // between them would trigger this repaint too.
  if ((id >= Food && id <= Silver) || id == LordPhysical)
    View()->UpdateItemBaseView(Held(Food), Held(Wood), Held(Iron), Held(Silver));
  else if (id == ItemBaseType::IdlePeople || id == ItemBaseType::ProducePeople)
    View()->UpdateWorker();
}

// Invitations, a refresh of the notices and leaving the union all end here, and so does the
// opening of the window. The union war button is renewed along with the number.
void MainMediator::HandleUnionNoticeNum() {
  HOTFIX(this);
  if (!View()) return;
  View()->InitUnionNoticeNum(UnionHelper::Instance()->NoticeNum());
  View()->UpdateUnionWar();
}

bool MainMediator::CheckUpdatePower() {
  HOTFIX(this);
  int power = 0;
  // False when the server data holds no power value; the stored power then stays as it was.
  if (!ServerDataMgr::Instance()->GetHeroAttrByID(AttrID::Power, power)) return false;
  UserDataMgr::Instance()->UpdatePower(power);
  return true;
}

void MainMediator::HandleQueryHeroAttr() {
  HOTFIX(this);
  // Done before the check for a window, so the new power is stored even while none is open.
  // InitMainView reads it from UserDataMgr at the next opening.
  const bool isPowerNew = CheckUpdatePower();
  if (!View()) return;
  if (isPowerNew) {
    View()->UpdatePowerLabel(UserDataMgr::Instance()->Power());
    View()->UpdateLordPhysical();
  }
  // Runs whether or not a power came, since the VIP state does not depend on it.
  ShowVip();
}

void MainMediator::HandleBuildWorkerUpdate() {
  HOTFIX(this);
  if (View()) View()->UpdateWorker();
}

void MainMediator::HandleUpdateBuildInfo(const PB::Proto::BuildInfo& buildInfo) {
  HOTFIX(this, buildInfo);
  // The building's config id leads to its row in the level table, and only the row tells the
  // building type.
  const auto level = TableDataMgr::GetTable<BuildLvTable>()->GetData(buildInfo.config_id());
  if (!level)
    return Debuger::LogError("MainMediator HandleUpdateResStrip() buildLvPB is null! {0}", buildInfo.config_id());
  // Only the castle changes the resource strip and the workers here; news of other buildings ends
  // at this line. An unknown id has been logged by then, window or not.
  if (level->buildtype() != int(BuildType::Castle) || !View()) return;
  View()->UpdateResStrip();
  View()->UpdateWorker();
}

void MainMediator::HandleUpdateTowerSpyBtn(bool flag) {
  HOTFIX(this, flag);
  if (View()) View()->InitTowerSpyBtn(flag);
}
void MainMediator::HandleUpdateTowerSpyBtnForAlly(bool flag) {
  HOTFIX(this, flag);
  if (View()) View()->InitTowerSpyBtnForAlly(flag);
}

void MainMediator::HandleResFieldHarvest(const std::vector<CityEntityVOPtr>& list) {
  HOTFIX(this, list);
  if (!View()) return;
  // Entries that are null or have no building data are passed over, and the rest still play their
  // effect at their own position.
  for (const CityEntityVOPtr& vo : list)
    if (vo && vo->BuildData) View()->PlayHarvestEffect(vo->Position, vo->BuildData->id());
}

void MainMediator::HandleUpdateTaskData() {
  HOTFIX(this);
  UpateTaskView();
}

// Lighter than HandleUpdateTaskData: the recommended task in the tip is left alone.
void MainMediator::HandleUpdateTaskRedTabNum() {
  HOTFIX(this);
  if (View()) View()->UpdateTaskView();
}

void MainMediator::HandleOpenPanel() {
  HOTFIX(this);
  if (View()) View()->DeactiveTaskFinger();
}

void MainMediator::HandleMainUIRecvChatMsg(const std::shared_ptr<ChatVO>& vo) {
  HOTFIX(this, vo);
  if (View()) View()->ShowChatMessage(vo);
}

void MainMediator::HandleVipBuffChange(int id) {
  HOTFIX(this, id);
  const auto buff = GlobalBuffMgr::Instance()->GetGlobalBuff(id);
  // The notification comes for any global buff, so others are dropped here, and so is an id that
  // no longer leads to a buff. Turning the button grey is left to ShowVip.
  if (!IsVip(buff)) return;
  // Stored before the check for a window, so that ShowVip finds it when the main screen opens
  // later.
  VIPDataMgr::Instance()->SetVipBuff(buff);
  if (View()) View()->SetVipBtnNormal(buff);
}

void MainMediator::HandleUpdateVipData() {
  HOTFIX(this);
  if (View()) View()->UpdataVipInfo();
}

void MainMediator::HandleUpdateLordIconData() {
  HOTFIX(this);
  if (View()) View()->UpdateLordIcon();
}

// Shared by the pushes for first and second payment, the city-building gift, unclaimed gifts and
// the activity centre's tips. Each can change the row of events, so the row is simply updated as a
// whole.
void MainMediator::HandleFirstRechargePayPush() {
  HOTFIX(this);
  if (View()) View()->UpdateActive();
}

void MainMediator::HandleUnionFightNoticePush() {
  HOTFIX(this);
  if (View()) View()->UpdateUnionWar();
}

// A battle of the campaign may end after he has come home.
void MainMediator::HandlePVEResult(int stageID, bool isNewOpen) {
  HOTFIX(this, stageID, isNewOpen);
  if (View()) View()->InitPVE();
}

void MainMediator::HandlePVEUnlock() {
  HOTFIX(this);
  if (View()) View()->InitPVE();
}

void MainMediator::UpdateFreeMoveCityBtn() {
  HOTFIX(this);
  if (View()) View()->UpdateFreeMoveCityBtn();
}

void MainMediator::HandleShowPveStageScene(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  // Of the buildings that send this, only the prison leads to the campaign. It uses the same
  // notification as the PVE button.
  if (vo && vo->Type == BuildType::Prison) SendNotification(NotifyPublic::GoToPVEStage);
}

void MainMediator::HandleJumpToMainWindowPos(int Directive) {
  HOTFIX(this, Directive);
  // A jump asked for by notification is ignored without a window, even one that leads to a
  // building.
  if (View()) Jump(Directive);
}

// Sends a task's directive to the right place. The border itself still belongs to the buildings:
// 100 goes out as TASK_JUMP_TO_BUILDING, 101 is a position on the main screen and needs the
// window.
void MainMediator::Jump(int Directive) {
  HOTFIX(this, Directive);
  if (Directive <= kTaskBorder)
    SendNotification(NotifyPublic::TASK_JUMP_TO_BUILDING, Directive);
  else if (View())
    View()->JumpToMainPos(Directive);
}

// ---- buttons that open something ----

void MainMediator::OnResourcesClick(int type) {
  HOTFIX(this, type);
  SendNotification(NotifyPublic::SHOW_RES_SUPPLY, type);
}
void MainMediator::OnMailButtonClick() {
  HOTFIX(this);
  SendNotification(MailNotifyPublic::OpenMailMain);
}
void MainMediator::OnKnapsackButtonClick() {
  HOTFIX(this);
  SendNotification(BagNotifyPublic::OpenBagShopMainWindow);
}
void MainMediator::OnTaskButtonClick() {
  HOTFIX(this);
  SendNotification(NotifyPublic::SHOW_TASK_MAIN_WND);
}
void MainMediator::OnGoldButtonClick() {
  HOTFIX(this);
  SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
}
void MainMediator::OnMapMarkButtonClick() {
  HOTFIX(this);
  SendNotification(MapMarkPublic::OpenMapMarkMainWindow);
}
// The empty pointer stands in the place of the building: this tap comes from the main screen and
// has none to name. OnForgeEquipBtnClick does the same.
void MainMediator::OnTowerSpyBtnClick() {
  HOTFIX(this);
  SendNotification(CityNotifyPublic::WB_JIAN_SHI, CityEntityVOPtr());
}
void MainMediator::OnLordDetailBtnClick() {
  HOTFIX(this);
  SendNotification(NotifyPublic::SHOW_LORD_DETAIL_WIN, UserDataMgr::Instance()->UserID());
}
void MainMediator::OnPowerBtnClick() {
  HOTFIX(this);
  const int user = UserDataMgr::Instance()->UserID();
  // Requests the lord's details and then opens the profile straight away, without waiting here for
  // the answer.
  LordDetailProxy::Instance()->SendQueryLordDetailReq(user);
  SendNotification(NotifyPublic::SHOW_LORD_PROFILE_WIN, user);
}
void MainMediator::OnChatEntryClick() {
  HOTFIX(this);
  SendNotification(ChatNotifyPublic::OpenChatMainWindow);
}
void MainMediator::OnForgeEquipBtnClick() {
  HOTFIX(this);
  SendNotification(CityNotifyPublic::WB_DUAN_ZAO, CityEntityVOPtr());
}
void MainMediator::OnVIPClick() {
  HOTFIX(this);
  SendNotification(VIPNotifyPublic::SHOW_VIP_WND);
}
void MainMediator::OnPopulationBtn() {
  HOTFIX(this);
  SendNotification(NotifyPublic::SHOW_WORKER);
}
// Calls the map's data centre directly; no notification is involved.
void MainMediator::OnWorldMapBtnClick() {
  HOTFIX(this);
  WorldMapDataCenter::Instance()->ShowMiniWorldMap();
}
void MainMediator::OnOverviewBtnClick() {
  HOTFIX(this);
  SendNotification(NotifyPublic::SHOW_OVERVIEW_WINDOW);
}
void MainMediator::OnInitiativeSkillBtnClick() {
  HOTFIX(this);
  SendNotification(NotifyPublic::SHOW_INITIATIVE_SKILL_WINDOW);
}
void MainMediator::OnUnionWarBtnClick() {
  HOTFIX(this);
  SendNotification(MapNotifyPublic::ShowMassWnd);
}
void MainMediator::OnSearchWorldFloatClick() {
  HOTFIX(this);
  SendNotification(NotifyPublic::OpenSearchWorldOptionsWindow);
}
void MainMediator::OnPVEBtnClick() {
  HOTFIX(this);
  SendNotification(NotifyPublic::GoToPVEStage);
}

// ---- buttons with rules ----

void MainMediator::OnWorldButtonClick() {
  HOTFIX(this);
  if (Scene() == SceneType::City)
    SendNotification(NotifyPublic::GoToMap, CurrentCoordinateVOPtr());
  else if (Scene() == SceneType::MapGuide || Scene() == SceneType::Map || Scene() == SceneType::PVEStage)
    SendNotification(NotifyPublic::GoToCity);
}

void MainMediator::OnUnionButtonClick() {
  HOTFIX(this);
  const auto* user = UserDataMgr::Instance();
  const int level = Helper::GetArgs("unlock_alliance");
  // The level is checked before membership. With an unlock level of 5, a castle of level 4 gets
  // the toast naming 5, and from level 5 on the window opens.
  if (user->CastleLv() < level)
    UIMgr::Instance()->Toast(Format(UIUtil::XLAT("Unlock_alliance_p1_tips"), level));
  else
    SendNotification(user->UnionID() != 0 ? UnionNotifyPublic::SHOW_UNION_MAIN_WND
                                          : UnionNotifyPublic::SHOW_UNION_SEARCH_WND);
}

// Collects the reward of a task that is done, and leads to what another one is about.
void MainMediator::OnTipBtnClick() {
  HOTFIX(this);
  const auto task = TaskProxy::Instance()->GetMainRecommendTask();
  if (!task) return;
  // The type NONE marks a task that is done, so this branch asks for the reward and goes nowhere.
  if (task->task_type() == PB::Proto::Task::NONE) {
    // Set before the request goes out, so that it already applies when the answer arrives.
    TaskDataCenter::Instance()->SetIsOpenWnd(false);
    return TaskProxy::Instance()->SendRecvRewardReq(task->cfg_id());
  }
  const auto row = TableDataMgr::GetTable<TaskTable>()->GetData(task->cfg_id());
  // The row holds its target as text. A missing row or a text that is no number makes the tap do
  // nothing; 35 would lead to a building and 120 to a spot on the main screen.
  if (int directive = 0; row && StrUtil::ReadInt(row->jump(), directive)) Jump(directive);
}

// From a stage back to its chapter, from there home.
void MainMediator::OnCampaignBtnClick() {
  HOTFIX(this);
  if (Scene() != SceneType::PVEStage) return;
  // The chapter view is the outermost level of the campaign, so from there the way back is the
  // city. Inside a stage only the scene changes, through its controller.
  if (PVESceneComponent::IsChapter()) return SendNotification(NotifyPublic::GoToCity);
  PVESceneController::Instance()->BackToChapters();
}

void MainMediator::OnFreeMoveCityClick() {
  HOTFIX(this);
  // Without a free move for today the player gets a message and nothing is opened.
  if (!SetDataMgr::Instance()->IsDailyFreeMoveCity()) return ToastOfKey("dailyteleport_txt1");
  const int castle = TileGridDataMgr::Instance()->SelfCastleCfgID();
  // 0 means that the player's own castle is not known, so there is nothing to place.
  if (castle == 0) return;
  // The place window is asked for first and then given the castle to load; the other way round
  // there would be no window to take it.
  SendNotification(MapNotifyPublic::ShowPlaceWindow, Map::MoveCityType::Normal);
  SendNotification(MapNotifyPublic::MessagePlaceLoadObject, castle);
}

}  // namespace KorvGame
