// Keeps what SendMail brings, and hands it out page by page.

#include "net/MailContentType.h"
#include "protocol/Mail.pb.h"
#include "services/Alliance.h"
#include "services/Chat.h"
#include "services/Mail.h"
#include "services/Pages.h"
#include "services/Rules.h"

namespace KorvGame::Services {
namespace {

using PB::Proto::Mail;

constexpr int kPage = 15;

// Pointers from Find hold only until the list changes, as a new mail at the front moves the
// others.
struct Mailbox {
  std::vector<Mail> mails;  // the newest first

  Mail* Find(int id) {
    const auto found = std::ranges::find(mails, id, &Mail::id);
    return found == mails.end() ? nullptr : &*found;
  }
  // So many of a category, from that index of its list on.
  std::vector<Mail> Part(int category, int from, int most) const {
    std::vector<Mail> part;
    // The index falls only for mails of the category, because the type is tested first. From 2 on,
    // the first two are passed over and the third is taken.
    for (auto& mail : mails)
      if (mail.type() == category && --from < 0 && int(part.size()) < most) part.push_back(mail);
    return part;
  }
  int Count(int category) const { return int(std::ranges::count(mails, category, &Mail::type)); }
};

// Once received, a mail no longer counts as holding items: it isn't paid out twice and may be
// deleted.
bool HoldsItems(const Mail& mail) {
  return mail.items_size() > 0 && !mail.received();
}

// Returns the last of them, which fit the answer; the others are sent ahead.
template <class SendAhead>
std::vector<Mail> LastFrameOf(const std::vector<Mail>& mails, SendAhead sendAhead) {
  // If 10 of 15 mails fit a frame, those are sent ahead and the other 5 returned. An empty list
  // returns an empty frame at once. PageOf has to give at least one mail while some are left, or
  // the loop wouldn't end.
  for (size_t sent = 0;;) {
    std::vector<Mail> frame = PageOf(mails, int(sent), INT_MAX);
    if ((sent += frame.size()) == mails.size()) return frame;
    sendAhead(frame);
  }
}

void WriteLetter(Player& reader, Player& writer, const std::string& text) {
  Mail letter = NewMail(kAllianceMail, MailContentType::Message);
  letter.set_from_user_id(writer.id);
  letter.set_from_user(writer.name);
  letter.set_from_user_icon(writer.icon);
  letter.mutable_content()->set_str_info(text);
  SendMail(reader, letter);
}

}  // namespace

static const Feature mailbox([] {
  using namespace PB::Proto;

  OnMail([](Player& p, const Mail& mail) {
    // Residents keep no mailbox, so letters to them are dropped here.
    if (p.isResident) return;
    auto& mails = p.Of<Mailbox>().mails;
    // Kept whether or not the player is there; the push is only for those online, and others find
    // the mail when they fetch.
    mails.insert(mails.begin(), mail);
    NotificationNewMail push;
    *push.mutable_mail_envelope() = mail;
    if (p.isOnline) p.Push(push);
  });

  On([](Player& p, const QueryRemindReq&, QueryRemindResp& answer) {
    // Each category gets an entry, even with nothing new in it. The categories have to be
    // consecutive numbers for this loop.
    for (int category = kAllianceMail; category <= kStageMail; ++category) {
      auto& remind = *answer.add_remind();
      remind.set_type(category);
      remind.set_new_count(int(std::ranges::count_if(
          p.Of<Mailbox>().mails, [&](const Mail& mail) { return mail.type() == category && !mail.has_read(); })));
    }
  });
  On([](Player& p, const NewFetchMailReq& ask, NewFetchMailResp& answer) {
    Require(ask.client_count() >= 0);
    // What the client already lists is the index to go on from. Frames that don't fit the answer
    // are pushed while this runs, so before the answer is returned.
    const auto last = LastFrameOf(p.Of<Mailbox>().Part(ask.type(), ask.client_count(), kPage), [&](auto& first) {
      NewFetchMailPush push;
      push.set_type(ask.type());
      push.mutable_mails()->Assign(first.begin(), first.end());
      p.Push(push);
    });
    answer.set_type(ask.type());
    // The whole category, not just this page.
    answer.set_total(p.Of<Mailbox>().Count(ask.type()));
    answer.mutable_mails()->Assign(last.begin(), last.end());
  });
  On([](Player& p, const MailsReq& ask, MailsResp& answer) {
    for (int id : ask.mail_ids()) {
      const Mail* mail = p.Of<Mailbox>().Find(id);
      // A mail that is too big for the room left is named as failed, but smaller ones after it may
      // still fit.
      if (mail && answer.ByteSizeLong() + mail->ByteSizeLong() < kRoomForList)
        *answer.add_mails() = *mail;
      else
        answer.add_fail_ids(id);
    }
  });

  On([](Player& p, const ReadMailReq& ask, ReadMailResp& answer) {
    for (int id : ask.mail_ids())
      if (Mail* mail = p.Of<Mailbox>().Find(id)) {
        mail->set_has_read(1);
        answer.add_mail_ids(id);
      }
  });
  // Also for mails without items: "read all" asks so.
  On([](Player& p, const ReceiveAttachmentReq& ask, ReceiveAttachmentResp& answer) {
    // Added up over all the mails, so that each item is given and shown once, with its total.
    std::map<int, int64_t> won;
    for (int id : ask.mail_ids()) {
      Mail* mail = p.Of<Mailbox>().Find(id);
      if (!mail) continue;
      // Tested before the mail is marked as received below; an id that is asked twice therefore
      // pays only once.
      if (HoldsItems(*mail))
        for (auto& item : mail->items()) won[item.item_id()] += item.count();
      mail->set_has_read(1);
      mail->set_received(1);
      answer.add_mail_ids(id);
    }
    // Given only after the loop, which holds pointers into the mailbox: a mail arriving because of
    // a gift would move what they point to.
    for (auto [item, count] : won) {
      p.Give(item, count);
      AddTo(answer.mutable_reward()->mutable_items(), item, count);
    }
  });
  On([](Player& p, const SendChangeMarkReq& ask, SendChangeMarkResp& answer) {
    for (int id : ask.mail_ids())
      if (Mail* mail = p.Of<Mailbox>().Find(id))
        mail->set_marked(!mail->marked());
      else
        answer.add_fail_ids(id);
  });
  // Favourites aren't spared here: the client tells of its marks only when the mailbox closes.
  On([](Player& p, const NewDeleteMailReq& ask, NewDeleteMailResp& answer) {
    Mailbox& box = p.Of<Mailbox>();
    // A set, so that repeated ids don't lengthen the tail, whose size is the number of mails
    // deleted.
    std::set<int> going;
    int category = 0;
    for (int id : ask.mail_ids())
      if (const Mail* mail = box.Find(id); mail && !HoldsItems(*mail)) {
        going.insert(id);
        // The last one decides; the client is taken to delete from one category at a time.
        category = mail->type();
      }
    // The mails that move up into the gaps: a client listing 15 that deletes 3 gets the 16th to
    // the 18th. Taken before the deletion, because client_count still counts the mails that go.
    auto tail = box.Part(category, std::max(ask.client_count(), 0), int(going.size()));
    const auto goes = [&](const Mail& mail) { return going.contains(mail.id()); };
    // If the client deletes mails beyond those it lists, the tail can contain them too.
    std::erase_if(tail, goes);
    std::erase_if(box.mails, goes);
    const auto last = LastFrameOf(tail, [&](auto& first) {
      NewDeleteMailPush push;
      push.mutable_tail_mails()->Assign(first.begin(), first.end());
      p.Push(push);
    });
    answer.mutable_mail_ids()->Assign(going.begin(), going.end());
    answer.mutable_tail_mails()->Assign(last.begin(), last.end());
  });

  OnNewPlayer([](Player& p) {
    Mail welcome = NewMail(kSystemMail, MailContentType::System);
    welcome.mutable_content()->set_str_info("Mail_Welcome_Body");
    SendMail(p, welcome);
    Mail aid = NewMail(kSystemMail, MailContentType::SystemAid);
    aid.mutable_content()->set_str_info("Mail_Aid_Body");
    // Items hang on the mail and reach the player only when he collects them.
    for (auto& item : Entries(Constant("first_mail_items"))) AddTo(aid.mutable_items(), item.at(0), item.at(1));
    SendMail(p, aid);
  });
  OnJoin([](Alliance& alliance, Player& p) {
    Player& leader = alliance.Leader();
    // A leader isn't welcomed by himself.
    if (&leader == &p) return;
    WriteLetter(
        p, leader,
        "Welcome to " + alliance.name + ", " + p.name + "! Help the others when they build, and they will help you.");
  });
});

// What the client's mail service still can ask, though no window does.
static const Feature olderMailRequests([] {
  using namespace PB::Proto;

  On([](Player& p, const FetchMailReq& ask, FetchMailResp& answer) {
    // Nothing is pushed ahead here. If fewer than a page fit, the client gets the rest by asking
    // again with a higher count.
    const auto page = PageOf(p.Of<Mailbox>().Part(ask.type(), ask.client_count(), kPage), 0, kPage);
    answer.set_type(ask.type());
    answer.set_total(p.Of<Mailbox>().Count(ask.type()));
    answer.mutable_mails()->Assign(page.begin(), page.end());
  });
  On([](Player& p, const DeleteMailReq& ask, DeleteMailResp& answer) {
    // Passed on to the newer request, so that mails with uncollected items are spared here too.
    NewDeleteMailReq newer;
    *newer.mutable_mail_ids() = ask.mail_ids();
    newer.set_client_count(INT_MAX);  // no mails move up
    *answer.mutable_mail_ids() = Perform<NewDeleteMailResp>(p, newer).mail_ids();
  });
  On([](Player& p, const PlayerMailReq& ask, PlayerMailResp& answer) {
    // Keeps a letter well below the room of an answer; a mail bigger than that could never be
    // handed out by MailsReq.
    Require(ask.message().size() < kRoomForList / 4);
    for (auto& name : ask.names())
      if (Player* reader = p.realm.Find(name); reader && Listens(*reader, p))
        WriteLetter(*reader, p, ask.message());
      else
        answer.add_failed_names(name);
  });
  On([](Player& p, const SendUnionMailReq& ask, SendUnionMailResp& answer) {
    Require(ask.content().size() < kRoomForList / 4);
    auto readers = OwnAlliance(p).Players();
    // Removed before sending, so that the number in the answer is that of the letters really
    // written.
    std::erase_if(readers, [&](Player* reader) { return reader == &p || !Listens(*reader, p); });
    for (Player* reader : readers) WriteLetter(*reader, p, ask.content());
    answer.set_post_id(ask.post_id());
    answer.set_num(int(readers.size()));
  });
});

}  // namespace KorvGame::Services
