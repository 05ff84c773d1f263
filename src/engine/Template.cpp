/*
 * Turns template text into a tree of scene objects with components, and fits windows again when
 * the layout changes. Load finds the text by path and Parse hands it to a Reader, which first
 * gathers lines into TemplateNodes, completes and lays them out, and only then builds objects and
 * writes their settings. Known holds the state that all of this shares: the paths of the
 * templates, those already read, and the windows. LayOutAnew reads each living window's text once
 * more and passes the differences on to the template and its copies.
 */
#include "engine/Template.h"

#include <charconv>
#include <filesystem>
#include <map>
#include <sstream>

#include "engine/App.h"
#include "engine/Composer.h"
#include "engine/File.h"
#include "engine/Log.h"
#include "engine/TemplateNode.h"
#include "engine/Touch.h"
#include "engine/Widget.h"
#include "engine/World.h"

namespace KorvGame::Engine {
namespace {

namespace fs = std::filesystem;
using Word = TemplateNode::Word;

// What a kind is made of. A class may be followed by settings of its own.
struct Kind {
  std::string_view name;
  std::vector<const char*> classes;
  // Holds one name=value at most: Set cuts it at the first '=' and takes all the rest as the
  // value.
  const char* settings = "";
};

const Kind kKinds[] = {
    {"widget", {"Widget"}},
    {"sprite", {"Sprite"}},
    {"texture", {"TextureView"}},
    {"label", {"Label"}},
    {"value", {"Label"}, "align=right"},
    {"panel", {"Panel"}},
    {"touch", {"BoxArea"}, "follows=1"},
    {"round", {"RoundArea"}},
    {"button", {"Sprite", "BoxArea", "Button"}, "follows=1"},
    {"toggle", {"Sprite", "BoxArea", "Toggle"}, "follows=1"},
    {"slider", {"Sprite", "BoxArea", "Slider"}},
    {"progress", {"Sprite", "ProgressBar"}},
    {"input", {"Sprite", "BoxArea", "Input"}, "follows=1"},
    {"scroll", {"Panel", "ClipArea", "ScrollView"}, "clips=1"},
    {"grid", {"Grid"}},
    {"table", {"Table"}},
    {"drag", {"DragRelay"}},
    {"centre", {"CenterOnChild"}},
    {"wrap", {"WrapContent"}},
    {"animation", {"FrameAnimation"}},
    {"picture", {"ScenePicture"}},
    {"words", {"SceneText"}},
    {"animator", {"ModelAnimator"}},
    {"particles", {"SceneSparks"}},
    {"camera", {"Camera"}},
    {"box2d", {"BoxShape"}},
    {"circle2d", {"CircleShape"}},
    {"polygon2d", {"PolygonShape"}},
};
// Words that steer only the layout, or say what the whole template is.
constexpr std::string_view kPlainWords[] = {"window", "full", "popup", "row",    "object", "plain",
                                            "fill",   "grow", "line",  "blocks", "bare"};

const Kind* FindKind(std::string_view name) {
  const Kind* found = std::ranges::find(kKinds, name, &Kind::name);
  return found == std::end(kKinds) ? nullptr : found;
}
bool IsPlainWord(std::string_view name) {
  return std::ranges::find(kPlainWords, name) != std::end(kPlainWords);
}

// Stops at the first thing that is no number and returns what it has so far, so "52x40" gives 52
// and 40, "3,a,5" gives 3, and an empty text gives nothing.
std::vector<float> Numbers(std::string_view text) {
  std::vector<float> out;
  const char* at = text.data();
  const char* end = at + text.size();
  while (at < end) {
    float f = 0;
    auto [next, error] = std::from_chars(at, end, f);
    if (error != std::errc()) break;
    out.push_back(f);
    at = next;
    while (at < end && (*at == ',' || *at == ' ' || *at == 'x')) ++at;
  }
  return out;
}
Vec3 Point(std::string_view text) {
  auto n = Numbers(text);
  // Pads with zeros and drops what is too much: "12" becomes 12, 0, 0.
  n.resize(3);
  return {n[0], n[1], n[2]};
}

// Writes one setting from text, if the component has it.
class Writer final : public Fields {
 public:
  Writer(std::string_view name, std::string_view text, SceneObject* node, SceneObject* root)
      : name_(name), text_(text), node_(node), root_(root) {}
  // Stays true for kinds of values that take any text, such as strings and switches; the others
  // clear it when they can't read theirs.
  bool found = false, understood = true;

