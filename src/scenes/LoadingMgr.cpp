/*
 * Runs the loading screen: a bar that is counted in steps or set as a fraction, a line of text and
 * two callbacks. LoadingMgr makes the window on demand and passes calls on to it, and InitView
 * begins a new showing. A full bar runs LoadingComplate one frame later and then hides the window,
 * unless a newer showing has begun by then. Updated, meanwhile, starts the music and runs
 * LoadingUpdate.
 */
#include "scenes/LoadingMgr.h"

#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "engine/Log.h"
#include "scenes/SceneMgr.h"
#include "scenes/VersionUpdateMgr.h"
#include "ui/AudioManager.h"
#include "ui/UIMgr.h"
#include "util/ComUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

KORV_COMPONENT(Loading)

// ---- the window ----

constexpr int kDepth = 1999;  // above the game's windows, below message boxes and clouds

void Loading::OnInit() {
  HOTFIX(this);
  Trans().Init({LoadingBar, LoadingBarLabel, LoadingText, LoadingTextLabel});
  Trans().Root().panel()->SetDepth(kDepth);
}

float Loading::BarProgress() const {
  HOTFIX(this);
  return float(_currNum) / float(_totalNum);
}

// totalNum must be above zero, since BarProgress divides by it. Raising views_ makes a completion
// that is still scheduled for the showing before do nothing.
void Loading::InitView(int totalNum, bool isShowText) {
  HOTFIX(this, totalNum, isShowText);
  ++views_;
  isComplete_ = false;
  _totalNum = totalNum;
  _currNum = 0;
  _isPlayMusic = false;
  Trans()[LoadingText].SetActiveSelf(isShowText);
  Trans()[LoadingTextLabel].SetText("");
  SetProgress(BarProgress());
}

void Loading::SetProgress(float progress) {
  HOTFIX(this, progress);
  // Rounds down: a progress of 0.5 with 3 steps is kept as 1.
  _currNum = int(float(_totalNum) * progress);
  Trans()[LoadingBar].SetProgressBarValue(progress);
  Trans()[LoadingBarLabel].SetText(Format("[B]{0:N0}%[/B]", progress * 100));
  // isComplete_ keeps a bar that is set to 1 again in the same frame from scheduling its
  // completion twice.
  if (progress != 1 || isComplete_) return;
  if (!LoadingComplate) return Hide();
  isComplete_ = true;
  TimeDataMgr::Instance()->ExecuteForNextFrame({this, [this, view = views_] {
                                                  if (view == views_) Complete();
                                                }});
}

void Loading::Complete() {
  HOTFIX(this);
  const int view = views_;
  isComplete_ = false;
  // The callback is taken out before it runs, so that it runs once and may set a new one for the
  // next showing.
  std::exchange(LoadingComplate, {})();
  if (view == views_) Hide();  // else it hides the next change already
}

void Loading::SetBarStep(int currNum) {
  HOTFIX(this, currNum);
  // With 4 steps in all and 1 done, a call with 2 makes it 3 and shows 75%.
  const int whole = _currNum += currNum;
  SetProgress(BarProgress());
  _currNum = whole;  // what comes back from a fraction may be one less
}

void Loading::SetLoadingText(const std::string& text) {
  HOTFIX(this, text);
  Trans()[LoadingText].SetActiveSelf(!text.empty());
  Trans()[LoadingTextLabel].SetText(text);
}

void Loading::Updated() {
  HOTFIX(this);
  if (!_isPlayMusic && TableDataMgr::Instance()->TablePreLoadComplete() && VersionUpdateMgr::IsCopycomplete() &&
      SceneMgr::Instance()->CurrSceneType() == SceneType::Start) {
    AudioManager::Instance()->PlaySound(GameSoundEnum::MUSIC_LOADING);
    _isPlayMusic = true;
  }
  // The copy stays alive even if the call itself sets or clears LoadingUpdate.
  const Action update = LoadingUpdate;
  update();
}

// ---- who drives it ----

LoadingMgr::LoadingMgr() {
  HOTFIX_CONSTRUCTED(this);
}

Loading* LoadingMgr::View() {
  HOTFIX(this);
  // The window is kept once it is made, so the template is loaded only while there is none.
  if (_view) return _view.Get();
  SceneObject* asset = ResourceMgr::Instance()->Load<SceneObject>(GameConst::LoadingPanel, LoadType::Resources);
  if (!asset) {
    Engine::Log::Error("Resources Load LoadingPanel Error");
    return nullptr;
  }
  SceneObject* window = asset->Copy(UIMgr::Instance()->uiRoot());
  ComUtil::AttachIdentity(UIMgr::Instance()->uiRoot(), window);
  _view = window->Get<Loading>();
  return _view.Get();
}

void LoadingMgr::InitView(int totalNum, bool isShowText) {
  HOTFIX(this, totalNum, isShowText);
  // View makes the window here. The calls below look only at _view, so they never make one.
  if (!View()) return;
  _view->InitView(totalNum, isShowText);
  _view->Show();
}

void LoadingMgr::SetProgress(float progress) {
  HOTFIX(this, progress);
  if (_view) _view->SetProgress(progress);
}
void LoadingMgr::SetProgress(float progress, const std::string& text) {
  HOTFIX(this, progress, text);
  SetProgress(progress);
  SetLoadingText(text);
}
void LoadingMgr::SetBarStep(int currNum) {
  HOTFIX(this, currNum);
  if (_view) _view->SetBarStep(currNum);
}
void LoadingMgr::SetBarStep(int currNum, const std::string& text) {
  HOTFIX(this, currNum, text);
  SetBarStep(currNum);
  SetLoadingText(text);
}
void LoadingMgr::SetLoadingText(const std::string& text) {
  HOTFIX(this, text);
  if (_view) _view->SetLoadingText(text);
}
void LoadingMgr::SetUIState(bool isShow) {
  HOTFIX(this, isShow);
  if (_view) isShow ? _view->Show() : _view->Hide();
}

}  // namespace KorvGame
