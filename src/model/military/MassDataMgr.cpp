/*
 * Keeps the alliance's fights and war record, and turns a fight's report into the plain values
 * that windows show. Reading a report turns on CheckAtkIsMember: it decides which side is the
 * player's, and CreateOwnVO, CreateEnemyVO, GetMassMarchState and CreateStateVO branch on it.
 * These builders are static and work from the report handed in, so they leave the stored lists
 * alone. The war record grows by appending pages, and ResetFightRecord has to come before a fresh
 * reading.
 */
#include "model/military/MassDataMgr.h"

#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "config/WorldTables.h"
#include "model/military/MarchRootVO.h"
#include "model/military/SoldierDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "ui/UIUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"

namespace KorvGame {

namespace {

MassHeadVO SideAt(const PB::Proto::MapEntity& place) {
  return {.Pos = {float(place.pos().x()), float(place.pos().y())}};
}

// Sets the type even for an empty list, which leaves a side of players with no name and an amount
// of 0. Only the first two players are copied, while the amount counts them all. The name is
// escaped because it becomes label text.
void AddPlayers(MassHeadVO& side, const Received<TroopInfo>& troops) {
  side.MassType = MassTypeEnum::Player;
  side.PersonAmt = troops.size();
  if (troops.empty()) return;
  const auto& first = troops[0].pinfo();
  side.FirstPlayer = first;
  side.Name = EscapeMarkup(GameExtensions::CombAlliNoSpace(first.name(), first.union_name()));
  if (troops.size() > 1) side.SecondPlayer = troops[1].pinfo();
}

MassHeadVO DefendingSide(const FightingReport& report) {
  MassHeadVO side = SideAt(report.def_entity());
  side.PBData = TableDataMgr::GetTable<WorldTable>()->GetData(report.def_entity().cfg_id());
  // Without a table row a castle can't be told from another place, so only the position is filled
  // and the type stays None.
  if (!side.PBData) return side;
  if (MassDataMgr::IsCastle(side.PBData->type())) {
    AddPlayers(side, report.def_info());
  } else {
    side.MassType = MassTypeEnum::Circle;
    side.Name = UIUtil::XLAT(side.PBData->name());
  }
  return side;
}

// A step begun at 1000 that takes 300 ends at 1300.
int EndOfStep(const FightingReport& report) {
  return report.progress().begin_time() + report.progress().total_time();
}

}  // namespace

const std::vector<int>& MassDataMgr::TimeLst() const {
  HOTFIX(this);
  return mTimeLst;
}

// The pointer leads into FightingLst, so it holds only until that list is next changed, as by
// RemoveFight or a new list from the server. An unknown id gives null.
const FightingReport* MassDataMgr::GetFightReportByMassID(int MassID) const {
  HOTFIX(this, MassID);
  const auto found = std::ranges::find(FightingLst, MassID, &FightingReport::id);
  return found == FightingLst.end() ? nullptr : &*found;
}

void MassDataMgr::RemoveFight(int id) {
  HOTFIX(this, id);
  std::erase_if(FightingLst, [id](const FightingReport& report) { return report.id() == id; });
  Dict.erase(id);
}

// ---- the war record ----

const std::vector<FigthingLog>& MassDataMgr::FightRecordLst() const {
  HOTFIX(this);
  return mFightRecordLst;
}

void MassDataMgr::AddFightRecordData(const Received<FigthingLog>& logs) {
  HOTFIX(this, logs);
  mFightRecordLst.insert(mFightRecordLst.end(), logs.begin(), logs.end());
}

void MassDataMgr::ResetFightRecord() {
  HOTFIX(this);
  // The next request asks for this page plus one, so -1 makes it begin at page 0.
  CurFightRecordPage = -1;
  mFightRecordLst.clear();
}

// With three entries, 0 to 2 are accepted and anything else is logged and gives null. The pointer
// holds until entries are added or the record is reset.
const FigthingLog* MassDataMgr::GetFightRecordByIndex(int index) const {
  HOTFIX(this, index);
  if (index >= 0 && index < int(mFightRecordLst.size())) return &mFightRecordLst[index];
  Debuger::LogError("MassDataMgr GetFightRecordByIndex() No Find Index {0}", index);
  return nullptr;
}

std::optional<FightRecordVO> MassDataMgr::CreateFightRecordVO(const FigthingLog& log) {
  HOTFIX(log);
  const int own = UserDataMgr::Instance()->UnionID();
  // Should both sides belong to the player's union, the attacker counts as the member. An own
  // union of 0 is refused below, or it would match a player who has none.
  const bool isAttack = log.atk_info().union_id() == own;
  if (!own || (!isAttack && log.def_info().union_id() != own)) {
    Debuger::LogError("MassDataMgr CreateFightRecordVO() No Side Is Of Union {0}", own);
    return {};
  }
  const auto& member = isAttack ? log.atk_info() : log.def_info();
  const auto& enemy = isAttack ? log.def_info() : log.atk_info();
  return FightRecordVO{.IsAttack = isAttack,
                       .IsMemberWin = member.id() == log.win_id(),
                       .MemberName = member.name(),
                       .MemberUnionName = member.union_name(),
                       .EnemyName = enemy.name(),
                       .EnemyUnionName = enemy.union_name(),
                       .CreateTime = log.time()};
}

// ---- calling a marching rally back ----

int MassDataMgr::MassRecallItemID() {
  HOTFIX(this);
  // Only an id that was found is kept. While the lookup fails, each call tries again, logs again
  // and returns 0.
  if (mMassRecallItemID) return mMassRecallItemID;
  if (const auto id = Helper::FindArgs(MapArgConst::RallyRecall)) return mMassRecallItemID = *id;
  Debuger::LogError("MassDataMgr {0} Is No Item: {1}", MapArgConst::RallyRecall,
                    Helper::GetArgsText(MapArgConst::RallyRecall));
  return 0;
}

int MassDataMgr::MassRecallItemCount() {
  HOTFIX(this);
  return ServerDataMgr::Instance()->GetItemInfoNum(MassRecallItemID());
}

// Goes from the recall item to its shop entry and takes the amount asked for there. A missing item
// or entry gives 0.
int MassDataMgr::MassRecallItemPrice() {
  HOTFIX(this);
  const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(MassRecallItemID());
  const auto offer = item ? TableDataMgr::GetTable<ShopTable>()->GetData(item->shopid()) : nullptr;
  return offer ? offer->needitem().count() : 0;
}

// ---- reading a report ----

int MassDataMgr::CalSoldierAmt(const TroopInfo& troop) {
  HOTFIX(troop);
  return SoldierDataMgr::CalSoldierSum(troop.soldiers());
}

bool MassDataMgr::IsRemove(const FightingReport& report) {
  HOTFIX(report);
  return report.progress().begin_time() == 0;
}

bool MassDataMgr::IsMarching(const FightingReport& report) {
  HOTFIX(report);
  return report.step() == 1;
}

bool MassDataMgr::IsMassBehavior(int type) {
  HOTFIX(type);
  using enum MarchActionType;
  const auto action = MarchActionType(type);
  // Both ranges rest on the numeric order of MarchActionType, so a new action placed inside one of
  // them becomes a joint march.
  return (action >= LaunchRallyAttack && action <= PartakeRallyAttack) ||
         (action >= CasterGroupAidOut && action <= JoinGroupMonster);
}

bool MassDataMgr::IsCorrespondMassItem(int type) {
  HOTFIX(type);
  return IsMassBehavior(type) || IsDismantle(type);
}

bool MassDataMgr::IsDismantle(int type) {
  HOTFIX(type);
  return MarchActionType(type) == MarchActionType::UnionDismantle;
}

bool MassDataMgr::IsCastle(int type) {
  HOTFIX(type);
  return Map::MapEntityType(type) == Map::MapEntityType::Castle;
}

bool MassDataMgr::IsUnionBuild(int type) {
  HOTFIX(type);
  return Map::MapEntityType(type) == Map::MapEntityType::UnionBuilding;
}

// Asks only the first attacker, who is the launcher. No attackers, or a launcher without a union,
// gives false even if the player has no union either.
bool MassDataMgr::CheckAtkIsMember(const FightingReport& report) {
  HOTFIX(report);
  const int theirs = report.atk_info().empty() ? 0 : report.atk_info(0).pinfo().union_id();
  return theirs && theirs == UserDataMgr::Instance()->UnionID();
}

MassMarchStateEnum MassDataMgr::GetMassMarchState(const FightingReport& report) {
  HOTFIX(report);
  using enum MassMarchStateEnum;
  // The side is asked first: a report whose attackers are not ours is a defence, whatever its
  // action. Among ours only a launcher's action counts, with step 0 giving MassAttack, step 1
  // Marching and other steps None.
  if (!CheckAtkIsMember(report)) return MassDefend;
  if (!Map::LeadsRally(MarchActionType(report.action_type()))) return None;
  return report.step() == 0 ? MassAttack : IsMarching(report) ? Marching : None;
}

MassInfoVOPtr MassDataMgr::CreateMassInfoVO(const FightingReport& report) {
  HOTFIX(report);
  const MassHeadVO enemy = CreateEnemyVO(report);
  return std::make_shared<MassInfoVO>(
      MassInfoVO{.MassID = report.id(),
                 .MarchState = GetMassMarchState(report),
                 .EnemyName = enemy.Name,
                 .Pos = enemy.Pos,
                 .CfgID = enemy.PBData ? enemy.PBData->id() : 0,
                 .TroopLst = report.atk_info(),
                 .LauncherID = report.atk_info().empty() ? 0 : report.atk_info(0).pinfo().id(),
                 .TimeStamp = EndOfStep(report),
                 .MassPerLimit = report.max_atk_player_num(),
                 .MassSoldierLimit = report.max_atk_soldier_num(),
                 .ProgressInfo = report.progress(),
                 .EnemyEntityId = enemy.MapEntityID,
                 .ActionType = report.action_type(),
                 .GatherPos = SideAt(report.atk_entity()).Pos});
}

MassHeadVO MassDataMgr::CreateOwnVO(const FightingReport& report) {
  HOTFIX(report);
  MassHeadVO side;
  if (CheckAtkIsMember(report)) {
    side = SideAt(report.atk_entity());
    AddPlayers(side, report.atk_info());
  } else {
    side = DefendingSide(report);
    // DefendingSide fills in the castle's row too. It is taken out so that an own side of players
    // carries no row, whether it attacks or defends.
    if (side.MassType == MassTypeEnum::Player) side.PBData = nullptr;
  }
  if (side.FirstPlayer && side.FirstPlayer->union_name().empty())
    Debuger::LogError("MassDataMgr CreateOwnVO() Member {0} Has No Union Name", side.FirstPlayer->id());
  return side;
}

MassHeadVO MassDataMgr::CreateEnemyVO(const FightingReport& report) {
  HOTFIX(report);
  if (CheckAtkIsMember(report)) {
    MassHeadVO side = DefendingSide(report);
    side.MapEntityID = report.def_entity().id();
    return side;
  }
  MassHeadVO side = SideAt(report.atk_entity());
  side.MassType = MassTypeEnum::Player;
  side.MapEntityID = report.atk_entity().id();
  side.PBData = TableDataMgr::GetTable<WorldTable>()->GetData(report.atk_entity().cfg_id());
  // The type is Player already, but without a table row the name, the players and the amount stay
  // empty.
  if (side.PBData) AddPlayers(side, report.atk_info());
  return side;
}

MassStateVO MassDataMgr::CreateStateVO(const FightingReport& report) {
  HOTFIX(report);
  using enum MassStateEnum;
  const bool isOurs = CheckAtkIsMember(report);
  if (!IsDismantle(report.action_type())) {
    const bool isAid = MarchActionType(report.action_type()) == MarchActionType::CasterGroupAidOut;
    return {!isOurs ? Defend : isAid ? GroupAid : Attack, EndOfStep(report)};
  }
  // Dismantling needs a union on the owner's side and one on the player's. If either is missing,
  // that is logged and the result is None with a time of 0.
  if (report.dest_owner().union_id() && UserDataMgr::Instance()->UnionID())
    return {isOurs ? Dismantling : Dismantled, EndOfStep(report)};
  Debuger::LogError("MassDataMgr CreateStateVO() Dismantling {0} Without Union", report.id());
  return {};
}

}  // namespace KorvGame
