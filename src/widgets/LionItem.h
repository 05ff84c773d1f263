#pragma once
// The lion that goes with somebody's troops. Put it in with use=UI/Common/LionItem (640 x 110).
//
//   row->InitTrans();
//   row->RefreshView(ownerId, troops.pet(), /*enableDetailBtn=*/true);

#include "ui/MapItemBase.h"

namespace KorvGame {

namespace PB::Proto {
class AttrItem;
class PetInfo;
}  // namespace PB::Proto

class LionItem : public MapItemBase {
 public:
  void InitTrans();
  void RefreshView(int id, const PB::Proto::PetInfo& pet, bool enableDetailBtn);

  void InitEvent() override;

 private:
  void OnDetailBtn();

  int mID = 0;  // whose it is
  bool _enableDetailBtn = false;
};

// One bonus of a lion, on a label.
class LionAttrItem : public MapItemBase {
 public:
  void Init(const PB::Proto::AttrItem& item);
};

}  // namespace KorvGame
