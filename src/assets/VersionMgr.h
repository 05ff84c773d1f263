#pragma once
// Which version of its files the device holds, which one the servers want, and what a version is made of.

#include <array>
#include <istream>
#include <optional>
#include <string>
#include <string_view>

#include "util/BaseUtil.h"

namespace KorvGame {

class BundleFileInfo;
class Urldata;
class VersionConfig;

struct VersionConst {
  static constexpr const char* VersionFile = "versionconfig.json";
  static std::string StreamingVersionPath();  // what came with the application
  static std::string PersistenVersionPath();  // what a phone has now
  static std::string AppRootVersionPath();    // what a desktop has now
};

class VersionMgr {
 public:
  static inline std::string LoacalVersion, ServerVersion, HotUpdateUrl, ForceUpdateUrl;

  static void UpdateVersionData(const std::string& version, const std::string& hotUpdateUrl,
                                const std::string& forceUpdateUrl);
  static void InitVersion();
  static std::string GetServerVersionFilePath();

  // Major, minor, patch; what is no number counts as 0.
  static std::array<int, 3> Parts(const std::string& version);
};

class VersionUtil {
 public:
  // Digests are upper-case digits. Of no bytes, and of a file that is not there, they are empty.
  static std::string GetMemoryMd5(std::string_view bytes);
  static std::string GetFileMd5(const std::string& path);
  static std::string MD5File(const std::string& fileName);
  static std::string SHA1File(const std::string& fileName);
  static std::string HashFile(const std::string& fileName, const std::string& algName);
  static Bytes HashData(std::istream& stream, const char* algName);  // throws for all but "md5" and "sha1"
  static std::string ByteArrayToHexString(const Bytes& bytes);
  static int64_t GetFileSize(const std::string& path);
  // With its folders. One that must never be half there is written with Engine::WriteFile.
  static bool CreatFile(const std::string& fullPath, std::string_view bytes);
};

// ---- manifests ----

// None for what is no manifest, and for one that names files which no update may touch.
std::optional<VersionConfig> ReadVersionConfig(std::string_view text);
// Two entries with the same text are the same version of a file.
std::string ToString(const BundleFileInfo& file);
Urldata& AddUrl(Urldata& channel, const std::string& url, const std::string& version);

}  // namespace KorvGame
