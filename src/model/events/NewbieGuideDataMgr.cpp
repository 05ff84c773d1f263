/*
 * Runs the new player's guide as a chain of events. A trigger looks up its row in the guide table,
 * InitNewbieGuide checks whether the node may start, and the overlay is sent its steps one by one,
 * after their delays. A tap on the target ends a step through CheckSubNodeGuide, which reports it
 * and moves on until EndNode closes the node. SetNodeEnd then records the server's answer and
 * looks for the node that follows. CurrentVO_ is the shared state: delayed steps act only while it
 * still holds the same node and the guide is open.
 */
#include "model/events/NewbieGuideDataMgr.h"

#include "config/TableDataMgr.h"
#include "config/TaskTables.h"
#include "config/WorldTables.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "login/sdk/DataStatisticsMgr.h"
#include "model/city/Area.h"
#include "model/city/CityEntity.h"
#include "model/city/CityMgr.h"
#include "model/events/FromAbove.h"
#include "model/events/NewbieGuideProxy.h"
#include "model/map/Coordinate.h"
#include "model/map/MapNotifyPublic.h"
#include "scenes/FromAbove.h"
#include "scenes/SceneMgr.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"
#include "util/BaseUtil.h"
#include "util/Random.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {
namespace {

constexpr int kLastOpeningNode = 19;

template <class... A>
void TellOverlay(const A&... notification) {
  AppFacade::Instance()->SendNotification(notification...);
}

// Nodes that stand alone: nothing follows them.
bool EndsGuide(int node) {
  // So 13, 14, 16, 17, 18 and 20 close the guide, 15 and 19 do not. 19 is reported at its start,
  // so its answer can arrive while its steps still run and must not close the guide; EndNode does
  // that.
  return node == 13 || node == 14 || (node >= 16 && node != kLastOpeningNode);
}

const PB::Table::KvField* SecondParameter(const NewbieGuidePB& row) {
  return row.has_paramettwo() ? &row.paramettwo() : nullptr;
}

NewbieGuideTable::Rows NodesOf(TriggerType type) {
  return TableDataMgr::GetTable<NewbieGuideTable>()->GetDataByType(int(type));
}

bool PointAtScene(NewbieGuideVO& vo, const SceneObject* target) {
  if (!target || !target->ActiveInHierarchy()) return false;
  vo.TargetPos = {};
  vo.TargetSize = {100, 100, 0};
  vo.IsMoveCamera = true;
  // The camera is sent to the object, so the frame itself stays at the zero position with a fixed
  // size.
  vo.MoveCameraPos = target->Position();
  return true;
}

}  // namespace

KORV_FILLS(NewbieGuideDataMgr, Init)
KORV_FILLS(NewbieGuideDataMgr, SetFinishList)
KORV_FILLS(NewbieGuideDataMgr, Close)
KORV_FILLS(NewbieGuideDataMgr, ClearData)
KORV_FILLS(NewbieGuideDataMgr, IsOpenNewbieGuide)
KORV_FILLS(NewbieGuideDataMgr, SetIsOpenNewbieGuide)
KORV_FILLS(NewbieGuideDataMgr, IsShowMask)

NewbieGuideDataMgr::NewbieGuideDataMgr() {
  UITransEvent::IsClickUI = {this, &NewbieGuideDataMgr::IsClickUI};
  HOTFIX_CONSTRUCTED(this);
}

// ---- on and off ----

void NewbieGuideDataMgr::Init(const NodeIds& finishList) {
  HOTFIX(this, finishList);
  SetFinishList(finishList);
  CurrentVO_ = nullptr;
  _lastNodeID = 0;
  IsOpenNewbieGuide_ = IsShowMask_ = IsClickTarget_ = IsCanSceneClick_ = false;
  _allNodeNum = TableDataMgr::GetTable<NewbieGuideTable>()->GetCount();
  // SetFinishList has already dropped duplicate ids, so the two counts can be compared. With no
  // nodes, or none left, the guide stays off.
  if (_allNodeNum == 0 || _allNodeNum == int(_finishList.size())) return;

  const auto* user = UserDataMgr::Instance();
  IsOpenNewbieGuide_ = user->IsFirst() && !user->IsCityFall();
  if (IsOpenNewbieGuide_) TellOverlay(NotifyPublic::SHOW_NEWBIEGUIDE_MASK);
  CheckOpenNewbieGuide();
}

void NewbieGuideDataMgr::SetFinishList(const NodeIds& finishList) {
  HOTFIX(this, finishList);
  _finishList = {finishList.begin(), finishList.end()};
}

