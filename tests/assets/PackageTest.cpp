/*
 * Packs small files with the real packer and loads them back through ResourceMgr and
 * AssetBundleManager. A load opens the asset's package and those it depends on, and the catalogue
 * tells which they are. The tests cover shared, missing and damaged packages, updates that change
 * pictures, and the rules by which paths, variants and folders are chosen. Much of this state is
 * static, so tests that change it rely on the fixture or on their own last lines to put it back.
 */
#include "assets/Packages.pb.h"
#include "engine/Audio.h"
#include "engine/File.h"
#include "engine/Text.h"
#include "tests/assets/PackedContent.h"

using namespace KorvGame;

namespace {

class PackageTest : public PackedContent {
 protected:
  PackageTest() {
    Content("prefabs/UI/Common/Title", "object\nnameLbl  label text=Korv\n");
    Content("prefabs/UI/Common/Row", "row\nnumberLbl  label\n");
    // The use= line makes the Vip package depend on the Common one, which gives the tests two
    // packages where one needs the other.
    Content("prefabs/UI/Panel/Vip/Vip Panel", "window full\nTop  use=UI/Common/Title\n");
    Pack(device);
  }
  ResourceMgr* assets = ResourceMgr::Instance();
};

// A missing panel, or one whose used template did not come, gives "none" instead of a crash, so a
// comparison fails with a readable text.
std::string TitleOf(SceneObject* panel) {
  SceneObject* title = panel ? panel->Find("Top/nameLbl") : nullptr;
  return title ? title->Get<Engine::Label>()->Text() : "none";
}

}  // namespace

TEST_F(PackageTest, TemplatesComeWithWhatTheyUse) {
  SceneObject* panel = assets->Load<SceneObject>("Prefabs/UI/Panel/Vip/Vip Panel");
  ASSERT_TRUE(panel);
  EXPECT_EQ(panel->Name(), "Vip Panel");
  EXPECT_EQ(TitleOf(panel), "Korv");
  // The catalogue, Common and Vip make three.
  EXPECT_EQ(AssetBundleManager::GetDownloadedBundleCount(), 3);  // with the catalogue
  EXPECT_EQ(assets->Load<SceneObject>("UI/Panel/Vip/Vip Panel"), panel);
  EXPECT_FALSE(assets->Load<SceneObject>("UI/Common/Nothing"));
  // The Row template does exist in content/, but a path must not climb out of the packed folders
  // to reach it.
  EXPECT_FALSE(assets->Load<SceneObject>("UI/../../content/prefabs/UI/Common/Row"));
  // Built in, whatever else is missing.
  EXPECT_TRUE(assets->Load<SceneObject>("Prefabs/UI/Frame/UIMask"));
  EXPECT_TRUE(errors.empty()) << errors[0];
}

TEST_F(PackageTest, OnePackageIsOpenedOnceForAllWhoWait) {
  std::vector<std::string> came;
  auto remember = [&](AssetResource& asset) { came.push_back(asset.resObj ? asset.resObj.Name() : "none"); };
  assets->LoadAsync("UI/Common/Title", remember);
  assets->LoadAsync("UI/Common/Row", remember);
  assets->LoadAsync("UI/Panel/Vip/Vip Panel", remember);
  // Who can't wait gets nothing while the package is being opened, but the asset that comes later counts.
  EXPECT_FALSE(assets->Load<SceneObject>("UI/Common/Row"));
  Frames(5);
  // The callbacks run in the order of asking, although the three assets lie in two packages.
  EXPECT_EQ(came, (std::vector<std::string>{"Title", "Row", "Vip Panel"}));
  EXPECT_TRUE(assets->Load<SceneObject>("UI/Common/Row"));
  EXPECT_EQ(TitleOf(assets->Load<SceneObject>("UI/Panel/Vip/Vip Panel")), "Korv");
  std::string error;
  const auto* common =
      AssetBundleManager::GetLoadedAssetBundle("Assets/Art/Resources_/Prefabs/UI/Common.assetpk", error);
  ASSERT_TRUE(common);
  // One reference, however many assets were taken from the package and although it was found under
  // a name in mixed case. Unloading once therefore closes it, and the count falls from three to
  // two.
  EXPECT_EQ(common->m_ReferencedCount, 1);
  AssetBundleManager::UnloadAssetBundle("assets/art/resources_/prefabs/ui/common.assetpk");
  EXPECT_EQ(AssetBundleManager::GetDownloadedBundleCount(), 2);
}

