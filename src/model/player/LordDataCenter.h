#pragma once
// What the lord's windows share: his attributes as last asked for. The rules of the game read those that the server
// pushes, see ServerDataMgr::GetHeroAttrByID.

#include <unordered_map>

#include "state/ServerDataMgr.h"

namespace KorvGame {

class LordDataCenter : public Singleton<LordDataCenter> {
 public:
  void UpdateHeroAttrDic(const Received<AttrKV>& kvLst);  // replaces them all
  bool GetHeroAttrByID(int id, int& val) const;

 private:
  std::unordered_map<int, int> heroAttrDic_;
};

}  // namespace KorvGame
