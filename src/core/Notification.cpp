#include "core/Notification.h"

#include "engine/Log.h"

namespace KorvGame {

bool INotification::Carries(size_t index, const TypeTag& expected, const std::source_location& who) const {
  const TypeTag* sent = data_[index].type;
  if (sent == &expected) return true;
  if (sent) {
    const std::string file = who.file_name();
    const std::string clase = file.substr(file.find_last_of('/') + 1);
    Engine::Log::Error("参数类型不匹配 Clase->" + clase + " Method->" + who.function_name() + ":" +
                       std::to_string(who.line()) + " Send->" + std::string(sent->name) + " Receive->" +
                       std::string(expected.name) + " ");
  }
  return false;
}

}  // namespace KorvGame
