/*
 * Finds shipped content by the path the game uses and makes an asset of it. Paths are brought to
 * the form in which ListContent keeps them and looked up in a sorted list that is built at the
 * first request. In Load, templates and pictures are tried by name before that list is used.
 */
#include "assets/BuiltInFiles.h"

#include "assets/ContentFiles.h"
#include "assets/Package.h"
#include "engine/App.h"
#include "engine/File.h"
#include "engine/Template.h"

namespace KorvGame {
namespace {

// Files are looked up here; a path from a table or a server never becomes the name of a file.
const ContentFiles& Known() {
  // Built once, so a file added while the game runs isn't found.
  static const auto files = ListContent(App::Get().ContentFolder(), App::Get().BuiltFolder());
  return files;
}

// Some of the game's code writes "Prefabs/" in front, some doesn't; some names the ending, some doesn't.
std::string Normal(std::string path, AssetKind kind) {
  // Audio/tap.ogg becomes Audio/tap; both endings have the four characters that are cut.
  if (kind == AssetKind::Template && !path.starts_with("Prefabs/")) path = "Prefabs/" + path;
  for (const char* ending : {".ogg", ".txt"})
    if (path.ends_with(ending)) path.resize(path.size() - 4);
  return path;
}

Asset Read(const std::string& path, AssetKind kind, const std::string& file) {
  switch (kind) {
    case AssetKind::Texture:
      return {path.substr(path.rfind('/') + 1), Texture::Named(path)};
    case AssetKind::Sprite:
      return SpriteOf(path, Texture::Named(path));
    case AssetKind::Template:
      return {path.substr(path.rfind('/') + 1), Template::Load(path)};
    default:
      return ReadAsset(path, kind, Engine::ReadFile(file).value_or(""));
  }
}

}  // namespace

bool BuiltInFiles::IsAlwaysHere(const std::string& path) {
  HOTFIX(path);
  // Treated as a template because the folders it is compared with begin with Prefabs/:
  // UI/Frame/UIMask counts as built in too.
  return IsAlwaysBuiltIn(Normal(path, AssetKind::Template));
}

Asset BuiltInFiles::Load(const std::string& given, AssetKind kind) {
  HOTFIX(given, kind);
  if (kind == AssetKind::Template || kind == AssetKind::Any)
    if (SceneObject* found = Template::Load(given)) return {found->Name(), found};
  const std::string path = Normal(given, kind);
  if (IsPicture(kind)) return Read(path, kind, "");  // also where no art was drawn yet
  // One path can stand for several files, such as a picture and the text about its edges, so the
  // kind decides.
  const auto [first, last] = Known().equal_range(path);
  for (auto it = first; it != last; ++it)
    if (Fits(kind, it->second.kind)) return Read(path, it->second.kind, it->second.file);
  return {};
}

std::vector<Asset> BuiltInFiles::LoadAll(const std::string& given, AssetKind kind) {
  HOTFIX(given, kind);
  const std::string path = Normal(given, kind), folder = path + "/";
  std::vector<Asset> all;
  // Keys that begin with the path lie together in the sorted list. For Textures/Map the loop takes
  // Textures/Map/Tile01 but passes over Textures/Map2 and Textures/Map/Old/Tile01.
  for (auto it = Known().lower_bound(path); it != Known().end() && it->first.starts_with(path); ++it) {
    const bool here =
        it->first == path || (it->first.starts_with(folder) && it->first.find('/', folder.size()) == path.npos);
    if (!here || !Fits(kind, it->second.kind)) continue;
    // What is listed as a texture can so be read as a sprite; only Any leaves the listed kind.
    const AssetKind as = kind == AssetKind::Any ? it->second.kind : kind;
    if (Asset asset = Read(it->first, as, it->second.file)) all.push_back(std::move(asset));
  }
  return all;
}

}  // namespace KorvGame
