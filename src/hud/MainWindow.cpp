/*
 * Writes the player's figures, captions and badges into the nodes of the main screen and decides
 * which buttons the current scene shows. OnInit wires the buttons from the tables at the top, and
 * a press only broadcasts a notice. What depends on the scene is worked out at the call, so those
 * methods must run again when it changes. Enabled and Disabled frame what runs by time: the idle
 * finger, checked in Updated, and the countdown of the free move, fed by a tick each second. A
 * harvest effect is loaded asynchronously, placed, and later handed back to its pool.
 */
#include "hud/MainWindow.h"

#include "assets/PoolMgr.h"
#include "camera/GameCameraMgr.h"
#include "config/CityTables.h"
#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "hud/MainActiveWindow.h"
#include "model/alliance/UnionHelper.h"
#include "model/city/CityEntityMgr.h"
#include "model/events/DailyTaskDataCenter.h"
#include "model/events/TaskDataCenter.h"
#include "model/events/TaskProxy.h"
#include "model/military/PVEDataMgr.h"
#include "model/player/QuickBuyMsgBody.h"
#include "model/settings/SetDataMgr.h"
#include "model/shop/VIPDataMgr.h"
#include "model/social/ChatMgr.h"
#include "protocol/Chat.pb.h"
#include "protocol/Task.pb.h"
#include "scenes/SceneMgr.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/RedDotMgr.h"
#include "util/DataUtil.h"
#include "util/EnumName.h"
#include "util/GameExtensions.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

KORV_COMPONENT(MainWindow)

using ObjectPool::PoolMgr;
using W = MainWindow;
using enum SceneType;

namespace {

// Ties a resource's nodes to the number its button broadcasts, the building that yields it and the
// effect of its harvest.
struct Resource {
  std::string_view button, label;
  int subType;
  BuildType field;
  const char* harvestEffect;
};
// The order is food, wood, iron, silver; ShowResources relies on it when it pairs labels with
// amounts by index. A row added here also needs an amount there.
constexpr Resource kResources[] = {
    {W::FoodBtn, W::FoodLabel, ItemSubType::Food, BuildType::Farm, "Prefabs/Effect/UI/HarvestFood"},
    {W::WoodBtn, W::WoodLabel, ItemSubType::Wood, BuildType::Sawmill, "Prefabs/Effect/UI/HarvestWood"},
    {W::IronBtn, W::IronLabel, ItemSubType::Iron, BuildType::IronMine, "Prefabs/Effect/UI/HarvestIron"},
    {W::SilverBtn, W::SilverLabel, ItemSubType::Silver, BuildType::SilverMine, "Prefabs/Effect/UI/HarvestStone"},
};
// Stands apart from the rows above: gold has a notice of its own in kButtons and isn't greyed by
// castle level. Its subType is therefore not broadcast; PlayHarvestEffect reads this row.
constexpr Resource kGold{W::GoldBtn, W::GoldLabel, 0, BuildType::GoldMine, "Prefabs/Effect/UI/HarvestGold"};

// Notices without an argument. The four resource buttons are absent because theirs carries an
// ItemSubType. The two tower buttons share a notice, so a listener can't tell them apart.
constexpr std::pair<std::string_view, const Notice<>*> kButtons[] = {
    {W::GoldBtn, &W::GoldBtnClick},
    {W::LordDetailBtn, &W::LordDetailClick},
    {W::PowerBtn, &W::PowerBtnClick},
    {W::VIPBtn, &W::VIPBtnClick},
    {W::WorkerBtn, &W::WorkerBtnClick},
    {W::TipBtn, &W::TipBtnClick},
    {W::MapMarkBtn, &W::MapMarkBtnClick},
    {W::CampaignBtn, &W::CampaignBtnClick},
    {W::ForgeEquipBtn, &W::ForgeEquipBtnClick},
    {W::WorldMapBtn, &W::WorldMapBtnClick},
    {W::InitiativeSkillButton, &W::InitiativeSkillBtnClick},
    {W::TowerSpyBtn, &W::TowerSpyBtnClick},
    {W::TowerSpyBtnForAlly, &W::TowerSpyBtnClick},
    {W::UnionWarBtn, &W::UnionWarBtnClick},
    {W::PVEBtn, &W::PVEBtnClick},
    {W::ChatEntry, &W::ChatEntryClick},
    {W::WorldBtn, &W::WorldBtnClick},
    {W::TaskBtn, &W::TaskBtnClick},
    {W::ItemsBtn, &W::ItemsBtnClick},
    {W::MailBtn, &W::MailBtnClick},
    {W::UnionBtn, &W::UnionBtnClick},
    {W::OverviewButton, &W::OverviewBtnClick},
    {W::SearchWorldFloat, &W::SearchWorldFloatClick},
    {W::FreeMoveCityBtn, &W::FreeMoveCityClick},
};

constexpr std::pair<std::string_view, const char*> kCaptions[] = {
    {W::TipLabel, "Tips"},      {W::TaskLabel, "Task"},         {W::ItemsLabel, "Items"},
    {W::MailLabel, "Mail"},     {W::UnionLabel, "Alliance"},    {W::TowerSpyBtn, "Caveat"},
    {W::UnionWarLabel, "Wars"}, {W::WorkerInfoLabel, "Worker"}, {W::TowerSpyBtnForAlly, "Reinforce"},
};

// What the directives 101 to 105 point at.
constexpr std::string_view kTargets[] = {W::WorldBtn, W::TaskBtn, W::ItemsBtn, W::MailBtn, W::UnionBtn};
// A directive minus 101 is the index into kTargets, so 103 means ItemsBtn. A sixth target would
// collide with 106, which JumpToMainPos tests first.
constexpr int kFirstTarget = 101, kPortrait = 106;

constexpr int kFingerCastleLv = 19;  // up to which a player is led by the hand
constexpr double kFingerComes = 10;  // seconds without a touch
constexpr float kHarvestLasts = 2;

SceneType Scene() {
  return SceneMgr::Instance()->CurrSceneType();
}

float Part(int value, int max) {
  return max > 0 ? std::clamp(float(value) / max, 0.f, 1.f) : 0;
}

void SetBar(const UITransform& bar, float part) {
  if (bar) bar.gameObject()->SetLocalScale({part, 1, 1});
}

// Up points to a target above; degrees to the left count above 0.
float LeanTowards(Vec2 target, Vec2 from) {
  const float distance = (target - from).Length();
  if (distance == 0) return 0;
  // Measured from the vertical: for a target 3 to the left and 4 up the distance is 5, acos(0.8)
  // is about 36.9 degrees, and the result is +36.9. The min stops rounding from pushing the
  // quotient above 1, where acos has no value.
  const float angle = std::acos(std::min(1.f, std::abs(target.y - from.y) / distance)) * 57.29578f;
  return target.x < from.x ? angle : -angle;
}

}  // namespace

