#pragma once

#include "engine/Math.h"
#include "login/GameServerMgr.h"
#include "util/Singleton.h"

namespace KorvGame {

struct GlobalWorldMapConst {
  static constexpr const char* GlobalWorldMap = "Prefabs/Scene/GlobalWorldMap/GlobalWorldMap";
  static constexpr const char* GlobalWorldKing = "Prefabs/Scene/GlobalWorldMap/King";  // and his number
  static constexpr const char* GlobalWorldMapKingHUD = "Prefabs/Scene/GlobalWorldMap/KingHUD";
  static constexpr float MapOffset = 1.6f;  // from one kingdom to the next
};

// One kingdom on the map of all.
struct GlobalWorldMapVO {
  GlobalWorldMapVO(const GameServerInfo& server, int listed);

  int ServerID, KingdomID;
  std::string KingdomName, KingName;
  bool IsSelf;
  bool IsShowLineU = false, IsShowLineD = false, IsShowLineL = false, IsShowLineR = false;  // its borders
  int ResID = 0;                                                                            // its king's figure
  Vec2 Position;
};

// The kingdoms that the login service last listed.
class GlobalWorldMapDataMgr : public Singleton<GlobalWorldMapDataMgr> {
 public:
  using VOPtr = std::shared_ptr<const GlobalWorldMapVO>;

  int MapSize = 0;  // how often the ground's picture stands along a side

  void UpdateData(const GameServerMgr::ServerList& list);
  const std::map<int, VOPtr>& GetData() const;
  VOPtr GetGlobalWorldMapVO(int serverID) const;
  VOPtr GetMyselfVO() const;

 private:
  std::map<int, VOPtr> _dict;
};

}  // namespace KorvGame
