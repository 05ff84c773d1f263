// The great deeds: five stages, each with its own way to score, three chests for the player and three for his alliance,
// and two rankings. The template's toggles switch the pages.

#include <algorithm>

#include "config/GoldActivityTables.h"
#include "config/PlayerTables.h"
#include "events/activities/RankAwardWindow.h"
#include "model/events/ActivityCentricProxy.h"
#include "model/events/ActivityDataMgr.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/events/GiftBagNotifyPublic.h"
#include "state/UserDataMgr.h"
#include "ui/Countdown.h"
#include "ui/LoopTool.h"
#include "util/Whole.h"
#include "widgets/Captions.h"
#include "widgets/Nodes.h"

namespace KorvGame {
namespace {

// Runs the window of the deeds from the last answer in ActivityDataMgr, which the functions here
// read anew instead of keeping copies. Showing the window only sends a request; the answer's
// notice opens it and fills the title, the countdown and the page of points. That page works out
// the state of each chest, writes it back to the store and hands a tapped chest to another window
// by a notice. The rankings are asked for when their tab is tapped and drawn when their own
// answers come.
const PB::Proto::GoldActivityResp& OwnDeeds() {
  return ActivityDataMgr::Instance()->MyGoldActivityInfo();
}

// Looked up at each call, so the rules follow the stage of the last answer. A stage without rows
// gives an empty list.
GoldActivityTable::Rows ScoringRules() {
  return TableDataMgr::GetTable<GoldActivityTable>()->GetDataByState(OwnDeeds().subactivity());
}

}  // namespace

// One way to score today.
class MyIntegralItem : public LoopItem {
 public:
  void InitView(int index) override {
    HOTFIX(this, index);
    const auto rules = ScoringRules();
    // The list counts from 1, the rules from 0. The stage can change while rows are on show, so an
    // index beyond the rules leaves the row alone.
    if (index < 1 || index > std::ssize(rules)) return;
    const GoldActivityPB& rule = *rules[index - 1];
    // The table holds points in thousandths: 5000 is shown as 5.
    Trans()["describeLbl"].SetText(Format(UIUtil::XLAT(rule.desc()), rule.targetnumber(), rule.targetpoint() / 1000));
  }
};
KORV_COMPONENT(MyIntegralItem)

// A plainer row for the whole ranking, which takes no taps. The template has AllianceRankItem there.
class GoldTotalRankItem : public LoopItem {
 public:
  void InitView(int index) override {
    HOTFIX(this, index);
    const auto& ranking = ActivityDataMgr::Instance()->GoldTotalActivityRankInfo();
    if (index < 1 || index > std::ssize(ranking)) return;
    const PB::Proto::GoldActivityInfo& lord = ranking[index - 1];
    // A rank with a cup hides its number; the text is set all the same, so a reused row has the
    // right one when the label returns.
    const bool hasCup = ShowCup(Trans()["rankNumSpr"], lord.rank());
    Trans()["rankNumLbl"].SetActiveSelf(!hasCup);
    Trans()["rankNumLbl"].SetText(Format("[B]{0}[-]", lord.rank()));
    // The player's own row is found by comparing ranks, not names.
    Trans()["markSpr"].SetActiveSelf(lord.rank() == ActivityDataMgr::Instance()->MyGoldTotalRank());
    ShowPortrait(Trans()["headIconSpr"], lord.icon());
    // The label reads tags such as [b], so the name is escaped, or a lord could format the row by
    // what he calls himself.
    Trans()["nameLbl"].SetText(Format("[b]{0}[-]", EscapeMarkup(lord.name())));
    Trans()["integralNumLbl"].SetText(std::to_string(lord.integral()));
  }
};
KORV_COMPONENT(GoldTotalRankItem)

// ---- the page of points ----

class GoldActivityContainer : public UIBase {
 public:
  void OnInit() override;
  void Started() override;
  void UpdateView(Panel* rootPanel, Widget* bgTex);
  void UpdateBox(int box_id);  // it was claimed
  void Refresh(int count);
  void ShowOrHideEffects(bool show);

