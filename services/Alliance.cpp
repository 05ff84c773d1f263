/*
 * Keeps the alliances of a realm and who belongs to them, and tells the players what has changed.
 * Membership is held twice, as an id with the player and as an entry with the alliance; Join and
 * Leave change both before anyone is told, since the messages are built from that state. Other
 * features join in through the hooks that are called on the way. When the last member leaves, the
 * alliance is erased, and references to it end there.
 */
#include "services/Alliance.h"

#include "config/AttrID.h"
#include "config/records/AllianceRecords.pb.h"
#include "protocol/Union.pb.h"
#include "services/Lord.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

constexpr size_t kLogEntries = 50;

// One for the realm. A map leaves its entries where they are when others come or go, so pointers
// to an alliance hold until it is itself erased. The last id only rises, so the id of a dissolved
// alliance is not given out again.
struct AllianceRegister {
  std::map<int, Alliance> byId;
  int lastId = 0;
};

struct Membership {
  // 0 means none; the ids given out by Found begin at 1.
  int allianceId = 0;
};

// 0 for a level without a row, by which AddExp knows that there is no next one.
int ExpOfLevel(int level) {
  const auto* row = FindRow(Table<UnionExpData>().unionexppb(), level);
  return row ? row->exp() : 0;
}

// Built anew for each reader, because InfoOf shows members more than others.
void TellRecord(Player& p, const Alliance& alliance) {
  UnionInfoChangePush push;
  *push.mutable_info() = InfoOf(alliance, p);
  p.Push(push);
}

UnionNormalGradePush GradeNamesOf(const Alliance& alliance) {
  UnionNormalGradePush push;
  for (int grade = UnionRGrade::R1; grade <= UnionRGrade::R5; ++grade) {
    auto& name = *push.add_kvstring_lst();
    name.set_id(grade);
    // The names are counted from 0 and the grades from R1, hence the difference.
    name.set_str(alliance.gradeNames[grade - UnionRGrade::R1]);
  }
  return push;
}

void TellWaitingApplicants(Player& p) {
  const Alliance* alliance = AllianceOf(p);
  PushApplyNotice push;
  // Whoever may not approve members is told 0, which also clears the number for one who has just
  // lost the permission.
  push.set_num(alliance && alliance->Allows(p, Permission::ApprovedMember) ? int(alliance->applicants.size()) : 0);
  p.Push(push);
}

// Without an alliance the list goes out empty and so replaces an earlier one.
void TellAllGrades(Player& p) {
  PushUnionPrivilegesList push;
  if (const Alliance* alliance = AllianceOf(p))
    for (int grade = UnionRGrade::R1; grade <= UnionRGrade::R5; ++grade) {
      auto& holders = *push.add_privileges_list();
      holders.set_grade(grade);
      for (auto& [id, member] : alliance->members)
        if (member.grade == grade) holders.add_member_list(id);
    }
  p.Push(push);
}

// Also without an alliance: the client keeps what an earlier one told it.
void TellStanding(Player& p) {
  TellPermissions(p);
  TellAllGrades(p);
  TellWaitingApplicants(p);
  TellInvitations(p);
  if (const Alliance* alliance = AllianceOf(p)) {
    TellRecord(p, *alliance);
    p.Push(GradeNamesOf(*alliance));
  }
}

// A grade of 0 stands for outside: Join gives 0 as the one before, and after Leave has erased the
// member, GradeOf gives 0 as the new one.
void AnnounceGrade(const Alliance& alliance, const Player& p, int before) {
  PushUnionPrivilegesChange push;
  push.set_player_id(p.id);
  push.set_old_grade(before);
  push.set_new_grade(alliance.GradeOf(p.id));
  alliance.PushAll(push);
}

const Feature allianceGround([] {
  OnBitPlayer([](Player& p, BitPlayer& bit) {
    const Alliance* alliance = AllianceOf(p);
    if (!alliance) return;
    bit.set_union_id(alliance->id);
    bit.set_union_name(alliance->shortName);
    bit.set_ushort_name(alliance->shortName);
    bit.set_union_icon(std::atoi(alliance->flag.c_str()));
  });
  OnEntered(TellStanding);
});

}  // namespace

// The permissions are copied from the table, so each alliance has its own set for each grade.
Alliance::Alliance(Realm& realm, int id) : realm(realm), id(id) {
  for (auto& grade : Table<UnionNormalGradeData>().unionnormalgradepb())
    permissions[grade.id()] = {grade.permission().begin(), grade.permission().end()};
}

Player& Alliance::Leader() const {
  // Among equals the first one found counts. There must be a member, so nothing that asks for the
  // leader, such as InfoOf, can be used on an empty alliance.
  const auto highest = std::ranges::max_element(members, {}, [](auto& entry) { return entry.second.grade; });
  Require(highest != members.end(), kGone);
  return realm.Get(highest->first);
}

