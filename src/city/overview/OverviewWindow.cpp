/*
 * Builds the window that gathers what is going on in the city and takes the player to whatever a
 * line's button stands for. When the mediator is told to show it, it prepares the table data and
 * has the window rebuild its sections from kSections, where each entry names the function that
 * adds and fills its rows. A row with a running time then follows the shared timer by itself until
 * that time ends. Clicks go back to the mediator as a notice with the row's id, and it closes the
 * window before jumping. News about marches refills the existing march rows without a rebuild.
 */
#include "city/overview/OverviewWindow.h"

#include "assets/ResourceMgr.h"
#include "camera/GameCameraMgr.h"
#include "city/CityScene.h"
#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionGiftDataCenter.h"
#include "model/city/CityMgr.h"
#include "model/city/RingButtons.h"
#include "model/city/WorkerDataMgr.h"
#include "model/events/GiftBagDataMgr.h"
#include "model/events/WishTreeDataMgr.h"
#include "model/map/Coordinate.h"
#include "scenes/SceneMgr.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/ComUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(OverviewQueueItem)
KORV_COMPONENT(OverviewItem)
KORV_COMPONENT(OverviewWindow)
KORV_MEDIATOR(OverviewMediator)

namespace {

constexpr const char* kSectionPath = "Prefabs/UI/Panel/Overview/OverviewItem";
constexpr const char* kRowPath = "Prefabs/UI/Panel/Overview/OverviewQueueItem";
// OverviewPB.Type.
enum RowType { kHeader = 0, kTroops = 2, kResearch = 3, kMarch = 4, kOnlineGift = 5, kUnion = 6, kWishes = 7 };

// Pairs a section's id with the member function that fills it, so InitWindow needs no branch for
// each kind.
struct Section {
  int id;
  void (OverviewItem::*fill)();
};
// The order counts: InitWindow takes entries from the front, as many as the table has headers.
// With five headers, 101 to 105 are built and 106 and 107 are not.
constexpr Section kSections[] = {{101, &OverviewItem::InitWorkerQueue},     {102, &OverviewItem::InitTroopQueue},
                                 {103, &OverviewItem::InitTechQueue},       {104, &OverviewItem::InitMarchQueue},
                                 {105, &OverviewItem::InitOnlineGiftQueue}, {106, &OverviewItem::InitUnionAffairsQueue},
                                 {107, &OverviewItem::InitWishTreeQueue}};
// Has to match the id beside InitMarchQueue above, since InitWindow uses it to find the section
// that later march updates go to.
constexpr int kMarchSection = 104;

// Lines whose button leads somewhere else than to a building.
enum LineItem {
  // The one id that a row gets from the code; the others arrive with table rows and must match the
  // table. The worker section has the id 101 too, but sections report no clicks, so the two don't
  // meet.
  kWorkerItem = 101,
  kFreeMarchItem = 115,
  kOnlineGiftItem = 116,
  kDonationItem = 117,
  kUnionGiftItem = 118,
  kWishTreeItem = 119
};

// Lines that lead to a building.
constexpr std::pair<int, BuildType> kBuildings[] = {{109, BuildType::Infantry},  {110, BuildType::Cavalry},
                                                    {111, BuildType::Range},     {112, BuildType::Chariot},
                                                    {113, BuildType::HallOfWar}, {114, BuildType::University}};

auto Rows(RowType type) {
  return TableDataMgr::GetTable<OverviewTable>()->GetOverviewDataByType(type);
}
// The row of a type that has just one.
OverviewDataMgr::Row OnlyRow(RowType type) {
  const auto rows = Rows(type);
  // Several rows count the same as none, as nothing would tell which of them to use. Callers get
  // null and leave the line out.
  return rows.size() == 1 ? rows[0] : nullptr;
}

MapMarchQueueMgr::List RunningMarches() {
  MapMarchQueueMgr::List running;
  // Ended marches are dropped and the rest close up, so the index is not fixed to a march. If the
  // second of three has ended, the third is now at index 1 and moves to the second row.
  for (const auto& march : OverviewDataMgr::Instance()->GetMarchQueueAll())
    if (!march->QueueTimeInfo->IsTimeEnd()) running.push_back(march);
  return running;
}

}  // namespace

