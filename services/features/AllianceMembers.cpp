// Alliances: founding one, getting into one, and leading it.

#include "config/AttrID.h"
#include "config/records/AllianceRecords.pb.h"
#include "net/MailContentType.h"
#include "protocol/Union.pb.h"
#include "services/Alliance.h"
#include "services/City.h"
#include "services/Lord.h"
#include "services/Mail.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "util/Utf16.h"
#include "util/Whole.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;
using namespace PB::Table;
using UnionRGrade::R1, UnionRGrade::R2, UnionRGrade::R3, UnionRGrade::R4, UnionRGrade::R5;

constexpr int kAllianceListRows = 20;
constexpr int kFoundersCastle = 6;
constexpr int kLongestAllianceText = 300;

// ---- names ----

std::string InSmallLetters(std::string text) {
  // std::tolower is undefined for negative values, which a plain char can have, hence the cast.
  for (char& c : text) c = char(std::tolower(static_cast<unsigned char>(c)));
  return text;
}

// An empty keyword is found in every name, so a search without one lists all alliances.
bool HoldsKeyword(const std::string& name, const std::string& keyword) {
  return InSmallLetters(name).find(InSmallLetters(keyword)) != std::string::npos;
}

// "which" chooses between the name and the short name. The player's own alliance is passed over,
// so it may change its name in nothing but capital letters.
bool IsUsedByAnother(Player& p, std::string Alliance::*which, const std::string& name) {
  return std::ranges::any_of(Alliances(p.realm), [&](Alliance* other) {
    return !other->Has(p) && InSmallLetters(other->*which) == InSmallLetters(name);
  });
}

// Counted in UTF-16 units, not in bytes, so a letter with an accent counts as one. A character
// outside the basic plane, such as most emoji, counts as two.
bool IsAllianceName(const std::string& name) {
  return Utf16Length(name) >= 3 && Utf16Length(name) <= 12;
}

// ---- getting in ----

int CastleOfLord(Player& p) {
  return p.Of<City>().Level(BuildType::Castle);
}

// Both limits are inclusive: a castle of level 15 satisfies a demand for 15.
bool MeetsConditions(Player& p, const Alliance& alliance) {
  return CastleOfLord(p) >= alliance.needCastle && Attribute(p, AttrID::Power) >= alliance.needPower;
}

Alliance& NamedAlliance(Player& p, int id) {
  Alliance* alliance = FindAlliance(p.realm, id);
  Require(alliance, kGone);
  return *alliance;
}

void RequireRoomFor(Player& p, const Alliance& alliance) {
  Require(!AllianceOf(p), kHasAlliance);
  Require(int(alliance.members.size()) < alliance.Capacity(), kAllianceFull);
}

// Every way into a founded alliance by request ends here. Room is asked for again because time
// passes between an application or invitation and its answer: the alliance may have filled up, or
// the lord may have joined another.
void LetIn(Player& p, Alliance& alliance) {
  RequireRoomFor(p, alliance);
  Join(alliance, p, alliance.entryGrade);
}

SimplePlayer Candidate(Player& p) {
  SimplePlayer candidate;
  candidate.set_id(p.id);
  candidate.set_name(p.name);
  candidate.set_city_level(CastleOfLord(p));
  candidate.set_power(Attribute(p, AttrID::Power));
  candidate.set_language(1);
  candidate.set_icon(p.icon);
  candidate.set_union_id(AllianceIdOf(p));
  return candidate;
}

// Residents act through the same requests as clients do, so the handlers' checks hold for them
// too.
void ApplyTo(Player& p, int allianceId) {
  ApplyReq ask;
  ask.set_union_id(allianceId);
  Perform<ApplyResp>(p, ask);
}

