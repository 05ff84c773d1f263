// The device's files, brought up to date from a real host.

#include "assets/VersionConfig.pb.h"
#include "assets/VersionMgr.h"
#include "config/TableDataMgr.h"
#include "engine/File.h"
#include "engine/Text.h"
#include "net/Json.h"
#include "scenes/VersionUpdateMgr.h"
#include "services/LocalServices.h"
#include "tests/assets/PackedContent.h"
#include "ui/UIMgr.h"
#include "util/LuaEnvironment.h"

using namespace KorvGame;
namespace fs = std::filesystem;

namespace {

// Runs the updater against a host on this machine and then looks at what lies in the device's
// folder. Most tests write one release for the device and a second into hot, which the host
// serves, call Copy as a start of the game would, and then Check, which asks for the manifest and
// the files. Answers come while Until moves the host and the frames in turns, so a result is read
// after it, not right after the call. What the device held before is the measure: an update
// arrives whole, or the old files stay.
class VersionUpdate : public PackedContent {
 protected:
  VersionUpdate() {
    // Stands for the player's account. Several tests look for this text afterwards, since neither
    // a fresh copy nor a failed update may touch it.
    WriteFile(device + "login.data", "me");
    // The server's version is 1.2.5 unless a test sets another one. A device that holds 1.2.3
    // therefore has a reason to ask the host, and one that holds 1.2.5 has none.
    VersionMgr::UpdateVersionData("1.2.5", services.LoginAddress() + "/hot/", "https://store.example/korv");
  }
  // The folder goes while services, which serves it, still exists: members are destroyed after
  // this body.
  ~VersionUpdate() override { fs::remove_all(hot); }

  // A release of these files; the host has them, or the device.
  static std::string Release(const std::string& folder, const std::string& version,
                             const std::map<std::string, std::string>& files) {
    VersionConfig config;
    config.set_version(version);
    config.set_date(INT32_MAX);  // newer than the build's own
    for (auto& [name, bytes] : files) {
      WriteFile(folder + name, bytes);
      auto* file = config.add_filelist();
      file->set_name(name);
      // Digest and size are taken from the very bytes written, so a release is consistent at
      // first. Tests that want a mismatch remove or overwrite a file afterwards.
      file->set_md5(VersionUtil::GetMemoryMd5(bytes));
      file->set_size(int(bytes.size()));
    }
    WriteFile(folder + "versionconfig.json", Net::ToJson(config));
    return Net::ToJson(config);
  }
  // The condition is asked before each round and once more at the end, so it must bear being
  // called often. An answer that doesn't come ends in a failed expectation after 200 rounds
  // instead of a test that hangs.
  void Until(std::function<bool()> done) {
    for (int i = 0; i < 200 && !done(); ++i) services.Settle(), Frames();
    EXPECT_TRUE(done());
  }
  // The optional tells "no answer yet" from "answered with false". If the rounds run out, Until
  // has already reported it and false is returned.
  bool Copy() {
    std::optional<bool> result;
    updater->CopyBuiltInResources([&](bool good) { result = good; });
    Until([&] { return result.has_value(); });
    return result.value_or(false);
  }
  // The failures are set after the manifest has arrived, so they hit the files alone, and are
  // taken back at the end, so that a second Check in the same test starts with a healthy host.
  StepEndEnum Check(int failures = 0) {
    std::optional<StepEndEnum> result;
    updater->EnterCheckVersion([&](StepEndEnum end) { result = end; });
    services.Settle();  // the manifest has come; what follows are the files
    services.faults.failFiles = failures;
    Until([&] { return result.has_value(); });
    services.faults.failFiles = 0;
    return result.value_or(StepEndEnum::UpdateError);
  }
  // A missing file reads like an empty one. Where the difference matters the tests ask fs::exists.
  std::string Held(const std::string& name) const { return Engine::ReadFile(device + name).value_or(""); }

  // The empty last part leaves a separator at the end, so names can be appended with a plain plus.
  // The process id keeps runs side by side out of each other's folder.
  const std::string hot = fs::temp_directory_path() / ("korv-hot" + std::to_string(getpid())) / "";
  // Must stand below hot: members are initialised in the order of their declaration, and the host
  // is given that folder.
  Services::LocalServices services{{.hotFolder = hot, .gameClock = true}};
  VersionUpdateMgr* updater = VersionUpdateMgr::Instance();
};

}  // namespace

