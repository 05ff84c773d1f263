/*
 * Keeps the proxies, mediators, observers and commands by name and carries a notification to
 * whoever listens to its name. NotifyObservers walks the observers listed under that name; where a
 * command is registered the Controller is among them, and its ExecuteCommand makes a new command
 * and runs it. Observer lists are copied on change, so handlers may register and remove during a
 * delivery. The View is made before the Controller, which keeps a plain pointer to it.
 */
#include "core/Facade.h"

#include <stdexcept>

namespace KorvGame {
namespace {

Facade* sFacade = nullptr;

template <class T>
T Take(NameMap<T>& map, std::string_view name) {
  auto it = map.find(name);
  if (it == map.end()) return T();
  // Moved out before the erase, so the caller holds the value when the entry goes. An unknown name
  // gives an empty T.
  T taken = std::move(it->second);
  map.erase(it);
  return taken;
}

}  // namespace

// --- Model

void Model::RegisterProxy(std::shared_ptr<IProxy> proxy) {
  // Stored before OnRegister runs, so the proxy can already be found by name from inside it.
  proxyMap_[proxy->ProxyName()] = proxy;
  proxy->OnRegister();
}

std::shared_ptr<IProxy> Model::RetrieveProxy(std::string_view name) const {
  auto it = proxyMap_.find(name);
  return it == proxyMap_.end() ? nullptr : it->second;
}

std::shared_ptr<IProxy> Model::RemoveProxy(std::string_view name) {
  if (auto proxy = RetrieveProxy(name)) proxy->OnRemove();
  return Take(proxyMap_, name);
}

bool Model::HasProxy(std::string_view name) const {
  return proxyMap_.contains(name);
}

// --- View

void View::RegisterObserver(std::string_view notificationName, Observer observer) {
  auto& list = observerMap_[std::string(notificationName)];
  // A delivery under way keeps the old list, so a newcomer hears only later notifications.
  auto longer = std::make_shared<Observers>(list ? *list : Observers());
  longer->push_back(std::move(observer));
  list = std::move(longer);
}

void View::RemoveObserver(std::string_view notificationName, const void* context) {
  auto it = observerMap_.find(notificationName);
  if (it == observerMap_.end()) return;
  auto shorter = std::make_shared<Observers>(*it->second);
  auto found = std::ranges::find(*shorter, context, &Observer::context);
  if (found == shorter->end()) return;
  // One entry goes per call: a context registered twice under a name needs two calls.
  shorter->erase(found);
  if (shorter->empty())
    observerMap_.erase(it);
  else
    it->second = std::move(shorter);
}

void View::NotifyObservers(const INotification& notification) const {
  auto it = observerMap_.find(notification.Name());
  if (it == observerMap_.end()) return;
  // Holds the list through the loop; a handler that replaces it in the map would otherwise free
  // it.
  const auto now = it->second;
  for (const Observer& observer : *now) observer.notify(notification);
}

bool View::HasObserver(std::string_view notificationName) const {
  auto it = observerMap_.find(notificationName);
  return it != observerMap_.end() && !it->second->empty();
}

void View::RegisterMediator(std::shared_ptr<IMediator> mediator) {
  const std::string name = mediator->MediatorName();
  if (HasMediator(name)) return;
  auto* life = dynamic_cast<Bindable*>(mediator.get());
  // Also overwrites the entry of a destroyed window, which HasMediator counts as absent.
  auto& entry = mediatorMap_[name] = {mediator, std::nullopt};
  if (life) entry.life = life;
  const Observer observer{{life, [mediator](const INotification& n) { mediator->HandleNotification(n); }},
                          mediator.get()};
  for (auto& interest : mediator->ListNotificationInterests()) RegisterObserver(interest, observer);
  mediator->OnRegister();
}

void View::RegisterMediator(IMediator& window) {
  // The owner is empty, so this pointer reaches the window but never deletes it.
  RegisterMediator(std::shared_ptr<IMediator>(std::shared_ptr<void>(), &window));
}

const View::Entry* View::Find(std::string_view name) const {
  auto it = mediatorMap_.find(name);
  if (it == mediatorMap_.end() || (it->second.life && !*it->second.life)) return nullptr;
  return &it->second;
}

std::shared_ptr<IMediator> View::RetrieveMediator(std::string_view name) const {
  auto* entry = Find(name);
  return entry ? entry->mediator : nullptr;
}

std::shared_ptr<IMediator> View::RemoveMediator(std::string_view name) {
  auto mediator = RetrieveMediator(name);
  if (mediator) {
    // The interests are asked for again, so they must be the same as at registration or an
    // observer stays behind.
    for (auto& interest : mediator->ListNotificationInterests()) RemoveObserver(interest, mediator.get());
    mediator->OnRemove();
  }
  Take(mediatorMap_, name);
  return mediator;
}

bool View::HasMediator(std::string_view name) const {
  return Find(name);
}

// --- Controller

void Controller::RegisterCommand(std::string_view notificationName, CommandFactory factory) {
  // Only the first command of a name adds an observer; a second replaces the factory, and one
  // notification still runs one command.
  if (!HasCommand(notificationName))
    view_->RegisterObserver(notificationName, {{this, &Controller::ExecuteCommand}, this});
  commandMap_[std::string(notificationName)] = std::move(factory);
}

void Controller::ExecuteCommand(const INotification& notification) {
  auto it = commandMap_.find(notification.Name());
  if (it == commandMap_.end()) return;
  // A copy, because the command may remove or replace its own registration while it runs.
  const auto factory = it->second;
  factory()->Execute(notification);
}

void Controller::RemoveCommand(std::string_view notificationName) {
  if (Take(commandMap_, notificationName)) view_->RemoveObserver(notificationName, this);
}

bool Controller::HasCommand(std::string_view notificationName) const {
  return commandMap_.contains(notificationName);
}

// --- Facade

Facade::Facade() {
  if (sFacade) throw std::logic_error("Facade Singleton already constructed!");
  sFacade = this;
  model_ = std::make_unique<Model>();
  view_ = std::make_unique<View>();
  controller_ = std::make_unique<Controller>(view_.get());
}

Facade::~Facade() {
  sFacade = nullptr;
}

Facade* Facade::GetInstance() {
  // The constructor sets sFacade itself, so the next call finds this one.
  return sFacade ? sFacade : new Facade;
}

}  // namespace KorvGame
