/*
 * Builds two lists of milestones from the config tables and lays the server's word on the awards
 * over them. Init makes the lists; ListOf finds the one of a kind, and UpdateLstData gives it the
 * states of a LordhonourVO, which is made from the server's answer. Goals and rewards come from
 * the tables, progress from UserDataMgr. Table order and server order must agree, because the two
 * are joined by position.
 */
#include "model/events/LordhonourDataMgr.h"

#include "config/ActivityTables.h"
#include "config/TableDataMgr.h"
#include "protocol/Activity.pb.h"
#include "start/FromAbove.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

// What the client doesn't know, the player may try; the server decides.
LordhonourUnitVO::LordhonourUnitVO(const PB::Proto::ActivityPairItem& item)
    : Id(item.id()),
      LordhonourState(item.state() == DrawState::Locked    ? FetchedState::CanNotFetch
                      : item.state() == DrawState::Claimed ? FetchedState::HaveFetched
                                                           : FetchedState::CanFetch),
      Power(item.power()) {
  HOTFIX_CONSTRUCTED(this, item);
}

LordhonourVO::LordhonourVO(const PB::Proto::ActiveListResp& resp) : HonourType(resp.active_type()) {
  for (auto& item : resp.list()) VoLst.emplace_back(item);
  HOTFIX_CONSTRUCTED(this, resp);
}

// ---- a milestone ----

void LordhonourData::DefaultState() {
  HOTFIX(this);
  AwardFetched = FetchedState::CanNotFetch;
}

void LordhonourData::GeneQuantity() {
  HOTFIX(this);
  // Another kind leaves the quantity as it was.
  if (HonourType == LordhonourType::CastleLevel) CurrentQuantity = UserDataMgr::Instance()->CastleLv();
  if (HonourType == LordhonourType::MilitaryCapability) CurrentQuantity = UserDataMgr::Instance()->Power();
}

void LordhonourData::UpdateLordhonourData(const LordhonourUnitVO& unit) {
  HOTFIX(this, unit);
  AwardFetched = unit.LordhonourState;
}

// ---- a list ----

LordhonourDataList::LordhonourDataList(LordhonourType kind) : HonourType(kind) {
  // Add reads HonourType, which the initializer has set by now. Another kind leaves the list
  // empty.
  if (kind == LordhonourType::MilitaryCapability) GeneRewardListPower();
  if (kind == LordhonourType::CastleLevel) GeneRewardListCastleLv();
  HOTFIX_CONSTRUCTED(this, kind);
}

int LordhonourDataList::Count() const {
  HOTFIX(this);
  return int(HonourLst.size());
}

LordhonourDataList::Milestone LordhonourDataList::Item(int index) const {
  HOTFIX(this, index);
  // With 5 milestones, 0 to 4 give one; -1 and 5 give null.
  return index >= 0 && index < Count() ? HonourLst[index] : nullptr;
}

void LordhonourDataList::GeneRewardListCastleLv() {
  HOTFIX(this);
  HonourLst.clear();
  HonourDataDic.clear();
  for (auto& row : TableDataMgr::GetTable<CastleLvRewardTable>()->GetAllData())
    Add(row->id(), row->level(), row->reward());
}

void LordhonourDataList::GeneRewardListPower() {
  HOTFIX(this);
  HonourLst.clear();
  HonourDataDic.clear();
  for (auto& row : TableDataMgr::GetTable<PowerReward7dayTable>()->GetAllData())
    Add(row->id(), row->power(), row->reward());
}

void LordhonourDataList::Add(int id, int goal, const PB::Table::ItemList& reward) {
  HOTFIX(this, id, goal, reward);
  const auto milestone = std::make_shared<LordhonourData>();
  // GeneQuantity chooses by this what it measures.
  milestone->HonourType = HonourType;
  if (reward.items().empty()) {
    Debuger::LogWarning(Format("Lord honour: row {0} has no reward", id));
  } else {
    milestone->CfgId = id;
    milestone->GoalQuantity = goal;
    milestone->AwardItems = reward.items();
  }
  // Added even without a reward: leaving the row out would shift the later milestones against the
  // server's list.
  HonourLst.push_back(milestone);
  // emplace keeps the first entry of an id, so of several rows without rewards, which share id 0,
  // only the first is found here.
  HonourDataDic.emplace(milestone->CfgId, milestone);
}

void LordhonourDataList::DefaultState() {
  HOTFIX(this);
  for (auto& milestone : HonourLst) milestone->DefaultState();
}

void LordhonourDataList::GenePerQuatity() {
  HOTFIX(this);
  for (auto& milestone : HonourLst) milestone->GeneQuantity();
}

void LordhonourDataList::UpdateLstData(const LordhonourVO& vo) {
  HOTFIX(this, vo);
  // Stops at the shorter list: with 7 states for 5 milestones the last 2 states are ignored, and
  // with 3 states the last 2 milestones keep what they had.
  for (size_t i = 0; i < vo.VoLst.size() && i < HonourLst.size(); ++i) {
    HonourLst[i]->UpdateLordhonourData(vo.VoLst[i]);
    HonourLst[i]->GeneQuantity();
  }
}

// ---- both ----

KORV_FILLS(LordhonourDataMgr, Init)

void LordhonourDataMgr::Init() {
  HOTFIX(this);
  CastleLvDatas = std::make_shared<LordhonourDataList>(LordhonourType::CastleLevel);
  MilitaryCapabilityDatas = std::make_shared<LordhonourDataList>(LordhonourType::MilitaryCapability);
}

std::shared_ptr<LordhonourDataList> LordhonourDataMgr::ListOf(int type) const {
  HOTFIX(this, type);
  // 4 gives the castle's list and 3 the one for power. Before Init both are null.
  if (LordhonourType(type) == LordhonourType::CastleLevel) return CastleLvDatas;
  return LordhonourType(type) == LordhonourType::MilitaryCapability ? MilitaryCapabilityDatas : nullptr;
}

}  // namespace KorvGame
