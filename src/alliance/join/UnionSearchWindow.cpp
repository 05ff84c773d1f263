// For a player without an alliance: those that he can find, and those that have invited him.

#include "alliance/UnionWindow.h"
#include "core/OpenRequest.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionHelper.h"
#include "model/alliance/UnionProxy.h"
#include "protocol/Union.pb.h"
#include "state/UserDataMgr.h"
#include "ui/LoopTool.h"
#include "util/DataUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// One row of either list. Its first values come from the server's entry, while bWaite and
// application also change as the player applies, so the rows are shared and altered in place
// rather than copied.
struct UnionItemVo : LoopDataBase {
  enum ShowType { Found = 1, Inviting = 2 };

  UnionInfo unionInfo;
  int flagName = 0;
  int showType = Found;
  bool hasCondition = false;  // it reviews applications
  bool bWaite = false;        // the player has applied
  OpenRequest application;
};

namespace {

// Builds a new row for each entry, in the order of the reply. Since no old row is reused, an
// application that was open in a replaced row is not carried over. An empty reply gives an empty
// list.
LoopDataHolder<UnionItemVo>::List RowsOfAlliances(
    const google::protobuf::RepeatedPtrField<PB::Proto::UnionEnterInfo>& entries, int showType) {
  LoopDataHolder<UnionItemVo>::List rows;
  for (auto& entry : entries) {
    auto& row = *rows.emplace_back(std::make_shared<UnionItemVo>());
    row.unionInfo = entry.unions();
    row.showType = showType;
    row.hasCondition = entry.has_condition();
    row.bWaite = entry.wait_check();
  }
  return rows;
}

}  // namespace

// ---- the search ----

class UnionSearchWindow : public UnionFullScreen {
 public:
  // The name of each notice is also the path of its button below the window, as OnInit uses it for
  // both. Changing a name therefore means changing the prefab too.
  static constexpr Notice<> invitationBtn{"invitationBtn"}, CreateBtn{"CreateNode/CreateBtn"};
  static constexpr Notice<std::string> searchBtn{"SearchNode/searchBtn"};

  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("Top", "Alliance");
    Relay(invitationBtn.name, invitationBtn);
    Relay(CreateBtn.name, CreateBtn);
    // The input is read when the button is clicked, so the notice carries what stands there at
    // that moment.
    Trans()[searchBtn.name].SetOnClick({this, [this] { Broadcast(searchBtn, TypedIn(Trans()["SearchNode/input"])); }});
    if (Input* input = Trans()["SearchNode/input"].input()) input->SetPlaceholder(UIUtil::XLAT("WriteGuildName"));
    Caption(Trans()[searchBtn.name], "Search");
    Caption(Trans()["CreateNode/CreateBtn/CreatLabel"], "Create", CaptionStyle::BoldCapitals);
    Caption(Trans()["noCanJoinUnion"], "NoGuild");
  }
  // With a count of 0 the badge is hidden; its text is still set, so nothing old shows when it
  // returns.
  void ChangeInviteNumber(int count) {
    HOTFIX(this, count);
    Trans()["invitationBtn/numberSprite/number"].SetText(UIUtil::IntToMax99String(count));
    Trans()["invitationBtn/numberSprite"].SetActiveSelf(count != 0);
  }
  // For a new set of rows: the hint for an empty result is switched, the list is set up for the
  // new count and the view goes back to the start.
  void Refresh(int count) {
    HOTFIX(this, count);
    Trans()["noCanJoinUnion"].SetActiveSelf(count == 0);
    if (LoopTool* list = Trans()[loopTool].loopTool()) list->Init(count);
    Nodes::ScrollToStart(Trans()["scrollViewBg/scrollView"]);
  }
  // For the same rows with changed contents. It leaves the hint and the scroll position alone, so
  // the count should be the one last given to Refresh.
  void RefreshCur(int count) {
    HOTFIX(this, count);
    if (LoopTool* list = Trans()[loopTool].loopTool()) list->Refresh(count);
  }

 private:
  static constexpr const char* loopTool = "scrollViewBg/scrollView/loopTool";
};
KORV_COMPONENT(UnionSearchWindow)

