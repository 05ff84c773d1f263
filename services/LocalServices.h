#pragma once
// The services that the game plays against on this machine: login service (and hot update), game server, charge server.
// Each has a port of its own; all run in one thread.
//
//   LocalServices services;
//   ... log in at services.LoginAddress() ...
//   services.faults.silent = 1;

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "services/Faults.h"

namespace KorvGame::Services {

class Player;

// A frame of the game connection as it was on the wire.
struct Frame {
  bool fromClient;
  int id;
  std::string bytes;
  std::string name;  // of its message, or why it has none
};

struct ServicesOptions {
  int loginPort = 0, gamePort = 0, chargePort = 0;  // 0: any free one
  std::string address = "127.0.0.1";                // on which they listen, and which clients are told
  std::string version = "1.0.0";                    // of the client that the login service takes for the latest
  std::string salt;                                 // of login signatures; the client's setting must be the same
  std::string hotFolder;                            // what the hot update offers; empty: nothing
  std::string tableFolder;                          // of the .data files; empty: those of this build
  std::string recordFile;                           // gets every request and frame, with its bytes
  bool gameClock = false;   // time is that of this process's game, as Settle finds it; for clocks moved by hand
  bool keepsFrames = true;  // for Frames; in hours of play they would pile up
};

class LocalServices {
 public:
  explicit LocalServices(ServicesOptions options = {});
  ~LocalServices();

  int LoginPort() const;
  int GamePort() const;
  int ChargePort() const;
  std::string LoginAddress() const;  // http://127.0.0.1:1234

  Faults faults;
  void Drop();               // every game connection, without a word
  void KickOut(int reason);  // 1 maintenance, 2 logged in elsewhere, 3 illegal operation, else busy

  // Runs in the services' thread and waits for it; the player is made when he is new.
  void With(int userId, const std::function<void(Player&)>& work);
  // A switch, "drop", "kick", or a feature's order (OnOrder) for that player or for all who are online. Says what was
  // wrong with it; nothing when it was obeyed.
  std::string Obey(const std::string& word, const std::vector<int>& numbers, int userId = 0);

  // Waits until all that is under way between this process's game and the services has arrived. With it between two
  // frames of a clock moved by hand, the network takes no time at all.
  void Settle();
  void Wake();  // before Settle, by a client that is not this process's game: else that may take all for settled
  // From now on they work only within these calls, in the caller's thread. No answer can then overtake the frame that
  // asked for it, and a game plays the same way however busy the machine is.
  void KeepInStep();

  // Everything that went over game connections so far.
  std::vector<Frame> Frames() const;
  void ForgetFrames();
  // The ids of the client's requests among them, in order.
  std::vector<int> Requests() const;

 private:
  void Run(const std::function<void()>& work);
  struct Parts;
  std::unique_ptr<Parts> parts_;
};

}  // namespace KorvGame::Services
