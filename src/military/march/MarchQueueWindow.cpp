// The player's marches at the edge of the map: where each is, how long it still takes, and one thing to do about it.

#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "engine/App.h"
#include "map/MapMarchMgr.h"
#include "map/MapScenceController.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MassDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/LoopTool.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"

namespace KorvGame {

// One march.
class MarchQueueItemView : public LoopItem {
 public:
  // Key into MapNotifyPublic::FuncDic, taken from the table row; -1 while the row has no usable
  // button.
  int FunctionMessageID = -1;

  void OnInitEvent() override;
  void Started() override;
  void InitView(int index) override;
  void UpdateInfo();
  void UpdateViewInfo(int remaining, int total);
  void UpdateOneState(const MapMarchQueueVO& entry);
  static std::string GetLionHeadIcon(int characterId);

 private:
  // What WorldQueuePB.Request asks for.
  enum { kShowsTarget = 2, kShowsText = 3 };
  // Values of the second request entry, which governs the time label and the bar. The pair above
  // belongs to the first entry and the action label.
  enum { kCountsDown = 1, kStays = 2 };

  MapMarchQueueVOPtr Entry() const;
  void OnFunctionClick();
  void OnIconClick();
  static void GoToLine(const MapMarchQueueVO& entry);
  static void JumpTo(Vec2 tile, std::optional<Map::MapEntityType> tapping = {});

