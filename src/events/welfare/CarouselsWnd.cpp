/*
 * Shows the welfare banners as a strip that turns by itself and sends a jump notice when one is
 * tapped. InitView fills pages and dots from the welfare data, and TurnTo works out the next page
 * for the arrows and the timer alike. The position is kept in index, which is also set from the
 * page that the centring reports, so a drag and the timer go on from the same place. The window
 * around the strip only passes on filling, refreshing and closing.
 */
#include "events/welfare/CarouselsWnd.h"

#include "config/WelfareType.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "model/events/WelfareDataMgr.h"
#include "model/events/WelfareVO.h"
#include "ui/UIUtil.h"
#include "util/StrUtil.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

KORV_COMPONENT(CarouselsItem)
KORV_COMPONENT(CarouselsWnd)

// ---- one banner ----

void CarouselsItem::OnInit() {
  HOTFIX(this);
  Trans().Root().SetOnClick({this, &CarouselsItem::OnItemClick});
}

void CarouselsItem::InitView(const std::shared_ptr<CarouselsVO>& vo) {
  HOTFIX(this, vo);
  if (!vo) return;
  _vo = vo;
  OfferLooks::ShowBanner(Trans().Root(), vo->Picture, _picture.Renew(), "Can't Find {0} Texture");
  using enum WelfareType;
  static const std::map<WelfareType, const char*> kTitles{{FirstRecharge, "FirstRechargeGift_SubTitle"},
                                                          {CityBuildGift, "Activity_CityBuildGift"},
                                                          {DailyDiscount, "Welfare_DailyGiftBanner_txt"},
                                                          {GrowthFund, "Welfare_FundBanner_txt"},
                                                          {MonthCard, "Welfare_MonthCardBanner_txt"}};
  const auto title = kTitles.find(vo->Type);
  Trans()["Title"].SetActiveSelf(title != kTitles.end());
  if (title != kTitles.end()) Trans()["Title"].SetText(UIUtil::XLAT(title->second, true, true));
  Trans()["Tips"].SetActiveSelf(vo->Type == FirstRecharge || vo->Type == CityBuildGift);
  Trans()["Tips"].SetText(UIUtil::XLAT("FirstRechargeGift_Limit", true));
}

void CarouselsItem::OnItemClick() {
  HOTFIX(this);
  if (_vo) AppFacade::Instance()->SendNotification(NotifyPublic::CAROUSELS_JUMP, _vo->Type);
}

// ---- the strip ----

void CarouselsWnd::OnInit() {
  HOTFIX(this);
  Trans()["Over/Left"].SetOnClick({this, &CarouselsWnd::OnButtonArrowLeft});
  Trans()["Over/Right"].SetOnClick({this, &CarouselsWnd::OnButtonArrowRight});
  // Centring and dragging share one flag: either start sets it, either end clears it, and Rotate
  // leaves the strip alone while it is set.
  const Action moves{this, [this] { _isMoving = true; }}, rests{this, [this] { _isMoving = false; }};
  if (CenterOnChild* centre = Trans()["Pages/Grid"].centerOnChild()) {
    centre->onPicked.Add({this, &CarouselsWnd::OnCenterFinish});
    centre->onMoving.Add(moves);
    centre->onFinished.Add(rests);
  }
  if (ScrollView* view = Trans()["Pages"].scrollView()) {
    view->onDragStarted.Add(moves);
    view->onDragFinished.Add(rests);
  }
}

void CarouselsWnd::Enabled() {
  HOTFIX(this);
  // A strip switched off halfway through a move may not hear its end, and a flag left true would
  // hold back Rotate's turns.
  _isMoving = false;
  _rotationRoutine = StartRoutine(Rotate());
}

void CarouselsWnd::Disabled() {
  HOTFIX(this);
  _rotationRoutine.Stop();
}

Routine CarouselsWnd::Rotate() {
  HOTFIX_ROUTINE(this);
  for (;;) {
    // The wait comes first, so a fresh strip rests three seconds. A turn that falls in a move is
    // dropped, and the next chance comes three seconds later.
    co_await Seconds{3};
    if (!_isMoving) OnButtonArrowRight();
  }
}

void CarouselsWnd::OnPreClose() {
  HOTFIX(this);
  Broadcast(PreClose);
  // With the count at zero TurnTo returns at once, so a late arrow tap can't reach into the
  // released rows.
  totalCount = 0;
  itemList.Release();
  pointerList.Release();
}

void CarouselsWnd::InitView() {
  HOTFIX(this);
  const auto& banners = WelfareDataMgr::Instance()->GetCarouselsData();
  totalCount = 0;
  itemList.Fill(Trans()["Pages/Grid/Page"], Trans()["Pages/Grid"], banners, [this](CarouselsItem& page, auto& banner) {
    // Each page is named by its number from 0, which OnCenterFinish reads back; the same counter
    // ends as the number of banners.
    page.Object()->SetName(std::to_string(totalCount++));
    page.InitView(banner.second);
  });
  pointerList.Fill(Trans()["Over/Dots/Dot"], Trans()["Over/Dots"], banners, [](Sprite&, auto&) {});
  Trans()["Over/Pointer"].SetActiveSelf(totalCount > 0);
  // A refresh keeps the page if it still exists: index 2 of 5 stays, but index 4 with 3 banners
  // left goes to 0.
  TurnTo(index < totalCount ? index : 0);
}

void CarouselsWnd::UpdateView() {
  HOTFIX(this);
  InitView();
}

void CarouselsWnd::OnButtonArrowLeft() {
  HOTFIX(this);
  TurnTo(index - 1);
}

void CarouselsWnd::OnButtonArrowRight() {
  HOTFIX(this);
  TurnTo(index + 1);
}

void CarouselsWnd::TurnTo(int page) {
  HOTFIX(this, page);
  if (!totalCount) return;
  // Adding the count first keeps a step back from 0 positive: with 5 pages, -1 becomes 4 and 5
  // becomes 0. The return above also rules out a remainder by zero.
  SetPointerPos(index = (page + totalCount) % totalCount);
  const auto& shown = itemList.Rows()[index];
  if (CenterOnChild* centre = Trans()["Pages/Grid"].centerOnChild(); centre && shown) centre->CenterOn(shown->Object());
}

void CarouselsWnd::OnCenterFinish(SceneObject* page) {
  HOTFIX(this, page);
  if (int number = 0; page && StrUtil::ReadInt(page->Name(), number)) SetPointerPos(index = number);
}

void CarouselsWnd::SetPointerPos(int i) {
  HOTFIX(this, i);
  const auto& dots = pointerList.Rows();
  // The cast turns a negative number into a huge one, so one comparison rejects both ends.
  if (size_t(i) < dots.size() && dots[i])
    Trans()["Over/Pointer"].gameObject()->SetPosition(dots[i]->Object()->Position());
}

// ---- its window ----

void CarouselsHost::OnInit() {
  HOTFIX(this);
  _carouselsWnd = Trans()["Carousels"].GetComponent<CarouselsWnd>();
  BindTitleBar();
}

void CarouselsHost::OnPreClose() {
  HOTFIX(this);
  Broadcast(PreClose);
  if (_carouselsWnd) _carouselsWnd->OnPreClose();
}

void CarouselsHost::InitCarousels() {
  HOTFIX(this);
  if (_carouselsWnd) _carouselsWnd->InitView();
}

void CarouselsHost::UpdateCarousels() {
  HOTFIX(this);
  if (_carouselsWnd) _carouselsWnd->UpdateView();
}

}  // namespace KorvGame
