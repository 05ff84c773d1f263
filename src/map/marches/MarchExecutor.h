#pragma once
// What is seen of a troop: a column of formations, or one gatherer or scout.

#include "map/March.h"

namespace KorvGame::Map {

class MarchExecutor : public Bindable {
 public:
  Ref<SceneObject> ViewObj;  // of those that show one model

  void Init();
  virtual void CreateModel();
  virtual void CreateModelFromResource() { HOTFIX(this); }
  virtual void Show() { HOTFIX(this); }
  virtual void Hide() { HOTFIX(this); }
  virtual void Action() { HOTFIX(this); }  // it has arrived, and fights
  virtual void UpdateExecutor(const MarchRootVOPtr& vo) { HOTFIX(this, vo); }
  virtual void Destroy() { HOTFIX(this); }
};

// A figure that scripts may give a fight of its own; the game makes none.
class ArmyUnit : public Bindable {
 public:
  virtual void Attack(Vec3 attackLocalPosition, Vec3 attackCenter) { HOTFIX(this, attackLocalPosition, attackCenter); }
};

// Chooses the executor by what the march is for.
class MarchExecutorComponent : public IEntityComponent {
 public:
  explicit MarchExecutorComponent(MarchRootEntity* owner);
  void Init() override;
  void Refresh() override { HOTFIX(this); }
  void Update() override { HOTFIX(this); }
  void Destroy(bool isDestroyData) override;
  void UpdateExecutor();
  void Hide();
  void Show();
  void Action();
  void Clear();
  // For scripts that want a call each frame.
  void AddEventHandler();
  void RemoveEventHanlder();
  void Process() { HOTFIX(this); }

 private:
  Ref<MarchRootEntity> EntityOwner;
  std::unique_ptr<MarchExecutor> marchExecutor;
};

}  // namespace KorvGame::Map