void MainWindow::OnInit() {
  HOTFIX(this);
  // The handler keeps a reference to the row, which works because kResources has static storage.
  for (const Resource& resource : kResources)
    Trans()[resource.button].SetOnClick({this, [this, &resource] { Broadcast(ResourcesClick, resource.subType); }});
  for (auto& [button, event] : kButtons)
    Trans()[button].SetOnClick({this, [this, event = event] { Broadcast(*event); }});
  AddWayOut(CampaignBtn);  // from the campaign's map
  // Without the Active node the Ref stays empty, and UpdateActive then does nothing.
  if (SceneObject* active = Trans()[Active].gameObject()) _mainActiveWindow = active->GetOrAdd<MainActiveWindow>();
  UpdataVipInfo();
  UpdateOverviewBtn();
  RedDotMgr::CreateAndSetKey(Trans()[mailAttach].gameObject(), RedDotMgr::MailRoot, /*showNum=*/true);
  // Chat and every list of lords show all portraits at once. Reading them takes more than a frame, which nobody sees
  // now.
  for (const auto& portrait : TableDataMgr::GetTable<PlayerImageTable>()->GetAllData())
    Atlas::Get("Textures/PlayerAllImage")->Find(portrait->icon());
}

void MainWindow::OnShow() {
  HOTFIX(this);
  UpdatePowerLabel(UserDataMgr::Instance()->Power());
}

void MainWindow::Enabled() {
  HOTFIX(this);
  UpdateFreeMoveCityBtn();
  // Idle time counts from now. With an older value the time spent disabled would count too, and
  // the finger could come at once.
  _lastTime = Engine::Clock::RealTime();
  // Decided once per enabling: a change of scene or castle level has no effect on the timer until
  // the window is enabled again.
  _taskGuideTimer = Scene() == City && UserDataMgr::Instance()->CastleLv() <= kFingerCastleLv;
}

