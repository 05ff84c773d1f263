#pragma once
// The one instance of a manager, made when it is first asked for.
//
//   class TimeDataMgr : public Singleton<TimeDataMgr> { ... };        TimeDataMgr::Instance()->ServerTime()
//   class PoolMgr : public SingletonMB<PoolMgr> { ... };              a component on an object "[PoolMgr]"

#include <atomic>
#include <mutex>

#include "engine/World.h"
#include "util/ClassName.h"
#include "util/Hotfix.h"

namespace KorvGame {

// Deletes a manager that was closed, but only when nobody can be inside one of its operations any more.
void Retire(Bindable* manager);
// What to call when the application closes, so that the next one in this process begins with new managers.
void OnClosed(void (*forget)());

// A plain manager. Any thread may ask for it; what it offers is as safe as the manager itself.
template <class T>
class Singleton : public Bindable {
 public:
  static T* Instance() {
    HOTFIX();
    if (T* there = instance.load(std::memory_order_acquire)) return there;
    std::lock_guard guard(syslock);
    if (!instance.load(std::memory_order_relaxed)) {
      instance.store(new T, std::memory_order_release);
      OnClosed([] { delete instance.exchange(nullptr); });
    }
    return instance.load(std::memory_order_relaxed);
  }

  // Managers that hold parts of a scene clean up here and call this one last. The next Instance is a fresh one.
  virtual void OnDestroy() {
    HOTFIX(this);
    Destroy();
  }

 private:
  static void Destroy() {
    HOTFIX();
    if (T* old = instance.exchange(nullptr)) {
      old->EndLife();
      Retire(old);
    }
  }

  static inline std::atomic<T*> instance{nullptr};
  static inline std::recursive_mutex syslock;
};

// A manager that must be a component. One that stands in the scene already is taken as it is; one made here stays
// across scenes. Main thread only.
template <class T>
class SingletonMB : public Component {
 public:
  static T* Instance() {
    HOTFIX();
    if (!instance) instance = World::FindComponent<T>();
    if (!instance) {
      SceneObject* home = SceneObject::New("[" + KorvGame::ClassName<T>() + "]");
      home->KeepAcrossScenes();
      instance = home->Add<T>();
    }
    return instance.Get();
  }

  virtual void OnClose() {
    HOTFIX(this);
    Remove();
  }

 private:
  static inline Ref<T> instance;
};

}  // namespace KorvGame
