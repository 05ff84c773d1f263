// Places for nodes that nobody placed. Runs once, when a template is read.

#include <algorithm>
#include <cctype>

#include "engine/Canvas.h"
#include "engine/Composer.h"
#include "engine/TemplateNode.h"

namespace KorvGame::Engine {
namespace {

// In layout units. kPopupWidth is also the most that a root without full, window or popup may ask
// for, and kTouch the side of a bare toggle or touch area.
constexpr float kGap = 16, kPopupWidth = 640, kTouch = 64;

std::string Lower(std::string_view s) {
  std::string out(s);
  for (char& c : out) c = char(std::tolower((unsigned char)c));
  return out;
}
// Compares whole names after lowering them, so the words handed in must be in lower case
// themselves.
bool Named(const TemplateNode& n, std::initializer_list<const char*> words) {
  const std::string name = Lower(n.name);
  return std::any_of(words.begin(), words.end(), [&](const char* w) { return name == w; });
}

bool IsTappable(const TemplateNode& n) {
  return n.Has("button") || n.Has("toggle") || n.Has("touch") || n.Has("slider") || n.Has("input");
}
// What fills covers its parent's box and stays out of the flow. The word "fill" wins over all
// else, and a label or button never fills by its name alone. A name that merely ends in "bg"
// counts only without children, so "ItemBg" with a child stands in the flow.
bool Fills(const TemplateNode& n) {
  if (n.Has("fill")) return true;
  if (n.Has("label") || n.Has("button")) return false;
  return Named(n, {"bg", "mask", "background", "back", "bgspr", "bgtex", "frame", "popupframebg", "block"}) ||
         (Lower(n.name).ends_with("bg") && n.children.empty());
}
bool Grows(const TemplateNode& n) {
  return n.Has("scroll") || n.Has("grow");
}
bool IsStrip(const TemplateNode& n, bool top) {
  return top ? Named(n, {"top", "popuptop", "containertop", "titlebar"}) && !n.Has("label")
             : Named(n, {"bottom", "containerbottom", "down", "foot"}) && !n.Has("label");
}
// Up to two children still leave an icon; with three or more the node is laid out as a container.
bool IsPicture(const TemplateNode& n) {
  return (n.Has("sprite") || n.Has("texture") || n.Has("UIShaderSprite")) && !IsTappable(n) && n.children.size() < 3;
}

// Declared ahead because Measure and Lines call each other: a container's size comes from its
// lines, and those from its children's sizes.
Vec2 Measure(TemplateNode& n, float width);

struct Line {
  std::vector<TemplateNode*> items;
  float width = 0, height = 0;
  float least = 0;  // width that it can't do without: texts take what others leave
  bool grows = false;
};

// Children that stand in the flow: not placed, not filling, one for each shared place.
std::vector<TemplateNode*> Flow(TemplateNode& n) {
  std::vector<TemplateNode*> flow;
  std::vector<std::string> shared;
  for (auto& child : n.children) {
    if (child->at || child->loose || Fills(*child)) continue;
    // The first child of a shared name stands for the rest; PlaceLine later puts the others where
    // it went.
    if (!child->share.empty()) {
      if (std::find(shared.begin(), shared.end(), child->share) != shared.end()) continue;
      shared.push_back(child->share);
    }
    flow.push_back(child.get());
  }
  return flow;
}

// Side by side: an icon and its text, buttons, toggles, icons. Everything else gets a line of its own.
bool SharesLine(const TemplateNode& before, const TemplateNode& next) {
  // The order matters: a text may follow a picture on its line, but a picture after a text starts
  // a new one. "line" on the later node forces a new line even between buttons.
  if (IsStrip(next, true) || IsStrip(next, false) || Grows(next) || Grows(before) || next.Has("line")) return false;
  if (IsPicture(before) && (next.Has("label") || IsPicture(next))) return true;
  if (before.Has("label") && next.Has("value")) return true;
  const bool press =
      IsTappable(before) && IsTappable(next) && !next.Has("input") && !next.Has("slider") && !before.Has("slider");
  return press || (before.Has("input") && next.Has("button"));
}

// Fills lines greedily in the children's order and leaves each item's wished size in its box,
// where PlaceLine reads it. Measuring for another width overwrites those boxes, so Place calls
// this again with the final one.
std::vector<Line> Lines(TemplateNode& n, float width) {
  std::vector<Line> lines;
  for (TemplateNode* item : Flow(n)) {
    const Vec2 size = Measure(*item, width);
    // A label asks for the whole width, so it would never fit beside anything. Counting at most
    // 120 for it lets an icon of 72 and a label share a width of 300: 72 + 16 + 120 = 208.
    const float least = item->Has("label") && !item->size ? std::min(size.x, 120.f) : size.x;
    // "across" waives the question of which kinds suit each other, but not that of room. The first
    // item gets a line even if it is too wide.
    const bool joins = !lines.empty() && (n.across || SharesLine(*lines.back().items.back(), *item)) &&
                       lines.back().least + kGap + least <= width;
    if (!joins) lines.emplace_back();
    Line& line = lines.back();
    line.width += (line.items.empty() ? 0 : kGap) + size.x;
    line.least += (line.items.empty() ? 0 : kGap) + least;
    line.height = std::max(line.height, size.y);
    line.grows |= Grows(*item);
    line.items.push_back(item);
    item->box = size;
  }
  return lines;
}

// The size a node would like, at most that wide.
Vec2 Measure(TemplateNode& n, float width) {
  // A given size is final, even beyond the width. The kinds below are asked in order, so a button
  // that is also a label is measured as a button.
  if (n.size) return *n.size;
  const auto* font = n.Setting("fontSize");
  const float letters = font ? std::strtof(font->c_str(), nullptr) : 24;
  if (n.Has("button")) {
    bool text = n.Has("label");
    for (auto& c : n.children) text |= c->Has("label");
    return text ? Vec2{std::min(width, 240.f), 76} : Vec2{80, 80};
  }
  if (n.Has("toggle"))
    return n.children.empty() && !n.Has("label") ? Vec2{kTouch, kTouch} : Vec2{std::min(width, 200.f), 68};
  if (n.Has("input")) return {std::min(width, 440.f), 68};
  if (n.Has("slider")) return {std::min(width, 480.f), 28};
  if (n.Has("progress")) return {width, 32};
  if (n.Has("scroll")) return {width, 360};
  if (n.Has("label")) return {n.Has("value") ? 160 : width, letters * 1.5f};
  // Here the name comes before the kind: "line" in it makes a thin rule, even of a texture. A leaf
  // without any words takes no room itself.
  if (n.children.empty()) {
    if (Lower(n.name).find("line") != std::string::npos) return {width, 4};
    if (n.Has("texture")) return {std::min(width, 240.f), std::min(width, 240.f)};
    if (n.Has("touch")) return {kTouch, kTouch};
    if (n.words.empty()) return {0, 0};
    return {72, 72};
  }
  // Pictures and filling nodes keep a gap free at both sides, so their lines must be measured for
  // the narrower width.
  const float inner = width - (IsPicture(n) || Fills(n) ? 2 * kGap : 0);
  Vec2 sum;
  for (const Line& line : Lines(n, inner)) {
    sum.x = std::max(sum.x, line.width);
    // A gap of -1 means that none was given, while 0 really sets lines edge to edge. Lines of 72
    // and 68 with the usual gap make 72 + 16 + 68 = 156.
    sum.y += (sum.y > 0 ? (n.gap >= 0 ? n.gap : kGap) : 0) + line.height;
  }
  sum.x = std::min(width, std::max(sum.x, 72.f));
  return {sum.x, std::max(sum.y, 40.f)};
}

void Place(TemplateNode& n, Vec2 box);

// What a popup's own title takes of its frame.
float TitleHeight(TemplateNode& n) {
  // Counts only for a root with both nodes in place; any node further down gets 0.
  TemplateNode* frame = n.parent ? nullptr : n.Child("PopUpFrame", false);
  return frame && frame->Child("PopUpTop", false) ? 88 : 0;
}

// Given place and size win over what the caller worked out, so callers need not ask for them
// first. Place then goes on to the children, which makes the layout run down the tree.
void Put(TemplateNode& n, Vec2 place, Vec2 box) {
  n.place = n.at ? Vec2(*n.at) : place;
  Place(n, n.size.value_or(box));
}

// Children of a button or toggle: texts over all of it, or beside an icon.
void PlaceInside(TemplateNode& n, Vec2 box) {
  // Only a picture together with a text splits the box. Either of them alone is centred in it.
  const bool icon =
      std::any_of(n.children.begin(), n.children.end(), [](auto& c) { return IsPicture(*c) && !Fills(*c); }) &&
      std::any_of(n.children.begin(), n.children.end(), [](auto& c) { return c->Has("label"); });
  // A box of 240 by 76 gives an icon of 56 with its centre at -120 + 12 + 28 = -80, so it ends at
  // -52. The text is 240 - 20 - 60 = 160 wide around 28 and begins at that same -52.
  const float side = std::min(box.y - 16, 56.f);
  for (auto& c : n.children) {
    if (Fills(*c) || c->loose || c->at)
      Put(*c, {}, c->size.value_or(box));
    else if (c->Has("label"))
      Put(*c, {icon ? side / 2 : 0, 0},
          {box.x - 20 - (icon ? side + 4 : 0), std::min(box.y, c->size ? c->size->y : box.y - 12)});
    else
      Put(*c, {icon ? -box.x / 2 + 12 + side / 2 : 0, 0}, icon ? Vec2{side, side} : Vec2{box.x - 16, box.y - 16});
  }
}

// A list begins at the top of its view.
void PlaceInView(TemplateNode& n, Vec2 box) {
  for (auto& c : n.children) {
    const auto number = [&c](const char* key, float fallback) {
      const auto* value = c->Setting(key);
      return value ? std::strtof(value->c_str(), nullptr) : fallback;
    };
    if (c->Has("grid")) {
      // At least one cell a line, since 0 would push the start to the wrong side of the middle.
      const float perLine = std::max(1.f, number("perLine", 1));
      // The grid's origin is the centre of its first cell. With 3 a line, cells of 100 by 100 and
      // a view 360 high, that is x = -100 and y = 130.
      Put(*c, {-(perLine - 1) / 2 * number("cellWidth", 100), (box.y - number("cellHeight", 100)) / 2}, {});
    } else {
      const Vec2 size = Measure(*c, box.x);
      // A table has its origin on the view's upper edge. Anything else is placed by its centre,
      // half its own height below that edge.
      Put(*c, {0, c->Has("table") ? box.y / 2 : (box.y - size.y) / 2}, size);
    }
  }
}

// How the lines of a node share its height.
struct Stack {
  float gap, shrink = 1;  // between two lines; of each line's height
  float top;              // where the first line begins
  float free = 0;         // stays empty above a full window's bottom strip
};

// What grows takes what is left; without room for all, first the gaps get smaller and then the lines.
Stack StackUp(std::vector<Line>& lines, float gap, float height) {
  // Needs at least one line, which Place makes sure of. Besides the result it changes the heights
  // of growing lines in place, and PlaceLine counts on that.
  Stack stack{.gap = gap};
  const size_t gaps = lines.size() - 1;
  float need = 0;
  int growing = 0;
  for (const Line& line : lines) need += line.height, growing += line.grows;
  const float rest = height - need - gap * gaps;
  // Growing lines share the rest equally and may also lose by it, though not below 80. In a height
  // of 600, lines of 76 and 360 with a gap of 16 leave 148, so a growing second line gets 508.
  if (growing && rest != 0)
    for (Line& line : lines)
      if (line.grows) line.height = std::max(80.f, line.height + rest / growing);
  if (!growing && rest < 0) {
    // Three lines of 100 in a height of 300 with gaps of 16 are 32 over. The gaps would fall to 0
    // and are held at 2, then the lines shrink to 296 / 300 of their height. Below 0.4 nothing
    // shrinks, and the lines run over the lower edge.
    stack.gap = std::max(2.f, gap + rest / std::max<size_t>(1, gaps));
    stack.shrink = std::clamp((height - stack.gap * gaps) / std::max(1.f, need), 0.4f, 1.f);
  }
  const bool strips = IsStrip(*lines.front().items[0], true) || IsStrip(*lines.back().items[0], false);
  float total = stack.gap * gaps;
  for (const Line& line : lines) total += line.height * stack.shrink;
  // With a strip or something that grows the lines begin at the upper edge. Otherwise the stack is
  // centred, but never starts above that edge, so that what is too long runs out below.
  stack.top = strips || growing ? height / 2 : std::min(height / 2, total / 2);
  if (strips && !growing) stack.free = std::max(0.f, height - total);
  return stack;
}

// Side by side around the middle, from that height down. A text takes what the others leave.
void PlaceLine(TemplateNode& n, const Line& line, float width, float y, float height, float shrink) {
  // Such texts have no width of their own worth keeping; Measure gave them the whole line.
  const auto stretches = [](const TemplateNode& item) { return item.Has("label") && !item.size && !item.Has("value"); };
  float fixed = 0;
  int texts = 0;
  for (const TemplateNode* item : line.items)
    if (stretches(*item))
      ++texts;
    else
      fixed += item->box.x;
  fixed += kGap * (line.items.size() - 1);
  // An icon of 72 and a text in a width of 608: 72 + 16 are fixed, the text gets 520, and the line
  // starts at -304. Several texts share the rest equally, each with at least 60.
  const float text = texts ? std::max(60.f, (width - fixed) / texts) : 0;
  float x = -(fixed + text * texts) / 2;
  for (TemplateNode* item : line.items) {
    Vec2 size = item->box;
    if (stretches(*item)) size.x = text;
    if (IsStrip(*item, true) || IsStrip(*item, false) || Grows(*item)) size.x = width;
    // Only an item alone on its line shrinks with it. Neighbours keep their height and are centred
    // on the line.
    if (Grows(*item) || line.items.size() == 1) size.y = Grows(*item) ? height : size.y * shrink;
    const Vec2 place{size.x == width ? 0 : x + size.x / 2, y - height / 2};
    Put(*item, place, size);
    // The others of the shared name were left out of the flow, so nothing else would place them.
    // They take the same centre but keep a size of their own.
    if (!item->share.empty())
      for (auto& other : n.children)
        if (other.get() != item && other->share == item->share && !other->at)
          Put(*other, place, other->size.value_or(size));
    x += size.x + kGap;
  }
}

void Place(TemplateNode& n, Vec2 box) {
  n.box = box;
  if (n.children.empty()) return;
  if (n.Has("button") || n.Has("toggle") || n.Has("input") || n.Has("slider") || n.Has("progress"))
    return PlaceInside(n, box);
  if (n.Has("scroll")) return PlaceInView(n, box);

  // Nodes outside the flow stand on the parent's centre unless they have a place. This comes
  // before the title is taken off, so backgrounds reach behind it.
  for (auto& c : n.children)
    if (Fills(*c) || c->at || c->loose) Put(*c, {}, c->size.value_or(Fills(*c) ? box : Measure(*c, box.x)));

  const float title = TitleHeight(n);
  box.y -= title;
  // Only boxes wider than 300 can spare the margin, and only where a root, a picture or a
  // background shows an edge.
  const bool padded = box.x > 300 && (!n.parent || IsPicture(n) || Fills(n) || n.Has("sprite"));
  const float width = box.x - (padded ? 2 * kGap : 0);
  auto lines = Lines(n, width);
  if (lines.empty()) return;

  const Stack stack = StackUp(lines, n.gap >= 0 ? n.gap : kGap, box.y);
  // y is the upper edge of the next line. The room left under a title has its middle half a title
  // lower, 44 for one of 88.
  float y = stack.top - title / 2;
  for (const Line& line : lines) {
    const float height = line.height * stack.shrink;
    // The bottom strip skips the free room and ends on the lower edge: in a box 600 high without
    // title, a strip of 76 starts at -224 and ends at -300.
    if (stack.free > 0 && IsStrip(*line.items[0], false)) y = -box.y / 2 - title / 2 + height;
    PlaceLine(n, line, width, y, height, stack.shrink);
    y -= height + stack.gap;
  }
}

// A sideways list gains nothing from a longer window, so it doesn't count.
bool IsList(const TemplateNode& n) {
  const std::string* direction = n.Setting("direction");
  return n.Has("scroll") && !(direction && *direction == "horizontal");
}
// A list, or what says that it grows.
bool HoldsList(const TemplateNode& n) {
  return IsList(n) || (n.at && n.Has("grow")) ||
         std::any_of(n.children.begin(), n.children.end(), [](auto& c) { return HoldsList(*c); });
}
// A window's background, which may hold all of its content.
bool IsPlate(const TemplateNode& n) {
  return !n.at && !n.size && Fills(n);
}
// Looks through backgrounds, since a window may keep its title inside one.
bool HasTitle(const TemplateNode& n) {
  return std::any_of(n.children.begin(), n.children.end(),
                     [](auto& c) { return IsStrip(*c, true) || (IsPlate(*c) && HasTitle(*c)); });
}

// A full window's given places are those of a short phone. On a longer one its list takes the room that is more; what
// stood above the list stays with the title, what stood below it with the lower edge. Without one all stay above.
class Lengthening {
 public:
  // All work happens here, and the list must be found first because Move compares with it. Places
  // count from the middle, so a window longer by 200 has both edges 100 further out: the title
  // goes up 100, the lower buttons down 100, and the list between gets the 200.
  Lengthening(TemplateNode& window, float more) : more_(more) {
    FindList(window, 0);
    Lengthen(window, 0, 0);
  }

