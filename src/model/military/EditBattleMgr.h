#pragma once
// The three troop presets as the server keeps them, and the one that is being edited.

#include <map>

#include "core/PlayerStore.h"
#include "model/military/TroopsInfo.h"
#include "protocol/March.pb.h"

namespace KorvGame {

struct EditBattleConst {
  static constexpr int KeyNone = 0, KeyFirst = 1, KeySecond = 2, KeyThird = 3;
};

class EditBattleMgr : public PlayerStore<EditBattleMgr> {
 public:
  std::map<int, PB::Proto::EditBattleInfo> SoldiersDict;
  int CurState = EditBattleConst::KeyNone;  // the one that is edited, or applied in the march window
  bool IsLionSelected = false;              // in the one that is edited
  std::map<int, int> MarchDict;             // the applied one: amounts by soldier row

  PB::Proto::EditBattleInfo GetEBInfoByID(int id) const;  // an empty one when the server never sent it
  std::map<int, SoldierInfo> GetLookUpDict(int id) const;
  bool GetLionByGroupID(int id) const;
  std::string GetArmyNameByID(int id) const;
  static bool CheckSoldierType(int type);  // such soldiers march

  // ---- editing ----
  void UpdateCacheSoldier();  // the rows are the city's soldiers as they are now
  void RefreshCtrlDict(int id);
  std::vector<MarchSoldierTypeInfo> GetGroup() const;
  MarchSoliderInfoVOPtr GetSoldier(int id) const;  // never none
  std::vector<MarchSoliderInfoVOPtr> SelSoldiers() const;
  int GetSelectedBut(int id) const;
  bool IsExceedMarchVol(int64_t amount) const;
  int MarchVolume() const;
  int LionVolumeAdd() const;
  int SoldierSelAmt() const;
  int64_t TotalFight() const;
  int WeightUpPlayerAdd() const;
  int WeightUpLionAdd() const;
  int64_t TotalLoad() const;

  // ---- applying ----
  void RefreshEBMarch();
  bool CheckMarchByID(int id) const;
  int GetMarchByID(int id) const;

 private:
  std::vector<SoldierInfo> mCacheInfos;
  MarchSoldierMap mControlDict;
};

}  // namespace KorvGame