void NewbieGuideDataMgr::Close() {
  HOTFIX(this);
  // CurrentVO_ is kept, but IsRunning is now false, so delayed steps do nothing.
  IsOpenNewbieGuide_ = IsShowMask_ = false;
  TellOverlay(NotifyPublic::HIDE_NEWBIEGUIDE);
}

void NewbieGuideDataMgr::ClearData() {
  HOTFIX(this);
  CurrentVO_ = nullptr;
  _finishList.clear();
}

bool NewbieGuideDataMgr::IsFinish(int id) const {
  HOTFIX(this, id);
  return _finishList.contains(id);
}

// An answer that comes after the guide was closed doesn't open it again.
void NewbieGuideDataMgr::SetNodeEnd(int nodeID) {
  HOTFIX(this, nodeID);
  // Before the search below, because nodes that follow this one ask IsFinish for it.
  _finishList.insert(nodeID);
  if (EndsGuide(nodeID) || int(_finishList.size()) == _allNodeNum) IsOpenNewbieGuide_ = false;
  CheckOpenNewbieGuide();
}

void NewbieGuideDataMgr::CheckOpenNewbieGuide() {
  HOTFIX(this);
  if (IsOpenNewbieGuide_) {
    CheckNodeGuide();
    return;
  }
  IsShowMask_ = false;
  TellOverlay(NotifyPublic::Hide_NEWBIEGUIDE_MASK);
  TellOverlay(NotifyPublic::HIDE_NEWBIEGUIDE);
}

void NewbieGuideDataMgr::CheckNewbieVideo() {
  HOTFIX(this);
  if (IsOpenNewbieGuide_) TellOverlay(NotifyPublic::SHOW_NEWBIEVIDEO);
}

int NewbieGuideDataMgr::GetSelectID(SelectInfo::Type type) const {
  HOTFIX(this, type);
  if (!IsRunning(CurrentVO_)) return 0;
  const SelectInfo& wanted = CurrentVO_->SelectData;
  return wanted.IsSelect() && wanted.SelectType() == type ? wanted.SelectID() : 0;
}

// ---- what starts a node ----

bool NewbieGuideDataMgr::CheckNodeGuide() {
  HOTFIX(this);
  if (!IsOpenNewbieGuide_) return false;
  bool hasStarted = false;
  // The right side of |= is called even after a success, so all rows are tried; should two pass,
  // the later one takes over CurrentVO_.
  for (auto& row : NodesOf(TriggerType::NodeGuide))
    hasStarted |= InitNewbieGuide(TriggerType::NodeGuide, row->parametone(), SecondParameter(*row), 1);
  return hasStarted;
}

void NewbieGuideDataMgr::CheckCustomGuide(int id) {
  HOTFIX(this, id);
  // Doesn't ask whether the guide is open: a node that starts here opens it.
  if (id > 0) InitNewbieGuide(TriggerType::CustomGuide, id, nullptr, 1);
}

bool NewbieGuideDataMgr::CheckTaskFinishGuide(int taskID) {
  HOTFIX(this, taskID);
  Debuger::Log("Guide: task {0} is done", taskID);
  return taskID > 0 && IsOpenNewbieGuide_ && InitNewbieGuide(TriggerType::FinishTask, taskID, nullptr, 1);
}

bool NewbieGuideDataMgr::CheckSceneComplete() {
  HOTFIX(this);
  const SceneType scene = SceneMgr::Instance()->CurrSceneType();
  if (!IsOpenNewbieGuide_ || (scene != SceneType::Map && scene != SceneType::City)) return false;
  const TriggerType type = scene == SceneType::Map ? TriggerType::MapSceneLoad : TriggerType::CitySceneLoad;
  bool hasStarted = false;
  // For scene nodes parametone is the id of the node that has to be finished before.
  for (auto& row : NodesOf(type)) hasStarted |= InitNewbieGuide(type, row->parametone(), nullptr, 1);
  return hasStarted;
}

bool NewbieGuideDataMgr::CheckBuildComplete(const KvField& parametTwo) {
  HOTFIX(this, parametTwo);
  return InitNewbieGuide(TriggerType::BuildComplete, 0, &parametTwo, 1);
}

bool NewbieGuideDataMgr::CheckBuildComplete() {
  HOTFIX(this);
  bool hasStarted = false;
  // Compares with the levels the buildings have now, for lessons whose building was finished
  // before they could start.
  for (auto& row : NodesOf(TriggerType::BuildComplete))
    if (row->has_paramettwo() && CheckBuildCityInfo(TriggerType::BuildComplete, &row->paramettwo()))
      hasStarted |= CheckBuildComplete(row->paramettwo());
  return hasStarted;
}

