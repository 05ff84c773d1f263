// Questions and short notices.

#include "Windows.h"
#include "ui/LocalizationMgr.h"
#include "ui/MsgBoxBase.h"

namespace KorvGame {
namespace {

using Layer = UIMgr::Layer;

// Answers write words into one string, so a test can see which of them ran; Answer reads it and
// empties it.
struct MsgBoxTest : Windows {
  std::string Answer() { return std::exchange(answer, ""); }
  Action Says(std::string word) {
    return [this, word] { answer += word; };
  }
  SceneObject* Node(const char* box, const char* path) {
    // Null when the box is not open, so a missing box can be told from a wrong text.
    UIBase* window = mgr->Find(box);
    return window ? window->Object()->Find(path) : nullptr;
  }
  std::string answer;
};

TEST_F(MsgBoxTest, ClosesAndThenRunsTheAnswer) {
  bool open = true;
  mgr->MsgBox("Sell the lion?", MB::COMMON)
      .OnConfirm([&] { open = mgr->Find("MessageBoxNoTitleTwoButton") != nullptr; })
      .OnCancel(Says("no"));
  EXPECT_EQ(Node("MessageBoxNoTitleTwoButton", "LabelMsg")->Get<Label>()->Text(), "Sell the lion?");
  EXPECT_EQ(Node("MessageBoxNoTitleTwoButton", "BtnConfirm/LabelConfirm")->Get<Label>()->Text(), "[B]CONFIRM[/B]");
  Tap(Node("MessageBoxNoTitleTwoButton", "BtnConfirm"));
  EXPECT_FALSE(open);

  // The second box has the same name as the one being answered. This works because the first is
  // closed before the answer runs; otherwise closing it would take the new question away.
  mgr->MsgBox("Gone", "Title", MB::CONFIRM, "Back").OnCancel(Says("no")).OnConfirm([&] {
    mgr->MsgBox("Really", "Title", MB::CONFIRM).OnConfirm(Says("yes"));
  });
  EXPECT_EQ(Node("MessageBoxTitle", "LabelTitle")->Get<Label>()->Text(), "Title");
  Tap(Node("MessageBoxTitle", "BtnConfirm"));
  EXPECT_EQ(Node("MessageBoxTitle", "LabelMsg")->Get<Label>()->Text(), "Really")
      << "an answer may ask the next question";
  App::Get().Advance(1);
  Tap(Node("MessageBoxTitle", "BtnConfirm"));
  // The cancel word of the first question must not have been added.
  EXPECT_EQ(Answer(), "yes");
}

TEST_F(MsgBoxTest, AskedAnewItForgetsTheFirstQuestion) {
  auto* box = mgr->MsgBox("Buy for 1000 gold?", MB::COMMON).OnConfirm(Says("buy")).OnCancel(Says("keep")).Get();
  const Label* message = box->Trans()["LabelMsg"].label();
  // A copy of the alignment before it is changed, to be compared after the same box has been used
  // for another question.
  const auto look = message->Alignment();
  box->SetContentAlignLeft();
  // This question sets no answers and no alignment, so what the first one set must be gone: its
  // words, its left alignment and its closing on a tap outside.
  mgr->MsgBox("No connection", MB::COMMON_NOCLICKOUT);
  EXPECT_EQ(message->Alignment(), look);
  EXPECT_EQ(Node("MessageBoxNoTitleTwoButton", "LabelMsg")->Get<Label>()->Text(), "No connection");
  TapAt({5, 5});
  EXPECT_TRUE(mgr->Find("MessageBoxNoTitleTwoButton")) << "the first one would have closed";
  Tap(Node("MessageBoxNoTitleTwoButton", "BtnConfirm"));
  EXPECT_FALSE(mgr->Find("MessageBoxNoTitleTwoButton"));
  EXPECT_EQ(Answer(), "");
}

TEST_F(MsgBoxTest, TheBackgroundDoesWhatTheFlagsSay) {
  // A button that nearly fills the screen under the box; it is heard when a touch gets through.
  mgr->PushUI(Write("Test/Below", "window full panel UIBase\nButton  button size=700x1200"), Layer::UI)
      ->Trans()["Button"]
      .SetOnClick(Says("below"));
  struct Case {
    uint8_t type;
    bool open;
    const char* heard;
  };
  // The types differ in what a tap beside the box does: it is swallowed and the box stays, it
  // closes the box, or it reaches the button below while the box stays open.
  for (auto [type, open, heard] : {Case{MB::CONFIRM, true, ""},
                                   {MB::NO_CANCEL_COMMON, false, ""},
                                   {MB::NO_CANCEL_NONMODAL, true, "below"},
                                   {MB::COMMON_NOCLICKOUT, true, ""}}) {
    mgr->CloseLayerAll(Layer::System);
    // Keeps the taps of two passes from being taken for a double tap.
    App::Get().Advance(1);
    const MsgBoxRef box = mgr->MsgBox("?", type);
    Frames(2);
    TapAt({100, 100});
    // The reference turns false once its box is closed, so it can be held without asking the
    // manager.
    EXPECT_EQ(bool(box), open) << int(type);
    EXPECT_EQ(Answer(), heard) << int(type);
  }
  mgr->CloseLayerAll(Layer::System);
  App::Get().Advance(1);
  const MsgBoxRef box = mgr->MsgBox("?", MB::NO_CANCEL_COMMON);
  Frames(2);
  TapAt({0, 0});
  EXPECT_FALSE(box) << "it reaches to the screen's edge";
}

// A start that failed tells so in a box, when there is not one package yet.
TEST_F(MsgBoxTest, WorksWithoutPackagesAndIsSafeToChainOnWhenMissing) {
  // From here on assets are looked for in packages, so box and toast have to manage without them.
  ResourceMgr::AssetModel = LoadType::Assetbundle;
  mgr->MsgBox("The game's files could not be copied.", MB::NO_CANCEL_NONMODAL).OnConfirm(Says("help"));
  EXPECT_TRUE(Node("MessageBoxNoTitle", "BlurBg"));
  Tap(Node("MessageBoxNoTitle", "BtnConfirm"));
  EXPECT_EQ(Answer(), "help");
  // An empty reference accepts answers and drops them, so callers need not check whether a box
  // came up.
  MsgBoxRef().OnConfirm(Says("never")).OnCancel(Says("never"));
  mgr->Toast("Toasts as well");
  App::Get().Advance(0.1);
  EXPECT_TRUE(mgr->Find("Toast"));
}

TEST_F(MsgBoxTest, ToastsComeOneAfterTheOtherAndTenAtMost) {
  for (int i = 1; i <= 11; ++i) mgr->Toast(std::to_string(i));
  const auto shown = [&] {
    std::string texts;
    for (auto* toast : mgr->Find("Toast")->Object()->GetAllBelow<ToastLabel>()) {
      auto* label = toast->Object()->Find("LabelMsg")->Get<Label>();
      // Toasts that have faded out may still exist as objects, so visibility decides.
      if (label->FinalAlpha() > 0) texts += label->Text() + " ";
    }
    return texts;
  };
  // A toast starts every 0.5 s and stays for 2.5 s, so number n is seen from (n - 1) * 0.5 on, and
  // at most five at once. The tenth comes at 4.5 and is gone at 7; the eleventh is dropped, since
  // ten were already asked for.
  const std::pair<double, const char*> moments[] = {
      {0.1, "1 "},          {0.45, "1 "},       {0.6, "1 2 "}, {2.4, "1 2 3 4 5 "}, {2.6, "2 3 4 5 6 "},
      {4.6, "6 7 8 9 10 "}, {5.1, "7 8 9 10 "}, {6.9, "10 "},  {7.1, ""},           {8, ""}};
  double now = 0;
  for (auto [moment, texts] : moments) {
    // Moments count from the start, so the clock advances by the difference to the previous one:
    // from 0.1 to 0.45 by 0.35.
    App::Get().Advance(moment - std::exchange(now, moment));
    std::istringstream words(shown());
    // The labels need not stand in the scene in the order of their numbers, so these are sorted
    // before comparing.
    std::set<int> numbers{std::istream_iterator<int>(words), {}};
    std::string sorted;
    for (int number : numbers) sorted += std::to_string(number) + " ";
    EXPECT_EQ(sorted, texts) << moment;
  }
  mgr->Toast("again");
  App::Get().Advance(0.1);
  // After the queue has run empty, a new toast is shown again.
  EXPECT_EQ(shown(), "again ");

  mgr->Toast("Your castle needs level 6 to found an alliance. Joining one is always possible.");
  App::Get().Advance(2.7);
  const SceneObject* toast = mgr->Find("Toast")->Object()->GetAllBelow<ToastLabel>().back()->Object();
  // The plate has to grow with a text of several lines and leave a margin around it.
  EXPECT_GT(toast->Get<Widget>()->Height(), toast->Find("LabelMsg")->Get<Label>()->PrintedSize().y + 5);
}

TEST_F(MsgBoxTest, AnnouncementsRunThroughTheStripOneAfterTheOther) {
  // The number is how often the text passes: twice here, and not at all with 0. The line break
  // becomes a blank, as the strip has one line.
  mgr->Marquee("The gates\nopen", 2);
  mgr->Marquee("never", 0);
  mgr->Marquee("سلام", 1);
  const SceneObject* text = Node("Marquee", "MyScrollView/MarqueeLbl");
  std::vector<std::string> passes;  // what passed, and which way
  // Looks at the text every 15 frames. A way of 0 makes the first look count as a pass, and the
  // limit of nine ends the loop if the strip never closes.
  for (float at = text->LocalPosition().x, way = 0; mgr->Find("Marquee") && passes.size() < 9; Frames(15)) {
    const float now = text->LocalPosition().x, moved = now - std::exchange(at, now);
    // Still moving the way it was going. A jump against that direction means the text was put back
    // at its start, so a new pass has begun.
    if (moved * way > 0) continue;
    passes.push_back(text->Get<Label>()->Text() + (now > 0 ? " from the right" : " from the left"));
    // A text starting on the right runs to the left and the other way round; the Arabic one starts
    // on the left.
    way = now > 0 ? -1 : 1;
  }
  EXPECT_EQ(passes, (std::vector<std::string>{"The gates open from the right", "The gates open from the right",
                                              "سلام from the left"}));
  mgr->Marquee("The gates close", 100);
  // The cross ends the strip at once, whatever number of passes is left, and so does CloseMarquee
  // below.
  Tap(Node("Marquee", "closeBtn"));
  EXPECT_FALSE(mgr->Find("Marquee"));
  mgr->Marquee("The end", 100);
  mgr->CloseMarquee();
  EXPECT_FALSE(mgr->Find("Marquee"));
  EXPECT_EQ(errors, std::vector<std::string>());
}

}  // namespace
}  // namespace KorvGame
