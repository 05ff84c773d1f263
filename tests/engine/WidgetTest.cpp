/*
 * Checks how widgets lay themselves out: edges anchored to others, pivots, the bounds of a
 * subtree, and what a panel clips or fades. Each test builds a small scene under root with Plain,
 * then compares rectangles, exactly through Place or within a tolerance. Some results are due at
 * once and others only after Frames or Refresh, so where those calls stand is part of what is
 * tested.
 */
#include "Interface.h"

using namespace KorvGame;

namespace {

struct Widgets : Interface {};

struct Place {
  float x, y;
  int width, height;
  // Compares the floats exactly, which works because Of rounds them first.
  bool operator==(const Place&) const = default;
  friend void PrintTo(const Place& p, std::ostream* out) {
    *out << p.x << "," << p.y << " " << p.width << "x" << p.height;
  }
};
Place Of(const Widget* w) {
  const Vec3 at = w->Object()->LocalPosition();
  return {std::round(at.x * 100) / 100, std::round(at.y * 100) / 100, w->Width(), w->Height()};
}

}  // namespace

TEST_F(Widgets, EdgesTiedToAnotherWidgetStretchMoveOrOnlyCentre) {
  Widget* frame = Plain("frame", root, {100, 50}, 200, 100);  // 0..200 across, 0..100 up
  SceneObject* target = frame->Object();
  // The first case spans 10..170 across and 5..95 up, so 160 by 90 about (90, 50). With one edge
  // tied the size stays: a left edge at 208 puts the middle of a 40 wide widget at 228. In the
  // last, 205 and 151 give the middle 178.
  const struct {
    Widget::Anchors anchors;
    Place place;
  } cases[] = {
      {{.left = {target, 0, 10}, .right = {target, 1, -30}, .bottom = {target, 0, 5}, .top = {target, 1, -5}},
       {90, 50, 160, 90}},
      {{.left = {target, 1, 8}}, {228, 7, 40, 20}},  // beside it, as large as before
      {{.top = {target, 0.5f, 0}}, {7, 40, 40, 20}},
      // The left edge beyond the right one, as for the help button: only the middle counts.
      {{.left = {target, 0, 205}, .right = {target, 0, 151}, .bottom = {target, 1, -58}, .top = {target, 1, -8}},
       {178, 67, 40, 50}},
  };
  for (auto& c : cases) {
    Widget* w = Plain("w", root, {7, 7}, 40, 20);
    w->SetAnchors(c.anchors);
    EXPECT_EQ(Of(w), c.place);
    w->Object()->DestroyNow();
  }
}

TEST_F(Widgets, AnchorsAreWorkedOutOnEnablingAndOnlyKeptOnesFollow) {
  Widget* target = Plain("target", root, {}, 100, 100);
  Widget *once = Plain("once", root, {}, 10, 10), *kept = Plain("kept", root, {}, 10, 10);
  once->SetAnchors(target->Object(), 0, 0, 0, 0);
  Widget::Anchors anchors = once->GetAnchors();
  // The only difference between the two widgets, so it alone explains why one follows the target's
  // new size.
  anchors.kept = true;
  kept->SetAnchors(anchors);
  target->SetSize(300, 200);
  Frames();
  EXPECT_EQ(Of(once), (Place{0, 0, 100, 100}));
  EXPECT_EQ(Of(kept), (Place{0, 0, 300, 200}));
  once->Object()->SetActive(false);
  once->Object()->SetActive(true);
  EXPECT_EQ(Of(once), (Place{0, 0, 300, 200}));
  // With its target gone, a kept anchor must leave the last rectangle alone.
  target->Object()->DestroyNow();
  Frames();
  EXPECT_EQ(Of(kept), (Place{0, 0, 300, 200}));
}

