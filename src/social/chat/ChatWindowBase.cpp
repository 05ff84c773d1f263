/*
 * Runs a looping list of chat rows and the input bar below it, while subclasses supply the message
 * count, the row filler and what the buttons do. InitCreate, RefreshCurByRecord and AddItem first
 * ask IsCovered: if the window is inactive they leave the list alone and mark it stale, and OnShow
 * then rebuilds it through Refresh. Typed text is kept in sendMsg apart from what the field
 * displays, so the field's change, submit and click handlers have to keep the two in step. The
 * raised state of the input bar decides whether a face from the picker is accepted.
 */
#include "social/chat/ChatWindowBase.h"

#include "model/social/ChatMgr.h"
#include "model/social/IllegalWordsUtils.h"
#include "social/chat/ChatExtendMediator.h"
#include "social/chat/ChatItem.h"
#include "ui/LocalizationMgr.h"
#include "util/StrUtil.h"
#include "util/Utf16.h"

namespace KorvGame {
namespace {

constexpr float kPullForOlder = 80, kPickerHeight = 315;
constexpr int kLongestMessage = 300;
constexpr const char* kChatInput = "InputPanel/InputNode/input";

}  // namespace

void ChatWindowBase::OnInit() {
  HOTFIX(this);
  mScrollView = Trans()["scrollViewBg/scrollView"].scrollView();
  cloopTool = Trans()["scrollViewBg/scrollView/content"].GetComponent<ChatLoopTool>();
  cloopTool->gap = 20;
  cloopTool->loopType = LoopTool::LoopType::Variable;
  cloopTool->arrangeDirection = LoopTool::Direction::UpToDown;
  // The pull is judged when the drag ends, whereas Updated judges it on every update only to show
  // or hide the hint.
  mScrollView->onDragFinished.Add({this, [this] {
                                     if (IsPulled()) OnPulled();
                                   }});
  BindTitleBar();
  Trans()["upperPanel/newMsg"].SetOnClick({this, &ChatWindowBase::Refresh});
  Trans()["InputPanel/InputNode/faceBtn"].SetOnClick({this, &ChatWindowBase::OnFaceBtnClick});
  Trans()["InputPanel/InputNode/sendBtn"].SetOnClick({this, &ChatWindowBase::OnSendBtnClick});
  InitInput();
  SetLoadingMode(true);
}

void ChatWindowBase::Started() {
  HOTFIX(this);
  Trans()["InputPanel/InputNode/sendBtn"].SetText(UIUtil::XLAT("Send", true, true));
  Trans()[kChatInput].label()->SetAlignment(LocalizationMgr::IsArabicLanguage() ? Engine::Align::Right
                                                                                : Engine::Align::Left);
}

void ChatWindowBase::OnPreClose() {
  HOTFIX(this);
  ReleaseRes();
  Broadcast(PreClose);
}

void ChatWindowBase::ReleaseRes() {
  HOTFIX(this);
  // Entries of the item list can be null, hence the check before a row goes back to its pool.
  for (ChatItem* row : cloopTool->GetItemList<ChatItem>())
    if (row) row->ReleaseToPool();
}

// ---- the list ----

LoopTool::OnItemInit ChatWindowBase::RowFiller() {
  HOTFIX(this);
  return {};
}

bool ChatWindowBase::IsCovered() {
  HOTFIX(this);
  // The flag is or-ed in, so that a check made while the window is visible doesn't wipe out an
  // earlier mark. ClearList and OnShow are what reset it.
  isStale_ |= !Object()->ActiveInHierarchy();
  return !Object()->ActiveInHierarchy();
}

void ChatWindowBase::OnShow() {
  HOTFIX(this);
  // The mark is cleared before the rebuild. If the window turns out to be covered after all,
  // InitCreate sets it again and the next OnShow retries.
  if (std::exchange(isStale_, false)) Refresh();
}

void ChatWindowBase::Refresh() {
  HOTFIX(this);
  // ClearList has to come before InitCreate: it clears the stale mark, which InitCreate may need
  // to set again when the window is covered. Hiding the badge also puts its count back to 0.
  ClearList();
  SetActiveNewMsgBtn(false);
  InitCreate();
}

void ChatWindowBase::InitCreate() {
  HOTFIX(this);
  if (!IsCovered()) cloopTool->Init(MessageCount(), RowFiller());
}

void ChatWindowBase::ClearList() {
  HOTFIX(this);
  isStale_ = false;
  cloopTool->Reset();
}

void ChatWindowBase::RefreshCur() {
  HOTFIX(this);
  cloopTool->SetMaxCount(MessageCount());
  cloopTool->LayoutRebuild();
}

void ChatWindowBase::RefreshCurByRecord(int recordNum) {
  HOTFIX(this, recordNum);
  if (IsCovered()) return;
  cloopTool->SetMaxCount(MessageCount());
  // Without rows there is no place in the list to keep, so the list is built anew instead of being
  // shifted by recordNum.
  cloopTool->HasRows() ? cloopTool->RefreshAndFlush(recordNum) : Refresh();
}

void ChatWindowBase::AddItem() {
  HOTFIX(this);
  if (IsCovered()) return;
  // ChatAdd takes no row filler, unlike Init, so it is handed over beforehand.
  cloopTool->onItemInit = RowFiller();
  cloopTool->ChatAdd(MessageCount(), {this, &ChatWindowBase::NewMsgCallBack});
}

void ChatWindowBase::NewMsgCallBack(bool inView) {
  HOTFIX(this, inView);
  // Adds 1 for a message that landed out of view and 0 otherwise. This must precede the next call,
  // which writes the number on the badge: after two unseen messages a third makes it 3, and one
  // that lands in view hides the badge and sets the count to 0.
  newMessageNum += !inView;
  SetActiveNewMsgBtn(!inView);
}

void ChatWindowBase::SetActiveNewMsgBtn(bool flag) {
  HOTFIX(this, flag);
  Trans()["upperPanel/newMsg"].SetActiveSelf(flag);
  if (flag)
    Trans()["upperPanel/newMsg"].SetText(Format("[b]{0}[-]", newMessageNum));
  else
    newMessageNum = 0;
}

// ---- pulling for older messages ----

bool ChatWindowBase::IsPulled() const {
  HOTFIX(this);
  // An offset of 80 already counts as pulled, 79 does not.
  return mScrollView->ConstrainOffset().y >= kPullForOlder;
}

void ChatWindowBase::Updated() {
  HOTFIX(this);
  SetLoadingFlag(mScrollView->restricted && IsPulled() && mScrollView->CanScroll(/*horizontal=*/false));
}

void ChatWindowBase::SetLoadingFlag(bool flag) {
  HOTFIX(this, flag);
  // Touches the scene only when the state changes. As lastActive starts as true, the first call
  // with false does hide the hint.
  if (std::exchange(lastActive, flag) != flag) Trans()["loadingGo"].SetActiveSelf(flag);
}

void ChatWindowBase::SetLoadingMode(bool more) {
  HOTFIX(this, more);
  Trans()["loadingGo/Sprite"].SetActiveSelf(more);
  Trans()["loadingGo"].SetText(UIUtil::XLAT(more ? "ReleaseLoadMore" : "NoMoreRecord"));
}

// ---- writing ----

// After the done key the field shows the text in display order; what is sent stays as it was typed.
void ChatWindowBase::InitInput() {
  HOTFIX(this);
  const UITransform& field = Trans()[kChatInput];
  // The only place where typing reaches sendMsg, already filtered.
  field.SetInputOnChange(
      {this, [this] { sendMsg = StrUtil::FilterSpecialSymbols(Trans()[kChatInput].input()->Value()); }});
  // Display order is for the eye only. It is set silently because the change handler would
  // otherwise store the reordered text in sendMsg.
  field.SetInputOnSubmit(
      {this, [this] { Trans()[kChatInput].input()->SetSilently(ChatMgr::LocalRevertByLang(sendMsg)); }});
  // Puts the typed order back before editing goes on, or the next change would take the reordered
  // text for typed text.
  field.SetOnClick({this, [this] {
                      Input* input = Trans()[kChatInput].input();
                      if (!sendMsg.empty() && input->Value() != sendMsg) input->SetSilently(sendMsg);
                    }});
}

void ChatWindowBase::ClearInputString() {
  HOTFIX(this);
  // Both copies are cleared by hand, since a silent change to the field is not meant to reach
  // sendMsg.
  sendMsg.clear();
  Trans()[kChatInput].input()->SetSilently("");
}

std::string ChatWindowBase::ReadyToSend(const std::string& typed) {
  HOTFIX(typed);
  // Works from the inside out: symbols are filtered, the text is cut to 300, illegal words are
  // filtered, and coordinates are wrapped last. So the text that wrapping adds doesn't count
  // towards the limit and can't be cut in half.
  return ChatMgr::WrapCoordinate(
      IllegalWordsUtils::Filter(Utf16Left(StrUtil::FilterSpecialSymbols(typed), kLongestMessage)));
}

void ChatWindowBase::OpenFaces() {
  HOTFIX(this);
  // A second call while the bar is up does nothing; it would otherwise raise the bar by another
  // 315. If the picker doesn't open once the move is done, the bar goes down again.
  if (std::exchange(isRaised_, true)) return;
  MoveUI({this, [this] {
            if (!ChatExtendMediator::Instance()->OpenWindow()) MoveUIBack();
          }});
}

void ChatWindowBase::MoveUI(Action callback) {
  HOTFIX(this, callback);
  ChatMgr::MoveUI(Trans()["InputPanel/InputNode"].gameObject(), 0, kPickerHeight, /*animate=*/true,
                  std::move(callback));
}

void ChatWindowBase::MoveUIBack() {
  HOTFIX(this);
  // Lowers the bar by the same 315 that MoveUI raised it, and only if it is up, so repeated calls
  // can't push it below its place.
  if (std::exchange(isRaised_, false))
    ChatMgr::MoveUI(Trans()["InputPanel/InputNode"].gameObject(), 0, -kPickerHeight, /*animate=*/true);
}

void ChatWindowBase::AppendFaceStr(const std::string& text) {
  HOTFIX(this, text);
  // Appends to sendMsg and not to the field's own value, which may be in display order after a
  // submit. SetValue is used instead of SetSilently so that the change handler takes the longer
  // text into sendMsg.
  if (isRaised_) Trans()[kChatInput].input()->SetValue(sendMsg + text);
}

}  // namespace KorvGame
