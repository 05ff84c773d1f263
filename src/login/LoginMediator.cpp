#include "login/LoginMediator.h"

#include "assets/VersionMgr.h"
#include "core/GameDefine.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "login/AccountDataMgr.h"
#include "login/AccountNotifyPublic.h"
#include "login/FromAbove.h"
#include "login/LoginRequests.h"
#include "login/LoginWindow.h"
#include "login/ServerListWindow.h"
#include "login/sdk/AIHelpMgr.h"
#include "login/sdk/BuglyMgr.h"
#include "login/sdk/DataStatisticsMgr.h"
#include "login/sdk/OneSignalMgr.h"
#include "net/GameServerProxy.h"
#include "net/SocketController.h"
#include "scenes/LoadingMgr.h"
#include "scenes/SceneController.h"
#include "scenes/SceneMgr.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/DotMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/RedDotMgr.h"
#include "ui/SystemTipsDataMgr.h"
#include "ui/UIMgr.h"
#include "util/TimeDataMgr.h"
#include "util/TimeMgr.h"

namespace KorvGame {

using Net::SocketController;

KORV_MEDIATOR(LoginMediator)

LoginMediator::LoginMediator() {
  On(NotifyPublic::SHOW_LOGIN_WIN, &LoginMediator::HandleShowLoginWin);
  On(NotifyPublic::SHOW_TOKEN_WIN, &LoginMediator::HandleShowTokenWin);
  On(AccountNotifyPublic::CONN_LOGIN_SERVER_RESP, &LoginMediator::HandleConnectLoginServerResp);
  On(AccountNotifyPublic::CONN_GAME_SERVER_RESP, &LoginMediator::HandleConnectGameServerResp);
  On(AccountNotifyPublic::ENTER_GAME_RESP, &LoginMediator::HandleEnterGameResp);
}

// ---- signing in ----

void LoginMediator::HandleShowLoginWin() {
  HOTFIX(this);
  Hold(UIMgr::Instance()->ChangeUI<LoginWindow>(GameDefine::UIPathDefine::LoginPanel, LoadType::Resources,
                                                UIMgr::Layer::UI));
  if (!View()) return;
  Hear(LoginWindow::Login, &LoginMediator::Login);
  Hear(LoginWindow::ShowServerList, &LoginMediator::ShowServerList);
  Watch(ServerListItem::ChangeCurrentServer, &LoginMediator::ChangeCurrentServer);
}

void LoginMediator::HandleShowTokenWin() {
  HOTFIX(this);
  Above::GameLoadMgr::CopyBuiltinResources();
}

void LoginMediator::Login(const std::string& userName) {
  HOTFIX(this, userName);
  if (View()) View()->SetIsClick(true);
  if (auto account = AccountDataMgr::Instance()->GetAccountVO(TokenType::Ostrel)) {
    account->Token = userName;
    LoginServerMgr::LoginInfo().UpdateVO(*account);
  }
  LoginDataMgr::SaveAccount(TokenType::Ostrel, userName);
  Above::GameLoadMgr::CopyBuiltinResources();
}

void LoginMediator::ShowServerList() {
  HOTFIX(this);
  SendNotification(NotifyPublic::SHOW_SERVERLIST_WIN);
}

void LoginMediator::ChangeCurrentServer() {
  HOTFIX(this);
  if (View()) View()->ShowServerName();
}

void LoginMediator::HandleConnectLoginServerResp(const LoginResp& resp) {
  HOTFIX(this, resp);
  if (View()) View()->SetIsClick(false);
  if (resp.result() != int(NetErrorType::Success)) return;
  VersionMgr::UpdateVersionData(resp.appversion(), resp.hotupdateurl(), resp.updateurl());
  UserDataMgr::Instance()->UpdateLoginInfo(&resp);
  AccountDataMgr::Instance()->UpdateAccountState(resp.binds());
  DataStatisticsMgr::UserRegister();
  const auto server = GameServerMgr::UpdateServers(resp.server());
  if (server->state() == int(ServerState::MAINTAIN))
    SendNotification(NotifyPublic::SHOW_SERVERMAINTENANCE, server->opensrvcd());
  else
    Above::GameLoadMgr::CheckVersionUpdate();
  LoginDataMgr::SaveAccount(TokenType(resp.tokentype()), resp.token());
}

// ---- connected ----

void LoginMediator::HandleConnectGameServerResp(const ConnectGameServerResp& resp) {
  HOTFIX(this, resp);
  SocketController::Instance()->SetServerTime();
  TimeMgr::Instance()->SetServerTime(resp.server_time());
  TimeMgr::Instance()->CalculateIntervalTime(resp.server_time());
  InitData();
  SendFirstQueries();
}

void LoginMediator::InitData() {
  HOTFIX();
  RedDotMgr::Instance()->Init();
  Above::MailMgr::Init();
  Above::MapMarkMgr::Init();
  Above::BagMgr::Init();
  Above::ChatDataCenter::Init();
  Above::UnionDataMgr::Init();
  Above::TechMgr::Init();
  Above::LionDataCenter::Init();
  Above::ActivityDataCenter::Init();
  Above::EquipDataMgr::Init();
  DotMgr::Instance()->Init();
  Above::UnionHelper::Init();
}

void LoginMediator::SendFirstQueries() {
  HOTFIX();
  Above::BagProxy::SendQueryBagReq(PosTypeDefine::BASE_RES);
  Above::BagProxy::SendQueryBagReq(PosTypeDefine::PROP_BAG);
  Above::BagProxy::SendQueryBagReq(PosTypeDefine::INVENTORY);
  Above::ChatProxy::SendBlackListReq(false);
  Above::MailProxy::SendQueryRemindReq();
  Above::MapMarkProxy::SendFetchMarkReq();
  Above::TaskProxy::SendQueryTaskListReq();
  Above::UnionGiftProxy::SendQueryPersonalGiftListReq();
  Above::UnionGiftProxy::SendQueryUnionGiftListReq();
  Above::LionProxy::SendLionListReq();
  Above::ChatProxy::SendChatHistoryReq(0);
  Above::ActivityChargeProxy::SendAffordGiftReq(1);
  Above::ActivityChargeProxy::SendDailyDiscountReq();
  Above::ActivityChargeProxy::SendRechargeDiscountReq();
  Above::EquipProxy::SendActiveEquipsReq();
  Above::ActivityCentricProxy::Send7DayEndTimeReq();
  Above::PVEProxy::SendPVEStageListReq();
  Above::ResTowerProxy::SendResTowerActReq();
  GameServerProxy::Instance()->SendEnterGameReq();
  Above::ChatProxy::SandNoticeHistoryReq();
  Above::ChatProxy::SendPrivateIdsReq();
}

// ---- in the game ----

void LoginMediator::HandleEnterGameResp(const EnterGameServerResp& resp) {
  HOTFIX(this, resp);
  UpdateStores(resp);
  Above::NewbieGuideDataMgr::SetFinishList(resp.newbie_id());
  SendSecondQueries();

  const auto* user = UserDataMgr::Instance();
  const std::string id = std::to_string(user->UserID());
  AIHelpMgr::SetUserData(LocalizationMgr::GetLanguageAlias(), user->UserName(), id, GameServerMgr::GetMyKingdomID());
  BuglyMgr::SetUserID(id);
  SocketController::Instance()->CheckReconnect(
      {this, [&](bool wasReconnect) { wasReconnect ? Reconnected() : FirstEntry(resp); }});
}

void LoginMediator::UpdateStores(const EnterGameServerResp& resp) {
  HOTFIX(resp);
  auto* city = ServerDataMgr::Instance();
  city->InitLandGroup();
  city->UpdateBuildInfoDic(resp.build_info());
  city->UpdateSoliderInfoLst(resp.incitysoldires());
  city->UpdateResFieldPopulationLst(resp.build_people());
  city->EnableLandGroups(resp.ext_pos_group());
  SystemTipsDataMgr::Instance()->InitBuildLevelDic(resp.build_info());
  Above::SetDataMgr::Init(resp.system_set());
  Above::VIPDataMgr::UpdateVipInfo(resp.role_vip_info());
  Above::TileGridDataMgr::SetSelfCastle(resp.castle_id(), {float(resp.castle_pos().x()), float(resp.castle_pos().y())});
  UserDataMgr::Instance()->UpdateEnterGameInfo(resp);
  Above::ResFieldMgr::InitData(resp.build_info());
}

void LoginMediator::SendSecondQueries() {
  HOTFIX();
  Above::GiftBagProxy::SendOnLineGiftReq();
  Above::MarchProxy::SendMarchQueueInfoReq();
  Above::MapProxy::SendReconEntityListReq();
  Above::WelfareProxy::SendFreshGrowthFundReq();
  Above::WelfareProxy::SendSingleBillActReq();
  Above::WelfareDataMgr::Init();
}

void LoginMediator::FirstEntry(const EnterGameServerResp& resp) {
  HOTFIX(this, resp);
  auto* user = UserDataMgr::Instance();
  CloseView();  // the loading screen covers it
  Above::NewbieGuideDataMgr::Init(resp.newbie_id());
  SendNotification(user->IsFirst() ? NotifyPublic::GoToMapGuide : NotifyPublic::GoToCity);
  DataStatisticsMgr::SetPlayerInfo();
  if (user->PushPlayerId().empty()) user->UpdatePushPlayerId(OneSignalMgr::GetPushStateUserID());
  GameServerProxy::Instance()->SendSubmitPushPlayerIdReq(user->PushPlayerId());
}

// The connection is new, the scene is the old one: what it holds is asked for and built again.
void LoginMediator::Reconnected() {
  HOTFIX(this);
  SendNotification(NotifyPublic::SHOW_MAIN_WIN);
  switch (SceneMgr::Instance()->CurrSceneType()) {
    case SceneType::Start:
    case SceneType::MapGuide:
      SendNotification(NotifyPublic::GoToCity);
      break;
    case SceneType::City:
      SceneController::DestroyCityScene();
      TimeDataMgr::Instance()->ExecuteForNextFrame([] {
        const auto* scenes = SceneMgr::Instance();
        if (scenes->CurrSceneType() != SceneType::City) return;  // he was signed out meanwhile
        if (scenes->IsChanging()) return GameServerProxy::Instance()->SendEnterSceneReadyReq();  // he is on his way
        AppFacade::Instance()->InitCityMediator();
        Above::CitySceneController::InitControlObj(true);
      });
      break;
    case SceneType::Map:
      SceneController::DestroyMapScene(false);
      Above::MapProxy::SendUpdateViewReq(Above::TileGridDataMgr::CurrentCenterPos());
      GameServerProxy::Instance()->SendEnterSceneReadyReq();
      break;
    case SceneType::PVEStage:
      SceneController::DestroyPVEScene();
      AppFacade::Instance()->InitPVEStageMediator();
      Above::PVEProxy::SendPVEStageListReq();
      Above::PVESceneController::InitControlObj();
      GameServerProxy::Instance()->SendEnterSceneReadyReq();
      break;
    default:
      return;
  }
  LoadingMgr::Instance()->SetUIState(false);
  Above::NewbieGuideDataMgr::Close();
}

}  // namespace KorvGame
