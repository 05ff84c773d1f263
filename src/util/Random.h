#pragma once
// Every chance the game takes. Tests put their own numbers in.

#include <functional>
#include <random>

namespace KorvGame::Random {

// A whole number from low up to, not including, high. Main thread only.
inline std::function<int(int low, int high)> Range = [](int low, int high) {
  static std::mt19937 source{std::random_device{}()};
  return high > low ? std::uniform_int_distribution<int>(low, high - 1)(source) : low;
};

// From now on the same chances at every run.
inline void Begin(unsigned seed) {
  Range = [source = std::mt19937(seed)](int low, int high) mutable {
    return high > low ? std::uniform_int_distribution<int>(low, high - 1)(source) : low;
  };
}

}  // namespace KorvGame::Random
