#pragma once
// Who walks through the city because something happened. Their controllers live as long as the game.

#include <map>

#include "city/walkers/PathFinder.h"
#include "config/BuildType.h"
#include "core/Mediator.h"

namespace KorvGame {

class AssetResource;

// Soldiers whose training begins or ends go to the parade ground.
class NavMediator : public BaseMediator<NavMediator, PathFinder> {
 public:
  NavMediator();

 private:
  void HandleNavToParade(const BuildType& type, const Vec3& position);
  void HandleExitCity();
  void OnPathComplete(const PathFinder::Path& path);
  SceneObject* CreateAgentGO(BuildType type);  // their model

  Vec3 mBeginVec, mEndVec;
  std::map<uint16_t, BuildType> mPathDict;  // whose way was asked for
  std::map<BuildType, Ref<SceneObject>> models_;
};

// Villagers go to a building, or leave it, when its workers do.
class ResNavMediator : public BaseMediator<ResNavMediator, Bindable> {
 public:
  ResNavMediator();

 private:
  void HandleWorkerIn(const Vec3& position);
  void HandleWorkerOut(const Vec3& position);
  void HandleNavToResField(Vec3 vEndPos, bool workerIn);
  void LoadComplete(AssetResource& asset);

  static constexpr float mRadis = 2;
  Vec3 mDstVec;
  bool mWorkerIn = false;
};

// Every now and then a worker carries something from the depot to the gate.
class DepotWorkerMediator : public BaseMediator<DepotWorkerMediator, Bindable> {
 public:
  DepotWorkerMediator();

 private:
  void HandleCityCreated();
  void HandleExitCity();
  void OnSecond(int serverTime);
  void Next(int serverTime);
  void LoadComplete(AssetResource& asset);

  static constexpr int cMinRandom = 10, cMaxRandom = 15;  // seconds
  static constexpr const char* cPathName = "depotworker";
  static constexpr float DepotRatio = 0.0075f;
  int TimeInterval = 0, LastTime = 0;
  bool IsRegTimer = false;
};

}  // namespace KorvGame
