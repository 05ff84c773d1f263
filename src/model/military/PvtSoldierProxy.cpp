/*
 * Lets the player hide soldiers and take them back: PvtSoldierMgr holds both those already hidden
 * and the choice of those to hide next, and PvtSoldierProxy exchanges them with the server. The
 * info reply must come first, for it creates VO; without that the capacity is 0 and the other
 * replies change nothing. UpdateDict rebuilds the choice from the player's own stacks, the slider
 * or the maximum fills it, and GetSelLst turns it into the request. After a reply that fills the
 * hidden list, Sort puts it in order.
 */
#include "model/military/PvtSoldierProxy.h"

#include "config/TableDataMgr.h"
#include "core/NotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "protocol/Soldiers.pb.h"
#include "util/Whole.h"

namespace KorvGame {

KORV_PROXY(PvtSoldierProxy)

SoldierTable* PvtSoldierMgr::ST() {
  HOTFIX();
  return TableDataMgr::GetTable<SoldierTable>();
}

int PvtSoldierMgr::Capacity() const {
  HOTFIX(this);
  return VO ? VO->Prop.max() : 0;
}

// ---- who is hidden ----

void PvtSoldierMgr::UpdateVOByResp(const PB::Proto::PrivateSoldierInfoResp& resp) {
  HOTFIX(this, resp);
  VO = std::make_shared<PvtSoldierVO>();
  VO->SoldierLst.assign(resp.soldiers().begin(), resp.soldiers().end());
  VO->Prop.set_num(GetSoldiersAmt(VO->SoldierLst));
  VO->Prop.set_max(resp.max_amt());
  VO->State = VO->Prop.num() ? PSState::Has : PSState::No;
}

void PvtSoldierMgr::Sort() {
  HOTFIX(this);
  if (!VO) return;
  // They stay in the count, so that they can be taken back.
  std::erase_if(VO->SoldierLst, [](const SoldierInfo& stack) { return !ST()->GetData(stack.cfg_id()); });
  // Needs the erase above: CompareFunc calls an unknown kind equal to whatever it meets, which
  // would leave the sort without a consistent order.
  std::ranges::stable_sort(VO->SoldierLst, [this](auto& a, auto& b) { return CompareFunc(a, b) < 0; });
}

int PvtSoldierMgr::CompareFunc(const SoldierInfo& a, const SoldierInfo& b) {
  HOTFIX(this, a, b);
  const auto first = ST()->GetData(a.cfg_id()), second = ST()->GetData(b.cfg_id());
  if (!first || !second) return 0;
  // The levels are crossed over, so sort types rise while levels fall: types 1, 1, 2 with levels
  // 3, 5, 9 come out as 1/5, 1/3, 2/9.
  const auto order = std::pair(first->sorttype(), second->lv()) <=> std::pair(second->sorttype(), first->lv());
  return (order > 0) - (order < 0);
}

int PvtSoldierMgr::GetSoldiersAmt(const std::vector<SoldierInfo>& list) {
  HOTFIX(this, list);
  int64_t sum = 0;
  for (auto& stack : list) sum += stack.num();
  return Whole(sum);
}

std::vector<SoldierInfo> PvtSoldierMgr::GetSolidersByType(int type) {
  HOTFIX(this, type);
  std::vector<SoldierInfo> stacks;
  if (!VO) return stacks;
  for (auto& stack : VO->SoldierLst)
    if (const auto row = ST()->GetData(stack.cfg_id()); row && row->type() == type && stack.num())
      stacks.push_back(stack);
  return stacks;
}

void PvtSoldierMgr::OnPvtSoliderSuccess() {
  HOTFIX(this);
  if (!VO) return;
  VO->State = PSState::Has;
  VO->SoldierLst.clear();
  // The present choice is only the fallback; the request that was answered says what was really
  // hidden.
  auto hidden = GetSelLst();
  if (const auto asked = Net::Answered<PB::Proto::PrivateSoldierReq>())  // the choice may have begun anew
    hidden.assign(asked->items().begin(), asked->items().end());
  for (auto& stack : hidden) {
    VO->SoldierLst.emplace_back().set_cfg_id(stack.item_id());
    VO->SoldierLst.back().set_num(stack.count());
  }
  // Has to follow the refill and come before Sort. The maximum in Prop stays from the last info
  // reply.
  VO->Prop.set_num(GetSoldiersAmt(VO->SoldierLst));
}

void PvtSoldierMgr::OnRevokePvtSuccess() {
  HOTFIX(this);
  if (!VO) return;
  VO->State = PSState::No;
  VO->SoldierLst.clear();
  VO->Prop.set_num(0);
}

// ---- the choice ----

void PvtSoldierMgr::UpdateDict() {
  HOTFIX(this);
  // Rebuilding forgets the SelAmt of each kind, and pointers from an earlier GetSortedLst no
  // longer hold.
  selDict.Clear();
  int64_t sum = 0;
  for (auto& stack : ServerDataMgr::Instance()->GetSoldierInfoLst()) {
    if (stack->soldier_state() != SoldierInfo::FLAG || stack->num() < 1) continue;
    const auto row = ST()->GetData(stack->cfg_id());
    if (!row || row->canmarch() != 1) continue;
    selDict.Add(row->id(), {.ID = row->id(), .SortType = row->sorttype(), .Lv = row->lv()});
    selDict[row->id()].Top = Whole(int64_t(selDict[row->id()].Top) + stack->num());
    sum += stack->num();
  }
  // The share of all soldiers that fits: room for 300 of 1200 gives 0.25, and more room than
  // soldiers stops at 1.
  maxFastsliderValue = std::clamp(Fraction(Capacity(), sum), 0.f, 1.f);
}

std::vector<PvtSelVO*> PvtSoldierMgr::GetSortedLst() {
  HOTFIX(this);
  std::vector<PvtSelVO*> entries;
  for (auto& [id, entry] : selDict) entries.push_back(&entry);
  // The negated level puts high levels first, then the sort type rises. The hidden list does it
  // the other way round, with type before level.
  std::ranges::stable_sort(entries, {}, [](const PvtSelVO* entry) { return std::pair(-entry->Lv, entry->SortType); });
  return entries;
}

int PvtSoldierMgr::GetSurplus(int ID) {
  HOTFIX(this, ID);
  // What this kind could rise to if the others stay: with room for 100, this one at 30 and another
  // at 50, it is 100 - 80 + 30 = 50.
  return Capacity() - GetSelTotalAmt() + GetSoldierIdNum(ID);
}

int PvtSoldierMgr::GetSelTotalAmt() {
  HOTFIX(this);
  int sum = 0;
  for (auto& [id, entry] : selDict) sum += entry.SelAmt;
  return sum;
}

bool PvtSoldierMgr::GetSelState() {
  HOTFIX(this);
  return std::ranges::any_of(selDict, [](auto& entry) { return entry.second.SelAmt > 0; });
}

int PvtSoldierMgr::GetSoldierIdNum(int ID) {
  HOTFIX(this, ID);
  return selDict.Get(ID).SelAmt;
}

void PvtSoldierMgr::UpdateSelAmt(const PvtItemVO& item) {
  HOTFIX(this, item);
  PvtSelVO* entry = selDict.Find(item.ID);
  if (!entry) return Debuger::LogError("PvtSoldierMgr UpdateSelAmt No Find ID {0}", item.ID);
  // Stored as given; keeping within Top and GetSurplus is up to the caller.
  entry->SelAmt = item.SelAmt;
}

float PvtSoldierMgr::RatioCahngeSoldier(float value) {
  HOTFIX(this, value);
  const float ratio = std::clamp(value, 0.f, maxFastsliderValue);
  int room = std::max(Capacity(), 0);
  for (PvtSelVO* entry : GetSortedLst()) {
    // Rounding up could pass the limit, so room holds back the rest: with room for 5 and two kinds
    // of 10, the ratio is at most 0.25, each wants 3, and they get 3 and 2.
    entry->SelAmt = std::min({WholeUp(ratio * float(entry->Top)), entry->Top, room});
    room -= entry->SelAmt;
  }
  return ratio;
}

// Fills from the highest level down: with room for 100, kinds of 60 and 70 get 60 and 40.
void PvtSoldierMgr::InitSelectedSoldiersWithMaxMarhcingNum() {
  HOTFIX(this);
  int room = std::max(Capacity(), 0);
  for (PvtSelVO* entry : GetSortedLst()) {
    entry->SelAmt = std::min(entry->Top, room);
    room -= entry->SelAmt;
  }
}

std::vector<ItemsField> PvtSoldierMgr::GetSelLst() {
  HOTFIX(this);
  std::vector<ItemsField> items;
  for (auto& [id, entry] : selDict) {
    if (!entry.SelAmt) continue;
    items.emplace_back().set_item_id(id);
    items.back().set_count(entry.SelAmt);
  }
  return items;
}

const OrderedMap<int, PvtSelVO>& PvtSoldierMgr::GetEnumerator() {
  HOTFIX(this);
  return selDict;
}

// ---- the server ----

void PvtSoldierProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  AddMapping<PrivateSoldierInfoReq, PrivateSoldierInfoResp>({this, &PvtSoldierProxy::HandlePvtSoldierInfoResp});
  AddMapping<PrivateSoldierReq, PrivateSoldierResp>({this, &PvtSoldierProxy::HandlePvtSoldierResp});
  AddMapping<RevokePrivateSoldierReq, RevokePrivateSoldierResp>({this, &PvtSoldierProxy::HandleRevokePvtSoldierResp});
}

