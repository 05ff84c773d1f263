#pragma once
// What the network needs of the floors above it. They fill it in when they start.

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace KorvGame::Engine {
class Numbered;
}

namespace KorvGame::Net::FromAbove {

// The player, as the login service named him (UserDataMgr).
inline std::function<int()> UserID = [] { return 0; };
inline std::function<int()> Session = [] { return 0; };
inline std::function<std::string()> PushPlayerId = [] { return std::string(); };

// The game server he plays on (GameServerMgr); no address before one was chosen.
struct Address {
  std::string ip;
  int port = 0;
};
inline std::function<int()> LastServerID = [] { return 0; };
inline std::function<std::optional<Address>()> GameServer = [] { return std::optional<Address>(); };

// Asks the login service for its list of game servers, keeps that, and tells the state of the player's own server; none
// when there was no list.
using ServerStateCallback = std::function<void(std::optional<int> state)>;
inline std::function<void(ServerStateCallback)> RefreshServers = [](ServerStateCallback done) { done(std::nullopt); };

// Where the login service is, without a slash at the end (LoginServerMgr).
inline std::function<std::string()> LoginHost = [] { return std::string(); };

// Opens an asset package that was downloaded, after its digest was found in the manifest; none when it was not.
inline std::function<std::shared_ptr<Engine::Numbered>(const std::string& url, const std::string& bytes)> OpenPackage =
    [](const std::string&, const std::string&) { return nullptr; };

// Whether the city, the world map or a stage is shown (SceneMgr), and how the stores are emptied (SceneController).
inline std::function<bool()> IsGameScene = [] { return false; };
inline std::function<void()> ClearGameData = [] {};

// The connection died while no game scene was shown, so that nothing can be saved by connecting again. The loading
// pipeline takes it as its own failure; without one the player gets the box that leads back to the login.
inline std::function<void()> LostOutsideGame;

}  // namespace KorvGame::Net::FromAbove
