/*
 * Spends speed-up items on a running job. The mediator hears a city event, works out which job
 * runs and how the server is asked, then fills the window. Clicks and slider moves travel from the
 * window to the mediator as notices, and the mediator writes numbers and button states back
 * through the window's setters. The slider's value 1 stands for the window's curItemBaseNum, while
 * the chosen count lives in the mediator's m_curNum. A countdown redraws the time and closes the
 * window when it ends.
 */
#include "city/speedups/PropAccelerateWindow.h"

#include <cmath>

#include "assets/ResourceMgr.h"
#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/GameDefine.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/CityProxy.h"
#include "model/city/RingButtons.h"
#include "model/military/MedicalTentProxy.h"
#include "model/military/TrainProxy.h"
#include "model/player/EquipProxy.h"
#include "model/player/TechProxy.h"
#include "state/UserDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIShaderSprite.h"
#include "ui/UIUtil.h"
#include "util/ComUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "util/Whole.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(PropAcceItemData)
KORV_COMPONENT(PropAccelerateWindow)
KORV_MEDIATOR(PropAccelerateMediator)

namespace {

// SpringTo multiplies by this and onStoppedMoving divides by it, so it must match the spacing of
// the grid.
constexpr int kRowWidth = 120;
constexpr float kSpring = 10;

// items names a constant in ArgsTable, title a text key. The enum value is used directly as the
// index into kWorks, so a new type needs its row at the same position.
struct Work {
  const char *items, *title;
};
// By PropAccelerateType.
constexpr Work kWorks[] = {
    {PropAccelerateFlag::BARRACKS_TRAIN, "PropSpeedText2"},
    {PropAccelerateFlag::WAR_FORT, "PropSpeedText5"},
    {PropAccelerateFlag::HEAL_HURT_SOLDIER, "PropSpeedText3"},
    {PropAccelerateFlag::RESEARCH, "PropSpeedText4"},
    {PropAccelerateFlag::BUILD, "PropSpeedText1"},
    {PropAccelerateFlag::FORGE_EQUIP, "PropSpeedText14"},
};

}  // namespace

// ---- a row ----

void PropAcceItemData::OnInit() {
  HOTFIX(this);
  Trans().Root().SetOnClick({this, &PropAcceItemData::OnClickItem});
}

void PropAcceItemData::SetData(int index, const PB::Proto::ItemsField& held) {
  HOTFIX(this, index, held);
  const auto item = TableDataMgr::GetTable<ItemTable>()->GetDataByID(held.item_id());
  Index = index;
  ItemID = item->id();
  TimeSpan = item->itemval();
  Num = held.count();
  Trans()["LabelNum"].SetText(Str(Num));
  Trans()["LabelDesc"].SetText(UIUtil::XLAT(item->name()));
  Trans()["Icon"].SetSpriteName(item->icon());
}

// The row does not know its window, so it sends its object name, which InitItems set to the row's
// index.
void PropAcceItemData::OnClickItem() {
  HOTFIX(this);
  GlobalEventMgr::Instance()->Broadcast(NotifyPublic::PROP_ITEM_CLICK, Object()->Name());
}

// ---- the window opens ----

void PropAccelerateWindow::OnInit() {
  HOTFIX(this);
  UIPopup::OnInit();
  for (auto [button, event] :
       {std::pair(LeftBtn, LeftMove), {RightBtn, RightMove}, {UseBtn, Use}, {AddBtn, Add}, {DecBtn, Decrease}})
    Trans()[button].SetOnClick({this, [this, event] { Broadcast(event); }});
  Trans()[Slider].SetSliderOnChange({this, &PropAccelerateWindow::OnSliderChange});
  if (auto* view = Trans()[ItemScroll].scrollView())
    view->onStopped.Add({this, &PropAccelerateWindow::onStoppedMoving});
  GlobalEventMgr::Instance()->AddListener(NotifyPublic::PROP_ITEM_CLICK, {this, &PropAccelerateWindow::OnClickItem});
}

// The global listener and the countdown go first, so neither can reach the rows after they are
// released.
void PropAccelerateWindow::OnPreClose() {
  HOTFIX(this);
  GlobalEventMgr::Instance()->RemoveListener(NotifyPublic::PROP_ITEM_CLICK, {this, &PropAccelerateWindow::OnClickItem});
  CloseTimer();
  UIUtil::ReleaseUIObj(Trans()[ItemGrid].transform());
  Broadcast(PreClose);
}

