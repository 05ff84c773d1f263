/*
 * Gives tests of purchases short ways to read windows, set the player's goods and buildings, and
 * buy. Places are written as window/path, and Node resolves them for the other lookups. Changes to
 * the player go through the server and purchases through the charge proxy; both let game time pass
 * before the test looks.
 */
#pragma once
// The whole game, for tests in which something is bought.

#include <gmock/gmock.h>

#include "GameTest.h"
#include "core/NotifyPublic.h"
#include "model/shop/ActivityChargeProxy.h"
#include "services/City.h"
#include "services/Rules.h"
#include "state/ServerDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

class OfferTest : public GameTest {
 protected:
  static UITransform Node(const std::string& place) {
    // "Shop Panel/btn" is cut into the window "Shop Panel" and the path "btn". Without a slash,
    // substr up to npos takes the whole text as the window.
    const size_t cut = place.find('/');
    const UIBase* window = UIMgr::Instance()->Find(place.substr(0, cut));
    return UITransform(window ? window->Object()->Find(cut == place.npos ? "" : place.substr(cut + 1)) : nullptr);
  }
  static bool IsShown(const std::string& place) { return Node(place) && Node(place).gameObject()->ActiveInHierarchy(); }
  // IsShown comes first, so that a missing node isn't asked for its collider.
  static bool IsLive(const std::string& button) { return IsShown(button) && Node(button).boxcollider()->IsEnabled(); }
  static std::string Says(const std::string& place) { return Node(place).text(); }
  static std::vector<std::string> RowsOf(const std::string& place) {
    std::vector<std::string> names;
    if (!Node(place)) return names;
    for (const SceneObject* row : Node(place).gameObject()->Children())
      if (row->ActiveSelf()) names.push_back(row->Name());
    return names;
  }
  static int Held(int item = ItemBaseType::Gold) { return ServerDataMgr::Instance()->GetItemInfoNum(item); }

  void Tap(const std::string& place) { Click(place); }
  void Hold(int item, int count) {
    OnServer([=](Services::Player& p) { p.Set(item, count); });
  }
  // What the server would have built there long ago.
  void Build(const std::string& building) {
    OnServer([&](Services::Player& p) {
      auto& city = p.Of<Services::City>();
      // is_locked is added here, so the caller's text must leave it out.
      const int id = city.Put(Written<PB::Proto::BuildInfo>(building + " is_locked: false"));
      Services::Changed(p, city.Find(id));
    });
    Do("advance 1");
  }
  // Until the popup of the rewards has gone.
  void Buy(int payId) {
    ActivityChargeProxy::Instance()->SendChargeReq(payId, {});
    AwaitRewards();
  }
  void AwaitRewards() { Do("advance 5"); }
};

}  // namespace KorvGame
