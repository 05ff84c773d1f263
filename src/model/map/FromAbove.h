#pragma once
// What stores and services need of the map's scene.

#include <google/protobuf/repeated_field.h>

#include "core/Above.h"
#include "engine/SceneObject.h"
#include "model/military/MapMarchQueue.h"

namespace KorvGame {

namespace Map {
class BaseMapBuildVO;
class MarchRootVO;
}  // namespace Map

namespace Above {

namespace MapEntityMgr {
inline Operation<std::shared_ptr<Map::BaseMapBuildVO>(int serverID)> GetEntityVO;
inline Operation<SceneObject*()> MapTerrianRoot;
}  // namespace MapEntityMgr
namespace MapScenceController {
inline Operation<std::shared_ptr<Map::MarchRootVO>()> FollowedMarchVO;
}  // namespace MapScenceController
namespace MapViewMgr {
inline Operation<void(const google::protobuf::RepeatedPtrField<PB::Proto::ArmyLine>&)> PushNewLine;
}

}  // namespace Above
}  // namespace KorvGame
