#pragma once
// Parts of windows that are built once and filled again and again: InitBase may be called every time.

#include "ui/UITransform.h"

namespace KorvGame {

class MapItemBase : public Component {
 public:
  UITransContainer& Trans();
  virtual void InitBase();
  virtual void InitEvent() { HOTFIX(this); }  // binds the item's events, once

 protected:
  MapItemBase() = default;

 private:
  std::unique_ptr<UITransContainer> trans_;
};

}  // namespace KorvGame
