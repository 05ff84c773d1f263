/*
 * Declares the singleton through which windows are opened, found, raised and closed, with the
 * flags and paths it works from. The public templates fill in a load type where none is given,
 * pass through a private untyped method and cast the outcome to T. Order and depths are kept by
 * each UILayer, while uiDic knows the windows of all layers by name. A window does not carry its
 * layer in this interface, so callers name it each time, and it should be the one the window was
 * opened in.
 */
#pragma once
// The window manager. Windows lie in six layers; in each, the last one opened is on top. One window of a name is open
// at a time: asking for it again brings it to the top.
//
//   auto* window = UIMgr::Instance()->PushUI<LoginWindow>(GameDefine::UIPathDefine::LoginPanel, UIMgr::Layer::UI);

#include <array>
#include <string>
#include <vector>

#include "assets/ResourceMgr.h"
#include "ui/UIBase.h"
#include "util/OrderedMap.h"

namespace KorvGame {
namespace Engine {
class Camera;
}

class MsgBoxBase;

// What a message box offers. A box is modal unless it says NONMODAL.
namespace MB {
// Single bits, to be joined with |.
constexpr uint8_t CONFIRM = 2, CANCEL = 4, MODAL = 8, NONMODAL = 16, CLICKOUTCLOSE = 32;
// 46 = 32 + 8 + 4 + 2 offers both buttons and closes on a click outside; 14 is the same without
// the 32, 42 the same without CANCEL, and 18 = 16 + 2 is a lone confirm that is not modal.
constexpr uint8_t COMMON = 46, COMMON_NOCLICKOUT = 14, NO_CANCEL_COMMON = 42, NO_CANCEL_NONMODAL = 18;
}  // namespace MB

// The last part of a window's path is its key in uiDic, so two windows whose paths end alike would
// be taken for one.
struct UIFramePath {
  static constexpr const char* UIRoot = "Prefabs/UI/Frame/UI Root";
  static constexpr const char* UIMask = "Prefabs/UI/Frame/UIMask";
  static constexpr const char* MsgBoxPathNoTitleTwoButton = "Prefabs/UI/Frame/MessageBox/MessageBoxNoTitleTwoButton";
  static constexpr const char* MsgBoxPathNoTitle = "Prefabs/UI/Frame/MessageBox/MessageBoxNoTitle";
  static constexpr const char* MsgBoxPathTitleTwoButton = "Prefabs/UI/Frame/MessageBox/MessageBoxTitleTwoButton";
  static constexpr const char* MsgBoxPathTitle = "Prefabs/UI/Frame/MessageBox/MessageBoxTitle";
  static constexpr const char* ToastPath = "Prefabs/UI/Frame/MessageBox/Toast";
  static constexpr const char* ToastLabel = "Prefabs/UI/Frame/MessageBox/ToastLabel";
  static constexpr const char* MarqueePath = "Prefabs/UI/Frame/MessageBox/Marquee";
  static constexpr const char* UIBlur = "Prefabs/UI/Frame/UIBlur";
};

// A message box to chain on; safe also when there is none: MsgBox(...).OnConfirm({this, &Shop::Buy}).
class MsgBoxRef {
 public:
  // Not explicit, so that MsgBox can simply return a pointer; null makes an empty reference.
  MsgBoxRef(MsgBoxBase* box = nullptr);
  MsgBoxRef& OnConfirm(Action callback);
  MsgBoxRef& OnCancel(Action callback);
  MsgBoxBase* Get() const;
  explicit operator bool() const { return Get(); }

 private:
  // A Ref to the base class, as MsgBoxBase is only declared in this header; Get casts it back.
  Ref<Component> box_;
};

class UIMgr : public Singleton<UIMgr> {
 public:
  // The values are places in the array of layers, and scripts and WindowDoor pass them as plain
  // numbers. Changing one means moving the base depths in the constructor along with it.
  enum class Layer { Scene = 0, UI = 1, NewbieGuide = 2, System = 3, Cloud = 4, NotRemove = 5 };

