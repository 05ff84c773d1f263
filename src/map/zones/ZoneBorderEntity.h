#pragma once
// A territory's outline on the ground: green for the player's alliance, red for others, white around resource towers.
// It is two bands along the inner side of the border, of which one pulses.

#include "engine/SceneParts.h"
#include "engine/Tween.h"
#include "map/zones/ZoneBorderVO.h"

namespace KorvGame::Map {

// In world units.
struct ZoneConst {
  static constexpr float BorderWidth = 0.25f;
  // Half of each edge, along it.
  static constexpr float kX = CONTransUtil::TileWorldWidth / 2, kY = CONTransUtil::TileWorldHeight / 2;
  static constexpr Vec3 BorderHalfTop{kX, kY}, BorderHalfBottom{-kX, -kY}, BorderHalfLeft{-kX, kY},
      BorderHalfRight{kX, -kY};
  // From a tile's middle to an edge's, in half widths of a tile.
  static constexpr Vec3 BorderOffsetLT{-0.5f, 0.25f}, BorderOffsetLB{-0.5f, -0.25f}, BorderOffsetRT{0.5f, 0.25f},
      BorderOffsetRB{0.5f, -0.25f};
};

// One band: a quad for each edge of the border. One with an AlphaTween pulses, while some of it is on the screen.
class ZoneBorderMesh : public Component {
 public:
  void BuildMesh(const std::vector<ZoneBorderTileData>& borders);
  void SetColor(const Color& color);
  void SetSpeed(float speed);
  void SetAniProgress(float part);

  static void GenerateMesh(Vec3 center, Vec3 half, std::vector<Vec3>& vertices, std::vector<Vec2>& uvs,
                           std::vector<int>& triangles);
  static Vec3 GetOffset(Vec3 half);

  void Prepared() override;
  void Updated() override;

 private:
  void InitOnce();
  bool IsOnScreen() const;

  Ref<AlphaTween> _animation;
  Ref<SceneMesh> _mesh;
  float seconds_ = 0;  // of one pulse at speed 1
};

class ZoneBorderEntity;

class ZoneBorderMeshComponent : public IEntityComponent {
 public:
  explicit ZoneBorderMeshComponent(ZoneBorderEntity* entity);

  void Init() override;
  void Refresh() override;
  void Update() override;
  void Destroy(bool isDestroyData) override;
  void InitBuildMesh();
  void UpdateColor();

 private:
  ZoneBorderMesh* FindBand(const char* node, const char* name) const;
  void CopyDynamicBand();

  Ref<ZoneBorderEntity> _entity;
  Ref<ZoneBorderMesh> _staticBorderMesh, _dynamicBorderMesh;
  std::vector<Ref<ZoneBorderMesh>> _meshes;  // these two, then a tower's copies of the second
  bool _needOtherTwo = false;
};

class ZoneBorderEntity : public Entity::Entity<ZoneBorderVO> {
 public:
  Ref<ZoneBorderMeshComponent> MeshComponent;

  void Create(std::shared_ptr<ZoneBorderVO> vo, LoadComplete loadComplete) override;
  void UpdateEntity(std::shared_ptr<ZoneBorderVO> vo) override;  // claims its tiles anew
  void UpdateZoneColor();
  void Destroy(bool isDestroyData) override;

 protected:
  std::string GetResPath() override;
  void InitEntity() override;
};

}  // namespace KorvGame::Map
