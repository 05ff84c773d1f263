// The march window's controller: what it opens for, how many may go, and which request the start button sends.

#include "config/AttrID.h"
#include "config/BuffType.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "map/PopUpMenuMgr.h"
#include "military/march/MarchWindow.h"
#include "model/alliance/MagicMineDataMgr.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MapMarchDataCenter.h"
#include "model/military/MarchProxy.h"
#include "model/military/MassDataMgr.h"
#include "model/military/PVEDataMgr.h"
#include "model/military/PVEProxy.h"
#include "model/player/GlobalBuffMgr.h"
#include "model/player/LionDataCenter.h"
#include "model/player/ShieldWarning.h"
#include "scenes/SceneMgr.h"
#include "state/UserDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"

namespace KorvGame {

using Map::MapEntityType, Map::MapOccupy, Map::TileData, Map::TileDataPtr;

namespace {

// UpdateCaptions looks these up by window type. The title goes to UpdateTitleName as it stands,
// while the start text goes through XLAT first.
struct MarchCaptions {
  MarchWindowType type;
  const char *title, *start;
};
// A type without a row here, such as AttackPlayer, makes UpdateCaptions return early and leaves
// title and button as they were. A new window type needs a row to get captions of its own.
constexpr MarchCaptions kMarchCaptions[] = {
    {MarchWindowType::AttackMonster, "March", "March"},
    {MarchWindowType::AttackResField, "March", "March"},
    {MarchWindowType::CollectResource, "Collect", "Collect"},
    {MarchWindowType::MassAttack, "Massing", "Mass"},
    {MarchWindowType::BeginGroupMonster, "Massing", "Mass"},
    {MarchWindowType::MassAid, "Teaming", "TeamAid"},
    {MarchWindowType::JoinMassAttack, "JoinMass", "March"},
    {MarchWindowType::JoinGroupMonster, "JoinMass", "March"},
    {MarchWindowType::JoinMassAid, "TeamAid", "March"},
    {MarchWindowType::PVEStageAttack, "StageBattle", "PVEBattle"},
    {MarchWindowType::BuildUnionBuilding, "BuildUnionBuilding", "Construct_btn"},
    {MarchWindowType::GarrisonSoliders, "Garrison", "Garrison"},
    {MarchWindowType::Reinforce, "Reinforce", "Reinforce"},
    {MarchWindowType::DesmantleUnionBuilding, "Desmantle", "Desmantle"},
    {MarchWindowType::InvestMagicMine, "Button24", "March"}};

// Marches whose requests the alliance's controller sends.
struct MarchHandOver {
  MarchWindowType type;
  const Notice<>* notice;
  // True sends the request through BreakProtectStateSubEnsureAction, so the player may be asked
  // first; false sends it at once.
  bool endsShield;
};
// ButtonStartMarch searches this by window type. A type that is neither listed nor given a branch
// there falls through to StartByTile, which judges by the clicked tile. The delayed send keeps a
// pointer to its row, so the rows must outlive the call, as they do at namespace scope.
constexpr MarchHandOver kMarchHandOvers[] = {
    {MarchWindowType::MassAttack, &MapNotifyPublic::MassingAttack, true},
    {MarchWindowType::JoinMassAttack, &MapNotifyPublic::JoinMassingAttack, true},
    {MarchWindowType::MassAid, &MapNotifyPublic::MassingAid, true},
    {MarchWindowType::JoinMassAid, &MapNotifyPublic::JoinMassingAid, true},
    {MarchWindowType::BuildUnionBuilding, &MapNotifyPublic::StartBuildUnionBuilding, false},
    {MarchWindowType::GarrisonSoliders, &MapNotifyPublic::StartGarrisonSoliders, false},
    {MarchWindowType::Reinforce, &MapNotifyPublic::StartReinforce, false},
    {MarchWindowType::DesmantleUnionBuilding, &MapNotifyPublic::StartDesmantleUnionBuilding, true},
    {MarchWindowType::BeginGroupMonster, &MapNotifyPublic::BeginGroupMonster, false},
    {MarchWindowType::JoinGroupMonster, &MapNotifyPublic::JoinGroupMonster, false}};

// Starting a rally brings in the hero's MassTroopNum as a further cap and shows the group limit
// beside the chosen number.
bool LaunchesRally(MarchWindowType type) {
  using enum MarchWindowType;
  return type == MassAttack || type == MassAid || type == BeginGroupMonster;
}
// Whoever joins a rally takes target, limit and travel goal from JoinMassVo, not from the clicked
// tile.
bool JoinsRally(MarchWindowType type) {
  using enum MarchWindowType;
  return type == JoinMassAttack || type == JoinMassAid || type == JoinGroupMonster;
}

// The selection lives in this singleton, not in the window. That is why a request confirmed after
// the window has closed can still find it; the next opening clears it.
MapMarchDataCenter& Choice() {
  return *MapMarchDataCenter::Instance();
}
// Asked afresh at each use, so the answer may differ between opening and starting. Null means that
// nothing stands on the tile.
TileDataPtr ClickedThing() {
  return TileGridDataMgr::Instance()->CurrentClickTileData();
}
// Empty ground gives 0, so a window opened on an empty tile still matches its target when the
// start button compares the two.
int ClickedID() {
  const TileDataPtr thing = ClickedThing();
  return thing ? thing->ServerID : 0;
}
bool IsFieldWith(const TileData& thing, MapOccupy holder) {
  // A field without an occupation state counts as unoccupied.
  const MapOccupy occupy =
      thing.BelongOccuyStateType ? thing.BelongOccuyStateType->MapOccupyState : MapOccupy::UnOccupy;
  return thing.Type == MapEntityType::ResourceField && occupy == holder;
}
bool IsThroneOrGuard(const TileData& thing) {
  return thing.Type == MapEntityType::Throne || thing.Type == MapEntityType::ThroneDefender;
}

// Rounded up, but not for the error of a float: 0.3 of 100 is 30.
int ShareOf(int total, float part) {
  // The product is shrunk by a hair before rounding up, so a float slightly above the true value
  // does not add a soldier. Half of 7 is 3.5 and gives 4, so a small kind still sends someone for
  // a small part. The clamp keeps the result between 0 and the total.
  return std::clamp(int(std::ceil(double(total) * part * (1 - 2e-7))), 0, total);
}

// Used when the window was opened with None, to choose what ShowLoadOrSTR displays. Fields in
// other hands than the two asked for here, and things of other kinds, stay None.
MarchWindowType WindowTypeFor(const TileData& thing) {
  if (thing.Type == MapEntityType::Monster) return MarchWindowType::AttackMonster;
  if (thing.Type == MapEntityType::Castle) return MarchWindowType::AttackPlayer;
  if (IsFieldWith(thing, MapOccupy::UnOccupy)) return MarchWindowType::CollectResource;
  if (IsFieldWith(thing, MapOccupy::EnemyOccupy)) return MarchWindowType::AttackResField;
  return MarchWindowType::None;
}

// Chooses the action StartByTile sends along with the tile's server ID.
MarchActionType ActionFor(const TileData& thing) {
  using enum MarchActionType;
  switch (thing.Type) {
    case MapEntityType::ResourceField:
      // A field held by an enemy is still a Collection. StartByTile therefore tests for the enemy
      // separately when it decides about the shield.
      return IsFieldWith(thing, MapOccupy::UnOccupy) || IsFieldWith(thing, MapOccupy::EnemyOccupy) ? Collection : None;
    case MapEntityType::UnionBuilding:
      if (MapDataUtil::IsUnionCastleOrTower(thing.ChildType))
        return thing.UnionID && thing.UnionID == UserDataMgr::Instance()->UnionID() ? UnionConstruct : UnionDismantle;
      if (MapDataUtil::IsUnionSuperMine(thing.ChildType)) return Collection;
      return MapDataUtil::IsUnionMine(thing.ChildType) ? Attack : None;
    case MapEntityType::Castle:
    case MapEntityType::Monster:
    case MapEntityType::MarchTent:
    case MapEntityType::ResourceTower:
      return Attack;
    default:
      return None;
  }
}

}  // namespace

// Notifications lead to HandleShowMarchWindow, which opens a view, subscribes to it and fills in
// what stays fixed. From then on each pick changes SelectNum in MapMarchDataCenter, held under
// canMarchMaxNum, and ends in UpdateDynamicalInfo, which redraws the totals. ButtonStartMarch
// finally turns window type and tile into one request.
class MarchMediator : public WindowMediator<MarchMediator, MarchWindow> {
 public:
  MarchMediator();
  void UpdateNamePos(const std::string& name, int x, int y);
  // Returns false and sets the part to 0 when no window is open. Otherwise the part is the largest
  // share the quick slider can reach.
  bool TryCalcAverageSelectedSoldiersNum(float& part) const;

