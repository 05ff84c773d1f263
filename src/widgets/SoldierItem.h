#pragma once

#include "ui/UIBase.h"

namespace KorvGame {

namespace PB::Proto {
class SoldierInfo;
}

// The block that shows a stack of soldiers. Put it in with use=UI/Common/SoldierBlock, and this class beside it.
class SoldierItem : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
  void Refresh(const PB::Proto::SoldierInfo& info, bool exact);  // not exact: as scouts have guessed it

 private:
  void InitView(const PB::Proto::SoldierInfo& info, bool exact);
};

}  // namespace KorvGame
