#pragma once
// Counts a notification of the facade for as long as it lives.

#include "core/AppFacade.h"
#include "core/Mediator.h"

namespace KorvGame {

class Ear {
 public:
  explicit Ear(const char* name) : listener_(std::make_shared<Listener>(name)) {
    AppFacade::Instance()->RegisterMediator(listener_);
  }
  ~Ear() { AppFacade::Instance()->RemoveMediator(listener_->MediatorName()); }
  int Count() const { return listener_->count; }

 private:
  struct Listener : Mediator {
    explicit Listener(const char* name) : Mediator(std::string("Ear of ") + name) {
      On(Notice<>{name}, &Listener::Hear);
    }
    void Hear() { ++count; }
    int count = 0;
  };
  std::shared_ptr<Listener> listener_;
};

}  // namespace KorvGame