TEST_F(VersionUpdate, AFirstStartCopiesWhatCameWithTheApplication) {
  ASSERT_TRUE(Copy());
  const std::string manifest = Held("versionconfig.json");
  const auto config = ReadVersionConfig(manifest);
  ASSERT_TRUE(config);
  // Without this a manifest with an empty list would pass the loop below unnoticed.
  ASSERT_GT(config->filelist_size(), 2);
  for (auto& file : config->filelist())
    EXPECT_EQ(VersionUtil::GetFileMd5(device + file.name()), file.md5()) << file.name();
  EXPECT_EQ(VersionMgr::LoacalVersion, config->version());

  // The next start leaves everything alone; one after a crash begins anew, and the player's account is still there.
  const std::string some = config->filelist(0).name(), mine(Held(some).size(), '-');
  WriteFile(device + some, mine);
  EXPECT_TRUE(Copy());
  EXPECT_EQ(Held(some), mine);
  // Half a manifest, an empty one, and one that is proper JSON with a late date but names a path
  // outside the folder. Each counts as damaged, and the built-in files are copied again over the
  // altered one.
  for (std::string damaged : {manifest.substr(0, manifest.size() / 2), std::string(),
                              std::string(R"({"Date":2000000000,"FileList":[{"Name":"../x"}]})")}) {
    WriteFile(device + "versionconfig.json", damaged);
    EXPECT_TRUE(Copy());
    EXPECT_NE(Held(some), mine);
    EXPECT_EQ(Held("login.data"), "me");
  }
  // The bytes are compared with the manifest's entry for that name. A name without an entry has
  // nothing to be compared with and counts as intact.
  EXPECT_FALSE(updater->IsIntact(some, mine));
  EXPECT_TRUE(updater->IsIntact("data/unknown", mine));
}

TEST_F(VersionUpdate, OnlyWhatChangedIsFetched) {
  std::map<std::string, std::string> files{{"data/same", "same"}, {"data/old", "old"}, {"android/changed", "before"}};
  Release(device, "1.2.3", files);
  // The new release drops one file, alters one and adds thirty, so 31 are to be fetched. The blank
  // in the new names has to survive being put into an address.
  files.erase("data/old");
  files["android/changed"] = "after";
  for (int i = 0; i < 30; ++i) files["android/new " + std::to_string(i)] = "new" + std::to_string(i);
  const std::string manifest = Release(hot, "1.2.5", files);
  fs::remove(hot + "data/same");  // whoever asked for it would fail

  ASSERT_TRUE(Copy());
  std::optional<StepEndEnum> result;
  // Not done through Check, because the silence has to be set between the manifest's arrival and
  // the end.
  updater->EnterCheckVersion([&](StepEndEnum end) { result = end; });
  services.Settle();
  services.faults.silentFiles = 20;  // who is kept waiting for ever tries again after a while
  Frames();
  services.Settle();
  // Requests without an answer keep their places, and no more than MaxThreadNum are under way at
  // once, so exactly that many are waiting here although more files are due.
  EXPECT_EQ(WebRequest::Waiting(), VersionUpdateMgr::MaxThreadNum);
  // Moves the clock past the time that a request may wait. The places become free and the files
  // are asked for again, without which Until would run out.
  App::Get().Advance(31);
  Until([&] { return result.has_value(); });
  EXPECT_EQ(result, StepEndEnum::UpdateSuccess);
  EXPECT_FLOAT_EQ(updater->_currentProgress(), 1);
  for (auto& [name, bytes] : files) EXPECT_EQ(Held(name), bytes);
  // What the new manifest no longer lists is deleted from the device.
  EXPECT_FALSE(fs::exists(device + "data/old"));
  EXPECT_EQ(VersionMgr::LoacalVersion, "1.2.5");

  // With the host's folder gone a request for the manifest would fail. NoUpdate shows that 1.2.5
  // on both sides settles the matter, and that the version was read back from the device.
  fs::remove_all(hot);
  EXPECT_TRUE(Copy());
  EXPECT_EQ(Check(), StepEndEnum::NoUpdate);
}

TEST_F(VersionUpdate, ThePartsOfADeviceMayLieOnSeveralFileSystems) {
  const fs::path other = "/dev/shm/korv" + std::to_string(getpid());
  if (!fs::exists("/dev/shm")) GTEST_SKIP();
  Release(device, "1.2.3", {{"data/a", "1"}});
  Release(hot, "1.2.5", {{"data/a", "2"}});
  ASSERT_TRUE(Copy());
  fs::create_directory(other);
  // A rename can't cross from one file system to another, so files that wait behind this link have
  // to reach their places in some other way.
  fs::create_directory_symlink(other, device + "versionconfig.json.update");  // where files wait for the others
  EXPECT_EQ(Check(), StepEndEnum::UpdateSuccess);
  EXPECT_EQ(Held("data/a"), "2");
  fs::remove_all(other);
}

