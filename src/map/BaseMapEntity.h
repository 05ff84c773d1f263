#pragma once
// A thing of the server's as it stands in the map's scene: its model, the tiles that it covers, and what a tap does.

#include "fsm/Entity.h"
#include "model/map/MapEntityVO.h"

namespace KorvGame::Map {

// Takes the taps on a thing's tiles.
class IEntityClick : public IEntityComponent {
 public:
  virtual void OnClick(const TileDataPtr& tileData) = 0;
};

// What can be tapped on the map.
struct IMapEntity {
  Ref<IEntityClick> LogicComponent;  // none without a model
};

class BaseMapEntity : public Entity::Entity<BaseMapBuildVO>, public IMapEntity {
 public:
  using VOPtr = std::shared_ptr<BaseMapBuildVO>;

  void Create(VOPtr vo, LoadComplete loadComplete) override;
  void UpdateEntity(VOPtr vo) override;  // with another model, when the record calls for one
  void Destroy(bool isDestroyData) override;

  // Writes a new record over its tiles, and puts the model there.
  virtual TileDataPtr UpdateTileData();
  // It remembers which tiles it wrote, and never clears one that another thing has taken since.
  void SetFootprint(TileDataPtr data, Vec2 origin);
  void MoveFootprint(Vec2 origin);  // before the record that says so
  void ClearFootprint();

  SceneObject* Node(std::string_view path) const;  // of its model; may be none
  bool Is3D() const;                               // a model that can turn, fight and die

 protected:
  std::string GetResPath() override;
  void InitObjTransform();  // names the new model, and hangs it into the map

 private:
  void LeaveTiles();

  TileDataPtr tileData_;
  Vec2 origin_;
  int range_ = 0, writtenID_ = 0;
  std::string modelPath_;
};

// The entity of one kind of record.
template <class VO>
class MapEntityOf : public BaseMapEntity {
 public:
  using Record = VO;

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Woverloaded-virtual"
  // None for a record of another kind. A template, since an override could not change the result's type.
  template <class V = VO>
  std::shared_ptr<V> EntityVO() const {
    HOTFIX(this);
    return std::dynamic_pointer_cast<V>(BaseMapEntity::EntityVO());
  }
#pragma GCC diagnostic pop
};

// What scripts call as base.MapComponent, whatever the entity.
class AnyMapComponent {
 public:
  virtual void LetGo(bool isDestroyData) = 0;

 protected:
  ~AnyMapComponent() = default;
};

// A component of such an entity, with nothing to do where it doesn't say otherwise.
template <class Owner, class Base = IEntityComponent>
class MapComponent : public Base, public AnyMapComponent {
 public:
  explicit MapComponent(Owner* owner) : EntityOwner(owner) { HOTFIX_CONSTRUCTED(this, owner); }

  Ref<Owner> EntityOwner;

  void Init() override { HOTFIX(this); }
  void Refresh() override { HOTFIX(this); }
  void Update() override { HOTFIX(this); }
  void Destroy(bool isDestroyData) override {
    HOTFIX(this, isDestroyData);
    if (isDestroyData) EntityOwner = nullptr;
  }
  void LetGo(bool isDestroyData) final {
    HOTFIX(this, isDestroyData);
    MapComponent::Destroy(isDestroyData);
  }

 protected:
  std::shared_ptr<typename Owner::Record> VO() const {
    HOTFIX(this);
    return EntityOwner ? EntityOwner->EntityVO() : nullptr;
  }
};

// Whether a tap on that tile is meant for that record. It is logged when one of them is missing.
bool IsTapOn(const TileDataPtr& tileData, const BaseMapBuildVO* vo, const char* kind = "building");

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::BaseMapEntity;
}
