#pragma once
// What the public chat and a private room share: the list with its hint and its badge of new messages, and the input
// bar.

#include "social/chat/ChatLoopTool.h"

namespace KorvGame {

class ChatWindowBase : public UIFullScreen {
 public:
  void OnInit() override;
  void Started() override;
  void Updated() override;
  void OnShow() override;
  void OnPreClose() override;

  virtual void Refresh();  // shows the newest messages
  void InitCreate();
  void ClearList();
  void RefreshCur();                       // a row has changed its height
  void RefreshCurByRecord(int recordNum);  // so many older messages were put in front
  void AddItem();                          // one was appended
  void SetLoadingMode(bool more);
  void SetLoadingFlag(bool flag);
  void SetActiveNewMsgBtn(bool flag);

  // Both windows may be open, and hear the one picker: these do something only for the one that has called it.
  void OpenFaces();
  void AppendFaceStr(const std::string& text);
  void MoveUIBack();
  void ClearInputString();

  static std::string ReadyToSend(const std::string& typed);  // cut, filtered, and with its links

 protected:
  virtual int MessageCount() const = 0;
  virtual LoopTool::OnItemInit RowFiller();  // none: rows read the current public channel
  virtual void OnPulled() = 0;               // the player asks for older messages
  virtual void OnFaceBtnClick() = 0;
  virtual void OnSendBtnClick() = 0;

  std::string sendMsg;

 private:
  void InitInput();
  bool IsPulled() const;
  bool IsCovered();
  void NewMsgCallBack(bool inView);
  void MoveUI(Action callback);
  void ReleaseRes();

  Ref<ChatLoopTool> cloopTool;
  Ref<ScrollView> mScrollView;
  int newMessageNum = 0;
  bool lastActive = true;
  bool isRaised_ = false;  // the input bar, for the picker
  bool isStale_ = false;   // the list, which can't be built while another window covers it
};

}  // namespace KorvGame
