/*
 * Builds the lookup from an activity's number to the text of the notice that opens it. A number
 * without a row, such as ActMagic, has no entry, so a lookup must allow for that.
 */
#include "model/events/ActivityType.h"

#include "core/NotifyPublic.h"
#include "model/events/ActivityNotifyPublic.h"

namespace KorvGame {

// The lambda runs once, while this unit's statics are set up. Static initialisers in other units
// can't count on the map being filled.
const OrderedMap<int, std::string> ActivityMsgMap::MsgDic = [] {
  namespace N = ActivityNotifyPublic;
  // NoticeName leaves out the payload types, which lets notices with different payloads share one
  // array.
  const std::pair<int, NoticeName> openers[] = {
      {ActivityType::GoldAct, N::SHOW_GOLD_ACTIVITY_WIN},
      {ActivityType::SignIn7Days, N::ShowAccumulativeSignWnd},
      {ActivityType::PowerReward7Day, N::RequestMilitaryCapabilityLst},
      {ActivityType::CastleLvReward, N::RequestCastleLvLst},
      {ActivityType::ExchangeGift, NotifyPublic::OPEN_CDKEY},
      {ActivityType::ToFacebook, NotifyPublic::TO_FACEBOOK},
      {ActivityType::ActSeven, N::OpenRoad7DayWnd},
      {ActivityType::ActPveRank, NotifyPublic::GoToPVEStage},
      {ActivityType::ActResTower, N::OpenResTowerActEntry},
      {ActivityType::ActAccCost, N::ShowAccumulationCostWnd},
      {ActivityType::ShareActivity, N::ShowShareActivityWnd},
      {ActivityType::LoopExchange, N::ShowExchangeActivityWnd},
      {ActivityType::ChristmasSevenDay, N::ShowChristmasActivityWnd},
      {ActivityType::LuckyDrawActivity, N::ShowLuckyDrawActivityWnd},
  };
  OrderedMap<int, std::string> all;
  for (auto& [id, notice] : openers) all.Set(id, std::string(notice.name));
  return all;
}();

}  // namespace KorvGame
