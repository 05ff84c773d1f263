// Choosing a place for the city or for an alliance building: its model and a cell for each of its tiles stay in the
// middle of the screen while the map is dragged under them.

#include "camera/GameCameraMgr.h"
#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "map/MapEntityMgr.h"
#include "map/MapPiece.h"
#include "map/MapScenceController.h"
#include "map/MapZoneMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapPaths.h"
#include "model/map/TileGridDataMgr.h"
#include "model/player/QuickBuyMsgBody.h"
#include "model/settings/SetDataMgr.h"
#include "state/ServerDataMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/TimeDataMgr.h"

namespace KorvGame::Map::UI {

enum class MapPlaceType { MoveCity = 0, PlaceUnionBuilding = 1 };

// PlaceMediator hands over an object id, LoadPlacedObject chooses the button and starts loading
// the model, and the cells are loaded once the model has arrived. From then on each camera update
// runs UpdateSelection, which finds the tile in the middle of the screen, tests and colours the
// cells, and moves the model there. A click only broadcasts centerPos; the mediator checks
// IsPlacedSuccess, passes the tile on and closes the window.
class PlaceWindow : public UIBase {
 public:
  static constexpr Notice<Vec2> MessageMoveCity{"MessageMoveCity"}, MessagePlace{"MessagePlace"};
  static constexpr Notice<> ButtonCancel{"ButtonCancel"};

  bool IsPlacedSuccess = false;  // every cell is green
  // Must be set before LoadPlacedObject, because OfferMove reads it to choose the item and to rule
  // out the free move and the gold price.
  bool IsInvited = false;

  void OnInit() override;
  void OnInitEvent() override;
  void Enabled() override;
  void Disabled() override;
  void OnPreClose() override;

  void LoadPlacedObject(int objectId);  // in place of the one before
  void UpdateSelection();
  void CloseWindow();

 private:
  static constexpr const char *kItemButton = "ButtonMoveCity", *kGoldButton = "ButtonMoveCityGold",
                              *kFreeButton = "ButtonFreeMoveCity", *kPlaceButton = "ButtonPlace";
  static constexpr Color successColor{0, 1, 0, 0.6f}, failColor{1, 0, 0, 0.6f};
  // Offsets from centerPos, with the same index as sections. A piece of range 1 uses only the
  // first, one of range 2 all four: from (10, 20) they give (10, 20), (11, 20), (11, 21) and (10,
  // 21).
  static constexpr Vec2 kCells[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};

  void ShowOnly(std::string_view button);
  void ShowButtons();
  void ShowPrice(const char* button, int count, bool canPay);
  bool OfferMove();
  void EnableButtons(bool enable);
  void ReleasePieces();
  void LoadPlaceObjectComplete(const WorldPB& worldData);
  void HideCastleInfo(bool isHidden);
  void LoadSection(int range);
  void ShowSection(SceneObject* cell, Vec2 tilePos);
  bool UpdateOneSelection(SceneObject* selection, Vec2 tilePos);
  void UpdatePlacedObject(Vec2 tile);

