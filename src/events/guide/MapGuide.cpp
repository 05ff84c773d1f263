// The prologue: on a small piece of the map a dragon burns the player's castle, and villagers build it again. The guide
// starts each beat by the global event CUSTOM_GUIDE, and hears of its end by the notification of that name.

#include "assets/EffectMgr.h"
#include "camera/GameCameraMgr.h"
#include "config/WorldTables.h"
#include "core/Subscriptions.h"
#include "events/EventWindow.h"
#include "fsm/CoWorkerMgr.h"
#include "map/MapBuildingEntity.h"
#include "map/MapEntityMgr.h"
#include "map/MapProxy.h"
#include "map/MeshBlock.h"
#include "map/MonsterEntity.h"
#include "model/events/FromAbove.h"
#include "model/events/NewbieGuideDataMgr.h"
#include "model/map/MapPaths.h"
#include "model/map/MapTileDataJsonLoader.h"
#include "model/map/TileGridDataMgr.h"
#include "net/GameServerProxy.h"
#include "scenes/SceneMgr.h"
#include "start/FromAbove.h"

namespace KorvGame {

// The root of the scene.
class MapGuideRoot : public Component {
 public:
  // Static, so that MapGuideController can find it without an instance. The stage is copied under
  // this node, and the loading is tied to it.
  static inline Ref<SceneObject> Map;

  void Created() override {
    HOTFIX(this);
    Map = Object()->Find("Map");
  }
};
KORV_COMPONENT(MapGuideRoot)

// The stage, and what is played on it.
class MapGuide : public Component {
 public:
  // Static, because AnimatorMsg and MapGuideController reach the stage without holding it. This
  // allows for one stage at a time: a second one would take over these references in its Created.
  static inline Ref<SceneObject> MapEntityRoot, MapTerrianRoot, MapCastleTrans;

  void Created() override {
    HOTFIX(this);
    MapEntityMgr::GuideEntityRoot = MapEntityRoot = Object()->Find("MapEntityRoot");
    MapEntityMgr::GuideTerrianRoot = MapTerrianRoot = Object()->Find("MapTerrianRoot");
    MapCastleTrans = Object()->Find("MapEntityRoot/Castle");
    Dragon = Object()->Find("MapEntityRoot/Castle/Dragon");
    CastleNormal = Object()->Find("MapEntityRoot/Castle/Normal");
    CastleDemage = Object()->Find("MapEntityRoot/Castle/Damage");
    FireEffect = Object()->Find("MapEntityRoot/Castle/FireEffect");
    CastleName = Words("MapEntityRoot/Castle/Info/CastleInfoHUD/CastleName");
    CastleLevel = Words("MapEntityRoot/Castle/Level/CastleLevelHUD/CastleLevel");
    // Listens from Created to Destroyed, so a stage that is merely disabled still hears its beats.
    beats_.Add(NotifyPublic::CUSTOM_GUIDE, {this, &MapGuide::CustomGuide});
  }

  void Started() override {
    HOTFIX(this);
    // The opening picture: a whole castle of level 0, with neither dragon nor fire. The beats
    // start from this state.
    InitCastle();
    SetDragonState(false);
    SetCastleSate(true);
  }

  void Destroyed() override {
    HOTFIX(this);
    beats_.Clear();
  }

  static void SetDragonState(bool enable) {
    HOTFIX(enable);
    // Dragon and fire go together: beat 1 brings both, and BuildCastle takes both away.
    if (Dragon) Dragon->SetActive(enable);
    if (FireEffect) FireEffect->SetActive(enable);
  }

  static void SetCastleSate(bool isNormal) {
    HOTFIX(isNormal);
    // The two models are switched against each other, so that one of them stands at any time. The
    // dragon's attack calls this with false, the building with true.
    if (CastleNormal) CastleNormal->SetActive(isNormal);
    if (CastleDemage) CastleDemage->SetActive(!isNormal);
  }

  // The stage still stands behind the login, when the player was sent there.
  static void EndBeat(int beat) {
    HOTFIX(beat);
    // An animation or routine can still finish after the scene was left. Without this test its
    // beat would then drive the guide on.
    if (SceneMgr::Instance()->CurrSceneType() == SceneType::MapGuide) Notify(NotifyPublic::CUSTOM_GUIDE, beat);
  }

  static void InitCastle() {
    HOTFIX();
    if (CastleName) CastleName->SetText(UIUtil::XLAT("MyCity"));
    if (CastleLevel) CastleLevel->SetText("0");
  }

