#pragma once
// The service of the player's buildings: every wish about one goes to the server from here, and every building that the
// server tells of comes in here. Buildings are named by their own number, except where a plot is asked for.

#include "core/Proxy.h"

namespace KorvGame {

class CityEntityVO;

namespace PB::Proto {
class AllBuildResp;
class BuildAtOnceResp;
class BuildAttributeResp;
class BuildHouseResp;
class BuildInfo;
class CancelBuildingResp;
class ClearPeopleResp;
class DismantleBuildingResp;
class DispatchedPeopleResp;
class FreeCompleteBuildingResp;
class GoldHarvestSetResp;
class GoldMineStateResp;
class GoldResBuildTotalOutputPush;
class UnDispatchedAndDismantleResp;
class UnlockBuildingPush;
class UnlockBuildingResp;
class UpdateBuildPush;
class UpgradeGloryResp;
class UpgradeHouseResp;
class UseItemofSpeedUpBuildingHouseResp;
}  // namespace PB::Proto

class CityProxy : public BaseProxy<CityProxy> {
 public:
  void OnRegister() override;

  void SendAllBuildReq();
  void SendBuildHouseReq(int type, int pos, bool isAtOnce, int peopleNum);
  void SendUpgradeHouseReq(int id, bool isAtOnce, int peopleNum);
  void SendCancelBuildingResp(int id);  // asks for it, despite its name
  void SendDismantleBuildingReq(int id, bool isAtOnce);
  void SendDismantleResBuildingReq(int id, bool isAtOnce);  // its workers leave it first
  void SendBuildAtOnceReq(int serverID);                    // for gold
  void SendUseItemofSpeedUpBuildingHouseResp(int serverID, int propID, int propNum);
  void SendFreeCompleteBuildingReq(int id);
  void SendGoldSetReq(int PosID, bool IsAuto);
  void SendGoldStateReq(int PosID);
  void SendUpgradeGloryReq(int buildID, int gloryID);
  void SendQueryBuildAttrReq(int buildID);
  void SendDispatchWorkerReq(int serverID, int num);               // as many as shall be there
  void SendRevokeWorkerReq(int category);                          // 2: from all resource buildings
  void SendUnlockBuildReq(int serverID, int itemID, int itemNum);  // 0, 0: without an item

 private:
  // The one way by which a building's new record gets into the game.
  void UpdateBuildInfo(const PB::Proto::BuildInfo& info);
  void PlayWorkerAction(int serverID);
  void ShowUnlocked(const CityEntityVO& vo);

  void HandleAllBuildResp(const PB::Proto::AllBuildResp& resp);
  void HandleBuildHouseResp(const PB::Proto::BuildHouseResp& resp);
  void HandleUpgradeHouseResp(const PB::Proto::UpgradeHouseResp& resp);
  void HandleCancelBuildingResp(const PB::Proto::CancelBuildingResp& resp) { HOTFIX(this, resp); }
  void HandleDismantleBuildingResp(const PB::Proto::DismantleBuildingResp& resp) { HOTFIX(this, resp); }
  void HandleDismantleResBuildingResp(const PB::Proto::UnDispatchedAndDismantleResp& resp) { HOTFIX(this, resp); }
  void HandleBuildAtOnceResp(const PB::Proto::BuildAtOnceResp& resp);
  void HandleUseItemofSpeedUpBuildingHouseResp(const PB::Proto::UseItemofSpeedUpBuildingHouseResp& resp);
  void HandleBuildAttributeResp(const PB::Proto::BuildAttributeResp& resp);
  void HandleFreeCompleteBuildingResp(const PB::Proto::FreeCompleteBuildingResp& resp) { HOTFIX(this, resp); }
  void HandleDispatchWorkerResp(const PB::Proto::DispatchedPeopleResp& resp);
  void HandleRevokeWorkerResp(const PB::Proto::ClearPeopleResp& resp);
  void HandleUnlockBuildResp(const PB::Proto::UnlockBuildingResp& resp);
  void HandleGoldSetResp(const PB::Proto::GoldHarvestSetResp& resp);
  void HandleGoldStateResp(const PB::Proto::GoldMineStateResp& resp);
  void HandleUpgradeGloryResp(const PB::Proto::UpgradeGloryResp& resp);
  void HandleUpdateBuildPush(const PB::Proto::UpdateBuildPush& push);
  void HandleUnlockBuildingPush(const PB::Proto::UnlockBuildingPush& push);
  void HandleGoldResBuildTotalOutputPush(const PB::Proto::GoldResBuildTotalOutputPush& push);
};

}  // namespace KorvGame
