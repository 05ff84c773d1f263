// Windows written as text: what a file can say, where its nodes come to stand, and what it says of mistakes.

#include "../HeadlessApp.h"
#include "engine/Controls.h"
#include "engine/Scroll.h"
#include "engine/Template.h"
#include "engine/Tween.h"

namespace KorvGame {
namespace {

// BoxOf looks its paths up below window, so a test stores there what Read returns before it asks
// for a place.
class TemplateTest : public HeadlessApp {
 protected:
  SceneObject* Read(const std::string& text) {
    // Stands in for the files a template may include and knows a single path. The first test
    // writes use=Prefabs/UI/Part and expects no error, so the folder's name must be gone before
    // the path arrives here.
    const Template::Texts included = [](const std::string& path) -> std::optional<std::string> {
      if (path != "UI/Part") return std::nullopt;
      return "row sprite sprite=Bar size=300x50\nNameLabel  label text=Name\nclose btn  button off";
    };
    return Template::Parse("Window", text, included);
  }
  // Gives the lower left corner and the size, measured from the window's middle with y upwards.
  // Nodes that are off count too, or those written with "off" would have no box to compare.
  Rect BoxOf(const char* path) {
    const Bounds box = WidgetBounds(window->Find(path), window, {}, /*inactiveToo=*/true);
    return {box.min.x, box.min.y, box.Size().x, box.Size().y};
  }
  SceneObject* window = nullptr;
};

TEST_F(TemplateTest, SaysWhichNodesThereAreAndWhatTheyCarry) {
  window = Read(
      "# A comment.\n"
      "window full panel\n"
      "Top               use=Prefabs/UI/Part\n"
      "Top/NameLabel     fontSize=40 layer=Guide tag=title\n"
      "Select List/box{08..10}   sprite touch drag off\n"
      "tab/{Left,Right}  toggle label group=3\n"
      "tab/Left          mark=tick text=\"two\\nlines # here\"  # but not here\n"
      "tab/Left/tick     sprite\n"
      "tab/Right         mark=\"Top/close btn\" value=1\n"
      "star              sprite ScaleTween from=2,3 duration=5 AlphaTween from=0.5 duration=6\n"
      "star              ScaleTween to=4,4 delay=7\n");
  // The message is put together only if the check fails, so errors[0] isn't read while the list is
  // empty.
  EXPECT_TRUE(errors.empty()) << errors[0];
  const auto* title = window->Find("Top/NameLabel")->Get<Label>();
  EXPECT_EQ(title->Text(), "Name");
  // The included part brings the text, the line after it adds the size: both must be there, since
  // a later line adds to a node and doesn't replace it.
  EXPECT_EQ(title->FontSize(), 40);
  EXPECT_EQ(title->Object()->Layer() + title->Object()->Tag(), "Guidetitle");
  EXPECT_FALSE(window->Find("Top/close btn")->ActiveSelf());
  const SceneObject* list = window->Find("Select List");
  // box{08..10} stands for three nodes, and the leading zero of the first number is kept: box08,
  // box09, box10.
  ASSERT_EQ(list->ChildCount(), 3);
  EXPECT_EQ(list->Child(0)->Name() + list->Child(2)->Name(), "box08box10");
  EXPECT_TRUE(list->Child(1)->Get<Sprite>() && list->Child(1)->Get<BoxArea>() && list->Child(1)->Get<DragRelay>());

  // A setting belongs to the kind before it, also where a later one has it too.
  const auto* size = window->Find("star")->Get<ScaleTween>();
  // The second line for "star" goes on with the ScaleTween of the first: it adds to and delay,
  // while from and duration stay 2,3 and 5. The AlphaTween gets nothing of it, so its delay is
  // still 0.
  const auto* fading = window->Find("star")->Get<AlphaTween>();
  EXPECT_EQ(std::tuple(size->from, size->to, size->duration, size->delay),
            std::tuple(Vec3(2, 3), Vec3(4, 4), 5.f, 7.f));
  EXPECT_EQ(std::tuple(fading->from, fading->to, fading->duration, fading->delay), std::tuple(0.5f, 0.f, 6.f, 0.f));

  // A copy's references lead into the copy.
  const SceneObject* copy = window->Copy();
  // "tick" is named one line before it is written and is found below its toggle, while "Top/close
  // btn" is found from the window. After copying, both must point at the copy's own nodes, or a
  // copied toggle would switch the mark of the original.
  const auto *left = copy->Find("tab/Left")->Get<Toggle>(), *right = copy->Find("tab/Right")->Get<Toggle>();
  EXPECT_EQ(left->mark->Object(), copy->Find("tab/Left/tick"));
  EXPECT_EQ(right->mark->Object(), copy->Find("Top/close btn"));
  EXPECT_TRUE(right->Value() && right->group == 3);
  // A label beside another kind sits in a child named Label. Within quotes, \n becomes a line
  // break and # doesn't begin a comment.
  EXPECT_EQ(copy->Find("tab/Left/Label")->Get<Label>()->Text(), "two\nlines # here");
}

TEST_F(TemplateTest, NodesWithoutAPlaceGetOneByKindAndName) {
  window = Read(
      "window full panel\n"
      "Top           sprite size=720x96\n"
      "caption       label text=Power\n"
      "number        value text=120\n"
      "one           share=state button label\n"
      "two           share=state off button label\n"
      "list          scroll\n"
      "given         sprite at=100,-50 size=40x30\n"
      "Bottom        sprite size=720x120\n");
  const Rect top = BoxOf("Top"), caption = BoxOf("caption"), number = BoxOf("number"), bottom = BoxOf("Bottom");
  // The window reaches from -640 to 640, and the names Top and Bottom alone bring these two to its
  // edges.
  EXPECT_EQ(top.y + top.h, 640);
  EXPECT_EQ(bottom.y, -640);
  EXPECT_EQ(caption.Center().y, number.Center().y);
  EXPECT_LE(caption.x + caption.w, number.x);
  // "two" is off and still has the place it shares with "one", so switching between them moves
  // nothing.
  EXPECT_EQ(BoxOf("one"), BoxOf("two"));
  EXPECT_EQ(BoxOf("one/Label").Center(), BoxOf("one").Center());
  // at= means the middle: 100 - 40 / 2 = 80 and -50 - 30 / 2 = -65.
  EXPECT_EQ(BoxOf("given"), (Rect{80, -65, 40, 30}));
  // A panel's position is its middle, so half the clip's height leads to its edges. Bottom ends at
  // -640 + 120 = -520, and the list must end within 20 of that.
  const Vec2 middle = window->Find("list")->LocalPosition();
  const float high = window->Find("list")->Get<Panel>()->ClipSize().y;
  EXPECT_LE(middle.y + high / 2, BoxOf("one").y);  // the rest is the list's
  EXPECT_NEAR(middle.y - high / 2, bottom.y + bottom.h, 20);
  EXPECT_GT(high, 700);

  window = Read("window popup panel\ntext  label\nbtn  button label\n");
  // No line of the template writes Bg: the popup gets it as its frame, and its height follows from
  // the little it holds.
  const Rect frame = BoxOf("Bg");
  EXPECT_EQ(frame.Center(), Vec2());
  EXPECT_EQ(frame.w, 640);
  EXPECT_LT(frame.h, 400);
  EXPECT_TRUE(window->Find("Bg")->Get<BoxArea>());  // touches end here
  EXPECT_TRUE(errors.empty()) << errors[0];
}

TEST_F(TemplateTest, MistakesAreNamedWithTheirLine) {
  // The faulty line comes after "object", hence the 2 in front of each answer.
  const std::pair<const char*, const char*> cases[] = {
      {"a  sprit", "2: unknown kind sprit"},
      {"a  sprite colour=FFFFFF", "2: nothing here has a setting colour"},
      {"a  sprite color=red", "2: cannot read color=red"},
      {"a  label overflow=cut", "2: cannot read overflow=cut"},
      {"a  toggle mark=nowhere", "2: cannot read mark=nowhere"},
      {"a  use=UI/Nothing", "2: no template UI/Nothing"},
      {"a  label use=../../secret", "2: no template ../../secret"},
  };
  for (auto [line, answer] : cases) {
    errors.clear();
    // A mistake costs its own setting or kind, not the window: Read still has to return one.
    EXPECT_TRUE(Read("object\n" + std::string(line)));
    // Must end the test on failure, since the next line reads errors[0].
    ASSERT_EQ(errors.size(), 1u) << line;
    EXPECT_NE(errors[0].find(std::string("template Window:") + answer), std::string::npos) << errors[0];
  }
}

}  // namespace
}  // namespace KorvGame
