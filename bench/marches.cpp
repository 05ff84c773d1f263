// What 200 march lines add to a frame of the map, when 20 of them are in view with their figures. Nothing is painted.

#include "Playing.h"
#include "map/MapMarchMgr.h"
#include "model/map/TileGridDataMgr.h"
#include "services/Soldiers.h"

using namespace KorvGame;
using namespace KorvGame::Bench;

namespace {

// The largest army there is, and so slow that it never arrives.
void AddLine(int id, Vec2 from, Vec2 to) {
  PB::Proto::ArmyLine line;
  line.set_id(id);
  line.mutable_from_pos()->set_x(from.x), line.mutable_from_pos()->set_y(from.y);
  line.mutable_to_pos()->set_x(to.x), line.mutable_to_pos()->set_y(to.y);
  line.mutable_progress()->set_total_time(1'000'000);
  line.mutable_progress()->set_speed(1);
  line.mutable_progress()->set_last_update_time(TimeDataMgr::Instance()->ServerTime());
  line.set_client_action(int(MarchActionType::Attack));
  *line.mutable_soldiers() =
      Services::StacksOf({{2010001, 10'000}, {2020001, 10'000}, {2030001, 10'000}, {2040001, 10'000}});
  MapMarchMgr::Instance()->CreateMapMarch(line);
}

void MapWithLines(benchmark::State& state) {
  Playing playing;
  GoTo(SceneType::Map);
  Go(2);
  const Vec2 home = TileGridDataMgr::Instance()->SelfCastlePos();
  for (int id = 0; id < state.range(0); ++id) {
    const Vec2 from = home + (id % 10 ? Vec2{100, float(id)} : Vec2{float(id / 10 % 5 - 2), float(id / 50 - 2)});
    AddLine(id + 1, from, from + Vec2{8, 3});
  }
  Go(1);
  MapMarchMgr::Instance()->ClearInVisableMarch();
  for (int id = 1; id <= state.range(0); ++id)
    if (const auto& troop = MapMarchMgr::Instance()->GetMapMarch(id)->MarchRoot->EntityObj) {
      state.counters["in view"] += 1;
      state.counters["figures"] += troop->ChildCount() - 1;  // one is the companion's place
    }
  playing.StopWaitingForServers();
  for (auto _ : state) Go();
}
BENCHMARK(MapWithLines)->Arg(0)->Arg(200)->Unit(benchmark::kMillisecond)->MinTime(1);

}  // namespace