void CreateAlliance(Player& p, const CreateUnionReq& ask, CreateUnionResp& answer) {
  Require(!AllianceOf(p), kHasAlliance);
  Require(CastleOfLord(p) >= kFoundersCastle, kCastleTooSmall);
  // Lengths that don't fit refuse the request. What is found below is reported in the answer
  // instead, so the client can show what is wrong.
  Require(IsAllianceName(ask.name()) && Utf16Length(ask.short_name()) == 3);
  answer.set_is_test(ask.is_test());
  // The first thing that is wrong decides: the short name, then the name, then too long a
  // description. When all three are wrong, only the short name is reported.
  answer.set_test_code(IsUsedByAnother(p, &Alliance::shortName, ask.short_name())
                           ? UnionCreateErrorCode::ShortNameRepeated
                       : IsUsedByAnother(p, &Alliance::name, ask.name()) ? UnionCreateErrorCode::NameRepeated
                       : Utf16Length(ask.desc()) > kLongestAllianceText  ? UnionCreateErrorCode::DescRepeated
                                                                         : UnionCreateErrorCode::Qualified);
  // A test ends here even when all is well, so trying out a name costs nothing.
  if (ask.is_test() || answer.test_code()) return;
  p.Take(kGold, Number("create_union"));
  Alliance& alliance = Found(p, ask.name(), ask.short_name());
  alliance.declaration = ask.desc();
  alliance.language = ask.lang();
  answer.set_union_id(alliance.id);

  // Looks for the first two residents without an alliance, in the order of their ids. They apply
  // after 10 and 11 seconds. With none free, nobody applies.
  int applicants = 0;
  for (int id = 1; id <= kResidents && applicants < 2; ++id)
    if (Player& resident = Resident(p.realm, id); !AllianceOf(resident))
      Act(resident, 10 + applicants++, [to = alliance.id](Player& resident) { ApplyTo(resident, to); });
}

// Whether the residents have noticed him.
struct AllianceSeeker {
  bool hasSearched = false;
};

void ListAlliances(Player& p, const UnionListReq& ask, UnionListResp& answer) {
  answer.set_page(0);
  for (const Alliance* alliance : Alliances(p.realm)) {
    if (answer.unions_size() == kAllianceListRows) break;
    // Either name may hold the keyword.
    if (!HoldsKeyword(alliance->name, ask.keyword()) && !HoldsKeyword(alliance->shortName, ask.keyword())) continue;
    auto& entry = *answer.add_unions();
    entry.set_has_condition(alliance->reviews);
    entry.set_wait_check(alliance->applicants.contains(p.id));
    *entry.mutable_unions() = InfoOf(*alliance, p);
  }
  const Alliance* inviting = FindAlliance(p.realm, kReviewingAlliance);
  // The mark is set only if there is an alliance to invite him. From the second listing on nothing
  // more happens, so searching again brings no further invitations.
  if (!inviting || std::exchange(p.Of<AllianceSeeker>().hasSearched, true)) return;
  // Only the id is kept for later. If he has joined somewhere within these two seconds, InviteLord
  // refuses.
  Act(inviting->Leader(), 2, [id = p.id](Player& leader) {
    InvitationReq invitation;
    invitation.set_pid(id);
    Perform<InvitationResp>(leader, invitation);
  });
}

void ApplyOrJoin(Player& p, const ApplyReq& ask, ApplyResp& answer) {
  Alliance& alliance = NamedAlliance(p, ask.union_id());
  // Asked before the conditions, so a full alliance is reported as full even to a lord who is too
  // weak for it.
  RequireRoomFor(p, alliance);
  Require(MeetsConditions(p, alliance), kConditionsNotMet);
  answer.set_union_id(alliance.id);
  answer.set_apply_state(alliance.reviews ? ApplyResp::WAIT_CHECK : ApplyResp::PASS);
  // Without a review he is in at once. Otherwise he only goes onto the list, and ExamineApplicant
  // decides.
  if (!alliance.reviews) return LetIn(p, alliance);
  alliance.applicants.insert(p.id);
  TellApplicants(alliance);
  // The leader's consent takes the same way as a client's. If the applicant has found another
  // alliance in these ten seconds, the answer is 1 and nothing else happens.
  Act(alliance.Leader(), 10, [id = p.id](Player& leader) {
    ExamineReq welcome;
    welcome.set_player_id(id);
    welcome.set_agree(true);
    Perform<ExamineResp>(leader, welcome);
  });
}

void ExamineApplicant(Player& p, const ExamineReq& ask, ExamineResp& answer) {
  Alliance& alliance = Permitted(p, Permission::ApprovedMember);
  Player& applicant = p.realm.Get(ask.player_id());
  answer.set_player_id(applicant.id);
  // 1 says that he belongs to an alliance already, be it this one or another.
  if (AllianceOf(applicant)) return answer.set_ret(1);
  // Consent counts only for somebody on the list. For others it falls through to the removal, so
  // nobody can be drawn in without having applied.
  if (ask.agree() && alliance.applicants.contains(applicant.id)) return LetIn(applicant, alliance);
  alliance.applicants.erase(applicant.id);
  TellApplicants(alliance);
}

