#pragma once
// When each resource building began what it is producing now, by the server's clock. Kept while the player is away from
// his city, from login to login.

#include <google/protobuf/repeated_field.h>

#include <vector>

#include "core/PlayerStore.h"
#include "util/OrderedMap.h"

namespace KorvGame {

class CityEntity;
class CityEntityVO;
namespace PB::Proto {
class BuildInfo;
}

class ResFieldMgr : public PlayerStore<ResFieldMgr> {
 public:
  void InitData(const google::protobuf::RepeatedPtrField<PB::Proto::BuildInfo>& BuildInfoLst);
  void ReMatchData(const std::vector<CityEntity*>& CityEntities);  // with those that stand there now
  void UpdateData(const CityEntityVO& VO);
  void UpdateDataAsNow(const std::vector<int>& ServerIDS);
  void RemoveData(const CityEntityVO& VO);
  bool ContainsData(const CityEntityVO& VO) const;
  int GetLastInterval(int ServerID) const;  // seconds since then

 private:
  OrderedMap<int, int> Dict;
};

}  // namespace KorvGame
