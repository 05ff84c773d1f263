/*
 * Keeps the player's settings record and spreads its contents at entry. Init copies the record,
 * applies the sound switches and the language, and fills the notes. The record is shared by
 * pointer: SetProxy edits it after some replies and sends it whole, so a change made through the
 * getter is what goes out. The switches are stored on the device under keys that contain the
 * user's number.
 */
#include "model/settings/SetDataMgr.h"

#include "engine/App.h"
#include "login/FromAbove.h"
#include "model/settings/SetNotifyPublic.h"
#include "model/settings/SetProxy.h"
#include "protocol/Records.pb.h"
#include "state/UserDataMgr.h"
#include "ui/AudioManager.h"
#include "ui/LocalizationMgr.h"

namespace KorvGame {

KORV_FILLS(SetDataMgr, Init)
KORV_FILLS(SetDataMgr, systemSetInfo)

namespace {

// User 42 gets "42_sound" and "42_audio", so the user's number must be known before Init runs.
std::string SwitchKey(const char* ending) {
  return std::to_string(UserDataMgr::Instance()->UserID()) + ending;
}

}  // namespace

void SetDataMgr::Init(const SystemSetInfo& record) {
  HOTFIX(this, record);
  systemSetInfo_ = std::make_shared<SystemSetInfo>(record);
  LoadSwitches();

  // 100 says that the player has not chosen yet.
  const int language = record.using_language();
  // Both ends are included. Outside the range the client keeps its present language and reports
  // that one to the server instead.
  if (language >= int(LanguageType::English) && language <= int(LanguageType::Persian))
    LocalizationMgr::SetType(LanguageType(language));
  else
    SetProxy::Instance()->SendAccessLanguageReq(int(LocalizationMgr::Type()));

  ContentDict.clear();
  // Cleared first so that no notes of an earlier entry remain. If a number comes twice, emplace
  // keeps the first text, whereas SetContent overwrites.
  for (auto& pair : record.contentlist()) ContentDict.emplace(pair.f1(), pair.f2());
}

// The device remembers one volume for all users: a silence may be that of the one before.
void SetDataMgr::LoadSwitches() {
  HOTFIX(this);
  is_sound = Preferences::GetInt(SwitchKey("_sound"), is_sound);
  is_audio = Preferences::GetInt(SwitchKey("_audio"), is_audio);
  auto* audio = AudioManager::Instance();
  // A volume is touched only if its switch is off or it stands at 0. Switched on, a volume of 0.5
  // stays and one of 0 becomes 1; switched off, it becomes 0.
  if (is_sound == 1 || audio->MusicVolume() == 0) audio->SetMusicVolume(is_sound == 1 ? 0 : 1);
  if (is_audio == 1 || audio->SoundVolume() == 0) audio->SetSoundVolume(is_audio == 1 ? 0 : 1);
}

void SetDataMgr::StoreSwitches() const {
  HOTFIX(this);
  Preferences::SetInt(SwitchKey("_sound"), is_sound);
  Preferences::SetInt(SwitchKey("_audio"), is_audio);
}

std::shared_ptr<PB::Proto::SystemSetInfo> SetDataMgr::systemSetInfo() const {
  HOTFIX(this);
  return systemSetInfo_;
}

void SetDataMgr::SetSystemSetInfo(std::shared_ptr<SystemSetInfo> record) {
  HOTFIX(this, record);
  // Swaps the record alone; language, switches and notes are not loaded again as in Init.
  systemSetInfo_ = std::move(record);
}

int SetDataMgr::GuideNum() const {
  HOTFIX(this);
  return systemSetInfo_ ? systemSetInfo_->guide_num() : 0;
}

void SetDataMgr::SetContent(int id, const std::string& content) {
  HOTFIX(this, id, content);
  // Changes the map here and sends nothing.
  ContentDict[id] = content;
}

std::optional<std::string> SetDataMgr::GetContent(int id) const {
  HOTFIX(this, id);
  const auto found = ContentDict.find(id);
  // No value means that there is no such note; an empty note comes back as an empty string.
  return found == ContentDict.end() ? std::nullopt : std::optional(found->second);
}

void SetDataMgr::SetIsDailyFreeMoveCity(bool isFree) {
  HOTFIX(this, isFree);
  // The new value is stored before the notice goes out, and setting the same value again stays
  // quiet.
  if (std::exchange(isDailyFreeMoveCity, isFree) != isFree)
    AppFacade::Instance()->SendNotification(SetNotifyPublic::UPDATE_FREE_MOVE_CITY);
}

}  // namespace KorvGame