 private:
  static bool IsGiven(const TemplateNode& n) { return n.at && !n.Setting("topTo") && !n.Setting("bottomTo"); }

  void FindList(const TemplateNode& n, float middle) {
    for (auto& c : n.children) {
      if (!(IsGiven(*c) || IsPlate(*c)) || !HoldsList(*c) || high_ > 0) continue;
      const float y = middle + (c->at ? c->at->y : 0);
      FindList(*c, y);
      // The search inside has already run, so the innermost holder with a size wins and this one
      // serves only if there was none. high_ stays 0 until then and ends the search afterwards.
      if (high_ == 0 && c->size) list_ = y, high_ = c->size->y;
    }
  }

  // Heights are those of the short window; the node has already moved that far.
  void Lengthen(TemplateNode& n, float middle, float moved) {
    // A growing child in the flow takes the new room by itself, so its neighbours with fixed sizes
    // must not be stretched as well.
    const bool makesRoom = std::ranges::any_of(n.children, [](auto& c) { return !c->at && !c->size && Grows(*c); });
    for (auto& c : n.children) {
      const bool holdsList = HoldsList(*c);
      if (IsList(n)) {  // what it shows hangs from its upper edge
        if (c->at && !c->off) c->at->y += more_ / 2;
        continue;
      }
      if (IsPlate(*c)) Lengthen(*c, middle, moved);
      // The line that it stands in makes room.
      if (!c->at && holdsList && (makesRoom ? Grows(*c) : c->size.has_value())) {
        Stretch(*c);
        // A new Lengthening, because the places inside count from the child's own middle, and
        // where the flow will put that isn't known yet.
        Lengthening(*c, more_);
      }
      if (!IsGiven(*c)) continue;
      const float y = middle + c->at->y;
      const bool grows = c->size && (c->size->y >= kUnitsHigh || (holdsList && std::abs(y - list_) < c->size->y / 2));
      // A group without a size is only an origin for its parts. It stays, and each part moves by
      // where it stands in the window.
      const bool isGroup = !c->size && !c->children.empty() &&
                           std::ranges::all_of(c->children, [](auto& part) { return part->at.has_value(); });
      const float move = grows || isGroup ? 0 : Move(y);
      if (grows) Stretch(*c);
      // The parent's move already carries the child along, so only the difference is added. If the
      // parent went up 100 and the child belongs 100 down, its place changes by -200.
      c->at->y += move - moved;
      if (grows || isGroup || (holdsList && !IsList(*c))) Lengthen(*c, y, move);
    }
  }

