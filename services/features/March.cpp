// The player's marches. None leaves yet.

#include "protocol/March.pb.h"
#include "services/Feature.h"

namespace KorvGame::Services {

using namespace PB::Proto;

static const Feature march([] {
  On([](Player& p, const MarchQueueInfoReq&, MarchQueueInfoResp&) {
    p.After(0, [](Player& p) { p.Push(p.Of<PushMarchQueueInfo>()); });
  });
});

}  // namespace KorvGame::Services
