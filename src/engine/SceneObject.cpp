/*
 * Keeps the tree of scene objects and leads their components through life. Switch compares what an
 * object should be with live_ and runs the hooks for the difference; changes of activity, parent
 * and existence all come through it. Destroy and Remove only queue their work with World, while
 * DestroyNow carries out the end of a whole tree. Hooks may change the tree while it is being
 * walked, so the walks that call them use copied lists and the steps check the state again.
 */
#include "engine/SceneObject.h"

#include <cxxabi.h>

#include <algorithm>
#include <typeinfo>
#include <unordered_map>

#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Routine.h"
#include "engine/WorldState.h"

namespace KorvGame::Engine {
namespace {

// Made at the first call, so classes can register during static initialisation, whatever order the
// source files come in.
std::unordered_map<std::string_view, const ComponentClass*>& Classes() {
  static std::unordered_map<std::string_view, const ComponentClass*> classes;
  return classes;
}

template <class T>
void Erase(std::vector<T*>& list, const T* item) {
  // From the back: what is closed was mostly opened last.
  auto it = std::find(list.rbegin(), list.rend(), item);
  // base() of a reverse iterator points one past its element, so the iterator is advanced first.
  // The others keep their order, and an item that isn't listed changes nothing.
  if (it != list.rend()) list.erase(std::next(it).base());
}

}  // namespace

const ComponentClass* FindClass(std::string_view name) {
  auto it = Classes().find(name);
  return it == Classes().end() ? nullptr : it->second;
}

// The key is a view into info.name, so the name is set first, and info must then stay in place
// with its name unchanged. For a name already taken, the first class stays and the result is
// false.
bool RegisterClass(std::string name, ComponentClass& info) {
  info.name = std::move(name);
  return Classes().emplace(info.name, &info).second;
}

void LogCaught(std::string_view where, const char* what) {
  Log::Error(std::string(where) + " threw: " + what);
}

void LogHook(Component* component, const char* hook, const char* what) {
  LogCaught(component->ClassName() + "::" + hook + " of " + component->Object()->FullPath(), what);
}

// ---- components ----

Component::~Component() = default;

std::string Component::ClassName() const {
  if (class_ && !class_->name.empty()) return class_->name;
  int status = 0;
  // The buffer comes from malloc and is ours to free; freeing null is harmless. Of
  // KorvGame::Engine::SceneText, the part after the last colon is returned.
  char* readable = abi::__cxa_demangle(typeid(*this).name(), nullptr, nullptr, &status);
  std::string name = readable ? readable : typeid(*this).name();
  std::free(readable);
  const size_t colon = name.rfind(':');
  return colon == std::string::npos ? name : name.substr(colon + 1);
}

bool Component::IsActive() const {
  return enabled_ && !gone_ && object_ && object_->live_;
}

void Component::SetEnabled(bool on) {
  if (enabled_ == on) return;
  // Set before the call, because TurnOn asks IsActive. If the object is off, TurnOn does nothing
  // and the object's next Switch makes up for it.
  enabled_ = on;
  on ? TurnOn() : TurnOff();
}

void Component::Remove() {
  if (doomed_ || gone_) return;
  // The component goes on working until the queue is dealt with. The mark keeps it from being
  // queued twice and makes Clone leave it out.
  doomed_ = true;
  World::Get().doomedParts.push_back(this);
}

RoutineHandle Component::StartRoutine(Routine routine) {
  return Engine::StartRoutine(std::move(routine), this);
}

// Needs class_ and object_ to be set. Unlike Created, these hooks also run while the object is
// switched off.
void Component::Prepare() {
  if (class_->made) RunHook(this, "Made", [this] { class_->made(this); });
  RunHook(this, "Prepared", [this] { Prepared(); });
}

void Component::Create() {
  // Happens once in a lifetime, when the object is first live, even if the component itself is
  // disabled.
  if (created_ || gone_ || !object_->live_) return;
  created_ = true;
  RunHook(this, "Created", [this] { Created(); });
}

void Component::TurnOn() {
  // Without the check for created_, a component could be enabled before its Created hook, for
  // instance when a sibling's Created enables it during Switch.
  if (live_ || !created_ || !IsActive()) return;
  // Set before the hook, so that a call from within Enabled doesn't enter again.
  live_ = true;
  auto& world = World::Get();
  if (!started_) world.starting.push_back(this);
  // Only the lists whose hooks the class has are joined, so the others cost nothing per frame.
  if (class_->steps) world.steps.Add(this);
  if (class_->updates) world.updates.Add(this);
  if (class_->animates) world.animations.Add(this);
  if (class_->updatesLate) world.late.Add(this);
  RunHook(this, "Enabled", [this] { Enabled(); });
}

void Component::TurnOff() {
  if (!live_) return;
  live_ = false;
  RunHook(this, "Disabled", [this] { Disabled(); });
}

// From here on every Ref to it reads as none.
void Component::End() {
  // Set first, so IsActive is already false inside the hook. A component that never had Created
  // doesn't get Destroyed either.
  gone_ = true;
  EndLife();
  if (created_) RunHook(this, "Destroyed", [this] { Destroyed(); });
}

// ---- objects ----

SceneObject::SceneObject(std::string name) : name_(std::move(name)) {
  World::Get().all.push_back(this);
  // Whatever is made while World counts open templates is a template itself: it never goes live.
  template_ = World::Get().templates > 0;
}

SceneObject::~SceneObject() {
  // The children are not deleted here: DestroyNow puts each of them on the dead list by itself.
  for (Component* c : components_) delete c;
}

SceneObject* SceneObject::New(std::string name, SceneObject* parent) {
  auto* object = new SceneObject(std::move(name));
  object->Attach(parent);
  // Only after Attach, which may have made the object a template or gone. There are no components
  // yet, so no hook has to run.
  object->live_ = !object->template_ && !object->gone_ && (!parent || parent->live_);
  return object;
}

std::vector<SceneObject*>& SceneObject::Siblings() const {
  return parent_ ? parent_->children_ : World::Get().tops;
}

void SceneObject::Attach(SceneObject* parent) {
  parent_ = parent;
  // Being a template is inherited from the parent and not taken back by a later move. A template
  // without a parent stays out of World's list of top objects.
  if (parent) template_ |= parent->template_;
  if (parent || !template_) Siblings().push_back(this);
  if (parent && parent->gone_) {  // made below something that is being destroyed: nobody ever sees it
    // DestroyNow has already gathered the dying, so this one goes to the dead list by itself.
    gone_ = true;
    EndLife();
    World::Get().dead.push_back(this);
  }
}

void SceneObject::Detach() {
  const SceneObject* top = this;
  while (top->parent_) top = top->parent_;
  // A part taken out of a tree that is kept across scenes stays kept. parent_ is left as it is
  // until Attach, so paths can still be read after this.
  kept_ = top->kept_;
  Erase(Siblings(), this);
}

void SceneObject::SetTag(std::string tag) {
  tag_ = std::move(tag);
}

void SceneObject::SetLayer(std::string_view layer, bool withChildren) {
  layer_ = layer;
  if (withChildren)
    for (SceneObject* child : children_) child->SetLayer(layer);
}

// ---- switching on and off ----

void SceneObject::SetActive(bool on) {
  if (active_ == on) return;
  // active_ is only the object's own wish. Below a parent that is off, it is remembered and takes
  // effect when the parent goes live.
  active_ = on;
  Switch();
}

// All of the tree counts as active before its first hook runs, and all Created hooks run before the first Enabled.
void SceneObject::Switch() {
  const bool on = active_ && !gone_ && !template_ && (!parent_ || parent_->live_);
  if (on == live_) return;
  std::vector<Component*> found;
  SetLive(on, found);
  if (on) {
    // An earlier hook may have switched things off again, so Create and TurnOn each check anew. In
    // the other direction, a component that a hook has made active again is left on.
    for (Component* c : found) c->Create();
    for (Component* c : found) c->TurnOn();
  } else {
    for (Component* c : found)
      if (!c->IsActive()) c->TurnOff();
  }
}

// Switching on passes by children that are themselves inactive, and switching off those that
// aren't live. Components are gathered from the top down, which is the order of their hooks.
void SceneObject::SetLive(bool on, std::vector<Component*>& found) {
  live_ = on;
  found.insert(found.end(), components_.begin(), components_.end());
  for (SceneObject* child : children_)
    if (on ? child->active_ && !child->gone_ : child->live_) child->SetLive(on, found);
}

void SceneObject::CollectAll(std::vector<Component*>& found) const {
  found.insert(found.end(), components_.begin(), components_.end());
  for (SceneObject* child : children_) child->CollectAll(found);
}

// ---- placement ----

void SceneObject::Moved() {
  // A place in the world is only known when those above are, so that nothing below an unknown one needs a visit.
  if (!worldKnown_) return;
  worldKnown_ = false;
  for (SceneObject* child : children_) child->Moved();
}

const Placement& SceneObject::World() const {
  if (!worldKnown_) {
    // Asking the parent first makes its place known too, which is the rule Moved relies on. moves_
    // grows only here, so several changes between two questions count as one.
    const Placement own = Placement::Of(position_, rotation_, scale_);
    world_ = parent_ ? parent_->World() * own : own;
    worldKnown_ = true;
    ++moves_;
  }
  return world_;
}

uint32_t SceneObject::MoveCount() const {
  // Brings the place up to date first; otherwise a move not yet worked out would be missing from
  // the count.
  World();
  return moves_;
}

void SceneObject::SetLocalPosition(Vec3 p) {
  if (position_ == p) return;
  position_ = p;
  Moved();
}

void SceneObject::SetLocalRotation(Vec3 degrees) {
  if (rotation_ == degrees) return;
  rotation_ = degrees;
  Moved();
}

void SceneObject::SetLocalScale(Vec3 s) {
  if (scale_ == s) return;
  scale_ = s;
  Moved();
}

Vec3 SceneObject::Position() const {
  return World().origin;
}
void SceneObject::SetPosition(Vec3 world) {
  SetLocalPosition(parent_ ? parent_->ToLocal(world) : world);
}
Vec3 SceneObject::WorldScale() const {
  return World().Scale();
}

// ---- the tree ----

void SceneObject::SetParent(SceneObject* parent, bool keepWorld) {
  if (parent == parent_ || gone_ || (parent && parent->gone_)) return;  // the dying stay where they are
  // IsBelow also counts the object itself. A loop in the tree would keep every walk up or down
  // from ending.
  if (parent && parent->IsBelow(this)) {
    Log::Error(FullPath() + " can't be put below itself");
    return;
  }
  // Taken before Detach and Attach, while the place still follows from the old parent.
  const Placement before = keepWorld ? World() : Placement();
  Detach();
  Attach(parent);
  ++sTreeChanges;
  // Moved returns at once when the place is unknown; setting the flag first makes it run in any
  // case.
  worldKnown_ = true, Moved();
  if (keepWorld) {
    // At the top, the world placement is the local one. Below a parent it is divided by the
    // parent's: under a parent at the origin with scale 2, world x 6 becomes local 3. A parent
    // flattened to no volume has no inverse, so the local values then stay as they were.
    if (!parent)
      before.Split(position_, rotation_, scale_);
    else if (parent->World().Volume() != 0)
      (parent->World().Inverse() * before).Split(position_, rotation_, scale_);
    worldKnown_ = true, Moved();
  }
  // Components of switched-off objects hear of it too, but not those of templates.
  if (!template_) {
    std::vector<Component*> all;
    CollectAll(all);
    for (Component* c : all)
      if (!c->gone_) RunHook(c, "ParentChanged", [c] { c->ParentChanged(); });
  }
  // Last, since the new parent may be live where the old one wasn't, or the other way round.
  Switch();
}

bool SceneObject::IsBelow(const SceneObject* ancestor) const {
  for (const SceneObject* o = this; o; o = o->parent_)
    if (o == ancestor) return true;
  return false;
}

SceneObject* SceneObject::Child(int index) const {
  return index >= 0 && index < ChildCount() ? children_[index] : nullptr;
}

int SceneObject::SiblingIndex() const {
  auto& all = Siblings();
  auto it = std::find(all.begin(), all.end(), this);
  // An object that isn't listed, such as a template at the top, reads as 0.
  return it == all.end() ? 0 : int(it - all.begin());
}

// The indices from the top down, such as {2, 0, 1}. Compared as vectors, they follow the order of
// the tree, with a parent before its children.
std::vector<int> SceneObject::TreePlace() const {
  std::vector<int> place = parent_ ? parent_->TreePlace() : std::vector<int>();
  place.push_back(SiblingIndex());
  return place;
}

void SceneObject::SetSiblingIndex(int index) {
  auto& all = Siblings();
  auto it = std::find(all.begin(), all.end(), this);
  if (it == all.end()) return;
  // Clamping is sound because the object was found, so the list isn't empty. The rotation shifts
  // only those in between: in A B C D, moving A to 2 gives B C A D.
  auto to = all.begin() + std::clamp(index, 0, int(all.size()) - 1);
  if (to != it) ++sTreeChanges;
  to > it ? std::rotate(it, it + 1, to + 1) : std::rotate(to, it, it + 1);
}

SceneObject* SceneObject::Find(std::string_view path) const {
  const SceneObject* at = this;
  while (!path.empty()) {
    // Without a further slash, the name reaches to the end of the path. Empty parts are skipped,
    // so "/a//b" reads as "a/b", and an empty path finds the object itself. Of children with the
    // same name the first is taken, switched on or not.
    const size_t slash = std::min(path.find('/'), path.size());
    const std::string_view name = path.substr(0, slash);
    path.remove_prefix(std::min(slash + 1, path.size()));
    if (name.empty()) continue;
    auto child = std::find_if(at->children_.begin(), at->children_.end(), [&](auto* c) { return c->name_ == name; });
    if (child == at->children_.end()) return nullptr;
    at = *child;
  }
  return const_cast<SceneObject*>(at);
}

std::string SceneObject::FullPath() const {
  return parent_ ? parent_->FullPath() + "/" + name_ : name_;
}

// ---- components of an object ----

Component* SceneObject::Add(const ComponentClass& kind) {
  if (!kind.make) {
    Log::Error("A component of class " + kind.name + " can't be made by itself");
    return nullptr;
  }
  Component* c = kind.make();
  c->object_ = this;
  c->class_ = &kind;
  components_.push_back(c);
  // Components of a template only hold settings; no hook runs on them.
  if (template_) return c;
  if (gone_) {
    // Added to an object that is being destroyed, the component is returned but counts as gone
    // from the start and gets no hooks.
    c->gone_ = true;
    c->EndLife();
    return c;
  }
  // On an object that is off, only Prepare has an effect; Create and TurnOn wait for Switch.
  c->Prepare();
  c->Create();
  c->TurnOn();
  return c;
}

Component* SceneObject::Add(std::string_view className) {
  const ComponentClass* kind = FindClass(className);
  if (!kind) Log::Error("No component class " + std::string(className) + " for " + FullPath());
  return kind ? Add(*kind) : nullptr;
}

void SceneObject::Deliver(std::string_view message) {
  // Receive may add components, which would invalidate an iteration over the list itself. Those
  // added now don't get this message.
  const auto now = components_;
  for (Component* c : now)
    if (!c->gone_) RunHook(c, "Receive", [&] { c->Receive(message); });
}

// ---- copies ----

// Which part of the original became which part of the copy, in order of the tree.
struct SceneObject::Copying {
  std::vector<std::pair<SceneObject*, SceneObject*>> objects;
  std::vector<std::pair<Component*, Component*>> parts;
  std::unordered_map<const Bindable*, Bindable*> found;  // filled when the first reference asks

