#pragma once
// A tiled ground that follows the camera. It would take the place of MapTerrianComponent, never stand beside it: both
// answer every jump.

#include "assets/ResourceMgr.h"
#include "map/ground/MapMeshUtilExtensions.h"

namespace KorvGame {

class MeshMapComponent : public Component {
 public:
  std::shared_ptr<TextAsset> MapTextAsset;
  TmxMap::Materials DefaultMaterial;  // one a tileset
  TmxMap::Textures MapTexture;
  std::shared_ptr<TmxMap> MainMap;
  std::optional<MeshBlock> CurrentBlock;
  MapMeshUtilExtensions::Meshes MainMapMesh;

  void Settings(Fields& fields) override;
  void Created() override;
  void LateUpdated() override;
  void Destroyed() override;

  void InitializeMapComponent();
  void InitializeMapWithSelfCastleCoordinate(int x, int y);  // builds no mesh
  void UpdateMapMesh();
  void TransmitCoordinate(int x, int y);
  void TransmitCoordinate(int x, int y, const Action& callback);
  void TransmitMainCameraPos(int x, int y);

 private:
  void OnTransmitCoordinate(int x, int y, const Action& callback);
  void LieUnderTheTiles();
  void MoveTo(const MeshBlock& block);

  std::string textPath_;  // as a template names them
  std::vector<std::string> texturePaths_;
};

}  // namespace KorvGame
