#pragma once
// Brings the device's files up to date before the game starts: first what came with the application is copied to the
// device, if that is newer; after the login, what the current release has changed is fetched.

#include <memory>
#include <string>
#include <vector>

#include "engine/WebRequest.h"
#include "util/Singleton.h"

namespace KorvGame {

class BundleFileInfo;
class VersionConfig;

enum class StepEndEnum { NoUpdate = 0, UpdateSuccess = 1, UpdateError = 2 };

class VersionUpdateMgr : public SingletonMB<VersionUpdateMgr> {
 public:
  static constexpr int MaxThreadNum = 20;  // downloads at once
  static constexpr int Retry = 3;          // tries after the first

  VersionUpdateMgr();
  ~VersionUpdateMgr() override;

  static bool IsCopycomplete();
  static void SetIsCopycomplete(bool value);
  static inline bool UseNewWeb = true;  // gives up on the built-in manifest after 3 seconds
  static inline bool FixUrl = true;     // no cache on the way may answer for the update host

  // True when the device holds what came with the application, or something newer.
  void CopyBuiltInResources(Delegate<void(bool)> callback);
  // Doesn't answer when the application is too old for the servers: then the player is sent to the store.
  void EnterCheckVersion(Delegate<void(StepEndEnum)> callback);

  // Of the files that are being fetched.
  float _currentProgress();
  float finishedSize();
  std::string _progressPercent();

  // Whether a file of the device is the one that its manifest names; true for files that it doesn't name.
  bool IsIntact(const std::string& name, const std::string& bytes) const;
  // A package that was downloaded by itself; none unless the manifest names it with just these bytes.
  std::shared_ptr<Engine::Numbered> OpenPackage(const std::string& url, const std::string& bytes) const;

 private:
  // Files that are being fetched, parts of one of the manifests below.
  using Files = std::vector<BundleFileInfo*>;
  struct Download;

  void CopyBuiltin(Delegate<void(bool)> callback);
  void LoadingUpdateRes();
  void ShowStoreBox();
  void UpdateTo(std::unique_ptr<VersionConfig> remote);
  void OnAllStepComplete(StepEndEnum result);

  // The loading bar moves on by "share" meanwhile. The answer says whether all files are there.
  void DownloadFiles(bool isFixUrl, const std::string& rootUrl, Files files, float share,
                     Delegate<void(bool)> finished);
  void StartDownloads();
  void OnDownloaded(BundleFileInfo* file, const WebRequest& answer);
  static bool CheckFileMd5(const BundleFileInfo& file, const std::string& bytes);
  static std::string SuffixUrl(const std::string& url);

  // Puts what was fetched in its place, and throws away what is no longer used.
  bool TakeOver(const VersionConfig& cfg, const std::vector<std::string>& unused);
  bool ReplaceVersionConfig(const VersionConfig& cfg);
  void ClearDir();
  void Fail(const std::string& what);

  static inline bool isCopycomplete_ = false;
  std::unique_ptr<VersionConfig> builtinCfg, cacheCfg, remoteCfg;  // none until read
  std::shared_ptr<Download> download_;
  Delegate<void(StepEndEnum)> checkCallBack;
  std::string lastInfo;
};

}  // namespace KorvGame
