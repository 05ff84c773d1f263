#pragma once
// What hangs over a building and around it. The state machine and the city's controller call these operations.

#include "city/CityEntity.h"
#include "engine/Routine.h"

namespace KorvGame {

// What all displays of a building are.
class CityComponent : public IEntityComponent {
 public:
  explicit CityComponent(CityEntity* entity) : _entity(entity) {}
  void Refresh() override {}
  void Update() override {}
  void Destroy(bool isDestroyData) override {
    if (isDestroyData) _entity = nullptr;
  }

 protected:
  Ref<CityEntity> _entity;
};

// The level badge with its upgrade arrow.
class CityHUDComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  void Refresh() override;
  void RefreshLevel();
  void RefreshUpgrade();
  bool CheckActive();
  void Destroy(bool isDestroyData) override;
};

// The name, shown while the camera moves.
class CityInfoComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  void UpdateInfoState(bool isEnabel);
  void Destroy(bool isDestroyData) override;
};

// The bar of a construction, an upgrade, a dismantling or some work.
class CityProgressComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  void ShowView();
  void HideView();  // also forgets a wish to show it that came before it had loaded
  void SetIcon();
  void Refresh() override;
  void Destroy(bool isDestroyData) override;
};

// What a tip offers; each value but Null is its picture's place in the city's sheet.
enum class TipType {
  Null = -1, Food = 39, Wood = 40, Iron = 41, Silver = 42, Gold = 43, Help = 44, Soldier = 45, Apply = 46, Gift = 47,
  Activity = 48, TipBg = 49, Free = 50, TipGreenBg = 51, SubScribe = 52
};

// The marker above the roof that wiggles from time to time.
class CityTipComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  void SetActive(TipType type);
  virtual void DoCheck() {}
  void Destroy(bool isDestroyData) override;
  TipType CurrType = TipType::Null;
};

// The alliance's help: asked for, or to be given.
class CityHelpComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  void Update() override;
  void Destroy(bool isDestroyData) override;
  bool CheckBuildApplyHelp() const;
  bool CheckEmbassyHelpMemberState() const;
  void CheckAddUnionHelpApply();
  void CheckRemoveUnionHelpApply();
  void CheckCtrlUnionHelpMember();
  void DisableUnionApply();
  void DisableEmbassyHelp();
};

// The lock over a building that is not activated yet.
class CityLockComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  void Refresh() override;
  void RefreshLocked();
  void RefreshLion();
  void ShowLocked();
  void HideLocked();
  void Destroy(bool isDestroyData) override;
};

// The walls' model, another one every few levels.
class CityWallsComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  void CheckCityDress();
  void Refresh() override;
  void Destroy(bool isDestroyData) override;
};

// What barracks, university and hospital show while they work.
class CityProductComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  void UpdateProductState(bool isProduct);
  void Destroy(bool isDestroyData) override;
};

// The full look of a field that waits for its harvest.
class CityResComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  void UpdateResState(bool isHarvest);
  void Destroy(bool isDestroyData) override;
};

}  // namespace KorvGame
