// What the displays over a building share.

#include "assets/PoolMgr.h"
#include "city/buildings/CityDisplays.h"
#include "util/BaseCalls.h"
#include "util/ComUtil.h"
#include "util/EnumName.h"

namespace KorvGame {

KORV_BASE_CALL(CityComponent, Refresh)
KORV_BASE_CALL(CityComponent, Update)
KORV_BASE_CALL(CityComponent, Destroy)
KORV_BASE_CALL(CityOverlay, Destroy)

using ObjectPool::PoolMgr;

CityEntityVOPtr CityOverlay::Vo() const {
  HOTFIX(this);
  return _entity ? _entity->EntityVO() : nullptr;
}

void CityOverlay::Hang(Ref<SceneObject>& object, const std::string& path, const char* place, float nearer) {
  HOTFIX(this, object, path, place, nearer);
  // Without the place nothing is loaded and Placed never runs, so a display must cope with its
  // object staying empty.
  if (!_entity->Model || !_entity->Model->Find(place)) return;
  // Points at the subclass's own member, which OnLoad fills and Destroy empties. There is one such
  // pointer, so a display can hang one object only.
  hung_ = &object;
  ResourceMgr::Instance()->LoadAsync(
      path, {this, [this, place, nearer](AssetResource& asset) { OnLoad(asset, place, nearer); }});
}

void CityOverlay::OnLoad(AssetResource& asset, const char* place, float nearer) {
  HOTFIX(this, asset, place, nearer);
  auto* object = asset.resObj.As<SceneObject>();
  if (!object) return Debuger::LogError("Entity ResLoad Error Path=> {0}", asset.path);
  // The load may end after Destroy, or once the record or model has gone; nothing has been taken
  // from the pool yet, so leaving here owes nothing back.
  if (isOver_ || !Vo() || !_entity->Model) return;
  _instanceID = object->InstanceId();
  *hung_ = PoolMgr::Instance()->InitPool(_instanceID, object, PoolType::Entity);
  ComUtil::AttachIdentity(_entity->Model->Find(place), hung_->Get());
  (*hung_)->SetLocalPosition({0, 0, -nearer});
  // Comes last, since the subclass looks up its parts through hung_.
  Placed();
}

void CityOverlay::LogMissing(std::string_view what) const {
  HOTFIX(this, what);
  Debuger::LogError("CityEntity ID {0} Not Find {1}", EnumName(Vo()->Type), what);
}

SceneObject* CityOverlay::Part(std::string_view path, std::string_view name) const {
  HOTFIX(this, path, name);
  SceneObject* part = (*hung_)->Find(path);
  if (!part) LogMissing(name);
  return part;
}

void CityOverlay::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  isOver_ = true;
  // Returned under the same id it was taken with. Subclasses stop their timers and wiggles before
  // calling this, while the object is still there.
  if (hung_ && *hung_) PoolMgr::Instance()->ReleasePool(_instanceID, hung_->Get(), PoolType::Entity);
  if (hung_) *hung_ = nullptr;
  CityComponent::Destroy(isDestroyData);
}

}  // namespace KorvGame
