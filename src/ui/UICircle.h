#pragma once
// Stands its children evenly on a circle.

#include <vector>

#include "engine/SceneObject.h"
#include "util/Hotfix.h"

namespace KorvGame {

class UICircle : public Component {
 public:
  enum class Arrangement { left = 0, up = 1, right = 2, down = 3 };
  enum class Sorting { None = 0, Alphabetic = 1, Custom = 2 };
  using Comparison = Delegate<int(SceneObject*, SceneObject*)>;  // below 0 when the first one comes first
  using Items = std::vector<SceneObject*>;

  bool clockwise = true;
  Arrangement arrangement = Arrangement::up;  // where the first one stands
  Sorting sorting = Sorting::None;
  float radius = 50;
  float angleOffset = 0;  // degrees further in the direction in which they follow one another
  Action onReposition;
  Comparison onCustomSort;
  bool hideInactive = false;  // leaves no room for children that are switched off
  bool keepRotation = false;  // turns each one's head outwards

  Items GetChildList();
  SceneObject* GetChild(int index);
  int GetIndex(SceneObject* trans);
  void TweenToDestination(float time);  // from the middle to their places
  static int SortByName(SceneObject* a, SceneObject* b);

  virtual void Init();
  virtual void Reposition();
  virtual void Sort(Items& list) { HOTFIX(this, list); }  // for kinds with an order of their own
  virtual void ResetPosition(const Items& list);

  void Prepared() override {
    HOTFIX(this);
    ResetPosition(GetChildList());
  }
  void Settings(Fields& fields) override;

 protected:
  bool mInitDone = false;

 private:
  Vec3 Place(SceneObject* item, int index, int count) const;  // turns the item as well
};

}  // namespace KorvGame
