// What must not pile up in hours of play.

#include <malloc.h>

#include "../OfferTest.h"
#include "camera/GameCameraMgr.h"
#include "core/SessionEvents.h"
#include "engine/TextLayout.h"
#include "login/sdk/OutsideSDKs.h"
#include "util/TimeDataMgr.h"

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#endif

namespace KorvGame {
namespace {

// kB. A letter or a small picture may be seen for the first time in any round; and the system's heap counts as used
// what each thread keeps at hand.
constexpr int kSlack = __has_feature(address_sanitizer) ? 48 : 160;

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
                  UserDataMgr::Instance()->OnUnionIdChanged, SessionEvents::OnStoresCleared,
                  SessionEvents::OnAnotherPlayer);
  }

  // A round ends in the campaign, since people come and go in the city.
  void ExpectTenToLeaveNoMoreThanTwo(const std::function<void()>& round) {
    std::vector<int64_t> objects, listeners, heap;
    EnterAsVeteran();
    Do("pace 10");
    while (heap.size() < 10 && !HasFailure()) {
      round();
      Travel("PVEBtn", "PVEStage");
      objects.push_back(Engine::World::ObjectCount());
      listeners.push_back(Listeners());
      services().ForgetFrames();  // records that only tests read
      Outside::Calls().clear();
      Engine::TextSigns::Forget();  // every second of a countdown is a new text, up to their limit
      errors.clear();
      heap.push_back(HeapKilobytes());
      Travel("Function/WorldBtn", "City");
    }
    ASSERT_EQ(heap.size(), 10u);
    std::cout << "kB: " << testing::PrintToString(heap) << std::endl;
    EXPECT_LE(objects[9], objects[1]) << testing::PrintToString(objects);
    EXPECT_LE(listeners[9], listeners[1]) << testing::PrintToString(listeners);
    // What lies there once, as another sheet for small pictures, is no leak: that grows in both halves.
    EXPECT_LE(std::min(heap[5] - heap[1], heap[9] - heap[5]), kSlack / 2);
  }
};

TEST_F(LongPlayTest, TripsLeaveNothingBehind) {
  ExpectTenToLeaveNoMoreThanTwo([this] {
    Travel("Function/WorldBtn", "Map");
    Travel("Function/WorldBtn", "City");
  });
}

TEST_F(LongPlayTest, LostLinesLeaveNothingBehind) {
  ExpectTenToLeaveNoMoreThanTwo([this] { Reconnect(); });
}

TEST_F(LongPlayTest, OtherPlayersLeaveNothingBehind) {
  ExpectTenToLeaveNoMoreThanTwo([this] {
    Do("enter anna");
    Do("enter veteran");
  });
}

}  // namespace
}  // namespace KorvGame
