// The film before the prologue. The server hears how far it was watched.

#include "config/PlayerTables.h"
#include "config/TaskTables.h"
#include "engine/Audio.h"
#include "events/EventWindow.h"
#include "model/events/NewbieGuideProxy.h"
#include "scenes/SceneMgr.h"
#include "ui/AudioManager.h"

namespace KorvGame {

// Plays the opening film and tells the server how far it got. The mediator opens the window,
// pauses the music and calls InitView, which starts the player; from then on its callbacks and
// Updated drive everything. The film's end, the skip button and a missing player all lead to
// OnLoopPointReached, whose VideoReached notice makes the mediator close the view. The music comes
// back in OnPreClose.
class NewbieVideoWindow : public EventWindow {
 public:
  static constexpr Notice<> VideoReached{"VideoReached"};

  void OnInit() override {
    HOTFIX(this);
    _videoplayer = Trans()["Video"].GetComponent<FilmPlayer>();
    Trans()["SkipBtn"].SetOnClick({this, &NewbieVideoWindow::OnSkipBtnClick});
  }

  void InitView() {
    HOTFIX(this);
    // Without a player the film counts as watched, so the guide still goes on.
    if (!_videoplayer) return OnLoopPointReached();
    // A second show request during the film must not restart it or add the handlers twice.
    if (_videoplayer->IsPlaying()) return;
    Trans()["SkipBtn/Label"].SetText(UIUtil::XLAT("SkipVideo", true, true));
    // Both handlers are added before Prepare, so neither event can slip by unheard.
    _videoplayer->onPrepared.Add({this, &NewbieVideoWindow::OnPrepareCompleted});
    _videoplayer->onEnd.Add({this, &NewbieVideoWindow::OnLoopPointReached});
    _videoplayer->Prepare();
    _videoplayer->Play();
  }

  void Updated() override {
    HOTFIX(this);
    if (!_videoplayer || !_videoplayer->IsPlaying()) return;
    _currTime = int(_videoplayer->Position());
    // Updated runs many times within one second, hence the check against _lastTime. At 12.7 s
    // nothing is sent; at 15.2 s 915 goes out, and at 15.6 s it is held back. Second 0 equals the
    // initial _lastTime, so the start is left to OnPrepareCompleted.
    if (_currTime % 5 != 0 || _currTime == _lastTime) return;
    _lastTime = _currTime;
    NewbieGuideProxy::Instance()->SendNewbieGuideReq(kBegun + _currTime);
  }

 private:
  // Reports are kBegun plus a multiple of 5, so they end in 0 or 5 and can't be mistaken for
  // kOver.
  static constexpr int kBegun = 900, kOver = 999;

  void OnPrepareCompleted() {
    HOTFIX(this);
    NewbieGuideProxy::Instance()->SendNewbieGuideReq(kBegun);
    _croutine = StartRoutine(ShowSubtitles());
  }

  Routine ShowSubtitles() {
    HOTFIX_ROUTINE(this);
    const auto lines = TableDataMgr::GetTable<VideoTimeLineTable>()->GetAllData();
    float mark = 0;
    for (auto& line : lines) {
      // Waits are relative to the end of the line before. Lines at 2 to 5 and 7 to 9 seconds wait
      // 2, 3, 2 and 2. The rows must therefore come in order of time and not overlap.
      co_await Seconds{line->starttime() - mark};
      Trans()["Label"].SetText(UIUtil::XLAT(line->key()));
      co_await Seconds{line->endtime() - line->starttime()};
      Trans()["Label"].SetText("");
      mark = line->endtime();
    }
  }

  void OnSkipBtnClick() {
    HOTFIX(this);
    OnLoopPointReached();
  }

  void OnLoopPointReached() {
    HOTFIX(this);
    NewbieGuideProxy::Instance()->SendNewbieGuideReq(kOver);
    // The subtitles run on their own clock, so they have to be stopped apart from the film.
    _croutine.Stop();
    if (_videoplayer) _videoplayer->Stop();
    // Cleared before the broadcast, as the mediator closes the window in answer to it; Updated
    // then has nothing more to report.
    _videoplayer = nullptr;
    Broadcast(VideoReached);
  }

  Ref<FilmPlayer> _videoplayer;
  RoutineHandle _croutine;
  int _currTime = 0, _lastTime = 0;  // whole seconds: now, and at the last report
};
KORV_COMPONENT(NewbieVideoWindow)

class NewbieVideoMediator : public WindowMediator<NewbieVideoMediator, NewbieVideoWindow> {
 public:
  NewbieVideoMediator() { On(NotifyPublic::SHOW_NEWBIEVIDEO, &NewbieVideoMediator::HandleShowNewbieVideoWindow); }

  // Also when a lost line takes the film away.
  void OnPreClose() override {
    HOTFIX(this);
    AudioManager::Instance()->PlayMusicSound();
    WindowMediator::OnPreClose();
  }

 private:
  void HandleShowNewbieVideoWindow() {
    HOTFIX(this);
    // The listener is added only on a fresh opening, so a repeated notice doesn't make one ending
    // count twice.
    if (OpenOnce(GameDefine::UIPathDefine::NewbiVideoPanel, UIMgr::Layer::NewbieGuide))
      Hear(NewbieVideoWindow::VideoReached, &NewbieVideoMediator::OnVideoReached);
    if (!View()) return;
    AudioManager::Instance()->PauseMusicSound();
    View()->InitView();
  }

  // The first lesson plays in the prologue alone.
  void OnVideoReached() {
    HOTFIX(this);
    if (!View()) return;
    CloseView(UIMgr::Layer::NewbieGuide);
    if (SceneMgr::Instance()->CurrSceneType() == SceneType::MapGuide) SendNotification(NotifyPublic::CUSTOM_GUIDE, 1);
  }
};
KORV_MEDIATOR(NewbieVideoMediator)

}  // namespace KorvGame
