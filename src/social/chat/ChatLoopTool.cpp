/*
 * Builds a chat list from its newest message upwards and holds it at its end while the reader is
 * there. Init keeps the count and the filler, and InitCreate puts the rows in. After that ChatAdd
 * either appends a row and scrolls down or just raises the count, depending on whether the newest
 * row is in view.
 */
#include "social/chat/ChatLoopTool.h"

#include <algorithm>

#include "engine/App.h"

namespace KorvGame {

KORV_COMPONENT(ChatLoopTool)

void ChatLoopTool::Prepared() {
  HOTFIX(this);
  LoopTool::Prepared();
  App::Get().onScreenSize.Add({this, [this] {
                                 if (IsLastItemCreate()) GoToEnd();
                               }});
}

void ChatLoopTool::Init(int max, OnItemInit onItemInitCallback) {
  HOTFIX(this, max, onItemInitCallback);
  maxCount = max;
  onItemInit = std::move(onItemInitCallback);
  InitCreate(std::min(max, 9), 1);
}

void ChatLoopTool::InitCreate(int defNum, int startN) {
  HOTFIX(this, defNum, startN);
  Reset();
  // On a long phone so many don't fill the view, and the newest would rest above its end.
  const auto hasRoom = [this] {
    return panel && !dList.empty() && dList.front()->Object()->LocalPosition().y < panel->ClipSize().y;
  };
  // The first row gets number maxCount and each later one is added above it. The loop ends once
  // defNum rows stand and the top one reaches the panel's height, or earlier when the messages run
  // out: 4 messages make 4 rows.
  for (int made = 0; made < maxCount && (made < defNum || hasRoom()); ++made) {
    LoopItem* row = GetItem();
    if (!row) return;
    if (dList.empty()) {
      InitItem(row, maxCount);
      row->Object()->SetLocalPosition({});
    } else {
      UpAdd(dList.front().Get(), row);
    }
    dList.push_front(row);
  }
  GoToEnd();
}

// What doesn't fill the view rests at its top.
void ChatLoopTool::GoToEnd() {
  HOTFIX(this);
  if (dList.empty() || !panel) return;
  scrollView->ResetToEnd();
  panel->Refresh();
}

bool ChatLoopTool::ShowsNewest() const {
  HOTFIX(this);
  return IsLastItemCreate() && dList.back()->Visible();
}

void ChatLoopTool::Updated() {
  HOTFIX(this);
  Check();
  if (ShowsNewest()) newMsgCallBack(true);
}

void ChatLoopTool::ChatAdd(int itemIndex, NewMsgCallBack callback) {
  HOTFIX(this, itemIndex, callback);
  if (loopType != LoopType::Variable) return;
  if (!newMsgCallBack) newMsgCallBack = std::move(callback);
  if (dList.empty()) return Init(itemIndex, onItemInit);
  // Asked while the back of the list is still the row that was newest until now. A reader further
  // up gets no row and isn't moved; the callback then hears false.
  LoopItem* row = ShowsNewest() ? GetItem() : nullptr;
  ++maxCount;
  if (row) {
    DownAdd(dList.back().Get(), row);
    dList.push_back(row);
    GoToEnd();
    Check();  // lets a row go at the top, also when many come in one frame
  }
  newMsgCallBack(row != nullptr);
}

void ChatLoopTool::RefreshAndFlush(int flushNum) {
  HOTFIX(this, flushNum);
  if (dList.empty()) return;
  // If the front row had number 1 and 20 older messages came, it is now number 21 and shows the
  // same message.
  int index = dList.front()->Index() + flushNum;
  for (const Ref<LoopItem>& row : std::deque(dList)) InitItem(row.Get(), index++);
  LayoutRebuild();
}

void ChatLoopTool::SetMaxCount(int count) {
  HOTFIX(this, count);
  maxCount = count;
}

bool ChatLoopTool::HasRows() const {
  HOTFIX(this);
  return !dList.empty();
}

}  // namespace KorvGame
