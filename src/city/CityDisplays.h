#pragma once
// What hangs over a building and around it. The state machine and the city's controller call these operations; they are
// virtual so that tests can listen.

#include "city/CityEntity.h"
#include "engine/Routine.h"

namespace KorvGame {

// Displays hand themselves in from their own files, KORV_DISPLAY(CityHUDComponent); a building has those that were.
template <class T>
struct CityDisplay {
  static inline std::function<std::unique_ptr<T>(CityEntity*)> Make;
};
#define KORV_DISPLAY(Type)                            \
  [[maybe_unused]] static const bool kMakes##Type = ( \
      CityDisplay<Type>::Make = [](CityEntity* building) { return std::make_unique<Type>(building); }, true);

// What all displays of a building are.
class CityComponent : public IEntityComponent {
 public:
  explicit CityComponent(CityEntity* entity) : _entity(entity) {}
  void Refresh() override { HOTFIX(this); }
  void Update() override { HOTFIX(this); }
  void Destroy(bool isDestroyData) override {
    HOTFIX(this, isDestroyData);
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
  virtual void RefreshLevel();
  virtual void RefreshUpgrade();
  virtual bool CheckActive();
  void Destroy(bool isDestroyData) override;
};

// The name, shown while the camera moves.
class CityInfoComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  virtual void UpdateInfoState(bool isEnabel);
  void Destroy(bool isDestroyData) override;
};

// The bar of a construction, an upgrade, a dismantling or some work.
class CityProgressComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  virtual void ShowView();
  virtual void HideView();  // also forgets a wish to show it that came before it had loaded
  virtual void SetIcon();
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
  virtual void SetActive(TipType type);
  virtual void DoCheck() {}
  virtual bool DoTipClick() { return false; }  // whether the tip took the tap on its building
  void Destroy(bool isDestroyData) override;
  TipType CurrType = TipType::Null;
};

// The tavern's: daily tasks to be rewarded, subscriptions.
class TavernTipComponent : public CityTipComponent {
 public:
  using CityTipComponent::CityTipComponent;
  void Init() override;
  void DoCheck() override;
  bool DoTipClick() override;
  void Destroy(bool isDestroyData) override;
};

// The alliance's help: asked for, or to be given.
class CityHelpComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  void Update() override;
  void Destroy(bool isDestroyData) override;
  virtual bool CheckBuildApplyHelp() const;
  virtual bool CheckEmbassyHelpMemberState() const;
  virtual void CheckAddUnionHelpApply();
  virtual void CheckRemoveUnionHelpApply();
  virtual void CheckCtrlUnionHelpMember();
  virtual void DisableUnionApply();
  virtual void DisableEmbassyHelp();
};

// The lock over a building that is not activated yet.
class CityLockComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  void Refresh() override;
  virtual void RefreshLocked();
  virtual void RefreshLion();
  virtual void ShowLocked();
  virtual void HideLocked();
  void Destroy(bool isDestroyData) override;
};

// The walls' model, another one every few levels.
class CityWallsComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  virtual void CheckCityDress();
  void Refresh() override;
  void Destroy(bool isDestroyData) override;
};

// What barracks, university and hospital show while they work.
class CityProductComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  virtual void UpdateProductState(bool isProduct);
  void Destroy(bool isDestroyData) override;
};

// The full look of a field that waits for its harvest.
class CityResComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  virtual void UpdateResState(bool isHarvest);
  void Destroy(bool isDestroyData) override;
};

}  // namespace KorvGame
