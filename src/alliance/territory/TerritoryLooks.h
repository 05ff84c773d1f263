#pragma once
// What the windows of an alliance's buildings and mines have in common.

#include "model/map/MapEntityVO.h"
#include "ui/UIBase.h"

namespace KorvGame {

// Back, close and the word that it closes. Its bar is the node "top".
class UnionBuildingWindow : public Mediated<UIFullScreen> {
 public:
  void OnInit() override;
};

std::string GetBBCode(int rate);                                   // ten-thousandths as a green percentage
std::string AllianceTagOf(const UnionBuildingEntityVO& building);  // "(ABC)", for a label
void AskToDismantle(int buildingID, const std::string& nameKey);

}  // namespace KorvGame
