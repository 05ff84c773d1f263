#include "engine/Ahead.h"

#include <malloc.h>

#include <array>
#include <memory>

namespace KorvGame::Engine::Ahead {
namespace {

constexpr int kPage = 4 << 10, kPiece = 64 << 10, kReserve = 24 << 20;
constexpr int kLargestInHeap = 512 << 10;  // whole pictures go back to the system when they are freed

bool isAhead = false;

}  // namespace

void Switch(bool on) {
  isAhead = on;
}
bool IsOn() {
  return isAhead;
}

void TouchMemory() {
  if (!isAhead) return;
  mallopt(M_TRIM_THRESHOLD, 2 * kReserve);
  mallopt(M_MMAP_THRESHOLD, kLargestInHeap);
  std::array<std::unique_ptr<volatile char[]>, kReserve / kPiece> pieces;
  for (auto& piece : pieces) {
    piece.reset(new char[kPiece]);
    for (int at = 0; at < kPiece; at += kPage) piece[at] = 0;
  }
}

}  // namespace KorvGame::Engine::Ahead
