// The ring of buttons over a tapped tile or a followed march, with its name plates and the bar that names the place.

#include "camera/GameCamera.h"
#include "camera/GameCameraMgr.h"
#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "engine/Tween.h"
#include "engine/Widget.h"
#include "map/MapScenceController.h"
#include "map/PopUpMenuMgr.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapMarkPublic.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/ResFieldGatherInfo.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MarchRootVO.h"
#include "model/military/MarchWindowType.h"
#include "model/social/ChatNotifyPublic.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/ComUtil.h"
#include "util/GameExtensions.h"

namespace KorvGame::Map::UI {
namespace {

// Out of the middle to its place, and a little beyond.
constexpr float kUnfolding = 0.5f;  // seconds
// The node starts from its parent's origin. Show(0) puts it there at once, so it is not seen at
// its final place before the tween's first step.
void UnfoldTo(SceneObject* node, Vec3 place) {
  if (auto* tween = PositionTween::Make(node, {}, place, kUnfolding, Ease::OutBack)) tween->Show(0), tween->Play();
}
void GrowFromNothing(SceneObject* node) {
  if (auto* tween = ScaleTween::Make(node, {}, {1, 1, 1}, kUnfolding, Ease::OutBack)) tween->Show(0), tween->Play();
}

}  // namespace

// One button; what it does goes by its number.
class MapPopUpItemView : public UIBase {
 public:
  // The key into MapNotifyPublic::FuncDic, taken from the row of the button table. Items come from
  // a pool, so it is set anew each time the ring is built.
  int MenuFuncID = 0;

  void OnInitEvent() override {
    HOTFIX(this);
    Trans().Root().SetOnClick({this, &MapPopUpItemView::OnPopUpButtonClick});
  }

  void UpdateMapPopUpItem(const WorldButtonPB& row) {
    HOTFIX(this, row);
    Trans()["Content"].SetSpriteName(row.icon());
    Trans()["Label"].SetText(UIUtil::XLAT(row.name(), /*isBold=*/true));
    MenuFuncID = row.id();
  }

 private:
  void OnPopUpButtonClick() {
    HOTFIX(this);
    constexpr int kOccupy = 1, kGather = 3, kFirstOfQueue = 1000;
    const int id = MenuFuncID;
    Debuger::Log("OnPopUpButtonClick MenuFuncID={0}", id);
    // Put off to the next frame because hiding the menu releases this very button, whose click is
    // still being handled.
    TimeDataMgr::Instance()->ExecuteForNextFrame([] { PopUpMenuMgr::Instance()->HidePopUpMenu(); });
    // An id without a command still closes the menu, but sends nothing.
    const auto command = MapNotifyPublic::FuncDic.find(id);
    if (command == MapNotifyPublic::FuncDic.end()) return;
    // The payload has to fit what the command's listeners expect. Ids 1 and 3 carry a march window
    // type, ids from 1000 on an empty queue pointer, and the rest nothing: 999 goes out bare, 1000
    // with the pointer.
    if (id == kOccupy || id == kGather)
      AppFacade::Instance()->SendByName(command->second.name, MarchWindowType::None);
    else if (id >= kFirstOfQueue)
      AppFacade::Instance()->SendByName(command->second.name, MapMarchQueueVOPtr());
    else
      AppFacade::Instance()->SendByName(command->second.name);
  }
};
KORV_COMPONENT(MapPopUpItemView)

class WorldMapPopUpMenuWindow : public UIBase {
 public:
  // The first one marks the place and the second shares it, whatever they are called.
  static constexpr Notice<> SpriteBtnSharing{"SpriteMarchAndGoBack/SpriteBtnSharing"};
  static constexpr Notice<> SpriteBtnEnShrine{"SpriteMarchAndGoBack/SpriteBtnEnShrine"};

  // The tile the ring was opened on. Follow keeps the window over it, and UpdateResYield compares
  // it with the report's tile to drop late answers.
  Vec2 MenuTile;
  std::optional<Vec2> MarchTarget;  // which the bar names, in a march's menu

  void OnInit() override;
  void OnInitEvent() override;
  void Enabled() override;
  void Disabled() override;
  void OnPreClose() override;
  bool StepBack() override;

