// Packs of keys, sold under the city's trees for the seven days of the winter feast.

#include "city/CityScene.h"
#include "config/PurchaseType.h"
#include "config/TableDataMgr.h"
#include "config/WelfareTables.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/events/ActivityDataMgr.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/map/Coordinate.h"
#include "model/shop/ActivityChargeProxy.h"
#include "ui/Countdown.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/GameExtensions.h"
#include "util/TimeDataMgr.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

// Shows three key packs and a countdown; buying and the trip to the map are only announced here
// and carried out by the mediator below.
class ChristmasKeyGiftPanelWnd : public Mediated<UIPopup> {
 public:
  static constexpr Notice<FestivalGiftTable::Row> onBuyBtn{"onBuyBtn"};
  static constexpr Notice<> onGotoBtn{"onGotoBtn"};

  void OnInit() override {
    HOTFIX(this);
    const auto data_lst =
        TableDataMgr::GetTable<FestivalGiftTable>()->GetDataByState(int(PurchaseType::ChristmasKeyGift));
    if (data_lst.size() < kPacks) Debuger::LogError("Error FestivalGiftTable type 12 count < 3");
    for (size_t i = 0; i < kPacks && i < data_lst.size(); ++i) {
      const auto& row = data_lst[i];
      const UITransform button = Trans()[Format("Packs/Pack{0}/Buy", i + 1)];
      // The handler holds its own copy of row, because data_lst is gone once OnInit returns.
      button.SetOnClick({this, [this, row] { Broadcast(onBuyBtn, row); }});
      // Prices are written only when the table has the full three rows; with fewer, the buttons
      // that have a row still get their handler.
      if (data_lst.size() >= kPacks) button.SetText(ToBold(OfferLooks::PriceText(row->id(), row->price())));
    }
    SetPopUpTitle("christmas_keypack_title");
    Trans()["Desc"].SetText(UIUtil::XLAT("christmas_keypack_txt01"));
    Trans()["Goto"].SetText(UIUtil::XLAT("christmas_keypack_txt02"));
    Relay("Goto", onGotoBtn);
  }
  void Enabled() override {
    HOTFIX(this);
    const int day = ActivityDataMgr::Instance()->ChristmasSevenDayInfo().day();
    // The end is the close of today plus the days still to come: day 1 adds six days and day 7
    // adds none, so the offer ends with the seventh day.
    time_info.Start(TimeDataMgr::GetTodayEndTime() + (7 - day) * TimeDataMgr::DaySeconds, Trans()["Time"],
                    {this, &ChristmasKeyGiftPanelWnd::OnOver});
  }
  void Disabled() override {
    HOTFIX(this);
    time_info.Stop();
  }

 private:
  static constexpr size_t kPacks = 3;

  // When the time is up the window stays open with a fixed text in place of the clock. The offer's
  // flag is cleared, so that OpenWnd turns later requests away, and the trees are hidden if the
  // city has them.
  void OnOver() {
    HOTFIX(this);
    Trans()["Time"].SetText(UIUtil::XLAT("GoldActivity_Txt02"));
    ActivityDataMgr::Instance()->SetIsShowChristmasKeyGift(false);
    if (SceneObject* trees = CityScene::ChristmasTrees()) trees->SetActive(false);
  }

  Countdown time_info;
};
KORV_COMPONENT(ChristmasKeyGiftPanelWnd)

class ChristmasKeyGiftPanelMediator : public WindowMediator<ChristmasKeyGiftPanelMediator, ChristmasKeyGiftPanelWnd> {
 public:
  ChristmasKeyGiftPanelMediator() {
    On(ActivityNotifyPublic::ShowChristmasKeyGiftWnd, &ChristmasKeyGiftPanelMediator::OpenWnd);
  }

 private:
  void OpenWnd() {
    HOTFIX(this);
    if (!ActivityDataMgr::Instance()->IsShowChristmasKeyGift())
      return Debuger::LogError("The feast's keys are not on offer");
    // Handlers are added only when this call opened the window; on a false result the method ends
    // here, so they are not added a second time.
    if (!OpenOnce(GameDefine::UIPathDefine::ChristmasKeyGiftPanel, UIMgr::Layer::UI)) return;
    Hear(ChristmasKeyGiftPanelWnd::onBuyBtn, &ChristmasKeyGiftPanelMediator::OnBuyBtn);
    Hear(ChristmasKeyGiftPanelWnd::onGotoBtn, &ChristmasKeyGiftPanelMediator::OnGotoBtn);
  }
  void OnBuyBtn(const FestivalGiftTable::Row& row) {
    HOTFIX(this, row);
    // An empty row has no id or price to read, so it is dropped before the request.
    if (row)
      ActivityChargeProxy::Instance()->SendPurchaseReq(PurchaseType::ChristmasKeyGift, row->id(),
                                                       OfferLooks::PriceOf(row->id(), row->price()));
  }
  void OnGotoBtn() {
    HOTFIX(this);
    // The notice goes out with an empty pointer, so it names no place on the map.
    SendNotification(NotifyPublic::GoToMap, std::shared_ptr<CurrentCoordinateVO>());
  }
};
KORV_MEDIATOR(ChristmasKeyGiftPanelMediator)

}  // namespace KorvGame
