/*
 * Finds pictures and textures by name and keeps them for later requests. A name goes through
 * ArtOf, which lays an update's files over the application's own and remembers the folder. Make
 * then loads the picture's bytes, or has scenery or a plate made where no texture comes of them.
 * Folders, atlases and named textures stay in maps of the process, and Art::Forget drops what
 * belongs to changed folders, so that the next request looks it up again.
 */
#include <filesystem>
#include <sstream>
#include <unordered_map>

#include "engine/App.h"
#include "engine/Art.h"
#include "engine/File.h"
#include "engine/Plates.h"

namespace KorvGame::Engine {
namespace {

namespace fs = std::filesystem;

struct ArtFile {
  std::function<std::string()> read;
  int left = 0, top = 0, right = 0, bottom = 0;
};
using ArtFolder = std::unordered_map<std::string, ArtFile>;

// The application's art, found once: names of pictures are looked up here and never become a path.
const std::unordered_map<std::string, Art::Files>& OwnArt() {
  // Searched at the first call and kept for the process, so the content folder must be known by
  // then. An error ends the search, and what was found before it stays.
  static const auto folders = [] {
    std::unordered_map<std::string, Art::Files> found;
    std::error_code error;
    const fs::path top = App::Get().ContentFolder() + "art";
    for (auto it = fs::recursive_directory_iterator(top, error); !error && it != fs::recursive_directory_iterator();
         it.increment(error))
      if (it->is_regular_file())
        found[it->path().parent_path().lexically_relative(top).string()][it->path().filename().string()] =
            [file = it->path().string()] { return ReadFile(file).value_or(""); };
    return found;
  }();
  return folders;
}

std::unordered_map<std::string, ArtFolder> artFolders;  // those that were asked for

// A folder may hold "edges.txt" with lines "name left top right bottom" for pictures that are stretched by their
// middle.
const ArtFolder& ArtOf(const std::string& name) {
  // An unknown folder gets an entry too, an empty one, so that it is looked for once and not at
  // every request.
  const auto [it, isNew] = artFolders.try_emplace(name);
  ArtFolder& folder = it->second;
  if (!isNew) return folder;
  Art::Files files = Art::Newer ? Art::Newer(name) : Art::Files();
  // insert leaves names alone that are already there: of two files with one name, the update's
  // stays.
  if (auto own = OwnArt().find(name); own != OwnArt().end()) files.insert(own->second.begin(), own->second.end());
  for (auto& [file, read] : files)
    if (file.ends_with(".png")) folder[file.substr(0, file.size() - 4)].read = read;
  std::istringstream edges(files.contains("edges.txt") ? files["edges.txt"]() : "");
  for (std::string line; std::getline(edges, line);) {
    std::istringstream words(line);
    std::string picture;
    ArtFile art;
    // A line counts only when all four numbers can be read and the folder has the picture. The
    // whole entry is replaced, so the reader has to be copied over first.
    if (words >> picture >> art.left >> art.top >> art.right >> art.bottom && folder.contains(picture)) {
      art.read = folder[picture].read;
      folder[picture] = art;
    }
  }
  return folder;
}

Picture Make(const std::string& atlas, const std::string& name) {
  const ArtFolder& folder = ArtOf(atlas);
  const auto found = folder.find(name);
  auto texture = found == folder.end() ? nullptr : Texture::FromBytes(atlas + "/" + name, found->second.read());
  if (!texture) return atlas == "scene" ? MakeScenery(name) : MakePlate(name);
  const ArtFile& art = found->second;
  // The patch may be part of a larger shared texture, hence its area; width and height stay those
  // of the picture itself.
  const Texture::Patch patch = Texture::Share(*texture);
  return {.name = name,
          .texture = patch.texture,
          .area = patch.area,
          .width = texture->Width(),
          .height = texture->Height(),
          .left = art.left,
          .top = art.top,
          .right = art.right,
          .bottom = art.bottom};
}

std::unordered_map<std::string, std::shared_ptr<Atlas>> atlases;
std::unordered_map<std::string, std::shared_ptr<Texture>> namedTextures;

// "City/Tower" is "Tower" in "City".
std::pair<std::string, std::string> SplitPath(const std::string& path) {
  // Without a slash npos + 1 wraps to 0, and the whole path is the name, in folder "".
  const size_t slash = path.rfind('/');
  return {slash == path.npos ? "" : path.substr(0, slash), path.substr(slash + 1)};
}

}  // namespace

std::shared_ptr<Texture> Texture::Named(const std::string& path) {
  auto& texture = namedTextures[path];
  // An entry still empty from an earlier failure is tried again.
  if (texture) return texture;
  if (path.ends_with(".renderTexture")) return texture = ForDrawing(512, 512);
  const auto [folder, name] = SplitPath(path);
  if (const ArtFolder& art = ArtOf(folder); art.contains(name)) texture = FromBytes(path, art.at(name).read());
  if (!texture) texture = MakeView(path);
  return texture;
}

bool Atlas::HasFile(const std::string& picture) const {
  return ArtOf(name_).contains(picture);
}

bool Atlas::Has(const std::string& picture) const {
  // In a folder without art each name but the empty one will do, since Make draws something for
  // it; where there is art, only its files count.
  return ArtOf(name_).empty() ? !picture.empty() : HasFile(picture);
}

const Picture* Atlas::Find(const std::string& name) {
  if (name.empty()) return nullptr;
  auto it = pictures_.find(name);
  if (it == pictures_.end()) it = pictures_.emplace(name, Make(name_, name)).first;
  return &it->second;
}

std::shared_ptr<Atlas> Atlas::Get(const std::string& name) {
  auto& atlas = atlases[name];
  if (!atlas) atlas = std::make_shared<Atlas>(name);
  return atlas;
}

std::shared_ptr<Atlas> Atlas::Default() {
  return Get("common");
}

void Art::Forget(const std::function<bool(const std::string& folder)>& isChanged) {
  // The files of an update are asked for anew after this, while OwnArt keeps its first list.
  std::erase_if(artFolders, [&](auto& entry) { return isChanged(entry.first); });
  std::erase_if(namedTextures, [&](auto& entry) {
    // Textures that are drawn into come from no file and could not be read again.
    return !entry.first.ends_with(".renderTexture") && isChanged(SplitPath(entry.first).first);
  });
  // The atlas objects stay, so whoever holds one goes on with the same one.
  for (auto& [name, atlas] : atlases)
    if (isChanged(name)) atlas->Forget();
}

}  // namespace KorvGame::Engine
