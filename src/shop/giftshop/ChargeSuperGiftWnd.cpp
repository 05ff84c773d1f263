/*
 * Draws the super gift page, one type of gift at a time, with two arrows that turn to the
 * neighbouring type. ChargeSuperGiftWnd holds a position in ActivityDataCenter's AllSuperGiftTypes
 * and hands it to SuperGiftTypeView::Refresh. That fetches the gifts of the type, puts the ones
 * not yet bought in front, builds a bar for each and lays the first open in SuperGiftDetail. While
 * it is enabled, the view also listens for the next day and then draws the same position again.
 */
#include "model/city/ResFieldProxy.h"
#include "model/shop/ActivityDataCenter.h"
#include "shop/giftshop/GiftShopPages.h"
#include "shop/giftshop/SuperGiftDetail.h"
#include "ui/UIUtil.h"
#include "util/TimeDataMgr.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

KORV_COMPONENT(SuperGiftTypeView)
KORV_COMPONENT(ChargeSuperGiftWnd)

// ---- turning pages ----

void ChargeSuperGiftWnd::OnInit() {
  HOTFIX(this);
  Trans()["LeftBtn"].SetOnClick({this, [this] { Turn(-1); }});
  Trans()["RightBtn"].SetOnClick({this, [this] { Turn(1); }});
}

void ChargeSuperGiftWnd::OpenWithType(int type) {
  HOTFIX(this, type);
  // A type that is not in the list gives -1, which RefreshSuperGift lifts to 0, so the first page
  // is shown.
  if (type) _currentIndex = ConvertToUiIndex(type);
  RefreshSuperGift();
}

void ChargeSuperGiftWnd::RefreshSuperGift() {
  HOTFIX(this);
  Object()->SetActive(true);
  WrapToIndex(std::max(_currentIndex, 0));
}

void ChargeSuperGiftWnd::WrapToIndex(int index) {
  HOTFIX(this, index);
  // Listeners hear the new index before _currentIndex changes and before the view is drawn.
  OnCenterIndex(index);
  _currentIndex = index;
  if (auto* onlyView = Trans()["SuperGiftTypeView"].GetComponent<SuperGiftTypeView>()) onlyView->Refresh(index);
}

int ChargeSuperGiftWnd::ConvertToUiIndex(int type) {
  HOTFIX(type);
  const auto& types = ActivityDataCenter::Instance()->AllSuperGiftTypes;
  const auto found = std::ranges::find(types, type, &SuperGiftTypePB::type);
  return found == types.end() ? -1 : int(found - types.begin());
}

void ChargeSuperGiftWnd::Turn(int step) {
  HOTFIX(this, step);
  // Adding the page count keeps the left turn from going negative: with 4 pages, from 0 by -1
  // gives (0 - 1 + 4) % 4 = 3. Without types nothing happens, as % 0 is undefined.
  if (const int pages = int(ActivityDataCenter::Instance()->AllSuperGiftTypes.size()))
    WrapToIndex((_currentIndex + step + pages) % pages);
}

// ---- one type ----

void SuperGiftTypeView::OnInit() {
  HOTFIX(this);
}

void SuperGiftTypeView::Enabled() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnNextDayEvent.Add({this, &SuperGiftTypeView::OnNextDay});
  if (!_barList.empty()) OnNextDay();  // which may have come while the page was covered
}

void SuperGiftTypeView::Disabled() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnNextDayEvent.Remove({this, &SuperGiftTypeView::OnNextDay});
  _remainTime.Stop();
}

// A frame later the store has heard of the new day too.
void SuperGiftTypeView::OnNextDay() {
  HOTFIX(this);
  TimeDataMgr::Instance()->ExecuteForNextFrame({this, [this] {
                                                  // The page may have been hidden during that frame.
                                                  // Then nothing is drawn here, and Enabled asks again
                                                  // when it comes back.
                                                  if (IsActive()) Refresh(TypeIndex);
                                                }});
}

void SuperGiftTypeView::RefreshTime() {
  HOTFIX(this);
  _remainTime.Start(TimeDataMgr::GetTodayEndTime(), Trans()["remainTime"]);
}

void SuperGiftTypeView::Refresh(int index) {
  HOTFIX(this, index);
  RefreshTime();
  const auto& types = ActivityDataCenter::Instance()->AllSuperGiftTypes;
  auto* detail = Trans()["scrollViewBg/scrollView/table/SuperGiftDetail"].GetComponent<SuperGiftDetail>();
  // As a size_t, -1 becomes a huge number, so one comparison refuses both ends. TypeIndex and the
  // old bars then stay as they were.
  if (size_t(index) >= types.size() || !detail) return;
  TypeIndex = index;
  _dataIndex = types[index]->type();
  Trans()["Texture/typeName"].SetText(UIUtil::XLAT(types[index]->gifttypename(), true));
  OfferLooks::ShowBanner(Trans()["Texture"], "Textures/Activity/" + types[index]->image(), _banner.Renew(),
                         "SuperGiftTypeView Refresh No Find Texture {0}");

  auto gifts = ActivityDataCenter::Instance()->GetSuperGiftListByType(_dataIndex);
  // False sorts before true, and a stable sort keeps the list's order within both groups: A
  // (bought), B, C becomes B, C, A. So gifts[0] is the first one still to be had.
  std::ranges::stable_sort(gifts, {}, &SupergiftVo::HasBuy);
  const bool isSoldOut = InitCreate(gifts);
  for (auto node : {"bonus", "extraCoin"}) Trans()[node].SetActiveSelf(!isSoldOut);
  detail->Object()->SetActive(!isSoldOut);
  // An empty list counts as sold out in InitCreate, so gifts[0] exists here and is not bought yet.
  if (!isSoldOut) {
    // The bars took the places from 0 on, so place 1 puts the detail right under the bar of the
    // gift it describes.
    detail->Object()->SetSiblingIndex(1);
    detail->Refresh(*gifts[0].Data, gifts[0].CanBuy);
    Trans()["bonus"].SetText(gifts[0].Data->bonus());
    Trans()["extraCoin"].SetText(Format("X{0}", gifts[0].Data->rewardgoldshow()));
  }
  Nodes::ShowFromStart(Trans()["scrollViewBg/scrollView/table"], Trans()["scrollViewBg/scrollView"]);
}

bool SuperGiftTypeView::InitCreate(const std::vector<SupergiftVo>& gifts) {
  HOTFIX(this, gifts);
  // The list is emptied before the new bars are made, because its size gives each new bar its
  // place and its being empty marks the first one.
  for (auto& bar : std::exchange(_barList, {}))
    if (bar) bar->SetActive(false), bar->Destroy();
  const SceneObject* pattern = Trans()["scrollViewBg/scrollView/SuperGiftBar"].gameObject();
  if (!pattern) return true;
  for (auto& gift : gifts) {
    SceneObject* copy = pattern->Copy(Trans()["scrollViewBg/scrollView/table"].gameObject());
    copy->SetActive(true);
    copy->SetSiblingIndex(int(_barList.size()));
    auto* bar = copy->GetOrAdd<SuperGiftBar>();
    bar->DrawBar(gift.Data, gift.HasBuy, gift.CanBuy);
    if (_barList.empty() && !gift.HasBuy) bar->HideBtn();  // it is laid open right below
    _barList.push_back(copy);
  }
  // For an empty list all_of is true, which Refresh relies on.
  return std::ranges::all_of(gifts, &SupergiftVo::HasBuy);
}

}  // namespace KorvGame