class UnionSearchMediator : public UnionListMediator<UnionSearchMediator, UnionSearchWindow, UnionItemVo> {
 public:
  UnionSearchMediator() {
    On(UnionNotifyPublic::SHOW_UNION_SEARCH_WND, &UnionSearchMediator::OpenWindow);
    On(UnionNotifyPublic::NET_INVITELIST_PUSH, &UnionSearchMediator::ChangeInviteView);
    On(UnionReply::Search, &UnionSearchMediator::OnSearchResp);
    On(UnionReply::Apply, &UnionSearchMediator::OnApplyResp);
  }

  // Applies to the alliance in this row, for both kinds of button: OnJoinBtn ends here too. The
  // row is marked before the server answers, and undo takes the mark back.
  void OnApplyBtn(int index) {
    HOTFIX(this, index);
    const auto row = GetDataByIndex(index);
    if (!row) return Debuger::LogError("UnionSearchMediator has no alliance in row {0}", index);
    // The action takes a plain pointer because it is handed to the row's own application; a shared
    // one in there could make the row keep itself alive.
    const Action undo{this, [this, row = row.get()] {
                        row->bWaite = false;
                        Redraw();
                      }};
    // This has to come before the mark and the request: when Begin refuses, the row stays as it is
    // and nothing is sent.
    if (!row->application.Begin(undo)) return;
    row->bWaite = true;
    UnionProxy::Instance()->SendApplyReq(row->unionInfo.id());
  }
  // Joining without review takes effect at once, so one such request may be open at a time across
  // the whole list. If A and B both take players directly and A's request is open, a click on B
  // does nothing. An open application to an alliance that reviews doesn't count.
  void OnJoinBtn(int index) {
    HOTFIX(this, index);
    const bool isJoining =
        std::ranges::any_of(GetData(), [](auto& row) { return !row->hasCondition && row->application.IsOpen(); });
    if (!isJoining && UnionProxy::Instance()->MayEnter()) OnApplyBtn(index);
  }
  // The found rows are dropped with the window, since OpenWindow asks for a list again anyway.
  void OnPreClose() override {
    HOTFIX(this);
    Clear();
    WindowMediator::OnPreClose();
  }

