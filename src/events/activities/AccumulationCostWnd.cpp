// Rewards for spending much of one thing while the activity runs: gold, resources, time from speed-ups, stamina.

#include <algorithm>

#include "config/ActivityTables.h"
#include "core/OpenRequest.h"
#include "events/activities/MilestoneItem.h"
#include "model/events/ActivityCenterDataMgr.h"
#include "model/events/ActivityCentricProxy.h"
#include "model/events/ActivityNotifyPublic.h"
#include "ui/AdpaterTitle.h"
#include "ui/Countdown.h"
#include "util/GameExtensions.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {
namespace {

// Relies on the time types being consecutive in ActivityType; both ends are included. The result
// chooses between the texts for time and those for amounts.
bool CountsTime(int type) {
  return type >= ActivityType::AllTimeSpeed && type <= ActivityType::SoldierTimeSpeed;
}

}  // namespace

// One row of the list, showing a single milestone. The window fills it through InitAwardItems and
// gets the tap back through claim; the row itself keeps only the table row it shows.
class AccumulationCostAwardItem : public MilestoneItem {
 public:
  using Claimed = google::protobuf::RepeatedField<int>;

  void InitAwardItems(const ActivityAccumulateCostTable::Row& row, const Claimed& claimed, int total) {
    HOTFIX(this, row, claimed, total);
    ShowRewards(row->rewards().items());
    UpdateAccCostInfo(row, claimed, total);
  }
  // Activity_type must be set before this, because it selects the text.
  void UpdateAccCostInfo(const ActivityAccumulateCostTable::Row& row, const Claimed& claimed, int total) {
    HOTFIX(this, row, claimed, total);
    row_ = row;
    const int goal = row->acccost();
    Trans()["LabelMilitaryPower"].SetText(
        StrUtil::FormatSafe(UIUtil::XLAT(CountsTime(Activity_type) ? "Activity_Need_Accumulate_Cost_Time_p1"
                                                                   : "Activity_Need_Accumulate_Cost_p1"),
                            ToColor(DataUtil::NumberFormat(goal), "fba846"), UIUtil::XLAT(row->key())));
    // The bar is capped at the goal: with a goal of 500, a total of 800 shows as 500 of 500.
    ShowProgress(std::min(total, goal), goal);
    // The goal is tested first, then the claimed ids. With a goal of 500, a total of 300 can't be
    // fetched; 500 can, unless the row's id is among the claimed ones.
    UpdateFetchState(total < goal                             ? FetchedState::CanNotFetch
                     : std::ranges::count(claimed, row->id()) ? FetchedState::HaveFetched
                                                              : FetchedState::CanFetch);
  }
  void SetFetched() {
    HOTFIX(this);
    UpdateFetchState(FetchedState::HaveFetched);
  }

  int Activity_type = 0;
  Delegate<void(int)> claim;  // the window's: a row may show another milestone before the answer comes

 private:
  void OnButtonFetchClick() override {
    HOTFIX(this);
    // Empty until the row has been filled for the first time.
    if (!row_) return;
    claim(row_->id());
    // Marks the row at once, without waiting for the server's answer.
    SetFetched();
  }

  ActivityAccumulateCostTable::Row row_;
};
KORV_COMPONENT(AccumulationCostAwardItem)