// ---- a line ----

void OverviewQueueItem::OnInit() {
  HOTFIX(this);
  Trans()[goButton].SetOnClick({this, &OverviewQueueItem::OnGoButtonClick});
}

void OverviewQueueItem::Disabled() {
  HOTFIX(this);
  // The timer event outlives the row's time on screen, so a row that is switched off must let go
  // of it or it would go on being called.
  StopTimer();
}

// Nothing runs, and the button leads to where something could be begun.
void OverviewQueueItem::Begin(int id, const std::string& nameKey) {
  // Every set-up goes through here first, because rows are reused: a pooled row or a refreshed
  // march row still shows what it held before. Afterwards each set-up switches on only what it
  // needs.
  HOTFIX(this, id, nameKey);
  // SetTimer only adds the handler, so the one from an earlier set-up has to be removed here.
  StopTimer();
  ItemID = id;
  // Without this a row that once showed a march would end its next timer as a march does, with no
  // button.
  isMarchQueueTimeEnd = false;
  Trans()[nameLabel].SetText(UIUtil::XLAT(nameKey));
  Trans()[goButtonLabel].SetText(UIUtil::XLAT("OverView_Button1"));
  Trans()[goButton].SetActiveSelf(true);
  for (auto node : {timeProgress, stateLabel, descLabel}) Trans()[node].SetActiveSelf(false);
}

// The state text takes the button's place, so a busy line can't be clicked until OnTimer or a new
// set-up brings the button back.
void OverviewQueueItem::ShowState(const std::string& key) {
  HOTFIX(this, key);
  Trans()[goButton].SetActiveSelf(false);
  Trans()[stateLabel].SetActiveSelf(true);
  Trans()[stateLabel].SetText(UIUtil::XLAT(key));
}

void OverviewQueueItem::ShowCount(const char* key, int count) {
  HOTFIX(this, key, count);
  Trans()[descLabel].SetActiveSelf(true);
  Trans()[descLabel].SetText(LocalizationMgr::ConcatLanguageText(UIUtil::XLAT(key), Str(count)));
}

// A null building stands for a worker with nothing to do, and the row stays as Begin left it. No
// ShowState here, so unlike the troop and research lines this one keeps its button while the time
// runs.
void OverviewQueueItem::InitWorkerQueueItem(const CityEntity* building) {
  HOTFIX(this, building);
  Begin(kWorkerItem, building ? building->EntityVO()->BuildData->name() : "");
  if (building) SetTimer(building->EntityVO()->BuildTimeInfo);
}

// The building is dereferenced unchecked, here and in InitTechQueueItem; the sections test it
// before they add a row.
void OverviewQueueItem::InitTroopQueueItem(const CityEntity* building, int id) {
  HOTFIX(this, building, id);
  InitBuildingItem(*building, id, "OverView_Txt2");
}
void OverviewQueueItem::InitTechQueueItem(const CityEntity* building, int id) {
  HOTFIX(this, building, id);
  InitBuildingItem(*building, id, "OverView_Txt3");
}

void OverviewQueueItem::InitBuildingItem(const CityEntity& building, int id, const char* workText) {
  HOTFIX(this, building, id, workText);
  const CityEntityVO& vo = *building.EntityVO();
  Begin(id, vo.BuildData->name());
  // Construction goes before work: if both times are set, the build time is shown. ShowState below
  // tests the same pointer, so text and time always belong together. With neither set, the line
  // stays free and keeps its button.
  const auto& time = vo.BuildTimeInfo ? vo.BuildTimeInfo : vo.WorkTimeInfo;
  if (!time) return;
  ShowState(vo.BuildTimeInfo ? "OverView_Txt1" : workText);
  SetTimer(time);
}

