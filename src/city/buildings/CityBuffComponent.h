#pragma once

#include "city/buildings/CityDisplays.h"

namespace KorvGame {

class BuffMgr;

// Boosts that work on this building alone, with their effects.
class CityBuffComponent : public CityComponent {
 public:
  using CityComponent::CityComponent;
  void Init() override;
  void Destroy(bool isDestroyData) override;

  std::shared_ptr<BuffMgr> CityBuff;
};

}  // namespace KorvGame