 private:
  void Visit(const char* name, Slot slot) override {
    // A component shows all its fields to Visit; the first with the right name is written and
    // later ones are passed over.
    if (found || name_ != name) return;
    found = true;
    std::visit([this](auto& target) { Write(target); }, slot);
  }
  void Write(bool* b) { *b = text_ == "1" || text_ == "on" || text_ == "true"; }
  void Write(int* i) {
    auto n = Numbers(text_);
    understood = !n.empty();
    // Cuts off the fraction, so "2.9" gives 2. A text without a number leaves the old value.
    if (understood) *i = int(n[0]);
  }
  void Write(float* f) {
    auto n = Numbers(text_);
    understood = !n.empty();
    if (understood) *f = n[0];
  }
  void Write(std::string* s) { *s = text_; }
  void Write(Vec2* v) { *v = Point(text_); }
  void Write(Vec3* v) { *v = Point(text_); }
  void Write(Color* c) {
    const auto read = Color::Read(text_);
    understood = read.has_value();
    *c = read.value_or(*c);
  }
  void Write(std::vector<std::string>* list) {
    list->clear();
    std::stringstream in{std::string(text_)};
    // Blanks stay part of the names, and "a,,b" gives an empty one in the middle.
    for (std::string part; std::getline(in, part, ',');) list->push_back(part);
  }
  void Write(std::vector<float>* list) { *list = Numbers(text_); }
  void Write(std::vector<int>* list) {
    list->clear();
    for (float f : Numbers(text_)) list->push_back(int(f));
  }
  void Write(Choice& c) {
    understood = false;
    for (size_t i = 0; i < c.words.size(); ++i)
      if (text_ == c.words[i]) c.set(int(i)), understood = true;
  }
  // Looks for the target below the node itself, then below each parent up to the root, so the
  // nearest match wins. "/" means the root. If nothing fits, the link is set to null and the value
  // counts as not understood.
  void Write(Link& link) {
    SceneObject* target = text_ == "/" ? root_ : nullptr;
    for (SceneObject* from = node_; from && !target; from = from == root_ ? nullptr : from->Parent())
      target = from->Find(text_);
    Bindable* chosen = target ? link.choose(target) : nullptr;
    understood = chosen != nullptr;
    link.set(chosen);
  }
  std::string_view name_, text_;
  SceneObject* node_;
  SceneObject* root_;
};

// Good for one Read, since root_ and built_ are not emptied again. built_ points into the node
// tree, so no node may be added or removed once Build has begun.
class Reader {
 public:
  Reader(std::string name, Template::Texts included) : name_(std::move(name)), included_(std::move(included)) {}

  SceneObject* Read(std::string_view text) {
    const size_t slash = name_.rfind('/');
    root_.name = slash == std::string::npos ? name_ : name_.substr(slash + 1);
    Lines(text, root_, name_, 0);
    CompleteWindow();
    Complete(root_);
    LayOut(root_);
    World::BeginTemplate();
    SceneObject* top = SceneObject::New(root_.name);
    Build(root_, top);
    // Settings wait until the whole tree stands, because a link may name a node that is built
    // later than its own.
    for (auto& [node, object] : built_) Set(*node, object, top);
    World::EndTemplate();
    return top;
  }

 private:
  struct Token {
    std::string text;
    size_t gap = 0;  // blanks before it
    bool quoted = false;
  };

  void Say(int line, const std::string& what) {
    Log::Error("template " + name_ + ":" + std::to_string(line) + ": " + what);
  }

