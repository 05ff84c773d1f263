// The public chat: the kingdom's channel and the alliance's, and the line of it that the main screen shows.

#include "model/social/ChatDataCenter.h"
#include "model/social/ChatMgr.h"
#include "model/social/ChatNotifyPublic.h"
#include "model/social/ChatProxy.h"
#include "model/social/FromAbove.h"
#include "model/social/MailNotifyPublic.h"
#include "net/NetNotifyPublic.h"
#include "social/chat/ChatWindowBase.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/StrUtil.h"
#include "widgets/Tabs.h"

namespace KorvGame {

// Turns its buttons and tabs into notices for ChatMainMediator, which decides on the channel. The
// list reads the store's current channel, so that has to be set before Refresh.
class ChatMainWindow : public ChatWindowBase {
 public:
  static constexpr int KingdomTab = 1, AllianceTab = 2;
  static constexpr Notice<> friendBtn{"friendBtn"}, faceBtn{"InputPanel/InputNode/faceBtn"};
  static constexpr Notice<int> switchTab{"switchTab"};
  static constexpr Notice<std::string> sendBtn{"InputPanel/InputNode/sendBtn"};

  void OnInitEvent() override;
  void Started() override;
  void Refresh() override;
  void SetAllow(bool flag);  // false: there is no channel to show
  void SetToggleStart(int tab);

 private:
  int MessageCount() const override;
  void OnPulled() override;
  void OnFaceBtnClick() override;
  void OnSendBtnClick() override;
};
KORV_COMPONENT(ChatMainWindow)

void ChatMainWindow::OnInitEvent() {
  HOTFIX(this);
  Relay("friendBtn", friendBtn);
  // The numbers are part of the node names: tab 1 is Toggle/tab1 and tab 2 is Toggle/tab2. Each
  // handler captures its own tab by value, since the loop variable is gone when a click comes.
  for (int tab : {KingdomTab, AllianceTab})
    Tabs::Bind(Trans()[Format("Toggle/tab{0}", tab)], tab == KingdomTab ? "KingDom" : "Alliance",
               {this, [this, tab] { Broadcast(switchTab, tab); }});
}

void ChatMainWindow::Started() {
  HOTFIX(this);
  ChatWindowBase::Started();
  SetTitleName("Top/NameLabel", "Chat");
  Trans()["upperPanel/forbiddeTip"].SetText(UIUtil::XLAT("Chat_No_Alliance_Tips"));
}

void ChatMainWindow::Refresh() {
  HOTFIX(this);
  // This also empties the list, so InitCreate starts without rows of the channel shown before.
  SetAllow(true);
  InitCreate();
}

// With false the window stays open but has no rows, shows the tip and greys the send button. A
// press that still comes through is turned away by ShowsChannel in OnSendBtn.
void ChatMainWindow::SetAllow(bool flag) {
  HOTFIX(this, flag);
  ClearList();
  SetActiveNewMsgBtn(false);
  Trans()["upperPanel/forbiddeTip"].SetActiveSelf(!flag);
  UIUtil::SetBtnGray(Trans()["InputPanel/InputNode/sendBtn"], !flag);
}

void ChatMainWindow::SetToggleStart(int tab) {
  HOTFIX(this, tab);
  Tabs::Select(Trans()[Format("Toggle/tab{0}", tab)]);
}

int ChatMainWindow::MessageCount() const {
  HOTFIX(this);
  return ChatDataCenter::Instance()->GetCurChatChannel()->GetLength();
}

void ChatMainWindow::OnPulled() {
  HOTFIX(this);
  const auto channel = ChatDataCenter::Instance()->GetCurChatChannel();
  // Once the whole history has been requested, a pull just ends the loading mode; until then it
  // asks the server for more of this channel.
  channel->IsAllRequested ? SetLoadingMode(false) : ChatProxy::Instance()->SendChatHistoryReq(*channel);
}

void ChatMainWindow::OnFaceBtnClick() {
  HOTFIX(this);
  Broadcast(faceBtn);
}

void ChatMainWindow::OnSendBtnClick() {
  HOTFIX(this);
  Broadcast(sendBtn, sendMsg);
}

// ---- its controller ----

class ChatMainMediator : public WindowMediator<ChatMainMediator, ChatMainWindow> {
 public:
  ChatMainMediator() {
    On(ChatNotifyPublic::OpenChatMainWindow, &ChatMainMediator::OpenWindow);
    On(ChatNotifyPublic::ChatMainRecvMsg, &ChatMainMediator::OnRecvMsg);
    On(ChatNotifyPublic::CloseChatExtendWindow, &ChatMainMediator::OnExtendWindowClose);
    On(ChatNotifyPublic::AppendInputText, &ChatMainMediator::HandleAppendInput);
    On(NetNotifyPublic::ENTER_GAME_RESP, &ChatMainMediator::OnReconnected);
  }

