#include "assets/BuiltInFiles.h"

#include <filesystem>
#include <fstream>

#include "engine/App.h"
#include "engine/Audio.h"
#include "engine/Template.h"

namespace KorvGame {
namespace {

namespace fs = std::filesystem;

struct Place {
  bool built;  // by the build, in place of written by hand
  const char* folder;
  const char* path;  // in front of what the game loads
  AssetKind kind;
};
constexpr Place kPlaces[] = {{false, "prefabs", "Prefabs/", AssetKind::Template},
                             {false, "art", "", AssetKind::Texture},
                             {true, "Audio", "Audio/", AssetKind::AudioClip},
                             {false, "texts", "", AssetKind::Text},
                             {true, "texts", "", AssetKind::Text}};

const BuiltInFiles::Index& Known() {
  static const auto index = BuiltInFiles::List(App::Get().ContentFolder(), App::Get().BuiltFolder());
  return index;
}

// Some of the game's code writes "Prefabs/" in front, some doesn't; some names the ending, some doesn't.
std::string Normal(std::string path, AssetKind kind) {
  if (kind == AssetKind::Template && !path.starts_with("Prefabs/")) path = "Prefabs/" + path;
  for (const char* ending : {".ogg", ".txt"})
    if (path.ends_with(ending)) path.resize(path.size() - 4);
  return path;
}

std::string Bytes(const std::string& file) {
  std::ifstream in(file, std::ios::binary);
  return {std::istreambuf_iterator<char>(in), {}};
}

Asset Read(const std::string& path, AssetKind kind, const std::string& file) {
  const size_t slash = path.rfind('/');
  const std::string name = path.substr(slash + 1);
  switch (kind) {
    case AssetKind::Texture:
      return {name, Texture::Named(path)};
    case AssetKind::Sprite: {
      auto sprite = std::make_shared<SpriteAsset>();
      sprite->name = name;
      sprite->atlas = slash == path.npos ? "" : path.substr(0, slash);
      sprite->texture = Texture::Named(path);
      return {name, sprite};
    }
    case AssetKind::AudioClip:
      return {name, Sound::FromFile(file)};
    case AssetKind::Text: {
      auto text = std::make_shared<TextAsset>();
      text->name = name;
      text->text = Bytes(file);
      return {name, text};
    }
    default:
      return {name, Template::Load(path)};
  }
}

bool IsPicture(AssetKind kind) {
  return kind == AssetKind::Texture || kind == AssetKind::Sprite;
}

bool Fits(AssetKind asked, AssetKind kind) {
  return asked == kind || asked == AssetKind::Any || (IsPicture(asked) && IsPicture(kind));
}

}  // namespace

BuiltInFiles::Index BuiltInFiles::List(const std::string& contentFolder, const std::string& builtFolder) {
  HOTFIX(contentFolder, builtFolder);
  Index index;
  for (const Place& place : kPlaces) {
    const fs::path top = (place.built ? builtFolder : contentFolder) + place.folder;
    std::error_code error;
    for (const auto& entry : fs::recursive_directory_iterator(top, error)) {
      fs::path path = fs::relative(entry.path(), top);
      if (!entry.is_regular_file() || path.filename() == "made" || path.filename() == "edges.txt") continue;
      if (place.kind != AssetKind::Template) path.replace_extension();
      index.emplace(place.path + path.generic_string(), File{place.kind, entry.path()});
    }
  }
  return index;
}

bool BuiltInFiles::IsAlwaysBuiltIn(const std::string& path) {
  HOTFIX(path);
  constexpr std::string_view kFolders[] = {"Prefabs/UI/Frame/", "Prefabs/UI/Panel/Login/", "Prefabs/UI/Panel/Scene/"};
  const std::string whole = Normal(path, AssetKind::Template);
  return std::any_of(std::begin(kFolders), std::end(kFolders), [&](auto folder) { return whole.starts_with(folder); });
}

Asset BuiltInFiles::Load(const std::string& given, AssetKind kind) {
  HOTFIX(given, kind);
  if (kind == AssetKind::Template || kind == AssetKind::Any)
    if (SceneObject* found = Template::Load(given)) return {found->Name(), found};
  const std::string path = Normal(given, kind);
  if (IsPicture(kind)) return Read(path, kind, "");  // also where no art was drawn yet
  const auto [first, last] = Known().equal_range(path);
  for (auto it = first; it != last; ++it)
    if (Fits(kind, it->second.kind)) return Read(path, it->second.kind, it->second.file);
  return {};
}

std::vector<Asset> BuiltInFiles::LoadAll(const std::string& given, AssetKind kind) {
  HOTFIX(given, kind);
  const std::string path = Normal(given, kind), folder = path + "/";
  std::vector<Asset> all;
  for (auto it = Known().lower_bound(path); it != Known().end() && it->first.starts_with(path); ++it) {
    const bool here =
        it->first == path || (it->first.starts_with(folder) && it->first.find('/', folder.size()) == path.npos);
    if (!here || !Fits(kind, it->second.kind)) continue;
    const AssetKind as = kind == AssetKind::Any ? it->second.kind : kind;
    if (Asset asset = Read(it->first, as, it->second.file)) all.push_back(std::move(asset));
  }
  return all;
}

}  // namespace KorvGame