  // Blanks part words; double quotes hold them together, also within name="...".
  static std::vector<Token> Split(std::string_view s) {
    std::vector<Token> tokens;
    size_t i = 0;
    while (i < s.size()) {
      Token t;
      while (i < s.size() && (s[i] == ' ' || s[i] == '\t')) t.gap += s[i] == '\t' ? 4 : 1, ++i;
      // A '#' begins a remark only where a new word would start; "a#b" keeps it.
      if (i >= s.size() || s[i] == '#') break;
      // The quotes themselves are dropped: text="Buy now" is one token, text=Buy now. Inside them
      // \n makes a line break, and a backslash before another character keeps that character, also
      // a quote.
      bool quote = false;
      for (; i < s.size() && (quote || (s[i] != ' ' && s[i] != '\t')); ++i) {
        if (s[i] == '"')
          quote = !quote, t.quoted = true;
        else if (quote && s[i] == '\\' && i + 1 < s.size())
          t.text += s[++i] == 'n' ? '\n' : s[i];
        else
          t.text += s[i];
      }
      tokens.push_back(std::move(t));
    }
    return tokens;
  }

  static bool IsWord(const std::string& text) {
    // These end a path even after a single blank. Class names, "on" and "loose" are not among
    // them, so right behind a path they need two blanks.
    return FindKind(text) || IsPlainWord(text) || text.find('=') != text.npos || text == "off" || text == "across";
  }

  // "box{01..05}" and "item{A,B}" stand for several nodes.
  static std::vector<std::string> Expand(const std::string& path) {
    // A path without a pair of braces comes back as it is, which also ends the recursion below.
    const size_t open = path.find('{'), close = path.find('}', open);
    if (open == path.npos || close == path.npos) return {path};
    const std::string inner = path.substr(open + 1, close - open - 1);
    std::vector<std::string> parts, out;
    if (const size_t dots = inner.find(".."); dots != inner.npos) {
      const std::string first = inner.substr(0, dots);
      // The first number sets the width: in {01..03} it has two digits, so 1 becomes "01". A range
      // that runs downwards gives no node at all, and one range gives at most 1000.
      for (int i = std::atoi(first.c_str()); i <= std::atoi(inner.c_str() + dots + 2) && parts.size() < 1000; ++i) {
        std::string n = std::to_string(i);
        parts.push_back(n.size() < first.size() ? std::string(first.size() - n.size(), '0') + n : n);
      }
    } else {
      std::stringstream in(inner);
      for (std::string part; std::getline(in, part, ',');) parts.push_back(part);
    }
    // What stands behind the braces may hold more of them, so each result is expanded again:
    // "a{1,2}b{1,2}" gives four paths.
    for (auto& part : parts)
      for (auto& whole : Expand(path.substr(0, open) + part + path.substr(close + 1))) out.push_back(whole);
    return out;
  }

  // Paths start at the given root, which is the including node when one template uses another.
  // Messages count empty lines too.
  void Lines(std::string_view text, TemplateNode& root, const std::string& source, int depth) {
    int number = 0;
    bool first = true;
    while (!text.empty()) {
      const size_t end = text.find('\n');
      std::string_view line = text.substr(0, end);
      text = end == text.npos ? std::string_view{} : text.substr(end + 1);
      ++number;
      auto tokens = Split(line);
      if (tokens.empty()) continue;
      if (first) {  // the head tells what the root is
        first = false;
        for (auto& t : tokens) Take(root, t, number, depth);
        continue;
      }
      // The path may hold blanks; it ends where two or more of them stand.
      std::string path = tokens[0].text;
      size_t next = 1;
      // In "Big box  sprite" the word box has one blank before it and joins the path, while sprite
      // has two and ends it. A quoted path takes in no further words.
      if (!tokens[0].quoted)
        while (next < tokens.size() && tokens[next].gap == 1 && !IsWord(tokens[next].text))
          path += " " + tokens[next++].text;
      for (auto& one : Expand(path)) {
        TemplateNode* node = root.Find(one, true);
        for (size_t i = next; i < tokens.size(); ++i) Take(*node, tokens[i], number, depth);
      }
    }
  }

