// The network's own page asks whom to invite. The game's window for it only has its place.

#include "engine/SceneObject.h"

namespace KorvGame {

class InviteFriendWindow : public Component {};
class InviteFriendMediator : public Component {};

KORV_COMPONENT(InviteFriendWindow)
KORV_COMPONENT(InviteFriendMediator)

}  // namespace KorvGame
