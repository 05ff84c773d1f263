#pragma once
// From what was reckoned to a count. Whatever doesn't fit is held at the end of the range; what is no number is 0.

#include <algorithm>
#include <cmath>
#include <limits>

namespace KorvGame {

// Without its fraction.
template <class Int = int>
Int Whole(long double value) {
  using Range = std::numeric_limits<Int>;
  return std::isnan(value) ? 0 : Int(std::clamp<long double>(value, Range::min(), Range::max()));
}
inline int WholeUp(double value) {
  return Whole(std::ceil(value));
}
inline int WholeNearest(double value) {
  return Whole(std::nearbyint(value));
}  // halves go to the even neighbour

// How far a bar is filled; empty when there is nothing to fill.
inline float Fraction(long long part, long long all) {
  return all > 0 ? float(part) / float(all) : 0;
}

}  // namespace KorvGame
