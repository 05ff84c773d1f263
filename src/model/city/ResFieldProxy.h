#pragma once
// Farms, mines and their like. The server alone knows what they hold; the client counts along, so that the city can
// show when one is worth a harvest. Harvests and boosts go to the server from here.

#include <memory>

#include "config/BuildType.h"
#include "core/Proxy.h"
#include "util/OrderedMap.h"
#include "util/Property.h"

namespace KorvGame {

class CityEntityVO;
namespace PB {
namespace Proto {
class CollectResourceResp;
class UseItemOfGetBuffResp;
}  // namespace Proto
namespace Table {
class BuildLvPB;
}
}  // namespace PB

// What one of them does.
struct ResFieldData {
  int ID = 0;  // the building's number
  int positionID = 0;
  float CurProduction = 0;  // what waits there
  int ProduceResID = 0;     // an item
  float Max = 0;            // what it can hold
  float Speed = 0;          // an hour
  float RealSpeed = 0;      // a second
  int ProducePopulationVol = 0;
  int CurPopulation = 0;
};

// What a kind of them yields, and which attributes of a building tell how much.
struct ResFieldTypeAttr {
  int ProduceResItemID = 0, SpeedAttrID = 0, MaxAttrID = 0;
};

// Attributes that levels of buildings grant, by name.
struct AttrNameConst {
  static constexpr const char* ProducePopulationVol = "ProducePopulationVol";
  static constexpr const char* FoodSpeed = "FoodSpeed";
  static constexpr const char* WoodSpeed = "WoodSpeed";
  static constexpr const char* StoneSpeed = "StoneSpeed";
  static constexpr const char* IronSpeed = "IronSpeed";
  static constexpr const char* GoldSpeed = "GoldSpeed";
  static constexpr const char* TrainExpendDown = "TrainExpendDown";
  static constexpr const char* CureExpendDown = "CureExpendDown";
};

class ResFieldProxy : public BaseProxy<ResFieldProxy> {
 public:
  using DataPtr = std::shared_ptr<ResFieldData>;

  void OnRegister() override;

  // ---- counting along ----
  void ParseArgs();
  const OrderedMap<int, ResFieldTypeAttr>& AttrDic();  // by BuildType
  DataPtr CreateResFieldData(const CityEntityVO& vo);  // none for a building that produces nothing now
  void UpdateResFieldData();                           // all that stand in the city
  void AddModifyResInfo(const CityEntityVO& vo);
  void RemoveResInfo(const CityEntityVO& vo);
  void ResInc(int second);
  DataPtr GetResFieldData(int serverID) const;  // none
  int GetCurResFieldDispatchedTopLimit(const PB::Table::BuildLvPB& buildLvData) const;
  int GetBasicProduceSpeed(const PB::Table::BuildLvPB& lvdata) const;  // an hour, without workers; -1 for others

  // ---- harvests ----
  void SendResGainReq(const std::vector<int>& idLst);
  void CleanHarvestList(const std::vector<int>& IDLst);

  // ---- boosts: each kind has an item of its own; -1 without one ----
  KORV_STORED(int, BuildID, 70);
  KORV_STORED(BuildType, ResBuildType, BuildType::Sawmill);

 public:
  int GetResBuffItemIDByBuildType(int resBuildType);
  int GetResBuffItemCountByBuildType(int resBuildType);
  void SendUseBuffReq();  // for the building that was last set

 private:
  bool ParseAttr();
  void HandleResGainResp(const PB::Proto::CollectResourceResp& resp);
  void HandleUseBuffResp(const PB::Proto::UseItemOfGetBuffResp& resp);

  OrderedMap<int, DataPtr> dataDic;  // by the building's number
  OrderedMap<int, ResFieldTypeAttr> mAttrDic;
  float ResFieldNotifyThreshold = 0;  // how full one is when it asks for a harvest
};

}  // namespace KorvGame