// Clears what an earlier opening left behind. The 1 in curItemBaseNum matters: OnStep divides by
// it, and UpdateItemBaseNum leaves it alone when no row is chosen or less than a second remains.
void PropAccelerateWindow::SetBuilder(PropAccelerateBuilder builder) {
  HOTFIX(this, builder);
  Builder = std::move(builder);
  EnterFreeState = false;
  _curProgress = 0;
  curItemBaseNum = 1;
}

void PropAccelerateWindow::InitArg() {
  HOTFIX(this);
  m_argData = TableDataMgr::GetTable<ArgsTable>()->GetDataByName(kWorks[int(Builder.Type)].items);
}

void PropAccelerateWindow::InitTitle() {
  HOTFIX(this);
  Trans()[TitleLabel].SetText(UIUtil::XLAT(kWorks[int(Builder.Type)].title, true, true));
}

// The items for just this work come last in the constant, and first in the list.
void PropAccelerateWindow::InitList() {
  HOTFIX(this);
  _listItem.clear();
  std::string_view kinds = m_argData ? std::string_view(m_argData->value()) : "";
  // Cuts the constant at its last '|' each time round: of three kinds a, b and c, c is read first,
  // then b, then a. A kind that parses to two zeros is skipped, and a missing constant gives an
  // empty list.
  while (!kinds.empty()) {
    const size_t bar = kinds.rfind('|');
    const size_t start = bar == kinds.npos ? 0 : bar + 1;
    const TwoField kind = StrUtil::ParseTwoFieldArg(kinds.substr(start));
    kinds = kinds.substr(0, start ? bar : 0);
    if (!kind.f1 && !kind.f2) continue;
    for (const auto& row : TableDataMgr::GetTable<ItemTable>()->GetDataByTypeAndSub(kind.f1, kind.f2))
      if (auto item = ServerDataMgr::Instance()->GetItemInfo(row->id()); item && item->count())
        _listItem.push_back(item);
  }
}

void PropAccelerateWindow::InitWindow() {
  HOTFIX(this);
  Trans()[AcceLabel].SetText(UIUtil::XLAT("AccelerationTime") + " :");
  Trans()[UseLabel].SetText(UIUtil::XLAT("Use", true, true));
  Trans()[NoItemLabel].SetText(UIUtil::XLAT("NoSpeedUpItem", true, true));
  ShowTime();
}

void PropAccelerateWindow::InitItems() {
  HOTFIX(this);
  SceneObject* grid = Trans()[ItemGrid].transform();
  UIUtil::ReleaseUIObj(grid);
  // The chosen row may be among those just released. A null CurObj means nothing is chosen, also
  // for an empty list.
  CurObj = nullptr;
  if (_listItem.empty()) return Debuger::Log("no item!");
  for (int i = 0; i < int(_listItem.size()); ++i) {
    SceneObject* object =
        ResourceMgr::Instance()->LoadObject(std::string(GameDefine::UIPathDefine::PropAcceItem), PoolType::UI);
    auto* row = object ? object->Get<PropAcceItemData>() : nullptr;
    if (!row) return;
    ComUtil::AttachIdentity(grid, object);
    object->SetName(Str(i));
    row->SetData(i, *_listItem[i]);
    Mark(object, i == 0);
    if (i == 0) CurObj = object;
  }
  Nodes::ShowFromStart(Trans()[ItemGrid], Trans()[ItemScroll]);
  // With 7 items the range in sight is 0 to 3, with 2 items it is 0 to 1.
  _minClipIndex = 0;
  _maxClipIndex = std::min(int(_listItem.size()), NUM_ITEM_DESIGNED) - 1;
  UpdateItemBaseNum();
  UpdateSliderMatchNum();
}

void PropAccelerateWindow::InitUseBtnState() {
  HOTFIX(this);
  const bool any = HasData();
  SetUseBtnState(any || EnterFreeState);
  for (auto button : {AddBtn, DecBtn}) UIUtil::SetBtnGray(Trans()[button], !any);
  for (auto arrow : {LeftBtn, RightBtn}) Trans()[arrow].SetActiveSelf(any);
  UIUtil::SetBoxCollider(Trans()[Slider].gameObject(), any);
  if (Sprite* front = Trans()[SliderFront].sprite()) front->SetShader(any ? "" : UIUtil::GRAY_SHADER);
}

