// New members, seen from within: players who could be invited, and those who have applied.

#include "alliance/UnionWindow.h"
#include "core/OpenRequest.h"
#include "model/alliance/UnionProxy.h"
#include "model/social/MailMgr.h"
#include "protocol/Union.pb.h"
#include "ui/Helper.h"
#include "ui/LoopTool.h"

namespace KorvGame {

// Runs two lists of players for an alliance: those who could be invited, searched by name, and
// those who applied. In both, a mediator requests a page, turns the reply into rows and has its
// window set up the loop list, whose items fetch their row by index. A tap on an item's button
// asks for confirmation first, then passes the player to the mediator, which sends the request.
// The applicants' item inherits the drawing of the invitation item and changes only its buttons
// and the holder it reads from.
struct UnionInvitePlayerItemVo : LoopDataBase {
  int IconId = 0;
  std::string Name;
  int ID = 0, CityLevel = 0, Power = 0, Language = 0, UnionId = 0;
  bool IsInvited = false;  // since this list came
};

namespace {

// IsInvited is not filled from the message, so a new list starts with it false in every row. Rows
// are shared pointers, which lets a pending invitation keep its record after the list has been
// replaced.
LoopDataHolder<UnionInvitePlayerItemVo>::List RowsOfPlayers(
    const google::protobuf::RepeatedPtrField<PB::Proto::SimplePlayer>& players) {
  LoopDataHolder<UnionInvitePlayerItemVo>::List rows;
  for (auto& player : players) {
    auto& row = *rows.emplace_back(std::make_shared<UnionInvitePlayerItemVo>());
    row.IconId = player.icon();
    row.Name = player.name();
    row.ID = player.id();
    row.CityLevel = player.city_level();
    row.Power = player.power();
    row.Language = player.language();
    row.UnionId = player.union_id();
  }
  return rows;
}

}  // namespace

// ---- inviting ----

class UnionManageInviteWnd : public UnionFullScreen {
 public:
  // The name of this notice is also the path of the button, used below for the click and the
  // caption, so it can't be renamed freely.
  static constexpr Notice<std::string> searchBtn{"SearchNode/searchBtn"};

  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("Top", "LMyaoqingwanjia");
    Trans()[searchBtn.name].SetOnClick({this, [this] { Broadcast(searchBtn, TypedIn(Trans()["SearchNode/input"])); }});
    if (Input* input = Trans()["SearchNode/input"].input()) input->SetPlaceholder(UIUtil::XLAT("WriteName"));
    Caption(Trans()[searchBtn.name], "Search", CaptionStyle::BoldCapitals);
    Caption(Trans()["noPlayerLab"], "Union_no_player_tips");
  }
  void Refresh(int count) {
    HOTFIX(this, count);
    Trans()["noPlayerLab"].SetActiveSelf(count == 0);
    if (count == 0) UIMgr::Instance()->MsgBox(UIUtil::XLAT("Union_no_player_tips"), MB::CONFIRM);
    // Runs for a count of 0 too, so the list is told that its earlier rows are gone.
    if (LoopTool* list = Trans()[loopTool].loopTool()) list->Init(count);
  }
  // For a change inside a row when the number of rows stays the same; Refresh is for a new count.
  void RefreshCur() {
    HOTFIX(this);
    if (LoopTool* list = Trans()[loopTool].loopTool()) list->RefreshCur();
  }

 private:
  static constexpr const char* loopTool = "scrollViewBg/scrollView/loopTool";
};
KORV_COMPONENT(UnionManageInviteWnd)

