// Members shorten each other's building, healing and research.

#include "protocol/UnionEconomy.pb.h"
#include "services/Alliance.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Lord.h"
#include "services/Residents.h"
#include "services/Rules.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;

constexpr int kLeastHelpSeconds = 60;  // else a hundredth of the whole time
constexpr int kLeastHelps = 5;         // without an embassy
constexpr int kPointsForHelp = 5;

// The client names the work by its plot, while ProgressOf and Hurry want the building's id, so
// both are at hand.
struct HelpableWork {
  Work work;
  int buildingId;
  int askedAt = 0;  // 0: he hasn't asked yet
  std::set<int> helpers;
};

struct HelpableWorks {
  std::map<int, HelpableWork> byPlot;
};

int MostHelps(Player& p) {
  return std::max(Attribute(p, "HelpNum"), kLeastHelps);
}

template <class Push>
void PushOfPlot(Player& p, int plot) {
  Push push;
  push.set_build_id(plot);
  p.Push(push);
}

// Not to those who have helped, or their row would come back.
void TellCall(Player& reader, Player& p, int plot, const HelpableWork& call) {
  const int helps = int(call.helpers.size());
  // The owner gets his row even when the last help is in, so that he sees the full count. For the
  // others there is nothing left to do then.
  if (!call.askedAt || call.helpers.contains(reader.id) || (&reader != &p && helps >= MostHelps(p))) return;
  const BuildInfo& building = p.Of<City>().At(plot);
  UpdateMemberHelpPush push;
  auto& pack = *push.add_member_help_lst();
  pack.set_user_id(p.id);
  pack.set_build_id(plot);
  pack.set_player_name(p.name);
  pack.set_icon_id(p.icon);
  pack.set_timestamp(call.askedAt);
  pack.mutable_proportion()->set_num(helps);
  pack.mutable_proportion()->set_max(MostHelps(p));
  // Whatever is neither building nor healing counts as research. That holds because OfferHelpFor
  // lets no training or forging in.
  pack.set_help_type(call.work == Work::Building  ? UnionHelpType::Upgrade
                     : call.work == Work::Healing ? UnionHelpType::Heal
                                                  : UnionHelpType::Research);
  pack.set_build_type(KindOf(building).id());
  // Research names what is being produced; the others name the level after the present one, so a
  // building of level 7 shows 8.
  pack.set_build_lv(call.work == Work::Research ? building.produce_cfg_id() : LevelOf(building).lv() + 1);
  reader.Push(push);
}

void WithdrawCall(Player& reader, Player& p, int plot) {
  RemoveMemberHelpPush push;
  push.set_user_id(p.id);
  push.set_build_id(plot);
  reader.Push(push);
}

// At every entry too: a reconnection empties the client's lists.
void TellAllCalls(Player& p) {
  const Alliance* alliance = AllianceOf(p);
  if (!alliance) return;
  for (auto& [plot, own] : p.Of<HelpableWorks>().byPlot)
    if (!own.askedAt) PushOfPlot<UpdateSelfHelpPush>(p, plot);
  // The player is among the members himself, so his own calls come back to him here as well.
  for (Player* member : alliance->Players())
    for (auto& [plot, call] : member->Of<HelpableWorks>().byPlot) TellCall(p, *member, plot, call);
}

// The list isn't told directly that work is over: this compares it with the countdowns. It is
// therefore called at each event that may end work, and before the list is relied on. Without an
// alliance the entry goes quietly, as nobody was shown it.
void ForgetEndedWork(Player& p) {
  std::erase_if(p.Of<HelpableWorks>().byPlot, [&](auto& entry) {
    auto& [plot, call] = entry;
    if (ProgressOf(p, call.work, call.buildingId)) return false;
    if (const Alliance* alliance = AllianceOf(p)) {
      PushOfPlot<RemoveSelfHelpPush>(p, plot);
      if (call.askedAt)
        for (Player* member : alliance->Players()) WithdrawCall(*member, p, plot);
    }
    return true;
  });
}

// Also called after each hurry, and so after each help. The emplace then finds the plot taken and
// leaves the entry as it is; replacing it would forget who has helped and that he has asked.
void OfferHelpFor(Player& p, Work work, int id) {
  const BuildInfo* building = p.Of<City>().Find(id);
  if (!building || work == Work::Training || work == Work::Forging) return;
  const int plot = building->build_position();
  if (!p.Of<HelpableWorks>().byPlot.emplace(plot, HelpableWork{work, id}).second) return;
  p.AfterAnswer([plot](Player& p) {  // the client must know the work first
    // Asked again because the work may have ended, or he may have left, before the answer went
    // out.
    if (AllianceOf(p) && p.Of<HelpableWorks>().byPlot.contains(plot)) PushOfPlot<UpdateSelfHelpPush>(p, plot);
  });
}

