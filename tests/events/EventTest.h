#pragma once
// The whole game, for tests of tasks, activities and gifts.

#include "../OfferTest.h"
#include "services/Deeds.h"
#include "services/Mail.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

class EventTest : public OfferTest {
 protected:
  void Achieve(Services::Deed deed, int count = 1, int times = 1) {
    OnServer([=](Services::Player& p) {
      for (int i = 0; i < times; ++i) Services::Did(p, deed, count);
    });
  }
  // The server refuses what this tap asks for, and the player closes the box that says so.
  template <class Request>
  void TapRefused(const std::string& place) {
    const size_t before = Sent<Request>().size();
    services().faults.refuseId = Request::ID;
    Tap(place);
    services().faults.refuseId = 0;
    EXPECT_EQ(Sent<Request>().size(), before + 1);
    UIMgr::Instance()->CloseLayerAll(UIMgr::Layer::System);
    Do("advance 1");
  }
  // Whether the server would grant it.
  template <class Answer, class Request>
  bool IsGranted(const Request& ask) {
    bool isGranted = true;
    OnServer([&](Services::Player& p) {
      try {
        Services::Perform<Answer>(p, ask);
      } catch (const Services::Refused&) {
        isGranted = false;
      }
    });
    return isGranted;
  }
  void PassMidnight() {
    Do(Format("skip {0}", 86400 - TimeDataMgr::Instance()->ServerTime() % 86400 + 1));
    Do("advance 1");
  }
  // The places of a list's rows that are shown, from the top.
  static std::vector<UITransform> Listed(const std::string& list) {
    std::vector<UITransform> rows;
    for (SceneObject* row : Node(list).gameObject()->Children())
      if (row->ActiveSelf()) rows.emplace_back(row);
    std::ranges::sort(rows, std::greater(), [](auto& row) { return row.gameObject()->LocalPosition().y; });
    return rows;
  }
};

}  // namespace KorvGame