TEST_F(VersionUpdate, AFileIsTriedFourTimes) {
  Release(device, "1.2.3", {{"data/a", "1"}});
  Release(hot, "1.2.5", {{"data/a", "2"}});
  ASSERT_TRUE(Copy());
  // Four failures use up the four tries, and the old file stays. Three leave the last try to
  // succeed, and the next Check counts from nothing again.
  EXPECT_EQ(Check(/*failures=*/4), StepEndEnum::UpdateError);
  EXPECT_EQ(Held("data/a"), "1");
  EXPECT_EQ(Check(/*failures=*/3), StepEndEnum::UpdateSuccess);
  EXPECT_EQ(Held("data/a"), "2");
  // The manifest kept on the device records the failed tries of a file, here the three before the
  // good one.
  EXPECT_EQ(ReadVersionConfig(Held("versionconfig.json"))->filelist(0).retry(), 3);
}

TEST_F(VersionUpdate, WhatIsNoGoodChangesNothing) {
  const std::string before = Release(device, "1.2.3", {{"data/a", "1"}});
  const std::string good = Release(hot, "1.2.5", {{"data/a", "2"}});
  // Builds a manifest by hand, since Release would also write the file it names. By default the
  // digest is empty, which leaves it uncompared, and the size is one byte.
  const auto naming = [](const std::string& name, const std::string& rest = R"("Md5":"","Size":1)") {
    return R"({"Version":"1.2.5","FileList":[{"Name":")" + name + "\"," + rest + "}]}";
  };
  // Most hosts wouldn't even answer for these names; the manifest itself must be refused.
  for (const char* name : {"../x", "data/../../x", "/tmp/korv-x", "", R"(data\\x)", "C:x", "Login.data", "token.data",
                           "versionconfig.json", "preferences.json/x", "versionconfig.json.new/x"})
    EXPECT_FALSE(ReadVersionConfig(naming(name))) << name;
  // The same text with an ordinary name is accepted, so it was the names that had the others
  // refused.
  EXPECT_TRUE(ReadVersionConfig(naming("data/a")));

  // The field file is what the host hands out as data/a; "2" is what the good manifest was made
  // from. "3" has the same size, so the digest alone gives it away. "22" comes without a digest,
  // and its two bytes are one more than named.
  const struct {
    const char* why;
    std::string manifest, file = "2";
  } kCases[] = {{"no text", ""},
                {"empty", "{}"},
                {"cut", good.substr(0, good.size() / 2)},
                {"outside", naming("../x")},
                {"a script without a digest", naming("lua/main.lua.bytes")},
                {"negative", naming("data/a", R"("Size":-1)")},
                {"nothing for a file with a size", good, ""},
                {"another file than named", good, "3"},
                {"more than named", naming("data/a"), "22"},
                {"no place", naming("blocked/b")},
                {"a link that leads away", naming("away/a")}};
  // A file written to away/a would land in the host's folder as "a", which is looked for after the
  // loop.
  fs::create_directory_symlink(hot, device + "away");
  // A plain file stands where a folder would be needed, so blocked/b can't be created.
  WriteFile(device + "blocked", "a file"), WriteFile(hot + "blocked/b", "x");
  // The host really has these files, so the cases about places and about the script don't fail
  // merely because something is missing.
  WriteFile(hot + "away/a", "x"), WriteFile(hot + "x", "x"), WriteFile(hot + "lua/main.lua.bytes", "x");
  for (auto& [why, manifest, file] : kCases) {
    WriteFile(hot + "versionconfig.json", manifest);
    WriteFile(hot + "data/a", file);
    ASSERT_TRUE(Copy());
    EXPECT_EQ(Check(), StepEndEnum::UpdateError) << why;
    EXPECT_EQ(Held("versionconfig.json"), before) << why;
    // Both files are read in one go: "1" is the old data/a and "me" the account. As the device is
    // unchanged after each case, the next one starts from the same state.
    EXPECT_EQ(Held("data/a") + Held("login.data"), "1me") << why;
  }
  EXPECT_FALSE(fs::exists(hot + "a")) << "written through the link";
  const std::string address = std::exchange(VersionMgr::HotUpdateUrl, "http://updates.example/");
  EXPECT_EQ(Check(), StepEndEnum::UpdateError);

  // What a manifest leaves out isn't compared.
  VersionMgr::HotUpdateUrl = address;
  // Here the size is missing too, and an empty digest counts as left out. For a script the missing
  // digest was a reason to refuse, as one of the cases above shows.
  WriteFile(hot + "versionconfig.json", naming("data/a", R"("Md5":"")"));
  EXPECT_EQ(Check(), StepEndEnum::UpdateSuccess);
}

