/*
 * Carries the mailbox's talk with the server: the Send methods build requests, and the handlers
 * registered in OnRegister take replies and pushes, hand the data to MailDataCenter and refresh
 * the list or notify windows. Pushes that belong to a page or a deletion are gathered until the
 * reply comes, then joined in front of its mails. Reading, collecting and deleting change the
 * mailbox only on the reply, whereas favourites are flipped on sending and undone on failure.
 * Clear forgets what was still being gathered.
 */
#include "model/social/MailProxy.h"

#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "model/player/BagNotifyPublic.h"
#include "model/social/FromAbove.h"
#include "model/social/MailDataCenter.h"
#include "net/NetSocketMgr.h"
#include "protocol/Mail.pb.h"
#include "util/StrUtil.h"

namespace KorvGame {

using namespace PB::Proto;

KORV_PROXY(MailProxy)
KORV_FILLS(MailProxy, SendQueryRemindReq)

namespace {

// Works for request types with a mail_ids field. Callers add further fields themselves, as
// SendNewDeleteMailReq does with client_count.
template <class Request>
Request AboutMails(const MailProxy::Ids& ids) {
  Request request;
  request.mutable_mail_ids()->Add(ids.begin(), ids.end());
  return request;
}

template <class Reply>
MailProxy::Ids MailIdsOf(const Reply& reply) {
  return {reply.mail_ids().begin(), reply.mail_ids().end()};
}

// The server hasn't changed them.
void UndoMarks(const MailProxy::Ids& ids) {
  // Flips ServerMarked back and makes ClientMarked follow. For a newly marked mail ServerMarked
  // went from false to true on sending, and this returns both to false. It counts on exactly one
  // flip before it; without that it would turn the mark the wrong way.
  for (int id : ids)
    if (const auto vo = MailDataCenter::Instance()->Find(id)) vo->ClientMarked = vo->ServerMarked = !vo->ServerMarked;
}

// "(ABC)[R4] Name " is "Name".
std::string WithoutTags(std::string name) {
  // Round brackets go first, then square ones: "(ABC)[R4] Name " loses 5 characters, then 4, and
  // Trim removes the spaces. A tag must start the name, so the square one is recognised only once
  // the round one is gone. An empty pair stays, because its closing bracket is at position 1.
  for (auto [open, close] : {std::pair('(', ')'), std::pair('[', ']')})
    if (const size_t end = name.rfind(close); name.starts_with(open) && end != name.npos && end > 1)
      name.erase(0, end + 1);
  return std::string(StrUtil::Trim(name));
}

}  // namespace

void MailProxy::OnRegister() {
  HOTFIX(this);
  using P = MailProxy;
  BaseProxy::OnRegister();
  AddMapping<QueryRemindReq, QueryRemindResp>({this, &P::OnQueryRemindResp});
  // The reply to FetchMailReq is accepted and ignored; pages come through NewFetchMailReq instead.
  AddMapping<FetchMailReq, FetchMailResp>([](auto&) {});
  AddMapping<DeleteMailReq, DeleteMailResp>({this, &P::OnDeleteMailResp});
  AddMapping<ReadMailReq, ReadMailResp>({this, &P::OnReadMailResp});
  AddMapping<ReceiveAttachmentReq, ReceiveAttachmentResp>({this, &P::OnReceiveAttachmentResp});
  AddMapping<PlayerMailReq, PlayerMailResp>({this, &P::OnPlayerMailResp});
  AddMapping<SendUnionMailReq, SendUnionMailResp>({this, &P::OnSendUnionMailResp});
  AddMapping<SendChangeMarkReq, SendChangeMarkResp>({this, &P::OnSendChangeMarkResp});
  AddMapping<MailsReq, MailsResp>({this, &P::OnMailsResp});
  AddMapping<NewFetchMailReq, NewFetchMailResp>({this, &P::OnNewFetchMailResp});
  AddMapping<NewDeleteMailReq, NewDeleteMailResp>({this, &P::OnNewDeleteMailResp});
  AddPushListen<NotificationNewMail>({this, &P::OnNewMail});
  AddPushListen<NewFetchMailPush>({this, &P::OnNewFetchMailPush});
  AddPushListen<NewDeleteMailPush>({this, &P::OnNewDeleteMailPush});
}

void MailProxy::Clear() {
  HOTFIX(this);
  // Otherwise pushes gathered earlier would be joined to a later reply, and an old callback could
  // still be called.
  mailReqCallback = {};
  _fetch_mail_push.clear();
  _delete_mail_push = nullptr;
}

// ---- what has come ----

void MailProxy::SendQueryRemindReq() {
  HOTFIX(this);
  SendRequest(QueryRemindReq());
}

void MailProxy::OnQueryRemindResp(const QueryRemindResp& resp) {
  HOTFIX(this, resp);
  MailDataCenter::Instance()->NetInitUnread({resp.remind().begin(), resp.remind().end()});
}

void MailProxy::OnNewMail(const NotificationNewMail& push) {
  HOTFIX(this, push);
  if (!push.has_mail_envelope()) return;
  auto* mailbox = MailDataCenter::Instance();
  // A push can come before the mailbox is set up, and without groups _AddNewMail would drop the
  // mail.
  if (!mailbox->IsInit()) mailbox->Init();
  mailbox->NetNewMail(push.mail_envelope());
  SendNotification(NotifyPublic::NEW_MAIL_TIPS, push.mail_envelope());
  Above::MailEntryMediator::RefreshAtBegin();
}

void MailProxy::SendFetchMailReq(int category, int clientCount) {
  HOTFIX(this, category, clientCount);
  SendNewFetchMailReq(category, clientCount);
}

void MailProxy::SendNewFetchMailReq(int category, int clientCount) {
  HOTFIX(this, category, clientCount);
  NewFetchMailReq request;
  request.set_type(category);
  request.set_client_count(clientCount);
  SendRequest(request);
}

void MailProxy::OnNewFetchMailPush(const NewFetchMailPush& push) {
  HOTFIX(this, push);
  // Kept per category, so the pages of two categories don't mix. MergeFrom appends repeated
  // fields, which keeps the mails in the order the pushes came.
  auto& ahead = _fetch_mail_push[push.type()];
  if (!ahead) ahead = std::make_shared<NewFetchMailPush>();
  ahead->MergeFrom(push);
}

void MailProxy::OnNewFetchMailResp(const NewFetchMailResp& resp) {
  HOTFIX(this, resp);
  NewFetchMailResp page;
  // extract takes the gathered pushes out of the map, so they can't turn up again in a later page.
  // Only their mails are moved, ahead of the reply's own; type and total come from resp.
  if (const auto ahead = _fetch_mail_push.extract(resp.type()))
    page.mutable_mails()->Swap(ahead.mapped()->mutable_mails());
  page.MergeFrom(resp);
  MailDataCenter::Instance()->NetInitMails(page);
}

void MailProxy::SendMailsReq(int mailId, MailCallback callback) {
  HOTFIX(this, mailId, callback);
  // There is one slot, so a second question asked before the first is answered replaces its
  // callback.
  mailReqCallback = std::move(callback);
  SendRequest(AboutMails<MailsReq>({mailId}));
}

void MailProxy::OnMailsResp(const MailsResp& resp) {
  HOTFIX(this, resp);
  // The second test also makes sure that mails(0) exists when no id has failed.
  if (Net::IsOpen<MailsReq>() || (resp.fail_ids().empty() && resp.mails().empty())) return;
  // The slot is emptied before the callback runs, so the callback can itself call SendMailsReq. It
  // gets the first mail as a read-only view, or null if an id failed.
  std::exchange(mailReqCallback, {})(resp.fail_ids().empty() ? MailBase::Readonly(resp.mails(0)) : nullptr);
}

// ---- reading and collecting ----

void MailProxy::SendReadMailReq(const Ids& ids) {
  HOTFIX(this, ids);
  if (!ids.empty()) SendRequest(AboutMails<ReadMailReq>(ids));
}

void MailProxy::OnReadMailResp(const ReadMailResp& resp) {
  HOTFIX(this, resp);
  // The red dot changes with the reply, and only for the ids that the server names in it.
  MailDataCenter::Instance()->ReadMail(MailIdsOf(resp));
}

void MailProxy::SendReceiveAttachmentReq(const Ids& ids) {
  HOTFIX(this, ids);
  SendRequest(AboutMails<ReceiveAttachmentReq>(ids));
}

// Only now they count as collected: one that was refused must not be deleted with its items.
void MailProxy::OnReceiveAttachmentResp(const ReceiveAttachmentResp& resp) {
  HOTFIX(this, resp);
  if (resp.mail_ids().empty()) return;
  // The mails are updated before the refresh, so the redrawn list shows them as read and
  // collected.
  const auto spent = MailDataCenter::Instance()->RecvAndReadMail(MailIdsOf(resp));
  Above::MailEntryMediator::RefreshAtCurPos();
  const auto& items = resp.reward().items();
  if (items.empty()) return;
  AutoDeleteMails(spent);
  SendNotification(BagNotifyPublic::ShowBagRewardItemWindow, items);
}

// ---- favourites ----

void MailProxy::SendChangeMarkedReq(const Ids& ids) {
  HOTFIX(this, ids);
  // The undo is handed over before the flags change. It holds its own copy of ids, because it may
  // run after this call has ended.
  marking_.Begin({this, [ids] { UndoMarks(ids); }});
  // Flipped ahead of the reply, so DecideChangeMarkes compares with the state just asked for and
  // doesn't send the same change again.
  for (int id : ids)
    if (const auto vo = MailDataCenter::Instance()->Find(id)) vo->ServerMarked = !vo->ServerMarked;
  SendRequest(AboutMails<SendChangeMarkReq>(ids));
}

void MailProxy::OnSendChangeMarkResp(const SendChangeMarkResp& resp) {
  HOTFIX(this, resp);
  // Without failures the flip made on sending stands, and nothing is left to do.
  if (resp.fail_ids().empty()) return;
  Debuger::LogError("SendChangeMarkResp fail ids count != 0--the first id is----->{0}", resp.fail_ids(0));
  UndoMarks({resp.fail_ids().begin(), resp.fail_ids().end()});
}

// ---- deleting ----

void MailProxy::SendDeleteMailReq(const Ids& ids, int clientCount) {
  HOTFIX(this, ids, clientCount);
  SendNewDeleteMailReq(ids, clientCount);
}

void MailProxy::SendNewDeleteMailReq(const Ids& ids, int clientCount) {
  HOTFIX(this, ids, clientCount);
  if (ids.empty()) return;
  auto request = AboutMails<NewDeleteMailReq>(ids);
  request.set_client_count(clientCount);
  SendRequest(request);
}

void MailProxy::AutoDeleteMails(const std::vector<Mail>& mails) {
  HOTFIX(this, mails);
  // The count is taken from the first mail's category, so the mails passed should all be of that
  // one. An empty list or a category without a group sends nothing.
  const auto group = mails.empty() ? nullptr : MailDataCenter::Instance()->GetGroupData(mails[0].type());
  if (!group) return;
  Ids ids;
  for (auto& mail : mails) ids.push_back(mail.id());
  SendDeleteMailReq(ids, group->GetClientMailCount());
}

void MailProxy::OnNewDeleteMailPush(const NewDeleteMailPush& push) {
  HOTFIX(this, push);
  if (!_delete_mail_push) _delete_mail_push = std::make_shared<NewDeleteMailPush>();
  // One store serves all categories here, unlike the one for pages.
  _delete_mail_push->MergeFrom(push);
}

void MailProxy::OnNewDeleteMailResp(const NewDeleteMailResp& resp) {
  HOTFIX(this, resp);
  if (resp.mail_ids().empty()) return;
  // Pushes and reply become one DeleteMailResp, so both forms of deletion end in OnDeleteMailResp.
  // Its tail mails are the pushed ones, then the reply's, and DeleteMail appends them in that
  // order.
  DeleteMailResp whole;
  *whole.mutable_mail_ids() = resp.mail_ids();
  if (const auto ahead = std::exchange(_delete_mail_push, {}))
    whole.mutable_tail_mails()->Swap(ahead->mutable_tail_mails());
  whole.mutable_tail_mails()->MergeFrom(resp.tail_mails());
  OnDeleteMailResp(whole);
}

void MailProxy::OnDeleteMailResp(const DeleteMailResp& resp) {
  HOTFIX(this, resp);
  if (resp.mail_ids().empty()) return;
  // Deleted mails go and the fill-ins arrive in one step, so the refresh after it draws the
  // finished list.
  MailDataCenter::Instance()->DeleteMail(MailIdsOf(resp), {resp.tail_mails().begin(), resp.tail_mails().end()});
  Above::MailEntryMediator::RefreshAtBegin();
}

// ---- letters as mail; the windows send theirs as private chat ----

void MailProxy::SendSendChatReq(const std::vector<std::string>& names, const std::string& text) {
  HOTFIX(this, names, text);
  PlayerMailReq request;
  for (auto& name : names) request.add_names(WithoutTags(name));
  request.set_message(text);
  SendRequest(request);
}

void MailProxy::OnPlayerMailResp(const PlayerMailResp& resp) {
  HOTFIX(this, resp);
  // Partial success counts as failure, and the names that failed aren't passed on.
  SendNotification(MailNotifyPublic::NetSendPlayerMailResult, resp.failed_names().empty());
}

void MailProxy::SendSendUnionEmailReq(int postId, const std::string& text) {
  HOTFIX(this, postId, text);
  SendUnionMailReq request;
  request.set_post_id(postId);
  request.set_content(text);
  SendRequest(request);
}

void MailProxy::OnSendUnionMailResp(const SendUnionMailResp& resp) {
  HOTFIX(this, resp);
  SendNotification(MailNotifyPublic::NetSendUnionMailResult, resp.num());
}

}  // namespace KorvGame
