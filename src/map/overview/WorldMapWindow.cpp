// What lies over the small map of the kingdom: its name and king, the switches, and the short ways to the towers.

#include "core/NotifyPublic.h"
#include "login/GameServerMgr.h"
#include "map/MapScenceController.h"
#include "map/WorldMapDataCenter.h"
#include "map/overview/WorldMapMgr.h"
#include "model/map/WorldMapProxy.h"
#include "ui/Countdown.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/Parse.h"

namespace KorvGame {

// Runs the panel that lies over the small kingdom map. OnInit writes the fixed texts and ties each
// tower button to its id, and OnInitEvent hooks up the other buttons. The mediator at the end
// opens the panel and then calls InitKindomInfo, which fills in the head and starts the protection
// countdown. The switches keep their state in flags here; those for resources and allies are
// passed on to WorldMapDataCenter, while the tower switch just shows or hides a node. A tower
// click turns the id into a tile and hands that to WorldMapMgr.
class WorldMapWindow : public Mediated<UIBase> {
 public:
  void OnInit() override;
  void OnInitEvent() override;
  void InitKindomInfo();

 private:
  void onBackBtn();
  void onResSwitch();
  void onAlliesSwitch();
  void onTowerSwitch();
  void onUniverseBtn();
  void OnjumpToWorld(int x, int y);
  void onTowerClick(SceneObject* button, int id);
  bool HasKing() const;
  void SetTileLabel(int t);

  // Each switch flips its flag first and then applies it, so the first press shows resources,
  // hides allies and shows the tower entries. Opening the panel doesn't apply these values, so the
  // nodes and WorldMapDataCenter have to start out in agreement with them.
  bool _bShowRes = false, _bShowAlly = true, _bShowTowerUi = false;
  Countdown protection_;
};
KORV_COMPONENT(WorldMapWindow)

void WorldMapWindow::OnInit() {
  HOTFIX(this);
  // The side's name builds three keys: "North" gives the node TowerEntry/NorthTower, the text
  // ResourceTowerNorth_name and the sprite Map_North. Renaming any of these means renaming it for
  // all four sides.
  for (auto [side, id] : {std::pair("North", WorldMapMgr::kNorthTower),
                          {"South", WorldMapMgr::kSouthTower},
                          {"East", WorldMapMgr::kEastTower},
                          {"West", WorldMapMgr::kWestTower}}) {
    const UITransform& button = Trans()[Format("TowerEntry/{0}Tower", side)];
    button.AddClickEx({this, &WorldMapWindow::onTowerClick}, id);
    button.SetText(UIUtil::XLAT(Format("ResourceTower{0}_name", side)));
    button.SetSpriteName(Format("Map_{0}", side));
  }
  Trans()["IconDesc/MyCity"].SetText(UIUtil::XLAT("MyCity"));
  Trans()["IconDesc/Leader"].SetText(UIUtil::XLAT("President"));
  Trans()["IconDesc/Member"].SetText(UIUtil::XLAT("Members"));
  Trans()["IconDesc/SuperMine"].SetText(UIUtil::XLAT("UnionCastle"));
  Trans()["ResourcesBtn"].SetText(UIUtil::XLAT("Resources", true, true));
  Trans()["AllianceBtn"].SetText(UIUtil::XLAT("Alliance", true, true));
  Trans()["TowerBtn"].SetText(UIUtil::XLAT("WorldMap_Towers", true, true));
  Trans()["SeverMapBtn"].SetText(UIUtil::XLAT("WorldMap_World", true, true));
}

void WorldMapWindow::OnInitEvent() {
  HOTFIX(this);
  Trans()["BackBtn"].SetOnClick({this, &WorldMapWindow::onBackBtn});
  AddWayOut("BackBtn");
  Trans()["ResourcesBtn"].SetOnClick({this, &WorldMapWindow::onResSwitch});
  Trans()["AllianceBtn"].SetOnClick({this, &WorldMapWindow::onAlliesSwitch});
  Trans()["TowerBtn"].SetOnClick({this, &WorldMapWindow::onTowerSwitch});
  Trans()["SeverMapBtn"].SetOnClick({this, &WorldMapWindow::onUniverseBtn});
}

void WorldMapWindow::onBackBtn() {
  HOTFIX(this);
  if (WorldMapMgr::Instance) WorldMapMgr::Instance->OnCloseMap(/*isReturnButton=*/true, false);
}

void WorldMapWindow::onResSwitch() {
  HOTFIX(this);
  _bShowRes = !_bShowRes;
  Trans()["ResourcesBtn/Stop"].SetActiveSelf(_bShowRes);
  WorldMapDataCenter::Instance()->SetShowResource(_bShowRes);
}

void WorldMapWindow::onAlliesSwitch() {
  HOTFIX(this);
  _bShowAlly = !_bShowAlly;
  Trans()["AllianceBtn/Stop"].SetActiveSelf(_bShowAlly);
  // The legend, whose four texts OnInit sets, comes and goes with the allies.
  Trans()["IconDesc"].SetActiveSelf(_bShowAlly);
  WorldMapDataCenter::Instance()->SetShowAllies(_bShowAlly);
}

void WorldMapWindow::onTowerSwitch() {
  HOTFIX(this);
  _bShowTowerUi = !_bShowTowerUi;
  Trans()["TowerEntry"].SetActiveSelf(_bShowTowerUi);
}

void WorldMapWindow::onUniverseBtn() {
  HOTFIX(this);
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_GLOBAL_WORLD_MAP_WINDOW);
}

