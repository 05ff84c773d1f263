/*
 * Runs the client from Open to Close: it finds the folders, claims a writable one, opens the
 * screen and drives the game through Frame, which Run calls in real time and Advance in given
 * steps. Pauses, focus and the back key are queued when reported and handled early in a frame.
 * Other threads hand work over through CallOnMain, under a lock, and the main thread runs it
 * within a frame.
 */
#include "engine/App.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Gesture.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Routine.h"
#include "engine/World.h"

extern char** environ;

namespace KorvGame::Engine {
namespace fs = std::filesystem;
namespace {

constexpr double kFrame = 1 / 60.;

struct HandedOver {
  std::mutex lock;
  std::vector<std::function<void()>> work;
};
HandedOver& Handed() {
  static HandedOver* handed = new HandedOver;  // threads may hand over work until the very end of the process
  return *handed;
}

std::thread::id mainThread = std::this_thread::get_id();

// The first folder above the program that holds an entry of that name.
std::string FolderAbove(const char* entry) {
  std::error_code error;
  // When the link can't be read, the path is empty and the current folder serves. The root's
  // parent is the root itself, so without the break a vain search would never end.
  for (fs::path at = fs::read_symlink("/proc/self/exe", error).parent_path(); !at.empty(); at = at.parent_path()) {
    if (fs::exists(at / entry, error)) return at.string() + "/";
    if (at == at.root_path()) break;
  }
  return fs::current_path().string() + "/";
}

std::string DeviceFolder() {
  const char* data = std::getenv("XDG_DATA_HOME");
  const char* home = std::getenv("HOME");
  return data && *data ? std::string(data) + "/korv/"
                       : std::string(home && *home ? home : "/tmp") + "/.local/share/korv/";
}

int occupied = -1;  // the writable folder, while this client holds it

// False when another client holds that folder.
bool Occupy(const std::string& folder) {
  std::error_code error;
  fs::create_directories(folder, error);
  if (error) Log::Error("Can't make " + folder + ": " + error.message());
  occupied = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  // Only a lock held elsewhere sends Open on to the next name. After any other failure the client
  // goes on without a lock, or Open's loop would try names forever.
  if (occupied < 0 || flock(occupied, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true;
  close(std::exchange(occupied, -1));
  return false;
}

}  // namespace

App& App::Get() {
  static App* app = new App;
  return *app;
}

void App::Open(const AppOptions& options) {
  if (open_) Close();
  options_ = options;
  mainThread = std::this_thread::get_id();
  Clock::SetManual(options.manualClock);
  if (options.manualClock) {  // the same game on every machine
    Clock::SetTimeZone("UTC");
    setenv("LC_ALL", "C.UTF-8", 1);  // English
  }
  content_ = FolderAbove("content/CMakeLists.txt") + "content/";
  built_ = FolderAbove("CMakeCache.txt") + "content/";
  writable_ = options.writableFolder;
  if (writable_.empty() && options.manualClock) {
    char fresh[] = "/tmp/korv-XXXXXX";
    temporary_ = mkdtemp(fresh) ? std::string(fresh) + "/" : "";
    writable_ = temporary_;
  }
  if (writable_.empty()) writable_ = DeviceFolder();
  // So that the number joins the name: "/a/korv/" leads to "/a/korv-2/", not to "/a/korv/-2/".
  if (writable_.back() == '/') writable_.pop_back();
  umask(0077);  // what the game keeps, the player's account among it, is for nobody else
  // Two clients at once are two devices: in one folder they would overwrite each other's player. The second takes
  // "korv-2", the third "korv-3".
  const std::string first = writable_;
  for (int i = 2; !Occupy(writable_); ++i) writable_ = first + "-" + std::to_string(i);
  writable_ += '/';
  Preferences::Load();
  Screen::Open(options_.width, options_.height, options_.headless, options_.title);
  options_.width = Screen::Width(), options_.height = Screen::Height();
  open_ = true;
  onOpen(options_);
}

void App::Close() {
  if (!open_) return;
  World::DestroyAll();
  onClosed();
  StopAllRoutines();
  World::DestroyAll();
  Gestures::Cancel();
  Screen::Close();
  {
    std::lock_guard guard(Handed().lock);
    Handed().work.clear();
  }
  // Before the folder is given up, as another client may then take it, and before a temporary one
  // is removed.
  Preferences::Save();
  if (occupied >= 0) close(std::exchange(occupied, -1));
  std::error_code error;
  if (!temporary_.empty()) fs::remove_all(temporary_, error);
  temporary_.clear();
  reports_.clear(), opened_.clear(), onBack.Clear();
  open_ = quitting_ = quitHeard_ = paused_ = focusTold_ = false;
  Clock::SetTimeScale(1);
}

// ---- the frame ----

void App::Frame() {
  const bool slept = paused_;
  // While paused, a frame only takes input and reports. If one of these ends the pause, the same
  // frame goes on in full, and the clock is told that it slept.
  if (paused_) {
    Guarded("Input", [this] { onInput(); });
    HandleReports();
    if (paused_) return TellQuitting();
  }
  Clock::BeginFrame(slept);
  Guarded("Input", [this] { onInput(); });
  HandleReports();
  Gestures::RunFrame();
  // The flag is set only once RunStarted returns true; until then focus reports stay queued. A
  // loss reported early is thus heard as true, then false.
  if (World::RunStarted() && !std::exchange(focusTold_, true)) {
    // The one it begins with; what was reported before comes after it.
    reports_.insert(reports_.begin(), {Report::Focus, true});
    HandleReports();
  }
  RunHandedOver();
  World::RunUpdates();
  RunRoutines();
  World::RunAnimated();
  World::RunStarted();
  World::RunLate();
  Guarded("Layout", [this] { onLayout(); });
  Guarded("Drawing", [this] { onDraw(); });
  RunEndOfFrame();
  TellQuitting();
  World::RunDestruction();
  Preferences::SaveLater();
}

// Told once, and in paused frames too, since Run goes on until it has been.
void App::TellQuitting() {
  if (!quitting_ || std::exchange(quitHeard_, true)) return;
  World::Report("Quitting", [](Component* c) { c->Quitting(); });
}

void App::Run() {
  using Steady = std::chrono::steady_clock;
  const auto length = std::chrono::duration_cast<Steady::duration>(std::chrono::duration<double>(kFrame));
  for (auto next = Steady::now(); !quitting_ || !quitHeard_;) {
    Frame();
    // At most one frame of delay is carried over. When a frame begun at 0 takes 100 ms, next
    // becomes 83 ms instead of 17, so the loop doesn't rush through all it missed.
    next = std::max(next + length, Steady::now() - length);
    std::this_thread::sleep_until(next);
  }
}

void App::Advance(double seconds) {
  // 0.04 s is 2.4 frames, so it takes three: two of 1/60 s and one of the remaining 0.0067 s. The
  // small subtraction keeps a rounding error from adding a nearly empty frame.
  for (int left = int(std::ceil(seconds / kFrame - 1e-6)); left > 0; --left) {
    const double step = std::min(kFrame, seconds);
    seconds -= step;
    Clock::Advance(step);
    Frame();
  }
}

void App::Quit() {
  quitting_ = true;
}

// ---- reports ----

void App::ReportPause(bool paused) {
  reports_.push_back({Report::Pause, paused});
}
void App::ReportFocus(bool focused) {
  reports_.push_back({Report::Focus, focused});
}
void App::ReportBack() {
  reports_.push_back({Report::Back});
}

void App::HandleReports() {
  // The queue is emptied first, so a report that a listener makes, or that is put back below,
  // waits for the next call.
  for (const Report& r : std::exchange(reports_, {})) {
    if (r.kind == Report::Back) {
      Guarded("The back key", [this] { onBack(); });
    } else if (r.kind == Report::Focus && !focusTold_) {
      reports_.push_back(r);
    } else if (r.kind == Report::Focus) {
      World::Report("Focused", [&](Component* c) { c->Focused(r.on); });
    } else if (r.on != paused_) {
      paused_ = r.on;
      World::Report("Paused", [&](Component* c) { c->Paused(r.on); });
      if (paused_) Preferences::Save();
    }
  }
}

void App::SetScreenSize(int width, int height) {
  if (width == options_.width && height == options_.height) return;
  options_.width = width, options_.height = height;
  onScreenSize();
}

// ---- work for later ----

void App::CallNextFrame(Action action) {
  // The action runs at the end of that frame, after its drawing, not at its start.
  CallAtEndOfFrame(Clock::FrameCount() + 1, [action = std::move(action)] { action(); });
}

void App::CallOnMain(std::function<void()> work) {
  std::lock_guard guard(Handed().lock);
  Handed().work.push_back(std::move(work));
}

void App::RunHandedOver() {
  std::vector<std::function<void()>> work;
  {
    std::lock_guard guard(Handed().lock);
    // Swapped out so that the lock is free while the work runs, which may itself call CallOnMain.
    // What it adds waits for the next frame.
    work.swap(Handed().work);
  }
  for (auto& w : work) Guarded("Work handed to the main thread", w);
}

bool App::OnMainThread() const {
  return std::this_thread::get_id() == mainThread;
}

// ---- addresses ----

bool App::OpenAddress(const std::string& address) {
  static constexpr std::string_view kSchemes[] = {"https://", "market://", "itms-apps://", "fb://", "mailto:"};
  const bool known =
      std::any_of(std::begin(kSchemes), std::end(kSchemes), [&](auto s) { return address.starts_with(s); });
  // Read as unsigned, so that the bytes of UTF-8 letters pass; as negative chars they would count
  // as below a space.
  const bool plain = std::none_of(address.begin(), address.end(), [](unsigned char c) { return c <= ' ' || c == 127; });
  if (!known || !plain) {
    Log::Warning("Not opened, since its kind isn't known: " + address);
    return false;
  }
  // Noted even when headless, where nothing is launched. True means that the address was accepted,
  // not that a program showed it.
  opened_.push_back(address);
  if (options_.headless) return true;
  // This thread waits for the child, so that no frame stalls and no zombie remains. It has its own
  // copy of the address, which may outlive the caller's.
  std::thread([address] {
    const char* const arguments[] = {"xdg-open", address.c_str(), nullptr};
    pid_t child = 0;
    if (posix_spawnp(&child, arguments[0], nullptr, nullptr, const_cast<char**>(arguments), environ) == 0)
      waitpid(child, nullptr, 0);
  }).detach();
  return true;
}

}  // namespace KorvGame::Engine
