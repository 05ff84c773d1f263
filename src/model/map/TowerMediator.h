#pragma once
// The watch tower: who is marching on the player, and the alarm that tells him.

#include "core/LoadTicket.h"
#include "core/Mediator.h"
#include "core/Proxy.h"
#include "protocol/MapFeatures.pb.h"

namespace KorvGame {

using PB::Proto::WarnPlayer;

namespace NotifyPublic {
inline constexpr Notice<WarnPlayer> SHOW_TOWER_ARMY_DETAIL{"show_tower_army_detail"};
inline constexpr Notice<WarnPlayer> SHOW_TOWER_RES_TRADE{"show_tower_res_trade"};
inline constexpr Notice<std::vector<WarnPlayer>> TOWER_SPY_REFRESH{"tower_spy_refresh"};
inline constexpr Notice<WarnPlayer> TOWER_SPY_ITEM_CLICK{"tower_spy_item_click"};
inline constexpr Notice<PB::Proto::WarnDetailResp> TOWER_ARMY_DETAIL_REFRESH{"tower_army_detail_refresh"};
}  // namespace NotifyPublic

// How a march of some purpose is told of.
struct WarningKind {
  enum Detail { Unlisted, Nothing, Army, Goods };  // what its button opens
  const char *label, *bar;
  Detail detail;
};

class TowerUtil {
 public:
  static int GetLevel();  // of the player's watch tower; 0 without one
  static WarningKind GetKind(int type);
  static std::string GetActionType(int type);  // a language key
};

// Keeps the warnings. It has no window of its own.
class TowerMediator : public BaseMediator<TowerMediator, Bindable> {
 public:
  using Ids = std::vector<int>;
  static inline bool EnemyIconFlag = false, AllyIconFlag = false;  // somebody is on his way

  TowerMediator();

  bool Working = false;                                 // and the player hasn't silenced all enemies
  Callbacks<> OnWarningsChanged;                        // an open list asks for them anew
  Callbacks<const PB::Proto::WarnDetailResp&> OnGoods;  // of a caravan, for its window

  void NetWarnRemindPush(const Ids& ids);
  void NetAllyIdsPush(const Ids& ids, const Ids& respNpcIds);
  void IgnoreAll();
  void NetWarnResp(const std::vector<WarnPlayer>& warn_players);
  void NetWarnDetailResp(const PB::Proto::WarnDetailResp& detail);

 private:
  void HandleUpdateTowerWorkingState();
  void CreateCameraEffect(bool state);
  void CreateWarningSound(bool state);
  void Forget();

  std::vector<WarnPlayer> armyList;
  Ids IgnoreIds, effectiveIds;  // silenced; not yet
};

class TowerProxy : public BaseProxy<TowerProxy> {
 public:
  static constexpr float IntervalTime = 2;  // seconds between two questions for the list

  void OnRegister() override;
  void SendWarnReq();  // too soon after the last one it waits, and goes out once
  void SendWarnDetailReq(int id);
  void CancelWarnReq();

 private:
  void HandlePushWarnRemind(const PB::Proto::PushWarnRemind& resp);
  void HandleWarnResp(const PB::Proto::WarnResp& resp);
  void HandleWarnDetailResp(const PB::Proto::WarnDetailResp& resp);

  std::optional<double> _onLastClickTime;
  LoadTicket waiting_;
};

}  // namespace KorvGame
