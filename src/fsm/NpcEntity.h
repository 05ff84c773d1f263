#pragma once
// Figures that walk along with a march, and what moves their models.

#include "fsm/Entity.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {
namespace Map {
class MarchRootVO;  // the record of a march's line
}
namespace Engine {
class ModelAnimator;
}
}  // namespace KorvGame

namespace KorvGame::Entity {

class NpcEntity : public Entity<Map::MarchRootVO> {};

class NpcEntityVO : public IEntityVO {};

// Beside a figure's animator: a model that was switched off has forgotten its clip.
class NpcAniMonoBinding : public Component {
 public:
  static NpcAniMonoBinding* Get(SceneObject* model);  // added when there is none
  // Whatever plays clips on an MAnimator and does so anew in Refresh.
  template <class Controller>
  void AddBinding(Controller* ctrl) {
    HOTFIX(this, ctrl);
    if (ctrl && ctrl->MAnimator) controllers_.Set(&kTypeTag<Controller>, ctrl);
  }
  void End();  // the figure has no more use for it
  void Enabled() override;

 private:
  OrderedMap<const TypeTag*, Ref<IEntityComponent>> controllers_;
};

// Plays the walking clip for a figure's direction.
class NpcAnimationController : public IEntityComponent {
 public:
  explicit NpcAnimationController(NpcEntity* entity);
  Ref<Engine::ModelAnimator> MAnimator;  // none for models that have no clips
  Vec2 TileDir;

  void ChangeAnimState();
  void Init() override;
  void Refresh() override;
  void Update() override;
  void Destroy(bool isDestroyData) override;

 private:
  Ref<NpcEntity> entity_;
  Ref<NpcAniMonoBinding> binding_;
  std::string clipName_;
};

// Patterns for components that have something to do in every frame.
class NpcTickingComponent : public IEntityComponent {
 public:
  explicit NpcTickingComponent(NpcEntity* entity) : entity_(entity) { HOTFIX_CONSTRUCTED(this, entity); }
  void Init() override;
  void Refresh() override;
  void Update() override;
  void Destroy(bool isDestroyData) override;

 protected:
  Ref<NpcEntity> entity_;
};
template <class T>
class NpcAIComponent : public NpcTickingComponent {
  using NpcTickingComponent::NpcTickingComponent;
};
template <class T>
class NpcMoveComponent : public NpcTickingComponent {
  using NpcTickingComponent::NpcTickingComponent;
};

}  // namespace KorvGame::Entity

namespace KorvGame {
using Entity::NpcAnimationController;
using Entity::NpcAniMonoBinding;
using Entity::NpcEntity;
}  // namespace KorvGame
