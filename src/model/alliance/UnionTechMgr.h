#pragma once
// The alliance's research, and how long the player must wait before he donates again. Every state is the server's.

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "config/AllianceTables.h"
#include "model/player/SlotDataBase.h"
#include "protocol/UnionRecords.pb.h"
#include "protocol/UnionTypes.h"
#include "util/OrderedMap.h"
#include "util/Property.h"

namespace KorvGame {

// One technology. The row of a level tells how that level is reached.
class UnionTech : public SlotDataBase {
 public:
  using LevelRow = std::shared_ptr<const UnionTechLevelPB>;

  explicit UnionTech(const UnionTechTypePB& row);

  int TechID = 0, CurLevel = 0, CurExp = 0;
  std::vector<PB::Proto::DonateInfo> DonateList;
  UnionTechState state = UnionTechState::NotOpen;
  std::optional<PB::Proto::Progress> progress;  // of the upgrade
  std::string NameKey, DescKey;

  std::string Name() const override;
  std::string Desc() const override;
  void Decode(const UnionTechTypePB& row);
  void UpdateData(const PB::Proto::UnionTechInfo* info);

  // The level rows are none at the top level.
  std::shared_ptr<const UnionTechTypePB> GetCfgTypeData() const;
  LevelRow GetCfgLevelData(int level) const;  // of the step after that level
  LevelRow GetNextLvCfgData() const;
  LevelRow GetCurLvCfgData() const;

  int FullExp() const;
  PB::Table::AddAttributeField Attr() const;  // the bonus at the current level
  int OpenCondition() const;
  std::vector<int> DonateTechCondition() const;
  int DonateUnionLvCondition() const;
  std::string UnlockDesc() const;

 private:
  LevelRow RowOfLevel(int level, bool isExpected = false) const;
};
using UnionTechPtr = std::shared_ptr<UnionTech>;

// Lives in UnionDataMgr.
class UnionTechMgr {
  KORV_STORED(int, DonateBeginTime);
  KORV_STORED(int, DonateEndTime);
  KORV_STORED(int, DonateLimitTime);
  KORV_STORED(int, RecommendTechId);

 public:
  void Init();  // reads the tables, once after each Clear
  void Clear();

  bool CanDonate() const;
  UnionTechPtr GetTech(int techId) const;
  const std::vector<int>* GetTechDependency(int techID) const;  // its parents, or none
  std::vector<UnionTechPtr> GetTechesByTree(int tree) const;
  int UpgradingTechId() const;
  std::string GetLockedDependency(int techID) const;  // the name of a parent that isn't at its top yet

  // Stops at the first technology that it doesn't know.
  void UpdateAllTechData(const google::protobuf::RepeatedPtrField<PB::Proto::UnionTechInfo>& infos);
  void UpdateOneTechData(const PB::Proto::UnionTechInfo* info);
  void UpdateDonateTime(int begin, int end, bool can);

  bool HasUPgradePermission() const;
  void SendUpgrade(int techId);

 private:
  void DecodeConfigData();
  void ReadTechDependency();

  bool bInit = false, serverCanDonate = true;
  OrderedMap<int, UnionTechPtr> teches;
  OrderedMap<int, std::vector<int>> techDependency;
};

}  // namespace KorvGame
