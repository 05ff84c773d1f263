/*
 * Gives each call to the login service its path and passes request and callback on to SendRequest.
 * Nothing is kept here between calls, so the meaning of a reply is left to the callback.
 */
#include "login/LoginServerProxy.h"

#include "util/Hotfix.h"

namespace KorvGame {

KORV_PROXY(LoginServerProxy)

void LoginServerProxy::ConnectLoginServer(const LoginReq& request, Callback<LoginResp> callback) {
  HOTFIX(this, request, callback);
  SendRequest("/loginservice/login", request, std::move(callback));
}
void LoginServerProxy::GetServerList(const GetServersReq& request, Callback<GetServersResp> callback) {
  HOTFIX(this, request, callback);
  SendRequest("/loginservice/getServers", request, std::move(callback));
}
void LoginServerProxy::GiveupAccount(const GiveupAccountReq& request, Callback<GiveupAccountResp> callback) {
  HOTFIX(this, request, callback);
  SendRequest("/loginservice/giveupAccount", request, std::move(callback));
}
// The service calls this bindChannel; method and path are separate names, so renaming the method
// must leave the path alone.
void LoginServerProxy::Binding(const BindingReq& request, Callback<BindingResp> callback) {
  HOTFIX(this, request, callback);
  SendRequest("/loginservice/bindChannel", request, std::move(callback));
}
// As with Binding, the path has the service's own word, unBindChannel with a capital B.
void LoginServerProxy::Unbundling(const UnbundlingReq& request, Callback<UnbundlingResp> callback) {
  HOTFIX(this, request, callback);
  SendRequest("/loginservice/unBindChannel", request, std::move(callback));
}
void LoginServerProxy::ChangeAccount(const ChangeAccountReq& request, Callback<ChangeAccountResp> callback) {
  HOTFIX(this, request, callback);
  SendRequest("/loginservice/changeAccount", request, std::move(callback));
}

}  // namespace KorvGame
