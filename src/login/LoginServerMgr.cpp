/*
 * Keeps the login endpoints and settles which one is in use. Init builds an endpoint for each
 * name, picks the default and puts the endpoint that ServerName names in use; SetServerName
 * switches later. The static methods share one State object, into which ServerName and IsRemember
 * copy the stored preferences on first use. JoinNetwork gives the network functions that read this
 * state when they are called, so a switch shows there too. ConnectLoginServer sends the single
 * LoginReq and goes on to the next host when no login came of it.
 */
#include "login/LoginServerMgr.h"

#include "assets/BaseLoader.h"
#include "core/AppMode.h"
#include "engine/App.h"
#include "login/GameServerMgr.h"
#include "login/LoginServerProxy.h"
#include "net/FromAbove.h"
#include "net/NetNotifyPublic.h"
#include "net/TrustedAddress.h"
#include "state/UserDataMgr.h"
#include "util/BaseUtil.h"
#include "util/OrderedMap.h"
#include "util/Random.h"
#include "util/Settings.h"

namespace KorvGame {
namespace {

constexpr const char *kServerName = "ServerName", *kIsRemember = "IsRemember";
// Two of the endpoints; the setting LoginServers names more, those of developers.
constexpr const char *kProduction = "Production", *kTest = "Test";

struct State : Singleton<State> {
  LoginModel gameLogin = LoginModel::Login;
  ServerType gameServer = ServerType::Experience;
  LoginServerMgr::ServerInfoPtr serverInfo;
  // Made by LoginInfo on first use and not together with State, because the constructor of
  // LoginReq reads the remembered account.
  std::unique_ptr<LoginReq> _loginInfo;
  std::string _defaultServerName;
  // Empty until ServerName has chosen; from then on neither the login model nor the stored name is
  // looked at again.
  std::optional<std::string> _serverName;
  std::optional<int> _isRemember;
  OrderedMap<std::string, LoginServerMgr::ServerInfoPtr> serverDict;
};

State& Login() {
  return *State::Instance();
}

// What the network asks of the login.
void JoinNetwork() {
  Above::GameServerMgr::LastServerID.Fill(&GameServerMgr::LastServerID);
  Above::GameServerMgr::GameServer.Fill([]() -> std::optional<Net::Address> {
    const auto server = GameServerMgr::GameServerData();
    if (!server) return std::nullopt;
    return Net::Address{server->ip(), server->port()};
  });
  Above::LoginServerMgr::LoginHost.Fill([] {
    const auto server = LoginServerMgr::ServerInfo();
    return server ? server->ServerHost() : std::string();
  });
  Above::GameServerMgr::RefreshServers.Fill([](Net::ServerStateCallback done) {
    LoginServerProxy::Instance()->GetServerList(GetServersReq(), [done](const GetServersResp* reply) {
      if (reply) GameServerMgr::UpdateServers(reply->servers());
      const auto server = GameServerMgr::GameServerData();
      // Read after UpdateServers, so the state comes from the new list. No reply, an empty list or
      // no current game server gives the caller nullopt.
      done(reply && reply->servers_size() && server ? std::optional(server->state()) : std::nullopt);
    });
  });
}

}  // namespace

// ---- an endpoint and its hosts ----

LoginServerVO::LoginServerVO(std::vector<std::string> hosts) : _hosts(std::move(hosts)) {
  UpdateHost();
  HOTFIX_CONSTRUCTED(this, _hosts);
}

const std::string& LoginServerVO::ServerHost() const {
  HOTFIX(this);
  return serverHost_;
}

// With hosts A, B and C, a first pick of B leaves A and C for the second call and one of them for
// the third. The fourth finds none left, clears _oldHosts and draws from all three, so the same
// host can come twice in a row there. A single host is returned by each call.
std::string LoginServerVO::UpdateHost() {
  HOTFIX(this);
  auto fresh = [this] {
    std::vector<std::string> left;
    for (auto& host : _hosts)
      if (std::find(_oldHosts.begin(), _oldHosts.end(), host) == _oldHosts.end()) left.push_back(host);
    return left;
  };
  std::vector<std::string> candidates = fresh();
  if (candidates.empty()) {
    _oldHosts.clear();
    candidates = fresh();
  }
  if (candidates.empty()) return "";
  serverHost_ = candidates[Random::Range(0, int(candidates.size()))];
  _oldHosts.push_back(serverHost_);
  return serverHost_;
}

// ---- which endpoint ----

LoginModel LoginServerMgr::GameLogin() {
  HOTFIX();
  return Login().gameLogin;
}
void LoginServerMgr::SetGameLogin(LoginModel value) {
  HOTFIX(value);
  Login().gameLogin = value;
}
ServerType LoginServerMgr::GameServer() {
  HOTFIX();
  return Login().gameServer;
}
void LoginServerMgr::SetGameServer(ServerType value) {
  HOTFIX(value);
  Login().gameServer = value;
}

void LoginServerMgr::Init() {
  HOTFIX();
  JoinNetwork();
  std::vector<std::string> names{kProduction, kTest};
  for (auto& name : BaseUtil::ToArray(Settings::Text("LoginServers"), " ", true)) names.push_back(name);
  for (auto& name : names) {
    std::vector<std::string> hosts = BaseUtil::ToArray(Settings::Text("LoginHost." + name), " ", true);
    std::erase_if(hosts, [&](auto& host) {
      if (Net::IsTrustedAddress(host)) return false;
      Debuger::LogError("The login host {0} is left out: players' accounts need https", host);
      return true;
    });
    // A name that lost all its hosts is still added: it stays in the list of names and its
    // ServerHost is empty.
    AddServerInfo(name, std::make_shared<LoginServerVO>(std::move(hosts)));
  }
  const bool isForPlayers = GameMode == AppMode::Release || BaseLoader::Platform == RuntimePlatform::IPhone;
  // Has to be set before GetServerInfo, which falls back on it through ServerName. serverDict has
  // to be filled by then too, or a stored name would not be found in it.
  Login()._defaultServerName = isForPlayers ? kProduction : kTest;
  SetServerInfo(GetServerInfo());
}

void LoginServerMgr::AddServerInfo(const std::string& name, ServerInfoPtr serverInfo) {
  HOTFIX(name, serverInfo);
  Login().serverDict.Add(name, std::move(serverInfo));
}

std::vector<std::string> LoginServerMgr::GetServerKeyList() {
  HOTFIX();
  std::vector<std::string> names;
  for (auto& [name, server] : Login().serverDict) names.push_back(name);
  return names;
}

LoginServerMgr::ServerInfoPtr LoginServerMgr::GetServerInfo() {
  HOTFIX();
  return Login().serverDict.Get(ServerName());
}
LoginServerMgr::ServerInfoPtr LoginServerMgr::ServerInfo() {
  HOTFIX();
  return Login().serverInfo;
}
void LoginServerMgr::SetServerInfo(ServerInfoPtr value) {
  HOTFIX(value);
  Login().serverInfo = std::move(value);
}

std::string LoginServerMgr::ServerName() {
  HOTFIX();
  auto& name = Login()._serverName;
  if (name) return *name;
  name = Login()._defaultServerName;
  // A Token login keeps to the default and leaves the stored choice untouched.
  if (GameLogin() == LoginModel::Token) return *name;
  const std::string last = Preferences::GetText(kServerName);
  // A stored name counts only while an endpoint has it; otherwise the default is written over it,
  // as on a first start.
  if (Login().serverDict.Contains(last))
    name = last;
  else
    Preferences::SetText(kServerName, *name);
  return *name;
}

void LoginServerMgr::SetServerName(const std::string& value) {
  HOTFIX(value);
  // The name goes first, since GetServerInfo looks up whatever ServerName returns.
  Login()._serverName = value;
  SetServerInfo(GetServerInfo());
  Preferences::SetText(kServerName, value);
}

int LoginServerMgr::IsRemember() {
  HOTFIX();
  auto& flag = Login()._isRemember;
  if (!flag && !Preferences::Has(kIsRemember)) Preferences::SetInt(kIsRemember, 1);
  if (!flag) flag = Preferences::GetInt(kIsRemember);
  return *flag;
}
void LoginServerMgr::SetIsRemember(int value) {
  HOTFIX(value);
  Login()._isRemember = value;
  Preferences::SetInt(kIsRemember, value);
}

// ---- signing in ----

LoginReq& LoginServerMgr::LoginInfo() {
  HOTFIX();
  auto& request = Login()._loginInfo;
  if (!request) request = std::make_unique<LoginReq>();
  auto& info = *request;
  // Done on each call, so a Default login goes out with the device id, whatever token was set
  // before.
  if (info->logintype() == int(TokenType::Default)) info->set_token(info->deviceid());
  return info;
}

void LoginServerMgr::ConnectLoginServer(Delegate<void(NetErrorType, const LoginResp*)> callback) {
  HOTFIX(callback);
  LoginServerProxy::Instance()->ConnectLoginServer(LoginInfo(), [callback](const LoginResp* reply) {
    // Without a game server there is nowhere to go, whatever the result says.
    if (reply && reply->result() == int(NetErrorType::Success) && reply->has_server())
      return callback(NetErrorType::Success, reply);
    // Disable moves the host on as well. While the endpoint has hosts without a turn, the next
    // attempt goes to one of those.
    if (auto server = ServerInfo()) server->UpdateHost();
    const bool isDisabled = reply && reply->result() == int(NetErrorType::Disable);
    callback(isDisabled ? NetErrorType::Disable : NetErrorType::ConnectFail, reply);
  });
}

}  // namespace KorvGame
