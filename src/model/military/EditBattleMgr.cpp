/*
 * Holds the troop presets and does the sums for editing or applying one. For editing,
 * UpdateCacheSoldier must come first, as RefreshCtrlDict builds its rows from that copy of the
 * city's soldiers and puts the saved amounts in. The getters and sums then read these rows.
 * Applying doesn't touch them: RefreshEBMarch copies the preset of CurState into MarchDict, where
 * the march lookups find it.
 */
#include "model/military/EditBattleMgr.h"

#include "config/AttrID.h"
#include "fsm/AIUtil.h"
#include "model/military/MapMarchDataCenter.h"
#include "model/player/LionDataCenter.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

PB::Proto::EditBattleInfo EditBattleMgr::GetEBInfoByID(int id) const {
  HOTFIX(this, id);
  if (const auto found = SoldiersDict.find(id); found != SoldiersDict.end()) return found->second;
  Debuger::LogError("EditBattleMgr GetSoldiersByID No Find ArmyID {0}", id);
  return {};
}

std::map<int, SoldierInfo> EditBattleMgr::GetLookUpDict(int id) const {
  HOTFIX(this, id);
  std::map<int, SoldierInfo> byKind;
  // Held in a local because GetEBInfoByID returns a copy, and the loop would otherwise run over
  // the soldiers of a temporary that is gone.
  const auto preset = GetEBInfoByID(id);
  // The first stack of a kind wins, and amounts aren't added up: 100 and then 50 of one kind give
  // 100.
  for (const SoldierInfo& stack : preset.soldiers())
    if (!byKind.emplace(stack.cfg_id(), stack).second)
      Debuger::LogError("EBSoldier Soldier Repeated {0}", stack.cfg_id());
  return byKind;
}

bool EditBattleMgr::GetLionByGroupID(int id) const {
  HOTFIX(this, id);
  return GetEBInfoByID(id).is_lion_march();
}

std::string EditBattleMgr::GetArmyNameByID(int id) const {
  HOTFIX(this, id);
  constexpr const char* keys[] = {"DefaultTroops_1", "DefaultTroops_2", "DefaultTroops_3"};
  if (id < EditBattleConst::KeyFirst || id > EditBattleConst::KeyThird) {
    Debuger::LogError("EditBattleMgr GetArmyNameByID ArmyID Invalid {0}", id);
    // Keeps the index below within the three keys, so a wrong id gets the third preset's name.
    id = EditBattleConst::KeyThird;
  }
  return UIUtil::XLAT(keys[id - 1], true, true);
}

bool EditBattleMgr::CheckSoldierType(int type) {
  HOTFIX(type);
  // Relies on the marching types standing in one unbroken run of SoldierType, from Cavalry to
  // Chariot.
  return type >= int(SoldierType::Cavalry) && type <= int(SoldierType::Chariot);
}

// ---- editing ----

void EditBattleMgr::UpdateCacheSoldier() {
  HOTFIX(this);
  mCacheInfos = Map::CopyOfCitySoldiers();
}

void EditBattleMgr::RefreshCtrlDict(int id) {
  HOTFIX(this, id);
  const auto saved = GetLookUpDict(id);
  std::vector<SoldierInfo> stacks;
  for (const SoldierInfo& stack : mCacheInfos) {
    // Kinds that the city has none of in this state get no row, even if the preset names them.
    if (stack.soldier_state() != SoldierInfo::FLAG || stack.num() < 1) continue;
    if (std::ranges::find(stacks, stack.cfg_id(), &SoldierInfo::cfg_id) == stacks.end())
      stacks.push_back(stack);
    else
      Debuger::LogError("EditBattleMgr mControlDict Flag Soldier ID Repeated {0}", stack.cfg_id());
  }
  mControlDict.Clear();
  for (auto& [row, kind] : Map::MarchingKindsOf(stacks)) {
    if (!CheckSoldierType(kind->Type)) continue;
    // The city may have fewer soldiers than when the preset was saved: 500 saved and 300 at hand
    // select 300.
    if (const auto found = saved.find(row); found != saved.end())
      kind->SelectNum = std::clamp(found->second.num(), 0, kind->TotolNum);
    mControlDict.Set(row, kind);
  }
}

std::vector<MarchSoldierTypeInfo> EditBattleMgr::GetGroup() const {
  HOTFIX(this);
  return MarchSoldierTotalInfo(mControlDict).SoldierTypeInfos;
}

