#pragma once
// One line in the list of what something needs first: a building's level, a price, a technology. It has a mark, and a
// button that helps as long as the demand isn't met. Put it into a list with use=UI/Common/DemandItem.
//
//   row->Get<DemandItem>()->InitView(DemandItemVO().SetIcon(...).SetDemand(...).SetIsEnough(true));

#include <string>

#include "config/BuildType.h"
#include "model/player/QuickBuyMsgBody.h"
#include "ui/UIBase.h"

namespace KorvGame {

namespace PB::Proto {
class Progress;
}

enum class DemandType {
  Build = 0,
  BuildRes = 1,  // shows the numbers; all others show Demand
  Tech = 2,
  TechRes = 3,
};

// What the button does.
enum class UpgradeFunction {
  Meet = 0,  // there is none
  UnMeet = 1,
  Jump = 2,          // leads to the building
  GetMore = 3,       // of the resource
  ResearchAcce = 4,  // hurries the running research
  GoldJump = 5,      // opens the gift shop
};

class DemandItemVO {
 public:
  std::string Icon;
  std::string Demand;  // in the player's language
  int OwnNum = 0, NeedNum = 0;
  int OriginalNum = 0;  // before a reduction
  bool IsReduce = false;
  bool IsEnough = false;
  int ItemSubType = 0;  // 0: a building; -1: a technology
  UpgradeFunction Function = UpgradeFunction::Meet;
  BuildType Type = BuildType::Null;                     // where Jump leads
  std::shared_ptr<const PB::Proto::Progress> progress;  // of the running research
  DemandType DeType = DemandType::Build;
  std::optional<MarketTriple> MarketInfo;

#define KORV_SETS(Name, field, Type_)      \
  DemandItemVO& Name(const Type_& value) { \
    HOTFIX(this, value);                   \
    field = value;                         \
    return *this;                          \
  }
  KORV_SETS(SetIcon, Icon, std::string)
  KORV_SETS(SetDemand, Demand, std::string)
  KORV_SETS(SetOwnNum, OwnNum, int)
  KORV_SETS(SetNeedNum, NeedNum, int)
  KORV_SETS(SetOriginalNum, OriginalNum, int)
  KORV_SETS(SetIsReduce, IsReduce, bool)
  KORV_SETS(SetIsEnough, IsEnough, bool)
  KORV_SETS(SetItemSubType, ItemSubType, int)
  KORV_SETS(SetFunction, Function, UpgradeFunction)
  KORV_SETS(SetBuildType, Type, BuildType)
  KORV_SETS(SetDemandType, DeType, DemandType)
  KORV_SETS(SetProgress, progress, std::shared_ptr<const PB::Proto::Progress>)
#undef KORV_SETS
  DemandItemVO& SetMarketInfo(int reason, int level, int productId) {
    HOTFIX(this, reason, level, productId);
    MarketInfo = {reason, level, productId};
    return *this;
  }
};

class DemandItem : public UIBase {
 public:
  void OnInit() override;
  virtual void OnFunctionButtonClick();
  virtual void InitView(const DemandItemVO& vo);

  Action FuncOverride;  // runs in place of what the button does

 protected:
  std::optional<DemandItemVO> _vo;
};

}  // namespace KorvGame