 private:
  void OpenWindow() {
    HOTFIX(this);
    // The listeners are added just when the window is newly opened. A second request to show it
    // would otherwise add them twice, and one click would send two searches.
    if (OpenOnce(GameDefine::UIPathDefine::UnionSearchPanel, UIMgr::Layer::UI)) {
      Hear(UnionSearchWindow::invitationBtn, &UnionSearchMediator::OnInvitationBtn);
      Hear(UnionSearchWindow::CreateBtn, &UnionSearchMediator::OnCreateBtn);
      Hear(UnionSearchWindow::searchBtn, &UnionSearchMediator::OnSearchBtn);
      Watch(UserDataMgr::Instance()->OnUnionIdChanged, &UnionSearchMediator::OnUnionChanged);
    }
    // Reached also when the window was already open: the number and the list are then brought up
    // to date.
    if (!View()) return;
    ChangeInviteView();
    OnSearchBtn("");
  }
  // Somebody may let him in while he still looks around.
  void OnUnionChanged(int unionId) {
    // An id of 0 means that he is in no alliance, and then this window stays as it is.
    HOTFIX(this, unionId);
    if (unionId) SendNotification(UnionNotifyPublic::SHOW_UNION_MAIN_WND);
  }
  void OnSearchBtn(const std::string& keyword) {
    HOTFIX(this, keyword);
    UnionProxy::Instance()->SendSerachUnionReq(keyword, 0);
  }
  // The rows are replaced first, because RowCount has to give the new number to the window. A
  // reply that comes after closing still sets the rows but draws nothing.
  void OnSearchResp(const PB::Proto::UnionListResp& resp) {
    HOTFIX(this, resp);
    SetData(RowsOfAlliances(resp.unions(), UnionItemVo::Found));
    if (View()) View()->Refresh(RowCount());
  }
  // Also for an application from the alliance's own sheet.
  void OnApplyResp(const PB::Proto::ApplyResp& resp) {
    HOTFIX(this, resp);
    // The reply names the alliance by id, not by row, as the list may have changed since the
    // request. An alliance that isn't listed is ignored.
    const auto row = std::ranges::find(GetData(), resp.union_id(), [](auto& row) { return row->unionInfo.id(); });
    if (row == GetData().end()) return;
    if (resp.apply_state() != resp.WAIT_CHECK) return;
    (*row)->bWaite = true;
    Redraw();
  }
  // Also runs from the undo of an application, when the window may be gone, hence the test.
  void Redraw() {
    HOTFIX(this);
    if (View()) View()->RefreshCur(RowCount());
  }
  // Serves both the opening and a push of invitations, so it reads the number from the helper
  // instead of from a message.
  void ChangeInviteView() {
    HOTFIX(this);
    if (View()) View()->ChangeInviteNumber(UnionHelper::Instance()->beInvitedNum);
  }
  void OnInvitationBtn() {
    HOTFIX(this);
    SendNotification(UnionNotifyPublic::SHOW_UNION_INVITE_WND);
  }
  void OnCreateBtn() {
    HOTFIX(this);
    SendNotification(UnionNotifyPublic::SHOW_UNION_CREATE_WND);
  }
};
KORV_MEDIATOR(UnionSearchMediator)

// An alliance in either list.
class UnionItem : public LoopItem {
 public:
  // The buttons are wired once, while the item can be drawn for one row after another. The
  // handlers therefore look up unionId or Index() when clicked and don't hold on to a row.
  void OnInit() override {
    HOTFIX(this);
    Trans().Root().SetOnClick(
        {this,
         [this] { AppFacade::Instance()->SendNotification(UnionNotifyPublic::SHOW_UNION_INFORMATION, unionId); }});
    Trans()["applyBtn"].SetOnClick({this, &UnionItem::OnApplyBtn});
    Trans()["joinBtn"].SetOnClick({this, &UnionItem::OnJoinBtn});
    Trans()["receiveBtn"].SetOnClick({this, &UnionItem::OnRecvBtn});
    Trans()["refuseBtn"].SetOnClick({this, &UnionItem::OnRefuseBtn});
    Caption(Trans()["applyBtn/applyLabel"], "Application");
    Caption(Trans()["joinBtn/joinLabel"], "Join");
    Caption(Trans()["haveBeenApplyBtn/haveBeenApplyLabel"], "AlreadyApplied");
    Caption(Trans()["receiveBtn/receiveLabel"], "Accept");
    Caption(Trans()["refuseBtn/refuseLabel"], "Refuse");
    Caption(Trans()["condition"], "Condition");
  }
  // An index without a row leaves the item as it was last drawn.
  void InitView(int index) override {
    HOTFIX(this, index);
    if (const auto row = LDH().GetDataByIndex(index)) DrawElement(*row);
  }

 protected:
  // What a found alliance lets the player do: ask for review, enter directly, or wait for the
  // answer.
  enum Offer { Apply = 0, Join = 1, Applied = 2 };

