#pragma once
// How any feature writes to a player.

#include "protocol/MailRecords.pb.h"
#include "services/Feature.h"

namespace KorvGame::Services {

// The mailbox's categories. The first one is not for mails: it lists private conversations.
enum MailCategory { kAllianceMail = 2, kActivityMail, kSystemMail, kBattleMail, kGatherMail, kHuntMail, kStageMail };

// An unread mail from the kingdom, still without text, report or items. Its content is a MailContentType.
PB::Proto::Mail NewMail(int category, int content);
// One that the client puts together from a language key and its parameters.
PB::Proto::Mail NewMail(int category, int content, const std::string& key, const std::vector<std::string>& params);

// Gives the mail its number, which it returns, and its time.
int SendMail(Player& to, PB::Proto::Mail mail);
inline Hook<Player&, const PB::Proto::Mail&> OnMail;  // the mailbox keeps it and tells him

}  // namespace KorvGame::Services