  class UILayer {
   public:
    explicit UILayer(int baseDepth) : baseDepth_(baseDepth) { HOTFIX_CONSTRUCTED(this, baseDepth); }
    int BaseDepth() const {
      HOTFIX(this);
      return baseDepth_;
    }
    // Windows already open keep their depths until the next pop or raise in this layer numbers
    // them anew.
    void SetBaseDepth(int depth) {
      HOTFIX(this, depth);
      baseDepth_ = depth;
    }
    SceneObject* Parent();

    void InitUI(UIBase* uiBase);
    void SetDepth(std::vector<Panel*> panels);
    void RevertDepth(UIBase* uiBase);
    void PopUI(UIBase* uiBase);
    void Top(UIBase* uiBase);
    void CloseAll();
    void CloseAllExcept(UIBase* exceptUI);
    void ShowAll();
    void HideAll();
    // The layer's own list, not a copy: it changes as windows open and close, and may hold empty
    // references until the next Redepth.
    const std::vector<Ref<UIBase>>& List() const {
      HOTFIX(this);
      return uiList;
    }
    // Also raised when the same window stays uppermost, as when Top is called for the one already
    // there.
    Callbacks<> onTopChanged;  // another window is uppermost, or none

   private:
    void Redepth();
    // Leaves one depth free between neighbours, such as 1001 between 1000 and 1002.
    static constexpr int delta = 2;
    // nextDepth is what the next panel gets; -1 means that none has been dealt out yet and the
    // base comes first.
    int baseDepth_, nextDepth = -1;
    Ref<SceneObject> uiParent;
    std::vector<Ref<UIBase>> uiList;  // bottom first
  };

  UIMgr();

  template <class T = UIBase>
  T* PushUI(const std::string& uiPath, Layer layer) {
    HOTFIX(this, uiPath, layer);
    return PushUI<T>(uiPath, ResourceMgr::AssetModel, layer);
  }
  template <class T = UIBase>
  T* PushUI(const std::string& uiPath, LoadType type, Layer layer) {
    HOTFIX(this, uiPath, type, layer);
    // Null can mean a failed load or a window of another class; in the second case it is open all
    // the same.
    return dynamic_cast<T*>(Push(uiPath, type, layer));
  }
  // Closes the layer's other windows first.
  template <class T = UIBase>
  T* ChangeUI(const std::string& uiPath, Layer layer) {
    HOTFIX(this, uiPath, layer);
    return ChangeUI<T>(uiPath, ResourceMgr::AssetModel, layer);
  }
  template <class T = UIBase>
  T* ChangeUI(const std::string& uiPath, LoadType type, Layer layer) {
    HOTFIX(this, uiPath, type, layer);
    return dynamic_cast<T*>(Change(uiPath, type, layer));
  }
  // The callback gets the window, or none, before the call returns.
  template <class T = UIBase>
  void PushUIAsync(const std::string& uiPath, std::type_identity_t<Delegate<void(T*)>> callback, Layer layer) {
    HOTFIX(this, uiPath, callback, layer);
    PushUIAsync<T>(uiPath, ResourceMgr::AssetModel, std::move(callback), layer);
  }
  // type_identity_t keeps the callback out of deducing T, so a lambda can be passed, and T is
  // UIBase unless the caller names it.
  template <class T = UIBase>
  void PushUIAsync(const std::string& uiPath, LoadType type, std::type_identity_t<Delegate<void(T*)>> callback,
                   Layer layer) {
    HOTFIX(this, uiPath, type, callback, layer);
    PushAsync(uiPath, type, As<T>(std::move(callback)), layer);
  }
  template <class T = UIBase>
  void ChangeUIAsync(const std::string& uiPath, std::type_identity_t<Delegate<void(T*)>> callback, Layer layer) {
    HOTFIX(this, uiPath, callback, layer);
    ChangeUIAsync<T>(uiPath, ResourceMgr::AssetModel, std::move(callback), layer);
  }
  template <class T = UIBase>
  void ChangeUIAsync(const std::string& uiPath, LoadType type, std::type_identity_t<Delegate<void(T*)>> callback,
                     Layer layer) {
    HOTFIX(this, uiPath, type, callback, layer);
    ChangeAsync(uiPath, type, As<T>(std::move(callback)), layer);
  }

