#pragma once
// The controller of a window: holds it from its opening until the window says that it closes.
//
//   void AccountSettingMediator::HandleShow() {
//     HOTFIX(this);
//     if (!OpenOnce("Prefabs/UI/Panel/Set/AccountSetting Panel", UIMgr::Layer::UI)) return;  // it is open already
//     Hear(AccountSettingWindow::bind_wnd, &AccountSettingMediator::OnBind);
//     Watch(TimeDataMgr::Instance()->OnNextDayEvent, &AccountSettingMediator::HandleUpdate);
//   }

#include "core/Mediator.h"
#include "core/Subscriptions.h"
#include "ui/UIMgr.h"

namespace KorvGame {

// What scripts call as base.WindowMediator, whatever the window.
class AnyWindowMediator {
 public:
  virtual void LetGo() = 0;

 protected:
  ~AnyWindowMediator() = default;
};

template <class Self, class TView>
class WindowMediator : public BaseMediator<Self, TView>, public AnyWindowMediator {
 public:
  using WindowMediator::BaseMediator::BaseMediator;

  // The window may stay open after it has said this (UIMgr::CloseAllExcept); the next opening finds it again.
  virtual void OnPreClose() {
    HOTFIX(this);
    if (this->View()) this->View()->EventCenter.Cleanup();
    this->SetView(nullptr);
    watched_.Clear();
  }
  void LetGo() final {
    HOTFIX(this);
    WindowMediator::OnPreClose();
  }

 protected:
  // True when there is a new window to listen to.
  bool OpenOnce(const char* uiPath, UIMgr::Layer layer) {
    HOTFIX(this, uiPath, layer);
    if (this->View() || !this->Open(uiPath, layer)) return false;
    Hear(UIBase::PreClose, &WindowMediator::OnPreClose);
    return true;
  }
  // The same with a window that came in another way, open before or not.
  void Hold(TView* window) {
    HOTFIX(this, window);
    OnPreClose();
    this->SetView(window);
    if (window) Hear(UIBase::PreClose, &WindowMediator::OnPreClose);
  }
  // Both do nothing while it is closed.
  void CloseView(UIMgr::Layer layer = UIMgr::Layer::UI) {
    HOTFIX(this, layer);
    if (this->View()) UIMgr::Instance()->PopUI(this->View(), layer);
  }
  void RaiseView() {
    HOTFIX(this);
    if (this->View()) UIMgr::Instance()->Top(this->View(), UIMgr::Layer::UI);
  }
  // Until the window closes.
  template <class... A, class M, class... P>
  void Hear(const Notice<A...>& event, void (M::*handler)(P...)) {
    this->View()->AddListener(event, {static_cast<M*>(this), handler});
  }
  // The same for an event of a store, of the clock or of GlobalEventMgr.
  template <class Event, class M, class... P>
  void Watch(Event& event, void (M::*handler)(P...)) {
    watched_.Add(event, {static_cast<M*>(this), handler});
  }

 private:
  Subscriptions watched_;
};

}  // namespace KorvGame
