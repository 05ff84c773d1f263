#pragma once
// What the network needs of the floors above it.

#include <memory>
#include <optional>
#include <string>

#include "core/Above.h"

namespace KorvGame {
namespace Engine {
class Numbered;
}

namespace Net {
struct Address {
  std::string ip;
  int port = 0;
};
using ServerStateCallback = std::function<void(std::optional<int> state)>;
}  // namespace Net

namespace Above {

// The player, as the login service named him.
namespace UserDataMgr {
inline Operation<int()> UserID;
inline Operation<int()> SessionID;
inline Operation<std::string()> PushPlayerId;
}  // namespace UserDataMgr

// The game server he plays on; no address before one was chosen.
namespace GameServerMgr {
inline Operation<int()> LastServerID;
inline Operation<std::optional<Net::Address>()> GameServer;
// Asks the login service for its list of game servers, keeps that, and tells the state of the player's own server; none
// when there was no list.
inline Operation<void(Net::ServerStateCallback)> RefreshServers{[](auto done) { done(std::nullopt); }};
}  // namespace GameServerMgr

namespace LoginServerMgr {
inline Operation<std::string()> LoginHost;  // without a slash at the end
}

// Opens an asset package that was downloaded, after its digest was found in the manifest; none when it was not.
namespace VersionUpdateMgr {
inline Operation<std::shared_ptr<Engine::Numbered>(const std::string& url, const std::string& bytes)> OpenPackage;
}

// A lost connection is made anew only where there is a game to save, and always with empty stores.
namespace SceneMgr {
inline Operation<bool()> IsGameScene;
}
namespace SceneController {
inline Operation<void()> ClearGameData;
}

// The connection died while no game scene was shown. True when the loading took that as its own failure.
namespace GameLoadMgr {
inline Operation<bool()> LostOutsideGame;
}

}  // namespace Above
}  // namespace KorvGame
