#pragma once

#include <optional>

#include "protocol/CityRecords.pb.h"
#include "ui/PoolRows.h"
#include "widgets/SoldierItem.h"

namespace KorvGame {

using PetInfoPtr = std::shared_ptr<const PB::Proto::PetInfo>;

// A companion's card above a grid of soldiers' cards; as high as they are, and 640 wide. Put it in with
// use=UI/Panel/Tower/TowerDisplaySoldier.
class TowerDisplaySoldier : public FindNoder {
 public:
  static constexpr const char* Path = "Prefabs/UI/Panel/Tower/TowerDisplaySoldier";

  void OnInit() override { HOTFIX(this); }
  // Without a list the soldiers' cards stay. pid: whose they are.
  void Draw(const PetInfoPtr& petInfo, std::optional<std::vector<PB::Proto::SoldierInfo>> list, int pid, bool exact,
            bool lionDetail);

 private:
  PoolRows<SoldierItem> goList;
};

}  // namespace KorvGame