void PropAccelerateWindow::InitNoItemLabel() {
  HOTFIX(this);
  Trans()[NoItemLabel].SetActiveSelf(!HasData());
}

// ---- how many ----

int PropAccelerateWindow::ItemBaseNum(int remain, int timeSpan, int held) {
  HOTFIX(remain, timeSpan, held);
  // Whole items that fit into the time left, at least 1 and at most what is held. Only 300-second
  // items round up: 1000 seconds take 3 + 1 = 4 of them, but 1000 / 60 stays at 16. A 3600-second
  // item gives 0, raised to 1. The caller must rule out a timeSpan of 0.
  const int num = remain / timeSpan + (timeSpan == 300 && remain % timeSpan ? 1 : 0);
  return std::min(std::max(num, 1), held);
}

void PropAccelerateWindow::UpdateItemBaseNum() {
  HOTFIX(this);
  if (!CurObj) return;
  const PropAcceItemData* item = CurItem();
  if (!item) return Debuger::LogError("No Find Component PropAcceItemData!");
  if (item->TimeSpan == 0) return Debuger::LogError("PropAccelerateWindow UpdateItemBaseNum() interval is 0!");
  int remain = Builder.RemainingTime - _curProgress;
  if (remain < 1) return;
  // The free end of a building needs no items, so it is taken off first: 1000 seconds left with
  // 300 free leave 700, or 2 + 1 = 3 five-minute items. Inside the free time ItemBaseNum still
  // answers 1.
  if (Builder.Type == PropAccelerateType::BUILD) remain = std::max(remain - UserDataMgr::Instance()->FreeTime(), 0);
  curItemBaseNum = ItemBaseNum(remain, item->TimeSpan, item->Num);
}

void PropAccelerateWindow::UpdateSliderMatchNum() {
  HOTFIX(this);
  if (CurObj) SetSliderValue(1);
}

void PropAccelerateWindow::OnSliderChange() {
  HOTFIX(this);
  Broadcast(SliderChange, Trans()[Slider].sliderValue());
}

void PropAccelerateWindow::SetNumLabel(int num) {
  HOTFIX(this, num);
  Trans()[NumLabel].SetText(Str(num));
}

void PropAccelerateWindow::SetAcceTimeLabel(int num) {
  HOTFIX(this, num);
  const PropAcceItemData* item = CurItem();
  Trans()[AcceLabel].SetText(LocalizationMgr::ConcatLanguageText(
      "{0} : {1}", UIUtil::XLAT("AccelerationTime"), DataUtil::SecondsFormat(item ? num * item->TimeSpan : 0, true)));
}

void PropAccelerateWindow::SetSliderValue(float value) {
  HOTFIX(this, value);
  Trans()[Slider].SetSliderValue(value);
}

void PropAccelerateWindow::SetUseBtnState(bool enabled) {
  HOTFIX(this, enabled);
  UIUtil::SetBtnGray(Trans()[UseBtn], !enabled);
}

bool PropAccelerateWindow::HasData() const {
  HOTFIX(this);
  return !_listItem.empty();
}

// ---- which one ----

PropAcceItemData* PropAccelerateWindow::CurItem() const {
  HOTFIX(this);
  return CurObj ? CurObj->Get<PropAcceItemData>() : nullptr;
}

void PropAccelerateWindow::Mark(SceneObject* row, bool on) {
  HOTFIX(this, row, on);
  UITransform(row)["SpriteSelected"].SetActiveSelf(on);
}

void PropAccelerateWindow::Choose(SceneObject* row) {
  HOTFIX(this, row);
  if (!CurObj || !row || row == CurObj.Get()) return;
  Mark(CurObj.Get(), false);
  CurObj = row;
  Mark(row, true);
  UpdateItemBaseNum();
  UpdateSliderMatchNum();
  // Sent even though the slider has a notice of its own: if it already stood at 1 it reports no
  // change, yet the new row may have another TimeSpan and another curItemBaseNum.
  Broadcast(ObjectChange, Trans()[Slider].sliderValue());
}

void PropAccelerateWindow::OnClickItem(const std::string& name) {
  HOTFIX(this, name);
  for (SceneObject* row : Trans()[ItemGrid].transform()->Children())
    if (row->Name() == name) return Choose(row);
}

