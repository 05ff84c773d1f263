#pragma once
// The list of a chat: rows of any height, the newest at the bottom, where more arrive while the player reads.

#include "ui/LoopTool.h"

namespace KorvGame {

class ChatLoopTool : public LoopTool {
 public:
  using NewMsgCallBack = Delegate<void(bool inView)>;

  void Prepared() override;
  void Init(int max, OnItemInit onItemInitCallback = {}) override;  // shows the newest
  void InitCreate(int defNum, int startN) override;
  void Updated() override;

  // A message was appended, which makes itemIndex of them. From then on the callback hears in every frame in which the
  // newest row is in view, and of every message that arrives out of it.
  void ChatAdd(int itemIndex, NewMsgCallBack callback);
  void RefreshAndFlush(int flushNum);  // so many older ones were put in front; the rows keep their messages
  void SetMaxCount(int count);
  bool HasRows() const;

 private:
  bool ShowsNewest() const;
  void GoToEnd();
  NewMsgCallBack newMsgCallBack;
};

}  // namespace KorvGame
