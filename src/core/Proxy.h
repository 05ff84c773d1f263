#pragma once
// Game-server services. A proxy registers its replies and pushes in OnRegister and sends requests:
//   AddMapping<GoldMineStateReq, GoldMineStateResp>({this, &CityProxy::HandleState});
//   SendRequest(request);

#include <any>

#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "util/ClassName.h"
#include "util/Hotfix.h"

namespace google::protobuf {
class Message;
}

namespace KorvGame {

using google::protobuf::Message;

class Proxy : public Bindable, public Notifier, public IProxy {
 public:
  explicit Proxy(std::string proxyName = "Proxy", std::any data = {})
      : proxyName_(std::move(proxyName)), data_(std::move(data)) {}
  std::string ProxyName() const override { return proxyName_; }
  // Whatever the service keeps for those who find it; may be none.
  const std::any& Data() const { return data_; }
  void SetData(std::any data) { data_ = std::move(data); }
  void OnRegister() override {}
  void OnRemove() override {}

 private:
  std::string proxyName_;
  std::any data_;
};

enum class ConnectType { Game = 0, Chat = 1 };

// What carries the messages between the proxies and the server; the net module's dispatcher stands behind it.
class MessageLink {
 public:
  using Handler = Delegate<void(const Message&)>;
  virtual ~MessageLink() = default;
  virtual void Send(const Message& request, ConnectType type) = 0;
  // A class is given by any message of it.
  virtual void AddReply(const Message& requestClass, const Message& replyClass, Handler handler) = 0;
  virtual void AddPush(const Message& pushClass, Handler handler) = 0;

  // Set before the facade is made.
  static inline MessageLink* sLink = nullptr;
};

// A service under its class's name: class CityProxy : public BaseProxy<CityProxy>.
template <class Self>
class BaseProxy : public Proxy {
 public:
  static inline const std::string NAME = ClassName<Self>();

  BaseProxy() : Proxy(NAME) { HOTFIX_CONSTRUCTED(this); }

  Script::Extras LuaExtendtionDic;  // scripts keep values of their own here

  // The registered service, or none.
  static Self* Instance() {
    HOTFIX();
    if (!_proxy && (_proxy = std::dynamic_pointer_cast<Self>(AppFacade::Instance()->RetrieveProxy(NAME))))
      AppFacade::OnStartOver.Add([] { _proxy = nullptr; });
    if (!_proxy) LogIsNull(NAME);
    return _proxy.get();
  }

  // isWaiting shows the spinner until a reply comes.
  template <class TReq>
  void SendRequest(const TReq& request, ConnectType socketType = ConnectType::Game, bool isWaiting = true) {
    HOTFIX(this, request, socketType, isWaiting);
    if (isWaiting) SendNotification(NotifyPublic::SHOW_WAITING);
    if (MessageLink::sLink) MessageLink::sLink->Send(request, socketType);
  }

 protected:
  template <class TReq, class TResp>
  void AddMapping(Delegate<void(const TResp&)> callback) {
    HOTFIX(this, callback);
    if (MessageLink::sLink)
      MessageLink::sLink->AddReply(TReq::default_instance(), TResp::default_instance(), Untyped(std::move(callback)));
  }
  template <class TPush>
  void AddPushListen(Delegate<void(const TPush&)> callback) {
    HOTFIX(this, callback);
    if (MessageLink::sLink) MessageLink::sLink->AddPush(TPush::default_instance(), Untyped(std::move(callback)));
  }

 private:
  template <class M>
  MessageLink::Handler Untyped(Delegate<void(const M&)> callback) const {
    return {this,
            [callback = std::move(callback)](const Message& message) { callback(static_cast<const M&>(message)); }};
  }
  static inline std::shared_ptr<Self> _proxy;
};

// In the service's .cpp; the facade then makes it in its place.
#define KORV_PROXY(Type) \
  [[maybe_unused]] static const bool kProvided##Type = ::KorvGame::AppFacade::Provide<Type>(#Type);

}  // namespace KorvGame
