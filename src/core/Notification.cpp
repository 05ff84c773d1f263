#include "core/Notification.h"

#include "util/Debuger.h"

namespace KorvGame {

void INotification::LogMismatch(size_t index, const TypeTag& expected, const std::source_location& who) const {
  const TypeTag* sent = data_[index].type;
  if (!sent) return;  // fewer values than the receiver would take are no mistake
  const std::string file = who.file_name();
  Debuger::LogError("参数类型不匹配 Clase->{0} Method->{1} Send->{2} Receive->{3} ",
                    file.substr(file.find_last_of('/') + 1), who.function_name() + (":" + std::to_string(who.line())),
                    sent->name, expected.name);
}

}  // namespace KorvGame
