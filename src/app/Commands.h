#pragma once
// The driver's scripts as text: lines, their words, and the files that they include.

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace KorvGame {

// Parted by spaces, except between quotation marks; "#" begins a remark.
std::vector<std::string> WordsOf(const std::string& line);

// A file's lines, with $1 to $9 standing for the words that its "include" gave. None when it can't be read.
std::optional<std::vector<std::string>> LinesOf(const std::filesystem::path& file,
                                                const std::vector<std::string>& given = {});

// What the driver would obey, one by one: no remarks, and includes unfolded. One that can't be read stays as it is.
std::vector<std::string> CommandsOf(const std::filesystem::path& file, const std::vector<std::string>& given = {});

}  // namespace KorvGame
