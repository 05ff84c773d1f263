/*
 * Sends the player's settings and choices to the game server and writes the few answers that
 * matter back into SetDataMgr. Three of the replies need no work and have empty handlers. The
 * guide's reward and the comment change the shared record on the client once the server has
 * answered. A push about modules switches the free city move.
 */
#include "model/settings/SetProxy.h"

#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "model/player/BagNotifyPublic.h"
#include "model/settings/SetDataMgr.h"
#include "protocol/Settings.pb.h"
#include "ui/Helper.h"
#include "util/BaseUtil.h"
#include "util/StrUtil.h"

namespace KorvGame {

using namespace PB::Proto;

KORV_PROXY(SetProxy)

namespace {

// The module number whose pushes OnModuleChangeInfoPush acts on; others are passed over.
constexpr int kFreeMoveModule = 1;

// The constant reads "item,count|item,count".
google::protobuf::RepeatedPtrField<ItemsField> GuideRewardItems() {
  google::protobuf::RepeatedPtrField<ItemsField> items;
  for (const TextArray& pair : BaseUtil::ToTable(Helper::GetArgsText("guide_soldiers_reward"), "|", ",")) {
    int id, count;
    // Both numbers are set by ReadInt, so they may be used only after both calls succeed. From
    // "101,5|x,3|102" just the first pair becomes an item: the second has no number and the third
    // no count.
    if (pair.size() < 2 || !StrUtil::ReadInt(pair[0], id) || !StrUtil::ReadInt(pair[1], count)) continue;
    ItemsField* item = items.Add();
    item->set_item_id(id);
    item->set_count(count);
  }
  return items;
}

}  // namespace

void SetProxy::OnRegister() {
  HOTFIX(this);
  BaseProxy::OnRegister();
  AddMapping<SystemSetReq, SystemSetResp>([](auto&) {});
  AddMapping<AccountLanguageReq, AccountLanguageResp>([](auto&) {});
  AddMapping<DrawGuideAwardsReq, DrawGuideAwardsResp>({this, &SetProxy::OnDrawGuideAwardsResp});
  AddMapping<CommentReq, CommentResp>({this, &SetProxy::OnCommentResp});
  AddMapping<SetClientSideContentReq, SetClientSideContentResp>([](auto&) {});
  AddPushListen<ModuleChangeInfoPush>({this, &SetProxy::OnModuleChangeInfoPush});
}

void SetProxy::SendSystemSetReq() {
  HOTFIX(this);
  const auto record = SetDataMgr::Instance()->systemSetInfo();
  // There is no record before the first SetDataMgr::Init, and then nothing is sent.
  if (!record) return;
  SystemSetReq request;
  *request.mutable_system_set() = *record;
  SendRequest(request);
}

void SetProxy::SendAccessLanguageReq(int language) {
  HOTFIX(this, language);
  AccountLanguageReq request;
  // The number is a LanguageType. SetDataMgr::Init calls this too, when the record holds no usable
  // language.
  request.set_language(language);
  SendRequest(request);
}

void SetProxy::SendDrawGuideAwardsReq() {
  HOTFIX(this);
  SendRequest(DrawGuideAwardsReq());
}

void SetProxy::SendCommentReq() {
  HOTFIX(this);
  SendRequest(CommentReq());
}

void SetProxy::SendSetClientSideContentReq(const TwoIntStrInfo& pair) {
  HOTFIX(this, pair);
  // One pair is sent as a list of one. SetDataMgr's own notes are not changed here.
  SetClientSideContentReq request;
  *request.add_contentlist() = pair;
  SendRequest(request);
}

void SetProxy::OnDrawGuideAwardsResp(const DrawGuideAwardsResp& resp) {
  HOTFIX(this, resp);
  // A refusal leaves the count alone and opens no window.
  if (!resp.ret()) return;
  // The reply's count isn't read; the client adds one to its own record, so each accepted reply
  // must be handled once.
  if (const auto record = SetDataMgr::Instance()->systemSetInfo()) record->set_guide_num(record->guide_num() + 1);
  // The items shown are those of the configured constant, not taken from the reply. If none can be
  // read, no window opens.
  const auto items = GuideRewardItems();
  if (!items.empty()) SendNotification(BagNotifyPublic::ShowBagRewardItemWindow, items);
}

void SetProxy::OnCommentResp(const CommentResp& resp) {
  HOTFIX(this, resp);
  // Marks the client's record; nothing is sent back from here.
  if (const auto record = SetDataMgr::Instance()->systemSetInfo()) record->set_is_comment(true);
}

void SetProxy::OnModuleChangeInfoPush(const ModuleChangeInfoPush& push) {
  HOTFIX(this, push);
  // If the module is listed more than once, the last entry decides. Any value but 0 means free.
  for (auto& module : push.info_lst())
    if (module.f1() == kFreeMoveModule) SetDataMgr::Instance()->SetIsDailyFreeMoveCity(module.f2() != 0);
}

}  // namespace KorvGame
