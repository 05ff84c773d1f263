/*
 * Keeps the version strings of the device and the server, computes digests and sizes of files, and
 * reads the manifests that list an update's files. Digests of files run through DigestOf to
 * HashData and come out as hex text. ReadVersionConfig lets a manifest pass only when IsAllowed
 * accepts each entry, and InitVersion takes the local version from a manifest read that way. The
 * version strings are static and stay empty until they are set.
 */
#include "assets/VersionMgr.h"

#include <openssl/evp.h>

#include <charconv>
#include <filesystem>
#include <fstream>

#include "assets/BaseLoader.h"
#include "assets/PackageFormat.h"
#include "assets/VersionConfig.pb.h"
#include "net/Json.h"
#include "net/NetUWRMgr.h"
#include "util/Debuger.h"
#include "util/Format.h"

namespace KorvGame {
namespace {

namespace fs = std::filesystem;

std::string DigestOf(const std::string& path, const char* algName) {
  std::ifstream file(path, std::ios::binary);
  // Some systems let a directory be opened like a file, hence the second test. An existing empty
  // file still gets a digest, unlike empty bytes in GetMemoryMd5.
  return file && fs::is_regular_file(path) ? VersionUtil::ByteArrayToHexString(VersionUtil::HashData(file, algName))
                                           : "";
}

// On phones updates share their folder with everything else that the game keeps, and with its half files and copies,
// whose names begin the same way.
bool IsAllowed(const BundleFileInfo& file) {
  constexpr std::string_view kOthers[] = {"login.data", "token.data", "versionconfig.json", "preferences.json"};
  const std::string name = PackageFormat::Lower(file.name()), top = name.substr(0, name.find('/'));
  // Only the first part of the path is compared, and only by its beginning: "Login.data.bak" and
  // "login.data/x" are refused, "ui/login.data" is not.
  if (std::ranges::any_of(kOthers, [&](auto other) { return top.starts_with(other); }) || file.size() < 0) return false;
  if (std::any_of(name.begin(), name.end(),
                  [](unsigned char c) { return c < ' ' || c == 127 || c == '\\' || c == ':'; }))
    return false;
  // The added slashes let three searches cover start, middle and end: "/a" becomes "//a/", "a/"
  // becomes "/a//", ".." becomes "/../" and an empty name "//", all refused, while "..a" passes.
  const std::string framed = "/" + name + "/";
  return framed.find("//") == name.npos && framed.find("/./") == name.npos && framed.find("/../") == name.npos;
}

}  // namespace

std::string VersionConst::StreamingVersionPath() {
  HOTFIX();
  // Nothing is put between folder and name, here or in the next two, so the folder must end with
  // its separator.
  return PathUtil::streamingAssetsPath() + VersionFile;
}
std::string VersionConst::PersistenVersionPath() {
  HOTFIX();
  return PathUtil::persistentDataPath() + VersionFile;
}
std::string VersionConst::AppRootVersionPath() {
  HOTFIX();
  return PathUtil::appRootPath() + VersionFile;
}

// ---- the state ----

void VersionMgr::UpdateVersionData(const std::string& version, const std::string& hotUpdateUrl,
                                   const std::string& forceUpdateUrl) {
  HOTFIX(version, hotUpdateUrl, forceUpdateUrl);
  ServerVersion = version;
  HotUpdateUrl = hotUpdateUrl;
  ForceUpdateUrl = forceUpdateUrl;
}

void VersionMgr::InitVersion() {
  HOTFIX();
  // The answer comes through a callback, so LoacalVersion may still be unset on return. A failed
  // request or a refused manifest leaves it as it was.
  NetUWRMgr::Instance()->Get(VersionConst::StreamingVersionPath(), [](const WebRequest& answer) {
    const auto manifest = answer.Failed() ? std::nullopt : ReadVersionConfig(answer.Text());
    if (manifest) LoacalVersion = manifest->version();
  });
}

std::string VersionMgr::GetServerVersionFilePath() {
  HOTFIX();
  const bool isPhone =
      BaseLoader::Platform == RuntimePlatform::Android || BaseLoader::Platform == RuntimePlatform::IPhone;
  return isPhone ? VersionConst::PersistenVersionPath() : VersionConst::AppRootVersionPath();
}

std::array<int, 3> VersionMgr::Parts(const std::string& version) {
  HOTFIX(version);
  std::array<int, 3> parts{};
  std::istringstream in(version);
  std::string text;
  for (int& part : parts) {
    if (!std::getline(in, text, '.')) break;
    const char* end = text.data() + text.size();
    // "1.5b" gives 1, 0, 0: parsing stops at the b, and the 5 already stored has to be cleared. A
    // number too large for int leaves its part at 0, and a fourth part is not read.
    if (std::from_chars(text.data(), end, part).ptr != end) part = 0;
  }
  return parts;
}

// ---- files and digests ----

std::string VersionUtil::GetMemoryMd5(std::string_view bytes) {
  HOTFIX(bytes);
  if (bytes.empty()) return "";
  const auto digest = BaseUtil::ToMD5(Bytes(bytes.begin(), bytes.end()));
  return ByteArrayToHexString({digest.begin(), digest.end()});
}

std::string VersionUtil::GetFileMd5(const std::string& path) {
  HOTFIX(path);
  return DigestOf(path, "md5");
}
std::string VersionUtil::MD5File(const std::string& fileName) {
  HOTFIX(fileName);
  return HashFile(fileName, "md5");
}
std::string VersionUtil::SHA1File(const std::string& fileName) {
  HOTFIX(fileName);
  return HashFile(fileName, "sha1");
}
std::string VersionUtil::HashFile(const std::string& fileName, const std::string& algName) {
  HOTFIX(fileName, algName);
  return DigestOf(fileName, algName.c_str());
}

Bytes VersionUtil::HashData(std::istream& stream, const char* algName) {
  HOTFIX(stream, algName);
  if (!algName) throw std::invalid_argument("algName 不能为 null");
  const std::string name = PackageFormat::Lower(algName);
  if (name != "md5" && name != "sha1") throw std::invalid_argument("algName 只能使用 sha1 或 md5");
  const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> digest(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  EVP_DigestInit_ex(digest.get(), name == "md5" ? EVP_md5() : EVP_sha1(), nullptr);
  char part[1 << 14];
  // A short last block puts the stream in its fail state, so the loop goes by the bytes read:
  // 20000 bytes come as 16384, then 3616, then 0, which ends it.
  while (stream.read(part, sizeof part), stream.gcount() > 0)
    EVP_DigestUpdate(digest.get(), part, size_t(stream.gcount()));
  Bytes result(EVP_MAX_MD_SIZE);
  unsigned size = 0;
  EVP_DigestFinal_ex(digest.get(), result.data(), &size);
  result.resize(size);
  return result;
}

std::string VersionUtil::ByteArrayToHexString(const Bytes& bytes) {
  HOTFIX(bytes);
  std::string text;
  for (uint8_t byte : bytes) text += *FormatArg(byte).Text("X2");
  return text;
}

int64_t VersionUtil::GetFileSize(const std::string& path) {
  HOTFIX(path);
  std::error_code error;
  const auto size = fs::file_size(path, error);
  return error ? 0 : int64_t(size);
}

bool VersionUtil::CreatFile(const std::string& fullPath, std::string_view bytes) {
  HOTFIX(fullPath, bytes);
  std::error_code error;
  // An error here is not looked at, because without the folder the file does not open and the
  // result is false.
  fs::create_directories(fs::path(fullPath).parent_path(), error);
  std::ofstream file(fullPath, std::ios::binary);
  file.write(bytes.data(), std::streamsize(bytes.size()));
  // Closing writes out what is still buffered, so a full disk may show in the stream's state only
  // after it.
  file.close();
  return bool(file);
}

// ---- manifests ----

std::optional<VersionConfig> ReadVersionConfig(std::string_view text) {
  HOTFIX(text);
  VersionConfig config;
  if (!Net::FromJson(text, &config, Net::UnknownKeys::Skip)) {
    if (!text.empty())
      Debuger::LogWarning(Format("A manifest of {0} bytes is not JSON of the expected form", text.size()));
    return std::nullopt;
  }
  // One refused entry rejects the whole manifest, so no caller gets a shortened list.
  const auto refused = std::ranges::find_if_not(config.filelist(), IsAllowed);
  if (refused == config.filelist().end()) return config;
  Debuger::LogWarning("A manifest names a file that an update may not write: " + ToString(*refused));
  return std::nullopt;
}

std::string ToString(const BundleFileInfo& file) {
  HOTFIX(file);
  return Format("{0},{1},{2}", file.name(), file.md5(), file.size());
}

Urldata& AddUrl(Urldata& channel, const std::string& url, const std::string& version) {
  HOTFIX(channel, url, version);
  // Version "1.2.3" ends the file name as "123". The channel's own name must be set before, as it
  // serves as the folder and as the start of the file name.
  std::string digits = version;
  std::erase(digits, '.');
  const auto day = DateTime::Now().Split();
  channel.set_url(
      Format("{0}{1}/{1}_{2:D4}{3:D2}{4:D2}_{5}.apk", url, channel.channel(), day.Year, day.Month, day.Day, digits));
  return channel;
}

}  // namespace KorvGame
