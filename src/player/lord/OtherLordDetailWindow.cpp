// Another player's lord, and what can be done about him.

#include <algorithm>

#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "model/alliance/UnionNotifyPublic.h"
#include "model/alliance/UnionProxy.h"
#include "model/military/TroopsInfo.h"
#include "model/player/EquipDataMgr.h"
#include "model/player/LordDetailProxy.h"
#include "model/player/LordDetailVO.h"
#include "model/social/ChatMgr.h"
#include "model/social/ChatNotifyPublic.h"
#include "model/social/ChatProxy.h"
#include "model/social/MailNotifyPublic.h"
#include "player/PlayerWindow.h"
#include "player/lord/LordFigure.h"
#include "protocol/Records.pb.h"
#include "protocol/UnionTypes.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"

namespace KorvGame {

// Shows another player's lord and lets the player look up or invite to a union, write, chat or
// blacklist. The mediator answers a show request by sending a query; only the response opens the
// window, or raises it if it is open already. InitWindow_OtherPlayer then stores the record in
// `lord`, and the button handlers work from that copy. The blacklist state is read from ChatMgr
// and the worn pieces from EquipDataMgr, so the record and these managers have to speak of the
// same player.
class OtherLordDetailWindow : public PlayerPage {
 public:
  static constexpr Notice<> lordProfile{"lordProfile"};

  void OnInit() override;
  void InitWindow_OtherPlayer(const OtherLordDetailVO& vo);
  void UpdateBlackListBtn();

 private:
  void InitLookBtn();
  void OnLookBtn();
  void OnSendMail();
  void OnBlackList();
  void OnAllyLordEquipClick(int type);
  void ViewAllyLordEquiping(int type);
  void OtherLordDoseNotShowEquip();
  // Paths are relative to the OtherPlayerInfo node, so "SendMailBtn" here is a child of that node
  // and not of the window's root.
  UITransform Info(std::string_view path) {
    HOTFIX(this, path);
    return Trans()["BGTexture/ContainerBottom/OtherPlayerInfo"][path];
  }

  // Holds default values until InitWindow_OtherPlayer runs, and is replaced whole for each lord
  // shown. A union_id of 0 means he has no union.
  OtherLordDetailVO lord;
  LordFigure figure;
};
KORV_COMPONENT(OtherLordDetailWindow)

void OtherLordDetailWindow::OnInit() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "Lord");
  figure.Init(Trans()["BGTexture/ContainerMiddle"], /*isOtherLord=*/true);
  figure.OnSlotClick({this, &OtherLordDetailWindow::OnAllyLordEquipClick});
  Relay("Top/LordProfileBtn", lordProfile);
  Info("UnionSpr/CheckBtn").SetOnClick({this, &OtherLordDetailWindow::OnLookBtn});
  Info("SendMailBtn").SetOnClick({this, &OtherLordDetailWindow::OnSendMail});
  Info("BlackListBtn").SetOnClick({this, &OtherLordDetailWindow::OnBlackList});
  // The button is drawn grey on the next line but still has a handler, which answers with a toast.
  Info("AddFriendBtn").SetOnClick([] { ToastOfKey("WishingNotOpen"); });
  UIUtil::SetBtnGray(Info("AddFriendBtn"), true, /*isBoxcollider=*/true);
  Info("SendMailBtn/SendMailLabel").SetText(UIUtil::XLAT("SendPlayerEmail"));
  Info("AddFriendBtn/AddFriendLabel").SetText(UIUtil::XLAT("AddFriend"));
  Info("BlackListBtn/BlackListLabel").SetText(UIUtil::XLAT("BlackList", false, true));
}

void OtherLordDetailWindow::InitWindow_OtherPlayer(const OtherLordDetailVO& vo) {
  HOTFIX(this, vo);
  // Must come before InitLookBtn and UpdateBlackListBtn, which read `lord` and not `vo`; called
  // earlier, they would show the state of the previous lord.
  lord = vo;
  // Names are escaped first and made bold afterwards. The other way round, the bold markup itself
  // would be escaped and appear as text.
  Trans()["Top/NameSpr/LabelName"].SetText(
      ToBold(EscapeMarkup(GameExtensions::CombAlliNoSpace(vo.name, vo.union_name))));
  Info("ZhanLi/Label").SetText(std::to_string(vo.power));
  Info("UnionSpr/Label")
      .SetText(LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("Union"), EscapeMarkup(vo.union_name)));
  Info("KillScoreSpr/Label")
      .SetText(LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("KillScore"),
                                                   DataUtil::NumberFormat(vo.kill_score)));
  InitLookBtn();
  UpdateBlackListBtn();
  figure.UpdateHeroTexture(vo.icon_id);
  // Both conditions count: a lord may wear pieces and hide them, or show his equipment and wear
  // nothing. In either case an empty list is still passed on, because the same window may have
  // shown another lord's pieces before.
  const bool wearsAny = vo.show_equips && !vo.active_equips.empty();
  figure.UpdateActiveEquipList(wearsAny ? EquipDataMgr::Instance()->AllOtherActiveEquips() : LordFigure::Equips());
}

