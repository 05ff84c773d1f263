#pragma once
// The scene: a named tree of objects that carry components.
//
//   SceneObject* lamp = SceneObject::New("Lamp", street);
//   lamp->Add<Glow>()->SetStrength(2);     // Glow::Created() has run when Add returns, if the street is switched on
//   Ref<SceneObject> held = lamp;          // reads as none once the lamp is destroyed
//   lamp->Destroy();                       // takes effect at the end of the frame

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/Delegate.h"
#include "engine/Fields.h"
#include "engine/Math.h"

namespace KorvGame::Engine {

class Component;
class SceneObject;
class Routine;
class RoutineHandle;

// Whatever has a number of its own: scene objects, components and loaded assets. Numbers are never used twice.
class Numbered : public Bindable {
 public:
  Numbered() : id_(++sLast) {}
  Numbered(const Numbered&) = delete;
  int InstanceId() const { return id_; }

 private:
  static inline int sLast = 0;
  int id_;
};

// What the engine knows of a component's class.
struct ComponentClass {
  std::string name;  // as templates write it; empty for classes that no template names
  Component* (*make)() = nullptr;
  void (*made)(Component*) = nullptr;  // hears of each new one: a static Made(T*) of the class or its base
  bool updates = false, updatesLate = false, steps = false, animates = false;
};

template <class T>
ComponentClass& ClassOf();

class Component : public Numbered {
 public:
  ~Component() override;

  SceneObject* Object() const { return object_; }
  const ComponentClass& Class() const { return *class_; }
  std::string ClassName() const;  // as templates write it, or else as C++ does

  // Switched on by itself, and together with its object.
  bool IsEnabled() const { return enabled_; }
  bool IsActive() const;
  void SetEnabled(bool on);
  // Takes the component off its object; effective at the end of the frame, like Destroy of an object.
  void Remove();

  // A routine that ends with this component's object. Its first step runs inside the call.
  RoutineHandle StartRoutine(Routine routine);

  // Hooks. Created: once, when the object is first active. Prepared: once, inside the call that made the component,
  // also on inactive objects, before any Created. Started: later, before the first update.
  virtual void Prepared() {}
  virtual void Created() {}
  virtual void Enabled() {}
  virtual void Started() {}
  virtual void Updated() {}
  virtual void Animated() {}  // with the routines, after all updates: tweens and the like
  virtual void LateUpdated() {}
  virtual void Stepped() {}  // fixed steps of 0.02 s of frame time
  virtual void Disabled() {}
  virtual void Destroyed() {}  // only for what was Created; the object counts as gone already
  virtual void Paused(bool paused) {}
  virtual void Focused(bool focused) {}
  virtual void Quitting() {}
  // The object, or one above it, was put under another parent.
  virtual void ParentChanged() {}

  // Names the settings; see Fields.h. SettingsChanged follows after a template or a copy has written them.
  virtual void Settings(Fields& fields) {}
  virtual void SettingsChanged() {}
  // A named message to the object's components; true when this one understood it.
  virtual bool Receive(std::string_view message) { return false; }

 private:
  friend class SceneObject;
  friend class World;
  friend class HookList;
  void Prepare();
  void Create();
  void TurnOn();
  void TurnOff();
  void End();
  SceneObject* object_ = nullptr;
  const ComponentClass* class_ = nullptr;
  bool enabled_ = true, created_ = false, started_ = false;
  bool live_ = false;  // between Enabled and Disabled
  bool doomed_ = false, gone_ = false;
  uint8_t listed_ = 0;  // in which lists of the frame loop it stands
};

class SceneObject final : public Numbered {
 public:
  // A new, active object; under no parent it stands at the top of the current scene.
  static SceneObject* New(std::string name, SceneObject* parent = nullptr);

  // A copy with all components and their settings, without callbacks bound at run time. References inside the copied
  // tree lead into the copy. All Prepared, then all Created, then all Enabled hooks run inside the call.
  SceneObject* Copy(SceneObject* parent = nullptr) const;

  const std::string& Name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  const std::string& Tag() const { return tag_; }
  void SetTag(std::string tag);
  const std::string& Layer() const { return layer_; }
  void SetLayer(std::string_view layer, bool withChildren = true);

  bool ActiveSelf() const { return active_; }
  bool ActiveInHierarchy() const { return live_; }
  void SetActive(bool on);

  // Placement. Rotations are degrees about x, y and z; a half turn about y mirrors.
  Vec3 LocalPosition() const { return position_; }
  Vec3 LocalRotation() const { return rotation_; }
  Vec3 LocalScale() const { return scale_; }
  void SetLocalPosition(Vec3 p);
  void SetLocalRotation(Vec3 degrees);
  void SetLocalScale(Vec3 s);
  Vec3 Position() const;
  void SetPosition(Vec3 world);
  Vec3 WorldScale() const;
  const Placement& World() const;  // local points to world points
  Vec3 ToWorld(Vec3 local) const { return World().Apply(local); }
  Vec3 ToLocal(Vec3 world) const { return World().Inverse().Apply(world); }
  // Grows with every change of this object's place in the world, its ancestors' included.
  uint32_t MoveCount() const;

  SceneObject* Parent() const { return parent_; }
  // keepWorld: the object stays where it is on the screen; otherwise it keeps its local placement.
  void SetParent(SceneObject* parent, bool keepWorld = true);
  bool IsBelow(const SceneObject* ancestor) const;  // or the same
  const std::vector<SceneObject*>& Children() const { return children_; }
  int ChildCount() const { return int(children_.size()); }
  SceneObject* Child(int index) const;  // none outside the range
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  std::vector<int> TreePlace() const;  // the sibling indices from the top down: what is larger lies above
  static uint32_t TreeChanges() { return sTreeChanges; }  // grows whenever any object's place in the tree changes