 private:
  // The player's bar or his alliance's; the nodes of the second have "union" before their names.
  struct Bar {
    // Tells the bars apart: it picks the rows of the table, the points to compare with and the
    // list of states in the store.
    GoldActivityBoxType kind;
    std::string prefix;
    GoldActivityRewardTable::Rows rewards;  // three, or none when the table doesn't suit
  };

  UITransform& BarNode(const Bar& bar);
  UITransform Holder(const Bar& bar, int i);
  UITransform Box(const Bar& bar, int i);
  void ShowBar(Bar& bar, int level, int points);
  void BoxPosition(const Bar& bar);
  void UpdateBoxView();
  int StateOf(const Bar& bar, int i) const;
  void SetState(const Bar& bar, int i, int state);
  void OnBoxBtn(const Bar& bar, int i);

  // The player's bar is first and the alliance's second; UpdateView and BoxPosition count on that
  // order. The tap handlers hold references to these elements, so they have to stay in place as
  // long as the page lives.
  Bar bars_[2] = {{GoldActivityBoxType::StageAward, "", {}}, {GoldActivityBoxType::UnionStageAward, "union", {}}};
  Ref<Panel> rootPanel_;
  Ref<Widget> bgTex_;
};
KORV_COMPONENT(GoldActivityContainer)

UITransform& GoldActivityContainer::BarNode(const Bar& bar) {
  HOTFIX(this, bar);
  return Trans()[Format("Scroll View/con/{0}progress", bar.prefix)];
}

UITransform GoldActivityContainer::Holder(const Bar& bar, int i) {
  HOTFIX(this, bar, i);
  return BarNode(bar)[Format("{0}jiantou0{1}", bar.prefix, i + 1)];
}

UITransform GoldActivityContainer::Box(const Bar& bar, int i) {
  HOTFIX(this, bar, i);
  // For the first chest of the alliance the path is unionprogress, unionjiantou01,
  // uniontreasureBox01; the player's has the same names without "union". Chests count from 0 in
  // the code and from 1 in the template.
  return Holder(bar, i)[Format("{0}treasureBox0{1}", bar.prefix, i + 1)];
}

void GoldActivityContainer::OnInit() {
  HOTFIX(this);
  // The handlers are set once, before there are any rewards. They keep only the bar and the index,
  // and OnBoxBtn looks up the reward at the tap.
  for (const Bar& bar : bars_)
    for (int i = 0; i < 3; ++i) Box(bar, i).SetOnClick({this, [this, &bar, i] { OnBoxBtn(bar, i); }});
}

void GoldActivityContainer::Started() {
  HOTFIX(this);
  // Cuts the text at its own colon and adds a plain one, so that the number's label can follow.
  const auto caption = [](const char* key) { return UIUtil::BeforeColon(key) + ":"; };
  Trans()["Scroll View/con/bottomBorderSpr/integralLbl"].SetText(caption("GoldActivity_Title01"));
  Trans()["Scroll View/con/unionbottomBorderSpr/unionintegralLbl"].SetText(caption("GoldActivity_AllianceScore"));
  Trans()["Scroll View/scrollViewBg/titleLbl"].SetText(UIUtil::XLAT("GoldActivity_Txt03", true));
}

// The order matters: the panel and the texture are stored first because SetState needs them for
// the glow, and ShowBar loads the rewards that UpdateBoxView then goes through.
void GoldActivityContainer::UpdateView(Panel* rootPanel, Widget* bgTex) {
  HOTFIX(this, rootPanel, bgTex);
  rootPanel_ = rootPanel;
  bgTex_ = bgTex;
  const auto& resp = OwnDeeds();
  const bool isMember = UserDataMgr::Instance()->UnionID() != 0;
  ShowBar(bars_[0], resp.player_lv(), resp.my_integral());
  // Without an alliance the second bar is drawn for level 1 with no points, so he sees what the
  // chests ask for, and a text stands where the points would be.
  ShowBar(bars_[1], isMember ? resp.union_lv() : 1, isMember ? resp.union_integral() : 0);
  Trans()["Scroll View/con/bottomBorderSpr/integralNumLbl"].SetText(std::to_string(resp.my_integral()));
  Trans()["Scroll View/con/unionbottomBorderSpr/unionintegralNumLbl"].SetText(
      isMember ? std::to_string(resp.union_integral()) : UIUtil::XLAT("GoldActivity_NoJoinAlliance"));
  Refresh(int(ScoringRules().size()));
  UpdateBoxView();
}

void GoldActivityContainer::ShowBar(Bar& bar, int level, int points) {
  HOTFIX(this, bar, level, points);
  bar.rewards =
      TableDataMgr::GetTable<GoldActivityRewardTable>()->GetDataByState(int(bar.kind), OwnDeeds().subactivity(), level);
  // The third chest's points are the length of the bar and a divisor below, so they must be above
  // zero.
  const bool isWhole = bar.rewards.size() >= 3 && bar.rewards[2]->requiredpoint() > 0;
  // After this a bar has exactly three rewards or none. Code that loops over the rewards then
  // skips an unsuited bar by itself, and further rows are dropped.
  bar.rewards.resize(isWhole ? 3 : 0);
  BarNode(bar).SetActiveSelf(isWhole);
  if (!isWhole) return;
  for (int i = 0; i < 3; ++i)
    Box(bar, i)[Format("{0}treasureBoxNumLbl0{1}", bar.prefix, i + 1)].SetText(
        std::to_string(bar.rewards[i]->requiredpoint()));
  BoxPosition(bar);
  // The bar is full when the points reach the third chest.
  BarNode(bar).SetProgressBarValue(Fraction(points, bar.rewards[2]->requiredpoint()));
}

// The bar's origin is its middle, and the third chest stands at its end already.
void GoldActivityContainer::BoxPosition(const Bar& bar) {
  HOTFIX(this, bar);
  const Widget* track = BarNode(bars_[0]).GetComponent<Widget>();
  const int whole = bar.rewards[2]->requiredpoint();
  for (int i = 0; track && i < 2; ++i) {
    // Puts a chest at its share of the bar, measured from the middle. With a width of 508, a whole
    // of 1000 and a chest at 300 points, x is 500 * (300 - 500) / 1000 = -100. The width of the
    // player's bar serves both bars.
    const float x = float(track->Width() - 8) * (float(bar.rewards[i]->requiredpoint() - whole / 2) / float(whole));
    if (SceneObject* holder = Holder(bar, i).gameObject()) holder->SetLocalPosition({x, holder->LocalPosition().y, 0});
  }
}

void GoldActivityContainer::UpdateBoxView() {
  HOTFIX(this);
  const auto& resp = OwnDeeds();
  for (const Bar& bar : bars_) {
    const int points = bar.kind == GoldActivityBoxType::StageAward ? resp.my_integral() : resp.union_integral();
    for (int i = 0; i < std::ssize(bar.rewards); ++i) {
      const bool isClaimed = std::ranges::count(resp.box_draw_info(), bar.rewards[i]->id());
      // Points are tested before the claim. With 300 points and chests at 100, 250 and 500, of
      // which the first is in box_draw_info, the states are Claimed, Claimable and Locked.
      SetState(bar, i,
               points < bar.rewards[i]->requiredpoint() ? DrawState::Locked
               : isClaimed                              ? DrawState::Claimed
                                                        : DrawState::Claimable);
    }
  }
}

void GoldActivityContainer::UpdateBox(int box_id) {
  HOTFIX(this, box_id);
  // Looks for the chest in both bars and changes that one alone. An id that neither has, such as
  // one of another stage, changes nothing.
  for (const Bar& bar : bars_)
    for (int i = 0; i < std::ssize(bar.rewards); ++i)
      if (bar.rewards[i]->id() == box_id) return SetState(bar, i, DrawState::Claimed);
}

int GoldActivityContainer::StateOf(const Bar& bar, int i) const {
  HOTFIX(this, bar, i);
  const auto* store = ActivityDataMgr::Instance();
  // The states live in the store, where SetState puts them, and not in the bar; i must be below 3.
  return (bar.kind == GoldActivityBoxType::StageAward ? store->BoxDrawState() : store->GoldUnionBoxDrawState())[i];
}

void GoldActivityContainer::SetState(const Bar& bar, int i, int state) {
  HOTFIX(this, bar, i, state);
  auto* store = ActivityDataMgr::Instance();
  const bool isOwn = bar.kind == GoldActivityBoxType::StageAward;
  // A copy of the list is changed in one place and written back whole, so the other chests keep
  // their states. SetState is the one place in this class that writes them, together with the
  // picture and the glow, and so the three agree.
  auto states = isOwn ? store->BoxDrawState() : store->GoldUnionBoxDrawState();
  states[i] = state;
  isOwn ? store->SetBoxDrawState(states) : store->SetGoldUnionBoxDrawState(states);
  // The number of the state is part of the sprite's name, state 2 giving 02 at its end, so the
  // values of DrawState can't be renumbered without the sprites.
  Box(bar, i).SetSpriteName(Format("TY_HuoYueBXiang_0{0}", state));
  EventUI::SetGlow(Box(bar, i).gameObject(), state == DrawState::Claimable, rootPanel_.Get(), bgTex_.Get());
}

void GoldActivityContainer::OnBoxBtn(const Bar& bar, int i) {
  HOTFIX(this, bar, i);
  // A bar whose table didn't suit has no rewards, and its taps end here.
  if (i >= std::ssize(bar.rewards)) return;
  const GoldActivityRewardPB& row = *bar.rewards[i];
  // A chest can be opened in any state, also to see what a locked one holds. The state goes along
  // for the button, and the kind is needed later for the claim.
  const GoldActivityBoxInfo boxInfo{row.id(), UIUtil::XLAT(row.name()), row.reward().items(), StateOf(bar, i)};
  Notify(ActivityNotifyPublic::SHOW_BOX_AWARD_WIN, boxInfo, int(bar.kind));
}

void GoldActivityContainer::Refresh(int count) {
  HOTFIX(this, count);
  if (LoopTool* list = Trans()["Scroll View/scrollViewBg/scrollView/loopTool"].loopTool()) list->Init(count);
}

void GoldActivityContainer::ShowOrHideEffects(bool show) {
  HOTFIX(this, show);
  // The chests themselves are switched, not just their glow.
  for (const Bar& bar : bars_)
    for (int i = 0; i < 3; ++i) Box(bar, i).SetActiveSelf(show);
}

// ---- the two rankings ----

// A ranking with the player's own points and place. Its nodes end in the page's number.
class GoldRankingPage : public UIBase {
 public:
  void OnInit() override {
    HOTFIX(this);
    Node("con{0}/rewardBtn{0}").SetOnClick({this, &GoldRankingPage::OnRewardBtn});
  }
  void Started() override {
    HOTFIX(this);
    Node("con{0}/rewardLbl{0}").SetText(UIUtil::XLAT("GoldActivity_Title04"));
    Node("con{0}/hintLbl").SetText(UIUtil::XLAT("GoldActivity_Txt04"));
    ShowPoints();
  }
  // Called at the start and at each Refresh, since the points may have grown by the time a ranking
  // arrives.
  void ShowPoints() {
    HOTFIX(this);
    const std::string caption = UIUtil::BeforeColon(IsTotal() ? "GoldActivity_Total_Score" : "GoldActivity_Title01");
    const int points = IsTotal() ? OwnDeeds().my_total_integral() : OwnDeeds().my_integral();
    Node("con{0}/integralLbl{0}")
        .SetText(LocalizationMgr::ConcatLanguageText("{0}: {1}", caption, std::to_string(points)));
  }
  // Takes the length of the ranking; the rows fetch their own entries. The points and the place
  // above the list are renewed first.
  void Refresh(int count) {
    HOTFIX(this, count);
    ShowPoints();
    const auto* store = ActivityDataMgr::Instance();
    const int rank = IsTotal() ? store->MyGoldTotalRank() : store->MyGoldSubRank();
    const std::string caption = UIUtil::XLAT("GoldActivity_Title05");
    // These names don't follow the numbering, as the first page has "myRankBgSpr" without a 1, so
    // both are written out. A rank of 0 means that he has no place, and a text says so.
    Node(IsTotal() ? "con2/myRankBgSpr2/myRankLbl2" : "con1/myRankBgSpr/myRankLbl1")
        .SetText(rank != 0 ? LocalizationMgr::ConcatLanguageText("{0}: {1}", caption, std::to_string(rank))
                           : Format("{0}: {1}", caption, UIUtil::XLAT("GoldActivity_Txt05")));
    if (LoopTool* list = Node("scrollView{0}/loopTool{0}").loopTool()) list->Init(count);
  }