 private:
  SceneText* Words(const char* path) const {
    HOTFIX(this, path);
    const SceneObject* node = Object()->Find(path);
    // A missing node or text gives null, which the places that write the labels test for, so it
    // costs only that label.
    return node ? node->Get<SceneText>() : nullptr;
  }

  void CustomGuide(int step) {
    HOTFIX(this, step);
    // Beat 1 only shows the dragon. Its animation then calls AttackEvent, which burns the castle,
    // and CompleteEvent, which reports beat 2 as ended. Beat 2 sends the villagers, whose work
    // ends in CompleteCastle with the report of beat 3. Other numbers do nothing here.
    if (step == 1) SetDragonState(true);
    if (step == 2) DispatchWorker();
  }

  // It all ends with the scene, if the player has to leave early.
  void DispatchWorker() {
    HOTFIX(this);
    ResourceMgr::Instance()->LoadAsync("Prefabs/Scene/City/Nav/Villager", {this, &MapGuide::OnVillagerLoaded});
  }

  void OnVillagerLoaded(AssetResource& asset) {
    HOTFIX(this, asset);
    SceneObject* villager = asset.resObj.As<SceneObject>();
    // The castle is tested along with the villager, since it is needed as their goal and may have
    // gone while the asset was loading.
    if (!villager || !MapCastleTrans) return Debuger::LogError("Entity ResLoad Error {0}", asset.path);
    auto* workers = CoWorkerMgr::Instance();
    // The manager is shared, so radius, model and goal have to be set before BuildCastle has it
    // create the workers.
    workers->SetRadis(2);
    workers->SetResObj(villager);
    workers->SetDstVec(MapCastleTrans->Position());
    StartRoutine(BuildCastle());
  }

  Routine BuildCastle() {
    HOTFIX_ROUTINE(this);
    // The timeline from here: the workers at 0 seconds, the work effect and the whole castle at 3,
    // the upgrade effect and level 1 at 6, the end of the beat at 7.
    CoWorkerMgr::Instance()->CreateWorker(true, MapCastleTrans.Get());
    co_await Seconds{3};
    EffectMgr::Instance()->AddEffect(EffectName::BuildWorking, MapCastleTrans.Get(), {-0.1f, 0, -2});
    // The models change only once the work effect has been added, so the new castle appears behind
    // it and not out of nothing.
    SetCastleSate(true);
    SetDragonState(false);
    StartRoutine(CompleteCastle());
  }

  Routine CompleteCastle() {
    HOTFIX_ROUTINE(this);
    co_await Seconds{3};
    // Name and parent are those that BuildCastle used, so this takes away the effect it added. The
    // one played next is not removed here.
    EffectMgr::Instance()->RemoveEffect(EffectName::BuildWorking, MapCastleTrans.Get());
    EffectMgr::Instance()->PlayOnceEffect(EffectName::CityUpgrade, MapCastleTrans.Get(), {0, 1, -2}, 0.5f);
    if (CastleLevel) CastleLevel->SetText("1");
    // Leaves the upgrade a second on the screen before the guide is told to go on.
    co_await Seconds{1};
    EndBeat(3);
  }

  static inline Ref<SceneObject> Dragon, CastleNormal, CastleDemage, FireEffect;
  static inline Ref<SceneText> CastleName, CastleLevel;
  Subscriptions beats_;
};
KORV_COMPONENT(MapGuide)

// Takes the calls of the dragon's animation.
class AnimatorMsg : public Component {
 public:
  bool Receive(std::string_view message) override {
    HOTFIX(this, message);
    if (message == "AttackEvent") AttackEvent();
    if (message == "CompleteEvent") CompleteEvent();
    // Tells the sender whether the message was one of the two known here; any other name is
    // reported as not handled.
    return message == "AttackEvent" || message == "CompleteEvent";
  }

  void AttackEvent() {
    HOTFIX(this);
    // Only the castle changes at this moment. Dragon and fire stay until BuildCastle clears them.
    MapGuide::SetCastleSate(false);
  }