void InviteLord(Player& p, const InvitationReq& ask, InvitationResp&) {
  Alliance& alliance = Permitted(p, Permission::InvitedMembers);
  Player& guest = p.realm.Get(ask.pid());
  // It is the guest who must be without an alliance, not the one who invites.
  RequireRoomFor(guest, alliance);
  alliance.invited.insert(guest.id);
  TellInvitations(guest);
  Act(guest, 5, [to = alliance.id](Player& guest) {
    ReplyInvitationReq yes;
    yes.set_union_id(to);
    yes.set_is_agree(true);
    Perform<ReplyInvitationResp>(guest, yes);
  });
}

void AnswerInvitation(Player& p, const ReplyInvitationReq& ask, ReplyInvitationResp& answer) {
  Alliance& alliance = NamedAlliance(p, ask.union_id());
  // Only a standing invitation can be accepted. The conditions and the review that ApplyOrJoin
  // asks for aren't looked at, so an invitation also opens the door to a lord who doesn't meet
  // them.
  Require(alliance.invited.contains(p.id), kGone);
  answer.set_union_id(alliance.id);
  if (ask.is_agree()) return LetIn(p, alliance);
  alliance.invited.erase(p.id);
  TellInvitations(p);
}

void DescribeAlliance(Player& p, const UnionInformationReq& ask, UnionInformationResp& answer) {
  const Alliance& alliance = NamedAlliance(p, ask.union_id());
  auto& sheet = *answer.mutable_information();
  sheet.set_name(alliance.name);
  sheet.set_short_name(alliance.shortName);
  sheet.set_flag(alliance.flag);
  sheet.set_union_lv(alliance.level);
  sheet.set_power(Whole(alliance.Power()));
  sheet.set_members(int(alliance.members.size()));
  sheet.set_max_num(alliance.Capacity());
  sheet.set_bugle(alliance.declaration);
  sheet.set_is_requirement(MeetsConditions(p, alliance));
  sheet.set_check_apply(alliance.reviews);
  sheet.set_is_apply(alliance.applicants.contains(p.id));
}

// ---- members ----

// Residents are there, but for those who were last seen before the server began.
bool SeemsOnline(const Player& p) {
  // A resident whose leftAt was moved back to before he was made counts as away.
  // FoundResidentAlliances does that with two of them.
  return p.isOnline || (p.isResident && p.leftAt >= p.madeAt);
}

void WriteToMember(Player& to, MailContentType::Type type, const char* text, const std::vector<std::string>& params) {
  SendMail(to, NewMail(kAllianceMail, type, text, params));
}

// One acts only on those below oneself.
Player& Subordinate(Player& p, int id) {
  const Alliance& alliance = OwnAlliance(p);
  Require(alliance.GradeOf(id), kNotAnAlly);
  // Strictly below: somebody of the same grade is refused, and so is the player himself. Handlers
  // that go through here therefore can't be turned against the leader.
  Require(alliance.GradeOf(id) < alliance.GradeOf(p.id), kNotPermitted);
  return p.realm.Get(id);
}

void ListMembers(Player& p, const UnionMembersReq& ask, UnionMembersResp& answer) {
  // An id of 0 asks for one's own alliance.
  const Alliance& alliance = ask.union_id() ? NamedAlliance(p, ask.union_id()) : OwnAlliance(p);
  for (auto& [id, member] : alliance.members) {
    Player& lord = p.realm.Get(id);
    auto& row = *answer.add_normal_member();
    row.set_id(id);
    row.set_name(lord.name);
    row.set_login_state(SeemsOnline(lord));
    row.set_logout_time(lord.leftAt);
    row.set_power(Attribute(lord, AttrID::Power));
    row.set_normal_grade(member.grade);
    row.set_special_grade(member.title);
    row.set_icon(lord.icon);
  }
}

