#pragma once
// What the city needs is loaded behind the loading bar, before the player first sees it.

#include "engine/Delegate.h"
#include "util/Singleton.h"

namespace KorvGame {

class CitySceneLoadMgr : public Singleton<CitySceneLoadMgr> {
 public:
  // The answer says whether it is there.
  void InitCityScene(Delegate<void(bool)> callback);
  void InitMainUI(Delegate<void(bool)> callback);
  // The models of all buildings; one that is missing fails alone. The progress: how many of how many.
  void InitCityBuild(Delegate<void(bool)> callback, Delegate<void(int, int)> updateProgress);

 private:
  void InitCityPrefab(Delegate<void(bool)> callback);
  static void Load(const std::string& path, Delegate<void(bool)> callback);

  std::vector<std::string> _buildList;
};

}  // namespace KorvGame