 private:
  // Settles the page's number, and with it the nodes, the points, the rank and the kind of reward.
  virtual bool IsTotal() const = 0;
  UITransform& Node(const char* path) {
    HOTFIX(this, path);
    // The number goes in at each {0}: "con{0}/rewardBtn{0}" is con2/rewardBtn2 on the page of all
    // stages. A path without {0} stays as it is.
    return Trans()[Format(path, IsTotal() ? 2 : 1)];
  }
  void OnRewardBtn() {
    HOTFIX(this);
    // The notice carries no argument, so the kind of ranking is left in this static and has to be
    // set before the notice goes out.
    RankAwardMediator::rankAward =
        IsTotal() ? GoldActivityBoxType::TotalRankingReward : GoldActivityBoxType::SubRankingReward;
    Notify(ActivityNotifyPublic::SHOW_ACTIVITY_RANK_AWARD_WIN);
  }
};

// Of this stage.
class GoldActivityContainer1 : public GoldRankingPage {
  bool IsTotal() const override {
    HOTFIX(this);
    return false;
  }
};
KORV_COMPONENT(GoldActivityContainer1)

// Of all stages.
class GoldActivityContainer2 : public GoldRankingPage {
  bool IsTotal() const override {
    HOTFIX(this);
    return true;
  }
};
KORV_COMPONENT(GoldActivityContainer2)

// ---- the window ----

class GoldActivityWindow : public EventWindow {
 public:
  void OnInit() override;
  void Started() override;
  void UpdateView();
  void UpdateBoxState(int box_id);
  void SubIntegralRank();
  void TotalIntegralRank();
  void SetButtonGray(const UITransform& node, bool gray);
  void ShowOrHideEffects(bool show);
  void AskForRanking();  // that is shown, if one is