  void PopUI(UIBase* uiBase, Layer layer);
  void Top(UIBase* uibase, Layer layer);
  // Drops only the entry, found by the object's present name; closing the window is up to the
  // caller.
  void RemoveFromDic(UIBase* uibase);
  UIBase* Find(const std::string& uiPath);  // the open window of that path's name
  void ShowUI(UIBase* ui);
  void ShowUI(const std::string& uiPath);
  void HideUI(UIBase* ui);
  void HideUI(const std::string& uiPath);
  void ShowLayerAll(Layer layer);
  void HideLayerAll(Layer layer);
  void CloseLayerAll(Layer layer);
  void ShowAll();
  void HideAll();
  void CloseAll();
  // The window that stays still runs its OnPreClose: controllers bind again when they use it again.
  void CloseAllExcept(const std::string& uiPath, bool isCloseNewbie);

  MsgBoxRef MsgBox(const std::string& msg, uint8_t boxType = MB::COMMON, const std::string& strConfirm = "",
                   const std::string& strCancel = "");
  // The second argument tells the two apart: text is a title, a number the box type.
  MsgBoxRef MsgBox(const std::string& msg, const std::string& title, uint8_t boxType,
                   const std::string& strConfirm = "", const std::string& strCancel = "");
  void Toast(const std::string& msg);
  void Marquee(const std::string& msg, int loopNum);
  void CloseMarquee();

  SceneObject* uiRoot();
  SceneObject* GetUIRoot();
  Engine::Camera* GetUICamera();
  void ShowRedWarning();
  void HideRedWarning();

  UILayer& LayerOf(Layer layer) {
    HOTFIX(this, layer);
    // For such a number at() throws std::out_of_range, where [] would reach past the array.
    return layers.at(size_t(layer));  // scripts may name one that there isn't
  }

 private:
  using Opened = Delegate<void(UIBase*)>;
  template <class T>
  static Opened As(Delegate<void(T*)> callback) {
    HOTFIX(callback);
    // An empty callback stays empty; wrapped, it would slip past the test in CreateUIAsync and
    // fail only when called.
    if (!callback) return {};
    // A window of another class reaches the callback as null, just like a failed load.
    return [callback = std::move(callback)](UIBase* window) { callback(dynamic_cast<T*>(window)); };
  }
  UIBase* Push(const std::string& uiPath, LoadType type, Layer layer);
  UIBase* Change(const std::string& uiPath, LoadType type, Layer layer);
  void PushAsync(const std::string& uiPath, LoadType type, Opened callback, Layer layer);
  void ChangeAsync(const std::string& uiPath, LoadType type, Opened callback, Layer layer);
  UIBase* CreateUI(const std::string& uiPath, LoadType type, Layer layer);
  void CreateUIAsync(const std::string& uiPath, LoadType type, const Opened& callback, Layer layer);
  UIBase* Instantiate(const std::string& uiPath, LoadType type);
  void CloseOthers(const std::string& uiPath, Layer layer);
  MsgBoxBase* SetMsg(const std::string& msg, uint8_t boxType, const std::string& strConfirm,
                     const std::string& strCancel, bool bTitle);

  // In the order of Layer's values, not of depth: the last, NotRemove, starts at 1500, between UI
  // at 1000 and NewbieGuide at 2000. With steps of 2, UI has room for 250 panels before it reaches
  // NotRemove.
  std::array<UILayer, 6> layers;
  // By window name, across all layers. An entry can outlive its window as an empty reference,
  // which Find treats as not open.
  OrderedMap<std::string, Ref<UIBase>> uiDic;
  Ref<SceneObject> _uiroot, redWarningObj;
};

void ToastOfKey(const std::string& key);  // the text of a language key

}  // namespace KorvGame
