// The guide's overlay: shows one step above all windows, and keeps every other touch from them. Its controller hears
// what starts a lesson and hands it to NewbieGuideDataMgr.

#include "camera/GameCameraMgr.h"
#include "core/LoadTicket.h"
#include "engine/Clock.h"
#include "engine/Controls.h"
#include "events/EventWindow.h"
#include "model/city/CityEntity.h"
#include "model/events/NewbieGuideDataMgr.h"
#include "net/NetNotifyPublic.h"
#include "scenes/SceneMgr.h"
#include "state/UserDataMgr.h"
#include "util/BaseUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

// Draws a step and reports taps, but decides nothing about the lesson. Dialog, Guide and Area are
// shown one at a time over the mask; frame and finger share the root Guide. Whatever a step still
// waits for hangs on step_, so that DropStep can end it in one place.
class NewbieGuideWindow : public EventWindow {
 public:
  // Paths of nodes in the panel's layout; a node renamed there has to be renamed here.
  static constexpr const char *Dialog = "Dialog", *TitleLabel = "Dialog/Content/Title/Label",
                              *ContentLabel = "Dialog/Content/Label", *Picture = "Dialog/Content/Picture",
                              *Guide = "Guide", *GuideFrame = "Guide/Frame", *GuideFingerBox = "Guide/FingerBox",
                              *GuideFinger = "Guide/FingerBox/Finger", *Area = "Area", *AreaSelect = "Area/Select",
                              *TipsLabel = "Tips", *GuideMask = "Mask";
  static constexpr Notice<> DialogClick{"OnDialogClick"}, FrameClick{"OnFrameClick"}, FingerClick{"OnFingerClick"},
      AreaClick{"OnAreaClick"};

  void OnInit() override;
  void Enabled() override;
  void Disabled() override;
  void LateUpdated() override;

  void InitView(const NewbieGuideVOPtr& vo);
  void ShowMask();
  void HideMask();

 private:
  void InitDialog(const NewbieGuideVOPtr& vo);
  void InitFrame(const NewbieGuideVOPtr& vo);
  void InitFinger(const NewbieGuideVOPtr& vo);
  void InitArea(const NewbieGuideVOPtr& vo);
  void Point(const NewbieGuideVOPtr& vo, bool hasFrame);
  void FollowTarget(NewbieGuideVO& vo);
  void CopyTarget(const SceneObject& target);
  void SetFrame(Vec3 position, Vec3 size);
  void SetFinger(Vec3 position, bool isUI);
  void SetGuideType(GuideType type, bool isMask);
  void SetTips(const TipsInfo& info);
  void DropStep();
  void WatchForDeadEnd();

  Ref<Panel> _currPanel;
  // The copy made for an area step. It belongs to this window, and DropStep destroys it.
  Ref<SceneObject> _areaObj;
  NewbieGuideVOPtr pointing_;  // while frame or finger is shown
  LoadTicket step_;            // what the step still waits for
  float stuckFor_ = 0;         // seconds in which the player had nothing to tap
};
KORV_COMPONENT(NewbieGuideWindow)

void NewbieGuideWindow::OnInit() {
  HOTFIX(this);
  _currPanel = Object()->Get<Panel>();
  // The mask comes first. The broadcast may bring the next step at once, and a ShowMask after it
  // would wipe that step away.
  Trans()[Dialog].SetOnClick({this, [this] { ShowMask(), Broadcast(DialogClick); }});
  Relay(GuideFrame, FrameClick);
  Relay(AreaSelect, FrameClick);  // as if the button itself had been tapped
  Relay(GuideFingerBox, FingerClick);
  Trans()[Area].SetOnClick({this, [this] { ShowMask(), Broadcast(AreaClick); }});
  // The same node takes the tap of the next step, however soon it comes.
  for (auto node : {Dialog, GuideFrame, GuideFingerBox})
    if (auto* taps = Trans()[node].uiTransEvent()) taps->SetIntervalTime(0);
}

void NewbieGuideWindow::Enabled() {
  HOTFIX(this);
  // Tied to enabling and disabling, so the flag is right however the panel comes to be shown or
  // hidden.
  NewbieGuideDataMgr::Instance()->SetIsNewbieGuideView(true);
}

void NewbieGuideWindow::Disabled() {
  HOTFIX(this);
  NewbieGuideDataMgr::Instance()->SetIsNewbieGuideView(false);
}