 private:
  // The values are indexes into kTabs, so both must keep the same order.
  enum Tab { Points, Stage, Total };
  static constexpr const char* kTabs[] = {"bgTex/bodyContainer/myIntegralBtn", "bgTex/bodyContainer/indicidualRankBtn",
                                          "bgTex/bodyContainer/allianceRankBtn"};

  void OnTab(int tab);
  void OnLineTime(int secondsLeft);

  Ref<GoldActivityContainer> points_;
  // tab_ is kept so that a new day can ask for the ranking on show once more.
  int sub_activity_id = 0, tab_ = Points;
  Countdown activityTimeInfo;
};
KORV_COMPONENT(GoldActivityWindow)

void GoldActivityWindow::OnInit() {
  HOTFIX(this);
  BindTitleBar("bgTex/Top");
  points_ = Trans()["bgTex/toggle/Container"].GetComponent<GoldActivityContainer>();
  for (int tab : {Points, Stage, Total}) Nodes::OnEveryTap(Trans()[kTabs[tab]], {this, [this, tab] { OnTab(tab); }});
}

void GoldActivityWindow::Started() {
  HOTFIX(this);
  SetTitleName("bgTex/Top/NameLabel", "GoldActivity");
  Trans()[kTabs[Points]].SetText(UIUtil::XLAT("GoldActivity_MyScore", true, true));
  Trans()[kTabs[Stage]].SetText(UIUtil::XLAT("GoldActivity_Stage_Rank", true, true));
  Trans()[kTabs[Total]].SetText(UIUtil::XLAT("GoldActivity_Total_Rank", true, true));
  Trans()["bgTex/bottom/hintLbl"].SetText(UIUtil::XLAT("GoldActivity_Txt01"));
  // The window starts on the points, as tab_ does, so just the other two tabs are made grey.
  for (int tab : {Stage, Total}) SetButtonGray(Trans()[kTabs[tab]], true);
}

void GoldActivityWindow::UpdateView() {
  HOTFIX(this);
  sub_activity_id = OwnDeeds().subactivity();
  const auto rules = ScoringRules();
  // The stage's number is its distance from None: the third one after it reads "3/5".
  const std::string stage =
      LocalizationMgr::ConcatLanguageText("{0}/{1}", sub_activity_id - int(GoldActivityType::None), 5);
  // The number is joined into the pattern itself, which becomes "{0}3/5{1}"; the word for stage
  // and the stage's name fill the ends. A stage without rules has no name there.
  Trans()["bgTex/bodyContainer/subtitle"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}" + stage + "{1}", UIUtil::XLAT("GoldActivity_Stage"),
                                          rules.empty() ? "" : UIUtil::XLAT(rules[0]->stagename())));
  // Started again at each update, because a new stage has a new end.
  activityTimeInfo.Start(OwnDeeds().subactivity_end_time(), {this, &GoldActivityWindow::OnLineTime});
  if (points_) points_->UpdateView(Object()->Get<Panel>(), Trans()["bgTex"].widget());
}

