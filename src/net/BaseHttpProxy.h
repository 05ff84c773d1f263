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

 protected:
  using Answered = Delegate<void(const google::protobuf::Message*)>;
  explicit HttpProxy(const std::string& name);
  static std::string LoginHost();
  void Send(const std::string& url, const google::protobuf::Message& request,
            std::shared_ptr<google::protobuf::Message> reply, Answered callback);

 private:
  WebHeaders headers_{{"Content-Type", "application/json"}};
};

template <class Self>
class BaseHttpProxy : public HttpProxy {
 public:
  static inline const std::string NAME = ClassName<Self>();

  BaseHttpProxy() : HttpProxy(NAME) { HOTFIX_CONSTRUCTED(this); }

  // The registered service, or none.
  static Self* Instance() {
    HOTFIX();
    if (!proxy_) proxy_ = std::dynamic_pointer_cast<Self>(AppFacade::Instance()->RetrieveProxy(NAME));
    if (!proxy_) LogIsNull(NAME);
    return proxy_.get();
  }

  // The login service's address; a path is simply put behind it.
  static std::string Host() {
    HOTFIX();
    return LoginHost();
  }

  template <class Response, class Request>
  void SendRequest(const std::string& path, const Request& request, Delegate<void(const Response*)> callback) {
    HOTFIX(this, path, request, callback);
    Send(Host() + path, request, std::make_shared<Response>(),
         [callback = std::move(callback)](const google::protobuf::Message* m) {
           callback(static_cast<const Response*>(m));
         });
  }

 private:
  static inline std::shared_ptr<Self> proxy_;
};

}  // namespace KorvGame
