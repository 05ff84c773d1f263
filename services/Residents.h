#pragma once
// Company for one person alone, and a way to skip the first weeks.
//
// Residents are a dozen lords whom the server plays: real players with the ids 1 to 12, who are there before the first
// person is. The veteran is whoever signs in by a name that begins so.

#include "services/Feature.h"

namespace KorvGame::Services {

constexpr int kResidents = 12;
constexpr int kVeteranCastle = 15;

// After OnNewPlayer, for residents and veterans. The city stands by then, so each feature can add what suits its
// castle.
inline Hook<Player&> OnGrown;
inline Hook<Player&> OnVeteran;       // after OnGrown
inline Hook<Realm&> OnResidentsMade;  // once, when all of them are there: their alliances, what they have said

Player& Resident(Realm& realm, int id);  // 1 to kResidents; the higher the id, the smaller the castle

// What a resident does of his own accord, a little later. Not at all while the switch "residents" is off, as in tests.
void Act(Player& resident, double seconds, std::function<void(Player&)> act);
inline Hook<Player&> OnResidentsTurn;  // once a minute for one of them, while the switch is on

void MakeResidents(Realm& realm, const std::function<Player&(int id, const char* name)>& make);
void MakeVeteran(Player& p);

}  // namespace KorvGame::Services
