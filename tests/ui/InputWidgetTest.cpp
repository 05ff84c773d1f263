// Tabs, the number chooser and bars.

#include "Windows.h"
#include "ui/CheckBox.h"
#include "ui/CommonHeadBar.h"
#include "ui/CommonSliderCmp.h"

namespace KorvGame {
namespace {

TEST_F(Windows, OfTheTabsOneIsOn) {
  SceneObject *week = SceneObject::New("week"), *month = SceneObject::New("month");
  // Without a callback the box switches the objects itself; with one, as below, the callback is
  // told instead.
  CheckBox pages({week, month});
  pages.DeatciveAll();
  pages.Active(week);
  pages.Active(month);
  EXPECT_FALSE(week->ActiveSelf());
  EXPECT_TRUE(month->ActiveSelf());

  std::string told;
  // A minus stands for a tab switched off, a plus for one switched on, so the string also holds
  // the order.
  const CheckBox::OnActiveChange tell = [&](SceneObject* tab, bool on) { told += (on ? "+" : "-") + tab->Name(); };
  CheckBox tabs({week, month}, tell);
  tabs.Active(week);
  // The first choice has no predecessor, so the chosen tab itself is told to go off before it goes
  // on.
  EXPECT_EQ(std::exchange(told, ""), "-week+week");
  // Choosing the same tab again tells nothing. DeatciveAll turns both off but still remembers week
  // as the chosen one, so choosing week after it is silent as well, and month later sends week off
  // once more.
  tabs.Active(week);
  tabs.DeatciveAll();
  tabs.Active(week);
  EXPECT_EQ(std::exchange(told, ""), "-week-month");
  tabs.Active(month);
  EXPECT_EQ(std::exchange(told, ""), "-week+month");
  // With false as the last argument a repeated choice is told every time.
  CheckBox eager({week, month}, tell, false);
  eager.Active(week), eager.Active(week);
  EXPECT_EQ(told, "-week+week-week+week");
}

// Shows one slider in a popup and records the numbers it reports, so tests can check both the
// value and how often it was announced.
struct SliderTest : Windows {
  SliderTest() {
    auto* window = mgr->PushUI(Write("Test/Buy", "window popup panel UIBase\nSlider  use=UI/Common/CommonSlider\n"),
                               UIMgr::Layer::UI);
    Frames(2);
    root = window->Object()->Find("Slider");
    slider = root->Get<CommonSliderCmp>();
    slider->OnSliderChanging.Add([this](int value) { told.push_back(value); });
  }
  void Set(int min, int max, int value) {
    slider->SetMinValue(min), slider->SetMaxValue(max), slider->SetDefaultValue(value);
    // Reports caused by setting up the range are dropped; told then holds just what the test does
    // afterwards.
    told.clear();
  }
  void Type(const std::string& text) {
    slider->m_Input->SetValue(text);
    slider->m_Input->Submit();
  }
  // What is shown is what is used.
  int Value() const {
    EXPECT_EQ(slider->m_InputDesc->Text(), std::to_string(slider->CurrentValue()));
    EXPECT_EQ(slider->m_Input->Value(), std::to_string(slider->CurrentValue()));
    return slider->CurrentValue();
  }
  SceneObject* root;
  CommonSliderCmp* slider;
  std::vector<int> told;
};

TEST_F(SliderTest, EveryWayToChooseANumber) {
  Set(1, 10, 1);
  EXPECT_EQ(root->Find("MaxNum")->Get<Label>()->Text(), "/10");
  EXPECT_EQ(slider->m_Slider->Value(), 0);
  Tap(root->Find("AddBtn"));
  EXPECT_EQ(Value(), 2);
  // The slider holds the share of the range: (2 - 1) / (10 - 1).
  EXPECT_FLOAT_EQ(slider->m_Slider->Value(), 1 / 9.f);
  slider->m_Slider->SetValue(0.5f);
  // Half of the range is 1 + 4.5 = 5.5, which is rounded up.
  EXPECT_EQ(Value(), 6);
  Type("50");
  // A number above the range becomes its maximum.
  EXPECT_EQ(Value(), 10);
  Tap(root->Find("AddBtn"));
  slider->m_Slider->SetValue(0);  // right after a plus that changed nothing
  EXPECT_EQ(Value(), 1);
  Tap(root->Find("ReduceBtn"));
  Type("many");
  EXPECT_EQ(errors.back(), "input content is not a number!  check why");
  // A text that is no number leaves the last value in force, and the field shows it again.
  EXPECT_EQ(Value(), 1);
  // The one is the slider's full position and not the number, so this chooses the maximum.
  slider->SetToOne();
  EXPECT_EQ(Value(), 10);
  // The plus at 10, the minus at 1 and the word are missing here, because a report comes only when
  // the number changes.
  EXPECT_EQ(told, (std::vector{2, 6, 10, 1, 10}));
}

TEST_F(SliderTest, ATypedNumberCountsWhileItIsTyped) {
  Set(1, 100, 2);
  Tap(root->Find("Input"));
  TouchSystem::Key("End");
  TouchSystem::Key("Backspace");
  EXPECT_EQ(slider->m_Input->Value(), "");
  // An empty field stands for the minimum while it is being edited, and this is no error.
  EXPECT_EQ(slider->CurrentValue(), 1);
  const struct {
    const char* letter;
    int chosen;
  } cases[] = {{"3", 3}, {"0", 30}, {"0", 100}, {"0000000", 100}, {"0000000000000", 100}};
  std::string typed;
  for (auto& c : cases) {
    TouchSystem::Type(c.letter);
    EXPECT_EQ(slider->m_Input->Value(), typed += c.letter);  // it stays his
    EXPECT_EQ(slider->CurrentValue(), c.chosen) << typed;
  }
  // Typing on beyond 300 changes the text but not the choice, so 100 is reported once.
  EXPECT_EQ(told, (std::vector{1, 3, 30, 100}));
  // A tap elsewhere ends the typing, and then the field shows the number really chosen, which
  // Value checks.
  TapAt({360, 640 + 200});
  EXPECT_EQ(Value(), 100);
  EXPECT_EQ(errors, std::vector<std::string>());
}

TEST_F(SliderTest, ANewRangeShowsItsNumber) {
  Set(0, 10, 10);
  Set(0, 50, 50);  // the slider stays where it is
  // Both ranges end with a full slider, so the number must be refreshed even though the slider
  // reports no movement.
  EXPECT_EQ(Value(), 50);
  Set(0, 100'000'000, 33'333'333);  // finer than the slider's positions
  Frames(3);
  // Still exact after some frames: the number must not be worked out again from the slider's
  // place, which would lose its last digits.
  EXPECT_EQ(Value(), 33'333'333);
  Tap(root->Find("AddBtn"));
  EXPECT_EQ(told, std::vector{33'333'334});
  Set(1, 0, 1);  // nothing to be had
  // With a maximum below the minimum the maximum wins.
  EXPECT_EQ(Value(), 0);
}

TEST_F(Windows, BarsShowTheTextsTheyGet) {
  SceneObject* object = ResourceMgr::Instance()->Load<SceneObject>(CommonChildBar::PrefabPath)->Copy(mgr->uiRoot());
  auto* bar = object->Get<CommonChildBar>();
  bar->Set("Wood", "", "120");
  std::string shown;
  for (auto* label : object->GetAllBelow<Label>()) shown += label->Text() + " ";
  // There is one blank between the words, so the label with the empty text is not even among those
  // found.
  EXPECT_EQ(shown, "Wood 120 ");
  bar->SetBaseSprite(3);
  EXPECT_EQ(bar->BaseBg->SpriteName(), "TY_MailDiTiao03");
  // Sprite 3 gives the name ending in 03, while 0 gives the one ending in 02.
  bar->SetBaseSprite(0);
  EXPECT_EQ(bar->BaseBg->SpriteName(), "TY_MailDiTiao02");
}

}  // namespace
}  // namespace KorvGame
