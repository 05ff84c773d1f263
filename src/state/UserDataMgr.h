#pragma once
// Who the player is, and the flags about him that many features ask for. Never cleared: a login and the reply that lets
// him into the game overwrite it, and what only later pushes tell is forgotten when another player logs in.

#include <string>

#include "protocol/Session.pb.h"
#include "util/Debuger.h"
#include "util/Property.h"
#include "util/Singleton.h"

namespace KorvGame {

using PB::Proto::BuildInfo, PB::Proto::EnterGameServerResp, PB::Proto::ShortPlayer;

class UserDataMgr : public Singleton<UserDataMgr> {
 public:
  KORV_READER(int, UserID, UserID_)
  KORV_READER(bool, IsFirstPay, IsFirstPay_)
  KORV_READER(bool, IsGrowthFund, IsGrowthFund_)  // finished
  KORV_READER(bool, IsOneDay, IsOneDay_)

  KORV_STORED(bool, IsFirst);  // the account's first login
  KORV_STORED(int, SessionID);
  KORV_STORED(std::string, UserName);
  KORV_STORED(int, Level);
  KORV_STORED(int, Exp);  // within the level
  KORV_STORED(int, ExpMax);
  KORV_STORED(int, UnionID);  // 0: in no alliance
  KORV_STORED(std::string, UnionShortName);
  KORV_STORED(int, IconID);
  KORV_STORED(int, Power);
  KORV_STORED(int, CastleLv);
  KORV_STORED(int, KillMonsterMaxLv);
  KORV_STORED(int, KillCampsiteMaxLv);
  KORV_STORED(bool, IsCreateRole);
  KORV_STORED(bool, IsLockLion);  // the companion's throne
  KORV_STORED(bool, IsOwnHurtSoldier);
  KORV_STORED(bool, IsSecondPay);        // the city-building gift was bought
  KORV_STORED(bool, IsSecondPayEnable);  // and works
  KORV_STORED(std::string, PushPlayerId);
  KORV_STORED(bool, IsCityFall);  // while the player was away
  KORV_STORED(std::string, PhoneCountryId, "NULL");
  KORV_STORED(int, SelectPayChannel);

 public:
  bool IsFirstTimeEnter = true;     // until the city has reported the first entry
  Callbacks<int> OnUnionIdChanged;  // the new alliance

  // ---- drawn from the city's state ----
  int GetItemInfo(int itemBaseType) const;
  int GetHeroAttr(int attrID) const;  // 0 when absent
  int IdlePeople() const;
  int ProducePeople() const;
  int PeopleLimit() const;
  int Physical() const;  // stamina
  int PhysicalMax() const;
  int FreeTime() const;  // seconds of building that may be finished for nothing

  bool IsSelf(int id) const;
  bool IsBuildReduce() const;         // the city-building gift shortens building
  bool IsBuildReduceCanShow() const;  // it may still be offered

  // ---- news from the servers ----
  template <class LoginResp>  // the login service's reply, or none
  void UpdateLoginInfo(const LoginResp* loginInfo) {
    HOTFIX(this, loginInfo);
    if (!loginInfo) return Debuger::LogError("UpdateLoginInfo Is Error LoginInfo is null!");
    SetIsFirst(loginInfo->isfirst());
    SetSessionID(loginInfo->session());
    SetUserID(loginInfo->userid());
  }
  void UpdateUserInfo(const ShortPlayer& info);
  template <class HeroInfoResp>  // the lord's details
  requires requires(const HeroInfoResp& info) { info.castle_lv(); }
  void UpdateUserInfo(const HeroInfoResp& info) {
    HOTFIX(this, info);
    SetUserName(info.name());
    SetLevel(info.lv());
    SetExp(info.exp());
    SetExpMax(info.max_exp());
    SetIconID(info.icon_id());
    SetCastleLv(info.castle_lv());
    SetUnionShortName(info.union_name());
  }
  void UpdateEnterGameInfo(const EnterGameServerResp& info);
  void UpdateCastleLv(const BuildInfo& info);
  void UpdateUnionID(int id);
  void UpdateIconID(int id);
  void UpdateUserName(const std::string& name);
  void UpdatePower(int power);
  void UpdateOwnHurtSoldier(bool isOwn);
  void UpdatePushPlayerId(const std::string& playerId);

  // Another player: what only later pushes tell of him is forgotten.
  void SetUserID(int id);

  // ---- purchases, which take their offers out of the welfare centre ----
  void SetIsFirstPay(bool isPay);
  void SetIsGrowthFund(bool isFinished);
  void SetIsOneDay(bool isOneDay);
  template <class SecondGiftPush>  // the city-building gift
  requires requires(const SecondGiftPush& push) { push.buy_second_gift(); }
  void SetIsSecondPay(const SecondGiftPush& push) {
    HOTFIX(this, push);
    SetIsSecondPay(push.buy_second_gift() == 1);
    SetIsSecondPayEnable(push.buy_second_effect() == 1);
    if (IsSecondPay()) EndSecondPay();
  }
  void RemoveSecondPay();

 private:
  int GetBuidCastleLvLimit() const;
  void EndSecondPay();

  int UserID_ = 0;
  bool IsFirstPay_ = false, IsGrowthFund_ = false, IsOneDay_ = false;
};

}  // namespace KorvGame
