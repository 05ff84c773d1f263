#pragma once
// The mailbox's requests, replies and pushes. A client count says how many mails of the category are held.

#include <map>
#include <string>
#include <vector>

#include "core/OpenRequest.h"
#include "core/Proxy.h"
#include "model/social/MailNotifyPublic.h"

namespace KorvGame {

namespace PB::Proto {
class DeleteMailResp;
class Mail;
class MailsResp;
class NewDeleteMailPush;
class NewDeleteMailResp;
class NewFetchMailPush;
class NewFetchMailResp;
class NotificationNewMail;
class PlayerMailResp;
class QueryRemindResp;
class ReadMailResp;
class ReceiveAttachmentResp;
class SendChangeMarkResp;
class SendUnionMailResp;
}  // namespace PB::Proto

class MailProxy : public BaseProxy<MailProxy> {
 public:
  using Ids = std::vector<int>;
  using MailCallback = Delegate<void(MailBasePtr)>;

  void OnRegister() override;
  void Clear();  // what was under way belongs to the old connection

  void SendQueryRemindReq();
  void SendFetchMailReq(int category, int clientCount);
  void SendNewFetchMailReq(int category, int clientCount);
  void SendDeleteMailReq(const Ids& ids, int clientCount);
  void SendNewDeleteMailReq(const Ids& ids, int clientCount);
  void AutoDeleteMails(const std::vector<PB::Proto::Mail>& mails);
  void SendReadMailReq(const Ids& ids);
  void SendReceiveAttachmentReq(const Ids& ids);
  void SendChangeMarkedReq(const Ids& ids);
  // One mail, read-only; none when it is gone. A new request takes the place of one that still waits.
  void SendMailsReq(int mailId, MailCallback callback);

  void SendSendChatReq(const std::vector<std::string>& names, const std::string& text);
  void SendSendUnionEmailReq(int postId, const std::string& text);

 private:
  void OnQueryRemindResp(const PB::Proto::QueryRemindResp& resp);
  void OnNewMail(const PB::Proto::NotificationNewMail& push);
  void OnNewFetchMailPush(const PB::Proto::NewFetchMailPush& push);
  void OnNewFetchMailResp(const PB::Proto::NewFetchMailResp& resp);
  void OnNewDeleteMailPush(const PB::Proto::NewDeleteMailPush& push);
  void OnNewDeleteMailResp(const PB::Proto::NewDeleteMailResp& resp);
  void OnDeleteMailResp(const PB::Proto::DeleteMailResp& resp);
  void OnReadMailResp(const PB::Proto::ReadMailResp& resp);
  void OnReceiveAttachmentResp(const PB::Proto::ReceiveAttachmentResp& resp);
  void OnSendChangeMarkResp(const PB::Proto::SendChangeMarkResp& resp);
  void OnMailsResp(const PB::Proto::MailsResp& resp);
  void OnPlayerMailResp(const PB::Proto::PlayerMailResp& resp);
  void OnSendUnionMailResp(const PB::Proto::SendUnionMailResp& resp);

  MailCallback mailReqCallback;
  OpenRequests marking_;
  // Mails that went ahead of a reply too long for one frame.
  std::map<int, std::shared_ptr<PB::Proto::NewFetchMailPush>> _fetch_mail_push;  // by category
  std::shared_ptr<PB::Proto::NewDeleteMailPush> _delete_mail_push;
};

}  // namespace KorvGame
