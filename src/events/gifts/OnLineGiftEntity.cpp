/*
 * Shows a timed gift either under its countdown or ready for harvest, and asks the server for it
 * when it is tapped. The timer subscription lasts from Enabled to Disabled. Each tick first brings
 * the TimeInfo taken from GiftBagDataMgr up to date and then picks the look from it. Taps come in
 * as text messages through Receive and are judged by that same TimeInfo, so the look and the right
 * to draw rest on one state.
 */
#include "core/Subscriptions.h"
#include "engine/SceneParts.h"
#include "model/events/GiftBagDataMgr.h"
#include "model/events/GiftBagProxy.h"
#include "net/NetSocketMgr.h"
#include "protocol/GiftBag.pb.h"
#include "util/DataUtil.h"

namespace KorvGame {

// The gift that stands in the city: wrapped, under its countdown, or ready to be taken.
class OnLineGiftEntity : public Component {
 public:
  void Created() override {
    HOTFIX(this);
    _normal = Object()->Find("Model/Normal");
    _harvest = Object()->Find("Model/Harvest");
    _progress = Object()->Find("Model/ProgressPos/Progress");
    if (const SceneObject* time = Object()->Find("Model/ProgressPos/Progress/Time")) _time = time->Get<SceneText>();
  }
  void Enabled() override {
    HOTFIX(this);
    clock_.Add(TimeDataMgr::Instance()->OnTimerEvent, {this, &OnLineGiftEntity::OnTimer});
    // Runs one tick by hand, so that the look is right at once and doesn't wait for the next timer
    // event.
    OnTimer({TimeDataMgr::Instance(), &TimeDataMgr::GetProgress});
  }
  void Disabled() override {
    HOTFIX(this);
    clock_.Clear();
  }
  bool Receive(std::string_view message) override {
    HOTFIX(this, message);
    if (message != "OnClickOnLineGift") return false;
    OnClickOnLineGift();
    return true;
  }
  void OnClickOnLineGift() {
    HOTFIX(this);
    // A start time of 0 blocks the draw even if the time counts as ended. The last test keeps a
    // second tap from sending the request again while one is open.
    if (_timeInfo->StartTime() != 0 && _timeInfo->IsTimeEnd() && !Net::IsOpen<PB::Proto::OnLineGiftDrawReq>())
      GiftBagProxy::Instance()->SendOnlineGiftDrawReq();
  }

 private:
  void OnTimer(TimerProgress progress) {
    HOTFIX(this, progress);
    // Must come before the look is chosen, because IsTimeEnd and RemainTime are read from what
    // this call leaves behind.
    progress(_timeInfo.get());
    _timeInfo->IsTimeEnd() ? ShowHervest() : ShowNormal();
  }
  void ShowHervest() {
    HOTFIX(this);
    ShowLook(true);
  }
  void ShowNormal() {
    HOTFIX(this);
    ShowLook(false);
    if (_time) _time->SetText(DataUtil::SecondsFormat(_timeInfo->RemainTime(), true));
  }
  void ShowLook(bool isReady) {
    HOTFIX(this, isReady);
    if (_normal) _normal->SetActive(!isReady);
    if (_progress) _progress->SetActive(!isReady);
    if (_harvest) _harvest->SetActive(isReady);
  }

  Ref<SceneObject> _normal, _harvest, _progress;
  Ref<SceneText> _time;
  const std::shared_ptr<TimeInfo> _timeInfo = GiftBagDataMgr::Instance()->onLineTimeInfo;
  Subscriptions clock_;
};
KORV_COMPONENT(OnLineGiftEntity)

}  // namespace KorvGame
