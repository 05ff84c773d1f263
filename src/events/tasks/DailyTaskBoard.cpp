/*
 * Shows the day's chores, the points earned so far and the chests that those points open.
 * InitNoder has to run first, since it binds the nodes and makes a chest button for each
 * threshold; Show then stores the score and fills the labels, chests, countdown and rows.
 * Definitions come from the tables and progress from DailyTaskDataCenter, which is read anew at
 * each refresh. Clicks leave as notifications, so the board opens no window itself. ReleaseToPool
 * ends what Show has started.
 */
#include "events/tasks/DailyTaskBoard.h"

#include <algorithm>

#include "camera/GameCameraMgr.h"
#include "state/UserDataMgr.h"
#include "util/GameExtensions.h"
#include "util/Whole.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// ---- a chore ----

KORV_COMPONENT(ItemDailyTask)

void ItemDailyTask::OnInit() {
  HOTFIX(this);
  Trans()["recvRewardBtn"].SetOnClick({this, &ItemDailyTask::OnGoClick});
  Trans().Root().SetOnClick({this, &ItemDailyTask::OnItemClick});
}

// Sets every node on each call, because a row taken from the pool may still show another chore.
// The data is kept for the two click handlers, which run long after this call.
void ItemDailyTask::InitItem(const DailyTaskTable::Row& data) {
  HOTFIX(this, data);
  taskData = data;
  const int done = DailyTaskDataCenter::Instance()->GetDicData(data->id());
  // With a goal of 3, a count of 2 leaves the button visible, while 3 or more hides it and shows
  // the mark instead.
  const bool isFinished = done >= data->num();
  Trans()["titleLbl"].SetText(UIUtil::XLAT(data->name()));
  Trans()["progressBar"].SetProgressBarValue(Fraction(done, data->num()));
  Trans()["progressBar/progressLbl"].SetText(LocalizationMgr::ConcatLanguageText("{0}/{1}", done, data->num()));
  Trans()["recvRewardBtn"].SetActiveSelf(!isFinished);
  Trans()["recvRewardBtn/recvRewardLbl"].SetText(UIUtil::XLAT("Go", true, true));
  ShowMark(isFinished);
  Trans()["taskDescLbl"].SetText(Format(UIUtil::XLAT("DailyTask_Txt03"), data->singlepoints()));
  Trans()["iconSpr"].SetSpriteName(data->icon());
}

// Mark and word are centred together, where the button was.
void ItemDailyTask::ShowMark(bool isFinished) {
  HOTFIX(this, isFinished);
  const UITransform& mark = Trans()["Finished"];
  mark.SetActiveSelf(isFinished);
  mark["Label"].SetText(UIUtil::XLAT("Finished", false, true));
  if (!isFinished) return;
  UIUtil::SetSpriteLabelCenter(mark.gameObject(), mark["Label"].gameObject());
  // The button's x is added to the x that the mark has after centring, so this must come last: -20
  // and 250 give 230.
  const float column = Trans()["recvRewardBtn"].gameObject()->LocalPosition().x;
  mark.gameObject()->SetLocalPosition(mark.gameObject()->LocalPosition() + Vec3{column, 0, 0});
}

void ItemDailyTask::OnGoClick() {
  HOTFIX(this);
  constexpr int kChoreAtTheGate = 22;  // done at a place, not in a building
  // The limit itself still counts as a target in the city: 100 goes out as TASK_JUMP_TO_BUILDING,
  // 101 as JUMP_TO_MAIN_WINDOW_POS.
  constexpr int kLastBuilding = 100;
  // Copied before the notification below, because TaskMiscWnd closes on it and this row may be
  // released with the window, while the lines after it still need the chore.
  const DailyTaskTable::Row chore = taskData;
  if (!chore) return;
  Notify(NotifyPublic::CLOSE_DAILY_TASK_WINDOW);
  if (chore->id() == kChoreAtTheGate) return GameCameraMgr::Instance()->MoveToBuilding({13.8f, 5.9f, 0}, false);
  if (int target = 0; StrUtil::ReadInt(chore->jumpposition(), target))
    Notify(target <= kLastBuilding ? NotifyPublic::TASK_JUMP_TO_BUILDING : NotifyPublic::JUMP_TO_MAIN_WINDOW_POS,
           target);
}

void ItemDailyTask::OnItemClick() {
  HOTFIX(this);
  // The row goes out unchecked; DailyTaskDetailMediator ignores an empty one.
  Notify(NotifyPublic::SHOW_DAILY_TASK_DETAIL_WINDOW, taskData);
}

// ---- the board ----

void DailyTaskBoard::InitNoder(SceneObject* root, bool isClaimedFirst) {
  HOTFIX(this, root, isClaimedFirst);
  root_ = UITransform(root);
  isClaimedFirst_ = isClaimedFirst;
  const std::vector<int>& thresholds = TableDataMgr::GetTable<DailyTaskRewardTable>()->ScoreSection;
  // The highest threshold stands for the full width of the bar. Without any threshold it is 0, and
  // the return below comes before the division.
  const int max = thresholds.empty() ? 0 : std::ranges::max(thresholds);
  const UITransform bar = root_["Middle/ProgressScrollview/taskProgress/taskSlider/Foreground"], node = bar["node"];
  if (max == 0 || !node || !bar.widget()) return;
  for (int points : thresholds) {
    SceneObject* copy = node.gameObject()->Copy(bar.gameObject());
    ComUtil::AttachIdentity(bar.gameObject(), copy);
    copy->SetName(Format("node{0}", _btns.size() + 1));
    // On a bar 600 wide with thresholds 20, 50 and 100, the nodes stand at 120, 300 and 600. The
    // conversion to float keeps the quotient from being cut to a whole number.
    copy->SetLocalPosition({float(bar.widget()->Width()) * float(points) / float(max), 0, 0});
    copy->SetActive(true);
    UITransform(copy).SetText(std::to_string(points));
    const UITransform chest(copy->Find("boxBtn"));
    if (!chest.GetComponent<Sprite>()) continue;
    chest.SetOnClick({this, [this, points] { OnBoxClick(points); }});
    _btns.push_back(chest);
  }
  // A first painting before Show has set a score: totalScore is still 0, so chests with a
  // threshold above 0 count as not reached.
  UpdateBoxButtonState();
}

