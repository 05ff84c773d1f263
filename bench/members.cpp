// The list of an alliance of a hundred: from the server's answer to the window's first frame, and opening its largest
// block.

#include "Playing.h"
#include "model/alliance/UnionNotifyPublic.h"
#include "protocol/Union.pb.h"

using namespace KorvGame;
using namespace KorvGame::Bench;

namespace {

void HundredMembers(benchmark::State& state) {
  Playing playing;
  // The answer is put together below by hand, so no server has to be waited for.
  playing.StopWaitingForServers();

  PB::Proto::UnionMembersResp list;
  for (int id = 1; id <= 100; ++id) {
    auto& member = *list.add_normal_member();
    member.set_id(id);
    member.set_name("Member " + std::to_string(id));
    // Scatters the powers, so the list does not arrive in their order: member 1 has 7919, member
    // 13 has 102947 % 100000 = 2947.
    member.set_power(id * 7919 % 100'000);
    // One leader, and 99 members in the R1 block, the one that is unfolded below.
    member.set_normal_grade(id == 1 ? UnionRGrade::R5 : UnionRGrade::R1);
  }
  const auto open = [&] {
    AppFacade::Instance()->SendNotification(UnionNotifyPublic::SHOW_UNION_MENMBER_WND, list);
    // The list is sent again once the block is open, so that it is filled in that state. Both
    // sendings count in the measured time.
    if (state.range(0)) {
      World::Find("UI Root")
          ->Find("UnionMember Panel/bgTex/myScrollView/Table/R1/R1TitleSpr/itemTable")
          ->SetActive(true);
      AppFacade::Instance()->SendNotification(UnionNotifyPublic::SHOW_UNION_MENMBER_WND, list);
    }
  };
  // Closes by calling up the main window instead of popping this one; that part is not timed.
  MeasureOpenings(state, open, [] { AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_MAIN_WIN); });
}
BENCHMARK(HundredMembers)->ArgName("unfolded")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(30);

}  // namespace
