/*
 * Draws one row of a chat and answers taps on it. InitView(index) fetches the message and
 * initview2 chooses between a notice and a bubble; for a bubble InitView(vo) fills in the texts,
 * and ReDraw then places the nodes by their measured sizes. Taps work on what drawing left in
 * chatData, bSelf and mailVo. Switching a translation draws the same message again and has the
 * list lay itself out anew, since the height may differ.
 */
#include "social/chat/ChatItem.h"

#include "core/NotifyPublic.h"
#include "model/alliance/MarketProxy.h"
#include "model/military/MarchProxy.h"
#include "model/social/ChatDataCenter.h"
#include "model/social/ChatMediator.h"
#include "model/social/ChatMgr.h"
#include "model/social/ChatNotifyPublic.h"
#include "model/social/ForeignText.h"
#include "model/social/MailBase.h"
#include "model/social/MailMgr.h"
#include "protocol/Chat.pb.h"
#include "protocol/MailRecords.pb.h"
#include "social/TileLink.h"
#include "social/chat/ChatLoopTool.h"
#include "state/UserDataMgr.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

KORV_COMPONENT(ChatItem)

namespace {

constexpr int kBubbleWidth = 500, kLowestBubble = 88;

// The pivot is set before the position, because the position says where that corner goes. A node
// without a widget is only moved.
void PlaceCorner(const UITransform& node, Pivot corner, float x, float y) {
  if (Widget* widget = node.GetComponent<Widget>()) widget->SetPivot(corner);
  if (node) node.gameObject()->SetLocalPosition({x, y, 0});
}

// 0 for a parameter that is missing or no number.
int NumberInPack(const PB::Proto::ChatPack& pack, int index) {
  // Left without a value because it is read only after ReadInt has succeeded.
  int number;
  return index < pack.format().paras_size() && StrUtil::ReadInt(pack.format().paras(index), number) ? number : 0;
}

// 0 stands for no usable id, as NumberInPack returns it, and sends nothing; nor does the player's
// own id.
void OfferAid(int playerId) {
  if (playerId && playerId != UserDataMgr::Instance()->UserID()) MarketProxy::Instance()->Send_CastleInfoReq(playerId);
}

}  // namespace

void ChatItem::OnInit() {
  HOTFIX(this);
  itemWidth = wrapWidget->Width();
  // 460 fits the bubble of 500: ReDraw keeps 25 free on the head's side, which leaves 15 on the
  // other.
  merge.Init(460, 40, Trans()["chatContainer/contentRoot"].gameObject(), ChatMergeShowType::ChatMain);
  Trans()["chatContainer/headSpr"].SetOnClick({this, &ChatItem::OnHeadClick});
  Trans()["chatContainer/di"].SetOnClick({this, &ChatItem::OnDiClick});
  Trans()["chatContainer/translateBtn"].SetOnClick({this, &ChatItem::OnTranslateBtnClick});
}

void ChatItem::Enabled() {
  HOTFIX(this);
  // Runs only while the row is enabled; Disabled ends it, so a row resting in the pool doesn't go
  // on updating its time.
  clock_.Add(TimeDataMgr::Instance()->OnSecondEvent, [this](int) { ShowTime(); });
}

void ChatItem::Disabled() {
  HOTFIX(this);
  clock_.Clear();
}

void ChatItem::ReleaseToPool() {
  HOTFIX(this);
  merge.Clear();
}

// ---- drawing ----

void ChatItem::InitView(int index) {
  HOTFIX(this, index);
  // Rows are reused. A translation still under way for the former message would write its result
  // into the new chatData.
  ResetTranslation();
  // Rows count from 1 and messages from 0, so row 1 shows item 0.
  chatData = ChatDataCenter::Instance()->GetCurChatChannel()->GetItem(index - 1);
  chatData ? initview2() : Debuger::Log("!!!");
}

void ChatItem::initview2() {
  HOTFIX(this);
  const auto& pack = *chatData->packData;
  const bool isNotice = ChatMessageTextType::IsNotice(pack.type());
  ShowingContent = ChatMgr::GetRealShowText(*chatData);
  Trans()["chatContainer"].SetActiveSelf(!isNotice);
  Trans()["noticeContainer"].SetActiveSelf(isNotice);
  if (!isNotice) return InitView(*chatData);
  Trans()["noticeContainer/timeLbl"].SetText(DataUtil::GetTimeConvert1(pack.time()));
  NoticeDraw(pack.type(), ShowingContent);
}

