/*
 * Shows pooled effects as children of an owner and gives them back to their pool. Add restarts a
 * child of the same name or loads the resource first; both ways end in Start, which records what
 * is shown, in one list for the UI pool and one for the rest. The spawn number in a record tells
 * one use of a pooled object from another, and the start number tells one showing from the next.
 * Removals end in GiveBack, which compares the spawn number before it releases anything.
 */
#include "assets/EffectMgr.h"

#include "assets/PoolMgr.h"
#include "util/Debuger.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {
namespace {

using ObjectPool::PoolMgr;

// Under its owner an effect wears the last part of its path.
std::string NameOf(std::string path) {
  // Effects/Fire/Hit gives Hit, but a path with a slash at its end loses all its slashes:
  // Effects/Fire/ gives EffectsFire.
  if (path.ends_with('/'))
    std::erase(path, '/');
  else
    path.erase(0, path.rfind('/') + 1);
  return path;
}

// The owner itself never counts as its effect; otherwise it would be moved, restarted or released
// to the pool in place of a child.
SceneObject* FindUnder(SceneObject* owner, const std::string& path) {
  SceneObject* found = owner ? owner->Find(NameOf(path)) : nullptr;
  return found == owner ? nullptr : found;
}

}  // namespace

void EffectMgr::Add(const std::string& path, SceneObject* owner, Vec3 position, Callback callback, PoolType pool) {
  HOTFIX(this, path, owner, position, callback, pool);
  if (SceneObject* there = FindUnder(owner, path)) return Start(there, position, callback, pool);
  static int number = 0;
  // Recorded before the load is asked for, so that the callback finds its entry even if it is
  // called at once.
  _loading.push_back({owner, path, pool, ++number});
  // The number is copied into the callback because a static isn't captured: read later, it would
  // be that of the newest request. The owner is held through a Ref, as it may be gone when the
  // load ends.
  const auto loaded = [=, this, holder = Ref(owner), load = number](AssetResource& asset) {
    // The entry goes first, so a failed load or a lost owner leaves none behind. If there was
    // none, the request was withdrawn and the result is ignored.
    if (!std::erase_if(_loading, [&](const Loading& other) { return other.number == load; })) return;  // removed
    SceneObject* found = asset.resObj.As<SceneObject>();
    if (!found) return Debuger::LogError("Effect ResLoad Error Path=>" + path);
    if (!holder || holder->IsDoomed()) return;
    SceneObject* effect = FindUnder(holder.Get(), path);  // there already, when it was asked for twice meanwhile
    if (!effect) {
      effect = PoolMgr::Instance()->InitPool(found, pool);
      // This name is how FindUnder finds the effect again for a restart or a removal.
      effect->SetName(NameOf(path));
      effect->SetParent(holder.Get());
      effect->SetLocalScale({1, 1, 1});
    }
    Start(effect, position, callback, pool);
  };
  ResourceMgr::Instance()->LoadAsync(path, {this, loaded});
}

void EffectMgr::Start(SceneObject* effect, Vec3 position, const Callback& callback, PoolType pool) {
  HOTFIX(this, effect, position, callback, pool);
  effect->SetLocalPosition(position);
  // Off and on again, so that an effect that is already showing begins anew.
  effect->SetActive(false);
  effect->SetActive(true);
  const int spawn = PoolMgr::Instance()->SpawnNumber(effect, pool);
  // A restart replaces the record of the same use, so an effect is listed once, under its latest
  // start number.
  std::erase_if(List(pool), [&](const Shown& other) { return other.spawn == spawn; });
  List(pool).push_back({effect, spawn, ++_starts});
  // Comes last because PlayOnce reads _starts in its callback and must find the number of this
  // very start.
  if (callback) callback(effect);
}

// Started again meanwhile, it stays as long as the last start says.
void EffectMgr::PlayOnce(const std::string& path, SceneObject* owner, Vec3 position, float time, PoolType pool) {
  HOTFIX(this, path, owner, position, time, pool);
  const auto started = [=, this](SceneObject*) {
    // The time runs from the start, not from the request, so loading doesn't shorten it. If start
    // 7 is to last 2 seconds and start 8 follows after 1, the first timer finds no record with 7
    // and the effect stays until the second one ends.
    TimeDataMgr::Instance()->DelayedExecute(time, {this, [=, this, start = _starts] {
                                                     // Goes through a copy, since GiveBack erases from
                                                     // the list.
                                                     for (const Shown& shown : std::vector(List(pool)))
                                                       if (shown.start == start) GiveBack(shown, pool);
                                                   }});
  };
  Add(path, owner, position, {this, started}, pool);
}