  void ShowButtons(Vec2 tile, const PopUpMenuMgr::Buttons& buttons);
  void UpdateCoordinate(Vec2 tile);
  void UpdateResIcon(const ItemPB& item);
  void UpdateResYield(const std::shared_ptr<ResFieldGatherInfo>& report);
  void PlaceOver(Vec3 worldPos);

 private:
  static constexpr const char *kBar = "SpriteMarchAndGoBack", *kUserPlate = "SpriteBgUserName",
                              *kEntityPlate = "SpriteBgEntityName";

  static std::string GetPlayerName(const PB::Proto::BitPlayer& player);
  void ReleaseButtons();
  void Follow();
  void MakeRoom();
  void LeaveToSecondTap(bool isGliding);
  void OnBarClick();
  void ShowPlace(Vec2 tile);
  void ShowUserPlate(const std::string& text);
  void ShowPlatesOf(const TileDataPtr& tile);
  void ShowAmount(double amount);
  double AmountWith(double change) const;
  double ChangeByNow() const;
  void StartAmountTimer();
  void StopAmountTimer();
  void OnTimer(TimerProgress progress);

  std::vector<Ref<SceneObject>> itemGoList;
  // ChangeByNow, AmountWith and the timer methods read through this without a test, so they may
  // run only after UpdateResYield has set it.
  std::shared_ptr<ResFieldGatherInfo> m_gatherInfo;
  // The speed is per second, and may be negative for a field that is being emptied.
  float _currentProduceValue = 0, _currentProduceSpeed = 0;
  TimeInfo timeInfo;
  Vec3 _localPos1, _localPos2, _localPos3;  // of the entity's plate, the user's and the bar
  Vec3 tapped_;                             // where the finger was
  bool wasGliding_ = false;                 // in the last frame
};
KORV_COMPONENT(WorldMapPopUpMenuWindow)

void WorldMapPopUpMenuWindow::OnInit() {
  HOTFIX(this);
  // The places are read here, before Enabled starts its tweens from the middle; read later, they
  // could be points along the way. A node that is missing gives the origin.
  const auto placeOf = [this](const char* path) {
    return Trans()[path] ? Trans()[path].transform()->LocalPosition() : Vec3();
  };
  _localPos1 = placeOf(kEntityPlate), _localPos2 = placeOf(kUserPlate), _localPos3 = placeOf(kBar);
}

void WorldMapPopUpMenuWindow::OnInitEvent() {
  HOTFIX(this);
  // The notice is captured by copy, since the list it comes from is gone once the loop ends.
  for (const Notice<>& event : {SpriteBtnSharing, SpriteBtnEnShrine})
    Trans()[event.name].SetOnClick({this, [this, event] { Broadcast(event); }});
  Trans()[kBar].SetOnClick({this, &WorldMapPopUpMenuWindow::OnBarClick});
}

void WorldMapPopUpMenuWindow::Enabled() {
  HOTFIX(this);
  UnfoldTo(Trans()[kEntityPlate].gameObject(), _localPos1);
  UnfoldTo(Trans()[kUserPlate].gameObject(), _localPos2);
  UnfoldTo(Trans()[kBar].gameObject(), _localPos3);
  GrowFromNothing(Trans()["Circle"].gameObject());
  GameCameraMgr::Instance()->OnUpdateEvent.Add({this, &WorldMapPopUpMenuWindow::Follow});
}

void WorldMapPopUpMenuWindow::Disabled() {
  HOTFIX(this);
  GameCameraMgr::Instance()->OnUpdateEvent.Remove({this, &WorldMapPopUpMenuWindow::Follow});
}

void WorldMapPopUpMenuWindow::OnPreClose() {
  HOTFIX(this);
  // The buttons go back to their pool and the timer lets go of this window before anyone hears
  // that it is closing.
  ReleaseButtons();
  StopAmountTimer();
  Broadcast(PreClose);
}

bool WorldMapPopUpMenuWindow::StepBack() {
  HOTFIX(this);
  PopUpMenuMgr::Instance()->HidePopUpMenu();
  return true;
}

// ---- the ring ----

void WorldMapPopUpMenuWindow::ShowButtons(Vec2 tile, const PopUpMenuMgr::Buttons& buttons) {
  HOTFIX(this, tile, buttons);
  MenuTile = tile;
  // Kept for LeaveToSecondTap, which needs the point after the finger has been lifted. Without a
  // current touch the previous point stays.
  if (const Touch* tap = TouchSystem::Current()) tapped_ = tap->worldPosition;
  // Follow sets the scale from the zoom, but returns early over a march; this keeps such a menu
  // from inheriting the scale of an earlier one.
  Object()->SetLocalScale({1, 1, 1});
  ReleaseButtons();
  // One offset from the centre of the circle for each button. The loop runs over the offsets and
  // indexes buttons with the same number, so there must not be more offsets than buttons.
  const std::vector<Vec2> offsets = PopUpMenuMgr::CalcCirclePos(int(buttons.size()));
  for (size_t i = 0; i < offsets.size(); ++i) {
    SceneObject* item = ResourceMgr::Instance()->LoadObject(GameDefine::UIPathDefine::MapPopUpBtnItem, PoolType::UI);
    // If an item can't be loaded the ring ends there, with the buttons made so far.
    if (!item) break;
    ComUtil::AttachIdentity(Trans()["Circle"].gameObject(), item);
    item->SetName(buttons[i]->icon());
    itemGoList.push_back(item);
    UnfoldTo(item, offsets[i]);
    GrowFromNothing(item);
    // GetOrAdd, because an item from the pool may already carry the component from an earlier
    // menu.
    item->GetOrAdd<MapPopUpItemView>()->UpdateMapPopUpItem(*buttons[i]);
  }
  // Must come before MakeRoom, which measures the distance to the edges from the position set
  // here.
  Follow();
  MakeRoom();
}

// Near an edge the ring would lie under the main screen's buttons, or beyond the screen: the map glides until it is
// clear, or ends.
void WorldMapPopUpMenuWindow::MakeRoom() {
  HOTFIX(this);
  // Over a march the camera is already led by the march, and a glide would work against it.
  if (MapDataUtil::FollowedMarchVO() || !GameCamera::SceneCamera) return;
  constexpr float kSide = 285, kTop = 440, kBottom = 600;  // what the middle keeps from each edge
  const auto* screen = UIMgr::Instance()->uiRoot()->Get<Engine::ScreenFit>();
  const float right = float(screen->Width()) / 2, top = float(screen->Height()) / 2;
  const Vec2 at = Object()->LocalPosition();
  // The middle of the screen is 0. On a screen of 1080 x 1920 the ring may stand between -255 and
  // 255 across and between -360 and 520 upwards, so one at (400, 0) has to come to (255, 0).
  // std::clamp needs its lower bound not above the upper, which takes a width of at least 570 and
  // a height of at least 1040.
  const Vec2 clear{std::clamp(at.x, kSide - right, right - kSide), std::clamp(at.y, kBottom - top, top - kTop)};
  if (clear == at) return;
  const Camera& camera = *GameCamera::SceneCamera;
  // Size is half the height of the view in world units and top the same half in UI units, so their
  // ratio converts one into the other. The camera moves toward the ring, which shifts the ring the
  // opposite way: 145 units too far right with a size of 9.6 and a top of 960 moves the camera
  // 1.45 to the right.
  const Vec3 goal = camera.Object()->Position() + Vec3((at - clear) * (camera.Size() / top));
  // The goal is held within the map, so near its border the ring may not come fully clear. Input
  // stays unlocked, which is why a second tap can arrive during the glide.
  GameCameraMgr::Instance()->SetTargetPosition(TileGridDataMgr::Instance()->ClampCameraPos(goal).value_or(goal),
                                               /*isSmoothTranslation=*/true, /*lockInput=*/false);
}

// Who taps the tile twice means that, and not the button that glides under his finger.
void WorldMapPopUpMenuWindow::LeaveToSecondTap(bool isGliding) {
  HOTFIX(this, isGliding);
  // While gliding, only the areas under the tapped point are switched off. Otherwise all are
  // switched on, inactive ones too, or one that was hidden during the glide would stay dead when
  // shown again.
  for (auto* area : Object()->GetAllBelow<TouchArea>(/*inactiveToo=*/true))
    area->SetEnabled(!isGliding || !area->Contains(area->Object()->ToLocal(tapped_)));
}

void WorldMapPopUpMenuWindow::ReleaseButtons() {
  HOTFIX(this);
  // The touch areas are switched on before the items return to the pool, or the next ring could
  // get a button that takes no taps.
  LeaveToSecondTap(false);
  // The list is emptied before its items are released. Their tweens are stopped first, so that
  // none goes on moving or scaling an item that the pool has handed out again.
  for (const Ref<SceneObject>& item : std::exchange(itemGoList, {})) {
    PositionTween::Stop(item.Get());
    ScaleTween::Stop(item.Get());
    if (item) ResourceMgr::Instance()->ReleaseObj(item.Get(), PoolType::UI);
  }
}

// Over a march it is placed by the scene.
void WorldMapPopUpMenuWindow::Follow() {
  HOTFIX(this);
  if (MapDataUtil::FollowedMarchVO()) return;
  const TileDataPtr clicked = TileGridDataMgr::Instance()->CurrentClickTileData();
  const auto vo = clicked ? MapDataUtil::GetEntityVO(clicked->ServerID) : nullptr;
  // MenuTile is a corner of the entity, so for one three tiles wide the middle lies one tile
  // further on both axes: from (10, 20) it is (11, 21).
  const Vec2 middle = vo && vo->WorldProp->range() == 3 ? MenuTile + Vec2{1, 1} : MenuTile;
  // With its place it leaves the view: out of sight it would still take the next tap.
  constexpr float kRing = 0.25f;  // of the screen, around the place
  const Vec2 seen = CoordinateTransformationUtil::TilePosToViewPortPos(middle);
  // The view runs from 0 to 1, and the rectangle adds a quarter on each side: from -0.25, 1.5
  // wide, it ends at 1.25. The margin keeps the menu open while its place is only just outside,
  // with part of the ring still in sight.
  if (!Rect{-kRing, -kRing, 1 + 2 * kRing, 1 + 2 * kRing}.Contains(seen))
    return PopUpMenuMgr::Instance()->HidePopUpMenu();
  Object()->SetPosition(CoordinateTransformationUtil::TilePosToUIPos(middle));
  Object()->SetLocalScale(GameCameraMgr::Instance()->SizeToUIScale());
  const bool isGliding = GameCameraMgr::Instance()->IsFocusMoving();
  // The exchange stands first so that it runs on every frame. The areas under the finger are
  // tested anew during a glide and once more on the frame after it, when isGliding is false and
  // all are switched on again. Frames at rest cost nothing.
  if (std::exchange(wasGliding_, isGliding) || isGliding) LeaveToSecondTap(isGliding);
}

void WorldMapPopUpMenuWindow::PlaceOver(Vec3 worldPos) {
  HOTFIX(this, worldPos);
  Object()->SetPosition(CoordinateTransformationUtil::WorldPosToUIPos(worldPos));
}

// ---- the plates ----

std::string WorldMapPopUpMenuWindow::GetPlayerName(const PB::Proto::BitPlayer& player) {
  HOTFIX(player);
  // A player without a name is shown by his id.
  const std::string name = player.name().empty() ? std::to_string(player.id()) : player.name();
  // Escaped after joining, so that neither the name nor the alliance can be taken for markup by
  // the label.
  return EscapeMarkup(GameExtensions::CombineAllianceName(name, player.union_name()));
}

void WorldMapPopUpMenuWindow::ShowPlace(Vec2 tile) {
  HOTFIX(this, tile);
  Trans()["SpriteMarchAndGoBack/MarchCoordinateLabel"].SetText(Format("X:{0} Y:{1}", int(tile.x), int(tile.y)));
}

void WorldMapPopUpMenuWindow::ShowUserPlate(const std::string& text) {
  HOTFIX(this, text);
  Trans()[kUserPlate].SetActiveSelf(true);
  Trans()["SpriteBgUserName/LabelUserName"].SetText(text);
}

void WorldMapPopUpMenuWindow::UpdateCoordinate(Vec2 tile) {
  HOTFIX(this, tile);
  ShowPlace(tile);
  const auto march = MapDataUtil::FollowedMarchVO();
  // Without a march the plates depend on what stands on the tile; what follows is for a march
  // only.
  if (!march) return ShowPlatesOf(TileGridDataMgr::Instance()->Get(tile));
  // Cut to whole tiles as ShowPlace does, so that jumping, marking and sharing use the place that
  // the bar shows: (12.7, 30.2) becomes (12, 30).
  MarchTarget = Vec2{std::trunc(tile.x), std::trunc(tile.y)};
  Trans()[kEntityPlate].SetActiveSelf(false);
  if (march->PlayerInfo) ShowUserPlate(GetPlayerName(*march->PlayerInfo));
}

void WorldMapPopUpMenuWindow::ShowPlatesOf(const TileDataPtr& tile) {
  HOTFIX(this, tile);
  using enum MapEntityType;
  if (tile && (tile->Type == ResourceField || tile->Type == Monster)) return;  // a field's report fills them
  // Both are hidden first, as the window may still show the plates of an earlier tile. An empty
  // tile, or one whose entity isn't known, leaves them hidden.
  Trans()[kEntityPlate].SetActiveSelf(false);
  Trans()[kUserPlate].SetActiveSelf(false);
  const auto vo = tile ? MapDataUtil::GetEntityVO(tile->ServerID) : nullptr;
  if (!vo) return;
  if (tile->Type == ResourceTower || tile->Type == Throne || tile->Type == ThroneDefender)
    ShowUserPlate(UIUtil::XLAT(vo->WorldProp->name()));
  else if (tile->Type == MarchTent)
    vo->PlayerInfo ? ShowUserPlate(GetPlayerName(*vo->PlayerInfo))
                   : Debuger::LogError("The tent's player data is wrong");
}

void WorldMapPopUpMenuWindow::OnBarClick() {
  HOTFIX(this);
  // The bar leads somewhere only in a march's menu; over a tile the player is already there.
  if (!MarchTarget) return;
  // The camera lets go of the march before the jump is requested, so that it does not keep
  // following instead of staying at the target.
  MapScenceController::Instance()->SetCurrentCameraLookAtMarch(nullptr);
  AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate,
                                          PlaceOnMap(*MarchTarget, /*isTapped=*/true));
}

