/*
 * Shows a bar with icon and remaining time over a building that is being built, upgraded,
 * dismantled or at work. ShowView picks the icon and the time record for the current state and
 * joins the timer event; OnTimer then advances that record and redraws until HideView leaves the
 * event. If ShowView comes before the prefab has loaded, a flag makes Placed repeat it. On the way
 * the timer also marks a building as free to finish, which the help and tip displays build on.
 */
#include "city/CitySceneRes.h"
#include "city/buildings/CityDisplays.h"
#include "config/CityTables.h"
#include "core/AppFacade.h"
#include "model/city/CityNotifyPublic.h"
#include "state/UserDataMgr.h"
#include "util/DataUtil.h"

namespace KorvGame {

namespace {

// Places in the city's sheet.
constexpr int kBuilds = 34, kUpgrades = 35;
// A kind of work that isn't listed keeps the icon number -1.
constexpr std::pair<BuildType, int> kWorks[] = {
    {BuildType::Infantry, 30}, {BuildType::Cavalry, 31},    {BuildType::Range, 32},    {BuildType::HallOfWar, 33},
    {BuildType::Chariot, 33},  {BuildType::University, 36}, {BuildType::Hospital, 37}, {BuildType::GoldMine, 38}};

bool IsBuilding(const CityEntityVO& vo) {
  return vo.State == CityState::Construct || vo.State == CityState::Upgrade;
}

}  // namespace

void CityProgressComponent::Init() {
  HOTFIX(this);
  if (Vo() && Vo()->BuildData->isfixed() <= 1)
    Hang(_progressObj, "Prefabs/Scene/City/Progress/Progress", "ProgressPos", 1);
}

void CityProgressComponent::Placed() {
  HOTFIX(this);
  _progress = Part("Back/Progress", "Progress Transform");
  _icon = Part<ScenePicture>("Icon", "Icon Transform", "Icon SpriteRenderer");
  _timeMesh = Part<SceneText>("Time", "Time Transform", "Info->Time TextMesh");
  // Hidden first, so the bar appears only if ShowView was asked for while loading.
  _progressObj->SetActive(false);
  if (std::exchange(_IsRefReprogressObj, false)) ShowView();
}

void CityProgressComponent::ShowView() {
  HOTFIX(this);
  _IsRefReprogressObj = !_progressObj;
  SetIcon();
  if (!_progressObj) return;
  _progressObj->SetActive(true);
  auto& ticks = TimeDataMgr::Instance()->OnTimerEvent;
  // ShowView may be called while the bar is up; a second entry would advance the time twice per
  // tick.
  if (!ticks.Has({this, &CityProgressComponent::OnTimer})) ticks.Add({this, &CityProgressComponent::OnTimer});
}

void CityProgressComponent::HideView() {
  HOTFIX(this);
  // Also withdraws a ShowView that is still waiting for the prefab.
  _IsRefReprogressObj = false;
  if (_progressObj) _progressObj->SetActive(false);
  TimeDataMgr::Instance()->OnTimerEvent.Remove({this, &CityProgressComponent::OnTimer});
}

void CityProgressComponent::SetIcon() {
  HOTFIX(this);
  const CityEntityVOPtr vo = Vo();
  if (!_icon || !vo) return;
  int icon = -1;
  if (IsBuilding(*vo) || vo->State == CityState::Dismantle) {
    _timeInfo = vo->BuildTimeInfo;
    // Dismantling shares the icon of a first construction; only an upgrade has its own.
    icon = vo->State == CityState::Upgrade ? kUpgrades : kBuilds;
  } else if (vo->State == CityState::Product) {
    _timeInfo = vo->WorkTimeInfo;
    const auto work = std::ranges::find(kWorks, vo->Type, [](auto& w) { return w.first; });
    if (work != std::end(kWorks)) icon = work->second;
  } else {
    return HideView();
  }
  CitySceneRes::Instance()->ShowSign(*_icon, icon);
  if (!_timeInfo) return;
  TimeDataMgr::Instance()->GetProgress(_timeInfo.get());
  ShowTime();
}

void CityProgressComponent::ShowTime() {
  HOTFIX(this);
  if (_timeMesh) _timeMesh->SetText(DataUtil::SecondsFormat(_timeInfo->RemainTime(), /*isShowDay=*/true));
  // The scale is the share done: 0.25 fills a quarter of the bar, and 1.2 is held at 1.
  if (_progress) _progress->SetLocalScale({std::clamp(_timeInfo->TimeProgress(), 0.f, 1.f), 1, 1});
}

void CityProgressComponent::OnTimer(TimerProgress func) {
  HOTFIX(this, func);
  const CityEntityVOPtr vo = Vo();
  if (!vo || !_timeInfo || !_timeMesh || !_progress) return;
  func(_timeInfo.get());
  if (!_timeInfo->IsTimeEnd()) {
    ShowTime();
    // Runs after the time has moved on, so the free limit is tested against the value just shown.
    CheckFree();
  } else if (vo->State == CityState::Dismantle) {
    // Leaves the timer event before the notice goes out, so that the dismantling isn't reported
    // again on the next tick. In other states the end of the time changes nothing here.
    HideView();
    AppFacade::Instance()->SendNotification(CityNotifyPublic::DISMANTLE_BUILD, vo->PositionID);
  }
}

void CityProgressComponent::CheckFree() {
  HOTFIX(this);
  const CityEntityVOPtr vo = Vo();
  // With a free time of 300 seconds, 300 left is not yet free and 299 is. The test of IsFreeBuild
  // lets the tip be set once, not on each tick.
  if (!IsBuilding(*vo) || vo->IsFreeBuild || _timeInfo->RemainTime() >= UserDataMgr::Instance()->FreeTime()) return;
  if (_entity->Tip) _entity->Tip->SetActive(TipType::Free);
  vo->IsFreeBuild = true;
}

void CityProgressComponent::Refresh() {
  HOTFIX(this);
  const CityEntityVOPtr vo = Vo();
  if (!_progressObj || !vo) return;
  if (IsBuilding(*vo)) {
    _timeInfo = vo->BuildTimeInfo;
    if (!_timeInfo) return;
    TimeDataMgr::Instance()->GetProgress(_timeInfo.get());
    // Only a time above the free limit takes the free finish back: with a limit of 300, a new
    // record with 900 left resets tip and flag, while one with 200 keeps them.
    if (_timeInfo->RemainTime() <= UserDataMgr::Instance()->FreeTime()) return;
    const bool isHelpAsked = _entity->Help && _entity->Help->CheckBuildApplyHelp();
    if (_entity->Tip) _entity->Tip->SetActive(isHelpAsked ? TipType::Help : TipType::Null);
    vo->IsFreeBuild = false;
  } else if (vo->State == CityState::Product) {
    // The record may bring a new time object; without this OnTimer would go on counting the old
    // one.
    _timeInfo = vo->WorkTimeInfo;
    if (vo->Type == BuildType::GoldMine) vo->IsLocked ? HideView() : ShowView();  // it works while it is locked
  }
}

void CityProgressComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // Takes the handler off the timer event while the bar still exists.
  HideView();
  CityOverlay::Destroy(isDestroyData);
}

}  // namespace KorvGame
