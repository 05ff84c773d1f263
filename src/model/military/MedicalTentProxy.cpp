/*
 * Keeps the hospital's dealings with the server: it asks for the wounded, sends off healings,
 * speed-ups and dismissals, and turns most replies into notifications. The choice lives in
 * DicHurtSoldier, which is not filled here, and both the healing request and the totals of price
 * and time are worked out from its SelectNum values. So the entries must be in place before a
 * healing is sent or a total is asked for. Of the query's reply only the number outside the city
 * is kept, and the rest travels with the notification.
 */
#include "model/military/MedicalTentProxy.h"

#include "config/AttrID.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "core/NotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "protocol/Hospital.pb.h"
#include "protocol/Soldiers.pb.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/Whole.h"

namespace KorvGame {

KORV_PROXY(MedicalTentProxy)

namespace {

// Names the wounded by kind, not by a stack of their own: id stays 0 and cfg_id carries the
// soldier.
SoldierInfo WoundedStack(int soldierID, int num) {
  SoldierInfo stack;
  stack.set_id(0);
  stack.set_cfg_id(soldierID);
  stack.set_num(num);
  stack.set_soldier_state(SoldierInfo::HOSPITAL);
  return stack;
}

}  // namespace

void MedicalTentProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  using P = MedicalTentProxy;
  AddMapping<HospitalSoldierReq, HospitalSoldierResp>({this, &P::HandleQueryHurtSoldierResp});
  AddMapping<HealSoldierReq, HealSoldierResp>({this, &P::HandleHealSoldierResp});
  AddMapping<HealSoldierAtOnceReq, HealSoldierAtOnceResp>({this, &P::HandleGoldCoinResp});
  AddMapping<DemobilizedSoldiersReq, DemobilizedSoldiersResp>({this, &P::HandleFireSoldierResp});
  AddMapping<UseItemofSpeedUpHealingSolidersReq, UseItemofSpeedUpHealingSolidersResp>(
      {this, &P::HandlePropAcceHealResp});
}

// ---- requests ----

void MedicalTentProxy::SendQueryHurtSoldierReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::HospitalSoldierReq());
}

void MedicalTentProxy::SendHealSoldierReq(int serverID) {
  HOTFIX(this, serverID);
  SendHeal(serverID, false);
}

void MedicalTentProxy::SendHealSoldierAtOnceReq(int serverID) {
  HOTFIX(this, serverID);
  SendHeal(serverID, true);
}

// Both public healings end here and differ only in the flag. With nothing chosen the request still
// goes out, with an empty list, so a caller that minds can ask IsAnySelected first.
void MedicalTentProxy::SendHeal(int serverID, bool isAtOnce) {
  HOTFIX(this, serverID, isAtOnce);
  // Kept for HandleHealSoldierResp, which doesn't look into its reply for the kind of healing.
  bIsAtOnce = isAtOnce;
  PB::Proto::HealSoldierReq req;
  req.set_build_id(serverID);
  req.set_isatonce(isAtOnce);
  for (auto& [id, kind] : DicHurtSoldier)
    if (kind.SelectNum) *req.add_inhospitalsoldires() = WoundedStack(id, kind.SelectNum);
  SendRequest(req);
}

void MedicalTentProxy::SendFireSoldierReq(int soldierID, int selectNum) {
  HOTFIX(this, soldierID, selectNum);
  PB::Proto::DemobilizedSoldiersReq req;
  *req.add_soldierinfo() = WoundedStack(soldierID, selectNum);
  SendRequest(req);
}

void MedicalTentProxy::SendGoldCoinAcceHealReq(int serverID) {
  HOTFIX(this, serverID);
  PB::Proto::HealSoldierAtOnceReq req;
  req.set_build_id(serverID);
  SendRequest(req);
}

void MedicalTentProxy::SendPropAcceHealReq(int serverID, int itemID, int num) {
  HOTFIX(this, serverID, itemID, num);
  PB::Proto::UseItemofSpeedUpHealingSolidersReq req;
  req.set_build_id(serverID);
  ItemsField& item = *req.add_iteminfo();
  item.set_item_id(itemID);
  item.set_count(num);
  SendRequest(req);
}

// ---- replies ----

void MedicalTentProxy::HandleQueryHurtSoldierResp(const PB::Proto::HospitalSoldierResp& resp) {
  HOTFIX(this, resp);
  // Set before the notification, so that a listener that calls GetAllAmt already counts the new
  // number.
  OutCityAmt = resp.outside_hurt_num();
  const auto& stacks = resp.hospital_soldiers();
  SendNotification(NotifyPublic::QUERY_HURT_SOLDIER_RESP,
                   MedicalTentVO{resp.hospital_people_max(), {stacks.begin(), stacks.end()}});
}

void MedicalTentProxy::HandleHealSoldierResp(const PB::Proto::HealSoldierResp& resp) {
  HOTFIX(this, resp);
  if (Net::Answered(&PB::Proto::HealSoldierReq::isatonce, bIsAtOnce)) ToastOfKey("WoundedText3");
  SendNotification(NotifyPublic::HEAL_HURT_SOLDIER_RESP);
}

