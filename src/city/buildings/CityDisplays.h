#pragma once
// What hangs over a building and around it. The state machine and the city's controller call these operations.

#include "city/buildings/Wiggle.h"
#include "engine/SceneParts.h"
#include "model/city/CityEntity.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

// What all displays of a building are.
class CityComponent : public IEntityComponent {
 public:
  explicit CityComponent(CityEntity* entity) : _entity(entity) { HOTFIX_CONSTRUCTED(this, entity); }
  void Refresh() override { HOTFIX(this); }
  void Update() override { HOTFIX(this); }
  void Destroy(bool isDestroyData) override {
    HOTFIX(this, isDestroyData);
    if (isDestroyData) _entity = nullptr;
  }

 protected:
  Ref<CityEntity> _entity;
};

// A display that hangs a pooled object over the building, at one of its model's places.
class CityOverlay : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Destroy(bool isDestroyData) override;

 protected:
  // Placed follows once it is loaded and the building still stands. A model without that place gets none.
  void Hang(Ref<SceneObject>& object, const std::string& path, const char* place, float nearer);
  virtual void Placed() = 0;
  CityEntityVOPtr Vo() const;  // none once the building is gone
  void LogMissing(std::string_view what) const;
  // One of the object's parts; what lacks it is logged by the one name or the other.
  SceneObject* Part(std::string_view path, std::string_view name) const;
  template <class T>
  T* Part(std::string_view path, std::string_view name, std::string_view component) const {
    HOTFIX(this, path, name, component);
    SceneObject* part = Part(path, name);
    T* found = part ? part->Get<T>() : nullptr;
    if (part && !found) LogMissing(component);
    return found;
  }

 private:
  void OnLoad(AssetResource& asset, const char* place, float nearer);

  Ref<SceneObject>* hung_ = nullptr;
  int _instanceID = 0;
  bool isOver_ = false;
};

// The level badge with its upgrade arrow.
class CityHUDComponent : public CityOverlay {
 public:
  using CityOverlay::CityOverlay;
  void Init() override;
  void Refresh() override;
  void RefreshLevel();
  void RefreshUpgrade();
  bool CheckActive();  // whether the player could upgrade it now

 protected:
  void Placed() override;

 private:
  bool OwnsItems() const;

  Ref<SceneObject> _hudObj, _upgradeObj;
  Ref<ScenePicture> _level;
  bool _isDisable = false;
};

// The name, shown while the player drags the city.
class CityInfoComponent : public CityOverlay {
 public:
  using CityOverlay::CityOverlay;
  void Init() override;
  void UpdateInfoState(bool isEnabel);
  void OnSlideBgn(Vec3 position);
  void OnSlideEnd(Vec3 position);
  void Destroy(bool isDestroyData) override;

 protected:
  void Placed() override;

 private:
  Ref<SceneObject> _nameInfo;
  Ref<SceneText> _textMesh;
};

// The bar of a construction, an upgrade, a dismantling or some work. It also knows when the rest of a construction can
// be finished for free.
class CityProgressComponent : public CityOverlay {
 public:
  using CityOverlay::CityOverlay;
  void Init() override;
  void ShowView();
  void HideView();  // also forgets a wish to show it that came before it had loaded
  void SetIcon();
  void Refresh() override;
  void OnTimer(TimerProgress func);
  void Destroy(bool isDestroyData) override;

 protected:
  void Placed() override;

 private:
  void ShowTime();
  void CheckFree();

  Ref<SceneObject> _progressObj, _progress;
  Ref<SceneText> _timeMesh;
  Ref<ScenePicture> _icon;
  std::shared_ptr<TimeInfo> _timeInfo;
  bool _IsRefReprogressObj = false;  // to be shown as soon as it has loaded
};

// What a tip offers; each value but Null is its picture's place in the city's sheet.
enum class TipType {
  Null = -1,
  Food = 39,
  Wood = 40,
  Iron = 41,
  Silver = 42,
  Gold = 43,
  Help = 44,
  Soldier = 45,
  Apply = 46,
  Gift = 47,
  Activity = 48,
  TipBg = 49,
  Free = 50,
  TipGreenBg = 51,
  SubScribe = 52
};

// The marker above the roof that wiggles from time to time. A tap on it is one on its building.
class CityTipComponent : public CityOverlay {
 public:
  using CityOverlay::CityOverlay;
  void Init() override;
  void SetActive(TipType type);
  virtual void DoCheck() { HOTFIX(this); }
  virtual bool DoTipClick() {  // whether the tip took the tap on its building
    HOTFIX(this);
    return false;
  }
  void Destroy(bool isDestroyData) override;
  TipType CurrType = TipType::Null;
  static bool IsSubscribeOffered();  // whether the game sells subscriptions here

 protected:
  void Placed() override;

 private:
  Ref<SceneObject> _tipObj;
  Ref<ScenePicture> _tipBg, _tip;
  Wiggle _rotation;
  bool isResDown = false;       // it has loaded
  bool _IsRefreshShow = false;  // something was asked for before that
  TipType _LastType = TipType::Null;
};

// The tavern's: daily tasks to be rewarded, subscriptions.
class TavernTipComponent : public CityTipComponent {
 public:
  using CityTipComponent::CityTipComponent;
  void Init() override;
  void DoCheck() override;
  bool DoTipClick() override;
  void Destroy(bool isDestroyData) override;

 private:
  void OnSubscribeCancel();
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

  bool CheckInBuildingNoFreeState() const;
  bool CheckInDismantlingNoFreeState() const;
  bool CheckInProducingIsHospital() const;
  bool CheckInProducingResearch() const;
  bool CheckEmbassyAndCanHelpState() const;

 private:
  void ShowTip(TipType type);

  bool _unionHelpBuildApply = false, _unionHelpMember = false;
};

// The lock over a building that is not activated yet; the building itself is grey.
class CityLockComponent : public CityOverlay {
 public:
  using CityOverlay::CityOverlay;
  void Init() override;
  void Refresh() override;
  void RefreshLocked();
  void RefreshLion();
  void ShowLocked();
  void HideLocked();
  void Destroy(bool isDestroyData) override;

 protected:
  void Placed() override;

 private:
  struct Painted {
    Ref<ScenePicture> picture;
    Color own;
  };
  void Tint(bool isGrey);

  Ref<SceneObject> _lockObj, _lockedObj, _goldLockObj;
  std::vector<Painted> _build;
  Wiggle _rotation;
  bool _isDisable = false;
};

// The walls' model, another one every few levels.
class CityWallsComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  void CheckCityDress();
  void Refresh() override;
  void Destroy(bool isDestroyData) override;

 private:
  void OnLoad(AssetResource& asset, const std::string& model);

  Ref<SceneObject> _wallsObj, _subModel;
  std::string name;  // of the model that is shown
  int _instanceID = 0;
};

// What barracks, university and hospital show while they work.
class CityProductComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  void UpdateProductState(bool isProduct);
  void Destroy(bool isDestroyData) override;

 private:
  Ref<SceneObject> _productObj;
};

// The full look of a field that waits for its harvest.
class CityResComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  void UpdateResState(bool isHarvest);
  void Destroy(bool isDestroyData) override;

 private:
  Ref<SceneObject> _normalObj, _harvestObj;
};

}  // namespace KorvGame
