#pragma once
// The platform's services outside the game, one wrapper each. The rest of the game talks to static faces that know
// their wrapper:
//
//   class GoogleMgr : public SDKInstance<GoogleInstance> { ... };       GoogleMgr::SignIn(callback)

#include <map>
#include <memory>
#include <string>
#include <typeindex>

#include "core/ChannelType.h"
#include "util/ClassName.h"
#include "util/Debuger.h"
#include "util/OrderedMap.h"
#include "util/Singleton.h"

namespace KorvGame {

class ISDK : public Bindable {
 public:
  virtual void Init() = 0;
  virtual void Destroy() = 0;
};

class SDKMgr {
 public:
  static ChannelType Channel();  // how the player signs in and pays, for the whole run

  static void Init();
  static void InitChannel();
  static void Destroy();

  // The registered wrapper, a new one when there is none.
  template <class T>
  static std::shared_ptr<T> AddSDK() {
    HOTFIX();
    auto& sdk = Registered()[typeid(T)];
    if (!sdk) sdk = std::make_shared<T>();
    return std::static_pointer_cast<T>(sdk);
  }
  template <class T>
  static std::shared_ptr<T> GetSDK() {
    HOTFIX();
    return std::static_pointer_cast<T>(Registered().Get(typeid(T)));
  }

  using Data = std::map<std::string, std::string>;
  static Data GetData(const std::map<std::string, FormatArg>& values);  // all values as text

 private:
  static OrderedMap<std::type_index, std::shared_ptr<ISDK>>& Registered();
};

// The base of a wrapper's static face.
template <class T>
class SDKInstance {
 public:
  // None, and a log line, when it isn't registered.
  static std::shared_ptr<T> Instance() {
    HOTFIX();
    auto& sdk = Found::Instance()->sdk;
    if (!sdk) sdk = SDKMgr::GetSDK<T>();
    if (!sdk) Debuger::Log("{0} SDK UnInit", ClassName<T>());
    return sdk;
  }

 protected:
  // Has the wrapper do something; without one nothing happens.
  template <class R, class... P>
  static R Tell(R (T::*operation)(P...), const std::type_identity_t<std::decay_t<P>>&... values) {
    const auto sdk = Instance();
    return sdk ? (sdk.get()->*operation)(values...) : R();
  }

 private:
  struct Found : Singleton<Found> {
    std::shared_ptr<T> sdk;
  };
};

}  // namespace KorvGame
