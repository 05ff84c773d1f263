#pragma once
// The map's scene: builds its ground, asks for views as the camera moves, and turns taps into menus or into following a
// march.

#include <memory>

#include "engine/SceneObject.h"
#include "model/map/Coordinate.h"
#include "util/Property.h"
#include "util/Singleton.h"

namespace KorvGame::Map {

class March;
class MarchRootVO;

class MapScenceController : public Singleton<MapScenceController> {
 public:
  void OnDestroy() override;

  KORV_STORED(Ref<SceneObject>, MapTrans);
  KORV_STORED(Vec2, LastUpdateViewTile);
  KORV_STORED(bool, CanUpdateTerrian, true);  // not while the camera looks at the maps of the kingdoms

 public:
  void InitControlObj(const CurrentCoordinateVOPtr& vo);  // none: at the own castle
  void InitGestureEvent();
  void RemoveGestureEvent();
  void Clear();

  // ---- the camera ----
  void OnUpdate();
  void CameraSlideBegin(Vec3 position);
  void CameraSlideIng(Vec3 position);
  void CammeraSlideEnd(Vec3 position);
  void SendUpdateView(bool isForce);

  // ---- taps ----
  void OnClickEvent(Vec2 screenPos, SceneObject* hit);
  void HandleClick(Vec2 screenPos);
  void HandleClick(Vec2 screenPos, SceneObject* hit);
  void SimulateClickTile(Vec2 tile);

  // ---- the march that the camera follows ----
  March* CurrentCameraLookAtMarch() const;  // may be none
  void SetCurrentCameraLookAtMarch(March* march);
  std::shared_ptr<MarchRootVO> FollowedMarchVO() const;
  void LookAtMarchRoot(int marchId, Vec2 tile);  // or no longer, when one is followed
  void QuitLookAtMarchRoot();

 private:
  void ClickEmptyTile(Vec2 tile);
  SceneObject* FollowTarget() const;

  Ref<March> followed_;
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::MapScenceController;
}
