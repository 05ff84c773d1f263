#pragma once
// What client and server must agree on about marches, beyond their messages.

#include <algorithm>
#include <cmath>

namespace KorvGame::Map {

// What a march is for: its client_action.
enum class MarchActionType {
  None = 0,
  Collection = 1001,
  Attack = 1002,
  Recon = 1003,
  LaunchRallyAttack = 1004,
  PartakeRally = 1005,
  PartakeRallyAttack = 1006,
  Reinforce = 1007,
  Trade = 1008,
  Occupy = 1009,
  UnionGarrison = 1010,
  MagicMineGarrison = 1011,
  MagicMineInvestment = 1012,
  StorageResources = 1013,
  UnionConstruct = 1014,
  UnionDismantle = 1015,
  OccupyThrone = 1016,
  Repairing = 1017,
  PVEStageAttack = 2001,
  CasterGroupAidOut = 2004,
  ActorGroupAidTo = 2005,
  ActorGroupAidOut = 2006,
  BeginGroupMonster = 2007,
  JoinGroupMonster = 2008,
  ResTowerTradeLine = 7777
};

}  // namespace KorvGame::Map

namespace KorvGame::PB::Proto {

constexpr int kShortestAssault = 25;  // seconds on the way to another player's, so that he is warned

// The length of a way in tiles. It is walked step by step, always towards larger x and y: only its shape counts.
inline float WayLength(float fromX, float fromY, float toX, float toY) {
  const float dx = std::abs(fromX - toX), dy = std::abs(fromY - toY);
  const float stepX = dx > dy ? 1 : dx > 0 ? dx / dy : 0, stepY = dx > dy ? dy / dx : 1;
  const int steps = int(std::min(std::max(dx, dy), 10000.f));
  float length = 0, lastX = fromX, lastY = fromY;
  for (int i = 0; i < steps; ++i) {
    const float x = std::floor(fromX + stepX * float(i)), y = std::floor(fromY + stepY * float(i));
    length += x == lastX || y == lastY ? 1.0f : 1.414f;
    lastX = x, lastY = y;
  }
  return length;
}

}  // namespace KorvGame::PB::Proto
