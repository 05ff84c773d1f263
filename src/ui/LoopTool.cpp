/*
 * Shows a long list through a small window of live rows. Prepared finds the scroll view and the
 * template row, Init and GoToIndex build the first rows, and Check then runs every frame to add or
 * drop rows at both ends. dList holds live rows in index order without gaps; hidden ones wait in
 * hideQueue, where GetItem looks before it copies the template. What is asked of a hidden list is
 * noted in _startLater and _unmeasured, and Enabled catches up on it.
 */
#include "ui/LoopTool.h"

#include <cmath>

#include "engine/App.h"
#include "engine/Log.h"
#include "util/BaseCalls.h"
#include "util/Hotfix.h"

namespace KorvGame {
namespace {

constexpr int kKept = 4;      // rows that stay whatever is in view
constexpr int kCatchUp = 30;  // rows made in one frame, at most

// Whether the rows from one to the other fill the view. Pulled past its end, a list with fewer comes back row by row.
bool Fill(const Ref<LoopItem>& one, const Ref<LoopItem>& other, const ScrollView& view) {
  // Distance between the origins plus half of both sizes is the whole stretch: two rows of 88
  // whose origins lie 480 apart cover 568. Without a panel the room is zero, which any stretch
  // fills.
  const Vec2 way = one->Object()->LocalPosition() - other->Object()->LocalPosition(),
             sizes = one->Size() + other->Size(), room = view.GetPanel() ? view.GetPanel()->ClipSize() : Vec2();
  return view.direction == ScrollView::Direction::Vertical ? std::abs(way.y) + sizes.y / 2 >= room.y
                                                           : std::abs(way.x) + sizes.x / 2 >= room.x;
}

}  // namespace

KORV_BASE_CALL(LoopItem, OnInit)
KORV_BASE_CALL(LoopItem, InitView)

KORV_COMPONENT(LoopItem)
KORV_COMPONENT(LoopTool)

// ---- rows ----

void LoopItem::Created() {
  HOTFIX(this);
  wrapWidget = Object()->GetOrAdd<Widget>();
  wrapBox = Object()->Get<BoxArea>();
  if (!wrapBox) {
    wrapBox = Object()->Add<BoxArea>();
    wrapBox->followsWidget = true;
    wrapBox->Follow();
  }
  wrapDragsc = Object()->GetOrAdd<DragRelay>();
  FindNoder::Created();
}

void LoopItem::Init(int index) {
  HOTFIX(this, index);
  _index = index;
  // Forgets the old content's size before InitView, so that Size() measures the new one.
  _size = {};
  if (wrapDragsc) wrapDragsc->Find();
  InitView(index);
  UpdateBaseWidget();
}

Vec2 LoopItem::Size() {
  HOTFIX(this);
  // Zero stands for "not measured yet"; a row with empty bounds is therefore measured at every
  // call.
  if (_size == Vec2()) _size = WidgetBounds(Object()).Size();
  return _size;
}

void LoopItem::UpdateBaseWidget() {
  HOTFIX(this);
  Widget* base = wrapWidget.Get();
  // Rows filled while the list is hidden stop here; LoopTool::Enabled calls this again for them.
  if (!base || !Object()->ActiveInHierarchy()) return;
  if (dynamic_cast<Sprite*>(base) || dynamic_cast<Label*>(base)) return;  // these have a size of their own
  if (wrapBox) wrapBox->followsWidget = true;
  _size = {};
  base->SetSize(2, 2);  // so that it doesn't count itself
  const Vec2 size = Size();
  // The widget drops fractions but _size keeps them: at 88.6 the widget gets 88, while Step goes
  // on with 88.6.
  base->SetSize(int(size.x), int(size.y));
}

bool LoopItem::Visible() const {
  HOTFIX(this);
  return wrapWidget && wrapWidget->IsVisible();
}

float LoopItem::Bottom() {
  HOTFIX(this);
  // The share of the height below the origin. At y -96, 88 high with a pivot of 0.5, the bottom is
  // -140 and Top() gives -52.
  const float below = wrapWidget ? Engine::PivotFraction(wrapWidget->GetPivot()).y : 0.5f;
  return Object()->LocalPosition().y - below * Size().y;
}

float LoopItem::Top() {
  HOTFIX(this);
  return Bottom() + Size().y;
}

// ---- the list ----

// Also runs in lists that are still hidden, so that the row which all others are copied from never wakes up.
void LoopTool::Prepared() {
  HOTFIX(this);
  SceneObject* view = Object()->Parent();
  scrollView = view ? view->Get<ScrollView>() : nullptr;
  // The template must be the first child of this object, and the scroll view must sit on its
  // parent.
  itemPrefab = Object()->Child(0);
  itemParent = Object();
  if (!scrollView || !itemPrefab) {
    // Without a template GetItem returns null, so that later calls build nothing.
    itemPrefab = nullptr;
    return Engine::Log::Error("ui没有正确的摆放");
  }
  panel = scrollView->GetPanel();
  if (panel) panel->onClipMoved.Add({this, &LoopTool::Move});
  scrollView->onDragStarted.Add({this, &LoopTool::DragStart});
  App::Get().onScreenSize.Add({this, &LoopTool::FillView});
  const bool vertical = arrangeDirection == Direction::UpToDown || arrangeDirection == Direction::DownToUp;
  scrollView->direction = vertical ? ScrollView::Direction::Vertical : ScrollView::Direction::Horizontal;
  itemPrefab->SetActive(false);
  if (prefabSize == Vec2()) prefabSize = WidgetBounds(itemPrefab.Get(), nullptr, {}, true).Size();
}

void LoopTool::Enabled() {
  HOTFIX(this);
  // A value of 1 comes from a hidden Init, a larger one from GoToIndex. It is cleared first
  // because Init writes it again, and Init precedes GoToIndex because that needs createNum.
  if (const int start = std::exchange(_startLater, 0)) {
    Init(maxCount, onItemInit);
    if (start > 1) GoToIndex(start);
  }
  if (!std::exchange(_unmeasured, false)) return;
  // Sizes first, then places, then the check for a full view: each step reads what the one before
  // it has set.
  for (const Ref<LoopItem>& row : dList) row->UpdateBaseWidget();
  LayoutRebuild();
  FillView();
}

void LoopTool::Move() {
  HOTFIX(this);
}
void LoopTool::DragStart() {
  HOTFIX(this);
}

void LoopTool::Init(int max, OnItemInit onItemInitCallback) {
  HOTFIX(this, max, onItemInitCallback);
  Reset();
  onItemInit = std::move(onItemInitCallback);
  maxCount = std::max(0, max);
  // Becomes 1 in a hidden list, and replaces an index that an earlier GoToIndex left there.
  _startLater = !Object()->ActiveInHierarchy();
  if (loopType != LoopType::Stationary || _startLater) return;
  // Whole rows only, gaps not counted: a view of 620 and rows of 88 give 7. CheckEnd adds what is
  // still lacking; if nothing fits or there is no panel, all rows are made.
  const int fit = panel && prefabSize.y > 0 ? int(panel->ClipSize().y / prefabSize.y) : 0;
  createNum = fit >= 1 ? std::min(maxCount, fit) : maxCount;
  InitCreate(createNum, 1);
}

void LoopTool::InitCreate(int defNum, int startN) {
  HOTFIX(this, defNum, startN);
  Reset();
  for (int n = 0; n < defNum; ++n) {
    LoopItem* row = GetItem();
    if (!row) return;
    if (dList.empty()) {
      InitItem(row, startN);
      row->Object()->SetLocalPosition({});
    } else {
      // The row joins dList only afterwards, since back() must still be its predecessor here.
      DownAdd(dList.back().Get(), row);
    }
    dList.push_back(row);
  }
  if (scrollView) scrollView->ResetPosition();
  if (panel) panel->Refresh();
}

LoopItem* LoopTool::GetItem() {
  HOTFIX(this);
  while (!hideQueue.empty()) {
    LoopItem* row = hideQueue.front().Get();
    hideQueue.pop_front();
    if (!row) continue;
    // Woken before it is filled, because UpdateBaseWidget leaves inactive rows unmeasured.
    row->Object()->SetActive(true);
    return row;
  }
  if (!itemPrefab) return nullptr;
  SceneObject* copy = itemPrefab->Copy(itemParent.Get());
  copy->SetActive(true);
  auto* row = copy->Get<LoopItem>();
  if (!row) {
    Engine::Log::Error("预设没有绑定脚本");
    copy->Destroy();
  }
  return row;
}

// A callback has to call Init on the row, as nothing else here sets its index. A reused row would
// otherwise keep its old one, and its neighbours are numbered from that.
void LoopTool::InitItem(LoopItem* item, int index) {
  HOTFIX(this, item, index);
  _unmeasured |= !Object()->ActiveInHierarchy();
  if (onItemInit)
    onItemInit(item, index);
  else
    item->Init(index);
}

// From the origin of a row to that of the next one.
Vec3 LoopTool::Step(LoopItem* row, LoopItem* next) const {
  HOTFIX(this, row, next);
  // With heights 88 and 120 and a gap of 8, a centred list going down steps -(44 + 8 + 60) = -112.
  // With the origin at the top only the upper row's height counts: -96 going down, 128 going up.
  const Vec2 a = row->Size(), b = next->Size();
  switch (arrangeDirection) {
    case Direction::LeftToRight:
      return {a.x / 2 + gap + b.x / 2, 0};
    case Direction::RightToLeft:
      return {-(a.x / 2 + gap + b.x / 2), 0};
    case Direction::UpToDown:
      return {0, -(itemPivot == ItemPivot::Top ? a.y + gap : a.y / 2 + gap + b.y / 2)};
    case Direction::DownToUp:
      return {0, itemPivot == ItemPivot::Top ? b.y + gap : a.y / 2 + gap + b.y / 2};
  }
  return {};
}

void LoopTool::UpAdd(LoopItem* targetItem, LoopItem* newItem) {
  HOTFIX(this, targetItem, newItem);
  // Filled before it is placed, since Step needs the size of the new content. The new row is the
  // earlier one, so it is Step's first argument and the step is subtracted.
  InitItem(newItem, targetItem->Index() - 1);
  newItem->Object()->SetLocalPosition(targetItem->Object()->LocalPosition() - Step(newItem, targetItem));
}

void LoopTool::DownAdd(LoopItem* targetItem, LoopItem* newItem) {
  HOTFIX(this, targetItem, newItem);
  InitItem(newItem, targetItem->Index() + 1);
  newItem->Object()->SetLocalPosition(targetItem->Object()->LocalPosition() + Step(targetItem, newItem));
}

// Leaves dList alone; DropRow has taken the row out before.
void LoopTool::HideItem(LoopItem* item) {
  HOTFIX(this, item);
  item->OnItemHide();
  item->Object()->SetActive(false);
  hideQueue.push_back(item);
}

// ---- while it scrolls ----

// Whether the data ends with the first or last live row.
bool LoopTool::IsAtEnd(bool first) const {
  // Needs at least one live row, because End reads the front or back unchecked.
  HOTFIX(this, first);
  return first ? End(true)->Index() <= 1 : End(false)->Index() >= maxCount;
}

// Callers ask IsAtEnd first; beyond the data the row would get index 0 or maxCount + 1.
LoopItem* LoopTool::AddRow(bool first) {
  HOTFIX(this, first);
  LoopItem* row = GetItem();
  if (!row) return nullptr;
  if (first) {
    UpAdd(dList.front().Get(), row);
    dList.push_front(row);
  } else {
    DownAdd(dList.back().Get(), row);
    dList.push_back(row);
  }
  return row;
}

void LoopTool::DropRow(bool first) {
  HOTFIX(this, first);
  // A copy of the reference, since End returns the deque's own element and the pop destroys it.
  const Ref<LoopItem> row = End(first);
  first ? dList.pop_front() : dList.pop_back();
  HideItem(row.Get());
}

void LoopTool::Check() {
  HOTFIX(this);
  // Rows destroyed elsewhere go first, as the steps below use each one without a check.
  std::erase_if(dList, [](const Ref<LoopItem>& row) { return !row; });
  if (dList.empty()) return;
  FollowView();
  CheckEnd(true);
  CheckEnd(false);
}

// An end row in view brings its neighbour; one that is far outside goes. The content springs back only where the data
// ends.
void LoopTool::CheckEnd(bool first) {
  HOTFIX(this, first);
  const int count = int(dList.size());
  if (End(first)->Visible()) {
    scrollView->restricted = IsAtEnd(first);
    if (!scrollView->restricted) AddRow(first);
    return;
  }
  // The end row goes only if the others still fill the view and the four next to it are hidden
  // too. A row is added when the end comes into view but dropped much later, so small movements
  // don't make and drop the same row. More than kKept rows also keeps the indices below in range.
  if (count <= kKept || !Fill(dList[first ? 1 : count - 2], End(!first), *scrollView)) return;
  for (int n = 1; n <= kKept; ++n)
    if (dList[first ? n : count - 1 - n]->Visible()) return;
  DropRow(first);
}

// A hard pull may carry all rows out of the view at once. Those from the far end then go before it, until it is full.
void LoopTool::FollowView() {
  HOTFIX(this);
  if (!panel) return;
  const auto inView = [this](const Ref<LoopItem>& row) { return panel->IsVisible(row->wrapWidget.Get()); };
  if (std::any_of(dList.begin(), dList.end(), inView)) return;
  // The middle of the clipped area in the rows' own coordinates, to compare with their positions.
  const Vec2 middle = itemParent->ToLocal(panel->Object()->ToWorld(panel->ClipRect().Center()));
  const auto far = [&](const Ref<LoopItem>& row) { return (Vec2(row->Object()->LocalPosition()) - middle).Length(); };
  // The end nearer to the view is the one that grows.
  const bool first = far(End(true)) < far(End(false));
  for (int n = 0, shown = 0; n < kCatchUp; ++n) {
    if (IsAtEnd(first)) {
      scrollView->restricted = true;
      return;
    }
    const int count = int(dList.size());
    // Dropped before AddRow, so that GetItem finds a waiting row instead of making a copy.
    if (count > kKept && !inView(End(!first)) && Fill(dList[first ? count - 2 : 1], End(first), *scrollView))
      DropRow(!first);
    if (!AddRow(first)) return;
    // With rows 1 to 8 alive and 20 to 26 due in view, 9 to 19 pass unseen, 20 to 26 are counted,
    // and 27 ends the loop.
    if (inView(End(first)))
      ++shown;
    else if (shown)
      return;
  }
}

// Where the data ends there may be fewer rows than the view holds: those before them fill it.
void LoopTool::FillView() {
  HOTFIX(this);
  _unmeasured |= !Object()->ActiveInHierarchy();
  // While the rows are unmeasured their bounds mean nothing; Enabled calls again once they have
  // sizes.
  if (dList.empty() || !panel || _unmeasured || !IsAtEnd(false)) return;
  const Vec2 view = panel->ClipSize();
  // Going to 48 of 50 makes three rows. With rows of 88, a gap of 8 and a view of 620, four more
  // go before them, as seven cover 664.
  for (int n = 0; n < kCatchUp && !IsAtEnd(true); ++n) {
    const Vec2 content = scrollView->ContentBounds().Size();
    const bool vertical = scrollView->direction == ScrollView::Direction::Vertical;
    if ((vertical ? content.y >= view.y : content.x >= view.x) || !AddRow(true)) break;
  }
  scrollView->RestrictWithinBounds(true);
}

// ---- new data ----

void LoopTool::Refresh(int max, OnItemInit onItemInitCallback) {
  HOTFIX(this, max, onItemInitCallback);
  onItemInit = std::move(onItemInitCallback);
  if (loopType != LoopType::Stationary) return;
  maxCount = std::max(0, max);
  if (maxCount == 0) return Reset();
  // A list still waiting for Enabled also stops here, and is later built from the new count and
  // callback.
  if (dList.empty()) return;
  const bool shorter = dList.back()->Index() > maxCount;
  while (dList.size() > 1 && dList.back()->Index() > maxCount) DropRow(false);
  // If rows 20 to 26 are live and the count falls to 5, row 20 alone stays, becomes 5, and
  // FillView puts earlier ones before it.
  int index = std::min(dList.front()->Index(), maxCount);
  // Runs over a copy, so that a callback may change dList.
  for (const Ref<LoopItem>& row : std::deque(dList)) InitItem(row.Get(), index++);
  if (shorter) FillView();
}

void LoopTool::RefreshCur() {
  HOTFIX(this);
  if (dList.empty()) return;
  int index = dList.front()->Index();
  for (const Ref<LoopItem>& row : std::deque(dList)) InitItem(row.Get(), index++);
  LayoutRebuild();
}

void LoopTool::LayoutRebuild() {
  HOTFIX(this);
  // The first row stays put and the others line up after it, in order, because each builds on its
  // predecessor's new place.
  for (size_t n = 1; n < dList.size(); ++n) {
    LoopItem *before = dList[n - 1].Get(), *row = dList[n].Get();
    row->Object()->SetLocalPosition(before->Object()->LocalPosition() + Step(before, row));
  }
}

void LoopTool::GoToIndex(int index) {
  HOTFIX(this, index);
  // Must come before the clamp, whose range from 1 to 0 would be invalid.
  if (maxCount == 0) return Reset();
  index = std::clamp(index, 1, maxCount);
  if (!Object()->ActiveInHierarchy()) {
    _startLater = index;
    return;
  }
  InitCreate(std::min(createNum, maxCount - index + 1), index);
  FillView();
}

// Finds live rows only; an index out of view usually gives null.
LoopItem* LoopTool::GetItemByIndex(int index) const {
  HOTFIX(this, index);
  for (const Ref<LoopItem>& row : dList)
    if (row && row->Index() == index) return row.Get();
  return nullptr;
}

bool LoopTool::IsFirstItemCreate() const {
  HOTFIX(this);
  return !dList.empty() && dList.front()->Index() == 1;
}

bool LoopTool::IsLastItemCreate() const {
  HOTFIX(this);
  return !dList.empty() && dList.back()->Index() == maxCount;
}

void LoopTool::ResetScrollView() {
  HOTFIX(this);
  if (!panel) return;
  SceneObject* view = panel->Object();
  // Moves the offset into the position: 300 with an offset of -300 becomes 0 and 0, so the clipped
  // area stays while the content returns to its start.
  view->SetLocalPosition(view->LocalPosition() + Vec3(panel->ClipOffset()));
  panel->SetClipOffset({});
}

void LoopTool::Reset() {
  HOTFIX(this);
  ResetScrollView();
  // dList is emptied before the loop, so ResetOriginal already sees a list without rows.
  for (const Ref<LoopItem>& row : std::exchange(dList, {})) {
    if (!row) continue;
    row->ResetOriginal();
    row->Object()->SetActive(false);
    hideQueue.push_back(row);
  }
}

void LoopTool::Clear() {
  HOTFIX(this);
  hideQueue.clear();
}

void LoopTool::Settings(Fields& fields) {
  // Names follow the enum values from 0; LoopType begins at 1, hence the entry before
  // "stationary".
  fields("itemPivot", itemPivot, {"top", "center"})("loopType", loopType, {"", "stationary", "variable"});
  fields("arrangeDirection", arrangeDirection, {"leftToRight", "rightToLeft", "upToDown", "downToUp"});
  fields("gap", gap)("prefabSize", prefabSize);
}

}  // namespace KorvGame