void OtherLordDetailWindow::InitLookBtn() {
  HOTFIX(this);
  // Inviting takes a union of one's own and the right to invite into it; UnionID() of 0 ends the
  // test before the permission is looked up.
  const bool mayInvite =
      UserDataMgr::Instance()->UnionID() && UnionMemberDataCenter::Instance()->CheckPerms(Permission::InvitedMembers);
  // One button has two roles. A lord with a union gives "Check", which is never grey; a lord
  // without one gives "Invite", grey unless the player may invite.
  Info("UnionSpr/CheckBtn/CheckLabel").SetText(UIUtil::XLAT(lord.union_id ? "Check" : "Invite", true, true));
  UIUtil::SetBtnGray(Info("UnionSpr/CheckBtn"), !lord.union_id && !mayInvite);
}

// Looking needs the player's castle to be large enough, inviting the other's.
void OtherLordDetailWindow::OnLookBtn() {
  HOTFIX(this);
  const int needed = Helper::GetArgs("unlock_alliance");
  // With 6 needed, a lord without a union whose castle is at 5 brings the toast even if the
  // player's own is at 20. For a lord with a union only the player's own level is compared.
  // Exactly 6 is enough.
  if ((lord.union_id ? UserDataMgr::Instance()->CastleLv() : lord.castle_lv) < needed)
    return UIMgr::Instance()->Toast(StrUtil::FormatSafe(UIUtil::XLAT("Unlock_alliance_p1_tips"), needed));
  if (lord.union_id)
    return AppFacade::Instance()->SendNotification(UnionNotifyPublic::SHOW_UNION_INFORMATION, lord.union_id);
  UnionProxy::Instance()->SendInvitationReq(lord.player_id);
  ToastOfKey("Invited");
  // The toast and the grey follow the sending and wait for no answer. The grey lasts until
  // InitLookBtn runs again with the next record.
  UIUtil::SetBtnGray(Info("UnionSpr/CheckBtn"), true);
}

void OtherLordDetailWindow::OnSendMail() {
  HOTFIX(this);
  // Without a private chat with this lord a letter is begun, addressed by name; otherwise the
  // existing chat room is opened.
  if (!ChatProxy::Instance()->IsPriChatting(lord.player_id))
    return AppFacade::Instance()->SendNotification(MailNotifyPublic::ShowMailWriteWindow,
                                                   std::vector<std::string>{lord.name});
  const int me = UserDataMgr::Instance()->UserID();
  // The room key puts the larger id first, so both players arrive at the same room: ids 12 and 40
  // give "40_12" from either side.
  AppFacade::Instance()->SendNotification(ChatNotifyPublic::OpenChatRoomWnd,
                                          Format("{0}_{1}", std::max(me, lord.player_id), std::min(me, lord.player_id)),
                                          lord.name, lord.union_name);
}

void OtherLordDetailWindow::OnBlackList() {
  HOTFIX(this);
  const int id = lord.player_id;
  // Taking someone off the list is sent at once, while putting him on it asks for confirmation
  // first. Neither path changes the button; that waits for BlackListChange, which leads to
  // UpdateBlackListBtn.
  if (ChatMgr::Instance()->IsPlayerIgnored(id)) return ChatProxy::Instance()->SendRemoveBlackListReq({id});
  UIMgr::Instance()
      ->MsgBox(StrUtil::FormatSafe(UIUtil::XLAT("BlackList_Add_P1_Confirm"), EscapeMarkup(lord.name)))
      .OnConfirm([id] { ChatProxy::Instance()->SendAddBlackListReq(id); });
}

void OtherLordDetailWindow::UpdateBlackListBtn() {
  HOTFIX(this);
  Info("BlackListBtn")
      .SetSpriteName(ChatMgr::Instance()->IsPlayerIgnored(lord.player_id) ? "JS_HeiMingDan2" : "JS_HeiMingDan");
}