void PropAccelerateWindow::LeftMoveCusor() {
  HOTFIX(this);
  const PropAcceItemData* item = CurItem();
  if (!item || item->Index < 1) return;
  const int target = item->Index - 1;
  // With rows 2 to 5 in sight and row 2 chosen, target is 1, so the range becomes 1 to 4 and the
  // list springs to row 1.
  if (target < _minClipIndex) {
    --_minClipIndex, --_maxClipIndex;
    SpringTo(target);
  }
  OnClickItem(Str(target));
}

void PropAccelerateWindow::RightMoveCusor() {
  HOTFIX(this);
  const PropAcceItemData* item = CurItem();
  if (!item || item->Index + 1 >= int(_listItem.size())) return;
  const int target = item->Index + 1;
  // SpringTo wants the first visible row, not the target. From rows 0 to 3 with row 3 chosen,
  // target 4 gives the range 1 to 4, and 4 - 4 + 1 = 1 goes first.
  if (target > _maxClipIndex) {
    ++_minClipIndex, ++_maxClipIndex;
    SpringTo(target - NUM_ITEM_DESIGNED + 1);
  }
  OnClickItem(Str(target));
}

void PropAccelerateWindow::SpringTo(int firstRow) {
  HOTFIX(this, firstRow);
  SpringMover::Begin(Trans()[ItemScroll].gameObject(), {-float(firstRow * kRowWidth), 0, 0}, kSpring);
}

void PropAccelerateWindow::onStoppedMoving() {
  HOTFIX(this);
  // After a drag the range is read back from the list's position, rounded to the nearest row. At x
  // = -200, 200 / 120 gives 1 with 80 over, and 80 is at least 60, so row 2 comes first.
  const float x = std::abs(Trans()[ItemScroll].transform()->LocalPosition().x);
  _minClipIndex = int(x / kRowWidth) + (std::fmod(x, kRowWidth) >= kRowWidth / 2 ? 1 : 0);
  _maxClipIndex = std::min(_minClipIndex + NUM_ITEM_DESIGNED, int(_listItem.size())) - 1;
}

// ---- its time ----

void PropAccelerateWindow::InitTimer() {
  HOTFIX(this);
  // The countdown takes an end time, not a duration. The sum is made in 64 bits so that it cannot
  // overflow an int before Whole takes it.
  _timerID.Start(Whole(int64_t(TimeDataMgr::Instance()->ServerTime()) + Builder.RemainingTime),
                 {this, &PropAccelerateWindow::TimerCallback}, {this, [this] { Broadcast(TimerEnd); }});
}

void PropAccelerateWindow::CloseTimer() {
  HOTFIX(this);
  _timerID.Stop();
}

void PropAccelerateWindow::ShowTime() {
  HOTFIX(this);
  const TimeInfo& time = *Builder.progress;
  const int passed = TimeDataMgr::Instance()->ServerTime() - time.StartTime();
  // Work with no total time fills the bar instead of dividing by zero; otherwise 150 of 600
  // seconds give 0.25.
  Trans()[TimeProgress].SetProgressBarValue(time.TotalTime() ? float(passed) / time.TotalTime() : 1);
  Trans()[RemainLabel].SetText(DataUtil::SecondsFormat(Builder.RemainingTime - _curProgress, true));
}

void PropAccelerateWindow::TimerCallback(int remain) {
  HOTFIX(this, remain);
  // Must be set before ShowTime, which subtracts it again: opened at 500 with 480 remaining, it is
  // 20 and the label shows 480.
  _curProgress = Builder.RemainingTime - remain;
  ShowTime();
  // Later ticks do not take the flag back; SetBuilder clears it at the next opening. While it is
  // set, the button stays usable even with no items or a count of 0.
  if (Builder.Type == PropAccelerateType::BUILD && UserDataMgr::Instance()->FreeTime() >= remain) {
    Trans()[UseLabel].SetText(UIUtil::XLAT("Free", true));
    EnterFreeState = true;
    SetUseBtnState(true);
  }
}

// ---- what opens it ----

PropAccelerateMediator::PropAccelerateMediator() {
  On(CityNotifyPublic::WB_JIA_SU, &PropAccelerateMediator::HandleBuilding);
  On(CityNotifyPublic::RESEARCH_PROP_ACCE, &PropAccelerateMediator::HandleResearch);
  On(CityNotifyPublic::PROP_ACC_FORGE_EQUIP, &PropAccelerateMediator::HandleForge);
}

