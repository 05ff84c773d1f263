/*
 * Keeps the overview table's rows by id and the list of the player's marches. The rows are read
 * once, while the marches are replaced as a whole with each update from the server's records. An
 * update first disposes of the old marches, then wraps each record that has a client action, plays
 * its sound if the map is open, and lists it if it is still running.
 */
#include "model/city/OverviewDataMgr.h"

#include "config/TableDataMgr.h"
#include "scenes/SceneMgr.h"
#include "ui/AudioManager.h"

namespace KorvGame {

namespace {

// A march that waits somewhere without an end is listed only until it has begun.
bool IsRunning(const PB::Proto::LineProgress& progress) {
  // With a total of 60, a march is listed at 59 seconds passed and no longer at 60. The
  // subtraction is done in 64 bits so that it can't overflow.
  return progress.total_time() == -1 ? progress.pass_time() == 0
                                     : int64_t(progress.total_time()) - progress.pass_time() >= 1;
}

void PlayMarchSound(const MapMarchQueueVO& march) {
  if (march.StepType != MarchStepType::Forward) return;
  constexpr std::pair<MarchActionType, GameSoundEnum> kSounds[] = {
      {MarchActionType::Attack, GameSoundEnum::WORLD_MARCH},
      {MarchActionType::Collection, GameSoundEnum::WORLD_MARCH_GATHER},
      {MarchActionType::Recon, GameSoundEnum::WORLD_MARCH_SCOUT}};
  for (auto [action, sound] : kSounds)
    if (march.ActionType == action) AudioManager::Instance()->PlaySound(sound);
}

}  // namespace

void OverviewDataMgr::InitTableData() {
  HOTFIX(this);
  if (!OverviewDataDic.Empty()) return;
  for (const Row& row : TableDataMgr::GetTable<OverviewTable>()->GetAllData()) OverviewDataDic.Add(row->id(), row);
}

OverviewDataMgr::Row OverviewDataMgr::GetOverviewDataByID(int id) const {
  HOTFIX(this, id);
  return OverviewDataDic.Get(id);
}

void OverviewDataMgr::UpdateMarchQueue(const MapMarchQueueMgr::Records& queueList) {
  HOTFIX(this, queueList);
  ClearMarchQueue();
  for (const PB::Proto::MarchQueue& record : queueList) {
    if (!record.client_action()) continue;
    auto march = std::make_shared<MapMarchQueueVO>(record);
    // The sound comes before the test for running, so a march that isn't listed can still be
    // heard.
    if (SceneMgr::Instance()->CurrSceneType() == SceneType::Map) PlayMarchSound(*march);
    if (IsRunning(record.progress())) marhingQueueList.push_back(std::move(march));
  }
}

void OverviewDataMgr::ClearMarchQueue() {
  HOTFIX(this);
  // The list is emptied before the first Dispose, so whatever that sets off finds no half-disposed
  // marches here.
  for (auto& march : std::exchange(marhingQueueList, {})) march->Dispose();
}

const MapMarchQueueMgr::List& OverviewDataMgr::GetMarchQueueAll() const {
  HOTFIX(this);
  return marhingQueueList;
}

}  // namespace KorvGame
