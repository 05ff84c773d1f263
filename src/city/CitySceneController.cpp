/*
 * Builds the city when the player enters it and takes it down when he leaves. InitControlObj loads
 * the city object, and once it hangs under CityRoot, Init registers plots, land groups and
 * buildings, sets the camera and tells the server and the user interface. Destroy undoes this and
 * remembers the view for the next visit, while Clear forgets both the view and the ready flag.
 * Loading is asynchronous, so visit_ ties each load to the visit that asked for it.
 */
#include "city/CitySceneController.h"

#include "assets/EffectMgr.h"
#include "assets/PoolMgr.h"
#include "camera/CameraArgs.h"
#include "camera/GameCamera.h"
#include "camera/GameCameraMgr.h"
#include "city/CityScene.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "login/sdk/DataStatisticsMgr.h"
#include "login/sdk/SDKMgr.h"
#include "model/city/Area.h"
#include "model/city/CityEntityMapping.h"
#include "model/city/CityEntityMgr.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/FromAbove.h"
#include "model/city/WorkerDataMgr.h"
#include "model/events/WishTreeProxy.h"
#include "model/map/Coordinate.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "model/shop/AndroidMyActivity.h"
#include "model/shop/Purchaser.h"
#include "net/GameServerProxy.h"
#include "scenes/FromAbove.h"
#include "scenes/SceneMgr.h"
#include "start/FromAbove.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

using ObjectPool::PoolMgr;

KORV_FILLS(CitySceneController, InitControlObj)
KORV_FILLS(CitySceneController, Destroy)
KORV_FILLS(CitySceneController, Clear)
KORV_FILLS(CitySceneController, IsSceneEntityInit)

namespace {

constexpr const char* kCity = "Prefabs/Scene/City/Other/City";
constexpr Vec3 kFirstView{1.858f, 9.532f, 20};

// The player was away when the time of its dismantling ran out.
bool IsDismantled(const BuildInfo& info) {
  if (info.build_state() != BuildInfo::DISMANTLING) return false;
  // Works on a local TimeInfo and measures against the server's time, not the device's clock.
  TimeInfo left(info.building_progress());
  left.SetProgress(TimeDataMgr::Instance()->ServerTime());
  return left.IsTimeEnd();
}

}  // namespace

// ---- the player comes ----

void CitySceneController::InitControlObj(bool isReconnect) {
  HOTFIX(this, isReconnect);
  _cityRoot = World::Find("CityRoot");
  if (!_cityRoot) return;
  // If this visit gets 1 and the player leaves during the load, Destroy raises visit_ to 2; the
  // late callback finds 1 != 2 and builds nothing. Coming back gives 3, so the old load cannot be
  // taken for the new one.
  const int visit = ++visit_;
  ResourceMgr::Instance()->LoadAsync(kCity,
                                     {this, [this, visit, isReconnect](AssetResource& asset) {
                                        if (visit != visit_ || !_cityRoot) return;  // he has left already
                                        auto* object = asset.resObj.As<SceneObject>();
                                        if (!object)
                                          return Debuger::LogError("Entity ResLoad Error Path=> {0}", asset.path);
                                        // Kept because Destroy must hand the same id back to the
                                        // pool.
                                        _instanceID = object->InstanceId();
                                        _cityObj = PoolMgr::Instance()->InitPool(_instanceID, object, PoolType::Entity);
                                        _cityObj->SetParent(_cityRoot.Get());
                                        _cityObj->SetPosition({});
                                        Init(isReconnect);
                                        Notify(NotifyPublic::CITY_SCENE_CREATE_COMPLETE);
                                      }});
}

void CitySceneController::Init(bool isReconnect) {
  HOTFIX(this, isReconnect);
  InitArea();
  InitAreaGroup();
  InitEntity();
  InitCityCamera();
  SendReady(isReconnect);
  WorkerDataMgr::Instance()->Init();
  Notify(NotifyPublic::SHOW_MAIN_WIN);
  Notify(NotifyPublic::UPDATE_UNLOCK_LANDGROUP_EFFECT);
  Notify(NotifyPublic::UPDATE_RES_FIELD_DATA);
  WishTreeProxy::Instance()->SendWishTreeFreeNumReq();
  // Holds only when the player comes straight from the start scene, so AfterLogin is not repeated
  // on each return from another scene.
  if (SceneMgr::Instance()->LastSceneType() == SceneType::Start) AfterLogin();
  auto* user = UserDataMgr::Instance();
  if (user->IsFirstTimeEnter && user->IsFirst()) {
    DataStatisticsMgr::OnEnterCityScene();
    user->IsFirstTimeEnter = false;
  }
  // Set last, when all the steps above have run; Destroy lowers it again.
  isSceneEntityInit_ = true;
}

void CitySceneController::InitArea() {
  HOTFIX(this);
  if (!CityScene::AreaTrans()) return;
  // Inactive pictures count too, so hidden plots are registered as well. An Area whose positionID
  // is 0 gets no entry.
  for (auto* sprite : CityScene::AreaTrans()->GetAllBelow<ScenePicture>(/*inactiveToo=*/true)) {
    Area* area = sprite->Object()->GetOrAdd<Area>();
    if (area->positionID != 0) CityMgr::AddArea(area->positionID, area);
  }
}

