/*
 * Shows scripts a notification's name and values, and logs when a receiver asks for another type
 * than the one sent.
 */
#include "core/Notification.h"

#include "util/Debuger.h"

namespace KorvGame {
namespace {

// In a script: notification:Name() and local count, isFree = notification:Values()
[[maybe_unused]] const bool kScript = [] {
  Script::Expose<INotification>("Name", &INotification::Name);
  Script::AddOperation(kTypeTag<INotification>, "Values", "values... (INotification::*)()", [](lua_State* L) {
    const auto* notification = Script::PullObject<INotification>(L, 1);
    if (!notification) throw std::invalid_argument("no notification");
    int count = 0;
    // Values fill the slots from the front, so the first empty one ends the list; two values give
    // count 2.
    for (; count < 3 && notification->Data()[count].type; ++count) {
      const NotifiData& data = notification->Data()[count];
      if (data.type == &kTypeTag<Script::Kept>)
        static_cast<const Script::Kept*>(data.value)->Begin();
      else
        Script::PushAs(L, *data.form, data.value);
    }
    // Lua takes this many results from the top of the stack.
    return count;
  });
  return true;
}();

}  // namespace

void INotification::LogMismatch(size_t index, const TypeTag& expected, const std::source_location& who) const {
  const TypeTag* sent = data_[index].type;
  if (!sent) return;  // fewer values than the receiver would take are no mistake
  const std::string file = who.file_name();
  // Without a slash find_last_of gives npos, and npos + 1 wraps to 0, which keeps the whole name.
  Debuger::LogError("参数类型不匹配 Clase->{0} Method->{1} Send->{2} Receive->{3} ",
                    file.substr(file.find_last_of('/') + 1), who.function_name() + (":" + std::to_string(who.line())),
                    sent->name, expected.name);
}

}  // namespace KorvGame
