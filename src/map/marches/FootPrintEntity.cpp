/*
 * Lays a strip along a march's route, from start to target, and keeps its direction and flow up to
 * date. InitEntity places it from the record; on a built strip, UpdateEntity then only turns it
 * round or resets its speed.
 */
#include "map/marches/FootPrintEntity.h"

#include "map/MapEntityMgr.h"

namespace KorvGame::Map {

float DegreesOf(Vec2 direction) {
  HOTFIX(direction);
  if (direction == Vec2{}) return 0;
  // The arctangent alone covers -90 to 90, so a leftward direction gets 180 added: (-1, -1) gives
  // 45 + 180 = 225. Replacing a zero x by 0.f also turns -0 into +0, so straight up gives 90 and
  // not -90.
  return std::atan(direction.y / (direction.x ? direction.x : 0.f)) * 57.29578f + (direction.x < 0 ? 180.f : 0.f);
}

void FootPrintEntity::Create(MarchRootVOPtr vo, LoadComplete loadComplete) {
  HOTFIX(this, vo, loadComplete);
  Entity::Create(std::move(vo), /*isUsePool=*/false, std::move(loadComplete));
}

std::string FootPrintEntity::GetResPath() {
  HOTFIX(this);
  return "Prefabs/Scene/Map/Ground/MarchFootPrint";
}

void FootPrintEntity::InitEntity() {
  HOTFIX(this);
  if (!EntityVO() || !EntityObj) return Debuger::LogError("行军线创建失败");
  const Vec2 start = EntityVO()->WorldStartPos, way = EntityVO()->WorldTargetPos - start;
  if (way == Vec2{}) return Debuger::LogError("起点终点坐标相同");
  // The strip is centred on the route and stretched to its length: from (0, 0) to (4, 0) it lies
  // at (2, 0) with an x scale of 4.
  const Vec2 middle = start + way / 2;
  EntityObj->SetPosition({middle.x, middle.y, -12});
  EntityObj->SetLocalRotation({0, 0, DegreesOf(way)});
  EntityObj->SetLocalScale({way.Length(), 0.15f, 1});
  EntityObj->SetParent(MapEntityMgr::MapMarchRoot());
  _uvMoveTile = EntityObj->GetOrAdd<UVMoveTile>();
  _uvMoveTile->SetColor(GetLineColor(MapDataUtil::GetFootPrintType(EntityVO().get())));
  ResetSpeed();
}

void FootPrintEntity::UpdateEntity(MarchRootVOPtr vo) {
  HOTFIX(this, vo);
  const MarchRootVOPtr before = EntityObj ? EntityVO() : nullptr;  // one that is built anew lies right already
  Entity::UpdateEntity(vo);
  if (!before || !vo) return;
  if (before->StartPos != vo->StartPos || before->TargetPos != vo->TargetPos) {
    // Changed ends are followed only when the same march comes back; the strip then covers the
    // same ground and needs just half a turn. Otherwise it is left as it is, speed included.
    if (before->ServerID() != vo->ServerID() || !vo->IsBack) return;
    ReverseLine();
  }
  ResetSpeed();
}

void FootPrintEntity::ReverseLine() {
  HOTFIX(this);
  if (EntityObj) EntityObj->SetLocalRotation(EntityObj->LocalRotation() + Vec3{0, 0, 180});
}

void FootPrintEntity::ResetSpeed() {
  HOTFIX(this);
  if (EntityObj && _uvMoveTile) _uvMoveTile->SetSpeed(EntityVO()->Speed);
}

Color FootPrintEntity::GetLineColor(FootPrintType type) {
  HOTFIX(type);
  switch (type) {
    case FootPrintType::Self:
      return Color::Hex(0x28D6F6FF);
    case FootPrintType::Alliance:
      return Color::Hex(0x83F911FF);
    case FootPrintType::Enemy:
      return Color::Hex(0xF64028FF);
    case FootPrintType::ResTower:
      return Color::Hex(0xF7AF47FF);
    default:
      return {};
  }
}

}  // namespace KorvGame::Map
