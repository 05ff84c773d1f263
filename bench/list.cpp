// What a frame costs while a finger drags a long list, or a swipe carries it on: rows are filled anew all the time.

#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Template.h"
#include "ui/LoopTool.h"

using namespace KorvGame;

namespace {

// Fills a row from its index alone and sets all three parts each time, so a row that is used again
// keeps nothing of its former member. Index 12 gives "Member 12", "12000" and "head3".
class MemberRow : public LoopItem {
 public:
  void InitView(int index) override {
    const std::string number = std::to_string(index);
    Trans()["name"].SetText("Member " + number);
    Trans()["power"].SetText(number + "000");
    Trans()["icon"].SetSpriteName("head" + std::to_string(index % 9));
  }
};
// The template below names this class in the line of its row.
KORV_COMPONENT(MemberRow)

void ScrollRows(benchmark::State& state) {
  App::Get().Close();
  App::Get().Open({.headless = true, .manualClock = true});
  SceneObject* root = SceneObject::New("UI Root");
  // Makes 1280 units of the window 2 units of the scene.
  root->SetLocalScale(Vec3(1, 1, 1) * (2 / 1280.f));
  root->Add<Panel>();
  SceneObject* window = Template::Parse("Window",
                                        "object\n"
                                        "view                 scroll size=700x1000 at=0,0\n"
                                        "view/rows            LoopTool gap=8\n"
                                        "view/rows/row        sprite touch drag size=680x90 MemberRow\n"
                                        "view/rows/row/icon   sprite size=72x72 at=-290,0\n"
                                        "view/rows/row/name   label size=260x40 at=-100,0\n"
                                        "view/rows/row/power  label size=160x40 at=120,0\n"
                                        "view/rows/row/btn    button sprite=BlueButton label size=110x60 at=270,0\n")
                            ->Copy(root);
  auto* view = window->Find("view")->Get<ScrollView>();
  // A row takes 90 + 8 = 98 units, so about ten fit into the view of 1000. Even at 90 units a
  // frame, 1,000 frames pass some 918 rows, far from the end of the 10,000.
  window->Find("view/rows")->Get<LoopTool>()->Init(10000);
  App::Get().Advance(0.5);
  const float units = float(state.range(0));
  for (auto _ : state) {
    view->MoveRelative({0, units});
    App::Get().Advance(1 / 60.);
  }
}

}  // namespace

// The argument is units a frame: 0 rests, 10 brings a new row about every tenth frame, 90 one in
// nearly every frame.
BENCHMARK(ScrollRows)->Arg(0)->Arg(10)->Arg(90)->Iterations(1000)->Unit(benchmark::kMicrosecond);
