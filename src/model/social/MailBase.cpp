/*
 * Answers what a list or window asks about one mail by combining the server's record with marks
 * made on the client and with the mail's table row. SetMail has to come before the questions about
 * state or text, since they read the stored record.
 */
#include "model/social/MailBase.h"

#include "config/ScoutTables.h"
#include "config/TableDataMgr.h"
#include "model/social/ForeignText.h"
#include "model/social/MailDataCenter.h"
#include "net/MailContentType.h"
#include "protocol/MailRecords.pb.h"
#include "util/GameExtensions.h"

namespace KorvGame {

MailBasePtr MailBase::Readonly(const PB::Proto::Mail& mail) {
  HOTFIX(mail);
  auto vo = std::make_shared<MailBase>(/*isReadonly=*/true);
  // The record is copied, so the view stays valid after the message it came from is gone.
  vo->SetMail(std::make_shared<PB::Proto::Mail>(mail));
  // Without a row Cfg is null, and MainText and SubText fall back to their default keys unless it
  // is a player's letter.
  vo->Cfg = TableDataMgr::GetTable<MessageGroupTable>()->GetData(mail.content().type());
  return vo;
}

std::shared_ptr<PB::Proto::Mail> MailBase::mail() const {
  HOTFIX(this);
  return mail_;
}

void MailBase::SetMail(std::shared_ptr<PB::Proto::Mail> mail) {
  HOTFIX(this, mail);
  mail_ = std::move(mail);
}

bool MailBase::IsPlayerMail() const {
  HOTFIX(this);
  return mail_->content().type() == MailContentType::Message;
}

bool MailBase::GetReaded() const {
  HOTFIX(this);
  // Either side is enough: ClientReaded covers the time until a fresh record with has_read
  // arrives.
  return mail_->has_read() == 1 || ClientReaded;
}

bool MailBase::GetRecieved() const {
  HOTFIX(this);
  return mail_->received() == 1;
}

bool MailBase::CanRecieve() const {
  HOTFIX(this);
  return !GetRecieved() && mail_->items_size() > 0;
}

bool MailBase::IsProtected() const {
  HOTFIX(this);
  return ClientMarked || CanRecieve();
}

std::string MailBase::MainText() const {
  HOTFIX(this);
  if (IsPlayerMail()) return Format("[b]{0}[-]", EscapeMarkup(mail_->from_user()));
  return Cfg ? ForeignText::OfKey(Cfg->title()) : "Mail_Default_Title";
}

std::string MailBase::SubText() const {
  HOTFIX(this);
  if (IsPlayerMail()) return ToColor(EscapeMarkup(mail_->content().str_info()), "341f08");
  return Cfg ? MailDataCenter::SubMinInfo(*Cfg, *mail_) : "Mail_Default_SubText";
}

}  // namespace KorvGame
