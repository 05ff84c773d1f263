// The corner of the campaign that tells of its contest: the player's place, and how long it lasts.

#include "config/BuildType.h"
#include "config/CityTables.h"
#include "core/GameDefine.h"
#include "engine/Tween.h"
#include "model/military/PVEDataMgr.h"
#include "ui/Countdown.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"

namespace KorvGame {

// What the contest is about.
class PVERankIntroducePopup : public UIPopup {
 public:
  void Set(const std::string& title, const std::string& content) {
    HOTFIX(this, title, content);
    Trans()["Bg/Title/Label"].SetText(title);
    Trans()["Bg/Content"].SetText(content);
  }
};
KORV_COMPONENT(PVERankIntroducePopup)

class PVEChapterWindow : public UIBase {
 public:
  void OnInitEvent() override {
    HOTFIX(this);
    Trans()["RankBtn"].SetOnClick(
        [] { AppFacade::Instance()->SendNotification(PVENotifyPublic::ShowPveRankRewardWnd, PVERankType::ScoreRank); });
    Trans()["Rank/Label/InfoBtn"].SetOnClick([] {
      auto* popup = UIMgr::Instance()->PushUI<PVERankIntroducePopup>("Prefabs/UI/Panel/PVEStage/PVERankIntroducePopup",
                                                                     UIMgr::Layer::UI);
      if (popup) popup->Set(UIUtil::XLAT("Pve_Rank_Activity", true, true), UIUtil::XLAT("Pve_Activity_Desc"));
    });
  }
  void OnPreClose() override {
    HOTFIX(this);
    // The countdown stops before the close is announced, so OnTimer can't write to the labels of a
    // window that is going away.
    left_.Stop();
    Broadcast(PreClose);
  }
  void InitView() {
    HOTFIX(this);
    Trans()["RankBtn/Label"].SetText(UIUtil::XLAT("Pve_Rank", true));
    UpdateView();
  }
  void UpdateView() {
    HOTFIX(this);
    const PVERankVO& contest = PVEDataMgr::Instance()->PVERankData;
    // Rank 0 stands for no place and shows a text instead. Other ranks are shown as they are,
    // unlike in PVERankRewardWnd::UpdateMyRank, which adds 1.
    Trans()["Rank/Label"].SetText(StrUtil::FormatSafe(
        UIUtil::XLAT("MyRank"), contest.Rank ? std::to_string(contest.Rank) : UIUtil::XLAT("GoldActivity_Txt05")));
    if (auto* glow = Trans()["RankBtn/LightSpr"].GetComponent<Engine::RotationTween>())
      glow->SetEnabled(contest.IsActivity);
    // Started again at each update, because new data may bring another end time or turn the
    // contest on or off.
    left_.Start(contest.ActivityTime, {this, &PVEChapterWindow::OnTimer});
  }

 private:
  void OnTimer(int left) {
    HOTFIX(this, left);
    // Both conditions are needed for green. With 90 seconds left and no contest running, the
    // "ready" text counts down in red; at 0 the text is red and without a time, even if IsActivity
    // is still set.
    const bool isRunning = left >= 1 && PVEDataMgr::Instance()->PVERankData.IsActivity;
    std::string state = UIUtil::XLAT(isRunning ? "Pve_Open_Activity" : "Pve_Ready_Activity");
    if (left >= 1) state = Format("{0}:{1}", state, DataUtil::SecondsFormat(left, true));
    Trans()["State/Label"].SetText(ToColor(state, isRunning ? "5eff02" : "ff4b4b"));
  }

  Countdown left_;
};
KORV_COMPONENT(PVEChapterWindow)

class PVEChapterMediator : public WindowMediator<PVEChapterMediator, PVEChapterWindow> {
 public:
  PVEChapterMediator() {
    On(PVENotifyPublic::ShowPVEChapterWindow, &PVEChapterMediator::HandleShow);
    On(PVENotifyPublic::UpdatePVEChapterData, &PVEChapterMediator::HandleUpdate);
    On(PVENotifyPublic::LeaderboardPush, &PVEChapterMediator::HandleLeaderboardPush);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    const auto prison = TableDataMgr::GetTable<BuildTable>()->GetData(int(BuildType::Prison));
    // The campaign opens at the castle level that the building table gives for the prison. If that
    // is 5, a castle of level 4 gets the toast and one of level 5 gets the window. A missing table
    // row counts as 0 and so bars nobody.
    if (const int level = prison ? prison->initbuildunlock() : 0; UserDataMgr::Instance()->CastleLv() < level)
      return UIMgr::Instance()->Toast(StrUtil::FormatSafe(UIUtil::XLAT("PVE_unlock_p1_tips"), level));
    OpenOnce(GameDefine::UIPathDefine::PVESChapterPanel, UIMgr::Layer::UI);
    // Runs for a window that was already open too, so showing it again refreshes its figures.
    if (View()) View()->InitView();
  }
  void HandleUpdate() {
    HOTFIX(this);
    // Updates arrive whether or not the window is open; without one there is nothing to draw.
    if (View()) View()->UpdateView();
  }
  void HandleLeaderboardPush(const PB::Proto::PVELeaderboardPush& push) {
    HOTFIX(this, push);
    // The data must be stored first, because UpdateView takes no argument and reads PVERankData
    // from the manager. The push is kept even while the window is closed, and the next opening
    // shows it.
    PVEDataMgr::Instance()->UpdateActInfo(push);
    HandleUpdate();
  }
};
KORV_MEDIATOR(PVEChapterMediator)

}  // namespace KorvGame