std::vector<Player*> Alliance::Players() const {
  std::vector<Player*> players;
  for (auto& [playerId, member] : members) players.push_back(&realm.Get(playerId));
  return players;
}

int Alliance::GradeOf(int playerId) const {
  const auto found = members.find(playerId);
  return found == members.end() ? 0 : found->second.grade;
}

bool Alliance::Allows(const Player& p, Permission::Type permission) const {
  const auto held = permissions.find(GradeOf(p.id));
  return held != permissions.end() && held->second.contains(permission);
}

// Added up anew at each call. Changed asks for it once for each member online, so with 50 of 50
// online one change reads 2,500 attributes.
int64_t Alliance::Power() const {
  int64_t sum = 0;
  for (Player* member : Players()) sum += Attribute(*member, AttrID::Power);
  return sum;
}

int Alliance::Capacity() const {
  return RowOf(Table<UnionGradeNumData>().uniongradenumpb(), level).basenum();
}

// ---- finding one ----

Alliance* AllianceOf(Player& p) {
  return FindAlliance(p.realm, AllianceIdOf(p));
}

int AllianceIdOf(Player& p) {
  return p.Of<Membership>().allianceId;
}

Alliance* FindAlliance(Realm& realm, int id) {
  auto& all = realm.Shared<AllianceRegister>().byId;
  const auto found = all.find(id);
  return found == all.end() ? nullptr : &found->second;
}

// The list is a copy, but the pointers lead to the alliances themselves.
std::vector<Alliance*> Alliances(Realm& realm) {
  std::vector<Alliance*> all;
  for (auto& [id, alliance] : realm.Shared<AllianceRegister>().byId) all.push_back(&alliance);
  return all;
}

bool AreAllies(Player& a, Player& b) {
  // The first test keeps two players without an alliance, both with id 0, from counting as allies.
  return AllianceIdOf(a) && AllianceIdOf(a) == AllianceIdOf(b);
}

Alliance& OwnAlliance(Player& p) {
  Alliance* alliance = AllianceOf(p);
  Require(alliance, kNoAlliance);
  return *alliance;
}

// Asks for the alliance first, so a player without one gets that error and not the one about
// permission.
Alliance& Permitted(Player& p, Permission::Type permission) {
  Alliance& alliance = OwnAlliance(p);
  Require(alliance.Allows(p, permission), kNotPermitted);
  return alliance;
}

// ---- its members ----

Alliance& Found(Player& leader, const std::string& name, const std::string& shortName) {
  auto& all = leader.Shared<AllianceRegister>();
  const int id = ++all.lastId;
  Alliance& alliance = all.byId.try_emplace(id, leader.realm, id).first->second;
  alliance.name = name;
  alliance.shortName = shortName;
  // Comes last, because Join already sends out the record with the names.
  Join(alliance, leader, UnionRGrade::R5);
  return alliance;
}

// All of it before any answer: the client opens the hub only if it knows by then that it has an alliance.
void Join(Alliance& alliance, Player& p, int grade) {
  alliance.members[p.id] = {.id = p.id, .grade = grade};
  p.Of<Membership>().allianceId = alliance.id;
  // Whoever has joined is no longer invited or waiting anywhere, this alliance included. Approvers
  // hear of it only where an application was really dropped.
  for (Alliance* any : Alliances(p.realm)) {
    any->invited.erase(p.id);
    if (any->applicants.erase(p.id)) TellApplicants(*any);
  }
  Log(alliance, UnionNoticeType::Joined, {p.name});
  TellLord(p);
  TellStanding(p);
  AnnounceGrade(alliance, p, 0);
  Changed(alliance);
  TellAttributes(p);
  OnLooksChanged.Tell(p);
  OnJoin.Tell(alliance, p);
}

// He hears of it after any answer, which closes his management menu first.
void Leave(Player& p) {
  Alliance& alliance = OwnAlliance(p);
  // Must be read before the entry is erased; afterwards it would be 0.
  const int grade = alliance.GradeOf(p.id);
  alliance.members.erase(p.id);
  p.Of<Membership>() = {};
  // Runs when his membership is already cleared, so each of these messages shows him without an
  // alliance.
  p.AfterAnswer([](Player& p) {
    TellLord(p);
    TellStanding(p);
    TellAttributes(p);
  });
  Log(alliance, UnionNoticeType::Left, {p.name});
  AnnounceGrade(alliance, p, grade);
  // The alliance still exists here, even if he was the last, but he is no longer among its
  // members.
  OnLeave.Tell(alliance, p);
  OnLooksChanged.Tell(p);
  if (!alliance.members.empty()) return Changed(alliance);

  OnDissolve.Tell(alliance);
  // The copy is needed because the set goes with the alliance in the next line. The invited are
  // told only after that, since TellInvitations goes through the alliances still registered and
  // would otherwise ask this empty one for its leader.
  const std::set<int> invited = alliance.invited;
  p.Shared<AllianceRegister>().byId.erase(int(alliance.id));
  for (int id : invited) TellInvitations(p.realm.Get(id));
}