void ChangeGrade(Player& p, const ModifyPlayerNormalGradeReq& ask, ModifyPlayerNormalGradeResp&) {
  Alliance& alliance = OwnAlliance(p);
  Player& member = Subordinate(p, ask.player_id());
  const int grade = ask.normal_grade(), before = alliance.GradeOf(member.id);
  // Nobody can raise another to his own grade or above. An R4 can give R1 to R3, and R5 changes
  // hands only through HandOverLead.
  Require(grade >= R1 && grade < alliance.GradeOf(p.id), kNotPermitted);
  // Nothing to do, so no mail is written and a full grade isn't reported.
  if (grade == before) return;
  const auto holders = std::ranges::count(alliance.members, grade, [](auto& entry) { return entry.second.grade; });
  // The limits depend on the alliance's level, and a grade that has no entry there is unlimited.
  // The member isn't among the holders yet: with a limit of 4, three holders leave room for him
  // and four don't.
  for (auto& cap : RowOf(Table<UnionGradeNumData>().uniongradenumpb(), alliance.level).num().kv())
    Require(cap.key() != grade || holders < cap.value(), kGradeFull);
  SetGrade(alliance, member, grade);
  // gradeNames begins with R1 at index 0, hence the subtraction.
  WriteToMember(member, grade > before ? MailContentType::UnionMemberLvUp : MailContentType::UnionMemberLvDown,
                "AllianceMail_Grade", {p.name, std::to_string(grade), alliance.gradeNames[grade - R1]});
}

void HandOverLead(Alliance& alliance, Player& successor) {
  // Must be looked up before the grades change, as for a moment both of them hold R5.
  Player& former = alliance.Leader();
  SetGrade(alliance, successor, R5);
  SetGrade(alliance, former, R1);
  Changed(alliance);
}

void DeposeLeader(Player& p, const DeposeUnionBossReq&, DeposeUnionBossResp&) {
  Alliance& alliance = OwnAlliance(p);
  const int grade = alliance.GradeOf(p.id);
  // Only the two grades below the leader may do this, and the index R4 - grade further down relies
  // on it: 0 for R4 and 1 for R3.
  Require(grade == R3 || grade == R4, kNotPermitted);
  const auto rules = Entries(Constant("ReplaceTheLord_Tips"));  // R4's, then R3's: a number, hours, gold
  // The constant is text from the config, so its shape is checked before it is indexed.
  Require(rules.size() >= 2 && rules[R4 - grade].size() >= 3);
  const auto& rule = rules[R4 - grade];
  const Player& leader = alliance.Leader();
  // The absence must be longer than the hours in the rule: with 48 hours, 172800 seconds are not
  // yet enough and 172801 are. A leader who seems online can't be deposed at all.
  Require(!SeemsOnline(leader) && p.Now() - leader.leftAt > int64_t(rule[1]) * 3600, kLeaderNotAway);
  // Paid only after all checks have passed.
  p.Take(kGold, rule[2]);
  HandOverLead(alliance, p);
}

Position CastleTileOf(Player& p) {
  Position tile;
  tile.set_x(p.Of<City>().x);
  tile.set_y(p.Of<City>().y);
  return tile;
}

void CallNearer(Player& p, const InviteTransToBaseReq& ask, InviteTransToBaseResp&) {
  Player& member = p.realm.Get(ask.target_id());
  Require(AreAllies(p, member), kNotAnAlly);
  WriteToMember(member, MailContentType::UnionTransferInvatation, "AllianceMail_Move",
                {p.name, std::to_string(AllianceIdOf(p))});
  // The place that is sent is the leader's castle, not that of the member who calls.
  ReceiveTransToBasePush push;
  push.set_caster_id(p.id);
  *push.mutable_pos() = CastleTileOf(OwnAlliance(p).Leader());
  member.Push(push);
}

// ---- settings ----