 private:
  using Row = MarchSoliderInfoItemView*;
  using enum MarchWindowType;

  void HandleShowMarchWindow(MarchWindowType type);
  void HandleCloseMarchWindow();
  void ShowOccupyEmptyArea();
  void ShowCollectRes();
  void HandleReinforce();
  void AddEvent();
  void UpdateStaticInfo();
  void UpdateCaptions(MarchWindowType type, const TileDataPtr& thing);

  int canMarchMaxNum() const;  // the cap
  float MaxFastSliderValue() const;
  void LazyInit();
  void ButtonFastSelect();
  void FillToCap();
  void SliderFastSelect(float value);
  void ShowShare(float part);
  void ButtonDecrease();
  void ButtonIncrease();
  void StepPercent(int step);
  void Choose(Row row, int count);
  void OnItemViewSliderChange(Row row, float value);
  void OnItemViewInputFieldChanged(Row row, const std::string& text);
  void OnItemViewIncrease(Row row);
  void OnItemViewDecrease(Row row);
  void OnRefreshItem();
  void MarchPropertyChanged(MapMarchDataCenter* sender, const std::string& name);

  void UpdateAllSelectedSoldiersInfo();
  void UpdateDynamicalInfo();
  void UpdateTimeInfo();

  void ButtonStartMarch();
  bool StartStageBattle();
  void StartInvestment();
  void StartByTile();
  void BreakProtectStateSubEnsureAction(Action action);

