/*
 * Gives the throne and its guards their model path, their answer to a tap and the ownership state
 * of their tiles. InitEntity hangs the model into the map first and then adds two components, one
 * for taps and one for a countdown plate. Both read the record through the owning entity, so they
 * see whichever record it holds at that moment. The countdown begins only once a loaded plate is
 * handed to the HUD component, and it stops itself at the end or when the component is destroyed.
 */
#include "map/KingdomBuildingEntity.h"

#include "assets/PoolMgr.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "config/WorldTables.h"
#include "engine/SceneParts.h"
#include "map/PopUpMenuMgr.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapPaths.h"
#include "ui/Helper.h"
#include "util/BaseUtil.h"
#include "util/ComUtil.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame::Map {

class KingdomBuildingLogicComponent : public MapComponent<KingdomBuildingEntity, IEntityClick> {
 public:
  using MapComponent::MapComponent;

  void OnClick(const TileDataPtr& tileData) override {
    HOTFIX(this, tileData);
    const auto vo = VO();
    if (!IsTapOn(tileData, vo.get())) return;
    // A guard's menu opens on its own tile. The throne's is moved to the middle of its area: a
    // record at (100, 100) opens it at (102, 102). Other children get no menu.
    if (vo->Type == MapEntityType::ThroneDefender)
      PopUpMenuMgr::Instance()->OpenPopUpMenu(vo->TilePosition, FloorAreaType::OneGrid, true);
    else if (vo->WorldProp->child() == 1)  // the throne itself
      PopUpMenuMgr::Instance()->OpenPopUpMenu(vo->TilePosition + Vec2{2, 2}, FloorAreaType::Grid4x4, true);
  }
};

// Can count down to the day when the throne may be fought for. The game loads no plate for that; a script may.
class KingdomBuildingHUDComponent : public MapComponent<KingdomBuildingEntity> {
 public:
  using MapComponent::MapComponent;

  void Init() override {
    HOTFIX(this);
    if (EntityOwner) _transHUDInfo = EntityOwner->Node("HudInfo");
  }

  void Destroy(bool isDestroyData) override {
    HOTFIX(this, isDestroyData);
    // The timer handler is added only after the plate is set, so without a plate there is nothing
    // to undo. The plate goes back to the pool even when only the model is dropped and the record
    // stays.
    if (_hudObjInfo) {
      TimeDataMgr::Instance()->OnTimerEvent.Remove({this, &KingdomBuildingHUDComponent::OnTime});
      ObjectPool::PoolMgr::Instance()->ReleasePool(_hudObjInfo.Get(), PoolType::Entity);
    }
    _hudObjInfo = _transHUDInfo = nullptr;
    MapComponent::Destroy(isDestroyData);
  }

  void LoadResTowerHudComplete(AssetResource& asset) {
    HOTFIX(this, asset);
    SceneObject* model = asset.resObj.As<SceneObject>();
    if (!model) return Debuger::LogError("Entity ResLoad Error" + asset.path);
    // The plate may arrive after Destroy has let go of the node, or when the record is gone.
    if (!_transHUDInfo || !VO()) return;
    // Held from here on, so Destroy returns the plate to the pool even if one of the checks below
    // ends the setup early.
    _hudObjInfo = ObjectPool::PoolMgr::Instance()->InitPool(model, PoolType::Entity);
    ComUtil::AttachIdentity(_transHUDInfo.Get(), _hudObjInfo.Get());
    const SceneObject* _transTimeText = _hudObjInfo->Find("TimeText");
    if (!_transTimeText) return Debuger::LogError("ResTower ID {0} Not Find TimeText Transform", VO()->ConfigID());
    _timeText = _transTimeText->Get<SceneText>();
    if (!_timeText) return Debuger::LogError("ResTower ID {0} Not Find TimeText TextMesh", VO()->ConfigID());
    InitTime();
  }

 private:
  void InitTime() {
    HOTFIX(this);
    // A guard leaves the time empty and so never joins the timer. The caller has already made sure
    // that there is a record.
    if (VO()->WorldProp->type() == int(MapEntityType::Throne)) _timeInfo = GetOpenTime("Throne_Open");
    if (_timeInfo) TimeDataMgr::Instance()->OnTimerEvent.Add({this, &KingdomBuildingHUDComponent::OnTime});
  }

  // The constant is "start|seconds".
  static std::optional<TimeInfo> GetOpenTime(const std::string& key) {
    HOTFIX(key);
    const TextArray parts = BaseUtil::ToArray(Helper::GetArgsText(key), "|");
    int start, total;
    // "100|50" gives a start of 100 and a length of 50; "100" alone gives none, and then no
    // countdown starts.
    if (parts.size() != 2 || !StrUtil::ReadInt(parts[0], start) || !StrUtil::ReadInt(parts[1], total))
      return std::nullopt;
    return TimeInfo(start, total);
  }

  void OnTime(TimerProgress progress) {
    HOTFIX(this, progress);
    // The time can be dereferenced unchecked, because this handler is added only when it has a
    // value.
    progress(&*_timeInfo);
    if (!_timeInfo->IsTimeEnd() && _timeText)
      return _timeText->SetText(DataUtil::SecondsFormat(_timeInfo->RemainTime(), /*isShowDay=*/true));
    // At the end the plate is only hidden; it stays held until Destroy returns it to the pool.
    if (_hudObjInfo) _hudObjInfo->SetActive(false);
    TimeDataMgr::Instance()->OnTimerEvent.Remove({this, &KingdomBuildingHUDComponent::OnTime});
  }

  Ref<SceneObject> _hudObjInfo, _transHUDInfo;
  Ref<SceneText> _timeText;
  std::optional<TimeInfo> _timeInfo;
};

std::string KingdomBuildingEntity::GetResPath() {
  HOTFIX(this);
  return MapEntityPath::KingdomBuild + EntityVO()->WorldProp->model();
}

void KingdomBuildingEntity::InitEntity() {
  HOTFIX(this);
  InitObjTransform();
  LogicComponent = AddComponent<KingdomBuildingLogicComponent>(std::make_unique<KingdomBuildingLogicComponent>(this));
  AddComponent<KingdomBuildingHUDComponent>(std::make_unique<KingdomBuildingHUDComponent>(this));
}

TileDataPtr KingdomBuildingEntity::UpdateTileData() {
  HOTFIX(this);
  const TileDataPtr data = BaseMapEntity::UpdateTileData();
  const auto vo = EntityVO();
  // The record and its tiles must carry the same state, so both are set in one go, after the base
  // has made the tile data.
  vo->BelongOccuyStateType = data->BelongOccuyStateType = MapDataUtil::GetKingdomBuildingBelongOccuyState(vo.get());
  return data;
}

}  // namespace KorvGame::Map
