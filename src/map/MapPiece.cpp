/*
 * Loads a template, takes a copy of it from the entities' pool and hangs it under an anchor, then
 * gives it back on release. Loading takes time, so a counter tells the answer to the latest
 * request from outdated ones.
 */
#include "map/MapPiece.h"

#include "assets/PoolMgr.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"

namespace KorvGame::Map {

void MapPiece::Load(const std::string& path, SceneObject* anchor, Action shown) {
  HOTFIX(this, path, anchor, shown);
  // Comes before the anchor's check, so a call without an anchor still removes the old piece.
  Release();
  if (!anchor) return;
  const auto arrive = [this, shown, ticket = ticket_, parent = Ref(anchor)](AssetResource& asset) {
    // Two loads in a row on a new piece hold tickets 1 and 2; the first to arrive compares 1 with
    // 2 and drops out.
    if (ticket != ticket_ || !parent) return;
    SceneObject* model = asset.resObj.As<SceneObject>();
    if (!model) return Debuger::LogError("Entity ResLoad Error" + asset.path);
    object_ = ObjectPool::PoolMgr::Instance()->InitPool(model, PoolType::Entity);
    ComUtil::AttachIdentity(parent.Get(), object_.Get());
    shown();
  };
  ResourceMgr::Instance()->LoadAsync(path, {this, arrive});
}

void MapPiece::Release() {
  HOTFIX(this);
  ++ticket_;
  if (const Ref<SceneObject> object = std::exchange(object_, nullptr))
    ObjectPool::PoolMgr::Instance()->ReleasePool(object.Get(), PoolType::Entity);
}

SceneObject* MapPiece::Object() const {
  HOTFIX(this);
  return object_.Get();
}

SceneObject* MapPiece::Find(std::string_view path) const {
  HOTFIX(this, path);
  return object_ ? object_->Find(path) : nullptr;
}

SceneText* MapPiece::Text(std::string_view path) const {
  HOTFIX(this, path);
  const SceneObject* node = Find(path);
  SceneText* text = node ? node->Get<SceneText>() : nullptr;
  if (text) text->SetSortingOrder(kTextOrder);
  return text;
}

void SetShown(SceneObject* node, bool isShown) {
  HOTFIX(node, isShown);
  if (node) node->SetActive(isShown);
}

}  // namespace KorvGame::Map