  // Weak, so that a row does not keep a finished march alive. It is remembered just to take this
  // row off the timer of the march it showed before.
  std::weak_ptr<MapMarchQueueVO> shown_;
};
KORV_COMPONENT(MarchQueueItemView)

void MarchQueueItemView::OnInitEvent() {
  HOTFIX(this);
  Trans()["ButtonFunction"].SetOnClick({this, &MarchQueueItemView::OnFunctionClick});
  Trans()["SpriteRedFlag"].SetOnClick({this, &MarchQueueItemView::OnIconClick});
}

// The list is folded, never scrolled.
void MarchQueueItemView::Started() {
  HOTFIX(this);
  for (DragRelay* relay : Object()->GetAllBelow<DragRelay>()) relay->Remove();
}

MapMarchQueueVOPtr MarchQueueItemView::Entry() const {
  HOTFIX(this);
  const auto& queue = MapMarchQueueMgr::Instance()->GetMarchQueueAll();
  // Indices start at 1: index 1 is queue[0]. The march is looked up anew each time, so after the
  // queue has shrunk an index past its end logs and gives null.
  if (Index() >= 1 && Index() <= int(queue.size())) return queue[Index() - 1];
  Debuger::Log("MarchQueueItemView No Find Index {0} Of {1}", Index(), queue.size());
  return nullptr;
}

void MarchQueueItemView::InitView(int index) {
  HOTFIX(this, index);
  UpdateInfo();
}

void MarchQueueItemView::UpdateInfo() {
  HOTFIX(this);
  const auto entry = Entry();
  if (!entry) return;
  // Rows are reused, so the timer of the former march must stop writing here. It is removed only
  // if it still belongs to this row. When the first march ends, row 1 takes over the second one;
  // row 2, refreshed afterwards, must not cut the timer row 1 has just opened.
  if (const auto before = shown_.lock(); before && before->OnUpdateViewInfo.BelongsTo(this)) before->RemoveEvent();
  shown_ = entry;
  const auto row = entry->WorldQueueData;
  // Both entries are read below, so anything but exactly two values hides the button, resets the
  // message ID and ends the update. A missing table row does the same without the error.
  const bool isWhole = row && row->request_size() == 2;
  if (row && !isWhole) Debuger::LogError("WorldQueuePB {0} Request Needs Two Values", row->id());
  Trans()["ButtonFunction"].SetActiveSelf(isWhole);
  FunctionMessageID = isWhole ? row->button() : -1;
  if (!isWhole) return;

  const int x = int(entry->TargetTilePos.x), y = int(entry->TargetTilePos.y);
  if (row->request(0) == kShowsTarget) Trans()["LabelActionName"].SetText(Format(UIUtil::XLAT("TO X:{0} Y:{1}"), x, y));
  if (row->request(0) == kShowsText) UpdateOneState(*entry);
  if (row->request(1) == kCountsDown) {
    // GetProgress is called before the times are read. The first values are written directly, so a
    // reused row does not show the former march's time until the timer first calls.
    TimeDataMgr::Instance()->GetProgress(entry->QueueTimeInfo.get());
    UpdateViewInfo(entry->QueueTimeInfo->RemainTime(), entry->QueueTimeInfo->TotalTime());
    entry->OpenTimer({this, &MarchQueueItemView::UpdateViewInfo}, {});
  } else if (row->request(1) == kStays) {
    Trans()["LabelRemainTime"].SetText(Format("X:{0} Y:{1}", x, y));
    // Nothing runs down for a march that stays, so the bar is full and the time label shows the
    // place.
    Trans()["MarchProgressBar"].SetProgressBarValue(1);
  }

  const auto button = TableDataMgr::GetTable<WorldButtonTable>()->GetData(row->button());
  Trans()["ButtonFunction/LabelFuncName"].SetText(button ? UIUtil::XLAT(button->name(), true) : "");
  Trans()["SpriteRedFlag"].SetSpriteName(row->icon());
  Trans()["SpriteLion"].SetActiveSelf(entry->LionData != nullptr);
  if (entry->LionData) Trans()["SpriteLion"].SetSpriteName(GetLionHeadIcon(entry->LionData->character_cfg_id()));
}

void MarchQueueItemView::UpdateViewInfo(int remaining, int total) {
  HOTFIX(this, remaining, total);
  Trans()["LabelRemainTime"].SetText(DataUtil::SecondsFormat(std::max(remaining, 0), true));
  // The bar grows with the time passed: 50 seconds left of 200 give 0.75. A total of 0 counts as
  // finished and avoids the division.
  Trans()["MarchProgressBar"].SetProgressBarValue(total > 0 ? float(total - remaining) / float(total) : 1);
}

// Writes the action text and nothing else, so the window can pass on a change of state without
// reopening the timer.
void MarchQueueItemView::UpdateOneState(const MapMarchQueueVO& entry) {
  HOTFIX(this, entry);
  if (entry.WorldQueueData) Trans()["LabelActionName"].SetText(UIUtil::XLAT(entry.WorldQueueData->text()));
}

std::string MarchQueueItemView::GetLionHeadIcon(int characterId) {
  HOTFIX(characterId);
  // The last digit of the ID chooses the picture, padded to two digits: 1003 gives SZ_TXY03.
  return Format("SZ_TXY{0:D2}", characterId % 10);
}

void MarchQueueItemView::OnFunctionClick() {
  HOTFIX(this);
  const auto function = MapNotifyPublic::FuncDic.find(FunctionMessageID);
  const auto entry = Entry();
  // Nothing is sent for an ID that FuncDic does not hold or a march that has left the queue. The
  // march itself travels with the notification.
  if (entry && function != MapNotifyPublic::FuncDic.end())
    AppFacade::Instance()->SendByName(function->second.name, entry);
}

void MarchQueueItemView::OnIconClick() {
  HOTFIX(this);
  // Following an earlier march has to end before the view goes elsewhere; GoToLine may start
  // following a new one.
  MapScenceController::Instance()->QuitLookAtMarchRoot();
  const auto entry = Entry();
  if (!entry) return;
  // A Line is a march under way and has to be found first. Other targets have a fixed tile to jump
  // to.
  entry->TargetType == Map::MapEntityType::Line ? GoToLine(*entry) : JumpTo(entry->TargetTilePos, entry->TargetType);
}

void MarchQueueItemView::GoToLine(const MapMarchQueueVO& entry) {
  HOTFIX(entry);
  const March* march = MapMarchMgr::Instance()->GetMapMarch(entry.TargetID);
  if (!march || !march->MarchRoot) {
    Debuger::Log("MarchQueueItemView No Find March {0}", entry.TargetID);
    // A rally leader's entry may have no march on the map, and its target tile serves instead. If
    // the march exists but lacks its root, the click ends here.
    if (!march && Map::LeadsRally(entry.ActionType)) JumpTo(entry.TargetTilePos);
    return;
  }
  const MarchRootVO& line = *march->EntityVO;
  // Its way home is there already, but waits for the end of the fight: that is what there is to see.
  if (TileGridDataMgr::Instance()->IsTargetSelfCastle(line.TargetPos) && line.ActionType == MarchActionType::Attack &&
      !march->IsEntirelyRelease() && !march->IsShow())
    return JumpTo(line.StartPos);

  const SceneObject* troop = march->MarchRoot->Holder();
  if (!troop) return;
  const Vec2 tile = CoordinateTransformationUtil::WorldPointToTiledPosition(troop->Position());
  // ID and tile are read out before the jump, so nothing after it reaches through the march or its
  // line.
  const int id = line.ServerID();
  JumpTo(tile, entry.TargetType);
  // Comes after the jump, so that following begins from the place just reached.
  MapScenceController::Instance()->LookAtMarchRoot(id, tile);
}

void MarchQueueItemView::JumpTo(Vec2 tile, std::optional<Map::MapEntityType> tapping) {
  HOTFIX(tile, tapping);
  const auto place = PlaceOnMap(tile, tapping.has_value());
  // A type is passed on only when the place is to be tapped as well; without it the map merely
  // moves there.
  if (tapping) place->QueueType = int(*tapping);
  AppFacade::Instance()->SendNotification(MapNotifyPublic::MarchQueueTransmitCoordinate, place);
}

// ---- the list ----

class MarchQueueWindow : public UIBase {
 public:
  static constexpr int MaxShowQueueNum = 2, LimitMaxShowQueueNum = 10;  // rows when folded, and at most

