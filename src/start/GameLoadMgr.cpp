/*
 * Brings the player from the start of the program into the city through a chain of steps, each
 * handed the callback that starts the next. Init preloads tables and raises the login or token
 * window; CopyBuiltinResources leads to the login server; CheckVersionUpdate leads through tables,
 * city, map and main UI to the game server; LoadCityScene opens the scene. Nothing here calls
 * these four, so the chain rests between them. The steps' answers are tied to the shared run, and
 * those of an abandoned or failed run are dropped.
 */
#include "start/GameLoadMgr.h"

#include <optional>

#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "core/SessionEvents.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "login/AccountDataMgr.h"
#include "login/AccountNotifyPublic.h"
#include "login/FromAbove.h"
#include "login/LoginServerMgr.h"
#include "login/LoginService.pb.h"
#include "net/FromAbove.h"
#include "net/GameServerProxy.h"
#include "net/NetNotifyPublic.h"
#include "net/SocketController.h"
#include "scenes/LoadingMgr.h"
#include "scenes/SceneMgr.h"
#include "scenes/VersionUpdateMgr.h"
#include "start/FromAbove.h"
#include "start/LuaMgr.h"
#include "ui/AudioManager.h"
#include "ui/RenderTextureCamera.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/EnumName.h"
#include "util/RoutineUtils.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

KORV_FILLS(GameLoadMgr, CopyBuiltinResources)
KORV_FILLS(GameLoadMgr, CheckVersionUpdate)

namespace {

using enum GameLoadError;
using Net::SocketController;

// The number tells one run from the next, and hasFailed silences the rest of a run after its first
// failure.
struct Run {
  int number = 0;
  bool hasFailed = false;
  RoutineHandle city;
} run;

void Begin() {
  // The routine is stopped before the assignment overwrites its handle. Only the number is carried
  // on, so going from run 4 to 5 also clears hasFailed.
  run.city.Stop();
  run = {run.number + 1};
}

// The answer to a step, as long as its run goes on.
template <class... A, class F>
Delegate<void(A...)> InThisRun(F then) {
  // The number is copied when the step starts and compared when it answers: an answer holding 4 is
  // ignored once run 5 has begun.
  return [then, number = run.number](A... answer) {
    if (number == run.number && !run.hasFailed) then(answer...);
  };
}
Delegate<void(bool)> Then(void (*next)(), GameLoadError failure) {
  return InThisRun<bool>([=](bool isGood) { isGood ? next() : GameLoadMgr::LoadFail(failure); });
}

void Show(float progress, const char* text) {
  LoadingMgr::Instance()->SetProgress(progress, UIUtil::XLAT(text));
}

// Where only the connection is missing, the login window may mend it.
const bool kNet = (Above::GameLoadMgr::LostOutsideGame.Fill([] {
  GameLoadMgr::LoadFail(ConnectGameFail);
  return true;
}),
                   true);

}  // namespace

void GameLoadMgr::Init() {
  HOTFIX();
  Begin();
  LoginServerMgr::Init();
  AccountDataMgr::Instance()->Init();
  UIMgr::Instance()->GetUIRoot();
  TableDataMgr::Instance()->PreLoad(Then(
      [] {
        AppFacade::Instance()->SendNotification(LoginServerMgr::GameLogin() == LoginModel::Login
                                                    ? NotifyPublic::SHOW_LOGIN_WIN
                                                    : NotifyPublic::SHOW_TOKEN_WIN);
      },
      LoadGameDataFail));
}

void GameLoadMgr::CopyBuiltinResources() {
  HOTFIX();
  // A new run, so an answer to Init's preload that is still due no longer opens a login window.
  Begin();
  LoadingMgr::Instance()->InitView(100, true);
  Show(0, "Loading_Txt1");
  VersionUpdateMgr::Instance()->CopyBuiltInResources(Then(
      [] {
        VersionUpdateMgr::SetIsCopycomplete(true);
        ConnectLoginServer();
      },
      LoadGameDataFail));
}

void GameLoadMgr::ConnectLoginServer() {
  HOTFIX();
  LoadingMgr::Instance()->SetProgress(0.05f);
  // Three outcomes don't fit Then, so the result is sorted here, and the reply is dereferenced on
  // success alone.
  LoginServerMgr::ConnectLoginServer(
      InThisRun<NetErrorType, const LoginResp*>([](NetErrorType result, const LoginResp* reply) {
        if (result == NetErrorType::Success)
          AppFacade::Instance()->SendNotification(AccountNotifyPublic::CONN_LOGIN_SERVER_RESP, *reply);
        else
          LoadFail(result == NetErrorType::Disable ? AccountDisable : ConnectLoginFail);
      }));
}

void GameLoadMgr::CheckVersionUpdate() {
  HOTFIX();
  Show(0.08f, "Loading_Txt2");
  VersionUpdateMgr::Instance()->EnterCheckVersion(InThisRun<StepEndEnum>([](StepEndEnum result) {
    // The comparison relies on the order of StepEndEnum: values above UpdateSuccess are failures,
    // while those below it go on without resetting the stores.
    if (result > StepEndEnum::UpdateSuccess) return LoadFail(VersionUpdateFail);
    if (result == StepEndEnum::UpdateSuccess) SessionEvents::OnAnotherPlayer();  // stores hold rows of the old tables
    // Guarded a second time, because the run may be cancelled before the next frame.
    TimeDataMgr::Instance()->ExecuteForNextFrame(InThisRun<>([] {
      InitTableData();
      LuaMgr::Instance()->LoadLua();
    }));
  }));
}

