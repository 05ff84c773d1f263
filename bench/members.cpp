// The list of an alliance of a hundred: from the server's answer to the window's first frame, and opening its largest
// block.

#include <benchmark/benchmark.h>

#include "app/Game.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "engine/App.h"
#include "model/alliance/UnionNotifyPublic.h"
#include "protocol/Union.pb.h"
#include "scenes/SceneMgr.h"
#include "util/Settings.h"

using namespace KorvGame;

namespace {

void Go(double seconds) {
  for (int frames = int(seconds * 60); frames > 0; --frames) App::Get().Advance(1 / 60.);
}

void HundredMembers(benchmark::State& state) {
  App::Get().Open({.headless = true, .manualClock = true});
  Settings::Use("develop");
  Settings::Set("LocalServices", "yes");
  Settings::Set("GameLogin", "Token");
  Settings::Set("UseLog", "no");
  std::optional<Game> game(std::in_place);
  while (SceneMgr::Instance()->CurrSceneType() != SceneType::City) Go(0.1);
  Go(1);
  App::Get().onInput.Remove({&*game, &Game::Settle});  // the frame is the game's alone

  PB::Proto::UnionMembersResp list;
  for (int id = 1; id <= 100; ++id) {
    auto& member = *list.add_normal_member();
    member.set_id(id);
    member.set_name("Member " + std::to_string(id));
    member.set_power(id * 7919 % 100'000);
    member.set_normal_grade(id == 1 ? UnionRGrade::R5 : UnionRGrade::R1);
  }
  for (auto _ : state) {
    AppFacade::Instance()->SendNotification(UnionNotifyPublic::SHOW_UNION_MENMBER_WND, list);
    if (state.range(0)) {
      World::Find("UI Root")
          ->Find("UnionMember Panel/bgTex/myScrollView/Table/R1/R1TitleSpr/itemTable")
          ->SetActive(true);
      AppFacade::Instance()->SendNotification(UnionNotifyPublic::SHOW_UNION_MENMBER_WND, list);
    }
    App::Get().Advance(1 / 60.);
    state.PauseTiming();
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_MAIN_WIN);
    Go(1);
    state.ResumeTiming();
  }
  game.reset();
  App::Get().Close();
}
BENCHMARK(HundredMembers)->ArgName("unfolded")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(30);

}  // namespace