void NewbieGuideWindow::LateUpdated() {
  HOTFIX(this);
  if (pointing_) FollowTarget(*pointing_);
  WatchForDeadEnd();
}

// The mask waits for something that may never come: a task that was done long ago, a button that has gone.
void NewbieGuideWindow::WatchForDeadEnd() {
  HOTFIX(this);
  constexpr float kForTarget = 2, kForNextStep = 60;
  // Only a target in a window can be lost in this sense: it was destroyed or hidden along with its
  // window. Places in the world are followed by position and are not tested.
  const bool isTargetLost = pointing_ && pointing_->PointsAt() == ParametType::UI &&
                            !(pointing_->TargetObj && pointing_->TargetObj->ActiveInHierarchy());
  // None of the three forms is up and no guide video is open, so the player sees only a screen
  // that takes no taps.
  const bool isMaskAlone = Trans()[GuideMask].activeSelf() && !Trans()[Dialog].activeSelf() &&
                           !Trans()[Guide].activeSelf() && !Trans()[Area].activeSelf() &&
                           !UIMgr::Instance()->Find(GameDefine::UIPathDefine::NewbiVideoPanel);
  // A frame adds 0.2 seconds at most, so a hang of 5 seconds counts as 0.2 and doesn't use up the
  // wait. One frame in which all is well sets the count back to 0.
  stuckFor_ = isTargetLost || isMaskAlone ? stuckFor_ + std::min(Engine::Clock::FrameTime(), 0.2f) : 0;
  // A lost target fails the step after 2 seconds, since the tap it asks for can't be made. A mask
  // that stands alone gets 60, because the next step may just be slow to come, and then the whole
  // lesson is closed.
  if (isTargetLost && stuckFor_ > kForTarget)
    NewbieGuideDataMgr::Instance()->FailStep();
  else if (stuckFor_ > kForNextStep)
    NewbieGuideDataMgr::Instance()->Close();
}

// ---- the four forms of a step ----

void NewbieGuideWindow::InitView(const NewbieGuideVOPtr& vo) {
  HOTFIX(this, vo);
  // Has to come before anything new is shown, or a late portrait or copy of the last step could
  // land in this one.
  DropStep();
  // Steps that don't point into a window call up the main one first; these two lessons are left
  // out of that.
  const bool playsInWindow = vo->GuideID == 15 || vo->GuideID == 16;
  if (vo->PointsAt() != ParametType::UI && !playsInWindow) Notify(NotifyPublic::SHOW_MAIN_WIN);
  switch (GuideType(vo->SubData->guidetype())) {
    case GuideType::Dialog:
      InitDialog(vo);
      break;
    case GuideType::GuideFrame:
      InitFrame(vo);
      // Of the four forms only this one opens the scene to taps, so that what lies in the frame
      // can be touched there.
      NewbieGuideDataMgr::Instance()->SetIsCanSceneClick(true);
      break;
    case GuideType::GuideFinger:
      InitFinger(vo);
      break;
    case GuideType::Area:
      InitArea(vo);
      break;
  }
  // Comes after the switch because the tips can go with each form. DropStep has hidden those of
  // the last step.
  SetTips(vo->TipsData);
}

void NewbieGuideWindow::InitDialog(const NewbieGuideVOPtr& vo) {
  HOTFIX(this, vo);
  const DialogInfo& said = vo->DialogData;
  SetGuideType(GuideType::Dialog, true);
  // A player's name is his own text: it isn't translated, and its markup is escaped. Other names
  // are keys for translation. An empty one takes the first way, so no empty key is looked up.
  Trans()[TitleLabel].SetText(said.IsPlayer || said.Name.empty() ? EscapeMarkup(said.Name) : UIUtil::XLAT(said.Name));
  Trans()[ContentLabel].SetText(UIUtil::XLAT(said.TargetText, true));
  const Ref<TextureView> portrait = Trans()[Picture].texture();
  if (!portrait) return;
  if (const bool isLeft = said.Toward == NpcTowardType::Left; isLeft || said.Toward == NpcTowardType::Right) {
    const Vec3 place = portrait->Object()->LocalPosition();
    // Taking the absolute value makes this repeatable: from x = 200 or -200, left gives -200 and
    // right gives 200, wherever the last speaker stood.
    portrait->Object()->SetLocalPosition({std::abs(place.x) * (isLeft ? -1.f : 1.f), place.y, place.z});
    portrait->Object()->SetLocalRotation({0, isLeft ? 180.f : 0, 0});
  }
  portrait->SetEnabled(false);  // not the last speaker's face with these words
  if (said.Picture.empty()) return;
  // Tied to the current step, so a portrait that arrives after the player has tapped on is not
  // shown with the next words. If the loading fails, the view stays off.
  ResourceMgr::Instance()->LoadAsync<Texture>(said.Picture, {step_.Current(), [portrait](AssetResource& asset) {
                                                               portrait->SetTexture(asset.resObj.As<Texture>());
                                                               portrait->SetEnabled(bool(asset.resObj.As<Texture>()));
                                                             }});
}

