// The server expects these questions of everybody who enters the game, in the order of LoginMediator. Until a feature
// is there to ask and to keep the answer, the question is asked from here. Each line goes when its feature comes.

#include "login/FromAbove.h"
#include "net/GameServerProxy.h"
#include "protocol/FirstQueries.pb.h"
#include "state/UserDataMgr.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;

// Nobody hears the answer, so nothing may wait for it.
template <class Request>
void Ask(const Request& request = {}) {
  GameServerProxy::Instance()->SendRequest(request, ConnectType::Game, /*isWaiting=*/false);
}

template <class Request, class... A>
void AskWith(Above::Operation<void(A...)>& query) {
  query.Fill([](A...) { Ask<Request>(); });
}

const bool kAsked = [] {
  using namespace Above;
  return true;
}();

}  // namespace
}  // namespace KorvGame
