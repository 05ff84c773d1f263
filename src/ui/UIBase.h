#pragma once
// What windows and their parts derive from.

#include <map>
#include <memory>
#include <string>

#include "core/LocalEventCenter.h"
#include "ui/UITransform.h"
#include "util/Hotfix.h"
#include "util/Script.h"

namespace KorvGame {

// The base of every own component of the interface: reaches its nodes by path. OnInit and OnInitEvent run once, when
// the component is created.
class FindNoder : public Component {
 public:
  UITransContainer& Trans();
  void SetTrans(SceneObject* root) {
    HOTFIX(this, root);
    _trans = std::make_unique<UITransContainer>(root);
  }

  virtual void OnInit() = 0;                    // finds and names the nodes
  virtual void OnInitEvent() { HOTFIX(this); }  // binds their events

  void Created() override;

  Script::Extras LuaExtendtionDic;  // scripts keep values of their own here

  template <class T>
  static void Made(T* component) {
    HotfixMade(component);
  }

 private:
  std::unique_ptr<UITransContainer> _trans;
};

enum class UIType { None = 0, Full = 1, Popup = 2, Toast = 3 };

// A window. It talks to its controller only through its own event centre, and says "PreClose" before it closes.
class UIBase : public FindNoder, public EventOwner<UIBase> {
 public:
  static constexpr Notice<> PreClose{"PreClose"};

  UIType mUIType = UIType::None;

  void Settings(Fields& fields) override;
  void OnInit() override { HOTFIX(this); }
  virtual void OnHide() { HOTFIX(this); }
  virtual void OnShow() { HOTFIX(this); }
  virtual void OnPreClose() { HOTFIX(this); }
  virtual void OnCreate() { HOTFIX(this); }
  virtual void InitHelp(const std::string& pathName);  // the customer-service button, for windows that have a help link

  void Show();
  void Hide();
  void Close();
  void PlaySoundOpenWindow(UIBase* uibase);
  void PlaySoundCloseWindow(UIBase* uibase);

  void Relay(std::string_view button, const Notice<>& event);  // a tap on it tells the controller

  // What stepping back means, as with Escape at a desk: the window's own way out. False: it is for what lies below.
  virtual bool StepBack();
  void AddWayOut(std::string_view button);  // the first one that is shown is pressed

  // Shows a page of the customer service; filled in by its wrapper.
  static inline Delegate<void(const std::string&)> OpenHelpPage;

 protected:
  bool PressWayOut();

 private:
  std::vector<std::string> waysOut_;
};

// Fills the screen; its back button closes it, its close button leads to the main screen.
class UIFullScreen : public UIBase {
 public:
  bool useMask = true;
  void Created() override;
  void Settings(Fields& fields) override;
  virtual void OnBackBtnClick();
  virtual void OnCloseBtnClick();
  virtual void SetTitleName(std::string_view title, const std::string& key);
  // Back and close: those of a TitleBar, or any two.
  void BindTitleBar(const std::string& bar = "Top");
  void BindTitleBar(std::string_view back, std::string_view close);
};

// Lies over a mask that covers the screen and closes it when tapped.
class UIPopup : public UIBase {
 public:
  static constexpr std::string_view LabelPopUpTitle = "PopUpFrame/PopUpTop/LabelPopUpTitle";
  void Created() override;
  // A popup in another layer than UI must close itself from there.
  virtual void OnMaskClick();
  bool StepBack() override;  // without a button that leads out, a tap beside it
  virtual void SetPopUpTitle(const std::string& key);
  virtual void SetPopUpTitleText(const std::string& text);
  virtual void SetPopUpTitle(std::string_view title, const std::string& key);
  virtual void SetPopUpTitleText(std::string_view title, const std::string& text);
};

// A window whose controller lets go of it when it closes.
template <class Base>
class Mediated : public Base {
 public:
  void OnPreClose() override {
    HOTFIX(this);
    this->Broadcast(UIBase::PreClose);
  }
};

}  // namespace KorvGame
