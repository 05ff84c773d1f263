#pragma once
// Where the pictures lie that templates and code name without loading them. The application's own are below
// content/art; an update may bring more.

#include <functional>
#include <string>
#include <unordered_map>

namespace KorvGame::Engine::Art {

// A folder's files, "Sword.png", each with what reads it.
using Files = std::unordered_map<std::string, std::function<std::string()>>;

// What an update brought for a folder; it stands above the application's own.
inline std::function<Files(const std::string& folder)> Newer;
// Pictures of such folders are read anew when they are next drawn.
void Forget(const std::function<bool(const std::string& folder)>& isChanged);

}  // namespace KorvGame::Engine::Art
