/*
 * Sends web requests and reads local files, then reports each answer on the main thread. Send
 * lists the request and hands it to one network thread, which drives its transfers through libcurl
 * and passes each result to Finish. Finish queues the rest for the main thread, where the request
 * leaves the list and its callback runs. Meanwhile a component checks the list every frame and
 * aborts what takes too long. The two threads share atomics for progress and abort; the answer's
 * bytes belong to the network's thread until Finish has queued its call.
 */
#include "engine/WebRequest.h"

#include <curl/curl.h>

#include <mutex>
#include <thread>

#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/File.h"
#include "engine/Guard.h"
#include "engine/SceneObject.h"

namespace KorvGame::Engine {
namespace {

constexpr double kConnectLimit = 10, kSilenceLimit = 30;
constexpr int64_t kProgress = 512;  // bytes; fewer are as good as silence, or an answer could drip for ever

// Those that were sent and not answered yet; main thread.
std::vector<std::shared_ptr<WebRequest>> inFlight;

// Names of files may hold what an address may not.
std::string Encoded(const std::string& url) {
  std::string text;
  for (uint8_t c : url) {
    // The percent sign passes as it is, so codes already in the address aren't coded twice. A
    // space becomes %20, and each byte of a UTF-8 letter outside ASCII gets a code of its own.
    const bool fits = c > ' ' && c < 127 && !strchr("\"<>\\^`{|}", c);
    char code[4];
    snprintf(code, sizeof code, "%%%02X", c);
    text += fits ? std::string(1, char(c)) : code;
  }
  return text;
}

}  // namespace

// The thread that talks to the network, for all requests at once. It starts with the first one.
class WebThread {
 public:
  static WebThread& Get() {
    static WebThread thread;
    return thread;
  }

  void Add(std::shared_ptr<WebRequest> request) {
    // By a clock that is moved by hand a file takes no time, or the disk would decide in which frame it is there.
    if (Clock::IsManual() && !WebRequest::IsWebAddress(request->order_.url)) return ReadFile(*request);
    {
      std::lock_guard guard(lock_);
      added_.push_back(std::move(request));
    }
    Wake();
  }
  // May be called from another thread. A wake-up that comes while no poll is running ends the next
  // poll at once, so a request added just after TakeAdded doesn't wait.
  void Wake() { curl_multi_wakeup(multi_); }

 private:
  // Holds what libcurl merely points to during a transfer: the header list, the form and, through
  // the request, the body. They have to live until the transfer is over.
  struct Transfer {
    std::shared_ptr<WebRequest> request;
    CURL* curl = curl_easy_init();
    curl_slist* headers = nullptr;
    curl_mime* form = nullptr;
    ~Transfer() {
      curl_mime_free(form);
      curl_slist_free_all(headers);
      curl_easy_cleanup(curl);
    }
  };

  WebThread() : thread_([this] { Run(); }) {}
  ~WebThread() {
    stop_ = true;
    Wake();
    thread_.join();
    transfers_.clear();
    curl_multi_cleanup(multi_);
  }

  void Run() {
    while (!stop_) {
      for (auto& request : TakeAdded()) Begin(std::move(request));
      int running = 0, left = 0;
      curl_multi_perform(multi_, &running);
      while (CURLMsg* message = curl_multi_info_read(multi_, &left))
        if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
      // Backwards, since End takes the entry out of transfers_.
      for (size_t i = transfers_.size(); i-- > 0;)
        if (transfers_[i]->request->abort_) End(transfers_[i]->curl, CURLE_ABORTED_BY_CALLBACK);
      curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
    }
  }

  std::vector<std::shared_ptr<WebRequest>> TakeAdded() {
    // The lock covers the swap alone. Begin, which may read a whole file, runs without it and
    // doesn't hold up Add.
    std::lock_guard guard(lock_);
    return std::exchange(added_, {});
  }

  void Begin(std::shared_ptr<WebRequest> request) {
    if (!WebRequest::IsWebAddress(request->order_.url)) return ReadFile(*request);
    auto transfer = std::make_unique<Transfer>();
    CURL* curl = transfer->curl;
    const WebRequest::Order& order = request->order_;
    curl_easy_setopt(curl, CURLOPT_URL, Encoded(order.url).c_str());
    // A proxy would ask itself.
    if (order.url.starts_with("http://127.0.0.1:")) curl_easy_setopt(curl, CURLOPT_PROXY, "");
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    // A redirect may lead to other web addresses but not to local files, and not from https down
    // to http.
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, order.url.starts_with("https") ? "https" : "http,https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, 0x7fffffL);  // Watch() gives up by the game's clock
    curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");

    // Only what the caller names; the library would add these two by itself.
    auto add = [&](const std::string& line) { transfer->headers = curl_slist_append(transfer->headers, line.c_str()); };
    add("Expect:");
    // A form's type carries the boundary that libcurl picks, so there libcurl must write the
    // header itself.
    if (order.form.empty() && !order.headers.count("Content-Type")) add("Content-Type:");
    // libcurl takes "Name;" as a header without a value, whereas "Name:" would drop the header.
    for (auto& [name, value] : order.headers) add(name + (value.empty() ? ";" : ": " + value));
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, transfer->headers);