void MedicalTentProxy::HandleGoldCoinResp(const PB::Proto::HealSoldierAtOnceResp& resp) {
  HOTFIX(this, resp);
  SendNotification(NotifyPublic::GOLD_COIN_ACCE_RESP);
}

// TrainProxy hears the same reply, and tells of it.
void MedicalTentProxy::HandleFireSoldierResp(const PB::Proto::DemobilizedSoldiersResp& resp) {
  HOTFIX(this, resp);
}

void MedicalTentProxy::HandlePropAcceHealResp(const PB::Proto::UseItemofSpeedUpHealingSolidersResp& resp) {
  HOTFIX(this, resp);
  SendNotification(NotifyPublic::PROP_ACCE_RESP);
}

// ---- the choice in figures ----

int64_t MedicalTentProxy::GetInCityAmt() const {
  HOTFIX(this);
  int64_t sum = 0;
  for (auto& [id, kind] : DicHurtSoldier) sum += kind.TotolNum;
  return sum;
}

// Adds the last reply's number from outside to what DicHurtSoldier holds, so while the dictionary
// is empty it counts only those outside.
int64_t MedicalTentProxy::GetAllAmt() const {
  HOTFIX(this);
  return GetInCityAmt() + OutCityAmt;
}

int64_t MedicalTentProxy::GetSelectTotalNum() const {
  HOTFIX(this);
  int64_t sum = 0;
  for (auto& [id, kind] : DicHurtSoldier) sum += kind.SelectNum;
  return sum;
}

bool MedicalTentProxy::IsAnySelected() const {
  HOTFIX(this);
  return std::ranges::any_of(DicHurtSoldier, [](auto& entry) { return entry.second.SelectNum != 0; });
}

// Despite the attribute's name, it is its negative values that lower the price.
float MedicalTentProxy::CureReduceFactor() const {
  HOTFIX(this);
  // The attribute counts in ten-thousandths: -2000 gives (-2000 + 10000) / 10000 = 0.8, a fifth
  // off, and 0 leaves the price whole.
  return (float(UserDataMgr::Instance()->GetHeroAttr(AttrID::CureExpendDown)) + 10000) / 10000;
}

// The member pointer picks the resource, so the four getters below share one sum. Three soldiers
// at 100 and two at 50 make 400, and a factor of 0.8 brings that to 320.
int64_t MedicalTentProxy::GetConTotal(int MedicalTentItemValue::*price) const {
  HOTFIX(this);
  int64_t sum = 0;
  // Widened before multiplying, since price times number may not fit an int.
  for (auto& [id, kind] : DicHurtSoldier) sum += int64_t(kind.*price) * kind.SelectNum;
  // The factor is applied once to the whole sum, so rounding happens once and not for each kind.
  return Whole<int64_t>(float(sum) * CureReduceFactor());
}

int64_t MedicalTentProxy::GetConTotalFood() const {
  HOTFIX(this);
  return GetConTotal(&MedicalTentItemValue::HealConFood);
}

int64_t MedicalTentProxy::GetConTotalWood() const {
  HOTFIX(this);
  return GetConTotal(&MedicalTentItemValue::HealConWood);
}

int64_t MedicalTentProxy::GetConTotalIron() const {
  HOTFIX(this);
  return GetConTotal(&MedicalTentItemValue::HealConIron);
}

int64_t MedicalTentProxy::GetConTotalSilver() const {
  HOTFIX(this);
  return GetConTotal(&MedicalTentItemValue::HealconSilver);
}

int MedicalTentProxy::GetConTotalTime() const {
  HOTFIX(this);
  float seconds = 0;
  for (auto& [id, kind] : DicHurtSoldier) seconds += kind.HealConTime * float(kind.SelectNum);
  // An attribute of 10000 doubles the speed: 120 seconds times 10000 / 20000 makes 60. The floor
  // of 1 below keeps the division from meeting zero or a negative speed.
  const float speed = 10000 + float(UserDataMgr::Instance()->GetHeroAttr(AttrID::WoundedSoldierCureSpeedup));
  return WholeUp(seconds * (10000 / std::max(speed, 1.f)));
}

bool MedicalTentProxy::GetCureItemNum(int soldierID, int& conFood, int& conWood, int& conIron, int& conSilver) const {
  HOTFIX(this, soldierID, conFood, conWood, conIron, conSilver);
  // Cleared first, so the caller finds zeros after a failure and for resources that the row
  // doesn't list.
  conFood = conWood = conIron = conSilver = 0;
  const auto row = TableDataMgr::GetTable<SoldierTable>()->GetData(soldierID);
  if (!row || !row->has_cureneeditem()) {
    Debuger::LogError("MedicalTentProxy GetCureItemNum() soldier {0} has no price of healing", soldierID);
    return false;
  }
  for (auto& item : row->cureneeditem().items()) {
    if (item.itemid() == ItemBaseType::Food) conFood = item.count();
    if (item.itemid() == ItemBaseType::Wood) conWood = item.count();
    if (item.itemid() == ItemBaseType::Iron) conIron = item.count();
    if (item.itemid() == ItemBaseType::Silver) conSilver = item.count();
  }
  return true;
}

}  // namespace KorvGame