void PvtSoldierProxy::SendPvtSoldierInfoReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::PrivateSoldierInfoReq());
}

void PvtSoldierProxy::SendPvtSoldierReq() {
  HOTFIX(this);
  PB::Proto::PrivateSoldierReq req;
  for (auto& item : PvtSoldierMgr::Instance()->GetSelLst()) *req.add_items() = item;
  SendRequest(req);
}

void PvtSoldierProxy::SendRevokePvtSoldierReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::RevokePrivateSoldierReq());
}

void PvtSoldierProxy::HandlePvtSoldierInfoResp(const PB::Proto::PrivateSoldierInfoResp& resp) {
  HOTFIX(this, resp);
  // The order matters: Sort works on the list that was just filled, and the notification comes
  // last so that listeners read the finished state.
  PvtSoldierMgr::Instance()->UpdateVOByResp(resp);
  PvtSoldierMgr::Instance()->Sort();
  SendNotification(NotifyPublic::PRIVATE_SOLDIER_IFNO_RESP);
}

void PvtSoldierProxy::HandlePvtSoldierResp(const PB::Proto::PrivateSoldierResp& resp) {
  HOTFIX(this, resp);
  PvtSoldierMgr::Instance()->OnPvtSoliderSuccess();
  PvtSoldierMgr::Instance()->Sort();
  SendNotification(NotifyPublic::PRIVATE_SOLDIER_RESP);
}

void PvtSoldierProxy::HandleRevokePvtSoldierResp(const PB::Proto::RevokePrivateSoldierResp& resp) {
  HOTFIX(this, resp);
  // No Sort is needed here, as the list is emptied.
  PvtSoldierMgr::Instance()->OnRevokePvtSuccess();
  SendNotification(NotifyPublic::REVOKE_PRIVATE_SOLDIER_RESP);
}

}  // namespace KorvGame
