/*
 * Measures the ground's models in tiles and keeps a stock of copies of each. A pool makes its own
 * prototype and a first stock below a hidden root; Allocate moves a copy to the active list and
 * the map's root, and Release brings it back. The references can become empty when a scene takes
 * its objects along, so each use checks them.
 */
#include "model/map/TerrianPool.h"

#include "assets/PoolMgr.h"
#include "model/map/Coordinate.h"
#include "model/map/FromAbove.h"
#include "util/ComUtil.h"

namespace KorvGame {

KORV_COMPONENT(CONPrefab)

namespace {

constexpr float kPixels = 100;  // a world unit

SceneObject* HiddenRoot() {
  return ObjectPool::PoolMgr::Instance()->MapTerrainPoolInActiveRoot();
}

}  // namespace

// ---- a model ----

void CONPrefab::Prepared() {
  HOTFIX(this);
  SprRenderer = Object()->GetOrAdd<ScenePicture>();
}
void CONPrefab::Settings(Fields& fields) {
  fields("Layer", Layer);
}

void CONPrefab::CalculateTiles() {
  HOTFIX(this);
  // Without a picture the counts stay as they were.
  if (!SprRenderer || SprRenderer->SpriteName().empty()) return;
  const Vec2 size = SprRenderer->Size() * kPixels;
  TileCountX = size.x / CONTransUtil::TileWidth;
  TileCountY = size.y / CONTransUtil::TileHeight;
}

// ---- its copies ----

TerrianPool::TerrianPool(SceneObject* model, int max, int id) : terrianId(id), m_limitmax(max) {
  // A copy of its own, so the pool doesn't depend on the model it was given. Without it no stock
  // is made.
  m_Prototype = Copy(model);
  for (int i = 0; m_Prototype && i < max; ++i) m_InActivePool.push_back(Copy(m_Prototype.Get()));
  HOTFIX_CONSTRUCTED(this, model, max, id);
}

TerrianPool::~TerrianPool() {
  // Must come before Clear, which destroys just the hidden copies.
  ReleaseAll();
  Clear();
  if (m_Prototype) m_Prototype->Destroy();
}

SceneObject* TerrianPool::Copy(const SceneObject* of) const {
  HOTFIX(this, of);
  SceneObject* copy = of ? of->Copy(HiddenRoot()) : nullptr;
  if (copy) copy->SetActive(false);
  return copy;
}

SceneObject* TerrianPool::Prototype() const {
  HOTFIX(this);
  return m_Prototype.Get();
}

// One hidden copy always stays in reserve.
SceneObject* TerrianPool::Allocate() {
  HOTFIX(this);
  Ref<SceneObject> copy;
  if (m_InActivePool.size() > 1) {
    copy = m_InActivePool.back();
    m_InActivePool.pop_back();
  }
  // Reached when the reserve is all that is left, or when the copy taken was already destroyed.
  if (!copy) copy = Copy(m_Prototype.Get());
  if (!copy) return nullptr;
  m_ActivePool.push_back(copy);
  copy->SetActive(true);
  if (SceneObject* root = Above::MapEntityMgr::MapTerrianRoot()) copy->SetParent(root, false);
  return copy.Get();
}

void TerrianPool::Release(SceneObject* copy) {
  HOTFIX(this, copy);
  // A copy that isn't active here is ignored, so releasing twice can't put it into the stock
  // twice.
  if (!copy || !std::erase(m_ActivePool, copy)) return;
  copy->SetActive(false);
  copy->SetParent(HiddenRoot(), false);
  m_InActivePool.push_back(copy);
}

void TerrianPool::ReleaseAll() {
  HOTFIX(this);
  // Goes through a copy of the list, because Release erases from the list itself.
  for (const auto& copy : std::vector(m_ActivePool)) Release(copy.Get());
  m_ActivePool.clear();  // those that went with their scene
}

void TerrianPool::ClearInActiveLimit() {
  HOTFIX(this);
  for (; int(m_InActivePool.size()) > m_limitmax; m_InActivePool.pop_back())
    if (m_InActivePool.back()) m_InActivePool.back()->Destroy();
}

void TerrianPool::Clear() {
  HOTFIX(this);
  for (const auto& copy : std::exchange(m_InActivePool, {}))
    if (copy) copy->Destroy();
}

SceneObject* TerrianPool::AddChild(SceneObject* parent) {
  HOTFIX(this, parent);
  SceneObject* copy = Allocate();
  if (!copy || !parent) return copy;
  // The copy still counts as active in this pool, so Release takes it back from any parent.
  ComUtil::AttachIdentity(parent, copy);
  copy->SetLayer(parent->Layer());
  return copy;
}

}  // namespace KorvGame
