#include <filesystem>
#include <fstream>
#include <thread>

#include "../HeadlessApp.h"
#include "engine/Audio.h"
#include "engine/File.h"
#include "engine/Text.h"

namespace KorvGame {
namespace {

struct Sounds : HeadlessApp {
  // Half a second of silence.
  std::shared_ptr<Sound> Half() {
    const std::string file = App::Get().WritableFolder() + "half.wav";
    const uint32_t header[] = {0x46464952, 8036,  0x45564157, 0x20746D66, 16,  0x00010001,
                               8000,       16000, 0x00100002, 0x61746164, 8000};
    std::ofstream stream(file, std::ios::binary);
    stream.write(reinterpret_cast<const char*>(header), sizeof header) << std::string(8000, '\0');
    stream.close();
    return Sound::FromFile(file.substr(0, file.size() - 4));
  }
};

TEST_F(Sounds, ACutFileLastsAsLongAsWhatIsLeftOfIt) {
  Half();
  const std::string whole = *Engine::ReadFile(App::Get().WritableFolder() + "half.wav");
  for (size_t left = 0; left < 44; ++left) EXPECT_FALSE(Sound::FromBytes("cut", whole.substr(0, left))) << left;
  EXPECT_EQ(Sound::FromBytes("cut", whole.substr(0, 4044))->Length(), 0.25f);
}

TEST_F(Sounds, RunByTheClockWithoutADevice) {
  auto* source = SceneObject::New("Source")->Add<AudioSource>();
  source->Play();
  EXPECT_FALSE(source->IsPlaying());  // nothing to play
  source->clip = Half();
  ASSERT_TRUE(source->clip);
  EXPECT_EQ(source->clip->Name(), "half");
  EXPECT_EQ(source->clip->Length(), 0.5f);
  source->Play();
  App::Get().Advance(0.3);
  EXPECT_NEAR(source->Position(), 0.3, 0.02);
  source->Pause();
  App::Get().Advance(1);
  EXPECT_FALSE(source->IsPlaying());
  source->Play();  // goes on
  EXPECT_NEAR(source->Position(), 0.3, 0.02);
  App::Get().Advance(0.3);
  EXPECT_FALSE(source->IsPlaying());

  source->loop = true;
  source->Play();
  App::Get().Advance(1.7);
  EXPECT_TRUE(source->IsPlaying());
  EXPECT_NEAR(source->Position(), 0.2, 0.05);
  EXPECT_FALSE(Sound::FromFile("Audio/nothing_of_that_name"));
}

TEST_F(Sounds, AFilmIsALengthWithACard) {
  auto* film = SceneObject::New("Video")->Add<FilmPlayer>();
  film->clip = "Opening";
  film->length = 2;
  std::string heard;
  film->onPrepared.Add([&] { heard += "prepared ", film->Play(); });
  film->onEnd.Add([&] { heard += "end"; });
  film->Prepare();
  EXPECT_EQ(heard, "");
  App::Get().Advance(1);
  EXPECT_EQ(heard, "prepared ");
  EXPECT_TRUE(film->IsPlaying());
  EXPECT_EQ(film->Object()->GetBelow<Label>()->Text(), "Opening");
  App::Get().Advance(1.5);
  EXPECT_EQ(heard, "prepared end");
  EXPECT_FALSE(film->IsPlaying());
}

// ---- what comes out of the device ----

constexpr int kRate = 22050;

struct Piece {
  explicit Piece(const std::filesystem::path& path) : file(path) {
    const std::string bytes = *Engine::ReadFile(path);
    std::vector<int16_t> samples((bytes.size() - 44) / 2);
    std::memcpy(samples.data(), &bytes[44], samples.size() * 2);
    const auto highest = std::ranges::max_element(samples);
    peak = *highest / 32768.f;
    at = float(highest - samples.begin()) / kRate;
  }
  std::string file;
  float peak, at;  // its highest sample, and the second in which that is heard
};

// Plays all these so that they reach their highest samples at once, on a device that writes down what it plays, and
// tells the highest of that. The device stays open, so this wants a process of its own.
void PlayTogether(const std::vector<Piece>& pieces) {
  setenv("SDL_VIDEODRIVER", "dummy", 1), setenv("SDL_AUDIODRIVER", "disk", 1);
  setenv("SDL_DISKAUDIODELAY", "50", 1);  // time to begin them all before the device goes on
  App::Get().Open({.manualClock = true});
  const std::string heard = App::Get().WritableFolder() + "heard";
  setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
  std::vector<AudioSource*> sources;
  for (const Piece& piece : pieces) {
    sources.push_back(SceneObject::New("Source")->Add<AudioSource>());
    sources.back()->clip = Sound::FromFile(piece.file);
    sources.back()->Play();  // which reads it
    sources.back()->Stop();
  }
  const float before = std::ranges::min(pieces, {}, &Piece::at).at;
  for (size_t i = 0; i < pieces.size(); ++i) sources[i]->Play(), sources[i]->SetPosition(pieces[i].at - before);
  const auto end = std::filesystem::file_size(heard) + size_t((before + 0.2f) * kRate) * sizeof(float);
  while (std::filesystem::file_size(heard) < end) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  const std::string bytes = *Engine::ReadFile(heard);
  std::vector<float> samples(bytes.size() / sizeof(float));
  std::memcpy(samples.data(), bytes.data(), samples.size() * sizeof(float));
  std::cerr << "highest: " << std::ranges::max(samples) << std::endl;
  std::exit(0);
}

TEST_F(Sounds, TheLoudestTogetherAreNotCutOffAndOneAloneStaysAsItIs) {
  std::vector<Piece> music, effects;
  for (auto& entry : std::filesystem::directory_iterator(App::Get().BuiltFolder() + "Audio"))
    if (entry.path().extension() == ".wav")
      (entry.path().stem().string().starts_with("music_") ? music : effects).emplace_back(entry.path());
  // The loudest first, of these the one that is so the soonest.
  for (auto* pieces : {&music, &effects})
    std::ranges::sort(*pieces, {}, [](const Piece& piece) { return std::pair(-piece.peak, piece.at); });
  ASSERT_GT(music[0].peak + effects[0].peak + effects[1].peak, 1);
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  // A device that has another rate than the sounds makes of a peak a little more.
  EXPECT_EXIT(PlayTogether({effects[0]}), testing::ExitedWithCode(0), "highest: 0\\.5(0.*)?\n") << effects[0].peak;
  EXPECT_EXIT(PlayTogether({music[0], effects[0], effects[1]}), testing::ExitedWithCode(0),
              "highest: (0\\..*|1(\\.0.*)?)\n");
}

}  // namespace
}  // namespace KorvGame
