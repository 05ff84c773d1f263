/*
 * Puts the walls' model for their current level under a node of the building, and swaps it when
 * the level's model changes. Init finds the node and names it after the plot; CheckCityDress
 * compares the wanted model with the one in place and loads only on a difference. OnLoad makes the
 * swap and records the new name. Loads may overlap or end late, so OnLoad checks the record again
 * before it touches anything.
 */
#include "assets/PoolMgr.h"
#include "city/buildings/CityDisplays.h"
#include "config/CityTables.h"
#include "util/ComUtil.h"

namespace KorvGame {

using ObjectPool::PoolMgr;

void CityWallsComponent::Init() {
  HOTFIX(this);
  if (!_entity->Model || !_entity->EntityVO()) return;
  const std::string plot = std::to_string(_entity->EntityVO()->PositionID);
  // One that comes from the pool has its name already.
  _subModel = _entity->Model->Find("SubModel");
  if (!_subModel) _subModel = _entity->Model->Find(plot);
  if (!_subModel) return;
  _subModel->SetName(plot);  // taps find the building by it
  CheckCityDress();
}

void CityWallsComponent::CheckCityDress() {
  HOTFIX(this);
  const std::string model = _entity->EntityVO()->LvData->buildmodel();
  if (!_subModel || model == name) return;
  ResourceMgr::Instance()->LoadAsync("Prefabs/Scene/City/Build/" + model,
                                     {this, [this, model](AssetResource& asset) { OnLoad(asset, model); }});
}

void CityWallsComponent::OnLoad(AssetResource& asset, const std::string& model) {
  HOTFIX(this, asset, model);
  auto* object = asset.resObj.As<SceneObject>();
  // If level 5's model arrives when the record already asks for level 6's, it is dropped; the load
  // for level 6 brings the right one.
  if (!object) return Debuger::LogError("Entity ResLoad Error Path=> {0}", asset.path);
  // The walls may be gone by now, have another model already, or have got this one twice.
  if (!_subModel || model == name || model != _entity->EntityVO()->LvData->buildmodel()) return;
  // The old walls go under their old id, so this has to come before _instanceID is overwritten.
  if (_wallsObj) PoolMgr::Instance()->DestroyPool(_instanceID, _wallsObj.Get(), PoolType::Entity);
  _instanceID = object->InstanceId();
  _wallsObj = PoolMgr::Instance()->InitPool(_instanceID, object, PoolType::Entity);
  ComUtil::AttachIdentity(_subModel.Get(), _wallsObj.Get());
  // Set only after success, so after a failed load the next Refresh tries again.
  name = model;
}

void CityWallsComponent::Refresh() {
  HOTFIX(this);
  if (_entity && _entity->EntityVO()->Type == BuildType::Walls) CheckCityDress();
}

void CityWallsComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  if (_wallsObj) PoolMgr::Instance()->ReleasePool(_instanceID, _wallsObj.Get(), PoolType::Entity);
  // An empty _subModel makes a load that is still under way give up in OnLoad.
  _wallsObj = _subModel = nullptr;
  name.clear();
  CityComponent::Destroy(isDestroyData);
}

}  // namespace KorvGame
