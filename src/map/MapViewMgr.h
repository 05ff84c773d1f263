#pragma once
// The server sends only what lies around the camera. This gathers what it pushes for a view, and when the view is
// complete drops what has left it and builds the rest, a little in every frame.

#include <map>
#include <memory>
#include <vector>

#include "engine/Math.h"
#include "engine/Routine.h"
#include "protocol/MapView.pb.h"
#include "util/MapDictionary.h"
#include "util/Property.h"
#include "util/Singleton.h"

namespace KorvGame::Map {

class MapViewMgr : public Singleton<MapViewMgr> {
 public:
  template <class T>
  using Pushed = google::protobuf::RepeatedPtrField<T>;

  // Parts of the camera's radius: after which a new view is due, and within which things, others' lines and territories
  // are kept.
  static constexpr float kViewRatio = 0.3f, kEntityRatio = 0.6f, kLineRatio = 0.8f, kZoneRatio = 2;

  KORV_STORED(Vec2, LastViewPos);  // the point of the last request
  KORV_STORED(bool, IsMapScene);   // the server sends a view; while it doesn't, everything is out of view

 public:
  Vec2 CurrViewPos() const;
  bool IsOutViewRange() const;
  bool IsOutLastPoint(Vec2 point) const;
  bool IsOutViewPoint(Vec2 point, float ratio) const;

  // ---- a view: asked for, pushed, complete ----
  void UpdateViewPosition(const PB::Proto::Position& center);
  void ClearPushMapData();
  void UpdatePushMapEntity(const Pushed<PB::Proto::MapEntity>& entities);
  void UpdatePushMapTerritory(const Pushed<PB::Proto::MapTerritory>& territories);
  void UpdatePushArmyLine(const Pushed<PB::Proto::ArmyLine>& lines);
  void UpdateMapView();

  // ---- between two views ----
  void PushNewEntity(const Pushed<PB::Proto::MapEntity>& entities);
  void PushNewTerritory(const PB::Proto::MapTerritory& territory);
  void PushNewLine(const Pushed<PB::Proto::ArmyLine>& lines);
  // It has gone: a record of it that still waits will not be built.
  void ForgetEntity(int id);
  void ForgetLine(int id);
  void ForgetTerritory(int id);

  void Clear();

 private:
  using EntityPtr = std::shared_ptr<const PB::Proto::MapEntity>;
  using LinePtr = std::shared_ptr<const PB::Proto::ArmyLine>;
  using TerritoryPtr = std::shared_ptr<const PB::Proto::MapTerritory>;

  void Run(Routine routine);
  void EliminateView();
  Routine CreateMapEntity(std::vector<EntityPtr> list);
  void CreateEntity(const PB::Proto::MapEntity& record);
  Routine CreateMapLine(std::vector<LinePtr> list);
  void CreateMapLine(const PB::Proto::ArmyLine& line);
  bool IsLineShown(const PB::Proto::ArmyLine& line) const;
  void CreateMapZone(const std::vector<TerritoryPtr>& list);
  Routine CreateMapZone(std::map<std::string, TerritoryPtr> sorted);
  void CreateZone(const PB::Proto::MapTerritory& territory);

  MapDictionary<int, EntityPtr> _pushMapEntity;
  MapDictionary<int, TerritoryPtr> _pushMapTerritory;
  MapDictionary<int, LinePtr> _pushArmyLine;
  // The latest record of each that is still to be built. A batch passes over those that are no longer here.
  std::map<int, EntityPtr> waitingEntities_;
  std::map<int, LinePtr> waitingLines_;
  std::vector<RoutineHandle> batches_;
  RoutineHandle zones_;
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::MapViewMgr;
}
