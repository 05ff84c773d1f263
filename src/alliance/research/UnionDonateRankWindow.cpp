// Who has donated most: today, this week, and ever. Each list is asked for once while the window is open.

#include "alliance/UnionWindow.h"
#include "model/alliance/UnionDonateRankProxy.h"
#include "state/UserDataMgr.h"
#include "ui/LoopTool.h"
#include "util/DataUtil.h"
#include "widgets/Tabs.h"

namespace KorvGame {

// Shows the alliance's donors ranked for one period at a time. A toggle raises clickToggleBtn, the
// mediator selects that period in UnionDonateRankProxy, and the window and its rows read the list
// back from there; no ranking is handed over directly. The selected period is therefore shared
// state and has to be set before Refresh. Replies come through OnRankData, which redraws whatever
// period is selected at that moment.
class UnionDonateRankItem : public LoopItem {
 public:
  void InitView(int index) override {
    HOTFIX(this, index);
    // Rows count from 1 and the proxy's entries from 0, so the row for place 1 reads entry 0.
    const auto* entry = UnionDonateRankProxy::Instance()->GetItemDataByIndex(index - 1);
    if (!entry) return;
    Trans()["RankLbl"].SetText(std::to_string(index));
    // The name is escaped because the label reads markup: a bracketed tag inside a name would
    // otherwise change how the row looks.
    Trans()["NameLbl"].SetText(Format("[B]{0}[-]", EscapeMarkup(entry->player_name())));
    Trans()["DonateLbl"].SetText(DataUtil::NumberFormat(entry->score()));
    ShowPortrait(Trans()["IconSpr"], entry->icon_id(), "UnionDonateRankItem SetViewData() No Find Icon Data! {0}");
    // A place that has a cup shows it instead of the number and the flag, so the two groups are
    // switched in opposite directions.
    const bool hasCup = ShowCup(Trans()["CupSpr"], index);
    for (auto node : {"RankLbl", "FlagSpr"}) Trans()[node].SetActiveSelf(!hasCup);
    Trans()["Tip"].SetActiveSelf(UserDataMgr::Instance()->IsSelf(entry->user_id()));
  }
};
KORV_COMPONENT(UnionDonateRankItem)

class UnionDonateRankWindow : public UnionFullScreen {
 public:
  static constexpr Notice<UnionDonateRankType> clickToggleBtn{"clickToggleBtn"};

  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("Top", "UnionDonateRank");
    Caption(Trans()["Head/DonateLbl"], "DonateValue");
    InitPeriod("Toggle/Daily", "EveryDay", UnionDonateRankType::Daily);
    InitPeriod("Toggle/Weekly", "EveryWeek", UnionDonateRankType::Weekly);
    InitPeriod("Toggle/History", "History", UnionDonateRankType::History);
  }
  void Refresh() {
    HOTFIX(this);
    const auto* ranking = UnionDonateRankProxy::Instance();
    if (LoopTool* list = Trans()["ScrollView/LoopTool"].loopTool()) list->Init(ranking->GetDonateRankDataCount());
    const int place = ranking->GetSelfRank();
    // GetSelfRank gives -1 for a player without a place; the text set on the next line is then
    // hidden.
    Trans()["Head/MyRankLbl"].SetActiveSelf(place != -1);
    Trans()["Head/MyRankLbl"].SetText(Format(UIUtil::XLAT("MyRank"), place));
  }

 private:
  void InitPeriod(const char* toggle, const char* key, UnionDonateRankType period) {
    HOTFIX(this, toggle, key, period);
    Tabs::Bind(Trans()[toggle], key, {this, [this, period] { Broadcast(clickToggleBtn, period); }}, CaptionStyle::Bold);
  }
};
KORV_COMPONENT(UnionDonateRankWindow)

class UnionDonateRankMediator : public WindowMediator<UnionDonateRankMediator, UnionDonateRankWindow> {
 public:
  UnionDonateRankMediator() {
    On(UnionNotifyPublic::SHOW_UNION_DONATE_RANK_WINDOW, &UnionDonateRankMediator::OpenWindow);
    On(UnionNotifyPublic::UPDATE_UNION_DONATE_RANK_DATA, &UnionDonateRankMediator::OnRankData);
  }

 private:
  void OpenWindow() {
    HOTFIX(this);
    // The listener is added only when OpenOnce reports a fresh opening. The rest runs for a window
    // that is already open too, so a repeated notice starts over with empty lists.
    if (OpenOnce("Prefabs/UI/Panel/Union/UnionDonateRank Panel", UIMgr::Layer::UI))
      Hear(UnionDonateRankWindow::clickToggleBtn, &UnionDonateRankMediator::OnPeriod);
    auto* ranking = UnionDonateRankProxy::Instance();
    ranking->ResetRankType();
    ranking->UnionDonateRankDic.clear();
    mDataStateDict.clear();
    ranking->SendUnionDonateRankReq(UnionDonateRankType::Daily);
  }
  void OnRankData(UnionDonateRankType period) {
    HOTFIX(this, period);
    mDataStateDict[period] = true;
    if (View()) View()->Refresh();
  }
  // Until its list has come, a period shows as empty.
  void OnPeriod(const UnionDonateRankType& period) {
    HOTFIX(this, period);
    // Refresh takes no period and reads the proxy's selected one, so the selection must come
    // first.
    UnionDonateRankProxy::Instance()->SetRankType(period);
    View()->Refresh();
    // Indexing adds a missing period as false, so a first visit asks the server. Once OnRankData
    // has set it to true, coming back uses the list already held.
    if (!mDataStateDict[period]) UnionDonateRankProxy::Instance()->SendUnionDonateRankReq(period);
  }

  std::map<UnionDonateRankType, bool> mDataStateDict;  // whether its list has come
};
KORV_MEDIATOR(UnionDonateRankMediator)

}  // namespace KorvGame
