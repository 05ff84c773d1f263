#pragma once
// The controller of the city scene: what the player's taps do there, and what happens to buildings by other features'
// word. It has no window.

#include "core/Mediator.h"
#include "model/city/CityEntity.h"
#include "util/Singleton.h"

namespace KorvGame {

struct BuildingVO;

class CityMediator : public BaseMediator<CityMediator, Component> {
 public:
  CityMediator();
  void OnRegister() override;
  void OnRemove() override;

 private:
  // Taps.
  void OnClick(Vec2 point, SceneObject* hit);
  void OnClickGround(Vec2 point, SceneObject* ground);
  void OnClickBuildPart(SceneObject* part);
  void OnClickBuild(const std::string& name);
  void OnClickUnlocked(CityEntity& entity);
  void ShowLockToast(const CityEntityVO& vo);
  void CheckFreeComplete(CityEntity& entity);
  void SelectBuild(CityEntity& entity, bool isSmooth);
  void Harvest(const CityEntityVO& vo);

  // Notifications.
  void HandleApplyHelp(int positionID);
  void HandleRemoveHelp(int positionID);
  void HandleMemberHelp();
  void HandleResFieldReady(int positionID);
  void HandleResFieldOver(const std::vector<int>& serverIDs);
  void HandleDailyTaskBox();
  void HandleCancel(const std::shared_ptr<BuildingVO>& building);
  void HandleView(const CityEntityVOPtr& vo);
  void HandleDismantle(int positionID);
  void HandleDemandJump(BuildType type);
  void HandleHelpBar();
  void HandleHurtSoldier(bool isHurt);
  void HandleActivityTips();
  void HandleUnlockPush(int serverID);
  void HandleSceneComplete();
};

// The scene object under which walkers and guides have their figures.
class CityNavMgr : public Singleton<CityNavMgr> {
 public:
  SceneObject* Root();
  void RleaseToPool();

 private:
  Ref<SceneObject> mRoot;
};

}  // namespace KorvGame
