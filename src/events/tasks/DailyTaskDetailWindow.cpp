// How a chore of the day is done, and how far the player is with it.

#include "config/TaskTables.h"
#include "events/EventWindow.h"
#include "model/events/DailyTaskDataCenter.h"
#include "ui/ConstColor.h"
#include "util/Whole.h"

namespace KorvGame {

// Holds no state of its own: the mediator below hands it a table row, and the labels are written
// from that and the count in DailyTaskDataCenter.
class DailyTaskDetailWindow : public EventPopup {
 public:
  void InitWindow(const DailyTaskPB& chore) {
    HOTFIX(this, chore);
    const int done = DailyTaskDataCenter::Instance()->GetDicData(chore.id()), num = chore.num();
    const int64_t points = chore.singlepoints();
    Trans()["BgTex/BG/NoteTitleLabel"].SetText(UIUtil::XLAT("Instruction", true));
    Trans()["BgTex/IconSpr"].SetSpriteName(chore.icon());
    Trans()["BgTex/TitleLbl"].SetText(UIUtil::XLAT(chore.name(), true));
    Trans()["BgTex/BG/FeaturesLbl"].SetText(UIUtil::XLAT(chore.featuresnote()));
    Trans()["BgTex/BG/TaskNoteLbl"].SetText(UIUtil::XLAT(chore.tasknote()));
    Trans()["BgTex/BG/NumLbl"].SetText(Format(UIUtil::XLAT("DailyTask_Txt01"), done, num));
    // A chore worth 5 points, done 2 of 3 times, shows 10 and 15. The points are 64 bits wide, so
    // both products are too.
    Trans()["BgTex/BG/ScoreLbl"].SetText(Format(UIUtil::XLAT("DailyTask_Txt02"), done * points, num * points));
    Trans()["BgTex/ProgressBar"].SetProgressBarValue(Fraction(done, num));
    // The count is widened before it is multiplied, so a large one can't overflow. The division
    // rounds down, so 2 of 3 gives 66%, and a goal of 0 gives 0%.
    Trans()["BgTex/ProgressBar/ProgressLbl"].SetText(
        UIUtil::GetBoldBBCodeString(Format("{0}%", num > 0 ? int64_t(done) * 100 / num : 0)));
    for (auto label : {"BgTex/BG/NumLbl", "BgTex/BG/ScoreLbl"})
      Trans()[label].SetColor(done == num ? ConstColor::LightYellow : ConstColor::LightGray);
  }
};
KORV_COMPONENT(DailyTaskDetailWindow)

class DailyTaskDetailMediator : public WindowMediator<DailyTaskDetailMediator, DailyTaskDetailWindow> {
 public:
  DailyTaskDetailMediator() {
    On(NotifyPublic::SHOW_DAILY_TASK_DETAIL_WINDOW, &DailyTaskDetailMediator::HandleShowDailyTaskDetailWindow);
  }

 private:
  void HandleShowDailyTaskDetailWindow(const DailyTaskTable::Row& chore) {
    HOTFIX(this, chore);
    if (!chore) return;
    OpenOnce(GameDefine::UIPathDefine::DailyTaskDetailPanel, UIMgr::Layer::UI);
    // Runs whether or not the window was already open, so a second chore replaces the first.
    // View() is empty if there is no window to fill.
    if (View()) View()->InitWindow(*chore);
  }
};
KORV_MEDIATOR(DailyTaskDetailMediator)

}  // namespace KorvGame
