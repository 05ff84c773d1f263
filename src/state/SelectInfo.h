#pragma once

#include "config/TaskTables.h"
#include "util/Hotfix.h"

namespace KorvGame {

// What the guide wants to be chosen already when a window opens. Windows follow it only while the guide runs.
class SelectInfo {
 public:
  enum Type { Building = 1, Soldier = 2 };  // a kind of building; a level of troops

  SelectInfo() = default;
  explicit SelectInfo(const PB::Table::NewbieGuideSubPB* step) {  // may be none
    if (step && step->has_select())
      isSelect_ = true, selectType_ = step->select().key(), selectID_ = step->select().value();
    HOTFIX_CONSTRUCTED(this, step);
  }
  bool IsSelect() const {
    HOTFIX(this);
    return isSelect_;
  }
  int SelectType() const {
    HOTFIX(this);
    return selectType_;
  }
  int SelectID() const {
    HOTFIX(this);
    return selectID_;
  }

 private:
  bool isSelect_ = false;
  int selectType_ = 0, selectID_ = 0;
};

}  // namespace KorvGame
