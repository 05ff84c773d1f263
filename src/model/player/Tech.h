#pragma once
// One technology: where the server says it stands, and what its rows say of the next level.

#include <memory>
#include <string>
#include <vector>

#include "config/LordTables.h"
#include "model/player/SlotDataBase.h"

namespace KorvGame {

namespace PB::Proto {
class Progress;
class TechInfo;
}  // namespace PB::Proto

enum class TechState { Unlock = 0, Normal = 1, Researching = 2, Full = 3 };  // Unlock: still locked

class Tech : public SlotDataBase {
 public:
  using LevelRow = std::shared_ptr<const TechLevelPB>;

  explicit Tech(const TechTypePB& cfg);
  void Decode(const TechTypePB& cfg);
  void UpdateData(const PB::Proto::TechInfo& techInfo);

  int TechID = 0, CurLevel = 0;
  TechState state = TechState::Unlock;
  std::shared_ptr<const PB::Proto::Progress> progress;  // while it is researched
  std::string NameKey, DescKey;

  std::string Name() const override;
  std::string Desc() const override;
  std::string GetLvString() const;

  std::shared_ptr<const TechTypePB> GetCfgTypeData() const;
  LevelRow GetCfgLevelData(int level) const;  // of the step from that level to the next
  LevelRow GetCurLvCfgData() const;
  LevelRow GetNextLvCfgData() const;

  // What it gives now.
  PB::Table::AddAttributeField Attr() const;
  int Power() const;

  // What the next level needs; nothing at the last.
  std::vector<int> UnlockNeedTech() const;  // technology x 100 + level
  std::string UnlockDesc() const;
  PB::Table::ItemList NeedItems() const;
  int NeedBuild() const;  // BuildLvPB
  std::vector<int> NeedPreTech() const;
  int NeedTime() const;  // as the client reckons; countdowns show the server's

 private:
  LevelRow RowOf(int level) const;
  LevelRow RowOrLog(int level) const;
};

}  // namespace KorvGame
