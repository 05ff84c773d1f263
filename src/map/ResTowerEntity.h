#pragma once
// A resource tower on the map, for which alliances fight in the contest.

#include "core/Notice.h"
#include "map/BaseMapEntity.h"
#include "util/Property.h"

namespace KorvGame {
enum class ResTowerActiveStep;
}

namespace KorvGame::Map {

class ResTowerEntity : public MapEntityOf<ResTowerEntityVO> {
 public:
  static constexpr Notice<Ref<ResTowerEntity>> ResTower_OnWinnerChange{"ResTower_OnWinnerChange"};  // of GlobalEventMgr

  ResTowerEntity();

  KORV_STORED(ResTowerIconState, OwerType);  // chooses its menu

 public:
  void UpdateEntity(VOPtr vo) override;
  void Destroy(bool isDestroyData) override;
  void EnsureOwnerType();

 protected:
  std::string GetResPath() override;
  void InitEntity() override;

 private:
  void UpdateShield();
  void OnStepChange(ResTowerActiveStep step);

  Ref<SceneObject> Shield;
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::ResTowerEntity;
}
