#pragma once
// What the way into the game needs of the features.

#include "core/Above.h"
#include "engine/Delegate.h"
#include "login/FromAbove.h"

namespace KorvGame {

struct CurrentCoordinateVO;

namespace Above {

// ---- prepared behind the loading bar ----
using Done = Delegate<void(bool)>;

namespace CitySceneLoadMgr {
inline Operation<void(Done)> InitCityScene, InitMainUI;
inline Operation<void(Done, Delegate<void(int, int)>)> InitCityBuild;
}  // namespace CitySceneLoadMgr
namespace MapTileDataJsonLoader {
inline Operation<void(Done)> LoadMapScene, LoadMapTerrian;
}

// ---- once the tables are there ----
namespace Purchaser {
inline Operation<void()> InitIAP, NotifyFailure;
}
namespace ChatMgr {
inline Operation<void()> PreTranslate;
}
namespace AccumulativeSignDataMgr {
inline Operation<void()> Init;
}
namespace ActivityCenterDataMgr {
inline Operation<void()> Init;
}
namespace ActivitySevenDayDataMgr {
inline Operation<void()> Init;
}
namespace LordhonourDataMgr {
inline Operation<void()> Init;
}

// ---- every frame, with its seconds ----
namespace GlobalBuffMgr {
inline Operation<void(float)> OnUpdate;
}
namespace EntityBuffMgr {
inline Operation<void(float)> OnUpdate;
}
namespace ChatMgr {
inline Operation<void(float)> OnUpdate;
}

// ---- scenes are built ----
namespace CitySceneController {
inline Operation<void()> Clear;
}
namespace TileGridDataMgr {
inline Operation<void()> SetSelfCastleID;
}
namespace MapScenceController {
inline Operation<void(std::shared_ptr<CurrentCoordinateVO>)> InitControlObj;
}
namespace MapGuideController {
inline Operation<void()> InitControlObj;
}

}  // namespace Above
}  // namespace KorvGame