  void CompleteEvent() {
    HOTFIX(this);
    MapGuide::EndBeat(2);
  }
};
KORV_COMPONENT(AnimatorMsg)

// Sets the stage, and finds for the guide what it may point at on a map.
class MapGuideController : public Singleton<MapGuideController> {
 public:
  void InitControlObj() {
    HOTFIX(this);
    // The callback is tied to the Map node, which is also the parent that the copy needs.
    ResourceMgr::Instance()->LoadAsync(MapGuidePath::MapGuide,
                                       {MapGuideRoot::Map.Get(), [this](AssetResource& asset) {
                                          const SceneObject* stage = asset.resObj.As<SceneObject>();
                                          if (!stage) return Debuger::LogError("Entity ResLoad Error {0}", asset.path);
                                          // The copy has to come before Init: InitTerrian moves
                                          // the castle that the stage's MapGuide looks up in its
                                          // Created.
                                          stage->Copy(MapGuideRoot::Map.Get());
                                          Init();
                                        }});
  }

  Entity::EntityBase* NearestMonster() {
    HOTFIX(this);
    return Nearest(MapEntityMgr::Instance()->GetMapMonsterEntityList(), [](const auto& vo) {
      // Follows WorldProp without a test because Nearest has already thrown out things that lack
      // it. The same holds for the filter of the fields.
      return vo.MonsterType && vo.WorldProp->type() == int(Map::MapEntityType::Monster) && vo.WorldProp->lv() == 1;
    });
  }

  // Of food or wood, and free.
  Entity::EntityBase* NearestField() {
    HOTFIX(this);
    return Nearest(MapEntityMgr::Instance()->GetMapResEntityList(), [](const auto& vo) {
      return vo.Type == Map::MapEntityType::ResourceField &&
             vo.WorldProp->type() == int(Map::MapEntityType::ResourceField) && vo.WorldProp->child() <= 2 &&
             !vo.PlayerInfo;
    });
  }

 private:
  void Init() {
    HOTFIX(this);
    NewbieGuideDataMgr::Instance()->CheckNewbieVideo();
    InitTerrian();
    // Sent last, once the terrain has been asked for and the camera and the castle are in place.
    GameServerProxy::Instance()->SendEnterSceneReadyReq();
  }

  void InitTerrian() {
    HOTFIX(this);
    // Cuts the fraction off, so 12.7 becomes 12. Terrain, camera, castle and the view request all
    // start from this one tile and so agree on the place.
    const Vec2 castle = TileGridDataMgr::Instance()->SelfCastlePos(), tile{std::trunc(castle.x), std::trunc(castle.y)};
    const MeshBlock square = MeshBlock::InWhichNearestMeshBlock(tile.x, tile.y).GetNineGridBlock();
    MapTileDataJsonLoader::Instance()->LoadTerrianObjs(int(square.StartPos.x), int(square.StartPos.y),
                                                       int(square.EndPos.x), int(square.EndPos.y));
    Vec3 point = CoordinateTransformationUtil::TiledCenterPositionToWorldPoint(tile);
    // Puts the camera's goal and the castle on one plane, whatever depth the conversion gave.
    point.z = 0;
    GameCameraMgr::Instance()->JumpToPosition(point);
    // The world point is used as a local position, which fits as long as the castle's parent
    // stands unmoved and unscaled at the origin.
    if (MapGuide::MapCastleTrans) MapGuide::MapCastleTrans->SetLocalPosition(point);
    MapProxy::Instance()->SendUpdateViewReq(tile);
  }

  template <class Thing, class Suits>
  static Thing* Nearest(std::vector<Thing*> things, Suits suits) {
    HOTFIX(things, suits);
    // The list came by value, so erasing leaves the manager's own list as it was. The filter has
    // to run first, because the search below follows EntityVO without a test.
    std::erase_if(things, [&](Thing* thing) {
      const auto vo = thing->EntityVO();
      return !vo || !vo->WorldProp || !suits(*vo);
    });
    const auto nearest = std::ranges::min_element(things, {}, [](Thing* thing) {
      const Vec2 way = thing->EntityVO()->TilePosition - TileGridDataMgr::Instance()->SelfCastlePos();
      // The squared distance gives the same order without a root: ways of (3, 4) and (1, 5) give
      // 25 and 26, so the first is nearer. Of two equal ones the earlier in the list is taken.
      return way.x * way.x + way.y * way.y;
    });
    // Null when nothing suits, which includes an empty list; whoever asks has to be ready for it.
    return nearest == things.end() ? nullptr : *nearest;
  }
};
KORV_FILLS(MapGuideController, InitControlObj)
KORV_FILLS(MapGuideController, NearestMonster)
KORV_FILLS(MapGuideController, NearestField)

}  // namespace KorvGame
