#pragma once
// Who waits for the alliance's help, and which of the player's buildings could ask for it. A build id is a plot.

#include <memory>
#include <string>
#include <vector>

#include "core/PlayerStore.h"
#include "protocol/UnionRecords.pb.h"
#include "util/OrderedMap.h"

namespace KorvGame {

class UnionHelpDataMgr : public PlayerStore<UnionHelpDataMgr> {
 public:
  using Pack = std::shared_ptr<PB::Proto::UnionHelpPack>;
  static constexpr const char* helpStr = "help";

  std::vector<int> UnionHelpQualifyLst;
  OrderedMap<int, Pack> MyHelpInfoDic;
  OrderedMap<std::string, Pack> helpInfoDic;             // the others', as "1234help5": member and plot
  OrderedMap<int, std::vector<int>> UnionHelpMemberDic;  // everybody's plots, the player's too
  int userId = 0, buildId = 0;                           // of the last single help that was sent

  void Clear();

  void UpdateHelpQualifyData(int buildID);
  void RemoveHelpQualifyData(int buildID);
  bool CheckBuildHasHelpQualify(int buildID) const;

  void UpdateMyHelpInfoDic(const PB::Proto::UnionHelpPack& pack);
  void RemoveMyHelpInfoDic(int buildID);
  void UpdateHelpInfoDic(const PB::Proto::UnionHelpPack& pack);
  void RemoveHelpInfoDic(int userID, int buildID);
  void UpdateHelpMemberData(int userID, int buildID);
  void RemoveHelpMemberData(int userID, int buildID);
  bool CheckValidHelpMemberData() const;  // somebody else waits
  void ClearHelpInfoDic();
  void UpdateHelpMmeberIcon(int userID, int iconID);

  // The list: the player's own requests, then the others', the newest first. Rows count from 1.
  void SortUnionHelpDic();
  Pack GetMyHelpInfo(int index) const;
  Pack GetHelpInfo(int index) const;
};

}  // namespace KorvGame
