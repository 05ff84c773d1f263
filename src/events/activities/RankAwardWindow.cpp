/*
 * Lists the rewards that each band of ranking places wins, for the ranking named by the static
 * rankAward. On its notice the mediator opens the window, then passes it the number of bands and
 * the caption. The list makes its rows from that count, and each row looks its band up again by
 * index. Count and rows both go through RankingBands, so they match only while rankAward and the
 * current stage stay the same.
 */
#include "events/activities/RankAwardWindow.h"

#include "config/GoldActivityTables.h"
#include "events/activities/BoxShowItem.h"
#include "model/events/ActivityDataMgr.h"
#include "model/events/ActivityNotifyPublic.h"
#include "ui/LoopTool.h"

namespace KorvGame {
namespace {

// Only the stage ranking depends on the current subactivity; every other mode looks its rows up
// with stage 0.
GoldActivityRewardTable::Rows RankingBands() {
  const GoldActivityBoxType mode = RankAwardMediator::rankAward;
  const int stage = ActivityDataMgr::Instance()->MyGoldActivityInfo().subactivity();
  return TableDataMgr::GetTable<GoldActivityRewardTable>()->GetDataByState(
      int(mode), mode == GoldActivityBoxType::SubRankingReward ? stage : 0, 0);
}

}  // namespace

// A band of places and its first six rewards.
class RankAwardItem : public LoopItem {
 public:
  void InitView(int index) override {
    HOTFIX(this, index);
    const auto bands = RankingBands();
    // Rows count from 1, so index 1 reads bands[0]. The upper check covers a list that is longer
    // than the bands found now.
    if (index < 1 || index > std::ssize(bands)) return;
    const GoldActivityRewardPB& band = *bands[index - 1];
    const auto& places = band.requiredranking();
    // Places {4, 10} give "No.4-10", while {1} and {1, 1} both give "No.1". A band without places
    // shows 0.
    const int first = places.empty() ? 0 : places[0], last = places.size() < 2 ? first : places[1];
    Trans()["No1Spr/No1Lbl"].SetText(Format(first == last ? "No.{0}" : "No.{0}-{1}", first, last));
    for (int i = 0; i < 6; ++i) {
      // The first slot has no number in its name: "boxShowitem", then "boxShowitem1" to
      // "boxShowitem5".
      const UITransform& slot = Trans()["Grid/boxShowitem" + (i ? std::to_string(i) : "")];
      slot.SetActiveSelf(i < band.reward().items_size());
      // A slot without a reward was switched off just above, so testing activeSelf also keeps
      // items(i) within range.
      if (auto* cell = slot.GetComponent<BoxShowItem>(); cell && slot.activeSelf())
        cell->UpdateView(band.reward().items(i));
    }
  }
};
KORV_COMPONENT(RankAwardItem)
KORV_COMPONENT(RankAwardWindow)

void RankAwardWindow::OnInit() {
  HOTFIX(this);
  BindTitleBar("bgTex/Top");
}

void RankAwardWindow::Started() {
  HOTFIX(this);
  SetTitleName("bgTex/Top/NameLabel", "GoldActivity_ActivityReward");
  Trans()["bgTex/bottom/hintLbl"].SetText(UIUtil::XLAT("GoldActivity_Txt01"));
}

void RankAwardWindow::Refresh(int count) {
  HOTFIX(this, count);
  if (LoopTool* list = Trans()["bgTex/Body/Scroll View/LoopTool"].loopTool()) list->Init(count);
}

void RankAwardWindow::UpdateTitle(GoldActivityBoxType type) {
  HOTFIX(this, type);
  const UITransform& caption = Trans()["bgTex/Body/titleSpr/titleLbl"];
  // Any type other than these two leaves the caption as it was.
  if (type == GoldActivityBoxType::TotalRankingReward) caption.SetText(UIUtil::XLAT("GoldActivity_Total_Reward", true));
  if (type == GoldActivityBoxType::SubRankingReward) caption.SetText(UIUtil::XLAT("GoldActivity_StageReward", true));
}

KORV_MEDIATOR(RankAwardMediator)

RankAwardMediator::RankAwardMediator() {
  On(ActivityNotifyPublic::SHOW_ACTIVITY_RANK_AWARD_WIN, &RankAwardMediator::OpenWnd);
}

void RankAwardMediator::OpenWnd() {
  HOTFIX(this);
  OpenOnce(GameDefine::UIPathDefine::RankAwardPanel, UIMgr::Layer::UI);
  ShowAwardGoods();
}

void RankAwardMediator::ShowAwardGoods() {
  HOTFIX(this);
  // This method is public and can be called while no window is open.
  if (!View()) return;
  View()->Refresh(int(RankingBands().size()));
  View()->UpdateTitle(rankAward);
}

}  // namespace KorvGame
