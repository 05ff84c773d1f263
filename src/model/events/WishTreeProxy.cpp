/*
 * Sends the wish tree's requests, each stamped with the building's id, and writes the replies into
 * WishTreeDataMgr before telling the windows. Replies that change how many wishes cost no gold can
 * also switch the sparkle on the tree in the city, through ShowReady.
 */
#include "model/events/WishTreeProxy.h"

#include "assets/EffectMgr.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "model/city/CityEntity.h"
#include "model/city/CityMgr.h"
#include "model/events/Rewards.h"
#include "model/events/WishTreeDataMgr.h"
#include "model/player/ItemBase.h"
#include "protocol/WishTree.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/StrUtil.h"

namespace KorvGame {

KORV_PROXY(WishTreeProxy)

void WishTreeProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  AddMapping<WishTreeListReq, WishTreeListResp>({this, &WishTreeProxy::HandleListResp});
  AddMapping<UseWishTreeItemReq, UseWishTreeItemResp>({this, &WishTreeProxy::HandleWishResp});
  AddMapping<WishTreeFreeNumReq, WishTreeFreeNumResp>({this, &WishTreeProxy::HandleFreeNumResp});
  AddMapping<UseWishTreePropReq, UseWishTreePropResp>({this, &WishTreeProxy::HandleStoneResp});
}

int WishTreeProxy::GetWishTreeID() const {
  HOTFIX(this);
  const auto tree = ServerDataMgr::Instance()->GetBuildInfoByBuildType(int(BuildType::WishingTree));
  // Without the building the requests still go out, with 0 as server_id.
  return tree ? tree->id() : 0;
}

void WishTreeProxy::SendQueryWishTreeListReq() {
  HOTFIX(this);
  PB::Proto::WishTreeListReq request;
  request.set_server_id(GetWishTreeID());
  SendRequest(request);
}

void WishTreeProxy::SendUseWishTreeItemReq(int id) {
  HOTFIX(this, id);
  PB::Proto::UseWishTreeItemReq request;
  request.set_item_id(id);
  request.set_server_id(GetWishTreeID());
  SendRequest(request);
}

void WishTreeProxy::SendWishTreeFreeNumReq() {
  HOTFIX(this);
  PB::Proto::WishTreeFreeNumReq request;
  request.set_server_id(GetWishTreeID());
  SendRequest(request);
}

void WishTreeProxy::SendUseWishTreePropReq(int item_id, int count) {
  HOTFIX(this, item_id, count);
  PB::Proto::UseWishTreePropReq request;
  request.set_server_id(GetWishTreeID());
  request.set_item_id(item_id);
  request.set_count(count);
  SendRequest(request);
}

void WishTreeProxy::HandleListResp(const PB::Proto::WishTreeListResp& resp) {
  HOTFIX(this, resp);
  WishTreeDataMgr::Instance()->InitWishTreeData(resp);
  SendNotification(NotifyPublic::INIT_WISH_TREE_NUM_DATA);
}

void WishTreeProxy::HandleWishResp(const PB::Proto::UseWishTreeItemResp& resp) {
  HOTFIX(this, resp);
  WishTreeDataMgr::Instance()->UpdateWishTreeData(resp);
  SendNotification(NotifyPublic::SHOW_RES_NUM_CHANGE_TIPS, resp.item_reward());
  // Show takes a list, so the single reward is wrapped in one.
  Rewards::Show(Rewards::Items{resp.item_reward()});
  GlobalEventMgr::Instance()->Broadcast(NotifyPublic::UPDATE_WISH_TREE_ITEM_DATA, resp.itemclickinfo().item_id());
  // Only switches the sparkle off, when neither free nor stone wishes are left; otherwise the
  // effect stays as it is.
  if (WishTreeDataMgr::Instance()->UnpaidNum() < 1) ShowReady(false);
}

void WishTreeProxy::HandleFreeNumResp(const PB::Proto::WishTreeFreeNumResp& resp) {
  HOTFIX(this, resp);
  // Only FreeNum changes here, not the two counts that UnpaidNum adds up. The sparkle is therefore
  // decided by the number in the reply, as UnpaidNum could still be 0 before the list has been
  // loaded.
  WishTreeDataMgr::Instance()->SetFreeNum(resp.free_num());
  ShowReady(resp.free_num() >= 1);
}

void WishTreeProxy::HandleStoneResp(const PB::Proto::UseWishTreePropResp& resp) {
  HOTFIX(this, resp);
  auto* wishes = WishTreeDataMgr::Instance();
  // The reply tells how many wishes were added, not a new total. This path bypasses SetRemaining,
  // so FreeNum has to be raised by hand as well. With 1 free, 2 from stones and FreeNum at 3, a
  // count of 4 gives 6 from stones and FreeNum 7, which matches UnpaidNum.
  wishes->SetRemainPropNum(wishes->RemainPropNum() + resp.count());
  wishes->SetFreeNum(wishes->FreeNum() + resp.count());
  if (wishes->UnpaidNum() > 0) ShowReady(true);
  SendNotification(NotifyPublic::UPDATE_WISH_TREE_FREE_NUM);
  // The wish reply sends the id of a kind here; 0 matches no WishItemType, as those start at 1.
  GlobalEventMgr::Instance()->Broadcast(NotifyPublic::UPDATE_WISH_TREE_ITEM_DATA, 0);
  const std::string stone = ItemBase(ItemBaseType::WishTreeProp, ItemType::propItem).displayName();
  UIMgr::Instance()->Toast(UIUtil::XLAT("Tips_Txt20") +
                           StrUtil::FormatSafe(UIUtil::XLAT("Tips_Txt21"), stone, Format("{0}  ", resp.count())));
}

void WishTreeProxy::ShowReady(bool isReady) {
  HOTFIX(isReady);
  const CityEntity* tree = CityMgr::GetEntitySingle(BuildType::WishingTree);
  // The tree or its scene object may not exist. The call is then dropped and not remembered, so
  // the effect has to wait for a later call.
  if (!tree || !tree->EntityObj) return;
  if (isReady)
    EffectMgr::Instance()->AddEffect(EffectName::WishingTreeReady, tree->EntityObj.Get(), {});
  else
    EffectMgr::Instance()->RemoveEffect(EffectName::WishingTreeReady, tree->EntityObj.Get());
}

}  // namespace KorvGame