void OverviewQueueItem::InitMarchQueueItem(int i, const MapMarchQueueMgr::List& marches, const OverviewPB& row) {
  HOTFIX(this, i, marches, row);
  Begin(row.id(), row.namekey());
  // Rows past the end of the list are free slots and keep their button. With three rows and two
  // marches, row 2 stops here.
  if (i >= int(marches.size())) return;
  const MapMarchQueueVO& march = *marches[i];
  if (march.StepType == MarchStepType::Execute)
    ShowState(Map::NameOf(march.ActionType));
  else
    ShowState(march.StepType == MarchStepType::Return ? "Returning" : "Marching");
  // A step without a length keeps its state text but gets no bar and no timer.
  if (!march.QueueTimeInfo->TotalTime()) return;
  // Has to come after Begin, which clears it. It makes OnTimer leave the state text up at the end
  // instead of bringing back the button.
  isMarchQueueTimeEnd = true;
  SetTimer(march.QueueTimeInfo);
}

void OverviewQueueItem::InitOnlineGiftQueueItem(const OverviewPB& row) {
  HOTFIX(this, row);
  Begin(row.id(), row.namekey());
  SetTimer(GiftBagDataMgr::Instance()->onLineTimeInfo);
}

void OverviewQueueItem::InitUnionDonateQueueItem(const OverviewPB& row) {
  HOTFIX(this, row);
  Begin(row.id(), row.namekey());
  // Outside a union the line still stands there with its button; the click is answered with a
  // message in JumpToUnion.
  if (!UserDataMgr::Instance()->UnionID()) return;
  const auto& research = UnionDataMgr::Instance()->TechDataMgr;
  const int begin = research.DonateBeginTime();
  // TimeInfo takes a start and a length, not an end: from 1000 to 4600 it gets 1000 and 3600.
  SetTimer(std::make_shared<TimeInfo>(begin, research.DonateEndTime() - begin));
}

void OverviewQueueItem::InitUnionGiftQueueItem(const OverviewPB& row) {
  HOTFIX(this, row);
  Begin(row.id(), row.namekey());
  if (UserDataMgr::Instance()->UnionID()) ShowCount("zonglan01", UnionGiftDataCenter::Instance()->GetAllGiftNum());
}

void OverviewQueueItem::InitWishTreeQueueItem(const OverviewPB& row) {
  HOTFIX(this, row);
  Begin(row.id(), row.namekey());
  ShowCount("zonglan02", WishTreeDataMgr::Instance()->FreeNum());
}

void OverviewQueueItem::SetTimer(std::shared_ptr<TimeInfo> time) {
  HOTFIX(this, time);
  timeInfo = std::move(time);
  // OnTimer uses timeInfo unchecked, so the handler may only be added once there is one. A null
  // time means a line without a bar.
  if (!timeInfo) return;
  TimeDataMgr::Instance()->GetProgress(timeInfo.get());
  TimeDataMgr::Instance()->OnTimerEvent.Add({this, &OverviewQueueItem::OnTimer});
}

void OverviewQueueItem::StopTimer() {
  HOTFIX(this);
  // Only unsubscribes; timeInfo stays until the next SetTimer replaces it.
  TimeDataMgr::Instance()->OnTimerEvent.Remove({this, &OverviewQueueItem::OnTimer});
}

