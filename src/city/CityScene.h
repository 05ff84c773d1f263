#pragma once
// The city's scene object: where plots, land groups and buildings hang. What is read here is that of the latest one.

#include "engine/SceneObject.h"

namespace KorvGame {

class CityScene : public Component {
 public:
  static SceneObject* AreaTrans();
  static SceneObject* AreaGroupTrans();
  static SceneObject* BuildTrans();
  static SceneObject* ChristmasTrees();
  static Component* OnLineGift();  // OnLineGiftEntity
  static void TapOnLineGift();

  void Created() override;

 private:
  static inline Ref<SceneObject> areaTrans_, areaGroupTrans_, buildTrans_, christmasTrees_;
  static inline Ref<Component> onLineGift_;
};

}  // namespace KorvGame
