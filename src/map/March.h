#pragma once
// One march on the map: its route on the ground, and its troop, which walks along that by itself.

#include "model/military/MarchRootVO.h"
#include "util/Property.h"

namespace KorvGame::Map {

class FootPrintEntity;
class March;
class MarchExecutorComponent;
class MarchFSMComponent;
class MarchLionHUDComponent;

// The troop: what moves, is tapped, and carries the figures.
class MarchRootEntity : public Entity::Entity<MarchRootVO> {
 public:
  static constexpr float kDepth = -13;

  Ref<MarchFSMComponent> FSMComponent;
  Ref<MarchExecutorComponent> ExecutorComponent;
  Ref<SceneObject> LastTransform;  // its object when that last went back to the pool
  Ref<March> MarchOwner;
  bool IsHidden = false;  // figures that are still loading must know

  void Create(MarchRootVOPtr vo, LoadComplete loadComplete) override;
  void UpdateEntity(MarchRootVOPtr vo) override;
  void Hide() override;
  void Show() override;
  void Destroy(bool isDestroyData) override;
  void UpdateLionHUDPos(Vec3 pos);
  bool IsAction() const;
  void OnAction();
  SceneObject* Holder() const;  // its object, else the last one

 protected:
  std::string GetResPath() override;
  void InitEntity() override;

 private:
  void InitMarchRootComponent();
  Ref<MarchLionHUDComponent> hudComponent;
};

class March : public Bindable {
 public:
  Ref<March> NextNodeMarch;                    // waits, hidden, until this one has fought
  std::shared_ptr<FootPrintEntity> FootPrint;  // these two are none until they have loaded
  std::shared_ptr<MarchRootEntity> MarchRoot;
  MarchRootVOPtr EntityVO;
  KORV_READER(bool, IsShow, isShow_)
  KORV_READER(bool, IsDelayRemove, isDelayRemove_)  // no longer to be found, but still to be seen fighting

  void CreateMarch(MarchRootVOPtr vo, Delegate<void(bool)> complete);
  void WhenLoaded(Delegate<void(bool)> complete);  // at once, when it is
  void UpdateMarch(MarchRootVOPtr vo);
  void Show();
  void Hide();
  void HideLine();
  bool IsAction() const;
  bool IsEntirelyRelease() const;
  bool IsInView() const;
  void DelayRemove();
  void DestroyMarch(bool isRemove);  // without: only what is seen goes, until the next update

  // For the troop's states.
  void EndActionLater();
  void Finish();

 private:
  template <class E>
  void CreateEntity(std::shared_ptr<E> entity, Delegate<void(std::shared_ptr<E>)> complete);
  void CreateTroop();
  void Loaded(bool isWhole);

  std::shared_ptr<Entity::EntityBase> loading_;
  std::vector<Delegate<void(bool)>> waiting_;
  bool isShow_ = false, isDelayRemove_ = false;
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::March, Map::MarchRootEntity;
}
