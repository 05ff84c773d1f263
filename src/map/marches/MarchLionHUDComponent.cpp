/*
 * Shows the marker of a companion who goes with a march, hung under the troop's "lionHUD" node. It
 * is loaded in two steps, first the frame and then the head that sits in it, because the head
 * needs a node inside the frame. Both parts are borrowed from the entity pool and go back in
 * Destroy.
 */
#include "map/marches/MarchLionHUDComponent.h"

#include "assets/PoolMgr.h"
#include "config/CompanionTables.h"
#include "config/TableDataMgr.h"
#include "engine/SceneParts.h"
#include "util/ComUtil.h"

namespace KorvGame::Map {

namespace {

// Returns null when the asset holds no scene object. Otherwise the caller owns a pooled part,
// already attached to parent, and must release it.
SceneObject* TakeMarkerPart(const AssetResource& asset, SceneObject* parent) {
  SceneObject* model = asset.resObj.As<SceneObject>();
  if (!model) {
    Debuger::LogError("Entity ResLoad Error" + asset.path);
    return nullptr;
  }
  SceneObject* part = ObjectPool::PoolMgr::Instance()->InitPool(model, PoolType::Entity);
  ComUtil::AttachIdentity(parent, part);
  return part;
}

}  // namespace

MarchLionHUDComponent::MarchLionHUDComponent(MarchRootEntity* owner) : EntityOwner(owner), rootVo(owner->EntityVO()) {
  HOTFIX_CONSTRUCTED(this, owner);
}

void MarchLionHUDComponent::Init() {
  HOTFIX(this);
  lionHUD = EntityOwner->EntityObj->Find("lionHUD");
  // This moves the parent node, so a place set before the frame has loaded holds for the frame as
  // well.
  UpdateHudPos({0, 0.4f});  // above a scout; the others say where
  if (lionHUD && rootVo->LionPetInfo) LoadFrame();
}

void MarchLionHUDComponent::LoadFrame() {
  HOTFIX(this);
  // One's own march is asked first, so it gets its own frame even if it also counts as the
  // union's.
  const char* path = rootVo->IsFromSelf()    ? "Prefabs/Scene/Map/HUD/LionFrame/selfLionFrame"
                     : rootVo->IsFromUnion() ? "Prefabs/Scene/Map/HUD/LionFrame/friendLionFrame"
                                             : "Prefabs/Scene/Map/HUD/LionFrame/enemyLionFrame";
  ResourceMgr::Instance()->LoadAsync(path, {load_.Renew(), [this](auto& asset) { LoadFrameCompelete(asset); }});
}

void MarchLionHUDComponent::LoadFrameCompelete(AssetResource& asset) {
  HOTFIX(this, asset);
  lionHUDFrame = TakeMarkerPart(asset, lionHUD.Get());
  if (!lionHUDFrame) return;
  // Has to be found before LoadLionHead, whose result is attached to it.
  lionHead = lionHUDFrame->Find("lionHead");
  if (const SceneObject* level = lionHUDFrame->Find("LvText"); level && level->Get<SceneText>())
    level->Get<SceneText>()->SetText(std::to_string(rootVo->LionPetInfo->lv()));
  LoadLionHead();
}

void MarchLionHUDComponent::LoadLionHead() {
  HOTFIX(this);
  // A companion without a row in the table keeps his frame and level but gets no head.
  if (const auto row = TableDataMgr::GetTable<LionCharacterTable>()->GetData(rootVo->LionPetInfo->character_cfg_id()))
    ResourceMgr::Instance()->LoadAsync("Prefabs/Scene/Map/HUD/LionHead/" + row->icon(),
                                       {load_.Current(), [this](auto& asset) { LoadLionHeadCompelete(asset); }});
}

void MarchLionHUDComponent::LoadLionHeadCompelete(AssetResource& asset) {
  HOTFIX(this, asset);
  if (lionHead) lionHeadObj = TakeMarkerPart(asset, lionHead.Get());
}

void MarchLionHUDComponent::UpdateHudPos(Vec3 pos) {
  HOTFIX(this, pos);
  // The depth is fixed, and the z of pos is ignored.
  if (lionHUD) lionHUD->SetLocalPosition({pos.x, pos.y, -20});
}

void MarchLionHUDComponent::Hide() {
  HOTFIX(this);
  if (lionHUDFrame) lionHUDFrame->SetActive(false);
}

void MarchLionHUDComponent::Show() {
  HOTFIX(this);
  if (lionHUDFrame) lionHUDFrame->SetActive(true);
}

void MarchLionHUDComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // Stops loading first, so that no part is taken from the pool after the release below.
  load_.Cancel();
  // The head hangs in the frame and is released first, so the frame doesn't return to the pool
  // with a head in it. Clearing each reference makes a second Destroy harmless.
  for (auto* part : {&lionHeadObj, &lionHUDFrame})
    if (SceneObject* taken = std::exchange(*part, nullptr).Get())
      ObjectPool::PoolMgr::Instance()->ReleasePool(taken, PoolType::Entity);
}

}  // namespace KorvGame::Map
