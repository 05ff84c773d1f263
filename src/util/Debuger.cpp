/*
 * Writes a message, followed by its scene object's full path in brackets if there is one.
 */
#include "util/Debuger.h"

#include "engine/SceneObject.h"

namespace KorvGame {

void Debuger::WriteAbout(Engine::Log::Level level, const FormatArg& message, const SceneObject* context) {
  Engine::Log::Write(level, context ? message.Text() + " (" + context->FullPath() + ")" : message.Text());
}

}  // namespace KorvGame