class AccumulationCostWnd : public EventWindow {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
    loopTool = Trans()["scrollView/ActivityGrid"].loopTool();
  }
  // The reply is stored first because both the totals and the rows read it. Likewise activity_type
  // and milestones_ must be in place before ShowTotals and the list's Init. Without milestones or
  // an activity entry it logs an error and leaves title, list and countdown alone.
  void InitWithAccumulationCostAwardItems(int type, const PB::Proto::CumulativeResourceResp& resp) {
    HOTFIX(this, type, resp);
    SetCurAccDataInfo(resp);
    milestones_ = TableDataMgr::GetTable<ActivityAccumulateCostTable>()->GetDataByType(type);
    const auto activity = TableDataMgr::GetTable<ActivityDataTable>()->GetDataById(type);
    if (milestones_.empty() || !activity) return Debuger::LogError("Activity {0} has no rewards for spending", type);
    activity_type = type;
    SetTitleName("Top/NameLabel", activity->name());
    Trans()["TopTexture/LabelTitle"].SetText(GetTitle(type, activity->desc()));
    ShowTotals();
    if (loopTool) loopTool->Init(int(milestones_.size()), {this, &AccumulationCostWnd::ItemInitCallBack});
    if (resp.has_progress()) RefreshTime(resp.progress());
  }
  // Rows that come into view later read it.
  void SetCurAccDataInfo(const PB::Proto::CumulativeResourceResp& resp) {
    HOTFIX(this, resp);
    spent_ = resp;
  }
  static std::string GetTitle(int type, const std::string& key) {
    HOTFIX(type, key);
    // The order must match the consecutive types from ResourceAccumu to SilverAccumu, as the
    // difference is the index. ResourceAccumu + 2 gives "wood" and so the key
    // ActivityAccumulateCost_wood_desc. Types outside that range use the key from the activity
    // table.
    constexpr const char* kResources[] = {"resource", "food", "wood", "iron", "silver"};
    if (type < ActivityType::ResourceAccumu || type > ActivityType::SilverAccumu) return UIUtil::XLAT(key);
    return UIUtil::XLAT(Format("ActivityAccumulateCost_{0}_desc", kResources[type - ActivityType::ResourceAccumu]));
  }
  void RefreshTime(const PB::Proto::Progress& progress) {
    HOTFIX(this, progress);
    const auto show = [this](int left) {
      Trans()["AdapterTitleTop/SpriteRemainTime/RemainTimeLabel"].SetText(
          ToColor(DataUtil::SecondsFormat(left, true), "1CF805FF"));
    };
    // The end is given in server time: with a total of 3600 and 600 passed, it lies 3000 after
    // now.
    left_.Start(TimeDataMgr::Instance()->ServerTime() + progress.total_time() - progress.pass_time(), {this, show},
                {this, &AccumulationCostWnd::OnBackBtnClick});
  }

 private:
  void ShowTotals() {
    HOTFIX(this);
    const bool isTime = CountsTime(activity_type);
    // Needs at least one milestone, which the caller has checked. The first one's key names the
    // thing spent for the whole activity.
    const std::string what = UIUtil::XLAT(milestones_[0]->key());
    const auto amount = [](int count) { return ToColor(DataUtil::NumberFormat(count), "FFB413FF"); };
    const std::string spent =
        UIUtil::XLAT(isTime ? "Activity_Player_AccumulateCost_Time_P2" : "Activity_Player_AccumulateCost_P2");
    const std::string missing =
        UIUtil::XLAT(isTime ? "Activity_Accumulate_Cost_Gap_Time_p1" : "Activity_Accumulate_Cost_Gap_p1");
    // The two texts take their arguments in opposite order: here the name and then the amount, in
    // the gap text below the amount and then the name.
    if (auto* header = ComUtil::GetSafeComponent<AdpaterTitle>(Trans()["AdapterTitleTop"].gameObject()))
      header->SetTitle(ToColor(StrUtil::FormatSafe(spent, what, amount(spent_.total_cumulative())), "B5B5B5FF"));
    // The line about the missing amount is hidden when nothing is missing.
    Trans()["AdapterTitleTop/AgainLabel"].SetActiveSelf(spent_.additional_consumption() > 0);
    Trans()["AdapterTitleTop/AgainLabel"].SetText(
        ToColor(StrUtil::FormatSafe(missing, amount(spent_.additional_consumption()), what), "B5B5B5FF"));
  }
  // Counts as received until the server refuses.
  void Claim(int id) {
    HOTFIX(this, id);
    // Entered before the request goes out, so a row that is filled again in the meantime shows
    // this milestone as fetched.
    spent_.add_already_received_ids(id);
    claims_.Begin({this, [this, id] {
                     auto& received = *spent_.mutable_already_received_ids();
                     // Removes every entry with this id, then has the list refresh, since the row
                     // that was tapped has already marked itself as fetched.
                     received.erase(std::remove(received.begin(), received.end(), id), received.end());
                     if (loopTool) loopTool->RefreshCur();
                   }});
    ActivityCentricProxy::Instance()->SendDrawCumulativeResourceAwardReq(id);
  }
  void ItemInitCallBack(LoopItem* item, int n) {
    HOTFIX(this, item, n);
    // n counts from 1, so item 1 shows milestones_[0].
    item->Init(n);
    auto* row = dynamic_cast<AccumulationCostAwardItem*>(item);
    if (!row) return;
    // The type and the delegate go in before InitAwardItems, which already needs the type for its
    // text.
    row->Activity_type = activity_type;
    row->claim = {this, &AccumulationCostWnd::Claim};
    // One above the scroll view's own panel, so that the row is drawn after it.
    if (const Panel* list = Trans()["scrollView"].panel()) row->SetDepth(list->Depth() + 1);
    row->InitAwardItems(milestones_[n - 1], spent_.already_received_ids(), spent_.total_cumulative());
  }

  int activity_type = 0;
  ActivityAccumulateCostTable::Rows milestones_;
  PB::Proto::CumulativeResourceResp spent_;
  Ref<LoopTool> loopTool;
  Countdown left_;
  OpenRequests claims_;
};
KORV_COMPONENT(AccumulationCostWnd)

class AccumulationCostMediator : public WindowMediator<AccumulationCostMediator, AccumulationCostWnd> {
 public:
  AccumulationCostMediator() {
    On(ActivityNotifyPublic::ShowAccumulationCostWnd, &AccumulationCostMediator::HandleShow);
  }

 private:
  // The same reply follows every claim, and must not open a window that was closed meanwhile.
  void HandleShow(const PB::Proto::CumulativeResourceResp& resp) {
    HOTFIX(this, resp);
    auto* centre = ActivityCenterDataMgr::Instance();
    // Reading the flag also clears it, whichever branch follows. One request can therefore open at
    // most one window, and the reply to a later claim finds it false.
    const bool wasAskedFor = std::exchange(centre->IsAccActAwaited, false);
    if (View()) {
      View()->Show();
      // An open window only takes over the new data; its list isn't built again.
      View()->SetCurAccDataInfo(resp);
    } else if (wasAskedFor && OpenOnce(GameDefine::UIPathDefine::AccumulationCostPanel, UIMgr::Layer::UI)) {
      View()->InitWithAccumulationCostAwardItems(centre->m_CurAccActId, resp);
    }
  }
};
KORV_MEDIATOR(AccumulationCostMediator)

}  // namespace KorvGame
