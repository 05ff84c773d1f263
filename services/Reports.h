#pragma once
// The mails that tell of a fight. Those of marches are sent from here by themselves (features/Reports.cpp).

#include "services/Battle.h"
#include "services/Kingdom.h"

namespace KorvGame::PB::Table {
class MessageGroupPB;
}

namespace KorvGame::Services {

// One side of a battle report. Troops that are nobody's go by that language key.
PB::Proto::MailFighterInfo FighterOf(Realm& realm, const Side& side, const Outcome& outcome, Tile tile = {},
                                     const std::string& nobodysName = {});
// Its banner tells the result. Its content is a MailContentType.
PB::Proto::Mail NewReport(int category, int content);
// That banner, by the kind of mail. The lines of mines and of gatherings have gaps for names, so their title stands in.
std::string OutcomeOf(const PB::Table::MessageGroupPB& row);

}  // namespace KorvGame::Services
