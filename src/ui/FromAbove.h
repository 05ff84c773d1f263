#pragma once
// What the interface needs of the floors above it. They fill it in when they start.

#include <functional>
#include <string>

#include "core/Above.h"
#include "core/ChannelType.h"

namespace KorvGame::Engine {
class Camera;
}

namespace KorvGame::UI::FromAbove {

// How the player pays (SDKMgr).
inline std::function<ChannelType()> Channel = [] { return ChannelType::Google; };
// The store's own text for a product's price, of which the player pays that percentage (Purchaser); empty when the store
// has none.
inline std::function<std::string(int productId, int percent)> GetGoogleLocalPrice = [](int, int) {
  return std::string();
};

// Takes the camera that draws the frame beside the game on wide screens (GameCameraMgr).
inline std::function<void(Engine::Camera*)> SetFrameCamera = [](Engine::Camera*) {};

}  // namespace KorvGame::UI::FromAbove

namespace KorvGame::Above {

namespace GameCameraMgr {
inline Operation<void()> RollBackBuilding;  // the camera leaves the building that it looks at
}
namespace CityMgr {
inline Operation<void(int positionID)> ShowDetail;  // sends WB_XIANG_QING for the building there, if there is one
}

}  // namespace KorvGame::Above
