/*
 * Reads the open windows as their labels stand on the screen and finds places to tap. OpenWindows
 * sorts what lies under "UI Root" by depth, and WindowsInSight drops what a full window covers.
 * VisibleLabels feeds both FaultsOf, which looks for texts that are wrong, and WordsIn, which puts
 * the texts into lines. MiddleOf turns an object into a place in pixels; ButtonOf asks
 * TouchSystem::Hit whether a tap there reaches the button, and the searches for a way out build on
 * it.
 */
#include "app/Inspection.h"

#include <re2/re2.h>

#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Touch.h"
#include "engine/World.h"
#include "state/UserDataMgr.h"
#include "ui/UIBase.h"
#include "ui/UITransEvent.h"
#include "util/Format.h"

namespace KorvGame {

using Engine::Screen;

namespace {

// "Union_Notice_War" and "GuildNameExceeds" are no words of any language.
bool ShowsKey(std::string text) {
  // Three shapes count as a key: an underscore before a letter, a capitalised word with an
  // underscore and a digit as in "Title_3", and a capital after two small letters inside a word.
  // "McKay" passes, since just one small letter stands before its second capital.
  static const RE2 key(R"([A-Za-z]\w*_[A-Za-z]|\b[A-Z]+[a-z]+_\d|\b[A-Za-z]*[a-z]{2}[A-Z][a-z])");
  // A player's name may look like a key itself. It is quoted, because signs in it would otherwise
  // be read as part of a pattern.
  if (const std::string& own = UserDataMgr::Instance()->UserName(); !own.empty())
    RE2::GlobalReplace(&text, RE2::QuoteMeta(own), "");
  // "AldricLv.5" would match as a key by its "icLv"; with the space it becomes "Aldric 5".
  RE2::GlobalReplace(&text, R"(Lv\.)", " ");  // reports put it right behind a name
  return RE2::PartialMatch(text, key);
}

// The first fault found is the one told, so a label that is both unfilled and cut off counts as
// unfilled.
const char* FaultOf(Label* label) {
  static const RE2 gap(R"(\{\d+(:\w+)?\})");
  const std::string text = StripMarkup(label->Text());
  for (SceneObject* node = label->Object(); node; node = node->Parent())
    if (node->Get<Input>()) return nullptr;  // the player may type what he likes
  if (text == "Label") return "was never filled";
  if (RE2::PartialMatch(text, gap)) return "has an unfilled gap";
  if (ShowsKey(text)) return "shows a language key";
  return label->IsCutOff() ? "is cut off" : nullptr;
}

}  // namespace

std::vector<Label*> VisibleLabels(SceneObject* window) {
  std::vector<Label*> labels = window->GetAllBelow<Label>();
  std::erase_if(labels, [](Label* label) {
    return !label->IsEnabled() || !label->Object()->ActiveInHierarchy() || label->Text().empty();
  });
  return labels;
}

std::string PlaceOf(const SceneObject* node) {
  // "UI Root/Bag/Close" gives "Bag/Close". Without a slash, find gives npos, and npos + 1 is 0, so
  // the whole path stays.
  const std::string path = node->FullPath();
  return path.substr(path.find('/') + 1);
}

std::vector<std::string> FaultsOf(SceneObject* window) {
  std::vector<std::string> faults;
  for (Label* label : VisibleLabels(window))
    if (const char* fault = FaultOf(label))
      faults.push_back(PlaceOf(label->Object()) + " " + fault + ": \"" + StripMarkup(label->Text()) + "\"");
  return faults;
}

std::vector<SceneObject*> OpenWindows() {
  std::vector<std::pair<int, SceneObject*>> found;
  if (SceneObject* root = World::Find("UI Root"))
    for (SceneObject* child : root->Children())
      if (auto* panel = child->Get<Panel>(); panel && child->ActiveInHierarchy())
        found.push_back({panel->Depth(), child});
  // Stable, so that panels of equal depth keep the order of the children.
  std::stable_sort(found.begin(), found.end(), [](auto& a, auto& b) { return a.first < b.first; });
  std::vector<SceneObject*> windows;
  for (auto& [depth, window] : found) windows.push_back(window);
  return windows;
}

// Tries the visible part of a scroll view, then a touch box, then a widget, and falls back on the
// object's own position.
Vec2 MiddleOf(SceneObject* target) {
  Vec3 middle = target->Position();
  if (auto* view = target->Get<ScrollView>(); view && view->GetPanel())  // its first row may be far away
    middle = target->ToWorld(view->GetPanel()->ClipRect().Center());
  else if (auto* area = target->GetBelow<BoxArea>())
    middle = area->Object()->ToWorld(area->center);
  else if (auto* widget = target->GetBelow<Widget>())
    middle = widget->WorldCenter();
  return Screen::Interface().ToScreen(middle);
}

// The pattern may match any part of the name. A button whose middle is covered by something else
// is passed over, and the search goes on with the next.
std::optional<Vec2> ButtonOf(SceneObject* window, const char* pattern) {
  for (TouchArea* area : window->GetAllBelow<TouchArea>())
    if (SceneObject* node = area->Object();
        RE2::PartialMatch(node->Name(), pattern) && TouchSystem::Hit(MiddleOf(node)) == node)
      return MiddleOf(node);
  return {};
}

std::optional<Vec2> LeavingButtonOf(SceneObject* window) {
  const auto back = ButtonOf(window, "(?i)(back|return)_?(button|btn)|btn_?back");
  return back ? back : ButtonOf(window, "(?i)close");
}

std::optional<Vec2> WayOutOf(SceneObject* window) {
  if (const auto button = LeavingButtonOf(window)) return button;
  std::optional<Vec2> edge;
  // Tries three spots near the right edge. On a screen of 1080x2400 they lie at x 1069 and at
  // heights 48, 2352 and 1200. A spot that hits a UITransEvent wins at once; otherwise the first
  // that hit the window is kept.
  for (const float height : {0.02f, 0.98f, 0.5f}) {
    const Vec2 place{float(Screen::Width()) * 0.99f, float(Screen::Height()) * height};
    const SceneObject* hit = TouchSystem::Hit(place);
    if (!hit || !hit->IsBelow(window)) continue;
    if (hit->Get<UITransEvent>()) return place;  // elsewhere a tap does nothing
    edge = edge.value_or(place);
  }
  return edge;
}

std::vector<SceneObject*> WindowsInSight() {
  std::vector<SceneObject*> seen;
  for (SceneObject* window : OpenWindows()) {
    // A full window clears what was drawn before it and is then added itself. A window without a
    // UIBase covers nothing.
    if (auto* base = window->Get<UIBase>(); base && base->mUIType == UIType::Full) seen.clear();
    seen.push_back(window);
  }
  return seen;
}

static std::string Kind(const SceneObject* node) {
  const std::string& name = node->Name();
  // "Item12" gives "Item". A name of digits alone gives an empty kind, so rows named "1" and "2"
  // still belong together.
  return name.substr(0, name.find_last_not_of("0123456789") + 1);
}

// The row of a list that holds it: those have one name, but for a number. Or else itself.
static const SceneObject* RowOf(const SceneObject* label, const SceneObject* window) {
  // Begins at the parent, so two labels side by side don't make rows of themselves. The nearest
  // object with a sibling of its kind wins, which in nested lists is the inner row.
  for (const SceneObject* node = label->Parent(); node != window; node = node->Parent())
    if (std::ranges::count(node->Parent()->Children(), Kind(node), Kind) > 1) return node;
  return label;
}

// To whole minutes, so that a moment more or less doesn't show.
static void RoundClocks(std::string& text) {
  static const RE2 kClock(R"((\d+):(\d\d):(\d\d))");
  for (int hours, minutes, seconds; RE2::PartialMatch(text, kClock, &hours, &minutes, &seconds);) {
    // "0:59:45" gives 59 + 0 + 75 / 60 = 60 minutes, written as "1:00". The result has one colon
    // less, so the loop comes to an end.
    minutes += hours * 60 + (seconds + 30) / 60;
    RE2::Replace(&text, kClock, Format("{0}:{1:D2}", minutes / 60, minutes % 60));
  }
}

std::string WordsIn(SceneObject* window) {
  std::vector<std::tuple<int, int, std::string>> texts;  // by their places: from the top, from the left
  const SceneObject* last = nullptr;
  for (Label* label : VisibleLabels(window)) {
    std::string text = StripMarkup(label->Text());
    std::ranges::replace(text, '\n', '/');
    RoundClocks(text);
    if (auto* area = label->Object()->GetAbove<TouchArea>(); area && !area->IsEnabled()) text = "(" + text + ")";
    const SceneObject* row = RowOf(label->Object(), window);
    const Vec2 place = Screen::Interface().ToScreen(label->WorldCenter());
    // Joins only labels that follow each other in the same row; the line keeps the place of the
    // row's first label.
    if (row == last)
      std::get<2>(texts.back()) += " | " + text;
    else
      texts.emplace_back(-place.y, place.x, text);
    last = row;
  }
  std::ranges::sort(texts);
  std::string words;
  for (size_t i = 0; i < texts.size(); ++i) {
    const auto& [height, side, text] = texts[i];
    words += (!i ? "    " : height == std::get<0>(texts[i - 1]) ? " | " : "\n    ") + text;
  }
  return words.empty() ? words : words + '\n';
}

}  // namespace KorvGame
