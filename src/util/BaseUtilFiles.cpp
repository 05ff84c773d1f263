// Reading and writing whole files. These few lines go to the engine's log also when the log gate is shut: a file that
// is missing or can't be kept must not go unnoticed.

#include <filesystem>

#include "engine/App.h"
#include "engine/File.h"
#include "engine/Log.h"
#include "util/BaseUtil.h"
#include "util/Hotfix.h"

namespace KorvGame::BaseUtil {
namespace {

namespace fs = std::filesystem;
// This prefix marks a path that GetReadPath resolved to a file in the writable folder. ReadBytes
// strips it, DeleteFile insists on it and Write refuses it.
constexpr std::string_view kLocal = "file://";

std::string Slashes(std::string path) {
  std::replace(path.begin(), path.end(), '\\', '/');
  return path;
}

// Whether a path stays below a folder once its ".." are followed.
bool Within(const std::string& folder, const std::string& path) {
  // The comparison is made on the text of the paths, so it also works for a file that doesn't
  // exist yet. With the folder /data/, the path /data/a/../../x becomes /x and fails.
  return fs::path(path).lexically_normal().string().starts_with(fs::path(folder).lexically_normal().string());
}

}  // namespace

// GetReadPath and GetWritePath append a relative path without adding a separator, so the folder
// has to bring its own trailing slash.
std::string SPersistent() {
  HOTFIX();
  return Slashes(App::Get().WritableFolder());
}

std::string SStreaming() {
  HOTFIX();
  return Slashes(App::Get().BuiltFolder());
}

std::string GetReadPath(std::string SPath) {
  HOTFIX(SPath);
  SPath = Slashes(std::move(SPath));
  // What has a scheme or already lies in the built folder passes through unchanged, so resolving a
  // result a second time gives the same result.
  if (SPath.find("://") != std::string::npos || SPath.starts_with(SStreaming())) return SPath;
  const std::string own = SPath.starts_with(SPersistent()) ? SPath : SPersistent() + SPath;
  std::error_code ignored;
  // A file in the writable folder hides the one of the same relative path in the built folder.
  // With the error code a failed check counts as "not there" instead of throwing.
  if (Within(SPersistent(), own) && fs::is_regular_file(own, ignored)) return std::string(kLocal) + own;
  return SStreaming() + SPath;
}

// An empty result means that the path is refused; Write relies on that.
std::string GetWritePath(std::string SPath) {
  HOTFIX(SPath);
  SPath = Slashes(std::move(SPath));
  // A path in the built folder is moved to the same relative place in the writable one. To read
  // that copy back, use the relative path: GetReadPath leaves a full built path as it is.
  if (SPath.starts_with(SStreaming())) SPath.erase(0, SStreaming().size());
  if (!SPath.starts_with(SPersistent())) {
    if (SPath.starts_with("/")) return "";
    SPath = SPersistent() + SPath;
  }
  // A trailing slash would name a folder, which can't be written as a file.
  return Within(SPersistent(), SPath) && !SPath.ends_with("/") ? SPath : "";
}

// Missing, unreadable and empty files all give empty bytes, so callers can't tell them apart.
Bytes ReadBytes(const std::string& SPath) {
  HOTFIX(SPath);
  const std::string place = GetReadPath(SPath);
  const std::string file = place.starts_with(kLocal) ? place.substr(kLocal.size()) : place;
  std::error_code error;
  if (fs::is_regular_file(file, error)) {
    const auto bytes = Engine::ReadFile(file);
    if (bytes && !bytes->empty()) return {bytes->begin(), bytes->end()};
  }
  // The place goes along with its prefix, because ReportUnreadable deletes nothing without it:
  // files in the built folder are left alone.
  ReportUnreadable(place);
  return {};
}

// One that can't be read today may be fine tomorrow.
void ReportUnreadable(const std::string& place) {
  HOTFIX(place);
  std::error_code error;
  // Only a file that is there and has no content counts as broken. When the size can't be read,
  // the error code is set and the file stays.
  const bool empty = place.starts_with(kLocal) && fs::file_size(place.substr(kLocal.size()), error) == 0 && !error;
  // Once the empty file is gone, the next read of the same relative path falls back to the built
  // folder.
  if (empty && DeleteFile(place)) Engine::Log::Info("Deleted broken file: [" + place + "]");
  Engine::Log::Error("File Not Found: [" + place + "] !");
}

std::shared_ptr<std::stringstream> ReadStream(const std::string& SPath) {
  HOTFIX(SPath);
  const Bytes bytes = ReadBytes(SPath);
  if (bytes.empty()) return nullptr;
  return std::make_shared<std::stringstream>(std::string(bytes.begin(), bytes.end()));
}

std::string ReadString(const std::string& SPath, Encoding Enc) {
  HOTFIX(SPath, Enc);
  return GetString(ReadBytes(SPath), Enc);
}

TextArray ReadArray(const std::string& SPath, Encoding Enc, std::string_view SLineNode, bool dropEmpty) {
  HOTFIX(SPath, Enc, SLineNode, dropEmpty);
  return ToArray(ReadString(SPath, Enc), SLineNode, dropEmpty);
}

TextTable ReadTable(const std::string& SPath, Encoding Enc, std::string_view SLineNode, std::string_view STabNode) {
  HOTFIX(SPath, Enc, SLineNode, STabNode);
  return ToTable(ReadString(SPath, Enc), SLineNode, STabNode);
}

// The other overloads convert their data and end here, so these refusals hold for them too.
bool Write(const std::string& SPath, const Bytes& Data) {
  HOTFIX(SPath, Data);
  // ReadBytes takes an empty file for a broken one and has it deleted, so none is written on
  // purpose.
  if (Data.empty()) {
    Engine::Log::Error("Cannot save broken data to file: [" + SPath + "], Use DeleteFile to instead");
    return false;
  }
  if (SPath.starts_with(kLocal)) {
    Engine::Log::Error("Cannot save file to web or streaming: [" + SPath + "]");
    return false;
  }
  const std::string place = GetWritePath(SPath);
  std::error_code error;
  // The error is not looked at: if the folders can't be made, the write below fails and is
  // reported there.
  if (!place.empty()) fs::create_directories(fs::path(place).parent_path(), error);
  const std::string_view bytes(reinterpret_cast<const char*>(Data.data()), Data.size());
  if (!place.empty() && Engine::WriteFile(place, bytes)) return true;
  Engine::Log::Error("Cannot save file: [" + SPath + "]");
  return false;
}

bool Write(const std::string& SPath, const std::stringstream& Ms) {
  HOTFIX(SPath, Ms);
  const std::string data = Ms.str();
  return Write(SPath, Bytes(data.begin(), data.end()));
}

bool Write(const std::string& SPath, std::string_view SData, Encoding Enc) {
  HOTFIX(SPath, SData, Enc);
  return Write(SPath, ToBytes(SData, Enc));
}

bool Write(const std::string& SPath, const TextArray& DataArray, Encoding Enc, std::string_view SLineNode) {
  HOTFIX(SPath, DataArray, Enc, SLineNode);
  return Write(SPath, GetString(DataArray, SLineNode), Enc);
}

bool Write(const std::string& SPath, const TextTable& DataTable, Encoding Enc, std::string_view SLineNode,
           std::string_view STabNode) {
  HOTFIX(SPath, DataTable, Enc, SLineNode, STabNode);
  return Write(SPath, GetString(DataTable, SLineNode, STabNode), Enc);
}

// Takes the prefixed form that GetReadPath returns; a plain path gives false. So do a folder and a
// file that doesn't exist.
bool DeleteFile(const std::string& SPath) {
  HOTFIX(SPath);
  if (!SPath.starts_with(kLocal)) return false;
  const std::string file = SPath.substr(kLocal.size());
  std::error_code error;
  return Within(SPersistent(), file) && fs::is_regular_file(file, error) && fs::remove(file, error);
}

}  // namespace KorvGame::BaseUtil
