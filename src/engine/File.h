#pragma once

#include <fstream>
#include <optional>
#include <string>
#include <string_view>

namespace KorvGame::Engine {

// A whole file; none when it can't be read. In one piece: reading by iterators takes a hundred times as long.
inline std::optional<std::string> ReadFile(const std::string& path) {
  std::ifstream in(path, std::ios::binary | std::ios::ate);
  const std::streamoff size = in ? std::streamoff(in.tellg()) : -1;
  if (size < 0 || size > std::streamoff(1) << 32) return std::nullopt;  // folders tell absurd sizes
  std::string bytes(size_t(size), 0);
  in.seekg(0);
  return in.read(bytes.data(), size) ? std::optional(std::move(bytes)) : std::nullopt;
}

// Whole or not at all, also when the power fails: until all of it is on the disk the old file stays. From any thread.
bool WriteFile(const std::string& path, std::string_view bytes);

}  // namespace KorvGame::Engine