  // ButtonStartMarch compares this with the tile clicked by then and refuses to send if they
  // differ.
  int targetID_ = 0;  // what stood on the tile at the opening
};
KORV_MEDIATOR(MarchMediator)

// ---- opening ----

MarchMediator::MarchMediator() {
  On(MapNotifyPublic::ShowMarchWindow, &MarchMediator::HandleShowMarchWindow);
  On(MapNotifyPublic::CloseMarchWindow, &MarchMediator::HandleCloseMarchWindow);
  On(MapNotifyPublic::ShowMarchWindowOccupyEmptyArea, &MarchMediator::ShowOccupyEmptyArea);
  On(MapNotifyPublic::ShowMarchWindowCollectResField, &MarchMediator::ShowCollectRes);
  On(MapNotifyPublic::MessageReinforce, &MarchMediator::HandleReinforce);
}

void MarchMediator::HandleShowMarchWindow(MarchWindowType type) {
  HOTFIX(this, type);
  CloseView();  // every opening has a new one
  auto* window = UIMgr::Instance()->ChangeUI<MarchWindow>(GameDefine::UIPathDefine::MapMarchWindow, UIMgr::Layer::UI);
  if (!window) return;
  // The view must be held before AddEvent and the update methods run, since they work through
  // View().
  Hold(window);
  AddEvent();
  PopUpMenuMgr::Instance()->HideSelection();
  targetID_ = ClickedID();

  // The selection outlives the window, so the last one has to go before the soldiers are counted
  // for this one.
  Choice().Clear();
  const MarchSoldierTotalInfo soldiers(Choice().FlagSoldiersDic());
  // Set before the lion is touched: a change of that choice is watched from AddEvent on, and
  // MarchPropertyChanged reads the type through canMarchMaxNum.
  window->WndType = type;
  if (LionDataCenter::Instance()->CanLionMarch())
    window->InitLionInfo();
  else
    Choice().SetIsSelectLion(false);
  window->InitCitySolidersInfo(soldiers);
  UpdateStaticInfo();
}

void MarchMediator::AddEvent() {
  HOTFIX(this);
  Hear(MarchWindow::msg_refresh_item, &MarchMediator::OnRefreshItem);
  Hear(MarchWindow::ButtonBackMarch, &MarchMediator::HandleCloseMarchWindow);
  Hear(MarchWindow::ButtonStartMarch, &MarchMediator::ButtonStartMarch);
  Hear(MarchWindow::ButtonFastSelect, &MarchMediator::ButtonFastSelect);
  Hear(MarchWindow::ButtonDecrease, &MarchMediator::ButtonDecrease);
  Hear(MarchWindow::ButtonIncrease, &MarchMediator::ButtonIncrease);
  Hear(MarchWindow::SliderFastSelect, &MarchMediator::SliderFastSelect);
  Hear(MarchWindow::MarchSoliderSliderChanged, &MarchMediator::OnItemViewSliderChange);
  Hear(MarchWindow::MarchSoliderInputNumChanged, &MarchMediator::OnItemViewInputFieldChanged);
  Hear(MarchWindow::MarchSoliderIncrease, &MarchMediator::OnItemViewIncrease);
  Hear(MarchWindow::MarchSoliderDecrease, &MarchMediator::OnItemViewDecrease);
  Hear(MarchWindow::LazyInit, &MarchMediator::LazyInit);
  // The data centre outlives the window, so this goes through Watch and not through Hear, which
  // the window's own events use.
  Watch(Choice().PropertyChanged, &MarchMediator::MarchPropertyChanged);
}

void MarchMediator::HandleCloseMarchWindow() {
  HOTFIX(this);
  if (View()) View()->CloseWindow();
}

void MarchMediator::ShowOccupyEmptyArea() {
  HOTFIX(this);
  const TileDataPtr thing = ClickedThing();
  // These two cases are turned away before a window opens. Everything else opens with None, and
  // UpdateStaticInfo then looks at the tile to choose the texts.
  if (thing && IsThroneOrGuard(*thing))
    ToastOfKey("WishingNotOpen");
  else if (thing && thing->Type == MapEntityType::ResourceTower && !UserDataMgr::Instance()->UnionID())
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("ResTower_NotAllowJoin"), MB::NO_CANCEL_COMMON);
  else
    HandleShowMarchWindow(None);
}

