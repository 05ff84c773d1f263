/*
 * Opens packages, checks their index once and then reads single assets from them on demand. Open
 * and FromBytes hand out a package only after ReadIndex has accepted it, so later reads can rely
 * on the ranges in the index. Load finds the entry, gets its bytes through Bytes, turns them into
 * an object with ReadAsset and keeps that for the next request. All reads share one stream and its
 * position. The catalogue, itself an asset, answers which packages another one needs.
 */
#include "assets/Package.h"

#include <zlib.h>

#include <fstream>
#include <sstream>

#include "assets/Packages.pb.h"
#include "config/TableDataMgr.h"
#include "engine/Audio.h"
#include "engine/File.h"

namespace KorvGame {
namespace {

// 256 MiB, or 268435456 bytes. ReadIndex refuses larger unpacked sizes, since Bytes allocates that
// much before it unpacks.
constexpr uint64_t kLongestAsset = 256u << 20;

}  // namespace

Asset SpriteOf(const std::string& path, std::shared_ptr<Texture> texture) {
  HOTFIX(path, texture);
  if (!texture) return {};
  const size_t slash = path.rfind('/');
  auto sprite = std::make_shared<SpriteAsset>();
  // Without a slash rfind gives npos, and npos + 1 is 0, so the whole path is the name.
  // "UI/Icons/Sword" gives the name "Sword" and the atlas "UI/Icons".
  sprite->name = path.substr(slash + 1);
  sprite->atlas = slash == path.npos ? "" : path.substr(0, slash);
  sprite->texture = std::move(texture);
  return {sprite->name, sprite};
}

Asset ReadAsset(const std::string& path, AssetKind kind, std::string bytes, const Template::Texts& included) {
  HOTFIX(path, kind, bytes);
  const size_t slash = path.rfind('/');
  const std::string name = path.substr(slash + 1);
  switch (kind) {
    case AssetKind::Template:
      return {name, Template::Parse(path, bytes, included)};
    case AssetKind::Texture:
      return {name, Texture::FromBytes(path, bytes)};
    case AssetKind::Sprite:
      return SpriteOf(path, Texture::FromBytes(path, bytes));
    case AssetKind::AudioClip:
      return {name, Sound::FromBytes(name, std::move(bytes))};
    case AssetKind::Text: {
      auto text = std::make_shared<TextAsset>();
      text->name = name;
      text->text = std::move(bytes);
      return {name, text};
    }
    case AssetKind::Catalogue:
      return {name, std::make_shared<AssetBundleManifest>(bytes)};
    default:
      return {};
  }
}

// ---- one package ----

Package::Package(std::unique_ptr<std::istream> data) : data_(std::move(data)), index_(new PB::PackageIndex) {}
Package::~Package() = default;

std::shared_ptr<Package> Package::Open(const std::string& file) {
  HOTFIX(file);
  std::shared_ptr<Package> package(new Package(std::make_unique<std::ifstream>(file, std::ios::binary)));
  package->file_ = file;
  // file_ has to be set by now, because OnUnreadable decides by it whether the file is one of the
  // device's.
  if (package->ReadIndex()) return package;
  package->OnUnreadable();
  return nullptr;
}

std::shared_ptr<Package> Package::FromBytes(const std::string& bytes) {
  HOTFIX(bytes);
  std::shared_ptr<Package> package(new Package(std::make_unique<std::istringstream>(bytes)));
  return package->ReadIndex() ? package : nullptr;
}

bool Package::ReadIndex() {
  HOTFIX(this);
  char head[12];
  if (!data_->read(head, sizeof head) || std::string_view(head, 8) != PackageFormat::kMagic) return false;
  uint32_t length = 0;
  // Low byte first, whatever the machine's own order: the bytes 10 02 00 00 (hex) give 528, and
  // the assets then begin at 12 + 528 = 540.
  for (int i = 3; i >= 0; --i) length = length << 8 | uint8_t(head[8 + i]);
  data_->seekg(0, std::ios::end);
  const uint64_t end = uint64_t(data_->tellg());
  // The head was read, so end is at least 12 and the subtraction can't wrap.
  if (length > end - sizeof head) return false;
  std::string index(length, 0);
  data_->seekg(sizeof head);
  if (!data_->read(index.data(), length) || !index_->ParseFromString(index)) return false;
  begin_ = std::streamoff(sizeof head + length);
  for (const auto& packed : index_->assets()) {
    const uint64_t room = end - uint64_t(begin_);
    // Compared by subtraction, as start + size could overflow. With room for 100 bytes, a start of
    // 90 and a size of 20 fail because 20 > 10. The start is checked first, which keeps room -
    // start from wrapping.
    if (packed.start() > room || packed.size() > room - packed.start() || packed.whole() > kLongestAsset) return false;
    names_.push_back(packed.name());
  }
  return true;
}

// The next start brings it anew if it isn't, or no longer is, what the device should have.
void Package::OnUnreadable() {
  HOTFIX(this);
  const TableSource& device = TableDataMgr::Source;
  // judged_ is set whatever the other conditions say, so a package is digested once at most, even
  // if many of its assets fail.
  if (std::exchange(judged_, true) || !device.release || !file_.starts_with(device.deviceFolder)) return;
  const std::string name = file_.substr(device.deviceFolder.size());
  if (!device.isIntact(name, Engine::ReadFile(file_).value_or(""))) device.onDamaged();
}

const std::vector<std::string>& Package::AssetNames() const {
  HOTFIX(this);
  return names_;
}

std::optional<std::string> Package::Bytes(const std::string& name) {
  HOTFIX(this, name);
  const auto& all = index_->assets();
  const auto packed = std::find_if(all.begin(), all.end(), [&](auto& p) { return p.name() == name; });
  if (packed == all.end()) return std::nullopt;
  std::string bytes(packed->size(), 0);
  // A failed read leaves its error flags on the stream, and with them every later seek and read
  // would fail too.
  data_->clear();
  data_->seekg(begin_ + std::streamoff(packed->start()));
  bool isGood = bool(data_->read(bytes.data(), std::streamsize(bytes.size())));
  if (isGood && packed->has_whole()) {
    std::string whole(packed->whole(), 0);
    uLongf size = whole.size();
    const int result = uncompress(reinterpret_cast<Bytef*>(whole.data()), &size,
                                  reinterpret_cast<const Bytef*>(bytes.data()), uLong(bytes.size()));
    // uncompress sets size to what it really wrote. An asset that unpacks to less than the index
    // says is refused as well.
    isGood = result == Z_OK && size == whole.size();
    bytes = std::move(whole);
  }
  if (isGood) return bytes;
  OnUnreadable();
  return std::nullopt;
}

Asset Package::Load(const std::string& name, AssetKind kind, const Template::Texts& included) {
  HOTFIX(this, name, kind);
  const auto& all = index_->assets();
  const auto packed = std::find_if(all.begin(), all.end(), [&](auto& p) { return p.name() == name; });
  if (packed == all.end() || !Fits(kind, AssetKind(packed->kind()))) return {};
  // Settled before the lookup, so that asking for Any and asking for the stored kind share one
  // entry in read_.
  if (kind == AssetKind::Any) kind = AssetKind(packed->kind());
  // A failed load leaves an empty entry, which the next call tries to fill again. Once it is
  // filled, "included" no longer matters.
  Asset& asset = read_[{name, kind}];
  if (asset) return asset;
  if (auto bytes = Bytes(name)) asset = ReadAsset(packed->path(), kind, std::move(*bytes), included);
  if (!asset) OnUnreadable();
  return asset;
}

std::vector<Asset> Package::LoadAll(AssetKind kind, const Template::Texts& included) {
  HOTFIX(this, kind);
  std::vector<Asset> all;
  for (const std::string& name : names_)
    if (Asset asset = Load(name, kind, included)) all.push_back(asset);
  return all;
}

Engine::Art::Files Package::Art(const std::shared_ptr<Package>& package) {
  HOTFIX(package);
  Engine::Art::Files files;
  for (const auto& packed : package->index_->assets())
    if (const bool isText = AssetKind(packed.kind()) == AssetKind::Text; isText || IsPicture(AssetKind(packed.kind())))
      files[packed.path().substr(packed.path().rfind('/') + 1) + (isText ? ".txt" : ".png")] =
          [=, name = packed.name()] { return package->Bytes(name).value_or(""); };
  return files;
}

void Package::DestroyObjects() {
  HOTFIX(this);
  for (auto& [name, asset] : read_)
    if (SceneObject* read = asset.As<SceneObject>()) read->DestroyNow();
  read_.clear();
}

// ---- the catalogue ----

AssetBundleManifest::AssetBundleManifest(const std::string& bytes) {
  PB::PackageCatalogue catalogue;
  catalogue.ParsePartialFromString(bytes);
  for (const auto& package : catalogue.packages())
    needs_[package.name()] = {package.needs().begin(), package.needs().end()};
  variants_ = {catalogue.variants().begin(), catalogue.variants().end()};
  HOTFIX_CONSTRUCTED(this, bytes);
}
AssetBundleManifest::~AssetBundleManifest() = default;

const std::vector<std::string>& AssetBundleManifest::GetAllAssetBundlesWithVariant() const {
  HOTFIX(this);
  return variants_;
}

std::vector<std::string> AssetBundleManifest::GetAllDependencies(const std::string& name) const {
  HOTFIX(this, name);
  // The list grows while it is walked, hence the index in place of iterators. The name itself
  // stands first so that a circle of needs can't add it again, and is dropped at the end. If a
  // needs b and c, and b needs c and d, the list becomes a, b, c, d and the answer b, c, d.
  std::vector<std::string> all{name};
  for (size_t i = 0; i < all.size(); ++i)
    if (auto found = needs_.find(all[i]); found != needs_.end())
      for (const std::string& need : found->second)
        if (std::find(all.begin(), all.end(), need) == all.end()) all.push_back(need);
  all.erase(all.begin());
  return all;
}

}  // namespace KorvGame
