#pragma once
// Opens every window by itself: to look through them all, and to find what their classes miss in them.

#include <string>
#include <vector>

namespace KorvGame {

// Opens, shows and closes each template of the interface whose path holds the word, one after the other. Returns the
// log's error lines, each behind its template's path. With a folder, its picture is written there, and index.html with
// all of them.
std::vector<std::string> ShowAllTemplates(const std::string& folder, const std::string& word = "");

// Of every window that has a template.
std::vector<std::string> WindowNames();
bool OpenBare(const std::string& name);  // without a controller: it shows only what it knows by itself

}  // namespace KorvGame
