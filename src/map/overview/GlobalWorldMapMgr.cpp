// The map of all kingdoms, its window, and the way there.

#include "map/overview/GlobalWorldMapMgr.h"

#include "assets/PoolMgr.h"
#include "camera/GameCamera.h"
#include "camera/GameCameraMgr.h"
#include "core/NotifyPublic.h"
#include "login/LoginServerMgr.h"
#include "login/LoginServerProxy.h"
#include "map/MapScenceController.h"
#include "map/WorldMapDataCenter.h"
#include "map/overview/WorldMapMgr.h"
#include "model/map/GlobalWorldMapDataMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapRoot.h"
#include "ui/LocalizationMgr.h"
#include "ui/WindowMediator.h"
#include "util/ComUtil.h"
#include "util/Parse.h"

namespace KorvGame {

// What stands on the map of all kingdoms finds its parts by path.
class GlobalWorldMapBase : public Component {
 protected:
  // Null stands for a missing node as well as for a node without the component, so callers need a
  // single test.
  template <class T>
  T* Part(std::string_view path) const {
    HOTFIX(this, path);
    const SceneObject* node = Object()->Find(path);
    return node ? node->Get<T>() : nullptr;
  }
};

// A kingdom's name and its king's.
class GlobalWorldMapKingHUD : public GlobalWorldMapBase {
 public:
  // All parts are looked up before anything is changed, so a plate that lacks one is left
  // untouched. A kingdom called Avalon with id 12 fills the name pattern as "Avalon#12".
  void InitView(const GlobalWorldMapVO& vo) {
    HOTFIX(this, vo);
    auto* language = Part<ScenePicture>("Language");
    auto *name = Part<SceneText>("Name/Text"), *king = Part<SceneText>("King/Text");
    if (!language || !name || !king) return;
    language->Object()->SetActive(false);
    name->SetText(LocalizationMgr::ConcatLanguageText(
        "{0}#{1}", EscapeMarkup(GameServerMgr::GetKingdomName(vo.KingdomName)), std::to_string(vo.KingdomID)));
    king->SetText(LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("King"),
                                                      EscapeMarkup(GameServerMgr::GetKingName(vo.KingName))));
  }
};
KORV_COMPONENT(GlobalWorldMapKingHUD)

// One kingdom: its borders and its king's figure.
class GlobalWorldMapKing : public GlobalWorldMapBase {
 public:
  void InitKing(const std::shared_ptr<const GlobalWorldMapVO>& vo);
  void Clear();

 private:
  Ref<SceneObject> _king, _kingHUDObj;  // the figure bears the name of its server
  // Ties the plate's load to this figure, so that Clear can call it off.
  LoadTicket plate_;
};
KORV_COMPONENT(GlobalWorldMapKing)

void GlobalWorldMapKing::InitKing(const std::shared_ptr<const GlobalWorldMapVO>& vo) {
  HOTFIX(this, vo);
  // Looked up once and kept, because the node is renamed below. A figure reused from the pool no
  // longer has a child called "King" to find.
  if (!_king) _king = Object()->Find("King");
  const Ref<SceneObject> anchor = Object()->Find("KingHUDPos");
  if (!vo || !_king || !anchor) return;
  // The tap handler reads this name back as a number: server 101 is named "101", and
  // GlobalWorldMapMgr::OnClickEvent parses it to 101.
  _king->SetName(std::to_string(vo->ServerID));
  // Each node is set on or off explicitly, so a reused figure does not keep the borders of the
  // kingdom it showed before.
  for (auto [path, isShown] : {std::pair("Myself", vo->IsSelf),
                               {"LineU", vo->IsShowLineU},
                               {"LineD", vo->IsShowLineD},
                               {"LineL", vo->IsShowLineL},
                               {"LineR", vo->IsShowLineR}})
    if (SceneObject* node = Object()->Find(path)) node->SetActive(isShown);
  // The lambda shares ownership of vo, which therefore lives until the plate is filled. It holds
  // this as a plain pointer, which is why Clear has to cancel the ticket before the figure goes
  // back to the pool.
  const auto loaded = [this, vo, anchor](AssetResource& asset) {
    SceneObject* plate = asset.resObj.As<SceneObject>();
    if (!plate) return Debuger::LogError("GlobalWorldMapKingHUD ResLoad Error Path=>{0}", asset.path);
    _kingHUDObj = ObjectPool::PoolMgr::Instance()->InitPool(plate, PoolType::Other);
    ComUtil::AttachIdentity(anchor.Get(), _kingHUDObj.Get());
    _kingHUDObj->GetOrAdd<GlobalWorldMapKingHUD>()->InitView(*vo);
  };
  ResourceMgr::Instance()->LoadAsync(GlobalWorldMapConst::GlobalWorldMapKingHUD, {plate_.Renew(), loaded});
}

