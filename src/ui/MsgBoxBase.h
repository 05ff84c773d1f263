#pragma once
// Message boxes and toasts.

#include "engine/Routine.h"
#include "ui/UIMgr.h"

namespace KorvGame {

class MsgBoxBase : public UIBase {
 public:
  static constexpr const char* LABEL_TITLE = "LabelTitle";
  static constexpr const char* LABEL_MSG = "LabelMsg";
  static constexpr const char* BTN_CONFIRM = "BtnConfirm";
  static constexpr const char* BTN_CANCEL = "BtnCancel";
  static constexpr const char* LABEL_BTN_CONFIRM = "BtnConfirm/LabelConfirm";
  static constexpr const char* LABEL_BTN_CANCEL = "BtnCancel/LabelCancel";

  void OnInit() override;
  bool StepBack() override;  // "Cancel", a tap beside it where that closes it, or else the only button
  void Updated() override;
  // A click closes the box, then runs the callback. When the owner of OnConfirm's is gone, so is the question.
  MsgBoxBase* OnConfirm(Action confirmCallback);
  MsgBoxBase* OnCancel(Action cancelCallback);
  void SetMsg(const std::string& strMsg);
  void SetTitle(const std::string& strTitle);
  void SetConfirmLabel(const std::string& strConfirm);  // by language keys
  void SetCancelLabel(const std::string& strCancel);
  void SetButtonTexts(const std::string& confirm, const std::string& cancel);  // by finished texts
  void SetContentAlignLeft();
  // The background over everything below; none when its template is missing.
  SceneObject* AddBlurObj();
  // Buttons that only close and a background that blocks: a box that is open already asks another question now.
  void Forget();

 private:
  void Bind(const char* button, Action callback);
  std::optional<Action> answer_;  // that the box waits for
  Ref<SceneObject> blurBgObj;
};

// Shows short texts one after the other, at most ten pending.
class Toast : public MsgBoxBase {
 public:
  static constexpr const char* toastLabel = "ToastLabel";
  void ShowToastLabel(const std::string& msg);
  void LabelFinished();

 private:
  Routine Show(std::string msg, int pending);
  int Depth = 2100, toastID = 0;
  std::vector<int> ToastQueue;  // one entry for each text that waits or shows
};

// One floating text: rises, stays a moment and fades.
class ToastLabel : public UIBase {
 public:
  static constexpr const char* LabelMsg = "LabelMsg";
  void InitToastLabel(const std::string& msg, int depth);
  void ShowLabel();
  void OnFinish();

 private:
  void Fade(float from, float to, float delay, Action then);
};

}  // namespace KorvGame