// ---- what a field holds ----

void WorldMapPopUpMenuWindow::UpdateResIcon(const ItemPB& item) {
  HOTFIX(this, item);
  Trans()["SpriteBgEntityName/SpriteEntityIcon"].SetSpriteName(item.icon());
}

void WorldMapPopUpMenuWindow::UpdateResYield(const std::shared_ptr<ResFieldGatherInfo>& report) {
  HOTFIX(this, report);
  // The caller must have checked report, ResVO and ProductionInfo, as HandleResYield does.
  const MapBuildingEntityVO& field = *report->ResVO;
  // The answer may come when the menu stands over something else.
  if (MarchTarget || field.TilePosition != MenuTile || !field.ResProp) return;
  // The report and the speed must both be stored before the amount is worked out, since
  // ChangeByNow and AmountWith read them from the fields.
  m_gatherInfo = report;
  _currentProduceSpeed = report->ProductionInfo->GatheringSpeed;
  Trans()[kEntityPlate].SetActiveSelf(true);
  Trans()[kUserPlate].SetActiveSelf(true);
  ShowAmount(AmountWith(std::ceil(ChangeByNow())));
  const MapOccupy occupy = field.BelongOccuyStateType->MapOccupyState;
  // Nobody holds the field, so the plate names the field itself with its level in place of a
  // player.
  if (occupy == MapOccupy::UnOccupy)
    ShowUserPlate(LocalizationMgr::ConcatLanguageText(
        "{0} {1}", UIUtil::XLAT(field.WorldProp->name()),
        LocalizationMgr::ConcatLanguageText(UIUtil::XLAT("Lv"), std::to_string(field.WorldProp->lv()))));
  else if (occupy != MapOccupy::AllyOccupyAndSelfStationed && field.PlayerInfo)
    ShowUserPlate(GetPlayerName(*field.PlayerInfo));
  StartAmountTimer();
  ShowPlace(field.TilePosition);
}