void OtherLordDetailWindow::OnAllyLordEquipClick(int type) {
  HOTFIX(this, type);
  // The choice rests on the lord's own setting, so a lord who hides his equipment gives the same
  // toast for a filled slot as for an empty one.
  lord.show_equips ? ViewAllyLordEquiping(type) : OtherLordDoseNotShowEquip();
}

void OtherLordDetailWindow::OtherLordDoseNotShowEquip() {
  HOTFIX(this);
  ToastOfKey("PlayerDoesNOTShowEquips");
}

void OtherLordDetailWindow::ViewAllyLordEquiping(int type) {
  HOTFIX(this, type);
  // An empty slot is an ordinary click and ends silently. The errors logged below therefore
  // concern a piece that the record lists but the manager cannot supply.
  if (std::ranges::count(lord.active_equips, type, &PB::Proto::EquipInfo::type) == 0) return;
  const auto* equips = EquipDataMgr::Instance();
  const auto piece = equips->GetOthersActiveEquipByType(type);
  if (!piece) return Debuger::LogError("OnAllyLordEquipClick GetOthersActiveEquipByType:{0} return NULL!", type);
  // Both the upper and the lower info must be found by the server id before anything opens. The
  // notice itself carries the configuration id instead.
  if (!equips->GetUpperInfoBySvrId(piece->ser_id, true))
    return Debuger::LogError("OnAllyLordEquipClick GetUpperInfoBySvrId:{0} return NULL!", piece->ser_id);
  if (!equips->GetLowerInfoBySvrId(piece->ser_id, true))
    return Debuger::LogError("OnAllyLordEquipClick GetLowerInfoBySvrId:{0} return NULL!", piece->ser_id);
  AppFacade::Instance()->SendNotification(ChatNotifyPublic::OpenAllyLordEquipWnd, piece->cfg_id);
}

class OtherLordDetailMediator : public WindowMediator<OtherLordDetailMediator, OtherLordDetailWindow> {
 public:
  OtherLordDetailMediator() {
    On(NotifyPublic::SHOW_OTHER_LORD_DETAIL_WIN, &OtherLordDetailMediator::HandleShow);
    On(NotifyPublic::SHOW_OTHER_LORD_DETAIL_WIN_WITH_NAME, &OtherLordDetailMediator::HandleShowWithName);
    On(NotifyPublic::QUERY_OTHER_LORD_DETAIL_RESP, &OtherLordDetailMediator::HandleQueryLordDetailResp);
  }

 private:
  // Rankings list the player among the others.
  void HandleShow(int userID) {
    HOTFIX(this, userID);
    // The player's own id goes to his own lord window and no query is sent.
    if (UserDataMgr::Instance()->IsSelf(userID)) return SendNotification(NotifyPublic::SHOW_LORD_DETAIL_WIN, userID);
    HandleShowWithName(userID, "");
  }
  void HandleShowWithName(int userID, const std::string& name) {
    HOTFIX(this, userID, name);
    LordDetailProxy::Instance()->SendQueryOtherLordDetailReq(userID, name);
  }
  void HandleQueryLordDetailResp(const std::shared_ptr<OtherLordDetailVO>& vo) {
    HOTFIX(this, vo);
    // Returning here leaves an open window and userIDThisWindow as they were.
    if (!vo) return Debuger::LogError("LordDetailMediator HandleQueryLordDetailResp() vo is null!");
    userIDThisWindow = vo->player_id;  // not the one asked for last, who may have been refused
    if (OpenOnce(GameDefine::UIPathDefine::OtherLordDetailPanel, UIMgr::Layer::UI)) {
      // Registered only when the window has just been opened. Doing so on every response would add
      // the handlers again each time a lord is shown in the open window.
      Hear(OtherLordDetailWindow::lordProfile, &OtherLordDetailMediator::OnLordProfile);
      Watch(ChatNotifyPublic::BlackListChange, &OtherLordDetailMediator::OnBlackListChange);
    } else if (View()) {
      RaiseView();
    }
    // Runs for a new window and a raised one alike; the check covers an opening that gave no view.
    if (View()) View()->InitWindow_OtherPlayer(*vo);
  }
  void OnLordProfile() {
    HOTFIX(this);
    SendNotification(NotifyPublic::SHOW_LORD_PROFILE_WIN, userIDThisWindow);
  }
  void OnBlackListChange() {
    HOTFIX(this);
    if (View()) View()->UpdateBlackListBtn();
  }

  // The lord on display, kept for the profile button, whose notice carries no id.
  int userIDThisWindow = 0;
};
KORV_MEDIATOR(OtherLordDetailMediator)

}  // namespace KorvGame
