#pragma once
// All scene objects there are, and the scenes they belong to.

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/SceneObject.h"

namespace KorvGame::Engine {

// A scene on its way: built over frames from the template "Scenes/<name>".
class SceneLoad : public Bindable {
 public:
  const std::string& Name() const { return name_; }
  float Progress() const { return progress_; }  // 0 to 1
  bool IsDone() const { return done_; }         // also after a failure
  bool Failed() const { return failed_; }       // no such scene; the old one stays

 private:
  friend class World;
  std::string name_;
  float progress_ = 0;
  bool done_ = false, failed_ = false;
};

class World {
 public:
  // By name among active objects, wherever they stand; the first in creation order.
  static SceneObject* Find(std::string_view name);
  static SceneObject* FindTagged(std::string_view tag);
  static std::vector<SceneObject*> FindAllTagged(std::string_view tag);
  template <class T>
  static T* FindComponent() {
    for (SceneObject* top : Tops())
      if (T* found = top->GetBelow<T>(false)) return found;
    return nullptr;
  }
  static std::vector<SceneObject*> Tops();  // objects without a parent, a copy of the list

  // Replaces the current scene; objects marked with KeepAcrossScenes stay. Never done inside the call.
  static std::shared_ptr<SceneLoad> Load(const std::string& scene);
  static const std::string& SceneName();

  static int ObjectCount();

  // Calls a hook (Paused, Focused, Quitting) of all active components, in order of creation.
  static void Report(const char* hook, const std::function<void(Component*)>& call);

  // Another origin of scenes than the template "Scenes/<name>": gives the template whose children are the scene's top
  // objects, or none. For tests.
  static void SetSceneSource(std::function<SceneObject*(const std::string& scene)> source);

  // The steps of a frame, called by App::Frame.
  static bool RunStarted();  // false: nothing was new
  static void RunUpdates();
  static void RunAnimated();
  static void RunLate();
  static void RunDestruction();  // and the change to a loaded scene
  static void DestroyAll();

  // For the template reader: objects made between these two calls belong to a template, and no hook sees them.
  static void BeginTemplate();
  static void EndTemplate();

 private:
  friend class Component;
  friend class SceneObject;
  struct State;
  static State& Get();
  static void Free();
  static void RunLoads();
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::SceneLoad;
using Engine::World;
}  // namespace KorvGame
