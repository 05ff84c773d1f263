/*
 * Declares the operations through which scene code reaches the features without including their
 * headers. Each is an inline variable, so whoever includes this shares the same one.
 * SceneController calls those that take down scenes and empty stores, and SceneMgr asks the last
 * one when it begins a change.
 */
#pragma once
// What changing scenes needs of the features.

#include "core/Above.h"

namespace KorvGame::Above {

// Scenes are taken down.
namespace CitySceneController {
inline Operation<void()> Destroy;
}
namespace MapTileDataJsonLoader {
inline Operation<void()> Clear;
}
namespace TileGridDataMgr {
inline Operation<void()> Clear;
}
namespace MapScenceController {
// Taking down the map calls one of these two: OnDestroy when the map goes entirely,
// QuitLookAtMarchRoot when its scene stays.
inline Operation<void()> OnDestroy, QuitLookAtMarchRoot;
}
namespace MapEntityMgr {
inline Operation<void()> OnDestroy;
}
namespace MapMarchMgr {
// OnDestroy goes with the map, DestroyAllPVEMarch with a stage.
inline Operation<void()> OnDestroy, DestroyAllPVEMarch;
}
namespace MapViewMgr {
inline Operation<void()> Clear;
}
namespace MapZoneMgr {
inline Operation<void()> Clear;
}
namespace PopUpMenuMgr {
inline Operation<void()> HidePopUpMenu, HideSelection;
}
namespace MapProxy {
// Called last when the map is taken down, and left out while the current scene is Start.
inline Operation<void()> SendRemoveViewReq;
}
namespace WorldMapDataCenter {
inline Operation<void()> CloseAllMaps;
}
namespace PVEDataMgr {
inline Operation<void()> Clear;
}
namespace PVESceneController {
inline Operation<void()> Destroy;
}

// Stores are emptied: what belongs to one login.
namespace TechMgr {
inline Operation<void()> Clear;
}
namespace GlobalBuffMgr {
inline Operation<void()> Clear;
}
namespace LionDataCenter {
inline Operation<void()> Clear;
}
namespace TaskDataCenter {
inline Operation<void()> ClearData;
}
namespace NewbieGuideDataMgr {
inline Operation<void()> ClearData;
}
namespace GiftBagDataMgr {
inline Operation<void()> Clear;
}
namespace WishTreeDataMgr {
inline Operation<void()> Clear;
}
namespace ActivitySevenDayDataMgr {
inline Operation<void()> Clear;
}
namespace AccumulativeSignDataMgr {
inline Operation<void()> Clear;
}
namespace EquipDataMgr {
inline Operation<void()> Clear;
}
namespace UnionHelpDataMgr {
inline Operation<void()> Clear;
}
namespace UnionHelper {
inline Operation<void()> Clear;
}
namespace UnionDataMgr {
inline Operation<void()> ClearData;
}
namespace VIPDataMgr {
inline Operation<void()> Clear;
}
namespace ChatProxy {
inline Operation<void()> Clear;
}
namespace MailDataCenter {
inline Operation<void()> Clear;
}
namespace WelfareDataMgr {
inline Operation<void()> Clear;
}

// The guide keeps touches from everything but what it points at.
namespace NewbieGuideDataMgr {
// The answer is handed to CloseAllExcept, beside the main panel's path, when a change of scenes
// closes the windows.
inline Operation<bool()> IsShowMask;
}

}  // namespace KorvGame::Above
