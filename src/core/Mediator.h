#pragma once
// Window controllers. A constructor says what is heard and which operation takes it:
//   On(CityNotifyPublic::Gongneng, &HarvestMediator::HandleShow);
// A handler takes the notification's values, or the first of them, or none, or the whole const INotification&.

#include <functional>

#include "core/AppFacade.h"
#include "util/ClassName.h"
#include "util/Hotfix.h"

namespace KorvGame {

class Mediator : public Bindable, public Notifier, public IMediator {
 public:
  explicit Mediator(std::string mediatorName = "Mediator", Ref<Bindable> viewComponent = nullptr)
      : mediatorName_(std::move(mediatorName)), viewComponent_(viewComponent) {}

  std::string MediatorName() const override { return mediatorName_; }
  // The window or scene object it controls; may be none.
  Bindable* ViewComponent() const { return viewComponent_.Get(); }
  void SetViewComponent(Bindable* component) { viewComponent_ = component; }

  std::vector<std::string> ListNotificationInterests() const override;
  void HandleNotification(const INotification& notification) override;
  void OnRegister() override {}
  void OnRemove() override {}

 protected:
  template <class... A, class M, class... P>
  void On(const Notice<A...>& notice, void (M::*handler)(P...),
          std::source_location where = std::source_location::current()) {
    if constexpr (!TakesAll<P...>()) static_assert(Takes<TypeList<A...>, std::decay_t<P>...>(), "not what is sent");
    Listen(notice.name, handler, where);
  }

 private:
  template <class...>
  struct TypeList {};
  template <class... P>
  static constexpr bool TakesAll() {
    return std::is_same_v<TypeList<P...>, TypeList<const INotification&>>;
  }
  // Whether P are the first types of the list.
  template <class List, class... P>
  static constexpr bool Takes() {
    return []<class... A>(TypeList<A...>) {
      if constexpr (sizeof...(P) > sizeof...(A))
        return false;
      else
        return []<size_t... I>(std::index_sequence<I...>) {
          return (std::is_same_v<P, std::tuple_element_t<I, std::tuple<A...>>> && ...);
        }
      (std::index_sequence_for<P...>());
    }(List());
  }

  template <class M, class... P>
  void Listen(std::string_view name, void (M::*handler)(P...), std::source_location where) {
    auto* self = static_cast<M*>(this);
    Add(name, [self, handler, where](const INotification& notification) {
      if constexpr (TakesAll<P...>())
        (self->*handler)(notification);
      else
        notification.Receive<std::decay_t<P>...>([&](const std::decay_t<P>&... values) { (self->*handler)(values...); },
                                                 where);
    });
  }
  void Add(std::string_view name, std::function<void(const INotification&)> handler);

  std::string mediatorName_;
  Ref<Bindable> viewComponent_;
  std::vector<std::pair<std::string, std::function<void(const INotification&)>>> handlers_;
};

// The window manager's door; the ui module puts it here.
struct WindowDoor {
  // Opens the window of that template in a layer, or brings it to the top, and gives its component.
  static inline Bindable* (*open)(std::string_view uiPath, int layer) = nullptr;
};

// A controller under its class's name, with its window's type: class HarvestMediator : public
// BaseMediator<HarvestMediator, HarvestPopUp>. The window's class may be declared only.
template <class Self, class TView>
class BaseMediator : public Mediator {
 public:
  static inline const std::string NAME = ClassName<Self>();

  explicit BaseMediator(TView* viewComponent = nullptr) : Mediator(NAME) {
    if (viewComponent) SetView(viewComponent);
    HOTFIX_CONSTRUCTED(this);
  }

  Script::Extras LuaExtendtionDic;  // scripts keep values of their own here

  // A script may have the controller hear more, or something else.
  std::vector<std::string> ListNotificationInterests() const override {
    HOTFIX(this);
    return Mediator::ListNotificationInterests();
  }
  void HandleNotification(const INotification& notification) override {
    HOTFIX(this, notification);
    Mediator::HandleNotification(notification);
  }

  // The registered controller, or none. Once found it stays the answer for this player, also when it was removed.
  static Self* Instance() {
    HOTFIX();
    if (!_mediator && (_mediator = std::dynamic_pointer_cast<Self>(AppFacade::Instance()->RetrieveMediator(NAME))))
      AppFacade::OnStartOver.Add([] { _mediator = nullptr; });
    if (!_mediator) LogIsNull(NAME);
    return _mediator.get();
  }

  // The open window, or none.
  TView* View() const {
    HOTFIX(this);
    if (!_view) _view = dynamic_cast<TView*>(ViewComponent());
    return _view.Get();
  }
  void SetView(TView* view) {
    HOTFIX(this, view);
    _view = view;
    SetViewComponent(view);
  }

 protected:
  // Opens the window in the given layer and keeps it as the View.
  template <class Layer>
  TView* Open(std::string_view uiPath, Layer layer) {
    HOTFIX(this, uiPath, layer);
    SetView(WindowDoor::open ? dynamic_cast<TView*>(WindowDoor::open(uiPath, int(layer))) : nullptr);
    return View();
  }

 private:
  static inline std::shared_ptr<Self> _mediator;
  mutable Ref<TView> _view;
};

// In the controller's .cpp; the facade then makes it in its place.
#define KORV_MEDIATOR(Type) \
  [[maybe_unused]] static const bool kProvided##Type = ::KorvGame::AppFacade::Provide<Type>(#Type);

}  // namespace KorvGame
