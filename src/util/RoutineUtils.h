#pragma once
// Routines that belong to no component. The first step runs within the call.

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

// The name under which scripts find those that load assets.
namespace KorvGame::CoroutineUtils {

inline RoutineHandle StartCoroutine(Routine routine) {
  HOTFIX(routine);
  return RoutineUtils::StartRoutine(std::move(routine));
}

}  // namespace KorvGame::CoroutineUtils
