/*
 * Ties button numbers to notification names in one constant table, so which message a button sends
 * is data and not a chain of cases. A name carries no payload type, so whoever sends by number has
 * to supply what the matching notice declares.
 */
#include "model/map/MapNotifyPublic.h"

#include "core/NotifyPublic.h"
#include "model/city/RingButtons.h"

namespace KorvGame::MapNotifyPublic {

// Look entries up with find or at, since operator[] does not compile on a const map, and be ready
// for gaps: 26 has no entry. Numbers 10 and 18 send the same name. Numbers 1 and 3 need a
// MarchWindowType; 1000 to 1002 need the march itself, while 20 and 16, the twins of 1000 and
// 1001, carry nothing. The map is filled while the program starts, so initialisers of globals in
// other files must not count on it.
const std::map<int, NoticeName> FuncDic{{1, ShowMarchWindowOccupyEmptyArea},
                                        {2, MessageGarrisonSoliders},
                                        {3, ShowMarchWindowCollectResField},
                                        {4, MessageDetectEntity},
                                        {5, MessageAttackEntity},
                                        {6, MessageMassingAttackEntity},
                                        {7, AllianceResourcesAssist},
                                        {8, NotifyPublic::GoToCity},
                                        {9, CityNotifyPublic::WB_CHENG_SHI_ZENG_YI},
                                        {10, ShowLordDetailWindow},
                                        {11, MessageExplain},
                                        {12, MessageWorldEntityDetail},
                                        {13, MessageMapMoveCity},
                                        {14, ShowTerritoryWnd},
                                        {15, MessageLookUnionBuilding},
                                        {16, CallBackMarchArmy},
                                        {17, MessageQueryMarchSoliderDetail},
                                        {18, ShowLordDetailWindow},
                                        {19, MessageDesmantleUnionBuilding},
                                        {20, ShowMarchSpeedUpWindow},
                                        {21, MessageReinforce},
                                        {22, MessageQueryUnionBuildingSoldiers},
                                        {23, MessageBuildUnionBuilding},
                                        {24, MessageMagicMineInvest},
                                        {25, MessageMaintainUnionBuilding},
                                        {27, MessageMagicMineCharge},
                                        {28, MessageMagicMineActive},
                                        {29, MessageCheckExplain},
                                        {30, MessageCheckSuperMine},
                                        {31, MsgGroupAid},
                                        {32, MsgResTowerState},
                                        {33, MsgResTowerTrade},
                                        {34, MsgResTowerHall},
                                        {35, MsgAllianceAreaDesc},
                                        {36, MsgSpyMagicOre},
                                        {1000, ShowMarchSpeedUpWindowInQueue},
                                        {1001, CallBackMarchArmyInQueue},
                                        {1002, MessageCheckInQueue}};

}  // namespace KorvGame::MapNotifyPublic
