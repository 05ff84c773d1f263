#pragma once
// A component names its settings once, in Settings(Fields&). Templates write them from text, copies take them over,
// and the driver prints them.

#include <functional>
#include <initializer_list>
#include <string>
#include <variant>
#include <vector>

#include "engine/Delegate.h"
#include "engine/Math.h"

namespace KorvGame::Engine {

class SceneObject;
class Component;

class Fields {
 public:
  // One of a few words, kept as a number.
  struct Choice {
    std::function<int()> get;
    std::function<void(int)> set;
    std::vector<const char*> words;
  };
  // A reference to another object or component; written as a "/" path from the template's root.
  struct Link {
    std::function<Bindable*()> get;
    std::function<void(Bindable*)> set;             // an object of exactly the wanted kind
    std::function<Bindable*(SceneObject*)> choose;  // what this setting wants of that scene object
  };
  using Slot = std::variant<bool*, int*, float*, std::string*, Vec2*, Vec3*, Color*, std::vector<std::string>*,
                            std::vector<int>*, std::vector<float>*, Choice, Link>;

  virtual ~Fields() = default;

  template <class T>
  Fields& operator()(const char* name, T& value) {
    Visit(name, Slot(&value));
    return *this;
  }
  template <class T>
  Fields& operator()(const char* name, Ref<T>& value);
  template <class E>
  Fields& operator()(const char* name, E& value, std::initializer_list<const char*> words) {
    Visit(name, Slot(Choice{[&value] { return int(value); }, [&value](int i) { value = E(i); }, words}));
    return *this;
  }

 protected:
  virtual void Visit(const char* name, Slot slot) = 0;
};

}  // namespace KorvGame::Engine