  // Where the item takes its rows from. UnionInviteItem overrides this, and the drawing works for
  // both lists.
  virtual LoopDataHolder<UnionItemVo>& LDH() {
    HOTFIX(this);
    return UnionSearchMediator::Instance()->Ldh;
  }
  // Besides drawing, this copies the requirements, the id and the fullness into the fields that
  // the click handlers test later.
  virtual void DrawElement(const UnionItemVo& row) {
    HOTFIX(this, row);
    const UnionInfo& info = row.unionInfo;
    needCityLevel = info.need_city_level();
    needPower = info.need_power();
    unionId = info.id();
    isFull = info.cur_num() == info.max_num();
    Trans()["UnionSprite"].SetSpriteName(UnionDataMgr::GetFlagNameOrDefault(info.flag()));
    Trans()["UnionName"].SetText(UnionFullName(info.short_name(), info.name()));
    Trans()["UnionPowerLabel"].SetText(DataUtil::NumberFormat(info.power()));
    Trans()["UnionMemberNumberLabel"].SetText(
        LocalizationMgr::ConcatLanguageText("{0}/{1}", info.cur_num(), info.max_num()));
    Trans()["UnionLeaderName"].SetText(
        LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("President"), EscapeMarkup(info.boss().name())));
    Trans()["needLvLab"].SetText(Format(">={0}", needCityLevel));
    Trans()["needPowerLab"].SetText(Format(">={0}", needPower));
    Trans()["lanSpr"].SetActiveSelf(false);
    // The review decides first: without one the offer is Join even if bWaite is set. With one, a
    // waiting application gives Applied, otherwise Apply.
    const Offer offer = !row.hasCondition ? Join : row.bWaite ? Applied : Apply;
    SureState(row.showType == UnionItemVo::Found ? UnionItemVo::Found : UnionItemVo::Inviting, offer);
  }
  // The mediator sets bWaite in the row, and InitView then redraws this item from it, so the
  // button changes without waiting for the reply.
  virtual void OnApplyBtn() {
    HOTFIX(this);
    if (!MayKnock()) return;
    UnionSearchMediator::Instance()->OnApplyBtn(Index());
    InitView(Index());
  }
  // Found alliances have nothing to accept or refuse; UnionInviteItem gives both handlers their
  // work.
  virtual void OnRecvBtn() { HOTFIX(this); }
  virtual void OnRefuseBtn() { HOTFIX(this); }
  // Needs no redraw, as the offer of a row without review stays Join whatever bWaite says.
  virtual void OnJoinBtn() {
    HOTFIX(this);
    if (MayKnock()) UnionSearchMediator::Instance()->OnJoinBtn(Index());
  }
  virtual bool CheckFullMember() const {
    HOTFIX(this);
    return isFull;
  }

 private:
  bool CheckCondition() const {
    HOTFIX(this);
    return UnionHelper::Instance()->CheckApplyCondition(needCityLevel, needPower);
  }
  // Tells the player the first obstacle alone. If the alliance is full and his level is too low as
  // well, he reads just that it is full.
  bool MayKnock() const {
    HOTFIX(this);
    const char* obstacle = CheckFullMember() ? "Alliance member full" : !CheckCondition() ? "Error3013" : nullptr;
    if (obstacle) ToastOfKey(obstacle);
    return !obstacle;
  }
  void SureState(int showType, Offer offer) {
    HOTFIX(this, showType, offer);
    if (showType == UnionItemVo::Found) SureType1(offer);
    if (showType == UnionItemVo::Inviting) SureType2();
  }
  // A direct join hides the apply button, so its caption and colour are left alone. Otherwise it
  // turns gray while an application waits or a requirement isn't met. The join button has no gray
  // state here; MayKnock explains the obstacle on a click.
  void SureType1(Offer offer) {
    HOTFIX(this, offer);
    Trans()["applyBtn"].SetActiveSelf(offer != Join);
    Trans()["joinBtn"].SetActiveSelf(offer == Join);
    if (offer == Join) return;
    Caption(Trans()["applyBtn/applyLabel"], offer == Applied ? "AlreadyApplied" : "Application");
    UIUtil::SetBtnGray(Trans()["applyBtn"], offer == Applied || !CheckCondition());
  }
  // An invitation shows both answers regardless of the offer that DrawElement worked out.
  void SureType2() {
    HOTFIX(this);
    Trans()["receiveBtn"].SetActiveSelf(true);
    Trans()["refuseBtn"].SetActiveSelf(true);
  }

  // Taken from the row last drawn, and stale until DrawElement has run for the next one.
  int needCityLevel = 0, needPower = 0, unionId = 0;
  bool isFull = false;
};
KORV_COMPONENT(UnionItem)

