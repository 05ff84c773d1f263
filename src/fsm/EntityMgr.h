/*
 * Keeps two tables under the same ids: entities ready for use, and loads still under way with the
 * callbacks that wait for them. CreateEntity updates what it finds or starts a load; Loaded moves
 * the finished entity across through AddEntity and then runs the callbacks. DestroyEntity looks in
 * both tables, so a load can be called off by its id. Loops run over a copy of the dictionary,
 * because calls into entities may change it.
 */
#pragma once
// Entities by the server's number for them. One is found here once its visual has loaded.

#include <map>
#include <vector>

#include "fsm/Entity.h"
#include "util/Debuger.h"

namespace KorvGame::Entity {

// T: the entity, U: its record.
template <class T, class U>
class EntityMgr {
 public:
  using LoadComplete = Delegate<void(bool, T*)>;
  using Dict = OrderedMap<int, std::shared_ptr<T>>;

  const Dict& EntityDict() const {
    HOTFIX(this);
    return entityDict_;
  }

  // A thing that is known, or is being loaded, takes the new record.
  void CreateEntity(std::shared_ptr<U> vo, LoadComplete loadComplete = {}) {
    HOTFIX(this, vo, loadComplete);
    if (!vo) return Debuger::LogError("CreateEntity Error! EntityVO Is Null");
    const int id = vo->ServerID();
    if (const std::shared_ptr<T> stored = entityDict_.Get(id)) {
      stored->UpdateEntity(std::move(vo));
      return loadComplete(true, stored.get());
    }
    // The first call for an id makes this entry and later ones find it. Two calls for id 7 during
    // its load thus share one Create: the second queues its callback and hands over its record.
    Loading& loading = loading_[id];
    loading.loadComplete.push_back(std::move(loadComplete));
    if (const std::shared_ptr<T> entity = loading.entity) return entity->UpdateEntity(std::move(vo));
    // Stored before Create runs, so that Loaded finds it even if called from within Create. The
    // local pointer keeps the entity alive should Loaded take the entry out meanwhile.
    const std::shared_ptr<T> entity = loading.entity = std::make_shared<T>();
    entity->Create(std::move(vo), {entity.get(), [this, id](bool loaded) { Loaded(id, loaded); }});
  }

  void AddEntity(std::shared_ptr<T> entity) {
    HOTFIX(this, entity);
    if (!entity || !entity->EntityVO()) return;
    const int id = entity->EntityVO()->ServerID();
    // A different entity under this id, or a load still running for it, has to go first. Adding
    // the stored one again destroys nothing.
    if (GetEntity(id) != entity.get()) DestroyEntity(id);
    entityDict_.Set(id, std::move(entity));
  }

  T* GetEntity(int id) const {
    HOTFIX(this, id);
    return entityDict_.Get(id).get();
  }

  bool UpdateOneEntity(int id, std::shared_ptr<U> vo) {
    HOTFIX(this, id, vo);
    const std::shared_ptr<T> entity = entityDict_.Get(id);
    if (entity) entity->UpdateEntity(std::move(vo));
    return bool(entity);
  }
  void UpdateAllEntity(const std::shared_ptr<U>& vo) {
    HOTFIX(this, vo);
    for (auto& [id, entity] : Dict(entityDict_))
      if (GetEntity(id) == entity.get()) entity->UpdateEntity(vo);  // an earlier one may have destroyed it
  }
  void ForceRefreshComponent() {
    HOTFIX(this);
    for (auto& [id, entity] : Dict(entityDict_)) entity->RefreshComponent();
  }

  // Also of one that is still being loaded: it will not appear.
  bool DestroyEntity(int id) {
    HOTFIX(this, id);
    std::shared_ptr<T> entity = entityDict_.Get(id);
    // Callbacks waiting in the entry are dropped with it, uncalled.
    if (auto loading = loading_.extract(id)) entity = loading.mapped().entity;
    if (!entity) return false;
    EntityBase::KeepForNow(entity);
    entity->Destroy(true);
    // Destroy may have led to another entity being stored under this id, which must stay.
    if (GetEntity(id) == entity.get()) entityDict_.Remove(id);
    return true;
  }
  bool DestroyEntity(T* entity) {
    HOTFIX(this, entity);
    return entity && entity->EntityVO() && DestroyEntity(entity->EntityVO()->ServerID());
  }
  void DestroyAll() {
    HOTFIX(this);
    for (auto& [id, entity] : Dict(entityDict_)) DestroyEntity(id);
    while (!loading_.empty()) DestroyEntity(loading_.begin()->first);
    entityDict_.Clear();
  }

 private:
  struct Loading {
    std::shared_ptr<T> entity;
    std::vector<LoadComplete> loadComplete;
  };
  void Loaded(int id, bool loaded) {
    HOTFIX(this, id, loaded);
    // Taken out before AddEntity, which calls DestroyEntity for an id not yet in the dictionary:
    // that would find this very load and destroy the entity just finished. No entry means the load
    // was called off.
    const auto done = loading_.extract(id);
    if (!done) return;
    const std::shared_ptr<T> entity = done.mapped().entity;
    EntityBase::KeepForNow(entity);
    if (loaded)
      AddEntity(entity);
    else
      Debuger::LogError("CreateEntity Error!");
    for (const LoadComplete& loadComplete : done.mapped().loadComplete) loadComplete(loaded, entity.get());
  }

  Dict entityDict_;
  std::map<int, Loading> loading_;
};

}  // namespace KorvGame::Entity

namespace KorvGame {
using Entity::EntityMgr;
}  // namespace KorvGame
