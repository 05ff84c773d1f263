// The alliance's gifts of which the player may take a share, and his own that he may give.

#include "alliance/UnionWindow.h"
#include "alliance/gifts/GiftRows.h"
#include "config/TableDataMgr.h"
#include "core/NotifyPublic.h"
#include "model/alliance/UnionGiftDataCenter.h"
#include "model/alliance/UnionGiftProxy.h"
#include "ui/Countdown.h"
#include "util/TimeDataMgr.h"
#include "widgets/Tabs.h"

namespace KorvGame {

// What a tap on a gift's button does: Receive takes a share, Check asks for the details.
enum class UnionGiftState { Receive = 1, Check = 2 };

// A gift of the alliance. It leaves the list by itself when its time is over.
class UnionGiftItems : public UIBase {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["receiveRewardBtn"].SetOnClick({this, &UnionGiftItems::OnButton});
  }
  // Stops the countdown with the row, so that OnOver does not fire for a gift that the row no
  // longer shows.
  void Disabled() override {
    HOTFIX(this);
    _left.Stop();
  }
  // Sets every part that depends on the gift, in both directions, because a row from the pool may
  // still look like the gift it showed before.
  void InitItem(const std::shared_ptr<UnionGiftItemData>& data) {
    HOTFIX(this, data);
    // Kept for later: the button and the end of the countdown both read the gift from here, long
    // after this call.
    giftItemData = data;
    const auto& gift = data->unionGiftItem;
    // Spent means that the player has his share or that none is left. Of 10 shares, 10 taken gives
    // Check; 4 taken with no share of his own gives Receive. A count above the table's number is
    // treated as full too.
    const bool isSpent = gift.received_state() || gift.received_player_num() >= data->unionGiftPB->num();
    giftItemState = isSpent ? UnionGiftState::Check : UnionGiftState::Receive;
    Trans()["giftBG/ReceivedSpr"].SetActiveSelf(isSpent);
    Trans()["giftBG/giftSpr"].SetColor(isSpent ? Color{0, 0, 0, 1} : Color{1, 1, 1, 1});
    Trans()["receiveRewardBtn"].SetSpriteName(isSpent ? "TY_BlueButton1" : "TY_GreenButton1");
    Caption(Trans()["receiveRewardBtn/receiveRewardLbl"], isSpent ? "Look" : "Received", CaptionStyle::BoldCapitals);
    Caption(Trans()["giftNameLbl"], data->unionGiftPB->giftname(), CaptionStyle::Bold);
    Trans()["receivedNumLbl"].SetText(SharesTaken(gift.received_player_num(), *data->unionGiftPB));
    // When the end time is reached, OnOver takes the row out of the list.
    _left.Start(gift.end_time(), Trans()["timeRemainLbl"], {this, &UnionGiftItems::OnOver});
  }

 private:
  // Reads giftItemData without a check, so it may be called only after InitItem.
  int UniqueID() const {
    HOTFIX(this);
    return giftItemData->unionGiftItem.unique_id();
  }
  void OnButton() {
    HOTFIX(this);
    // Reads the old state and sets Check in one step. The first tap on an open gift goes on to
    // claim it; a second tap, before the new list has come, asks for the details instead of
    // claiming again.
    if (std::exchange(giftItemState, UnionGiftState::Check) == UnionGiftState::Check)
      return AppFacade::Instance()->SendNotification(NotifyPublic::CLICK_CHECK_UNION_GIFT_BTN, UniqueID());
    // Raises the number in the label ahead of the server's answer, for example from 3/10 to 4/10.
    // The stored data is left alone, so the next list decides what is shown.
    Trans()["receivedNumLbl"].SetText(
        SharesTaken(giftItemData->unionGiftItem.received_player_num() + 1, *giftItemData->unionGiftPB));
    // The claim goes out before the list is asked for, so that the list can already take it into
    // account.
    AppFacade::Instance()->SendNotification(NotifyPublic::CLICK_RECEICE_REWARD_BTN, UniqueID());
    UnionGiftProxy::Instance()->SendQueryUnionGiftListReq();
  }
  // The order matters. The data goes first, so that a refill does not bring the gift back; then
  // the row is hidden; and only then is the window told, because its grid closes the gap by laying
  // out the rows that remain. The row itself stays with the grid until the next release.
  void OnOver() {
    HOTFIX(this);
    UnionGiftDataCenter::Instance()->DeleteUnionGiftDicData(UniqueID());
    Object()->SetActive(false);
    AppFacade::Instance()->SendNotification(NotifyPublic::UPDATE_UNION_GIFT_ITEM);
  }

  std::shared_ptr<UnionGiftItemData> giftItemData;
  UnionGiftState giftItemState = UnionGiftState::Receive;
  Countdown _left;
};
KORV_COMPONENT(UnionGiftItems)

