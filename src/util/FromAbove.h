#pragma once
// What util needs of the floors above it. They fill it in when they start.

#include <functional>
#include <string>

namespace KorvGame::FromAbove {

// The text of a language key (UIUtil::XLAT); until the language tables are there, a key is its own text.
inline std::function<std::string(const std::string& key, bool isBold, bool isUpper)> XLAT =
    [](const std::string& key, bool, bool) { return key; };

// The key that login hashes are made with, from the settings. Never logged.
inline std::string LoginPublicKey;

}  // namespace KorvGame::FromAbove
