/*
 * Puts one pooled model at a time before a camera that draws on a texture. Init makes the camera
 * object once and leaves it off; StartRender turns it on and loads a model, Show places the model,
 * and EndRender gives it back and turns the object off. Loads finish later, so ticket_ decides
 * whether a model is still wanted when it arrives. While modalObj is set StartRender refuses, so a
 * shown model needs its EndRender before the next start.
 */
#include "ui/RenderTextureCamera.h"

#include "assets/PoolMgr.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"

namespace KorvGame {
namespace {

constexpr Vec3 kFarAway{-9000, -9000};

// Where models of the world map stand before the camera, by the beginnings of their names.
struct Pose {
  std::string_view prefix;
  Vec3 position, rotation;
};
// The first prefix that fits is taken; none of these begins another, so their order is free.
constexpr Pose kPoses[] = {
    {"dilong", {-0.03f, -0.02f, -0.14f}, {38.7f, -45.16f, -5.26f}},
    {"banrenma", {0.12f, 0.16f, -0.36f}, {19, 70.1f, -0.34f}},
    {"lang", {0.07f, 0.12f, -0.61f}, {27.05f, 93.25f, 13.35f}},
    {"shawang", {0.03f, 0.24f, -0.46f}, {-4.8f, -1.36f, -0.14f}},
    {"shizi", {0.09f, 0.14f, -0.18f}, {25.4f, 82.76f, -18.8f}},
    {"shujing", {-0.03f, 0.09f, -0.67f}, {2.8f, -15.6f, 1.07f}},
    {"xiongzhanshi", {0.06f, 0.19f, -0.61f}, {24.38f, 67.9f, 9.65f}},
};
constexpr Vec3 kOtherPosition{0.02f, 0.229f, 0};  // of models that don't come from the map

void Missing(const std::string& path) {
  Debuger::LogError("Entity ResLoad Error" + path);
}

}  // namespace

KORV_COMPONENT(RenderTextureCamera)

void RenderTextureCamera::Init() {
  HOTFIX();
  if (instance_) return EndRender();  // of an earlier login
  SceneObject* asset = ResourceMgr::Instance()->Load<SceneObject>(PrefabPath);
  if (!asset) return Missing(PrefabPath);
  SceneObject* object = asset->Copy();
  object->SetName("RenderTextureCamera");
  camera_ = object->Get<Camera>();
  Check();
  object->SetActive(false);
}

void RenderTextureCamera::Created() {
  HOTFIX(this);
  instance_ = this;
  modelBind = Object()->Child(0);
  Object()->SetLocalPosition(kFarAway);
  // A later Init finds instance_ and uses it again, so the object has to outlive scene changes.
  Object()->KeepAcrossScenes();
}

void RenderTextureCamera::Check() {
  HOTFIX();
  // A camera that has its target needs nothing more, so StartRender can call this each time, and a
  // load that failed is tried again.
  if (!camera_ || camera_->Target()) return;
  // Drawn here, so no package holds it.
  ResourceMgr::Instance()->LoadAsync<Texture>(RTPath, LoadType::Resources, [](AssetResource& asset) {
    const auto picture = asset.resObj.As<Texture>();
    if (!picture) return Missing(RTPath);
    if (camera_) camera_->SetTarget(picture);
  });
}

bool RenderTextureCamera::StartRender(const std::string& path) {
  HOTFIX(path);
  Check();
  RenderTextureCamera* self = Instance();
  // modalObj is still empty while a model loads, so a second start is accepted then: with tickets
  // 1 and 2 under way, only the load that carries 2 is shown.
  if (!self || self->modalObj) return false;
  self->Reset();
  const int ticket = ++self->ticket_;
  ResourceMgr::Instance()->LoadAsync(path, {self, [self, ticket](AssetResource& asset) {
                                              if (ticket != self->ticket_) return;
                                              SceneObject* model = asset.resObj.As<SceneObject>();
                                              model ? self->Show(model) : Missing(asset.path);
                                            }});
  return true;
}

void RenderTextureCamera::Show(SceneObject* asset) {
  HOTFIX(this, asset);
  SceneObject* model = ObjectPool::PoolMgr::Instance()->InitPool(asset, PoolType::Entity);
  modalObj = model;
  ComUtil::AttachIdentity(modelBind.Get(), model);
  // Models without this tag share one fixed place. A map model that fits no row of kPoses keeps
  // the place it got when attached.
  if (model->Tag() != "MapEntity3D") return model->SetLocalPosition(kOtherPosition);
  for (const Pose& pose : kPoses) {
    if (!model->Name().starts_with(pose.prefix)) continue;
    model->SetLocalPosition(pose.position);
    model->SetLocalRotation(pose.rotation);
    shadow_ = model->Find("shadow");
    if (shadow_) shadow_->SetActive(false);
    return;
  }
}

void RenderTextureCamera::Reset() {
  HOTFIX(this);
  Object()->SetActive(true);
}

void RenderTextureCamera::EndRender() {
  HOTFIX();
  RenderTextureCamera* self = Instance();
  if (!self) return;
  // Makes a load that is still under way miss its ticket; otherwise its model would turn up after
  // the window's end.
  ++self->ticket_;
  self->Release();
  self->Object()->SetActive(false);
}

void RenderTextureCamera::Release() {
  HOTFIX(this);
  // Has to happen before the release, since the pool may hand out this same model again.
  if (shadow_) shadow_->SetActive(true);  // the map's next monster has one
  shadow_ = nullptr;
  if (modalObj) ObjectPool::PoolMgr::Instance()->ReleasePool(modalObj.Get(), PoolType::Entity);
  modalObj = nullptr;
}

}  // namespace KorvGame
