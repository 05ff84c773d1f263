/*
 * Opens, stacks and closes windows, and builds message boxes, toasts and the marquee on top of
 * that. A push looks for the window's name in uiDic: a window already there is raised in its
 * layer, a new one is copied from its asset, hidden, entered in uiDic and then given depths, a
 * parent and a place in the layer's list by InitUI. Each layer deals out panel depths from a
 * running counter and numbers its windows afresh after a pop or a raise. A window that closes has
 * to leave both the layer's list and uiDic, or a later push would take it for open.
 */
#include "ui/UIMgr.h"

#include <algorithm>

#include "assets/PoolMgr.h"
#include "core/AppFacade.h"
#include "core/GlobalEventMgr.h"
#include "core/Mediator.h"
#include "core/NotifyPublic.h"
#include "engine/SceneParts.h"
#include "ui/Helper.h"
#include "ui/Marquee.h"
#include "ui/MsgBoxBase.h"
#include "ui/TipsNotifyPublic.h"
#include "ui/UIUtil.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"

namespace KorvGame {
namespace {

constexpr const char* kRedWarningPath = "Prefabs/Effect/Scene/City/RedWarning";

using Layer = UIMgr::Layer;
constexpr Layer kAllLayers[] = {Layer::Scene,  Layer::UI,    Layer::NewbieGuide,
                                Layer::System, Layer::Cloud, Layer::NotRemove};

// "Prefabs/UI/Frame/MessageBox/Toast" gives "Toast". Without a slash rfind returns npos, which
// wraps to 0 when 1 is added, so the whole text is the name.
std::string WindowName(const std::string& uiPath) {
  return uiPath.substr(uiPath.rfind('/') + 1);
}

// Controllers open their windows through this door.
const bool kDoor = (WindowDoor::open = [](std::string_view uiPath, int layer) -> Bindable* {
  // The number is cast unchecked; LayerOf throws for one outside 0 to 5.
  return UIMgr::Instance()->PushUI(std::string(uiPath), Layer(layer));
});
// Gives scripts a plain pointer, null when no box could be made, and keeps only the low eight bits
// of boxType.
MsgBoxBase* Ask(UIMgr& mgr, const std::string& msg, int boxType) {
  return mgr.MsgBox(msg, uint8_t(boxType)).Get();
}
const Script::Expose<UIMgr> kScript = Script::Expose<UIMgr>("Instance", &UIMgr::Instance)("Find", &UIMgr::Find)(
    "PopUI", &UIMgr::PopUI)("CloseLayerAll", &UIMgr::CloseLayerAll)("Toast", &UIMgr::Toast)("MsgBox", &Ask);
const Script::Expose<MsgBoxBase> kBoxScript =
    Script::Expose<MsgBoxBase>("OnConfirm", &MsgBoxBase::OnConfirm)("OnCancel", &MsgBoxBase::OnCancel);
// Hands over a function, not the root itself, so that no root is looked for or built before
// somebody calls it.
const bool kPool = bool(ObjectPool::PoolMgr::UIRoot = [] { return UIMgr::Instance()->uiRoot(); });

// What a held finger shows goes with the window below it.
void CloseTips() {
  GlobalEventMgr::Instance()->Broadcast(BlockTipsForceClose);
  GlobalEventMgr::Instance()->Broadcast(EquipBlockTipsForceClose);
}

}  // namespace

// ---- one layer ----

SceneObject* UIMgr::UILayer::Parent() {
  HOTFIX(this);
  if (!uiParent) uiParent = UIMgr::Instance()->uiRoot();
  return uiParent.Get();
}

void UIMgr::UILayer::InitUI(UIBase* uiBase) {
  HOTFIX(this, uiBase);
  if (std::find(uiList.begin(), uiList.end(), uiBase) != uiList.end()) return Top(uiBase);
  const auto panels = uiBase->Object()->GetAllBelow<Panel>(true);
  if (panels.empty()) return Debuger::LogError("panel is not found------>" + uiBase->Object()->Name());
  SetDepth(panels);
  ComUtil::Attach(Parent(), uiBase->Object());
  // Taken before push_back, after which back() would be the new window itself. Only a Full window
  // hides the one below it.
  const Ref<UIBase> below = !uiList.empty() && uiBase->mUIType == UIType::Full ? uiList.back() : nullptr;
  uiList.push_back(uiBase);
  uiBase->Show();
  // Tested again after Show, which may have run code that closed the window below.
  if (below) below->Hide();
  onTopChanged();
}

// The panels' own depths count only for their order, and equal ones keep the order they came in.
// Three panels in an empty layer with base 1000 get 1000, 1002 and 1004, and nextDepth ends at
// 1006. The list is a copy, so sorting it leaves the caller's alone.
void UIMgr::UILayer::SetDepth(std::vector<Panel*> panels) {
  HOTFIX(this, panels);
  std::stable_sort(panels.begin(), panels.end(), [](Panel* a, Panel* b) { return a->Depth() < b->Depth(); });
  if (nextDepth == -1) nextDepth = baseDepth_;
  for (Panel* panel : panels) {
    panel->SetDepth(nextDepth);
    nextDepth += delta;
  }
}

// Sets the counter back to the window's lowest panel: with panels at 1004 and 1006 the next window
// starts at 1004. This fits only the uppermost window, as those above it would share their depths
// with the next.
void UIMgr::UILayer::RevertDepth(UIBase* uiBase) {
  HOTFIX(this, uiBase);
  const auto panels = uiBase->Object()->GetAllBelow<Panel>(true);
  if (panels.empty()) return;
  nextDepth = (*std::ranges::min_element(panels, {}, &Panel::Depth))->Depth();
}

// Closes the gaps: when the window at 1000 has gone, single panels at 1002 and 1004 move to 1000
// and 1002. Windows that were destroyed without being closed are dropped first, since the loop
// reaches into each one.
void UIMgr::UILayer::Redepth() {
  HOTFIX(this);
  std::erase_if(uiList, [](auto& window) { return !window; });
  nextDepth = baseDepth_;
  for (auto& window : uiList) SetDepth(window->Object()->GetAllBelow<Panel>(true));
}

void UIMgr::UILayer::PopUI(UIBase* uiBase) {
  HOTFIX(this, uiBase);
  auto it = std::find(uiList.begin(), uiList.end(), uiBase);
  if (it == uiList.end()) return Debuger::LogError("out of control error!--------->" + uiBase->Object()->Name());
  // Leaves the list and uiDic before Close, so that code run by Close no longer finds the window
  // open.
  uiList.erase(it);
  UIMgr::Instance()->RemoveFromDic(uiBase);
  uiBase->Close();
  // Has to come before back() is used, as it also removes the empty references that would
  // otherwise be called.
  Redepth();
  // Brings back a window that a Full one had hidden in InitUI.
  if (!uiList.empty()) uiList.back()->Show();
  onTopChanged();
}

// Moves the window to the end of the list: raising the first of A, B, C gives B, C, A. The window
// has to be in this very layer; one that is open in another is only logged. Unlike InitUI this
// hides nothing below.
void UIMgr::UILayer::Top(UIBase* uiBase) {
  HOTFIX(this, uiBase);
  if (!uiBase) return Debuger::LogError("UIMgr UILayer Top() param uibase is null!");
  auto it = std::find(uiList.begin(), uiList.end(), uiBase);
  if (it == uiList.end())
    return Debuger::LogError("UIMgr UILayer Top() param uibase" + uiBase->Object()->Name() + " not in DepthLst null!");
  uiList.erase(it);
  uiList.push_back(uiBase);
  Redepth();
  uiBase->Show();
  onTopChanged();
}

void UIMgr::UILayer::CloseAll() {
  HOTFIX(this);
  // The list is emptied before the first Close, so a window opened in this layer meanwhile goes
  // into the new list and stays.
  const auto now = std::exchange(uiList, {});
  for (auto& window : now)
    if (window) {
      window->Close();
      UIMgr::Instance()->RemoveFromDic(window.Get());
    }
  // Back to the base depth only if the layer is still empty; otherwise the new windows' depths
  // would be dealt out twice.
  if (uiList.empty()) nextDepth = -1;
  onTopChanged();
}

void UIMgr::UILayer::CloseAllExcept(UIBase* exceptUI) {
  HOTFIX(this, exceptUI);
  if (!exceptUI) return CloseAll();
  // A copy, because the loop erases from uiList itself.
  const auto now = uiList;
  for (auto& window : now)
    if (window && window != exceptUI) {
      window->Close();
      std::erase(uiList, window);
      UIMgr::Instance()->RemoveFromDic(window.Get());
    }
  // Runs even if the kept window lies in another layer. UIMgr::CloseAllExcept comes here once for
  // each layer it clears, so OnPreClose has to bear being called several times in a row.
  exceptUI->OnPreClose();
  onTopChanged();
}

void UIMgr::UILayer::ShowAll() {
  HOTFIX(this);
  // Walks a copy, so the loop holds even if Show changes uiList.
  for (auto& window : std::vector(uiList))
    if (window) window->Show();
}

void UIMgr::UILayer::HideAll() {
  HOTFIX(this);
  for (auto& window : std::vector(uiList))
    if (window) window->Hide();
}

// ---- the manager ----

UIMgr::UIMgr() : layers{UILayer(500), UILayer(1000), UILayer(2000), UILayer(2500), UILayer(3000), UILayer(1500)} {
  HOTFIX_CONSTRUCTED(this);
}

// Only the last part of the path counts, neither its folder nor the layer. An entry whose window
// has been destroyed gives null, the same as no entry, so the next push makes a new one.
UIBase* UIMgr::Find(const std::string& uiPath) {
  HOTFIX(this, uiPath);
  auto* found = uiDic.Find(WindowName(uiPath));
  return found ? found->Get() : nullptr;
}

// A new window, created and hidden, in no layer yet.
UIBase* UIMgr::Instantiate(const std::string& uiPath, LoadType type) {
  HOTFIX(this, uiPath, type);
  SceneObject* asset = ResourceMgr::Instance()->Load<SceneObject>(uiPath, type);
  if (!asset) return nullptr;
  SceneObject* object = asset->Copy();
  // Has to be named before it goes into uiDic, and keep that name: RemoveFromDic looks the entry
  // up by the object's name at the time of closing.
  object->SetName(WindowName(uiPath));
  // An asset without a window component gets a plain UIBase, which the typed PushUI then casts to
  // null for any other class.
  auto* window = object->GetOrAdd<UIBase>();
  uiDic.Set(object->Name(), window);
  window->OnCreate();
  window->Hide();
  return window;
}

UIBase* UIMgr::CreateUI(const std::string& uiPath, LoadType type, Layer layer) {
  HOTFIX(this, uiPath, type, layer);
  if (UIBase* open = Find(uiPath)) {
    // The layer asked for should be the one the window was opened in: Top logs an error for
    // another, yet the window is still returned.
    open->PlaySoundOpenWindow(open);
    LayerOf(layer).Top(open);
    return open;
  }
  UIBase* window = Instantiate(uiPath, type);
  if (!window) {
    Debuger::LogError("asset is not found------>" + uiPath);
    return nullptr;
  }
  window->PlaySoundOpenWindow(window);
  LayerOf(layer).InitUI(window);
  window->InitHelp(WindowName(uiPath));
  return window;
}

void UIMgr::CreateUIAsync(const std::string& uiPath, LoadType type, const Opened& callback, Layer layer) {
  HOTFIX(this, uiPath, type, callback, layer);
  if (!callback) return Debuger::LogError("callback is null");
  // Held by a Ref, as the callback may close the window; it is tested again before the sound is
  // played. The same goes for the new window further down.
  if (Ref<UIBase> open = Find(uiPath)) {
    LayerOf(layer).Top(open.Get());
    callback(open.Get());
    if (open) open->PlaySoundOpenWindow(open.Get());
    return;
  }
  const Ref<UIBase> window = Instantiate(uiPath, type);
  if (!window) {
    // A failed load still calls back, with null, so whoever waits for the window learns of it.
    callback(nullptr);
    return Debuger::LogError("asset is not found------>" + uiPath);
  }
  LayerOf(layer).InitUI(window.Get());
  callback(window.Get());
  if (!window) return;
  window->PlaySoundOpenWindow(window.Get());
  window->InitHelp(WindowName(uiPath));
}

void UIMgr::CloseOthers(const std::string& uiPath, Layer layer) {
  HOTFIX(this, uiPath, layer);
  // If the wanted window is open already it is spared, and the push that follows raises it instead
  // of building it anew.
  if (UIBase* open = Find(uiPath))
    LayerOf(layer).CloseAllExcept(open);
  else
    LayerOf(layer).CloseAll();
  CloseTips();
}

UIBase* UIMgr::Push(const std::string& uiPath, LoadType type, Layer layer) {
  HOTFIX(this, uiPath, type, layer);
  // Goes out before the window is made, so listeners do not find a new one yet.
  AppFacade::Instance()->SendNotification(NotifyPublic::OPEN_PANEL);
  return CreateUI(uiPath, type, layer);
}
void UIMgr::PushAsync(const std::string& uiPath, LoadType type, Opened callback, Layer layer) {
  HOTFIX(this, uiPath, type, callback, layer);
  AppFacade::Instance()->SendNotification(NotifyPublic::OPEN_PANEL);
  CreateUIAsync(uiPath, type, callback, layer);
}
UIBase* UIMgr::Change(const std::string& uiPath, LoadType type, Layer layer) {
  HOTFIX(this, uiPath, type, layer);
  CloseOthers(uiPath, layer);
  return Push(uiPath, type, layer);
}
void UIMgr::ChangeAsync(const std::string& uiPath, LoadType type, Opened callback, Layer layer) {
  HOTFIX(this, uiPath, type, callback, layer);
  CloseOthers(uiPath, layer);
  PushAsync(uiPath, type, std::move(callback), layer);
}

void UIMgr::PopUI(UIBase* uiBase, Layer layer) {
  HOTFIX(this, uiBase, layer);
  if (!uiBase) return Debuger::LogError("UIMgr PopUI() param uiBase is null!");
  LayerOf(layer).PopUI(uiBase);
  // Played even if the layer did not know the window and has only logged it.
  uiBase->PlaySoundCloseWindow(uiBase);  // its object lives until the end of the frame
  CloseTips();
}

void UIMgr::Top(UIBase* uibase, Layer layer) {
  HOTFIX(this, uibase, layer);
  LayerOf(layer).Top(uibase);
}

void UIMgr::RemoveFromDic(UIBase* uibase) {
  HOTFIX(this, uibase);
  if (!uibase) return Debuger::LogError("UIMgr RemoveFromDic() uibase is null!");
  if (!uiDic.Remove(uibase->Object()->Name()))
    Debuger::LogError("UIMgr RemoveFromDic() no uiBase " + uibase->Object()->Name());
}

void UIMgr::ShowUI(UIBase* ui) {
  HOTFIX(this, ui);
  if (ui) ui->Show();
}
void UIMgr::ShowUI(const std::string& uiPath) {
  HOTFIX(this, uiPath);
  ShowUI(Find(uiPath));
}
void UIMgr::HideUI(UIBase* ui) {
  HOTFIX(this, ui);
  if (ui) ui->Hide();
}
void UIMgr::HideUI(const std::string& uiPath) {
  HOTFIX(this, uiPath);
  HideUI(Find(uiPath));
}
void UIMgr::ShowLayerAll(Layer layer) {
  HOTFIX(this, layer);
  LayerOf(layer).ShowAll();
}
void UIMgr::HideLayerAll(Layer layer) {
  HOTFIX(this, layer);
  LayerOf(layer).HideAll();
}
void UIMgr::CloseLayerAll(Layer layer) {
  HOTFIX(this, layer);
  LayerOf(layer).CloseAll();
}
// Shows each window in the lists, including those a Full window had hidden beneath it.
void UIMgr::ShowAll() {
  HOTFIX(this);
  for (Layer layer : kAllLayers)
    if (layer != Layer::NotRemove) ShowLayerAll(layer);
}
// Passes over the guide's windows as well, which ShowAll does not.
void UIMgr::HideAll() {
  HOTFIX(this);
  for (Layer layer : kAllLayers)
    if (layer != Layer::NotRemove && layer != Layer::NewbieGuide) HideLayerAll(layer);
}
// Takes in NotRemove too, unlike ShowAll and HideAll.
void UIMgr::CloseAll() {
  HOTFIX(this);
  for (Layer layer : kAllLayers) CloseLayerAll(layer);
}

void UIMgr::CloseAllExcept(const std::string& uiPath, bool isCloseNewbie) {
  HOTFIX(this, uiPath, isCloseNewbie);
  UIBase* kept = Find(uiPath);
  // With no such window open all six layers are cleared, NewbieGuide and NotRemove among them,
  // whatever isCloseNewbie says.
  if (!kept) return CloseAll();
  for (Layer layer : {Layer::Scene, Layer::UI, Layer::System, Layer::Cloud}) LayerOf(layer).CloseAllExcept(kept);
  if (isCloseNewbie) LayerOf(Layer::NewbieGuide).CloseAllExcept(kept);
  CloseTips();
}

// ---- boxes and notices ----

MsgBoxRef::MsgBoxRef(MsgBoxBase* box) : box_(box) {}
MsgBoxBase* MsgBoxRef::Get() const {
  HOTFIX(this);
  // The constructor takes nothing but a MsgBoxBase, so the cast down from Component holds.
  return static_cast<MsgBoxBase*>(box_.Get());
}
// Without a box the callback is dropped and the chain goes on.
MsgBoxRef& MsgBoxRef::OnConfirm(Action callback) {
  HOTFIX(this, callback);
  if (Get()) Get()->OnConfirm(std::move(callback));
  return *this;
}
MsgBoxRef& MsgBoxRef::OnCancel(Action callback) {
  HOTFIX(this, callback);
  if (Get()) Get()->OnCancel(std::move(callback));
  return *this;
}

MsgBoxBase* UIMgr::SetMsg(const std::string& msg, uint8_t boxType, const std::string& strConfirm,
                          const std::string& strCancel, bool bTitle) {
  HOTFIX(this, msg, boxType, strConfirm, strCancel, bTitle);
  // COMMON is 46 = 32 + 8 + 4 + 2 and has both bits, hence two buttons; NO_CANCEL_COMMON, 42,
  // lacks the 4 and gets one. CANCEL alone also leads to the box with one button.
  const bool two = (boxType & MB::CONFIRM) && (boxType & MB::CANCEL);
  const char* path = two ? (bTitle ? UIFramePath::MsgBoxPathTitleTwoButton : UIFramePath::MsgBoxPathNoTitleTwoButton)
                         : (bTitle ? UIFramePath::MsgBoxPathTitle : UIFramePath::MsgBoxPathNoTitle);
  // If a box from the same path is still open, this raises that one instead of making a second, so
  // the steps below have to set its contents anew.
  auto* box = PushUI<MsgBoxBase>(path, LoadType::Resources, Layer::System);
  if (!box) {
    Debuger::LogError("UIMgr MsgBox() msgBox is null!");
    return nullptr;
  }
  box->Forget();
  box->SetMsg(msg);
  box->SetConfirmLabel(strConfirm);
  if (two) box->SetCancelLabel(strCancel);

  // A box without its background still asks its question.
  SceneObject* blur = box->AddBlurObj();
  auto* area = blur ? blur->Get<BoxArea>() : nullptr;
  if (!area) {
    Debuger::LogError(blur ? "UIMgr SetMsg() boxCollider is null!" : "UIMgr SetMsg() blurBgObj is null!");
    return box;
  }
  // Only NONMODAL is looked at; the MODAL bit changes nothing here.
  area->SetEnabled(!(boxType & MB::NONMODAL));
  area->leadsOut = boxType & MB::CLICKOUTCLOSE;
  // Has to name the layer the box was pushed to, as PopUI in another would log an error and leave
  // it open.
  if (area->leadsOut) UITransEvent::Get(blur)->onClick.Set({box, [this, box] { PopUI(box, Layer::System); }});
  return box;
}

MsgBoxRef UIMgr::MsgBox(const std::string& msg, uint8_t boxType, const std::string& strConfirm,
                        const std::string& strCancel) {
  HOTFIX(this, msg, boxType, strConfirm, strCancel);
  MsgBoxBase* box = SetMsg(msg, boxType, strConfirm, strCancel, false);
  if (!box) Debuger::LogError("UIMgr MsgBox() title msgBox is null!");
  return box;
}

MsgBoxRef UIMgr::MsgBox(const std::string& msg, const std::string& title, uint8_t boxType,
                        const std::string& strConfirm, const std::string& strCancel) {
  HOTFIX(this, msg, title, boxType, strConfirm, strCancel);
  MsgBoxBase* box = SetMsg(msg, boxType, strConfirm, strCancel, true);
  if (box)
    box->SetTitle(title);
  else
    Debuger::LogError("UIMgr MsgBox() title msgBox is null!");
  return box;
}

void UIMgr::Toast(const std::string& msg) {
  HOTFIX(this, msg);
  // Inside the class, Toast alone means this method, hence the namespace in front. A toast that is
  // already open is used as it stands: it is not raised and OPEN_PANEL is not sent again.
  auto* toast = dynamic_cast<KorvGame::Toast*>(Find(UIFramePath::ToastPath));
  if (!toast) toast = PushUI<KorvGame::Toast>(UIFramePath::ToastPath, Layer::System);
  if (toast) toast->ShowToastLabel(msg);
}

void UIMgr::Marquee(const std::string& msg, int loopNum) {
  HOTFIX(this, msg, loopNum);
  const float speed = Helper::GetArgsFloat("announcement_speed");
  auto* marquee = dynamic_cast<KorvGame::Marquee*>(Find(UIFramePath::MarqueePath));
  if (!marquee) {
    // In NotRemove, so HideAll leaves it running. Only a new marquee is initialised; later
    // messages join the one that is open.
    marquee = PushUI<KorvGame::Marquee>(UIFramePath::MarqueePath, Layer::NotRemove);
    if (marquee) marquee->init();
  }
  if (marquee) marquee->AddMessage(msg, loopNum, speed);
}

void UIMgr::CloseMarquee() {
  HOTFIX(this);
  if (auto* marquee = dynamic_cast<KorvGame::Marquee*>(Find(UIFramePath::MarqueePath))) marquee->CloaeView();
}

// ---- the root ----

SceneObject* UIMgr::GetUIRoot() {
  // Takes a root already in the world first, then a copy of the asset, and at worst a bare object,
  // so callers get a parent even when the asset fails to load.
  HOTFIX(this);
  if (SceneObject* there = World::Find("UI Root")) return there;
  SceneObject* asset = ResourceMgr::Instance()->Load<SceneObject>(UIFramePath::UIRoot, LoadType::Resources);
  SceneObject* root = asset ? asset->Copy() : SceneObject::New("UI Root");
  // A copy need not bear this name, and the search above goes by it.
  root->SetName("UI Root");
  root->KeepAcrossScenes();
  return root;
}

SceneObject* UIMgr::uiRoot() {
  HOTFIX(this);
  if (!_uiroot) _uiroot = GetUIRoot();
  return _uiroot.Get();
}

// Null when the root has no child named "Camera" or that child carries no camera.
Engine::Camera* UIMgr::GetUICamera() {
  HOTFIX(this);
  SceneObject* holder = uiRoot()->Find("Camera");
  return holder ? holder->Get<Engine::Camera>() : nullptr;
}

void UIMgr::ShowRedWarning() {
  HOTFIX(this);
  // Calls are not counted: however often it is shown, one HideRedWarning ends it. After a failed
  // load the reference stays empty and the next call tries again.
  if (redWarningObj) return;
  redWarningObj = ResourceMgr::Instance()->LoadObject(kRedWarningPath, PoolType::UI);
  if (!redWarningObj) return;
  ComUtil::AttachIdentity(uiRoot(), redWarningObj.Get());
  if (SceneObject* first = redWarningObj->Child(0))
    if (auto* widget = first->Get<Widget>()) widget->SetAnchors(uiRoot(), 0, 0, 0, 0);
}

void UIMgr::HideRedWarning() {
  HOTFIX(this);
  if (!redWarningObj) return;
  ResourceMgr::Instance()->ReleaseObj(redWarningObj.Get(), PoolType::UI);
  // The pool may keep the object alive, and a reference still set would make the next
  // ShowRedWarning return at once.
  redWarningObj = nullptr;
}

void ToastOfKey(const std::string& key) {
  HOTFIX(key);
  UIMgr::Instance()->Toast(UIUtil::XLAT(key));
}

}  // namespace KorvGame
