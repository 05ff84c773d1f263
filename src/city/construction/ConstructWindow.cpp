/*
 * Lets the player pick a building for a free plot and previews its model there. The mediator gets
 * the buildings that the plot and the castle level permit, opens the window with them and turns
 * the camera to the plot. A choice made by cell click, arrow or scrolling becomes a select
 * notification, which the mediator answers by marking the cell, filling the texts and loading the
 * model. Confirming hands a building record to the upgrade window and hides this one. The
 * mediator's plot id and position must be set before the window is filled, since filling it
 * already selects an entry.
 */
#include "city/construction/ConstructWindow.h"

#include <algorithm>

#include "assets/PoolMgr.h"
#include "camera/GameCameraMgr.h"
#include "city/CityScene.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "core/GlobalEventMgr.h"
#include "model/city/Area.h"
#include "model/city/BuildingVO.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/events/NewbieGuideDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/ComUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(ConstructItem)
KORV_COMPONENT(ConstructWindow)
KORV_MEDIATOR(ConstructMediator)

static void Select(const ConstructVOPtr& vo) {
  AppFacade::Instance()->SendNotification(CityNotifyPublic::BUILD_CONSTRUCT_SELECT, vo);
}

// ---- what may be built ----

std::vector<ConstructVOPtr>& ConstructDataMgr::GetConstructVO(int position) {
  HOTFIX(this, position);
  list.clear();
  const auto plot = TableDataMgr::GetTable<BuildPositionTable>()->GetData(position);
  // Each early return leaves the list empty, which the mediator takes as nothing to show and so
  // opens no window.
  if (!plot) return list;
  auto rows = TableDataMgr::GetTable<BuildTable>()->GetDataByAbout(plot->about());
  if (rows.empty()) return list;
  // The id comes last to settle ties, so the order is the same each time. With equal sort values,
  // a row opening at level 5 with id 20 comes before one opening at level 8 with id 3.
  std::ranges::sort(rows, {}, [](const auto& row) { return std::tuple(row->sort(), row->opnlv(), row->id()); });
  const CityEntity* castle = CityMgr::GetEntitySingle(BuildType::Castle);
  if (!castle) {
    Debuger::LogError("ConstructDataMgr Castle Is Null");
    return list;
  }
  const int castleLv = castle->EntityVO()->LvData->lv();
  for (const auto& row : rows)
    if (ConstructVOPtr entry = row->isfixed() == 0 ? Entry(row, castleLv) : nullptr) {
      // The index counts accepted entries, not table rows: if the second of three rows is refused,
      // the third gets index 1. The window relies on this, both to compute the scroll offset and
      // to find the neighbouring cell in _voList.
      entry->Index = int(list.size());
      list.push_back(std::move(entry));
    }
  return list;
}

// None when the kind stands as often as the castle allows.
ConstructVOPtr ConstructDataMgr::Entry(const std::shared_ptr<const BuildPB>& row, int castleLv) const {
  HOTFIX(this, row, castleLv);
  const auto* levels = TableDataMgr::GetTable<BuildLvTable>();
  // Two rows of the same kind are needed. Level 0 supplies the icon and the config id for
  // construction, while the row whose level equals the castle's tells how many may stand. With the
  // castle at 7, the limit is read from this kind's own level 7 row.
  const auto first = levels->GetDataByTypeAndLv(row->id(), 0),
             atCastle = levels->GetDataByTypeAndLv(row->id(), castleLv);
  if (!first || !atCastle) {
    Debuger::LogError("BuildLvPB Type={0} Null", row->id());
    return nullptr;
  }
  const int exist = int(CityMgr::GetEntityMulti(BuildType(row->id())).size());
  // With a limit of 4, a fourth standing building removes the kind from the list, while three
  // leave it in as 3/4. A limit of 0 hides the kind even if none exists, so this decides before
  // the lock below does.
  if (exist >= atCastle->canbuildnum()) return nullptr;
  auto entry = std::make_shared<ConstructVO>();
  entry->Type = BuildType(row->id());
  entry->Name = row->name();
  entry->Txt = UIUtil::XLAT(row->txt());
  // A locked kind is still listed, with a lock and the level it needs. If it opens at 6, it is
  // locked with the castle at 5 and free at 6.
  entry->IsLock = castleLv < row->opnlv();
  entry->ExistNum = exist;
  entry->MaxNum = atCastle->canbuildnum();
  entry->BuildData = row;
  entry->LvData = first;
  return entry;
}

// ---- a cell ----

void ConstructItem::OnInit() {
  HOTFIX(this);
  Trans()[BackSprite].SetOnClick({this, &ConstructItem::OnClickBack});
  GlobalEventMgr::Instance()->AddListener(ConstructWindow::CenterItem, {this, &ConstructItem::OnCenterItem});
}