  MapPiece placeObject, sections[std::size(kCells)];
  // Tiles along one side. It is 0 until the model has loaded, and while it is 0 UpdatePlacedObject
  // moves nothing and no place counts as valid.
  int objectRange = 0;
  MapPlaceType placeType = MapPlaceType::MoveCity;
  UnionBuildingType loadUnionBuildingType{};
  Vec2 centerPos;        // the upper one of its tiles
  // While false, UpdateSelection leaves the buttons alone, so a green place does not light up a
  // button that ShowPrice has greyed.
  bool isEnough = true;  // he can pay
  // Kept apart from what is visible, so that ShowButtons can bring the right button back after a
  // window has covered it. Empty means that only the cancel button is offered.
  std::string offered_;  // the button that confirms
};
KORV_COMPONENT(PlaceWindow)

void PlaceWindow::OnInit() {
  HOTFIX(this);
  // On this layer its buttons leave drags to the map.
  TimeDataMgr::Instance()->ExecuteForNextFrame({this, [this] { Object()->SetLayer("Place"); }});
  Trans()["ButtonPlace/LabelPlace"].SetText(UIUtil::XLAT("Button14"));
  Trans()["ButtonMoveCity/LabelMoveCity"].SetText(UIUtil::XLAT("Button13"));
  Trans()["ButtonMoveCityGold/LabelMoveCity"].SetText(UIUtil::XLAT("Button13"));
  Trans()["ButtonCancel/LabelCancel"].SetText(UIUtil::XLAT("Cancel"));
  Trans()["ButtonFreeMoveCity/FreeMoveCityLbl"].SetText(UIUtil::XLAT("dailyteleport_txt2"));
}

void PlaceWindow::OnInitEvent() {
  HOTFIX(this);
  // All three ways of paying send the same notice. The lambda captures this and reads centerPos at
  // the click, so it sends the tile of the latest update, not the one from when the handler was
  // set.
  for (const char* button : {kItemButton, kGoldButton, kFreeButton})
    Trans()[button].SetOnClick({this, [this] { Broadcast(MessageMoveCity, centerPos); }});
  Trans()[kPlaceButton].SetOnClick({this, [this] { Broadcast(MessagePlace, centerPos); }});
  Relay("ButtonCancel", ButtonCancel);
  AddWayOut("ButtonCancel");
}

void PlaceWindow::Enabled() {
  HOTFIX(this);
  // The same object and method must be given to Remove in Disabled, or a hidden window would go on
  // being updated.
  GameCameraMgr::Instance()->OnUpdateEvent.Add({this, &PlaceWindow::UpdateSelection});
}
void PlaceWindow::Disabled() {
  HOTFIX(this);
  GameCameraMgr::Instance()->OnUpdateEvent.Remove({this, &PlaceWindow::UpdateSelection});
}

void PlaceWindow::CloseWindow() {
  HOTFIX(this);
  UIMgr::Instance()->PopUI(this, UIMgr::Layer::System);
}

void PlaceWindow::OnPreClose() {
  HOTFIX(this);
  // The model and cells live in the map's scene and not under this window, so they have to be
  // given back here before the listeners hear of the closing.
  ReleasePieces();
  Broadcast(PreClose);
}

// ---- what it costs ----

void PlaceWindow::ShowOnly(std::string_view shown) {
  HOTFIX(this, shown);
  offered_ = shown;
  ShowButtons();
}

// They lie above all windows, and the main screen stays usable: under the bag or a popup they wait unseen.
void PlaceWindow::ShowButtons() {
  HOTFIX(this);
  // Only active full screens and popups on the UI layer count as covering. UpdateSelection asks
  // again on each camera update, so the buttons come back without any notice from the window that
  // closed.
  const bool isCovered =
      std::ranges::any_of(UIMgr::Instance()->LayerOf(UIMgr::Layer::UI).List(), [](const Ref<UIBase>& window) {
        return (dynamic_cast<UIFullScreen*>(window.Get()) || dynamic_cast<UIPopup*>(window.Get())) &&
               window->Object()->ActiveSelf();
      });
  Trans()[ButtonCancel.name].SetActiveSelf(!isCovered);
  for (const char* button : {kItemButton, kGoldButton, kFreeButton, kPlaceButton})
    Trans()[button].SetActiveSelf(!isCovered && button == offered_);
}

void PlaceWindow::ShowPrice(const char* button, int count, bool canPay) {
  HOTFIX(this, button, count, canPay);
  ShowOnly(button);
  const UITransform label = Trans()[button]["SpriteItemIcon/LabelItemCount"];
  label.SetText(std::to_string(count));
  label.SetColor(canPay ? Color() : Color{1, 0, 0, 1});
  // Set before the button is greyed and kept for UpdateSelection, which would otherwise enable the
  // button again on the next green place.
  isEnough = canPay;
  UIUtil::SetBtnGray(Trans()[button], !canPay);
}

// The day's free move, else an item, else its price in gold. False when the tables don't say what it costs.
bool PlaceWindow::OfferMove() {
  HOTFIX(this);
  const auto missing = [](int id) { return Debuger::LogError("ItemPB ID={0} Not Find", id), false; };
  // The order decides what the player pays with. Without an invitation a free move goes first,
  // then an owned item, and gold only when he owns none. An invited player with no item still gets
  // the item button, with a red 0 and greyed, and is not offered gold.
  if (!IsInvited && SetDataMgr::Instance()->IsDailyFreeMoveCity()) return ShowOnly(kFreeButton), true;
  const int itemID = IsInvited ? MoveItem::ToLeader : MoveItem::Anywhere;
  const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(itemID);
  if (!item) return missing(itemID);
  if (const int owned = ServerDataMgr::Instance()->GetItemInfoNum(itemID); owned >= 1 || IsInvited) {
    Trans()["ButtonMoveCity/SpriteItemIcon"].SetSpriteName(item->icon());
    return ShowPrice(kItemButton, owned, owned >= 1), true;
  }
  const auto offer = TableDataMgr::GetTable<ShopTable>()->GetData(item->shopid());
  if (!offer) return missing(item->shopid());
  const int price = offer->needitem().count();
  // Holding exactly the price is enough: with 500 gold and a price of 500 the button stays lit.
  ShowPrice(kGoldButton, price, GoldHeld() >= price);
  return true;
}

void PlaceWindow::EnableButtons(bool enable) {
  HOTFIX(this, enable);
  // The free button is not greyed here. A click on it over a bad place is stopped by the
  // IsPlacedSuccess test in OnButtonMoveCityClick.
  for (const char* button : {kItemButton, kGoldButton, kPlaceButton}) UIUtil::SetBtnGray(Trans()[button], !enable);
}

// ---- the model and its cells ----

void PlaceWindow::ReleasePieces() {
  HOTFIX(this);
  // Has to come before the release, while the nodes can still be found on the model, so that it is
  // given back with its plates and effects shown again.
  HideCastleInfo(false);
  placeObject.Release();
  for (MapPiece& cell : sections) cell.Release();
  objectRange = 0;
  IsPlacedSuccess = false;
  isEnough = true;
}

void PlaceWindow::LoadPlacedObject(int objectId) {
  HOTFIX(this, objectId);
  // Must run before placeType changes: HideCastleInfo goes by the type of the old model, and would
  // skip a city's nodes if the new object were a union building.
  ReleasePieces();
  // No button is offered until the kind and the price are known, so an unknown id leaves only the
  // cancel button.
  ShowOnly("");
  const auto row = TableDataMgr::GetTable<WorldTable>()->GetData(objectId);
  if (!row) return Debuger::LogError("ID={0} is missing from the world table", objectId);
  std::string path;
  if (row->type() == int(MapEntityType::UnionBuilding)) {
    placeType = MapPlaceType::PlaceUnionBuilding;
    loadUnionBuildingType = UnionBuildingType(row->child());
    // The castle's prefab carries a 1 after the model name, the other buildings' do not: a model
    // "abc" gives "abc1" for the castle and "abc" for a tower.
    path = Format(loadUnionBuildingType == UnionBuildingType::UnionCastle ? "{0}{1}1" : "{0}{1}",
                  MapEntityPath::UnionBuild, row->model());
    ShowOnly(kPlaceButton);
  } else {
    placeType = MapPlaceType::MoveCity;
    path = MapEntityPath::Build + row->model();
    // Without a known price nothing is loaded, so objectRange stays 0 and no place can be
    // confirmed.
    if (!OfferMove()) return;
  }
  // The row is captured by copy, because the callback needs it after this method's local variable
  // may be gone.
  placeObject.Load(path, MapEntityMgr::MapEntityRoot(), {this, [this, row] { LoadPlaceObjectComplete(*row); }});
}

void PlaceWindow::LoadPlaceObjectComplete(const WorldPB& worldData) {
  HOTFIX(this, worldData);
  placeObject.Object()->SetLayer("Default");
  HideCastleInfo(true);
  // Needed before the next call, which returns early as long as the range is 0.
  objectRange = worldData.range();
  UpdatePlacedObject(TileGridDataMgr::Instance()->CurrentCenterTopPos());
  LoadSection(objectRange);
}

void PlaceWindow::HideCastleInfo(bool isHidden) {
  HOTFIX(this, isHidden);
  // Only a city's model has these nodes hidden; union buildings are left as they are.
  if (placeType != MapPlaceType::MoveCity) return;
  for (const char* node : {"hudInfo", "hudLevel", "shield", "fire"}) SetShown(placeObject.Find(node), !isHidden);
}

void PlaceWindow::LoadSection(int range) {
  HOTFIX(this, range);
  // sections has room for 2 x 2 cells. With any other range no cell is loaded, so UpdateSelection
  // never finds the place valid.
  if (range != 1 && range != 2) return;
  for (int i = 0; i < range * range; ++i)
    sections[i].Load(MapEntityPath::PlaceUnit, MapScenceController::Instance()->MapTrans().Get(),
                     {this, [this, i] {
                        // The cell is shown at the tile that is in the middle when its load ends,
                        // which need not be the one from when it began. UpdateSelection then takes
                        // over its position and colour.
                        ShowSection(sections[i].Object(),
                                    TileGridDataMgr::Instance()->CurrentCenterTopPos() + kCells[i]);
                      }});
}

void PlaceWindow::ShowSection(SceneObject* cell, Vec2 tilePos) {
  HOTFIX(this, cell, tilePos);
  cell->SetLayer("Default");
  if (auto* animator = cell->Get<ModelAnimator>()) animator->SetEnabled(false);
  if (auto* picture = cell->Get<ScenePicture>()) {
    picture->SetColor(successColor);
    picture->SetSortingLayer("Default");
  }
  cell->SetLocalScale({0.55f, 0.55f, 1});
  const Vec2 point = CoordinateTransformationUtil::TiledCenterPositionToWorldPoint(tilePos);
  cell->SetPosition({point.x, point.y, -1});
}

// ---- every frame ----

void PlaceWindow::UpdateSelection() {
  HOTFIX(this);
  // Cells load one by one, so this counts those that have arrived; none is tested until the whole
  // set is there.
  const int cells = int(std::ranges::count_if(sections, [](const MapPiece& cell) { return cell.Object(); }));
  const auto* grid = TileGridDataMgr::Instance();
  // A piece two tiles wide has no middle tile, so it is anchored at its upper one; kCells reaches
  // the other three from there.
  centerPos = objectRange == 2 ? grid->CurrentCenterTopPos() : grid->CurrentCenterPos();
  // Dragging past the border keeps the anchor on the map: an x of -3 becomes 0, and one beyond the
  // last column becomes Width - 1.
  centerPos = {std::clamp(centerPos.x, 0.f, CONTransUtil::Width - 1.f),
               std::clamp(centerPos.y, 0.f, CONTransUtil::Height - 1.f)};
  // The test for zero matters: before the model has loaded both sides are 0, and an empty set
  // would pass as a valid place.
  if (cells && cells == objectRange * objectRange) {
    IsPlacedSuccess = true;
    // With &= the call is made for each cell even after one has failed. A short-circuiting &&
    // would leave the remaining cells at their old position and colour.
    for (int i = 0; i < cells; ++i) IsPlacedSuccess &= UpdateOneSelection(sections[i].Object(), centerPos + kCells[i]);
  }
  if (isEnough) EnableButtons(IsPlacedSuccess);
  ShowButtons();
  UpdatePlacedObject(centerPos);
}

bool PlaceWindow::UpdateOneSelection(SceneObject* selection, Vec2 tilePos) {
  HOTFIX(this, selection, tilePos);
  const Vec2 point = CoordinateTransformationUtil::TiledCenterPositionToWorldPoint(tilePos);
  // One step in depth from the model, which UpdatePlacedObject puts at Selection itself.
  selection->SetPosition({point.x, point.y, MapLayerDefualt::Selection + 1});
  bool isValid = TileGridDataMgr::Instance()->IsTilePosPlaced(tilePos);
  // A city needs only free tiles. A union building must also lie in the zone for its kind, and the
  // castle, the tower and the rest each have their own test.
  if (const auto* zones = MapZoneMgr::Instance(); placeType == MapPlaceType::PlaceUnionBuilding)
    isValid &= loadUnionBuildingType == UnionBuildingType::UnionCastle  ? zones->IsCastleUnionPolygon(tilePos)
               : loadUnionBuildingType == UnionBuildingType::UnionTower ? zones->IsTowerUnionPolygon(tilePos)
                                                                        : zones->IsOtherUnionPolygon(tilePos);
  if (auto* picture = selection->Get<ScenePicture>()) picture->SetColor(isValid ? successColor : failColor);
  return isValid;
}

void PlaceWindow::UpdatePlacedObject(Vec2 tile) {
  HOTFIX(this, tile);
  if (!placeObject.Object() || (objectRange != 1 && objectRange != 2)) return;
  // A single tile is covered from its centre. For four tiles the bottom corner of the upper one is
  // the point where they all meet, and so the middle of the piece.
  const Vec2 point = objectRange == 1 ? CoordinateTransformationUtil::TiledCenterPositionToWorldPoint(tile)
                                      : CoordinateTransformationUtil::TileButtomPostionToWorldPoint(tile);
  placeObject.Object()->SetPosition({point.x, point.y, MapLayerDefualt::Selection});
}

// ---- when it opens ----

class PlaceMediator : public WindowMediator<PlaceMediator, PlaceWindow> {
 public:
  PlaceMediator() {
    On(MapNotifyPublic::ShowPlaceWindow, &PlaceMediator::HandleShowPlaceWindow);
    On(MapNotifyPublic::MessagePlaceLoadObject, &PlaceMediator::HandlePlaceLoadObject);
    On(MapNotifyPublic::HidePlaceWindow, &PlaceMediator::HandleHidePlaceWindow);
  }