double WorldMapPopUpMenuWindow::ChangeByNow() const {
  HOTFIX(this);
  // A start of 0 means that no gathering has begun, so the amount in the report holds as it is.
  const int start = m_gatherInfo->ProductionInfo->StartTime;
  // The times are subtracted as integers and only the difference becomes a float, which could not
  // hold single seconds of a large timestamp. With a start of 1000, a time of 1060 and a speed of
  // -0.5 the change is -30.
  return start ? float(int64_t(TimeDataMgr::Instance()->ServerTime()) - start) * _currentProduceSpeed : 0;
}

double WorldMapPopUpMenuWindow::AmountWith(double change) const {
  HOTFIX(this, change);
  // The result stays between 0 and the field's yield: 100 with a change of -30 gives 70, and with
  // a change of -130 gives 0. The inner max keeps a negative yield from putting the upper bound
  // below the lower, which std::clamp does not allow.
  return std::clamp<double>(m_gatherInfo->ProductionInfo->ResProduction + change, 0,
                            std::max(m_gatherInfo->ResVO->ResProp->yield(), 0));
}

void WorldMapPopUpMenuWindow::ShowAmount(double amount) {
  HOTFIX(this, amount);
  // The cast drops the fraction: 70.9 is shown as 70.
  Trans()["SpriteBgEntityName/LabelEntityName"].SetText(std::to_string(int(amount)));
}

