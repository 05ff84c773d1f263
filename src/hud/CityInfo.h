/*
 * Holds the city's figures in four records and declares what fetches and shows them. CityInfoProxy
 * sends the requests, CityInfoDataCenter turns the answers into records, and each panel reads one
 * record in OnUpdateItem. CityInfoItemBase does the shared work: it writes titles and row names
 * once and listens for updates while the panel is enabled.
 */
#pragma once
// The whole city in figures: what it yields, its troops, its workers, its power. Each of the window's four panels shows
// one kind, and follows it while it is open.

#include "core/NotifyPublic.h"
#include "core/PlayerStore.h"
#include "core/Proxy.h"
#include "ui/UIBase.h"

namespace KorvGame {

namespace PB::Proto {
// Enough for the references below; the full message is needed only where its fields are read.
class CityTotalInfoResp;
}

struct CityInfoProduceVO {  // an hour
  int FoodSpeed = 0, WoodSpeed = 0, StoneSpeed = 0, IronSpeed = 0;
};
// Filled by position in the .cpp, like the worker and power records below: a member moved or added
// in the middle must move there as well.
struct CityInfoTroopVO {
  int TotalTroops = 0, CityTroops = 0, CityTrap = 0, CityHurtSoldier = 0;
};
struct CityInfoWorkerVO {
  int TotalWorker = 0, IdleWorker = 0, ProductionWorker = 0;
};
struct CityInfoPowerVO {
  int TotalPower = 0, BuildPower = 0, ResearchPower = 0, TroopPower = 0;
};

// The records are open to all, and writing to one tells nobody. UpdateCityInfoResp sends the
// notice itself; after a single UpdateWorkerVO or UpdatePowerVO the caller has to.
class CityInfoDataCenter : public PlayerStore<CityInfoDataCenter> {
 public:
  CityInfoProduceVO ProduceVO;
  CityInfoTroopVO TroopVO;
  CityInfoWorkerVO WorkerVO;
  CityInfoPowerVO PowerVO;

  void UpdateCityInfoResp(const PB::Proto::CityTotalInfoResp& resp);
  void UpdateTroopVO(const PB::Proto::CityTotalInfoResp& resp);
  void UpdateProduceVO(const PB::Proto::CityTotalInfoResp& resp);  // what isn't named stays
  void UpdateWorkerVO();
  void UpdatePowerVO();
};

// The answers take two ways: the city's figures come back to the handler here, the attributes are
// asked for through HeroProxy and noticed by the window's mediator.
class CityInfoProxy : public BaseProxy<CityInfoProxy> {
 public:
  void OnRegister() override;
  void SendCityBasicInfoReq();
  void QueryNeededAttr();

 private:
  void HandleCityBasicInfoResp(const PB::Proto::CityTotalInfoResp& resp);
};

class CityInfoMainWindow : public Mediated<UIFullScreen> {
 public:
  static constexpr std::string_view CloseButton = "Top/CloseButton", NameLabel = "Top/NameLabel";
  void OnInit() override;
};

class CityInfoItemBase : public UIBase {
 public:
  // Where the labels sit within the panel; a label moved or renamed there needs its path changed
  // here.
  static constexpr std::string_view TitleLabel = "Title/Label", ItemName1 = "Item1/NameLabel",
                                    ItemName2 = "Item2/NameLabel", ItemName3 = "Item3/NameLabel",
                                    ItemName4 = "Item4/NameLabel", ItemValue1 = "Item1/ValueLabel",
                                    ItemValue2 = "Item2/ValueLabel", ItemValue3 = "Item3/ValueLabel",
                                    ItemValue4 = "Item4/ValueLabel";
  void OnInit() override;
  void Enabled() override;
  void Disabled() override;
  // Runs at each notice while the panel is enabled, and should read the store afresh each time.
  virtual void OnUpdateItem() = 0;

 protected:
  struct Row {
    // The path of the label to write to; what it shows is number.
    std::string_view value;
    int number;
    const char* unit = "";
  };
  CityInfoItemBase(const char* title, std::initializer_list<const char*> names) : title_(title), names_(names) {
    HOTFIX_CONSTRUCTED(this, title, names);
  }
  void SetTitle(const char* key);
  void ShowValues(std::initializer_list<Row> rows);

 private:
  const char* title_;
  // Pointers and not copies, as with title_, so the texts must outlive the panel. String literals
  // do.
  std::vector<const char*> names_;  // of the rows, in order
};

class CityInfoProductionItem : public CityInfoItemBase {
 public:
  static constexpr std::string_view FoodLabel = "ContainerRes/Food/Label", WoodLabel = "ContainerRes/Wood/Label",
                                    StoneLabel = "ContainerRes/Stone/Label", IronLabel = "ContainerRes/Iron/Label";
  CityInfoProductionItem();
  void OnUpdateItem() override;
};
class CityInfoTroopItem : public CityInfoItemBase {
 public:
  CityInfoTroopItem();
  void OnUpdateItem() override;
};
class CityInfoWorkerItem : public CityInfoItemBase {
 public:
  CityInfoWorkerItem();
  void OnUpdateItem() override;
};
class CityInfoPowerItem : public CityInfoItemBase {
 public:
  CityInfoPowerItem();
  void OnUpdateItem() override;
};

}  // namespace KorvGame