void GlobalWorldMapKing::Clear() {
  HOTFIX(this);
  plate_.Cancel();
  // The member is emptied before the plate is released, so a second Clear finds nothing to give
  // back.
  if (const auto plate = std::exchange(_kingHUDObj, nullptr))
    ObjectPool::PoolMgr::Instance()->ReleasePool(plate.Get(), PoolType::Other);
}

// ---- the map ----

KORV_COMPONENT(GlobalWorldMapMgr)

bool GlobalWorldMapMgr::IsGlobalWorldState() {
  HOTFIX();
  return bool(Instance);
}

void GlobalWorldMapMgr::OnOpen() {
  HOTFIX(this);
  Instance = this;
  if (MapRoot::Map) MapRoot::Map->SetActive(false);
  taps_.Add(GameCameraMgr::Instance()->OnClickEvent, {this, &GlobalWorldMapMgr::OnClickEvent});
  LayGround();
  for (auto& [id, kingdom] : GlobalWorldMapDataMgr::Instance()->GetData()) AddKing(kingdom);
}

void GlobalWorldMapMgr::LayGround() {
  HOTFIX(this);
  SceneObject* ground = Object()->Find("Ground");
  if (!ground || !ground->Get<ScenePicture>() || !ground->Get<BoxShape>()) return;
  // The ground is stretched to MapSize and its picture repeated as often, so the pattern keeps its
  // scale. With MapSize 20 and a box of 1 by 1, the picture repeats 20 times each way and the
  // camera gets bounds of 20 by 20.
  const float side = float(GlobalWorldMapDataMgr::Instance()->MapSize);
  ground->SetLocalScale({side, side, side});
  ground->Get<ScenePicture>()->SetRepeat({side, side});
  const Vec3 middle = MapRoot::WorldMap->Position();
  SceneObject* camera = GameCamera::SceneCamera->Object();
  camera->SetLocalPosition({middle.x, middle.y, camera->LocalPosition().z});
  GameCameraMgr::Instance()->OpenGlobalWorldMapWindow(middle, ground->Get<BoxShape>()->size * side);
  // Comes after the window is opened with its bounds. Without an own kingdom in the data the
  // camera is not moved on from the middle.
  if (const auto own = GlobalWorldMapDataMgr::Instance()->GetMyselfVO())
    GameCameraMgr::Instance()->JumpToPosition({own->Position.x, own->Position.y, 0});
}

void GlobalWorldMapMgr::AddKing(const std::shared_ptr<const GlobalWorldMapVO>& kingdom) {
  HOTFIX(this, kingdom);
  const auto loaded = [this, kingdom](AssetResource& asset) {
    SceneObject* model = asset.resObj.As<SceneObject>();
    if (!model) return Debuger::LogError("GlobalWorldMap ResLoad Error Path=>{0}", asset.path);
    SceneObject* figure = ObjectPool::PoolMgr::Instance()->InitPool(model, PoolType::Other);
    ComUtil::AttachIdentity(Object(), figure);
    figure->SetLocalPosition({kingdom->Position.x, kingdom->Position.y, 0});
    // The king enters the list before InitKing runs, so ClearKings gives the figure back even when
    // InitKing returns early.
    _kingList.emplace_back(figure->GetOrAdd<GlobalWorldMapKing>())->InitKing(kingdom);
  };
  // The figures load side by side under the same ticket, so the one Cancel in ClearKings covers
  // them all.
  ResourceMgr::Instance()->LoadAsync(GlobalWorldMapConst::GlobalWorldKing + std::to_string(kingdom->ResID),
                                     {kings_.Current(), loaded});
}

void GlobalWorldMapMgr::ClearKings() {
  HOTFIX(this);
  // Cancelled first, so that no late figure joins the list after it has been emptied. Each king
  // then hands back its plate before its own object is released, since the two are pooled
  // separately.
  kings_.Cancel();
  for (auto& king : std::exchange(_kingList, {})) {
    if (!king) continue;
    king->Clear();
    ObjectPool::PoolMgr::Instance()->ReleasePool(king->Object(), PoolType::Other);
  }
}

void GlobalWorldMapMgr::OnClickEvent(Vec2 screenPos, SceneObject* node) {
  HOTFIX(this, screenPos, node);
  constexpr int kTestKingdom = 1;
  // Anything without the tag, or whose name is not a number, is ignored. InitKing puts the server
  // id into the name.
  const auto id = node && node->Tag() == "GlobalWorldMap" ? Parse<int>(node->Name()) : std::nullopt;
  if (!id) return;
  // An id of 0 does not count as the own kingdom, even if LastServerID is 0 as well.
  if (*id && *id == GameServerMgr::LastServerID()) {
    WorldMapMgr::PosField throne;
    // Looked up before closing, so a missing throne row leaves this map open. The real map is
    // active again by the time the coordinate is sent, and after OnClose just the local throne is
    // used.
    if (!WorldMapMgr::GetResTowerPos(WorldMapMgr::kThrone, throne)) return;
    OnClose(/*isMap=*/true);
    return AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate,
                                                   PlaceOnMap(throne.x(), throne.y()));
  }
  const auto kingdom = GlobalWorldMapDataMgr::Instance()->GetGlobalWorldMapVO(*id);
  if (LoginServerMgr::GameServer() == ServerType::Formal && kingdom && kingdom->KingdomID == kTestKingdom)
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("TestKingdom_NotOpen"), MB::NO_CANCEL_COMMON);
  else
    ToastOfKey("Global_Clic_NewKingdom");
}

