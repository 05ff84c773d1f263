/*
 * Loads the city scene, the main panel and the building models through ResourceMgr. Every loader
 * ends in Load, which tells its callback whether the asset came; the building loader counts those
 * answers to report progress.
 */
#include "city/CitySceneLoadMgr.h"

#include "assets/ResourceMgr.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "start/FromAbove.h"

namespace KorvGame {

KORV_FILLS(CitySceneLoadMgr, InitCityScene)
KORV_FILLS(CitySceneLoadMgr, InitCityBuild)
KORV_FILLS(CitySceneLoadMgr, InitMainUI)

void CitySceneLoadMgr::Load(const std::string& path, Delegate<void(bool)> callback) {
  HOTFIX(path, callback);
  ResourceMgr::Instance()->LoadAsync(path, [callback = std::move(callback)](AssetResource& asset) {
    if (!asset.resObj) Debuger::LogError("DownLoad Error Path=>{0}", asset.path);
    callback(bool(asset.resObj));
  });
}

void CitySceneLoadMgr::InitCityScene(Delegate<void(bool)> callback) {
  HOTFIX(this, callback);
  Load("Prefabs/Scene/City/Other/City", std::move(callback));
}

void CitySceneLoadMgr::InitMainUI(Delegate<void(bool)> callback) {
  HOTFIX(this, callback);
  Load("Prefabs/UI/Panel/MainUI/MainUI Panel", std::move(callback));
}

void CitySceneLoadMgr::InitCityBuild(Delegate<void(bool)> callback, Delegate<void(int, int)> updateProgress) {
  HOTFIX(this, callback, updateProgress);
  // The counter starts at 1 and is shared by all answers. With three buildings they report 1, 2
  // and 3 of 3, and callback(true) comes just before the last report. A failed model counts too,
  // or the end would never be reached.
  InitCityPrefab([=, this, loaded = std::make_shared<int>(1)](bool) {
    const int count = int(_buildList.size());
    if (*loaded == count) callback(true);
    updateProgress((*loaded)++, count);
  });
  if (!_buildList.empty()) return;
  Debuger::LogError("The table of buildings is empty");
  callback(false);
}

void CitySceneLoadMgr::InitCityPrefab(Delegate<void(bool)> callback) {
  HOTFIX(this, callback);
  for (auto& kind : TableDataMgr::GetTable<BuildTable>()->GetAllData())
    if (kind->isfixed() != 3 && std::ranges::find(_buildList, kind->name()) == _buildList.end())
      _buildList.push_back(kind->name());
  // Loading starts once the list is full, since each answer compares with its size. The copy keeps
  // this loop valid if a callback extends the list.
  for (const std::string& name : std::vector(_buildList)) Load("Prefabs/Scene/City/Build/" + name, callback);
}

}  // namespace KorvGame
