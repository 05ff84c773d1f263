// The leaderboards of lords and alliances, written anew whenever somebody asks. Places count from 0.

#include "config/AttrID.h"
#include "protocol/Rank.pb.h"
#include "services/Activities.h"
#include "services/Alliance.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Lord.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "util/Whole.h"

namespace KorvGame::Services {

using namespace PB::Proto;

namespace {

// Ranks lords and alliances on request and keeps no list between requests. ValueOf gives the
// number for a board, Rank turns the numbers into a sorted and cut list, and PlaceOf looks up one
// entry there, so a player's own place always agrees with the rows. The order of Board matters,
// since OwnPlace tells lord, alliance and campaign boards apart by comparing their numbers. The
// campaign place is asked of OnCampaignPlace instead.
enum Board { kLordPower = 1, kLordKills, kLordCastle, kLordLevel, kAlliancePower, kAllianceKills, kCampaignBoard };
constexpr size_t kBoardRows = 100;

template <class T>
using Places = std::vector<std::pair<T*, int64_t>>;

int64_t ValueOf(Player& p, int board) {
  switch (board) {
    case kLordPower:
      return Attribute(p, AttrID::Power);
    case kLordKills:
      return Total(p, Deed::Killed);
    case kLordCastle:
      return p.Of<City>().Level(BuildType::Castle);
    default:
      return ShortOf(p).level();
  }
}

// Adds up the members' own values: their power for kAlliancePower, their kills for whatever other
// board is asked.
int64_t ValueOf(Alliance& alliance, int board) {
  int64_t sum = 0;
  for (Player* member : alliance.Players()) sum += ValueOf(*member, board == kAlliancePower ? kLordPower : kLordKills);
  return sum;
}

// Who has nothing to show isn't listed.
template <class T>
Places<T> Rank(const std::vector<T*>& all, int board) {
  Places<T> places;
  for (T* one : all)
    if (const int64_t value = ValueOf(*one, board); value > 0) places.emplace_back(one, value);
  // Stable, so equal values keep the order in which they were given. The cut has to follow the
  // sorting, or high values could be lost.
  std::ranges::stable_sort(places, std::greater(), &Places<T>::value_type::second);
  if (places.size() > kBoardRows) places.resize(kBoardRows);
  return places;
}

template <class T>
int PlaceOf(const T* one, const Places<T>& places) {
  const auto found = std::ranges::find(places, one, &Places<T>::value_type::first);
  return found == places.end() ? -1 : int(found - places.begin());
}

int OwnPlace(Player& p, int board) {
  if (board < kAlliancePower) return PlaceOf(&p, Rank(p.realm.Everybody(), board));
  // A player without an alliance gives a null pointer here, which matches no entry and so yields
  // -1.
  if (board < kCampaignBoard) return PlaceOf(AllianceOf(p), Rank(Alliances(p.realm), board));
  int place = -1;
  OnCampaignPlace.Tell(p, place);
  return place;
}

int Clamped(int64_t value) {
  return Whole(value);
}

const Feature leaderboards([] {
  // They have fought before anybody came.
  OnGrown([](Player& p) {
    // The factor runs from 20 to 32 by id, so residents with equal castles can differ. Castle 10
    // and id 5 give 7 * 5 % 13 = 9, thus 100 * 29 = 2900 kills.
    const int castle = p.Of<City>().Level(BuildType::Castle);
    if (p.isResident) Did(p, Deed::Killed, castle * castle * (20 + 7 * p.id % 13));
  });

  On([](Player& p, const RankChartInfoReq&, RankChartInfoResp& answer) {
    for (int board = kLordPower; board <= kCampaignBoard; ++board) {
      auto& own = *answer.add_rank_info_lst();
      own.set_type(board);
      own.set_ranking(OwnPlace(p, board));
    }
  });

  On([](Player& p, const RankChartLordReq& ask, RankChartLordResp& answer) {
    Require(ask.type() >= kLordPower && ask.type() <= kLordLevel);
    const auto places = Rank(p.realm.Everybody(), ask.type());
    answer.set_self_rank(PlaceOf(&p, places));
    for (auto [lord, value] : places) {
      const Alliance* his = AllianceOf(*lord);
      auto& row = *answer.add_rank_lst();
      // The row is already added, so the first one finds size 1 and gets place 0.
      row.set_ranking(answer.rank_lst_size() - 1);
      row.set_id(lord->id);
      row.set_player_name(lord->name);
      row.set_icon_id(lord->icon);
      row.set_val(Clamped(value));
      row.set_union_id(his ? his->id : 0);
      row.set_union_abbr(his ? his->shortName : "");
    }
  });

  On([](Player& p, const RankChartUnionReq& ask, RankChartUnionResp& answer) {
    Require(ask.type() == kAlliancePower || ask.type() == kAllianceKills);
    const auto places = Rank(Alliances(p.realm), ask.type());
    answer.set_union_rank(PlaceOf(AllianceOf(p), places));
    for (auto [alliance, value] : places) {
      auto& row = *answer.add_rank_lst();
      row.set_ranking(answer.rank_lst_size() - 1);
      row.set_id(alliance->id);
      // Text that doesn't begin with a number becomes 0.
      row.set_flag(std::atoi(alliance->flag.c_str()));
      row.set_union_name(alliance->name);
      row.set_union_abbr(alliance->shortName);
      row.set_union_leader_name(alliance->Leader().name);
      row.set_val(Clamped(value));
      row.set_val2(value);
    }
  });
});

}  // namespace
}  // namespace KorvGame::Services
