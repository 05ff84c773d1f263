#pragma once
// What the scene's sources share. Nobody else includes this.

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/World.h"

namespace KorvGame::Engine {

// Runs one hook of a component; what it throws is logged.
template <class F>
void RunHook(Component* component, const char* hook, F&& call);
void LogHook(Component* component, const char* hook, const char* what);

// The components that have one of the hooks of every frame, in order of creation.
class HookList {
 public:
  HookList(void (Component::*hook)(), const char* name, uint8_t bit) : hook_(hook), name_(name), bit_(bit) {}
  void Add(Component* component);
  void Run();
  void Sweep();  // forgets those that are switched off or gone

 private:
  void (Component::*hook_)();
  const char* name_;
  uint8_t bit_;
  std::vector<Component*> all_, fresh_;
};

struct World::State {
  std::vector<SceneObject*> all;   // in order of creation, templates included
  std::vector<SceneObject*> tops;  // those without a parent, templates left out
  std::vector<Component*> starting;
  std::vector<SceneObject*> doomed;
  std::vector<Component*> doomedParts;
  // Gone, but perhaps still at work further up the stack: freed at the end of the frame.
  std::vector<SceneObject*> dead;
  std::vector<Component*> deadParts;
  HookList steps{&Component::Stepped, "Stepped", 1}, updates{&Component::Updated, "Updated", 2},
      animations{&Component::Animated, "Animated", 4}, late{&Component::LateUpdated, "LateUpdated", 8};
  int templates = 0;  // open BeginTemplate calls
  double stepped = 0;

  std::string scene;
  std::vector<std::shared_ptr<SceneLoad>> loads;
  Ref<SceneObject> loaded;  // the template of the scene that comes next
  std::function<SceneObject*(const std::string&)> source;
};

template <class F>
void RunHook(Component* component, const char* hook, F&& call) {
  try {
    call();
  } catch (const std::exception& e) {
    LogHook(component, hook, e.what());
  } catch (...) {
    LogHook(component, hook, "unknown exception");
  }
}

}  // namespace KorvGame::Engine