void DailyTaskBoard::Show(const DailyTaskVO& vo, Panel* rootPanel, Widget* bgTex) {
  HOTFIX(this, vo, rootPanel, bgTex);
  _rootPanel = rootPanel;
  _bgTex = bgTex;
  // The score, the panel and the texture must be stored before UpdateBoxButtonState, which reads
  // all three.
  totalScore = vo.total_score;
  root_["Middle/scoreLbl"].SetText(
      LocalizationMgr::ConcatLanguageText("{0}{1}", UIUtil::XLAT("GoldActivity_Title01"), std::to_string(totalScore)));
  root_["taskContainer/middleLbl"].SetText(UIUtil::XLAT("Mission", true));
  UpdateBoxButtonState();
  timeInfo.Start(vo.end_time, {this, &DailyTaskBoard::ShowTime});
  ShowChores();
  const auto& chests = TableDataMgr::GetTable<DailyTaskRewardTable>()->GetAllData();
  root_["Middle/ProgressScrollview/taskProgress/taskSlider"].SetProgressBarValue(
      Fraction(totalScore, chests.empty() ? 0 : chests.back()->points()));
}

// Every castle level has the same thresholds, so those of level 1 serve.
void DailyTaskBoard::UpdateBoxButtonState() {
  HOTFIX(this);
  const auto chests = TableDataMgr::GetTable<DailyTaskRewardTable>()->GetDataByLevel(1);
  // The index of the first row above the score is the number of chests reached, which needs rows
  // in ascending order. With 20, 50 and 100 and a score of 60 it is 2; if no row is above the
  // score, all are reached.
  const auto reached =
      std::ranges::find_if(chests, [&](const auto& row) { return row->points() > totalScore; }) - chests.begin();
  for (int i = 0; i < std::ssize(_btns); ++i) {
    const bool isReached = i < reached;
    // Box states are counted from 1, the buttons from 0.
    const bool isClaimed = DailyTaskDataCenter::Instance()->GetBoxState(i + 1) && (isReached || isClaimedFirst_);
    _btns[i].SetSpriteName(isClaimed ? "TY_HuoYueBXiang_01" : isReached ? "TY_HuoYueBXiang_02" : "TY_HuoYueBXiang_03");
    // Only a chest that is reached and not yet claimed glows; the others have their glow switched
    // off, so a claim takes it away at the next refresh.
    EventUI::SetGlow(_btns[i].gameObject(), isReached && !isClaimed, _rootPanel.Get(), _bgTex.Get());
  }
}

// What is still to do stands first.
void DailyTaskBoard::ShowChores() {
  HOTFIX(this);
  auto chores = TableDataMgr::GetTable<DailyTaskTable>()->GetAllData();
  // A stable partition keeps the table's order within both halves: if A and C of A, B, C, D are
  // done, the list reads B, D, A, C.
  std::ranges::stable_partition(
      chores, [](const auto& row) { return DailyTaskDataCenter::Instance()->GetDicData(row->id()) < row->num(); });
  rows_.Fill(EventUI::Template(GameDefine::UIPathDefine::ItemDailyTask), root_["ScrollView/Grid"], chores,
             [](ItemDailyTask& row, const auto& chore) { row.InitItem(chore); });
  Nodes::ScrollToStart(root_["ScrollView"]);
}

void DailyTaskBoard::ShowTime(int secondsLeft) {
  HOTFIX(this, secondsLeft);
  if (secondsLeft <= 0) return;
  root_["Middle/remainTimeDecLbl"].SetText(LocalizationMgr::ConcatLanguageText(
      UIUtil::XLAT("LeftTime"), ToColor(DataUtil::SecondsFormat(secondsLeft, true), "30D78BFF")));
}

void DailyTaskBoard::OnBoxClick(int points) {
  HOTFIX(this, points);
  const auto* table = TableDataMgr::GetTable<DailyTaskRewardTable>();
  // The thresholds are shared, but the row is looked up by the player's own castle level. Without
  // a matching row nothing is sent.
  if (const auto row = table->GetDataByLevelAndPoint(UserDataMgr::Instance()->CastleLv(), points))
    Notify(NotifyPublic::SHOW_BOX_REWARD_DETAIL_WINDOW, row);
}

void DailyTaskBoard::ReleaseToPool() {
  HOTFIX(this);
  // The countdown calls back into this board, so it must not run on while the window lies in the
  // pool. The chest buttons stay in _btns for the next Show and lose only their glow.
  timeInfo.Stop();
  rows_.Release();
  for (auto& chest : _btns) EventUI::SetGlow(chest.gameObject(), false);
}

}  // namespace KorvGame