TEST_F(VersionUpdate, AHostThatLagsBehindChangesNothing) {
  const std::string before = Release(device, "1.2.3", {{"data/a", "1"}});
  // The server speaks of 1.2.5 but the host's manifest is of 1.2.2, older than the device's 1.2.3.
  // The update must not lead backwards, and this is no error either.
  Release(hot, "1.2.2", {{"data/a", "0"}});
  ASSERT_TRUE(Copy());
  EXPECT_EQ(Check(), StepEndEnum::NoUpdate);
  EXPECT_EQ(Held("versionconfig.json"), before);
  EXPECT_EQ(Held("data/a"), "1");
}

TEST_F(VersionUpdate, HalfAnUpdateLeavesNothingBehind) {
  // Folders are listed as well as files, so an empty folder left over would be noticed.
  const auto files = [&] {
    std::set<std::string> names;
    for (auto& entry : fs::recursive_directory_iterator(device)) names.insert(entry.path());
    return names;
  };
  Release(device, "1.2.3", {{"data/a", "good"}, {"data/b", "1"}});
  const auto before = files();
  Release(hot, "1.2.4", {{"data/a", "bad"}, {"data/b", "2"}, {"data/new", "2"}});
  // The manifest still lists data/b, so the update can't be completed although its other files can
  // be fetched.
  fs::remove(hot + "data/b");
  ASSERT_TRUE(Copy());
  EXPECT_EQ(Check(), StepEndEnum::UpdateError);
  EXPECT_EQ(Held("data/a"), "good");
  // Whatever the failed update had already fetched may lie about until now; this start clears it
  // away, and the same paths as before remain.
  ASSERT_TRUE(Copy());  // with the next start
  EXPECT_EQ(files(), before);
}

TEST_F(VersionUpdate, ADamagedPackageComesAnew) {
  const std::string file = "android/assets/art/resources_/prefabs/ui/panel/rank.assetpk";
  const auto opens = [] { return ResourceMgr::Instance()->Load<SceneObject>("UI/Panel/Rank/RankRow") != nullptr; };
  // Loading is switched to the packages in the device's folder. The switch belongs to the whole
  // program, so it is put back at the end.
  TableDataMgr::Source.release = true;
  TableDataMgr::Source.deviceFolder = device;
  ASSERT_TRUE(Copy());
  const std::string whole = Held(file);
  std::string bent = whole;
  // Changes the last byte and keeps the length, which only a look at the contents can find.
  bent.back() ^= 0x55;
  for (const std::string& damaged : {whole.substr(0, 20), bent, std::string()}) {
    // The empty string stands for a deleted file. The cast to void is there because both branches
    // need one type, and fs::remove returns a bool.
    damaged.empty() ? void(fs::remove(device + file)) : WriteFile(device + file, damaged);
    EXPECT_FALSE(opens());
    ASSERT_TRUE(Copy());  // with the next start
    EXPECT_EQ(Held(file), whole);
    EXPECT_TRUE(opens());
    // A package that stayed open would answer the next round from memory, and the new damage
    // wouldn't be seen. Packages are known without the leading "android/", which is eight
    // characters long.
    AssetBundleManager::UnloadAssetBundle();
    ResourceMgr::Instance()->ForgetPackages({file.substr(8)});
  }
  TableDataMgr::Source.release = false;
}

// In development the device's files are those that the game came with.
TEST_F(VersionUpdate, TheGamesOwnFilesAreNeverDeleted) {
  const std::string own = device + "own/";
  Release(own, "1.2.3", {{"data/a", "1"}, {"android/android", "1"}});
  LuaEnvironment lua;
  // The game now takes this folder for the one it came with, though it lies within the device's.
  lua.DoString("hotfix('PathUtil', 'streamingAssetsPath', function() return '" + own + "' end)");
  GameMode = AppMode::Develop;
  // Higher than 1.2 in its second number, so the application itself is too old and the box
  // appears.
  VersionMgr::ServerVersion = "1.3.0";
  updater->EnterCheckVersion({});
  Until([] { return UIMgr::Instance()->Find("MessageBoxNoTitleTwoButton"); });
  App::Get().Advance(1);
  // Confirming quits the game and elsewhere deletes the downloaded files first; here both files
  // and the manifest must remain.
  UIMgr::Instance()->Find("MessageBoxNoTitleTwoButton")->Trans()["BtnConfirm"].uiTransEvent()->OnClick();
  EXPECT_TRUE(App::Get().IsQuitting());
  EXPECT_EQ(Held("own/data/a") + Held("own/android/android"), "11");
  EXPECT_TRUE(fs::exists(own + "versionconfig.json"));
}

