#pragma once
// The search for a monster, a camp or a field near the player's castle.

#include <map>
#include <optional>

#include "core/PlayerStore.h"
#include "core/Proxy.h"
#include "engine/Math.h"

namespace KorvGame {

namespace PB::Proto {
class FindEntityResp;
}

// What was found. The first tile is the one to show.
struct FoundEntityVO {
  std::vector<Vec2> positions;
};

namespace NotifyPublic {
inline constexpr Notice<FoundEntityVO> QUERY_FIND_ENTITY_RESP{"QUERY_FIND_ENTITY_RESP"};
inline constexpr Notice<> COULD_NOT_FIND{"COULD_NOT_FIND"};
}  // namespace NotifyPublic

// Knows what may be looked for, and steps through what was found while the player keeps searching.
class SearchWorldDataMgr : public PlayerStore<SearchWorldDataMgr> {
 public:
  // Monsters, camps, and the fields of food, wood, iron and silver.
  enum class SearchType { YeWaiDiBing = 0, YeManRenYingDi, NongTian, FaMuChang, TieKuangChang, YingKuangChang };
  using Grades = std::map<SearchType, int>;
  static constexpr int OneSearchTimeInterval = 10;  // seconds within which a search continues the one before

  SearchWorldDataMgr();

  bool oneTimeSearch = false;  // the last one continued another
  int KillMonsterMaxLv = GetKillMonsterMaxLv();
  std::optional<double> lastSearchTime;  // by the device's clock
  SearchType lastChosenType = SearchType::YeWaiDiBing;
  int lastChosenLevel = 0;  // 0: none yet

  // The highest level of each kind that the player's castle allows; 0 or less: none at all.
  std::optional<Grades> GetSearchTypeGrades();
  int GetSearchTypeMaxLvl(SearchType type) const;                  // as of the last of those; else -1
  static int GetCfgIdBySearchTypeAndLvl(SearchType type, int lv);  // a WorldPB row, or -1
  static int GetKillMonsterMaxLv();

  void UpdateSearchTime();  // with every search that is sent
  FoundEntityVO GetOneTimeSearchVO(FoundEntityVO voOrig);
  bool FindNew(const std::vector<Vec2>& positions, Vec2& newPos) const;
  void AddToLastFoundXY(Vec2 pos);

 private:
  std::optional<FoundEntityVO> lastSearchVO;
  std::vector<Vec2> lastFoundEntityXY;  // shown since he began to search
  Grades searchTypeGradeInfo;
};

class SearchWorldProxy : public BaseProxy<SearchWorldProxy> {
 public:
  void OnRegister() override;
  void SendFindEntityReq(int cfgId);

 private:
  void HandleFindEntityResp(const PB::Proto::FindEntityResp& resp);
};

}  // namespace KorvGame
