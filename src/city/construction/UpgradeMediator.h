#pragma once
// Constructions and upgrades: what a level needs, what it brings, how long it takes with so many workers, and what its
// instant end costs.

#include "model/city/BuildingVO.h"
#include "model/city/CityEntityVO.h"
#include "ui/WindowMediator.h"
#include "widgets/DemandItem.h"

namespace KorvGame {

namespace PB::Table {
class BuildLvPB;
class BuildPB;
class ItemField;
}  // namespace PB::Table
using PB::Table::BuildLvPB, PB::Table::BuildPB;

class UpgradeWindow;

struct UpgradeVO {
  BuildType Type = BuildType::Null;
  int ServerID = 0, PositionID = 0;
  std::string BuildName;  // language key
  int Level = 0;          // the one to reach
  bool IsLock = false;    // the castle is too low for a new building
  bool IsReduce = false;  // the city-building gift counts
  bool IsEnough = true, IsBuildEnough = true;
  bool IsItemEnough = true;                  // nothing is missing that gold can't replace
  int BuildValue = 0, BuildValueAssist = 0;  // work
  int BuildTime = 0, OriginalTime = 0;       // seconds; written by the window
  float NeedGold = 0, OriginalGold = 0;      // for what is missing
  float OwnGold = 0;
  BuildOperationType State = BuildOperationType::Null;
  std::vector<std::string> AttributeList;
  std::vector<DemandItemVO> DemandList;
  int WorkerMax = 0, WorkerMin = 0, WorkerBuildSpeed = 0;

  // How long so many workers take, and what it costs to have it at once. Before a reduction, and after it.
  struct Price {
    int OriginalTime, BuildTime, OriginalGold, Gold;
  };
  Price PriceWith(int workers) const;
};

class UpgradeMediator : public WindowMediator<UpgradeMediator, UpgradeWindow> {
 public:
  UpgradeMediator();

  static bool IsUnlockAttr(const std::string& name);
  static int GetSoldierTypeByFlag(const std::string& name);  // SoldierType

 private:
  void HandleShowUpgradeWindow(const BuildingVOPtr& building);
  void HandleWBShenJi(const CityEntityVOPtr& vo);
  void HandleHideUpgradeWindow();
  void HandleQueryHeroAttr();
  void HandleUpdateBuildInfo();
  void HandleError();
  void OnItemChangedEvent(int id, int count, int change);

  void OnBackBtnClick();
  void OnCloseBtnClick(bool isClose);
  void OnGoToBtnClick();
  void OnImmediatelyConstructClick(int workers);
  void OnImmediatelyUpgradeClick(int workers);
  void OnConfirmConstructClick(int workers);
  void OnConfirmUpgradeClick(int workers);

  CityEntityVOPtr SubjectOf(const BuildingVO& building) const;
  void InitViewData(const BuildingVO& building, const CityEntityVOPtr& subject);
  bool UpdateViewDate();
  void InitUpgradeVO();
  void InitDescription();
  void InitWorker();
  void DemandConstructBuild();
  void DemandUpgradeBuild();
  void AddBuildDemand(const BuildPB& kind, const BuildLvPB& look, int level, bool isEnough);
  void DemandItem(const google::protobuf::RepeatedPtrField<PB::Table::ItemField>& cost);
  void AddItemDemand(const PB::Table::ItemField& need);
  float DemandGold(int itemID, int64_t count) const;
  void SendBuildOperation(bool isAtOnce, int wokerNum);
  void Send(bool isAtOnce, int wokerNum);
  void CloseWindow();
  void CloseUpgrade(bool isCameraRollBack);

  CityEntityVOPtr entityVO;
  std::shared_ptr<UpgradeVO> upgradeVO;
};

}  // namespace KorvGame
