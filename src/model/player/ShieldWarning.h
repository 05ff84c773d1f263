#pragma once

#include <optional>
#include <string>

namespace KorvGame {

// What a lord is told before he attacks or scouts from under a shield, which then breaks. None when he has no shield.
std::optional<std::string> ShieldWarning();

}  // namespace KorvGame
