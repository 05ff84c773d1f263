#pragma once

#include <array>

#include "core/PlayerStore.h"

namespace KorvGame {

namespace PB::Proto {
class ThreeIntInfo;
}

// The road of the first seven days: in which of its tabs a reward waits.
class ActivitySevenDayDataMgr : public PlayerStore<ActivitySevenDayDataMgr> {
 public:
  static constexpr int Daycount = 7, TypeCount = 3;
  using Notices = std::array<bool, Daycount * TypeCount>;  // day by day

  void Init();
  void Clear();
  void UpdateNotice(const PB::Proto::ThreeIntInfo& tab);

  Notices AllNotices{};
  int AllTaskCount = 0;
};

}  // namespace KorvGame
