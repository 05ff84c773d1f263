#pragma once
// Turns requests into frames, and frames back into messages for the services. Services reach it through BaseProxy.

#include <deque>
#include <optional>
#include <string_view>
#include <unordered_map>

#include "core/Proxy.h"
#include "net/SocketUtil.h"
#include "util/Property.h"
#include "util/Singleton.h"

namespace KorvGame::Net {

class NetSocketMgr : public Singleton<NetSocketMgr> {
 public:
  using Handler = MessageLink::Handler;

  NetSocketMgr();

  void SendRequest(const Message& request, ConnectType socketType = ConnectType::Game);
  // A class is given by any message of it. There is no taking back; each call adds one more handler.
  void AddMapping(const Message& requestClass, const Message& replyClass, Handler callback);
  void AddPushListen(const Message& pushClass, Handler callback);

  int GetProtoMapping(const Message& request);
  // Reads a frame's body into the message, unless the server refused; false when there is nothing for the service.
  bool GetProtoData(const PackageInfo& package, Message* message);
  // By the dispatcher, before the services see a frame; until the next one ReadAnswered tells what it answers.
  void BeginAnswer(int id);
  bool ReadAnswered(Message* request);
  bool IsOpen(const Message& requestClass);
  // The header of the frame that was looked at last, error replies included.
  KORV_READER(ProtoHead, ProtoInfo, protoInfo_)

 private:
  struct Kind;
  void Listen(int id, const Message& messageClass, const Kind& kind, Handler callback);
  void Receive(const PackageInfo& package, const Message& prototype, const Kind& kind, const Handler& callback);
  void DebugInfo(const Message& message, const Kind& kind, int id, int length);
  void ErrorInfo(const Message& message, int id, int errorCode);

  ProtoHead protoInfo_;
  // A request until it is answered. The server answers those of one kind in turn.
  struct Open {
    std::string frame;
    int number = 0;
    double time = 0;
  };
  std::deque<Open>& OpenFor(const Message& requestClass);
  std::unordered_map<int, std::deque<Open>> open_;  // by the answer's id, the oldest first
  Open answered_;
  int count_ = 0, connection_ = 0;
};

// In the handler of an answer: the request that it answers, since few answers repeat what they are about, and the
// player may have asked for something else by now. None when the server has answered unasked.
template <class TReq>
std::optional<TReq> Answered() {
  HOTFIX();
  TReq request;
  return NetSocketMgr::Instance()->ReadAnswered(&request) ? std::optional(request) : std::nullopt;
}

// Whether such a request waits for its answer.
template <class TReq>
bool IsOpen() {
  HOTFIX();
  return NetSocketMgr::Instance()->IsOpen(TReq::default_instance());
}

}  // namespace KorvGame::Net
