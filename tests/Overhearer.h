#pragma once
// Hears some notifications for a test, from Listen on and as long as it lives.

#include "core/Mediator.h"

namespace KorvGame {

class Overhearer : public Mediator {
 public:
  using Names = std::initializer_list<const char*>;

  explicit Overhearer(std::string name) : Mediator(std::move(name)) {}
  ~Overhearer() override {
    if (hear_) AppFacade::Instance()->RemoveMediator(MediatorName());
  }
  void Listen(Names names, std::function<void(const INotification&)> hear) {
    hear_ = std::move(hear);
    for (const char* name : names) On(Notice<>(name), &Overhearer::Hear);
    AppFacade::Instance()->RegisterMediator(*this);
  }
  // Writes down their names, in order.
  void Listen(Names names, std::vector<std::string>& heard) {
    Listen(names, [&heard](const INotification& notification) { heard.emplace_back(notification.Name()); });
  }

 private:
  void Hear(const INotification& notification) { hear_(notification); }
  std::function<void(const INotification&)> hear_;
};

}  // namespace KorvGame