void MarchMediator::ShowCollectRes() {
  HOTFIX(this);
  const TileDataPtr thing = ClickedThing();
  if (!thing) return;
  if (thing->Type == MapEntityType::UnionBuilding) {
    const auto mine = MapDataUtil::GetEntityVO<UnionBuildingEntityVO>(thing->ServerID);
    // Of the alliance buildings only a super mine can be collected from; the others end here
    // without a message.
    if (!mine || !MapDataUtil::IsUnionSuperMine(thing->ChildType)) return;
    // Without server data the required level is 0, which no castle falls below. With a limit of
    // 10, a castle of level 9 gets the toast and one of level 10 goes on.
    const int level = mine->UnionresPB ? mine->UnionresPB->levellimit() : 0;
    if (UserDataMgr::Instance()->CastleLv() < level)
      return UIMgr::Instance()->Toast(Format(UIUtil::XLAT("ResourceTileOpenLv"), level));
  }
  HandleShowMarchWindow(CollectResource);
}

void MarchMediator::HandleReinforce() {
  HOTFIX(this);
  const TileDataPtr thing = ClickedThing();
  if (!thing) return;
  // A castle opens no window here: the defence info is requested instead. A resource tower opens
  // one directly, and other things are ignored.
  if (thing->Type == MapEntityType::Castle) MapUnionProxy::Instance()->SendDefenseInfoReq(thing->ServerID);
  if (thing->Type == MapEntityType::ResourceTower) HandleShowMarchWindow(None);
}

void MarchMediator::UpdateStaticInfo() {
  HOTFIX(this);
  const TileDataPtr thing = ClickedThing();
  const auto vo = thing ? Map::MapDataUtil::GetEntityVO(thing->ServerID) : nullptr;
  // The entity's own position is preferred to the clicked tile, because something larger than one
  // tile can be tapped away from its origin.
  const Vec2 tile = vo ? vo->TilePosition : TileGridDataMgr::Instance()->CurrentClickTile();
  View()->UpdateCoordinateNum(int(tile.x), int(tile.y));
  if (thing) {
    const auto row = TableDataMgr::GetTable<WorldTable>()->GetData(thing->ConfigID);
    if (!row) return Debuger::LogError("MarchMediator UpdateStaticInfo() No Find WorldPB {0}", thing->ConfigID);
    std::string name = UIUtil::XLAT(row->name());
    if (row->lv())  // a building site has none
      name = LocalizationMgr::ConcatLanguageText(
          "{0}  {1}", name, LocalizationMgr::ConcatLanguageText(UIUtil::XLAT("Lv"), std::to_string(row->lv())));
    View()->UpdateLabelTargetName(name);
  }
  // A caller that named a type gets the captions of that type. The rest of this method serves None
  // alone, where the tile decides.
  if (View()->WndType != None) return UpdateCaptions(View()->WndType, thing);

  if (thing)
    View()->ShowLoadOrSTR(WindowTypeFor(*thing));
  else
    View()->UpdateLabelTargetName(UIUtil::XLAT("EmptyArea"));
  View()->UpdateTitleName(thing ? "March" : "OccupyArea");
  View()->UpdateLabelStartMarch(UIUtil::XLAT("March", true));
}

