// The list of free gifts. A tap on the countdown over the city's gift opens it.

#include <algorithm>

#include "config/ActivityTables.h"
#include "config/WelfareTables.h"
#include "core/Subscriptions.h"
#include "events/EventWindow.h"
#include "model/city/CityEntity.h"
#include "model/city/CityMgr.h"
#include "model/events/GiftBagDataMgr.h"
#include "model/events/GiftBagNotifyPublic.h"
#include "model/events/GiftBagProxy.h"
#include "ui/LoopTool.h"

namespace KorvGame {

// One gift. The online gift is drawn right here; the others have windows for it.
class GiftBagMainItem : public LoopItem {
 public:
  void OnInit() override {
    HOTFIX(this);
    // The button and the whole row are both tappable; they differ only for the online gift, see
    // OnGetBtn.
    Trans()["getBtn"].SetOnClick({this, &GiftBagMainItem::OnGetBtn});
    Trans().Root().SetOnClick({this, &GiftBagMainItem::MyClickFunction});
  }
  void InitView(int index) override {
    HOTFIX(this, index);
    const auto& gifts = GiftBagDataMgr::Instance()->giftInfo;
    // Rows count from 1 and pick their gift by position, so index 1 is the first entry. An index
    // past the end leaves the row untouched.
    if (index < 1 || index > int(gifts.Size())) return;
    giftBagInfo = std::next(gifts.begin(), index - 1)->second;
    const auto grade = TableDataMgr::GetTable<GiftGradeTable>()->GetDataById(giftBagInfo.GiftId);
    if (!grade) return;
    Trans()["giftIconSpr"].SetSpriteName(Format("FreeGift{0}", giftBagInfo.GiftId));
    Trans()["giftIconSpr/nameLbl"].SetText(UIUtil::XLAT(grade->name(), true));
    Trans()["militaryNameLbl"].SetText(UIUtil::XLAT(grade->note()));
    // The title is a number shown as a percentage: 50 becomes "50%", and 0 hides the badge.
    Trans()["msgSpr"].SetActiveSelf(grade->title() != 0);
    Trans()["msgSpr/msgLbl"].SetText(Format("{0}{1}", grade->title(), "%"));
    Trans()["msgSpr/rebateLbl"].SetText(UIUtil::XLAT("Rebate", false, true));
    Trans()["getBtn/getLbl"].SetText(UIUtil::XLAT("Go", true));
    // A row that showed the online gift before may still be grey. This has to come before Listen,
    // which greys the button again if the online gift is not ready.
    UIUtil::SetBtnGray(Trans()["getBtn"], false);
    Listen();
  }
  void Enabled() override {
    HOTFIX(this);
    Listen();
  }
  void Disabled() override {
    HOTFIX(this);
    news_.Clear();
  }

 private:
  // Runs both when the row gets a gift and when it is switched on, so it clears the old
  // subscriptions first; otherwise each notice would be handled twice. Everything is also drawn
  // once at the end, as notices may have been missed while the row was off.
  void Listen() {
    HOTFIX(this);
    news_.Clear();
    news_.Add(GiftBagNotifyPublic::UPDATE_DRAW_GIFT_ICON, {this, &GiftBagMainItem::ShowDrawMark});
    ShowDrawMark();
    // Only the online gift has a countdown, so the other rows do not follow the timer.
    if (giftBagInfo.GiftId != GiftBagType::OnLineGift) return;
    // An empty value differs from both true and false, so the next OnLineTime is sure to set the
    // button's colour.
    isReady_.reset();
    news_.Add(TimeDataMgr::Instance()->OnTimerEvent, {this, &GiftBagMainItem::OnLineTime});
    // Draws the countdown at once instead of leaving the old label until the next tick.
    OnLineTime({TimeDataMgr::Instance(), &TimeDataMgr::GetProgress});
  }
  void ShowDrawMark() {
    HOTFIX(this);
    Trans()["getBtn/drawIconSpr"].SetActiveSelf(GiftBagDataMgr::Instance()->IsDrawGift(giftBagInfo.GiftId));
    Trans()["getBtn/drawIconSpr"].SetColor({});  // also on a grey button
  }
  // Applies the progress to the store's own time record first, then draws from the result. The
  // record is not a copy: whoever else reads onLineTimeInfo sees the same time.
  void OnLineTime(TimerProgress progress) {
    HOTFIX(this, progress);
    TimeInfo& time = *GiftBagDataMgr::Instance()->onLineTimeInfo;
    progress(&time);
    // exchange stores the new state and returns the old one, so the button is touched only on a
    // change: empty to false greys it, false to false does nothing, false to true restores it. The
    // label below changes with each tick.
    if (std::exchange(isReady_, time.IsTimeEnd()) != time.IsTimeEnd())
      UIUtil::SetBtnGray(Trans()["getBtn"], !time.IsTimeEnd());
    Trans()["getBtn/getLbl"].SetText(time.IsTimeEnd() ? UIUtil::XLAT("Receive", true)
                                                      : DataUtil::SecondsFormat(time.RemainTime(), true));
  }
  // The online gift is claimed straight from the list; any other gift does the same as a tap on
  // its row.
  void OnGetBtn() {
    HOTFIX(this);
    giftBagInfo.GiftId == GiftBagType::OnLineGift ? GiftBagProxy::Instance()->SendOnlineGiftDrawReq()
                                                  : MyClickFunction();
  }
  // Looks the gift up again by its id, because the store may have changed since the row was drawn.
  // If the gift is gone, the tap does nothing.
  void MyClickFunction() {
    HOTFIX(this);
    if (const GiftBagCondition* gift = GiftBagDataMgr::Instance()->giftInfo.Find(giftBagInfo.GiftId))
      AppFacade::Instance()->SendByName(gift->GotoWndPath);
  }

