#pragma once

#include "config/records/CellRecords.pb.h"
#include "core/Subscriptions.h"
#include "engine/SceneObject.h"
#include "protocol/MapRecords.pb.h"

namespace KorvGame {

// The kingdom at a glance: a diamond with markers. A tap leads to that place on the real map.
class WorldMapMgr : public Component {
 public:
  using Position = PB::Proto::Position;
  using PosField = PB::Table::PosField;
  static constexpr Vec2 worldN{0, 5.91f}, worldE{10.24f, 0}, worldW{-10.24f, 0};  // tiles (0, 0), (1200, 0), (0, 1200)
  static constexpr int kThrone = 80001, kNorthTower = 70001, kWestTower = 70002, kEastTower = 70003,
                       kSouthTower = 70004;

  static inline Ref<WorldMapMgr> Instance;

  void UpdateCameraPos(Vec3 position);  // once, when it opens
  void UpdatePositionData(const std::vector<Position>& members, const Position& leader, const Position& castle);
  void OnCloseMap(bool isReturnButton, bool isGlobalWorldMap);
  void OnTowerQuickEntry(int x, int y);

  Vec2 LogicToUiLocalPos(int x, int y) const;
  PosField UiPosToLogic(Vec2 point) const;  // (-1, -1) beside the northern edges; 1200 and more beyond the southern
  static bool GetResTowerPos(int id, PosField& pos);

  void Created() override;
  void Started() override;
  void Destroyed() override;

 private:
  static float GetXRate(Vec2 v);
  static float GetYRate(Vec2 v);
  Vec2 GetWorldPosition() const;
  PosField GetLogicPos() const;
  SceneObject* AddMarker(const char* kind, const char* parent, Vec2 tile);
  void OnClickEvent(Vec2 screenPos, SceneObject* node);

  Vec2 WorldMapBoundarySize;
  Vec2 chosenTile_, touch_;
  std::vector<std::pair<Ref<SceneObject>, Vec2>> worldMapIconDic;  // the markers, and their tiles
  Subscriptions heard_;
};

}  // namespace KorvGame