  bool IsOpenUI() const {
    HOTFIX(this);
    return View();
  }
  void RefreshStart() {
    HOTFIX(this);
    if (ShowsChannel()) View()->Refresh();
  }
  void RefreshCurPos(int channelId, int recordNum) {
    HOTFIX(this, channelId, recordNum);
    // An answer may come after the player has changed tabs. The shift by recordNum fits only the
    // channel it was fetched for, so for another one the rows stay as they are.
    if (ShowsChannel() && channelId == ChatMgr::Instance()->CurChannelId()) View()->RefreshCurByRecord(recordNum);
  }
  void OnTranslateSwitch() {
    HOTFIX(this);
    if (ShowsChannel()) View()->RefreshCur();
  }
  void OnRegister() override {
    HOTFIX(this);
    // OnRemove has to take off the same pair of object and method, or the event would keep calling
    // a mediator that has been removed.
    UserDataMgr::Instance()->OnUnionIdChanged.Add({this, &ChatMainMediator::OnUnionChanged});
  }
  void OnRemove() override {
    HOTFIX(this);
    UserDataMgr::Instance()->OnUnionIdChanged.Remove({this, &ChatMainMediator::OnUnionChanged});
  }
  void OnPreClose() override {
    HOTFIX(this);
    ChatDataCenter::Instance()->CutExtraRecord();
    WindowMediator::OnPreClose();
  }

 private:
  void OpenWindow();
  void OnSwitchTab(int tab);
  void OnSendBtn(const std::string& text);

  // Not so on the alliance's tab without an alliance, nor while a new connection has put the store back to the kingdom.
  bool ShowsChannel() const {
    HOTFIX(this);
    // An empty shownChannel equals no number, so the case without an alliance needs no test of its
    // own. With 77 shown and the store back at 0 this is false as well.
    return View() && shownChannel == ChatMgr::Instance()->CurChannelId();
  }
  // Who has left an alliance reads the kingdom's words instead, on the main screen too.
  void OnUnionChanged(int unionId) {
    HOTFIX(this, unionId);
    auto* chat = ChatMgr::Instance();
    // A player who leaves alliance 77 arrives here with unionId 0 while the store is still at 77,
    // and goes to channel 0. A reader of the kingdom's channel is set to 0 again, which changes
    // nothing.
    if (chat->CurChannelId() != unionId) chat->SetCurChannelId(0);
    // OnSwitchTab sends the notification for the main screen itself, so it is sent here only when
    // there is no window.
    View() ? OnSwitchTab(curTab) : SendNotification(ChatNotifyPublic::ChatBriefViewRecvMsg);
  }
  void OnReconnected() {
    HOTFIX(this);
    if (View()) View()->StartRoutine(ShowTabAgain());
  }
  Routine ShowTabAgain() {
    HOTFIX_ROUTINE(this);
    co_await NextFrame{};  // by then the player's alliance is known
    // The window may have closed during the wait; OnSwitchTab looks for it again before it does
    // anything.
    OnSwitchTab(curTab);
  }
  void OnRecvMsg(int channelId) {
    HOTFIX(this, channelId);
    if (ShowsChannel() && channelId == shownChannel) View()->AddItem();
  }
  void OnFriendBtn() {
    HOTFIX(this);
    SendNotification(MailNotifyPublic::ShowContactsWindow);
  }
  void OnFaceBtn() {
    HOTFIX(this);
    View()->OpenFaces();
  }
  void OnExtendWindowClose() {
    HOTFIX(this);
    if (View()) View()->MoveUIBack();
  }
  void HandleAppendInput(const std::string& text) {
    HOTFIX(this, text);
    if (View()) View()->AppendFaceStr(text);
  }