void OverviewQueueItem::OnTimer(TimerProgress progress) {
  HOTFIX(this, progress);
  progress(timeInfo.get());
  const bool isOver = timeInfo->IsTimeEnd();
  Trans()[timeProgress].SetActiveSelf(!isOver);
  if (!isOver) {
    const int remain = timeInfo->RemainTime();
    Trans()[progressLabel].SetText(DataUtil::SecondsFormat(remain, true));
    // The bar fills as time passes: with 50 of 200 seconds left it stands at 0.75. The casts
    // matter, as whole-number division would give 0 for any remainder below the total.
    return Trans()[timeProgress].SetProgressBarValue(1 - float(remain) / float(timeInfo->TotalTime()));
  }
  StopTimer();
  // An ordinary line is free again and gets its button back. A march keeps its state text until
  // UpdateMarchQueueItem sets the row up anew.
  Trans()[goButton].SetActiveSelf(!isMarchQueueTimeEnd);
  Trans()[stateLabel].SetActiveSelf(isMarchQueueTimeEnd);
  // The row's parent is the grid of its section. That is laid out first and the whole window after
  // it, by notice; the end of a march leaves out the second step.
  if (auto* grid = Object()->Parent() ? Object()->Parent()->Get<Grid>() : nullptr) grid->Reposition();
  if (!isMarchQueueTimeEnd) AppFacade::Instance()->SendNotification(NotifyPublic::REPOSITION_OVERVIEW_WINDOW);
}

void OverviewQueueItem::OnGoButtonClick() {
  HOTFIX(this);
  AppFacade::Instance()->SendNotification(NotifyPublic::ON_OVERVIEW_QUEUE_ITEM_CLICK, ItemID);
}

// ---- a section ----

void OverviewItem::InitItem(int id) {
  HOTFIX(this, id);
  const auto row = OverviewDataMgr::Instance()->GetOverviewDataByID(id);
  Trans()[nameLabel].SetText(row ? UIUtil::XLAT(row->namekey()) : "");
}

// Null when the row or its component can't be had. Callers test for it, so one failed load costs
// one line and not the section.
OverviewQueueItem* OverviewItem::AddRow() {
  HOTFIX(this);
  SceneObject* row = ResourceMgr::Instance()->LoadObject(kRowPath, PoolType::UI);
  ComUtil::AttachIdentity(Trans()[grid].transform(), row);
  return row ? row->Get<OverviewQueueItem>() : nullptr;
}

void OverviewItem::Reposition() {
  HOTFIX(this);
  Nodes::LayOut(Trans()[grid]);
}

void OverviewItem::InitWorkerQueue() {
  HOTFIX(this);
  // Without a list the section stays empty. The entity is passed on untested because
  // InitWorkerQueueItem takes null as an idle worker.
  if (const auto* buildings = WorkerDataMgr::Instance()->GetWorkerList(WorkerShowType::Development))
    for (const int serverID : *buildings)
      if (auto* row = AddRow()) row->InitWorkerQueueItem(CityMgr::GetEntityBySID(serverID));
  Reposition();
}

void OverviewItem::InitTroopQueue() {
  HOTFIX(this);
  // The row's parameter is a building type; types the city has no building of get no line.
  for (const auto& data : Rows(kTroops))
    if (const CityEntity* barracks = CityMgr::GetEntitySingle(BuildType(data->parameter())))
      if (auto* row = AddRow()) row->InitTroopQueueItem(barracks, data->id());
  Reposition();
}

void OverviewItem::InitTechQueue() {
  HOTFIX(this);
  const CityEntity* university = CityMgr::GetEntitySingle(BuildType::University);
  if (university)
    for (const auto& data : Rows(kResearch))
      if (auto* row = AddRow()) row->InitTechQueueItem(university, data->id());
  Reposition();
}

void OverviewItem::InitMarchQueue() {
  HOTFIX(this);
  marchQueueList.clear();
  // Stays 0, and the section empty, if the table doesn't have exactly one march row to name the
  // attribute.
  int count = 0;
  if (const auto data = OnlyRow(kMarch)) ServerDataMgr::Instance()->GetHeroAttrByID(data->parameter(), count);
  // An attribute of 3 gives three rows, 50 gives twenty, and a negative one none.
  constexpr int kMostMarches = 20;  // each is a row, and the number is the server's
  for (count = std::min(count, kMostMarches); count > 0; --count)
    if (auto* row = AddRow()) marchQueueList.push_back(row);
  // Fills the rows just made and also lays them out, so there is no Reposition here.
  UpdateMarchQueueItem();
}