std::optional<RunningWork> CityUtil::GetRunningWork(const CityEntityVO& vo) {
  HOTFIX(vo);
  using enum PropAccelerateType;
  // The order of the tests decides when both timers are set. Training and healing win over
  // construction, but construction wins over research, so a University being upgraded answers
  // BUILD. BuildTimeInfo counts only in these three states.
  const bool isBuilding =
      vo.State == CityState::Construct || vo.State == CityState::Upgrade || vo.State == CityState::Dismantle;
  if (vo.WorkTimeInfo && CityMgr::IsBarrack(vo.Type))
    return RunningWork{vo.Type == BuildType::HallOfWar ? WAR_FORT : BARRACKS_TRAIN, vo.WorkTimeInfo};
  if (vo.WorkTimeInfo && vo.Type == BuildType::Hospital) return RunningWork{HEAL_HURT_SOLDIER, vo.WorkTimeInfo};
  if (vo.BuildTimeInfo && isBuilding) return RunningWork{BUILD, vo.BuildTimeInfo};
  if (vo.WorkTimeInfo && vo.Type == BuildType::University) return RunningWork{RESEARCH, vo.WorkTimeInfo};
  return std::nullopt;
}

void PropAccelerateMediator::HandleBuilding(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo) return Debuger::LogError("BuildingEntityVO Null");
  const auto work = CityUtil::GetRunningWork(*vo);
  if (!work) return;
  // The lambda copies the type and the IDs, so the request names the work that ran when the window
  // opened. The default branch serves BARRACKS_TRAIN and WAR_FORT; GetRunningWork does not return
  // FORGE_EQUIP.
  Show(work->Type, work->Time, [type = work->Type, id = vo->ServerID(), tech = vo->ProductID](int item, int num) {
    switch (type) {
      case PropAccelerateType::BUILD:
        return CityProxy::Instance()->SendUseItemofSpeedUpBuildingHouseResp(id, item, num);
      case PropAccelerateType::HEAL_HURT_SOLDIER:
        return MedicalTentProxy::Instance()->SendPropAcceHealReq(id, item, num);
      case PropAccelerateType::RESEARCH:
        return TechProxy::Instance()->SendUseItemOfSpeedUpResearchReq(tech, item, num);
      default:
        return TrainProxy::Instance()->SendTrainAtOnceItemReq(id, item, num);
    }
  });
}

void PropAccelerateMediator::HandleResearch(int techID, const PB::Proto::Progress& progress) {
  HOTFIX(this, techID, progress);
  Show(PropAccelerateType::RESEARCH, CityUtil::AnalyticTime(&progress),
       [techID](int item, int num) { TechProxy::Instance()->SendUseItemOfSpeedUpResearchReq(techID, item, num); });
}

void PropAccelerateMediator::HandleForge(int forgeID, const PB::Proto::Progress& progress) {
  HOTFIX(this, forgeID, progress);
  Show(PropAccelerateType::FORGE_EQUIP, CityUtil::AnalyticTime(&progress),
       [forgeID](int item, int num) { EquipProxy::Instance()->SendItemSpeedMakeEquipReq(forgeID, item, num); });
}

void PropAccelerateMediator::Show(PropAccelerateType type, std::shared_ptr<TimeInfo> time,
                                  PropAccelerateBuilder::HandleFunc use) {
  HOTFIX(this, type, time, use);
  if (!time) return;
  using Window = PropAccelerateWindow;
  // Listeners are added only when OpenOnce returns true, but the filling below runs on each call,
  // so a second request with the window still up replaces its contents.
  if (OpenOnce(GameDefine::UIPathDefine::PropAccePanel, UIMgr::Layer::UI)) {
    Hear(Window::LeftMove, &PropAccelerateMediator::OnLeftMoveClick);
    Hear(Window::RightMove, &PropAccelerateMediator::OnRightMoveClick);
    Hear(Window::Use, &PropAccelerateMediator::OnUseClick);
    Hear(Window::Add, &PropAccelerateMediator::OnAddClick);
    Hear(Window::Decrease, &PropAccelerateMediator::OnDecClick);
    Hear(Window::SliderChange, &PropAccelerateMediator::OnSliderChange);
    Hear(Window::ObjectChange, &PropAccelerateMediator::OnObjectChange);
    Hear(Window::TimerEnd, &PropAccelerateMediator::OnTimerEnd);
  }
  if (!View()) return;
  TimeDataMgr::Instance()->GetProgress(time.get());
  // Initialisers in braces are evaluated from left to right, so RemainTime() is read before the
  // pointer is moved away. Their order also has to match the fields of PropAccelerateBuilder.
  InitWindow({time->RemainTime(), type, std::move(use), std::move(time)});
}