void ConstructItem::Destroyed() {
  HOTFIX(this);
  // The event manager is shared by the whole game and does not go away with the cell, so the cell
  // must take back the listener it added in OnInit.
  GlobalEventMgr::Instance()->RemoveListener(ConstructWindow::CenterItem, {this, &ConstructItem::OnCenterItem});
}

void ConstructItem::InitView(const ConstructVOPtr& vo, bool isSelect) {
  HOTFIX(this, vo, isSelect);
  VO = vo;
  Trans()[IconSprite].SetSpriteName(vo->LvData->buildicon());
  Trans()[NameLabel].SetText(UIUtil::XLAT(vo->Name));
  Trans()[LockSprite].SetActiveSelf(vo->IsLock);
  Trans()[SelectSprite].SetActiveSelf(isSelect);
}

void ConstructItem::OnClickBack() {
  HOTFIX(this);
  Select(VO);
}

void ConstructItem::OnCenterItem(const ConstructVOPtr& vo) {
  HOTFIX(this, vo);
  // Compares pointers, not kinds. This works because cells, window and mediator share the entries
  // of a single GetConstructVO call; entries from another call would match no cell.
  Trans()[SelectSprite].SetActiveSelf(vo == VO);
}

// ---- the window ----

void ConstructWindow::OnInit() {
  HOTFIX(this);
  _needBuild = UIUtil::XLAT("NeedCastleLv");
  _canBuild = UIUtil::XLAT("CanBuild");
  Trans()[ConstructLabel].SetText(UIUtil::XLAT("Build", /*isBold=*/true));
  Trans()[CloseButton].SetOnClick({this, &ConstructWindow::OnCloseBtnClick});
  AddWayOut(CloseButton);
  Trans()[LeftBtn].SetOnClick({this, &ConstructWindow::OnLeftBtnClick});
  Trans()[RightBtn].SetOnClick({this, &ConstructWindow::OnRightBtnClick});
  Trans()[ConstructButton].SetOnClick({this, &ConstructWindow::OnConstructClick});
  if (auto* center = Trans()[ConstructGrid].centerOnChild()) {
    center->onPicked.Add({this, &ConstructWindow::OnCenter});
    center->onMoving.Add({this, &ConstructWindow::OnMoving});
  }
  if (auto* view = Trans()[ConstructScroll].scrollView()) view->onMomentum.Add({this, &ConstructWindow::OnMoving});
}

// The list must not be empty, since the fallback takes its front; the mediator returns before
// opening when it is.
void ConstructWindow::InitView(const std::vector<ConstructVOPtr>& list, BuildType type) {
  HOTFIX(this, list, type);
  const auto wanted = std::ranges::find(list, type, [](const auto& vo) { return vo->Type; });
  _selectVO = wanted != list.end() ? *wanted : list.front();  // a kind that isn't offered: the first one
  for (const ConstructVOPtr& vo : list) AddConstructItem(vo, vo == _selectVO);
  for (auto arrow : {LeftBtn, RightBtn}) Trans()[arrow].SetActiveSelf(list.size() > 1);
  Nodes::LayOut(Trans()[ConstructGrid]);
  // Until _isInit is set, OnCenter ignores what the scroll view picks, so that a first pick cannot
  // replace the wanted entry. Entry 0 needs no scrolling and is ready at once; for others the
  // spring starts on the next frame and sets the flag then.
  if (_selectVO->Index == 0)
    _isInit = true;
  else
    TimeDataMgr::Instance()->ExecuteForNextFrame({this, &ConstructWindow::SpringToSelected});
  OnMoving();
  // Comes last, when the cells exist: the notification leads back through the mediator to the
  // highlight and to UpdateContext.
  Select(_selectVO);
}

void ConstructWindow::SpringToSelected() {
  HOTFIX(this);
  if (!_selectVO) return;  // it has closed meanwhile
  const float cell = Trans()[ConstructGrid].grid()->cellWidth;
  // The row moves left to bring a cell to the middle: entry 3 with cells 200 wide needs x = -600.
  // OnMoving is attached so that the cells are rescaled while the spring runs.
  SpringMover::Begin(Trans()[ConstructScroll].gameObject(), {-float(_selectVO->Index) * cell, 0, 0}, 8)->onMoving = {
      this, &ConstructWindow::OnMoving};
  _isInit = true;
}

void ConstructWindow::AddConstructItem(const ConstructVOPtr& vo, bool isSelect) {
  HOTFIX(this, vo, isSelect);
  SceneObject* cell = Trans()[ItemNode].gameObject()->Copy(Trans()[ConstructGrid].gameObject());
  cell->SetName(vo->LvData->buildicon());
  cell->SetLocalScale({1, 1, 1});
  cell->SetActive(true);
  auto* item = cell->GetOrAdd<ConstructItem>();
  item->InitView(vo, isSelect);
  _voList.push_back(item);
}

