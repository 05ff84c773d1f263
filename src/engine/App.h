#pragma once
// The running application: its frame, its reports, its folders.
//
// One frame, in this order:
//   1. application reports (pause, focus, back key) and input; clicks on the interface before taps on the scene
//   2. Started hooks of what is new
//   3. work handed over from other threads
//   4. Updated hooks in order of creation, fixed steps first
//   5. routines and tweens
//   6. late step: Started hooks of what this frame has made, so that nothing is shown half filled; LateUpdated hooks;
//      scroll momentum, springs, layouts asked for, visibility
//   7. drawing
//   8. end-of-frame waits and next-frame calls, first in first out
//   9. destruction

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Delegate.h"

namespace KorvGame::Engine {

struct AppOptions {
  bool headless = false;     // no window, no sound device
  bool manualClock = false;  // time moves only by Clock::Advance, and the game is in English and by UTC
  int width = 720, height = 1280;
  std::string title = "Korv";
  std::string writableFolder;  // empty: a folder of the user's, or a fresh temporary one when the clock is manual
};

class App {
 public:
  static App& Get();

  void Open(const AppOptions& options);
  void Close();  // destroys every object; the process may open again (tests do)
  bool IsOpen() const { return open_; }
  bool IsHeadless() const { return options_.headless; }

  // One frame, at the clock's present time. In the background only the phone's reports are handled.
  void Frame();
  void Run();                    // frames at 60 a second until Quit
  void Advance(double seconds);  // manual clock: frames of 1/60 s until that much has passed
  void Quit();                   // after this frame; Quitting hooks run first
  bool IsQuitting() const { return quitting_; }

  // What the phone reports; handled at the start of the next frame. That it has the focus is told once by itself, after
  // the first Started hooks there are.
  void ReportPause(bool paused);
  void ReportFocus(bool focused);
  void ReportBack();
  Callbacks<> onBack;  // the back key

  // Where the window, the interface and others join the frame: input in step 1, the end of step 6, drawing in step 7.
  // These, and those of opening and closing, stay from one Open to the next.
  Callbacks<> onInput, onLayout, onDraw;
  Callbacks<const AppOptions&> onOpen;
  // In Close, once no object is left: whoever keeps something for this run lets go of it.
  Callbacks<> onClosed;

  // Runs at the end of the next frame, in the order asked for.
  void CallNextFrame(Action action);
  // From any thread: runs in step 3 of a coming frame.
  void CallOnMain(std::function<void()> work);
  bool OnMainThread() const;

  int ScreenWidth() const { return options_.width; }
  int ScreenHeight() const { return options_.height; }
  void SetScreenSize(int width, int height);
  Callbacks<> onScreenSize;

  // Folders, each with a "/" at the end.
  const std::string& ContentFolder() const { return content_; }  // this project's content/, read only
  const std::string& BuiltFolder() const { return built_; }      // what the build made of it (tables, packages)
  const std::string& WritableFolder() const { return writable_; }

  // An address for the browser or the store: https and known app schemes only; recorded, and opened without a shell.
  bool OpenAddress(const std::string& address);
  const std::vector<std::string>& OpenedAddresses() const { return opened_; }

 private:
  struct Report {
    enum Kind { Pause, Focus, Back } kind;
    bool on = false;
  };
  void HandleReports();
  void RunHandedOver();
  void TellQuitting();

  AppOptions options_;
  bool open_ = false, quitting_ = false, quitHeard_ = false;
  bool paused_ = false, focusTold_ = false;
  std::vector<Report> reports_;
  std::string content_, built_, writable_, temporary_;
  std::vector<std::string> opened_;
};

// A small key-value store of the player's device; written behind the frame, atomically.
class Preferences {
 public:
  static bool Has(const std::string& key);
  static int GetInt(const std::string& key, int fallback = 0);
  static float GetFloat(const std::string& key, float fallback = 0);
  static std::string GetText(const std::string& key, const std::string& fallback = "");
  static void SetInt(const std::string& key, int value);
  static void SetFloat(const std::string& key, float value);
  static void SetText(const std::string& key, const std::string& value);
  static void Remove(const std::string& key);
  static void Save();

 private:
  friend class App;
  static void Load();
  static void SaveLater();  // at most once a second
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::App;
using Engine::Preferences;
}  // namespace KorvGame
