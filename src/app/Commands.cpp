/*
 * Turns script files into commands. WordsOf splits a line, LinesOf reads a file and fills in the
 * include's words, and CommandsOf combines both, calling itself for each include, with paths
 * relative to the file that names them.
 */
#include "app/Commands.h"

#include <algorithm>
#include <fstream>

namespace KorvGame {

std::vector<std::string> WordsOf(const std::string& line) {
  std::vector<std::string> words;
  std::string word;
  // Tells a begun word from none, so that a pair of quotation marks gives an empty word. A "#"
  // inside a word, as in a#b, belongs to it.
  bool quoted = false, any = false;
  for (char c : line) {
    if (c == '"') {
      quoted = !quoted;
      any = true;
    } else if (!quoted && (c == ' ' || c == '\t')) {
      if (any) words.push_back(word);
      word.clear();
      any = false;
    } else if (!quoted && c == '#' && !any) {
      break;
    } else {
      word += c;
      any = true;
    }
  }
  if (any) words.push_back(word);
  return words;
}

std::optional<std::vector<std::string>> LinesOf(const std::filesystem::path& file,
                                                const std::vector<std::string>& given) {
  std::ifstream text(file);
  if (!text) return {};
  std::vector<std::string> lines;
  for (std::string line; std::getline(text, line); lines.push_back(line))
    for (size_t at = line.find('$'); at != line.npos; at = line.find('$', at)) {
      // "$2" gives index 1. Characters below "1", and the end of the line, wrap to a huge number
      // and stay unreplaced.
      const size_t number = size_t(line[at + 1] - '1');
      if (number < given.size()) line.replace(at, 2, given[number]);
      // Steps over the inserted text, so that a "$" in it isn't replaced again.
      at += number < given.size() ? given[number].size() : 1;
    }
  return lines;
}

std::vector<std::string> CommandsOf(const std::filesystem::path& file, const std::vector<std::string>& given) {
  const auto lines = LinesOf(file, given);
  if (!lines) return {"include \"" + file.string() + '"'};
  std::vector<std::string> commands;
  for (const std::string& line : *lines) {
    const auto words = WordsOf(line);
    if (words.size() > 1 && words[0] == "include")
      std::ranges::move(CommandsOf(file.parent_path() / words[1], {words.begin() + 2, words.end()}),
                        std::back_inserter(commands));
    else if (!words.empty())
      commands.push_back(line);
  }
  return commands;
}

}  // namespace KorvGame
