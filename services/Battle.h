#pragma once
// Who wins a fight, and what it costs. There is no chance in it, and it changes nothing.

#include <optional>
#include <vector>

#include "protocol/MailRecords.pb.h"
#include "services/Lord.h"
#include "services/Soldiers.h"

namespace KorvGame::Services {

using PB::Proto::SoldierRecord;

// The troops of one lord, or of nobody.
struct Party {
  int owner = 0;  // 0: monsters, or a stage's
  int army = 0;   // his soldiers are Away under this number; 0: they are at home
  Troops troops;  // who can fight
  std::optional<PB::Proto::PetInfo> pet;
  int arrivedAt = 0;
};

struct Side {
  std::vector<Party> parties;  // who leads it comes first
  Attributes attributes;
  int Leader() const { return parties.empty() ? 0 : parties.front().owner; }
};
Side SideOf(Realm& realm, std::vector<Party> parties);  // with the attributes of its leader and his companion

struct Outcome {
  std::vector<std::vector<SoldierRecord>> records;  // for each party, one a kind
  int64_t powerBefore = 0, powerLost = 0;
  int Sum(int (SoldierRecord::*column)() const) const;  // Sum(&SoldierRecord::dead_num)
};

struct FightResult {
  bool hasAttackerWon = false;
  int rounds = 0;
  Outcome attacker, defender;
};

// Both strike at once, round by round, until a side is empty; the defender wins a tie. Between players half of the
// fallen die and half are wounded; who falls against monsters is wounded; traps and monsters are simply gone.
FightResult Fight(const Side& attacker, const Side& defender);

}  // namespace KorvGame::Services