  // A copy, so the row keeps its gift when ShowGoodsDrawWnd empties and refills the store.
  GiftBagCondition giftBagInfo;
  std::optional<bool> isReady_;  // as the button shows it
  // Emptied in Disabled, so a hidden row does no work on timer ticks.
  Subscriptions news_;
};
KORV_COMPONENT(GiftBagMainItem)

class GiftBagMainWindow : public EventWindow {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar("bgTex/Top");
  }
  void Started() override {
    HOTFIX(this);
    SetTitleName("bgTex/Top/NameLabel", "Gift");
    Trans()["bgTex/liftCurtainSpr/hintLbl"].SetText(UIUtil::XLAT("Gift_Txt01"));
  }
  void Refresh(int count) {
    HOTFIX(this, count);
    if (LoopTool* list = Trans()["bgTex/scrollView/loopTool"].loopTool()) list->Init(count);
  }
  void UpdateItem(int count) {
    HOTFIX(this, count);
    if (LoopTool* list = Trans()["bgTex/scrollView/loopTool"].loopTool()) list->Refresh(count);
  }
};
KORV_COMPONENT(GiftBagMainWindow)

class GiftBagMainMediator : public WindowMediator<GiftBagMainMediator, GiftBagMainWindow> {
 public:
  GiftBagMainMediator() {
    On(GiftBagNotifyPublic::SHOW_GIFT_BAG_MAIN_WND, &GiftBagMainMediator::OpenWnd);
    On(GiftBagNotifyPublic::SHOW_GIFT_DRAW_MSG, &GiftBagMainMediator::MsgOnLineAward);
    On(GiftBagNotifyPublic::UPDATE_MAIN_GIFT_WED, &GiftBagMainMediator::UpdateItem);
    On(GiftBagNotifyPublic::SHOW_GIFT_GOODS_DRAW_WND, &GiftBagMainMediator::ShowGoodsDrawWnd);
  }

 private:
  void OpenWnd() {
    HOTFIX(this);
    OpenOnce(GameDefine::UIPathDefine::GiftBagMainPanel, UIMgr::Layer::UI);
    // Runs whatever OpenOnce returned, so another notice gives an open window the current number
    // of gifts.
    if (View()) View()->Refresh(int(GiftBagDataMgr::Instance()->giftInfo.Size()));
  }
  void UpdateItem() {
    HOTFIX(this);
    if (View()) View()->UpdateItem(int(GiftBagDataMgr::Instance()->giftInfo.Size()));
  }
  void MsgOnLineAward() {
    HOTFIX(this);
    GiftBagDataMgr::Instance()->RemoveDrawGift(GiftBagType::OnLineGift);
    if (const auto drawn = GiftBagDataMgr::Instance()->GetOnLineGiftRewards())
      Rewards::Show(Rewards::Of(drawn->gift()));
  }
  // Sorts the list; and the first time, from castle level 3 on, opens the first gift that can be drawn.
  void ShowGoodsDrawWnd() {
    HOTFIX(this);
    auto* store = GiftBagDataMgr::Instance();
    // Works on a copy, since the store is emptied before the gifts are put back.
    std::vector<std::pair<int, GiftBagCondition>> gifts(store->giftInfo.begin(), store->giftInfo.end());
    // Highest Importance first; equal ones keep their order. Importances 1, 3, 3 become 3, 3, 1,
    // with the two threes as they stood. The rows pick gifts by position, so the order of adding
    // them back matters.
    std::ranges::stable_sort(gifts, std::greater(), [](const auto& gift) { return gift.second.Importance; });
    store->ClearGiftInfo();
    for (auto& [id, gift] : gifts) store->AddGiftInfo(id, gift);

    // Counts each call, also those that return early below. Only the first call can open a gift:
    // if the castle is missing or below level 3 then, later calls just sort.
    ++showNum;
    const CityEntity* castle = CityMgr::GetEntitySingle(BuildType::Castle);
    if (!castle) return Debuger::Log("==>ShowGoodsDrawWnd() Castle Entity Is Null");
    if (showNum != 1 || castle->EntityVO()->Level < 3) return;
    // The copy is already sorted, so this picks the most important gift whose DrawCondition is not
    // 1, and opens no more than that one.
    for (auto& [id, gift] : gifts)
      if (gift.DrawCondition != 1) return SendByName(gift.GotoWndPath);
  }

  // Lives as long as the mediator and is not set back when the window closes.
  int showNum = 0;
};
KORV_MEDIATOR(GiftBagMainMediator)

}  // namespace KorvGame