void WorldMapPopUpMenuWindow::StartAmountTimer() {
  HOTFIX(this);
  constexpr double kLongest = 365 * TimeDataMgr::DaySeconds;
  // A new report may come while the timer for the last one still runs; without this the listener
  // would be added a second time.
  StopAmountTimer();
  _currentProduceValue = float(AmountWith(std::floor(ChangeByNow())));
  const bool isFull = _currentProduceValue >= float(m_gatherInfo->ResVO->ResProp->yield());
  // Nothing would change on the label: the speed is zero, or the field is full and still growing.
  // A full field that is being emptied does need the timer.
  if (_currentProduceSpeed == 0 || (isFull && _currentProduceSpeed > 0)) return;
  // For a field being emptied this is the time until nothing is left: 70 at a speed of -0.5 takes
  // 140 seconds.
  const double seconds = std::ceil(double(_currentProduceValue) / std::abs(_currentProduceSpeed));
  // Limited before the cast, since a speed close to zero gives more seconds than an int can hold.
  timeInfo = TimeInfo(TimeDataMgr::Instance()->ServerTime(), int(std::min(seconds, kLongest)));
  TimeDataMgr::Instance()->GetProgress(&timeInfo);
  TimeDataMgr::Instance()->OnTimerEvent.Add({this, &WorldMapPopUpMenuWindow::OnTimer});
}

