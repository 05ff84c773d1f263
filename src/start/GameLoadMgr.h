#pragma once
// The way into the game: a fixed chain of steps behind the loading screen, each begun when the one before it is done.
//
//   Init -> login window or token -> CopyBuiltinResources -> ConnectLoginServer -> (login) -> CheckVersionUpdate ->
//   InitTableData -> InitCityScene -> InitCityBuild -> InitMapScene -> InitMapTerrian -> InitMainUI ->
//   ConnectGameServer -> (login) -> LoadCityScene
//
// A step that fails ends the run; what else goes wrong in it is only logged. Each return to the login begins a new run,
// and answers for an older one are nobody's.

#include "engine/Routine.h"
#include "util/Hotfix.h"

namespace KorvGame {

enum class GameLoadError {
  ConnectLoginFail = 1,
  VersionUpdateFail,
  LoadGameDataFail,
  LoadCitySceneFail,
  LoadCityBuildingsFail,
  LoadMapSceneFail,
  LoadMapTerrianFail,
  LoadMainUIFail,
  ConnectGameFail,
  AccountDisable
};

class GameLoadMgr {
 public:
  static void Init();
  static void CopyBuiltinResources();
  static void ConnectLoginServer();
  static void CheckVersionUpdate();
  static void InitTableData();
  static void InitCityScene();
  static void InitCityBuild();
  static void InitMapScene();
  static void InitMapTerrian();
  static void InitMainUI();
  static void ConnectGameServer();
  // The first city of a login; later ones are changes of scene like any other.
  static void LoadCityScene(Action onLoadSceneComplete);

  static void LoadFail(GameLoadError errorInfo);
  static void GotoFacebook(const std::string& errorInfo);
  static void Cancel();  // the player is back at the login

 private:
  static Routine TableLoadComplete();
  static Routine LoadCity(Action onLoadSceneComplete);
};

}  // namespace KorvGame