void NewbieGuideWindow::InitFrame(const NewbieGuideVOPtr& vo) {
  HOTFIX(this, vo);
  if (vo->PointsAt() == ParametType::CityBuild) Notify(NotifyPublic::HIDE_BUILD_FUNCTION);
  Point(vo, /*hasFrame=*/true);
}

void NewbieGuideWindow::InitFinger(const NewbieGuideVOPtr& vo) {
  HOTFIX(this, vo);
  Point(vo, /*hasFrame=*/false);
}

// A tap on the layer "Guide" goes on to the scene. A window that has just opened gets a frame to lay itself out.
void NewbieGuideWindow::Point(const NewbieGuideVOPtr& vo, bool hasFrame) {
  HOTFIX(this, vo, hasFrame);
  const bool isUI = vo->PointsAt() == ParametType::UI;
  if (SceneObject* pointer = Trans()[Guide].gameObject()) pointer->SetLayer(isUI ? "UI" : "Guide");
  // Carries the step's ticket. For a target in a window it waits a frame and is void if the step
  // was dropped by then; for a place in the world it runs at once.
  const Action show(step_.Current(), [=, this] {
    // Set only here, when the pointer really appears. Until then LateUpdated neither follows the
    // target nor counts it as lost.
    pointing_ = vo;
    SetGuideType(hasFrame ? GuideType::GuideFrame : GuideType::GuideFinger, true);
    // Exactly one of the two takes the tap: the frame if there is one, otherwise the finger's box.
    // With both on, the box could catch what is meant for the frame.
    Trans()[GuideFrame].SetActiveSelf(hasFrame);
    if (BoxArea* box = Trans()[GuideFingerBox].boxcollider()) box->SetEnabled(!hasFrame);
    FollowTarget(*vo);
  });
  isUI ? TimeDataMgr::Instance()->ExecuteForNextFrame(show) : show();
}

// Windows slide in, and near the city's edge the camera can't bring its target to the middle.
void NewbieGuideWindow::FollowTarget(NewbieGuideVO& vo) {
  HOTFIX(this, vo);
  // Worked out again in each frame and written back into the step. If a step has both an object
  // and a camera goal, the camera goal wins, as it is written last.
  if (vo.TargetObj) vo.TargetPos = BaseUtil::GetUIRectPosition(vo.TargetObj.Get());
  if (vo.IsMoveCamera) vo.TargetPos = GameCameraMgr::Instance()->WorldPosToUIPos(vo.MoveCameraPos);
  // The target may lie at another depth, so the pointer takes that of the overlay.
  vo.TargetPos.z = Object()->Position().z;
  SetFrame(vo.TargetPos, vo.TargetSize);
  SetFinger(vo.TargetPos, vo.PointsAt() == ParametType::UI);
}

void NewbieGuideWindow::InitArea(const NewbieGuideVOPtr& vo) {
  HOTFIX(this, vo);
  // Waits a frame, as Point does for a window. Whether there is a target is tested in that later
  // frame, and the captured step stays alive until then.
  TimeDataMgr::Instance()->ExecuteForNextFrame({step_.Current(), [this, vo] {
                                                  SetGuideType(GuideType::Area, true);
                                                  Trans()[AreaSelect].SetActiveSelf(bool(vo->TargetObj));
                                                  if (vo->TargetObj) CopyTarget(*vo->TargetObj.Get());
                                                }});
}

