// The march to a stage. The server has fought the battle already; this is only for the eye.

#include "map/MapMarchMgr.h"
#include "military/PVESceneController.h"
#include "model/military/PVEDataMgr.h"
#include "ui/AudioManager.h"

namespace KorvGame {

// Both notices end in SetOut and differ in the start time: a new attack takes the server time of
// now, a return to the scene the time kept from before.
class PVEStageMediator : public BaseMediator<PVEStageMediator, Bindable> {
 public:
  PVEStageMediator() {
    On(PVENotifyPublic::MessagePVEStageAttack, &PVEStageMediator::HandlePVEStageAttack);
    On(PVENotifyPublic::UpdatePVEMarchRoot, &PVEStageMediator::HandleUpdatePVEMarchRoot);
  }

 private:
  void HandlePVEStageAttack() {
    HOTFIX(this);
    Debuger::Log("The march to the stage begins");
    if (const auto stage = PVEDataMgr::GetStage(PVEDataMgr::Instance()->fightStageID))
      SetOut(*stage, TimeDataMgr::Instance()->ServerTime());
  }
  // The player is back in the scene before it has arrived.
  void HandleUpdatePVEMarchRoot() {
    HOTFIX(this);
    const auto* campaign = PVEDataMgr::Instance();
    const auto stage = PVEDataMgr::GetStage(campaign->fightStageID);
    // The march is drawn again if its stage belongs to the current chapter and its end time still
    // lies ahead.
    if (stage && stage->group() == campaign->ChapterID &&
        TimeDataMgr::Instance()->ServerTime() < campaign->marchEndTime)
      SetOut(*stage, campaign->marchStartTime);
  }
  void SetOut(const PveStagePB& stage, int since) {
    HOTFIX(this, stage, since);
    constexpr Vec2 kCamp{-0.45f, -3.6f};
    const auto goal = PVEDataMgr::GetStagePosition(stage);
    // Leaves before the campaign state changes, so a stage without a position neither sets
    // isMarching nor moves the start time.
    if (!goal) return;
    auto* campaign = PVEDataMgr::Instance();
    campaign->isMarching = true;
    campaign->marchStartTime = since;
    AudioManager::Instance()->PlaySound(GameSoundEnum::WORLD_MARCH);
    // With a start of 1000, an end of 1060 and a return at 1020, since is still 1000. The id is
    // raised before it is passed, so each call hands over a new one.
    MapMarchMgr::Instance()->CreatePVEMarch(kCamp, *goal, ++campaign->createMarchID, since);
  }
};
KORV_MEDIATOR(PVEStageMediator)

}  // namespace KorvGame