void PropAccelerateMediator::InitWindow(const PropAccelerateBuilder& builder) {
  HOTFIX(this, builder);
  PropAccelerateWindow& window = *View();
  // Each step feeds later ones: InitArg and InitTitle need the type from SetBuilder, InitList
  // needs the constant from InitArg, and InitItems and the two after it need the list.
  window.SetBuilder(builder);
  window.InitArg();
  window.InitTitle();
  window.InitList();
  window.InitWindow();
  window.InitTimer();
  window.InitItems();
  window.InitUseBtnState();
  window.InitNoItemLabel();
  // The slider may have stood at its end before: then it has told nobody.
  if (window.HasData()) return OnObjectChange(1);
  // Without items OnSliderChange drops the slider's notice, so the count and its label are set
  // directly.
  window.SetNumLabel(m_curNum = 0);
  window.SetSliderValue(0);
}

// ---- what the player does ----

void PropAccelerateMediator::UpdateNum(float slider) {
  HOTFIX(this, slider);
  // Halves go to the even number in the default rounding mode: 5 pieces at 0.5 give 2.5 and become
  // 2, 7 pieces give 3.5 and become 4.
  m_curNum = int(std::nearbyint(View()->curItemBaseNum * slider));
  View()->SetNumLabel(m_curNum);
}

void PropAccelerateMediator::UpdateTime() {
  HOTFIX(this);
  View()->SetAcceTimeLabel(m_curNum);
}

void PropAccelerateMediator::UpdateUseBtnState() {
  HOTFIX(this);
  View()->SetUseBtnState(View()->EnterFreeState || (m_curNum != 0 && View()->HasData()));
}

void PropAccelerateMediator::OnSliderChange(float value) {
  HOTFIX(this, value);
  if (View() && View()->HasData()) OnObjectChange(value);
}

void PropAccelerateMediator::OnObjectChange(float value) {
  HOTFIX(this, value);
  if (!View()) return;
  UpdateNum(value);
  UpdateTime();
  UpdateUseBtnState();
}

void PropAccelerateMediator::OnAddClick() {
  HOTFIX(this);
  OnStep(m_curNum + 1);
}

void PropAccelerateMediator::OnDecClick() {
  HOTFIX(this);
  OnStep(m_curNum - 1);
}

void PropAccelerateMediator::OnStep(int num) {
  HOTFIX(this, num);
  if (!View() || !View()->HasData() || num < 0 || num > View()->curItemBaseNum) return;
  m_curNum = num;
  View()->SetNumLabel(num);
  // The slider's change notice comes back through OnSliderChange and updates the time label and
  // the Use button. UpdateNum finds the same count there: 2 of 7 is about 0.2857, and times 7
  // rounds to 2.
  View()->SetSliderValue(float(num) / View()->curItemBaseNum);
}

void PropAccelerateMediator::OnLeftMoveClick() {
  HOTFIX(this);
  if (View() && View()->HasData()) View()->LeftMoveCusor();
}

void PropAccelerateMediator::OnRightMoveClick() {
  HOTFIX(this);
  if (View() && View()->HasData()) View()->RightMoveCusor();
}

void PropAccelerateMediator::OnUseClick() {
  HOTFIX(this);
  if (!View()) return;
  const PropAcceItemData* item = View()->CurItem();
  // In the free state no request is sent from here and no items are spent; the click just closes
  // the window.
  if (!View()->EnterFreeState && item) View()->Builder.UsePropFunc(item->ItemID, m_curNum);
  ActiveClose();
}

void PropAccelerateMediator::OnTimerEnd() {
  HOTFIX(this);
  ActiveClose();
}

void PropAccelerateMediator::ActiveClose() {
  HOTFIX(this);
  CloseView();
}

}  // namespace KorvGame
