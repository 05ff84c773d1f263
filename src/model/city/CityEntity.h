#pragma once
// A building in the city scene, with its displays and its state machine.

#include "model/city/CityEntityVO.h"

namespace KorvGame {

class CityBuffComponent;
class CityFSMComponent;
class CityHUDComponent;
class CityTipComponent;
class CityHelpComponent;
class CityResComponent;
class CityProductComponent;
class CityProgressComponent;
class CityLockComponent;
class BuffMgr;

class CityEntity : public Entity::Entity<CityEntityVO> {
 public:
  Ref<SceneObject> Model;
  // Each is none before the building has loaded and after its end; some kinds of building have no Res or Product.
  CityBuffComponent* Buff = nullptr;
  std::weak_ptr<BuffMgr> CityBuff;  // that one's, for the boosts that the server announces
  CityFSMComponent* FSM = nullptr;
  CityHUDComponent* HUD = nullptr;
  CityTipComponent* Tip = nullptr;
  CityHelpComponent* Help = nullptr;
  CityResComponent* Res = nullptr;
  CityProductComponent* Product = nullptr;
  CityProgressComponent* Progress = nullptr;
  CityLockComponent* Lock = nullptr;

  using Entity::Create;
  void Create(CityEntityVOPtr vo, LoadComplete loadComplete) override;
  void UpdateEntity(CityEntityVOPtr vo) override;
  void Destroy(bool isDestroyData) override;
  virtual void OnClick();

 protected:
  std::string GetResPath() override;
  void InitEntity() override;

 private:
  void AddDisplays();
  template <class T, class As = T>
  As* AddDisplay();
};

}  // namespace KorvGame