void MainWindow::Disabled() {
  HOTFIX(this);
  StopFreeMoveTime();
  _taskGuideTimer = false;
}

// ---- resources ----

void MainWindow::ShowResources(int food, int wood, int iron, int silver) {
  HOTFIX(this, food, wood, iron, silver);
  const int amounts[] = {food, wood, iron, silver};
  for (int i = 0; i < 4; ++i) Trans()[kResources[i].label].SetText(DataUtil::NumberFormatShort(amounts[i]));
}

// The full first fill. Gold, the fixed captions and the worker numbers are written here and not by
// UpdateItemBaseView, which draws the physical bar instead.
void MainWindow::InitItemBaseView(int food, int wood, int iron, int silver, int goldCoin) {
  HOTFIX(this, food, wood, iron, silver, goldCoin);
  ShowResources(food, wood, iron, silver);
  Trans()[GoldLabel].SetText(UIUtil::GetBoldBBCodeString(DataUtil::NumberFormat(goldCoin)));
  for (auto& [node, key] : kCaptions) Trans()[node].SetText(UIUtil::XLAT(key, true));
  UpdateWorkerView();
}

void MainWindow::UpdateItemBaseView(int food, int wood, int iron, int silver) {
  HOTFIX(this, food, wood, iron, silver);
  ShowResources(food, wood, iron, silver);
  UpdateLordPhysical();
}

void MainWindow::UpdateResStrip() {
  HOTFIX(this);
  const int level = UserDataMgr::Instance()->CastleLv();
  const auto castle = TableDataMgr::GetTable<BuildLvTable>()->GetDataByTypeAndLv(int(BuildType::Castle), level);
  if (!castle) return Debuger::LogError("MainWindow UpdateResStrip() Castle buildLvPB is null! Lv={0}", level);
  for (const Resource& resource : kResources) IsResOpenLv(Trans()[resource.button], resource.field, castle->lv());
}

// Greys or restores a button and returns no answer. If a farm opened at castle level 6, level 5
// would grey FoodBtn and level 6 restore it. An unknown building type leaves the button alone.
void MainWindow::IsResOpenLv(const UITransform& trans, BuildType type, int buildLv) {
  HOTFIX(this, trans, type, buildLv);
  const auto kind = TableDataMgr::GetTable<BuildTable>()->GetData(int(type));
  if (!kind) return Debuger::LogError("MainWindow IsResOpenLv() Not Find BuildType=" + EnumName(type));
  UIUtil::SetButtonGray(trans, buildLv < kind->opnlv());
}

// ---- the lord ----

void MainWindow::UpdatePowerLabel(int power) {
  HOTFIX(this, power);
  Trans()[PowerLabel].SetText(UIUtil::GetBoldBBCodeString(DataUtil::NumberFormat(power)));
  // Must follow SetText, because the width to centre depends on the new number.
  UIUtil::SetSpriteLabelCenter(Trans()[Power].gameObject(), Trans()[PowerLabel].gameObject());
}

void MainWindow::UpdateLordPhysical() {
  HOTFIX(this);
  auto* user = UserDataMgr::Instance();
  SetBar(Trans()[Physical], Part(user->Physical(), user->PhysicalMax()));
}

void MainWindow::UpdateLordIcon() {
  HOTFIX(this);
  auto* user = UserDataMgr::Instance();
  if (user->IconID() != 0) {
    const auto portrait = TableDataMgr::GetTable<PlayerImageTable>()->GetData(user->IconID());
    if (!portrait) return;
    Trans()[LordDetailBtn].SetSpriteName(portrait->icon());
    Trans()[LordDetailBtn].SetActiveSelf(true);
  }
  Trans()[LordLevelLabel].SetText(UIUtil::GetBoldBBCodeString(std::to_string(user->Level())));
  SetBar(Trans()[Exp], Part(user->Exp(), user->ExpMax()));
}

