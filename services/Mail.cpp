/*
 * Builds unread mails, numbers them for each player, stamps the time and passes them to OnMail,
 * whose listeners do the rest.
 */
#include "services/Mail.h"

namespace KorvGame::Services {

namespace {
struct MailNumbers {
  int last = 0;
};
}  // namespace

PB::Proto::Mail NewMail(int category, int content) {
  PB::Proto::Mail mail;
  mail.set_from_user_id(0);
  mail.set_from_user("System");
  mail.set_type(category);
  mail.mutable_content()->set_type(content);
  mail.set_received(0);
  mail.set_has_read(0);
  return mail;
}

PB::Proto::Mail NewMail(int category, int content, const std::string& key, const std::vector<std::string>& params) {
  PB::Proto::Mail mail = NewMail(category, content);
  auto& report = *mail.mutable_content()->mutable_params_report();
  report.set_content(key);
  report.mutable_params()->Assign(params.begin(), params.end());
  return mail;
}

int SendMail(Player& to, PB::Proto::Mail mail) {
  // Counted for each player apart, from 1. The number has to be set before OnMail, as listeners
  // get the mail as it is then.
  mail.set_id(++to.Shared<MailNumbers>().last);
  mail.set_send_time(to.Now());
  OnMail.Tell(to, mail);
  return mail.id();
}

}  // namespace KorvGame::Services