bool NewbieGuideDataMgr::CheckBuildCityInfo(TriggerType type, const KvField* parametTwo) const {
  HOTFIX(this, type, parametTwo);
  if (!parametTwo) return true;
  const CityEntity* building = CityMgr::GetEntitySingle(BuildType(parametTwo->key()));
  if (!building || !building->EntityVO()) return false;
  const CityEntityVO& vo = *building->EntityVO();
  // The match is exact: a row that wants level 2 is refused when the building is already at 3.
  // Types other than BuildComplete compare the building's state.
  return parametTwo->value() == (type == TriggerType::BuildComplete ? vo.Level : int(vo.State));
}

bool NewbieGuideDataMgr::InitNewbieGuide(TriggerType type, int parametOne, const KvField* parametTwo,
                                         int isCheckScene) {
  HOTFIX(this, type, parametOne, parametTwo, isCheckScene);
  const int scene = isCheckScene == 1 ? int(SceneMgr::Instance()->CurrSceneType()) : 0;
  const auto row =
      TableDataMgr::GetTable<NewbieGuideTable>()->GetDataByTypeAndParamet(int(type), scene, parametOne, parametTwo);
  if (!row || IsFinish(row->id())) return false;
  if (type == TriggerType::NodeGuide && !CheckBuildCityInfo(type, SecondParameter(*row))) return false;
  // For these three types parametOne is the id of a node; elsewhere it is something else, such as
  // a task's id, which IsFinish can't judge.
  const bool followsNode =
      type == TriggerType::NodeGuide || type == TriggerType::CitySceneLoad || type == TriggerType::MapSceneLoad;
  if (followsNode && !IsFinish(parametOne)) return false;
  // EndNode doesn't report this node, so it is done here.
  if (type == TriggerType::BuildComplete && row->id() == kLastOpeningNode)
    NewbieGuideProxy::Instance()->SendNewbieGuideReq(kLastOpeningNode);
  // After node 9 a start of 7 is refused, while 9 itself may start again if a step has failed. 18
  // passes this check in any case.
  if (row->id() != kAllianceNode && row->id() < _lastNodeID) return false;
  return InitNewbieGuideData(*row);
}

bool NewbieGuideDataMgr::InitNewbieGuideData(const NewbieGuidePB& row) {
  HOTFIX(this, row);
  const auto vo = std::make_shared<NewbieGuideVO>(row);
  // Checks the first target before anything is stored. A failure also drops the node that was
  // running, since FailStep clears CurrentVO_.
  if (!UpdateVO(*vo)) {
    FailStep();
    return false;
  }
  // All of this is set before the delay, because IsRunning asks for it when the time is up. The
  // mask covers the wait.
  _lastNodeID = row.id();
  CurrentVO_ = vo;
  IsShowMask_ = IsOpenNewbieGuide_ = true;
  TellOverlay(NotifyPublic::SHOW_NEWBIEGUIDE_MASK);
  IsDelayed(vo, {this, [this, vo] { ShowStep(vo); }});
  return true;
}

// ---- steps ----

bool NewbieGuideDataMgr::IsRunning(const NewbieGuideVOPtr& vo) const {
  HOTFIX(this, vo);
  // Compares the object, not the id: a node started anew has another VO, and calls left over from
  // the first find themselves outdated.
  return vo && vo == CurrentVO_ && IsOpenNewbieGuide_;
}

// Nothing happens when the node has ended meanwhile, or gone on to another step.
void NewbieGuideDataMgr::IsDelayed(const NewbieGuideVOPtr& vo, Action action) {
  HOTFIX(this, vo, action);
  // The capture holds the step itself, so its address can't be used for another while the timer
  // runs.
  TimeDataMgr::Instance()->DelayedExecute(vo->SubData->delaytime(), {this, [this, vo, step = vo->SubData, action] {
                                                                       if (IsRunning(vo) && vo->SubData == step)
                                                                         action();
                                                                     }});
}

void NewbieGuideDataMgr::ShowStep(const NewbieGuideVOPtr& vo) {
  HOTFIX(this, vo);
  Debuger::Log("Guide: node {0}, step {1}", vo->GuideID, vo->SubData->id());
  TellOverlay(NotifyPublic::SHOW_NEWBIEGUIDE, vo);
}