void EffectMgr::Remove(const std::string& path, SceneObject* owner, PoolType pool) {
  HOTFIX(this, path, owner, pool);
  // Waiting requests must match in the whole path, while the effect already shown is found by its
  // name under the owner.
  std::erase_if(_loading, [&](const Loading& l) { return l.owner == owner && l.path == path && l.pool == pool; });
  Remove(FindUnder(owner, path), pool);
}

void EffectMgr::Remove(SceneObject* effect, PoolType pool) {
  HOTFIX(this, effect, pool);
  if (effect) GiveBack({effect, PoolMgr::Instance()->SpawnNumber(effect, pool)}, pool);
}

// The record must not be a reference into the list, because the erasing here moves or destroys the
// elements. Records whose effect no longer exists are dropped along the way.
void EffectMgr::GiveBack(const Shown& shown, PoolType pool) {
  HOTFIX(this, shown, pool);
  std::erase_if(List(pool), [&](const Shown& other) { return !other.effect || other.spawn == shown.spawn; });
  SceneObject* effect = shown.effect.Get();
  // With another spawn number the object is in a different use by now, and an old record must not
  // take it away.
  if (effect && shown.spawn == PoolMgr::Instance()->SpawnNumber(effect, pool))
    PoolMgr::Instance()->ReleasePool(effect, pool);
}

std::vector<EffectMgr::Shown>& EffectMgr::List(PoolType pool) {
  HOTFIX(this, pool);
  return pool == PoolType::UI ? _effectUIList : _effectList;
}

void EffectMgr::RemoveAllEffect() {
  HOTFIX(this);
  // Loads still under way find no entry when they end and show nothing.
  _loading.clear();
  // Each list is emptied before the walk, so GiveBack erases from the new list and not from the
  // one being walked.
  for (PoolType pool : {PoolType::Effect, PoolType::UI})
    for (const Shown& shown : std::exchange(List(pool), {})) GiveBack(shown, pool);
}

// ---- the two forms ----

void EffectMgr::AddEffect(const std::string& path, SceneObject* owner, Vec3 position, Callback callback) {
  HOTFIX(this, path, owner, position, callback);
  Add(path, owner, position, std::move(callback), PoolType::Effect);
}
void EffectMgr::AddEffectUI(const std::string& path, SceneObject* owner, Vec3 position, Callback callback) {
  HOTFIX(this, path, owner, position, callback);
  Add(path, owner, position, std::move(callback), PoolType::UI);
}
void EffectMgr::PlayOnceEffect(const std::string& path, SceneObject* owner, Vec3 position, float time) {
  HOTFIX(this, path, owner, position, time);
  PlayOnce(path, owner, position, time, PoolType::Effect);
}
void EffectMgr::PlayOnceEffectUI(const std::string& path, SceneObject* owner, Vec3 position, float time) {
  HOTFIX(this, path, owner, position, time);
  PlayOnce(path, owner, position, time, PoolType::UI);
}
void EffectMgr::RemoveEffect(const std::string& path, SceneObject* owner) {
  HOTFIX(this, path, owner);
  Remove(path, owner, PoolType::Effect);
}
// Must be the same form that added the effect: the pool is part of the match for waiting requests
// and selects the list and the pool it returns to.
void EffectMgr::RemoveEffectUI(const std::string& path, SceneObject* owner) {
  HOTFIX(this, path, owner);
  Remove(path, owner, PoolType::UI);
}
void EffectMgr::RemoveEffect(SceneObject* effect) {
  HOTFIX(this, effect);
  Remove(effect, PoolType::Effect);
}
// Takes away only this object; requests that are still loading for its owner go on.
void EffectMgr::RemoveEffectUI(SceneObject* effect) {
  HOTFIX(this, effect);
  Remove(effect, PoolType::UI);
}

}  // namespace KorvGame
