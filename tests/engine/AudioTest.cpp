#include <fstream>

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

}  // namespace
}  // namespace KorvGame
