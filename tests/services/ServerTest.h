#pragma once
// A player who talks to the game server by bare frames, and a clock that only the test moves:
//
//   auto answer = Ask<BuildHouseResp>(request);
//   Pass(60);
//   EXPECT_EQ(Heard<UpdateBuildPush>().size(), 1);

#include <gmock/gmock.h>

#include "../HeadlessApp.h"
#include "BareClient.h"
#include "services/City.h"
#include "services/LocalServices.h"
#include "services/Rules.h"

namespace KorvGame {

class ServerTest : public HeadlessApp {
 protected:
  static constexpr int kUser = 10001;

  // What was pushed before is forgotten. A refused request gives an empty answer and an error.
  template <class Answer, class M>
  Answer Ask(const M& request) {
    const Answer answer = client_.Ask<Answer>(request);
    error = client_.error;
    return answer;
  }
  void Pass(int seconds) {
    client_.Forget();
    Engine::Clock::Advance(seconds);
    client_.Read();
  }
  template <class Push>
  std::vector<Push> Heard() {
    return client_.Heard<Push>();
  }

  // Runs with the player as the server knows him.
  template <class F>
  auto With(F f) {
    std::invoke_result_t<F, Services::Player&> result;
    services.With(kUser, [&](Services::Player& p) { result = f(p); });
    return result;
  }
  int64_t Count(int item) {
    return With([=](Services::Player& p) { return p.Count(item); });
  }
  // An empty one when nothing stands there.
  PB::Proto::BuildInfo At(int plot) {
    return With([=](Services::Player& p) {
      const auto& buildings = p.Of<Services::City>().buildings;
      const auto found = buildings.find(plot);
      return found == buildings.end() ? PB::Proto::BuildInfo() : found->second;
    });
  }

  int error = 0;  // of the last request
  Services::LocalServices services{{.gameClock = true}};

 private:
  BareClient client_{services, kUser};
};

}  // namespace KorvGame