// The row is shared with mControlDict, so a change to its SelectNum counts in the sums at once.
// The blank one for an unknown id belongs to no row, and changes to it have no effect here.
MarchSoliderInfoVOPtr EditBattleMgr::GetSoldier(int id) const {
  HOTFIX(this, id);
  if (const auto* found = mControlDict.Find(id)) return *found;
  Debuger::LogError("EditBattleMgr GetVOByID() No Find SoldierID {0}", id);
  return std::make_shared<MarchSoliderInfoVO>();
}

std::vector<MarchSoliderInfoVOPtr> EditBattleMgr::SelSoldiers() const {
  HOTFIX(this);
  std::vector<MarchSoliderInfoVOPtr> rows;
  for (auto& [id, kind] : mControlDict) rows.push_back(kind);
  return rows;
}

// What the other kinds take up: with 100, 200 and 50 selected, the second gets 350 - 200 = 150. An
// id without a row gets the full sum.
int EditBattleMgr::GetSelectedBut(int id) const {
  HOTFIX(this, id);
  const auto own = mControlDict.Get(id);
  return SoldierSelAmt() - (own ? own->SelectNum : 0);
}

bool EditBattleMgr::IsExceedMarchVol(int64_t amount) const {
  HOTFIX(this, amount);
  // An amount that just fills the volume doesn't exceed it.
  return MarchVolume() < amount;
}

int EditBattleMgr::MarchVolume() const {
  HOTFIX(this);
  return UserDataMgr::Instance()->GetHeroAttr(AttrID::ExpedQueueLimit) + (IsLionSelected ? LionVolumeAdd() : 0);
}

int EditBattleMgr::LionVolumeAdd() const {
  HOTFIX(this);
  return MapMarchDataCenter::Instance()->LionMarchSoliderNumBouns();
}

int EditBattleMgr::SoldierSelAmt() const {
  HOTFIX(this);
  int sum = 0;
  for (auto& [id, kind] : mControlDict) sum += kind->SelectNum;
  return sum;
}

int64_t EditBattleMgr::TotalFight() const {
  HOTFIX(this);
  int64_t sum = 0;
  // Widened before multiplying, since 30,000 times 100,000 soldiers is already more than an int
  // holds.
  for (auto& [id, kind] : mControlDict) sum += int64_t(kind->FightingCapcity) * kind->SelectNum;
  if (const auto lion = IsLionSelected ? LionDataCenter::Instance()->GetCurLion() : nullptr) sum += lion->Power;
  return sum;
}

int EditBattleMgr::WeightUpPlayerAdd() const {
  HOTFIX(this);
  return UserDataMgr::Instance()->GetHeroAttr(AttrID::WeightUp);
}

int EditBattleMgr::WeightUpLionAdd() const {
  HOTFIX(this);
  return MapMarchDataCenter::Instance()->WeightUpLionBonus();
}

// Unlike the march window, this rounds each soldier's load up.
int64_t EditBattleMgr::TotalLoad() const {
  HOTFIX(this);
  const int bonus = WeightUpPlayerAdd() + (IsLionSelected ? WeightUpLionAdd() : 0);
  const float factor = 1 + float(bonus) / DefaultConstantsValue::tenThousand;
  int64_t sum = 0;
  // A load of 11 with a factor of 1.25 is 13.75, so each soldier carries 14 and ten carry 140.
  for (auto& [id, kind] : mControlDict) sum += int64_t(std::ceil(float(kind->BearLoad) * factor)) * kind->SelectNum;
  return sum;
}

// ---- applying ----

void EditBattleMgr::RefreshEBMarch() {
  HOTFIX(this);
  // Kinds of the preset applied before must not remain. If CurState has no preset, MarchDict stays
  // empty.
  MarchDict.clear();
  const auto preset = GetEBInfoByID(CurState);
  for (const SoldierInfo& stack : preset.soldiers())
    if (!MarchDict.emplace(stack.cfg_id(), stack.num()).second)
      Debuger::LogError("EditBattleMgr RefreshEBMarch() cfg ID repeated {0}", stack.cfg_id());
}

bool EditBattleMgr::CheckMarchByID(int id) const {
  HOTFIX(this, id);
  return MarchDict.contains(id);
}

// An amount of 0 can also mean that the kind isn't in the preset, which CheckMarchByID tells
// apart.
int EditBattleMgr::GetMarchByID(int id) const {
  HOTFIX(this, id);
  return CheckMarchByID(id) ? MarchDict.at(id) : 0;
}

}  // namespace KorvGame
