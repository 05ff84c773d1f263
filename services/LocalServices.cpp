/*
 * Runs the login and charge ports and the game server on one asio context, in a background thread
 * or, after KeepInStep, within the caller's own calls. HTTP requests reach Answer, which takes
 * them to File or to the handlers kept by path; frames of the game connection reach Keep. Calls
 * from outside that act on the server go through Run and Do, which post the work to the context
 * and wait for it, so it never overlaps a handler. Settle compares counters of both sides until
 * nothing moves any more, and the count of stirs lets it skip that when nothing has happened.
 */
#include "services/LocalServices.h"

#include <condition_variable>
#include <filesystem>
#include <fstream>
#include <future>
#include <thread>

#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/WebRequest.h"
#include "net/SocketAsync.h"
#include "services/GameServer.h"
#include "services/Http.h"
#include "services/Tables.h"
#include "services/WebFeature.h"
#include "util/Format.h"

namespace KorvGame::Services {

namespace Log = Engine::Log;

namespace {

constexpr int kMostLooks = 20000;  // a second or two

// Set, Names and thereby Obey know a switch only by its entry here.
constexpr std::pair<const char*, Faults::Switch Faults::*> kSwitches[] = {
    {"residents", &Faults::residents},
    {"guide", &Faults::guide},
    {"silent", &Faults::silent},
    {"delay", &Faults::delay},
    {"split", &Faults::split},
    {"join", &Faults::join},
    {"broken", &Faults::broken},
    {"spoil", &Faults::spoil},
    {"silentId", &Faults::silentId},
    {"refuseId", &Faults::refuseId},
    {"refuseCode", &Faults::refuseCode},
    {"noLogin", &Faults::noLogin},
    {"result", &Faults::result},
    {"state", &Faults::state},
    {"opensIn", &Faults::opensIn},
    {"first", &Faults::first},
    {"accountResult", &Faults::accountResult},
    {"noCharge", &Faults::noCharge},
    {"orderCode", &Faults::orderCode},
    {"receiptCode", &Faults::receiptCode},
    {"loseReceipts", &Faults::loseReceipts},
    {"failFiles", &Faults::failFiles},
    {"cutFiles", &Faults::cutFiles},
    {"silentFiles", &Faults::silentFiles},
};

// The map is made at the first call, so handlers can be registered while other files' globals are
// still being initialised, in whatever order that happens.
std::map<std::string, PostHandler>& Posts() {
  static std::map<std::string, PostHandler> posts;
  return posts;
}

std::map<std::string, std::function<void(Player&, const std::vector<int>&)>>& Orders() {
  static std::remove_reference_t<decltype(Orders())> orders;
  return orders;
}

// An unknown path gets 404; a body that isn't JSON, or a handler that refuses, gets 400. Any other
// exception passes through to the caller.
HttpAnswer Post(Town& town, const HttpRequest& request) {
  auto post = Posts().find(request.path);
  if (post == Posts().end()) {
    Log::Warning("Nobody answers " + request.path + " yet");
    return {.status = 404};
  }
  if (town.faults.noLogin && request.path.starts_with("/loginservice/")) return {.sent = HttpAnswer::Never};
  if (town.faults.noCharge && request.path.starts_with("/payment/")) return {.sent = HttpAnswer::Never};
  // Handlers receive only the town and the parsed body, so the query has to be in place before
  // they run.
  town.query = request.query;
  try {
    return {.body = post->second(town, Json::parse(request.body)).dump()};
  } catch (const Json::exception& wrong) {
    Log::Warning(request.path + " was asked something odd: error " + std::to_string(wrong.id));
  } catch (const Refused& refused) {
    Log::Warning(Format("{0} was refused with {1}", request.path, refused.code));
  }
  return {.status = 400};
}

// Seconds out of ticks of 100 nanoseconds: 25,000,000 ticks give 2.5.
double GameTime() {
  return double(Engine::Clock::UtcTicks()) / 1e7;
}

// True while there are some left, and then one less.
bool TakeOne(Faults::Switch& left) {
  // A failed exchange loads the present value into n, and the loop tests it again. When two
  // threads want the last one, the loser sees 0 and gets false, so the count never falls below 0
  // here.
  for (int n = left; n > 0;)
    if (left.compare_exchange_weak(n, n - 1)) return true;
  return false;
}

// A file of the hot update.
HttpAnswer File(const ServicesOptions& options, Faults& faults, const std::string& name) {
  // Comes before the name is looked at, so a request for a file that doesn't exist uses up a
  // failure too. The two switches below count only files that were found.
  if (TakeOne(faults.failFiles)) return {.status = 500};
  // Folding brings any ".." that leads out of the folder to the front, where one test finds it:
  // "a/../b" becomes "b" and is served, "a/../../b" becomes "../b" and gets 404.
  const std::filesystem::path path = std::filesystem::path(name).lexically_normal();
  if (options.hotFolder.empty() || path.is_absolute() || path.begin() == path.end() || *path.begin() == "..")
    return {.status = 404};
  std::ifstream in(options.hotFolder / path, std::ios::binary);
  // On some platforms a folder can be opened like a file, hence the second test.
  if (!in || std::filesystem::is_directory(options.hotFolder / path)) return {.status = 404};
  HttpAnswer answer{.body{std::istreambuf_iterator<char>(in), {}}, .type = "application/octet-stream"};
  if (TakeOne(faults.cutFiles)) answer.sent = HttpAnswer::Cut;
  if (TakeOne(faults.silentFiles)) answer.sent = HttpAnswer::Never;
  return answer;
}

}  // namespace

bool Faults::Set(std::string_view name, int value) {
  for (auto& [known, fault] : kSwitches)
    if (name == known) {
      this->*fault = value;
      return true;
    }
  return false;
}

std::string Faults::Names() {
  std::string names;
  for (auto& [name, fault] : kSwitches) names += std::string(names.empty() ? "" : ", ") + name;
  return names;
}

// A second order for the same word replaces the first. Obey tries its own words and the switches
// before these, so an order with one of those names is never reached.
void OnOrder(const std::string& word, std::function<void(Player&, const std::vector<int>&)> obey) {
  Orders()[word] = std::move(obey);
}

// Returns the handler that was there before, empty for a new path, so a new one can call on it.
PostHandler OnPost(const std::string& path, PostHandler handler) {
  return std::exchange(Posts()[path], std::move(handler));
}

struct LocalServices::Parts {
  // Within the initialisers "options" is the member; "given" has been moved from by then.
  Parts(ServicesOptions given, Faults& faults)
      : options(std::move(given)),
        faults(faults),
        game(
            io, At(options.gamePort), faults, [this] { return Now(); },
            [this](Frame frame) { Keep(std::move(frame)); }),
        login(io, At(options.loginPort), [this](const HttpRequest& r) { return Answer(r); }),
        charge(io, At(options.chargePort), [this](const HttpRequest& r) { return Answer(r); }),
        town{options, faults, game, login.Port(), game.Port(), charge.Port()} {
    if (!options.recordFile.empty()) record.open(options.recordFile);
    // A stream that was never opened counts as good, so without a record file this doesn't throw.
    if (!record) throw std::system_error(errno, std::generic_category(), options.recordFile);
    SetTableFolder(options.tableFolder.empty() ? App::Get().BuiltFolder() + "data/" : options.tableFolder);
  }

