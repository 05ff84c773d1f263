// Every change of scene is a notification that any part of the game may send; these commands do the rest.

#include "assets/PoolMgr.h"
#include "camera/GameCameraMgr.h"
#include "core/Command.h"
#include "core/NotifyPublic.h"
#include "login/LoginServerMgr.h"
#include "net/SocketController.h"
#include "scenes/LoadingMgr.h"
#include "scenes/SceneController.h"
#include "scenes/SceneMgr.h"
#include "start/FromAbove.h"
#include "start/GameLoadMgr.h"
#include "ui/AudioManager.h"
#include "ui/UIMgr.h"
#include "util/Debuger.h"

namespace KorvGame {
namespace {

// Takes down whatever is shown and loads another scene. While a change goes on everything stays as it is.
void Change(const char* scene, Action onComplete, bool isCloud) {
  SceneMgr* scenes = SceneMgr::Instance();
  // The request is dropped, not queued, and its onComplete is never called.
  if (scenes->IsChanging()) return;
  // The type still names the scene being left, because Enter sets the new one only after loading.
  // From Start there is nothing to take down.
  switch (scenes->CurrSceneType()) {
    case SceneType::City:
      SceneController::DestroyCityScene();
      break;
    case SceneType::Map:
    case SceneType::MapGuide:
      SceneController::DestroyMapScene(true);
      break;
    case SceneType::PVEStage:
      SceneController::DestroyPVEScene();
      break;
    default:
      break;
  }
  scenes->LoadScene(scene, std::move(onComplete), isCloud);
}

// Called first by the completion handlers, so that what they set up afterwards already finds the
// new scene type.
void Enter(SceneType type, GameSoundEnum music) {
  SceneMgr::Instance()->SetCurrSceneType(type);
  AudioManager::Instance()->PlaySound(music);
}

}  // namespace

class GoToCityCommand : public SimpleCommand {
 public:
  void Execute(const INotification& notification) override {
    HOTFIX(this, notification);
    const SceneType current = SceneMgr::Instance()->CurrSceneType();
    // From the start the city is the last step of the loading chain, so GameLoadMgr loads it and
    // Change is bypassed. The completion handler is the same on both ways.
    if (current == SceneType::Start) return GameLoadMgr::LoadCityScene(&OnLoadSceneComplete);
    Change("City", &OnLoadSceneComplete, /*isCloud=*/current != SceneType::City);
  }

 private:
  static void OnLoadSceneComplete() {
    HOTFIX();
    Enter(SceneType::City, GameSoundEnum::MUSIC_CITY);
    // The mediators are set up before the control objects, so they are there when the scene begins
    // to work.
    AppFacade::Instance()->InitCityMediator();
    Above::CitySceneController::InitControlObj(false);
  }
};
KORV_COMMAND(GoToCityCommand)

class GoToMapCommand : public SimpleCommand {
 public:
  using Target = std::shared_ptr<CurrentCoordinateVO>;

  void Execute(const INotification& notification) override {
    HOTFIX(this, notification);
    Target target;  // none: the player's castle
    notification.Receive<Target>([&](const Target& given) { target = given; });
    Above::TileGridDataMgr::SetSelfCastleID();
    // Loading outlasts this call. The lambda holds its own shared pointer, which keeps the
    // coordinates alive until the scene is there; a null one is passed on as it is.
    Change(
        "Map", [target] { OnLoadSceneComplete(target); },
        /*isCloud=*/SceneMgr::Instance()->CurrSceneType() == SceneType::City);
  }

