#pragma once
// What may go wrong on purpose. Every switch can be turned from any thread while the services run; the program takes
// them as --name=value and as lines "name value" typed into it.

#include <atomic>
#include <string>
#include <string_view>

namespace KorvGame::Services {

struct Faults {
  using Switch = std::atomic<int>;
  // Game server.
  Switch residents{0};   // they act of their own accord; on, unless the clock is moved by hand
  Switch guide{0};       // new accounts begin with the film and the guide
  Switch silent{0};      // reads and never answers
  Switch delay{0};       // milliseconds before every frame
  Switch split{0};       // every frame arrives in three pieces
  Switch join{0};        // every other frame waits for the next and arrives with it
  Switch broken{0};      // frames have a length that no frame can have
  Switch spoil{0};       // a seed: valid frames become nonsense, and some come twice or never
  Switch silentId{0};    // requests of this id get no answer
  Switch refuseId{0};    // requests of this id are answered by
  Switch refuseCode{1};  // this error code
  // Login service.
  Switch noLogin{0};        // takes the request and never answers
  Switch result{0};         // of the login reply; 125: account disabled
  Switch state{1};          // of the game server; 5: maintenance, 6: inactive
  Switch opensIn{0};        // seconds until it opens again
  Switch first{0};          // the player's first login
  Switch accountResult{0};  // of the replies about bound accounts; 305 and 306 have a meaning
  // Charge server.
  Switch noCharge{0};      // takes the request and never answers
  Switch orderCode{0};     // orders are refused with this code
  Switch receiptCode{0};   // and so are receipts
  Switch loseReceipts{0};  // delivers the goods, and its answer says nothing
  // Hot update.
  Switch failFiles{0};    // this many requests fail, then all is well again
  Switch cutFiles{0};     // this many break off in the middle
  Switch silentFiles{0};  // this many get no answer

  // False when there is no such switch.
  bool Set(std::string_view name, int value);
  static std::string Names();
};

}  // namespace KorvGame::Services
