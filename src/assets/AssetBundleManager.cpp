/*
 * Opens packages, keeps them under their lower-case names with a count of their users, and reads
 * assets from them. The synchronous calls open a package and what it depends on before they
 * return. The others queue an operation and start AtomLoadAsync; when a package is open,
 * UpdateInternal files it and then lets the queued operations look whether all they need is there.
 * The catalogue has to be loaded first, through InitializeSynch or Initialize, because
 * LoadDependencies and RemapVariantName read it. The tables are static and shared by both ways.
 */
#include "assets/AssetBundleManager.h"

#include "assets/BaseLoader.h"
#include "util/BaseCalls.h"
#include "util/Debuger.h"
#include "util/RoutineUtils.h"

namespace KorvGame {
namespace {

using PackageFormat::IsPackedAsset;
using PackageFormat::Lower;
using PackageFormat::PackageOf;

// An asset in a packed folder is found through the package of that folder; other names already are
// those of packages.
std::string PackageName(const std::string& name) {
  return IsPackedAsset(name) ? PackageOf(name) : name;
}

// Names come from paths that anybody may have written; packages lie in their folder and nowhere else.
std::shared_ptr<Package> OpenFile(const std::string& name) {
  if (name.find("..") != name.npos) return nullptr;
  return Package::Open(AssetBundleManager::BaseDownloadingURL + "/" + name);
}

std::pair<std::string, std::string> SplitVariant(const std::string& name) {
  const size_t dot = name.find('.');
  if (dot == name.npos) return {name, ""};
  // "hero.hd.ab" gives "hero" and "hd". Without a second dot the length wraps to a huge number,
  // and substr takes all that is left.
  return {name.substr(0, dot), name.substr(dot + 1, name.find('.', dot + 1) - dot - 1)};
}

}  // namespace

KORV_BASE_CALL(AssetBundleLoadAssetOperationFull, Update)
KORV_BASE_CALL(AssetBundleLoadAssetOperationFull, IsDone)

// ---- loads that go on over frames ----

AssetBundleLoadAssetOperationFull::AssetBundleLoadAssetOperationFull(std::string bundleName, std::string assetName,
                                                                     AssetKind kind)
    : m_AssetBundleName(std::move(bundleName)), m_AssetName(std::move(assetName)), m_Type(kind) {
  HOTFIX_CONSTRUCTED(this);
}

// True means that it wants to be asked again, false that it can leave the queue. A missing bundle
// without an error is still on its way; with an error there is nothing more to wait for.
bool AssetBundleLoadAssetOperationFull::Update() {
  HOTFIX(this);
  if (m_Request) return false;
  const auto* bundle = AssetBundleManager::GetLoadedAssetBundle(m_AssetBundleName, m_DownloadingError);
  if (!bundle) return m_DownloadingError.empty();
  // Its own share of the package keeps it usable even if the manager drops it in the meantime.
  m_AssetBundle = bundle->m_AssetBundle;
  m_Request = std::make_shared<Request>();
  CoroutineUtils::StartCoroutine(LoadAssetAsyncInstantiate(m_Request, m_AssetBundle, m_AssetName));
  return false;
}

// Takes its parameters by value, since it goes on after the call that started it. The request is
// shared with the operation, which learns from isDone that the asset is there.
Routine AssetBundleLoadAssetOperationFull::LoadAssetAsyncInstantiate(std::shared_ptr<Request> request,
                                                                     std::shared_ptr<Package> package,
                                                                     std::string name) {
  HOTFIX_ROUTINE(request, package, name);
  co_await NextFrame{};
  request->asset = package->Load(name, AssetKind::Any);
  request->isDone = true;
}

bool AssetBundleLoadAssetOperationFull::IsDone() {
  HOTFIX(this);
  if (m_Request) return m_Request->isDone;
  // No request and no error means that the package isn't ready. A failure counts as done, or
  // whoever waits would never go on; GetAsset then gives an empty asset.
  if (m_DownloadingError.empty()) return false;
  Debuger::LogError(m_DownloadingError);
  return true;
}

// For the packed folders only the opening takes its time; the asset itself is read here.
Asset AssetBundleLoadAssetOperationFull::GetAsset(const std::string& assetName, AssetKind kind) {
  HOTFIX(this, assetName, kind);
  if (!m_Request || !m_Request->isDone) return {};
  // Packed folders are read by the name and kind given here. For other packages both are ignored,
  // and the asset that the routine loaded is returned.
  if (m_AssetBundleName.find(AssetConst::PACKAGE_DIC) != std::string::npos)
    return AssetBundleManager::LoadAssetInstantiate(*m_AssetBundle, assetName, kind);
  return m_Request->asset;
}

bool AssetBundleLoadManifestOperation::Update() {
  HOTFIX(this);
  AssetBundleLoadAssetOperationFull::Update();
  // Stays in the queue while the asset is being read or the package is on its way, and leaves it
  // when an error came before any request was made.
  if (!m_Request || !m_Request->isDone) return m_Request || m_DownloadingError.empty();
  AssetBundleManager::AssetBundleManifestObject = GetAsset(m_AssetName, AssetKind::Catalogue).As<AssetBundleManifest>();
  return false;
}

// Nobody else looks again once the package is open.
bool AssetBundleLoadManifestOperation::IsDone() {
  HOTFIX(this);
  // Once the base is done, Update takes the catalogue over, so it is in place before the waiter
  // goes on. After a failure Update gives false as well, and the waiting ends without a catalogue.
  return AssetBundleLoadAssetOperationFull::IsDone() && !Update();
}

// ---- the catalogue ----

bool AssetBundleManager::InitializeSynch(const std::string& manifestName) {
  HOTFIX(manifestName);
  // A second call with the same name changes nothing.
  if (IsAlreadyProcessedSynchly(manifestName)) return true;
  Instance();
  Asset catalogue;
  LoadAssetBundleSynch(manifestName, true, AssetKind::Catalogue, catalogue);
  AssetBundleManifestObject = catalogue.As<AssetBundleManifest>();
  return true;
}

std::shared_ptr<AssetBundleLoadAssetOperation> AssetBundleManager::Initialize(const std::string& manifestName) {
  HOTFIX(manifestName);
  LoadAssetBundle(manifestName, true);
  auto operation = std::make_shared<AssetBundleLoadManifestOperation>(manifestName, kCatalogue, AssetKind::Catalogue);
  _inProgressOperations.push_back(operation);
  return operation;
}

std::string AssetBundleManager::RemapVariantName(const std::string& name) {
  HOTFIX(name);
  if (!AssetBundleManifestObject) {
    Debuger::Log("m_AssetBundleManifest is null");
    return name;
  }
  const auto& all = AssetBundleManifestObject->GetAllAssetBundlesWithVariant();
  // Only names that the catalogue lists with a variant can be exchanged.
  if (std::find(all.begin(), all.end(), name) == all.end()) return name;
  const std::string* kept = &name;
  auto best = Variants.end();
  for (const std::string& other : all) {
    const auto [first, variant] = SplitVariant(other);
    if (first != SplitVariant(name).first) continue;
    const auto place = std::find(Variants.begin(), Variants.end(), variant);
    // The variant that stands earliest in Variants wins. With "hd" before "sd" there, "hero.sd"
    // becomes "hero.hd". An unknown variant finds end() and is never smaller, so if none is known
    // the name stays as it was.
    if (place < best) best = place, kept = &other;
  }
  return *kept;
}

void AssetBundleManager::LoadDependencies(std::string name, bool bAsynch) {
  HOTFIX(name, bAsynch);
  if (!AssetBundleManifestObject)
    return Debuger::LogError("Please initialize AssetBundleManifest by calling AssetBundleManager.Initialize()");
  name = PackageName(Lower(name));
  auto needed = AssetBundleManifestObject->GetAllDependencies(name);
  if (needed.empty()) return;
  for (std::string& need : needed) need = RemapVariantName(need);
  // Noted before the loading begins, so that GetLoadedAssetBundle knows what to wait for. If the
  // package is noted already, its dependencies were asked for before and aren't loaded again.
  if (!m_Dependencies.emplace(name, needed).second) return;
  for (const std::string& need : needed) bAsynch ? void(LoadAssetBundleInternal(need)) : void(OpenSynch(need, true));
}

// ---- at once ----

bool AssetBundleManager::LoadAssetBundleSynch(const std::string& given, bool isLoadingAssetBundleManifest,
                                              AssetKind kind, Asset& asset) {
  HOTFIX(given, isLoadingAssetBundleManifest, kind, asset);
  // The catalogue's own name is taken as given; it can't be looked up in a catalogue that is only
  // now being loaded.
  const std::string name = isLoadingAssetBundleManifest ? given : RemapVariantName(given);
  // For an open package the waiting operations get a turn. Otherwise the dependencies are opened
  // first, because reading a template may ask TextOfTemplate for texts that lie in them.
  if (IsAlreadyProcessedSynchly(name))
    Instance()->UpdateInternal();
  else if (!isLoadingAssetBundleManifest)
    LoadDependencies(name, false);
  asset = LoadAssetBundleInternalSynch(name, false, kind);
  return true;
}

Asset AssetBundleManager::LoadAssetBundleInternalSynch(const std::string& given, bool isdps, AssetKind kind) {
  HOTFIX(given, isdps, kind);
  const std::string name = Lower(given);
  const LoadedAssetBundle* bundle = OpenSynch(PackageName(name), isdps);
  // A dependency only has to be open, so nothing is read from it.
  if (!bundle || isdps || bundle->m_AssetBundle->AssetNames().empty()) return {};
  const auto& names = bundle->m_AssetBundle->AssetNames();
  // A packed asset is looked up by its name; any other name means the package itself, and its
  // first asset is taken.
  return LoadAssetInstantiate(*bundle->m_AssetBundle, IsPackedAsset(name) ? GetAssetName(names, name) : names[0], kind);
}

bool AssetBundleManager::LoadAllAssetBundleSynch(const std::string& given, bool isLoadingAssetBundleManifest,
                                                 AssetKind kind, std::vector<Asset>& assets) {
  HOTFIX(given, isLoadingAssetBundleManifest, kind, assets);
  const std::string name = isLoadingAssetBundleManifest ? given : RemapVariantName(given);
  if (!isLoadingAssetBundleManifest && !IsAlreadyProcessedSynchly(name)) LoadDependencies(name, false);
  assets = LoadAllAssetBundleInternalSynch(name, kind);
  return true;
}

std::vector<Asset> AssetBundleManager::LoadAllAssetBundleInternalSynch(const std::string& given, AssetKind kind) {
  HOTFIX(given, kind);
  const std::string name = Lower(given);
  // The name of a package gives all its assets of that kind. The name of a packed asset gives that
  // one, or for pictures the contents of the folder named like it without its extension.
  if (!IsPackedAsset(name)) {
    const LoadedAssetBundle* bundle = OpenSynch(name, false);
    return bundle ? bundle->m_AssetBundle->LoadAll(kind, TextOfTemplate) : std::vector<Asset>();
  }
  if (Asset asset = LoadAssetBundleInternalSynch(name, false, kind)) return {asset};
  // The pictures of one sheet lie in a folder of its name.
  return IsPicture(kind)
             ? LoadAllAssetBundleInternalSynch(name.substr(0, name.rfind('.')) + AssetConst::AB_SUFFIX_NAME, kind)
             : std::vector<Asset>();
}

LoadedAssetBundle* AssetBundleManager::OpenSynch(const std::string& name, bool isdps) {
  HOTFIX(name, isdps);
  if (name.empty()) return nullptr;
  if (LoadedAssetBundle* bundle = _loadedAssetBundles.Find(name)) {
    // Only direct use raises the count here; a dependency that is already open is just returned.
    if (!isdps) ++bundle->m_ReferencedCount;
    return bundle;
  }
  // It is already being opened over frames and isn't opened a second time. The caller gets nothing
  // until that has finished.
  if (m_loadingBundles.Contains(name)) return nullptr;
  auto package = OpenFile(name);
  if (!package) return nullptr;
  // An old failure would otherwise make GetLoadedAssetBundle refuse the package although it is
  // open now.
  m_DownloadingErrors.erase(name);
  return &(_loadedAssetBundles[name] = {std::move(package)});
}

// The name must already be in lower case, as only the listed names are lowered here. The first one
// that contains it wins; if none does, the name goes back unchanged.
std::string AssetBundleManager::GetAssetName(const std::vector<std::string>& names, const std::string& name) {
  HOTFIX(names, name);
  for (const std::string& whole : names)
    if (Lower(whole).find(name) != std::string::npos) return whole;
  return name;
}

Asset AssetBundleManager::LoadAssetInstantiate(Package& package, const std::string& name, AssetKind kind) {
  HOTFIX(package, name, kind);
  return package.Load(name, kind, TextOfTemplate);
}

// What a template uses lies in packages that were opened with its own.
std::optional<std::string> AssetBundleManager::TextOfTemplate(const std::string& path) {
  HOTFIX(path);
  const std::string name = Lower(PackageFormat::AssetPath("Prefabs/" + path, AssetKind::Template));
  // Looks only among open packages and opens none, so a template whose package is missing gives no
  // text.
  const LoadedAssetBundle* bundle = _loadedAssetBundles.Find(PackageOf(name));
  return bundle ? bundle->m_AssetBundle->Bytes(name) : std::nullopt;
}

// ---- over frames ----

std::shared_ptr<AssetBundleLoadAssetOperation> AssetBundleManager::LoadAssetAsync(std::string name,
                                                                                  std::string assetName,
                                                                                  AssetKind kind) {
  HOTFIX(name, assetName, kind);
  if (IsPackedAsset(name)) {
    name = PackageOf(name);
    assetName = name.substr(name.rfind('/') + 1);
  }
  auto operation = std::make_shared<AssetBundleLoadAssetOperationFull>(name, assetName, kind);
  // Queued before LoadAssetBundle: if the package is open already, that call runs UpdateInternal
  // at once, which starts the request of this operation.
  _inProgressOperations.push_back(operation);
  LoadAssetBundle(name);
  return operation;
}

void AssetBundleManager::LoadAssetBundle(const std::string& given, bool isLoadingAssetBundleManifest) {
  HOTFIX(given, isLoadingAssetBundleManifest);
  const std::string name = isLoadingAssetBundleManifest ? given : RemapVariantName(given);
  // False means that an opening has just begun, and then the dependencies are started too. Their
  // order doesn't matter here, since GetLoadedAssetBundle holds the package back until all of them
  // are open.
  if (LoadAssetBundleInternal(name))
    Instance()->UpdateInternal();
  else if (!isLoadingAssetBundleManifest)
    LoadDependencies(name, true);
}

// True when the package is open or on its way, false when its opening starts now or the name is
// empty. Each request for an open package raises its count.
bool AssetBundleManager::LoadAssetBundleInternal(const std::string& given) {
  HOTFIX(given);
  const std::string name = Lower(given);
  if (name.empty()) return false;
  if (LoadedAssetBundle* bundle = _loadedAssetBundles.Find(name)) {
    ++bundle->m_ReferencedCount;
    return true;
  }
  if (m_loadingBundles.Contains(name)) return true;
  CoroutineUtils::StartCoroutine(AtomLoadAsync(name));
  return false;
}

// Opening reads the index only; a frame's wait keeps many of them from falling into one frame with what asks for them.
Routine AssetBundleManager::AtomLoadAsync(std::string name) {
  HOTFIX_ROUTINE(name);
  Debuger::Log(BaseDownloadingURL + "/" + name);
  const auto opening = std::make_shared<Opening>();
  // Entered before the wait, so that requests made during it find the opening and don't start
  // another.
  m_loadingBundles.Add(name, opening);
  m_DownloadingErrors.erase(name);
  co_await NextFrame{};
  opening->package = OpenFile(name);
  opening->isDone = true;
  // Files the package and wakes the operations that wait for it. If the table of openings was
  // cleared during the wait, this opening is no longer in it and its package is dropped.
  Instance()->UpdateInternal();
}

void AssetBundleManager::UpdateInternal() {
  HOTFIX(this);
  // Goes through a copy, because finished openings are removed from the table inside the loop.
  // This comes before the operations have their turn, so they see the new packages in the same
  // call.
  for (auto& [name, opening] : OrderedMap(m_loadingBundles)) {
    if (!opening->isDone) continue;
    if (!opening->package)
      m_DownloadingErrors.emplace(name, "Loading error:[" + name + ", ]");
    else if (_loadedAssetBundles.Add(name, {opening->package}))
      m_DownloadingErrors.erase(name);
    m_loadingBundles.Remove(name);
  }
  // The index moves on only when the operation stays; after an erase the next one has taken its
  // place. The local pointer keeps the operation alive until the round is over.
  for (size_t i = 0; i < _inProgressOperations.size();) {
    const auto operation = _inProgressOperations[i];
    if (operation->Update())
      ++i;
    else
      std::erase(_inProgressOperations, operation);
  }
}

LoadedAssetBundle* AssetBundleManager::GetLoadedAssetBundle(const std::string& given, std::string& error) {
  HOTFIX(given, error);
  // An empty name can never load, so it gets an error at once; with an empty error its operation
  // would wait for ever.
  error = "n/a";
  if (given.empty()) return nullptr;
  error.clear();
  const std::string name = Lower(given);
  const auto failed = [&](const std::string& package) {
    const auto found = m_DownloadingErrors.find(package);
    if (found != m_DownloadingErrors.end()) error = found->second;
    return found != m_DownloadingErrors.end();
  };
  LoadedAssetBundle* bundle = _loadedAssetBundles.Find(name);
  // Null with an error means failed, null without one means not ready yet. Callers tell the two
  // apart by the error alone.
  if (failed(name) || !bundle) return nullptr;
  // The package counts as loaded only when all it depends on is open too. The error of a failed
  // dependency is handed on as its own.
  if (auto needed = m_Dependencies.find(name); needed != m_Dependencies.end())
    for (const std::string& need : needed->second)
      if (failed(need) || !_loadedAssetBundles.Contains(need)) return nullptr;
  return bundle;
}

int AssetBundleManager::GetDownloadedBundleCount() {
  HOTFIX();
  return int(_loadedAssetBundles.Size());
}

bool AssetBundleManager::IsAlreadyProcessedSynchly(const std::string& name) {
  HOTFIX(name);
  return _loadedAssetBundles.Contains(Lower(name));
}

// ---- giving back ----

void AssetBundleManager::UnloadAssetBundle(const std::string& name) {
  HOTFIX(name);
  UnloadAssetBundleInternal(name);
  UnloadDependencies(name);
}

void AssetBundleManager::UnloadAssetBundleInternal(const std::string& name) {
  HOTFIX(name);
  std::string error;
  LoadedAssetBundle* bundle = GetLoadedAssetBundle(name, error);
  // A package that failed, isn't open or still lacks a dependency keeps its count. At zero it
  // leaves the table, but an operation that shares it can still read from it.
  if (bundle && --bundle->m_ReferencedCount == 0) _loadedAssetBundles.Remove(Lower(name));
}

void AssetBundleManager::UnloadDependencies(const std::string& name) {
  HOTFIX(name);
  const auto needed = m_Dependencies.find(Lower(name));
  if (needed == m_Dependencies.end()) return;
  for (const std::string& need : needed->second) UnloadAssetBundleInternal(need);
  // With the note gone, the next LoadDependencies for this name loads and notes them afresh.
  m_Dependencies.erase(needed);
}

// Drops all open packages whatever their counts, and destroys their objects first, while the
// packages can still be reached. Openings on their way and queued operations go on.
void AssetBundleManager::UnloadAssetBundle() {
  HOTFIX();
  for (auto& [name, bundle] : _loadedAssetBundles) bundle.m_AssetBundle->DestroyObjects();
  _loadedAssetBundles.Clear();
  m_Dependencies.clear();  // so that they are opened again with whoever needs them
}

void AssetBundleManager::FilesChanged(const std::vector<std::string>& files) {
  HOTFIX(files);
  for (const std::string& file : files) _loadedAssetBundles.Remove(Lower(file));
  // Atlases already in memory would go on showing the old pictures, so those from the changed
  // packages are forgotten.
  Engine::Art::Forget([&](const std::string& atlas) {
    return std::find(files.begin(), files.end(), BaseLoader::GetArtPackage(atlas)) != files.end();
  });
  // Cleared for all packages, not just the changed ones, so that the catalogue is asked again.
  // Without the old errors, a package that failed before can be tried with its new file.
  m_Dependencies.clear();
  m_DownloadingErrors.clear();
}

// The tables are static and would outlast the manager, so they are emptied by hand. An
// AtomLoadAsync that is still waiting then finds its opening gone and files nothing.
void AssetBundleManager::Destroyed() {
  HOTFIX(this);
  _loadedAssetBundles.Clear();
  m_loadingBundles.Clear();
  m_DownloadingErrors.clear();
  m_Dependencies.clear();
  _inProgressOperations.clear();
  AssetBundleManifestObject = nullptr;
}

}  // namespace KorvGame