void ChatItem::InitView(const ChatVO& vo) {
  HOTFIX(this, vo);
  const auto& pack = *vo.packData;
  bSelf = pack.pid() == UserDataMgr::Instance()->UserID();
  Trans()["chatContainer/headSpr"].SetSpriteName(MailMgr::GetHeroIcon(pack.icon()));
  Trans()["chatContainer/vipLab"].SetActiveSelf(pack.vip_level() != 0);
  Trans()["chatContainer/vipLab"].SetText(Format("VIP{0}", pack.vip_level()));
  std::string name = ForeignText::Player(pack.name(), pack.u_s_name());
  // The alliance mark stands on the side away from the head: after the name for others, before it
  // for the player's own messages.
  if (pack.type() == ChatMessageTextType::AllyMsg)
    name = Format(bSelf ? "{1} {0}" : "{0} {1}", name, UIUtil::XLAT("mail_AlliedMail"));
  Trans()["chatContainer/name"].SetText(name);
  // Kept because ShowTime runs again each second, without the pack at hand.
  timeStamp = pack.time();
  ShowTime();
  Trans()["chatContainer/translateBtn"].SetActiveSelf(!bSelf && ChatMessageTextType::IsTyped(pack.type()));

  // Decoded while drawing and kept in mailVo for OnDiClick; null for messages that are no report.
  const auto report = ChatMessageTextType::IsReport(pack.type()) ? ChatMgr::Base64ToMail(pack.message()) : nullptr;
  mailVo = report ? MailBase::Readonly(*report) : nullptr;
  merge.Reset();  // an empty text would leave the row's last message standing
  merge.SetContent(ShowingContent);
  ReDraw();
}

void ChatItem::ShowTime() {
  HOTFIX(this);
  Trans()["chatContainer/time"].SetText(DataUtil::GetTimeConvert(timeStamp));
}

void ChatItem::ReDraw() {
  HOTFIX(this);
  const UITransform &head = Trans()["chatContainer/head"], &bubble = Trans()["chatContainer/di"],
                    &name = Trans()["chatContainer/name"], &vip = Trans()["chatContainer/vipLab"];
  const float away = bSelf ? -1 : 1;  // from the head, into the row
  const Pivot near = bSelf ? Pivot::TopRight : Pivot::TopLeft, far = bSelf ? Pivot::TopLeft : Pivot::TopRight;
  // A text 40 high gives 60 and is raised to 88; one of 120 gives 140.
  const int height = std::max(merge.GetMergeHeight() + 20, kLowestBubble);
  // The drawing is centered on the row's middle. With a height of 140 and a headOffsetY of 20, top
  // is 80, bubbleTop 60 and the bubble's lower edge -80.
  const float headX = -away * (itemWidth / 2.f - headOffsetX), top = (height + headOffsetY) / 2.f;
  // The bubble's side next to the head. For a head 80 wide at -300 it is -300 + 40 + 10 = -250,
  // and 250 for the player's own message.
  const float edge = headX + away * (head.widget()->Width() / 2.f + 10), bubbleTop = top - headOffsetY;

  PlaceCorner(head, Pivot::Top, headX, top);
  PlaceCorner(Trans()["chatContainer/headSpr"], Pivot::Top, headX, top);
  bubble.SetSpriteName("TY_LiaoTianDikuang");
  bubble.sprite()->SetSize(kBubbleWidth, height);
  bubble.sprite()->SetMirrored(bSelf, false);
  PlaceCorner(bubble, near, edge, bubbleTop);
  // Comes after the new size, so that the area for taps matches the bubble just drawn.
  bubble.boxcollider()->Follow();
  // Not mirrored, as the button shows only on others' messages: 545 is 45 past the end of their
  // bubble.
  PlaceCorner(Trans()["chatContainer/translateBtn"], Pivot::Center, edge + 545, bubbleTop - 45);

  // From left to right the VIP mark stands before the name, on both sides.
  const float line = edge + away * 15;
  // For others with line at -235 and a mark 60 wide, the name starts at -165, or at -235 without a
  // mark. For the player's own, with line at 235 and a name 120 wide, the mark ends at 105.
  PlaceCorner(name, near, !bSelf && vip.activeSelf() ? line + vip.widget()->Width() + 10 : line, top);
  PlaceCorner(vip, near, bSelf ? line - name.widget()->Width() - 10 : line, top);
  PlaceCorner(Trans()["chatContainer/time"], far, edge + away * kBubbleWidth, top);
  // The pieces run from left to right on both sides, so an own message starts further left by its
  // width: with edge at 250 and a width of 100 it spans 125 to 225.
  if (SceneObject* contents = Trans()["chatContainer/contentRoot"].gameObject())
    contents->SetLocalPosition({bSelf ? edge - 25 - merge.GetMergeWidth() : edge + 25, bubbleTop - 20, 0});
}

