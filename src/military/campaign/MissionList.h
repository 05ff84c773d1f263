#pragma once

#include "config/PveTables.h"
#include "core/Subscriptions.h"
#include "engine/SceneParts.h"
#include "ui/UIBase.h"
#include "util/Singleton.h"

namespace KorvGame {

// A stage on its chapter's road: the enemy, the stars won, and a lock or the arrow that says "here next".
class PVEMissionItem : public UIBase {
 public:
  int ID = 0;

  void InitItem(const PveStageTable::Row& data, bool isNewOpen);
  void UpdateModeState(int star);  // the enemy's figure moves only once he is beaten
  void Enabled() override;
  void Disabled() override;
  void Settings(Fields& fields) override;

 private:
  ScenePicture* Picture(std::string_view path);
  void UpdateCurStageArrow(bool isNewOpen);
  void UpdateStarState(int star);
  void ShowEffect();

  std::string spriteNormal, spriteGrey;  // of a star
  PveStageTable::Row stageData;
  bool IsNewOpen = false;  // and its effect hasn't played yet
  Subscriptions heard_;
};

// The stages of the chapter that is shown, and the road between them. It can be found only in that view.
class MissionList : public SingletonMB<MissionList> {
 public:
  void Init();
  void Close();
  void Disabled() override;

 private:
  SceneObject* Take(std::string_view pattern, SceneObject* parent);
  void InitStage();
  void InitStageRoad();
  void UpdateStar(int id, bool isNewOpen);

  std::map<int, Ref<PVEMissionItem>> _stageDict;
  std::vector<Ref<SceneObject>> taken_;
  Subscriptions heard_;
};

}  // namespace KorvGame