// ---- the invitations ----

class UnionInviteWindow : public UnionFullScreen {
 public:
  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("Top", "LMyaoqing");
  }
  void RefreshWindow(int count) {
    HOTFIX(this, count);
    if (LoopTool* list = Trans()["scrollViewBg/scrollView/loopTool"].loopTool()) list->Init(count);
  }
};
KORV_COMPONENT(UnionInviteWindow)

// Keeps the rows of the last push, whether the window is open or not.
class UnionInviteMediator : public UnionListMediator<UnionInviteMediator, UnionInviteWindow, UnionItemVo> {
 public:
  // The push is heard with or without a window, which is how the rows are there when the player
  // opens it. Once he has joined by invitation they are cleared.
  UnionInviteMediator() {
    On(UnionNotifyPublic::SHOW_UNION_INVITE_WND, &UnionInviteMediator::OpenWindow);
    On(UnionNotifyPublic::NET_INVITELIST_PUSH, &UnionInviteMediator::RefreshWindow);
    On(UnionReply::JoinedByInvitation, &UnionInviteMediator::Clear);
  }
  // Carries both answers; isAgree tells them apart. No row is removed here, the list changes with
  // the next push.
  void OnRecvBtn(int unionID, bool isAgree) {
    HOTFIX(this, unionID, isAgree);
    UnionProxy::Instance()->SendReplyInvitationReq(unionID, isAgree);
  }
  void OnRefuseBtn(int unionID, bool isAgree) {
    HOTFIX(this, unionID, isAgree);
    OnRecvBtn(unionID, isAgree);
  }

 private:
  // Shows the rows already held and sends no request.
  void OpenWindow() {
    HOTFIX(this);
    OpenOnce(GameDefine::UIPathDefine::UnionInvitePanel, UIMgr::Layer::UI);
    if (View()) View()->RefreshWindow(RowCount());
  }
  // A push is the whole list, not an addition: the former rows are replaced, and an empty push
  // empties the window.
  void RefreshWindow(const PB::Proto::PushInviteList& push) {
    HOTFIX(this, push);
    SetData(RowsOfAlliances(push.unions(), UnionItemVo::Inviting));
    if (View()) View()->RefreshWindow(RowCount());
  }
};
KORV_MEDIATOR(UnionInviteMediator)

class UnionInviteItem : public UnionItem {
 protected:
  LoopDataHolder<UnionItemVo>& LDH() override {
    HOTFIX(this);
    return UnionInviteMediator::Instance()->Ldh;
  }
  // Unlike an application, accepting isn't checked here against the required level and power, just
  // against a full alliance and MayEnter. Refusing needs neither.
  void OnRecvBtn() override {
    HOTFIX(this);
    if (CheckFullMember()) return ToastOfKey("Alliance member full");
    if (UnionProxy::Instance()->MayEnter()) Answer(true);
  }
  void OnRefuseBtn() override {
    HOTFIX(this);
    Answer(false);
  }

 private:
  // Finds the row at the time of the click, so the answer goes to the alliance now at this index.
  // If there is no row any more, nothing is sent.
  void Answer(bool isAgree) {
    HOTFIX(this, isAgree);
    if (const auto row = LDH().GetDataByIndex(Index()))
      UnionInviteMediator::Instance()->OnRecvBtn(row->unionInfo.id(), isAgree);
  }
};
KORV_COMPONENT(UnionInviteItem)

}  // namespace KorvGame
