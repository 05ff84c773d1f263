#pragma once
// Services that talk JSON over HTTP with the login service. A request and a reply are records, as everywhere:
//
//   class LoginServerProxy : public BaseHttpProxy<LoginServerProxy> { ... };
//   SendRequest<GetServersResp>("/loginservice/getServers", ask, {this, &ServerList::OnServers});
//
// The callback runs once, in a later frame, with none when anything went wrong.

#include <google/protobuf/message.h>

#include "core/Proxy.h"
#include "engine/WebRequest.h"

namespace KorvGame {

class HttpProxy : public Proxy {
 public:
  Script::Extras LuaExtendtionDic;  // scripts keep values of their own here

  // The login service's address; a path is simply put behind it.
  static std::string Host();

 protected:
  using Answered = Delegate<void(const google::protobuf::Message*)>;
  explicit HttpProxy(const std::string& name);
  void Send(const std::string& path, const google::protobuf::Message& request,
            std::shared_ptr<google::protobuf::Message> reply, Answered callback);

 private:
  WebHeaders headers_{{"Content-Type", "application/json"}};
};

template <class SubProxy>
class BaseHttpProxy : public HttpProxy {
 public:
  static inline const std::string NAME = ClassName<SubProxy>();

  BaseHttpProxy() : HttpProxy(NAME) {}

  // The registered service, or none.
  static SubProxy* Instance() {
    HOTFIX();
    if (!proxy_) proxy_ = std::dynamic_pointer_cast<SubProxy>(AppFacade::Instance()->RetrieveProxy(NAME));
    if (!proxy_) LogIsNull(NAME);
    return proxy_.get();
  }

  template <class Response, class Request>
  void SendRequest(const std::string& path, const Request& request, Delegate<void(const Response*)> callback) {
    Send(path, request, std::make_shared<Response>(),
         [callback = std::move(callback)](const google::protobuf::Message* m) {
           callback(static_cast<const Response*>(m));
         });
  }

 private:
  static inline std::shared_ptr<SubProxy> proxy_;
};

}  // namespace KorvGame
