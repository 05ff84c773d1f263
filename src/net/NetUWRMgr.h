#pragma once
// The game's door to HTTP. Every operation returns at once and answers in a later frame; none tries again.

#include <memory>
#include <string>
#include <vector>

#include "engine/WebRequest.h"
#include "util/Singleton.h"

namespace KorvGame {
namespace Engine {
class Numbered;
class Sound;
class Texture;
}  // namespace Engine

class NetUWRMgr : public SingletonMB<NetUWRMgr> {
 public:
  using Callback = WebRequest::Callback;

  // Time-outs are whole seconds; 0: none of the caller's.
  void Get(const std::string& url, Callback callback, int timeOut = 0);
  // Services are asked by this one and by PostJson; their replies have a megabyte at most.
  void Get(const std::string& url, const WebHeaders& headers, Callback callback, int timeOut = 0);
  // The file is written when the whole answer has come, and only below the writable folder.
  void DownloadFile(const std::string& url, const std::string& path, Callback callback);
  void Post(const std::string& url, const std::vector<FormSection>& sections, Callback callback);
  void PostJson(const std::string& url, const std::string& json, const WebHeaders& headers, Callback callback,
                int timeOut = 0);
  void UploadByPut(const std::string& url, const std::string& content, Delegate<void(bool)> callback);

  // None when the request failed.
  void GetTexture(const std::string& url, Delegate<void(std::shared_ptr<Engine::Texture>)> callback);
  void GetAssetBundle(const std::string& url, Delegate<void(std::shared_ptr<Engine::Numbered>)> callback);
  // Doesn't answer when the request failed.
  void GetAudioClip(const std::string& url, Delegate<void(std::shared_ptr<Engine::Sound>)> callback);
};

}  // namespace KorvGame
