#pragma once
// The notification framework: the facade hands each notification to the observers of its name (mediators, and the
// controller for names with a command); proxies are found by name in the model. Main thread only.

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/Notification.h"
#include "engine/Delegate.h"

namespace KorvGame {

class ICommand {
 public:
  virtual ~ICommand() = default;
  virtual void Execute(const INotification& notification) = 0;
};
using CommandFactory = std::function<std::unique_ptr<ICommand>()>;

class IProxy {
 public:
  virtual ~IProxy() = default;
  virtual std::string ProxyName() const = 0;
  virtual void OnRegister() = 0;
  virtual void OnRemove() = 0;
};

// A window controller; some windows are their own.
class IMediator {
 public:
  virtual ~IMediator() = default;
  virtual std::string MediatorName() const = 0;
  virtual std::vector<std::string> ListNotificationInterests() const = 0;
  virtual void HandleNotification(const INotification& notification) = 0;
  virtual void OnRegister() = 0;
  virtual void OnRemove() = 0;
};

// Somebody's wish to hear notifications. The context says whose it is, for removal.
struct Observer {
  Delegate<void(const INotification&)> notify;
  const void* context = nullptr;
};

struct NameHash {
  using is_transparent = void;
  size_t operator()(std::string_view s) const { return std::hash<std::string_view>()(s); }
};
template <class T>
using NameMap = std::unordered_map<std::string, T, NameHash, std::equal_to<>>;

// The services by name.
class Model {
 public:
  void RegisterProxy(std::shared_ptr<IProxy> proxy);  // replaces one of the same name without a word
  std::shared_ptr<IProxy> RetrieveProxy(std::string_view name) const;
  std::shared_ptr<IProxy> RemoveProxy(std::string_view name);
  bool HasProxy(std::string_view name) const;

 private:
  NameMap<std::shared_ptr<IProxy>> proxyMap_;
};

// The mediators by name, and who listens to what.
class View {
 public:
  void RegisterObserver(std::string_view notificationName, Observer observer);
  void RemoveObserver(std::string_view notificationName, const void* context);
  // Calls those who listened when the delivery began, in the order in which they registered.
  void NotifyObservers(const INotification& notification) const;
  bool HasObserver(std::string_view notificationName) const;

  void RegisterMediator(std::shared_ptr<IMediator> mediator);  // the first of a name stays
  void RegisterMediator(IMediator& window);  // a window that is its own mediator; removes itself when it closes
  std::shared_ptr<IMediator> RetrieveMediator(std::string_view name) const;
  std::shared_ptr<IMediator> RemoveMediator(std::string_view name);
  bool HasMediator(std::string_view name) const;

 private:
  using Observers = std::vector<Observer>;
  struct Entry {
    std::shared_ptr<IMediator> mediator;
    std::optional<Ref<Bindable>> life;  // a window may be destroyed without a word
  };
  const Entry* Find(std::string_view name) const;

  NameMap<Entry> mediatorMap_;
  NameMap<std::shared_ptr<const Observers>> observerMap_;  // a list is replaced, never changed, while others walk it
};

// Which notification runs which command.
class Controller : public Bindable {
 public:
  explicit Controller(View* view) : view_(view) {}
  void RegisterCommand(std::string_view notificationName, CommandFactory factory);
  void ExecuteCommand(const INotification& notification);
  void RemoveCommand(std::string_view notificationName);
  bool HasCommand(std::string_view notificationName) const;

 private:
  View* view_;
  NameMap<CommandFactory> commandMap_;
};

class Facade : public INotifier {
 public:
  Facade();  // fails when there is one already
  ~Facade() override;
  // The one facade there is; a plain one is made when the game's does not exist yet.
  static Facade* GetInstance();

  void RegisterCommand(std::string_view name, CommandFactory factory) { controller_->RegisterCommand(name, factory); }
  void RemoveCommand(std::string_view name) { controller_->RemoveCommand(name); }
  bool HasCommand(std::string_view name) const { return controller_->HasCommand(name); }
  void RegisterProxy(std::shared_ptr<IProxy> proxy) { model_->RegisterProxy(std::move(proxy)); }
  std::shared_ptr<IProxy> RetrieveProxy(std::string_view name) const { return model_->RetrieveProxy(name); }
  std::shared_ptr<IProxy> RemoveProxy(std::string_view name) { return model_->RemoveProxy(name); }
  bool HasProxy(std::string_view name) const { return model_->HasProxy(name); }
  void RegisterMediator(std::shared_ptr<IMediator> mediator) { view_->RegisterMediator(std::move(mediator)); }
  void RegisterMediator(IMediator& window) { view_->RegisterMediator(window); }
  std::shared_ptr<IMediator> RetrieveMediator(std::string_view name) const { return view_->RetrieveMediator(name); }
  std::shared_ptr<IMediator> RemoveMediator(std::string_view name) { return view_->RemoveMediator(name); }
  bool HasMediator(std::string_view name) const { return view_->HasMediator(name); }
  void NotifyObservers(const INotification& notification) { view_->NotifyObservers(notification); }
  bool HasObserver(std::string_view notificationName) const { return view_->HasObserver(notificationName); }

 protected:
  void Deliver(const INotification& notification) override { NotifyObservers(notification); }

  std::unique_ptr<Model> model_;
  std::unique_ptr<View> view_;
  std::unique_ptr<Controller> controller_;
};

// Base of those who send through the one facade.
class Notifier : public INotifier {
 protected:
  static KorvGame::Facade* Facade() { return KorvGame::Facade::GetInstance(); }
  void Deliver(const INotification& notification) override { Facade()->NotifyObservers(notification); }
};

}  // namespace KorvGame
