/*
 * Takes down the city, the map or a stage, and empties the stores of one login, by calling the
 * features' operations in a fixed order. It keeps no state of its own. The city and the stage end
 * with the removal of their mediator, while the map can be taken down in part or entirely.
 */
#include "scenes/SceneController.h"

#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "core/SessionEvents.h"
#include "scenes/FromAbove.h"
#include "scenes/SceneMgr.h"
#include "state/ServerDataMgr.h"
#include "ui/RedDotMgr.h"

namespace KorvGame {

void SceneController::DestroyCityScene() {
  HOTFIX();
  Above::CitySceneController::Destroy();
  AppFacade::Instance()->RemoveCityMediator();
}

// With either value the entities, marches, views, zones and menus go. isDestroyAll adds the tile
// data, the map's windows and its controller.
void SceneController::DestroyMapScene(bool isDestroyAll) {
  HOTFIX(isDestroyAll);
  Above::WorldMapDataCenter::CloseAllMaps();
  if (isDestroyAll) {
    Above::MapTileDataJsonLoader::Clear();
    Above::TileGridDataMgr::Clear();
    using namespace NotifyPublic;
    for (auto& hide : {HideMarchQueueWindow, HideWorldCompassWindow, CloseCoordinateWindow, HidePlaceWindow})
      Notify(hide);
    Above::MapScenceController::OnDestroy();
  } else {
    Above::MapScenceController::QuitLookAtMarchRoot();  // the scene stays, and its controller with it
  }
  Above::MapEntityMgr::OnDestroy();
  Above::MapMarchMgr::OnDestroy();
  Above::MapViewMgr::Clear();
  Above::MapZoneMgr::Clear();
  Above::PopUpMenuMgr::HidePopUpMenu();
  Above::PopUpMenuMgr::HideSelection();
  // The type is read at this moment, so it matters whether the caller sets the new scene type
  // before or after this call.
  if (SceneMgr::Instance()->CurrSceneType() != SceneType::Start) Above::MapProxy::SendRemoveViewReq();
}

void SceneController::DestroyPVEScene() {
  HOTFIX();
  Above::MapMarchMgr::DestroyAllPVEMarch();
  Above::PVEDataMgr::Clear();
  Above::PVESceneController::Destroy();
  AppFacade::Instance()->RemovePVEStageMediator();
}

void SceneController::ClearGameData() {
  HOTFIX();
  Above::TechMgr::Clear();
  ServerDataMgr::Instance()->ClearAll();
  Above::GlobalBuffMgr::Clear();
  Above::LionDataCenter::Clear();
  Above::TaskDataCenter::ClearData();
  Above::NewbieGuideDataMgr::ClearData();
  Above::GiftBagDataMgr::Clear();
  Above::WishTreeDataMgr::Clear();
  Above::ActivitySevenDayDataMgr::Clear();
  Above::AccumulativeSignDataMgr::Clear();
  Above::EquipDataMgr::Clear();
  Above::UnionHelpDataMgr::Clear();
  Above::UnionHelper::Clear();
  Above::UnionDataMgr::ClearData();
  Above::VIPDataMgr::Clear();
  Above::ChatProxy::Clear();
  Above::MailDataCenter::Clear();
  RedDotMgr::Instance()->ClearAllNotice();
  Above::WelfareDataMgr::Clear();
  // Comes last, so that whoever is told finds the stores above already emptied.
  SessionEvents::OnStoresCleared();
}

}  // namespace KorvGame