// Counterpart of SetVipBtnGray. Both set all four nodes, so either may be called from any state
// and more than once.
void MainWindow::SetVipBtnNormal(const std::shared_ptr<GlobalBuff>& buff) {
  HOTFIX(this, buff);
  UIUtil::SetBtnGray(Trans()[VIPBtn], false);
  for (auto node : {VIPLabel, VIPText}) Trans()[node].SetActiveSelf(true);
  for (auto node : {UnVIPLabel, UnVIPText}) Trans()[node].SetActiveSelf(false);
  UpdataVipInfo();
}

// Still leads to the VIP window.
void MainWindow::SetVipBtnGray() {
  HOTFIX(this);
  UIUtil::SetBtnGray(Trans()[VIPBtn], true, /*isBoxcollider=*/true);
  for (auto node : {VIPLabel, VIPText}) Trans()[node].SetActiveSelf(false);
  for (auto node : {UnVIPLabel, UnVIPText}) Trans()[node].SetActiveSelf(true);
  UpdataVipInfo();
}

// Writes to the hidden label too, so that switching between normal and grey can't bring up an old
// level. OnInit calls this, so VipInfo() must return an object by then.
void MainWindow::UpdataVipInfo() {
  HOTFIX(this);
  for (auto node : {VIPLabel, UnVIPLabel})
    Trans()[node].SetText(std::to_string(VIPDataMgr::Instance()->VipInfo()->level));
}

// ---- workers ----

void MainWindow::UpdateWorker() {
  HOTFIX(this);
  ShowIn({City}, WorkerBtn);
  if (Scene() == City) UpdateWorkerView();
}

// Idle, busy, all.
void MainWindow::UpdateWorkerView() {
  HOTFIX(this);
  const int idle = UserDataMgr::Instance()->IdlePeople(), busy = UserDataMgr::Instance()->ProducePeople();
  if (idle == 0 && busy == 0) Debuger::LogError("idlePeople={0} producePeople={1}", idle, busy);
  // With 2 idle and 3 busy this part is 3/5 and the whole label reads 2/3/5. Only the idle number
  // is coloured: green from 1 up, red at 0.
  const std::string others = LocalizationMgr::ConcatLanguageText("{0}/{1}", busy, idle + busy);
  Trans()[WorkerNumLabel].SetText(LocalizationMgr::ConcatLanguageText(
      "[B]{0}/{1}[-]", ToColor(std::to_string(idle), idle >= 1 ? "30D78B" : "d25555"), others));
}

// ---- tasks ----

// The tip comes with its task.
void MainWindow::InitTaskGuide() {
  HOTFIX(this);
  if (Scene() != City) Trans()[TipBtn].SetActiveSelf(false);
}

void MainWindow::UpdateTipLabel(const TaskPtr& task) {
  HOTFIX(this, task);
  const bool isShown = task && Scene() == City;
  Trans()[TipBtn].SetActiveSelf(isShown);
  if (!isShown) return;
  // NONE stands for a finished task here: the player is offered the reward instead of the way to
  // the task.
  const bool isDone = task->task_type() == PB::Proto::Task::NONE;
  Trans()[RecvDescLabel].SetText(UIUtil::XLAT("Receive"));
  Trans()[isDone ? RecvLabel : JumpLabel].SetText(TaskUtil::GetTaskShortName(task->cfg_id()));
  Trans()[JumpLabel].SetActiveSelf(!isDone);
  for (auto node : {RecvLabel, RecvDescLabel}) Trans()[node].SetActiveSelf(isDone);
}

void MainWindow::ShowBadge(std::string_view badge, std::string_view label, int num) {
  HOTFIX(this, badge, label, num);
  Trans()[badge].SetActiveSelf(num > 0);
  Trans()[label].SetText(UIUtil::IntToMax99String(num, true));
}

void MainWindow::UpdateTaskView() {
  HOTFIX(this);
  ShowBadge(TaskNum, TaskNumLabel,
            TaskProxy::Instance()->GetManorTaskFinishNum() + DailyTaskDataCenter::Instance()->ReceiveBoxNum());
}

// HeadFinger is switched off nowhere else in this window, since a touch hides only Finger. The
// idle timer goes on, so Finger may come back once ten seconds pass without a touch.
void MainWindow::DeactiveTaskFinger() {
  HOTFIX(this);
  for (auto finger : {Finger, HeadFinger}) Trans()[finger].SetActiveSelf(false);
}

