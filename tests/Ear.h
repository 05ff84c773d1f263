/*
 * Lets a test count or record notifications by standing as a mediator on the facade. The
 * constructors that take a name or notice end in Listen, which stores the callback, binds the
 * names to Hear and only then registers. Hear counts first and then passes the notification on.
 */
#pragma once
// Hears notifications of the facade for as long as it lives.

#include "core/AppFacade.h"
#include "core/Mediator.h"
#include "util/Format.h"

namespace KorvGame {

class Ear : public Mediator {
 public:
  using Names = std::initializer_list<const char*>;

  // The running number keeps the names apart, since the destructor removes by name.
  Ear() : Mediator(Format("Ear {0}", ++sMade)) {}
  // Only counts.
  explicit Ear(const char* name) : Ear() {
    Listen({name}, [](const INotification&) {});
  }
  // Hands over the values.
  template <class... A, class F>
  Ear(const Notice<A...>& notice, F hear) : Ear() {
    Listen({notice.name.data()}, [hear](const INotification& notification) { notification.Receive<A...>(hear); });
  }
  ~Ear() override {
    // Only Listen sets hear_, so without it nothing was registered.
    if (hear_) AppFacade::Instance()->RemoveMediator(MediatorName());
  }

  void Listen(Names names, std::function<void(const INotification&)> hear) {
    hear_ = std::move(hear);
    for (const char* name : names) On(Notice<>(name), &Ear::Hear);
    AppFacade::Instance()->RegisterMediator(*this);
  }
  // Writes down their names, in order.
  void Listen(Names names, std::vector<std::string>& heard) {
    // Held by reference: heard must outlive the ear.
    Listen(names, [&heard](const INotification& notification) { heard.emplace_back(notification.Name()); });
  }
  int Count() const { return count_; }

 private:
  void Hear(const INotification& notification) {
    ++count_;
    hear_(notification);
  }

  static inline int sMade = 0;
  std::function<void(const INotification&)> hear_;
  int count_ = 0;
};

}  // namespace KorvGame
