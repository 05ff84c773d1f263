/*
 * Asks the server for the troop overview and turns it into tips. A reply is stored whole in
 * TDMgr's VO and then announced, while the stacks themselves are read from ServerDataMgr at each
 * call. A tip can therefore mix both sources: the trap tip counts stacks but takes its limit from
 * VO.
 */
#include "model/military/TroopDetailProxy.h"

#include "config/TableDataMgr.h"
#include "core/NotifyPublic.h"
#include "protocol/Soldiers.pb.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/Whole.h"

namespace KorvGame {

KORV_PROXY(TroopDetailProxy)

int TDMgr::TrapNum() {
  HOTFIX(this);
  // Added up in 64 bits, so that several large stacks can't overflow an int on the way.
  int64_t sum = 0;
  for (auto& stack : GetLstBySoldierType(SoldierType::Trap)) sum += stack.num();
  return Whole(sum);
}

std::vector<SoldierInfo> TDMgr::GetLstBySoldierType(SoldierType Type) {
  HOTFIX(this, Type);
  // Holds copies, so sorting or changing the result leaves ServerDataMgr's own stacks as they
  // were.
  std::vector<SoldierInfo> stacks;
  for (auto& stack : ServerDataMgr::Instance()->GetSoldierInfoLst()) {
    const auto row = FindPBData(*stack);
    if (!row)
      Debuger::LogError("TDMgr GetLstBySoldierType() No Find Data {0}", stack->cfg_id());
    else if (row->type() == int(Type) && stack->soldier_state() == SoldierInfo::FLAG && stack->num() > 0)
      stacks.push_back(*stack);
  }
  SortUtil::SortSoldiers(stacks);
  return stacks;
}

TipVO TDMgr::CreateTipVO(TDTipType Type) {
  HOTFIX(this, Type);
  if (Type == TDTipType::Soldier)
    return {UIUtil::XLAT("CityTroops"), VO ? DataUtil::NumberFormat(VO->InCitySoldierNum) : ""};
  // Before the first reply there is no limit to show, so the value stays empty. Afterwards 120
  // traps with a limit of 500 read 120/500.
  if (!VO) return {UIUtil::XLAT("TrapVol"), ""};
  return {UIUtil::XLAT("TrapVol"),
          LocalizationMgr::ConcatLanguageText("{0}/{1}", DataUtil::NumberFormat(TrapNum()),
                                              DataUtil::NumberFormat(VO->TrapCapacityTopLimit))};
}

SoldierTable::Row TDMgr::FindPBData(const SoldierInfo& Info) {
  HOTFIX(this, Info);
  auto row = TableDataMgr::GetTable<SoldierTable>()->GetData(Info.cfg_id());
  if (!row) Debuger::LogError("TDMgr FindPBData() No Find Data {0}", Info.cfg_id());
  return row;
}

void TroopDetailProxy::OnRegister() {
  HOTFIX(this);
  AddMapping<PB::Proto::SoldierListReq, PB::Proto::SoldierListResp>({this, &TroopDetailProxy::HandleQueryResp});
}

void TroopDetailProxy::SendQueryReq() {
  HOTFIX(this);
  PB::Proto::SoldierListReq req;
  req.set_build_id(0);
  SendRequest(req);
}

void TroopDetailProxy::HandleQueryResp(const PB::Proto::SoldierListResp& resp) {
  HOTFIX(this, resp);
  // Replaces the record instead of changing it, so whoever still holds the old one keeps a
  // consistent view. It must come before the notice, whose listeners may read VO.
  TDMgr::Instance()->VO = std::make_shared<CoreDataVO>(resp);
  SendNotification(NotifyPublic::QUERY_TROOP_DETAIL_RESP);
}

}  // namespace KorvGame
