/*
 * Keeps a controller's handlers as pairs of name and function, and passes a notification to those
 * whose name equals its own.
 */
#include "core/Mediator.h"

#include "core/Proxy.h"
#include "util/BaseCalls.h"

namespace KorvGame {

KORV_BASE_CALL(Mediator, ListNotificationInterests)
KORV_BASE_CALL(Mediator, HandleNotification)
KORV_BASE_CALL(Mediator, OnRegister)
KORV_BASE_CALL(Mediator, OnRemove)
KORV_BASE_CALL(Proxy, OnRegister)
KORV_BASE_CALL(Proxy, OnRemove)

std::vector<std::string> Mediator::ListNotificationInterests() const {
  std::vector<std::string> names;
  // Several handlers may share a name: two for ShowThing are listed once here, yet
  // HandleNotification runs both, in the order they were added.
  for (auto& [name, handler] : handlers_)
    if (std::ranges::find(names, name) == names.end()) names.push_back(name);
  return names;
}

void Mediator::HandleNotification(const INotification& notification) {
  for (auto& [name, handler] : handlers_)
    if (name == notification.Name()) handler(notification);
}

void Mediator::Add(std::string_view name, std::function<void(const INotification&)> handler) {
  handlers_.emplace_back(name, std::move(handler));
}

}  // namespace KorvGame