  // Words and settings keep the order in which they were written, because Set later relies on it
  // to find the component that a setting is meant for.
  void Take(TemplateNode& node, const Token& token, int line, int depth) {
    const size_t equals = token.text.find('=');
    if (equals == std::string::npos) {
      const std::string& word = token.text;
      if (word == "off") {
        node.off = true;
      } else if (word == "on") {
        node.off = false;
      } else if (word == "across") {
        node.across = true;
      } else if (word == "loose") {
        node.loose = true;
      } else if (word == "label" && node.Has("label") == false &&
                 (node.Has("sprite") || node.Has("button") || node.Has("toggle") || node.Has("texture"))) {
        node.Child("Label", true)->words.push_back({"label", "", false, line});  // a picture's text is its child
        node.words.push_back({"", "", false, line});
      } else if (FindKind(word) || IsPlainWord(word) || FindClass(word)) {
        // Every value is a label too, so code that asks for a label finds both.
        if (word == "value" && !node.Has("label")) node.words.push_back({"label", "", false, line});
        node.words.push_back({word, "", false, line});
      } else {
        Say(line, "unknown kind " + word);
      }
      return;
    }
    // Only the first '=' parts the two, so a value may hold more of them.
    const std::string key = token.text.substr(0, equals), value = token.text.substr(equals + 1);
    if (key == "at") {
      node.at = Point(value);
    } else if (key == "size") {
      node.size = Vec2(Point(value));
    } else if (key == "share") {
      node.share = value;
    } else if (key == "gap") {
      node.gap = std::atoi(value.c_str());
    } else if (key == "use") {
      Include(node, value, line, depth);
    } else {
      TemplateNode* owner = &node;
      // After "sprite label", text= goes on to the child that holds the label. Other settings stay
      // with the node.
      if (key == "text" && !node.Has("label") && !node.Has("value") && !node.Has("words"))
        if (TemplateNode* label = node.Child("Label", false)) owner = label;
      owner->words.push_back({key, value, true, line});
    }
  }

  // A window lies on a plate that keeps touches from what is below, also where nobody wrote one.
  void CompleteWindow() {
    const bool popup = root_.Has("popup");
    if ((!popup && !root_.Has("full")) || root_.Has("bare")) return;
    TemplateNode* plate = nullptr;
    // The first of these names that is found among the root's children becomes the plate, in this
    // order of preference.
    for (const char* name : {"PopUpFrame", "Bg", "bg", "BG", "Background", "bgSpr", "bgTex"})
      if (!plate) plate = root_.Child(name, false);
    if (!plate) {
      plate = root_.Child("Bg", true);
      // The new plate was added at the end; this brings it to the front of the children and keeps
      // the order of the others.
      std::rotate(root_.children.begin(), root_.children.end() - 1, root_.children.end());
    }
    if (!plate->Has("sprite") && !plate->Has("texture")) plate->words.push_back({"sprite"});
    if (!plate->Has("texture") && !plate->Setting("sprite"))
      plate->words.push_back({"sprite", popup ? "PopUp_Bg" : "Window_Bg", true});
    for (const char* word : {"fill", "blocks"})
      if (!plate->Has(word)) plate->words.push_back({word});
    if (!popup && !plate->Setting("tag")) plate->words.push_back({"tag", "Opaque", true});
    // Long phones show more than 1280 units: the plate of a full window reaches to their edges.
    if (popup || plate->at || plate->size || plate->Setting("topTo")) return;
    // Gives settings such as leftTo=/ with leftAt=0 and rightTo=/ with rightAt=1, where "/" is the
    // root.
    for (auto [edge, at] : {std::pair("left", "0"), {"right", "1"}, {"bottom", "0"}, {"top", "1"}}) {
      plate->words.push_back({edge + std::string("To"), "/", true});
      plate->words.push_back({edge + std::string("At"), at, true});
    }
  }

