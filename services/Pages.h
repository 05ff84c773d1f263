#pragma once
// Lists that may be too long for one frame.

#include "services/Feature.h"

namespace KorvGame::Services {

// The client drops a body of more than 32,752 bytes; this leaves room for the fields beside the list.
constexpr size_t kRoomForList = 32'000;

// The entries from that index on, at most so many, and no more than fit a frame.
template <class List>
std::vector<typename List::value_type> PageOf(const List& list, int from, int most) {
  std::vector<typename List::value_type> page;
  size_t bytes = 0;
  for (size_t i = std::max(from, 0); i < list.size() && int(page.size()) < most; ++i) {
    bytes += list[i].ByteSizeLong() + 4;
    if (bytes > kRoomForList && !page.empty()) break;
    page.push_back(list[i]);
  }
  return page;
}

}  // namespace KorvGame::Services
