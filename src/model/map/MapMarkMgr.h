#pragma once
// The places that the player has marked on the map, and the jump to a place that any window names.

#include <array>

#include "core/PlayerStore.h"
#include "core/Proxy.h"
#include "model/map/MapMarkPublic.h"
#include "protocol/MapFeatures.pb.h"
#include "ui/LoopDataHolder.h"

namespace KorvGame {

// The tabs of the list; but for All and None they are a mark's type.
enum class MapMarkTab { All = 0, Important = 1, Friend = 2, Enemy = 3, None = 4 };

struct MapMarkItemVO : LoopDataBase {
  PB::Proto::MapLabel Info;
};

// The marks as the server has told them, the newest first.
class MapMarkDataCenter : public PlayerStore<MapMarkDataCenter> {
 public:
  using List = LoopDataHolder<MapMarkItemVO>::List;
  static constexpr int MaxCollectionNum = 100;

  bool bInit = false, netInit = false;  // since a connection was made; since the server's list came

  void Init();
  void ClearData();
  const List& GetDataList() const;
  std::optional<List> GetDataList(int type) const;  // 0: all; none for what is no tab
  void NetMarkListInit(const PB::Proto::FetchMarkResp& resp);
  bool AddNewMark(const PB::Proto::MarkLocationResp& resp);  // false when there are too many
  void DeleteMark(const PB::Proto::DeleteMarkResp& resp);
  void PrintTest() const;

 private:
  void Prepend(const PB::Proto::MapLabel& mark);
  List dataList;
};

// Holds the marks that the list shows now.
class MapMarkMgr : public PlayerStore<MapMarkMgr>, public LoopDataHolder<MapMarkItemVO> {
 public:
  void Init();
  void DeleteSelectedMails();  // asks even when none is ticked
  void OnPosLabelEVent(const PB::Proto::Position* posData);
  void OnPosLabelEVent(const PB::Proto::Position& posData);
};

class MapMarkProxy : public BaseProxy<MapMarkProxy> {
 public:
  void OnRegister() override;
  void SendFetchMarkReq();
  void SendMarkLocationReq(const PB::Proto::MapLabel& info);
  void SendMarkLocationReq(const std::string& name, int type, float x, float y);
  void SendDeleteMarkReq(const std::vector<PB::Proto::Position>& poses);
  void SendDeleteMarkReq(const std::vector<Vec2>& tiles);

 private:
  void HandleFetchMarkResp(const PB::Proto::FetchMarkResp& resp);
  void HandleMarkLocationResp(const PB::Proto::MarkLocationResp& resp);
  void HandleDeleteMarkResp(const PB::Proto::DeleteMarkResp& resp);
};

}  // namespace KorvGame
