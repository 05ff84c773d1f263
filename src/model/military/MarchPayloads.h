#pragma once
// What the notifications of marches and rallies carry, by name only.

#include <memory>
#include <vector>

#include "model/military/MarchWindowType.h"

namespace KorvGame {

struct JoinMassVO;
struct MassInfoVO;
struct TroopVO;
namespace Map {
enum class MarchActionType;
class MapMarchQueueVO;
struct TroopsInfo;
}  // namespace Map
namespace PB::Proto {
class DestoryLineResp;
class FightingReport;
}  // namespace PB::Proto

}  // namespace KorvGame
