#pragma once

#include "core/Proxy.h"
#include "protocol/MapFeatures.pb.h"

namespace KorvGame {

namespace PB::Proto {
class SpyMagicOreResp;
}

// Asks where the alliance lives, for the small map, and where magic mines are at work.
class WorldMapProxy : public BaseProxy<WorldMapProxy> {
 public:
  using Position = PB::Proto::Position;
  void OnRegister() override;
  void SendQueryWorldMapInfoReq();
  void SendSpyMagicOreReq(bool isSpy);  // false only fetches what earlier searches found

 private:
  void HandleQueryWorldMapInfoResp(const PB::Proto::WorldMapInfoResp& resp);
  void HandleSpyMagicOreResp(const PB::Proto::SpyMagicOreResp& resp);
};

}  // namespace KorvGame
