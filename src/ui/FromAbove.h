#pragma once
// What the interface needs of the floors above it. They fill it in when they start.

#include <optional>
#include <string>

#include "core/Above.h"
#include "core/ChannelType.h"

namespace KorvGame::Engine {
class Camera;
}

namespace KorvGame::Above {

namespace SDKMgr {
inline Operation<ChannelType()> Channel{[] { return ChannelType::Google; }};  // how the player signs in and pays
}
namespace Purchaser {
// The store's own text for a product's price, of which the player pays that percentage; empty when the store has none.
inline Operation<std::string(int productId, int num)> GetGoogleLocalPrice;
}  // namespace Purchaser

namespace GameCameraMgr {
inline Operation<void(Engine::Camera*)> SetFrameCamera;  // draws the frame beside the game on wide screens
inline Operation<void()> RollBackBuilding;               // the camera leaves the building that it looks at
}  // namespace GameCameraMgr
namespace CityMgr {
inline Operation<void(int positionID)> ShowDetail;  // sends WB_XIANG_QING for the building there, if there is one
}  // namespace CityMgr
namespace ChatProxy {
inline Operation<void()> ResetPCRedDot;  // private chats forget what is unread
}
namespace TechMgr {
inline Operation<std::optional<int>(int techID)> GetCurLevel;  // of the player's research; none for an unknown one
}

}  // namespace KorvGame::Above
