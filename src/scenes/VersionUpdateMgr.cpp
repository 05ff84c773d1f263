/*
 * Brings the device's files in line with a manifest: first the one that came with the application,
 * then that of an update. CopyBuiltInResources has to run first, since it reads the cacheCfg that
 * a Release check compares with the server's version. Both share one path: DownloadFiles fetches
 * into a waiting folder, OnDownloaded checks each answer, and TakeOver moves the files into place
 * and writes the manifest last. download_ holds the current run, and dropping it ends that run.
 * Later reads are checked against cacheCfg.
 */
#include "scenes/VersionUpdateMgr.h"

#include <fcntl.h>
#include <unistd.h>

#include <deque>
#include <filesystem>
#include <random>

#include "assets/AssetBundleManager.h"
#include "assets/BaseLoader.h"
#include "assets/VersionConfig.pb.h"
#include "assets/VersionMgr.h"
#include "config/TableDataMgr.h"
#include "engine/App.h"
#include "engine/File.h"
#include "net/FromAbove.h"
#include "net/Json.h"
#include "net/NetUWRMgr.h"
#include "net/TrustedAddress.h"
#include "scenes/LoadingMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/Debuger.h"
#include "util/StrUtil.h"

namespace KorvGame {
namespace {

namespace fs = std::filesystem;

// 16 shifted left by 20 makes 16,777,216 bytes, the longest answer asked for when an update's
// manifest is fetched.
constexpr size_t kLongestManifest = 16u << 20;

// Null when the text can't be read as a manifest. Callers treat that like a manifest that isn't
// there.
std::unique_ptr<VersionConfig> Read(std::string_view text) {
  auto config = ReadVersionConfig(text);
  return config ? std::make_unique<VersionConfig>(std::move(*config)) : nullptr;
}

std::string ManifestPath() {
  return BaseLoader::GetDevicePath() + VersionConst::VersionFile;
}

// Where files wait until all have come. No manifest may name anything that begins like this.
std::string WaitingFolder() {
  return ManifestPath() + ".update/";
}

// syncfs flushes the whole file system that holds the folder, so one call covers all that was just
// renamed or deleted on it.
void WriteAllToDisk() {
  const int folder = open(BaseLoader::GetDevicePath().c_str(), O_RDONLY | O_CLOEXEC);
  if (folder >= 0) syncfs(folder), close(folder);
}

// The device's own manifest. One that was damaged counts as none: then everything is copied anew.
std::unique_ptr<VersionConfig> ReadCache() {
  return Read(Engine::ReadFile(ManifestPath()).value_or(""));
}

// Where a file lies on the device; empty when a link leads out of its folder.
std::string PlaceOf(const std::string& name) {
  // Resolving both paths takes out links and "..". With the folder /d/files/ the name ../x becomes
  // /d/x, which doesn't begin with the folder, so the result is empty. The slash at the end keeps
  // /d/files2 from passing as a part of /d/files.
  std::error_code error;
  const std::string folder = fs::weakly_canonical(BaseLoader::GetDevicePath(), error).string() + "/";
  const std::string place = fs::weakly_canonical(folder + name, error).string();
  return !error && place.starts_with(folder) ? place : "";
}

// Whether the device still has what its manifest names. Nobody else would miss a package of pictures, since those that
// came with the application are drawn in their place.
bool IsWhole(const VersionConfig& config) {
  return std::ranges::all_of(config.filelist(), [](auto& file) {
    std::error_code error;
    const auto size = fs::file_size(BaseLoader::GetDevicePath() + file.name(), error);
    // A size of 0 in the manifest means that none was given, and then it is enough that the file
    // exists. A missing file sets error and fails.
    return !error && (file.size() == 0 || uint64_t(file.size()) == size);
  });
}

// Folders, files already gone and names that lead out of the device folder are passed over, so the
// list may name things that were never fetched.
void DeleteFiles(const std::vector<std::string>& names) {
  std::error_code error;
  for (const std::string& name : names)
    if (const std::string place = PlaceOf(name); fs::is_regular_file(place, error)) fs::remove(place, error);
}

// What was read from these files is read again when somebody next asks for it.
void ForgetOld(const std::vector<std::string>& names) {
  // Only names below the platform's folder are packages, and they are known without it: with the
  // folder android/, android/ui/a becomes ui/a.
  const std::string folder = PackageFormat::Lower(BaseLoader::GetPlatformName()) + "/";
  std::vector<std::string> packages;
  for (const std::string& name : names)
    if (name.starts_with(folder)) packages.push_back(name.substr(folder.size()));
  AssetBundleManager::FilesChanged(packages);
  ResourceMgr::Instance()->ForgetPackages(packages);
  ResourceMgr::Instance()->ForgetMissing();
}

bool IsScript(const BundleFileInfo& file) {
  return PackageFormat::Lower(file.name()).starts_with("lua/");
}

const BundleFileInfo* FindFile(const VersionConfig* config, const std::string& name) {
  const BundleFileInfo* found = nullptr;  // of a name that stands there twice the last one counts
  if (config)
    for (const auto& file : config->filelist())
      if (file.name() == name) found = &file;
  return found;
}

bool IsOlder(const std::string& local, const std::string& server, int parts) {
  const auto a = VersionMgr::Parts(local), b = VersionMgr::Parts(server);
  return std::lexicographical_compare(a.begin(), a.begin() + parts, b.begin(), b.begin() + parts);
}

KORV_FILLS(VersionUpdateMgr, OpenPackage)

}  // namespace

// The state of one run of downloads. Its file pointers lead into builtinCfg or remoteCfg, so that
// manifest must not be replaced while the run lives.
struct VersionUpdateMgr::Download {
  bool isFixUrl;
  std::string rootUrl;
  Files all;
  float share;
  Delegate<void(bool)> finished;
  std::deque<BundleFileInfo*> waiting{};
  std::map<BundleFileInfo*, std::shared_ptr<WebRequest>> running{};
  int64_t totalSize = 0;
  // Counts the files that are settled, well or badly. A retry doesn't count.
  size_t count = 0;
  bool isGood = true;
  ~Download() {
    for (auto& [file, request] : running) request->Abort();
  }
};

VersionUpdateMgr::VersionUpdateMgr() {
  HOTFIX_CONSTRUCTED(this);
}
VersionUpdateMgr::~VersionUpdateMgr() = default;

bool VersionUpdateMgr::IsCopycomplete() {
  HOTFIX();
  return isCopycomplete_;
}
void VersionUpdateMgr::SetIsCopycomplete(bool value) {
  HOTFIX(value);
  isCopycomplete_ = value;
}

// ---- what came with the application ----

void VersionUpdateMgr::CopyBuiltInResources(Delegate<void(bool)> callback) {
  // Copies the application's files only if the device has no readable manifest, an older one, or
  // one whose files are missing or of another size. With built-in date 20, a whole device of date
  // 20 or 21 is left alone, and one of date 19 is copied anew.
  HOTFIX(this, callback);
  // Ends a run that is still going before builtinCfg, which it may point into, is replaced.
  download_.reset();
  if (GameMode == AppMode::Develop) return callback(true);
  std::error_code error;
  fs::remove_all(WaitingFolder(), error);  // of an update that didn't get through
  TableDataMgr::Source.isIntact = [](auto& name, auto& bytes) { return Instance()->IsIntact(name, bytes); };
  // Deleting the manifest alone is enough: the next start then finds none and copies everything.
  TableDataMgr::Source.onDamaged = [] { DeleteFiles({VersionConst::VersionFile}); };
  const std::string address = BaseLoader::GetStreamAssetsUrl() + VersionConst::VersionFile;
  const auto read = [=, this](const WebRequest& answer) {
    builtinCfg = answer.Failed() ? nullptr : Read(answer.Text());
    if (!builtinCfg) {
      Fail("url -->" + address + answer.Error());
      return callback(false);
    }
    cacheCfg = ReadCache();
    cacheCfg && cacheCfg->date() >= builtinCfg->date() && IsWhole(*cacheCfg) ? callback(true) : CopyBuiltin(callback);
  };
  NetUWRMgr::Instance()->Get(address, {this, read}, UseNewWeb ? 3 : 0);
}

void VersionUpdateMgr::CopyBuiltin(Delegate<void(bool)> callback) {
  HOTFIX(this, callback);
  ClearDir();
  Files files;
  for (auto& file : *builtinCfg->mutable_filelist()) files.push_back(&file);
  // The share lets this run fill the loading bar up to 1%.
  DownloadFiles(false, BaseLoader::GetStreamAssetsUrl(), std::move(files), 0.01f,
                {this, [=, this](bool isGood) {
                   Debuger::Log("Builtin Copy complete! Final result-->{0}", isGood);
                   // The files are put in place only if all of them came. Nothing is passed as
                   // unused, since ClearDir has already removed the old files.
                   callback(isGood && TakeOver(*builtinCfg, {}));
                 }});
}

// ---- what the current release has changed ----

void VersionUpdateMgr::EnterCheckVersion(Delegate<void(StepEndEnum)> callback) {
  // Only Release fetches updates. The other modes read the manifest that came with the application
  // and compare the first two parts of its version, so they end with the store box, no update or
  // an error.
  HOTFIX(this, callback);
  download_.reset();
  checkCallBack = std::move(callback);
  if (GameMode == AppMode::Release) return LoadingUpdateRes();
  NetUWRMgr::Instance()->Get(PathUtil::streamingAssetsPath() + VersionConst::VersionFile,
                             {this, [this](const WebRequest& answer) {
                                builtinCfg = answer.Failed() ? nullptr : Read(answer.Text());
                                if (!builtinCfg) {
                                  Fail("url -->" + answer.Url() + answer.Error());
                                  return OnAllStepComplete(StepEndEnum::UpdateError);
                                }
                                VersionMgr::LoacalVersion = builtinCfg->version();
                                if (IsOlder(builtinCfg->version(), VersionMgr::ServerVersion, 2)) return ShowStoreBox();
                                OnAllStepComplete(StepEndEnum::NoUpdate);
                              }});
}

void VersionUpdateMgr::LoadingUpdateRes() {
  HOTFIX(this);
  if (!cacheCfg) {
    Fail("The device has no files");
    return OnAllStepComplete(StepEndEnum::UpdateError);
  }
  const std::string& local = VersionMgr::LoacalVersion = cacheCfg->version();
  if (IsOlder(local, VersionMgr::ServerVersion, 2)) return ShowStoreBox();
  if (!IsOlder(local, VersionMgr::ServerVersion, 3)) return OnAllStepComplete(StepEndEnum::NoUpdate);
  // The md5 of each file comes from the manifest itself, so the address is checked before the
  // manifest is asked for.
  if (!Net::IsTrustedAddress(VersionMgr::HotUpdateUrl)) {
    Fail("Updates come by https only, not from " + VersionMgr::HotUpdateUrl);
    return OnAllStepComplete(StepEndEnum::UpdateError);
  }
  const auto read = [this](const WebRequest& answer) {
    if (auto remote = answer.Failed() ? nullptr : Read(answer.Text())) return UpdateTo(std::move(remote));
    Fail("url -->" + answer.Url() + answer.Error());
    OnAllStepComplete(StepEndEnum::UpdateError);
  };
  const std::string address = SuffixUrl(VersionMgr::HotUpdateUrl + VersionConst::VersionFile);
  WebRequest::Send({.url = address, .longest = kLongestManifest}, {this, read});
}

// Both buttons quit the application, so checkCallBack isn't called from here. Confirming also
// removes the device's files, and with them the manifest, so that the next start copies what comes
// with the application then.
void VersionUpdateMgr::ShowStoreBox() {
  HOTFIX(this);
  UIMgr::Instance()
      ->MsgBox(UIUtil::XLAT("Update to the latest version to play"), MB::COMMON_NOCLICKOUT)
      .OnConfirm({this,
                  [this] {
                    ClearDir();
                    App::Get().OpenAddress(VersionMgr::ForceUpdateUrl);
                    App::Get().Quit();
                  }})
      .OnCancel([] { App::Get().Quit(); });
}

// Works out what differs between the release and the device. If the device holds a, b and d, and
// the release names a unchanged, b changed and c, then b and c are fetched and d is deleted after
// they are in place.
void VersionUpdateMgr::UpdateTo(std::unique_ptr<VersionConfig> remote) {
  HOTFIX(this, remote);
  remoteCfg = std::move(remote);
  auto& all = *remoteCfg->mutable_filelist();
  // CheckFileMd5 accepts a file without an md5, so a script that lacks one has to be refused here.
  const bool isProven =
      std::none_of(all.begin(), all.end(), [](auto& file) { return IsScript(file) && file.md5().empty(); });
  // An empty list would turn every file of the device into an unused one.
  if (all.empty() || !isProven) {
    Fail("The manifest of the update is not one to follow");
    return OnAllStepComplete(StepEndEnum::UpdateError);
  }
  // A host that lags behind has nothing for this device. Its release, taken over, could send the next start to the
  // store.
  if (IsOlder(remoteCfg->version(), cacheCfg->version(), 3)) return OnAllStepComplete(StepEndEnum::NoUpdate);
  // A name that stands there twice keeps its last entry, as in FindFile.
  OrderedMap<std::string, BundleFileInfo*> wanted;
  for (auto& file : all) wanted[file.name()] = &file;
  std::map<std::string, std::string> held;
  std::vector<std::string> unused;
  for (auto& file : cacheCfg->filelist()) {
    held[file.name()] = ToString(file);
    if (!wanted.Contains(file.name())) unused.push_back(file.name());
  }
  Files files;
  for (auto& [name, file] : wanted)
    if (auto it = held.find(name); it == held.end() || it->second != ToString(*file)) files.push_back(file);
  Debuger::Log("{0} files to fetch", files.size());
  // The share lets this run fill the loading bar up to 10%.
  DownloadFiles(true, VersionMgr::HotUpdateUrl, std::move(files), 0.1f,
                {this, [=, this](bool isGood) {
                   Debuger::Log("All complete! Final result-->{0}", isGood);
                   if (!isGood || !TakeOver(*remoteCfg, unused)) return OnAllStepComplete(StepEndEnum::UpdateError);
                   // What hasn't changed may use what has.
                   std::vector<std::string> names = unused;
                   // cacheCfg is already the new manifest here, so the names cover what was
                   // dropped as well as all that the release holds.
                   for (auto& file : cacheCfg->filelist()) names.push_back(file.name());
                   ForgetOld(names);
                   OnAllStepComplete(StepEndEnum::UpdateSuccess);
                 }});
}

void VersionUpdateMgr::OnAllStepComplete(StepEndEnum result) {
  HOTFIX(this, result);
  // Indexed by the value of the result, so the order must stay that of StepEndEnum.
  constexpr const char* kNames[] = {"NoUpdate", "UpdateSuccess", "UpdateError"};
  const auto callback = std::exchange(checkCallBack, {});  // an earlier check may answer, too, after a new login
  callback(result);
  if (result == StepEndEnum::UpdateError)
    Debuger::LogError("Update Error----!" + lastInfo);
  else
    Debuger::Log(std::string("complete----!") + kNames[int(result)]);
}

// ---- fetching ----

void VersionUpdateMgr::DownloadFiles(bool isFixUrl, const std::string& rootUrl, Files files, float share,
                                     Delegate<void(bool)> finished) {
  HOTFIX(this, isFixUrl, rootUrl, files, share, finished);
  // Replacing the old run destroys it, which aborts its requests.
  download_ = std::make_shared<Download>(Download{isFixUrl, rootUrl, std::move(files), share, std::move(finished)});
  for (BundleFileInfo* file : download_->all) {
    file->set_retry(0);
    file->set_finishedsize(0);
    download_->totalSize += file->size();
    download_->waiting.push_back(file);
  }
  // With nothing to fetch no answer would ever come to report the end, so it is reported at once.
  download_->all.empty() ? download_->finished(true) : StartDownloads();
}

// Called at the start and after each answer until the last, to fill the free places. With
// MaxThreadNum at 5 and 12 files, 5 are sent and 7 wait, and each answer lets another one go.
void VersionUpdateMgr::StartDownloads() {
  HOTFIX(this);
  Download& d = *download_;
  while (!d.waiting.empty() && int(d.running.size()) < MaxThreadNum) {
    BundleFileInfo* file = d.waiting.front();
    d.waiting.pop_front();
    const std::string url = d.rootUrl + file->name();
    WebRequest::Order order{.url = d.isFixUrl ? SuffixUrl(url) : url};
    if (file->size() > 0) order.longest = size_t(file->size());  // a manifest may leave sizes out
    d.running[file] =
        WebRequest::Send(std::move(order), {this, [=, this, of = std::weak_ptr(download_)](const WebRequest& answer) {
                                              // An answer that belongs to a dropped run is
                                              // ignored, since file may point into a manifest that
                                              // has been replaced.
                                              if (!of.expired()) OnDownloaded(file, answer);
                                            }});
  }
}

// A request that failed or brought nothing goes to the back of the queue. With Retry at 3 a file
// is asked for up to four times. A wrong size, a wrong md5 or a failed write isn't tried again and
// spoils the run, but the other files are still fetched, and finished is called once, after the
// last.
void VersionUpdateMgr::OnDownloaded(BundleFileInfo* file, const WebRequest& answer) {
  HOTFIX(this, file, answer);
  Download& d = *download_;
  // Frees the place before StartDownloads counts the running requests.
  d.running.erase(file);
  const std::string& bytes = answer.Data();
  std::string wrong;
  if (answer.Failed() || (bytes.empty() && file->size() > 0)) {
    if (file->retry() < Retry) {
      file->set_retry(file->retry() + 1);
      d.waiting.push_back(file);
      return StartDownloads();
    }
    wrong = Format("url {0} error:{1}", answer.Url(), answer.Failed() ? answer.Error() : "nothing came");
  } else if (file->size() > 0 && uint64_t(file->size()) != bytes.size()) {  // nobody would read it later
    wrong = Format("{0} has {1} bytes, not {2}", file->name(), bytes.size(), file->size());
  } else if (!CheckFileMd5(*file, bytes)) {
    wrong =
        Format("{0} Invalid Md5, local:{1}, remote:{2}", file->name(), VersionUtil::GetMemoryMd5(bytes), file->md5());
  } else if (!VersionUtil::CreatFile(WaitingFolder() + file->name(), bytes)) {
    wrong = file->name() + " can't be written";
  }
  if (!wrong.empty()) Fail(wrong);
  file->set_finishedsize(wrong.empty() ? float(file->size()) : 0);
  Debuger::Log("{0} download complete!result--->{1}", file->name(), wrong.empty());
  d.isGood &= wrong.empty();
  // Settled files count alike, whatever their size: 3 of 30 with a share of 0.1 set the bar to
  // 0.01.
  LoadingMgr::Instance()->SetProgress(float(++d.count) * d.share / float(d.all.size()));
  if (d.count < d.all.size()) return StartDownloads();
  std::error_code error;
  if (!d.isGood) fs::remove_all(WaitingFolder(), error);  // what has come would only fill the device
  // A copy, because the call may replace or drop download_, and the delegate in it would be
  // destroyed while it runs.
  const auto finished = d.finished;
  finished(d.isGood);
}

// True also when the manifest gives no md5 or none could be computed, so a caller that insists on
// one has to test for it, as OpenPackage does. Blanks around the given md5 and the case of letters
// don't matter.
bool VersionUpdateMgr::CheckFileMd5(const BundleFileInfo& file, const std::string& bytes) {
  HOTFIX(file, bytes);
  const std::string digest = VersionUtil::GetMemoryMd5(bytes), given(StrUtil::Trim(file.md5()));
  return file.md5().empty() || digest.empty() || PackageFormat::Lower(given) == PackageFormat::Lower(digest);
}

// While FixUrl is set, each call adds another random id of 32 hex digits and 4 hyphens, so that a
// cache which goes by the whole address doesn't answer with an old copy.
std::string VersionUpdateMgr::SuffixUrl(const std::string& url) {
  HOTFIX(url);
  if (!FixUrl) return url;
  std::random_device chance;
  std::string id;
  for (int length : {8, 4, 4, 4, 12}) {
    if (!id.empty()) id += '-';
    for (int i = 0; i < length; ++i) id += "0123456789abcdef"[chance() % 16];
  }
  return Format("{0}?rand={1}", url, id);
}

// Running files are brought up to date from their requests here, finished ones were set by
// OnDownloaded, and waiting ones stand at 0. With sizes of 100 and 300, the first done and the
// second half done, the sum is 250.
float VersionUpdateMgr::finishedSize() {
  HOTFIX(this);
  float sum = 0;
  if (!download_) return 0;
  for (auto& [file, request] : download_->running) file->set_finishedsize(request->Progress() * float(file->size()));
  for (const BundleFileInfo* file : download_->all) sum += file->finishedsize();
  return sum;
}

// Gives 0 when there is no run or its manifest leaves out all sizes, which would otherwise divide
// by zero.
float VersionUpdateMgr::_currentProgress() {
  HOTFIX(this);
  return download_ && download_->totalSize ? finishedSize() / float(download_->totalSize) : 0;
}

// At 250 of 400 the progress is 0.625, which is rounded to 63%. Below ten a zero is put in front,
// as in 05%.
std::string VersionUpdateMgr::_progressPercent() {
  HOTFIX(this);
  return Format("{0:D2}%", int(std::lround(_currentProgress() * 100)));
}

// ---- the device ----

bool VersionUpdateMgr::IsIntact(const std::string& name, const std::string& bytes) const {
  // Compares bytes with their entry in the device's manifest. A file that isn't listed passes
  // unless it is a script, and a size of 0 leaves the length unchecked.
  HOTFIX(this, name, bytes);
  const BundleFileInfo* file = FindFile(cacheCfg.get(), name);
  if (!file) return !name.starts_with("lua/");  // nobody may slip a script in
  return CheckFileMd5(*file, bytes) && (file->size() == 0 || uint64_t(file->size()) == bytes.size());
}

// Opens a fetched package only if its address lies under the update address and the device's
// manifest lists it with an md5 that fits. In the other cases the result is null.
std::shared_ptr<Engine::Numbered> VersionUpdateMgr::OpenPackage(const std::string& url,
                                                                const std::string& bytes) const {
  HOTFIX(this, url, bytes);
  const std::string& root = VersionMgr::HotUpdateUrl;
  if (root.empty() || !url.starts_with(root)) return nullptr;
  // Cuts out the name between the root and the suffix of SuffixUrl. With a root of 20 characters
  // and the question mark at 35, it takes 15 characters from 20 on. Without one, npos less 20 is
  // still longer than the address, so the rest is taken.
  const BundleFileInfo* file = FindFile(cacheCfg.get(), url.substr(root.size(), url.find('?') - root.size()));
  return file && !file->md5().empty() && CheckFileMd5(*file, bytes) ? Package::FromBytes(bytes) : nullptr;
}

// Works in two passes. The first only makes folders and checks that each file has a place, so a
// failure there leaves the old manifest and files as they were. The second moves the files, and a
// failure there leaves no manifest, so the next start copies anew.
bool VersionUpdateMgr::TakeOver(const VersionConfig& cfg, const std::vector<std::string>& unused) {
  HOTFIX(this, cfg, unused);
  std::error_code error;
  for (const BundleFileInfo* file : download_->all) {
    const fs::path place = PlaceOf(file->name());
    if (!place.empty()) fs::create_directories(place.parent_path(), error);
    if (!place.empty() && !error && !fs::is_directory(place)) continue;
    Fail(file->name() + " has no place");
    return false;
  }
  // Without a manifest the next start begins anew, should this one end halfway.
  DeleteFiles({VersionConst::VersionFile});
  // The deletion has to reach the disk before the first file moves. Otherwise the old manifest
  // could be back after a power cut, beside files of the new release.
  WriteAllToDisk();
  for (const BundleFileInfo* file : download_->all) {
    const std::string from = WaitingFolder() + file->name(), place = PlaceOf(file->name());
    fs::rename(from, place, error);
    if (!error) continue;
    // A folder of the device may lie on another file system.
    const auto bytes = Engine::ReadFile(from);
    // A rename can't cross file systems, so in that one case the bytes are copied. Other errors
    // end the takeover.
    if (error == std::errc::cross_device_link && bytes && Engine::WriteFile(place, *bytes)) continue;
    Fail(file->name() + " can't be put in its place: " + error.message());
    return false;
  }
  // Old files go only after all the new ones are in place.
  DeleteFiles(unused);
  fs::remove_all(WaitingFolder(), error);
  return ReplaceVersionConfig(cfg);
}

bool VersionUpdateMgr::ReplaceVersionConfig(const VersionConfig& cfg) {
  HOTFIX(this, cfg);
  WriteAllToDisk();  // the manifest must not outlive the files that it names
  if (!Engine::WriteFile(ManifestPath(), Net::ToJson(cfg))) {
    Fail(ManifestPath() + " can't be written");
    return false;
  }
  // Memory follows the disk only once the manifest is written. It is a copy, since download_ still
  // points into the entries of cfg.
  cacheCfg = std::make_unique<VersionConfig>(cfg);
  VersionMgr::LoacalVersion = cfg.version();
  return true;
}

// The players' own files lie beside those of updates.
void VersionUpdateMgr::ClearDir() {
  HOTFIX(this);
  if (GameMode == AppMode::Develop) return;  // there the game reads the very files that it came with
  std::vector<std::string> names{VersionConst::VersionFile};
  // All three manifests are asked, because a file may be named by only one of them.
  for (const auto* config : {cacheCfg.get(), builtinCfg.get(), remoteCfg.get()})
    if (config)
      for (const auto& file : config->filelist()) names.push_back(file.name());
  DeleteFiles(names);
  std::error_code error;
  // These folders go whole, with whatever lies in them that no manifest names.
  for (const std::string& folder :
       {PackageFormat::Lower(BaseLoader::GetPlatformName()), std::string("data"), std::string("lua")}) {
    fs::remove_all(BaseLoader::GetDevicePath() + folder, error);
    if (error) return Debuger::LogError(error.message());
  }
  cacheCfg = nullptr;
  ForgetOld(names);
}

// Keeps the text for the log line of OnAllStepComplete. It doesn't end the step, so the caller
// still has to report the failure.
void VersionUpdateMgr::Fail(const std::string& what) {
  HOTFIX(this, what);
  lastInfo = what;
  Debuger::LogError(what);
}

}  // namespace KorvGame
