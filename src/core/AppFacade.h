#pragma once
// The game's one facade. Anyone sends through it; Notify(ShowThing, 5, true) is short for that.

#include "core/Facade.h"
#include "util/Hotfix.h"

namespace KorvGame {

class AppFacade : public Facade {
 public:
  // Made when first asked for, with every service, command and window controller there is. Constructors and OnRegister
  // of those must not ask for it: that ends the start-up.
  static AppFacade* Instance();

  // The controllers of the city's and the stage's own objects come and go with their scenes.
  void InitCityMediator();
  void RemoveCityMediator();
  void InitPVEStageMediator();
  void RemovePVEStageMediator();

  // Called once, before the services and controllers of one player make way for the next one's.
  static inline Callbacks<> OnStartOver;

  AppFacade();

  // The classes hand themselves in from their own files, see KORV_MEDIATOR, KORV_PROXY and KORV_COMMAND. When and in
  // which order they register is settled in AppFacade.cpp.
  template <class T>
  static bool Provide(const char* name) {
    auto make = [] {
      auto made = std::make_shared<T>();
      HotfixMade(made.get());
      return made;
    };
    if constexpr (std::is_base_of_v<IProxy, T>)
      ProvideProxy(name, make);
    else if constexpr (std::is_base_of_v<IMediator, T>)
      ProvideMediator(name, make);
    else
      ProvideCommand(name, [] { return std::make_unique<T>(); });
    return true;
  }

 private:
  void StartOver();
  static void ProvideProxy(const char* name, std::function<std::shared_ptr<IProxy>()> factory);
  static void ProvideMediator(const char* name, std::function<std::shared_ptr<IMediator>()> factory);
  static void ProvideCommand(const char* name, CommandFactory factory);
};

template <class... A>
void Notify(const Notice<A...>& notice, const std::type_identity_t<A>&... values) {
  AppFacade::Instance()->SendNotification(notice, values...);
}

// Says that a service or controller was asked for and is not registered.
void LogIsNull(std::string_view name);

}  // namespace KorvGame