void GameLoadMgr::InitTableData() {
  HOTFIX();
  Show(0.1f, "Loading_Txt3");
  TableDataMgr::Instance()->Load(Then(
                                     [] {
                                       // These initialisations wait for the end of the frame,
                                       // while the city scene's step already begins beside them.
                                       RoutineUtils::StartRoutine(TableLoadComplete());
                                       InitCityScene();
                                     },
                                     LoadGameDataFail),
                                 InThisRun<int, int>([](int i, int n) {
                                   // Tables fill the bar from 0.1 to 0.7: 50 of 100 gives 0.5 *
                                   // 0.6 + 0.1 = 0.4. The end meets the 0.70 with which
                                   // InitCityScene starts.
                                   LoadingMgr::Instance()->SetProgress(float(i) * 0.6f / float(n) + 0.1f);
                                 }));
}

Routine GameLoadMgr::TableLoadComplete() {
  HOTFIX_ROUTINE();
  co_await EndOfFrame{};
  Above::Purchaser::InitIAP();
  Above::ChatMgr::PreTranslate();
  AudioManager::Instance()->Init();
  RenderTextureCamera::Init();
  Above::AccumulativeSignDataMgr::Init();
  Above::ActivityCenterDataMgr::Init();
  Above::ActivitySevenDayDataMgr::Init();
  Above::LordhonourDataMgr::Init();
}

void GameLoadMgr::InitCityScene() {
  HOTFIX();
  Show(0.70f, "Loading_Txt4");
  Above::CitySceneLoadMgr::InitCityScene(Then(InitCityBuild, LoadCitySceneFail));
}

void GameLoadMgr::InitCityBuild() {
  HOTFIX();
  Show(0.71f, "Loading_Txt5");
  Above::CitySceneLoadMgr::InitCityBuild(Then(InitMapScene, LoadCityBuildingsFail), {});
}

void GameLoadMgr::InitMapScene() {
  HOTFIX();
  Show(0.72f, "Loading_Txt6");
  Above::MapTileDataJsonLoader::LoadMapScene(Then(InitMapTerrian, LoadMapSceneFail));
}

void GameLoadMgr::InitMapTerrian() {
  HOTFIX();
  Show(0.73f, "Loading_Txt7");
  Above::MapTileDataJsonLoader::LoadMapTerrian(Then(InitMainUI, LoadMapTerrianFail));
}

void GameLoadMgr::InitMainUI() {
  HOTFIX();
  Show(0.74f, "Loading_Txt8");
  Above::CitySceneLoadMgr::InitMainUI(Then(ConnectGameServer, LoadMainUIFail));
}

void GameLoadMgr::ConnectGameServer() {
  HOTFIX();
  Show(0.75f, "Loading_Txt9");
  const auto server = Above::GameServerMgr::GameServer();
  if (!server) return LoadFail(ConnectGameFail);
  // Success here means a connected socket and no more; the request to the game server is sent
  // after it.
  SocketController::Instance()->InitSocket(ConnectType::Game, server->ip, server->port,
                                           Then(
                                               [] {
                                                 LoadingMgr::Instance()->SetProgress(0.8f);
                                                 GameServerProxy::Instance()->SendConnectGameServerReq();
                                               },
                                               ConnectGameFail));
}

void GameLoadMgr::LoadCityScene(Action onLoadSceneComplete) {
  HOTFIX(onLoadSceneComplete);
  Show(0.85f, "Loading_Txt10");
  // At most one load is under way, and a second call replaces the first together with its
  // callback.
  run.city.Stop();
  run.city = RoutineUtils::StartRoutine(LoadCity(std::move(onLoadSceneComplete)));
}

Routine GameLoadMgr::LoadCity(Action onLoadSceneComplete) {
  HOTFIX_ROUTINE(onLoadSceneComplete);
  co_await SceneMgr::Loaded(World::Load("City"));
  // The caller's work is done while the loading screen still covers the scene, and the wait below
  // lets the frame finish before the screen goes.
  onLoadSceneComplete();
  LoadingMgr::Instance()->SetProgress(0.95f);
  co_await EndOfFrame{};
  LoadingMgr::Instance()->SetUIState(false);
}

void GameLoadMgr::Cancel() {
  HOTFIX();
  // A new number is all it takes: pending answers become stale, and the city routine is stopped.
  Begin();
}

// ---- failures ----

void GameLoadMgr::LoadFail(GameLoadError errorInfo) {
  HOTFIX(errorInfo);
  Engine::Log::Error(Format("Loading Error Info={0}", EnumName(errorInfo)));
  // Failures are logged each time, but only the first of a run is shown, so that one cause doesn't
  // raise several messages. Begin clears the mark for the next run.
  if (std::exchange(run.hasFailed, true)) return;
  switch (errorInfo) {
    case ConnectLoginFail:
    case ConnectGameFail:
      return SocketController::Instance()->NetTips(NetErrorType::ConnectTimeOut);
    case AccountDisable:
      return SocketController::Instance()->NetTips(NetErrorType::Disable);
    default:
      // The enum's number is part of the language key: a value of 3 reads Loading_FailTips3.
      // Renumbering the enum would change which text is shown.
      GotoFacebook(UIUtil::XLAT(Format("Loading_FailTips{0}", int(errorInfo))));
  }
}

void GameLoadMgr::GotoFacebook(const std::string& errorInfo) {
  HOTFIX(errorInfo);
  UIMgr::Instance()->MsgBox(errorInfo, MB::NO_CANCEL_NONMODAL).OnConfirm([] {
    AppFacade::Instance()->SendNotification(NotifyPublic::TO_FACEBOOK);
  });
}

}  // namespace KorvGame