  // The parts that every bar and input has, where nobody wrote them.
  static void Complete(TemplateNode& node) {
    static constexpr std::pair<const char*, const char*> kLooks[] = {{"toggle", "TabBg"},
                                                                     {"input", "InputBg"},
                                                                     {"slider", "BarBg"},
                                                                     {"progress", "BarBg"},
                                                                     {"button", "BlueButton"}};
    // A sprite that the template names itself is kept.
    for (auto& [kind, sprite] : kLooks)
      if (node.Has(kind) && !node.Setting("sprite")) node.words.push_back({"sprite", sprite, true});
    const auto part = [&node](const char* name, std::initializer_list<Word> words) {
      for (const Word& w : words) node.Child(name, true)->words.push_back(w);
    };
    // Must come before the thumb: a slider without children gets Front here, then has one child
    // and gets Thumb too. The thumb's size goes to the last child, which is the one just added.
    if (node.children.empty() && (node.Has("progress") || node.Has("slider")))
      part("Front", {{"sprite"}, {"fill"}, {"sprite", "BarFront", true}});
    if (node.children.size() < 2 && node.Has("slider") && !node.Child("Thumb", false))
      part("Thumb", {{"sprite"}, {"sprite", "BarThumb", true}}), node.children.back()->size = Vec2{52, 52},
                                                                 node.children.back()->loose = true;
    if (node.children.empty() && node.Has("input")) part("Label", {{"label"}, {"align", "left", true}});
    for (size_t i = 1; i < node.children.size(); ++i)  // a caption begins where the line does, its value ends there
      if (TemplateNode& caption = *node.children[i - 1]; caption.Has("label") && node.children[i]->Has("value"))
        caption.words.insert(caption.words.begin(), {"align", "left", true});
    for (auto& child : node.children) Complete(*child);
  }

  void Include(TemplateNode& node, const std::string& path, int line, int depth);

  static void Add(SceneObject* object, const char* name) {
    const ComponentClass* kind = FindClass(name);
    if (!kind) return Log::Error(std::string("no component class ") + name);
    // One component of a class is enough: "sprite button" shares a single Sprite between both
    // words.
    for (Component* c : object->Components())
      if (&c->Class() == kind) return;
    object->Add(*kind);
  }

  // Makes the object's components from the words and goes on to the children, parents first.
  // Settings are left to Set, which runs later and can therefore override the sizes given here.
  void Build(TemplateNode& node, SceneObject* object) {
    built_.emplace_back(&node, object);
    object->SetActive(!node.off);
    // The layout decides x and y; only the depth is taken from at=.
    object->SetLocalPosition(node.at ? Vec3(node.place.x, node.place.y, node.at->z) : Vec3(node.place));
    for (const Word& w : node.words) {
      if (w.isSetting || w.name.empty()) continue;
      if (const Kind* kind = FindKind(w.name))
        for (const char* c : kind->classes) Add(object, c);
      else if (!IsPlainWord(w.name))
        Add(object, w.name.c_str());
      if (w.name == "blocks") Add(object, "BoxArea");
    }
    if (!node.Has("plain") && node.box.x > 0) Size(node, object);
    for (auto& child : node.children) Build(*child, SceneObject::New(child->name, object));
  }

  // Widgets, touch areas and clips take the node's box.
  static void Size(const TemplateNode& node, SceneObject* object) {
    const int w = int(std::lround(node.box.x)), h = int(std::lround(node.box.y));
    for (Component* c : object->Components()) {
      if (auto* widget = dynamic_cast<Widget*>(c)) widget->SetSize(w, h);
      // A slider can be touched over a height of at least 64, so a bar 20 high gets an area of 64.
      if (auto* area = dynamic_cast<BoxArea*>(c))
        area->size = {float(w), std::max(float(h), node.Has("slider") ? 64.f : 0.f)};
      // The root has no parent, and its panel keeps its own clip.
      if (auto* panel = dynamic_cast<Panel*>(c); panel && node.parent) panel->SetClip({}, {float(w), float(h)});
    }
  }

  // A setting belongs to the component that was named last before it, of those that have it.
  bool Write(const std::vector<Component*>& named, SceneObject* object, SceneObject* top, const Word& w) {
    std::string_view name = w.name, only;
    // "Label.color" looks for color in components of the class Label only.
    if (const size_t dot = name.find('.'); dot != name.npos) only = name.substr(0, dot), name = name.substr(dot + 1);
    for (auto it = named.rbegin(); it != named.rend(); ++it) {
      if (!only.empty() && (*it)->Class().name != only) continue;
      Writer writer(name, w.value, object, top);
      (*it)->Settings(writer);
      if (writer.found && !writer.understood) Say(w.line, "cannot read " + w.name + "=" + w.value);
      // A value that can't be read still ends the search, so it is reported once and isn't tried
      // on another component.
      if (writer.found) return true;
    }
    return false;
  }

