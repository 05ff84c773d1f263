#pragma once
// The game with the player in his city, and a server that says what the test wants:
//
//   class FarmTest : public CityTest {};
//   TEST_F(FarmTest, IsBuilt) {
//     Tell(Building(501, 1900, 301, BuildInfo::BUILDING));
//     EXPECT_EQ(heard, ...);
//   }

#include <gmock/gmock.h>

#include "../Ear.h"
#include "../GameTest.h"
#include "config/AttrID.h"
#include "core/Mediator.h"
#include "model/city/Area.h"
#include "model/city/CityMgr.h"
#include "protocol/Bag.pb.h"
#include "protocol/City.pb.h"
#include "services/Feature.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "util/TimeDataMgr.h"
#include "util/TimeMgr.h"

namespace KorvGame {

using testing::ElementsAre, testing::IsEmpty;

// Listeners whose owners have gone stay in the list until their room is needed.
inline auto Listening(const auto& event) {
  return std::ranges::count_if(event.All(), [](auto& listener) { return bool(listener); });
}

// Answers in place of another feature, as long as it lives.
template <class Operation>
class Answering {
 public:
  Answering(Operation& operation, typename Operation::Function answer)
      : operation_(operation), before_(operation.Fill(std::move(answer))) {}
  ~Answering() { operation_.Fill(std::move(before_)); }

 private:
  Operation& operation_;
  typename Operation::Function before_;
};

class CityTest : public GameTest {
 protected:
  void SetUp() override {
    EnterCity();
    ear_.Listen({"add_modify_res_field_data",
                 "remove_res_field_data",
                 "BUILD_CONSTRUCT",
                 "BUILD_CONSTRUCT_COMPLETE",
                 "BUILD_UPGRADE",
                 "BUILD_UPGRADE_COMPLETE",
                 "CASTLE_LEVEL_UP",
                 "BUILD_PRODUCT",
                 "BUILD_PRODUCT_COMPLETE",
                 "BUILD_HARVEST_STATE",
                 "UPDATE_BUILD_PUSH",
                 "UpdateBuildInfo",
                 "toast_heal_finish",
                 "build_state_info_update_tips",
                 "WORKER_IN",
                 "UNLOACK_BUILD_PUSH",
                 "TransmitCoordinate",
                 "HideBuildUpgrade",
                 "BUILD_DEMAND_JUMP",
                 "open_quickbuyuse_window",
                 "OpenActivityMISC",
                 "ShowShopBuyItem"},
                heard);
    SetAttributes({{AttrID::BuildFreeTime, 300}});
    errors.clear();
  }

  // config: kind x 100 + level. A progress is over as soon as its seconds are.
  static BuildInfo Building(int id, int config, int plot, int state = 0, std::optional<int> seconds = {}) {
    BuildInfo info;
    info.set_id(id);
    info.set_config_id(config);
    info.set_build_position(plot);
    info.set_build_state(state);
    info.set_is_locked(false);
    if (seconds) {
      info.mutable_building_progress()->set_begin_time(TimeDataMgr::Instance()->ServerTime());
      info.mutable_building_progress()->set_total_time(*seconds);
      info.mutable_building_progress()->set_pass_time(0);
    }
    return info;
  }
  // The server says it, and the game goes on for a moment.
  template <class M>
  void Push(const M& message) {
    services().With(UserDataMgr::Instance()->UserID(), [&](Services::Player& player) { player.Push(message); });
    Do("advance 0.1");
  }
  void Tell(const BuildInfo& info) {
    PB::Proto::UpdateBuildPush push;
    *push.mutable_buildinfo() = info;
    Push(push);
  }
  // Now he has so many of each item.
  void Hold(std::initializer_list<std::pair<int, int>> items) {
    PB::Proto::UpdateItemPush push;
    for (auto [id, count] : items) {
      auto& item = *push.add_items();
      item.set_item_id(id);
      item.set_count(count);
    }
    Push(push);
  }
  // The player sets the clock of his phone an hour ahead.
  static void SetPhoneAhead() {
    TimeMgr::Instance()->CalculateIntervalTime(TimeDataMgr::Instance()->ServerTime() + 3600);
  }
  // From now on the server hears everything and says only what the test does.
  void Silence() { services().faults.silent = 1; }
  // Some other answer has come, and he can tap again.
  void StopWaiting() { AppFacade::Instance()->SendByName("HIDE_WAITING"); }
  // The latest request of that kind; an empty one when there was none.
  template <class M>
  M Sent() {
    services().Settle();
    M message;
    for (const Services::Frame& frame : services().Frames())
      if (frame.fromClient && frame.id == M::ID) message.ParseFromString(frame.bytes.substr(15));
    return message;
  }
  static void Send(const auto&... notification) { AppFacade::Instance()->SendNotification(notification...); }

  // Notifications of buildings, in order.
  std::vector<std::string> heard;
  std::vector<std::string> Heard() { return std::exchange(heard, {}); }

 private:
  Ear ear_;
};

}  // namespace KorvGame
