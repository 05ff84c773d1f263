// Labels and inputs as windows use them.

#include "../HeadlessApp.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"

namespace KorvGame {
namespace {

using namespace Engine;

// Sets up a root with ScreenFit and Panel before a test runs. A label has to work out its size
// again as soon as its text, font size or width changes, because the tests read it in the next
// line.
struct Labels : HeadlessApp {
  SceneObject* root = SceneObject::New("UI Root");
  Labels() {
    root->Add<ScreenFit>();
    root->Add<Panel>();
  }
  Label* New(Overflow overflow, int width, int height) {
    auto* label = SceneObject::New("Label", root)->Add<Label>();
    label->SetSize(width, height);
    label->SetOverflow(overflow);
    return label;
  }
};

TEST_F(Labels, HaveTheirSizeInTheNextLine) {
  const std::string text = "Upgrade the castle to train more soldiers";
  const TextStyle style{.size = 24};
  const Vec2 oneLine = MeasureText(text, style);

  Label* label = New(Overflow::Size, 50, 50);
  label->SetText(text);
  EXPECT_EQ(label->Width(), int(std::ceil(oneLine.x)));
  EXPECT_EQ(label->Height(), int(oneLine.y));
  label->SetFontSize(48);
  EXPECT_NEAR(label->Width(), 2 * oneLine.x, 2);
  label->SetFontSize(24);
  // The last [-] has no open colour left to close and must still take no room.
  label->SetText("[FF0000]Upgrade the castle[-] to train [url=korv://barracks]more soldiers[/url][-]");
  EXPECT_NEAR(label->Width(), oneLine.x, 1);  // tags take no room

  label = New(Overflow::Height, 200, 50);
  label->SetText(text);
  EXPECT_EQ(label->Width(), 200);
  const int tall = label->Height();
  EXPECT_GE(tall, 3 * int(oneLine.y));
  label->SetWidth(400);
  EXPECT_LT(label->Height(), tall);
  label->SetMaxLines(1);
  EXPECT_EQ(label->Height(), int(oneLine.y));
  label = New(Overflow::Height, 200, 50);
  const std::string arabic = ShapeRightToLeft("مرحبا بكم في مملكة القلعة العظيمة والجنود الشجعان");
  label->SetText(arabic);
  EXPECT_EQ(label->Width(), 200);
  EXPECT_EQ(label->Height(), int(MeasureText(WrapText(arabic, style, 200), style).y));
  EXPECT_GE(label->Height(), 2 * int(oneLine.y));

  label = New(Overflow::Shrink, 200, 30);
  label->SetText("Go");
  EXPECT_EQ(label->PrintedSize(), MeasureText("Go", style));
  label->SetText(text);
  EXPECT_EQ(label->Width(), 200);
  EXPECT_LE(label->PrintedSize().x, 200);
  // The bound is 36 for a box 30 high, so a shrunk line may stand a little over its box in height,
  // but not in width.
  EXPECT_LE(label->PrintedSize().y, 36);
  EXPECT_GT(label->PrintedSize().x, 150);  // no smaller than it must be

  label = New(Overflow::Fixed, 200, 60);
  label->SetText(text);
  // At this width the text needs three lines or more, as the Height case showed, but a height of
  // 60 holds two, so the rest is left out.
  EXPECT_EQ(label->PrintedSize().y, 2 * oneLine.y);
  label->SetMaxLines(1);
  EXPECT_EQ(label->PrintedSize().y, oneLine.y);
  EXPECT_LE(label->PrintedSize().x, 200);
  EXPECT_GT(label->PrintedSize().x, 170);
}

TEST_F(Labels, FindTheLinkUnderATouch) {
  Label* label = New(Overflow::Size, 50, 50);
  label->SetText("See [url=korv://map][u]the map[/u][/url] now");
  // Turns a share of the width into a place. The label hangs by its middle, so 0.05 gives -0.45 of
  // the width, near the start of "See", and 0.5 gives 0, inside the link.
  auto at = [&](float part) { return label->LinkAt(label->Object()->ToWorld({(part - 0.5f) * label->Width(), 0})); };
  EXPECT_EQ(at(0.05f), "");
  EXPECT_EQ(at(0.5f), "korv://map");
  EXPECT_EQ(at(0.95f), "");
  EXPECT_EQ(label->LinkAt(label->Object()->ToWorld({0, 100})), "");
}

// Bounds of what a label draws in one colour.
Bounds Drawn(Label* label, uint8_t red) {
  Geometry geometry;
  label->Draw(geometry);
  Bounds box;
  // Letters and outline come out of one Draw, so the red channel tells them apart: 255 for white
  // letters, 0 for a black outline.
  for (auto& batch : geometry.Batches())
    for (auto& vertex : batch.vertices)
      if (vertex.r == red) box.Add({vertex.x, vertex.y});
  return box;
}

TEST_F(Labels, DrawWhereTheirPivotSays) {
  Label* label = New(Overflow::Fixed, 300, 100);
  label->SetColor({1, 1, 1, 1});
  label->SetText("HHH");
  EXPECT_NEAR(Drawn(label, 255).Center().x, 0, 1.5);
  EXPECT_NEAR(Drawn(label, 255).Center().y, 0, 1.5);  // capitals stand in the middle of a button
  // Now the box spans 0 to 300 in x and 0 to -100 in y. The letters go to its left edge without
  // SetAlignment, so alignment follows the pivot until it is set.
  label->SetPivot(Pivot::TopLeft);
  EXPECT_NEAR(Drawn(label, 255).min.x, 0, 4);
  EXPECT_NEAR(Drawn(label, 255).max.y, -6, 3);
  label->SetAlignment(Align::Right);
  EXPECT_NEAR(Drawn(label, 255).max.x, 300, 4);
  // The outline surrounds the letters on every side.
  label->SetOutline(true, {0, 0, 0, 1});
  const Bounds rim = Drawn(label, 0), letters = Drawn(label, 255);
  EXPECT_TRUE(rim.min.x < letters.min.x && rim.min.y < letters.min.y && rim.max.x > letters.max.x &&
              rim.max.y > letters.max.y);
}

struct Inputs : Labels {
  Input* input = nullptr;
  int changes = 0, submits = 0;
  Inputs() {
    auto* object = SceneObject::New("Name", root);
    object->Add<Sprite>()->SetSize(200, 50);
    auto* label = SceneObject::New("Label", object)->Add<Label>();
    label->SetSize(180, 40);
    label->SetText("Your name");
    object->Add<BoxArea>()->size = {200, 50};
    // Input is told neither its label nor a placeholder. The tests find the child label in
    // input->label, and its text shows while the value is empty.
    input = object->Add<Input>();
    input->onChange.Add([this] { ++changes; });
    input->onSubmit.Add([this] { ++submits; });
    TouchSystem::Select(object);
  }
  // The part of the text that the label has room for.
  std::string Shown() const {
    const Rect box = input->label->LocalRect();
    const auto at = [&](float x, float y) { return input->label->CursorAt(input->label->Object()->ToWorld({x, y})); };
    // CursorAt gives a byte offset into the label's whole text. The top left corner finds the
    // first byte in view, the bottom right corner the end, since y grows upwards.
    const int from = at(box.x, box.y + box.h);
    return input->label->Text().substr(from, at(box.x + box.w, box.y) - from);
  }
  std::string Keys(std::initializer_list<const char*> keys) {
    for (const char* key : keys) TouchSystem::Key(key);
    return input->Value();
  }
};

TEST_F(Inputs, AreTypedInto) {
  EXPECT_EQ(input->label->Text(), "Your name");
  TouchSystem::Type("Größe");
  EXPECT_EQ(input->label->Text(), "Größe");
  // Two steps left put the cursor between ö and ß. Backspace then takes the whole ö, which is two
  // bytes in UTF-8.
  EXPECT_EQ(Keys({"Left", "Left", "Backspace"}), "Grße");
  TouchSystem::Type("ü\n[b]");
  EXPECT_EQ(input->Value(), "Grü[b]ße");
  EXPECT_EQ(MeasureText(input->label->Text(), input->label->Style()), input->label->PrintedSize());  // no tag in it
  EXPECT_EQ(Keys({"Home", "Delete", "End", "Backspace"}), "rü[b]ß");
  // One for each edit that altered the value: two Types, two Backspaces and one Delete. Moving the
  // cursor doesn't count, nor does Backspace at the start.
  EXPECT_EQ(changes, 5);
  Keys({"Home", "Backspace", "Left"});
  EXPECT_EQ(changes, 5);
  Keys({"Enter"});
  EXPECT_EQ(submits, 1);
  EXPECT_FALSE(input->IsSelected());
}

TEST_F(Inputs, ShowWhatIsTypedBrighterThanThePlaceholderThatAWindowSetEarly) {
  SceneObject* window = SceneObject::New("window", root);
  window->SetActive(false);
  SceneObject* field = SceneObject::New("field", window);
  auto* label = SceneObject::New("label", field)->Add<Label>();
  auto* input = field->Add<Input>();
  input->label = label;
  // Set while the window is still hidden. A value must later appear in the label's own colour,
  // Color{}, and not in the placeholder's.
  input->SetPlaceholder("Name");
  window->SetActive(true);
  input->SetValue("anna");
  EXPECT_EQ(label->GetColor(), Color{});
}

TEST_F(Inputs, KeepToTheirRules) {
  input->limit = 4;
  // a and b count one each and the face two, so the limit of 4 is reached before c.
  TouchSystem::Type("ab😀cd");  // the face counts two
  EXPECT_EQ(input->Value(), "ab😀");
  input->SetValue("abcdef");
  EXPECT_EQ(input->Value(), "abcd");
  EXPECT_EQ(changes, 2);
  input->SetValue("abcd");
  input->SetSilently("");
  EXPECT_EQ(changes, 2);
  EXPECT_EQ(input->label->Text(), "Your name");

  input->digitsOnly = true;
  TouchSystem::Type("1a2.5");
  EXPECT_EQ(input->Value(), "125");
  // 270 is 90 left of the screen's middle, at the label's left edge. The 0 still lands behind the
  // 5: 1250, not 0125.
  TouchSystem::Down(0, {270, 640}), TouchSystem::Up(0, {270, 640});  // before the number
  TouchSystem::Type("0");
  EXPECT_EQ(input->Value(), "1250");
}

TEST_F(Inputs, ShowWhatFitsAroundTheCursor) {
  input->SetValue("The quick brown fox jumps over the lazy dog");
  EXPECT_EQ(Shown(), "er the lazy dog");
  Keys({"Left", "Left"});
  EXPECT_EQ(Shown(), "er the lazy dog") << "the cursor moves in it";
  // Without " dog" the text ends in "lazy", and the view slides back rather than leave a gap at
  // the right.
  Keys({"End", "Backspace", "Backspace", "Backspace", "Backspace"});
  EXPECT_EQ(Shown(), "s over the lazy") << "what comes free is filled";
  Keys({"Home"});
  EXPECT_EQ(Shown(), "The quick brow");
}

TEST_F(Inputs, OfManyLinesFollowTheCursorUpAndDown) {
  input->manyLines = true;
  input->label->SetMaxLines(0);
  input->label->SetSize(180, 90);
  input->SetValue("one\ntwo\n\nfour\nfive\nsix");
  EXPECT_EQ(Shown(), "four\nfive\nsix");
  // Up leads from six over five and four to the empty third line, and the view moves just far
  // enough to show it.
  Keys({"Up", "Up", "Up"});
  TouchSystem::Type("three");
  EXPECT_EQ(Shown(), "three\nfour\nfive");
  Keys({"Up", "Up", "Up", "Home"});
  EXPECT_EQ(Shown(), "one\ntwo\nthree");
  EXPECT_EQ(Keys({"Down", "Down", "Down", "Delete"}), "one\ntwo\nthree\nour\nfive\nsix");

  std::string letter = "word";
  for (int i = 0; i < 3000; ++i) letter += " word";
  input->SetValue(letter);
  EXPECT_TRUE(Shown().ends_with("word word word")) << Shown();
}

TEST_F(Inputs, ShowANumberWithItsThousandsApart) {
  input->spell = [](std::string digits) {
    // Works from the right, so that places further left stay valid: 1234567 gets a comma at 4,
    // then at 1. Stopping at 0 keeps 123456 from starting with one.
    for (int at = int(digits.size()) - 3; at > 0; at -= 3) digits.insert(at, ",");
    return digits;
  };
  input->SetValue("1234567");
  EXPECT_EQ(input->label->Text(), "1,234,567");
  // Four steps left stop behind the 3, which is offset 3 in the value but 4 in the label, as a
  // comma comes before it. A 0 typed there makes 12304567.
  Keys({"Left", "Left", "Left", "Left"});
  EXPECT_EQ(input->label->CursorBelow(0), 4) << "behind the same digit";
  TouchSystem::Type("0");
  EXPECT_EQ(input->label->Text(), "12,304,567");
}

}  // namespace
}  // namespace KorvGame
