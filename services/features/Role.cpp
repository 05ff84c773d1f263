// A new player chooses his name and portrait.

#include "protocol/Role.pb.h"
#include "services/Lord.h"

namespace KorvGame::Services {

using namespace PB::Proto;

static const Feature role([] {
  On([](Player& p, const RoleCreateReq& ask, RoleCreateResp&) {
    if (ask.name().empty() || ask.icon_id() < 1) throw Refused{kBadRequest};
    p.name = ask.name();
    p.icon = ask.icon_id();
    OnLooksChanged.Tell(p);
  });
});

}  // namespace KorvGame::Services
