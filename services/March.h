#pragma once
// Troops, scouts and caravans outside the city. A feature starts a march and says what happens at its target; lines,
// queues, hurrying, recalling and the way home are kept here.
//
//   Start(p, {.action = Recon, .target = ask.id(), .paceRow = kScoutPace});
//   OnArrival(Recon, [](March& march, Thing& target) { ... DefendersOf(march.realm, target) ... });   // then home
//   OnArrival(Attack, ThingKind::Tower, [](March& march, Thing& tower) {
//     if (Assault(march, tower)) Stay(march);
//   });
//
// Sending a march home may end it, and may remove the field or tent that it leaves: keep ids, not references.

#include <climits>

#include "protocol/March.pb.h"
#include "protocol/Marching.h"
#include "services/Battle.h"
#include "services/Kingdom.h"

namespace KorvGame::Services {

using Map::MarchActionType;
using Goods = std::map<int, int64_t>;  // by item

constexpr int kScoutPace = 2060001, kCarterPace = 2070001, kTowerCarterPace = 2080001;  // rows of the soldier table
constexpr int kUntilRecalled = -1;

enum MarchErrorCode {
  kNoFreeMarch = 5211,
  kShielded = 5212,
  kTooManySoldiers = 5213,
  kRallyFull = 5214,
  kRallyUnderWay = 5215,
  kAlreadyThere = 5216,
  kNoStamina = 5217,
};

class March {
 public:
  enum class Phase { Waiting, Out, Staying, Home, Over };  // Waiting: a rally that gathers at its launcher's castle

  March(Realm& realm, int id) : realm(realm), id(id) {}
  Realm& realm;
  const int id;  // of its line and of its entry in the queue, on every leg
  MarchActionType action{};
  int target = 0;              // a thing; 0 on the way to open ground
  Tile from, to;               // of the way out
  int rally = 0;               // the one that it leads or goes to join
  std::vector<Party> parties;  // its owner's first; several only in a rally
  Goods cargo;                 // the owner gets it at home
  std::map<int, int> states;   // of a stay, for the queue: 3 garrisons, 10 builds, 2 tears down, 7 repairs

  Phase phase = Phase::Out;
  double begunAt = 0;  // the present phase
  int seconds = 0;     // that it lasts, or kUntilRecalled
  int way = 0;         // seconds from home to the target, unhurried
  int version = 0;     // timers of an older one do nothing

  Player& Owner() const { return realm.Get(parties.front().owner); }
  bool Has(const Player& p) const;  // as a party
  int Passed() const;
  int EndsAt() const { return int(begunAt) + seconds; }
  int Heads() const;
  int64_t Load() const;  // that all of them can carry
  PB::Proto::LineProgress Progress() const;

  // A feature's own part of it.
  template <class T>
  T& Of() {
    return shelf_.Get<T>(*this);
  }

 private:
  Shelf shelf_;
};

// ---- setting out ----

struct Departure {
  MarchActionType action{};
  int target = 0;  // a thing, or else:
  Tile tile;
  Troops troops;    // none for scouts and caravans
  int pet = 0;      // take_pet_id
  int paceRow = 0;  // the soldier whose pace it has, without bonuses but for a scout's; 0: that of the slowest troops
  int wait = 0;     // seconds at home first: a rally
  int rally = 0;    // the one that it goes to join
};
// Checks all before it changes anything: a free march, free soldiers, no traps, the cap, stamina, the target's shield,
// and OnWillSetOut. Take prices before. "prepare" runs before anybody hears of it. Who goes against a player goes to
// war.
March& Start(Player& p, const Departure& departure, const std::function<void(March&)>& prepare = {});
inline Hook<Player&, const Departure&> OnWillSetOut;  // a feature refuses here what its things don't allow

Troops SomeTroopsOf(Player& resident, int most = INT_MAX);  // up to half of his free soldiers, as many as may march

// The handler calls Stay, or the march goes home after it; so it does when its target has gone. ConquestReq sets out
// for whatever has a handler for its kind. A rally without a handler of its own arrives as an Attack.
using Arrival = std::function<void(March&, Thing&)>;
void OnArrival(MarchActionType action, ThingKind kind, Arrival handler);
void OnArrival(MarchActionType action, Arrival handler);  // at anything
bool HasArrival(MarchActionType action, ThingKind kind);

// ---- steering ----

// At its target, which it then defends. It goes home when the time is over. Also gives a stay a new length, of which so
// much has passed. A rally breaks up: each party stays as a march of its own.
void Stay(March& march, int seconds = kUntilRecalled, int passed = 0);
void SetStates(March& march, std::map<int, int> states);
void Hurry(March& march);     // half the time
void SendHome(March& march);  // from wherever it is; each party of a rally as a march of its own
void SendAllHome(Realm& realm, int thing);
void Dissolve(March& march);                                     // home at once
void ExplainReturn(const March& march, const std::string& why);  // by letter: a text's key

void Absorb(March& rally, March& joiner);  // which is no more
March& Detach(March& rally, int owner);    // his party, as a march that stands where the rally does
void Changed(March& march);                // tells its parties, those who see it, and OnMarchChanged

// ---- finding ----

March* FindMarch(Realm& realm, int id);
std::vector<March*> Marches(Realm& realm, const std::function<bool(const March&)>& test);  // the oldest first
std::vector<March*> MarchesOf(Player& p);
std::vector<March*> StayingAt(Realm& realm, int thing);
PB::Proto::TroopInfo TroopOf(Realm& realm, const Party& party);
PB::Proto::ArmyLine LineOf(const March& march);
void TellQueue(Player& p);

inline Hook<March&> OnMarchChanged;      // it has set out, was hurried, stays, has turned, or is Over
inline Hook<March&, Thing&> OnStayEnds;  // a stay ends, for whatever reason; StayingAt no longer lists it

// ---- fighting ----

int AllianceIdOf(Realm& realm, int player);   // 0: none
bool AreFriends(Realm& realm, int a, int b);  // the same player, or of one alliance
int OpponentAt(const Thing& thing);           // the player whom going against it concerns; 0: none
bool IsHostile(const March& march);           // it goes against another player, or against what he holds
void EndShield(Player& p);
void GoToWar(Player& p);  // ends his shield, and war fever keeps him from raising another for a while

// A monster's troops; a castle's free soldiers and traps; and whoever stays there.
Side DefendersOf(Realm& realm, const Thing& thing);

struct Battle {
  Realm& realm;
  MarchActionType action;
  const PB::Table::WorldPB& row;  // of what was fought for
  Tile from, tile;                // the attacker's home, and the place
  Side attacker, defender;        // as they went into it
  FightResult result;
  Goods loot;                       // of a castle all that was taken; of a monster what each party got
  std::map<int, Goods> firstKills;  // what those got besides who had never beaten a monster of that level
};
// Fights the defenders and takes the losses off both sides. After a win "won" may add loot, and the beaten go home.
// Then OnBattle is told. True for a win, also when there was nobody.
bool Assault(March& march, Thing& thing, const std::function<void(Battle&)>& won = {});
inline Hook<const Battle&> OnBattle;

struct Gathering {
  const PB::Table::WorldPB& row;
  Tile tile;
  int seconds, item;
  int64_t amount, left;  // taken, and still in the field
  std::optional<PB::Proto::PetInfo> pet;
};
inline Hook<Player&, const Gathering&> OnGathered;
// The march takes that along from a field or a mine, in which so much is left.
void Haul(March& march, const Thing& from, int64_t amount, int64_t left);

}  // namespace KorvGame::Services