  // The first child of each name along the path, inactive ones included; empty parts are passed over; "" is the
  // object itself.
  SceneObject* Find(std::string_view path) const;
  std::string FullPath() const;  // names from the top, joined by "/"

  template <class T>
  T* Add() {
    return static_cast<T*>(Add(ClassOf<T>()));
  }
  Component* Add(const ComponentClass& kind);
  Component* Add(std::string_view className);  // none for an unknown name
  // The first of that class or one derived from it.
  template <class T>
  T* Get() const {
    for (Component* c : components_)
      if (auto* found = dynamic_cast<T*>(c)) return found;
    return nullptr;
  }
  template <class T>
  T* GetOrAdd() {
    T* found = Get<T>();
    return found ? found : Add<T>();
  }
  // On this object or the first below it, depth first; inactive objects only when asked for.
  template <class T>
  T* GetBelow(bool inactiveToo = false) const {
    if (!inactiveToo && !live_) return nullptr;
    if (T* own = Get<T>()) return own;
    for (SceneObject* child : children_)
      if (inactiveToo || child->active_)
        if (T* found = child->GetBelow<T>(inactiveToo)) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetAllBelow(bool inactiveToo = false) const {
    std::vector<T*> all;
    CollectBelow(all, inactiveToo);
    return all;
  }
  // On this object or the nearest above it.
  template <class T>
  T* GetAbove() const {
    for (const SceneObject* o = this; o; o = o->parent_)
      if (T* found = o->Get<T>()) return found;
    return nullptr;
  }
  const std::vector<Component*>& Components() const { return components_; }
  // Hands a named message ("OnClick") to all components.
  void Deliver(std::string_view message);

  void Destroy();     // at the end of the frame
  void DestroyNow();  // hooks run and references end inside the call
  bool IsGone() const { return gone_; }
  bool IsDoomed() const { return doomed_ || gone_; }  // still there, but not for long: layouts leave it out
  void KeepAcrossScenes();                            // top-level objects only

  ~SceneObject() override;

 private:
  friend class Component;
  friend class World;
  struct Copying;
  explicit SceneObject(std::string name);
  std::vector<SceneObject*>& Siblings() const;
  void Attach(SceneObject* parent);
  void Detach();
  void Switch();  // brings the whole tree in line with its switches and its parent's state
  void SetLive(bool on, std::vector<Component*>& found);
  void CollectAll(std::vector<Component*>& found) const;
  void CollectDying(std::vector<SceneObject*>& dying);
  SceneObject* Clone(Copying& copying) const;
  template <class T>
  void CollectBelow(std::vector<T*>& all, bool inactiveToo) const {
    if (!inactiveToo && !live_) return;
    for (Component* c : components_)
      if (auto* found = dynamic_cast<T*>(c)) all.push_back(found);
    for (SceneObject* child : children_)
      if (inactiveToo || child->active_) child->CollectBelow(all, inactiveToo);
  }
  void Moved();

  static inline uint32_t sTreeChanges = 0;
  std::string name_, tag_, layer_ = "Default";
  Vec3 position_, rotation_, scale_{1, 1, 1};
  mutable Placement world_;
  mutable bool worldKnown_ = false;
  mutable uint32_t moves_ = 0;
  SceneObject* parent_ = nullptr;
  std::vector<SceneObject*> children_;
  std::vector<Component*> components_;
  bool active_ = true;     // its own switch
  bool live_ = false;      // active in the hierarchy; never inside a template
  bool template_ = false;  // part of a loaded template, which no hook ever sees
  bool doomed_ = false;    // Destroy was called
  bool gone_ = false, kept_ = false;
};

// ---- how classes are known ----

template <class T>
ComponentClass& ClassOf() {
  static ComponentClass info = [] {
    ComponentClass c;
    if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>)
      c.make = +[]() -> Component* { return new T; };
    if constexpr (requires(T * made) { T::Made(made); })
      c.made = +[](Component* made) { T::Made(static_cast<T*>(made)); };
    // A hook that can't be named from here is an override that its class keeps to itself.
    c.updates = !requires {
      requires std::is_same_v<decltype(&T::Updated), void (Component::*)()>;
    };
    c.updatesLate = !requires {
      requires std::is_same_v<decltype(&T::LateUpdated), void (Component::*)()>;
    };
    c.steps = !requires {
      requires std::is_same_v<decltype(&T::Stepped), void (Component::*)()>;
    };
    c.animates = !requires {
      requires std::is_same_v<decltype(&T::Animated), void (Component::*)()>;
    };
    return c;
  }();
  return info;
}

const ComponentClass* FindClass(std::string_view name);
bool RegisterClass(std::string name, ComponentClass& info);

template <class T>
Fields& Fields::operator()(const char* name, Ref<T>& value) {
  Visit(name, Slot(Link{[&value]() -> Bindable* { return value.Get(); },
                        [&value](Bindable* b) { value = static_cast<T*>(b); },
                        [](SceneObject* o) -> Bindable* {
                          if constexpr (std::is_same_v<T, SceneObject>)
                            return o;
                          else
                            return o ? o->Get<T>() : nullptr;
                        }}));
  return *this;
}

}  // namespace KorvGame::Engine

// In the .cpp of a component that templates name: KORV_COMPONENT(HarvestPopUp)
#define KORV_COMPONENT(Type)                             \
  [[maybe_unused]] static const bool kRegistered##Type = \
      ::KorvGame::Engine::RegisterClass(#Type, ::KorvGame::Engine::ClassOf<Type>());

namespace KorvGame {
using Engine::Component;
using Engine::Fields;
using Engine::SceneObject;
}  // namespace KorvGame
