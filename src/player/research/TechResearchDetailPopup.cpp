// A technology that is being researched, with the ways to hurry it; or one that is complete.

#include <cmath>

#include "core/Facade.h"
#include "core/GameDefine.h"
#include "model/military/TroopsInfo.h"
#include "model/player/Tech.h"
#include "model/player/TechMgr.h"
#include "model/player/TechNotifyPublic.h"
#include "player/PlayerWindow.h"
#include "player/research/TechPopup.h"
#include "protocol/CityRecords.pb.h"
#include "ui/Countdown.h"
#include "ui/Helper.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/TimeDataMgr.h"
#include "util/Whole.h"

namespace KorvGame {

class TechResearchDetailPopup : public TechPopup {
 public:
  static constexpr Notice<> CoinBtnClick{"CoinBtnClick"}, PropBtnClick{"PropBtnClick"};

  void OnInit() override {
    HOTFIX(this);
    Trans()["popBg/ingNode/nextLvLab"].SetText(UIUtil::XLAT("Next_level"));
    Trans()["popBg/ingNode/propAcceBtn/propAcceBtnLab"].SetText(UIUtil::XLAT("SpeedDaoju", true, true));
    Trans()["popBg/ingNode/coinAcceBtn/coinAcceBtnLab"].SetText(UIUtil::XLAT("Tech_AtOnce", true, true));
    Trans()["popBg/fullNode"].SetText(UIUtil::XLAT("Max_Level"));
    Relay("popBg/ingNode/coinAcceBtn", CoinBtnClick);
    Relay("popBg/ingNode/propAcceBtn", PropBtnClick);
  }
  void OnPreClose() override {
    HOTFIX(this);
    remainTime.Stop();  // its end would close a window once more
    TechPopup::OnPreClose();
  }
  // One that isn't complete needs its time.
  void RefreshView(const Tech& tech, const Progress* progress) {
    HOTFIX(this, tech, progress);
    const bool isFull = tech.state == TechState::Full;
    Trans()["popBg/fullNode"].SetActiveSelf(isFull);
    for (const char* node : {"popBg/ingNode", "popBg/UpgradeArrow", "popBg/NextLevel"})
      Trans()[node].SetActiveSelf(!isFull);
    ShowTech(tech, "popBg/ingNode/nextLvValueLab");
    // Stopping matters as much as not starting: a countdown left from an earlier call would still
    // pop this window at its end.
    if (isFull || !progress) return remainTime.Stop();
    // The total is copied into the callback, so the ticks don't depend on the Progress record,
    // which this popup gets as a bare pointer and doesn't own.
    const auto show = [this, total = progress->total_time()](int left) {
      Trans()["popBg/ingNode/progress/timeLabel"].SetText(DataUtil::SecondsFormat(left, true));
      // The bar grows with the time spent: with a total of 600 and 150 left it gets 450 of 600.
      Trans()["popBg/ingNode/progress"].SetProgressBarValue(Fraction(total - left, total));
      // The price falls as the time runs down and is rounded up, so 2.1 shows as 3. The cast to an
      // integer keeps decimals out of the text.
      Trans()["popBg/ingNode/coinAcceBtn/coinNumLab"].SetText(
          std::to_string(int64_t(std::ceil(Helper::GetTimeExchangeGoldCoin(left)))));
    };
    // When the time is up the popup closes itself, without waiting for a notification.
    remainTime.Start(EndOf(progress->begin_time(), progress->total_time()), {this, show},
                     {this, [this] { UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI); }});
  }

 private:
  Countdown remainTime;
};
KORV_COMPONENT(TechResearchDetailPopup)

class TechResearchDetailMediator : public WindowMediator<TechResearchDetailMediator, TechResearchDetailPopup> {
 public:
  TechResearchDetailMediator() {
    On(TechNotifyPublic::ShowResearchDetailPopup, &TechResearchDetailMediator::OpenWindow);
    On(TechNotifyPublic::RefreshResearchDetail, &TechResearchDetailMediator::RefreshView);
  }

 private:
  // The id is stored first because Show looks the technology up by it. Show runs whatever OpenOnce
  // returns, while the button handlers are attached just when it returns true.
  void OpenWindow(int id, const std::shared_ptr<const Progress>& progress) {
    HOTFIX(this, id, progress);
    techId = id;
    if (OpenOnce(GameDefine::UIPathDefine::TechResearchDetailPopup, UIMgr::Layer::UI)) {
      Hear(TechResearchDetailPopup::CoinBtnClick, &TechResearchDetailMediator::OnCoinBtn);
      Hear(TechResearchDetailPopup::PropBtnClick, &TechResearchDetailMediator::OnPropBtn);
    }
    Show(progress);
  }
  // The running research may be another technology. If the popup shows 12 while 15 is running,
  // that time isn't passed on, and 12 stays open just if it has its own progress or is complete.
  void RefreshView() {
    HOTFIX(this);
    const auto [id, working] = TechMgr::Instance()->GetResearchingInfo();
    Show(id == techId ? working : nullptr);
  }
  // The technology's own time holds over the university's. With neither there is nothing to wait for.
  void Show(const std::shared_ptr<const Progress>& otherwise) {
    HOTFIX(this, otherwise);
    if (!View()) return;
    const auto tech = TechMgr::Instance()->GetTech(techId);
    // Kept in a field so that the buttons work with the same record the view was drawn from, and
    // so that the record outlives the bare pointer given to the view.
    workProgress = tech && tech->progress ? tech->progress : otherwise;
    if (tech && (workProgress || tech->state == TechState::Full))
      View()->RefreshView(*tech, workProgress.get());
    else
      CloseView();
  }
  // The seconds left are worked out at the click from the server's clock: an end at 1000 and a
  // time of 940 send 60. For a complete technology without a record the click does nothing.
  void OnCoinBtn() {
    HOTFIX(this);
    if (workProgress)
      SendNotification(
          TechNotifyPublic::GOLD_FINISH_RESEARCH,
          EndOf(workProgress->begin_time(), workProgress->total_time()) - TimeDataMgr::Instance()->ServerTime());
  }
  void OnPropBtn() {
    HOTFIX(this);
    if (workProgress) SendNotification(TechNotifyPublic::RESEARCH_PROP_ACCE, techId, *workProgress);
  }

  int techId = 0;
  std::shared_ptr<const Progress> workProgress;
};
KORV_MEDIATOR(TechResearchDetailMediator)

}  // namespace KorvGame
