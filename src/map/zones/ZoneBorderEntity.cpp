/*
 * Turns a territory's list of border edges into coloured meshes on the map. The entity places the
 * pooled model and owns a component, which finds the two bands in it and hands each the BorderList
 * of the ZoneBorderVO. Each band builds one quad per border edge and is then coloured; colouring
 * has to follow every build, because it makes one colour per vertex and a build drops the old
 * ones. Resource towers get two more pulsing bands from timers, and Destroy takes these off again
 * before the model is reused.
 */
#include "map/zones/ZoneBorderEntity.h"

#include "camera/GameCamera.h"
#include "map/MapEntityMgr.h"
#include "model/map/MapPaths.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"
#include "util/TimeDataMgr.h"

namespace KorvGame::Map {

KORV_COMPONENT(ZoneBorderMesh)

namespace {
constexpr float kTowerBandSpeed = 0.7f, kTowerBandsApart = 1.9f;  // the second in seconds
}

// ---- a band ----

void ZoneBorderMesh::Prepared() {
  HOTFIX(this);
  _animation = Object()->Get<AlphaTween>();
  // The original duration is the base for SetSpeed, so it must be read before any speed is set.
  if (_animation) seconds_ = _animation->duration;
}

void ZoneBorderMesh::InitOnce() {
  HOTFIX(this);
  if (!_mesh) _mesh = Object()->GetOrAdd<SceneMesh>();
}

// The signs of the half edge tell which side it is: (+, +) is the top and gives the offset (-0.5,
// 0.25). A zero in either part matches no side and gives no offset.
Vec3 ZoneBorderMesh::GetOffset(Vec3 half) {
  HOTFIX(half);
  if (half.x == 0 || half.y == 0) return {};
  if (half.y > 0) return half.x > 0 ? ZoneConst::BorderOffsetLT : ZoneConst::BorderOffsetLB;
  return half.x > 0 ? ZoneConst::BorderOffsetRT : ZoneConst::BorderOffsetRB;
}

// Appends one quad: two corners on the tile's edge, then the same two moved inwards by
// BorderWidth. If a tile's world height is half its world width W, the top edge of a tile at the
// origin runs from (-W, 0) to (0, W/2).
void ZoneBorderMesh::GenerateMesh(Vec3 center, Vec3 half, std::vector<Vec3>& vertices, std::vector<Vec2>& uvs,
                                  std::vector<int>& triangles) {
  HOTFIX(center, half, vertices, uvs, triangles);
  const Vec3 toEdge = GetOffset(half) * CONTransUtil::TileWorldWidth;
  const Vec3 inward = ComUtil::GetDirection(toEdge, {}) * ZoneConst::BorderWidth;
  const Vec3 first = center - half + toEdge, second = center + half + toEdge;
  // Taken before the insert, so the indices point at this quad's own corners. The second quad has
  // n = 4 and the triangles 4 5 6 and 4 6 7.
  const int n = int(vertices.size());
  vertices.insert(vertices.end(), {first, second, second + inward, first + inward});
  // The second coordinate is 0 on the border and 1 on the inner side, which SetColor uses for its
  // fade.
  uvs.insert(uvs.end(), {{1, 0}, {0, 0}, {0, 1}, {1, 1}});
  triangles.insert(triangles.end(), {n, n + 1, n + 2, n, n + 2, n + 3});
}

// Starts from nothing each time and leaves the mesh without colours, so SetColor must be called
// afterwards.
void ZoneBorderMesh::BuildMesh(const std::vector<ZoneBorderTileData>& borders) {
  HOTFIX(this, borders);
  InitOnce();
  _mesh->vertices.clear();
  _mesh->uvs.clear();
  _mesh->triangles.clear();
  _mesh->colors.clear();
  for (const ZoneBorderTileData& tile : borders)
    for (auto [isBorder, half] : {std::pair(tile.Top, ZoneConst::BorderHalfTop),
                                  {tile.Bottom, ZoneConst::BorderHalfBottom},
                                  {tile.Left, ZoneConst::BorderHalfLeft},
                                  {tile.Right, ZoneConst::BorderHalfRight}})
      if (isBorder) GenerateMesh(tile.LocalPos, half, _mesh->vertices, _mesh->uvs, _mesh->triangles);
  _mesh->Changed();
}

// It fades from the border inwards.
void ZoneBorderMesh::SetColor(const Color& color) {
  HOTFIX(this, color);
  if (!_mesh) return;
  _mesh->colors.clear();
  // A full alpha of 1 stays 1 at the border and falls to 0.1 on the inner side.
  for (Vec2 uv : _mesh->uvs) _mesh->colors.push_back(color.WithAlpha(color.a * (1 - 0.9f * uv.y)));
  _mesh->Changed();
}

void ZoneBorderMesh::SetSpeed(float speed) {
  HOTFIX(this, speed);
  // Reckoned from the original duration, so calls do not pile up and a speed of 1 restores it. At
  // 0.7 a pulse of 2 seconds takes about 2.86. Zero and negative speeds are ignored.
  if (_animation && speed > 0) _animation->duration = seconds_ / speed;
}

void ZoneBorderMesh::SetAniProgress(float part) {
  HOTFIX(this, part);
  if (!_animation) return;
  _animation->Rewind();
  _animation->Show(part);
}

// Whatever moves has the whole scene drawn anew, seen or not.
void ZoneBorderMesh::Updated() {
  HOTFIX(this);
  if (_animation) _animation->SetEnabled(IsOnScreen());
}

bool ZoneBorderMesh::IsOnScreen() const {
  HOTFIX(this);
  const Camera* camera = GameCamera::SceneCamera.Get();
  if (!_mesh || !camera) return false;
  // The camera's place relative to the band, since the vertices are local to it.
  const Vec3 middle = camera->Object()->Position() - Object()->Position();
  const float high = camera->Size(), wide = high * camera->Aspect();
  // One vertex in view is enough. With a size of 5 and an aspect of 2, a vertex 9 across and 4 up
  // counts, and one exactly 5 up does not.
  return std::ranges::any_of(
      _mesh->vertices, [&](Vec3 v) { return std::abs(v.x - middle.x) < wide && std::abs(v.y - middle.y) < high; });
}

// ---- all its bands ----

ZoneBorderMeshComponent::ZoneBorderMeshComponent(ZoneBorderEntity* entity) : _entity(entity) {
  HOTFIX_CONSTRUCTED(this, entity);
}

ZoneBorderMesh* ZoneBorderMeshComponent::FindBand(const char* node, const char* name) const {
  HOTFIX(this, node, name);
  const SceneObject* object = _entity->EntityObj->Find(node);
  ZoneBorderMesh* band = object ? object->Get<ZoneBorderMesh>() : nullptr;
  if (!band)
    Debuger::LogError("ZoneBorderEntity Not Find {0} ID={1}", object ? "ZoneBorderMesh" : name,
                      _entity->EntityVO()->ServerID());
  return band;
}

void ZoneBorderMeshComponent::Init() {
  HOTFIX(this);
  // If either band is missing, _meshes stays empty and later builds and colourings have nothing to
  // go through.
  if (!(_staticBorderMesh = FindBand("ZoneBorderStatic", "StaticBorderMesh"))) return;
  if (!(_dynamicBorderMesh = FindBand("ZoneBorderDynamic", "DynamicBorderMesh"))) return;
  _dynamicBorderMesh->SetAniProgress(0);
  _meshes = {_staticBorderMesh, _dynamicBorderMesh};
  _needOtherTwo = _entity->EntityVO()->Type == ZoneType::ResourceTower;
  if (_needOtherTwo) {
    _dynamicBorderMesh->SetSpeed(kTowerBandSpeed);
    // The copies start after 1.9 and 3.8 seconds, each from the beginning of its pulse, so the
    // three run one behind the other.
    for (float delay : {kTowerBandsApart, 2 * kTowerBandsApart})
      TimeDataMgr::Instance()->DelayedExecute(delay, {this, &ZoneBorderMeshComponent::CopyDynamicBand});
  }
  InitBuildMesh();
}

// The copy has the first one's pace already.
void ZoneBorderMeshComponent::CopyDynamicBand() {
  HOTFIX(this);
  // The timer may fire after Destroy, which has cleared the band by then.
  if (!_dynamicBorderMesh || !_entity || !_entity->EntityObj) return;
  SceneObject* copy = _dynamicBorderMesh->Object()->Copy();
  ComUtil::AttachIdentity(_entity->EntityObj.Get(), copy);
  auto* band = copy->Get<ZoneBorderMesh>();
  band->SetAniProgress(0);
  _meshes.push_back(band);
  if (!_entity->EntityVO()->BorderList.empty()) InitBuildMesh();  // else it is about to claim its tiles anew
}

void ZoneBorderMeshComponent::Refresh() {
  HOTFIX(this);
  InitBuildMesh();
}
void ZoneBorderMeshComponent::Update() {
  HOTFIX(this);
}

void ZoneBorderMeshComponent::InitBuildMesh() {
  HOTFIX(this);
  if (!_entity || !_entity->EntityVO()) return;
  for (const auto& band : _meshes)
    if (band) band->BuildMesh(_entity->EntityVO()->BorderList);
  UpdateColor();
}

void ZoneBorderMeshComponent::UpdateColor() {
  HOTFIX(this);
  constexpr Color kByType[] = {Color::Hex(0x00CE00FF), {1, 0, 0, 1}, {1, 1, 1, 1}};
  if (!_entity || !_entity->EntityVO()) return;
  // The type is worked out again first, so a change of the player's alliance shows without a
  // rebuild.
  _entity->EntityVO()->UpdateType();
  // ZoneType serves as the index into the colours, so both must keep the same order.
  for (const auto& band : _meshes)
    if (band) band->SetColor(kByType[int(_entity->EntityVO()->Type)]);
}

// The model goes back to the pool as it came.
void ZoneBorderMeshComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // Undoes the tower's slower pace, which the next user of the pooled model would otherwise
  // inherit.
  if (_dynamicBorderMesh) _dynamicBorderMesh->SetSpeed(1);
  // The first two bands belong to the model and stay; from index 2 on they are copies made for
  // this tower.
  for (size_t i = 2; i < _meshes.size(); ++i)
    if (_meshes[i]) _meshes[i]->Object()->Destroy();
  _meshes.clear();
  _staticBorderMesh = _dynamicBorderMesh = nullptr;
  if (isDestroyData) _entity = nullptr;
}

