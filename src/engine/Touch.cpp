/*
 * Turns finger, mouse, wheel and key events into calls on the listeners of scene objects. Enabled
 * touch areas stand in one shared list, from which Hit picks the topmost by layer, shape, clipping
 * and depth. Down remembers the pressed object in the touch of that id, Move makes a drag of it
 * once it has gone far enough, and Up and Cancel both finish in End, which sends release, drag end
 * and perhaps a click. A quick second tap over another object stays silent unless it drags.
 * Selection, hover and the last tap are shared by all ids.
 */
#include "engine/Touch.h"

#include <climits>
#include <map>

#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Composer.h"
#include "engine/Gesture.h"
#include "engine/Guard.h"
#include "engine/Widget.h"

namespace KorvGame::Engine {

// ---- areas ----

namespace {

constexpr float kDragStart = 10;  // units a finger may tremble before it drags
constexpr float kSamePlace = 40;  // units between the taps of a double one
constexpr double kDoubleClick = 0.3, kTooltip = 1;

// Plain pointers, held only between Enabled and Disabled; Hit follows each of them without a
// check.
std::vector<TouchArea*> sAreas;
// Entries are never erased and a map doesn't move them, so sCurrent and the references to a touch
// outlast a listener that starts another one.
std::map<int, Touch> sTouches;
Touch* sCurrent = nullptr;
Ref<SceneObject> sSelected, sHovered, sClicked;
double sClickTime = -1, sInputTime = 0;

// The last tap, and whom it was for. The scene is nobody.
struct Tap {
  // Negative: there is no tap to compare with.
  double time = -1;
  Vec2 place;
  Ref<SceneObject> target;
  bool ledOut = false;
} sTap;

}  // namespace

Callbacks<int, int, Vec2> TouchSystem::onSceneTouch;
Callbacks<SceneObject*> TouchSystem::onClicked;

void TouchArea::Enabled() {
  sAreas.push_back(this);
}
void TouchArea::Disabled() {
  std::erase(sAreas, this);
}

Rect BoxArea::Box() const {
  if (followsWidget)
    if (auto* widget = Object()->Get<Widget>()) return widget->LocalRect();
  // From the middle to the lower left corner: center (10, 0) and size 64 x 64 give x = -22, y =
  // -32. Also used when a widget is to be followed but there is none.
  return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}

bool BoxArea::Contains(Vec3 local) const {
  return Box().Contains(local);
}

// Copies the followed rectangle into the area's own fields, so they keep the last one; without a
// widget to follow they get back what they had.
void BoxArea::Follow() {
  const Rect box = Box();
  center = box.Center();
  size = {box.w, box.h};
}

void BoxArea::Enabled() {
  Follow();
  TouchArea::Enabled();
}

void BoxArea::Settings(Fields& fields) {
  fields("center", center)("size", size)("follows", followsWidget);
}

bool RoundArea::Contains(Vec3 local) const {
  return (Vec2(local) - center).Length() <= radius;
}

void RoundArea::Settings(Fields& fields) {
  fields("center", center)("radius", radius);
}

// ---- who lies on top ----

namespace {

struct Found {
  SceneObject* object;
  Panel* panel;
  int depth;