void MarchMediator::UpdateCaptions(MarchWindowType type, const TileDataPtr& thing) {
  HOTFIX(this, type, thing);
  using State = MapUnionBuildingState;
  const State state = State(thing ? thing->State : 0);
  const bool isBuilt = state == State::Finished || state == State::Produce || state == State::Prepare;
  // A building that already stands takes the captions of GarrisonSoliders: BuildUnionBuilding on a
  // Finished one shows "Garrison" on title and button. Only the captions are swapped; the window
  // type stays, and the start button goes by that.
  const auto captions = std::ranges::find(
      kMarchCaptions, type == BuildUnionBuilding && isBuilt ? GarrisonSoliders : type, &MarchCaptions::type);
  if (captions == std::end(kMarchCaptions)) return;
  View()->UpdateTitleName(captions->title);
  View()->UpdateLabelStartMarch(UIUtil::XLAT(captions->start, true));

  // The clicked tile may have nothing to do with the rally, so name and position are overwritten
  // with those of the rally.
  if (const auto& rally = Choice().JoinMassVo; rally && JoinsRally(type)) {
    View()->UpdateLabelTargetName(rally->TargetName);
    View()->UpdateLabelTargetPos(rally->TargetPos);
  }
  if (type != PVEStageAttack) return;
  auto* stages = PVEDataMgr::Instance();
  View()->UpdateLabelTargetName(stages->GetStageNameByID(stages->fightStageID));
  View()->UpdateLabelTargetPos(UIUtil::XLAT(Format("PVEChapter{0}", stages->ChapterID)));  // it lies on no tile
  // Written once and left alone, as UpdateDynamicalInfo skips the time for a stage. A GetMarchTime
  // of 60 shows as 30 seconds.
  View()->UpdateLabelNeedTime(DataUtil::SecondsFormat(stages->GetMarchTime(stages->fightStageID) / 2, true));
}

void MarchMediator::UpdateNamePos(const std::string& name, int x, int y) {
  HOTFIX(this, name, x, y);
  // This is public and may be called while no window is open.
  if (!View()) return;
  View()->UpdateLabelTargetName(name);
  View()->UpdateCoordinateNum(x, y);
}

// ---- choosing ----

int MarchMediator::canMarchMaxNum() const {
  HOTFIX(this);
  // Starts from the smaller of what one march may hold and what the player has, then lowers it by
  // the limits of the window type. With room for 500, 800 soldiers at home and a rally that takes
  // 300, a joining player may send 300.
  int cap = std::min(Choice().MaxMarchSoldierNum(), Choice().AllMarchSoliderNum());
  const MarchWindowType type = View()->WndType;
  const int rallyLimit = UserDataMgr::Instance()->GetHeroAttr(AttrID::MassTroopNum);
  if (JoinsRally(type) && Choice().JoinMassVo) cap = std::min(cap, Choice().JoinMassVo->MaxSoldierAmt);
  // A rally limit of 0 or less is taken as no limit, not as a ban on sending.
  if (LaunchesRally(type) && rallyLimit > 0) cap = std::min(cap, rallyLimit);
  if (type == Reinforce) cap = std::min(cap, Choice().SoldierAidLimit);
  // Callers use the cap as an upper bound for clamping, so it must not be negative.
  return std::max(cap, 0);
}

float MarchMediator::MaxFastSliderValue() const {
  HOTFIX(this);
  // A share of all the player's soldiers, not of the cap: 500 allowed of 2000 gives 0.25, and the
  // slider stops there. The 1 avoids a division by zero when nobody is at home.
  return float(canMarchMaxNum()) / float(std::max(Choice().AllMarchSoliderNum(), 1));
}

bool MarchMediator::TryCalcAverageSelectedSoldiersNum(float& part) const {
  HOTFIX(this, part);
  part = View() ? MaxFastSliderValue() : 0;
  return View();
}