 private:
  static void OnLoadSceneComplete(const Target& target) {
    HOTFIX(target);
    Enter(SceneType::Map, GameSoundEnum::MUSIC_WORLDMAP);
    GameCameraMgr::Instance()->Init();
    Above::MapScenceController::InitControlObj(target);
    Notify(NotifyPublic::SHOW_MAIN_WIN);
    Debuger::Log("Map场景加载完成");
  }
};
KORV_COMMAND(GoToMapCommand)

// The prologue of a player's first login.
class GoToMapGuideCommand : public SimpleCommand {
 public:
  void Execute(const INotification& notification) override {
    HOTFIX(this, notification);
    // The prologue can only be entered from the start; from any other scene the request becomes
    // one for the city.
    if (SceneMgr::Instance()->CurrSceneType() != SceneType::Start) return Notify(NotifyPublic::GoToCity);
    Above::TileGridDataMgr::SetSelfCastleID();
    Change("MapGuide", &OnLoadSceneComplete, /*isCloud=*/false);
  }

 private:
  static void OnLoadSceneComplete() {
    HOTFIX();
    Enter(SceneType::MapGuide, GameSoundEnum::MUSIC_WORLDMAP);
    GameCameraMgr::Instance()->Init();
    Above::MapGuideController::InitControlObj();
    Notify(NotifyPublic::SHOW_MAIN_WIN);
    Debuger::Log("Map新手引导场景加载完成");
  }
};
KORV_COMMAND(GoToMapGuideCommand)

class GoToPVEStageCommand : public SimpleCommand {
 public:
  void Execute(const INotification& notification) override {
    HOTFIX(this, notification);
    Change("PVEStage", &OnLoadSceneComplete, /*isCloud=*/true);
  }

 private:
  static void OnLoadSceneComplete() {
    HOTFIX();
    Enter(SceneType::PVEStage, GameSoundEnum::MUSIC_CITY);
    // The mediators come before the request for the stage list, so that they are in place when the
    // answer arrives.
    AppFacade::Instance()->InitPVEStageMediator();
    Notify(NotifyPublic::SHOW_MAIN_WIN);
    Above::PVEProxy::SendPVEStageListReq();
    Above::PVESceneController::InitControlObj();
  }
};
KORV_COMMAND(GoToPVEStageCommand)

// Back to the login, from wherever the player is: as if the game had just begun.
class ShowLoginWinCommand : public SimpleCommand {
 public:
  void Execute(const INotification& notification) override {
    HOTFIX(this, notification);
    SceneMgr::Instance()->SetCurrSceneType(SceneType::Start);  // first: nothing below may tell the server of the map
    // A load that went on would end in one of the completion handlers above, whose Enter would
    // replace the Start type and play the music of a scene that the player has left.
    SceneMgr::Instance()->CancelLoad();
    GameLoadMgr::Cancel();
    Above::Purchaser::NotifyFailure();
    LoadingMgr::Instance()->InitView(1, false);
    UIMgr::Instance()->CloseAll();
    // All three scenes are taken down without asking which one is shown. Change can choose by the
    // current type, but here that has already been overwritten with Start.
    SceneController::DestroyMapScene(true);
    SceneController::DestroyCityScene();
    SceneController::DestroyPVEScene();
    SceneController::ClearGameData();
    ObjectPool::PoolMgr::Instance()->DestroyPoolAll();
    Above::CitySceneController::Clear();
    Net::SocketController::Instance()->CloseAllSocket();
    Net::SocketController::Instance()->CloseReconnect(/*isSuccess=*/true);
    // Comes last, so that the login window isn't caught by CloseAll and the login doesn't lose a
    // fresh connection to CloseAllSocket.
    ShowLogin();
  }

 private:
  void ShowLogin() {
    HOTFIX(this);
    // With a token the loading screen opened above stays up; only the login window needs it out of
    // the way.
    if (LoginServerMgr::GameLogin() != LoginModel::Login) return Notify(NotifyPublic::SHOW_TOKEN_WIN);
    LoadingMgr::Instance()->SetUIState(false);
    Notify(NotifyPublic::SHOW_LOGIN_WIN);
  }
};
KORV_COMMAND(ShowLoginWinCommand)

}  // namespace KorvGame