TEST_F(Widgets, AnotherPivotLeavesTheRectangleWhereItIs) {
  Widget* w = Plain("w", root, {50, 60}, 40, 20);
  w->Object()->SetLocalScale({-2, 1, 1});  // mirrored and wider
  Vec3 before[4], after[4];
  w->WorldCorners(before);
  // The pivots follow on each other while the corners are taken once, so a shift that forgot the
  // scale of -2 would show.
  for (Pivot p : {Pivot::TopLeft, Pivot::Right, Pivot::Bottom}) {
    w->SetPivot(p);
    w->WorldCorners(after);
    for (int i = 0; i < 4; ++i) EXPECT_LT((after[i] - before[i]).Length(), 1e-4f) << int(p);
  }
}

TEST_F(Widgets, BoundsHoldTheActiveWidgetsWithoutThoseLeftOut) {
  SceneObject* row = SceneObject::New("row", root);
  row->SetLocalPosition({1000, 0});
  Plain("a", row, {0, 0}, 100, 50);
  // Doubled, it covers 0..200; with the -50..50 of "a" the row is 250 wide.
  Plain("wide", row, {100, 0}, 100, 50)->Object()->SetLocalScale({2, 1, 1});
  Widget* hidden = Plain("hidden", row, {0, -500}, 10, 10);
  hidden->Object()->SetActive(false);
  SceneObject* cell = SceneObject::New("cell", row);
  Plain("deep", cell, {0, 300}, 10, 10);
  auto size = [&](auto... more) { return WidgetBounds(row, more...).Size(); };
  EXPECT_LT((size(nullptr, "cell") - Vec3(250, 50)).Length(), 0.01f);
  // "deep" reaches up to 305 and "a" down to -25, which makes 330.
  EXPECT_LT((size() - Vec3(250, 330)).Length(), 0.01f);
  EXPECT_LT((WidgetBounds(row, root, "cell").min - Vec3(950, -25)).Length(), 0.01f);
  // Counting inactive ones, "hidden" reaches down to -505, 530 below the top at 25.
  EXPECT_LT((size(nullptr, "cell", true) - Vec3(250, 530)).Length(), 0.01f);
  cell->Destroy();  // on its way out: a layout in the same frame doesn't count it any more
  EXPECT_LT((size() - Vec3(250, 50)).Length(), 0.01f);
  EXPECT_TRUE(WidgetBounds(hidden->Object()).empty);
}

TEST_F(Widgets, AreVisibleUntilTheirPanelFindsThemOutsideItsClipOrFaded) {
  SceneObject* view = SceneObject::New("view", root);
  auto* panel = view->Add<Panel>();
  panel->SetClips(true);
  panel->SetClip({}, {200, 200});
  Widget *in = Plain("in", view, {0, 90}, 40, 40), *out = Plain("out", view, {0, 130}, 40, 40);
  EXPECT_EQ(out->GetPanel(), panel);
  // No frame has passed yet, so the panel hasn't judged it.
  EXPECT_TRUE(out->IsVisible());
  Frames();
  EXPECT_TRUE(in->IsVisible());
  EXPECT_FALSE(out->IsVisible());
  // The clip now spans -40..160 in height and takes in the 110..150 of "out".
  panel->SetClipOffset({0, 60});
  panel->Refresh();
  EXPECT_TRUE(out->IsVisible());

  Widget* child = Plain("child", in->Object(), {}, 10, 10);
  in->SetAlpha(0.5f);
  child->SetAlpha(0.5f);
  panel->SetAlpha(0.5f);
  EXPECT_FLOAT_EQ(child->FinalAlpha(), 0.125f);
  in->SetAlpha(0);
  EXPECT_FALSE(child->IsVisible());

  out->Object()->SetParent(root);
  EXPECT_EQ(out->GetPanel(), root->Get<Panel>());
  // Moves the old panel's clip far away, which must no longer matter to a widget that has left it.
  panel->SetClipOffset({0, 500});
  Frames();
  EXPECT_TRUE(out->IsVisible());
}