// The copy stands above the shade, and does nothing.
void NewbieGuideWindow::CopyTarget(const SceneObject& target) {
  HOTFIX(this, target);
  SceneObject* select = Trans()[AreaSelect].gameObject();
  if (!select) return;
  // The holder moves onto the target first, and the copy is then set to zero inside it, so it
  // covers the original exactly.
  select->SetPosition(target.Position());
  _areaObj = target.Copy(select);
  _areaObj->SetLocalPosition({});
  _areaObj->SetLocalRotation(target.LocalRotation());
  _areaObj->SetLocalScale(target.LocalScale());
  // With scrolling, boxes and sliders off, the copy takes no touch itself. The tap goes to its
  // holder, which reports it as a tap on the frame.
  for (auto* view : _areaObj->GetAllBelow<ScrollView>()) view->SetEnabled(false);
  for (auto* box : _areaObj->GetAllBelow<BoxArea>()) box->SetEnabled(false);
  for (auto* slider : _areaObj->GetAllBelow<Slider>()) slider->SetEnabled(false);
  // The same 10 is added to each widget, so their order among themselves stays as it was.
  for (auto* widget : _areaObj->GetAllBelow<Widget>()) widget->SetDepth(widget->Depth() + 10);
  // Panels inside the copy are numbered upward from just above the overlay: with a depth of 50
  // they get 51, 52 and so on. If the overlay has no panel or a depth of 0, the count starts at
  // 2000.
  int depth = _currPanel && _currPanel->Depth() != 0 ? _currPanel->Depth() + 1 : 2000;
  for (auto* panel : _areaObj->GetAllBelow<Panel>()) panel->SetDepth(depth++);
  // The holder is 10 larger than the copy but never above 720 by 1280: a width of 300 gives 310,
  // and 715 gives 720.
  if (const Widget* copy = _areaObj->Get<Widget>(); copy && select->Get<Widget>())
    select->Get<Widget>()->SetSize(std::min(copy->Width() + 10, 720), std::min(copy->Height() + 10, 1280));
}

// ---- its parts ----

void NewbieGuideWindow::SetFrame(Vec3 position, Vec3 size) {
  HOTFIX(this, position, size);
  constexpr int kRim = 8;
  const UITransform& frame = Trans()[GuideFrame];
  if (!frame.boxcollider() || !frame.widget()) return;
  frame.gameObject()->SetPosition(position);
  // The touch box keeps the target's own size and only the drawn frame gets the rim: for 100 by 60
  // the box is 100 by 60 and the frame 108 by 68.
  frame.boxcollider()->size = {size.x, size.y};
  frame.widget()->SetSize(int(size.x) + kRim, int(size.y) + kRim);
}

// It points from above, unless the target is at the top of the screen.
void NewbieGuideWindow::SetFinger(Vec3 position, bool isUI) {
  HOTFIX(this, position, isUI);
  SceneObject* finger = Trans()[GuideFinger].gameObject();
  const Widget* screen = Trans()[GuideMask].widget();
  if (!finger || !screen) return;
  // Set in world space and read back as a local position, because the screen's size and the
  // offsets below are in local units.
  finger->SetPosition(position);
  const Vec3 at = finger->LocalPosition();
  // High means that the finger's place, 100 above the target, would lie off the screen. At a
  // height of 1280 the edge is at 640, so y = 541 is high and 540 is not. A target outside the
  // windows is never treated as high.
  const bool isHigh = isUI && at.y > 0 && at.y + 100 > float(screen->Height()) / 2;
  // There is no room for a finger 50 to the left: at a width of 720 this holds for x below -310.
  const bool isFarLeft = at.x < 50 - float(screen->Width()) / 2;
  finger->SetLocalRotation({0, 0, !isHigh ? 0.f : isFarLeft ? -120.f : 180.f});
  // The usual place is 50 to the right and 100 up. A high target gets the finger 100 below and 50
  // to the left, or still to the right if it is far left: (-330, 600) gives (-280, 500).
  finger->SetLocalPosition({at.x + (isHigh && !isFarLeft ? -50 : 50), at.y + (isHigh ? -100 : 100), at.z});
}

void NewbieGuideWindow::SetGuideType(GuideType type, bool isMask) {
  HOTFIX(this, type, isMask);
  // ShowMask and HideMask pass an empty type to turn all three off, so none of the forms may have
  // the value 0.
  Trans()[Dialog].SetActiveSelf(type == GuideType::Dialog);
  Trans()[Guide].SetActiveSelf(type == GuideType::GuideFrame || type == GuideType::GuideFinger);
  Trans()[Area].SetActiveSelf(type == GuideType::Area);
  Trans()[GuideMask].SetActiveSelf(isMask);
}

