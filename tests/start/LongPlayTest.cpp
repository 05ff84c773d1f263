// What must not pile up while the player goes from scene to scene.

#include <malloc.h>

#include "../OfferTest.h"
#include "camera/GameCameraMgr.h"
#include "core/SessionEvents.h"
#include "util/TimeDataMgr.h"

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#endif

namespace KorvGame {
namespace {

class LongPlayTest : public OfferTest {
 protected:
  void Travel(const std::string& button, const std::string& scene) {
    Tap("MainUI Panel/ContainerBottom/" + button);
    Do("wait scene " + scene + " 10");
    Do("advance 3");
  }

  static int64_t HeapKilobytes() {
#if __has_feature(address_sanitizer)
    return __sanitizer_get_current_allocated_bytes() / 1000;
#else
    const auto heap = mallinfo2();
    return (heap.uordblks + heap.hblkhd) / 1000;
#endif
  }

  // Of the events that outlast the scenes.
  static int Listeners() {
    const auto living = [](auto&... events) {
      return (std::ranges::count_if(events.All(), [](auto& listener) { return bool(listener); }) + ...);
    };
    auto* time = TimeDataMgr::Instance();
    auto* camera = GameCameraMgr::Instance();
    return living(time->OnSecondEvent, time->OnTimerEvent, time->OnUpdateEvent, time->OnNextDayEvent,
                  camera->OnClickEvent, camera->OnSlideBgnEvent, camera->OnSlideIngEvent, camera->OnSlideEndEvent,
                  camera->OnUpdateEvent, ServerDataMgr::Instance()->OnItemChanged,
                  UserDataMgr::Instance()->OnUnionIdChanged, SessionEvents::OnRefused, SessionEvents::OnStoresCleared,
                  SessionEvents::OnAnotherPlayer);
  }
};

TEST_F(LongPlayTest, TenRoundsLeaveNoMoreThanTwo) {
  EnterAsVeteran();
  std::vector<int64_t> objects, listeners, heap;
  for (int round = 0; round < 10; ++round) {
    Travel("Function/WorldBtn", "Map");
    Travel("Function/WorldBtn", "City");
    Travel("PVEBtn", "PVEStage");
    objects.push_back(Engine::World::ObjectCount());  // here, since people come and go in the city
    listeners.push_back(Listeners());
    services().ForgetFrames();
    heap.push_back(HeapKilobytes());
    Travel("Function/WorldBtn", "City");
  }
  for (auto [what, counts] : {std::pair{"objects", objects}, {"listeners", listeners}, {"kB", heap}})
    std::cout << what << ": " << testing::PrintToString(counts) << std::endl;
  EXPECT_LE(objects[9], objects[1]);
  EXPECT_LE(listeners[9], listeners[1]);
  EXPECT_LE(heap[9], heap[1]);
}

}  // namespace
}  // namespace KorvGame
