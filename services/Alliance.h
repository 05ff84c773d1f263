#pragma once
// Alliances, on which rallies, territory, chat and rankings rest. A feature keeps its part in alliance.Of<T>() and
// follows the members through the hooks; only the operations here change who is in one.
//
//   Alliance& ours = Permitted(p, Permission::StartBuilding);
//   ours.PushAll(push);
//
// An alliance may be dissolved at any time: what waits for later keeps its id, and asks FindAlliance.

#include <array>
#include <deque>
#include <set>

#include "protocol/UnionRecords.pb.h"
#include "protocol/UnionTypes.h"
#include "services/Feature.h"

namespace KorvGame::Services {

// Their texts are in ErrorCodePB.txt and ErrorCodePB.alliance.txt.
enum AllianceError {
  kNoAlliance = 1411,
  kAllianceFull,
  kGradeFull,
  kAllianceNameTaken,
  kShortNameTaken,
  kLeaderNotAway,
  kDonatedEnough,
  kTooFewPoints,
  kOneResearchAtATime,
  kCaravanTooHeavy,
  kNotAnAlly,
  kConditionsNotMet = 3013,
  kHasAlliance,
};

struct Member {
  int id = 0;
  int grade = UnionRGrade::R1;
  int title = UnionOfficerErrorCode::None;
  int score = 0;  // his own points
};

// Names, power and castles are read from the players, never copied.
struct Alliance {
  Alliance(Realm& realm, int id);

  Realm& realm;
  const int id;
  std::string name, shortName, flag = "01", declaration, announcement;
  int language = 0;
  int level = 1, exp = 0, score = 0;
  int needCastle = 0, needPower = 0;
  bool reviews = true;
  int entryGrade = UnionRGrade::R1;
  std::array<std::string, 5> gradeNames;     // from R1; empty: the usual one
  std::map<int, std::set<int>> permissions;  // by grade
  std::map<int, Member> members;             // by player
  std::set<int> applicants, invited;
  std::deque<PB::Proto::UnionNoticePack> log;  // the newest first

  template <class T>
  T& Of() {
    return shelf_.Get<T>(*this);
  }

  Player& Leader() const;
  std::vector<Player*> Players() const;
  bool Has(const Player& p) const { return members.contains(p.id); }
  int GradeOf(int playerId) const;  // 0 for somebody who is no member
  bool Allows(const Player& p, Permission::Type permission) const;
  int64_t Power() const;
  int Capacity() const;
  template <class M>
  void PushAll(const M& message) const {
    for (Player* member : Players()) member->Push(message);
  }

 private:
  Shelf shelf_;
};

// ---- finding one ----
Alliance* AllianceOf(Player& p);  // none when he has none
int AllianceIdOf(Player& p);      // or 0
Alliance* FindAlliance(Realm& realm, int id);
std::vector<Alliance*> Alliances(Realm& realm);
bool AreAllies(Player& a, Player& b);  // also of himself, when he is in one
// These refuse the request when he has none, or may not.
Alliance& OwnAlliance(Player& p);
Alliance& Permitted(Player& p, Permission::Type permission);

// ---- its members; none of these checks anything ----
Alliance& Found(Player& leader, const std::string& name, const std::string& shortName);
void Join(Alliance& alliance, Player& p, int grade);
void Leave(Player& p);  // the last one ends it
void Dissolve(Alliance& alliance);
void SetGrade(Alliance& alliance, Player& p, int grade);

// Told when it has happened; in OnLeave he is no member any more. OnDissolve follows the last OnLeave.
inline Hook<Alliance&, Player&> OnJoin, OnLeave, OnGrade;
inline Hook<Alliance&> OnDissolve;
inline Hook<Alliance&> OnAllianceChanged;  // whenever Changed is called

// ---- telling them ----
void Changed(Alliance& alliance);  // each member gets its record anew
void AddExp(Alliance& alliance, int exp);
void Log(Alliance& alliance, UnionNoticeType::Type type, const std::vector<std::string>& texts);
PB::Proto::UnionInfo InfoOf(const Alliance& alliance, const Player& reader);
void TellPermissions(Player& p);  // closes his management menu: only when they have changed
void TellGradeNames(Alliance& alliance);
void TellApplicants(Alliance& alliance);
void TellInvitations(Player& p);

// The residents' own, by their ids.
enum ResidentAlliance { kOpenAlliance = 1, kReviewingAlliance, kProudAlliance };

// Somebody has donated to their research: the points that he got for it.
inline Hook<Player&, int> OnDonation;

// Somebody has asked his allies for a resource: the numbers of the chat's line (reason, product, level, item, player).
inline Hook<Player&, const std::vector<int>&> OnAidPublished;

}  // namespace KorvGame::Services
