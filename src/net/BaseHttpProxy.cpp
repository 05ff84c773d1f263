#include "net/BaseHttpProxy.h"

#include "net/FromAbove.h"
#include "net/Json.h"
#include "net/NetUWRMgr.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"
#include "util/Hotfix.h"

namespace KorvGame {
namespace {

// Success is 0, as is what isn't there: a reply that should tell its result and doesn't is none.
bool TellsItsResult(const google::protobuf::Message& reply) {
  const auto* result = reply.GetDescriptor()->FindFieldByName("result");
  return !result || reply.GetReflection()->HasField(reply, result);
}

}  // namespace

HttpProxy::HttpProxy(const std::string& name) : Proxy(name) {
  HOTFIX_CONSTRUCTED(this, name);
}

std::string HttpProxy::LoginHost() {
  HOTFIX();
  return Above::LoginServerMgr::LoginHost();
}

// The log names what goes by, never what it says: these bodies hold what players sign in with.
void HttpProxy::Send(const std::string& url, const google::protobuf::Message& request,
                     std::shared_ptr<google::protobuf::Message> reply, Answered callback) {
  HOTFIX(this, url, request, reply, callback);
  const std::string json = Net::ToJson(request), &name = reply->GetDescriptor()->name();
  Debuger::Log("{0} Request=>{1}\n{2} {3} bytes", DataUtil::GetCurrTime(), url, request.GetDescriptor()->name(),
               json.size());
  NetUWRMgr::Instance()->PostJson(url, json, headers_, [reply, &name, callback](const WebRequest& answer) {
    if (answer.Failed()) {
      Debuger::Log("Http StatusCode=>{0}", answer.Error());
      return callback(nullptr);
    }
    if (answer.Data().empty()) return callback(nullptr);
    Debuger::Log("{0} Response=>{1} {2} bytes", DataUtil::GetCurrTime(), name, answer.Data().size());
    const bool isReply = Net::FromJson(answer.Text(), reply.get()) && TellsItsResult(*reply);
    callback(isReply ? reply.get() : nullptr);
  });
}

}  // namespace KorvGame
