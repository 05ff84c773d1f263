#include "engine/File.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <mutex>

namespace KorvGame::Engine {
namespace {

bool Fill(int file, std::string_view bytes) {
  while (!bytes.empty()) {
    const ssize_t n = write(file, bytes.data(), bytes.size());
    if (n < 0 && errno == EINTR) continue;
    if (n <= 0) return false;
    bytes.remove_prefix(size_t(n));
  }
  return fsync(file) == 0;
}

}  // namespace

bool WriteFile(const std::string& path, std::string_view bytes) {
  static std::mutex lock;  // two writers of one file would share the half one
  const std::lock_guard guard(lock);
  const std::string half = path + ".new";
  const int file = open(half.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (file < 0) return false;
  const bool isWhole = Fill(file, bytes);
  if (close(file) != 0 || !isWhole || rename(half.c_str(), path.c_str()) != 0) {
    unlink(half.c_str());
    return false;
  }
  // The new name, too, must be on the disk.
  const int folder = open(path.substr(0, path.rfind('/') + 1).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (folder >= 0) fsync(folder), close(folder);
  return true;
}

}  // namespace KorvGame::Engine
