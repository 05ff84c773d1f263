/*
 * Sends an edited troop preset to the server and keeps the presets of EditBattleMgr in step. A
 * preset is stored there only when the reply comes, from the request that was sent. A push
 * replaces the whole set instead.
 */
#include "model/military/EditBattleProxy.h"

#include "net/NetSocketMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

KORV_PROXY(EditBattleProxy)

using namespace PB::Proto;

namespace {

EditBattleInfo PresetOf(const EditBattleReq& request) {
  EditBattleInfo preset;
  preset.set_id(request.army_id());
  preset.set_is_lion_march(request.is_lion_march());
  *preset.mutable_soldiers() = request.soldiers();
  return preset;
}

}  // namespace

void EditBattleProxy::OnRegister() {
  HOTFIX(this);
  AddMapping<EditBattleReq, EditBattleResp>({this, &EditBattleProxy::HandleEditBattleResp});
  AddPushListen<EditBattlePush>({this, &EditBattleProxy::HandleEditBattlePush});
}

void EditBattleProxy::SendEditBattleReq(int id, bool isLionMarch, const std::vector<MarchSoliderInfoVOPtr>& rows) {
  HOTFIX(this, id, isLionMarch, rows);
  EditBattleReq request;
  request.set_army_id(id);
  request.set_is_lion_march(isLionMarch);
  for (auto& row : rows) {
    SoldierInfo* stack = request.add_soldiers();
    stack->set_id(0);
    stack->set_cfg_id(row->ConfigID());
    stack->set_num(row->SelectNum);
    stack->set_soldier_state(SoldierInfo::FLAG);
  }
  // Kept before sending, so that it is there when the reply is handled.
  mCacheEBInfo = PresetOf(request);
  SendRequest(request);
}

void EditBattleProxy::HandleEditBattleResp(const EditBattleResp& resp) {
  HOTFIX(this, resp);
  ToastOfKey("DefaultTroops_ok");
  EditBattleInfo saved = mCacheEBInfo;
  // The request that belongs to this reply goes before the cache, which knows only the last one:
  // with presets 1 and 2 sent in a row, the first reply would otherwise store preset 2.
  if (const auto asked = Net::Answered<EditBattleReq>()) saved = PresetOf(*asked);
  EditBattleMgr::Instance()->SoldiersDict[saved.id()] = saved;
}

void EditBattleProxy::HandleEditBattlePush(const EditBattlePush& push) {
  HOTFIX(this, push);
  auto& presets = EditBattleMgr::Instance()->SoldiersDict;
  // Presets that the push doesn't name are gone afterwards.
  presets.clear();
  for (const EditBattleInfo& preset : push.infos()) presets.emplace(preset.id(), preset);
}

}  // namespace KorvGame