TEST_F(PackageTest, TheCatalogueMayComeOverFrames) {
  BaseLoader::Instance()->InitializeSync();
  AssetBundleManager::UnloadAssetBundle();
  // Dropped along with all packages, so that a catalogue found below can only have come from the
  // operation that runs over frames.
  AssetBundleManager::AssetBundleManifestObject = nullptr;
  const auto operation = AssetBundleManager::Initialize("Android");
  // Five frames at most, so an operation that never ends fails the assertion instead of hanging
  // the test.
  for (int i = 0; i < 5 && !operation->IsDone(); ++i) Frames();
  ASSERT_TRUE(AssetBundleManager::AssetBundleManifestObject);
  const std::string vip = "assets/art/resources_/prefabs/ui/panel/vip.assetpk";
  EXPECT_EQ(AssetBundleManager::AssetBundleManifestObject->GetAllDependencies(vip).size(), 1u);
}

TEST_F(PackageTest, AFailedOpeningIsForgottenWhenTheFileIsThere) {
  const std::string file = device + "android/assets/art/resources_/prefabs/ui/common.assetpk", away = device + "away";
  // Moved away rather than deleted, so the same file can come back later.
  std::filesystem::rename(file, away);
  std::vector<bool> came;
  auto remember = [&](AssetResource& asset) { came.push_back(bool(asset.resObj)); };
  assets->LoadAsync("UI/Common/Row", remember);
  assets->LoadAsync("UI/Panel/Vip/Vip Panel", remember);  // which needs that package
  Frames(5);
  // The second request fails as well although its own package is there, because Common, which it
  // depends on, cannot be opened.
  EXPECT_EQ(came, (std::vector{false, false}));
  EXPECT_FALSE(errors.empty());

  std::filesystem::rename(away, file);
  EXPECT_FALSE(assets->Load<SceneObject>("UI/Common/Row"));  // it stays so until somebody wrote files
  assets->ForgetMissing();
  EXPECT_TRUE(assets->Load<SceneObject>("UI/Common/Row"));
  assets->LoadAsync("UI/Common/Title", remember);
  assets->LoadAsync("UI/Panel/Vip/Vip Panel", remember);
  Frames(5);
  // The two early failures stay in the list, followed by the two loads that succeed once
  // ForgetMissing was called.
  EXPECT_EQ(came, (std::vector{false, false, true, true}));
}

TEST_F(PackageTest, APackageMayBeDamaged) {
  const std::string file = device + "android/assets/art/resources_/prefabs/ui/common.assetpk";
  const std::string whole = *Engine::ReadFile(file);
  EXPECT_TRUE(Package::FromBytes(whole));
  // Cut at several places, down to nothing and up to one byte short of the whole; each of these
  // must be refused on opening.
  for (size_t length : {0ul, 5ul, 11ul, 12ul, 40ul, whole.size() - 1})
    EXPECT_FALSE(Package::FromBytes(whole.substr(0, length)));
  std::string bent = whole;
  // Only the last byte changes and the length stays right, so the package still opens. The damage
  // shows when the last asset is read, which then gives nothing.
  bent.back() ^= 0x55;
  auto package = Package::FromBytes(bent);
  ASSERT_TRUE(package);
  EXPECT_FALSE(package->Bytes(package->AssetNames().back()));
}

