#pragma once
// Callbacks that know whose they are. A delegate bound to an object that has gone is skipped, and two delegates are
// equal when they call the same function on the same object, so that listeners can be removed again.

#include <algorithm>
#include <atomic>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

namespace KorvGame::Engine {

class Bindable;

// Outlives its object and says whether that still exists.
struct Life {
  std::atomic<int> holders{1};
  std::atomic<Bindable*> object;
  explicit Life(Bindable* o) : object(o) {}
  void Hold() { holders.fetch_add(1, std::memory_order_relaxed); }
  void Drop() {
    if (holders.fetch_sub(1, std::memory_order_acq_rel) == 1) delete this;
  }
};

// Whoever is held by a Ref or bound in a Delegate derives from this, and from it alone among classes with a life.
class Bindable {
 public:
  Bindable() : life_(new Life(this)) {}
  Bindable(const Bindable&) : Bindable() {}
  Bindable& operator=(const Bindable&) { return *this; }
  virtual ~Bindable() {
    EndLife();
    life_->Drop();
  }
  Life* LifeOf() const { return life_; }

 protected:
  // From now on every Ref reads as none and every delegate of this object is skipped.
  void EndLife() { life_->object.store(nullptr, std::memory_order_release); }

 private:
  Life* life_;
};

// A checked handle: reads as none once the object is gone.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : life_(object ? static_cast<const Bindable*>(object)->LifeOf() : nullptr) {
    if (life_) life_->Hold();
  }
  Ref(const Ref& o) : life_(o.life_) {
    if (life_) life_->Hold();
  }
  Ref(Ref&& o) noexcept : life_(std::exchange(o.life_, nullptr)) {}
  template <class U>
  requires std::is_base_of_v<T, U> Ref(const Ref<U>& o) : Ref(o.Get()) {}
  ~Ref() {
    if (life_) life_->Drop();
  }
  Ref& operator=(Ref o) noexcept {
    std::swap(life_, o.life_);
    return *this;
  }
  T* Get() const {
    Bindable* object = Base();
    return object ? static_cast<T*>(object) : nullptr;
  }
  // The object where T is only declared.
  Bindable* Base() const { return life_ ? life_->object.load(std::memory_order_acquire) : nullptr; }
  T* operator->() const { return Get(); }
  T& operator*() const { return *Get(); }
  explicit operator bool() const { return Get() != nullptr; }
  bool operator==(const Ref& o) const { return Get() == o.Get(); }
  bool operator==(const T* o) const { return Get() == o; }
  bool operator==(std::nullptr_t) const { return Get() == nullptr; }
  // The same object as when both were made, even if it is gone by now.
  bool SameAs(const Ref& o) const { return life_ == o.life_; }

 private:
  Life* life_ = nullptr;
};

template <class Signature>
class Delegate;

template <class R, class... A>
class Delegate<R(A...)> {
 public:
  Delegate() = default;
  Delegate(std::nullptr_t) {}

  // A member function of a living object.
  template <class T, class M>
  requires(std::is_base_of_v<Bindable, T>&& std::is_member_function_pointer_v<M>) Delegate(T* object, M method)
      : call_(Own(new Method<T, M>(object, method))) {}

  // A closure that counts as its owner's: skipped once the owner is gone. Equal only to copies of itself.
  template <class F>
  requires(std::is_invocable_r_v<R, F&, A...> && !std::is_member_function_pointer_v<F>)
      Delegate(const Bindable* owner, F function)
      : call_(Own(new Closure<F>(owner, std::move(function)))) {}

  // A plain function, or a closure that holds nothing which can go away.
  template <class F>
  requires(!std::is_same_v<std::remove_cvref_t<F>, Delegate> && std::is_invocable_r_v<R, F&, A...>) Delegate(F function)
      : call_(Own(new Closure<F>(nullptr, std::move(function)))) {}

  // Runs the callback; an empty delegate, or one whose owner is gone, does nothing and gives a default value.
  R operator()(A... args) const {
    if (auto call = call_; call && call->Alive()) return call->Run(std::forward<A>(args)...);
    return R();
  }
  explicit operator bool() const { return call_ && call_->Alive(); }
  bool BelongsTo(const Bindable* owner) const { return call_ && owner && call_->life == owner->LifeOf(); }
  bool operator==(const Delegate& o) const { return call_ == o.call_ || (call_ && o.call_ && call_->Equals(*o.call_)); }

 private:
  struct Call {
    explicit Call(const Bindable* owner) : life(owner ? owner->LifeOf() : nullptr) {
      if (life) life->Hold();
    }
    virtual ~Call() {
      if (life) life->Drop();
    }
    Call(const Call&) = delete;
    bool Alive() const { return !life || life->object.load(std::memory_order_acquire); }
    virtual R Run(A... args) = 0;
    virtual bool Equals(const Call& o) const = 0;
    Life* life;
  };
  template <class T, class M>
  struct Method final : Call {
    Method(T* o, M m) : Call(o), object(o), method(m) {}
    R Run(A... args) override { return static_cast<R>((object->*method)(std::forward<A>(args)...)); }
    bool Equals(const Call& o) const override {
      auto* other = dynamic_cast<const Method*>(&o);
      return other && other->life == this->life && other->method == method;
    }
    T* object;
    M method;
  };
  template <class F>
  struct Closure final : Call {
    Closure(const Bindable* owner, F f) : Call(owner), function(std::move(f)) {}
    R Run(A... args) override { return static_cast<R>(function(std::forward<A>(args)...)); }
    bool Equals(const Call& o) const override {
      if constexpr (std::is_pointer_v<F>) {
        auto* other = dynamic_cast<const Closure*>(&o);
        return other && other->function == function;
      }
      return this == &o;
    }
    F function;
  };
  // Not make_shared, which the compiler would build anew for each of thousands of functions.
  static std::shared_ptr<Call> Own(Call* call) { return std::shared_ptr<Call>(call); }
  std::shared_ptr<Call> call_;
};

using Action = Delegate<void()>;

// Listeners in the order they were added. A call walks the list as it stood when the call began.
template <class... A>
class Callbacks {
 public:
  using Listener = Delegate<void(A...)>;
  void Add(Listener l) {
    // Those whose owners have gone make room first, so that the list doesn't grow with every visit of a window.
    if (list_.size() == list_.capacity()) std::erase_if(list_, [](const Listener& old) { return !old; });
    list_.push_back(std::move(l));
  }
  void Set(Listener l) {
    list_.clear();
    if (l) list_.push_back(std::move(l));
  }
  void Remove(const Listener& l) {
    if (auto it = std::find(list_.begin(), list_.end(), l); it != list_.end()) list_.erase(it);
  }
  void Clear() { list_.clear(); }
  std::vector<Listener> All() const { return list_; }
  bool Empty() const { return list_.empty(); }
  size_t Size() const { return list_.size(); }
  bool Has(const Listener& l) const { return std::find(list_.begin(), list_.end(), l) != list_.end(); }
  void operator()(A... args) const {
    if (list_.empty()) return;
    const auto now = list_;
    for (auto& l : now) l(args...);
  }

 private:
  std::vector<Listener> list_;
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::Action;
using Engine::Bindable;
using Engine::Callbacks;
using Engine::Delegate;
using Engine::Ref;
}  // namespace KorvGame
