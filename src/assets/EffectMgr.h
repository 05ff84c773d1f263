#pragma once
// Effects are attached to whoever shows them and found there again by their path:
//
//   EffectMgr::Instance()->AddEffect(EffectName::CityClick, floor, {x, y, 0});
//   EffectMgr::Instance()->PlayOnceEffectUI(EffectName::HarvestFood, button, {}, 1.5f);
//
// The plain forms are for the scene, those ending in UI for windows.

#include <string>
#include <vector>

#include "assets/ResourceMgr.h"
#include "util/Singleton.h"

namespace KorvGame {

struct EffectName {
  static constexpr const char* CityClick = "Prefabs/Effect/Scene/City/EF_clikinfloor";
  static constexpr const char* CityUpgrade = "Prefabs/Effect/Scene/City/CityUpgrade";
  static constexpr const char* WishingTreeReady = "Prefabs/Effect/Scene/City/EF_WishingTreeReady";
  static constexpr const char* PveStageNewUnlock = "Prefabs/Effect/Scene/City/EF_newstagelockeffect";
  static constexpr const char* HaveHurtSoldier = "Prefabs/Effect/Scene/City/EF_healspark_1";
  static constexpr const char* BuildIdle = "Prefabs/Effect/Scene/City/BuildIdle";
  static constexpr const char* BuildWork01 = "Prefabs/Effect/Scene/City/BuildWork01";
  static constexpr const char* BuildWork02 = "Prefabs/Effect/Scene/City/BuildWork02";
  static constexpr const char* BuildWork03 = "Prefabs/Effect/Scene/City/BuildWork03";
  static constexpr const char* BuildWork04 = "Prefabs/Effect/Scene/City/BuildWork04";
  static constexpr const char* BuildWork05 = "Prefabs/Effect/Scene/City/BuildWork05";
  static constexpr const char* BuildWork06 = "Prefabs/Effect/Scene/City/BuildWork06";
  static constexpr const char* BuildUnFinished = "Prefabs/Effect/Scene/Map/BuildUnFinished";
  static constexpr const char* BuildWorking = "Prefabs/Effect/Scene/Map/BuildWorking";
  static constexpr const char* DismantlingWorking = "Prefabs/Effect/Scene/Map/DismantingWork";
  static constexpr const char* BattleDefeat2 = "Prefabs/Effect/Scene/Map/BattleDefeat2";
  static constexpr const char* BattleVictory2 = "Prefabs/Effect/Scene/Map/BattleVictory2";
  static constexpr const char* BattleSmoke = "Prefabs/Effect/Scene/Map/EF_battlefire";
  static constexpr const char* BattleFire = "Prefabs/Effect/Scene/Map/EF_fireinhole";
  static constexpr const char* CastleMoved = "Prefabs/Effect/Scene/Map/EF_chuansong";
  static constexpr const char* UI_DailyTask = "Prefabs/Effect/UI/EF_UI_dailytaskeffect";
  static constexpr const char* UI_ItemRound = "Prefabs/Effect/UI/EF_UI_roundeffect";
  static constexpr const char* PveStageClear = "Prefabs/Effect/UI/EF_UI_stagecleareffect";
  static constexpr const char* HarvestFood = "Prefabs/Effect/UI/HarvestFood";
  static constexpr const char* HarvestWood = "Prefabs/Effect/UI/HarvestWood";
  static constexpr const char* HarvestStone = "Prefabs/Effect/UI/HarvestStone";
  static constexpr const char* HarvestIron = "Prefabs/Effect/UI/HarvestIron";
  static constexpr const char* HarvestGold = "Prefabs/Effect/UI/HarvestGold";
  static constexpr const char* GloryLevelUp = "Prefabs/Effect/UI/EF_UI_glorylevelup";
};

class EffectMgr : public SingletonMB<EffectMgr> {
 public:
  using Callback = Delegate<void(SceneObject*)>;

  // One that is there already starts anew at the new place. The callback gets the effect, once it is loaded.
  void AddEffect(const std::string& path, SceneObject* owner, Vec3 position, Callback callback = {});
  void AddEffectUI(const std::string& path, SceneObject* owner, Vec3 position, Callback callback = {});
  // Gone after so many seconds.
  void PlayOnceEffect(const std::string& path, SceneObject* owner, Vec3 position, float time);
  void PlayOnceEffectUI(const std::string& path, SceneObject* owner, Vec3 position, float time);

  void RemoveEffect(const std::string& path, SceneObject* owner);
  void RemoveEffectUI(const std::string& path, SceneObject* owner);
  void RemoveEffect(SceneObject* effect);
  void RemoveEffectUI(SceneObject* effect);
  void RemoveAllEffect();

 private:
  // An effect as it was handed out: once given back, the same object may be somebody else's.
  struct Shown {
    Ref<SceneObject> effect;
    int spawn;
    int start = 0;
  };
  struct Loading {
    Ref<SceneObject> owner;
    std::string path;
    PoolType pool;
    int number;
  };
  void Start(SceneObject* effect, Vec3 position, const Callback& callback, PoolType pool);
  void Add(const std::string& path, SceneObject* owner, Vec3 position, Callback callback, PoolType pool);
  void PlayOnce(const std::string& path, SceneObject* owner, Vec3 position, float time, PoolType pool);
  void Remove(const std::string& path, SceneObject* owner, PoolType pool);
  void Remove(SceneObject* effect, PoolType pool);
  void GiveBack(const Shown& shown, PoolType pool);
  std::vector<Shown>& List(PoolType pool);

  std::vector<Shown> _effectList, _effectUIList;
  std::vector<Loading> _loading;  // what is removed before it was loaded doesn't come
  int _starts = 0;
};

}  // namespace KorvGame
