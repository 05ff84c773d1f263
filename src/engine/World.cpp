/*
 * Holds the global lists of scene objects and runs their components' hooks, oldest component
 * first. A component is queued in starting, gets its Started hook once, and from then on is called
 * by the hook lists it belongs to. Destruction has two stages: RunDestruction ends what was
 * doomed, then Free removes the pointers from the lists and deletes. Scene loads advance at the
 * end of RunDestruction, after that cleaning.
 */
#include "engine/World.h"

#include <algorithm>

#include "engine/Ahead.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Routine.h"
#include "engine/Template.h"
#include "engine/WorldState.h"

namespace KorvGame::Engine {
namespace {

bool Older(const Component* a, const Component* b) {
  return a->InstanceId() < b->InstanceId();
}

}  // namespace

void HookList::Add(Component* component) {
  // The bit marks membership, so a component is in a list at most once. Sweep clears it, after
  // which the component can be added again.
  if (component->listed_ & bit_) return;
  component->listed_ |= bit_;
  fresh_.push_back(component);
}

void HookList::Run() {
  // Only the newcomers are sorted, then merged into the sorted rest. Add writes to fresh_ alone,
  // so all_ doesn't grow under the loop below, and a component added by a hook waits for the next
  // Run.
  if (!fresh_.empty()) {
    std::sort(fresh_.begin(), fresh_.end(), Older);
    const auto middle = all_.size();
    all_.insert(all_.end(), fresh_.begin(), fresh_.end());
    fresh_.clear();
    std::inplace_merge(all_.begin(), all_.begin() + middle, all_.end(), Older);
  }
  bool idle = false;
  for (size_t i = 0; i < all_.size(); ++i) {
    Component* c = all_[i];
    // Erasing here would shift the indices, so idle ones are only noted and swept after the loop.
    // A live component that hasn't started stays listed without being called.
    if (!c->live_)
      idle = true;
    else if (c->started_)
      RunHook(c, name_, [&] { (c->*hook_)(); });
  }
  if (idle) Sweep();
}

void HookList::Sweep() {
  auto idle = [this](Component* c) {
    if (c->live_) return false;
    c->listed_ &= ~bit_;
    return true;
  };
  std::erase_if(all_, idle);
  std::erase_if(fresh_, idle);
}

World::State& World::Get() {
  // Never deleted, so it stays valid while other static objects are destroyed at exit.
  static State* state = new State;
  return *state;
}

// ---- finding ----

SceneObject* World::Find(std::string_view name) {
  for (SceneObject* o : Get().all)
    if (o->live_ && o->name_ == name) return o;
  return nullptr;
}

SceneObject* World::FindTagged(std::string_view tag) {
  for (SceneObject* o : Get().all)
    if (o->live_ && o->tag_ == tag) return o;
  return nullptr;
}

std::vector<SceneObject*> World::FindAllTagged(std::string_view tag) {
  std::vector<SceneObject*> found;
  for (SceneObject* o : Get().all)
    if (o->live_ && o->tag_ == tag) found.push_back(o);
  return found;
}

std::vector<SceneObject*> World::Tops() {
  return Get().tops;
}
const std::string& World::SceneName() {
  return Get().scene;
}

int World::ObjectCount() {
  return int(std::count_if(Get().all.begin(), Get().all.end(), [](auto* o) { return !o->template_ && !o->gone_; }));
}

void World::Report(const char* hook, const std::function<void(Component*)>& call) {
  // Collected first, because a call may create or destroy objects. The second check of live_ skips
  // those that an earlier call switched off.
  std::vector<Component*> all;
  for (SceneObject* o : Get().all)
    for (Component* c : o->components_)
      if (c->live_) all.push_back(c);
  std::sort(all.begin(), all.end(), Older);
  for (Component* c : all)
    if (c->live_) RunHook(c, hook, [&] { call(c); });
}

// ---- the steps of a frame ----

bool World::RunStarted() {
  auto& starting = Get().starting;
  bool any = false;
  // Goes by index, since growth may move the vector's storage and would break iterators.
  for (size_t i = 0; i < starting.size(); ++i) {  // grows when a hook makes something new
    Component* c = starting[i];
    if (!c->live_ || c->started_) continue;
    // Set before the hook runs, so a component that is listed twice or throws isn't started again.
    c->started_ = any = true;
    RunHook(c, "Started", [c] { c->Started(); });
  }
  starting.clear();
  return any;
}

void World::RunUpdates() {
  static constexpr double kStep = 0.02;
  auto& state = Get();
  // Fixed steps of 0.02, with the remainder carried over: a frame of 0.05 from zero runs two steps
  // and leaves 0.01. The tolerance lets a sum that rounding put just under 0.02 still count as a
  // step.
  for (state.stepped += Clock::FrameTime(); state.stepped > kStep - 1e-6; state.stepped -= kStep) state.steps.Run();
  state.updates.Run();
}

void World::RunAnimated() {
  Get().animations.Run();
}
void World::RunLate() {
  Get().late.Run();
}

void World::RunDestruction() {
  auto& state = Get();
  // Hooks may doom more while this works. The exchange hands over the old list, so additions land
  // in a fresh one and the loop goes round again.
  while (!state.doomed.empty() || !state.doomedParts.empty()) {
    for (Component* c : std::exchange(state.doomedParts, {})) {
      if (c->gone_) continue;
      c->TurnOff();
      if (c->gone_) continue;  // with its whole object
      std::erase(c->object_->components_, c);
      c->End();
      state.deadParts.push_back(c);
    }
    for (SceneObject* o : std::exchange(state.doomed, {})) o->DestroyNow();
  }
  Free();
  RunLoads();
}

void World::Free() {
  auto& state = Get();
  if (state.dead.empty() && state.deadParts.empty()) return;
  // Routines and lists must let go of the dead before the deletes below, or they would keep
  // dangling pointers.
  StopOrphanedRoutines();
  for (HookList* list : {&state.steps, &state.updates, &state.animations, &state.late}) list->Sweep();
  auto gone = [](auto* o) { return o->gone_; };
  std::erase_if(state.starting, gone);
  std::erase_if(state.doomedParts, gone);
  std::erase_if(state.doomed, gone);
  std::erase_if(state.all, gone);
  for (Component* c : std::exchange(state.deadParts, {})) delete c;
  for (SceneObject* o : std::exchange(state.dead, {})) delete o;
}

void World::DestroyAll() {
  auto& state = Get();
  // Whoever waits for a load sees it end as failed.
  for (auto& load : state.loads) load->done_ = load->failed_ = true;
  state.loads.clear();
  // The limit stops hooks that create something new in every round from keeping this going
  // forever.
  for (int round = 0; round < 8 && !state.all.empty(); ++round) {  // hooks may leave new objects behind
    const auto now = state.all;
    for (SceneObject* o : now)
      if (!o->parent_) o->DestroyNow();
    RunDestruction();
  }
  state.scene.clear();
  state.stepped = 0;
}

void World::BeginTemplate() {
  ++Get().templates;
}
void World::EndTemplate() {
  --Get().templates;
}

// ---- scenes ----

void World::SetSceneSource(std::function<SceneObject*(const std::string&)> source) {
  Get().source = std::move(source);
}

std::shared_ptr<SceneLoad> World::Load(const std::string& scene) {
  auto load = std::make_shared<SceneLoad>();
  load->name_ = scene;
  Get().loads.push_back(load);
  return load;
}

// One scene at a time, a step a frame: read it, announce it, then change over.
void World::RunLoads() {
  auto& state = Get();
  if (state.loads.empty()) return;
  const auto load = state.loads.front();
  auto finish = [&](bool failed) {
    load->done_ = true, load->failed_ = failed, load->progress_ = 1;
    state.loads.erase(state.loads.begin());
  };
  // Progress is also the state: successive calls take it from 0 to 0.1, to 0.9 and to 1. The old
  // scene is touched only in the last step, so a failed read leaves it standing.
  if (load->progress_ < 0.1f) {
    load->progress_ = 0.1f;
    Ahead::TouchMemory();
  } else if (load->progress_ < 0.9f) {
    state.loaded = state.source ? state.source(load->name_) : Template::Load("Scenes/" + load->name_);
    load->progress_ = 0.9f;
    if (state.loaded) return;
    Log::Error("No scene " + load->name_);
    finish(true);
  } else {
    for (SceneObject* top : Tops())
      if (!top->kept_) top->DestroyNow();
    // Frees the old scene's objects before the new ones are copied.
    Free();
    state.scene = load->name_;
    // Only the children are copied; the template's own top object doesn't enter the scene.
    if (state.loaded)
      for (SceneObject* top : state.loaded->Children()) top->Copy();
    state.loaded = nullptr;
    finish(false);
  }
}

}  // namespace KorvGame::Engine
