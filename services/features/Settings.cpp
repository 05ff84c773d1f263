// The settings that travel with the account, the guide's gift of soldiers, and the day's free move.

#include "services/Settings.h"

#include "config/records/PlayerRecords.pb.h"
#include "protocol/Settings.pb.h"
#include "services/City.h"
#include "services/Kingdom.h"
#include "services/Rules.h"
#include "services/Tables.h"

namespace KorvGame::Services {
namespace {

// Keeps the account's settings and offers a free move once a day. TellFreeMove works with two
// flags: wasGiven, reset by each new day, and isOffered in FreeMove, which holds whether an offer
// stands. Entering, a moved castle, a changed castle building and a new day all call it. The other
// handlers read and write the player's SystemSetInfo, which also counts the guide's gifts.
struct FreeMoveOfTheDay {
  bool wasGiven = false;
};

// Also when there is none: the client never takes the offer back by itself.
void TellFreeMove(Player& p) {
  constexpr int kFreeMoveModule = 1;
  // The level is tested first, so a castle too small leaves wasGiven alone and can still earn the
  // offer when it grows that day. The exchange lets the offer be made once a day, and an unused
  // one doesn't add up with the next.
  if (p.Of<City>().Level(BuildType::Castle) >= Number("free_move_castle_lv") &&
      !std::exchange(p.Of<FreeMoveOfTheDay>().wasGiven, true))
    p.Of<FreeMove>().isOffered = true;
  PB::Proto::ModuleChangeInfoPush push;
  auto& module = *push.add_info_lst();
  module.set_f1(kFreeMoveModule);
  module.set_f2(p.Of<FreeMove>().isOffered);
  p.Push(push);
}

}  // namespace

bool HasChosen(Player& p, Option option) {
  return std::ranges::count(p.Of<PB::Proto::SystemSetInfo>().show_ption(), int(option));
}

static const Feature settings([] {
  using namespace PB::Proto;
  using PB::Table::NotificationTypeData, PB::Table::OptionSetData;

  OnNewPlayer([](Player& p) {
    auto& kept = p.Of<SystemSetInfo>();
    for (auto& row : Table<OptionSetData>().optionsetpb())
      if (row.is_on()) kept.add_show_ption(row.id());
    for (auto& row : Table<NotificationTypeData>().notificationtypepb())
      if (row.defaultenable()) kept.add_msg_notification(row.notificationtype());
  });

  // The whole record comes, but the rest of it is the server's: rewards depend on it.
  On([](Player& p, const SystemSetReq& ask, SystemSetResp&) {
    auto& kept = p.Of<SystemSetInfo>();
    const SystemSetInfo& wanted = ask.system_set();
    // Fields are copied one by one, so that guide_num, which limits the guide's gifts, can't be
    // overwritten by the client.
    kept.set_using_language(wanted.using_language());
    kept.set_is_translation(wanted.is_translation());
    *kept.mutable_translation_language() = wanted.translation_language();
    *kept.mutable_msg_notification() = wanted.msg_notification();
    *kept.mutable_show_ption() = wanted.show_ption();
  });
  On([](Player&, const AccountLanguageReq&, AccountLanguageResp&) {});  // the device's language is no choice of his

  On([](Player& p, const DrawGuideAwardsReq&, DrawGuideAwardsResp& answer) {
    auto& kept = p.Of<SystemSetInfo>();
    // With a limit of 3, a guide_num of 2 still earns a gift and 3 doesn't.
    answer.set_ret(kept.guide_num() < Number("guide_soldiers_reward_number"));
    if (!answer.ret()) return;
    kept.set_guide_num(kept.guide_num() + 1);
    // Each entry holds an item and its count.
    for (auto& reward : Entries(Constant("guide_soldiers_reward"))) p.Give(reward.at(0), reward.at(1));
  });
  On([](Player& p, const CommentReq&, CommentResp&) { p.Of<SystemSetInfo>().set_is_comment(true); });
  On([](Player& p, const SetClientSideContentReq& ask, SetClientSideContentResp&) {
    auto& kept = *p.Of<SystemSetInfo>().mutable_contentlist();
    for (auto& pair : ask.contentlist()) {
      // A pair with a known f1 replaces the old one, another is appended. The search is repeated
      // for each pair, so it also finds those just added.
      const auto old = std::find_if(kept.begin(), kept.end(), [&](auto& other) { return other.f1() == pair.f1(); });
      *(old == kept.end() ? kept.Add() : &*old) = pair;
    }
  });

  OnEntered(TellFreeMove);
  // The push waits until the move has been answered.
  OnCastleMoved([](Player& p, Tile) { p.AfterAnswer(TellFreeMove); });
  OnBuildingChanged([](Player& p, const BuildInfo& building) {
    if (Is(building, BuildType::Castle)) TellFreeMove(p);
  });
  OnNewDay([](Player& p) {
    // Must be reset before the call, or no new offer would be made.
    p.Of<FreeMoveOfTheDay>().wasGiven = false;
    TellFreeMove(p);
  });
});

}  // namespace KorvGame::Services