void CitySceneController::InitAreaGroup() {
  HOTFIX(this);
  if (!CityScene::AreaGroupTrans()) return;
  for (auto* sprite : CityScene::AreaGroupTrans()->GetAllBelow<ScenePicture>(/*inactiveToo=*/true)) {
    const std::string& name = sprite->Object()->Name();
    // The name is tested first, so the AreaLock picture gets no AreaGroup component.
    if (name != "AreaLock") CityMgr::AddAreaGroup(name, sprite->Object()->GetOrAdd<AreaGroup>());
  }
  Notify(NotifyPublic::UPDATE_LAND_GROUP);
}

void CitySceneController::InitEntity() {
  HOTFIX(this);
  const auto buildings = ServerDataMgr::Instance()->GetBuildInfoDic();  // a copy: some go
  if (buildings.Empty()) return Debuger::LogError("InitCityEntity BuildInfoList is Null");
  for (auto& [position, info] : buildings) {
    // A dismantling that has run out is removed before an entity is made for it. Of the rest, only
    // positions known to BuildPositionTable get a building; an unknown one is logged and the loop
    // goes on.
    if (IsDismantled(*info))
      ServerDataMgr::Instance()->RemoveBuildInfo(position);
    else if (TableDataMgr::GetTable<BuildPositionTable>()->GetData(position))
      CityMgr::CreateEntity(info.get());
    else
      Debuger::LogError("InitCityEntity BuildPosition={0} Not Find", position);
  }
}

void CitySceneController::SendReady(bool isReconnect) {
  HOTFIX(this, isReconnect);
  // On the first normal entry exchange returns false, sets the flag, and the request goes out; on
  // the second it returns true and nothing is sent. On a reconnect the test stops at !isReconnect,
  // so the request goes out regardless and the flag keeps its value.
  if (!isReconnect && std::exchange(isSendEnterReadyReq_, true)) return;
  GameServerProxy::Instance()->SendEnterSceneReadyReq();
}

void CitySceneController::AfterLogin() {
  HOTFIX(this);
  auto* user = UserDataMgr::Instance();
  if (user->IsCityFall()) {
    // Lowered before the box opens, so the news comes once whether or not the player confirms.
    user->SetIsCityFall(false);
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("WallDefenseToZeroInfo"), MB::NO_CANCEL_COMMON).OnConfirm([] {
      // Read on confirming, not when the box opens, so the jump uses the castle's position at that
      // moment.
      const Vec2 castle = TileGridDataMgr::Instance()->SelfCastlePos();
      AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate,
                                              PlaceOnMap(castle, /*isTapped=*/true));
    });
  }
  if (SDKMgr::Channel() == ChannelType::CafeBazaar)
    AndroidMyActivity::StartQueryFinishedOrder();
  else
    Purchaser::Instance()->StartReissueOrder();
}

// ---- the view, which he finds again as he left it ----

void CitySceneController::InitCityCamera() {
  HOTFIX(this);
  GameCameraMgr::Instance()->Init();
  // A size below the smallest zoom means that no view is stored, as with the 0 that
  // ResetCityCamera sets. Place and size are then replaced together.
  if (_oldCitySize < CameraArgs::MinZoomSize) {
    _oldCityPos = kFirstView;
    _oldCitySize = CameraArgs::DefaultZoomSize;
  }
  GameCameraMgr::Instance()->MoveCityCamera(_oldCityPos, _oldCitySize);
}

void CitySceneController::SaveCityCameraInfo() {
  HOTFIX(this);
  const Camera* camera = GameCamera::SceneCamera.Get();
  // Without a camera the view stored earlier stays in force.
  if (!camera) return;
  // A close-up ends with its window: he comes back to the view that he had before it.
  const std::optional<Vec3> before = GameCameraMgr::Instance()->PlaceBeforeCloseUp();
  _oldCityPos = before.value_or(camera->Object()->Position());
  // Only the place from before a close-up is known, so the default size goes with it.
  _oldCitySize = before ? CameraArgs::DefaultZoomSize : camera->Size();
}

void CitySceneController::ResetCityCamera() {
  HOTFIX(this);
  _oldCityPos = kFirstView;
  _oldCitySize = 0;
}

// ---- he goes ----

void CitySceneController::Destroy() {
  HOTFIX(this);
  // Makes a load that is still under way void.
  ++visit_;
  isSceneEntityInit_ = false;
  Notify(NotifyPublic::EXIT_CITY_SCENE);
  SaveCityCameraInfo();
  EffectMgr::Instance()->RemoveAllEffect();
  AreaMgr::Instance()->DestroyAll();
  AreaGroupMgr::Instance()->DestroyAll();
  CityEntityMgr::Instance()->DestroyAll();
  CityEntityMapping::Instance()->DestroyAll();
  // Null when the player leaves before the load has finished; the pool is then left alone.
  if (SceneObject* city = _cityObj.Get()) {
    // The flag that SendReady sets decides: when it is set, the pool is destroyed with the object;
    // when it is not, the object goes back to the pool.
    if (isSendEnterReadyReq_)
      PoolMgr::Instance()->DestroyPool(_instanceID, city, PoolType::Entity);
    else
      PoolMgr::Instance()->ReleasePool(_instanceID, city, PoolType::Entity);
    _cityObj = nullptr;
  }
  Notify(NotifyPublic::RES_FIELD_CLOSE_TIMER);
}

// After this the next entry counts as the first again: it opens on kFirstView and sends the ready
// request.
void CitySceneController::Clear() {
  HOTFIX(this);
  ResetCityCamera();
  isSendEnterReadyReq_ = false;
}

}  // namespace KorvGame
