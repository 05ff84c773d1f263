/*
 * Keeps who the player is and answers questions about him, drawing counts and attributes from
 * ServerDataMgr. Replies and pushes come in through the Update and Set methods, and some of these
 * also withdraw offers, raise events or send notifications. A login comes before the reply that
 * enters the game: SetUserID first wipes what belonged to another player, then UpdateEnterGameInfo
 * fills in the new one's data.
 */
#include "state/UserDataMgr.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

#include "config/AttrID.h"
#include "config/BuildType.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "core/SessionEvents.h"
#include "net/FromAbove.h"
#include "state/FromAbove.h"
#include "state/ServerDataMgr.h"
#include "util/Whole.h"

namespace KorvGame {
namespace {

// Some offers end with a purchase.
void Withdraw(WelfareType offer) {
  // Runs again whenever an entry reply still reports the purchase, so it must put up with an offer
  // that is already gone.
  Above::WelfareDataMgr::RemoveWelfareVO(offer);
  Above::WelfareDataMgr::RemoveCarouselsVO(offer);
}

// Requests carry the player's ids.
KORV_FILLS(UserDataMgr, UserID)
KORV_FILLS(UserDataMgr, SessionID)
KORV_FILLS(UserDataMgr, PushPlayerId)

[[maybe_unused]] const Script::Expose<UserDataMgr> kScript = Script::Expose<UserDataMgr>(
    "Instance", &UserDataMgr::Instance)("UserID", &UserDataMgr::UserID)("UserName", &UserDataMgr::UserName)(
    "Level", &UserDataMgr::Level)("CastleLv", &UserDataMgr::CastleLv)("UnionID", &UserDataMgr::UnionID)(
    "IsSelf", &UserDataMgr::IsSelf)("GetItemInfo", &UserDataMgr::GetItemInfo)("GetHeroAttr", &UserDataMgr::GetHeroAttr);

}  // namespace

// ---- drawn from the city's state ----

int UserDataMgr::GetItemInfo(int itemBaseType) const {
  HOTFIX(this, itemBaseType);
  return ServerDataMgr::Instance()->GetItemInfoBaseNum(itemBaseType);
}

int UserDataMgr::GetHeroAttr(int attrID) const {
  HOTFIX(this, attrID);
  int value = 0;
  ServerDataMgr::Instance()->GetHeroAttrByID(attrID, value);
  // An absent attribute also reads as 0. For the free building time that is reported, yet the 0 is
  // still returned.
  if (attrID == AttrID::BuildFreeTime && value == 0)
    Debuger::LogError("BuildFreeTime Attr Error! ID={0} Num={1}", "BuildFreeTime", value);
  return value;
}

int UserDataMgr::IdlePeople() const {
  HOTFIX(this);
  return GetItemInfo(ItemBaseType::IdlePeople);
}

int UserDataMgr::ProducePeople() const {
  HOTFIX(this);
  return GetItemInfo(ItemBaseType::ProducePeople);
}

int UserDataMgr::PeopleLimit() const {
  HOTFIX(this);
  // Added in 64 bits, then narrowed: 120 idle and 80 producing give a limit of 200.
  return Whole(int64_t(IdlePeople()) + ProducePeople());
}

int UserDataMgr::Physical() const {
  HOTFIX(this);
  return GetItemInfo(ItemBaseType::LordPhysical);
}

int UserDataMgr::PhysicalMax() const {
  HOTFIX(this);
  return GetHeroAttr(AttrID::StrengthRestoreLimit);
}

int UserDataMgr::FreeTime() const {
  HOTFIX(this);
  return GetHeroAttr(AttrID::BuildFreeTime);
}

bool UserDataMgr::IsSelf(int id) const {
  HOTFIX(this, id);
  return id == UserID();
}

// The highest castle level at which the city-building gift counts.
int UserDataMgr::GetBuidCastleLvLimit() const {
  HOTFIX(this);
  return TableDataMgr::GetTable<ArgsTable>()->GetArgs("buid_reduce_lv_condition");
}

bool UserDataMgr::IsBuildReduce() const {
  HOTFIX(this);
  // The limit itself still counts: with a limit of 10, a castle of level 10 has the benefit and
  // one of level 11 doesn't. UpdateCastleLv draws the same line.
  return IsSecondPay() && IsSecondPayEnable() && CastleLv() <= GetBuidCastleLvLimit();
}

bool UserDataMgr::IsBuildReduceCanShow() const {
  HOTFIX(this);
  // Not the opposite of IsBuildReduce: a gift that is bought but not in effect makes both false.
  return !IsSecondPay() && !IsSecondPayEnable() && CastleLv() <= GetBuidCastleLvLimit();
}

// ---- news from the servers ----

void UserDataMgr::SetUserID(int id) {
  HOTFIX(this, id);
  // Logging in again as the same player keeps everything.
  if (id == UserID_) return;
  UserID_ = id;
  SetUnionShortName("");
  SetPower(0);
  // This is the plain setter for a bool, not the template that takes a push, so no offer is
  // withdrawn here.
  SetIsSecondPay(false);
  SetIsSecondPayEnable(false);
  ServerDataMgr::Instance()->ClearHeroAttr();
  // Comes last, so that listeners find the new id and the wiped values.
  SessionEvents::OnAnotherPlayer();
}

void UserDataMgr::UpdateUserInfo(const ShortPlayer& info) {
  HOTFIX(this, info);
  // A message without an id is dropped whole, before any field is touched.
  if (!info.id()) return Debuger::LogError("UpdateUserInfo Is Error info is null!");
  UserID_ = info.id();  // only a login brings another player
  SetUserName(info.name());
  SetLevel(info.level());
  SetExp(info.exp());
  SetExpMax(info.max_exp());
  SetIconID(info.icon_id());
  SetKillMonsterMaxLv(info.kill_level());
  SetKillCampsiteMaxLv(info.kill_campsite_lv());
  // The event is raised just for a real change, and after the new id is stored, so listeners can
  // read UnionID() as well.
  if (info.union_id() == UnionID()) return;
  UpdateUnionID(info.union_id());
  OnUnionIdChanged(UnionID());
}

void UserDataMgr::UpdateEnterGameInfo(const EnterGameServerResp& info) {
  HOTFIX(this, info);
  // Must stay ahead of UpdateUserInfo: that method then finds the same alliance already stored and
  // raises no event.
  UpdateUnionID(info.union_id());  // no news: the event is for changes during play
  if (info.has_info()) UpdateUserInfo(info.info());
  UpdateOwnHurtSoldier(info.has_hospital());
  SetIsFirstPay(info.has_first_pay());
  SetIsGrowthFund(info.finished_growth_fund());
  SetIsOneDay(info.is_one_day());
  SetIsCreateRole(info.is_create_role());
  SetIsCityFall(info.city_fall());
}

void UserDataMgr::UpdateCastleLv(const BuildInfo& info) {
  HOTFIX(this, info);
  auto row = TableDataMgr::GetTable<BuildLvTable>()->GetData(info.config_id());
  // Every building update passes through here; those that aren't the castle, or have no row, are
  // ignored.
  if (!row || BuildType(row->buildtype()) != BuildType::Castle) return;
  SetCastleLv(row->lv());
  // Above the limit the gift has no more use, so its offer goes. This repeats with later castle
  // updates above the limit.
  if (CastleLv() > GetBuidCastleLvLimit()) EndSecondPay();
}

void UserDataMgr::UpdateUnionID(int id) {
  HOTFIX(this, id);
  // Compared before SetUnionID overwrites the old id; afterwards the two would be equal and the
  // old name would stay.
  if (id != UnionID()) SetUnionShortName("");  // that was the old one's
  SetUnionID(id);
}

void UserDataMgr::UpdateIconID(int id) {
  HOTFIX(this, id);
  SetIconID(id);
}

void UserDataMgr::UpdateUserName(const std::string& name) {
  HOTFIX(this, name);
  SetUserName(name);
}

void UserDataMgr::UpdatePower(int power) {
  HOTFIX(this, power);
  SetPower(power);
}

void UserDataMgr::UpdateOwnHurtSoldier(bool isOwn) {
  HOTFIX(this, isOwn);
  SetIsOwnHurtSoldier(isOwn);
}

void UserDataMgr::UpdatePushPlayerId(const std::string& playerId) {
  HOTFIX(this, playerId);
  SetPushPlayerId(playerId);
}

// ---- purchases ----

void UserDataMgr::SetIsFirstPay(bool isPay) {
  HOTFIX(this, isPay);
  IsFirstPay_ = isPay;
  // False just stores the flag; it doesn't bring a withdrawn offer back.
  if (isPay) Withdraw(WelfareType::FirstRecharge);
}

void UserDataMgr::SetIsGrowthFund(bool isFinished) {
  HOTFIX(this, isFinished);
  IsGrowthFund_ = isFinished;
  if (isFinished) Withdraw(WelfareType::GrowthFund);
}

void UserDataMgr::SetIsOneDay(bool isOneDay) {
  HOTFIX(this, isOneDay);
  IsOneDay_ = isOneDay;
  // Here a purchase shows something instead of withdrawing an offer; false leaves the display as
  // it is.
  if (isOneDay) Above::WelfareDataMgr::SetIsShowFirstAndCityGift(true);
}

void UserDataMgr::RemoveSecondPay() {
  HOTFIX(this);
  Withdraw(WelfareType::CityBuildGift);
}

// Used for a purchase and for a castle that has outgrown the gift. The offer goes first, so
// receivers of the notification find it gone. The two gift flags aren't touched.
void UserDataMgr::EndSecondPay() {
  HOTFIX(this);
  RemoveSecondPay();
  AppFacade::Instance()->SendNotification(NotifyPublic::CITY_BUILD_GIFT_PAY_PUSH);
}

}  // namespace KorvGame
