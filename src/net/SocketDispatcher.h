#pragma once
// Hands the frames that the network's thread receives to their handlers, once a frame on the main thread, and notices
// when the server has fallen silent.

#include <atomic>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/Proxy.h"
#include "net/SocketUtil.h"
#include "util/Singleton.h"

namespace KorvGame::Net {

class SocketDispatcher : public SingletonMB<SocketDispatcher> {
 public:
  using Handler = Delegate<void(const PackageInfo&)>;

  // True when the frame went to a socket; from then on the server has 10 seconds to send anything at all.
  static bool SendMessage(ConnectType type, std::string frame);
  // From any thread. Frames of a connection that is no longer the session's are dropped, also when they wait already.
  static void ReceiveMessage(PackageInfo package, int connection = kAnyConnection);

  // The session's connection has changed; 0: there is none. Nobody waits for an answer then.
  static void SetConnection(int number);

  // Handlers of one id run in the order in which they were added.
  static void AddListener(int id, Handler handler);
  static void RemoveListener(int id, const Handler& handler);

  void Updated() override;
  void Destroyed() override;

 private:
  static constexpr int kAnyConnection = -1;
  static constexpr float _maxNetLimitTime = 10;

  void DoReceiveAction();
  void DoCheckNetwork();

  static inline float _waitNetTime = 0;
  static inline std::atomic<bool> _isCheckNetwork{false};
  // Until the server has let the player in or refused him, any other answer doesn't end the wait, it only begins anew:
  // there is no heartbeat yet that would find the line dead.
  static inline std::atomic<bool> _isEntering{false};

  using Handlers = std::vector<Handler>;  // replaced, never changed, since a handler may add others
  static inline std::unordered_map<int, std::shared_ptr<const Handlers>> handlers_;
};

}  // namespace KorvGame::Net
