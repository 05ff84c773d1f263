/*
 * Loads the campaign's scene object under the PVERoot node, switches it between the lands of the
 * chapters and the stages of one, and turns taps into the opening of a chapter or a stage.
 * InitControlObj starts an asynchronous load, and Loaded then copies the asset, listens for clicks
 * and shows the chapters. The lands enter themselves by node name in the controller's map, where
 * taps, the camera move and the floating labels look them up. Which view is shown is static state
 * of the component, so it can be asked for without an instance.
 */
#include "military/PVESceneController.h"

#include "assets/ResourceMgr.h"
#include "camera/FromAbove.h"
#include "camera/GameCameraMgr.h"
#include "login/FromAbove.h"
#include "map/MapEntityMgr.h"
#include "military/campaign/MissionList.h"
#include "model/military/PVEDataMgr.h"
#include "model/player/LordDetailProxy.h"
#include "scenes/FromAbove.h"
#include "util/Parse.h"

namespace KorvGame {

// ---- a land ----

KORV_COMPONENT(PVEChapterLand)

void PVEChapterLand::Created() {
  HOTFIX(this);
  Model = Object()->Find("Model");
  // A node called "3" gives chapter 3; a name that is no number gives 0.
  ChapterID = Parse<int>(Object()->Name()).value_or(0);
  // A land starts closed. PVEChapterInfoItem::InitView opens it later, once it has asked whether
  // the chapter is locked.
  SetLandState(false);
  PVESceneController::Instance()->AddLand(Object()->Name(), this);
}

void PVEChapterLand::SetLandState(bool isNormal) {
  HOTFIX(this, isNormal);
  // Set even when there is no picture to tint, because OnClickEvent decides by IsOpen and not by
  // the colour.
  IsOpen = isNormal;
  if (auto* sprite = Model ? Model->Get<ScenePicture>() : nullptr)
    sprite->SetColor(isNormal ? Color{1, 1, 1, 1} : Color{0.5f, 0.5f, 0.5f, 1});
}

// ---- the two views ----

KORV_COMPONENT(PVESceneComponent)
KORV_FILLS(PVESceneComponent, IsChapter)
KORV_FILLS(PVESceneComponent, ChapterRect)

bool PVESceneComponent::IsChapter() {
  HOTFIX();
  return isChapter_;
}

Rect PVESceneComponent::ChapterRect() {
  HOTFIX();
  return chapterRect_;
}

void PVESceneComponent::Created() {
  HOTFIX(this);
  Chapter = Object()->Find("Chapter");
  Stage = Object()->Find("Stage");
  MapEntityMgr::StageMarchRoot = MarchRoot = Object()->Find("Stage/MapMarchRoot");
  // SetPVESceneState may have hidden the march root because of a march in another chapter; the end
  // of the march brings it back.
  heard_.Add(PVEDataMgr::Instance()->OnMarchOver, {this, &PVESceneComponent::ShowMarchRoot});
  const SceneObject* ground = Object()->Find("Chapter/Ground");
  if (!ground || !ground->Get<BoxShape>()) return;
  const Vec2 size = ground->Get<BoxShape>()->size * ground->LocalScale().x;
  // The rectangle is centred on the origin, and the ground's x scale serves for both axes: a box
  // of 20 x 10 at scale 2 gives {-20, -10, 40, 20}. Without a ground or its box, the rectangle of
  // the previous scene stays.
  chapterRect_ = {-size.x / 2, -size.y / 2, size.x, size.y};
}

void PVESceneComponent::ShowMarchRoot() {
  HOTFIX(this);
  if (MarchRoot) MarchRoot->SetActive(true);
}

// On entering, the camera glides to the chapter he has reached; from a chapter's stages it returns to that one at once.
void PVESceneComponent::SetPVESceneState(bool isChapter, bool isSmoothTranslation) {
  HOTFIX(isChapter, isSmoothTranslation);
  const auto* campaign = PVEDataMgr::Instance();
  // Must be set before the notice goes out: the handler that shows the chapter labels asks
  // IsChapter() and hides them if it is false.
  isChapter_ = isChapter;
  AppFacade::Instance()->SendNotification(isChapter ? PVENotifyPublic::ShowPVEChapterInfoWindow
                                                    : PVENotifyPublic::HidePVEChapterInfoWindow);
  if (Chapter) Chapter->SetActive(isChapter);
  if (Stage) Stage->SetActive(!isChapter);
  // An empty march root may be shown in every chapter. One with children is shown only if a march
  // is under way and belongs to the current chapter.
  if (!isChapter && MarchRoot)
    MarchRoot->SetActive(MarchRoot->Children().empty() || (campaign->isMarching && campaign->IsMarchInCurrChapter()));
  GameCameraMgr::Instance()->Init();
  const int chapter = isSmoothTranslation ? campaign->MaxChapterID : campaign->ChapterID;
  // The stage view has no land to go to, so the camera is just initialised there and
  // isSmoothTranslation has no effect.
  const PVEChapterLand* land = isChapter ? PVESceneController::Instance()->GetLand(std::to_string(chapter)) : nullptr;
  if (land && land->Model) GameCameraMgr::Instance()->MoveToBuilding(land->Model->Position(), isSmoothTranslation);
}

// ---- the scene ----

KORV_FILLS(PVESceneController, InitControlObj)
KORV_FILLS(PVESceneController, Destroy)

void PVESceneController::InitControlObj() {
  HOTFIX(this);
  _pveRoot = World::Find("PVERoot");
  if (!_pveRoot) return;
  ResourceMgr::Instance()->LoadAsync(PVEPath::PVE, {loading_.Renew(), [this](AssetResource& asset) { Loaded(asset); }});
}

void PVESceneController::Loaded(AssetResource& asset) {
  HOTFIX(this, asset);
  const SceneObject* model = asset.resObj.As<SceneObject>();
  if (!model) return Debuger::LogError("Entity ResLoad Error Path=> {0}", PVEPath::PVE);
  if (!_pveRoot) return;
  // Clears the old scene before the copy is made. AddLand keeps the first land of a name, so
  // entries left in the map would shut out the new lands; a second click subscription is avoided
  // too.
  Destroy();
  _pveObj = model->Copy(_pveRoot.Get());
  _pveObj->SetName("PVE");
  _pveObj->SetPosition({});
  InitGestureEvent();
  Init();
}

void PVESceneController::Init() {
  HOTFIX(this);
  const auto* user = UserDataMgr::Instance();
  if (user->UnionID() && user->UnionShortName().empty())  // the results name it
    LordDetailProxy::Instance()->SendQueryLordDetailReq(user->UserID());
  AppFacade::Instance()->SendNotification(PVENotifyPublic::UpdatePVEMarchRoot);
  ChangePVEScene(true, true);
}

void PVESceneController::Destroy() {
  HOTFIX(this);
  loading_.Cancel();
  RemoveGestureEvent();
  _chapterLandDict.clear();
  // _pveObj is emptied before the object is destroyed, so code that runs during the destruction
  // finds no scene, and BackToChapters returns early.
  if (const auto shown = std::exchange(_pveObj, nullptr)) shown->DestroyNow();
}

void PVESceneController::ChangePVEScene(bool isChapter, bool isSmoothTranslation) {
  HOTFIX(this, isChapter, isSmoothTranslation);
  PVESceneComponent::SetPVESceneState(isChapter, isSmoothTranslation);
}

void PVESceneController::BackToChapters() {
  HOTFIX(this);
  if (!_pveObj || PVESceneComponent::IsChapter()) return;
  // Closed before the switch, because MissionList can be found only while the stages are shown.
  MissionList::Instance()->Close();
  ChangePVEScene(true, false);
}

void PVESceneController::AddLand(const std::string& name, PVEChapterLand* land) {
  HOTFIX(this, name, land);
  _chapterLandDict.emplace(name, land);
}

PVEChapterLand* PVESceneController::GetLand(const std::string& name) const {
  HOTFIX(this, name);
  const auto found = _chapterLandDict.find(name);
  return found == _chapterLandDict.end() ? nullptr : found->second.Get();
}

const PVESceneController::Lands& PVESceneController::GetChapterLand() const {
  HOTFIX(this);
  return _chapterLandDict;
}

void PVESceneController::InitGestureEvent() {
  HOTFIX(this);
  taps_.Add(GameCameraMgr::Instance()->OnClickEvent, {this, &PVESceneController::OnClickEvent});
}

void PVESceneController::RemoveGestureEvent() {
  HOTFIX(this);
  taps_.Clear();
}

void PVESceneController::OnClickEvent(Vec2 position, SceneObject* node) {
  HOTFIX(this, position, node);
  if (!node) return;
  if (node->Tag().find("PVEMissionTag") != std::string::npos) return OpenStage(node);
  // The tagged node is a child of the land, so its parent's name is the key into the map.
  const PVEChapterLand* land =
      node->Tag().find("PVELand") != std::string::npos ? GetLand(node->Parent()->Name()) : nullptr;
  if (!land || !land->IsOpen) return;
  // The chapter must be set before the switch and before MissionList::Init, which picks the road
  // by it. Init comes last because the list can't be found until the stage view is active.
  PVEDataMgr::Instance()->ChapterID = land->ChapterID;
  ChangePVEScene(false, true);
  MissionList::Instance()->Init();
}

void PVESceneController::OpenStage(SceneObject* marker) {
  HOTFIX(this, marker);
  // Remembered before the checks, so a tap on a closed stage is recorded as well.
  PVEDataMgr::Instance()->CurrentClickStage = marker;
  const auto* stage = marker->Get<PVEMissionItem>();
  if (!stage) return;
  Debuger::Log("Stage {0} was tapped", stage->ID);
  if (PVEDataMgr::Instance()->IsStageOpen(stage->ID))
    AppFacade::Instance()->SendNotification(PVENotifyPublic::ShowPVEStageDetailWindow, stage->ID);
  else
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("PVE_Txt01"), MB::NO_CANCEL_COMMON);
}

}  // namespace KorvGame
