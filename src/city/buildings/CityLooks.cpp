// Parts of a building's model that come and go with what it does.

#include "city/buildings/CityDisplays.h"

namespace KorvGame {

void CityProductComponent::Init() {
  HOTFIX(this);
  if (!_entity->EntityVO() || !_entity->Model) return;
  _productObj = _entity->Model->Find("ProductState");
  // Sets the part from the record at once, as a model may arrive with it switched either way.
  UpdateProductState(_entity->EntityVO()->State == CityState::Product);
}

void CityProductComponent::UpdateProductState(bool isProduct) {
  HOTFIX(this, isProduct);
  // A model without a ProductState part leaves this empty, and the call does nothing.
  if (_productObj) _productObj->SetActive(isProduct);
}

void CityProductComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  _productObj = nullptr;
  CityComponent::Destroy(isDestroyData);
}

void CityResComponent::Init() {
  HOTFIX(this);
  if (!_entity->EntityVO() || !_entity->Model) return;
  _normalObj = _entity->Model->Find("Normal");
  _harvestObj = _entity->Model->Find("Harvest");
  UpdateResState(_entity->EntityVO()->State == CityState::Harvest);
}

void CityResComponent::UpdateResState(bool isHarvest) {
  HOTFIX(this, isHarvest);
  // The two pictures replace each other, so a model that lacks one is left alone; otherwise hiding
  // the other could leave the building with no picture.
  if (!_normalObj || !_harvestObj) return;
  _normalObj->SetActive(!isHarvest);
  _harvestObj->SetActive(isHarvest);
}

void CityResComponent::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // The parts belong to the model, so they are only let go here, not released.
  _normalObj = _harvestObj = nullptr;
  CityComponent::Destroy(isDestroyData);
}

}  // namespace KorvGame