void WorldMapPopUpMenuWindow::StopAmountTimer() {
  HOTFIX(this);
  // Must name the same object and method as the Add in StartAmountTimer. It is also called when no
  // timer was started, from OnPreClose and before each start.
  TimeDataMgr::Instance()->OnTimerEvent.Remove({this, &WorldMapPopUpMenuWindow::OnTimer});
}

void WorldMapPopUpMenuWindow::OnTimer(TimerProgress progress) {
  HOTFIX(this, progress);
  // Brings timeInfo up to date, so it has to come before the question whether the time has ended.
  progress(&timeInfo);
  // This tests the value of the tick before. A field that has just run out therefore still gets
  // its 0 shown below, and the timer stops one tick later.
  if (timeInfo.IsTimeEnd() || _currentProduceValue <= 0) return StopAmountTimer();
  const double amount = AmountWith(std::floor(ChangeByNow()));
  _currentProduceValue = float(amount);
  // A field that was only just begun is full too, and goes on.
  if (amount >= m_gatherInfo->ResVO->ResProp->yield() && _currentProduceSpeed > 0) StopAmountTimer();
  // Comes after the stop, so that the last figure of a field that has filled up is still shown.
  ShowAmount(amount);
}

// ---- when it opens ----

class WorldMapPopUpMenuMediator : public WindowMediator<WorldMapPopUpMenuMediator, WorldMapPopUpMenuWindow> {
 public:
  WorldMapPopUpMenuMediator() {
    using namespace MapNotifyPublic;
    On(ShowWorldMapPopUpMenuWindow, &WorldMapPopUpMenuMediator::HandleShow);
    On(HideWorldMapPopUpMenuWindow, &WorldMapPopUpMenuMediator::HandleHide);
    On(UpdateWorldMapPopUpMenuCoordinate, &WorldMapPopUpMenuMediator::HandleCoordinate);
    On(UpdateWorldMapPopUpMenuResYield, &WorldMapPopUpMenuMediator::HandleResYield);
    On(UpdateWorldMapPopUpMenuResIcon, &WorldMapPopUpMenuMediator::HandleResIcon);
    // A march's menu opens without a ring: this only opens the window, and its position and its
    // bar come with the notices for the march's position and the coordinate.
    On(ShowMarchRootPopUpMenuWindow, &WorldMapPopUpMenuMediator::OpenWindow);
    On(UpdateMarchRootPopUpMenuPos, &WorldMapPopUpMenuMediator::HandleMarchPos);
  }

