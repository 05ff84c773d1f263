// The days of the holidays: each has a gift, which can be had on that day alone.

#include <algorithm>

#include "config/ActivityTables.h"
#include "events/EventWindow.h"
#include "model/events/ActivityCentricProxy.h"
#include "model/events/ActivityDataMgr.h"
#include "model/events/ActivityNotifyPublic.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// One day.
class ChristmasItem : public FindNoder {
 public:
  void OnInit() override {
    HOTFIX(this);
    // The day is read at the press, not when the handler is set, so the request names the day that
    // the row shows by then.
    Trans()["getBtn"].SetOnClick(
        {this, [this] { ActivityCentricProxy::Instance()->SendDrawChristmasAwardsReq(item_day); }});
  }
  void UpdateView(const ChristmasSignInPB& row) {
    HOTFIX(this, row);
    item_day = row.day();
    UpdateBtn(item_day);
    UpdateDayLbl(item_day);
    // A row is updated again after a claim, so its old items go first, or they would stand there
    // twice. The grid is laid out once all are in.
    items_lst.Release();
    for (auto& item : row.reward().items()) AddItem(item);
    Nodes::LayOut(Trans()["ScrollViewBg/Scroll View/Grid"]);
  }

 private:
  // Compares the row with the current day of the feast. If that is day 3, day 5 is still to come
  // and grey, day 3 can be had until it is in receive_lst, and day 2 is grey either way, with a
  // text that tells a claimed day from a missed one.
  void UpdateBtn(int day) {
    HOTFIX(this, day);
    const auto& feast = ActivityDataMgr::Instance()->ChristmasSevenDayInfo();
    const bool isToCome = day > feast.day(), isClaimed = !isToCome && std::ranges::count(feast.receive_lst(), day);
    const UITransform& button = Trans()["getBtn"];
    UIUtil::SetButtonGray(button, isToCome);
    // A day to come keeps the grey of the call before; the second call is for days that have
    // begun.
    if (!isToCome) UIUtil::SetBtnGray(button, isClaimed || day < feast.day());
    button["getLbl"].SetText(UIUtil::XLAT(isClaimed           ? "christmas_loginevent_txt10"
                                          : day < feast.day() ? "christmas_loginevent_txt11"
                                                              : "christmas_loginevent_txt09"));
  }
  void UpdateDayLbl(int day) {
    HOTFIX(this, day);
    // The texts of the days start one number late, since 01 is the explanation in the window: day
    // 1 takes 02 and day 7 takes 08. Other days get an empty label.
    Trans()["dayLbl"].SetText(day >= 1 && day <= 7 ? UIUtil::XLAT(Format("christmas_loginevent_txt0{0}", day + 1))
                                                   : "");
  }
  void AddItem(const PB::Table::ItemField& item) {
    HOTFIX(this, item);
    // Add can return null, and then the item is left out.
    if (BlockView* block =
            items_lst.Add(Trans()["ScrollViewBg/Scroll View/AwardItem"], Trans()["ScrollViewBg/Scroll View/Grid"]))
      RewardBlocks::Show(UITransform(block->Object()), {item.itemid(), item.count()});
  }

  PoolRows<BlockView> items_lst;
  int item_day = 0;
};
KORV_COMPONENT(ChristmasItem)

class ChristmasActivityWnd : public EventWindow {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar("bgSpr/Top");
  }
  void Started() override {
    HOTFIX(this);
    SetTitleName("bgSpr/Top/NameLabel", "activitycenter_christmas_txt1");
    Trans()["bgSpr/explainLbl"].SetText(UIUtil::XLAT("christmas_loginevent_txt01"));
  }
  // The rows stay where they are, so that a claim doesn't move the list.
  void UpdateView() {
    HOTFIX(this);
    const auto& days = TableDataMgr::GetTable<ChristmasSignInTable>()->GetAllData();
    // The first call finds no rows and builds them; so does a table whose length has changed.
    // Otherwise row i takes day i again, which relies on both being in the table's order.
    if (items_lst.Rows().size() != days.size())
      return items_lst.Fill(Trans()["bgSpr/ScrollViewBg/ScrollView/ChristmasItem"],
                            Trans()["bgSpr/ScrollViewBg/ScrollView/Grid"], days,
                            [](ChristmasItem& row, const auto& day) { row.UpdateView(*day); });
    for (size_t i = 0; i < days.size(); ++i)
      if (auto& row = items_lst.Rows()[i]) row->UpdateView(*days[i]);
  }

 private:
  PoolRows<ChristmasItem> items_lst;
};
KORV_COMPONENT(ChristmasActivityWnd)

class ChristmasActivityMediator : public WindowMediator<ChristmasActivityMediator, ChristmasActivityWnd> {
 public:
  ChristmasActivityMediator() {
    On(ActivityNotifyPublic::ShowChristmasActivityWnd, &ChristmasActivityMediator::OpenWnd);
    On(ActivityNotifyPublic::UpdateChristmasActivityWnd, &ChristmasActivityMediator::UpdateWnd);
  }

 private:
  void OpenWnd() {
    HOTFIX(this);
    OpenOnce(GameDefine::UIPathDefine::ChristmasActivityPanel, UIMgr::Layer::UI);
    // Without a view there is nothing to fill, so the failure is logged and the call ends.
    if (!View()) return Debuger::LogError("ChristmasActivity PanelWnd is null!!");
    View()->UpdateView();
  }
  void UpdateWnd() {
    HOTFIX(this);
    // An update never opens the window; if it is closed, the next opening reads the state anew.
    if (View()) View()->UpdateView();
  }
};
KORV_MEDIATOR(ChristmasActivityMediator)

}  // namespace KorvGame