// Refills the rows but never adds or removes one. A changed number of allowed marches therefore
// shows only when InitMarchQueue runs again.
void OverviewItem::UpdateMarchQueueItem() {
  HOTFIX(this);
  const auto data = OnlyRow(kMarch);
  const auto marches = RunningMarches();
  for (size_t i = 0; data && i < marchQueueList.size(); ++i)
    if (marchQueueList[i]) marchQueueList[i]->InitMarchQueueItem(int(i), marches, *data);
  Reposition();
}

void OverviewItem::InitOnlineGiftQueue() {
  HOTFIX(this);
  if (const auto data = OnlyRow(kOnlineGift))
    if (auto* row = AddRow()) row->InitOnlineGiftQueueItem(*data);
  Reposition();
}

void OverviewItem::InitUnionAffairsQueue() {
  HOTFIX(this);
  const auto rows = Rows(kUnion);
  for (size_t i = 0; i < rows.size(); ++i) {
    OverviewQueueItem* row = AddRow();
    // The place among the union rows picks the set-up, while a click goes by the row's id.
    // Reordering these rows in the table needs a change here too.
    if (row && i == 0) row->InitUnionDonateQueueItem(*rows[i]);
    if (row && i == 1) row->InitUnionGiftQueueItem(*rows[i]);
  }
  Reposition();
}

void OverviewItem::InitWishTreeQueue() {
  HOTFIX(this);
  if (const auto data = OnlyRow(kWishes))
    if (auto* row = AddRow()) row->InitWishTreeQueueItem(*data);
  Reposition();
}

void OverviewItem::ReleaseToPool() {
  HOTFIX(this);
  // Forget the rows before they go back to the pool, where they may be handed out for another
  // section.
  marchQueueList.clear();
  UIUtil::ReleaseUIObj(Trans()[grid].transform());
}

// ---- the window ----

void OverviewWindow::OnInit() {
  HOTFIX(this);
  UIPopup::OnInit();
  Trans()[titleNameLabel].SetText(UIUtil::XLAT("Overview", true));
  Trans()[openButton].SetOnClick({this, &OverviewWindow::OnOpenButtonClick});
}

// The table's headers say how many sections there are.
void OverviewWindow::InitWindow() {
  HOTFIX(this);
  // Being shown again while open leads here too, so the old sections go first or they would appear
  // twice.
  ReleaseToPool();
  // Bounded by both sides: nine headers still give only the seven sections there is code for.
  const size_t count = std::min(Rows(kHeader).size(), std::size(kSections));
  for (const Section& part : std::span(kSections).first(count)) {
    SceneObject* object = ResourceMgr::Instance()->LoadObject(kSectionPath, PoolType::UI);
    ComUtil::AttachIdentity(Trans()[uitable].transform(), object);
    auto* section = object ? object->Get<OverviewItem>() : nullptr;
    // Each earlier section has been pushed, so the list's size is the index of the one that
    // failed.
    if (!section) return Debuger::LogError("item{0} is null", objList.size());
    section->InitItem(part.id);
    (section->*part.fill)();
    if (part.id == kMarchSection) marchItem = section;
    objList.push_back(section);
  }
  Reposition();
}

void OverviewWindow::UpdateMarchQueueData() {
  HOTFIX(this);
  // Null before the first build, after a release, and when the table has fewer than four headers.
  if (marchItem) marchItem->UpdateMarchQueueItem();
}

void OverviewWindow::OnOpenButtonClick() {
  HOTFIX(this);
  UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
}

void OverviewWindow::Reposition() {
  HOTFIX(this);
  Nodes::ShowFromStart(Trans()[uitable], Trans()[scrollview]);
}