  // The main screen, coming to the front, closes it too: the next tap must find no menu open.
  void OnPreClose() override {
    HOTFIX(this);
    WindowMediator::OnPreClose();
    PopUpMenuMgr::Instance()->HidePopUpMenu();
  }

 private:
  void OpenWindow() {
    HOTFIX(this);
    // The listeners are added only when OpenOnce reports an opening. HandleShow carries on
    // regardless, so a tap on another tile rebuilds the ring in the window that is already open.
    if (!OpenOnce(GameDefine::UIPathDefine::MapPopUpMenuWindow, UIMgr::Layer::Scene)) return;
    Hear(WorldMapPopUpMenuWindow::SpriteBtnSharing, &WorldMapPopUpMenuMediator::OnMark);
    Hear(WorldMapPopUpMenuWindow::SpriteBtnEnShrine, &WorldMapPopUpMenuMediator::OnShare);
  }
  void HandleShow(Vec2 tile) {
    HOTFIX(this, tile);
    OpenWindow();
    if (!View()) return;
    // The manager is told the tile before it is asked for the tile's buttons.
    PopUpMenuMgr::Instance()->SetMenuTilePos(tile);
    View()->ShowButtons(tile, PopUpMenuMgr::Instance()->GetMapTileFuncType(tile));
  }
  void HandleHide() {
    HOTFIX(this);
    CloseView(UIMgr::Layer::Scene);
  }
  void HandleCoordinate(Vec2 tile) {
    HOTFIX(this, tile);
    if (View()) View()->UpdateCoordinate(tile);
  }
  void HandleResYield(const std::shared_ptr<ResFieldGatherInfo>& report) {
    HOTFIX(this, report);
    // UpdateResYield reads through all three pointers without testing them, so an incomplete
    // report is dropped here.
    if (View() && report && report->ResVO && report->ProductionInfo) View()->UpdateResYield(report);
  }
  void HandleResIcon(const std::shared_ptr<const ItemPB>& item) {
    HOTFIX(this, item);
    if (View() && item) View()->UpdateResIcon(*item);
  }
  void HandleMarchPos(Vec3 worldPos) {
    HOTFIX(this, worldPos);
    if (View()) View()->PlaceOver(worldPos);
  }

  // The tile that the bar names: the march's target if there is one, else the tile last clicked.
  // It needs an open view, which holds for both callers, as they answer buttons of that view.
  Vec2 NamedTile() const {
    HOTFIX(this);
    return View()->MarchTarget.value_or(TileGridDataMgr::Instance()->CurrentClickTile());
  }
  void OnMark() {
    HOTFIX(this);
    // MapMarkPopupMediator answers this by opening its popup with the tile and a suggested name.
    SendNotification(MapMarkPublic::OpenMapMarkPopupWindow, NamedTile());
  }
  void OnShare() {
    HOTFIX(this);
    SendNotification(ChatNotifyPublic::SharePos, NamedTile());
  }
};
KORV_MEDIATOR(WorldMapPopUpMenuMediator)

}  // namespace KorvGame::Map::UI