// What templates and code name in an atlas.
TEST_F(PackageTest, AnUpdateBringsPicturesToAtlases) {
  // Twelve bytes are four pixels of three bytes each, which fits each of the sizes used here: 2 by
  // 2, 4 by 1 and 1 by 4.
  const auto picture = [](const std::string& size) { return "P6\n" + size + "\n255\n" + std::string(12, 'a'); };
  const auto look = [](const char* name) {
    // Find gives a picture even for a name the atlas lacks, marked as a plate; the fourth number
    // tells the two apart.
    const Picture* found = Atlas::Get("common")->Find(name);
    return std::array{found->width, found->height, found->left, int(found->plate)};
  };
  Content("art/common/TY_Sword.png", picture("2 2"));
  Pack(device);
  const std::string package = "assets/art/resources_/common.assetpk";
  // The atlas has to be told which package was written anew; the checks that follow each call
  // depend on it.
  AssetBundleManager::FilesChanged({package});
  EXPECT_EQ(look("TY_Sword"), (std::array{2, 2, 0, 0}));
  EXPECT_TRUE(look("TY_Shield")[3]);

  Content("art/common/TY_Sword.png", picture("4 1"));
  Content("art/common/TY_Shield.png", picture("1 4"));
  Content("art/common/edges.txt", "TY_Sword 1 0 1 0\n");
  Pack(device);
  AssetBundleManager::FilesChanged({package});
  // The third number is the left edge, 1 as the first number in edges.txt says.
  EXPECT_EQ(look("TY_Sword"), (std::array{4, 1, 1, 0}));
  EXPECT_EQ(look("TY_Shield"), (std::array{1, 4, 0, 0}));
  EXPECT_EQ(Texture::Named("common/TY_Shield")->Height(), 4);

  std::filesystem::remove(device + "content/art/common/TY_Shield.png");  // and takes them back
  Pack(device);
  AssetBundleManager::FilesChanged({package});
  EXPECT_TRUE(look("TY_Shield")[3]);
}

// Pictures of a folder are a sheet: numbers in their order, then names.
TEST_F(PackageTest, SheetsAndTextsAndSounds) {
  // The names are chosen so that plain text order would fail: it would put "10" before "9" and "B"
  // before "a".
  for (std::string name : {"9", "10", "a", "B"}) Content("art/UI/Digits/" + name + ".png", "P6\n1 1\n255\nabc");
  // The length is given because the text begins with a zero byte, which would otherwise end it at
  // once.
  Content("texts/Prefabs/Scene/Map/Data.txt", std::string("\0\1\2", 3));
  WriteFile(device + "Audio/horn.wav", *Engine::ReadFile(App::Get().BuiltFolder() + "Audio/ui_close.wav"));
  Pack(device);
  std::string names;
  for (auto& sprite : assets->LoadAll<SpriteAsset>("UI/Digits")) names += sprite->name + " ";
  EXPECT_EQ(names, "9 10 a B ");
  EXPECT_EQ(assets->Load<Texture>("UI/Digits/10")->Width(), 1);
  EXPECT_EQ(assets->Load<TextAsset>("Prefabs/Scene/Map/Data.txt")->text.size(), 3u);
  // The file is horn.wav but is asked for as horn.ogg, and must be found all the same.
  EXPECT_GT(assets->Load<Engine::Sound>("Audio/horn.ogg")->Length(), 0);
}

