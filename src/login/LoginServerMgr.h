#pragma once
// Where the player signs in: the login endpoints, the one in use, and the request that goes there.

#include <memory>
#include <string>
#include <vector>

#include "engine/Delegate.h"
#include "login/LoginModel.h"

namespace KorvGame {
namespace PB::Login {
class LoginResp;
}
using PB::Login::LoginResp;

class LoginReq;
enum class NetErrorType;

// One endpoint with the hosts that serve it.
class LoginServerVO {
 public:
  explicit LoginServerVO(std::vector<std::string> hosts);
  const std::string& ServerHost() const;
  // Goes to a host that had no turn yet; when all had theirs, every one may come again.
  std::string UpdateHost();

 private:
  std::string serverHost_;
  std::vector<std::string> _hosts, _oldHosts;
};

class LoginServerMgr {
 public:
  using ServerInfoPtr = std::shared_ptr<LoginServerVO>;

  static LoginModel GameLogin();
  static void SetGameLogin(LoginModel value);
  static ServerType GameServer();
  static void SetGameServer(ServerType value);

  static void Init();
  static void AddServerInfo(const std::string& name, ServerInfoPtr serverInfo);  // the first one of a name stays
  static std::vector<std::string> GetServerKeyList();
  static ServerInfoPtr GetServerInfo();  // the one that ServerName names
  static ServerInfoPtr ServerInfo();     // the one in use
  static void SetServerInfo(ServerInfoPtr value);

  static std::string ServerName();
  static void SetServerName(const std::string& value);
  static int IsRemember();  // 1: the login window shows the last account
  static void SetIsRemember(int value);

  // One request for the whole run. It always says what the last saved account is.
  static LoginReq& LoginInfo();
  // The reply comes with Success, and may be none with anything else.
  static void ConnectLoginServer(Delegate<void(NetErrorType, const LoginResp*)> callback);
};

}  // namespace KorvGame