// False when that call is over, or he has helped with it before.
bool HelpAlly(Player& helper, int playerId, int plot) {
  Player* p = helper.realm.Find(playerId);
  if (!p || p == &helper || !AreAllies(helper, *p)) return false;
  // Ended work must go first: below, the countdown is used without asking whether there is one.
  ForgetEndedWork(*p);
  auto& works = p->Of<HelpableWorks>().byPlot;
  if (!works.contains(plot)) return false;
  HelpableWork& call = works.at(plot);
  // The insertion stands last on purpose. A helper is written down only if the call is open and
  // has room, and a second try by the same one fails here.
  if (!call.askedAt || int(call.helpers.size()) >= MostHelps(*p) || !call.helpers.insert(helper.id).second)
    return false;

  Alliance& alliance = OwnAlliance(helper);
  for (Player* member : alliance.Players()) {
    TellCall(*member, *p, plot, call);
    // With the last help the row disappears for everybody but the owner, who has just been told
    // the full count.
    if (member != p && int(call.helpers.size()) == MostHelps(*p)) WithdrawCall(*member, *p, plot);
  }
  alliance.members.at(helper.id).score += kPointsForHelp;
  const int whole = ProgressOf(*p, call.work, call.buildingId)->total_time();
  // Of 3600 seconds a hundredth would be 36, so 60 are taken off; of 20000 it is 200. This may end
  // the work, and ForgetEndedWork then erases the entry that "call" refers to, so "call" must not
  // be used after this line.
  Hurry(*p, call.work, call.buildingId, std::max(whole / 100, kLeastHelpSeconds));
  Did(helper, Deed::Helped);
  return true;
}

void AskForHelp(Player& p, const ApplyHelpReq& ask, ApplyHelpResp&) {
  const Alliance& alliance = OwnAlliance(p);
  const int plot = ask.build_id();
  ForgetEndedWork(p);
  auto& works = p.Of<HelpableWorks>().byPlot;
  // Work can be called for once. A second request finds askedAt set and is refused.
  Require(works.contains(plot) && !works.at(plot).askedAt, kGone);
  works.at(plot).askedAt = p.Now();
  PushOfPlot<RemoveSelfHelpPush>(p, plot);
  int seconds = 0;
  for (Player* member : alliance.Players()) {
    TellCall(*member, p, plot, works.at(plot));
    // One after the other: the first after 3 seconds, the second after 6, the third after 9. The
    // caller is in the row too, but HelpAlly turns down helping oneself. Ids are passed along
    // because the work may be over by then.
    Act(*member, seconds += 3, [id = p.id, plot](Player& resident) { HelpAlly(resident, id, plot); });
  }
}

// He raises one of his fields, which takes him an hour. The next time he begins where he began before.
void CallAsResident(Player& p) {
  constexpr int kSeconds = 3600;
  // One call at a time: while any work of his is listed, he begins no other.
  if (!p.isResident || !AllianceOf(p) || !p.Of<HelpableWorks>().byPlot.empty()) return;
  auto& city = p.Of<City>();
  for (auto& [plot, field] : city.buildings) {
    if (!IsField(field) || field.is_locked()) continue;
    // Keeps the fields from growing without end. With a castle of level 10 a field may reach 11;
    // at the next turn it steps back to 10 and is raised to 11 again.
    if (LevelOf(field).lv() > city.Level(BuildType::Castle)) field.set_config_id(field.config_id() - 1);
    field.set_build_state(BuildInfo::BUILDING);
    Begin(field.mutable_building_progress(), p.Now(), kSeconds);
    // Must come before the request: through OnWorkAwaited it makes the entry that AskForHelp
    // requires.
    Await(p, Work::Building, field.id());
    ApplyHelpReq ask;
    ask.set_build_id(plot);
    Perform<ApplyHelpResp>(p, ask);
    return;
  }
}

const Feature allianceHelp([] {
  OnWorkAwaited(OfferHelpFor);
  OnWorkFinished([](Player& p, Work, int) { ForgetEndedWork(p); });
  // Work that is called off has no finish, so its entry is found out when the building changes.
  OnBuildingChanged([](Player& p, const BuildInfo&) { ForgetEndedWork(p); });
  OnEntered(TellAllCalls);
  OnJoin([](Alliance&, Player& p) { TellAllCalls(p); });
  OnLeave([](Alliance& alliance, Player& p) {
    for (auto& [plot, call] : p.Of<HelpableWorks>().byPlot) {
      PushOfPlot<RemoveSelfHelpPush>(p, plot);
      // He no longer counts as having asked, so he can call again in his next alliance. The work
      // and those who have helped with it stay listed.
      if (std::exchange(call.askedAt, 0))
        for (Player* member : alliance.Players()) WithdrawCall(*member, p, plot);
    }
  });
  OnResidentsTurn(CallAsResident);
  OnVeteran([](Player& p) {
    for (Player* member : OwnAlliance(p).Players())
      if (OwnAlliance(p).GradeOf(member->id) != UnionRGrade::R4) CallAsResident(*member);
  });

  On(AskForHelp);
  On([](Player& p, const HelpMemberReq& ask, HelpMemberResp&) {
    Require(HelpAlly(p, ask.user_id(), ask.build_id()), kGone);
  });
  On([](Player& p, const HelpAllMemberReq& ask, HelpAllMemberResp&) {
    OwnAlliance(p);
    // Calls that are over by now are passed over, and the rest still get their help. A single
    // request is refused instead.
    for (auto& call : ask.help_lst()) HelpAlly(p, call.id(), call.value());
  });
});

}  // namespace
}  // namespace KorvGame::Services