  void OnInit() override;
  void Started() override;
  void OnPreClose() override;
  void UpdateMarchQueueListView(int count);
  void RemoveOneMarchQueue(int count);
  void UpdateOneItem(const MapMarchQueueVOPtr& entry);
  void UpdateSpriteExtra();
  void UpdateSpriteExtraText(const std::string& text);

 private:
  void OnTabClick();

  Ref<LoopTool> loopTool;
  float height = 0;
  bool SpriteExtraState = false;  // folded
  // Counts marches, not visible rows; when folded it is larger than the number of rows.
  int TotalCount = 0;
  Subscriptions heard_;
};
KORV_COMPONENT(MarchQueueWindow)

void MarchQueueWindow::OnInit() {
  HOTFIX(this);
  // Hidden until the count is known, since two marches or fewer need no tab.
  Trans()["SpriteExtra"].SetActiveSelf(false);
  Trans()["SpriteExtra"].SetOnClick({this, &MarchQueueWindow::OnTabClick});
  App::Get().onScreenSize.Add({this, &MarchQueueWindow::UpdateSpriteExtra});
  loopTool = Trans()["MarchQueueScrollView/Grid"].loopTool();
  // The step from one row to the next, used to place the tab below the last one.
  height = 10 + float(Trans()["MarchQueueScrollView/Grid/Item/MarchProgressBar/Background"].widget()->Height());
  if (auto* area = Trans()["MarchQueueScrollView"].GetComponent<Engine::TouchArea>())
    area->SetEnabled(false);  // the map lies below the room for ten rows
  heard_.Add(MapMarchQueueMgr::Instance()->OnMarchStateChanged, {this, &MarchQueueWindow::UpdateOneItem});
}

void MarchQueueWindow::Started() {
  HOTFIX(this);
  const int count = MapMarchQueueMgr::Instance()->GetMarchQueueCountAndClear();
  // Twelve marches are counted as ten here.
  TotalCount = std::min(count, LimitMaxShowQueueNum);
  loopTool->Init(count);
  TimeDataMgr::Instance()->DelayedExecute(0.01f, {this, &MarchQueueWindow::UpdateSpriteExtra});
}

void MarchQueueWindow::OnPreClose() {
  HOTFIX(this);
  SpriteExtraState = false;
  // The marches belong to the manager and can outlive the window, so their timers must let go of
  // the rows before these disappear.
  MapMarchQueueMgr::Instance()->RemoveMarchQueueEventAll();
  heard_.Clear();
  Broadcast(PreClose);
}

void MarchQueueWindow::UpdateMarchQueueListView(int count) {
  HOTFIX(this, count);
  TotalCount = count;
  loopTool->Init(count);
  UpdateSpriteExtra();
}

void MarchQueueWindow::RemoveOneMarchQueue(int count) {
  HOTFIX(this, count);
  UpdateMarchQueueListView(count);
}

void MarchQueueWindow::UpdateOneItem(const MapMarchQueueVOPtr& entry) {
  HOTFIX(this, entry);
  const auto& queue = MapMarchQueueMgr::Instance()->GetMarchQueueAll();
  // Turns the position into the row's index, which starts at 1: the first march has index 1.
  const int index = int(std::ranges::find(queue, entry) - queue.begin()) + 1;
  // A null item makes the cast null as well, and the change is passed over; the row reads the new
  // state whenever it is next filled.
  if (auto* row = dynamic_cast<MarchQueueItemView*>(loopTool->GetItemByIndex(index))) row->UpdateOneState(*entry);
}

void MarchQueueWindow::OnTabClick() {
  HOTFIX(this);
  SpriteExtraState = !SpriteExtraState;
  UpdateSpriteExtra();
}

void MarchQueueWindow::UpdateSpriteExtra() {
  HOTFIX(this);
  const UITransform& tab = Trans()["SpriteExtra"];
  // With two marches or fewer there is nothing to fold and the method ends. The folded state is
  // kept, so the list is folded again once a third march appears.
  tab.SetActiveSelf(TotalCount > MaxShowQueueNum);
  if (!tab.activeSelf()) return;
  if (!SpriteExtraState) TotalCount = std::min(TotalCount, LimitMaxShowQueueNum);
  // With five marches, folded shows 2 rows and unfolded shows 5.
  const int rows = SpriteExtraState ? MaxShowQueueNum : TotalCount;
  loopTool->Refresh(rows);
  const float topScrollY = Trans()["Anchor"].transform()->LocalPosition().y;
  // The tab hangs below the last row: with the anchor at 300, a step of 40 and 2 rows it sits at
  // 220. Only its height changes.
  tab.transform()->SetLocalPosition({tab.transform()->LocalPosition().x, topScrollY - height * float(rows)});
  // Folded, the label adds how many marches are hidden: 3 for five marches with two rows.
  UpdateSpriteExtraText(ToBold(SpriteExtraState ? LocalizationMgr::ConcatLanguageText(UIUtil::XLAT("UnfoldTips"),
                                                                                      std::to_string(TotalCount - rows))
                                                : UIUtil::XLAT("ShrinkTips")));
}

void MarchQueueWindow::UpdateSpriteExtraText(const std::string& text) {
  HOTFIX(this, text);
  Trans()["SpriteExtra/LabelExtra"].SetText(text);
}

// ---- when it opens ----

class MarchQueueMediator : public WindowMediator<MarchQueueMediator, MarchQueueWindow> {
 public:
  MarchQueueMediator() {
    On(MapNotifyPublic::ShowMarchQueueWindow, &MarchQueueMediator::HandleShow);
    On(MapNotifyPublic::HideMarchQueueWindow, &MarchQueueMediator::HandleHide);
    On(MapNotifyPublic::UpdateMarchQueue, &MarchQueueMediator::HandleUpdate);
    On(MapNotifyPublic::RemoveOneMarchQueue, &MarchQueueMediator::HandleRemoveOne);
    On(MapNotifyPublic::MessageCheckInQueue, &MarchQueueMediator::HandleCheck);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    OpenOnce(GameDefine::UIPathDefine::MapMarchQueuePanel, UIMgr::Layer::UI);
  }
  void HandleHide() { HOTFIX(this); }  // it goes with the scene's other windows
  void HandleUpdate() {
    HOTFIX(this);
    // Updates may arrive while the window is closed. Nothing is lost then, as Started asks the
    // manager for the count itself.
    if (!View()) return;
    const int count = MapMarchQueueMgr::Instance()->GetMarchQueueCount();
    Debuger::Log("UpdateMarchQueue {0}", count);
    View()->UpdateMarchQueueListView(count);
  }
  // The count is how many marches the list has from now on, not the position of the one removed;
  // the list is laid out again from it.
  void HandleRemoveOne(int count) {
    HOTFIX(this, count);
    if (View()) View()->RemoveOneMarchQueue(count);
  }
  void HandleCheck(const MapMarchQueueVOPtr& entry) {
    HOTFIX(this, entry);
    // The detail window is for rallies, so a march with another action, or none at all, is
    // ignored.
    if (entry && MassDataMgr::IsMassBehavior(int(entry->ActionType)))
      SendNotification(MapNotifyPublic::ShowMassDetailFromMap, entry->QueueID);
  }
};
KORV_MEDIATOR(MarchQueueMediator)

}  // namespace KorvGame