  int curTab = ChatMainWindow::KingdomTab;  // outlives the window
  // The kingdom's channel is 0 and an alliance's is its id. Since 0 is a real channel, having none
  // to show is the empty value.
  std::optional<int> shownChannel;
};
KORV_MEDIATOR(ChatMainMediator)
KORV_FILLS(ChatMainMediator, IsOpenUI)
KORV_FILLS(ChatMainMediator, RefreshStart)
KORV_FILLS(ChatMainMediator, RefreshCurPos)
KORV_FILLS(ChatMainMediator, OnTranslateSwitch)

void ChatMainMediator::OpenWindow() {
  HOTFIX(this);
  if (View()) return Debuger::LogError("window ChatMainWindow allready exist!!");
  if (!OpenOnce("Prefabs/UI/Chat/ChatMain Panel", UIMgr::Layer::UI)) return;
  Hear(ChatMainWindow::friendBtn, &ChatMainMediator::OnFriendBtn);
  Hear(ChatMainWindow::faceBtn, &ChatMainMediator::OnFaceBtn);
  Hear(ChatMainWindow::switchTab, &ChatMainMediator::OnSwitchTab);
  Hear(ChatMainWindow::sendBtn, &ChatMainMediator::OnSendBtn);
  // Loads the tab that was read last, as curTab is kept from the window before; the toggle is then
  // set to match it.
  OnSwitchTab(curTab);
  View()->SetToggleStart(curTab);
}

void ChatMainMediator::OnSwitchTab(int tab) {
  HOTFIX(this, tab);
  if (!View()) return;
  curTab = tab;
  const int alliance = UserDataMgr::Instance()->UnionID();
  // Emptied first, so that the alliance's tab without an alliance ends up with no channel. With
  // alliance 77, tab 2 gives 77; with alliance 0 it stays empty and the tip appears.
  shownChannel.reset();
  if (tab == ChatMainWindow::KingdomTab) shownChannel = 0;
  if (tab == ChatMainWindow::AllianceTab && alliance) shownChannel = alliance;
  View()->SetAllow(shownChannel.has_value());
  if (shownChannel) {
    // Must come before GetCurChatChannel and Refresh, which both work on the store's current
    // channel.
    ChatMgr::Instance()->SetCurChannelId(*shownChannel);
    const auto channel = ChatDataCenter::Instance()->GetCurChatChannel();
    // SetAllow has just cleared the list, so while the history is being requested the window stays
    // without rows.
    channel->IsNeedRequest() ? ChatProxy::Instance()->SendChatHistoryReq(*channel) : View()->Refresh();
  }
  // The main screen's line follows the store's current channel, which may have changed above.
  SendNotification(ChatNotifyPublic::ChatBriefViewRecvMsg);
}

void ChatMainMediator::OnSendBtn(const std::string& text) {
  HOTFIX(this, text);
  // Trimmed for this test alone; what goes out is made from the text as it was typed.
  if (StrUtil::Trim(text).empty()) return Debuger::LogError("There is no chat message to send");
  if (!ShowsChannel()) return;
  ChatProxy::Instance()->Send_SendChatReq(ChatWindowBase::ReadyToSend(text), ChatMessageTextType::Text, *shownChannel,
                                          0, "");
  // Reached only after sending, so a text that was turned away above stays in the input field.
  View()->ClearInputString();
}

// ---- the main screen's line ----

// The line itself belongs to the main screen: this is never opened.
class ChatBriefView : public UIBase {};

class ChatBriefMediator : public BaseMediator<ChatBriefMediator, ChatBriefView> {
 public:
  ChatBriefMediator() { On(ChatNotifyPublic::ChatBriefViewRecvMsg, &ChatBriefMediator::OnRecvMsg); }

 private:
  void OnRecvMsg() {
    HOTFIX(this);
    // An empty channel has no last message; then nothing is sent and the main screen isn't told to
    // change its line.
    if (const ChatVOPtr last = ChatDataCenter::Instance()->GetCurChatChannel()->GetLast())
      SendNotification(ChatNotifyPublic::MainUIRecvChatMsg, last);
  }
};
KORV_MEDIATOR(ChatBriefMediator)

}  // namespace KorvGame