// ---- the entity ----

void ZoneBorderEntity::Create(std::shared_ptr<ZoneBorderVO> vo, LoadComplete loadComplete) {
  HOTFIX(this, vo, loadComplete);
  Entity::Create(std::move(vo), /*isUsePool=*/true, std::move(loadComplete));
}

std::string ZoneBorderEntity::GetResPath() {
  HOTFIX(this);
  return MapEntityPath::ZoneBorder;
}

void ZoneBorderEntity::InitEntity() {
  HOTFIX(this);
  constexpr float kDepth = 7;
  EntityObj->SetName(std::to_string(EntityVO()->UnionID));
  EntityObj->SetParent(MapEntityMgr::MapEntityRoot());
  EntityObj->SetPosition({EntityVO()->Position.x, EntityVO()->Position.y, kDepth});
  MeshComponent = AddComponent<ZoneBorderMeshComponent>(std::make_unique<ZoneBorderMeshComponent>(this));
}

void ZoneBorderEntity::UpdateEntity(std::shared_ptr<ZoneBorderVO> vo) {
  HOTFIX(this, vo);
  // Done before the base class gets the data, so whatever it refreshes finds the new BorderList.
  vo->UpdateVO();
  Entity::UpdateEntity(std::move(vo));
}

void ZoneBorderEntity::UpdateZoneColor() {
  HOTFIX(this);
  if (MeshComponent) MeshComponent->UpdateColor();
}

void ZoneBorderEntity::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // The tiles are given up here even if the data itself is kept.
  if (EntityVO()) EntityVO()->Clear();
  MeshComponent = nullptr;
  Entity::Destroy(isDestroyData);
}

}  // namespace KorvGame::Map
