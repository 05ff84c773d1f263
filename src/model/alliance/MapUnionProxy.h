/*
 * Declares the requests about alliance buildings, allied troops and the magic mine, with a private
 * handler for most of the replies. A Send method only builds and sends its message and returns
 * nothing; the outcome comes later as a notice, a toast or a message box. Callers therefore listen
 * for the notice rather than wait for a result. The calls about the mine take no id, so
 * MagicMineDataMgr must hold the right BuildID before they are made.
 */
#pragma once

#include <vector>

#include "core/Proxy.h"
#include "engine/Math.h"

namespace KorvGame {

namespace PB::Proto {
// Forward declarations are enough for the references and vector aliases below. Code that fills a
// Soldiers or Items list needs the full message types and must include their generated headers.
class ActivateFundResp;
class AidResourceResp;
class BuildingResp;
class DefenseInfoResp;
class DefenseListResp;
class DestoryBuildResp;
class GarrisonResp;
class GroupToResp;
class InvestResp;
class ItemsField;
class JoinDefResp;
class LayoutBuildResp;
class MyInvestLimitResp;
class PowerIntoResp;
class ReadBuildSoldierResp;
class ReadBuildingResp;
class RecallDefenseResp;
class RepatriateDefenseResp;
class SoldierInfo;
class UnionBuildListResp;
class UnionBuildRequirementResp;
}  // namespace PB::Proto

// All that an alliance has or shares on the map: its buildings and mines, and troops in an ally's castle. Where no
// soldiers are given, those go that are chosen in the march window; a magic mine is the one of MagicMineDataMgr.
class MapUnionProxy : public BaseProxy<MapUnionProxy> {
 public:
  using Soldiers = std::vector<PB::Proto::SoldierInfo>;
  using Items = std::vector<PB::Proto::ItemsField>;

  // Has to run before any reply can reach a handler, since it makes the mappings.
  void OnRegister() override;

  // ---- buildings ----
  void SendUnionBuildListReq();
  // Takes the id of a plan, not that of a building on the map.
  void SendUnionOpenCondReq(int planID);
  void SendLayoutBuildReq(Vec2 pos, int buildingCfgId);  // the plan, not its building's row
  void SendReadBuildingReq(int buildingID);
  void SendReadBuildSoldierReq(int buildingID);  // or a tent, or a resource tower
  void SendBuildingReq(int buildingID);
  void SendBuildingReq(int buildingID, const Soldiers& soldierInfos);
  void SendGarrisonReq(int buildingID);
  void SendGarrisonReq(int buildingID, const Soldiers& soldierInfos);
  // Try this one first: if the server answers with a nonzero code, the player is asked and the
  // forced request follows by itself.
  void SendUnForceDestoryBuildReq(int buildingID);
  void SendForceDestoryBuildReq(int buildingID);
  void SendReadSuperMineReq(int id);

  // ---- allies ----
  void SendJoinDefReq(int buildingID);
  void SendGroupToReq(int id, int timeOpition, int clientAction, const Soldiers& soldierInfos);
  void SendDefenseListReq(int castleId);
  void SendDefenseInfoReq(int castleId);
  void SendRepatriateDefenseReq(int playerId);
  void SendRecallDefenseReq(int castleId);
  // An empty list is logged and not sent.
  void SendResAssistReq(int receiverCastleID, const Items& lst);

  // ---- the magic mine ----
  void SendReadMagicPowerReq();
  void SendPowerIntoReq(int ItemAmt);
  void SendActivateFundReq();
  void SendReadInvestInfoReq();
  // The answer sets InvestTopLimit from LoadAmt, so set LoadAmt before asking.
  void SendMyInvestLimitReq();
  void SendInvestorListReq();
  // Entries with a count of 0 are skipped; the chosen troops go along.
  void SendInvestReq(const Items& lst);

 private:
  // This handler and the next four have empty bodies.
  void HandleGroupToResp(const PB::Proto::GroupToResp& resp);
  void HandleLayoutBuildResp(const PB::Proto::LayoutBuildResp& resp);
  void HandleBuildingResp(const PB::Proto::BuildingResp& resp);
  void HandleGarrisonResp(const PB::Proto::GarrisonResp& resp);
  void HandleJoinDefResp(const PB::Proto::JoinDefResp& resp);
  void HandleReadBuildingResp(const PB::Proto::ReadBuildingResp& resp);
  void HandleUnionBuildListResp(const PB::Proto::UnionBuildListResp& resp);
  void HandleUnionOpenCondResp(const PB::Proto::UnionBuildRequirementResp& resp);
  // Which notice goes out depends on the type of the touched tile.
  void HandleReadBuildSoldierResp(const PB::Proto::ReadBuildSoldierResp& resp);
  void HandleDestoryBuildResp(const PB::Proto::DestoryBuildResp& resp);
  void HandleDefenseListResp(const PB::Proto::DefenseListResp& resp);
  void HandleDefenseInfoResp(const PB::Proto::DefenseInfoResp& resp);
  void HandleRepatriateDefenseResp(const PB::Proto::RepatriateDefenseResp& resp);
  void HandleRecallDefenseResp(const PB::Proto::RecallDefenseResp& resp);
  void HandleResAssistResp(const PB::Proto::AidResourceResp& resp);
  void HandlePowerInfoResp(const PB::Proto::PowerIntoResp& resp);
  void HandleActivateFundResp(const PB::Proto::ActivateFundResp& resp);
  void HandleMyInvestLimitResp(const PB::Proto::MyInvestLimitResp& resp);
  void HandleInvestResp(const PB::Proto::InvestResp& resp);
};

}  // namespace KorvGame
