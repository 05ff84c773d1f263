#pragma once
// The one door through which public messages enter the store, and through which places and reports are shared.

#include <optional>
#include <vector>

#include "core/Mediator.h"
#include "engine/SceneObject.h"

namespace KorvGame {

namespace PB::Proto {
class ChannelHistoryResp;
class ChannelInfo;
class ChatPack;
class GetChannelUsersResp;
class Mail;
}  // namespace PB::Proto

class ChatMediator : public BaseMediator<ChatMediator, Component> {
 public:
  static constexpr double SharePosInterval = 60, ShareMailInterval = 60;  // seconds between two of a kind

  ChatMediator();
  void OnRecordResp(const PB::Proto::ChannelHistoryResp& resp);
  void OnTranslateSwitch();
  void AddLastOne(const PB::Proto::ChatPack& pack);
  void AddFirstOne(int channelId, const PB::Proto::ChatPack& pack);

 private:
  void OnNewMessages(const std::vector<PB::Proto::ChatPack>& packs);
  void OnChannelList(const std::vector<PB::Proto::ChannelInfo>& list);
  void OnMembers(const PB::Proto::GetChannelUsersResp& resp);
  void OnSharePos(const Vec2& tile);
  void OnShareFightReport(const PB::Proto::Mail& mail);
  void OnShareFightReportInWorld(const PB::Proto::Mail& mail);

  std::optional<double> _lastSharePosTime, _lastShareMailTime;  // real time
};

}  // namespace KorvGame