// Called by the mediator after each new choice. A locked entry shows the required castle level in
// red; otherwise the line tells how many stand out of how many are allowed, such as 1/4.
void ConstructWindow::UpdateContext(const ConstructVO& vo) {
  HOTFIX(this, vo);
  const std::string numbers = LocalizationMgr::ConcatLanguageText("{0}/{1}", vo.ExistNum, vo.MaxNum);
  Trans()[ConditionLabel].SetText(
      vo.IsLock
          ? LocalizationMgr::ConcatLanguageText("[B][FF0000]{0} {1}[-][-]", _needBuild, Str(vo.BuildData->opnlv()))
          : LocalizationMgr::ConcatLanguageText("[F5F0B7]{0} {1}[-]", _canBuild, numbers));
  Trans()[TxtLabel].SetText(vo.Txt);
  SetTitleName(NameLabel, vo.Name);
}

void ConstructWindow::OnCenter(SceneObject* cell) {
  HOTFIX(this, cell);
  const auto* item = _isInit && cell ? cell->Get<ConstructItem>() : nullptr;
  // The cell that is already selected is ignored. Step sets _selectVO before it scrolls, so the
  // pick at the end of that movement does not announce the choice a second time.
  if (!item || item->VO == _selectVO) return;
  _selectVO = item->VO;
  Select(_selectVO);
}

// What is farther from the middle is smaller.
void ConstructWindow::OnMoving() {
  HOTFIX(this);
  // The scroll position falls below zero as the row moves left, so adding it to a cell's own x
  // gives the distance from the middle. With the scroll at -400, the cell at 400 has distance 0
  // and full size, and the cell at 600 has distance 200 and scale 0.8.
  const float moved = Trans()[ConstructScroll].gameObject()->LocalPosition().x;
  for (const auto& item : _voList)
    if (item) {
      const float scale = 1 - 0.001f * std::abs(item->Object()->LocalPosition().x + moved);
      item->Object()->SetLocalScale({scale, scale, scale});
    }
}

void ConstructWindow::OnLeftBtnClick() {
  HOTFIX(this);
  Step(-1);
}
void ConstructWindow::OnRightBtnClick() {
  HOTFIX(this);
  Step(1);
}
// Without a selection next becomes -1 and the range check refuses it. The same check stops the
// arrows at both ends; the row does not wrap round.
void ConstructWindow::Step(int by) {
  HOTFIX(this, by);
  const int next = _selectVO ? _selectVO->Index + by : -1;
  if (next < 0 || next >= int(_voList.size())) return;
  _selectVO = _voList[next]->VO;
  Trans()[ConstructGrid].centerOnChild()->CenterOn(_voList[next]->Object());
  Select(_selectVO);
}

void ConstructWindow::OnConstructClick() {
  HOTFIX(this);
  // Must be cleared before the broadcast, which leads to the upgrade window and to hiding this
  // one. If this window closes while the flag is false, PreClose tells the mediator to leave the
  // camera on the plot.
  _isClose = false;
  Broadcast(OpenBuildingConstruct);
}

void ConstructWindow::OnCloseBtnClick() {
  HOTFIX(this);
  _isClose = true;
  UIFullScreen::OnCloseBtnClick();
}

void ConstructWindow::OnShow() {  // also when he comes back from the upgrade window
  HOTFIX(this);
  _isClose = true;
}

// The flag is passed on first, then the state is dropped. With _selectVO null, a spring still
// waiting for the next frame does nothing, and with _voList empty, a late movement scales no
// cells.
void ConstructWindow::OnPreClose() {
  HOTFIX(this);
  Broadcast(PreClose, _isClose);
  _voList.clear();
  _selectVO = nullptr;
}

// ---- its controller ----

ConstructMediator::ConstructMediator() {
  On(NotifyPublic::SHOW_BUILD_CONSTRUCT, &ConstructMediator::HandleShowConstructWindow);
  On(CityNotifyPublic::BUILD_CONSTRUCT_SELECT, &ConstructMediator::HandleOnSelectConstructClick);
  On(CityNotifyPublic::BUILD_REMOVE_CONSTRUCT_ENTITY, &ConstructMediator::HandleRemoveEntity);
}

