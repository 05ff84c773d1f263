#pragma once
// The player's lions during one login, and the skins of their characters.

#include <memory>
#include <string>

#include "core/PlayerStore.h"
#include "engine/Canvas.h"
#include "model/player/LionData.h"
#include "state/ServerDataMgr.h"
#include "util/OrderedMap.h"

namespace KorvGame {

namespace PB::Proto {
class LionInfo;
class LionInfoChangePush;
class LionSkillInfoChangePush;
class LionUpgradeSkillRsp;
}  // namespace PB::Proto

class LionDataCenter : public PlayerStore<LionDataCenter> {
 public:
  Callbacks<int> OnLionLocationChange, OnLionCharacterChange;
  int CurLionId = 0;
  OrderedMap<int, std::shared_ptr<Texture>> textureDic;  // by character

  void Init();
  void Clear();

  std::shared_ptr<LionData> GetCurLion() const;
  std::shared_ptr<LionData> GetLion(int id) const;
  std::shared_ptr<Texture> CurLionTexture() const;         // none: it looks as its model came
  int GetCurLionAttr(const std::string& attribute) const;  // 0 without a lion
  bool CanLionMarch() const;
  bool HasLearntAll() const;                                // no food teaches the lion any more
  int ConvertRealCostValueWhenUpgradeSkill(int src) const;  // after the throne's cut

  void InitLionData(const Received<PB::Proto::LionInfo>& list);  // only the first of a login counts
  void UpdateLionData(const PB::Proto::LionInfoChangePush& push);
  void UpdateLionSkill(const PB::Proto::LionSkillInfoChangePush& push);
  void UpdateSkill(const PB::Proto::LionUpgradeSkillRsp& resp);
  void UpdateLionName(int lionId, const std::string& name);

 private:
  void LoadTexture();

  bool bInit = false, netInit = false;
  OrderedMap<int, std::shared_ptr<LionData>> lionMap;
};

}  // namespace KorvGame