void NewbieGuideWindow::SetTips(const TipsInfo& info) {
  HOTFIX(this, info);
  const UITransform& tips = Trans()[TipsLabel];
  tips.SetActiveSelf(info.IsShow);
  // When hidden, the text and place of the last tips simply stay as they are.
  if (!info.IsShow || !tips) return;
  tips.SetText(UIUtil::XLAT(info.Text));
  tips.gameObject()->SetLocalPosition({info.Position.x, info.Position.y, 0});
}

void NewbieGuideWindow::ShowMask() {
  HOTFIX(this);
  // The state between two steps: nothing of the old one is left, and the mask holds the touches
  // until InitView shows the next.
  DropStep();
  SetGuideType({}, true);
}

void NewbieGuideWindow::HideMask() {
  HOTFIX(this);
  Debuger::LogWarning("Guide: the mask is lifted");
  // The same clearing as in ShowMask, but afterwards touches reach the windows while the overlay
  // itself stays open.
  DropStep();
  SetGuideType({}, false);
}

void NewbieGuideWindow::DropStep() {
  HOTFIX(this);
  // Makes void what was handed out with this step's ticket: the portrait, the delayed pointer and
  // the delayed copy. It comes first, so none of them can bring back what is cleared below.
  step_.Cancel();
  pointing_ = nullptr;
  // Each step thus starts with its full time before WatchForDeadEnd gives it up.
  stuckFor_ = 0;
  if (_areaObj) _areaObj->Destroy();
  SetTips({});
}

// Knows where the overlay stands in the scene. Nothing asks it; scripts may.
class DisableNewbieGuide : public SingletonMB<DisableNewbieGuide> {
 public:
  std::string path = "UI Root/NewbieGuide Panel";
  Ref<SceneObject> target;
};
KORV_COMPONENT(DisableNewbieGuide)

// ---- the controller ----

class NewbieGuideMediator : public WindowMediator<NewbieGuideMediator, NewbieGuideWindow> {
 public:
  NewbieGuideMediator() {
    using M = NewbieGuideMediator;
    On(NotifyPublic::SHOW_NEWBIEGUIDE, &M::HandleShowNewbieGuideWindow);
    On(NotifyPublic::HIDE_NEWBIEGUIDE, &M::HandleHideNewbieGuideWindow);
    On(NotifyPublic::SHOW_NEWBIEGUIDE_MASK, &M::HandleShowNewbieGuideMask);
    On(NotifyPublic::Hide_NEWBIEGUIDE_MASK, &M::HandleHideNewbieGuideMask);
    On(NotifyPublic::NODE_NEWBIEGUIDE, &M::HandleNodeNewbieGuide);
    On(NotifyPublic::CUSTOM_GUIDE, &M::HandleCustomGuide);
    On(NotifyPublic::TASK_FINISH, &M::HandleTaskFinish);
    On(NotifyPublic::SCENE_COMPLETE, &M::HandleSceneComplete);
    On(NotifyPublic::BUILD_CONSTRUCT_COMPLETE, &M::HandleBuildComplete);
    On(NotifyPublic::BUILD_UPGRADE_COMPLETE, &M::HandleBuildComplete);
    // Hears errors of the whole connection, not just those of requests that a lesson has caused.
    On(NetNotifyPublic::NET_ERROR_CODE, &M::HandleRefusal);
  }

 private:
  static NewbieGuideDataMgr& Lessons() {
    HOTFIX();
    return *NewbieGuideDataMgr::Instance();
  }

  void HandleShowNewbieGuideWindow(const NewbieGuideVOPtr& vo) {
    HOTFIX(this, vo);
    if (!vo) return Debuger::LogError("Guide: there is no step to show");
    // The mask goes up before the delay, or the player could tap on while the step is still
    // waiting.
    HandleShowNewbieGuideMask();
    // The action holds the step itself, so it stays alive for as long as the delay lasts.
    Lessons().IsDelayed(vo, {this, [this, vo] { InitView(vo); }});
  }

  void InitView(const NewbieGuideVOPtr& vo) {
    HOTFIX(this, vo);
    // Once more, because the overlay may have been closed or its mask lifted during the delay.
    HandleShowNewbieGuideMask();
    // The camera may still be travelling when the step is shown; FollowTarget keeps the pointer on
    // the place meanwhile.
    if (vo->IsMoveCamera) GameCameraMgr::Instance()->MoveToBuilding(vo->MoveCameraPos, false);
    if (View()) View()->InitView(vo);
  }