void MarchMediator::LazyInit() {
  HOTFIX(this);
  const TileDataPtr thing = ClickedThing();
  // A field gets the quick choice, which looks at the load. A stage is excluded because the last
  // tap may still be a field that has nothing to do with the battle.
  if (thing && thing->Type == MapEntityType::ResourceField && View()->WndType != PVEStageAttack)
    return ButtonFastSelect();
  SliderFastSelect(0);
  FillToCap();
  UpdateAllSelectedSoldiersInfo();
}

void MarchMediator::ButtonFastSelect() {
  HOTFIX(this);
  // Empties each kind first, so nothing of an earlier choice remains under the new one.
  SliderFastSelect(0);
  const MarchWindowType type = View()->WndType;
  const bool carries = type == CollectResource || type == InvestMagicMine;
  // Marches that bring or carry goods first let DistCollectResArmy choose by type. If it reports
  // false, the march is filled up to the cap like the others.
  if (!carries || !Choice().DistCollectResArmy(type)) FillToCap();
  UpdateAllSelectedSoldiersInfo();
}

void MarchMediator::FillToCap() {
  HOTFIX(this);
  // A cap of 0 takes the other path and clears the selection, so the filling call is not made with
  // 0.
  if (const int cap = canMarchMaxNum())
    Choice().InitSelectedSoldiersWithMaxMarhcingNum(cap);
  else
    Choice().ClearSelectedSoliders();
}

// The same part of every kind.
void MarchMediator::SliderFastSelect(float value) {
  HOTFIX(this, value);
  const float part = std::clamp(value, 0.f, MaxFastSliderValue());
  // Rounding up each kind could exceed the cap, so the room left is counted down. With three kinds
  // of 3 and a cap of 4 the part is 4/9, each kind asks for 2, and they get 2, 2 and 0 instead of
  // 6 together.
  int room = canMarchMaxNum();
  for (auto& [id, kind] : Choice().FlagSoldiersDic()) {
    kind->SelectNum = std::min(ShareOf(kind->TotolNum, part), room);
    room -= kind->SelectNum;
  }
  // This also sets the slider, to the share really chosen, so ShowShare has to come after it.
  // Otherwise a small step could be rounded back to where it began, and the minus button would
  // stick.
  UpdateAllSelectedSoldiersInfo();
  ShowShare(part);  // where the finger holds it, though each kind was rounded up
}

void MarchMediator::ShowShare(float part) {
  HOTFIX(this, part);
  View()->UpdateSliderFastValue(part);
  // The percentage is rounded up like the soldiers, so a single soldier out of a thousand shows as
  // 1, not 0.
  View()->UpdateLabelPercent(ShareOf(100, part));
}

void MarchMediator::ButtonDecrease() {
  HOTFIX(this);
  StepPercent(-1);
}

void MarchMediator::ButtonIncrease() {
  HOTFIX(this);
  StepPercent(1);
}

void MarchMediator::StepPercent(int step) {
  HOTFIX(this, step);
  // Steps from the percentage shown, which is rounded up: at 0.333 the label says 34, and one step
  // down gives 0.33. Steps outside 0 to 100 are dropped; SliderFastSelect cuts the rest at the
  // cap.
  const int percent = ShareOf(100, View()->GetSliderFastValue()) + step;
  if (percent >= 0 && percent <= 100) SliderFastSelect(float(percent) / 100);
}

// Every change of one row comes through here: it gets no more than the others leave.
void MarchMediator::Choose(Row row, int count) {
  HOTFIX(this, row, count);
  const auto kind = row->Kind();
  // The room must not fall below 0, since std::clamp needs its upper bound to be no less than the
  // lower.
  const int room = std::max(canMarchMaxNum() - Choice().GetVolSelBut(row->SoliderID), 0);
  // With a cap of 100 and 70 chosen in other rows, typing 50 gives 30. A count of -1, from the
  // minus button at 0, becomes 0.
  kind->SelectNum = std::clamp(count, 0, std::min(kind->TotolNum, room));
  // The row is redrawn even if its number did not change, so that a slider or text beyond the
  // limit returns to the number accepted.
  row->OnRefreshItem();
  UpdateDynamicalInfo();
}

void MarchMediator::OnItemViewSliderChange(Row row, float value) {
  HOTFIX(this, row, value);
  Choose(row, ShareOf(row->Kind()->TotolNum, value));
}

