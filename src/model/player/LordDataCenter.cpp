#include "model/player/LordDataCenter.h"

namespace KorvGame {

void LordDataCenter::UpdateHeroAttrDic(const Received<AttrKV>& kvLst) {
  HOTFIX(this, kvLst);
  heroAttrDic_.clear();
  for (auto& pair : kvLst) heroAttrDic_[pair.id()] = pair.value();
}

bool LordDataCenter::GetHeroAttrByID(int id, int& val) const {
  HOTFIX(this, id, val);
  const auto found = heroAttrDic_.find(id);
  val = found == heroAttrDic_.end() ? 0 : found->second;
  return found != heroAttrDic_.end();
}

}  // namespace KorvGame