    AddBody(*transfer, order);
    Listen(curl, request.get());
    // Listen's callbacks hold a bare pointer; this share keeps the request alive until End.
    transfer->request = std::move(request);
    curl_multi_add_handle(multi_, curl);
    transfers_.push_back(std::move(transfer));
  }

  static void AddBody(Transfer& transfer, const WebRequest::Order& order) {
    CURL* curl = transfer.curl;
    if (!order.form.empty()) {
      transfer.form = curl_mime_init(curl);
      for (auto& section : order.form) {
        curl_mimepart* part = curl_mime_addpart(transfer.form);
        curl_mime_name(part, section.name.c_str());
        curl_mime_data(part, section.data.data(), section.data.size());
        if (!section.fileName.empty()) curl_mime_filename(part, section.fileName.c_str());
        if (!section.contentType.empty()) curl_mime_type(part, section.contentType.c_str());
      }
      curl_easy_setopt(curl, CURLOPT_MIMEPOST, transfer.form);
    } else if (order.method != "GET") {
      // With its length given, a body may hold zero bytes. libcurl doesn't copy it, so it must
      // stay unchanged in the order. CUSTOMREQUEST only replaces the word POST.
      curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(order.body.size()));
      curl_easy_setopt(curl, CURLOPT_POSTFIELDS, order.body.data());
      curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, order.method.c_str());
    }
  }

  // What the request learns while it is under way.
  static void Listen(CURL* curl, WebRequest* request) {
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, request);
    curl_easy_setopt(
        curl, CURLOPT_WRITEFUNCTION, +[](char* data, size_t, size_t size, void* to) -> size_t {
          auto* request = static_cast<WebRequest*>(to);
          // Returning less than size makes libcurl fail the transfer. With longest at 100 and 90
          // bytes held, a piece of 20 is refused whole.
          if (request->data_.size() + size > request->order_.longest) return 0;
          request->data_.append(data, size);
          return size;
        });
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, request);
    curl_easy_setopt(
        curl, CURLOPT_XFERINFOFUNCTION,
        +[](void* of, curl_off_t total, curl_off_t loaded, curl_off_t, curl_off_t sent) -> int {
          auto* request = static_cast<WebRequest*>(of);
          request->total_ = total;
          // What is sent counts too, so a long upload isn't taken for silence.
          request->loaded_ = loaded + sent;
          return request->abort_;
        });
    curl_easy_setopt(curl, CURLOPT_PREREQDATA, request);
    curl_easy_setopt(
        curl, CURLOPT_PREREQFUNCTION, +[](void* of, char*, char*, int, int) -> int {
          static_cast<WebRequest*>(of)->connected_ = true;
          return CURL_PREREQFUNC_OK;
        });
  }

  void End(CURL* curl, CURLcode result) {
    auto at = std::find_if(transfers_.begin(), transfers_.end(), [&](auto& t) { return t->curl == curl; });
    auto transfer = std::move(*at);
    transfers_.erase(at);
    curl_multi_remove_handle(multi_, curl);
    long code = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &code);
    transfer->request->code_ = int(code);
    transfer->request->Finish(result == CURLE_OK ? "" : curl_easy_strerror(result));
  }

  // Runs in the network's thread, or in the caller's when the clock is moved by hand; the answer
  // goes through Finish either way. code_ stays 0, so a file can't end in an HTTP error.
  static void ReadFile(WebRequest& request) {
    const std::string scheme = "file://", &url = request.order_.url;
    const std::string path = url.starts_with(scheme) ? url.substr(scheme.size()) : url;
    auto bytes = Engine::ReadFile(path);
    if (bytes) request.data_ = std::move(*bytes);
    request.Finish(bytes ? "" : "There is no such file");
  }

  CURLM* multi_ = (curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init());
  std::mutex lock_;
  std::vector<std::shared_ptr<WebRequest>> added_;
  std::vector<std::unique_ptr<Transfer>> transfers_;
  std::atomic<bool> stop_{false};
  // Declared last, since Run uses the other members and they are initialized in the order in which
  // they stand.
  std::thread thread_;
};