  void Set(const TemplateNode& node, SceneObject* object, SceneObject* top) {
    std::vector<Component*> named = object->Components();  // those that the line has named so far come last
    for (const Word& w : node.words) {
      if (!w.isSetting) {
        const Kind* kind = FindKind(w.name);
        // Moves the word's components to the end and keeps their order, as Write searches from
        // there. After "button" the Button is asked first, then BoxArea, then Sprite; components
        // not named yet come after them.
        for (std::string_view name : kind ? kind->classes : std::vector{w.name.c_str()})
          std::stable_partition(named.begin(), named.end(), [name](Component* c) { return c->Class().name != name; });
        // Written as soon as the word is met, so the line can still change it: "value align=left"
        // ends up on the left.
        if (kind && *kind->settings)
          if (const std::string_view s = kind->settings; s.find('=') != s.npos)
            Write(named, object, top,
                  {std::string(s.substr(0, s.find('='))), std::string(s.substr(s.find('=') + 1)), true, w.line});
      } else if (w.name == "layer") {
        object->SetLayer(w.value);
      } else if (w.name == "tag") {
        object->SetTag(w.value);
      } else if (w.name == "scale") {
        auto n = Numbers(w.value);
        // One number counts for all three axes: scale=2 gives 2, 2, 2.
        object->SetLocalScale(n.size() == 1 ? Vec3{n[0], n[0], n[0]} : Point(w.value));
      } else if (w.name == "turn") {
        // A single number turns about z, so turn=90 gives 0, 0, 90.
        object->SetLocalRotation(Numbers(w.value).size() == 1 ? Vec3{0, 0, Point(w.value).x} : Point(w.value));
      } else if (!Write(named, object, top, w)) {
        Say(w.line, "nothing here has a setting " + w.name);
      }
    }
    if (node.gap >= 0)
      Write(named, object, top, {"gap", std::to_string(node.gap), true});  // lists have one of their own
    // Comes after the last setting, so each component sees all of its values together.
    for (Component* c : object->Components()) c->SettingsChanged();
  }