class UnionManageInviteMediator
    : public UnionListMediator<UnionManageInviteMediator, UnionManageInviteWnd, UnionInvitePlayerItemVo> {
 public:
  UnionManageInviteMediator() {
    On(UnionNotifyPublic::SHOW_UNIONMANAGEINVITE_WND, &UnionManageInviteMediator::OpenWindow);
    On(UnionReply::PlayerList, &UnionManageInviteMediator::OnSearchResp);
  }

  // By his record, not by his row: a new list may have come while the player was asked.
  void OnInviteBtn(const std::shared_ptr<UnionInvitePlayerItemVo>& player) {
    HOTFIX(this, player);
    const int leastCastle = Helper::GetArgs("unlock_alliance");
    // The least level comes from the game's arguments, and a player exactly at it may be invited.
    if (player->CityLevel < leastCastle)
      return UIMgr::Instance()->Toast(Format(UIUtil::XLAT("Unlock_alliance_p1_tips"), leastCastle));
    // The callback takes the mark back. It holds the record itself, so the pointer stays valid
    // even if a new search has replaced the rows by then.
    _invitations.Begin({this, [this, player] { ShowInvited(*player, false); }});
    UnionProxy::Instance()->SendInvitationReq(player->ID);
    // The row shows as invited at once, without waiting for an answer.
    ShowInvited(*player, true);
  }

 private:
  void OpenWindow() {
    HOTFIX(this);
    // The listener is added only on a fresh opening, but the search below runs either way, so
    // showing the window again also requests the list anew.
    if (OpenOnce(GameDefine::UIPathDefine::UnionManageInviteWnd, UIMgr::Layer::UI))
      Hear(UnionManageInviteWnd::searchBtn, &UnionManageInviteMediator::OnSearchBtn);
    OnSearchBtn("");
  }
  void OnSearchBtn(const std::string& playerName) {
    HOTFIX(this, playerName);
    UnionProxy::Instance()->SendPlayerListForUnionReq(playerName, curPage);
  }
  void OnSearchResp(const PB::Proto::PlayerListForUnionResp& resp) {
    HOTFIX(this, resp);
    curPage = resp.page();
    // The rows must be in place before Refresh, because RowCount and the items read from them.
    // They are stored even when no window is open.
    SetData(RowsOfPlayers(resp.players()));
    if (View()) View()->Refresh(RowCount());
  }
  void ShowInvited(UnionInvitePlayerItemVo& player, bool isInvited) {
    HOTFIX(this, player, isInvited);
    // Changes the shared record, which the items read when redrawn. If the record has left the
    // list, the redraw shows nothing of it.
    player.IsInvited = isInvited;
    if (View()) View()->RefreshCur();
  }

  // The page named by the last reply, sent back with the next request; 0 until a reply has come.
  int curPage = 0;
  OpenRequests _invitations;
};
KORV_MEDIATOR(UnionManageInviteMediator)

// A player in either list.
class UnionInvitePlayerItem : public LoopItem {
 public:
  void OnInit() override {
    HOTFIX(this);
    InitPlayer();
    Trans()["btn"].SetOnClick({this, &UnionInvitePlayerItem::OnBtn});
  }
  void InitView(int index) override {
    HOTFIX(this, index);
    const auto player = LDH().GetDataByIndex(index);
    // The list may have become shorter than this index; the item is then left as it is.
    if (!player) return;
    SetElement(*player);
    ChangeBtn(player->IsInvited);
  }

 protected:
  // The one place that decides which list an item belongs to. Drawing, tapping and the player
  // details all go through it, so a subclass need only override this to serve another list.
  virtual LoopDataHolder<UnionInvitePlayerItemVo>& LDH() {
    HOTFIX(this);
    return UnionManageInviteMediator::Instance()->Ldh;
  }
  void InitPlayer() {
    HOTFIX(this);
    Trans()["language"].SetActiveSelf(false);
    Trans().Root().SetOnClick({this, &UnionInvitePlayerItem::ShowPlayerInfo});
  }
  void SetElement(const UnionInvitePlayerItemVo& player) {
    HOTFIX(this, player);
    Trans()["icon"].SetSpriteName(MailMgr::GetHeroIcon(player.IconId));
    // The name is escaped first and made bold afterwards. That way markup typed into a name shows
    // as plain text, while the bold tags themselves still work.
    Trans()["heroName"].SetText(UIUtil::GetBoldBBCodeString(EscapeMarkup(player.Name)));
    Trans()["cityLevel"].SetText(
        LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("Castle"), std::to_string(player.CityLevel)));
    Trans()["power"].SetText(
        LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("CombatPower"), std::to_string(player.Power)));
    Trans()["lanSpr"].SetActiveSelf(false);
  }

 private:
  void OnBtn() {
    HOTFIX(this);
    const auto player = LDH().GetDataByIndex(Index());
    if (!player) return;
    // A player with an alliance, meaning any UnionId but 0, gets the toast and no box is opened.
    if (player->UnionId) return ToastOfKey("Error3014");
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("InvitePlayer")).OnConfirm([player] {
      UnionManageInviteMediator::Instance()->OnInviteBtn(player);
    });
  }
  // Sets label and greying in both cases, since the same item may show an invited player first and
  // one not yet invited next.
  void ChangeBtn(bool isInvited) {
    HOTFIX(this, isInvited);
    Caption(Trans()["btn/btnLabel"], isInvited ? "Invited" : "Invite", CaptionStyle::BoldCapitals);
    UIUtil::SetBtnGray(Trans()["btn"], isInvited);
  }
  void ShowPlayerInfo() {
    HOTFIX(this);
    if (const auto player = LDH().GetDataByIndex(Index())) ShowLordDetail(player->ID);
  }
};
KORV_COMPONENT(UnionInvitePlayerItem)

// ---- letting in ----

class UnionApproveMemberWnd : public UnionFullScreen {
 public:
  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("Top", "LMshenqing");
  }
  void Refresh(int count) {
    HOTFIX(this, count);
    if (LoopTool* list = Trans()["scrollViewBg/scrollView/loopTool"].loopTool()) list->Init(count);
  }
};
KORV_COMPONENT(UnionApproveMemberWnd)