 private:
  void HandleShowPlaceWindow(MoveCityType type) {
    HOTFIX(this, type);
    // Stored even when the window is already open, since the next object and the click handlers go
    // by the latest type. This notice must therefore come before MessagePlaceLoadObject.
    moveCityType = type;
    if (!OpenOnce(GameDefine::UIPathDefine::MapPlacePanel, UIMgr::Layer::System)) return;
    Hear(PlaceWindow::MessageMoveCity, &PlaceMediator::OnButtonMoveCityClick);
    Hear(PlaceWindow::MessagePlace, &PlaceMediator::OnButtonPlaceClick);
    Hear(PlaceWindow::ButtonCancel, &PlaceMediator::OnButtonCancelClick);
  }
  void HandlePlaceLoadObject(int entityId) {
    HOTFIX(this, entityId);
    if (!View()) return;
    View()->IsInvited = moveCityType == MoveCityType::Invited;
    View()->LoadPlacedObject(entityId);
    // Run at once rather than on the next camera update, so that the buttons are grey while the
    // model is still loading.
    View()->UpdateSelection();
  }
  void HandleHidePlaceWindow() {
    HOTFIX(this);
    if (View()) View()->CloseWindow();
  }

  void OnButtonMoveCityClick(Vec2 centerPos) {
    HOTFIX(this, centerPos);
    // The last check before the move is sent, and the one that holds for the free button, which is
    // not greyed over a bad place.
    if (!View() || !View()->IsPlacedSuccess) return;
    if (moveCityType == MoveCityType::Invited)
      SendNotification(MapNotifyPublic::MessageMoveCityToTerritoryEnd, centerPos);
    if (moveCityType == MoveCityType::Normal) SendNotification(MapNotifyPublic::MessageMapMoveCityEnd, centerPos);
    HandleHidePlaceWindow();
  }
  void OnButtonPlaceClick(Vec2 centerPos) {
    HOTFIX(this, centerPos);
    if (!View() || !View()->IsPlacedSuccess) return;
    // The tile is sent before the window closes, as closing releases the pieces and clears
    // IsPlacedSuccess.
    SendNotification(MapNotifyPublic::MessagePlaceEntityEnd, centerPos);
    HandleHidePlaceWindow();
  }
  void OnButtonCancelClick() {
    HOTFIX(this);
    HandleHidePlaceWindow();
  }

  // Kept here because it arrives with the request to open, before there is an object to load.
  MoveCityType moveCityType{};
};
KORV_MEDIATOR(PlaceMediator)

}  // namespace KorvGame::Map::UI
