#pragma once
// Which scene is shown, and the change to another one: behind the loading screen, or under two clouds that slide over
// the old scene and off the new one.

#include <memory>
#include <string>

#include "engine/Routine.h"
#include "util/Singleton.h"

namespace KorvGame {
namespace Engine {
class SceneLoad;
}

class Clouding;

enum class SceneType { None = 0, Start = 1, City = 2, Map = 3, MapGuide = 4, PVEStage = 5 };

class SceneMgr : public Singleton<SceneMgr> {
 public:
  SceneMgr();

  SceneType CurrSceneType() const;
  void SetCurrSceneType(SceneType value);
  SceneType LastSceneType() const;
  bool IsGameScene() const;  // the city, the world map or a stage

  // One change at a time: false while another one goes on, until that one's completion has run.
  bool LoadScene(const std::string& SceneName, Action OnLoadSceneComplete, bool IsCloud);
  bool IsChanging() const;
  // Forgets the change that goes on, if any; its completion never runs.
  void CancelLoad();

  Clouding* clouding();  // opened when there is none

  // co_await SceneMgr::Loaded(World::Load(name));
  static Until Loaded(std::shared_ptr<Engine::SceneLoad> load);

 private:
  void ShowLoading();
  Routine Load(std::string name);
  void DoSceneComplete();
  void Finish();
  void CloudOut();

  Ref<Clouding> _clouding;
  std::shared_ptr<Engine::SceneLoad> asyncOperation;
  Action onLoadSceneComplete;
  bool _isClouding = false, isChanging_ = false;
  SceneType currSceneType = SceneType::Start, lastSceneType_ = SceneType::None;
  RoutineHandle load_;  // or the clouds on their way out
};

}  // namespace KorvGame