TEST_F(PackageTest, ShortPathsBecomeWholeOnes) {
  // The ending depends on the kind asked for as well as on the folder: the same UI/Activity/Banner
  // is a .jpg as a texture and a .png as a sprite. An ending that is already there is kept.
  const struct {
    const char* path;
    AssetKind kind;
    const char* whole;
  } kCases[] = {
      {"Prefabs/UI/Common/BlockItem", AssetKind::Template, "Prefabs/UI/Common/BlockItem.prefab"},
      {"UI/Common/BlockItem", AssetKind::Any, "Prefabs/UI/Common/BlockItem.prefab"},
      {"Resources_/Prefabs/X", AssetKind::Template, "Prefabs/X.prefab"},
      {"Textures/Map/Tile01", AssetKind::Sprite, "Textures/Map/Tile01.jpg"},
      {"Textures/Lion/Face", AssetKind::Sprite, "Textures/Lion/Face.tga"},
      {"Textures/LionMap", AssetKind::Any, "Textures/LionMap.jpg"},
      {"UI/Activity/Banner", AssetKind::Texture, "UI/Activity/Banner.jpg"},
      {"UI/Activity/Banner", AssetKind::Sprite, "UI/Activity/Banner.png"},
      {"Audio/tap", AssetKind::AudioClip, "Audio/tap.ogg"},
      {"Audio/tap.ogg", AssetKind::AudioClip, "Audio/tap.ogg"},
      {"Materials/Water", AssetKind::Material, "Materials/Water.mat"},
  };
  for (auto& [path, kind, whole] : kCases)
    EXPECT_EQ(LoadAssets::CorrectAssetPath(path, kind), std::string("Assets/Art/Resources_/") + whole);
}

TEST_F(PackageTest, PreferredVariantsTakeTheirPlace) {
  PB::PackageCatalogue catalogue;
  for (const char* name : {"ui.sd", "ui.hd", "map.sd"}) catalogue.add_variants(name);
  AssetBundleManager::AssetBundleManifestObject = std::make_shared<AssetBundleManifest>(catalogue.SerializeAsString());
  // Without preferred variants a name stays as it is.
  EXPECT_EQ(AssetBundleManager::RemapVariantName("ui.sd"), "ui.sd");
  AssetBundleManager::Variants = {"hd", "sd"};
  // With "hd" before "sd", ui.sd turns into ui.hd. The map has only an "sd", so it keeps that, and
  // ui.4k is not in the catalogue and comes back unchanged.
  EXPECT_EQ(AssetBundleManager::RemapVariantName("ui.sd"), "ui.hd");
  EXPECT_EQ(AssetBundleManager::RemapVariantName("map.sd"), "map.sd");
  EXPECT_EQ(AssetBundleManager::RemapVariantName("ui.4k"), "ui.4k");
  // The list is static and would otherwise reach into the tests that follow.
  AssetBundleManager::Variants.clear();
}

TEST_F(PackageTest, WhereTheDeviceKeepsItsFiles) {
  using P = RuntimePlatform;
  // Computed in the test because it depends on the folder the test is started from.
  const std::string here = std::filesystem::current_path().string() + "/Downloaded/", built = App::Get().BuiltFolder();
  const struct {
    AppMode mode;
    P platform;
    std::string folder, packages;
  } kCases[] = {{AppMode::Release, P::Android, device, "Android"},
                {AppMode::Release, P::IPhone, device, "iOS"},
                {AppMode::Release, P::WindowsPlayer, here, "Windows"},
                {AppMode::Release, P::MacPlayer, here, "OSX"},
                {AppMode::Release, P::Linux, here, "Linux"},
                {AppMode::Develop, P::Android, built, "Android"},
                {AppMode::Develop, P::WindowsEditor, built, "Android"},
                {AppMode::Develop, P::Unknown, built, ""}};
  for (auto& [mode, platform, folder, packages] : kCases) {
    // Both are global, and the fixture's destructor sets them back to Develop and Android.
    GameMode = mode;
    BaseLoader::Platform = platform;
    EXPECT_EQ(BaseLoader::GetDevicePath(), folder);
    EXPECT_EQ(BaseLoader::GetPlatformName(), packages);
  }
}

// As a developer plays: packages that the build made of content/.
TEST_F(PackageTest, TheBuildsOwnPackagesAreThere) {
  GameMode = AppMode::Develop;
  SceneObject* packed = assets->Load<SceneObject>("Sample/Sample Panel");
  ASSERT_TRUE(packed);
  // A different object from the template loaded directly, which shows that it came out of a
  // package; the equal number of children shows that nothing got lost at the top level.
  EXPECT_NE(packed, Template::Load("Sample/Sample Panel"));
  EXPECT_EQ(packed->ChildCount(), Template::Load("Sample/Sample Panel")->ChildCount());
}
