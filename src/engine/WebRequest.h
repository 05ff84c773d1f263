#pragma once
// One HTTP request on its way, and then its answer. Whoever wants to watch a download keeps the request:
//
//   mDownload = WebRequest::Send({.url = address}, {this, &Updater::OnFile});     ... mDownload->Progress()

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/Delegate.h"

namespace KorvGame::Engine {

using WebHeaders = std::map<std::string, std::string>;

// A part of a form.
struct FormSection {
  std::string name, data, fileName, contentType;
};

class WebRequest : public std::enable_shared_from_this<WebRequest> {
 public:
  struct Order {
    std::string url;  // http or https; "file://" and plain paths are read from this device
    std::string method = "GET";
    WebHeaders headers{};
    std::string body{};
    std::vector<FormSection> form{};  // in place of a body
    int timeOut = 0;                  // seconds; 0: none
    size_t longest = 512u << 20;      // bytes that the answer may have
    // Puts a good answer's body somewhere before the callback runs; false makes the request a failed one.
    std::function<bool(const std::string& data)> keep{};
  };
  using Callback = Delegate<void(const WebRequest&)>;

  // The callback runs once, in a later frame. No request waits for ever: it fails without a connection after 10
  // seconds, or when next to nothing comes for 30, neither for it nor for any other that shares the line.
  static std::shared_ptr<WebRequest> Send(Order order, Callback callback);
  // Addresses that came from a server must pass this before they are asked.
  static bool IsWebAddress(const std::string& url);

  void Abort();
  float Progress() const;  // 0 to 1, of the answer's body

  // The answer, within the callback.
  bool isNetworkError() const { return isNetworkError_; }
  bool isHttpError() const { return code_ >= 400; }
  bool Failed() const { return isNetworkError() || isHttpError(); }
  int Code() const { return code_; }  // the status; 0 for local files
  const std::string& Error() const { return error_; }
  const std::string& Data() const { return data_; }  // the body's bytes
  std::string Text() const;                          // the same as text, without a byte-order mark
  const std::string& Url() const { return order_.url; }

  // How many the network has not answered yet.
  static int Waiting();
  // Whether one of them was given up, and the network has yet to let go of it.
  static bool IsAnyAborting();

 private:
  friend class WebThread;
  friend class WebWatch;
  explicit WebRequest(Order order) : order_(std::move(order)) {}
  void Finish(std::string error);

  Order order_;
  Callback callback_;
  std::string data_, error_;
  int code_ = 0;
  bool isNetworkError_ = false;

  // Shared with the thread that talks to the network.
  std::atomic<bool> abort_{false}, connected_{false}, answered_{false};
  std::atomic<int64_t> loaded_{0}, total_{0};
  // Main thread.
  double begun_ = 0;
  int64_t noticed_ = 0;  // of what has come, when it last got on
  const char* tooLong_ = nullptr;
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::FormSection;
using Engine::WebHeaders;
using Engine::WebRequest;
}  // namespace KorvGame
