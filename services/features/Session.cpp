// Connecting, entering the game and staying there.

#include "config/AttrID.h"
#include "protocol/Session.pb.h"
#include "services/City.h"
#include "services/Lord.h"

namespace KorvGame::Services {

using namespace PB::Proto;

// Admits a player to the game and gives other features their moments to act. Entering marks him
// online, tells OnEnter, fills the answer from his city and lets OnEnterAnswer add to it.
// OnEntered and OnSceneReady are told only after their answers, so what their listeners push comes
// later.
static const Feature session([] {
  OnNewPlayer([](Player& p) {
    auto& settings = p.Of<SystemSetInfo>();
    settings.set_using_language(100);  // none chosen: the client keeps its own
    settings.set_sound(10000);         // as loud as can be
    settings.set_audio(10000);
  });

  On([](Player& p, const ConnectGameServerReq& ask, ConnectGameServerResp& answer) {
    // A player who has no session yet is let through with any.
    if (p.session && p.session != ask.session()) throw Refused{kWrongSession};
    answer.set_server_time(p.Now());
  });

  On([](Player& p, const EnterGameServerReq&, EnterGameServerResp& answer) {
    p.isOnline = true;
    // Told before the city is read, so that changes made by listeners are already in the answer.
    OnEnter.Tell(p);
    auto& city = p.Of<City>();
    answer.set_castle_id(city.castleId);
    answer.mutable_castle_pos()->set_x(city.x);
    answer.mutable_castle_pos()->set_y(city.y);
    for (auto& [position, building] : city.buildings) {
      *answer.add_build_info() = building;
      // Only fields have an entry for their people.
      if (!IsField(building)) continue;
      auto& people = *answer.add_build_people();
      people.set_id(building.id());
      people.set_num(building.worker_num());
      Begin(people.mutable_next_active_time(), p.Now(), 0);
    }
    answer.mutable_ext_pos_group()->Assign(city.land.begin(), city.land.end());
    answer.set_power(Attribute(p, AttrID::Power));
    for (auto& soldiers : city.soldiers) *answer.add_incitysoldires() = soldiers;

    *answer.mutable_system_set() = p.Of<SystemSetInfo>();

    *answer.mutable_info() = ShortOf(p);
    // Taken from the info filled just above, so the order matters.
    answer.set_union_id(answer.info().union_id());
    answer.set_is_create_role(true);
    // The answer is otherwise complete here; Shop.cpp adds the VIP level this way.
    OnEnterAnswer.Tell(p, answer);
    p.AfterAnswer([](Player& p) { OnEntered.Tell(p); });
  });

  On([](Player& p, const EnterSceneReadyReq&, EnterSceneReadyResp&) {
    p.AfterAnswer([](Player& p) { OnSceneReady.Tell(p); });
  });
  On([](Player&, const HeartbeatReq&, HeartbeatResp&) {});
  On([](Player&, const SubmitPushPlayerIdReq&, SubmitPushPlayerIdResp&) {});
});

}  // namespace KorvGame::Services
