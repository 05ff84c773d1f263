// Makes asset packages of the game's content, their catalogue, and the manifest that tells devices what to fetch.
//
//   PackContent content/ build/content/ linux 1.0.0
//
// Files that would not change are left alone, and so is the manifest's date.

#include <openssl/evp.h>
#include <zlib.h>

#include <ctime>
#include <fstream>
#include <iostream>
#include <nlohmann/json.hpp>
#include <regex>
#include <set>

#include "assets/ContentFiles.h"
#include "assets/Packages.pb.h"
#include "engine/File.h"

using namespace KorvGame;
using namespace KorvGame::PackageFormat;
namespace fs = std::filesystem;

namespace {

// A file that can't be read counts as empty. WriteManifest relies on this when there is no
// manifest yet.
std::string Read(const fs::path& file) {
  return Engine::ReadFile(file).value_or("");
}

void Write(const fs::path& file, const std::string& bytes) {
  // The test for existence is needed because a missing file reads as empty, so an empty one would
  // never be made.
  if (fs::exists(file) && Read(file) == bytes) return;
  fs::create_directories(file.parent_path());
  // The bytes go to a neighbouring file that takes the place of the old one only when complete, so
  // a failed write leaves the old one whole.
  std::ofstream out(file.string() + ".new", std::ios::binary);
  out << bytes;
  // Closing writes out what is still buffered, so an error such as a full disk may show only after
  // it.
  out.close();
  if (!out) throw std::runtime_error("cannot write " + file.string());
  fs::rename(file.string() + ".new", file);
}

std::string Md5(const std::string& bytes) {
  unsigned char digest[16];
  EVP_Digest(bytes.data(), bytes.size(), digest, nullptr, EVP_md5(), nullptr);
  std::string text;
  // Two digits and the terminating zero that snprintf adds.
  char digits[3];
  for (unsigned char c : digest) snprintf(digits, sizeof digits, "%02X", c), text += digits;
  return text;
}

// Gathers the assets of one package: their bytes one after another in data_, and in index_ where
// each begins. Positions count from the start of data_, not of the file, because the length of the
// index in front isn't known until Bytes is called.
class PackageWriter {
 public:
  void Add(const std::string& path, AssetKind kind, const std::string& bytes) {
    auto* packed =
        Add(Lower(AssetPath(kind == AssetKind::Text ? path + AssetConst::TXT_SUFFIX : path, kind)), path, kind);
    // Has to come before the bytes are appended, while the size of data_ is still the place where
    // they will begin.
    packed->set_start(data_.size());
    std::string smaller;
    if (kind == AssetKind::Template || kind == AssetKind::Text) {
      // compressBound gives the most that may be needed. compress2 then sets size to what it used,
      // and the second resize cuts off the rest.
      uLongf size = compressBound(bytes.size());
      smaller.resize(size);
      compress2(reinterpret_cast<Bytef*>(smaller.data()), &size, reinterpret_cast<const Bytef*>(bytes.data()),
                bytes.size(), Z_BEST_COMPRESSION);
      smaller.resize(size);
      // The size before compression. That it is set at all also marks the asset as compressed,
      // here and in the index.
      packed->set_whole(bytes.size());
    }
    const std::string& written = packed->has_whole() ? smaller : bytes;
    packed->set_size(written.size());
    data_ += written;
    // A picture may be asked for as a sprite, too, and then go by another ending.
    const std::string other = Lower(AssetPath(path, AssetKind::Sprite));
    if (kind == AssetKind::Texture && other != packed->name()) {
      // The twin keeps start and size and differs only in name, so the picture's bytes are stored
      // once.
      PB::PackageIndex::Packed twin = *packed;
      twin.set_name(other);
      *index_.add_assets() = twin;
    }
  }
  // Enters an asset in the index without any bytes; the caller must still set its start and size.
  PB::PackageIndex::Packed* Add(const std::string& name, const std::string& path, AssetKind kind) {
    auto* packed = index_.add_assets();
    packed->set_name(name);
    packed->set_path(path);
    packed->set_kind(int(kind));
    return packed;
  }
  void AddCatalogue(const PB::PackageCatalogue& catalogue) {
    auto* packed = Add("catalogue", "catalogue", AssetKind::Catalogue);
    // Replaces data_ and doesn't append, so the catalogue needs a writer of its own.
    data_ = catalogue.SerializeAsString();
    packed->set_start(0);
    packed->set_size(data_.size());
  }
  std::string Bytes() const {
    const std::string index = index_.SerializeAsString();
    std::string bytes(kMagic);
    // The length of the index in four bytes, the lowest first: 300 becomes 2C 01 00 00. A reader
    // needs it to find where the data begins.
    for (int i = 0; i < 4; ++i) bytes += char(index.size() >> 8 * i);
    return bytes + index + data_;
  }

