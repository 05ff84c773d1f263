#pragma once
// Every chance the game takes. Tests put their own numbers in.

#include <functional>
#include <random>

namespace KorvGame::Random {

// The same seed throws the same numbers.
inline constexpr auto Dice = [](unsigned seed) {
  return [source = std::mt19937(seed)](int low, int high) mutable {
    return high > low ? std::uniform_int_distribution<int>(low, high - 1)(source) : low;
  };
};

inline unsigned seed = std::random_device{}();
// A whole number from low up to, not including, high. Main thread only.
inline std::function<int(int low, int high)> Range = Dice(seed);

// From now on the chances of that seed; without one, those that the game began with once more.
inline void Begin(unsigned from = seed) {
  Range = Dice(seed = from);
}

}  // namespace KorvGame::Random
