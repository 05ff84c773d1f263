// Grey buttons and tabs, and rows that go back to their pool.

#include "Windows.h"
#include "assets/PoolMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {
namespace {

// One window with the things that can turn grey. Buy has an icon and an outlined label, Sell a
// label without an outline, so both kinds of caption can be compared.
struct LooksTest : Windows {
  LooksTest() {
    window = mgr->PushUI(Write("Test/Looks",
                               "window full panel UIBase\n"
                               "Buy       button label text=Buy\n"
                               "Buy/Icon  sprite\n"
                               "Buy/Label outline=1\n"
                               "Sell      button label text=Sell\n"
                               "Tab       toggle label text=Week\n"
                               "Bare      widget\n"
                               "rows      widget\n"),
                         UIMgr::Layer::UI);
    buy = window->Trans()["Buy"];
    buy.SetOnClick([this] { ++bought; });
  }
  // What is seen: the colours of button, icon and label, and whether the label has its outline.
  std::tuple<Color, Color, Color, bool> Look() const {
    // Drawn colours are asked, not the ones set, so the effect of the button on its parts is
    // included.
    auto* label = buy["Label"].label();
    return {buy.sprite()->DrawnColor(), buy["Icon"].sprite()->DrawnColor(), label->DrawnColor(), label->Outlined()};
  }
  UIBase* window;
  UITransform buy;
  int bought = 0;
};

constexpr Color kWhite{1, 1, 1, 1}, kBlack{0, 0, 0, 1}, kGrey{0.5f, 0.5f, 0.5f, 1};

TEST_F(LooksTest, AGreyButtonTakesNoTouchesUnlessItKeepsThem) {
  UIUtil::SetBtnGray(buy, true);
  // This way of greying paints button and icon black and leaves the caption white, but takes its
  // outline away.
  EXPECT_EQ(Look(), std::tuple(kBlack, kBlack, kWhite, false));
  Tap(buy.gameObject());
  EXPECT_EQ(bought, 0);
  App::Get().Advance(1);  // else the next tap would be the second of a double one
  // The third argument keeps the button touchable although it looks the same.
  UIUtil::SetBtnGray(buy, true, true);
  Tap(buy.gameObject());
  EXPECT_EQ(bought, 1);
  UIUtil::SetBtnGray(buy, false);
  // Going back has to restore the outline as well as the colours.
  EXPECT_EQ(Look(), std::tuple(kWhite, kWhite, kWhite, true));

  window->Hide();  // also while another window covers it
  // The other way paints everything half grey and disables the button. It is called while the
  // window is hidden, so the look must still be right once the window is shown.
  UIUtil::SetButtonGray(buy, true);
  window->Show();
  EXPECT_EQ(Look(), std::tuple(kGrey, kGrey, kGrey, false));
  EXPECT_EQ(buy.button()->GetState(), Button::State::Disabled);
  App::Get().Advance(1);
  Tap(buy.gameObject());
  EXPECT_EQ(bought, 1);
  App::Get().Advance(1);
  UIUtil::SetButtonGray(buy, false);
  EXPECT_EQ(Look(), std::tuple(kWhite, kWhite, kWhite, true));
  Tap(buy.gameObject());
  EXPECT_EQ(bought, 2);

  // A caption that has no outline looks like those of its neighbours afterwards.
  const UITransform sell = window->Trans()["Sell"];
  // Neither function may give an outline to a label that never had one.
  UIUtil::SetBtnGray(sell, false);
  UIUtil::SetButtonGray(sell, false);
  EXPECT_FALSE(sell["Label"].label()->Outlined());

  errors.clear();
  // An empty transform is reported and otherwise ignored; the two functions use different
  // messages.
  UIUtil::SetBtnGray({}, true);
  UIUtil::SetButtonGray({}, true);
  EXPECT_EQ(errors, (std::vector<std::string>{"params error", "UITransform Not Find"}));
}

TEST_F(LooksTest, ATabIsGreyWhileItIsOff) {
  const UITransform tab = window->Trans()["Tab"];
  // Called once; from then on the tab has to follow its own value in both directions.
  UIUtil::SetToggleLabelGraySwitch(tab);
  for (bool on : {true, false, true}) {
    tab.toggle()->SetValue(on);
    EXPECT_EQ(tab["Label"].color(), on ? kWhite : kGrey);
    EXPECT_EQ(tab.sprite()->GetColor(), on ? kWhite : kGrey);
  }
}

// Passes on what it holds when it is itself given back, so that blocks do not stay attached to a
// row waiting in the pool.
struct Row : Component, IPoolRelease {
  void ReleaseToPool() override { UIUtil::ReleaseUIObj(Object()); }
};

TEST_F(LooksTest, RowsGoBackToTheirPoolWithWhatTheyHold) {
  SceneObject *rows = window->Object()->Find("rows"), *row = SceneObject::New("row"),
              *block = SceneObject::New("block");
  row->Add<Row>();
  auto* pool = ObjectPool::PoolMgr::Instance();
  SceneObject* taken[3];
  // Three rows with one block each, all taken from the pool, so there are two levels to give back.
  for (auto& each : taken) {
    each = pool->InitPool(row, PoolType::UI);
    UIUtil::SetParent(each, rows);
    UIUtil::SetParent(pool->InitPool(block, PoolType::UI), each);
  }
  UIUtil::ReleaseUIObj(rows, true);
  EXPECT_EQ(rows->ChildCount(), 0);
  // The block was released through Row's ReleaseToPool, so the row comes back empty.
  EXPECT_EQ(taken[0]->ChildCount(), 0);
  // The pool hands out first what it got last. That this is the first row taken means the children
  // were released from the last to the first.
  EXPECT_EQ(pool->InitPool(row, PoolType::UI), taken[0]) << "the last one given back";

  UIUtil::SetParent(taken[0], rows);
  // The newer function has to empty the node in the same way.
  UIUtil::ReleaseUIObjNew(rows);
  EXPECT_EQ(rows->ChildCount(), 0);
  errors.clear();
  UIUtil::ReleaseUIObj(nullptr);
  UIUtil::ReleaseUIObjNew(nullptr);
  EXPECT_EQ(errors, (std::vector<std::string>{"node is null", "UIUtil ReleaseUIObjNew() node is null"}));
}

TEST_F(LooksTest, TheRedWarningCoversTheScreenUntilItIsTakenBack) {
  // Asked for twice and taken back once below: the calls are not counted, and a single
  // HideRedWarning removes it.
  mgr->ShowRedWarning();
  mgr->ShowRedWarning();
  Frames();
  SceneObject* warning = World::Find("RedWarning");
  ASSERT_TRUE(warning);
  auto* frame = warning->Child(0)->Get<Widget>();
  // 720 x 1280 units are the whole screen.
  EXPECT_EQ(frame->Width(), 720);
  EXPECT_EQ(frame->Height(), 1280);
  Tap(buy.gameObject());
  EXPECT_EQ(bought, 1) << "it takes no touches";
  mgr->HideRedWarning();
  EXPECT_FALSE(World::Find("RedWarning"));
}

}  // namespace
}  // namespace KorvGame
