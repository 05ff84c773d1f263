#include <filesystem>
#include <fstream>
#include <sstream>
#include <unordered_map>

#include "engine/App.h"
#include "engine/Log.h"
#include "engine/Plates.h"

namespace KorvGame::Engine {
namespace {

namespace fs = std::filesystem;

struct Art {
  std::string file;
  int left = 0, top = 0, right = 0, bottom = 0;
};
using ArtFolder = std::unordered_map<std::string, Art>;

// All art there is, found once: names of pictures are looked up here and never become a path. A folder may hold
// "edges.txt" with lines "name left top right bottom" for pictures that are stretched by their middle.
const std::unordered_map<std::string, ArtFolder>& ArtFolders() {
  static const auto folders = [] {
    std::unordered_map<std::string, ArtFolder> found;
    std::error_code error;
    const fs::path top = App::Get().ContentFolder() + "art";
    for (auto it = fs::recursive_directory_iterator(top, error); !error && it != fs::recursive_directory_iterator();
         it.increment(error))
      if (it->path().extension() == ".png")
        found[it->path().parent_path().lexically_relative(top).string()][it->path().stem().string()].file = it->path();
    for (auto& [name, folder] : found) {
      std::ifstream edges(top / name / "edges.txt");
      for (std::string line; std::getline(edges, line);) {
        std::istringstream words(line);
        std::string picture;
        Art art;
        if (words >> picture >> art.left >> art.top >> art.right >> art.bottom && folder.contains(picture)) {
          art.file = folder[picture].file;
          folder[picture] = art;
        }
      }
    }
    return found;
  }();
  return folders;
}

class ArtAtlas : public Atlas {
 public:
  explicit ArtAtlas(std::string name) : name_(std::move(name)) {
    auto it = ArtFolders().find(name_);
    if (it != ArtFolders().end()) art_ = &it->second;
  }
  const std::string& Name() const override { return name_; }
  bool HasFile(const std::string& picture) const override { return art_ && art_->contains(picture); }
  bool Has(const std::string& picture) const override { return art_ ? art_->contains(picture) : !picture.empty(); }

  const Picture* Find(const std::string& name) override {
    if (name.empty()) return nullptr;
    auto it = pictures_.find(name);
    if (it == pictures_.end()) it = pictures_.emplace(name, Make(name)).first;
    return &it->second;
  }

 private:
  Picture Make(const std::string& name) const {
    auto texture = HasFile(name) ? Texture::FromFile(art_->at(name).file) : nullptr;
    if (!texture) return name_ == "scene" ? MakeScenery(name) : MakePlate(name);
    const Art& art = art_->at(name);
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

  std::string name_;
  const ArtFolder* art_ = nullptr;
  std::unordered_map<std::string, Picture> pictures_;
};

}  // namespace

std::shared_ptr<Texture> Texture::Named(const std::string& path) {
  static std::unordered_map<std::string, std::shared_ptr<Texture>> textures;
  auto& texture = textures[path];
  if (texture) return texture;
  if (path.ends_with(".renderTexture")) return texture = ForDrawing(512, 512);
  const size_t slash = path.rfind('/');
  const auto folder = ArtFolders().find(slash == path.npos ? "" : path.substr(0, slash));
  if (folder != ArtFolders().end())
    if (auto art = folder->second.find(path.substr(slash + 1)); art != folder->second.end())
      texture = FromFile(art->second.file);
  if (!texture) texture = MakeView(path);
  return texture;
}

std::shared_ptr<Atlas> Atlas::Get(const std::string& name) {
  static std::unordered_map<std::string, std::shared_ptr<Atlas>> atlases;
  auto& atlas = atlases[name];
  if (!atlas) atlas = std::make_shared<ArtAtlas>(name);
  return atlas;
}

std::shared_ptr<Atlas> Atlas::Default() {
  return Get("common");
}

}  // namespace KorvGame::Engine
