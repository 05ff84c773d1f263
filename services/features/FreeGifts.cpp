// Gifts that cost nothing: for staying online, for coming every day, for being new, and for knowing a code.

#include "config/records/WelfareRecords.pb.h"
#include "protocol/GiftBag.pb.h"
#include "services/City.h"
#include "services/Mail.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

constexpr int kOnlineGifts = 6;  // the last one repeats; the table has them again for larger castles
constexpr int kLadderDays = 7;

constexpr std::string_view kGiftCode = "WELCOME";
constexpr std::pair<int, int> kGiftForCode[] = {{kGold, 100}, {1101302, 2}, {1101109, 3}};
constexpr int kGiftCodeMail = 406;
enum { kUnknownCode = 3371, kCodeUsed };

// Used for both signing in and the new player's gifts. days counts the gifts drawn, so the next
// one is in row days + 1.
struct Ladder {
  int days = 0;
  bool isDrawnToday = false;
};

struct FreeGifts {
  int online = 1, onlineSince = 0;  // 0 until he first asks
  Ladder signIn, newPlayer;
  bool hasUsedCode = false;
};

void GiveGift(Player& p, const KvList& gift) {
  for (auto& pair : gift.kv()) p.Give(pair.key(), pair.value());
}

// Returns the day that he has drawn.
int Climb(Player& p, Ladder& ladder, const auto& rows) {
  // Checked before anything is given: one gift a day, and none after the seventh.
  Require(!ladder.isDrawnToday && ladder.days < kLadderDays, kGone);
  GiveGift(p, RowOf(rows, ladder.days + 1).gift());
  ladder.isDrawnToday = true;
  return ++ladder.days;
}

void TellLadders(Player& p) {
  const auto& gifts = p.Of<FreeGifts>();
  SignInGiftPush signIn;
  signIn.set_drawnum(gifts.signIn.days);
  signIn.set_isdraw(gifts.signIn.isDrawnToday);
  p.Push(signIn);
  NewGiftBagPush newPlayer;
  newPlayer.set_drawnum(gifts.newPlayer.days);
  newPlayer.set_isdraw(gifts.newPlayer.isDrawnToday);
  // The new player's gifts are shown until all seven are drawn; they do not begin again.
  newPlayer.set_isshow(gifts.newPlayer.days < kLadderDays);
  p.Push(newPlayer);
}

const Feature freeGifts([] {
  OnEntered(TellLadders);
  // The client does the same by itself. A missed day, or the seventh, begins a new run of signing in.
  OnNewDay([](Player& p) {
    auto& gifts = p.Of<FreeGifts>();
    gifts.online = 1;
    // For somebody who is away the time stays unset, and his wait starts when he first asks.
    gifts.onlineSince = p.isOnline ? p.Now() : 0;
    // After a draw, 3 days stay 3 and 7 become 0; without one the run falls to 0. The braces also
    // set isDrawnToday back to false.
    gifts.signIn = {gifts.signIn.isDrawnToday ? gifts.signIn.days % kLadderDays : 0};
    // Only the mark of the day goes: a missed day costs a new player nothing.
    gifts.newPlayer.isDrawnToday = false;
  });

  On([](Player& p, const OnLineGiftReq&, OnLineGiftResp& answer) {
    auto& gifts = p.Of<FreeGifts>();
    if (!gifts.onlineSince) gifts.onlineSince = p.Now();
    answer.set_gift_id(gifts.online);
    answer.set_open_time(gifts.onlineSince);
  });

  On([](Player& p, const OnLineGiftDrawReq&, OnLineGiftDrawResp& answer) {
    auto& gifts = p.Of<FreeGifts>();
    const auto& rows = Table<OnLineGiftData>().onlinegiftpb();
    // The wait comes from the row of the gift's own number, whatever the castle; only the contents
    // below depend on it.
    Require(gifts.onlineSince && p.IsDue(gifts.onlineSince + RowOf(rows, gifts.online).time()), kGone);
    const int castle = p.Of<City>().Level(BuildType::Castle);
    // Below castle 10 the row is the gift's number, from 10 it is 6 further on and from 15 it is
    // 12. Gift 3 at castle 12 is row 9.
    GiveGift(p, RowOf(rows, gifts.online + kOnlineGifts * ((castle >= 10) + (castle >= 15))).gift());
    gifts.online = std::min(gifts.online + 1, kOnlineGifts);
    // The next wait runs from this draw, not from when the gift was ready.
    gifts.onlineSince = p.Now();
    answer.set_gift_id(gifts.online);
  });

  On([](Player& p, const SignInGiftDrawReq&, SignInGiftDrawResp& answer) {
    answer.set_drawnum(Climb(p, p.Of<FreeGifts>().signIn, Table<SignInGiftData>().signingiftpb()));
  });
  On([](Player& p, const NewGiftBagDrawReq&, NewGiftBagDrawResp& answer) {
    answer.set_drawnum(Climb(p, p.Of<FreeGifts>().newPlayer, Table<NewPlayerGiftData>().newplayergiftpb()));
  });

  On([](Player& p, const CDKeyReq& ask, CDKeyResp&) {
    Require(ask.cd_key() == kGiftCode, kUnknownCode);
    // Marks the code as used and checks it in one step. It stands after the check of the code
    // itself, so a wrong one does not use up his turn.
    Require(!std::exchange(p.Of<FreeGifts>().hasUsedCode, true), kCodeUsed);
    Mail mail = NewMail(kSystemMail, kGiftCodeMail, "GiftCode_Mail", {});
    for (auto [item, count] : kGiftForCode) AddTo(mail.mutable_items(), item, count);
    SendMail(p, std::move(mail));
  });
});

}  // namespace
}  // namespace KorvGame::Services
