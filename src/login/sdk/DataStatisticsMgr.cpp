/*
 * Passes a handful of game moments on to the outside statistics services. Init gathers the sinks,
 * and after that the reporting calls name a method of IDataStatistics and let TellAll call it on
 * each sink in turn. Before Init the list is empty and reports go nowhere.
 */
#include "login/sdk/DataStatisticsMgr.h"

#include "login/sdk/AppsFlyerMgr.h"
#include "login/sdk/FacebookMgr.h"
#include "state/UserDataMgr.h"

namespace KorvGame {
namespace {

struct Sinks : Singleton<Sinks> {
  // Init appends without looking for duplicates, so a second Init would make each sink hear
  // everything twice.
  std::vector<std::shared_ptr<IDataStatistics>> _sdks;
};

// The method's parameter types and the values' types are deduced apart, so a plain character
// constant can be given where the method takes a std::string.
template <class... P, class... A>
void TellAll(void (IDataStatistics::*event)(P...), const A&... values) {
  for (auto& sdk : Sinks::Instance()->_sdks) (sdk.get()->*event)(values...);
}

}  // namespace

void DataStatisticsMgr::Init() {
  HOTFIX();
  // A null instance is left out here because TellAll calls its sinks untested. It isn't looked for
  // again, so the SDK instances have to exist before Init.
  for (std::shared_ptr<IDataStatistics> sdk :
       std::initializer_list<std::shared_ptr<IDataStatistics>>{FacebookMgr::Instance(), AppsFlyerMgr::Instance()})
    if (sdk) Sinks::Instance()->_sdks.push_back(sdk);
}

void DataStatisticsMgr::UserRegister() {
  HOTFIX();
  TellAll(&IDataStatistics::CompletedRegistration, DataStatisticsConst::Registration);
}
void DataStatisticsMgr::SetPlayerInfo() {
  HOTFIX();
  TellAll(&IDataStatistics::SetPlayerInfo, std::to_string(UserDataMgr::Instance()->UserID()));
}
void DataStatisticsMgr::OnEnterCityScene() {
  HOTFIX();
  TellAll(&IDataStatistics::OnEnterCityScene, DataStatisticsConst::EnterCity);
}
void DataStatisticsMgr::OnCastleLevelUp(int castleLv) {
  HOTFIX(castleLv);
  TellAll(&IDataStatistics::OnCastleLevelUp, castleLv);
}
void DataStatisticsMgr::OnGuideCompleted(int guideID) {
  HOTFIX(guideID);
  TellAll(&IDataStatistics::OnGuideCompleted, guideID);
}
// Purchases of the publisher's own channel are tests.
void DataStatisticsMgr::OnChargeSuccess(const ChargeInfo& info) {
  HOTFIX(info);
  if (SDKMgr::Channel() != ChannelType::Ostrel) TellAll(&IDataStatistics::OnChargeSuccess, info);
}

ChargeInfo DataStatisticsMgr::InitSdkData(const std::string& orderID, int payID, float price) {
  HOTFIX(orderID, payID, price);
  // The values follow the order of ChargeInfo's fields. The currency is fixed, so the price has to
  // be in US dollars.
  return {orderID, payID, price, "USD", SDKMgr::Channel()};
}

}  // namespace KorvGame
