#pragma once
// Who gets a touch. A touch area is a collider of its own, apart from the widget beside it: the area with the highest
// panel, then the highest widget takes the touch; one that is switched off lets it fall through.

#include <string>
#include <string_view>

#include "engine/SceneObject.h"

namespace KorvGame::Engine {

class TouchArea : public Component {
 public:
  virtual bool Contains(Vec3 local) const = 0;
  bool followsWidget = false;  // takes the size and place of the widget beside it
  bool leadsOut = false;       // of quick taps, each second one counts: who hammers there leaves window after window
  void Enabled() override;
  void Disabled() override;
};

class BoxArea : public TouchArea {
 public:
  Vec2 center, size{64, 64};
  bool Contains(Vec3 local) const override;
  Rect Box() const;
  void Follow();  // takes the widget's rectangle, when it follows one
  void Enabled() override;
  void Settings(Fields& fields) override;  // center, size, follows
  void SettingsChanged() override { Follow(); }
};

class RoundArea : public TouchArea {
 public:
  Vec2 center;
  float radius = 32;
  bool Contains(Vec3 local) const override;
  void Settings(Fields& fields) override;
};

// Components that want to hear of touches derive from this as well; all of them on the touched object are told, in
// their order. The object that was pressed keeps the drag and the release.
class TouchListener {
 public:
  virtual ~TouchListener() = default;
  virtual void OnHover(bool over) {}
  virtual void OnPress(bool down) {}
  virtual void OnSelect(bool selected) {}
  virtual void OnClick() {}  // released over the object that was pressed, unless the drag scrolled something
  virtual void OnDoubleClick() {}
  virtual void OnDragStart() {}
  virtual void OnDrag(Vec2 delta) {}  // units
  virtual void OnDragEnd() {}
  virtual void OnDragOver(SceneObject* dragged) {}
  virtual void OnDragOut(SceneObject* dragged) {}
  virtual void OnTooltip(bool show) {}
  virtual void OnScroll(float steps) {}
  virtual void OnType(std::string_view text) {}  // typed letters, while selected
  virtual void OnKey(std::string_view key) {}    // "Backspace", "Enter", "Left" ..., while selected
};

struct Touch {
  int id = 0;            // 0 the first finger or the mouse
  Vec2 position, start;  // screen pixels from the lower left corner
  Vec2 delta, total;     // since the last event, and since the touch began
  Vec3 worldPosition;    // on the interface
  Vec3 worldDelta;       // of this drag event; the first one leaves out the way that made it a drag
  Ref<SceneObject> pressed, over;
  bool down = false, dragging = false;
  bool clicks = true;    // a scrolling drag clears it
  bool scene = false;    // nothing of the interface lay under it when it began
  bool tooltip = false;  // held long enough to show one
  bool stray = false;    // the second tap of a double one, over somebody else: only a drag of it reaches him
  double since = 0;      // real time when it began
};

class TouchSystem {
 public:
  // Screen pixels, y up. The finger's phases come in order; the driver and the window both call these.
  static void Down(int id, Vec2 position);
  static void Move(int id, Vec2 position);
  static void Up(int id, Vec2 position);
  static void Cancel(int id);
  static void Wheel(Vec2 position, float steps);
  static void Type(std::string_view text);
  static void Key(std::string_view key);

  static bool IsDown(int id);
  static double LastInput();  // real time of the last touch or key; now while a finger is down
  static Touch* Current();    // while an event is being delivered, and the last one after it
  // What a touch there would reach; on one layer only when named. Objects that were given no layer count as "UI".
  static SceneObject* Hit(Vec2 position, std::string_view layer = {});
  static SceneObject* Selected();
  static void Select(SceneObject* object);
  // Such a touch doesn't reach the scene. One on the layer "Guide" reaches both.
  static bool OverInterface(Vec2 position);
  // Touches that no interface took, for the scene's gestures: id, phase 0 down 1 move 2 up 3 cancel, position.
  static Callbacks<int, int, Vec2> onSceneTouch;
  // Every click on the interface, after its listeners.
  static Callbacks<SceneObject*> onClicked;
  static void Updated();  // tooltips; once a frame
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::BoxArea;
using Engine::RoundArea;
using Engine::Touch;
using Engine::TouchArea;
using Engine::TouchListener;
using Engine::TouchSystem;
}  // namespace KorvGame
