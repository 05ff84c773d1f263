/*
 * Settles the process-wide state first and then hands over to GameLoadMgr. Creation copies the
 * build's settings into statics that other classes read and adds the script manager; Started
 * brings up the SDKs and, on one channel after a film, begins the loading chain. From then on
 * Updated passes the frame time to the managers that need it and answers the back key, while
 * Focused decides after an absence whether the session goes on or the player returns to the login.
 */
#include "start/GameMain.h"

#include "assets/BaseLoader.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "engine/App.h"
#include "engine/Audio.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Text.h"
#include "login/FromAbove.h"
#include "login/LoginServerMgr.h"
#include "login/sdk/AppsFlyerMgr.h"
#include "login/sdk/OneSignalMgr.h"
#include "net/GameServerProxy.h"
#include "net/NetUWRMgr.h"
#include "net/SocketController.h"
#include "scenes/SceneMgr.h"
#include "start/FromAbove.h"
#include "start/GameLoadMgr.h"
#include "start/LuaMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/MsgBoxBase.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/Debuger.h"
#include "util/EnumName.h"
#include "util/FromAbove.h"
#include "util/MainThreadDispatcher.h"
#include "util/Settings.h"

namespace KorvGame {

KORV_COMPONENT(GameMain)
KORV_COMPONENT(KeepAcrossLoads)

bool GameMain::UseHotFix() {
  HOTFIX();
  return useHotFix_;
}
AppMode GameMain::GameMode() {
  HOTFIX();
  return KorvGame::GameMode;
}
bool GameMain::UseInternal() {
  HOTFIX();
  return useInternal_;
}

// ---- the start ----

void GameMain::Created() {
  HOTFIX(this);
  InitGameSet();
}

void GameMain::InitGameSet() {
  HOTFIX(this);
  Object()->KeepAcrossScenes();
  // LuaMgr::Created asks UseHotFix(), so this has to be settled before that component is added
  // further down.
  useHotFix_ = Settings::IsOn("UseHotFix");
  // Any text but exactly "Release", a missing one too, means Develop. The mode also decides where
  // LuaMgr::AndroidLoader looks for scripts.
  KorvGame::GameMode = Settings::Text("GameMode") == "Release" ? AppMode::Release : AppMode::Develop;
  useInternal_ = Settings::IsOn("UseInternal");
  // The platform is found by comparing enum names, Unknown included. If the setting matches none
  // of them, BaseLoader::Platform keeps the value it had.
  for (int i = 0; i <= int(RuntimePlatform::Unknown); ++i)
    if (EnumName(RuntimePlatform(i)) == Settings::Text("Platform")) BaseLoader::Platform = RuntimePlatform(i);
  FromAbove::LoginPublicKey = Settings::Text("LoginPublicKey");
  Debuger::EnableLog = Settings::IsOn("UseLog");
  TableDataMgr::Source.release = KorvGame::GameMode == AppMode::Release;
  TableDataMgr::Source.assetsFolder = PathUtil::streamingAssetsPath();
  TableDataMgr::Source.deviceFolder = BaseLoader::GetDevicePath();
  // A failed request is reported as a null pointer. Otherwise the pointer leads into the answer
  // itself, so a receiver that needs the text later has to copy it.
  TableDataMgr::Source.get = [](const std::string& address, Delegate<void(const std::string*)> reply) {
    NetUWRMgr::Instance()->Get(
        address, [reply](const WebRequest& answer) { reply(answer.Failed() ? nullptr : &answer.Data()); });
  };
  ResourceMgr::AssetModel = LoadType::Assetbundle;
  // Both settings fall back on the ordinary choice: whatever isn't "Token" is the login window,
  // whatever isn't "Experience" is the formal server.
  LoginServerMgr::SetGameLogin(Settings::Text("GameLogin") == "Token" ? LoginModel::Token : LoginModel::Login);
  LoginServerMgr::SetGameServer(Settings::Text("GameServer") == "Experience" ? ServerType::Experience
                                                                             : ServerType::Formal);
  Object()->Add<LuaMgr>();
  Object()->Add<AppsFlyerTrackerCallbacks>();
  MainThreadDispatcher::Init();
  LocalizationMgr::InitLanguageType();
  ResourceMgr::Instance()->LoadAsync(GameConst::GestureRecognizer, LoadType::Resources, [](const AssetResource& asset) {
    if (auto* recognizer = asset.resObj.As<SceneObject>()) recognizer->Copy();
  });
  // The handler only raises a flag; Updated takes it down again and acts on it within the frame
  // loop.
  App::Get().onBack.Add({this, [this] { isBack_ = true; }});
}

void GameMain::Started() {
  HOTFIX(this);
  if (Engine::FindClass("AndroidMyActivity")) Object()->Add("AndroidMyActivity");  // the shop's bridge to the phone
  SDKMgr::Init();
  if (SDKMgr::Channel() == ChannelType::CafeBazaar)
    StartRoutine(PlayStartMoice());
  else
    GameStart();
}

// Shows the film over the UI root, waits for its end and then starts the game. Without the asset
// it goes straight on to the waits for the frames, so the game starts either way.
Routine GameMain::PlayStartMoice() {
  HOTFIX_ROUTINE(this);
  if (auto* asset = ResourceMgr::Instance()->Load<SceneObject>("Prefabs/UI/Frame/StartMovie", LoadType::Resources)) {
    const Ref<SceneObject> screen = asset->Copy(UIMgr::Instance()->uiRoot());
    const Ref<FilmPlayer> movie = screen->GetBelow<FilmPlayer>();
    movie->Play();
    // An empty reference ends the wait as well, so a screen that is destroyed from elsewhere can't
    // hold up the start.
    co_await Until([&movie] { return !movie || !movie->IsPlaying(); });
    if (screen) screen->Destroy();
  }
  // With or without a film, the start is put off to the end of the next frame.
  co_await EndOfFrame{};
  co_await NextFrame{};
  co_await EndOfFrame{};
  GameStart();
}

void GameMain::GameStart() {
  HOTFIX();
  GameLoadMgr::Init();
}

// ---- while it runs ----

void GameMain::Updated() {
  HOTFIX(this);
  const float seconds = Engine::Clock::FrameTime();
  Above::GlobalBuffMgr::OnUpdate(seconds);
  Above::EntityBuffMgr::OnUpdate(seconds);
  Above::ChatMgr::OnUpdate(seconds);
  // The exchange stands on the left so that the flag is cleared on every platform; a press that
  // isn't Android's is dropped and doesn't linger.
  if (std::exchange(isBack_, false) && BaseLoader::Platform == RuntimePlatform::Android) ClickEscapeBtn();
}

void GameMain::ClickEscapeBtn() {
  HOTFIX(this);
  std::string text = UIUtil::XLAT("Quit_Game"), confirm = UIUtil::XLAT("Confirm"), cancel = UIUtil::XLAT("Cancel");
  // In this fallback the cancel button keeps what XLAT gave for it, unless the channel below
  // replaces all three texts.
  if (text == "Quit_Game") {  // the tables have no text for it, or aren't there yet
    text = "Are you sure to quit?", confirm = "OK";
    if (SDKMgr::Channel() == ChannelType::CafeBazaar)
      text = ShapeRightToLeft("میخواهید خارج شوید؟"), confirm = ShapeRightToLeft("تایید"),
      cancel = ShapeRightToLeft("لغو");
  }
  MsgBoxRef box = UIMgr::Instance()->MsgBox(text, MB::COMMON_NOCLICKOUT);
  if (box) box.Get()->SetButtonTexts(confirm, cancel);
  box.OnConfirm([] { App::Get().Quit(); });
}

// Losing the focus notes the time; regaining it compares. With a limit of 300 seconds, a loss at
// 1000 and a return at 1290 keeps the session and sends a heartbeat, while a return at 1301 sends
// a player in a game scene to the login. Exactly 300 still counts as in time. Outside a game
// scene, or in the Windows editor, even a long absence leads only to the heartbeat.
void GameMain::Focused(bool focused) {
  HOTFIX(this, focused);
  if (!focused) {
    _focusTime = Engine::Clock::RealTime();
    return OneSignalMgr::ClearOneSignalNotifications();
  }
  const bool isLost = Engine::Clock::RealTime() - _focusTime > _maxFocusTime;
  const bool isInGame = SceneMgr::Instance()->IsGameScene();
  if (isLost && isInGame && BaseLoader::Platform != RuntimePlatform::WindowsEditor)
    return AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
  GameServerProxy::Instance()->SendHeartbeatReq();
  if (isInGame) Above::MarchProxy::SendMarchQueueInfoReq();  // what was pushed meanwhile is outdated
}

void GameMain::Quitting() {
  HOTFIX(this);
  SDKMgr::Destroy();
  Net::SocketController::Instance()->CloseAllSocket();
}

void KeepAcrossLoads::Created() {
  HOTFIX(this);
  Object()->KeepAcrossScenes();
}

}  // namespace KorvGame