void GoldActivityWindow::OnLineTime(int secondsLeft) {
  HOTFIX(this, secondsLeft);
  Trans()["bgTex/bottom/remainTimeLbl"].SetText(secondsLeft > 0 ? DataUtil::SecondsFormat(secondsLeft, true)
                                                                : UIUtil::XLAT("GoldActivity_Txt02"));
}

void GoldActivityWindow::OnTab(int tab) {
  HOTFIX(this, tab);
  // Chests are shown on the page of points alone. tab_ has to be set before AskForRanking, which
  // reads it.
  ShowOrHideEffects(tab == Points);
  for (int other : {Points, Stage, Total}) SetButtonGray(Trans()[kTabs[other]], other != tab);
  tab_ = tab;
  AskForRanking();
}

void GoldActivityWindow::AskForRanking() {
  HOTFIX(this);
  // On the page of points nothing is sent. The rankings are drawn by the handlers of their
  // answers, not here.
  if (tab_ == Stage) ActivityCentricProxy::Instance()->SendGoldSubActivityRankReq();
  if (tab_ == Total) ActivityCentricProxy::Instance()->SendGoldTotalActivityRankReq();
}

// Of tabs it is the grey ones that can be pressed.
void GoldActivityWindow::SetButtonGray(const UITransform& node, bool gray) {
  HOTFIX(this, node, gray);
  BoxArea* area = node.boxcollider();
  if (!area) return;
  // The current tab is switched off, so another tap on it sends no second request. A node without
  // a box is left alone, colour included.
  area->SetEnabled(gray);
  UIUtil::SetColor(node.gameObject(), gray ? UIUtil::deactiveColor : UIUtil::activeColor);
}

