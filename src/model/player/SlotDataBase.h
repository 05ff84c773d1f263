#pragma once
// What every node of a tree has: research, talents and the alliance's research derive theirs from it.

#include <string>
#include <vector>

#include "engine/Math.h"
#include "util/Hotfix.h"

// As KORV_STORED, but a subclass may answer in its own way.
#define KORV_SLOT_PROPERTY(Type, Name) \
 public:                               \
  virtual Type Name() const {          \
    HOTFIX(this);                      \
    return Name##_;                    \
  }                                    \
  virtual void Set##Name(Type value) { \
    HOTFIX(this, value);               \
    Name##_ = std::move(value);        \
  }                                    \
                                       \
 private:                              \
  Type Name##_ {}

namespace KorvGame {

class SlotDataBase {
  KORV_SLOT_PROPERTY(int, tree);
  KORV_SLOT_PROPERTY(int, NodeID);
  KORV_SLOT_PROPERTY(std::string, Name);
  KORV_SLOT_PROPERTY(std::string, Desc);
  KORV_SLOT_PROPERTY(std::string, Icon);
  KORV_SLOT_PROPERTY(int, MaxLv);
  KORV_SLOT_PROPERTY(Vec2, Pos);                       // in the tree's scrolled content
  KORV_SLOT_PROPERTY(std::vector<int>, ChildNodeIDs);  // a line leads to each

 public:
  virtual ~SlotDataBase() = default;
};

}  // namespace KorvGame

#undef KORV_SLOT_PROPERTY
