#pragma once
// The game on the kingdom's map, with the taps that every march begins with.

#include <gmock/gmock.h>

#include "../GameTest.h"
#include "model/map/MapNotifyPublic.h"
#include "model/military/MapMarchQueue.h"
#include "services/Mail.h"
#include "services/March.h"
#include "services/Rules.h"

namespace KorvGame {

class MarchingTest : public GameTest {
 protected:
  MarchingTest() { pause = 0.5f; }
  using Player = Services::Player;
  using Tile = Services::Tile;

  // The player's own, without a number.
  Tile CastleOf(int id = 0) {
    return Ask([=](Player& p) { return Services::World(p).CastleOf(id ? p.realm.Get(id) : p).tile; });
  }
  void Tap(Tile tile) {
    Notify(MapNotifyPublic::TransmitCoordinate, PlaceOnMap(tile.x, tile.y));
    Do("advance 2");
    Do(Format("tile {0} {1}", tile.x, tile.y));
    Do("advance 1");
  }
  void Choose(const std::string& button) {
    Do("click \"WorldMapPopupMenu Panel/Circle\" \"" + button + "\"");
    Do("advance 1");
  }
  // Of the march window: 1 soldiers, 2 power, 3 load, 4 time.
  std::string Total(int column) { return Text(Format("March Panel/SpriteAtrrBg/LabelMarchValue{0}", column)); }
  void SetOut() { Click("March Panel/ButtonContainer/SpriteConResBG/ButtonStartMarch"); }
  void Skip(int seconds) {
    Do(Format("skip {0}", seconds));
    Do("advance 0.2");
  }

  int64_t Held(int item) {
    return Ask([=](Player& p) { return p.Count(item); });
  }
  int SoldiersAt(Services::Post post) {
    return Ask([=](Player& p) { return Services::Heads(Services::SoldiersAt(p, post)); });
  }
  static const MapMarchQueueMgr::List& Queue() { return MapMarchQueueMgr::Instance()->GetMarchQueueAll(); }
  // Until the first march of the queue has done what it is doing.
  void SkipPhase() {
    ASSERT_FALSE(Queue().empty());
    Skip(Queue().front()->Progress->total_time() - Queue().front()->Progress->pass_time() + 2);
  }
  // An empty one when there was none.
  PB::Proto::MailContent LastReport() {
    return Ask([](Player& p) { return p.Of<NewestMail>().content; });
  }

 private:
  struct NewestMail {
    PB::Proto::MailContent content;
  };
  static inline const Services::Feature postman{[] {
    Services::OnMail([](Player& p, const PB::Proto::Mail& mail) { p.Of<NewestMail>().content = mail.content(); });
  }};
};

}  // namespace KorvGame
