#pragma once
// What the parts of the script layer share; nobody else needs it.

#include <cstdint>
#include <vector>

struct lua_State;

namespace KorvGame::Script {

struct State {
  lua_State* main = nullptr;
  lua_State* L = nullptr;       // the coroutine that runs now, or main
  int generation = 0;           // of the environment: what was kept of an earlier one is gone
  std::vector<uint64_t> calls;  // into the scripts, as they are nested now
  uint64_t lastCall = 0;
};
extern State sState;

// Around a call into the scripts; what was lent to them is gone afterwards.
void EnterCall();
void LeaveCall();

void Open(lua_State* L);
void Close();

}  // namespace KorvGame::Script
