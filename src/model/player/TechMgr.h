#pragma once
// The player's research. Levels and states change only when the server tells them.

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/PlayerStore.h"
#include "model/player/Tech.h"
#include "protocol/CityRecords.pb.h"
#include "state/ServerDataMgr.h"
#include "util/OrderedMap.h"

namespace KorvGame {

namespace PB::Proto {
class TechTreeAllLvNumResp;
}  // namespace PB::Proto

class TechMgr : public PlayerStore<TechMgr> {
 public:
  // The trees in the order of the windows, and the language keys of their names.
  static constexpr std::array<int, 5> CfgTreeList{3, 2, 4, 5, 6};
  static constexpr std::array<const char*, 5> CfgTreeDescList{"Resources", "Development", "Defense", "Military",
                                                              "Medical"};

  void Init();
  void Clear();

  // ---- the university ----
  int GetResearBuildId() const;  // 0 without one
  // The technology that it works on, and its time; 0 and none.
  std::pair<int, std::shared_ptr<const Progress>> GetResearchingInfo() const;
  int ResearchingTechId() const;

  // ---- trees ----
  std::string GetTreeNameKey(int treeId) const;
  std::string GetTreeIcon(int treeId) const;
  std::vector<int> GetActiveTrees() const;
  bool IsTreeActive(int tree) const;
  void UpdateTechLvNumDic(const PB::Proto::TechTreeAllLvNumResp& resp);
  int GetTreeAllLevelNum(int tree) const;  // -1: of all trees

  // ---- technologies ----
  std::shared_ptr<Tech> GetTech(int techId) const;
  std::optional<int> GetCurLevel(int techId) const;
  std::vector<std::shared_ptr<Tech>> GetTechesByTree(int tree) const;
  void UpdateTechesData(const Received<PB::Proto::TechInfo>& techInfos);

 private:
  OrderedMap<int, std::shared_ptr<Tech>> _teches;
  std::map<int, int> _tech_lv_nums;
  bool _bInit = false;
};

}  // namespace KorvGame
