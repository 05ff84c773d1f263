// Music on one source, effects on as many as sound at once.

#include "Windows.h"
#include "ui/AudioManager.h"
#include "util/EnumName.h"

namespace KorvGame {
namespace {

class Audio : public HeadlessApp {
 protected:
  Audio() {
    Debuger::EnableLog = true;
    // LoopType 2 marks what goes on until it is stopped, 1 what ends by itself. The row with ID 14
    // names a file that doesn't exist, for the test of missing sounds.
    Rows<SoundsTable>(R"(
      row{ ID:2 ResName:"music_city" LoopType:2 } row{ ID:3 ResName:"music_worldmap" LoopType:2 }
      row{ ID:4 ResName:"ui_close" LoopType:1 } row{ ID:5 ResName:"ui_open" LoopType:1 }
      row{ ID:13 ResName:"ui_warn" LoopType:2 } row{ ID:14 ResName:"no such file" LoopType:1 })");
    audio = AudioManager::Instance();
  }
  // What sounds now, and on how many sources.
  std::string Playing() const {
    // A source may have passed to another sound since, so a sound counts only while the source
    // still holds its clip.
    std::string names;
    for (auto& sound : audio->Sounds())
      if (sound->playing() && sound->source->clip == sound->clip) names += sound->name + " ";
    return names;
  }
  // Sources are components of the manager's object, so this also counts those that are silent now.
  int Sources() const {
    int count = 0;
    for (Component* c : audio->Object()->Components()) count += dynamic_cast<AudioSource*>(c) != nullptr;
    return count;
  }
  AudioManager* audio;
};

TEST_F(Audio, OneMusicTakesTheOthersPlace) {
  audio->PauseMusicSound();  // before there is any
  audio->PlaySound(GameSoundEnum::MUSIC_CITY);
  App::Get().Advance(1);
  // Asking again for the music that plays must not restart it: after one second it stands at 1,
  // not at 0.
  audio->PlaySound(GameSoundEnum::MUSIC_CITY);
  EXPECT_NEAR(audio->Sounds()[0]->source->Position(), 1, 0.05) << "what plays already goes on";
  audio->PlaySound(GameSoundEnum::MUSIC_WORLDMAP);
  EXPECT_EQ(Playing(), "music_worldmap ");
  audio->PauseMusicSound();
  Frames(3);
  EXPECT_EQ(Playing(), "");
  // Goes on with the music that was paused, without being told which.
  audio->PlayMusicSound();
  EXPECT_EQ(Playing(), "music_worldmap ");
  App::Get().Advance(100);  // music never ends
  EXPECT_EQ(Playing(), "music_worldmap ");
  audio->PlaySound(GameSoundEnum::MUSIC_CITY);
  EXPECT_EQ(Playing(), "music_city ");
  // Both pieces were played in turns, yet no second source was made.
  EXPECT_EQ(Sources(), 1);
}

TEST_F(Audio, EffectsShareTheSourcesThatAreFree) {
  int ended = 0;
  audio->PlaySound(GameSoundEnum::UI_OPEN, [&](AudioManager::Sound& sound) { ended += sound.name == "ui_open"; });
  audio->PlaySound(GameSoundEnum::UI_CLOSE);
  EXPECT_EQ(Playing(), "ui_open ui_close ");
  Frames(2);
  // The sound starts over on the source it has, so there are still two sources and its progress is
  // back at 0.
  audio->PlaySound(GameSoundEnum::UI_OPEN);  // anew, not twice
  EXPECT_EQ(Sources(), 2);
  EXPECT_EQ(audio->Sounds()[0]->progress(), 0);
  App::Get().Advance(2);
  EXPECT_EQ(Playing(), "");
  // Started twice but finished once, so one end is reported, and the callback of the first start
  // is still known.
  EXPECT_EQ(ended, 1);

  audio->PlaySound(GameSoundEnum::UI_WARN);
  audio->PlaySound(GameSoundEnum::UI_OPEN);
  // The warning loops and outlasts the minute, while ui_open ends by itself.
  App::Get().Advance(60);
  EXPECT_EQ(Playing(), "ui_warn ");
  audio->StopSound(GameSoundEnum::UI_WARN);
  EXPECT_EQ(Playing(), "");
  EXPECT_EQ(Sources(), 2);
}

TEST_F(Audio, WhatIsMissingIsSaidAndHarmsNothing) {
  audio->PlaySound(GameSoundEnum::ITEM_GET);  // a row without a file
  audio->PlaySound(GameSoundEnum::UI_OPEN);
  // As the last error is still the one about the missing file, the sound played after it added
  // none.
  EXPECT_EQ(errors.back(), "Loaded audio clip object is error!");
  Frames(2);
  EXPECT_EQ(Playing(), "ui_open ");
  // No row at all is reported differently from a row whose file is missing.
  audio->PlaySound(GameSoundEnum::UI_LEVELUP);
  EXPECT_EQ(errors.back(), "soundsPb not find .id---->UI_LEVELUP");
}

TEST_F(Audio, VolumesAreRememberedAndReachWhatSounds) {
  // Written after the fixture got the manager, but before the first sound needs the volume.
  Preferences::SetFloat("MusicVolume", 0);  // of the last run
  audio->PlaySound(GameSoundEnum::UI_WARN);
  audio->PlaySound(GameSoundEnum::MUSIC_CITY);
  EXPECT_EQ(audio->Sounds()[0]->source->Volume(), 1);
  EXPECT_EQ(audio->Sounds()[1]->source->Volume(), 0);
  // Sounds that already play change at once: the first is an effect, the second music. Volumes are
  // held between 0 and 1, so 1.5 becomes 1 and -0.2 below becomes 0.
  audio->SetSoundVolume(0.25f);
  audio->SetMusicVolume(1.5f);
  EXPECT_EQ(audio->Sounds()[0]->source->Volume(), 0.25f);
  EXPECT_EQ(audio->Sounds()[1]->source->Volume(), 1);
  EXPECT_EQ(Preferences::GetFloat("SoundVolume"), 0.25f);
  audio->PlaySound(GameSoundEnum::UI_OPEN);
  EXPECT_EQ(audio->Sounds()[2]->source->Volume(), 0.25f);
  audio->SetSoundVolume(-0.2f);
  EXPECT_EQ(audio->SoundVolume(), 0);
  // Set past the manager, to show that it reads the stored value again.
  Preferences::SetFloat("MusicVolume", 0.5f);
  EXPECT_EQ(audio->MusicVolume(), 0.5f);
}

TEST_F(Windows, EverySoundHasItsRowAndItsFile) {
  // For a number without a name EnumName gives the number itself, and those are skipped. Each
  // named sound is played once, so a missing row or file shows up in errors.
  for (int id = 1; id < 256; ++id)
    if (const auto sound = GameSoundEnum(id); EnumName(sound) != std::to_string(id))
      AudioManager::Instance()->PlaySound(sound);
  EXPECT_EQ(errors, std::vector<std::string>());
  EXPECT_EQ(AudioManager::Instance()->Sounds().size(), 88u);
}

}  // namespace
}  // namespace KorvGame
