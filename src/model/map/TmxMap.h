#pragma once
// A tiled ground with what it is drawn with. The kingdom's scene has none: its ground is one colour.

#include <map>
#include <memory>

#include "engine/SceneParts.h"
#include "model/map/TmxDocument.h"

namespace KorvGame {

class TmxMap : public TmxDocument {
 public:
  using Textures = std::vector<std::shared_ptr<Texture>>;
  using Materials = std::vector<std::string>;  // a shader's name: "" or "grey"

  explicit TmxMap(TmxDocument document);
  TmxMap(const std::string& xmlString, bool init);  // only reads it; what is no map gives one without tiles
  TmxMap(const std::string& xmlString, Textures texture2D, Materials defaultMaterial, SceneObject* parent);

  Textures MapTexture;  // one a tileset
  Materials DefaultMaterial;
  Ref<SceneObject> Parent;
  std::map<int, Rect> TileRects;               // by picture; pixels from the texture's lower left corner
  std::vector<Ref<SceneObject>> LayerObjects;  // by layer, then by tileset

  void Init(Textures texture2D, Materials defaultMaterial, SceneObject* parent);
  TmxMap& AttachTexture(Textures textures);
  TmxMap& AttachDefaultMaterial(Materials materials);
  TmxMap& AttachParent(SceneObject* parent);
  void BuildTiles();
  std::string ToString() const;
};

}  // namespace KorvGame