 private:
  PB::PackageIndex index_;
  std::string data_;
};

// Templates say use=PATH.
std::set<std::string> Needs(const std::string& text) {
  // A path may stand in quotes and then hold spaces; without them it ends at the first blank, tab
  // or line break.
  static const std::regex use("use=(\"[^\"]*\"|[^ \t\n]+)");
  std::set<std::string> packages;
  for (std::sregex_iterator it(text.begin(), text.end(), use), end; it != end; ++it) {
    std::string path = (*it)[1];
    std::erase(path, '"');
    // Templates may leave out the folder: use=UI/Common/BlockItem means
    // Prefabs/UI/Common/BlockItem.
    if (!path.starts_with("Prefabs/")) path = "Prefabs/" + path;
    // What is always built in goes into no package, so nobody can need one for it.
    if (!IsAlwaysBuiltIn(path)) packages.insert(PackageOf(Lower(AssetPath(path, AssetKind::Template))));
  }
  return packages;
}

// Sorts the content into packages, writes them with their catalogue, and clears away what else
// lies in the folder. The maps are ordered, so the catalogue lists the packages in the same order
// every time.
void Pack(const std::string& content, const std::string& built, const std::string& platform) {
  std::map<std::string, PackageWriter> packages;
  std::map<std::string, std::set<std::string>> needs;
  for (const auto& [path, file] : ListContent(content, built)) {
    if (IsAlwaysBuiltIn(path)) continue;
    // The name is made in the same way as in Needs, otherwise the needs would not match the
    // packages.
    const std::string package = PackageOf(Lower(AssetPath(path, file.kind))), bytes = Read(file.file);
    packages[package].Add(path, file.kind, bytes);
    if (file.kind == AssetKind::Template) needs[package].merge(Needs(bytes));
  }

  // The strings are simply joined, so built must end in a slash.
  const fs::path folder = built + platform;
  PB::PackageCatalogue catalogue;
  // The catalogue's file is named after the platform, as in linux/linux. It is entered here so
  // that the cleaning below spares it.
  std::set<fs::path> written{folder / platform};
  for (const auto& [name, package] : packages) {
    Write(folder / name, package.Bytes());
    written.insert(folder / name);
    auto* entry = catalogue.add_packages();
    entry->set_name(name);
    // A package doesn't list itself, nor one that this content doesn't produce.
    for (const std::string& need : needs[name])
      if (need != name && packages.contains(need)) entry->add_needs(need);
  }
  PackageWriter whole;
  whole.AddCatalogue(catalogue);
  Write(folder / platform, whole.Bytes());
  // Packages of earlier runs whose content is gone would otherwise stay, and get into the
  // manifest.
  for (const auto& entry : fs::recursive_directory_iterator(folder))
    if (entry.is_regular_file() && !written.contains(entry.path())) fs::remove(entry.path());
}

// Scripts that replace parts of the game lie on devices under lower-case names.
void CopyScripts(const std::string& content, const std::string& built) {
  // Starts from nothing, so that scripts deleted from the content don't live on here.
  fs::remove_all(built + "lua");
  std::error_code error;
  // With an error code, content without a Lua folder gives an empty round instead of an exception.
  for (const auto& entry : fs::recursive_directory_iterator(content + "Lua", error))
    if (entry.path().extension() == ".lua")
      Write(built + "lua/" + Lower(fs::relative(entry.path(), content + "Lua").generic_string()) + ".bytes",
            Read(entry.path()));
}

void WriteManifest(const std::string& built, const std::string& platform, const std::string& version) {
  using Json = nlohmann::ordered_json;
  // Ordered by name, because folders are read in no particular order and the list is compared with
  // the old one.
  std::map<std::string, Json> files;
  for (const std::string& folder : {platform, std::string("data"), std::string("lua")}) {
    std::error_code error;
    for (const auto& entry : fs::recursive_directory_iterator(built + folder, error)) {
      if (!entry.is_regular_file() || entry.path().filename() == "made") continue;
      const std::string name = fs::relative(entry.path(), built).generic_string(), bytes = Read(entry.path());
      files[name] = {{"Name", name}, {"Md5", Md5(bytes)}, {"Size", bytes.size()}};
    }
  }
  Json list = Json::array();
  for (auto& [name, file] : files) list.push_back(std::move(file));
  const fs::path manifest = built + "versionconfig.json";
  // Doesn't throw: a missing or broken manifest gives a value that is no object, and a new one is
  // written.
  const Json old = Json::parse(Read(manifest), nullptr, false);
  // Must return before the date is taken, which would make the manifest differ on every run.
  if (old.is_object() && old.value("Version", "") == version && old.value("FileList", Json()) == list) return;
  const Json now{{"Version", version}, {"ForceUpdate", false},         {"Date", int32_t(std::time(nullptr))},
                 {"IsPackage", true},  {"ChannelUrls", Json::array()}, {"FileList", list}};
  Write(manifest, now.dump());
}

}  // namespace

int main(int count, char** words) {
  if (count != 5) return std::cerr << "usage: PackContent CONTENT/ BUILT/ PLATFORM VERSION\n", 2;
  try {
    // The order matters: the manifest holds sizes and checksums of what the two steps before it
    // have written.
    Pack(words[1], words[2], words[3]);
    CopyScripts(words[1], words[2]);
    WriteManifest(words[2], words[3], words[4]);
  } catch (const std::exception& e) {
    return std::cerr << "PackContent: " << e.what() << "\n", 1;
  }
}