TEST_F(VersionUpdate, AnApplicationThatIsTooOldGoesToTheStore) {
  // The first two numbers decide about the store, compared as numbers: 1.10 is newer than 1.2,
  // though as text it would sort before it. A server that is behind, or differs in nothing, is
  // answered with NoUpdate.
  const std::pair<const char*, bool> kCases[] = {{"1.2.3", false}, {"1.2.2", false}, {"1.1.9", false}, {"0.9.9", false},
                                                 {"1.3.0", true},  {"2.0.0", true},  {"1.10", true}};
  Release(device, "1.2.3", {{"data/a", "1"}});
  ASSERT_TRUE(Copy());
  for (auto& [server, isTooOld] : kCases) {
    VersionMgr::ServerVersion = server;
    bool answered = false;
    // That answer comes within the call, so it can be read on the next line without any frames.
    updater->EnterCheckVersion([&](StepEndEnum end) { answered = end == StepEndEnum::NoUpdate; });
    EXPECT_EQ(answered, !isTooOld) << server;
  }
  UIBase* box = UIMgr::Instance()->Find("MessageBoxNoTitleTwoButton");
  ASSERT_TRUE(box);
  EXPECT_EQ(box->Trans()["LabelMsg"].label()->Text(), "Update to the latest version to play");
  App::Get().Advance(1);
  box->Trans()["BtnConfirm"].uiTransEvent()->OnClick();
  for (const char* other : {"http://store.example", "file:///etc/passwd", "--help", "https://store.example/ -x", ""})
    EXPECT_FALSE(App::Get().OpenAddress(other)) << other;
  // Three of the servers asked for the store, but one click opens it once, and none of the refused
  // addresses is on the list.
  EXPECT_EQ(App::Get().OpenedAddresses(), std::vector<std::string>{"https://store.example/korv"});
  EXPECT_TRUE(App::Get().IsQuitting());
  // The release is gone, manifest included, while the account stays for the newer application.
  EXPECT_FALSE(fs::exists(device + "data") || fs::exists(device + "versionconfig.json"));
  EXPECT_EQ(Held("login.data"), "me");
}

// Windows opened after an update are those of the update, also where the old packages were open.
TEST_F(VersionUpdate, NewPackagesTakeThePlaceOfOpenOnes) {
  // Loads the window anew at each call, so it tells which package the game uses now, and "none" if
  // there is no such window.
  const auto title = [] {
    SceneObject* panel = ResourceMgr::Instance()->Load<SceneObject>("UI/Panel/Vip/Vip Panel");
    return panel ? panel->Find("titleLbl")->Get<Engine::Label>()->Text() : "none";
  };
  Content("prefabs/UI/Panel/Vip/Vip Panel", "window full\ntitleLbl  label text=Old\n");
  // The first package has to be made before the sources change: the second is made from the same
  // sources, now with the new title and one window more.
  Pack(device, "1.2.3");
  Content("prefabs/UI/Panel/Vip/Vip Panel", "window full\ntitleLbl  label text=New\n");
  Content("prefabs/UI/Panel/Shop/Shop Panel", "window full\n");
  fs::create_directories(hot);
  Pack(hot, "1.2.5");

  ASSERT_TRUE(Copy());
  EXPECT_EQ(title(), "Old");
  // One by itself opens as well, if the manifest knows it.
  const std::string vip = "android/assets/art/resources_/prefabs/ui/panel/vip.assetpk";
  // The part after the question mark doesn't matter for finding the entry. The next two are
  // refused because the new bytes don't match the manifest still in force, and because the address
  // isn't the update's.
  EXPECT_TRUE(updater->OpenPackage(VersionMgr::HotUpdateUrl + vip + "?rand=1", Held(vip)));
  EXPECT_FALSE(updater->OpenPackage(VersionMgr::HotUpdateUrl + vip, *Engine::ReadFile(hot + vip)));
  EXPECT_FALSE(updater->OpenPackage("https://elsewhere.example/" + vip, Held(vip)));
  // Looked for in vain on purpose: the failure must not be remembered once the update has brought
  // the window.
  EXPECT_FALSE(ResourceMgr::Instance()->Load<SceneObject>("UI/Panel/Shop/Shop Panel"));
  EXPECT_EQ(Check(), StepEndEnum::UpdateSuccess);
  EXPECT_EQ(title(), "New");
  EXPECT_TRUE(ResourceMgr::Instance()->Load<SceneObject>("UI/Panel/Shop/Shop Panel"));
}