  // References inside the copied tree lead into the copy, all others stay.
  Bindable* Counterpart(Bindable* original) {
    if (found.empty()) {
      for (auto& [from, to] : objects) found[from] = to;
      for (auto& [from, to] : parts) found[from] = to;
    }
    auto it = found.find(original);
    return it == found.end() ? original : it->second;
  }
};

namespace {

struct SlotReader : Fields {
  // Slots for plain values point into the original component, so it must outlive their use.
  std::vector<Slot> slots;
  void Visit(const char*, Slot slot) override { slots.push_back(std::move(slot)); }
};

template <class Map>
struct SlotWriter : Fields {
  // Pairs slots by position: the nth one visited on the copy takes the value of the nth one read
  // from the original.
  std::vector<Slot>& from;
  Map map;
  size_t next = 0;
  SlotWriter(std::vector<Slot>& from, Map map) : from(from), map(std::move(map)) {}
  void Visit(const char*, Slot slot) override {
    if (next >= from.size()) return;
    std::visit(
        [this]<class T>(T& to) {
          // A slot of another kind is left alone. Plain values are copied through the pointers,
          // choices through their get and set, and references pass through map first.
          const T* source = std::get_if<T>(&from[next]);
          if (!source) return;
          if constexpr (std::is_pointer_v<T>)
            *to = **source;
          else if constexpr (std::is_same_v<T, Choice>)
            to.set(source->get());
          else
            to.set(map(source->get()));
        },
        slot);
    // Also counts a slot that was skipped, so that the following ones stay in step.
    ++next;
  }
};

}  // namespace

SceneObject* SceneObject::Clone(Copying& copying) const {
  auto* copy = new SceneObject(name_);
  copying.objects.emplace_back(const_cast<SceneObject*>(this), copy);
  copy->tag_ = tag_, copy->layer_ = layer_, copy->active_ = active_;
  copy->position_ = position_, copy->rotation_ = rotation_, copy->scale_ = scale_;
  copy->components_.reserve(components_.size());
  for (Component* from : components_) {
    // What is already queued for removal would otherwise live on in the copy.
    if (from->doomed_) continue;
    Component* to = from->class_->make();
    to->object_ = copy;
    to->class_ = from->class_;
    to->enabled_ = from->enabled_;
    copy->components_.push_back(to);
    copying.parts.emplace_back(from, to);
  }
  copy->children_.reserve(children_.size());
  for (const SceneObject* child : children_) {
    if (child->doomed_) continue;
    SceneObject* inner = child->Clone(copying);
    // Linked directly, without Attach: at this point the copy belongs to no tree and no hook may
    // run.
    inner->parent_ = copy;
    copy->children_.push_back(inner);
  }
  return copy;
}

SceneObject* SceneObject::Copy(SceneObject* parent) const {
  Copying copying;
  SceneObject* copy = Clone(copying);
  SlotReader reader;
  // Only after the whole tree is cloned, since a setting may refer to a part further down, whose
  // counterpart must exist by now.
  for (auto& [from, to] : copying.parts) {
    reader.slots.clear();
    from->Settings(reader);
    SlotWriter writer(reader.slots, [&](Bindable* b) { return b ? copying.Counterpart(b) : nullptr; });
    if (!reader.slots.empty()) to->Settings(writer);
  }
  copy->Attach(parent);
  if (copy->template_ || copy->gone_) {
    // Attach sees only the topmost object, so the mark is passed on to all of them here.
    for (auto& [from, to] : copying.objects) to->template_ = true;
    return copy;
  }
  // Every component hears of its settings before the first is prepared, and all are prepared
  // before Switch brings Created and Enabled. So each hook finds the whole copy in the same stage.
  for (auto& [from, to] : copying.parts) RunHook(to, "SettingsChanged", [to = to] { to->SettingsChanged(); });
  for (auto& [from, to] : copying.parts) to->Prepare();
  copy->Switch();
  return copy;
}

// ---- the end ----

void SceneObject::Destroy() {
  if (doomed_ || gone_) return;
  // The object stays usable until World's queue is dealt with; asking twice queues it once.
  doomed_ = true;
  World::Get().doomed.push_back(this);
}

void SceneObject::CollectDying(std::vector<SceneObject*>& dying) {
  // Parents come before their children in the list. A child that is already gone is left out, as
  // it has reached the dead list by its own way.
  gone_ = true;
  dying.push_back(this);
  for (SceneObject* child : children_)
    if (!child->gone_) child->CollectDying(dying);
}

// First all is switched off, with every reference still good. Then, from the top down, each object's references end
// and its components hear of it.
void SceneObject::DestroyNow() {
  if (gone_) return;
  std::vector<SceneObject*> dying;
  CollectDying(dying);
  // gone_ is set throughout the tree by now, so Switch can only turn it off. It comes before
  // Detach so that the Disabled hooks still find the object among its siblings.
  Switch();
  Detach();
  for (SceneObject* o : dying) {
    o->EndLife();
    // A copy, because a Destroyed hook may still add components to the object.
    const auto parts = o->components_;
    for (Component* c : parts)
      if (!c->gone_) c->End();
  }
  auto& dead = World::Get().dead;
  // Nothing is deleted here, so a hook further up the call stack may still be running inside one
  // of these objects.
  dead.insert(dead.end(), dying.begin(), dying.end());
}

void SceneObject::KeepAcrossScenes() {
  if (parent_) Log::Warning(FullPath() + " can't be kept across scenes: only objects at the top can");
  // For an object with a parent the mark is cleared, not just left unset. Detach reads it from the
  // topmost object.
  kept_ = !parent_;
}

}  // namespace KorvGame::Engine