void MarchMediator::OnItemViewInputFieldChanged(Row row, const std::string& text) {
  HOTFIX(this, row, text);
  // Text that cannot be read as a number leaves the selection as it was.
  if (int count = 0; StrUtil::ReadInt(text, count)) Choose(row, count);
}

void MarchMediator::OnItemViewIncrease(Row row) {
  HOTFIX(this, row);
  Choose(row, row->Kind()->SelectNum + 1);
}

void MarchMediator::OnItemViewDecrease(Row row) {
  HOTFIX(this, row);
  Choose(row, row->Kind()->SelectNum - 1);
}

void MarchMediator::OnRefreshItem() {
  HOTFIX(this);
  // The rows are told to redraw when UpdateVolByMax reports true; the totals are refreshed either
  // way.
  if (Choice().UpdateVolByMax(canMarchMaxNum())) GlobalEventMgr::Instance()->Broadcast(NotifyPublic::EB_REFRESH_ITEM);
  UpdateDynamicalInfo();
}

// The companion was ticked or unticked, and with him his bonuses.
void MarchMediator::MarchPropertyChanged(MapMarchDataCenter* sender, const std::string& name) {
  HOTFIX(this, sender, name);
  const SceneType scene = SceneMgr::Instance()->CurrSceneType();
  if (scene != SceneType::Map && scene != SceneType::PVEStage) return;
  // If the cap has dropped below what is chosen, the selection is made anew: 480 chosen with a cap
  // now at 450 starts over. If it still fits, the player's own choice is kept and the totals alone
  // change.
  if (canMarchMaxNum() < Choice().AllSelectedSoliderNum()) return LazyInit();
  UpdateDynamicalInfo();
}

// ---- the totals ----

void MarchMediator::UpdateAllSelectedSoldiersInfo() {
  HOTFIX(this);
  // Entries of ItemViews may be null and are passed over.
  for (auto& row : View()->ItemViews)
    if (row) row->OnRefreshItem();
  UpdateDynamicalInfo();
}

void MarchMediator::UpdateDynamicalInfo() {
  HOTFIX(this);
  const MarchWindowType type = View()->WndType;
  const int chosen = Choice().AllSelectedSoliderNum();
  // The limit beside the chosen number depends on the march: the rally's own when joining, the
  // group limit when launching, and the plain march limit otherwise.
  if (!JoinsRally(type))
    View()->RefrshSelAmt(
        chosen, LaunchesRally(type) ? Choice().MaxMassGroupSoldierNumLimit() : Choice().MaxMarchSoldierNumLimit());
  else if (Choice().JoinMassVo)
    View()->RefrshSelAmt(chosen, Choice().JoinMassVo->MaxSoldierAmt);
  View()->RefreshSelPower(Choice().AllSelectedFightingCapcity());
  View()->RefreshSelLoad(
      ToTS(type == AttackMonster ? UserDataMgr::Instance()->Physical() : Choice().AllSelectedBearLoad()));
  View()->UpdateMarchBtnState(chosen > 0);
  // Measured against all soldiers, as in MaxFastSliderValue, so slider and limit share one scale:
  // 250 chosen of 1000 is 25 percent even if the cap is 500.
  ShowShare(float(chosen) / float(std::max(Choice().AllMarchSoliderNum(), 1)));
  if (type != PVEStageAttack) UpdateTimeInfo();
}

void MarchMediator::UpdateTimeInfo() {
  HOTFIX(this);
  const auto* grid = TileGridDataMgr::Instance();
  Vec2 target = grid->CurrentClickTile();
  MarchWindowType kind = View()->WndType;
  if (JoinsRally(kind) && Choice().JoinMassVo) {  // the last tap has nothing to do with it
    target = Choice().JoinMassVo->GatherPos + Vec2{1, 1};
  } else if (const TileDataPtr thing = ClickedThing()) {
    const auto vo = MapDataUtil::GetEntityVO(thing->ServerID);
    if (thing->Type == MapEntityType::ResourceTower) kind = ResourceTower;
    if (vo && vo->WorldProp && !IsThroneOrGuard(*thing))
      target = vo->TilePosition + (vo->WorldProp->range() > 1 ? Vec2{1, 1} : Vec2{});
  }
  const int seconds = Choice().CalcMoveArmyTime(grid->SelfCastlePos() + Vec2{1, 1}, target, kind);
  View()->UpdateLabelNeedTime(DataUtil::SecondsFormat(seconds, true));
}