void WorldMapWindow::onTowerClick(SceneObject* button, int id) {
  HOTFIX(this, button, id);
  WorldMapMgr::PosField tile;
  // An id for which no position is found leaves the click without effect, and tile is not read.
  if (WorldMapMgr::GetResTowerPos(id, tile)) OnjumpToWorld(tile.x(), tile.y());
}

void WorldMapWindow::OnjumpToWorld(int x, int y) {
  HOTFIX(this, x, y);
  if (WorldMapMgr::Instance) WorldMapMgr::Instance->OnTowerQuickEntry(x, y);
}

// Nobody can take the throne yet.
bool WorldMapWindow::HasKing() const {
  HOTFIX(this);
  return false;
}

void WorldMapWindow::InitKindomInfo() {
  HOTFIX(this);
  // The name is escaped so that characters in it can't act as markup in the label.
  Trans()["CountryInfo/KindomName"].SetText(LocalizationMgr::ConcatLanguageText(
      "{0}#{1}", EscapeMarkup(GameServerMgr::GetMyKingdomName()), GameServerMgr::GetMyKingdomID()));
  Trans()["CountryInfo/KingFlag"].SetActiveSelf(HasKing());
  if (!HasKing())
    Trans()["CountryInfo/KingName"].SetText(LocalizationMgr::ConcatLanguageText(
        "{0}:{1}", UIUtil::XLAT("King"), EscapeMarkup(GameServerMgr::GetMyKingName())));

  const std::string peace = Helper::GetArgsText("Throne_Open");  // "start|seconds"
  const auto fields = FieldsOf(peace, '|');
  const auto start = Parse<int>(fields.front()), length = Parse<int>(fields.back());
  // "1000|600" ends at 1600. A text without the bar has one field, which is both front and back,
  // so the size test is what keeps it from being added to itself. That case, and a part that is no
  // number, give 0 as the end.
  protection_.Start(fields.size() == 2 && start && length ? *start + *length : 0,
                    {this, &WorldMapWindow::SetTileLabel});
}

void WorldMapWindow::SetTileLabel(int t) {
  HOTFIX(this, t);
  // With 1 second left the line still shows; at 0 it goes.
  Trans()["CountryInfo/StateTime"].SetActiveSelf(t >= 1);
  Trans()["CountryInfo/StateTime"].SetText(LocalizationMgr::ConcatLanguageText(
      "{0} {1}", UIUtil::XLAT("Protected_Status"), DataUtil::SecondsFormat(t, true)));
}

// ---- when it opens ----

class WorldMapMediator : public WindowMediator<WorldMapMediator, WorldMapWindow> {
 public:
  WorldMapMediator() { On(NotifyPublic::SHOW_WORLD_MAP_WINDOW, &WorldMapMediator::HandleShowWorldMapWindow); }

 private:
  void HandleShowWorldMapWindow() {
    HOTFIX(this);
    UIMgr::Instance()->CloseAllExcept("Prefabs/UI/Panel/MainUI/MainUI Panel", /*isCloseNewbie=*/true);
    auto* window = UIMgr::Instance()->ChangeUI<WorldMapWindow>("Prefabs/UI/Panel/WorldMap/MiniWorldMap/WorldMap Panel",
                                                               UIMgr::Layer::UI);
    // Terrain updates stop only once the window is there, so a failed opening doesn't freeze them.
    if (!window) return;
    Hold(window);
    MapScenceController::Instance()->SetCanUpdateTerrian(false);
    // Players without an alliance send no query. The head doesn't depend on the answer and is
    // filled at once.
    if (UserDataMgr::Instance()->UnionID()) WorldMapProxy::Instance()->SendQueryWorldMapInfoReq();
    window->InitKindomInfo();
  }
};
KORV_MEDIATOR(WorldMapMediator)

}  // namespace KorvGame