void ConstructMediator::HandleShowConstructWindow(int id, BuildType type) {
  HOTFIX(this, id, type);
  if (id == 0) return Debuger::LogError("ShowBuildConstruct PositionID=0");
  // Taken as a copy, because the manager refills its own list on the next call.
  const std::vector<ConstructVOPtr> list = ConstructDataMgr::Instance()->GetConstructVO(id);
  if (list.empty()) return;
  if (View()) return View()->Show();  // it waited behind the upgrade window
  SetView(
      UIMgr::Instance()->ChangeUI<ConstructWindow>(GameDefine::UIPathDefine::BuildConstructPanel, UIMgr::Layer::UI));
  if (!View()) return;
  // OnPreClose is overloaded here, since the base version is brought in by a using declaration.
  // The typed pointer picks the one that takes the camera flag.
  void (ConstructMediator::*onClose)(bool) = &ConstructMediator::OnPreClose;
  Hear(ConstructWindow::PreClose, onClose);
  Hear(ConstructWindow::OpenBuildingConstruct, &ConstructMediator::OnOpenBuildingConstructClick);
  _tiledID = id;
  LookAtBuild(id);
  // A building chosen by the beginner's guide goes before the kind the caller asked for; 0 means
  // the guide has chosen none.
  const int guided = NewbieGuideDataMgr::Instance()->GetSelectID(SelectInfo::Building);
  View()->InitView(list, guided != 0 ? BuildType(guided) : type);
}

void ConstructMediator::LookAtBuild(int positionID) {
  HOTFIX(this, positionID);
  const Area* plot = CityMgr::GetArea(positionID);
  if (!plot) return;
  _position = plot->Object()->Position();
  GameCameraMgr::Instance()->LookAtBuilding(_position);
}

void ConstructMediator::HandleOnSelectConstructClick(const ConstructVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo) return Debuger::LogError("ConstructVO Null");
  // Choosing the current entry again would only reload its model. The window is checked too,
  // because the notification can be sent when none is open.
  if (vo == _currentVO || !View()) return;
  _currentVO = vo;
  GlobalEventMgr::Instance()->Broadcast(ConstructWindow::CenterItem, vo);
  View()->UpdateContext(*vo);
  CreateEntityObj();
}

// The look stands on the plot as long as its kind is chosen; a model that comes too late is not shown.
void ConstructMediator::CreateEntityObj() {
  HOTFIX(this);
  // The old model goes at once, so the plot stands empty while the new one loads.
  HandleRemoveEntity();
  const std::string path = "Prefabs/Scene/City/Build/" + _currentVO->Name;
  ResourceMgr::Instance()->LoadAsync(path, {this, [this, path, wanted = _currentVO](AssetResource& asset) {
                                              SceneObject* model = asset.resObj.As<SceneObject>();
                                              if (!model)
                                                return Debuger::LogError("Entity ResLoad Error Path=>" + path);
                                              // The entry wanted at the start of the load is
                                              // compared with the current one. After another
                                              // choice they differ, and after closing _currentVO
                                              // is null, so the late model is dropped.
                                              if (wanted != _currentVO || !CityScene::BuildTrans()) return;
                                              // Needed a second time. If the player goes from A to
                                              // B and back to A, both loads of A pass the check
                                              // above, and the second must release the model that
                                              // the first put up.
                                              HandleRemoveEntity();
                                              _entityObj =
                                                  ObjectPool::PoolMgr::Instance()->InitPool(model, PoolType::Entity);
                                              ComUtil::AttachIdentity(CityScene::BuildTrans(), _entityObj.Get());
                                              _entityObj->SetName(Str(_tiledID));
                                              _entityObj->SetPosition({_position.x, _position.y, -2});
                                            }});
}

// May be called at any time and more than once: clearing the reference keeps a model from being
// released to the pool twice.
void ConstructMediator::HandleRemoveEntity() {
  HOTFIX(this);
  if (_entityObj) ObjectPool::PoolMgr::Instance()->ReleasePool(_entityObj.Get(), PoolType::Entity);
  _entityObj = nullptr;
}

// Describes a building that does not exist yet: the level 0 config row on the current plot, with
// state Construct. The window is hidden, not closed, so that HandleShowConstructWindow can show it
// again with its cells and selection intact.
void ConstructMediator::OnOpenBuildingConstructClick() {
  HOTFIX(this);
  auto building = std::make_shared<BuildingVO>();
  building->positionID = _tiledID;
  building->configID = _currentVO->LvData->id();
  building->position = _position;
  building->state = BuildOperationType::Construct;
  SendNotification(NotifyPublic::SHOW_BUILD_UPGRADE, building);
  if (View()) View()->Hide();
}

// Heard from the window's PreClose notice. Clearing _currentVO makes loads still under way drop
// their models when they finish.
void ConstructMediator::OnPreClose(bool isRollBack) {
  HOTFIX(this, isRollBack);
  if (isRollBack) GameCameraMgr::Instance()->RollBackBuilding();
  HandleRemoveEntity();
  _currentVO = nullptr;
  WindowMediator::OnPreClose();
}

}  // namespace KorvGame
