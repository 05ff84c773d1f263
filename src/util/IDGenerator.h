#pragma once
// Hands out numbers from 0 up. There is a common one, and anybody may have an own.

#include <cstdint>

#include "util/Singleton.h"

namespace KorvGame {

class IDGenerator : public Singleton<IDGenerator> {
 public:
  uint32_t NewID() {
    HOTFIX(this);
    return id++;
  }
  void Reset() {
    HOTFIX(this);
    id = 0;
  }

 private:
  uint32_t id = 0;
};

}  // namespace KorvGame