void OverviewWindow::ReleaseToPool() {
  HOTFIX(this);
  marchItem = nullptr;
  // The list is emptied before the first section is released, so nothing called meanwhile finds
  // sections that are half gone. Sections give back their rows first; only then do they go to the
  // pool themselves, below.
  for (auto& section : std::exchange(objList, {}))
    if (section) section->ReleaseToPool();
  UIUtil::ReleaseUIObj(Trans()[uitable].transform());
}

void OverviewWindow::OnPreClose() {
  HOTFIX(this);
  ReleaseToPool();
  Broadcast(PreClose);
}

// ---- where its lines lead ----

OverviewMediator::OverviewMediator() {
  On(NotifyPublic::SHOW_OVERVIEW_WINDOW, &OverviewMediator::HandleShowOverviewWindow);
  On(NotifyPublic::REPOSITION_OVERVIEW_WINDOW, &OverviewMediator::HandleRepositionOverviewWindow);
  On(NotifyPublic::ON_OVERVIEW_QUEUE_ITEM_CLICK, &OverviewMediator::HandleOnOverviewQueueItemClick);
  On(NotifyPublic::UPDATE_MARCH_QUEUE_DATA, &OverviewMediator::HandleUpdateMarchQueueData);
}

void OverviewMediator::HandleShowOverviewWindow() {
  HOTFIX(this);
  // A window that is already open is not opened again, only filled anew.
  if (!View()) {
    if (!OpenOnce(GameDefine::UIPathDefine::OverviewPanel, UIMgr::Layer::UI)) return;
  }
  // Goes before InitWindow, whose sections look up their titles and rows there.
  OverviewDataMgr::Instance()->InitTableData();
  View()->InitWindow();
}

void OverviewMediator::HandleRepositionOverviewWindow() {
  HOTFIX(this);
  if (View()) View()->Reposition();
}

void OverviewMediator::HandleUpdateMarchQueueData() {
  HOTFIX(this);
  if (View()) View()->UpdateMarchQueueData();
}

void OverviewMediator::HandleOnOverviewQueueItemClick(int itemId) {
  HOTFIX(this, itemId);
  if (!View()) return;
  // Close first, so that the place jumped to isn't covered. An id that matches nothing below does
  // no more than this.
  View()->OnOpenButtonClick();
  for (auto [item, building] : kBuildings)
    if (item == itemId) return JumpToBuilding(building);
  switch (itemId) {
    case kWorkerItem:
      return SendNotification(NotifyPublic::SHOW_WORKER);
    case kFreeMarchItem:
      // The way to the map is only taken from the city; in other scenes the click just closes the
      // window.
      if (SceneMgr::Instance()->CurrSceneType() == SceneType::City)
        SendNotification(NotifyPublic::GoToMap, CurrentCoordinateVOPtr());
      return;
    case kOnlineGiftItem:
      if (const Component* gift = CityScene::OnLineGift())
        GameCameraMgr::Instance()->MoveToBuilding(gift->Object()->Position(), /*isSmoothTranslation=*/true);
      return;
    case kDonationItem:
      return JumpToUnion(UnionNotifyPublic::SHOW_UNION_TECH_TREE_WND);
    case kUnionGiftItem:
      return JumpToUnion(NotifyPublic::SHOW_UNION_GIFT_WIN);
    case kWishTreeItem:
      return SendNotification(CityNotifyPublic::WB_XU_YUAN, CityEntityVOPtr());
  }
}

void OverviewMediator::JumpToBuilding(BuildType type) {
  HOTFIX(this, type);
  SendNotification(NotifyPublic::TASK_JUMP_TO_BUILDING, int(type));
}

void OverviewMediator::JumpToUnion(const Notice<>& window) {
  HOTFIX(this, window);
  // Union lines are shown to players without a union as well, so membership is tested here, at the
  // click.
  if (UserDataMgr::Instance()->UnionID())
    SendNotification(window);
  else
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("OverView_Message1"), MB::NO_CANCEL_COMMON);
}

}  // namespace KorvGame
