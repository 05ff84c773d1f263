#pragma once
// What the server last said of each building, by its position: an update that says otherwise is worth a notice.

#include <google/protobuf/repeated_field.h>

#include <unordered_map>

#include "core/PlayerStore.h"

namespace KorvGame {
namespace PB::Proto {
class BuildInfo;
}

class SystemTipsDataMgr : public PlayerStore<SystemTipsDataMgr> {
 public:
  // Whether the last request to train, or to research, asked to have it done at once. Their services write and read it.
  bool isTrainSoldierAtOnce = false, isResearchTechAtOnce = false;

  // The levels of all buildings, on entering the game.
  void InitBuildLevelDic(const google::protobuf::RepeatedPtrField<PB::Proto::BuildInfo>& list);

  void UpdateSoldierDicData(int id, int cfgID);  // who is trained there
  void UpdateTechDicData(int id, int cfgID);     // what is researched there
  void UpdateStateDicData(int id, int state);
  void UpdateLevelDicData(int id, int level);
  int GetSoldierDicData(int id) const;
  int GetTechDicData(int id) const;
  int GetStateDicData(int id) const;
  int GetLevelDicData(int id) const;  // 10000 for a building that is not known
  void RemoveSoldierDicData(int id);
  void RemoveTechDicData(int id);
  bool IsKeyExsitInStateDic(int id) const;
  bool IsKeyExsitInLevelDic(int id) const;
  bool IsSoldierBuildType(int type) const;
  bool IsResearchBuildType(int type) const;

 private:
  std::unordered_map<int, int> buildStateDic, buildLevelDic, soldierDic, techDic;
};

}  // namespace KorvGame