  std::string name_;
  Template::Texts included_;
  TemplateNode root_;
  std::vector<std::pair<TemplateNode*, SceneObject*>> built_;
};

// A window's template, and what it was read from.
struct Window {
  // Becomes empty when the object is gone; LayOutAnew then drops the window.
  Ref<SceneObject> made;
  std::string name, text;
  Template::Texts included;
};

struct Store {
  std::map<std::string, std::string> files;  // path -> file, found once; no path is ever joined into a file name
  std::map<std::string, Ref<SceneObject>> read;
  std::vector<Window> windows;
  bool listed = false;
};
Store& Known() {
  static Store store;
  if (!store.listed) {
    store.listed = true;
    // The built folder comes second, so its file replaces one of the same path from the content
    // folder.
    for (const fs::path top : {App::Get().ContentFolder() + "prefabs/", App::Get().BuiltFolder() + "prefabs/"}) {
      std::error_code error;
      // With an error code, a folder that can't be opened gives an empty loop instead of an
      // exception.
      for (auto& entry : fs::recursive_directory_iterator(top, error))
        if (entry.is_regular_file())
          store.files[entry.path().lexically_relative(top).generic_string()] = entry.path().string();
    }
  }
  return store;
}

// Some of the game's code writes "Prefabs/" in front, some doesn't.
std::string Normal(const std::string& path) {
  return path.starts_with("Prefabs/") ? path.substr(8) : path;
}

std::string FileText(const std::string& file) {
  // A file that can't be read counts as an empty template.
  return ReadFile(file).value_or("");
}

void Reader::Include(TemplateNode& node, const std::string& path, int line, int depth) {
  // The outermost text has depth 0, so at most nine levels of use= fit inside each other. This is
  // what stops a template that uses itself.
  if (depth > 8) return Say(line, "templates include each other: " + path);
  // Texts that the caller brought along go before the files.
  std::optional<std::string> text = included_ ? included_(Normal(path)) : std::nullopt;
  if (!text) {
    auto& files = Known().files;
    auto it = files.find(Normal(path));
    if (it == files.end()) return Say(line, "no template " + path);
    text = FileText(it->second);
  }
  // The head of the used text goes to this very node. What stands after use= on the line is taken
  // later, so a size= there replaces the one from the used text.
  Lines(*text, node, path, depth + 1);
}

}  // namespace

SceneObject* Template::Load(const std::string& given) {
  const std::string path = Normal(given);
  Store& store = Known();
  // Callers share one object for each path. It is read anew only after that object is gone.
  if (auto it = store.read.find(path); it != store.read.end() && it->second) return it->second.Get();
  auto file = store.files.find(path);
  if (file == store.files.end()) return nullptr;
  SceneObject* made = Parse(path, FileText(file->second));
  store.read[path] = made;
  return made;
}

SceneObject* Template::Parse(const std::string& name, std::string_view text, Texts included) {
  SceneObject* made = Reader(name, included).Read(text);
  // Only a template with a Panel at its root counts as a window. Its text is kept, since
  // LayOutAnew has to read it again.
  if (made && made->Get<Panel>()) Known().windows.push_back({made, name, std::string(text), std::move(included)});
  return made;
}

std::vector<std::string> Template::All() {
  std::vector<std::string> all;
  for (auto& [path, file] : Known().files) all.push_back(path);
  return all;
}

void Template::Forget() {
  // Also forgets the windows, so LayOutAnew passes over those made before. The next call of Known
  // lists the folders again.
  Known() = Store{};
}

namespace {

// Moves and stretches what came of a template by as much as another layout differs. What code has moved stays moved.
void Refit(SceneObject* copy, const SceneObject* was, const SceneObject* is) {
  const auto &before = was->Components(), &after = is->Components();
  const auto resize = [&](size_t i) {
    if (auto* old = dynamic_cast<Widget*>(before[i]), *now = dynamic_cast<Widget*>(after[i]); old && now) {
      auto* widget = dynamic_cast<Widget*>(copy->Components()[i]);
      const int wider = now->Width() - old->Width(), higher = now->Height() - old->Height();
      if (widget && (wider || higher)) widget->SetSize(widget->Width() + wider, widget->Height() + higher);
    } else if (auto* old = dynamic_cast<BoxArea*>(before[i]), *now = dynamic_cast<BoxArea*>(after[i]); old && now) {
      if (auto* area = dynamic_cast<BoxArea*>(copy->Components()[i])) area->size = area->size + now->size - old->size;
    } else if (auto* old = dynamic_cast<Panel*>(before[i]), *now = dynamic_cast<Panel*>(after[i]); old && now) {
      if (auto* panel = dynamic_cast<Panel*>(copy->Components()[i]))
        panel->SetClip(panel->ClipCenter(), panel->ClipSize() + now->ClipSize() - old->ClipSize());
    }
  };
  if (const Vec3 by = is->LocalPosition() - was->LocalPosition(); !(by == Vec3{}))
    copy->SetLocalPosition(copy->LocalPosition() + by);
  for (size_t i = 0; i < std::min({before.size(), after.size(), copy->Components().size()}); ++i) resize(i);
  // The two layouts are matched by position, the copy by name. A part that the copy no longer has
  // is skipped with everything below it.
  for (size_t i = 0; i < std::min(was->Children().size(), is->Children().size()); ++i)
    if (SceneObject* part = copy->Find(was->Children()[i]->Name())) Refit(part, was->Children()[i], is->Children()[i]);
}

}  // namespace

void LayOutAnew() {
  auto& windows = Known().windows;  // only they depend on the screen
  std::erase_if(windows, [](auto& window) { return !window.made; });
  for (auto& [made, name, text, included] : windows) {
    // Uses Reader directly, because Parse would add to the list of windows while this loop walks
    // through it.
    SceneObject *was = made.Get(), *is = Reader(name, included).Read(text);
    if (!is) continue;
    for (SceneObject* top : World::Tops())
      for (SceneObject* window : top->Children())
        if (top->Get<ScreenFit>() && window->Name() == was->Name()) Refit(window, was, is);
    // The template itself comes last: its copies need the old layout to work out the difference.
    // Afterwards it holds the new one, ready for the next change.
    Refit(was, was, is);
    is->Destroy();
  }
}

}  // namespace KorvGame::Engine
