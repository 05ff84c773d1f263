#pragma once
// Tells about one building: its attributes as the server reckons them, the table of its levels, and how to be rid of
// it.

#include "city/construction/BuildingDetailWindow.h"
#include "model/city/CityEntityVO.h"
#include "protocol/City.pb.h"

namespace KorvGame {

namespace PB::Table {
class BuildLvPB;
class BuildPB;
}  // namespace PB::Table
using PB::Table::BuildLvPB, PB::Table::BuildPB;

class MoreInfoBuilder;

class DetailMediator : public BaseMediator<DetailMediator, UIBase> {
 public:
  DetailMediator();

 private:
  using Attributes = std::vector<std::pair<std::string, int>>;  // index and value
  using Texts = std::vector<std::pair<std::string, std::string>>;

  void HandleShowDetail(const CityEntityVOPtr& vo);
  void HandleQueryBuildAttr(const PB::Proto::BuildAttributeResp& resp);
  void HandleShowMoreInfo(const BuildingVOPtr& building);

  BuildOperationType OperationOf(const BuildInfo& info, const BuildPB& kind) const;
  bool AddAttributes(BuildingDetailBuilder& builder, const BuildLvPB& level, const PB::Proto::BuildAttributeResp& resp);
  void ShowMoreInfoWin();
  bool AddLevelRow(MoreInfoBuilder& table, int lv, size_t extraTexts);
  static Attributes GetBasicAttributes(const BuildLvPB& level, const std::string& column);
  static Texts GetMoreDescribes(const BuildLvPB& level);

  void OnBack();
  void OnRemoveBuilding();
  void OnDismantle();
  void ShowCancelUpgrade();

  BuildingVOPtr _building;
};

}  // namespace KorvGame
