#include "model/military/EditBattleProxy.h"

#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

KORV_PROXY(EditBattleProxy)

using namespace PB::Proto;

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
  mCacheEBInfo.set_id(id);
  mCacheEBInfo.set_is_lion_march(isLionMarch);
  *mCacheEBInfo.mutable_soldiers() = request.soldiers();
  SendRequest(request);
}

void EditBattleProxy::HandleEditBattleResp(const EditBattleResp& resp) {
  HOTFIX(this, resp);
  ToastOfKey("DefaultTroops_ok");
  EditBattleMgr::Instance()->SoldiersDict[mCacheEBInfo.id()] = mCacheEBInfo;
}

void EditBattleProxy::HandleEditBattlePush(const EditBattlePush& push) {
  HOTFIX(this, push);
  auto& presets = EditBattleMgr::Instance()->SoldiersDict;
  presets.clear();
  for (const EditBattleInfo& preset : push.infos()) presets.emplace(preset.id(), preset);
}

}  // namespace KorvGame
