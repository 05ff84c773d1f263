#pragma once
// What stands in a scene for something that the server knows: its record, its visual, which is loaded by path, and
// components that come and go with the visual.

#include <memory>

#include "assets/ResourceMgr.h"
#include "util/Hotfix.h"
#include "util/OrderedMap.h"

namespace KorvGame::Entity {

class IEntityVO : public Bindable {
 public:
  virtual int ServerID() const;
  virtual void SetServerID(int id);
  virtual int ConfigID() const;  // of its row in the tables
  virtual void SetConfigID(int id);

 private:
  int _serverID = 0, _configID = 0;
};

class IEntityComponent : public Bindable {
 public:
  virtual void Init() = 0;     // the visual is there
  virtual void Refresh() = 0;  // the record is a new one
  virtual void Update() = 0;   // for those that join TimeDataMgr's OnUpdateEvent in Init, and leave it in Destroy
  // Gives back what belongs to the scene; with the data, forgets the entity too. Without, a later update of the entity
  // makes new components.
  virtual void Destroy(bool isDestroyData) = 0;
};

// All of an entity but its record.
class EntityBase : public Bindable {
 public:
  Ref<SceneObject> EntityObj;  // none before it is loaded and after Destroy
  int InstanceID = 0;          // of the asset that it is an instance of
  bool IsUsePool = false;

  // By the type that AddComponent named.
  template <class C>
  C* GetComponent() const {
    const auto* found = components_.Find(&kTypeTag<C>);
    return found ? static_cast<C*>(found->get()) : nullptr;
  }
  template <class C>
  void RemoveComponent() {
    RemoveComponent(&kTypeTag<C>);
  }

  virtual void RefreshComponent();
  virtual void Hide();
  virtual void Show();
  // Without the data, UpdateEntity shows the entity again.
  virtual void Destroy(bool isDestroyData);

  // Whoever ends something may be running inside it: it stays in memory until the next frame is over.
  static void KeepForNow(std::shared_ptr<void> ended);

 protected:
  virtual std::string GetResPath() = 0;
  virtual void InitEntity() = 0;  // puts the new visual in its place, and adds the components
  virtual void StartEntity();     // they have all had their Init
  virtual void DestroyAllComponent(bool isDestroyData);
  void InitComponent();

  // AddComponent<CityTipComponent>(std::make_unique<TavernTipComponent>(this))
  template <class C>
  C* AddComponent(std::unique_ptr<std::type_identity_t<C>> component) {
    C* added = component.get();
    AddComponent(&kTypeTag<C>, std::move(component));
    return added;
  }

  void Load();
  void Renew();  // shows the new record
  Delegate<void(bool)> loadComplete_;

 private:
  using Components = OrderedMap<const TypeTag*, std::shared_ptr<IEntityComponent>>;
  void AddComponent(const TypeTag* type, std::shared_ptr<IEntityComponent> component);
  void RemoveComponent(const TypeTag* type);
  void ForComponents(void (IEntityComponent::*step)());
  void Loaded(AssetResource& asset);
  void Build();

  Asset asset_;
  int ticket_ = 0;  // a load, or a visual in the making, that has an older one is no longer wanted
  Components components_;
};

template <class T>
class IEntity {
 public:
  virtual ~IEntity() = default;
  virtual const std::shared_ptr<T>& EntityVO() const = 0;
  virtual void SetEntityVO(std::shared_ptr<T> vo) = 0;
};

// T: the record.
template <class T>
class Entity : public EntityBase, public IEntity<T> {
 public:
  using LoadComplete = Delegate<void(bool)>;

  const std::shared_ptr<T>& EntityVO() const override {
    HOTFIX(this);
    return entityVO_;
  }
  void SetEntityVO(std::shared_ptr<T> vo) override {
    HOTFIX(this, vo);
    entityVO_ = std::move(vo);
  }

  // Each kind calls the one below.
  virtual void Create(std::shared_ptr<T> vo, LoadComplete loadComplete) = 0;
  virtual void UpdateEntity(std::shared_ptr<T> vo) {
    HOTFIX(this, vo);
    SetEntityVO(std::move(vo));
    Renew();
  }
  void Destroy(bool isDestroyData) override {
    HOTFIX(this, isDestroyData);
    EntityBase::Destroy(isDestroyData);
    if (isDestroyData) entityVO_ = nullptr;
  }

 protected:
  // The callback hears whether the visual could be loaded, perhaps before this returns.
  void Create(std::shared_ptr<T> vo, bool isUsePool, LoadComplete loadComplete) {
    HOTFIX(this, vo, isUsePool, loadComplete);
    SetEntityVO(std::move(vo));
    IsUsePool = isUsePool;
    loadComplete_ = std::move(loadComplete);
    Load();
  }

 private:
  std::shared_ptr<T> entityVO_;
};

}  // namespace KorvGame::Entity

namespace KorvGame {
using Entity::IEntityComponent;
using Entity::IEntityVO;
}  // namespace KorvGame