// The kings go back to the pool before the object is destroyed, because they hang below it and
// would be destroyed with it. On the way to the small map the real map stays hidden and terrain
// updates are not switched on here.
void GlobalWorldMapMgr::OnClose(bool isMap) {
  HOTFIX(this, isMap);
  Instance = nullptr;
  taps_.Clear();
  ClearKings();
  Object()->Destroy();
  if (!isMap) return WorldMapDataCenter::Instance()->ShowMiniWorldMap();
  if (MapRoot::Map) MapRoot::Map->SetActive(true);
  MapScenceController::Instance()->SetCanUpdateTerrian(true);
  GameCameraMgr::Instance()->CloseWorldMapWindow();
}

// ---- its window ----

class GlobalWorldMapWindow : public Mediated<UIBase> {
 public:
  static constexpr Notice<> ReturnBtnClick{"ReturnBtnClick"};

  void OnInitEvent() override {
    HOTFIX(this);
    Relay("BackBtn", ReturnBtnClick);
    AddWayOut("BackBtn");
  }
  void Started() override {
    HOTFIX(this);
    Trans()["KingdomName/Label"].SetText(UIUtil::XLAT("Global_World_Map"));
  }
};
KORV_COMPONENT(GlobalWorldMapWindow)

// Asks for the kingdoms, and puts their map in the place of the small one.
class GlobalWorldMapMediator : public WindowMediator<GlobalWorldMapMediator, GlobalWorldMapWindow> {
 public:
  GlobalWorldMapMediator() {
    On(NotifyPublic::SHOW_GLOBAL_WORLD_MAP_WINDOW, &GlobalWorldMapMediator::HandleShowGlobalWorldMapWindow);
  }

 private:
  // Opening takes two waits: the server list, then the model. Renew starts the ticket and Current
  // carries it into the second step, so closing the small map cancels whichever is pending. An
  // empty or failed list opens nothing.
  void HandleShowGlobalWorldMapWindow() {
    HOTFIX(this);
    const auto listed = [this](const GetServersResp* list) {
      if (!list || list->servers().empty()) return;
      GameServerMgr::UpdateServers(list->servers());
      ResourceMgr::Instance()->LoadAsync(
          GlobalWorldMapConst::GlobalWorldMap,
          {GlobalWorldMapMgr::opening.Current(), [this](AssetResource& map) { Loaded(map); }});
    };
    LoginServerProxy::Instance()->GetServerList(GetServersReq(), {GlobalWorldMapMgr::opening.Renew(), listed});
  }
  void Loaded(AssetResource& asset) {
    HOTFIX(this, asset);
    const SceneObject* model = asset.resObj.As<SceneObject>();
    if (!model) return Debuger::LogError("GlobalWorldMap ResLoad Error Path=>{0}", asset.path);
    // The small map may have been closed meanwhile, and then nothing is opened. Otherwise it is
    // closed with isGlobalWorldMap set, which keeps it from bringing the real map back.
    if (!WorldMapMgr::Instance) return;
    WorldMapMgr::Instance->OnCloseMap(false, /*isGlobalWorldMap=*/true);
    auto* window = UIMgr::Instance()->ChangeUI<GlobalWorldMapWindow>(
        "Prefabs/UI/Panel/WorldMap/GlobalWorldMap/GlobalWorldMap Panel", UIMgr::Layer::UI);
    if (window) {
      Hold(window);
      Hear(GlobalWorldMapWindow::ReturnBtnClick, &GlobalWorldMapMediator::OnReturnBtnClick);
    }
    SceneObject* map = model->Copy();
    // Attached before OnOpen, which lays the ground and hangs the kings below this object.
    ComUtil::AttachIdentity(MapRoot::GlobalWorldMap.Get(), map);
    map->GetOrAdd<GlobalWorldMapMgr>()->OnOpen();
  }
  void OnReturnBtnClick() {
    HOTFIX(this);
    // The button does nothing once the map has closed and emptied Instance.
    if (GlobalWorldMapMgr::Instance) GlobalWorldMapMgr::Instance->OnClose(/*isMap=*/false);
  }
};
KORV_MEDIATOR(GlobalWorldMapMediator)

}  // namespace KorvGame
