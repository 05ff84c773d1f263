/*
 * Supplies the building windows with their title bar, two marked-up label texts and a confirmation
 * box, which sends the demolition request only when the player agrees.
 */
#include "alliance/territory/TerritoryLooks.h"

#include "model/alliance/MapUnionProxy.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/BaseCalls.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"

namespace KorvGame {

KORV_BASE_CALL(UnionBuildingWindow, OnInit)
KORV_BASE_CALL(UnionBuildingWindow, OnPreClose)

void UnionBuildingWindow::OnInit() {
  HOTFIX(this);
  BindTitleBar("top/backBtn", "top/closeBtn");
}

// A rate of 2500 is divided to 0.25 and shown as 25%.
std::string GetBBCode(int rate) {
  HOTFIX(rate);
  return Format("[30D78B]{0:P0}[-]", float(rate) / 10000);
}

std::string AllianceTagOf(const UnionBuildingEntityVO& building) {
  HOTFIX(building);
  // The name is escaped because it goes into a label that reads markup. Without PlayerInfo the tag
  // is empty.
  return building.PlayerInfo ? GameExtensions::ToAllianceName(EscapeMarkup(building.PlayerInfo->union_name())) : "";
}

void AskToDismantle(int buildingID, const std::string& nameKey) {
  HOTFIX(buildingID, nameKey);
  UIMgr::Instance()
      ->MsgBox(StrUtil::FormatSafe(UIUtil::XLAT("Demolish_AllianceBuilding_Doublecheck"), UIUtil::XLAT(nameKey)))
      .OnConfirm([buildingID] { MapUnionProxy::Instance()->SendUnForceDestoryBuildReq(buildingID); });
}

}  // namespace KorvGame