// A gift that the player can give.
class PersonalGiftItem : public UIBase {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["openBtn"].SetOnClick({this, &PersonalGiftItem::OnOpen});
  }
  // Needs only the table's row, since a gift not yet given has no takers and no end time.
  void InitItem(const UnionGiftPB& row) {
    HOTFIX(this, row);
    GiftID = row.id();
    Caption(Trans()["giftNameLbl"], row.giftname(), CaptionStyle::Bold);
    Trans()["giftGoldLbl"].SetText(
        LocalizationMgr::ConcatLanguageText(UIUtil::XLAT("Money"), std::to_string(row.gold())));
    Trans()["giftGoldNumLbl"].SetText(
        LocalizationMgr::ConcatLanguageText(UIUtil::XLAT("PeopleNum"), std::to_string(row.num())));
    Caption(Trans()["openBtn/Label"], "Open", CaptionStyle::Bold);
    // A pooled row may have been greyed by OnOpen in its earlier use, so the button is reset here.
    UIUtil::SetBtnGray(Trans()["openBtn"], false);
  }

 private:
  // The list is asked for at the same time, and brings new rows.
  void OnOpen() {
    HOTFIX(this);
    // Stays grey until InitItem runs on the row again.
    UIUtil::SetBtnGray(Trans()["openBtn"], true);
    AppFacade::Instance()->SendNotification(NotifyPublic::CLICK_OPEN_PERSONAL_GIFT, GiftID);
  }

  // The id of the gift's table row, unlike the unique id that the alliance's gifts are claimed by.
  int GiftID = 0;
};
KORV_COMPONENT(PersonalGiftItem)

// A tab changes only when its list has come.
class UnionGiftWindow : public UnionFullScreen {
 public:
  // The window sends no requests for lists itself. It broadcasts these notices, and the mediator,
  // which binds them in OpenWindow, turns them into requests.
  static constexpr Notice<> showUnionGift{"showUnionGift"}, showPersonalGift{"showPersonalGift"},
      showRewardRecord{"showRewardRecord"};

  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("Top", "GiftName5");
    InitTab("Toggle/UnionGiftBtn", "GiftName5", true);
    InitTab("Toggle/PersonalGiftBtn", "PersonalGift", false);
    Caption(Trans()["Toggle/UnionGiftContainer/rewardRecordBtn/Label"], "Record", CaptionStyle::Bold);
    Relay("Toggle/UnionGiftContainer/rewardRecordBtn", showRewardRecord);
    const UITransform& anonymity = Trans()["Toggle/PersonalGiftContainer/anonymityToggle"];
    Caption(anonymity["Label"], "AnonymousSending");
    if (Toggle* box = anonymity.toggle()) {
      // Set silently, so that restoring the old choice does not count as a change by the player.
      // The choice lives in the data centre and so outlasts the window.
      box->SetSilently(UnionGiftDataCenter::Instance()->AnonymityState);
      anonymity.SetToggleOnChange({box, [box] { UnionGiftDataCenter::Instance()->AnonymityState = box->Value(); }});
    }
  }
  void OnPreClose() override {
    HOTFIX(this);
    // Both grids, because ShowTab empties only the one it is about to fill; the hidden one may
    // still hold rows from an earlier visit.
    for (const char* grid : {unionGrid, personalGrid}) UIUtil::ReleaseUIObj(Trans()[grid].gameObject());
    UnionFullScreen::OnPreClose();
  }
  void InitUnionGiftWindow() {
    HOTFIX(this);
    // Has to come before the rows are taken, because it gives back what the grid still holds.
    ShowTab(true);
    for (int i = 0; i < UnionGiftDataCenter::Instance()->GetDataCount(); ++i)
      if (auto* row = TakeGiftRow<UnionGiftItems>(GameDefine::UIPathDefine::UnionGiftItem, Trans()[unionGrid]))
        row->InitItem(UnionGiftDataCenter::Instance()->GetItemDataByIndex(i));
    UpdateGiftGrid();
  }
  void InitPersonalGiftWindow() {
    HOTFIX(this);
    ShowTab(false);
    for (int id : UnionGiftDataCenter::Instance()->GetPersonalGiftData()) {
      const auto gift = TableDataMgr::GetTable<UnionGiftTable>()->GetData(id);
      if (!gift) break;
      if (auto* row = TakeGiftRow<PersonalGiftItem>(GameDefine::UIPathDefine::PersonalGiftItem, Trans()[personalGrid]))
        row->InitItem(*gift);
    }
    LayOutGiftRows(Trans()[personalGrid]);
  }
  // Also called when a gift has run out. It takes no new rows, but only places those that are left
  // and puts the view back to its start.
  void UpdateGiftGrid() {
    HOTFIX(this);
    LayOutGiftRows(Trans()[unionGrid]);
  }

 private:
  static constexpr const char *unionGrid = "Toggle/UnionGiftContainer/ScrollView/UnionGiftGrid",
                              *personalGrid = "Toggle/PersonalGiftContainer/ScrollView/PersonalGiftGrid";

  // Binds a tab to a request instead of a direct switch. The fill methods do the switching,
  // through ShowTab.
  void InitTab(const char* toggle, const char* key, bool isUnionTab) {
    HOTFIX(this, toggle, key, isUnionTab);
    Tabs::Bind(Trans()[toggle], key, {this, [this, isUnionTab] {
                                        // The shown tab has nothing to ask for. This also ends the
                                        // callback, should SelectShownTab cause one for that tab.
                                        if (isUnionTab == isShowUnionGift) return;
                                        // The tap has already moved the mark, so it is put back on
                                        // the list that is still on screen until the other one
                                        // arrives.
                                        SelectShownTab();
                                        Broadcast(isUnionTab ? showUnionGift : showPersonalGift);
                                      }});
  }
  void ShowTab(bool isUnionTab) {
    HOTFIX(this, isUnionTab);
    // Set before SelectShownTab, which reads it to choose the tab to mark.
    isShowUnionGift = isUnionTab;
    UIUtil::ReleaseUIObj(Trans()[isUnionTab ? unionGrid : personalGrid].gameObject());
    Trans()["Toggle/UnionGiftContainer"].SetActiveSelf(isUnionTab);
    Trans()["Toggle/PersonalGiftContainer"].SetActiveSelf(!isUnionTab);
    SelectShownTab();
  }
  void SelectShownTab() {
    HOTFIX(this);
    Tabs::Select(Trans()[isShowUnionGift ? "Toggle/UnionGiftBtn" : "Toggle/PersonalGiftBtn"]);
  }

  // Changed in ShowTab alone, so it tells which list was filled last and not which tab was tapped
  // last.
  bool isShowUnionGift = false;
};
KORV_COMPONENT(UnionGiftWindow)