  // With no widget on it or below it, the depth stays INT_MIN: under everything else in the same
  // panel that has a widget.
  explicit Found(SceneObject* o) : object(o), panel(o->GetAbove<Panel>()), depth(INT_MIN) {
    // An area without a widget of its own lies as deep as the lowest widget that it holds.
    if (auto* own = o->Get<Widget>()) {
      depth = own->Depth();
    } else if (const auto held = o->GetAllBelow<Widget>(); !held.empty()) {
      depth = INT_MAX;
      for (Widget* w : held) depth = std::min(depth, w->Depth());
    }
  }
  // Panels decide first, and an object in a panel beats one without. Depth 0 in a panel of depth 2
  // lies above depth 5 in a panel of depth 1. The place in the tree settles what is equal.
  bool Above(const Found& other) const {
    if (panel != other.panel) {
      if (!panel || !other.panel) return panel;
      if (panel->Depth() != other.panel->Depth()) return panel->Depth() > other.panel->Depth();
      return panel->Object()->TreePlace() > other.panel->Object()->TreePlace();
    }
    return depth != other.depth ? depth > other.depth : object->TreePlace() > other.object->TreePlace();
  }
};

// The point is brought into the object's own space, so turned and scaled areas need no care of
// their own. One scaled to no volume has no inverse and holds nothing.
bool Holds(const SceneObject* object, Vec3 world, auto&& contains) {
  const Placement& place = object->World();
  return place.Volume() != 0 && contains(place.Inverse().Apply(world));
}

// What a panel clips away can't be touched.
bool Shown(const SceneObject* object, Vec3 world) {
  // Starts at the object itself: its own panel clips it as well as those above, and a single one
  // that leaves the point out is enough.
  for (const SceneObject* o = object; o; o = o->Parent())
    if (auto* panel = o->Get<Panel>(); panel && panel->Clips())
      if (!Holds(o, world, [&](Vec3 p) { return panel->ClipRect().Contains(p); })) return false;
  return true;
}

std::string_view LayerOf(const SceneObject* object) {
  return object->Layer() == "Default" ? std::string_view("UI") : object->Layer();
}

// All listeners on an object, in their order. Any of them may destroy the object.
template <class F>
void Tell(const Ref<SceneObject>& object, const char* event, F&& call) {
  if (!object) return;
  // A copy, since a listener may change the component list while it is walked. Each one is looked
  // at again just before its turn, so one switched off by an earlier listener is skipped.
  const std::vector<Ref<Component>> now(object->Components().begin(), object->Components().end());
  for (auto& c : now)
    if (c && c->IsEnabled())
      if (auto* listener = dynamic_cast<TouchListener*>(c.Get())) Guarded(event, [&] { call(*listener); });
}

Vec3 World(Vec2 pixels) {
  return Screen::Interface().ToWorld(pixels);
}

// The new object is stored before anyone is told. The second call goes through sHovered, not the
// plain pointer, because the first listeners may have destroyed that object.
void Hover(SceneObject* over) {
  if (sHovered == over) return;
  const Ref<SceneObject> left = std::exchange(sHovered, over);
  Tell(left, "OnHover", [](TouchListener& l) { l.OnHover(false); });
  Tell(sHovered, "OnHover", [](TouchListener& l) { l.OnHover(true); });
}

// Keeps t.over up to date without a drag too, since End compares it with the pressed object to
// decide on a click.
void SetOver(Touch& t, SceneObject* over) {
  if (t.over == over) return;
  const Ref<SceneObject> left = std::exchange(t.over, over), dragged = t.pressed;
  if (!t.dragging || !dragged) return;
  Tell(left, "OnDragOut", [&](TouchListener& l) { l.OnDragOut(dragged.Get()); });
  Tell(t.over, "OnDragOver", [&](TouchListener& l) { l.OnDragOver(dragged.Get()); });
}

void Click(const Ref<SceneObject>& object) {
  const double now = Clock::RealTime();
  const bool twice = sClicked == object && now - sClickTime <= kDoubleClick;
  sClicked = object;
  // A double click uses up both taps: of clicks at 1.0, 1.2 and 1.4 the second is double and the
  // third is single again.
  sClickTime = twice ? -1 : now;
  TouchSystem::Select(object.Get());
  Tell(object, "OnClick", [](TouchListener& l) { l.OnClick(); });
  if (twice) Tell(object, "OnDoubleClick", [](TouchListener& l) { l.OnDoubleClick(); });
  if (object) TouchSystem::onClicked(object.Get());
}

// The second tap of a double one is for whom the first was. What that has opened or uncovered gets none of it; what
// stands beside him does, as long as he is there.
bool IsStray(const Touch& t) {
  if (sTap.time < 0 || Clock::RealTime() - sTap.time > kDoubleClick) return false;
  if ((t.position - sTap.place).Length() > kSamePlace * Screen::UnitPixels()) return false;
  return !sTap.target.SameAs(t.pressed) && !(sTap.target && sTap.target == TouchSystem::Hit(sTap.place));
}

bool LeadsOut(const Ref<SceneObject>& object) {
  const auto* area = object ? object->Get<TouchArea>() : nullptr;
  return area && area->leadsOut;
}

// Pressing anything but the selected object, or nothing at all, takes the selection away; Click
// gives it to the new one.
void Press(const Touch& t) {
  if (!(sSelected == t.pressed)) TouchSystem::Select(nullptr);
  Tell(t.pressed, "OnPress", [](TouchListener& l) { l.OnPress(true); });
}

// isLifted is false when the touch is cancelled or a new Down cuts it off; then there is neither a
// click nor a tap to remember.
void End(Touch& t, bool isLifted) {
  sInputTime = Clock::RealTime();
  const bool mayClick = isLifted && !t.stray;
  if (isLifted && !t.dragging) {
    // A stray tap prolongs the pause, so who hammers on what has opened a window doesn't leave it. Who goes from one
    // way out to the next does.
    if (!t.stray)
      sTap = {sInputTime, t.position, t.pressed, LeadsOut(t.pressed)};
    else if (!sTap.ledOut || !LeadsOut(t.pressed))
      sTap.time = sInputTime, sTap.place = t.position;
  }
  if (t.stray && !t.dragging) t.pressed = nullptr;  // it never heard of the touch
  t.down = false;
  sCurrent = &t;
  // Taken out of the touch before any listener runs; from here on only the local reference names
  // the object.
  const Ref<SceneObject> pressed = std::exchange(t.pressed, nullptr);
  if (std::exchange(t.tooltip, false)) Tell(pressed, "OnTooltip", [](TouchListener& l) { l.OnTooltip(false); });
  Tell(pressed, "OnPress", [](TouchListener& l) { l.OnPress(false); });
  if (t.dragging) {
    if (pressed && t.over && !(t.over == pressed))
      Tell(t.over, "OnDragOut", [&](TouchListener& l) { l.OnDragOut(pressed.Get()); });
    Tell(pressed, "OnDragEnd", [](TouchListener& l) { l.OnDragEnd(); });
    t.dragging = false;
  }
  // A drag alone doesn't prevent the click: it still comes if the finger ends over the pressed
  // object and nobody has cleared t.clicks.
  if (mayClick && t.clicks && pressed && t.over == pressed) Click(pressed);
  if (std::exchange(t.scene, false)) TouchSystem::onSceneTouch(t.id, mayClick ? 2 : 3, t.position);
}

}  // namespace

SceneObject* TouchSystem::Hit(Vec2 position, std::string_view layer) {
  const Vec3 world = World(position);
  // What covers a phone's whole screen covers a wider or longer one too.
  const float unit = 2 * Screen::UnitPixels() / float(Screen::Height());
  // One unit inside the corner of the kUnitsWide x kUnitsHigh area, so that an area ending right
  // at its edge still counts as covering it.
  const Vec3 corner{(kUnitsWide / 2 - 1) * unit, (kUnitsHigh / 2 - 1) * unit};
  const bool isBeyond = (std::abs(world.x) > corner.x || std::abs(world.y) > corner.y) &&
                        Rect{0, 0, float(Screen::Width()), float(Screen::Height())}.Contains(position);
  std::optional<Found> top;
  for (TouchArea* area : sAreas) {
    SceneObject* object = area->Object();
    if (!layer.empty() && LayerOf(object) != layer) continue;
    const auto takes = [&](Vec3 at) {
      return Holds(object, at, [&](Vec3 p) { return area->Contains(p); }) && Shown(object, at);
    };
    // Beyond that area, a point also belongs to whoever holds both opposite corners.
    if (!takes(world) && !(isBeyond && takes({-corner.x, -corner.y}) && takes(corner))) continue;
    if (const Found found(object); !top || found.Above(*top)) top = found;
  }
  return top ? top->object : nullptr;
}

// An object on "Guide" makes this false, yet Down still presses it; that is how such a touch
// reaches both. Areas on layers other than these two don't keep a touch from the scene either.
bool TouchSystem::OverInterface(Vec2 position) {
  return !Hit(position, "Guide") && Hit(position, "UI");
}

// ---- a finger ----

void TouchSystem::Down(int id, Vec2 position) {
  Touch& t = sTouches[id];
  // A second Down without an Up ends the earlier touch as cancelled, before its record is
  // overwritten.
  if (t.down) End(t, false);
  t = Touch{.id = id, .position = position, .start = position, .worldPosition = World(position)};
  t.down = true;
  t.since = Clock::RealTime();
  t.pressed = t.over = Hit(position);
  t.scene = !OverInterface(position);
  sCurrent = &t;
  // Needs t.pressed, and must be known before Press, which a stray touch skips until it drags.
  t.stray = IsStray(t);
  if (!t.stray) Press(t);
  if (t.scene) onSceneTouch(id, 0, position);
}

void TouchSystem::Move(int id, Vec2 position) {
  Touch& t = sTouches[id];
  t.id = id;
  t.delta = position - t.position;
  t.position = position;
  t.worldPosition = World(position);
  sCurrent = &t;
  // No finger is down: a mouse passing over, which only hovers.
  if (!t.down) return Hover(Hit(position));
  t.total = position - t.start;
  const float unit = Screen::UnitPixels(), length = t.total.Length();
  Vec2 way = t.delta;
  if (!t.dragging && length > kDragStart * unit) {
    t.dragging = true;
    // Takes off the threshold so that the drag doesn't jump: at 2 pixels a unit, a first way of 50
    // pixels leaves 30, and OnDrag gets 15 units.
    way = t.total * (1 - kDragStart * unit / length);
    if (t.stray) Press(t);  // no tap, after all
    Tell(t.pressed, "OnDragStart", [](TouchListener& l) { l.OnDragStart(); });
  }
  SetOver(t, Hit(position));
  if (t.dragging) {
    // Subtracting the world place of pixel (0, 0) makes a distance out of a point.
    t.worldDelta = World(way) - World({});
    Tell(t.pressed, "OnDrag", [&](TouchListener& l) { l.OnDrag(way / unit); });
  }
  if (t.scene) onSceneTouch(id, 1, position);
}

void TouchSystem::Up(int id, Vec2 position) {
  Touch& t = sTouches[id];
  if (!t.down) return;
  // A release at a new place is a move first, so the last stretch can still become a drag.
  if (!(position == t.position)) Move(id, position);
  SetOver(t, Hit(position));  // what lay there may have moved or gone meanwhile
  End(t, true);
}

void TouchSystem::Cancel(int id) {
  if (Touch& t = sTouches[id]; t.down) End(t, false);
}

void TouchSystem::Updated() {
  for (auto& [id, t] : sTouches) {
    if (!t.down || t.dragging || t.tooltip || t.stray || Clock::RealTime() - t.since < kTooltip) continue;
    // Set before the call, so it shows once per touch; End takes it back.
    t.tooltip = true;
    Tell(t.pressed, "OnTooltip", [](TouchListener& l) { l.OnTooltip(true); });
  }
}

// ---- wheel and keys ----

void TouchSystem::Wheel(Vec2 position, float steps) {
  if (!OverInterface(position)) Gestures::Wheel(position, steps);
  Tell(Hit(position), "OnScroll", [&](TouchListener& l) { l.OnScroll(steps); });
}

void TouchSystem::Type(std::string_view text) {
  sInputTime = Clock::RealTime();
  Tell(sSelected, "OnType", [&](TouchListener& l) { l.OnType(text); });
}

void TouchSystem::Key(std::string_view key) {
  sInputTime = Clock::RealTime();
  Tell(sSelected, "OnKey", [&](TouchListener& l) { l.OnKey(key); });
}

// Looks the id up without creating an entry for it.
bool TouchSystem::IsDown(int id) {
  const auto it = sTouches.find(id);
  return it != sTouches.end() && it->second.down;
}

double TouchSystem::LastInput() {
  const bool any = std::any_of(sTouches.begin(), sTouches.end(), [](auto& touch) { return touch.second.down; });
  return any ? Clock::RealTime() : sInputTime;
}

Touch* TouchSystem::Current() {
  return sCurrent;
}
SceneObject* TouchSystem::Selected() {
  return sSelected.Get();
}

// As with hovering, the new selection is stored first, so a listener that asks for it while losing
// it sees the new one.
void TouchSystem::Select(SceneObject* object) {
  if (sSelected == object) return;
  const Ref<SceneObject> left = std::exchange(sSelected, object);
  Tell(left, "OnSelect", [](TouchListener& l) { l.OnSelect(false); });
  Tell(sSelected, "OnSelect", [](TouchListener& l) { l.OnSelect(true); });
}

namespace {
// Runs when the program starts and hooks the tooltips into the app's input step. Opening forgets
// the last tap, so it can't make the first one afterwards stray.
const bool kJoined = (App::Get().onInput.Add(&TouchSystem::Updated),
                      App::Get().onOpen.Add([](const AppOptions&) { sInputTime = 0, sTap = {}; }), true);
}  // namespace

}  // namespace KorvGame::Engine
