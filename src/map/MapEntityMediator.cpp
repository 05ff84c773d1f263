// Hands what the server tells of single things and lines to the map's scene. Outside the map it does nothing.

#include "config/WorldTables.h"
#include "core/GlobalEventMgr.h"
#include "core/Mediator.h"
#include "map/MapBuildingEntity.h"
#include "map/MapEntityMgr.h"
#include "map/MapMarchMgr.h"
#include "map/MapScenceController.h"
#include "map/MapViewMgr.h"
#include "map/MonsterEntity.h"
#include "model/alliance/MagicMineDataMgr.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "protocol/MapActions.pb.h"
#include "scenes/SceneMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/Debuger.h"
#include "util/TimeDataMgr.h"

namespace KorvGame::Map {

// Each message has its handler registered in the constructor, and the handlers rely on
// HandleNotification to have checked the scene.
class MapEntityMediator : public BaseMediator<MapEntityMediator, Component> {
 public:
  MapEntityMediator() {
    using namespace MapNetNotifyPublic;
    On(MsgEventUpdateViewResp, &MapEntityMediator::HandleUpdateViewResp);
    On(MsgEventReadFieldResp, &MapEntityMediator::HandleReadFieldResp);
    On(MsgEventMapEventResp, &MapEntityMediator::HandleMapEventResp);
    On(MsgEventNewEntityResp, &MapEntityMediator::HandleNewEntityResp);
    On(MsgEventDestoryEntityResp, &MapEntityMediator::HandleDestoryEntityResp);
    On(MsgEventDestoryLineResp, &MapEntityMediator::HandleDestoryLineResp);
    On(MapNotifyPublic::MessageWorldEntityDetail, &MapEntityMediator::HandleWorldEntityDetail);
    // These three messages are registered with an empty handler, so nothing is done with them
    // here.
    On(MsgEventNewLineResp, &MapEntityMediator::LeaveToTheView);
    On(MsgPushUpdateViewEntity, &MapEntityMediator::LeaveToTheView);
    On(MsgPushUpdateViewLine, &MapEntityMediator::LeaveToTheView);
  }

  void HandleNotification(const INotification& notification) override {
    HOTFIX(this, notification);
    // The one scene check for all handlers. A message that comes in another scene, the guide's map
    // included, is dropped and not kept for later.
    if (SceneMgr::Instance()->CurrSceneType() == SceneType::Map) BaseMediator::HandleNotification(notification);
  }

 private:
  void LeaveToTheView() { HOTFIX(this); }

  void HandleUpdateViewResp(const std::shared_ptr<const PB::Proto::UpdateViewResp>& resp) {
    HOTFIX(this, resp);
    if (!resp) Debuger::LogError("UpdateViewResp Is Null");
  }

  void HandleReadFieldResp(const PB::Proto::ReadFieldResp& resp) {
    HOTFIX(this, resp);
    // Finds only fields whose first model has loaded, and gives none when the number belongs to
    // another kind of thing.
    const auto* field = MapEntityMgr::Instance()->GetMapBuildingEntity(resp.id());
    if (field && field->Logic) field->Logic->OnQueryResField(std::make_shared<ResFieldProductionInfo>(resp));
  }

  void HandleMapEventResp(const PB::Proto::MapEventResp& resp) {
    HOTFIX(this, resp);
    for (auto& event : resp.events()) {
      Debuger::Log("MapEvent Type={0}", event.type());
      GlobalEventMgr::Instance()->Broadcast(MapNotifyPublic::MessageMapEvent, event);
    }
  }

  void HandleNewEntityResp(const PB::Proto::NewEntityResp& resp) {
    HOTFIX(this, resp);
    // A number that is already known is updated and not made twice; CreateMapEntity sorts that
    // out.
    for (auto& record : resp.entitys()) MapEntityMgr::Instance()->CreateMapEntity(record);
  }

  void HandleDestoryEntityResp(const PB::Proto::DestoryEntityResp& resp) {
    HOTFIX(this, resp);
    for (int id : resp.ids()) {
      // The player's own castle stays, even when the server lists it.
      if (id == TileGridDataMgr::Instance()->SelfCastleID()) continue;
      MapViewMgr::Instance()->ForgetEntity(id);
      MonsterEntity* monster = MapEntityMgr::Instance()->GetMapMonsterEntity(id);
      // A monster with a 3D model is given time to fall. Anything else goes to DestroyMapEntity
      // directly, which still lets a flat monster linger for a while.
      monster && monster->Is3D() ? Slay(monster) : MapEntityMgr::Instance()->DestroyMapEntity(id);
    }
  }

  // It falls when the fight has been seen.
  void Slay(MonsterEntity* monster) {
    HOTFIX(this, monster);
    // The monster falls after 3 seconds. At 4 seconds DestroyMapEntity is called, which waits
    // another 3 for a monster, so it leaves the map about 7 seconds after the message.
    TimeDataMgr::Instance()->DelayedExecute(3, {monster, &MonsterEntity::OnDie});
    // Set at once and not with the fall, so the monster counts as dead during the whole wait.
    monster->IsDead = true;
    TimeDataMgr::Instance()->DelayedExecute(4, {monster, [monster] {
                                                  // The record may have gone within those 4 seconds,
                                                  // and the number is read from it only now.
                                                  if (const auto vo = monster->EntityVO())
                                                    MapEntityMgr::Instance()->DestroyMapEntity(vo->ServerID());
                                                }});
  }

  void HandleDestoryLineResp(const PB::Proto::DestoryLineResp& resp) {
    HOTFIX(this, resp);
    for (int id : resp.ids()) DestroyLine(id);
  }

  void DestroyLine(int id) {
    HOTFIX(this, id);
    MapViewMgr::Instance()->ForgetLine(id);
    const Ref<March> march = MapMarchMgr::Instance()->GetMapMarch(id);
    const auto vo = march ? march->EntityVO : nullptr;
    if (!vo) return MapMarchMgr::Instance()->DestroyMapMarch(id);  // it may still be loading
    // The view lets go of the march before it is removed. A player who follows another march is
    // not disturbed.
    if (const auto followed = MapDataUtil::FollowedMarchVO(); followed && followed->ServerID() == id)
      MapScenceController::Instance()->QuitLookAtMarchRoot();
    // A march in the middle of an action is removed with a delay; any other is finished here.
    march->IsAction() ? march->DelayRemove() : march->Finish();
  }

  void HandleWorldEntityDetail() {
    HOTFIX(this);
    const TileDataPtr tile = TileGridDataMgr::Instance()->CurrentClickTileData();
    if (!tile) return Debuger::LogError("Nothing was clicked on the map");
    if (tile->Type == MapEntityType::ResourceField)
      return SendNotification(MapNotifyPublic::ShowResourceFieldOccupyDescriptionWindow, tile->ServerID);
    // None when the clicked thing is no union building, so a tap on anything but a field or a
    // union mine ends here without a window.
    const auto building = MapDataUtil::GetEntityVO<UnionBuildingEntityVO>(tile->ServerID);
    if (!building || !MapDataUtil::IsUnionMine(building->WorldProp->child())) return;
    // Set before the notification, which carries no number itself.
    MagicMineDataMgr::Instance()->BuildID = tile->ServerID;
    SendNotification(MapNotifyPublic::ShowMagicMineNoActiveWin);
  }
};
KORV_MEDIATOR(MapEntityMediator)

}  // namespace KorvGame::Map
