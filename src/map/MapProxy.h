#pragma once
// The service of the kingdom's map: its views, fields, and the city's moves. It stays with the scene, on which nearly
// all its answers work.

#include "core/Proxy.h"
#include "engine/Math.h"
#include "protocol/MapActions.pb.h"
#include "protocol/MapView.pb.h"

namespace KorvGame {

class MapProxy : public BaseProxy<MapProxy> {
 public:
  Action OnUpdateEntityCompelete;  // for scripts: the game's own jumps wait for no view

  void OnRegister() override;

  // Parts of a tile are cut off.
  void SendUpdateViewReq(Vec2 tile);
  void SendUpdateViewReq(const PB::Proto::Position& center);
  void SendRemoveViewReq();
  void SendReadFieldReq(int fieldID);
  void SendMoveCityReq(Vec2 tile);
  void SendRandMoveCityReq();
  void SendMoveCityToTerritoryReq(Vec2 tile);
  void SendReconEntityListReq();
  void SendReadCapacityInfoReq(int buildID, Delegate<void(int)> onLimit);  // only the last who asked is answered

 private:
  void HandleUpdateViewResp(const PB::Proto::UpdateViewResp& resp);
  void HandleRemoveViewResp(const PB::Proto::RemoveViewResp& resp);
  void HandlePushUpdateViewEntity(const PB::Proto::PushUpdateViewEntity& push);
  void HandlePushUpdateViewLine(const PB::Proto::PushUpdateViewLine& push);
  void HandleNewEntityResp(const PB::Proto::NewEntityResp& push);
  void HandleDestoryEntityResp(const PB::Proto::DestoryEntityResp& push);
  void HandlePushNewTerritory(const PB::Proto::PushNewTerritory& push);
  void HandlePushDestroyTerritory(const PB::Proto::PushDestroyTerritory& push);
  void HandleMapEventResp(const PB::Proto::MapEventResp& push);
  void HandleReadFieldResp(const PB::Proto::ReadFieldResp& resp);
  void HandleReadCapacityInfoResp(const PB::Proto::ReadCapacityInfoResp& resp);
  void HandleReconEntityListResp(const PB::Proto::ReconEntityListResp& resp);
  void HandlePushReconEntity(const PB::Proto::PushReconEntity& push);
  void HandleMoveCityResp(const PB::Proto::MoveCityResp& resp);
  void HandleRandMoveCityResp(const PB::Proto::RandMoveCityResp& resp);
  void HandleMoveCityToTerritoryResp(const PB::Proto::MoveCityToTerritoryResp& resp);
  void HandlePushCityFall(const PB::Proto::PushCityFall& push);

  Delegate<void(int)> _readCapacityInfoReqAction;
};

}  // namespace KorvGame
