/*
 * Shows one activity in a row of a list, chosen by the row's position from two lists of the data
 * manager, with a countdown and a button that opens it. InitView stores the end time, and Count
 * runs the countdown from it; Disabled stops it and Enabled starts it again from the same end
 * time. When the time is up, the row first asks the server for the activities anew and later
 * writes a closing text.
 */
#include "config/ActivityTables.h"
#include "events/EventWindow.h"
#include "model/events/ActivityCneterProxy.h"
#include "model/events/ActivityDataMgr.h"
#include "ui/Countdown.h"
#include "ui/LoopTool.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

// A row for a list of the running activities, followed by the announced ones. No window has such a list at present.
class ActivityItem : public LoopItem {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["activitySetBtn"].SetOnClick({this, &ActivityItem::OnActivityBtn});
  }
  void InitView(int position) override {
    HOTFIX(this, position);
    const auto& running = ActivityDataMgr::Instance()->StartActivitList();
    const auto& announced = ActivityDataMgr::Instance()->NotStartActivityList();
    const bool isRunning = position <= std::ssize(running);
    // Positions start at 1. With three running activities, position 4 gives 0, the first announced
    // one. Position 0 wraps round to a huge size_t, which the next line turns away.
    const size_t at = position - 1 - (isRunning ? 0 : running.size());
    if (at >= (isRunning ? running : announced).size()) return;
    const PB::Proto::ActivityInfo& info = (isRunning ? running : announced)[at];
    activityId = info.activity_id();
    const auto cfg = TableDataMgr::GetTable<ActivityDataTable>()->GetDataById(activityId);
    if (!cfg) return;

    state = isRunning;
    const auto& hours = cfg->duration().kv();
    endTime_ = info.satrt_time() + 1;
    // A running activity ends after its last listed duration: a start of 1000 and a value of 2
    // give 1001 + 7200 = 8201. Without durations it gets 0 and no countdown; an announced one
    // counts to its start.
    if (isRunning) endTime_ = hours.empty() ? 0 : endTime_ + hours.rbegin()->value() * TimeDataMgr::HourSeconds;
    UIUtil::SetBtnGray(Trans()["activitySetBtn"], !isRunning);
    Trans()["nameLbl"].SetText(Format(isRunning ? "[B]{0}({1})[-]" : "{0}({1})", UIUtil::XLAT(cfg->name()),
                                      UIUtil::XLAT(isRunning ? "Ongoing" : "Activity_Txt01")));
    Trans()["iconFrameSpr/iconSpr"].SetSpriteName(cfg->icon());
    Trans()["explainLbl"].SetText(UIUtil::XLAT(cfg->desc()));
    Trans()["remainingTimeLbl"].SetText("");
    Count();
  }
  void Enabled() override {
    HOTFIX(this);
    Count();
  }
  void Disabled() override {
    HOTFIX(this);
    activityTimeInfo.Stop();
  }

 private:
  void Count() {
    HOTFIX(this);
    // Refilling and switching on both lead here, so an earlier countdown must go first, also when
    // no new one follows.
    activityTimeInfo.Stop();
    if (endTime_ != 0)
      activityTimeInfo.Start(endTime_, {this, &ActivityItem::OnActivityTime}, {this, &ActivityItem::OnTimeEnd});
  }
  void OnActivityTime(int secondsLeft) {
    HOTFIX(this, secondsLeft);
    if (secondsLeft > 0)
      Trans()["remainingTimeLbl"].SetText(
          Format("{0}:{1}", UIUtil::XLAT("CountDown"), DataUtil::SecondsFormat(secondsLeft, true)));
  }
  // It asks only once, or a server that is late would be asked without end.
  void OnTimeEnd() {
    HOTFIX(this);
    if (index++ == 0) return ActivityCneterProxy::Instance()->SendActivityListReq();
    Trans()["remainingTimeLbl"].SetText(UIUtil::XLAT(state ? "Activity_Txt01" : "Activity_Txt02"));
  }
  void OnActivityBtn() {
    HOTFIX(this);
    const auto& paths = ActivityDataMgr::Instance()->ActivityPath();
    if (const auto path = paths.find(activityId); path != paths.end()) AppFacade::Instance()->SendByName(path->second);
  }

  bool state = false;  // it runs
  int activityId = 0;
  int endTime_ = 0;  // 0: nothing to count
  Countdown activityTimeInfo;
  int index = 0;  // how often its time has run out
};
KORV_COMPONENT(ActivityItem)

}  // namespace KorvGame
