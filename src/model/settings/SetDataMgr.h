#pragma once
// The settings that the game server keeps for the player, and the few that stay on the device.

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "util/Property.h"
#include "util/Singleton.h"

namespace KorvGame {

namespace PB::Proto {
class SystemSetInfo;
}

class SetDataMgr : public Singleton<SetDataMgr> {
 public:
  using SystemSetInfo = PB::Proto::SystemSetInfo;
  using Paragraphs = std::vector<std::string>;

  void Init(const SystemSetInfo& record);  // at every entry into the game
  // None before the first entry, and a new one after each: don't keep it. Whoever changes it changes this one.
  std::shared_ptr<SystemSetInfo> systemSetInfo() const;
  void SetSystemSetInfo(std::shared_ptr<SystemSetInfo> record);
  int GuideNum() const;  // the guide's rewards that the player has

  // Small notes by number. They stay on the client; 1 is "1" once the alliance's lesson was given.
  std::map<int, std::string> ContentDict;
  void SetContent(int id, const std::string& content);
  std::optional<std::string> GetContent(int id) const;

  KORV_READER(bool, IsDailyFreeMoveCity, isDailyFreeMoveCity)
  void SetIsDailyFreeMoveCity(bool isFree);

  // "Sound" is the music and "audio" the effects; 1 means switched off.
  KORV_PROPERTY(int, Is_sound, is_sound)
  KORV_PROPERTY(int, Is_audio, is_audio)
  void StoreSwitches() const;  // on the device, for this user

  // The legal texts, once they were read.
  Paragraphs TermsServiceChina, TermsPrivacyChina, TermsServiceEnglish, TermsPrivacyEnglish;

 private:
  void LoadSwitches();

  std::shared_ptr<SystemSetInfo> systemSetInfo_;
  bool isDailyFreeMoveCity = false;
  int is_sound = 0, is_audio = 0;
};

}  // namespace KorvGame