// Gives up, by the game's clock, what takes too long; forgets everything when the game ends.
class WebWatch : public Component {
 public:
  static void Begin() {
    static Ref<WebWatch> watch;
    if (watch) return;
    SceneObject* home = SceneObject::New("[WebRequests]");
    home->KeepAcrossScenes();
    watch = home->Add<WebWatch>();
  }

  void Updated() override {
    const double now = Clock::TrueGameTime();
    for (auto& request : inFlight) {
      // Small gains add up, as noticed_ moves only with a full step: from 1000, 1300 isn't enough
      // but 1600 is. A connection alone counts as one step.
      const int64_t loaded = request->loaded_ + request->connected_ * kProgress;
      if (loaded - request->noticed_ < kProgress) continue;
      request->noticed_ = loaded;
      moved_ = now;
    }
    for (auto& request : inFlight) {
      if (request->abort_) continue;
      // On a slow line one waits while another gets on.
      const double stillFor = now - std::max(moved_, request->begun_);
      const int timeOut = request->order_.timeOut;
      if (!request->connected_ && stillFor > kConnectLimit) request->tooLong_ = "No connection in time";
      if (stillFor > kSilenceLimit) request->tooLong_ = "The other side has fallen silent";
      // Later tests overwrite the reason of earlier ones, and this one applies even while data
      // keeps coming.
      if (timeOut > 0 && now - request->begun_ > timeOut) request->tooLong_ = "Request timeout";
      if (request->tooLong_) request->Abort();
    }
  }

  void Destroyed() override {
    // With inFlight emptied, a Finish that still arrives finds nothing to erase and stops there.
    // The callbacks are dropped here, on the main thread.
    for (auto& request : std::exchange(inFlight, {})) {
      request->callback_ = nullptr, request->order_.keep = nullptr;
      request->Abort();
    }
  }

 private:
  double moved_ = 0;  // when any of them last got on
};

bool WebRequest::IsWebAddress(const std::string& url) {
  return url.starts_with("http://") || url.starts_with("https://");
}

std::shared_ptr<WebRequest> WebRequest::Send(Order order, Callback callback) {
  std::shared_ptr<WebRequest> request(new WebRequest(std::move(order)));
  request->callback_ = std::move(callback);
  request->begun_ = Clock::TrueGameTime();
  WebWatch::Begin();
  // Listed before Add, because the call that Finish queues does nothing for a request that isn't
  // in the list.
  inFlight.push_back(request);
  WebThread::Get().Add(request);
  return request;
}

// Mostly in the network's thread; from here on only the main thread touches the request.
void WebRequest::Finish(std::string error) {
  App::Get().CallOnMain([this, self = shared_from_this(), error = std::move(error)]() mutable {
    if (!std::erase(inFlight, self)) return;
    // The network's thread may be the last to let go of the request, but not of what these hold.
    const auto callback = std::exchange(callback_, nullptr);
    const auto keep = std::exchange(order_.keep, nullptr);
    isNetworkError_ = !error.empty();
    // The watch's reason replaces libcurl's only if the request failed: an answer completed just
    // before the abort still counts as good.
    error_ = tooLong_ && isNetworkError_ ? tooLong_ : std::move(error);
    if (error_.empty() && isHttpError()) error_ = "HTTP status " + std::to_string(code_);
    if (keep && !Failed() && !keep(data_)) {
      isNetworkError_ = true;
      error_ = "The answer can't be kept";
    }
    Guarded("The answer to a web request", [&] { callback(*this); });
  });
  // From here on Waiting leaves the request out, though its callback may still be due.
  answered_ = true;
}

void WebRequest::Abort() {
  // The flag comes before the wake-up, or the thread could look too early and go back to sleep. A
  // transfer still under way ends as failed and goes through Finish like the others.
  abort_ = true;
  WebThread::Get().Wake();
}

float WebRequest::Progress() const {
  const int64_t total = total_;
  return total > 0 ? float(double(loaded_) / double(total)) : 0;
}

std::string WebRequest::Text() const {
  return data_.starts_with("\xEF\xBB\xBF") ? data_.substr(3) : data_;
}

int WebRequest::Waiting() {
  return int(std::count_if(inFlight.begin(), inFlight.end(), [](auto& r) { return !r->answered_; }));
}

bool WebRequest::IsAnyAborting() {
  return std::any_of(inFlight.begin(), inFlight.end(), [](auto& r) { return r->abort_ && !r->answered_; });
}

}  // namespace KorvGame::Engine
