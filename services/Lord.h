#pragma once
// What his buildings, his research, his equipment and all else make of a lord.

#include <map>
#include <string>

#include "config/records/CellRecords.pb.h"
#include "protocol/Lord.pb.h"
#include "protocol/Session.pb.h"
#include "services/Feature.h"

namespace KorvGame::Services {

using Attributes = std::map<int, int>;  // AttrID

void Add(Attributes& sum, const PB::Table::AddAttributeList& bonuses);
void Add(Attributes& sum, const PB::Table::AddAttributeField& bonus);
void Add(Attributes& sum, const std::string& bonus);  // as some tables write it: "TroopAtkUp,500"
// Each feature adds its own part.
enum class Origin { Other, Talents, Research, Equipment };  // what scouts tell apart
void OnAttributes(void (*add)(Player&, Attributes& sum), Origin origin = Origin::Other);
Attributes BonusesFrom(Player& p, Origin origin);

Attributes AttributesOf(Player& p);
int Attribute(Player& p, int id);
int Attribute(Player& p, const std::string& index);  // 0 when there is no such attribute
void TellAttributes(Player& p);                      // when they have changed since he last heard of them
inline Hook<Player&> OnAttributesChanged;            // right after that

// ---- who he is ----

// As others see him. His alliance adds its part.
PB::Proto::BitPlayer BitOf(Player& p);
inline Hook<Player&, PB::Proto::BitPlayer&> OnBitPlayer;
// As he sees himself. Level, experience and the highest kills are kept in p.Of<ShortPlayer>().
PB::Proto::ShortPlayer ShortOf(Player& p);
void TellLord(Player& p);             // after any of that has changed
inline Hook<Player&> OnLooksChanged;  // whoever changes his name, portrait or alliance tells this

bool IsName(const std::string& name);  // that a lord or his lion may have
inline constexpr int kLordExp = 1100011;
bool CanLordLearn(Player& p);  // not at his last level
inline constexpr int kVipPoints = 1100007;
bool CanVipRise(Player& p);  // not at his last VIP level

// His page, when somebody else looks at it: what he wears, and whether he shows that.
inline Hook<Player&, PB::Proto::OtherHeroInfoResp&> OnLordPage;
// What his profile tells of his battles with other lords; in p.Of<Battles>().
struct Battles {
  int attacksWon = 0, attacksLost = 0, defencesWon = 0, defencesLost = 0, dead = 0;
};

// Features fill in their fields of the answer to entering the game.
inline Hook<Player&, PB::Proto::EnterGameServerResp&> OnEnterAnswer;

// Whether something helps there now (features/Buff.cpp). The object 0 of kPlayer is the player as a whole.
enum BuffObject { kPlayer = 0, kBuilding = 1 };
bool HasBuff(Player& p, BuffObject type, int id);

}  // namespace KorvGame::Services
