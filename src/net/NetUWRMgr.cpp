/*
 * Describes each kind of HTTP call as a WebRequest and leaves the work to WebRequest::Send. Fields
 * that a method doesn't set keep the defaults of WebRequest. Some methods pass the finished
 * request to the caller as it is; the others wrap the callback in a lambda that turns the answer
 * into a success flag, picture, package or sound. Nothing is kept here between calls.
 */
#include "net/NetUWRMgr.h"

#include <filesystem>

#include "engine/App.h"
#include "engine/Audio.h"
#include "engine/Canvas.h"
#include "net/FromAbove.h"
#include "util/BaseUtil.h"

namespace KorvGame {
namespace {

constexpr size_t kLongestReply = 1 << 20;  // whoever says more is no service of ours

template <class T>
std::shared_ptr<T> Read(const WebRequest& answer) {
  // The name is the last part of the path without the query: "a/icon.png?v=3" gives "icon.png".
  // Without a question mark, find returns npos and substr keeps the whole address.
  const std::string name = std::filesystem::path(answer.Url().substr(0, answer.Url().find('?'))).filename();
  return T::FromBytes(name, answer.Data());
}

}  // namespace

void NetUWRMgr::Get(const std::string& url, Callback callback, int timeOut) {
  HOTFIX(this, url, callback, timeOut);
  WebRequest::Send({.url = url, .timeOut = timeOut}, std::move(callback));
}

void NetUWRMgr::Get(const std::string& url, const WebHeaders& headers, Callback callback, int timeOut) {
  HOTFIX(this, url, headers, callback, timeOut);
  WebRequest::Send({.url = url, .headers = headers, .timeOut = timeOut, .longest = kLongestReply}, std::move(callback));
}

void NetUWRMgr::DownloadFile(const std::string& url, const std::string& path, Callback callback) {
  HOTFIX(this, url, path, callback);
  // The path is captured by value, because the file is written long after this method has
  // returned.
  auto keep = [path](const std::string& data) { return BaseUtil::Write(path, Bytes(data.begin(), data.end())); };
  WebRequest::Send({.url = url, .keep = keep}, std::move(callback));
}

void NetUWRMgr::Post(const std::string& url, const std::vector<FormSection>& sections, Callback callback) {
  HOTFIX(this, url, sections, callback);
  WebRequest::Send({.url = url, .method = "POST", .form = sections}, std::move(callback));
}

void NetUWRMgr::PostJson(const std::string& url, const std::string& json, const WebHeaders& headers, Callback callback,
                         int timeOut) {
  HOTFIX(this, url, json, headers, callback, timeOut);
  WebRequest::Send(
      {.url = url, .method = "POST", .headers = headers, .body = json, .timeOut = timeOut, .longest = kLongestReply},
      std::move(callback));
}

void NetUWRMgr::UploadByPut(const std::string& url, const std::string& content, Delegate<void(bool)> callback) {
  HOTFIX(this, url, content, callback);
  WebRequest::Send({.url = url, .method = "PUT", .body = content},
                   [callback = std::move(callback)](const WebRequest& answer) { callback(!answer.Failed()); });
}

void NetUWRMgr::GetTexture(const std::string& url, Delegate<void(std::shared_ptr<Engine::Texture>)> callback) {
  HOTFIX(this, url, callback);
  // The callback moves into the lambda, which must live until the answer comes. The body of a
  // failed answer is never decoded.
  WebRequest::Send({.url = url}, [callback = std::move(callback)](const WebRequest& answer) {
    callback(answer.Failed() ? nullptr : Read<Engine::Texture>(answer));
  });
}

void NetUWRMgr::GetAssetBundle(const std::string& url, Delegate<void(std::shared_ptr<Engine::Numbered>)> callback) {
  HOTFIX(this, url, callback);
  WebRequest::Send({.url = url}, [callback = std::move(callback)](const WebRequest& answer) {
    // Unlike Read, this passes on the whole address, query included.
    callback(answer.Failed() ? nullptr : Above::VersionUpdateMgr::OpenPackage(answer.Url(), answer.Data()));
  });
}

void NetUWRMgr::GetAudioClip(const std::string& url, Delegate<void(std::shared_ptr<Engine::Sound>)> callback) {
  HOTFIX(this, url, callback);
  WebRequest::Send({.url = url}, [callback = std::move(callback)](const WebRequest& answer) {
    if (!answer.Failed()) callback(Read<Engine::Sound>(answer));
  });
}

}  // namespace KorvGame