void ChatItem::NoticeDraw(int type, const std::string& text) {
  HOTFIX(this, type, text);
  const UITransform &label = Trans()["noticeContainer/noticeLbl"], &back = Trans()["noticeContainer/noticeSpr"];
  label.SetText(text);
  // Measured after SetText, since the height depends on the new text. For 40, the label's top is
  // at 5 and the time's at 35.
  const int height = label.widget()->Height();
  PlaceCorner(label, Pivot::Center, 0, -15);
  PlaceCorner(Trans()["noticeContainer/timeLbl"], Pivot::Top, 0, float((height + 30) / 2));
  // Plain notices have no backing. Otherwise it is 10 higher than the label and reaches 7.5 above
  // it and 2.5 below.
  back.SetActiveSelf(type != ChatMessageTextType::NoticeText);
  back.widget()->SetHeight(height + 10);
  PlaceCorner(back, Pivot::Center, 0, -12.5f);
}

// ---- taps ----

void ChatItem::OnHeadClick() {
  HOTFIX(this);
  if (!chatData || bSelf) return;
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_OTHER_LORD_DETAIL_WIN_WITH_NAME, chatData->packData->pid(),
                                          chatData->packData->name());
}

void ChatItem::OnDiClick() {
  HOTFIX(this);
  if (!chatData) return;
  // The cases read the pack through this copy, not through chatData, which a redraw may set to
  // another message.
  const auto held = chatData->packData;
  const auto& pack = *held;
  const int paras = pack.format().paras_size();
  switch (pack.type()) {
    using enum ChatMessageTextType::Type;
    case Text:
      // Must come before the notification, which carries the position and IsUp.
      EnsureTipsShowPos();
      return AppFacade::Instance()->SendNotification(ChatNotifyPublic::OpenChatFuncBtnsWindow, chatData, tipsShowPos,
                                                     IsUp);
    case ShareEquip:
      return ChatMgr::ShowEquipDetailPopup(pack);
    case SharePos:
    case ShareNewPos:
      return std::apply(TileLink::Jump, ChatMgr::GetPosNum(pack.message()));
    case ShareMail:
    case WorldShareFightReport:
      return MailMgr::EnsureSubWinow(mailVo);
    case GroupMonster:
      // All three must be numbers other than 0. For 5, 12 and 34 the request gets 34 and then 12.
      if (NumberInPack(pack, 0) && NumberInPack(pack, 1) && NumberInPack(pack, 2))
        MarchProxy::Instance()->Send_GetGroupMonsterActionReq(NumberInPack(pack, 2), NumberInPack(pack, 1));
      return;
    case Aidresource:
      // The id is taken only from a pack of exactly five parameters, where it is the last; the
      // next case wants exactly one.
      return OfferAid(paras == 5 ? NumberInPack(pack, 4) : 0);
    case Battle_Damage:
      return OfferAid(paras == 1 ? NumberInPack(pack, 0) : 0);
  }
}

// Towards the middle of the list, where there is room.
void ChatItem::EnsureTipsShowPos() {
  HOTFIX(this);
  const Panel* list = Object()->GetAbove<Panel>();
  // A row at or below the list's middle gets its buttons above it, a higher one below. Without a
  // list around it they go above.
  IsUp = !list || list->Object()->ToLocal(Object()->Position()).y <= list->ClipRect().Center().y;
  const Widget* bubble = Trans()["chatContainer/di"].widget();
  // Measured from the corner that ReDraw made the bubble's pivot, the upper one next to the head:
  // 80 into the bubble, at its upper or lower edge.
  tipsShowPos = bubble->Object()->ToWorld({bSelf ? -80.f : 80.f, IsUp ? 0.f : -bubble->Height(), 0});
}

// ---- translation ----

void ChatItem::OnTranslateBtnClick() {
  HOTFIX(this);
  if (!chatData) return;
  // Once a translation is there, taps only switch between it and the original, with no new
  // request.
  if (chatData->showTranslate || !chatData->translatedContent.empty()) return ShowTranslation(!chatData->showTranslate);
  // A second tap before the answer stops the first request, so that only one result arrives.
  ResetTranslation();
  translation_ = ChatMgr::TransAsync(chatData->packData->message(), this, {this, [this](const std::string& result) {
                                                                             chatData->translatedContent = result;
                                                                             ShowTranslation(true);
                                                                           }});
}

void ChatItem::ShowTranslation(bool on) {
  HOTFIX(this, on);
  // The flag is set before the redraw, which asks for the text to show again. The row's new size
  // must then be known before the list is laid out.
  chatData->showTranslate = on;
  initview2();
  UpdateBaseWidget();
  if (auto* list = Object()->GetAbove<ChatLoopTool>()) list->LayoutRebuild();  // it may be a private room's
  ChatMediator::Instance()->OnTranslateSwitch();
}

void ChatItem::ResetTranslation() {
  HOTFIX(this);
  translation_.Stop();
}

}  // namespace KorvGame