void GoldActivityWindow::ShowOrHideEffects(bool show) {
  HOTFIX(this, show);
  if (points_) points_->ShowOrHideEffects(show);
}

void GoldActivityWindow::UpdateBoxState(int box_id) {
  HOTFIX(this, box_id);
  if (points_) points_->UpdateBox(box_id);
}

void GoldActivityWindow::SubIntegralRank() {
  HOTFIX(this);
  // The page is found by its base class, which holds all of the drawing. The answer may come after
  // he has moved to another tab; it fills its own page regardless.
  if (auto* page = Trans()["bgTex/toggle/Container1"].GetComponent<GoldRankingPage>())
    page->Refresh(int(ActivityDataMgr::Instance()->GoldSubActivityRankInfo().size()));
}

void GoldActivityWindow::TotalIntegralRank() {
  HOTFIX(this);
  if (auto* page = Trans()["bgTex/toggle/Container2"].GetComponent<GoldRankingPage>())
    page->Refresh(int(ActivityDataMgr::Instance()->GoldTotalActivityRankInfo().size()));
}

class GoldActivityMediator : public WindowMediator<GoldActivityMediator, GoldActivityWindow> {
 public:
  GoldActivityMediator() {
    using M = GoldActivityMediator;
    On(ActivityNotifyPublic::SHOW_GOLD_ACTIVITY_WIN, &M::HandleShow);
    On(GiftBagNotifyPublic::ZERO_UPDATE_GIFT, &M::HandleNewDay);
    On(ActivityNotifyPublic::UPDATE_GOLD_ACTIVITY_WIN, &M::HandleUpdate);
    // The chest's own window hears this notice too: it shows the rewards and closes, while here
    // the chest on the bar turns to claimed.
    On(ActivityNotifyPublic::BOX_AWARD_RESP, &M::UpdateBox);
    On(ActivityNotifyPublic::GOLD_ACTIVITY_DAY_DATA_PAGING_RESP, &M::HandleStageRanking);
    On(ActivityNotifyPublic::GOLD_ACTIVITY_WEEK_DATA_PAGING_RESP, &M::HandleTotalRanking);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    // Clears what a new day may have left, so that the answer opens the window, as he has now
    // asked for it.
    isNewDay_ = false;
    ActivityCentricProxy::Instance()->SendGoldActivityReq();
  }
  void HandleNewDay() {
    HOTFIX(this);
    // A closed window needs nothing on a new day; the next opening asks anyway. An open one gets
    // both the deeds and the ranking on show.
    if (!View()) return;
    isNewDay_ = true;
    ActivityCentricProxy::Instance()->SendGoldActivityReq();
    View()->AskForRanking();
  }
  void HandleUpdate() {
    HOTFIX(this);
    // The flag is read and cleared in one step, so it holds for one answer only. If he closes the
    // window between the new day's request and its answer, the flag stops the opening, View() is
    // null and nothing happens.
    if (!std::exchange(isNewDay_, false)) OpenOnce(GameDefine::UIPathDefine::GoldActivityPanel, UIMgr::Layer::UI);
    if (View()) View()->UpdateView();
  }
  void UpdateBox(int box_id) {
    HOTFIX(this, box_id);
    if (View()) View()->UpdateBoxState(box_id);
  }
  void HandleStageRanking() {
    HOTFIX(this);
    if (View()) View()->SubIntegralRank();
  }
  void HandleTotalRanking() {
    HOTFIX(this);
    if (View()) View()->TotalIntegralRank();
  }

  bool isNewDay_ = false;  // it was asked for, and opens no window that he has closed meanwhile
};
KORV_MEDIATOR(GoldActivityMediator)

}  // namespace KorvGame