void ChangePermissions(Player& p, const PermissionModifyReq& ask, PermissionModifyResp&) {
  constexpr int kLeaderDecides = 1;
  Alliance& alliance = Permitted(p, Permission::ModifyUnionState);
  // All grades are checked before anything changes, so a refused request leaves nothing half done.
  // R5 can't be changed.
  for (auto& wish : ask.normal_permission()) Require(wish.id() >= R1 && wish.id() <= R4);
  // A copy, to find out below whose permissions have really changed.
  const auto before = alliance.permissions;
  for (auto& wish : ask.normal_permission())
    for (auto& row : Table<UnionPermissionData>().unionpermissionpb()) {
      // Rows in any other state are fixed. They stay as they are, whether or not the request lists
      // them.
      if (row.state() != kLeaderDecides) continue;
      // The request holds the whole set for a grade, not a difference: each permission that may be
      // changed is taken away and comes back only if it is listed. An empty list thus withdraws
      // all of them.
      alliance.permissions[wish.id()].erase(row.id());
      if (std::ranges::count(wish.valuelst(), row.id())) alliance.permissions[wish.id()].insert(row.id());
    }
  // Only members of a grade whose set differs are told.
  for (auto& [id, member] : alliance.members)
    if (alliance.permissions[member.grade] != before.at(member.grade)) TellPermissions(p.realm.Get(id));
  // The right to approve applicants may have come or gone with this.
  TellApplicants(alliance);
}

void ChangeAttribute(Player& p, const UnionAttrModifyReq& ask, UnionAttrModifyResp& answer) {
  // In the order of UnionAttrType, beginning with BUGLE. The range check below keeps the index
  // inside, so a type added to that enum needs its entry here.
  constexpr Permission::Type kNeeded[] = {
      Permission::RevisionUnionDeclaration, Permission::AmendmentUnionNotice,    Permission::ModifyFlag,
      Permission::ModifyUnionName,          Permission::ModifyUnionAbbreviation, Permission::UpdateLanguage};
  const int type = ask.pair().type();
  const std::string& value = ask.pair().value();
  Require(type >= UnionAttrType::BUGLE && type <= UnionAttrType::LANG && Utf16Length(value) <= kLongestAllianceText);
  Alliance& alliance = Permitted(p, kNeeded[type - UnionAttrType::BUGLE]);
  // One or two digits, so std::stoi below can neither fail nor overflow.
  const bool isNumber = !value.empty() && value.size() <= 2 && value.find_first_not_of("0123456789") == value.npos;
  switch (type) {
    case UnionAttrType::BUGLE:
      alliance.declaration = value;
      break;
    case UnionAttrType::ANNOUNCEMENT:
      alliance.announcement = value;
      break;
    case UnionAttrType::FLAG:
      Require(isNumber);
      alliance.flag = value;
      break;
    case UnionAttrType::LANG:
      Require(isNumber);
      alliance.language = std::stoi(value);
      break;
    case UnionAttrType::NAME:
      Require(IsAllianceName(value));
      // Asked before the gold is taken, so nobody pays for the name that the alliance has already.
      // A change of capital letters alone passes this and the next check, and is paid for.
      Require(value != alliance.name, kNoChange);
      Require(!IsUsedByAnother(p, &Alliance::name, value), kAllianceNameTaken);
      p.Take(kGold, Number("modify_union_name"));
      alliance.name = value;
      break;
    case UnionAttrType::SHORTNAME:
      Require(Utf16Length(value) == 3);
      Require(value != alliance.shortName, kNoChange);
      Require(!IsUsedByAnother(p, &Alliance::shortName, value), kShortNameTaken);
      // Costs the same as a new name; both read one constant.
      p.Take(kGold, Number("modify_union_name"));
      alliance.shortName = value;
      break;
  }
  Changed(alliance);
  if (type == UnionAttrType::SHORTNAME || type == UnionAttrType::FLAG)
    for (Player* member : alliance.Players()) OnLooksChanged.Tell(*member);
  *answer.mutable_pair() = ask.pair();
}

// ---- company for one person ----

Alliance& FoundByResident(Realm& realm, int leader, int follower, const char* name, const char* shortName,
                          const char* flag, const char* declaration) {
  // Found is called directly, without the castle, name and gold checks of CreateAlliance.
  Alliance& alliance = Found(Resident(realm, leader), name, shortName);
  alliance.flag = flag;
  alliance.declaration = declaration;
  alliance.announcement = "Help each other, and give to the research when you can.";
  alliance.language = 1;
  alliance.level = 2;
  alliance.score = 2000;
  Join(alliance, Resident(realm, follower), R3);
  return alliance;
}