void Dissolve(Alliance& alliance) {
  Player& leader = alliance.Leader();
  // Players gives a list of its own, so members can be erased during the loop. The leader goes
  // last, so the records sent meanwhile still have one; his leaving erases the alliance, and the
  // reference must not be used after it.
  for (Player* member : alliance.Players())
    if (member != &leader) Leave(*member);
  Leave(leader);
}

void SetGrade(Alliance& alliance, Player& p, int grade) {
  // The player has to be a member; for anyone else "at" throws.
  const int before = std::exchange(alliance.members.at(p.id).grade, grade);
  TellPermissions(p);
  TellWaitingApplicants(p);
  AnnounceGrade(alliance, p, before);
  OnGrade.Tell(alliance, p);
}

// ---- telling them ----

void Changed(Alliance& alliance) {
  for (Player* member : alliance.Players())
    if (member->isOnline) TellRecord(*member, alliance);
  OnAllianceChanged.Tell(alliance);
}

void AddExp(Alliance& alliance, int exp) {
  alliance.exp += exp;
  // Several levels can be gained at once. If levels 1 and 2 need 100 and 300, 450 at level 1
  // becomes 350 at level 2 and then 50 at level 3, provided that level 3 has a row with exp.
  while (alliance.exp >= ExpOfLevel(alliance.level) && ExpOfLevel(alliance.level + 1))
    alliance.exp -= ExpOfLevel(alliance.level++);
  // Matters at the last level, where the rest would otherwise grow without end: it stops at what
  // that level asks for.
  alliance.exp = std::min(alliance.exp, ExpOfLevel(alliance.level));
  Changed(alliance);
}

void Log(Alliance& alliance, UnionNoticeType::Type type, const std::vector<std::string>& texts) {
  // The newest stands in front, so the one dropped from the back at 51 entries is the oldest.
  auto& entry = alliance.log.emplace_front();
  entry.set_time(alliance.realm.Now());
  entry.set_type(type);
  entry.mutable_strs()->Assign(texts.begin(), texts.end());
  if (alliance.log.size() > kLogEntries) alliance.log.pop_back();
}

UnionInfo InfoOf(const Alliance& alliance, const Player& reader) {
  UnionInfo info;
  info.set_id(alliance.id);
  info.set_lang(alliance.language);
  info.set_name(alliance.name);
  info.set_short_name(alliance.shortName);
  *info.mutable_boss() = BitOf(alliance.Leader());
  info.set_power(alliance.Power());
  info.set_cur_num(int(alliance.members.size()));
  info.set_max_num(alliance.Capacity());
  info.set_level(alliance.level);
  info.set_exp(alliance.exp);
  info.set_max_exp(ExpOfLevel(alliance.level));
  info.set_bugle(alliance.declaration);
  info.set_need_city_level(alliance.needCastle);
  info.set_need_power(alliance.needPower);
  info.set_flag(alliance.flag);
  // From here on only for members: the announcement and the scores stay hidden from others. The
  // lookup of the reader's own score also relies on this test.
  if (!alliance.Has(reader)) return info;
  info.set_announce(alliance.announcement);
  info.set_self_score(alliance.members.at(reader.id).score);
  info.set_union_score(alliance.score);
  return info;
}

void TellPermissions(Player& p) {
  Alliance* alliance = AllianceOf(p);
  PermissionPush push;
  push.set_normal_grade(alliance ? alliance->GradeOf(p.id) : 0);
  if (alliance)
    for (int permission : alliance->permissions[push.normal_grade()]) push.add_permission(permission);
  p.Push(push);
}

void TellGradeNames(Alliance& alliance) {
  alliance.PushAll(GradeNamesOf(alliance));
}

void TellApplicants(Alliance& alliance) {
  // Goes to all members; each one's permission decides whether he gets the number or 0.
  for (Player* member : alliance.Players()) TellWaitingApplicants(*member);
}

void TellInvitations(Player& p) {
  constexpr int kMostInvitations = 20;
  PushInviteList push;
  for (const Alliance* alliance : Alliances(p.realm)) {
    // Beyond twenty the rest are left out, and as the register is sorted by id, the oldest
    // alliances stay.
    if (!alliance->invited.contains(p.id) || push.unions_size() == kMostInvitations) continue;
    auto& entry = *push.add_unions();
    entry.set_has_condition(alliance->reviews);
    entry.set_wait_check(alliance->applicants.contains(p.id));
    *entry.mutable_unions() = InfoOf(*alliance, p);
  }
  p.Push(push);
}

}  // namespace KorvGame::Services
