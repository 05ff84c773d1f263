/*
 * Ends managers in two ways: a closed one is held by a call queued for the next frame, and those
 * registered through OnClosed are ended when the application closes.
 */
#include "util/Singleton.h"

#include <memory>
#include <vector>

#include "engine/App.h"

namespace KorvGame {

void Retire(Bindable* manager) {
  App::Get().CallNextFrame([held = std::shared_ptr<Bindable>(manager)] {});
}

void OnClosed(void (*forget)()) {
  static std::mutex lock;
  static std::vector<void (*)()> managers;
  static std::once_flag once;
  std::call_once(once, [] {
    App::Get().onClosed.Add([] {
      for (;;) {  // the youngest first; a manager's end may ask for another
        std::unique_lock held(lock);
        if (managers.empty()) return;
        const auto last = managers.back();
        managers.pop_back();
        // Let go before the call, because the manager's end may come back to OnClosed, which takes
        // this lock.
        held.unlock();
        last();
      }
    });
  });
  std::lock_guard guard(lock);
  if (std::find(managers.begin(), managers.end(), forget) == managers.end()) managers.push_back(forget);
}

}  // namespace KorvGame