// In the order of ResidentAlliance. Six lords stay free.
void FoundResidentAlliances(Realm& realm) {
  constexpr int kHour = 3600;
  Alliance& open = FoundByResident(realm, 5, 8, "Open Hearth", "OPH", "02",
                                   "Our door is open. Our leader rode out two weeks ago and has not come back.");
  // Whoever applies here is in at once, and as R4, which is one of the two grades that
  // DeposeLeader accepts. The leader's last visit is moved back by 15 days, so he doesn't seem
  // online.
  open.reviews = false;
  open.entryGrade = R4;
  open.Leader().leftAt -= 15 * 24 * kHour;
  FoundByResident(realm, 3, 6, "Silver Hart", "SHT", "03", "We look at everybody who knocks, and seldom say no.");
  FoundByResident(realm, 1, 2, "Iron Wolves", "IWF", "04", "Great castles only. The others we visit.").needCastle = 15;
  // He is in none of these three alliances, and is made to look three hours away.
  Resident(realm, 9).leftAt -= 3 * kHour;
}

// The first veteran gets four of the free lords, and a fifth who applies.
void FoundVeteransAlliance(Player& p) {
  const bool isFirst =
      !IsUsedByAnother(p, &Alliance::name, "Old Guard") && !IsUsedByAnother(p, &Alliance::shortName, "OLD");
  // Adding 100 and dropping the first digit keeps a leading zero: id 7 gives 107 and then "07", id
  // 42 gives "42". With the "G" before it the short name has the three characters that a short
  // name needs.
  const std::string number = std::to_string(p.id % 100 + 100).substr(1);
  Alliance& alliance = Found(p, isFirst ? "Old Guard" : "Old Guard " + number, isFirst ? "OLD" : "G" + number);
  alliance.declaration = "We were here first.";
  alliance.announcement = "Give to the research every day. Whoever is attacked says so in the chat, and we come.";
  alliance.language = 1;
  alliance.level = 6;
  alliance.exp = 4000;
  alliance.score = 20'000;
  alliance.members.at(p.id).score = 5000;
  // Those who belong to an alliance by now are left where they are, so a later veteran may get
  // fewer of them, or none.
  for (auto [id, grade] : {std::pair{4, R4}, {7, R3}, {9, R2}, {10, R2}})
    if (Player& resident = Resident(p.realm, id); !AllianceOf(resident)) Join(alliance, resident, grade);
  if (Player& applicant = Resident(p.realm, 11); !AllianceOf(applicant)) ApplyTo(applicant, alliance.id);
}