// Puts the one finger under its target, so that it shows and hides with that button. The new
// _lastTime also spaces out the calls from Updated, which would otherwise place the finger again
// in every idle frame.
void MainWindow::PointAt(std::string_view node) {
  HOTFIX(this, node);
  const UITransform& finger = Trans()[Finger];
  const UITransform& target = Trans()[node];
  if (finger && target) {  // the tip with which it comes isn't shown in every scene
    finger.gameObject()->SetParent(target.gameObject());
    finger.gameObject()->SetPosition(target.gameObject()->Position());
  }
  finger.SetActiveSelf(true);
  _lastTime = Engine::Clock::RealTime();  // the touch that led here doesn't take it away
}

// Only 101 depends on the scene. 100 gives index -1 and 107 gives 6, past the five targets, so
// both end in the log.
void MainWindow::JumpToMainPos(int Directive) {
  HOTFIX(this, Directive);
  if (Directive == kPortrait)
    Trans()[HeadFinger].SetActiveSelf(true);
  else if (Directive == kFirstTarget && Scene() == Map)
    PointAt(SearchWorldFloat);  // who is there already looks for a field or a wolf
  else if (const int i = Directive - kFirstTarget; i >= 0 && i < int(std::size(kTargets)))
    PointAt(kTargets[i]);
  else
    Debuger::LogError("MainMediator JumpToMainPos() Jump Pos No Define!");
}

void MainWindow::Updated() {
  HOTFIX(this);
  // LastInput and RealTime have to share one clock. Enabled at second 100 with the timer on, the
  // window ignores a touch of second 95 and brings the finger just after 110; a touch at 112 hides
  // it and the wait starts over. With the timer off a touch still hides a finger set by
  // JumpToMainPos.
  if (const double touched = Engine::TouchSystem::LastInput(); touched > _lastTime) {
    _lastTime = touched;
    Trans()[Finger].SetActiveSelf(false);
  } else if (_taskGuideTimer && Engine::Clock::RealTime() - _lastTime > kFingerComes) {
    PointAt(TipBtn);
  }
}

// ---- chat and alliance ----

void MainWindow::ShowChatMessage(const std::shared_ptr<ChatVO>& vo) {
  HOTFIX(this, vo);
  SceneObject* line = Trans()[ChatContentRoot].gameObject();
  if (!vo || !vo->packData || !line) return;
  const auto& pack = *vo->packData;
  const bool isNotice = ChatMessageTextType::IsNotice(pack.type());
  // Neither a name nor a message may bring markup of its own.
  const std::string sender = isNotice ? UIUtil::XLAT("Announcement_system_txt")
                                      : EscapeMarkup(GameExtensions::CombAlliNoSpace(pack.name(), pack.u_s_name()));
  // Stripped first, escaped afterwards: once escaped, markup would no longer be recognised by the
  // stripping and would show up as text.
  const std::string text = EscapeMarkup(StripMarkup(ChatMgr::GetRealShowText(*vo)));
  chatLine_.Init(590, 40, line, ChatMergeShowType::Brief);
  chatLine_.SetContent(Format("{0}:{1}", sender, text));
}

void MainWindow::InitUnionNoticeNum(int leagueInviteNum) {
  HOTFIX(this, leagueInviteNum);
  ShowBadge(UnionNum, UnionNumLabel, leagueInviteNum);
}

void MainWindow::UpdateUnionWar() {
  HOTFIX(this);
  const int wars = UnionHelper::Instance()->warNum;
  // A UnionID of 0 means no alliance. A member sees the button even without a war; then only the
  // number is hidden.
  Trans()[UnionWarBtn].SetActiveSelf(Scene() != PVEStage && UserDataMgr::Instance()->UnionID() != 0);
  Trans()[UnionWarNum].SetActiveSelf(wars > 0);
  Trans()[UnionWarNumLabel].SetText(std::to_string(wars));
}

// ---- scenes ----

void MainWindow::ShowIn(std::initializer_list<SceneType> scenes, std::string_view button, std::string_view label,
                        const char* key) {
  HOTFIX(this, scenes, button, label, key);
  // Without a key only the visibility changes. A label is written only while its button shows, so
  // a button that reappears gets its text from the same call.
  const bool isShown = std::ranges::find(scenes, Scene()) != scenes.end();
  Trans()[button].SetActiveSelf(isShown);
  if (isShown && key) Trans()[label].SetText(UIUtil::XLAT(key, true));
}

