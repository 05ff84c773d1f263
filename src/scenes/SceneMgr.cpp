/*
 * Changes scenes one at a time and remembers the current and the last scene type. LoadScene closes
 * the windows, covers the screen with clouds or the loading screen, and starts the routine Load,
 * which waits for the new scene. Under clouds the routine itself finishes the change; otherwise it
 * fills the bar, and the loading screen calls Finish. Both ways run the caller's completion
 * through DoSceneComplete before SCENE_COMPLETE is sent.
 */
#include "scenes/SceneMgr.h"

#include "core/AppFacade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "engine/World.h"
#include "net/FromAbove.h"
#include "scenes/Clouding.h"
#include "scenes/FromAbove.h"
#include "scenes/LoadingMgr.h"
#include "scenes/SceneController.h"
#include "ui/UIMgr.h"
#include "util/RoutineUtils.h"

namespace KorvGame {
namespace {

using Paths = GameDefine::UIPathDefine;

void TellComplete() {
  AppFacade::Instance()->SendNotification(NotifyPublic::SCENE_COMPLETE);
}

KORV_FILLS(SceneMgr, IsGameScene)
KORV_FILLS(SceneController, ClearGameData)

}  // namespace

SceneMgr::SceneMgr() {
  HOTFIX_CONSTRUCTED(this);
}

SceneType SceneMgr::CurrSceneType() const {
  HOTFIX(this);
  return currSceneType;
}
// LoadScene doesn't touch the type, so whoever changes scenes sets it here. Setting the same type
// twice makes last and current equal.
void SceneMgr::SetCurrSceneType(SceneType value) {
  HOTFIX(this, value);
  lastSceneType_ = std::exchange(currSceneType, value);
}
SceneType SceneMgr::LastSceneType() const {
  HOTFIX(this);
  return lastSceneType_;
}
bool SceneMgr::IsGameScene() const {
  HOTFIX(this);
  return currSceneType == SceneType::City || currSceneType == SceneType::Map || currSceneType == SceneType::PVEStage;
}

bool SceneMgr::IsChanging() const {
  HOTFIX(this);
  return isChanging_;
}

Clouding* SceneMgr::clouding() {
  HOTFIX(this);
  if (!_clouding) _clouding = UIMgr::Instance()->PushUI<Clouding>(Paths::CloudingPanel, UIMgr::Layer::Cloud);
  return _clouding.Get();
}

bool SceneMgr::LoadScene(const std::string& SceneName, Action OnLoadSceneComplete, bool IsCloud) {
  HOTFIX(this, SceneName, OnLoadSceneComplete, IsCloud);
  if (isChanging_) return false;
  isChanging_ = true;
  onLoadSceneComplete = std::move(OnLoadSceneComplete);
  // The routine may still be waiting for the last change's clouds to leave, since isChanging_ is
  // cleared before they are gone.
  load_.Stop();
  UIMgr::Instance()->CloseAllExcept(Paths::MainPanel, Above::NewbieGuideDataMgr::IsShowMask());
  _clouding = nullptr;  // those that were still on their way out have been closed with the rest

  // When the clouds can't be opened, the loading screen takes their place.
  _isClouding = IsCloud && clouding();
  if (_isClouding)
    _clouding->PlayCloudIn();
  else
    ShowLoading();
  load_ = RoutineUtils::StartRoutine(Load(SceneName));
  return true;
}

Until SceneMgr::Loaded(std::shared_ptr<SceneLoad> load) {
  HOTFIX(load);
  // The lambda holds the load, so it lives as long as somebody waits for it.
  return Until([load] { return load->IsDone(); });
}

void SceneMgr::ShowLoading() {
  HOTFIX(this);
  LoadingMgr::Instance()->InitView(1, false);
  Loading* view = LoadingMgr::Instance()->View();
  if (!view) return;
  view->LoadingUpdate = {this, [this, view] {
                           if (asyncOperation) view->SetProgress(asyncOperation->Progress());
                         }};
  view->LoadingComplate = {this, &SceneMgr::Finish};
}

// The clouds may be closed under it, by whoever closes all windows.
Routine SceneMgr::Load(std::string name) {
  HOTFIX_ROUTINE(this, name);
  co_await Until([this] { return !_clouding || !_clouding->IsMoving(); });
  co_await EndOfFrame{};
  asyncOperation = World::Load(name);
  co_await Loaded(asyncOperation);
  if (_isClouding) {
    // Has to come before the completion. A change begun there sets _isClouding and _clouding for
    // itself, and CloudOut would then send away the new clouds.
    CloudOut();
    DoSceneComplete();  // may begin the next change, and then this one ends here
    co_await Until([this] { return !_clouding || !_clouding->IsMoving(); });
    if (_clouding) UIMgr::Instance()->PopUI(_clouding.Get(), UIMgr::Layer::Cloud);
    _clouding = nullptr;
    TellComplete();
  } else if (Loading* view = LoadingMgr::Instance()->View()) {
    view->LoadingUpdate = nullptr;
    // The full bar runs LoadingComplate, and so Finish, in the next frame.
    view->SetProgress(1);
  } else {
    // Without a loading screen nobody else would run the completion.
    Finish();
  }
}

void SceneMgr::Finish() {
  HOTFIX(this);
  DoSceneComplete();
  // If the completion has begun another change, the notification is left to that one.
  if (!isChanging_) TellComplete();
}

void SceneMgr::CloudOut() {
  HOTFIX(this);
  _isClouding = false;
  if (_clouding) _clouding->PlayCloudOut();
}

void SceneMgr::DoSceneComplete() {
  HOTFIX(this);
  // Both are reset before the completion runs, because LoadScene refuses while isChanging_ is set.
  asyncOperation = nullptr;
  isChanging_ = false;
  std::exchange(onLoadSceneComplete, {})();  // may begin the next change
}

// Stopping the routine isn't enough: the loading screen's callbacks lead back here, so they are
// cleared as well.
void SceneMgr::CancelLoad() {
  HOTFIX(this);
  load_.Stop();
  asyncOperation = nullptr;
  onLoadSceneComplete = nullptr;
  _clouding = nullptr;
  _isClouding = isChanging_ = false;
  if (Loading* view = LoadingMgr::Instance()->View()) view->LoadingUpdate = view->LoadingComplate = nullptr;
}

}  // namespace KorvGame