  // A port that doesn't fit in 16 bits changes in the cast and is refused: 70000 would become
  // 4464. 0 passes, for any free port.
  asio::ip::tcp::endpoint At(int port) const {
    asio::error_code wrong;
    const auto address = asio::ip::make_address(options.address, wrong);
    if (wrong) throw std::system_error(wrong, "\"" + options.address + "\" is no address");
    if (port != uint16_t(port)) throw std::out_of_range(std::to_string(port) + " is no port");
    return {address, uint16_t(port)};
  }

  // With gameClock, time stands still between two calls of Settle, which alone moves it on.
  double Now() const {
    if (options.gameClock) return gameTime;
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
  }

  // Bodies stay out of the record: they hold what players sign in with.
  HttpAnswer Answer(const HttpRequest& request) {
    const std::string_view hot = "/hot/";
    ++stirs;
    if (record.is_open()) record << "> " << request.path << " " << request.body.size() << " bytes" << std::endl;
    HttpAnswer answer =
        request.path.starts_with(hot) ? File(options, faults, request.path.substr(hot.size())) : Post(town, request);
    // An answer that is never sent leaves its request without a "<" line. One that is cut is noted
    // with its full size.
    if (record.is_open() && answer.sent != HttpAnswer::Never)
      record << "< " << answer.status << " " << answer.body.size() << " bytes" << std::endl;
    return answer;
  }

