#pragma once

#include "protocol/MapRecords.pb.h"
#include "ui/UIUtil.h"
#include "widgets/TowerDisplaySoldier.h"

namespace KorvGame {

// One player's troops in a list: his name and their number, with an arrow that unfolds them. Put it in with
// use=UI/Panel/Tower/TowerMassMemberInfo (660 wide).
class TowerMassMemberInfo : public FindNoder, public IPoolRelease {
 public:
  Callbacks<> OnSwitchMore;  // its height has changed

  void OnInit() override;
  void InitView(const PB::Proto::ActionPlayerLst& p, bool exactSoldier, bool lionDetail, bool showRecall);
  void UpdateSoldiersDetailInfo(const PetInfoPtr& lionPetInfo, std::vector<PB::Proto::SoldierInfo> soldierInfos,
                                const PB::Proto::BitPlayer& pInfo, bool showRecall, bool openDetail);
  void UpdateUserName(const std::string& userName);  // label text
  void UpdateSoldierAmount(const std::string& soldierAmount);
  void SetPlayerIcon(int iconId);
  void OnMore();
  void SetDetailSprState(bool bState);
  static int CalSoldierAmt(const PB::Proto::TroopInfo& info);
  void ReleaseToPool() override;

 private:
  void Fold();
  void OnRecallBtnClick();

  PetInfoPtr petInfo;
  std::vector<PB::Proto::SoldierInfo> list;
  int pid = 0;
  bool exact = true, _lionDetail = true;
  bool moreFlag = false;  // unfolded
  int index = 0;          // how often these troops were drawn
};

}  // namespace KorvGame