bool NewbieGuideDataMgr::UpdateVO(NewbieGuideVO& vo) {
  HOTFIX(this, vo);
  if (!vo.SubData) return false;
  vo.TipsData = TipsInfo(vo.SubData.get());
  vo.SelectData = SelectInfo(vo.SubData.get());
  // Clears what the last step left, so that a text step after one in the scene doesn't move the
  // camera again.
  vo.TargetObj = nullptr;
  vo.IsMoveCamera = false;
  return FindTarget(vo);
}

bool NewbieGuideDataMgr::FindTarget(NewbieGuideVO& vo) {
  HOTFIX(this, vo);
  const std::string& parameter = vo.SubData->parametone();
  int number = 0;
  switch (vo.PointsAt()) {
    case ParametType::Text:
      vo.DialogData = DialogInfo(parameter, vo.SubData->has_paramettwo() ? &vo.SubData->paramettwo() : nullptr);
      return true;
    case ParametType::UI: {
      const SceneObject* root = UIMgr::Instance()->GetUIRoot();
      vo.TargetObj = root ? root->Find(parameter) : nullptr;
      if (!vo.TargetObj) {
        Debuger::LogError("Guide: there is nothing at {0}", parameter);
        return false;
      }
      const Vec2 size = BaseUtil::GetUIRect(vo.TargetObj.Get());
      // A width of 0 means no usable size: 0 by 40 becomes 150 by 150, while 80 by 40 stays.
      vo.TargetSize = size.x == 0 ? Vec3{150, 150, 0} : Vec3{size.x, size.y, 0};
      return true;
    }
    case ParametType::CityTiled: {  // a plot that was built on is switched off
      const Area* plot = StrUtil::ReadInt(parameter, number) ? CityMgr::GetArea(number) : nullptr;
      return plot && PointAtScene(vo, plot->Object());
    }
    case ParametType::CityBuild: {
      if (!StrUtil::ReadInt(parameter, number) || number == 0) return false;
      const CityEntity* building = CityMgr::GetEntitySingle(BuildType(number));
      return building && PointAtScene(vo, building->EntityObj.Get());
    }
    case ParametType::MapRes:
      // The map is sent to a tower, and the step goes on with a fixed frame even if no tower was
      // found.
      GetResTowerEntityRandom();
      vo.TargetPos = {0, -0.1f, 0};
      vo.TargetSize = {100, 100, 0};
      return true;
    case ParametType::MapMonster: {
      const Entity::EntityBase* monster = GetMapNearestMonsterEntityByType();
      return monster && PointAtScene(vo, monster->EntityObj.Get());
    }
  }
  return true;
}

void NewbieGuideDataMgr::CheckSubNodeGuide() {
  HOTFIX(this);
  const NewbieGuideVOPtr vo = CurrentVO_;
  if (!IsRunning(vo)) return;
  // Both reports need the finished step's id, so they precede MoveNext, which changes SubData.
  NewbieGuideProxy::Instance()->SendNewbieGuideReq(vo->SubData->id());
  DataStatisticsMgr::OnGuideCompleted(vo->SubData->id());
  vo->MoveNext();
  if (vo->IsSubEnd) return EndNode();
  // The target is looked up only after the wait, when a window that the last tap has opened can be
  // there.
  IsDelayed(vo, {this, [this, vo] {
                   if (!UpdateVO(*vo)) return FailStep();
                   // The wait is over; the overlay must not wait once more.
                   std::const_pointer_cast<NewbieGuideSubPB>(vo->SubData)->set_delaytime(0);
                   ShowStep(vo);
                 }});
}

// The mask stays until the server has confirmed the node. The last one of the opening was reported when it began.
void NewbieGuideDataMgr::EndNode() {
  HOTFIX(this);
  const NewbieGuideVOPtr vo = CurrentVO_;
  Debuger::Log("Guide: node {0} is done", vo->GuideID);
  if (vo->Type == TriggerType::CustomGuide)
    GlobalEventMgr::Instance()->Broadcast(NotifyPublic::CUSTOM_GUIDE, vo->ParametOne);
  if (vo->GuideID == kLastOpeningNode) {
    // With the guide off, the call below hides mask and overlay at once, without waiting for an
    // answer.
    IsOpenNewbieGuide_ = false;
    return CheckOpenNewbieGuide();
  }
  NewbieGuideProxy::Instance()->SendNewbieGuideReq(vo->GuideID);
  // A node that was started during the calls above stays.
  if (CurrentVO_ == vo) CurrentVO_ = nullptr;
}

