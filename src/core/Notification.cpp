#include "core/Notification.h"

#include "engine/Log.h"

namespace KorvGame {

void INotification::LogMismatch(size_t index, const TypeTag& expected, const std::source_location& who) const {
  const TypeTag* sent = data_[index].type;
  if (!sent) return;  // fewer values than the receiver would take are no mistake
  const std::string file = who.file_name();
  Engine::Log::Error("参数类型不匹配 Clase->" + file.substr(file.find_last_of('/') + 1) + " Method->" +
                     who.function_name() + ":" + std::to_string(who.line()) + " Send->" + std::string(sent->name) +
                     " Receive->" + std::string(expected.name) + " ");
}

}  // namespace KorvGame