const Feature allianceMembers([] {
  OnResidentsMade(FoundResidentAlliances, Turn::First);
  // First, because the veteran handlers for gifts, help and the market ask for his alliance and
  // its members.
  OnVeteran(FoundVeteransAlliance, Turn::First);

  On(CreateAlliance);
  On(ListAlliances);
  On(DescribeAlliance);
  On(ApplyOrJoin);
  On(ExamineApplicant);
  On(InviteLord);
  On(AnswerInvitation);
  On([](Player& p, const MyUnionReq&, MyUnionResp& answer) { *answer.mutable_info() = InfoOf(OwnAlliance(p), p); });
  On([](Player& p, const HistoryNoticeReq&, HistoryNoticeResp& answer) {
    answer.set_page(0);
    for (auto& entry : OwnAlliance(p).log) *answer.add_packs() = entry;
  });
  On([](Player& p, const ApplyListReq&, ApplyListResp& answer) {
    answer.set_page(0);
    // At most 20 are sent; the others move up as the list is worked off.
    for (int id : Permitted(p, Permission::ApprovedMember).applicants)
      if (answer.players_size() < kAllianceListRows) *answer.add_players() = Candidate(p.realm.Get(id));
  });
  // Without a keyword only those who could come.
  On([](Player& p, const PlayerListForUnionReq& ask, PlayerListForUnionResp& answer) {
    const Alliance& alliance = Permitted(p, Permission::InvitedMembers);
    answer.set_page(0);
    for (Player* other : p.realm.Everybody()) {
      // With a keyword the alliance doesn't matter, so lords who belong to one are found by name
      // too. InviteLord still refuses to invite them.
      const bool fits = ask.keyword().empty() ? !AllianceOf(*other) : HoldsKeyword(other->name, ask.keyword());
      if (!fits || answer.players_size() == kAllianceListRows) continue;
      auto& row = *answer.add_players() = Candidate(*other);
      row.set_been_invited(alliance.invited.contains(other->id));
    }
  });

  On(ListMembers);
  On(ChangeGrade);
  On(DeposeLeader);
  On(CallNearer);
  On([](Player& p, const QuitUnionReq&, QuitUnionResp&) {
    Permitted(p, Permission::QuitAlliance);
    Leave(p);
  });
  On([](Player& p, const UnionKickOutMemberReq& ask, UnionKickOutMemberResp&) {
    Permitted(p, Permission::DismissMembers);
    // Needs both the permission and a higher grade than the one who is to go.
    Leave(Subordinate(p, ask.id()));
  });
  On([](Player& p, const UnionChangeLeaderReq& ask, UnionChangeLeaderResp&) {
    // Handing over is for the leader alone. Subordinate then makes sure that the successor is
    // another member of the same alliance.
    Require(&OwnAlliance(p).Leader() == &p, kNotPermitted);
    HandOverLead(OwnAlliance(p), Subordinate(p, ask.id()));
  });
  On([](Player& p, const UnionAppointSpecialGradeReq& ask, UnionAppointSpecialGradeResp&) {
    Require(ask.special_grade() >= UnionOfficerErrorCode::Mars &&
            ask.special_grade() <= UnionOfficerErrorCode::Recruit);
    Require(OwnAlliance(p).GradeOf(p.id) >= R4, kNotPermitted);
    // Looked up before the loop, so a refusal comes before any title has changed.
    const int holder = Subordinate(p, ask.id()).id;
    // A title has one holder and a member has one title. The chosen member's old title is
    // overwritten, whoever held the new one is left with 0, and the others keep theirs.
    for (auto& [id, member] : OwnAlliance(p).members)
      if (id == holder || member.title == ask.special_grade()) member.title = id == holder ? ask.special_grade() : 0;
  });
  On([](Player& p, const UnionRevokeSpecialGradeReq& ask, UnionRevokeSpecialGradeResp&) {
    // Whose title it is decides, not which: the request goes through for any member below oneself,
    // even one without a title.
    OwnAlliance(p).members.at(Subordinate(p, ask.id()).id).title = UnionOfficerErrorCode::None;
  });
  On([](Player& p, const LeaderPosReq& ask, LeaderPosResp& answer) {
    // The place of a leader's castle is told only to his own alliance.
    Require(OwnAlliance(p).id == ask.union_id(), kNotPermitted);
    *answer.mutable_pos() = CastleTileOf(OwnAlliance(p).Leader());
  });

  On(ChangePermissions);
  On(ChangeAttribute);
  On([](Player& p, const PermissionDistributeReq&, PermissionDistributeResp& answer) {
    // R5 is left out, just as ChangePermissions doesn't accept it.
    for (int grade = R1; grade <= R4; ++grade) {
      auto& held = *answer.add_normal_permission();
      held.set_id(grade);
      for (int permission : OwnAlliance(p).permissions[grade]) held.add_valuelst(permission);
    }
  });
  On([](Player& p, const CurRequirementReq&, CurRequirementResp& answer) {
    const Alliance& alliance = OwnAlliance(p);
    answer.set_city_level(alliance.needCastle);
    answer.set_power(alliance.needPower);
    answer.set_check_apply(alliance.reviews);
  });
  On([](Player& p, const ConditionModifyReq& ask, ConditionModifyResp&) {
    Alliance& alliance = Permitted(p, Permission::ModifyUnionSettings);
    Require(ask.city_level() >= 0 && ask.power() >= 0);
    // Holds for those who apply from now on. Members stay, and applicants already on the list
    // aren't measured again when they are approved.
    alliance.needCastle = ask.city_level();
    alliance.needPower = ask.power();
    alliance.reviews = ask.check_apply();
    Changed(alliance);
  });
  On([](Player& p, const ModifyNormalGradeNameReq& ask, ModifyNormalGradeNameResp&) {
    Alliance& alliance = Permitted(p, Permission::ModifyTitle);
    // A loop of its own, so that one bad name refuses them all before the first is stored. Unlike
    // the permissions, the names include the leader's grade R5, which goes to index 4.
    for (auto& name : ask.kvstring_lst()) Require(name.id() >= R1 && name.id() <= R5 && Utf16Length(name.str()) <= 12);
    for (auto& name : ask.kvstring_lst()) alliance.gradeNames[name.id() - R1] = name.str();
    TellGradeNames(alliance);
    Changed(alliance);
  });
});

}  // namespace
}  // namespace KorvGame::Services