  // The centre stays, so half of the new height appears above and half below.
  void Stretch(TemplateNode& n) {
    if (n.size) n.size->y += more_;
  }

  float Move(float y) const {
    // With a list 600 high around 0, a node at 100 is within 150 of its middle and stays put.
    if (high_ > 0 && std::abs(y - list_) < high_ / 4) return 0;  // it lies on the list, and says that there is nothing
    return high_ > 0 && y < list_ ? -more_ / 2 : more_ / 2;
  }

  float more_, list_ = 0, high_ = 0;
};

}  // namespace

// A setting of the same name doesn't count as a kind.
bool TemplateNode::Has(std::string_view kind) const {
  return std::any_of(words.begin(), words.end(), [&](const Word& w) { return !w.isSetting && w.name == kind; });
}

// Searched from the back, so that a later setting overrides an earlier one. The pointer is good
// only until words changes.
const std::string* TemplateNode::Setting(std::string_view key) const {
  for (auto it = words.rbegin(); it != words.rend(); ++it)
    if (it->isSetting && it->name == key) return &it->value;
  return nullptr;
}

// Finds the first child of that name. One that is made goes to the end and knows its parent, on
// which TitleHeight and Place rely.
TemplateNode* TemplateNode::Child(std::string_view childName, bool make) {
  for (auto& c : children)
    if (c->name == childName) return c.get();
  if (!make) return nullptr;
  children.push_back(std::make_unique<TemplateNode>());
  children.back()->name = childName;
  children.back()->parent = this;
  return children.back().get();
}

// Empty parts are skipped, so "A//B" is "A/B", and an empty path gives the node itself. Without
// "make" the first missing part ends in null.
TemplateNode* TemplateNode::Find(std::string_view path, bool make) {
  TemplateNode* node = this;
  while (node && !path.empty()) {
    const size_t slash = path.find('/');
    const std::string_view part = path.substr(0, slash);
    if (!part.empty()) node = node->Child(part, make);
    path = slash == path.npos ? std::string_view{} : path.substr(slash + 1);
  }
  return node;
}

void LayOut(TemplateNode& root) {
  if (root.Has("plain")) {  // scene objects: only what was given
    for (auto& c : root.children) {
      c->place = c->at.value_or(Vec3{});
      c->box = c->size.value_or(Vec2{});
      // The word is handed down so that the call below takes this branch for the whole tree.
      if (!c->Has("plain")) c->words.push_back({"plain", "", false, 0});
      LayOut(*c);
    }
    return;
  }
  Vec2 box{kUnitsWide, UnitsLaidOut()};
  // Must come before any measuring, since it rewrites given places and sizes.
  if (root.Has("full") && (HasTitle(root) || HoldsList(root))) Lengthening(root, box.y - kUnitsHigh);
  if (root.Has("popup")) {
    box.x = kPopupWidth;
    // Content of 300 under a title of 88 gives 300 + 48 + 88 = 436, within the limits.
    box.y = std::clamp(Measure(root, kPopupWidth - 2 * kGap).y + 3 * kGap + TitleHeight(root), 240.f, 1120.f);
  } else if (!root.Has("full") && !root.Has("window")) {
    box = Measure(root, kPopupWidth);
  }
  Place(root, root.size.value_or(box));
}

}  // namespace KorvGame::Engine
