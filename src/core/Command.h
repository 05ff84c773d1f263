#pragma once
// What runs when a notification with a command is sent: a new object each time.

#include <deque>

#include "core/AppFacade.h"

namespace KorvGame {

class SimpleCommand : public Notifier, public ICommand {
 public:
  void Execute(const INotification&) override {}
};

// Runs the commands it was given, once.
class MacroCommand : public Notifier, public ICommand {
 public:
  void Execute(const INotification& notification) override {
    for (; !subcommands_.empty(); subcommands_.pop_front()) subcommands_.front()()->Execute(notification);
  }

 protected:
  void AddSubCommand(CommandFactory factory) { subcommands_.push_back(std::move(factory)); }

 private:
  std::deque<CommandFactory> subcommands_;  // a running one may add others
};

// In the command's .cpp.
#define KORV_COMMAND(Type) \
  [[maybe_unused]] static const bool kProvided##Type = ::KorvGame::AppFacade::Provide<Type>(#Type);

}  // namespace KorvGame