void MainWindow::UpdateSceneIcon() {
  HOTFIX(this);
  if (Scene() == Start) return;
  const bool isCity = Scene() == City;
  Trans()[WorldBtn].SetSpriteName(isCity ? "TY_ChengwaiTuBiao" : "TY_ZhuChengTuBiao");
  Trans()[WorldLabel].SetText(UIUtil::XLAT(isCity ? "KingDom" : "MyCity", true));
}

void MainWindow::InitSearchWorld() {
  HOTFIX(this);
  ShowIn({Map}, SearchWorldFloat, SearchWorldText, "Search");
}
void MainWindow::InitWorldMapBtn() {
  HOTFIX(this);
  ShowIn({Map}, WorldMapBtn, WorldMapLabel, "Map");
}
void MainWindow::InitMapMark() {
  HOTFIX(this);
  ShowIn({Map}, MapMarkBtn, MapMarkLabel, "Mark");
}
void MainWindow::UpdateOverviewBtn() {
  HOTFIX(this);
  ShowIn({City}, OverviewButton, OverviewButtonLabel, "Overview");
}

// Has to run on entering the other scenes too: it swaps two sets of nodes, one for the campaign's
// stage and one for city and map.
void MainWindow::UpdateButtonStateInPVEScene() {
  HOTFIX(this);
  ShowIn({PVEStage}, CampaignBtn);
  ShowIn({PVEStage}, ForgeEquipBtn, ForgeEquipLabel, "Forge");
  ShowIn({City, Map}, Active);
  ShowIn({City, Map}, InitiativeSkillButton, InitiativeSkillLabel, "Skill");
}

void MainWindow::InitPVE() {
  HOTFIX(this);
  // The prison is asked for only while the city is the scene; elsewhere the null hides the button,
  // just as a locked prison does.
  const CityEntity* prison =
      Scene() == City ? CityEntityMgr::Instance()->GetCityEntitySingle(BuildType::Prison) : nullptr;
  const bool isOpen = prison && !prison->EntityVO()->IsLocked;
  Trans()[PVEBtn].SetActiveSelf(isOpen);
  if (!isOpen) return;
  Trans()[PVEName].SetText(UIUtil::XLAT(PVEDataMgr::Instance()->GetMaxChapterName()));
  Trans()[PVEStarts].SetText(PVEDataMgr::Instance()->GetMaxChapterStarts());
}

void MainWindow::InitTowerSpyBtn(bool flag) {
  HOTFIX(this, flag);
  Trans()[TowerSpyBtn].SetActiveSelf(flag);
}
void MainWindow::InitTowerSpyBtnForAlly(bool flag) {
  HOTFIX(this, flag);
  Trans()[TowerSpyBtnForAlly].SetActiveSelf(flag);
}

// ---- the day's free move of the city ----

void MainWindow::UpdateFreeMoveCityBtn() {
  HOTFIX(this);
  const UITransform& button = Trans()[FreeMoveCityBtn];
  if (Scene() != Map) {
    StopFreeMoveTime();
    return button.SetActiveSelf(false);
  }
  RefreshTime();
  const bool isFree = SetDataMgr::Instance()->IsDailyFreeMoveCity();
  // Subscribes once, however often this is called on the map. While the countdown runs the check
  // below is skipped, so using up the free move turns the button grey but doesn't hide it.
  if (!_freeTimeIsRun) {
    // Shown while a free move is left or, without one, from a certain castle level on. With a
    // limit of 8, a castle of level 7 that has used its move gets no button, and one of level 8
    // gets a grey one.
    _freeTimeIsRun = isFree || UserDataMgr::Instance()->CastleLv() >= Helper::GetArgs("free_move_castle_lv");
    button.SetActiveSelf(_freeTimeIsRun);
    if (!_freeTimeIsRun) return;
    TimeDataMgr::Instance()->OnSecondEvent.Add({this, &MainWindow::OnFreeMoveCityTime});
  }
  UIUtil::SetBtnGray(button, !isFree, /*isBoxcollider=*/true);
  Trans()[FreeMoveCityIcon].SetActiveSelf(isFree);
}

void MainWindow::StopFreeMoveTime() {
  HOTFIX(this);
  // The exchange clears the flag and tells whether it was set, so Remove runs once per Add, even
  // if Disabled and a change of scene both lead here.
  if (std::exchange(_freeTimeIsRun, false))
    TimeDataMgr::Instance()->OnSecondEvent.Remove({this, &MainWindow::OnFreeMoveCityTime});
}

