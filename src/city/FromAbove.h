#pragma once
// What the city's core needs of features beside it, and what it does without them.

#include <memory>

#include "core/Above.h"
#include "engine/SceneParts.h"
#include "engine/World.h"
#include "start/FromAbove.h"

namespace KorvGame {

class BuffMgr;
class CityEntity;

namespace Above {

// ---- the scene's camera, which without its controller just stands there ----
namespace GameCamera {
inline Operation<Camera*()> SceneCamera{[] {
  SceneObject* camera = World::FindTagged("MainCamera");
  return camera ? camera->Get<Camera>() : nullptr;
}};
}  // namespace GameCamera
namespace GameCameraMgr {
inline Operation<void()> Init;
inline Operation<void(Vec3 position, float size)> MoveCityCamera{[](Vec3 position, float size) {
  if (Camera* camera = GameCamera::SceneCamera()) {
    const float edge = 10.24f - size;  // of the ground
    camera->SetSize(size);
    camera->Object()->SetPosition({position.x, std::clamp(position.y, -edge, edge), camera->Object()->Position().z});
  }
}};
}  // namespace GameCameraMgr
namespace CameraArgs {
inline Operation<float()> MinZoomSize{[] { return 3.f; }}, DefaultZoomSize{[] { return 6.f; }};
}

// ---- told when the city stands ----
namespace WorkerDataMgr { inline Operation<void()> Init; }
namespace WishTreeProxy { inline Operation<void()> SendWishTreeFreeNumReq; }
namespace Purchaser { inline Operation<void()> StartReissueOrder; }
namespace AndroidMyActivity { inline Operation<void()> StartQueryFinishedOrder; }

// ---- asked ----
namespace ActivityDataMgr { inline Operation<bool()> IsShowChristmasKeyGift; }
namespace NewbieGuideDataMgr { inline Operation<bool(int guideID)> IsFinish; }
// The player's own castle, for a jump of the map.
namespace TileGridDataMgr { inline Operation<std::shared_ptr<CurrentCoordinateVO>()> SelfCastleCoordinate; }

// ---- boosts of single buildings, with their effects ----
namespace BuffMgr {
inline Operation<std::shared_ptr<KorvGame::BuffMgr>(CityEntity*)> Init;
inline Operation<void(KorvGame::BuffMgr*)> DestoryAllEffect;
}  // namespace BuffMgr
namespace EntityBuffMgr { inline Operation<void(CityEntity*, int serverID)> AddToViewBuff; }

}  // namespace Above
}  // namespace KorvGame