void NewbieGuideDataMgr::FailStep() {
  HOTFIX(this);
  // The guide stays open and the node unfinished, so a later trigger may start it again.
  TellOverlay(NotifyPublic::Hide_NEWBIEGUIDE_MASK);
  IsShowMask_ = false;
  CurrentVO_ = nullptr;
}

void NewbieGuideDataMgr::GetResTowerEntityRandom() {
  HOTFIX(this);
  const auto tower = TableDataMgr::GetTable<KingdomBuildTable>()->GetData(Random::Range(70001, 70005));
  if (!tower) return;
  AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate,
                                          PlaceOnMap(tower->coordinate().x(), tower->coordinate().y()));
}

Entity::EntityBase* NewbieGuideDataMgr::GetMapNearestMonsterEntityByType() {
  HOTFIX(this);
  return Above::MapGuideController::NearestMonster();
}

Entity::EntityBase* NewbieGuideDataMgr::GetMapNearestResEntityByType() {
  HOTFIX(this);
  return Above::MapGuideController::NearestField();
}

// ---- which touches count ----

bool NewbieGuideDataMgr::IsStepShown() const {
  HOTFIX(this);
  // Both are needed: a node already runs while its first step waits for the delay.
  return IsNewbieGuideView_ && IsRunning(CurrentVO_);
}

// Never swallows a click: the mask keeps them from the windows below.
bool NewbieGuideDataMgr::IsClickUI() {
  HOTFIX(this);
  if (const Touch* touch = TouchSystem::Current(); touch && IsOpenNewbieGuide_ && IsNewbieGuideView_)
    IsClickGuideLayer_ = TouchSystem::Hit(touch->position, "Guide") != nullptr;
  return false;
}

bool NewbieGuideDataMgr::IsClickCityScene(SceneObject* tappedObject) {
  HOTFIX(this, tappedObject);
  if (!IsStepShown()) return true;
  if (!IsCanSceneClick_ || !tappedObject) return false;
  Debuger::Log("Guide: a tap on the city in node {0}, step {1}", CurrentVO_->GuideID, CurrentVO_->SubData->id());
  const std::string& tag = tappedObject->Tag();
  // A plot's tag must match whole; for buildings CityBuild may be part of a longer tag, so
  // CityBuild_2 would do.
  if (CurrentVO_->PointsAt() == ParametType::CityTiled) return tag == "CityArea";
  return CurrentVO_->PointsAt() == ParametType::CityBuild && tag.find("CityBuild") != std::string::npos;
}

// The tap that has ended a step in the interface must not count for the next one as well.
bool NewbieGuideDataMgr::IsClickMapScene() {
  HOTFIX(this);
  if (!IsStepShown()) return true;
  NewbieGuideVO& vo = *CurrentVO_;
  if (vo.PointsAt() != ParametType::MapRes && vo.PointsAt() != ParametType::MapMonster) return false;
  // After a step in the interface the first tap gives false and sets LastSubData to the current
  // step; the second finds a map type there and gives true.
  if (ParametType(vo.LastSubData->paramettype()) != ParametType::UI) return true;
  vo.LastSubData = vo.SubData;
  return false;
}

void NewbieGuideDataMgr::ClickTarget() {
  HOTFIX(this);
  if (!IsStepShown()) return;
  const NewbieGuideVOPtr vo = CurrentVO_;
  Debuger::Log("Guide: the frame was tapped in node {0}, step {1}", vo->GuideID, vo->SubData->id());
  // A scene target only leaves a mark here; CheckClickTarget ends the step.
  if (vo->IsSceneTarget()) IsClickTarget_ = true;
  if (vo->PointsAt() != ParametType::UI) return;
  if (!vo->TargetObj) return FailStep();
  TellOverlay(NotifyPublic::SHOW_NEWBIEGUIDE_MASK);
  vo->TargetObj->Deliver("OnClick");
  // The click may have ended the node or started another, and then there is no step of this one to
  // finish.
  if (IsRunning(vo)) CheckSubNodeGuide();
}

void NewbieGuideDataMgr::CheckClickTarget() {
  HOTFIX(this);
  if (!IsStepShown() || !IsClickTarget_) return;
  TellOverlay(NotifyPublic::SHOW_NEWBIEGUIDE_MASK);
  // Reset before going on, so that one tap ends one step and the next must be tapped anew.
  IsClickTarget_ = IsCanSceneClick_ = false;
  CheckSubNodeGuide();
}

}  // namespace KorvGame
