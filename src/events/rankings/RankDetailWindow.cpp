// One leaderboard.

#include "events/EventWindow.h"
#include "model/events/RankDataCenter.h"
#include "model/events/RankNotifypublic.h"
#include "ui/LoopTool.h"

namespace KorvGame {

// Draws the page of whichever board RankDataCenter holds at the moment. The window keeps no data
// of its own: the chosen board, the player's place and the number of rows are read anew by
// InitView. On a fresh opening Started calls it; when the window is already open, the mediator
// raises it and calls InitView itself.
class RankDetailWindow : public EventWindow {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
  }
  void Started() override {
    HOTFIX(this);
    InitView();
  }
  void InitView() {
    HOTFIX(this);
    InitTopView();
    InitItemView();
  }

 private:
  void InitTopView() {
    HOTFIX(this);
    // The title and the heading of the values, by RankInfoType from 1.
    constexpr std::pair<const char*, const char*> kHeadings[] = {
        {"LordPower", "PlayerPower"},  {"LordEliminateScore", "EliminateScore"},
        {"LordCastleLv", "Grade"},     {"LordLv", "Grade"},
        {"UnionPower", "PlayerPower"}, {"UnionEliminateScore", "EliminateScore"}};
    const auto* boards = RankDataCenter::Instance();
    // The stored rank counts from 0 and -1 means no place, so 0 is shown as 1.
    Trans()["Top/RankLbl"].SetText(boards->rank == -1
                                       ? UIUtil::XLAT("GoldActivity_Txt05", true, true)
                                       : StrUtil::FormatSafe(UIUtil::XLAT("MyRank", true, true), boards->rank + 1));
    // The lord and union types share one numbering from 1, which is why a single table serves
    // both. Kind 1 reads kHeadings[0], kind 5 reads kHeadings[4], the first union board. A kind
    // outside 1 to 6 leaves both labels as they were.
    const int kind = boards->rankState == RankState::Lord ? int(boards->lordRankType) : int(boards->unionRankType);
    if (kind >= 1 && kind <= std::ssize(kHeadings)) {
      Trans()["Top/NameLabel"].SetText(UIUtil::XLAT(kHeadings[kind - 1].first));
      Trans()["Top/ValDescLbl"].SetText(UIUtil::XLAT(kHeadings[kind - 1].second));
    }
    Trans()["NoDataTip"].SetActiveSelf(boards->GetDataCount() == 0);
    Trans()["NoDataTip"].SetText("[B]" + UIUtil::XLAT("NoDataTip") + "[-]");
  }
  void InitItemView() {
    HOTFIX(this);
    // The list gets the row count alone; its rows fetch their own data by index.
    if (LoopTool* list = Trans()["ScrollView/LoopTool"].loopTool())
      list->Init(RankDataCenter::Instance()->GetDataCount());
  }
};
KORV_COMPONENT(RankDetailWindow)

class RankDetailMediator : public WindowMediator<RankDetailMediator, RankDetailWindow> {
 public:
  RankDetailMediator() { On(RankNotifypublic::SHOW_RANK_DETAIL_WIN, &RankDetailMediator::HandleShowRankDetailWin); }

 private:
  void HandleShowRankDetailWin() {
    HOTFIX(this);
    if (OpenOnce(GameDefine::UIPathDefine::RankDetailPanel, UIMgr::Layer::UI)) return;
    RaiseView();
    if (View()) View()->InitView();
  }
};
KORV_MEDIATOR(RankDetailMediator)

}  // namespace KorvGame