// ---- setting out ----

void MarchMediator::ButtonStartMarch() {
  HOTFIX(this);
  const MarchWindowType type = View()->WndType;
  const auto handOver = std::ranges::find(kMarchHandOvers, type, &MarchHandOver::type);
  if (type == PVEStageAttack) {
    // With no battle left the window stays open behind the message; the request closes it.
    if (!StartStageBattle()) return;
  } else if (!JoinsRally(type) && ClickedID() != targetID_) {
    ToastOfKey("March_TargetChanged");  // an attack must not turn into a camp
  } else if (type == InvestMagicMine) {
    // Returns past the closing below, because StartInvestment decides itself whether the window
    // goes.
    return StartInvestment();
  } else if (handOver == std::end(kMarchHandOvers)) {
    StartByTile();
  } else {
    // May run after this method has returned and the window has closed, if the player is first
    // asked about the shield. It therefore captures the table row by value as a pointer, not a
    // local by reference.
    const Action send{this, [this, handOver] { SendNotification(*handOver->notice); }};
    handOver->endsShield ? BreakProtectStateSubEnsureAction(send) : send();
  }
  HandleCloseMarchWindow();
}

// True means the request has gone out and the window may close.
bool MarchMediator::StartStageBattle() {
  HOTFIX(this);
  if (PVEDataMgr::Instance()->RemainNum > 0) return PVEProxy::Instance()->SendPVEStageBattleReq(), true;
  UIMgr::Instance()->MsgBox(UIUtil::XLAT("PVE_Txt03"), MB::NO_CANCEL_COMMON);
  return false;
}

// What is invested is chosen in a popup, which the main screen's return would close again.
void MarchMediator::StartInvestment() {
  HOTFIX(this);
  const int least = MagicMineDataMgr::Instance()->InvestLowerLimit();
  // Too small a load leaves the window open, so that more soldiers can be added. The limit itself
  // is enough: with a limit of 1000, 999 is refused and 1000 passes.
  if (Choice().AllSelectedBearLoad() < least)
    return UIMgr::Instance()->Toast(Format(UIUtil::XLAT("InvestWeight"), least));
  HandleCloseMarchWindow();
  SendNotification(MapNotifyPublic::ShowSelectResWin);
}

void MarchMediator::StartByTile() {
  HOTFIX(this);
  const TileDataPtr thing = ClickedThing();
  if (!thing || IsThroneOrGuard(*thing))
    return MarchProxy::Instance()->SendCampReq(TileGridDataMgr::Instance()->CurrentClickTile());

  const MarchActionType action = ActionFor(*thing);
  // ID and action are copied now. If the shield question stays open while another tile is tapped,
  // the confirmed march still goes to the first target.
  const Action send = [id = thing->ServerID, action] { MarchProxy::Instance()->SendConquestReq(id, action); };
  if (thing->Type != MapEntityType::Monster) {
    // An enemy's field has the action Collection, so asking for Attack alone would skip the
    // question about the shield.
    const bool isHostile = action == MarchActionType::Attack || IsFieldWith(*thing, MapOccupy::EnemyOccupy);
    return isHostile ? BreakProtectStateSubEnsureAction(send) : send();
  }
  const auto monster = MapDataUtil::GetEntityVO<MonsterEntityVO>(thing->ServerID);
  // Without the monster's data nothing is sent.
  if (!monster) return;
  // The cost is compared before sending: with 8 left and a cost of 10 there is a toast and no
  // march; with 10 left it goes. If the type's data is missing, the comparison is left out.
  if (monster->MonsterType && UserDataMgr::Instance()->Physical() < monster->MonsterType->enargy())
    return ToastOfKey("NotEnoughStamina");
  send();
}

void MarchMediator::BreakProtectStateSubEnsureAction(Action action) {
  HOTFIX(this, action);
  const auto warning = ShieldWarning();
  // Without a warning the action runs before this returns. With one it waits for the confirmation,
  // so actions passed in must not depend on the caller's locals.
  if (!warning) return action();
  UIMgr::Instance()->MsgBox(*warning, MB::COMMON).OnConfirm(action);
}

}  // namespace KorvGame
