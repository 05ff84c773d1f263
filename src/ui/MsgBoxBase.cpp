/*
 * Fills a message box with texts and callbacks, and floats short texts taken from a pool. A click
 * runs the handler that Bind set, which pops the box and then runs the callback. Forget puts an
 * open box back to its start, so it belongs before the setters of a new question, not after them.
 * A toast takes a place in ToastQueue, waits its turn in Show and goes to a ToastLabel, which
 * fades in and out, calls LabelFinished and returns itself to the pool.
 */
#include "ui/MsgBoxBase.h"

#include <algorithm>

#include "assets/PoolMgr.h"
#include "engine/Tween.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"

namespace KorvGame {

using Engine::AlphaTween;
using Engine::PositionTween;

KORV_COMPONENT(MsgBoxBase)
KORV_COMPONENT(Toast)
KORV_COMPONENT(ToastLabel)

void MsgBoxBase::OnInit() {
  HOTFIX(this);
  AddWayOut(BTN_CANCEL);
  Forget();
}

// Tries three ways in turn: the way out that OnInit registered, the background if a click is bound
// to it, then the confirm button. False means that none of them was there.
bool MsgBoxBase::StepBack() {
  HOTFIX(this);
  if (PressWayOut()) return true;
  SceneObject* way = blurBgObj.Get();
  if (!way || UITransEvent::Get(way)->onClick.Empty()) way = Object()->Find(BTN_CONFIRM);
  if (way) UITransEvent::Get(way)->OnClick();
  return way != nullptr;
}

// Set puts the new handler in place of the former one, which is how Forget takes old callbacks
// off. A box without that button is left alone.
void MsgBoxBase::Bind(const char* button, Action callback) {
  HOTFIX(this, button, callback);
  SceneObject* node = Object()->Find(button);
  if (!node) return;
  UITransEvent::Get(node)->onClick.Set({this, [this, callback = std::move(callback)] {
                                          const Action then = callback;  // closing drops this list
                                          UIMgr::Instance()->PopUI(this, UIMgr::Layer::System);
                                          then();
                                        }});
}

void MsgBoxBase::Updated() {
  HOTFIX(this);
  // OnConfirm stores only a callback that tests true, so a false one here has lost its owner
  // since. An empty answer_ waits for nobody and leaves the box open.
  if (answer_ && !*answer_) UIMgr::Instance()->PopUI(this, UIMgr::Layer::System);
}

void MsgBoxBase::Forget() {
  HOTFIX(this);
  answer_.reset();
  Bind(BTN_CONFIRM, {});
  Bind(BTN_CANCEL, {});
  if (blurBgObj) UITransEvent::Get(blurBgObj.Get())->onClick.Clear();
  SceneObject* message = Object()->Find(LABEL_MSG);
  // Undoes what SetContentAlignLeft did for an earlier question.
  if (Label* label = message ? message->Get<Label>() : nullptr) {
    label->SetAlignment(Engine::Align::Automatic);
    label->SetSpacing(0, 0);
  }
}

MsgBoxBase* MsgBoxBase::OnConfirm(Action confirmCallback) {
  HOTFIX(this, confirmCallback);
  // Copied before the move below. An empty callback isn't stored, or Updated would close the box
  // the next time it runs.
  if (confirmCallback) answer_ = confirmCallback;
  Bind(BTN_CONFIRM, std::move(confirmCallback));
  return this;
}
MsgBoxBase* MsgBoxBase::OnCancel(Action cancelCallback) {
  HOTFIX(this, cancelCallback);
  Bind(BTN_CANCEL, std::move(cancelCallback));
  return this;
}

void MsgBoxBase::SetMsg(const std::string& strMsg) {
  HOTFIX(this, strMsg);
  Trans()[LABEL_MSG].SetText(strMsg);
}
void MsgBoxBase::SetTitle(const std::string& strTitle) {
  HOTFIX(this, strTitle);
  Trans()[LABEL_TITLE].SetText(strTitle);
}
void MsgBoxBase::SetConfirmLabel(const std::string& strConfirm) {
  HOTFIX(this, strConfirm);
  Trans()[LABEL_BTN_CONFIRM].SetText(UIUtil::XLAT(strConfirm.empty() ? "Confirm" : strConfirm, true, true));
}
void MsgBoxBase::SetCancelLabel(const std::string& strCancel) {
  HOTFIX(this, strCancel);
  Trans()[LABEL_BTN_CANCEL].SetText(UIUtil::XLAT(strCancel.empty() ? "Cancel" : strCancel, true, true));
}

void MsgBoxBase::SetButtonTexts(const std::string& confirm, const std::string& cancel) {
  HOTFIX(this, confirm, cancel);
  Trans()[LABEL_BTN_CONFIRM].SetText(LanguageTag::ToUpper(UIUtil::GetBoldBBCodeString(confirm)));
  Trans()[LABEL_BTN_CANCEL].SetText(LanguageTag::ToUpper(UIUtil::GetBoldBBCodeString(cancel)));
}

void MsgBoxBase::SetContentAlignLeft() {
  HOTFIX(this);
  if (Label* label = Trans()[LABEL_MSG].label()) {
    label->SetAlignment(Engine::Align::Left);
    label->SetSpacing(0, 12);
  }
}

SceneObject* MsgBoxBase::AddBlurObj() {
  HOTFIX(this);
  if (blurBgObj) return blurBgObj.Get();
  SceneObject* asset = ResourceMgr::Instance()->Load<SceneObject>(UIFramePath::UIBlur, LoadType::Resources);
  if (!asset) {
    Debuger::LogError("UIMgr MsgBox() No Find UIBlurHQ!");
    return nullptr;
  }
  blurBgObj = asset->Copy(Object());
  blurBgObj->SetName("BlurBg");
  blurBgObj->SetLocalScale({1, 1, 1});
  if (auto* picture = blurBgObj->Get<Widget>()) {
    picture->SetAnchors(Object(), -2, -2, 2, 2);  // no bright line at the screen's edges
    picture->SetDepth(-1);
  }
  return blurBgObj.Get();
}

// ---- toasts ----

void Toast::ShowToastLabel(const std::string& msg) {
  HOTFIX(this, msg);
  if (ToastQueue.size() >= 10) return;
  // Queued before Show starts, so the size counts this text too: the first gets pending 1 and
  // waits 0 seconds, the third waits 1 and the tenth 4.5. An eleventh is dropped.
  ToastQueue.push_back(toastID);
  StartRoutine(Show(msg, int(ToastQueue.size())));
}

// The text comes by value because the routine goes on when the caller's string may be gone.
Routine Toast::Show(std::string msg, int pending) {
  HOTFIX_ROUTINE(this, msg, pending);
  co_await Seconds{float(pending - 1) * 0.5f};
  SceneObject* asset = Object()->Find(toastLabel);
  SceneObject* shown = asset ? ObjectPool::PoolMgr::Instance()->InitPool(asset, PoolType::UI) : nullptr;
  if (!shown) co_return;
  ComUtil::AttachIdentity(Object(), shown);
  ++Depth;
  if (auto* label = shown->Get<ToastLabel>()) label->InitToastLabel(msg, Depth);
  ++toastID;
}

// The queue is read only for its size, so it doesn't matter which entry goes.
void Toast::LabelFinished() {
  HOTFIX(this);
  if (!ToastQueue.empty()) ToastQueue.erase(ToastQueue.begin());
}

void ToastLabel::InitToastLabel(const std::string& msg, int depth) {
  HOTFIX(this, msg, depth);
  constexpr int kOneLine = 48, kMargins = 8;
  auto* plate = Object()->Get<Widget>();
  if (plate) plate->SetDepth(depth);
  if (Label* label = Trans()[LabelMsg].label()) {
    label->SetDepth(depth + 1);
    label->SetText(msg);
    // Measured after SetText: a text 60 high gets a plate of 68, while one 30 high would need 38
    // and gets 48.
    if (plate) plate->SetHeight(std::max(kOneLine, int(label->PrintedSize().y) + kMargins));
  }
  PositionTween::Make(Object(), {0, 100}, {0, 300}, 2)->Play();
  Fade(0, 1, 0, {this, &ToastLabel::ShowLabel});
}

void ToastLabel::Fade(float from, float to, float delay, Action then) {
  HOTFIX(this, from, to, delay, then);
  auto* tween = AlphaTween::Make(Object(), from, to, 0.5f);
  tween->delay = delay;
  tween->onFinished.Set(std::move(then));
  tween->Play();
}

void ToastLabel::ShowLabel() {
  HOTFIX(this);
  Fade(1, 0, 1.5f, {this, &ToastLabel::OnFinish});
}

void ToastLabel::OnFinish() {
  HOTFIX(this);
  // Looked up before the release, while the label still hangs below its Toast.
  if (auto* toast = Object()->GetAbove<Toast>()) toast->LabelFinished();
  ObjectPool::PoolMgr::Instance()->ReleasePool(Object(), PoolType::UI);
}

}  // namespace KorvGame