  void Keep(Frame frame) {
    ++stirs;
    if (record.is_open()) {
      record << (frame.fromClient ? "> " : "< ") << frame.id;
      for (uint8_t byte : frame.bytes) record << Format(" {0:x2}", byte);
      record << std::endl;
    }
    // Callers copy and clear the frames from their own threads. The frame is moved away here, so
    // the record has to be written before.
    std::lock_guard guard(framesLock);
    if (options.keepsFrames) frames.push_back(std::move(frame));
  }

  // Timers are looked at this often; a game's own clock moves only between two frames of it.
  asio::awaitable<void> KeepTime() {
    // Has no end of its own. Stopping the context only leaves the wait pending, and it goes on
    // once the context is run again.
    for (asio::steady_timer pause(io);;) {
      game.Tick();
      pause.expires_after(std::chrono::milliseconds(10));
      co_await pause.async_wait(asio::use_awaitable);
    }
  }

  // Can be called twice, as when KeepInStep is followed by the destructor: the second time there
  // is no thread to join.
  void EndThread() {
    io.stop();
    if (thread.joinable()) thread.join();
  }
  // In their thread; without one, here and now, with all else that they can do.
  void Do(const std::function<void()>& work) {
    ++stirs;
    auto done = asio::post(io, std::packaged_task<void()>(work));
    if (!thread.joinable()) io.poll();
    // Throws again here whatever the work threw. With the thread running, Do mustn't be called
    // from that thread, which would wait for itself.
    done.get();
  }

