// What can be done with a message: the buttons that a tap on its bubble brings.

#include "model/social/ChatMgr.h"
#include "model/social/ChatNotifyPublic.h"
#include "model/social/ChatProxy.h"
#include "model/social/MailNotifyPublic.h"
#include "protocol/Chat.pb.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/StrUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// The view of the popup. It decides which buttons show and where, and broadcasts a notice for a
// tap; what the tap does is left to the mediator below.
class ChatFuncBtns : public Mediated<UIPopup> {
 public:
  static constexpr int ForOthers = 1, ForOwn = 3;  // whose message it is
  static constexpr Notice<> copy{"copy"}, sendMail{"sendMail"}, addFriend{"addFriend"}, pullBlack{"pullBlack"};

  void OnInitEvent() override;
  void InitView(int showType, Vec3 anchor, bool isUp, int pid);
};
KORV_COMPONENT(ChatFuncBtns)

void ChatFuncBtns::OnInitEvent() {
  HOTFIX(this);
  int button = 0;
  // The order ties each notice to btn1 up to btn4 and must match the order of the texts in
  // InitView, or a button would do something other than it says.
  for (const Notice<>* event : {&copy, &sendMail, &addFriend, &pullBlack})
    Trans()[Format("grid/btn{0}", ++button)].SetOnClick({this, [this, event] {
                                                           Broadcast(*event);
                                                           // A listener may have closed the popup already, as
                                                           // OnSendMail does, so it is closed here only if it
                                                           // isn't on its way out.
                                                           if (!Object()->IsDoomed()) OnMaskClick();
                                                         }});
}

void ChatFuncBtns::InitView(int showType, Vec3 anchor, bool isUp, int pid) {
  HOTFIX(this, showType, anchor, isUp, pid);
  const UITransform &arrow = Trans()["jian"], &buttons = Trans()["grid"];
  // 1 puts the buttons above the anchor, -1 below it, and the same factor turns the arrow over.
  // With an arrow 20 high and buttons 60 high, their center lies 20 + 30 = 50 away from the
  // anchor.
  const float side = isUp ? 1 : -1;
  Vec3 place = Object()->ToLocal(anchor);
  arrow.gameObject()->SetLocalPosition(place);
  arrow.gameObject()->SetLocalScale({1, side, 1});
  place.y += side * (arrow.widget()->Height() + buttons.widget()->Height() * 0.5f);
  buttons.gameObject()->SetLocalPosition(place);

  int button = 0;
  // The last text offers the opposite of the present state, by the same question that OnPullBlack
  // asks when tapped.
  for (const char* key : {"Copy", "SendEmail", "AddFriend",
                          ChatMgr::Instance()->IsPlayerIgnored(pid) ? "BlackList_Cancel" : "BlackList"}) {
    const UITransform& node = Trans()[Format("grid/btn{0}", ++button)];
    node.SetText(UIUtil::XLAT(key));
    // The player's own message keeps just the first button, to copy it.
    node.SetActiveSelf(button == 1 || showType == ForOthers);
  }
  // Pivot and visibility are settled before LayOut, which arranges the buttons by them.
  buttons.grid()->pivot = showType == ForOwn ? Pivot::Right : Pivot::Left;
  Nodes::LayOut(buttons);
}

class ChatFuncBtnsMediator : public WindowMediator<ChatFuncBtnsMediator, ChatFuncBtns> {
 public:
  ChatFuncBtnsMediator() { On(ChatNotifyPublic::OpenChatFuncBtnsWindow, &ChatFuncBtnsMediator::OpenWindow); }

 private:
  void OpenWindow(const ChatVOPtr& vo, const Vec3& anchor, bool isUp) {
    HOTFIX(this, vo, anchor, isUp);
    // Stops before curItemVo changes, or the open popup's buttons would act on a message other
    // than the one it was opened for.
    if (View()) return Debuger::LogError("The buttons of a message are open already");
    if (!vo || !OpenOnce("Prefabs/UI/Chat/ChatFuncBtns Panel", UIMgr::Layer::UI)) return;
    // Set before the notices are heard: the handlers use it without a check for null.
    curItemVo = vo;
    Hear(ChatFuncBtns::copy, &ChatFuncBtnsMediator::OnCopy);
    Hear(ChatFuncBtns::sendMail, &ChatFuncBtnsMediator::OnSendMail);
    Hear(ChatFuncBtns::addFriend, &ChatFuncBtnsMediator::OnAddFriend);
    Hear(ChatFuncBtns::pullBlack, &ChatFuncBtnsMediator::OnPullBlack);
    const int pid = vo->packData->pid();
    const bool isOwn = pid == UserDataMgr::Instance()->UserID();
    View()->InitView(isOwn ? ChatFuncBtns::ForOwn : ChatFuncBtns::ForOthers, anchor, isUp, pid);
  }
  void OnCopy() {
    HOTFIX(this);
    ChatMgr::SetCopy(ChatMgr::UnwrapCoordinate(curItemVo->packData->message()));
  }
  // The popup goes first: a full window hides only what lies right below it, and closing shows that again.
  void OnSendMail() {
    HOTFIX(this);
    View()->OnMaskClick();
    SendNotification(MailNotifyPublic::ShowMailWriteWindow, std::vector{curItemVo->packData->name()});
  }
  void OnAddFriend() {
    HOTFIX(this);
    ToastOfKey("WishingNotOpen");  // as on a lord's page
  }
  void OnPullBlack() {
    HOTFIX(this);
    const int pid = curItemVo->packData->pid();
    // Unblocking goes out at once, while blocking first asks the player.
    if (ChatMgr::Instance()->IsPlayerIgnored(pid)) return ChatProxy::Instance()->SendRemoveBlackListReq({pid});
    // The name is escaped because a player chose it and the box would read its markup. The id is
    // captured by value, so the answer concerns this player even if curItemVo has moved on by
    // then.
    UIMgr::Instance()
        ->MsgBox(
            StrUtil::FormatSafe(UIUtil::XLAT("BlackList_Add_P1_Confirm"), EscapeMarkup(curItemVo->packData->name())))
        .OnConfirm([pid] { ChatProxy::Instance()->SendAddBlackListReq(pid); });
  }

  ChatVOPtr curItemVo;
};
KORV_MEDIATOR(ChatFuncBtnsMediator)

// Keeps a text for pasting into a chat's input.
class ChatInputMediator : public BaseMediator<ChatInputMediator, Component> {
 public:
  // Holds the latest copied text; a new one replaces it, and closing the buttons doesn't clear it.
  std::string CopyText;
  ChatInputMediator() { On(ChatNotifyPublic::SetCopyText, &ChatInputMediator::OnSetCopyText); }

 private:
  void OnSetCopyText(const std::string& text) {
    HOTFIX(this, text);
    CopyText = text;
  }
};
KORV_MEDIATOR(ChatInputMediator)

}  // namespace KorvGame
