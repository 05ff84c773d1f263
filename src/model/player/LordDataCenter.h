#pragma once
// What the lord's windows share: his attributes as last asked for, and the name or portrait that is about to be sent.
// The rules of the game read the attributes that the server pushes, see ServerDataMgr::GetHeroAttrByID.

#include <string>
#include <unordered_map>
#include <vector>

#include "core/PlayerStore.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {

enum class propType { res = 1, develop = 2, military = 3, defend = 4 };  // AttributePB.Type

class LordDataCenter : public PlayerStore<LordDataCenter> {
 public:
  bool isLordChangeName = false, isLordChangeIcon = false;  // that window is open
  bool isOpenLordDetailWindow = false;                      // it opens with the next detail that arrives

  // ---- the attributes of his profile ----
  void InitAttrID();
  std::vector<int> GetAttrList(int type) const;  // propType
  const std::vector<int>& GetTotalList() const;
  void UpdateHeroAttrDic(const Received<AttrKV>& kvLst);  // replaces them all
  bool GetHeroAttrByID(int id, int& val) const;

  // ---- changes ----
  void UpdateLordName(const std::string& name);
  const std::string& GetLordName() const;
  void UpdateLordIconID(int id);
  int GetLordIconID() const;
  void UpdateChangeNameState(bool state);
  void UpdateChangeIconState(bool state);

 private:
  std::vector<int>* Group(int type);

  std::vector<int> resAttrIndexLst, developAttrIndexLst, militaryAttrIndexLst, defendAttrIndexLst, totalAttrList;
  std::string lordName;
  int lordIconID = 0;
  std::unordered_map<int, int> heroAttrDic;
};

}  // namespace KorvGame
