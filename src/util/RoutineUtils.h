#pragma once
// Routines that belong to no component. Scripts know this as CoroutineUtils, too.

#include "engine/Routine.h"
#include "util/Hotfix.h"

namespace KorvGame::RoutineUtils {

inline RoutineHandle StartRoutine(Routine routine) {
  HOTFIX(routine);
  return Engine::StartRoutine(std::move(routine));
}

// Ends it before its next step.
inline void StopRoutine(RoutineHandle handle) {
  HOTFIX(handle);
  handle.Stop();
}

}  // namespace KorvGame::RoutineUtils
