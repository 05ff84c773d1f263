// All leaderboards, each with the player's own place.

#include "events/EventWindow.h"
#include "model/events/RankNotifypublic.h"
#include "model/events/RankProxy.h"
#include "model/military/PVENotifyPublic.h"

namespace KorvGame {

// Offers six leaderboards and the campaign ranking, with the player's place on each button. The
// show notice merely asks the server; the window is opened or raised by the update notice, which
// also refreshes the places. A click on a board broadcasts its notice, and the mediator's AskFor
// records the choice in RankDataCenter, where RankDetailWindow reads it, and requests the list.
// The campaign button bypasses the mediator and notifies its own window directly.
class RankMainWindow : public EventWindow {
 public:
  // One entry ties together a button, its caption, its place and its notice. The loops over
  // kBoards do the wiring, so a new board needs an entry here, a heading in RankDetailWindow and a
  // kind on the right side of UnionPower for AskFor.
  struct Board {
    RankInfoType kind;
    const char *button, *caption;
    Notice<> chosen;
  };
  static constexpr Board kBoards[] = {
      {RankInfoType::LordPower, "Top/LordPowerRankBtn", "LordPower", Notice<>{"lord_power_rank"}},
      {RankInfoType::LordEliminate, "Top/LordEliminateRankBtn", "LordEliminateScore", Notice<>{"lord_eliminate_rank"}},
      {RankInfoType::LordCastle, "Top/LordCastleRankBtn", "LordCastleLv", Notice<>{"lord_castle_rank"}},
      {RankInfoType::LordLv, "Top/LordLvRankBtn", "LordLv", Notice<>{"lord_lv_rank"}},
      {RankInfoType::UnionPower, "Top/UnionPowerRankBtn", "UnionPower", Notice<>{"union_power_rank"}},
      {RankInfoType::UnionEliminate, "Top/UnionEliminateRankBtn", "UnionEliminateScore",
       Notice<>{"union_eliminate_rank"}},
  };

  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
    // Capturing the board by reference is fine because kBoards is static and outlives the window.
    for (const Board& board : kBoards)
      Trans()[board.button].SetOnClick({this, [this, &board] { Broadcast(board.chosen); }});
    Trans()[kCampaign].SetOnClick([] { Notify(PVENotifyPublic::ShowPveRankRewardWnd, PVERankType::LevelRank); });
  }
  void Started() override {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", "Rank");
    Trans()["Top/LordRibbonSpr/Label"].SetText(UIUtil::XLAT("LordRank", true));
    Trans()["Top/UnionRibbonSpr/Label"].SetText(UIUtil::XLAT("UnionRank", true));
    Trans()["Top/PVERibbonSpr/Label"].SetText(UIUtil::XLAT("Rank_Pve", true));
    for (const Board& board : kBoards) Trans()[board.button]["DescLbl"].SetText(UIUtil::XLAT(board.caption, true));
    Trans()[kCampaign]["DescLbl"].SetText(UIUtil::XLAT("Rank_Stage", true));
    Trans()["RefreshLbl"].SetText(UIUtil::XLAT("Rank_Update_Time"));
  }
  // Kept apart from Started, since the places change with each update while the captions stay.
  void UpdateView() {
    HOTFIX(this);
    for (const Board& board : kBoards) ShowPlace(board.button, board.kind);
    ShowPlace(kCampaign, RankInfoType::PVEWinPass);
  }

 private:
  static constexpr const char* kCampaign = "Top/PVERibbonSpr/PVEWinPassBtn";

  void ShowPlace(const char* button, RankInfoType kind) {
    HOTFIX(this, button, kind);
    // Here -1 also means no place, but other numbers are printed as they come, without the 1 that
    // RankDetailWindow adds.
    const int place = RankDataCenter::Instance()->GetRank(int(kind));
    Trans()[button]["StateBgSpr/StateLbl"].SetText(place == -1 ? UIUtil::XLAT("GoldActivity_Txt05")
                                                               : std::to_string(place));
  }
};
KORV_COMPONENT(RankMainWindow)

class RankMainMediator : public WindowMediator<RankMainMediator, RankMainWindow> {
 public:
  RankMainMediator() {
    On(RankNotifypublic::SHOW_RANK_MAIN_WIN, &RankMainMediator::HandleShowRankMainWin);
    On(RankNotifypublic::UPDATE_RANK_MAIN_WIN, &RankMainMediator::HandleUpdateRankMainWin);
  }

 private:
  void HandleShowRankMainWin() {
    HOTFIX(this);
    RankProxy::Instance()->SendRankChartInfoReq();
  }
  void HandleUpdateRankMainWin() {
    HOTFIX(this);
    // The listeners go on only with a fresh opening; adding them on each update would send several
    // requests for one click.
    if (OpenOnce(GameDefine::UIPathDefine::RankMainPanel, UIMgr::Layer::UI))
      for (auto& board : RankMainWindow::kBoards)
        View()->AddListener(board.chosen, {this, [this, &board] { AskFor(board.kind); }});
    else
      RaiseView();  // it lies below the page of a lord to whom a board has led
    if (View()) View()->UpdateView();
  }
  // The reply doesn't say which board it is.
  void AskFor(RankInfoType kind) {
    HOTFIX(this, kind);
    auto* boards = RankDataCenter::Instance();
    // Relies on the lord kinds being numbered before the union ones: LordLv takes the first
    // branch, UnionPower and UnionEliminate the second. The casts keep the number, which
    // RankDetailWindow later uses to pick its headings. The state is set before the request, so it
    // is in place when the reply comes.
    if (kind < RankInfoType::UnionPower) {
      boards->rankState = RankState::Lord;
      boards->lordRankType = LordRankType(kind);
      RankProxy::Instance()->SendRankChartLordReq(int(kind));
    } else {
      boards->rankState = RankState::Union;
      boards->unionRankType = UnionRankType(kind);
      RankProxy::Instance()->SendRankChartUnionReq(int(kind));
    }
  }
};
KORV_MEDIATOR(RankMainMediator)

}  // namespace KorvGame
