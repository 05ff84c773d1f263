/*
 * Lets scripts run the base OnPreClose of any window's mediator through LetGo, which bypasses
 * overrides.
 */
#include "ui/WindowMediator.h"

#include "util/BaseCalls.h"

namespace KorvGame {

[[maybe_unused]] static const bool kBaseCalls = Script::AddBaseCall<AnyWindowMediator>(
    "OnPreClose", &AnyWindowMediator::LetGo, [](AnyWindowMediator& self) { self.LetGo(); }, {"WindowMediator"});

}  // namespace KorvGame