class UnionApproveMemberMediator
    : public UnionListMediator<UnionApproveMemberMediator, UnionApproveMemberWnd, UnionInvitePlayerItemVo> {
 public:
  UnionApproveMemberMediator() {
    On(UnionNotifyPublic::SHOW_UNION_APPROVEMEMBER_POPUP, &UnionApproveMemberMediator::OpenWindow);
    On(UnionReply::ApplyList, &UnionApproveMemberMediator::OnHandleApplyListResp);
    On(UnionReply::Examine, &UnionApproveMemberMediator::OnHandExamineResp);
  }
  // The row stays in the list for now; OnHandExamineResp removes it when the answer arrives.
  void HandlePlayerApply(int playerId, bool isAgree) {
    HOTFIX(this, playerId, isAgree);
    UnionProxy::Instance()->SendExamineReq(playerId, isAgree);
  }

 private:
  void OpenWindow() {
    HOTFIX(this);
    // The result is not needed, as this window has no notices to listen to. The request goes out
    // either way, and the list is filled by the reply.
    OpenOnce(GameDefine::UIPathDefine::UnionApproveMemberPopup, UIMgr::Layer::UI);
    UnionProxy::Instance()->SendApplyListReq(curPage);
  }
  void OnHandleApplyListResp(const PB::Proto::ApplyListResp& resp) {
    HOTFIX(this, resp);
    curPage = resp.page();
    SetData(RowsOfPlayers(resp.players()));
    if (View()) View()->Refresh(RowCount());
  }
  void OnHandExamineResp(const PB::Proto::ExamineResp& resp) {
    HOTFIX(this, resp);
    constexpr int kJoinedElsewhere = 1;
    if (resp.ret() == kJoinedElsewhere) UIMgr::Instance()->MsgBox(UIUtil::XLAT("Error3014"));
    // The rows are shared pointers; the projection through ID looks inside them, so the search
    // compares player ids.
    const auto row = std::ranges::find(GetData(), resp.player_id(), &UnionInvitePlayerItemVo::ID);
    // The row goes whatever ret says, because the application is settled in either case. It may be
    // missing if a new list has come since, and erasing end() would be undefined.
    if (row != GetData().end()) GetData().erase(row);
    // Rows after the erased one move up: with five rows and index 2 removed, the former 3 becomes
    // 2 and the count 4. The list is therefore set up again, not just redrawn.
    if (View()) View()->Refresh(RowCount());
  }

  int curPage = 0;
};
KORV_MEDIATOR(UnionApproveMemberMediator)

class UnionChoiceMemberItem : public UnionInvitePlayerItem {
 public:
  // Calls InitPlayer and not the base OnInit, which would wire the single "btn" of the invitation
  // item. This item has a button for each answer instead.
  void OnInit() override {
    HOTFIX(this);
    InitPlayer();
    Trans()["receiveBtn"].SetOnClick({this, &UnionChoiceMemberItem::OnReceiveBtn});
    Trans()["refuseBtn"].SetOnClick({this, &UnionChoiceMemberItem::OnRefuseBtn});
    Caption(Trans()["receiveBtn"], "Accept", CaptionStyle::BoldCapitals);
    Caption(Trans()["refuseBtn"], "Refuse", CaptionStyle::BoldCapitals);
  }
  void InitView(int index) override {
    HOTFIX(this, index);
    // Leaves out ChangeBtn, since IsInvited has no meaning for an applicant.
    if (const auto player = LDH().GetDataByIndex(index)) SetElement(*player);
  }

 protected:
  // Without this override the inherited code would look up its index among the players to invite
  // and show or open the wrong person.
  LoopDataHolder<UnionInvitePlayerItemVo>& LDH() override {
    HOTFIX(this);
    return UnionApproveMemberMediator::Instance()->Ldh;
  }

 private:
  void OnReceiveBtn() {
    HOTFIX(this);
    Ask("Union_Agree_member_apply", true);
  }
  void OnRefuseBtn() {
    HOTFIX(this);
    Ask("Union_Reject_member_apply", false);
  }
  // Who is meant is settled now: the rows may change while the box is open.
  void Ask(const char* question, bool isAgree) {
    HOTFIX(this, question, isAgree);
    const auto player = LDH().GetDataByIndex(Index());
    // With the row already gone there is nobody to ask about, so no box opens. Otherwise the id
    // alone is kept, which is all HandlePlayerApply needs.
    if (!player) return;
    UIMgr::Instance()->MsgBox(UIUtil::XLAT(question)).OnConfirm([id = player->ID, isAgree] {
      UnionApproveMemberMediator::Instance()->HandlePlayerApply(id, isAgree);
    });
  }
};
KORV_COMPONENT(UnionChoiceMemberItem)

}  // namespace KorvGame
