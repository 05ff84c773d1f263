// The contest for the resource towers.

#include "protocol/ResTower.pb.h"
#include "services/Feature.h"

namespace KorvGame::Services {

static const Feature towers([] {
  On([](Player& p, const PB::Proto::ResTowerActReq&, PB::Proto::ResTowerActResp& answer) {
    answer.set_state(52);
    answer.set_timestamp(p.Now() + 7200);
    answer.set_is_first(true);
  });
});

}  // namespace KorvGame::Services