  void HandleHideNewbieGuideWindow() {
    HOTFIX(this);
    if (!View()) return;
    // Within a lesson only the step is taken away and the mask stays for the next one. The panel
    // closes once no lesson is open.
    Lessons().IsOpenNewbieGuide() ? View()->ShowMask() : CloseView(UIMgr::Layer::NewbieGuide);
  }

  void HandleShowNewbieGuideMask() {
    HOTFIX(this);
    // The handlers are added only to a window that was just opened. Adding them on each call would
    // make one tap count several times.
    if (OpenOnce(GameDefine::UIPathDefine::NewbiGuidePanel, UIMgr::Layer::NewbieGuide)) AddEvent();
    if (!View()) return;
    View()->Show();
    View()->ShowMask();
  }

  void HandleHideNewbieGuideMask() {
    HOTFIX(this);
    if (View()) View()->HideMask();
  }

  void AddEvent() {
    HOTFIX(this);
    Hear(NewbieGuideWindow::DialogClick, &NewbieGuideMediator::OnDialogClick);
    Hear(NewbieGuideWindow::FingerClick, &NewbieGuideMediator::OnFingerClick);
    Hear(NewbieGuideWindow::AreaClick, &NewbieGuideMediator::OnAreaClick);
    Hear(NewbieGuideWindow::FrameClick, &NewbieGuideMediator::OnFrameClick);
  }

  void OnDialogClick() {
    HOTFIX(this);
    Lessons().CheckSubNodeGuide();
  }

  void OnFingerClick() {
    HOTFIX(this);
    Lessons().CheckSubNodeGuide();
  }

  void OnAreaClick() {
    HOTFIX(this);
    Lessons().CheckSubNodeGuide();
  }

  void OnFrameClick() {
    HOTFIX(this);
    // A tap on the frame, or on the copied button, stands for the target itself and is passed on
    // to it. The other three forms have nothing to press and just move the lesson on.
    Lessons().ClickTarget();
  }

  // ---- what starts and ends a lesson ----

  void HandleNodeNewbieGuide(int id) {
    HOTFIX(this, id);
    // Only 1 to 99 can end a lesson's node; other numbers are passed over.
    if (id > 0 && id <= 99) Lessons().SetNodeEnd(id);
  }

  void HandleCustomGuide(int id) {
    HOTFIX(this, id);
    // The reports from MapGuide::EndBeat arrive here, 2 after the dragon and 3 after the building.
    Lessons().CheckCustomGuide(id);
  }

  void HandleTaskFinish(int id) {
    HOTFIX(this, id);
    Lessons().CheckTaskFinishGuide(id);
  }

  void HandleSceneComplete() {
    HOTFIX(this);
    // The scene is read only after the wait, in LookAtScene, so what counts is the one that stands
    // by then.
    TimeDataMgr::Instance()->DelayedExecute(1, {this, &NewbieGuideMediator::LookAtScene});
  }

  void LookAtScene() {
    HOTFIX(this);
    const SceneType scene = SceneMgr::Instance()->CurrSceneType();
    if (scene == SceneType::Map) Lessons().CheckSceneComplete();
    if (scene != SceneType::City) return;
    // In the city either the lessons for buildings are looked at, or one that is still open from
    // before is closed. It is never both.
    if (UserDataMgr::Instance()->IsFirst())
      Lessons().CheckBuildComplete();
    else if (Lessons().IsOpenNewbieGuide())
      Lessons().Close();
  }

  void HandleBuildComplete(const CityEntityVOPtr& vo) {
    HOTFIX(this, vo);
    if (!vo) return;
    // The captured pointer keeps the building's data alive past the notification. Type and level
    // are read a frame later and passed on as key and value.
    TimeDataMgr::Instance()->ExecuteForNextFrame([vo] {
      PB::Table::KvField building;
      building.set_key(int(vo->Type));
      building.set_value(vo->Level);
      Lessons().CheckBuildComplete(building);
    });
  }

  // What the lesson waits for will not come.
  void HandleRefusal(int code) {
    HOTFIX(this, code);
    // The code isn't looked at: whichever error comes ends an open lesson, so that the player
    // isn't left behind the mask.
    if (Lessons().IsOpenNewbieGuide()) Lessons().Close();
  }
};
KORV_MEDIATOR(NewbieGuideMediator)

}  // namespace KorvGame
