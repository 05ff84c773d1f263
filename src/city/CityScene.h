#pragma once
// The city's scene object: where plots, land groups and buildings hang. What is read here is that of the latest one.

#include "engine/SceneObject.h"

namespace KorvGame {

class CityScene : public Component {
 public:
  static SceneObject* AreaTrans() { return areaTrans_.Get(); }
  static SceneObject* AreaGroupTrans() { return areaGroupTrans_.Get(); }
  static SceneObject* BuildTrans() { return buildTrans_.Get(); }
  static SceneObject* ChristmasTrees() { return christmasTrees_.Get(); }
  static Component* OnLineGift() { return onLineGift_.Get(); }  // OnLineGiftEntity

  void Created() override;

 private:
  static inline Ref<SceneObject> areaTrans_, areaGroupTrans_, buildTrans_, christmasTrees_;
  static inline Ref<Component> onLineGift_;
};

}  // namespace KorvGame
