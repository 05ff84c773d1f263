#pragma once
// Something that one feature tells and any other may hear, without the first knowing of them:
//
//   inline Hook<Player&, int> OnRaised;               // in the teller's header
//   OnRaised([](Player& p, int level) { ... });       // in a listener's Feature
//   OnRaised.Tell(p, 5);

#include <algorithm>
#include <functional>
#include <vector>

namespace KorvGame::Services {

// Listeners of one turn hear in no particular order.
enum class Turn { First, Any, Last };

template <class... A>
class Hook {
 public:
  void operator()(std::function<void(A...)> listener, Turn turn = Turn::Any) {
    const auto later = std::ranges::find_if(listeners_, [&](auto& other) { return other.first > turn; });
    listeners_.emplace(later, turn, std::move(listener));
  }
  void Tell(A... values) const {
    for (auto& [turn, listener] : listeners_) listener(values...);
  }

 private:
  std::vector<std::pair<Turn, std::function<void(A...)>>> listeners_;
};

}  // namespace KorvGame::Services
