/*
 * Declares the messages by which the map's windows, buttons and network code reach each other
 * without knowing one another. A notice joins a name to the types of what travels with it, so
 * changing a type here means changing both sender and receiver. The first namespace holds what is
 * asked and shown on the map; the second, but for one request, what answers and pushes bring in.
 * FuncDic picks names by number, at the cost of the types.
 */
#pragma once
// The map's notifications.

#include <map>
#include <memory>
#include <vector>

#include "core/Notice.h"
#include "core/NotifyPublic.h"
#include "engine/Delegate.h"
#include "engine/Math.h"
#include "model/military/MarchPayloads.h"

namespace KorvGame {

namespace PB::Proto {
// For a notice's type the name of the class is enough; a file that builds or reads such a message
// needs its protobuf header besides.
class CastleInfoResp;
class DestoryEntityResp;
class MapEvent;
class MapEventResp;
class NewEntityResp;
class NewLineResp;
class Position;
class PushUpdateViewEntity;
class PushUpdateViewLine;
class ReadFieldResp;
class UpdateViewResp;
}  // namespace PB::Proto
namespace PB::Table {
class ItemPB;
}
namespace Map {
// Keep struct or class as the definition has it: some compilers put the word into linker names,
// and a mismatch then fails to link.
struct TileData;
class MapBuildingEntityVO;
class MapMarchQueueVO;
class MonsterEntityVO;
struct ResFieldGatherInfo;
}  // namespace Map
struct TerritoryVO;
struct CurrentCoordinateVO;
using CurrentCoordinateVOPtr = std::shared_ptr<CurrentCoordinateVO>;
struct ActiveInvestVO;
namespace PB::Proto {
class AttrItem;
class InvestorListResp;
class MyInvestLimitResp;
class PowerIntoResp;
class ReadBuildingResp;
class ReadBuildSoldierResp;
class ReadInvestSurveyResp;
class ReadMagicPowerResp;
class ReadSuperMineResp;
class SpyMagicOreResp;
}  // namespace PB::Proto
namespace Map {
// Counts from 1, so a zeroed value is neither kind.
enum class MoveCityType { Normal = 1, Invited = 2 };  // Invited: into the alliance's land, for an item
}

namespace MapNotifyPublic {

// Being inline, a notice is one object in the whole program however many files include it; being
// constexpr, it is ready before any code runs, and so can fill FuncDic at start-up.
inline constexpr Notice<> RefreshTerritoryItem{"RefreshTerritoryItem"};
inline constexpr Notice<> ShowTerritoryWnd{"ShowTerritoryWnd"};
inline constexpr Notice<int> ShowBuildOpenWnd{"ShowBuildOpenWnd"};
inline constexpr Notice<> ShowBuildLookWnd{"ShowBuildLookWnd"};
// TroopVO is not declared above, so it comes from an include, as do MassInfoVO, JoinMassVO and the
// march enums; dropping that include breaks these lines.
inline constexpr Notice<TroopVO> ShowBuildLookDetailItem{"ShowBuildLookDetailItem"};
// Carries the troop as the showing does, and so do the hiding notices for TroopDetailItem and
// MassDetailItem; HideInvestDetailItem carries nothing.
inline constexpr Notice<TroopVO> HideBuildLookDetailItem{"HideBuildLookDetailItem"};
// Passes the tile itself and not a copy, so the receiver sees later changes, such as a new
// standing from RefreshBelongOccuyState.
inline constexpr Notice<std::shared_ptr<Map::TileData>> ShowUnionSuperMine{"ShowUnionSuperMine"};
inline constexpr Notice<TroopVO> ShowTroopDetailItem{"ShowTroopDetailItem"};
inline constexpr Notice<TroopVO> HideTroopDetailItem{"HideTroopDetailItem"};
inline constexpr Notice<> ShowMassSetTimeDlg{"ShowMassSetTimeDlg"};
inline constexpr Notice<int> ClickSetTimeItem{"ClickSetTimeItem"};
inline constexpr Notice<> ShowMassWnd{"ShowMassWnd"};
inline constexpr Notice<std::shared_ptr<MassInfoVO>> ShowMassDetailWnd{"ShowMassDetailWnd"};
inline constexpr Notice<TroopVO> ShowMassDetailItem{"ShowMassDetailItem"};
inline constexpr Notice<TroopVO> HideMassDetailItem{"HideMassDetailItem"};
inline constexpr Notice<> ClickJoinMassMsg{"ClickJoinMassMsg"};
inline constexpr Notice<PB::Proto::FightingReport> MassFightPushMsg{"MassFightPushMsg"};
inline constexpr Notice<> RefreshMassPanel{"RefreshMassPanel"};
inline constexpr Notice<> ShowFightRecordPanel{"ShowFightRecordPanel"};
inline constexpr Notice<int> ShowMassDetailFromMap{"ShowMassDetailFromMap"};
inline constexpr Notice<> StartMass{"StartMass"};
inline constexpr Notice<> StartGroupAid{"StartGroupAid"};
inline constexpr Notice<> UnionFightNoticePush{"UnionFightNoticePush"};
inline constexpr Notice<ActiveInvestVO> ShowActiveInvestWin{"ShowActiveInvestWin"};
inline constexpr Notice<> ShowMagicMineInvestWin{"ShowMagicMineInvestWin"};
inline constexpr Notice<int> ShowInjPwrSelWnd{"ShowInjPwrSelWnd"};
inline constexpr Notice<> ShowSelectResWin{"ShowSelectResWin"};
inline constexpr Notice<> ShowMagicMineNoActiveWin{"ShowMagicMineNoActiveWin"};
inline constexpr Notice<> ShowInvestDetailItem{"ShowInvestDetailItem"};
inline constexpr Notice<> HideInvestDetailItem{"HideInvestDetailItem"};
inline constexpr Notice<> ShowSpyMagicOreWin{"ShowSpyMagicOreWin"};
// Its closing counterpart below is taken over from NotifyPublic: both names mean one and the same
// object, so no second one may be declared here. The hiding notices for the compass, the march
// queue and the place window are taken over likewise.
inline constexpr Notice<> ShowCoordinateWindow{"ShowCoordinateWindow"};
using NotifyPublic::CloseCoordinateWindow;
inline constexpr Notice<CurrentCoordinateVOPtr> UpdateCoordinateLabel{
    "UpdateCoordinateLabel"};  // the tile in the middle of the screen
inline constexpr Notice<> ShowLocationWindow{"ShowLocationWindow"};
inline constexpr Notice<> CloseLocationWindow{"CloseLocationWindow"};
inline constexpr Notice<CurrentCoordinateVOPtr> UpdateLocationCoordinate{"UpdateLocationCoordinate"};
// MapMarkMgr::OnPosLabelEVent sends this for a place named in a window, with isTapped set.
// MarchQueueTransmitCoordinate has the same payload under another name, so a receiver of both can
// tell the two apart.
inline constexpr Notice<CurrentCoordinateVOPtr> TransmitCoordinate{"TransmitCoordinate"};
inline constexpr Notice<CurrentCoordinateVOPtr> MarchQueueTransmitCoordinate{"MarchQueueTransmitCoordinate"};
inline constexpr Notice<int, int, Action> GlobalTransmitCoordinate{
    "GlobalTransmitCoordinate"};  // an event of GlobalEventMgr: a tile, and what follows
inline constexpr Notice<> CallBackMarchArmy{"CallBackMarchArmy"};
// The march is passed along here; CallBackMarchArmy names none, so its receiver has to know which
// is meant. ShowMarchSpeedUpWindow and its InQueue twin differ in the same way.
inline constexpr Notice<std::shared_ptr<Map::MapMarchQueueVO>> CallBackMarchArmyInQueue{"CallBackMarchArmyInQueue"};
inline constexpr Notice<> ShowSelectionSprite{"ShowSelectionSprite"};
inline constexpr Notice<> HideSelectionSprite{"HideSelectionSprite"};
inline constexpr Notice<Vec2> ShowWorldMapPopUpMenuWindow{"ShowWorldMapPopUpMenuWindow"};
inline constexpr Notice<> HideWorldMapPopUpMenuWindow{"HideWorldMapPopUpMenuWindow"};
inline constexpr Notice<Vec2> UpdateWorldMapPopUpMenuCoordinate{"UpdateWorldMapPopUpMenuCoordinate"};
// The popup menu can be open before this comes: a field's GatherInfo is null until the server has
// answered a tap.
inline constexpr Notice<std::shared_ptr<Map::ResFieldGatherInfo>> UpdateWorldMapPopUpMenuResYield{
    "UpdateWorldMapPopUpMenuResYield"};
inline constexpr Notice<std::shared_ptr<const PB::Table::ItemPB>> UpdateWorldMapPopUpMenuResIcon{
    "UpdateWorldMapPopUpMenuResIcon"};
inline constexpr Notice<> ShowMarchRootPopUpMenuWindow{"ShowMarchRootPopUpMenuWindow"};
inline constexpr Notice<Vec3> UpdateMarchRootPopUpMenuPos{"UpdateMarchRootPopUpMenuPos"};  // where the march is
inline constexpr Notice<> HideMarchRootPopUpMenuWindow{"HideMarchRootPopUpMenuWindow"};
// Has no number in FuncDic, while the two below it have 1 and 3; with all three the sender has to
// tell the MarchWindowType.
inline constexpr Notice<Map::MarchWindowType> ShowMarchWindow{"ShowMarchWindow"};
inline constexpr Notice<Map::MarchWindowType> ShowMarchWindowOccupyEmptyArea{"ShowMarchWindowOccupyEmptyArea"};
inline constexpr Notice<Map::MarchWindowType> ShowMarchWindowCollectResField{"ShowMarchWindowCollectResField"};
inline constexpr Notice<> CloseMarchWindow{"CloseMarchWindow"};
// MonsterType in the payload is null when the table has no such monster, so the receiver has to
// test it.
inline constexpr Notice<std::shared_ptr<Map::MonsterEntityVO>> ShowMonsterWindow{"ShowMonsterWindow"};
inline constexpr Notice<> HideMonsterWindow{"HideMonsterWindow"};
inline constexpr Notice<> ShowResourceFieldGatherDescriptionWindow{"ShowResourceFieldGatherDescriptionWindow"};
inline constexpr Notice<> HideResourceFieldGatherDescriptionWindow{"HideResourceFieldGatherDescriptionWindow"};
inline constexpr Notice<int> ShowResourceFieldOccupyDescriptionWindow{
    "ShowResourceFieldOccupyDescriptionWindow"};  // the field's number
// In the entity passed, ResProp can be null when the table lacks the row, and GatherInfo until the
// server has answered; both want a test before use.
inline constexpr Notice<std::shared_ptr<Map::MapBuildingEntityVO>> UpdateResourceFieldOccupyDescriptionWindow{
    "UpdateResourceFieldOccupyDescriptionWindow"};
inline constexpr Notice<> ShowMarchTroopDetailWindow{"ShowMarchTroopDetailWindow"};
inline constexpr Notice<std::shared_ptr<Map::TroopsInfo>> ShowMarchTentTroopDetailWindow{
    "ShowMarchTentTroopDetailWindow"};
inline constexpr Notice<> HideMarchTroopDetailWindow{"HideMarchTroopDetailWindow"};
inline constexpr Notice<std::vector<std::shared_ptr<Map::TroopsInfo>>> ShowResTowerArmDetailWnd{
    "ShowResTowerArmDetailWnd"};
inline constexpr Notice<> ShowWorldCompassWindow{"ShowWorldCompassWindow"};
using NotifyPublic::HideWorldCompassWindow;
inline constexpr Notice<> ShowMarchSpeedUpWindow{"ShowMarchSpeedUpWindow"};
inline constexpr Notice<std::shared_ptr<Map::MapMarchQueueVO>> ShowMarchSpeedUpWindowInQueue{
    "ShowMarchSpeedUpWindowInQueue"};
inline constexpr Notice<> HideMarchSpeedUpWindow{"HideMarchSpeedUpWindow"};
inline constexpr Notice<> RefrashMarhcingSpeedUpProgress{"RefrashMarhcingSpeedUpProgress"};
inline constexpr Notice<> ShowKingdomBuildingDescriptionWnd{"ShowKingdomBuildingDescriptionWnd"};
inline constexpr Notice<> ShowMarchQueueWindow{"ShowMarchQueueWindow"};
using NotifyPublic::HideMarchQueueWindow;
inline constexpr Notice<> UpdateMarchQueue{"UpdateMarchQueue"};
inline constexpr Notice<int> RemoveOneMarchQueue{"RemoveOneMarchQueue"};
// Both kinds of move share this one notice, and the payload tells them apart.
inline constexpr Notice<Map::MoveCityType> ShowPlaceWindow{"ShowPlaceWindow"};
using NotifyPublic::HidePlaceWindow;
inline constexpr Notice<> ShowRecallWindow{"ShowRecallWindow"};
inline constexpr Notice<> HideRecallWindow{"HideRecallWindow"};
inline constexpr Notice<> UpdateWorldCoordinateInMesh{"UpdateWorldCoordinateInMesh"};
// FuncDic sends this for both 10 and 18, and with no payload the receiver cannot tell which button
// it was.
inline constexpr Notice<> ShowLordDetailWindow{"ShowLordDetailWindow"};
inline constexpr Notice<> JoinMassingAttack{"JoinMassingAttack"};
inline constexpr Notice<> JoinMassingAid{"JoinMassingAid"};
inline constexpr Notice<> MassingAttack{"MassingAttack"};
inline constexpr Notice<> MassingAid{"MassingAid"};
inline constexpr Notice<int, Map::MarchActionType> LauchMassSelectSoldiers{"LauchMassSelectSoldiers"};
inline constexpr Notice<std::shared_ptr<JoinMassVO>> JionMassSelectSoldiers{"JionMassSelectSoldiers"};
inline constexpr Notice<> BeginGroupMonster{"BeginGroupMonster"};
inline constexpr Notice<> JoinGroupMonster{"JoinGroupMonster"};
// Names no target, like the other button messages without a payload: the receiver has to know by
// itself which entity is meant.
inline constexpr Notice<> MessageDetectEntity{"MessageDetectEntity"};
inline constexpr Notice<> MessageAttackEntity{"MessageAttackEntity"};
inline constexpr Notice<> MessageMassingAttackEntity{"MessageMassingAttackEntity"};
inline constexpr Notice<> AllianceResourcesAssist{"AllianceResourcesAssist"};
inline constexpr Notice<PB::Proto::CastleInfoResp> MarketResAid{"MarketResAid"};
inline constexpr Notice<> MessageOnClickTile{"MessageOnClickTile"};
inline constexpr Notice<> MessageQueryResField{"MessageQueryResField"};
inline constexpr Notice<PB::Proto::MapEvent> MessageMapEvent{"MessageMapEvent"};
inline constexpr Notice<> MessageQuitEntity{"MessageQuitEntity"};
// The string is MessageMoveCity, without Map, so a search for the constant's name misses it where
// the string is used.
inline constexpr Notice<> MessageMapMoveCity{"MessageMoveCity"};
inline constexpr Notice<> MessageMapInvitedMoveCity{"MessageMapInvitedMoveCity"};
inline constexpr Notice<Vec2> MessageMapMoveCityEnd{"MessageMapMoveCityEnd"};
inline constexpr Notice<Vec2> MessageMoveCityToTerritoryEnd{"MessageMoveCityToTerritoryEnd"};
inline constexpr Notice<> MessageMapRandMoveCity{"MessageMapRandMoveCity"};
inline constexpr Notice<std::shared_ptr<TerritoryVO>> MessagePlaceEntity{"MessagePlaceEntity"};
// Carries a Vec2 alone; the TerritoryVO came with MessagePlaceEntity, and a receiver that still
// needs it has to have kept it.
inline constexpr Notice<Vec2> MessagePlaceEntityEnd{"MessagePlaceEntityEnd"};
inline constexpr Notice<int> MessagePlaceLoadObject{"MessagePlaceLoadObject"};  // the row of what is placed
inline constexpr Notice<> MessageQueryUnionBuildingDetail{"MessageQueryUnionBuildingDetail"};
inline constexpr Notice<> MessageQueryUnionBuildingSoldiers{"MessageQueryUnionBuildingSoldiers"};
inline constexpr Notice<> MessageBuildUnionBuilding{"MessageBuildUnionBuilding"};
// Of this pair FuncDic holds the Message half alone, so no button number leads to the Start half.
// Garrison, reinforce and desmantle are split in the same way.
inline constexpr Notice<> StartBuildUnionBuilding{"StartBuildUnionBuilding"};
inline constexpr Notice<> MessageGarrisonSoliders{"MessageGarrisonSoliders"};
inline constexpr Notice<> StartGarrisonSoliders{"StartGarrisonSoliders"};
inline constexpr Notice<> MessageReinforce{"MessageReinforce"};
inline constexpr Notice<> StartReinforce{"StartReinforce"};
inline constexpr Notice<> MessageDesmantleUnionBuilding{"MessageDesmantleUnionBuilding"};
inline constexpr Notice<> StartDesmantleUnionBuilding{"StartDesmantleUnionBuilding"};
inline constexpr Notice<> MessageLookUnionBuilding{"MessageLookUnionBuilding"};
inline constexpr Notice<> MessageMaintainUnionBuilding{"MessageMaintainUnionBuilding"};
inline constexpr Notice<> MessageMagicMineInvest{"MessageMagicMineInvest"};
inline constexpr Notice<> MessageMagicMineCharge{"MessageMagicMineCharge"};
inline constexpr Notice<> MessageMagicMineActive{"MessageMagicMineActive"};
inline constexpr Notice<> MessageWorldEntityDetail{"MessageWorldEntityDetail"};
inline constexpr Notice<> MessageCheckExplain{"MessageCheckExplain"};
inline constexpr Notice<> MessageCheckSuperMine{"MessageCheckSuperMine"};
inline constexpr Notice<std::shared_ptr<Map::MapMarchQueueVO>> MessageCheckInQueue{"MessageCheckInQueue"};
inline constexpr Notice<> MsgGroupAid{"MsgGroupAid"};
inline constexpr Notice<> MsgResTowerState{"MsgResTowerState"};
inline constexpr Notice<> MsgResTowerTrade{"MsgResTowerTrade"};
inline constexpr Notice<> MsgResTowerHall{"MsgResTowerHall"};
inline constexpr Notice<> MsgAllianceAreaDesc{"MsgAllianceAreaDesc"};
inline constexpr Notice<> MsgSpyMagicOre{"MsgSpyMagicOre"};
inline constexpr Notice<> MessageQueryMarchSoliderDetail{"MessageQueryMarchSoliderDetail"};
inline constexpr Notice<> MessageExplain{"MessageExplain"};
// Here too the string differs, ending in Overdue where the constant ends in Change.
inline constexpr Notice<int, bool> MessageOnReconInfoChange{"MessageOnReconInfoOverdue"};
// An event of GlobalEventMgr, for the small map: where the members live, the leader, and the alliance's castle.
inline constexpr Notice<std::vector<PB::Proto::Position>, PB::Proto::Position, PB::Proto::Position> WorldMapUpdatePos{
    "WorldMapUpdatePos"};

// What a button of the popup menu, or of the march queue, sends: by its number in the tables.
extern const std::map<int, NoticeName> FuncDic;

}  // namespace MapNotifyPublic

// What the server has told of the map.
namespace MapNetNotifyPublic {

// Stands apart from the rest of this namespace: it is the one Req among answers and pushes, and
// its string begins with Send in place of MsgEvent.
inline constexpr Notice<Vec2> MsgEventUpdateViewReq{"SendUpdateViewReq"};  // the tile
// A shared, const message: receivers can hold the same one without a copy, and none can alter it
// for the next. ReadFieldResp below is declared by its plain class instead.
inline constexpr Notice<std::shared_ptr<const PB::Proto::UpdateViewResp>> MsgEventUpdateViewResp{
    "MsgEventUpdateViewResp"};
inline constexpr Notice<PB::Proto::ReadFieldResp> MsgEventReadFieldResp{"MsgEventReadFieldResp"};
inline constexpr Notice<PB::Proto::MapEventResp> MsgEventMapEventResp{"MsgEventMapEventResp"};
inline constexpr Notice<PB::Proto::NewEntityResp> MsgEventNewEntityResp{"MsgEventNewEntityResp"};
inline constexpr Notice<PB::Proto::DestoryEntityResp> MsgEventDestoryEntityResp{"MsgEventDestoryEntityResp"};
inline constexpr Notice<PB::Proto::NewLineResp> MsgEventNewLineResp{"MsgEventNewLineResp"};
// DestoryLineResp is not among the classes declared above, so it has to come from an include, as
// FightingReport does.
inline constexpr Notice<PB::Proto::DestoryLineResp> MsgEventDestoryLineResp{"MsgEventDestoryLineResp"};
inline constexpr Notice<> MsgUnionTerritoryResp{"MsgUnionTerritoryResp"};
// Carries the list and not the answer it came in. A vector of a class that is only declared may be
// named, but using it needs AttrItem's definition.
inline constexpr Notice<std::vector<PB::Proto::AttrItem>> MsgUnionBuildOpenResp{"MsgUnionBuildOpenResp"};
inline constexpr Notice<PB::Proto::ReadBuildingResp> MsgLookUnionBuildResp{"MsgLookUnionBuildResp"};
inline constexpr Notice<PB::Proto::ReadBuildSoldierResp> MsgReadBuildSoldierResp{"MsgReadBuildSoldierResp"};
inline constexpr Notice<PB::Proto::ReadMagicPowerResp> MsgReadMagicPowerResp{"MsgReadMagicPowerResp"};
inline constexpr Notice<PB::Proto::PowerIntoResp> MsgPowerIntoResp{"MsgPowerIntoResp"};
// Constant and payload do not share a name here: Info goes with ReadInvestSurveyResp.
// MsgLookUnionBuildResp with ReadBuildingResp is another such pair.
inline constexpr Notice<PB::Proto::ReadInvestSurveyResp> MsgReadInvestInfoResp{"MsgReadInvestInfoResp"};
inline constexpr Notice<PB::Proto::InvestorListResp> MsgInvestorListResp{"MsgInvestorListResp"};
inline constexpr Notice<PB::Proto::MyInvestLimitResp> MsgInvestLimitResp{"MsgInvestLimitResp"};
// Tells only that the answer came; without a payload the receiver has to find the result
// elsewhere.
inline constexpr Notice<> MsgInvestResp{"MsgInvestResp"};
inline constexpr Notice<> MsgDestroyBuildResp{"MsgDestroyBuildResp"};
inline constexpr Notice<PB::Proto::ReadSuperMineResp> MsgReadSuperMineResp{"MsgReadSuperMineResp"};
inline constexpr Notice<> MsgFightLstResp{"MsgFightLstResp"};
inline constexpr Notice<> MsgFightRecordResp{"MsgFightRecordResp"};
inline constexpr Notice<> MsgRepatriateResp{"MsgRepatriateResp"};
inline constexpr Notice<PB::Proto::PushUpdateViewEntity> MsgPushUpdateViewEntity{"MsgPushUpdateViewEntity"};
inline constexpr Notice<PB::Proto::PushUpdateViewLine> MsgPushUpdateViewLine{"MsgPushUpdateViewLine"};
// Not to be mixed up with MsgSpyMagicOre, which FuncDic has under 36 and which carries nothing.
inline constexpr Notice<PB::Proto::SpyMagicOreResp> MsgSpyMagicOreResp{"MsgSpyMagicOreResp"};

}  // namespace MapNetNotifyPublic
}  // namespace KorvGame