class UnionGiftMediator : public WindowMediator<UnionGiftMediator, UnionGiftWindow> {
 public:
  UnionGiftMediator() {
    On(NotifyPublic::SHOW_UNION_GIFT_WIN, &UnionGiftMediator::OpenWindow);
    On(NotifyPublic::UPDATE_UNION_GIFT_DATA, &UnionGiftMediator::FillUnionGifts);
    On(NotifyPublic::UPDATE_PERSONAL_GIFT_DATA, &UnionGiftMediator::FillPersonalGifts);
    On(NotifyPublic::UPDATE_UNION_GIFT_ITEM, &UnionGiftMediator::OnGiftOver);
    On(NotifyPublic::CLICK_RECEICE_REWARD_BTN, &UnionGiftMediator::OnReceive);
    On(NotifyPublic::CLICK_CHECK_UNION_GIFT_BTN, &UnionGiftMediator::OnCheck);
    On(NotifyPublic::CLICK_OPEN_PERSONAL_GIFT, &UnionGiftMediator::OnOpenGift);
  }

 private:
  void OpenWindow() {
    HOTFIX(this);
    // The notices are bound only when OpenOnce reports true, so that a repeated call does not bind
    // the same handlers twice.
    if (OpenOnce(GameDefine::UIPathDefine::UnionGiftPanel, UIMgr::Layer::UI)) {
      Hear(UnionGiftWindow::showUnionGift, &UnionGiftMediator::AskForUnionGifts);
      Hear(UnionGiftWindow::showPersonalGift, &UnionGiftMediator::AskForPersonalGifts);
      Hear(UnionGiftWindow::showRewardRecord, &UnionGiftMediator::ShowRecord);
    }
    // A player who has gifts to give sees those first. In both cases the lists are filled when the
    // answer is announced, not here.
    if (UnionGiftDataCenter::Instance()->GetPersonalGiftNum())
      AskForPersonalGifts();
    else
      AskForUnionGifts();
  }
  void AskForUnionGifts() {
    HOTFIX(this);
    UnionGiftProxy::Instance()->SendQueryUnionGiftListReq();
  }
  void AskForPersonalGifts() {
    HOTFIX(this);
    UnionGiftProxy::Instance()->SendQueryPersonalGiftListReq();
  }
  void ShowRecord() {
    HOTFIX(this);
    SendNotification(NotifyPublic::SHOW_REWARD_RECORD_WIN);
  }
  // The data can be announced while the window is closed; then there is nothing to draw.
  void FillUnionGifts() {
    HOTFIX(this);
    if (View()) View()->InitUnionGiftWindow();
  }
  void FillPersonalGifts() {
    HOTFIX(this);
    if (View()) View()->InitPersonalGiftWindow();
  }
  void OnGiftOver() {
    HOTFIX(this);
    if (View()) View()->UpdateGiftGrid();
  }
  void OnReceive(int uniqueId) {
    HOTFIX(this, uniqueId);
    UnionGiftProxy::Instance()->SendQueryReceiveUnionGiftReq(uniqueId);
  }
  void OnCheck(int uniqueId) {
    HOTFIX(this, uniqueId);
    UnionGiftProxy::Instance()->SendQueryCheckUnionGiftReq(uniqueId);
    SendNotification(NotifyPublic::SHOW_UNION_GIFT_DETAIL_WIN);
  }
  // The gift is given first and the list asked for second. The answer rebuilds the rows, which
  // also replaces the greyed button.
  void OnOpenGift(int giftId) {
    HOTFIX(this, giftId);
    UnionGiftProxy::Instance()->SendQueryReceivePersonalGiftReq(giftId);
    AskForPersonalGifts();
  }
};
KORV_MEDIATOR(UnionGiftMediator)

}  // namespace KorvGame
