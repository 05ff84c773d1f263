#pragma once
// Opens every window by itself: to look through them all, and to find what their classes miss in them.

#include <string>
#include <vector>

namespace KorvGame {

// Shows each template of the interface whose path holds the word, one after the other, and writes its picture into the
// folder (none when that is empty). Returns the log's error lines, each behind its template's path.
std::vector<std::string> ShowAllTemplates(const std::string& folder, const std::string& word = "");

}  // namespace KorvGame