void MainWindow::RefreshTime() {
  HOTFIX(this);
  _remainFreeMoveTime = TimeDataMgr::GetTodayEndTime() - TimeDataMgr::Instance()->ServerTime();
}

// Works out the remaining time anew at each tick instead of counting down by one, so a late or
// lost tick leaves no error behind.
void MainWindow::OnFreeMoveCityTime(int rf) {
  HOTFIX(this, rf);
  RefreshTime();
  if (_remainFreeMoveTime < 1) return;
  Trans()[FreeMoveCityTime].SetActiveSelf(true);
  Trans()[FreeMoveCityTime].SetText(DataUtil::SecondsFormat(_remainFreeMoveTime, /*isShowDay=*/true));
}

// ---- the strip of events, and harvests ----

void MainWindow::UpdateActive() {
  HOTFIX(this);
  if (_mainActiveWindow) _mainActiveWindow->UpdateView();
}

void MainWindow::PlayHarvestEffect(Vec3 buildPosition, int type) {
  HOTFIX(this, buildPosition, type);
  // type is the harvested building, not the resource. If no row matches, gold is tried; for any
  // other building the pointer ends up null and no effect plays.
  const Resource* resource = std::ranges::find(kResources, BuildType(type), &Resource::field);
  if (resource == std::end(kResources)) resource = BuildType(type) == kGold.field ? &kGold : nullptr;
  if (!resource) return;
  // The callback may run much later, so it takes copies. Copying the view is enough, as it points
  // at a literal.
  ResourceMgr::Instance()->LoadAsync(resource->harvestEffect,
                                     {this, [this, target = resource->button, buildPosition](AssetResource& loaded) {
                                        OnHarvestEffectLoaded(loaded, target, buildPosition);
                                      }});
}

// This window may have closed meanwhile, and may do so while the effect flies.
void MainWindow::OnHarvestEffectLoaded(AssetResource& loaded, std::string_view target, Vec3 buildPosition) {
  HOTFIX(this, loaded, target, buildPosition);
  auto* asset = loaded.resObj.As<SceneObject>();
  if (!asset) return Debuger::LogError("Effect ResLoad Error Path=>" + loaded.path);
  const SceneObject* button = Trans()[target].gameObject();
  if (!button) return;
  Ref<SceneObject> effect = PoolMgr::Instance()->InitPool(asset, PoolType::UI);
  // The order counts from here on. As the button's sibling the effect has a local position with
  // the same origin; it is placed before its lean is worked out from that position; and it becomes
  // active last, so that it doesn't show in an old place.
  effect->SetParent(button->Parent());
  effect->SetPosition(GameCameraMgr::Instance()->WorldPosToUIPos(buildPosition));
  effect->SetLocalRotation({0, 0, LeanTowards(button->LocalPosition(), effect->LocalPosition())});
  effect->SetLocalScale({1, 1, 1});
  effect->SetActive(true);
  // Captures the effect but not this, so the window may be gone when the time is up. The Ref is
  // tested because the effect may have been destroyed as well.
  TimeDataMgr::Instance()->DelayedExecute(kHarvestLasts, [effect] {
    if (effect) PoolMgr::Instance()->ReleasePool(effect.Get(), PoolType::UI);
  });
}

float MainWindow::SignedAngleBetween(Vec3 a, Vec3 b) {
  HOTFIX(a, b);
  const float lengths = a.Length() * b.Length();
  if (lengths == 0) return 360;
  const float cosine = (a.x * b.x + a.y * b.y + a.z * b.z) / lengths;
  const float angle = std::acos(std::clamp(cosine, -1.f, 1.f)) * 57.29578f;
  // With a along z and b along x this is 1 and the angle 90. With b along minus x it is -1, and
  // -90 becomes 270 below.
  const float turn = a.z * b.x - a.x * b.z;  // of the cross product, what points up
  const float signedAngle = turn < 0 ? -angle : angle;
  // 0 moves up as well, so equal directions give 360, as a vector without length does, and
  // opposite ones give 180.
  return signedAngle <= 0 ? signedAngle + 360 : signedAngle;
}

}  // namespace KorvGame
