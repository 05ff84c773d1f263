/*
 * Declares one method for each request to the login service, pairing the request type with its
 * reply type, so that a callback for the wrong reply does not compile.
 */
#pragma once
// The login service. Each callback gets the reply, or none when there was no usable one.

#include "login/LoginRequests.h"
#include "net/BaseHttpProxy.h"

namespace KorvGame {

using PB::Login::BindingResp, PB::Login::ChangeAccountResp, PB::Login::GetServersResp, PB::Login::GiveupAccountResp,
    PB::Login::LoginResp, PB::Login::UnbundlingResp;

class LoginServerProxy : public BaseHttpProxy<LoginServerProxy> {
 public:
  // Takes a pointer because there may be no reply; a callback has to test it before reading a
  // field.
  template <class Resp>
  using Callback = Delegate<void(const Resp*)>;

  void ConnectLoginServer(const LoginReq& request, Callback<LoginResp> callback);
  void GetServerList(const GetServersReq& request, Callback<GetServersResp> callback);
  void GiveupAccount(const GiveupAccountReq& request, Callback<GiveupAccountResp> callback);
  void Binding(const BindingReq& request, Callback<BindingResp> callback);
  void Unbundling(const UnbundlingReq& request, Callback<UnbundlingResp> callback);
  void ChangeAccount(const ChangeAccountReq& request, Callback<ChangeAccountResp> callback);
};

}  // namespace KorvGame