  // Members are initialised in the order they stand here: the ports need options and io, and the
  // town asks the ports for the numbers they got.
  ServicesOptions options;
  Faults& faults;
  asio::io_context io{1};
  std::atomic<double> gameTime{GameTime()};
  std::atomic<int64_t> stirs{0};  // counts whatever was asked of the services, and every frame
  int64_t stirsAtRest = -1;       // with the client's errands, when all had settled last
  double restUntil = 0;
  std::ofstream record;
  mutable std::mutex framesLock;
  std::vector<Frame> frames;
  GameServer game;
  HttpPort login, charge;
  Town town;
  std::thread thread;
};

LocalServices::LocalServices(ServicesOptions options) : parts_(std::make_unique<Parts>(std::move(options), faults)) {
  faults.residents = !parts_->options.gameClock;
  // Spawned before the thread starts, so the first tick already runs in that thread.
  asio::co_spawn(parts_->io, parts_->KeepTime(), asio::detached);
  parts_->thread = std::thread([io = &parts_->io] { io->run(); });
}

LocalServices::~LocalServices() {
  // The thread works on the parts, so it must have ended before they are destroyed.
  parts_->EndThread();
}

void LocalServices::KeepInStep() {
  parts_->EndThread();
  // A stopped context runs nothing until it is restarted; without this, Do would poll in vain and
  // wait forever.
  parts_->io.restart();
}

int LocalServices::LoginPort() const {
  return parts_->login.Port();
}
int LocalServices::GamePort() const {
  return parts_->game.Port();
}
int LocalServices::ChargePort() const {
  return parts_->charge.Port();
}
std::string LocalServices::LoginAddress() const {
  return "http://" + parts_->options.address + ":" + std::to_string(LoginPort());
}

void LocalServices::Run(const std::function<void()>& work) {
  if (!parts_->thread.joinable()) Settle();  // what the client has asked for comes first
  parts_->Do([&] {
    work();
    parts_->game.Tick();  // what it had the server say goes out before another request is read
  });
}
void LocalServices::Drop() {
  Run([this] { parts_->game.Drop(); });
}
void LocalServices::KickOut(int reason) {
  Run([this, reason] { parts_->game.KickOut(reason); });
}
// A refusal is only logged; the caller isn't told.
void LocalServices::With(int userId, const std::function<void(Player&)>& work) {
  Run([&] {
    Player& p = parts_->game.PlayerOf(userId);
    if (int code = parts_->game.Attempt([&] { work(p); })) Log::Warning(Format("Refused with {0}", code));
  });
}

std::string LocalServices::Obey(const std::string& word, const std::vector<int>& numbers, int userId) {
  // A missing number counts as 0, so a switch named alone is turned off.
  const int first = numbers.empty() ? 0 : numbers[0];
  if (word == "drop") return Drop(), "";
  if (word == "forget") {
    Run([&] {
      parts_->game.Forget();
      parts_->town.accounts.clear();
      if (!numbers.empty()) parts_->town.users = first;
    });
    return "";
  }
  if (word == "kick") return KickOut(first), "";
  if (faults.Set(word, first)) return "";
  const auto order = Orders().find(word);
  if (order == Orders().end()) {
    std::string known = Faults::Names() + ", drop, forget, kick";
    for (auto& [name, obey] : Orders()) known += ", " + name;
    return "no switch or order " + word + "; there are " + known;
  }
  // Stays the answer when no player matches. With several, the answer is that of the last one.
  std::string failure = "nobody is playing";
  Run([&] {
    for (Player* p : parts_->game.Everybody()) {
      // A player named by id is taken even when offline; without an id, only those online are.
      if (userId ? p->id != userId : !p->isOnline) continue;
      try {
        const int code = parts_->game.Attempt([&] { order->second(*p, numbers); });
        failure = code ? Format("{0} was refused with {1}", word, code) : "";
      } catch (const std::out_of_range&) {
        failure = word + " needs more numbers";
      }
    }
  });
  return failure;
}

void LocalServices::Wake() {
  // Makes the count differ from the one at the last rest, so the next Settle has to look.
  ++parts_->stirs;
}

void LocalServices::Settle() {
  parts_->gameTime = GameTime();
  // In most frames nothing has happened, and asking the other threads would cost more than the frame.
  const auto stirs = [this] { return parts_->stirs + Net::SocketAsync::Errands(); };
  if (stirs() == parts_->stirsAtRest && parts_->Now() < parts_->restUntil && !WebRequest::Waiting()) return;
  // What a thread has read may wait there to be dealt with, unseen by one look. After three without a change there is
  // nothing left.
  std::array<int64_t, 2> last{-1, -1};
  for (int looks = 0, same = 0; looks < kMostLooks; ++looks) {
    std::array<int64_t, 2> now;
    int withheld = 0;
    parts_->Do([&] {
      parts_->game.Tick();
      now[0] = parts_->game.Settled();
      parts_->restUntil = parts_->game.NextDue();
      // Requests whose answers the ports withhold would wait forever, so that many may stay open:
      // two waiting and two withheld is rest.
      withheld = parts_->login.Withheld() + parts_->charge.Withheld();
    });
    now[1] = Net::SocketAsync::Settled();
    const bool isStill =
        now[0] >= 0 && now[1] >= 0 && WebRequest::Waiting() <= withheld && !WebRequest::IsAnyAborting();
    same = isStill && std::exchange(last, now) == now ? same + 1 : 0;
    if (same == 2) {
      // Each look raises the stirs itself through Do, so the count is taken only after the last
      // one.
      parts_->stirsAtRest = stirs();
      return;
    }
    if (!isStill) std::this_thread::sleep_for(std::chrono::microseconds(50));
  }
  // The count at rest stays as it was, so the next Settle looks again.
  Log::Warning("The network doesn't come to rest");
}

std::vector<Frame> LocalServices::Frames() const {
  std::lock_guard guard(parts_->framesLock);
  return parts_->frames;
}

void LocalServices::ForgetFrames() {
  std::lock_guard guard(parts_->framesLock);
  parts_->frames.clear();
}

std::vector<int> LocalServices::Requests() const {
  std::vector<int> ids;
  // Goes through a copy, so the lock is already free during the loop.
  for (auto& frame : Frames())
    if (frame.fromClient) ids.push_back(frame.id);
  return ids;
}

}  // namespace KorvGame::Services
