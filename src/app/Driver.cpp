/*
 * Plays scripts on the running game. Each line is split into words, matched against the forms in
 * Commands, and handed to the member function of the first form that fits. That function acts
 * through touches, keys, notifications or the clock, lets frames pass, and prints an answer or a
 * line beginning with "failed:". A false result ends the script, except after "try". Included
 * files take the same way through ObeyFile. A listener gathers the game's log for "wait log",
 * "check" and "expect error", and LogLock guards what it gathers.
 */
#include "app/Driver.h"

#include <re2/re2.h>

#include <algorithm>
#include <cctype>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <iostream>
#include <mutex>
#include <set>
#include <sstream>
#include <thread>

#include "app/Commands.h"
#include "app/Gallery.h"
#include "app/Game.h"
#include "app/Inspection.h"
#include "app/Samples.h"
#include "app/Wording.h"
#include "camera/GameCamera.h"
#include "camera/GameCameraMgr.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Controls.h"
#include "engine/Keyboard.h"
#include "engine/Log.h"
#include "engine/Scroll.h"
#include "engine/Text.h"
#include "engine/Touch.h"
#include "engine/Widget.h"
#include "engine/World.h"
#include "login/AccountDataMgr.h"
#include "login/LoginServerMgr.h"
#include "login/sdk/SDKMgr.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "model/map/Coordinate.h"
#include "model/shop/AndroidMyActivity.h"
#include "protocol/UnionTypes.h"
#include "services/LocalServices.h"
#include "state/UserDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/LoopTool.h"
#include "ui/UIBase.h"
#include "util/EnumName.h"
#include "util/Random.h"
#include "util/Settings.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {
namespace {

using Engine::Screen;
namespace Clock = Engine::Clock;

constexpr double kFrame = 1.0 / 60;
constexpr const char* kLanguage = "DriveLanguage";  // the setting that names the language of a whole run

// A real pause a frame, in which others can answer. Services elsewhere know nothing of a clock that runs ahead.
std::chrono::microseconds Breath() {
  // With services elsewhere, 16,667 microseconds a frame keep 60 frames at about one real second.
  // With its own, 50 microseconds cost only some 3 ms for the same 60 frames.
  const bool elsewhere = Game::sRunning && !Game::sRunning->services;
  return std::chrono::microseconds(elsewhere ? 16'667 : 50);
}

Services::LocalServices* OwnServices() {
  return Game::sRunning ? Game::sRunning->services.get() : nullptr;
}
constexpr const char* kNoServices = "the game doesn't play against services of its own";

// A static inside the function exists from the first call on, whichever part of the program logs
// first.
std::mutex& LogLock() {
  static std::mutex lock;
  return lock;
}

// In the folder for the run's language, if that has a name.
std::filesystem::path InLanguage(const std::filesystem::path& file) {
  // With the setting "French", shots/a.png becomes shots/French/a.png; with an empty one the path
  // stays as it was. A folder that can't be made shows itself when the file is opened.
  const std::filesystem::path folder = file.parent_path() / Settings::Text(kLanguage);
  std::error_code ignored;
  std::filesystem::create_directories(folder, ignored);
  return folder / file.filename();
}

std::string Names(const std::vector<SceneObject*>& objects) {
  std::string all;
  for (SceneObject* o : objects) all += (all.empty() ? "" : ", ") + o->Name();
  return all.empty() ? "none" : all;
}

// What a person reads at this place: its own label, or the first one below it.
std::string ShownText(SceneObject* place) {
  // An input's value is given as typed, while a label's text loses its markup.
  if (auto* input = place->Get<Input>()) return input->Value();
  Label* label = place->GetBelow<Label>();
  return label ? StripMarkup(label->Text()) : "";
}

// On the screen, and not on the frame beside the game.
bool ShowsScene(Vec2 point) {
  return Rect{0, 0, float(Screen::Width()), float(Screen::Height())}.Contains(point) &&
         !GameCamera::IsFrameEvent(point, true);
}

// Where a finger finds a thing of the scene: the place nearest to it that nothing hides.
std::optional<Vec2> PlaceInScene(SceneObject* target) {
  // Gives none for a thing that the scene's camera can't pick, such as a part of a window. Callers
  // then fall back on its middle.
  const Camera* camera = GameCamera::SceneCamera.Get();
  if (!camera) return {};
  const Vec2 middle = camera->ToScreen(target->Position());
  constexpr float kStep = 8, kFurthest = 200;  // units
  // Searches in rings 8 units apart, out to 192, with 16 directions of 22.5 degrees each. The
  // first ring is the middle itself, so the nearest free place wins.
  for (float away = 0; away < kFurthest; away += kStep)
    for (int turn = 0; turn < 16; ++turn) {
      const float angle = float(turn) * float(M_PI) / 8;
      const Vec2 point = middle + Vec2{std::sin(angle), std::cos(angle)} * (away * Screen::UnitPixels());
      if (!ShowsScene(point)) continue;
      // A place where the interface takes the touch is no good, even if the target lies right
      // behind it.
      const SceneObject* hit = TouchSystem::Hit(point) ? nullptr : camera->Pick(point);
      if (hit && hit->IsBelow(target)) return point;
    }
  return {};
}

// What a finger would touch there.
std::string NameOfHit(Vec2 point) {
  const Camera* camera = GameCamera::SceneCamera.Get();
  // The interface is asked first because it lies over the scene and takes the touch before it.
  const SceneObject* hit = TouchSystem::Hit(point);
  if (!hit && camera) hit = camera->Pick(point);
  return hit ? hit->FullPath() : "nothing there";
}

// Units from the lower left corner, as two words give them.
Vec2 PointOf(const std::string& x, const std::string& y) {
  // Fits has already made sure that these words are numbers, so atof needs no test of its own.
  return Vec2{float(std::atof(x.c_str())), float(std::atof(y.c_str()))} * Screen::UnitPixels();
}

Vec2 MiddleOfScreen() {
  return Vec2{float(Screen::Width()), float(Screen::Height())} / 2;
}

// One line for each object, two spaces deeper per level: its name, its components with a minus
// before those that are disabled, then text, sprite, toggle and bar value where it has them.
// Objects that are switched off are listed too, marked "(off)".
void PrintTree(std::ostream& out, const SceneObject* o, int depth) {
  out << std::string(size_t(depth) * 2, ' ') << o->Name();
  for (Component* c : o->Components())
    if (!c->Class().name.empty()) out << (c->IsEnabled() ? " " : " -") << c->Class().name;
  if (auto* label = o->Get<Label>(); label && !label->Text().empty()) out << " \"" << StripMarkup(label->Text()) << '"';
  if (auto* sprite = o->Get<Sprite>(); sprite && !sprite->SpriteName().empty())
    out << " <" << sprite->SpriteName() << '>';
  if (auto* toggle = o->Get<Toggle>()) out << (toggle->Value() ? " [x]" : " [ ]");
  if (auto* bar = o->Get<ProgressBar>()) out << ' ' << bar->Value();
  if (!o->ActiveSelf()) out << " (off)";
  out << '\n';
  for (SceneObject* child : o->Children()) PrintTree(out, child, depth + 1);
}

}  // namespace

// How each command is written: words in capitals stand for what is given, and some of those are numbers.
struct Driver::Command {
  const char* form;
  bool (Driver::*run)(const Words&);
};

// Several forms can lead to one function, which then tells them apart by its words or their
// number. Forms are tried from the top and the first fit wins, so a new one must not be hidden by
// an earlier one that accepts the same words.
const std::vector<Driver::Command>& Driver::Commands() {
  static const std::vector<Command> all = {
      {"wait window NAME SECONDS", &Driver::Wait},
      {"wait closed NAME SECONDS", &Driver::Wait},
      {"wait text PLACE TEXT SECONDS", &Driver::WaitText},
      {"wait log TEXT SECONDS", &Driver::Wait},
      {"wait scene NAME SECONDS", &Driver::Wait},
      {"click PLACE", &Driver::Click},
      {"click PLACE TEXT", &Driver::Click},
      {"click PLACE TEXT its NODE", &Driver::Click},
      {"close WINDOW", &Driver::Close},
      {"type PLACE TEXT", &Driver::Type},
      {"drag PLACE DX DY", &Driver::Drag},
      {"tap X Y", &Driver::Tap},
      {"tap", &Driver::Tap},
      {"swipe X Y DX DY", &Driver::Swipe},
      {"swipe DX DY", &Driver::Swipe},
      {"down N X Y", &Driver::Fingers},
      {"move N X Y", &Driver::Fingers},
      {"up N X Y", &Driver::Fingers},
      {"wheel X Y N", &Driver::Fingers},
      {"at PLACE", &Driver::At},
      {"hit X Y", &Driver::Hit},
      {"camera", &Driver::Where},
      {"send NOTIFICATION", &Driver::Send},
      {"send NOTIFICATION N", &Driver::Send},
      {"send NOTIFICATION member NAME", &Driver::SendMember},
      {"open WINDOW", &Driver::Open},
      {"fill WINDOW", &Driver::Fill},
      {"store NAME COUNTRY", &Driver::Store},
      {"store none", &Driver::Store},
      {"text PLACE", &Driver::Text},
      {"tree", &Driver::Tree},
      {"tree NAME", &Driver::Tree},
      {"windows", &Driver::Windows},
      {"scene", &Driver::Scene},
      {"advance SECONDS", &Driver::Advance},
      {"frame N", &Driver::Frame},
      {"pace N", &Driver::Pace},
      {"shot FILE", &Driver::Shot},
      {"words FILE", &Driver::TellWords},
      {"drop", &Driver::Drop},
      {"language", &Driver::Language},
      {"language NAME", &Driver::Language},
      {"include FILE ...", &Driver::Include},
      {"enter NAME", &Driver::Enter},
      {"server WORD", &Driver::Server},
      {"server WORD N", &Driver::Server},
      {"server WORD N N", &Driver::Server},
      {"server WORD N N N", &Driver::Server},
      {"server WORD N N N N", &Driver::Server},
      {"server WORD N N N N N N", &Driver::Server},
      {"skip SECONDS", &Driver::Skip},
      {"day N", &Driver::Day},
      {"look PLACE", &Driver::Look},
      {"pinch FACTOR", &Driver::Pinch},
      {"tile X Y", &Driver::Tile},
      {"press PLACE", &Driver::Press},
      {"on N PLACE", &Driver::Press},
      {"release", &Driver::Release},
      {"slide PLACE FRACTION", &Driver::Slide},
      {"submit PLACE", &Driver::Submit},
      {"letters TEXT", &Driver::Keys},
      {"key NAME", &Driver::Keys},
      {"texts", &Driver::Texts},
      {"texts WINDOW", &Driver::Texts},
      {"frames", &Driver::Frames},
      {"check", &Driver::Check},
      {"check pictured", &Driver::CheckPictured},
      {"expect error TEXT", &Driver::ExpectError},
      {"pause", &Driver::Report},
      {"resume", &Driver::Report},
      {"away SECONDS", &Driver::Away},
      {"blur", &Driver::Report},
      {"focus", &Driver::Report},
      {"back", &Driver::Report},
      {"escape", &Driver::Report},
      {"return", &Driver::Report},
      {"quit", &Driver::Report},
  };
  return all;
}

// Compares word by word: "wait window NAME SECONDS" accepts "wait window City 5", but not "wait
// window City soon", because the last word isn't a number.
bool Driver::Fits(const std::string& form, const Words& words) {
  static const std::set<std::string> numbers = {"SECONDS", "X", "Y", "DX", "DY", "N", "FACTOR", "FRACTION"};
  std::istringstream parts(form);
  size_t i = 0;
  for (std::string part; parts >> part; ++i) {
    // Takes whatever is left, including nothing.
    if (part == "...") return true;
    if (i == words.size()) return false;
    // Parts in small letters have to be there literally; those in capitals accept any word.
    if (std::islower(part[0]) && part != words[i]) return false;
    if (!numbers.contains(part)) continue;
    char* end;
    // The whole word must be a finite number, so "5s", "inf" and "nan" are refused. The empty word
    // needs its own test, since strtod stops at its end without complaint.
    if (!std::isfinite(std::strtod(words[i].c_str(), &end)) || *end || words[i].empty()) return false;
  }
  // Words left over mean that the form doesn't fit.
  return i == words.size();
}

Driver::Driver(std::ostream& out) : out_(out), frame_(kFrame) {
  listener_ = Engine::Log::Listen([this](Engine::Log::Level level, const std::string& line) {
    // Wait, Check and ExpectError read these lists under the same lock.
    std::lock_guard guard(LogLock());
    log_.push_back(line);
    // A key without a text is shown as it is, and a text that is taken for a key in no other language.
    const bool isFault = level == Engine::Log::Level::Error || line.find("Not Find Language Key") != line.npos;
    if (isFault) errors_.push_back(line);
  });
}
Driver::~Driver() {
  // The listener holds a pointer to this driver, so it has to go before the driver does.
  Engine::Log::Unlisten(listener_);
}

bool Driver::Obey(std::istream& commands) {
  for (std::string line; !toldToQuit_ && std::getline(commands, line);)
    if (!ObeyNext(line)) return false;
  return true;
}

// Plays a file up to its first failing line, and tells where that was. With nested includes each
// file adds its own line, the innermost first.
bool Driver::ObeyFile(const std::filesystem::path& file, const Words& given) {
  const auto lines = LinesOf(file, given);
  if (!lines) return Fail("cannot read " + file.string());
  // Includes inside this file are looked up beside it. The former folder comes back at the end,
  // after a failure too.
  const auto before = std::exchange(folder_, file.parent_path());
  size_t number = 0;
  bool good = true;
  while (good && number < lines->size() && !toldToQuit_) good = ObeyNext((*lines)[number++]);
  // The number was raised before the line was obeyed, so it already counts from 1.
  if (!good) out_ << "  in line " << number << " of " << file.filename().string() << std::endl;
  folder_ = before;
  return good;
}

// A script that the game walks out on hasn't been played.
bool Driver::ObeyNext(const std::string& line) {
  if (App::Get().IsQuitting() && !WordsOf(line).empty()) return Fail("the game has ended before " + line);
  return Obey(line);
}

bool Driver::Obey(const std::string& line) {
  const Words words = WordsOf(line);
  if (words.empty()) return true;
  // Obeys the rest of the line and carries on whatever comes of it. A failure still prints its
  // message.
  if (words[0] == "try" && words.size() > 1) {
    Obey(line.substr(line.find("try") + 3));
    return true;
  }
  {
    std::lock_guard guard(LogLock());
    // Drops what was there when the last command began, and whatever a wait has read. If that
    // command began with 4 lines and 3 came while it ran, the 4 go and the 3 stay. So "wait log"
    // also finds what the command just before it has caused.
    log_.erase(log_.begin(), log_.begin() + std::max(std::exchange(logRead_, 0), logAtCommand_));
    logAtCommand_ = log_.size();
  }
  std::string forms;
  for (const Command& command : Commands()) {
    const std::string form = command.form;
    if (Fits(form, words)) {
      const bool good = (this->*command.run)(words);
      out_.flush();
      return good;
    }
    // Gathers the forms that begin with the same word, so that the message can show how the
    // command is written.
    if (form.substr(0, form.find(' ')) == words[0]) forms += (forms.empty() ? "" : ", or ") + form;
  }
  return Fail(forms.empty() ? "unknown command " + words[0] : "\"" + line + "\" isn't " + forms);
}

bool Driver::Fail(std::string why) {
  std::replace(why.begin(), why.end(), '\n', ' ');  // always one line, whatever a label says
  out_ << "failed: " << why << std::endl;
  return false;
}

bool Driver::Answer(const std::string& what) {
  out_ << what << std::endl;
  return true;
}

void Driver::Pass(double seconds) {
  // Steps by the chosen pace, the last step being whatever is left. The small bound keeps rounding
  // errors from adding an almost empty frame: 0.05 s at 60 frames a second is 3 frames, not 4.
  for (; seconds > 1e-6; seconds -= frame_) {
    Clock::Advance(std::min(frame_, seconds));
    App::Get().Frame();
  }
}

// Asks before the first frame, so what is already true answers "after 0.00 s", and a limit of 0
// still asks once. The seconds are the game's, not real ones.
bool Driver::WaitUntil(double seconds, const std::function<bool()>& done) {
  double passed = 0;
  for (; !done(); passed += frame_) {
    if (passed >= seconds || App::Get().IsQuitting()) return false;
    Pass(frame_);
    // The game's clock can run ahead of real time, so without this pause others would get hardly
    // any time to answer.
    std::this_thread::sleep_for(Breath());
  }
  char answer[32];
  std::snprintf(answer, sizeof answer, "after %.2f s", passed);
  return Answer(answer);
}

// A list's rows share their name with the hidden one that they are copied from.
static SceneObject* FindSwitchedOn(SceneObject* node, std::string_view path) {
  if (path.empty()) return node;
  const std::string_view name = path.substr(0, path.find('/'));
  for (SceneObject* child : node->Children())
    if (child->ActiveSelf() && child->Name() == name)
      if (SceneObject* found = FindSwitchedOn(child, path.substr(std::min(path.size(), name.size() + 1)))) return found;
  return nullptr;
}

// A window's name and a path below it; or an object of the scene. Without one, `missing` says how far the path leads.
SceneObject* Driver::Seek(const std::string& place, std::string& missing) {
  SceneObject* best = nullptr;
  // No early end: of several windows that match, the last in the list counts.
  for (SceneObject* window : OpenWindows())
    if (place == window->Name() || place.starts_with(window->Name() + "/")) best = window;
  if (!best) best = World::Find(place.substr(0, place.find('/')));
  if (!best) {
    missing = "no window or object " + place + "; open: " + Names(OpenWindows());
    return nullptr;
  }
  // For "Login Panel/User" the name has 11 letters, so the path begins at 12. For the bare name
  // the rest is empty, and the window itself is found.
  const size_t rest = std::min(place.size(), best->Name().size() + 1);
  // A way through objects that are switched on is preferred. Only then does Find look by name
  // alone, so that Click can still say that a thing is switched off.
  if (SceneObject* found = FindSwitchedOn(best, place.substr(rest))) return found;
  if (SceneObject* found = best->Find(place.substr(rest))) return found;
  SceneObject* last = best;
  // Lengthens the path by one part each time, a, then a/b, then a/b/c, and keeps the deepest
  // object found. The message lists that one's children.
  for (size_t end = rest; end < place.size();) {
    end = std::min(place.find('/', end + 1), place.size());
    if (SceneObject* next = best->Find(place.substr(rest, end - rest))) last = next;
  }
  missing = "no " + place + "; " + last->Name() + " holds: " + Names(last->Children());
  return nullptr;
}

// Seek with its failure printed. Callers need only return false when they get null.
SceneObject* Driver::Place(const std::string& place) {
  std::string missing;
  SceneObject* found = Seek(place, missing);
  if (!found) Fail(missing);
  return found;
}

bool Driver::WaitText(const Words& w) {
  // Rewritten at each try, so a timeout reports what the place showed last, or why it wasn't
  // found.
  std::string there;
  const Wording wanted(w[3]);
  const auto shown = [&] {
    SceneObject* place = Seek(w[2], there);
    if (!place) return false;
    const std::string text = ShownText(place);
    there = w[2] + " shows \"" + text + "\"";
    return wanted.IsIn(text);
  };
  return WaitUntil(std::atof(w[4].c_str()), shown) || Fail(there);
}

bool Driver::Wait(const Words& w) {
  const std::string &what = w[1], &name = w[2];
  const double seconds = std::atof(w[3].c_str());
  const auto open = [&] {
    for (SceneObject* window : OpenWindows())
      if (window->Name() == name) return true;
    return false;
  };
  if (what == "window")
    return WaitUntil(seconds, open) || Fail("no window " + name + "; open: " + Names(OpenWindows()));
  if (what == "closed") return WaitUntil(seconds, [&] { return !open(); }) || Fail(name + " is still open");
  if (what == "scene")
    return WaitUntil(seconds, [&] { return World::SceneName() == name; }) || Fail("the scene is " + World::SceneName());
  const auto written = [&] {
    std::lock_guard guard(LogLock());
    // Reading stops right behind the match, so another wait for the same text needs another line.
    while (logRead_ < log_.size())
      if (log_[logRead_++].find(name) != std::string::npos) return true;
    return false;
  };
  return WaitUntil(seconds, written) || Fail("the log has no new line with " + name);
}

// Down, along the way, up; with the frames between that a real finger takes. Gives the path of what took the touch.
std::string Driver::Stroke(Vec2 from, Vec2 by) {
  // Taken before the touch, which may remove or cover what it hits.
  const std::string touched = NameOfHit(from);
  TouchSystem::Down(0, from);
  App::Get().Advance(kFrame);
  // A stroke without length is a tap, and gets no moves between down and up.
  const int steps = by.Length() > 0 ? 10 : 0;
  for (int i = 1; i <= steps; ++i) {
    TouchSystem::Move(0, from + by * (float(i) / float(steps)));
    App::Get().Advance(kFrame);
  }
  TouchSystem::Up(0, from + by);
  App::Get().Advance(kFrame);
  return touched;
}

// Touches the target as a player would and refuses if something else would take the touch. The
// distance comes in units and becomes pixels only for Stroke.
bool Driver::Finger(SceneObject* target, Vec2 by) {
  Vec2 from = MiddleOf(target);
  // Tried first, since a thing of the scene may be free at a place other than its middle.
  if (const auto inScene = PlaceInScene(target)) {
    from = *inScene;
  } else {
    SceneObject* hit = TouchSystem::Hit(from);
    if (!hit) return Fail(target->FullPath() + " takes no touch");
    // A caption may stand for the button that it lies on, in a list's row also for one that is no parent of it.
    // But a button that is off lets the touch through.
    const bool isUnder =
        target->IsBelow(hit) || (target->Get<Label>() && hit->Parent() && target->IsBelow(hit->Parent()) &&
                                 hit->Parent()->GetAbove<LoopItem>());
    // Hitting the target or something below it is fine. Otherwise the target must take no touches
    // of its own and lie on what was hit. A target with its own touch area is covered here, and
    // the click would go elsewhere.
    if (!hit->IsBelow(target) && (target->Get<TouchArea>() || !isUnder))
      return Fail("a touch on " + target->FullPath() + " reaches " + hit->FullPath());
  }
  return Answer(Stroke(from, by * Screen::UnitPixels()));
}

bool Driver::Click(const Words& w) {
  SceneObject* target = Place(w[1]);
  if (!target) return false;
  if (!target->ActiveInHierarchy()) return Fail(w[1] + " is switched off");
  if (w.size() > 2) {  // rows of a list have one name, and the player goes by what they say
    std::string others;
    const Wording wanted(w[2]);
    // Climbs from a label to the nearest object that holds the wanted node, or to null if none
    // does. Without a node in the command it gives the label itself.
    const auto rowOf = [&](SceneObject* said) {  // that has the wanted node; a heading may say the same and has none
      while (said && w.size() > 4 && !said->Find(w[4])) said = said->Parent();
      return said;
    };
    SceneObject *found = nullptr, *partly = nullptr;
    for (Label* label : target->GetAllBelow<Label>()) {
      const std::string text = StripMarkup(label->Text());
      if (!TouchSystem::Hit(MiddleOf(label->Object()))) continue;  // scrolled out of sight
      // Looks for the whole text and for a part of it in one pass. While the label found so far
      // has no row with the wanted node, a later one may replace it.
      if (!rowOf(found) && wanted.Is(text)) found = label->Object();
      if (!rowOf(partly) && wanted.IsIn(text)) partly = label->Object();
      others += (others.empty() ? "\"" : ", \"") + text + "\"";
    }
    // A partial match counts only when no exact one will do.
    if (!rowOf(found)) found = partly;
    if (!found) return Fail("nothing in " + w[1] + " says \"" + w[2] + "\", but " + others);
    target = found;
    if (w.size() > 4) {
      target = rowOf(found);
      if (!target) return Fail("what says \"" + w[2] + "\" has no " + w[4]);
      target = target->Find(w[4]);
    }
  }
  // The reference notices if the object is destroyed during the half second before the touch.
  const Ref<SceneObject> there = target;
  Pass(0.5);  // nobody presses twice within half a second
  return there ? Finger(target, {}) : Fail(w[1] + " went away before the finger was there");
}

bool Driver::Close(const Words& w) {
  const Ref<SceneObject> window = Place(w[1]);
  if (!window) return false;
  Pass(0.5);
  // Worked out after the pause, because the window may have moved or gone in the meantime.
  const auto way = window ? WayOutOf(window.Get()) : std::nullopt;
  if (!way) return Fail(w[1] + " has no button that closes it, and no room beside it");
  // The tap alone isn't enough: the window has to be gone within 3 seconds.
  return Answer(Stroke(*way, {})) && Wait({"wait", "closed", w[1], "3"});
}

bool Driver::Type(const Words& w) {
  SceneObject* target = Place(w[1]);
  if (!target) return false;
  const Ref<Input> input = target->GetBelow<Input>();
  if (!input) return Fail(w[1] + " takes no text");
  if (!Finger(target, {})) return false;
  if (!input) return Fail(w[1] + " went away under the finger");
  TouchSystem::Key("End");  // the finger has put the cursor anywhere
  // Clears the old text letter by letter through the keyboard. If a Backspace changes nothing the
  // loop ends, since it would otherwise never stop.
  while (!input->Value().empty()) {
    const std::string before = input->Value();
    TouchSystem::Key("Backspace");
    if (input->Value() == before) break;
  }
  TouchSystem::Type(w[2]);
  App::Get().Advance(kFrame);
  return true;
}

bool Driver::Drag(const Words& w) {
  SceneObject* target = Place(w[1]);
  return target && Finger(target, {float(std::atof(w[2].c_str())), float(std::atof(w[3].c_str()))});
}

bool Driver::Tap(const Words& w) {
  return Answer(Stroke(w.size() > 1 ? PointOf(w[1], w[2]) : MiddleOfScreen(), {}));
}

bool Driver::Swipe(const Words& w) {
  return Answer(w.size() > 3 ? Stroke(PointOf(w[1], w[2]), PointOf(w[3], w[4]))
                             : Stroke(MiddleOfScreen(), PointOf(w[1], w[2])));
}

// One step of one finger of several, or of a mouse's wheel.
bool Driver::Fingers(const Words& w) {
  if (w[0] == "wheel") {
    TouchSystem::Wheel(PointOf(w[1], w[2]), float(std::atof(w[3].c_str())));
  } else {
    const auto step = w[0] == "down" ? TouchSystem::Down : w[0] == "move" ? TouchSystem::Move : TouchSystem::Up;
    step(std::atoi(w[1].c_str()), PointOf(w[2], w[3]));
  }
  App::Get().Advance(kFrame);
  return true;
}

bool Driver::At(const Words& w) {
  SceneObject* target = Place(w[1]);
  if (!target) return false;
  // Back from pixels to whole units, so that the answer can be given to "tap" or "swipe" as it is.
  const Vec2 at = PlaceInScene(target).value_or(MiddleOf(target)) / Screen::UnitPixels();
  return Answer(std::to_string(int(at.x)) + " " + std::to_string(int(at.y)));
}

bool Driver::Hit(const Words& w) {
  return Answer(NameOfHit(PointOf(w[1], w[2])));
}

// For windows whose button stands somewhere else.
bool Driver::Send(const Words& w) {
  // Sending to nobody would look like success, so a misspelt name is refused here.
  if (!AppFacade::Instance()->HasObserver(w[1])) return Fail("nobody listens to " + w[1]);
  if (w.size() > 2)
    AppFacade::Instance()->SendByName(w[1], std::atoi(w[2].c_str()));
  else
    AppFacade::Instance()->SendByName(w[1]);
  App::Get().Advance(kFrame);
  return Answer("sent");
}

bool Driver::SendMember(const Words& w) {
  // Goes through the grades from R1 to R5 in the lists that the client holds at the moment, and
  // sends the first member of that name.
  for (int grade = UnionRGrade::R1; grade <= UnionRGrade::R5; ++grade)
    for (const UnionMemberPtr& member : UnionMemberDataCenter::Instance()->GetRgunionMmeber(grade)) {
      if (member->name() != w[3]) continue;
      AppFacade::Instance()->SendNotification(Notice<UnionMemberPtr>(w[1].c_str()), member);
      App::Get().Advance(kFrame);
      return Answer("sent");
    }
  return Fail("the last list of members had no " + w[3]);
}

// For windows that have no controller to hear anything.
bool Driver::Open(const Words& w) {
  if (!OpenBare(w[1])) return Fail("no template of a window is named " + w[1]);
  App::Get().Advance(kFrame);
  return Answer("opened");
}

bool Driver::Fill(const Words& w) {
  if (!FillWithSample(w[1])) return Fail(w[1] + " is not open, or has no sample");
  App::Get().Advance(kFrame);
  return Answer("filled");
}

// As if the game had come from there, from the next login on. Without a store one signs in by a typed name.
bool Driver::Store(const Words& w) {
  // Only "store NAME COUNTRY" has three words; "store none" has two.
  const bool isFromStore = w.size() > 2;
  LoginServerMgr::SetGameLogin(isFromStore ? LoginModel::Token : LoginModel::Login);
  Settings::Set("Phone.Channel", isFromStore ? w[1] : "Google");
  Settings::Set("Phone.Country", isFromStore ? w[2] : "");
  AndroidMyActivity::AskChannel();
  SDKMgr::InitChannel();
  AccountDataMgr::Instance()->Clear();
  AccountDataMgr::Instance()->Init();
  return Answer("the channel is " + std::string(EnumName(SDKMgr::Channel())));
}

// As in a tunnel.
bool Driver::Drop(const Words&) {
  if (!OwnServices()) return Fail(kNoServices);
  OwnServices()->Drop();
  App::Get().Advance(kFrame);
  return Answer("connection cut");
}

// As the player chooses it in the settings.
bool Driver::Language(const Words& w) {
  std::string known;
  // Without a name the language of the whole run is taken, and English if that isn't set.
  const std::string own = Settings::Text(kLanguage), wanted = w.size() > 1 ? w[1] : own.empty() ? "English" : own;
  for (int type = int(LanguageType::English); type <= int(LanguageType::Persian); ++type) {
    const std::string name = EnumName(LanguageType(type));
    if (name == wanted) {
      LocalizationMgr::SetType(LanguageType(type));
      return Answer("windows that open from now on speak " + name);
    }
    // The names passed on the way make up the message if none of them fits.
    known += " " + name;
  }
  return Fail("the languages are" + known);
}

bool Driver::Text(const Words& w) {
  SceneObject* target = Place(w[1]);
  if (!target) return false;
  return Answer(ShownText(target));
}

bool Driver::Tree(const Words& w) {
  if (w.size() < 2) {
    for (SceneObject* top : World::Tops()) PrintTree(out_, top, 0);
    return true;
  }
  SceneObject* target = Place(w[1]);
  if (!target) return false;
  PrintTree(out_, target, 0);
  return true;
}

bool Driver::Windows(const Words&) {
  const auto windows = OpenWindows();
  for (SceneObject* window : windows) out_ << window->Name() << std::endl;
  return !windows.empty() || Answer("none");
}

bool Driver::Scene(const Words&) {
  return Answer(World::SceneName());
}

bool Driver::Advance(const Words& w) {
  // A condition that is never met, so the wait plays its full time with the real pauses in
  // between. Its false result is expected and dropped.
  WaitUntil(std::atof(w[1].c_str()), [] { return false; });
  return Answer(w[1] + " s later");
}

bool Driver::Frame(const Words& w) {
  // Counts in frames of a sixtieth, whatever "pace" has set, and makes no real pauses.
  App::Get().Advance(std::atoi(w[1].c_str()) * kFrame);
  return true;
}

// As on a slow phone; waiting is then over that much sooner.
bool Driver::Pace(const Words& w) {
  // At 20 a frame lasts 0.05 s in Pass and in the waits. Touches keep their frames of a sixtieth.
  const double frames = std::atof(w[1].c_str());
  if (frames < 3 || frames > 60) return Fail("the game runs at 3 to 60 frames a second");
  frame_ = 1 / frames;
  return Answer(w[1] + " frames a second");
}

bool Driver::Shot(const Words& w) {
  App::Get().Advance(kFrame);
  // Remembers every active page, nested ones too, for "check pictured".
  for (SceneObject* window : WindowsInSight())
    for (UIBase* page : window->GetAllBelow<UIBase>())
      if (page->Object()->ActiveInHierarchy()) pictured_.insert(page->Object()->Name());
  const std::filesystem::path file = InLanguage(w[1]);
  // Once "words" has opened a file, each picture adds its texts there under the picture's name.
  if (words_.is_open()) WriteWords(file.stem());
  return Screen::SavePicture(file) ? Answer(file) : Fail("cannot write " + file.string());
}

bool Driver::TellWords(const Words& w) {
  const std::filesystem::path file = InLanguage(w[1]);
  // Replaces the file of an earlier "words", and starts a file of that name afresh.
  words_ = std::ofstream(file);
  return words_ ? Answer(file) : Fail("cannot write " + file.string());
}

// Of all open windows but those behind another one.
void Driver::WriteWords(const std::string& picture) {
  std::string all;
  for (SceneObject* window : WindowsInSight()) {
    // A popup throws away what was gathered so far, so only the last popup and the windows after
    // it are written down.
    if (auto* base = window->Get<UIBase>(); base && base->mUIType == UIType::Popup) all.clear();
    if (const std::string words = WordsIn(window); !words.empty()) all += "  " + window->Name() + "\n" + words;
  }
  words_ << picture << '\n' << all << std::flush;
}

bool Driver::Report(const Words& w) {
  App& app = App::Get();
  if (w[0] == "pause" || w[0] == "resume") app.ReportPause(w[0] == "pause");
  if (w[0] == "blur" || w[0] == "focus") app.ReportFocus(w[0] == "focus");
  if (w[0] == "back") app.ReportBack();
  if (w[0] == "escape") Engine::Keyboard::onEscape();
  if (w[0] == "return") Engine::Keyboard::onReturn();
  // Ends the loops of Obey and ObeyFile after this command, without counting as a failure.
  toldToQuit_ = w[0] == "quit";
  if (toldToQuit_) app.Quit();
  app.Advance(kFrame);
  return Answer(w[0] + " reported");
}

bool Driver::Include(const Words& w) {
  // The path starts from the folder of the script being played. The words after it become $1 and
  // onwards there.
  return ObeyFile(folder_ / w[1], {w.begin() + 2, w.end()});
}

// In the background that long.
bool Driver::Away(const Words& w) {
  App& app = App::Get();
  // Focus goes before the pause and returns after it, each with a frame for the game to take
  // notice.
  app.ReportFocus(false);
  app.ReportPause(true);
  app.Advance(kFrame);
  // Only the clock moves on. No frames are played while the game is paused.
  Clock::Advance(std::atof(w[1].c_str()));
  app.ReportPause(false);
  app.ReportFocus(true);
  app.Advance(kFrame);
  return Answer("back after " + w[1] + " s");
}

// From wherever the game is, through the login window, to the city.
bool Driver::Enter(const Words& w) {
  // From a scene past the start, the login window has to be called up first.
  if (!World::SceneName().empty() && World::SceneName() != "Start") {
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
    Pass(1);
  }
  // The steps are given as whole commands because the functions count their words from the
  // command's own. The first one that fails ends the chain with its own message.
  return Wait({"wait", "window", "Login Panel", "30"}) && Type({"type", "Login Panel/User", w[1]}) &&
         Click({"click", "Login Panel/LoginBtn"}) && Wait({"wait", "scene", "City", "60"}) &&
         Wait({"wait", "closed", "Loading Panel", "60"}) && Advance({"advance", "1"});
}

bool Driver::Server(const Words& w) {
  if (!OwnServices()) return Fail(kNoServices);
  std::vector<int> numbers;
  for (size_t i = 2; i < w.size(); ++i) numbers.push_back(std::atoi(w[i].c_str()));
  // The services answer with an empty text when all went well, and otherwise with the reason.
  const std::string failure = OwnServices()->Obey(w[1], numbers, UserDataMgr::Instance()->UserID());
  App::Get().Advance(3 * kFrame);
  return failure.empty() ? Answer("done") : Fail(failure);
}

// The second after the leap is played, so that whatever looks at the clock has seen it.
bool Driver::Skip(const Words& w) {
  App::Get().Advance(3 * kFrame);  // a request that is under way would seem to have got no answer
  // "skip 60" leaps 59 s at once and plays the last 1.1 s in frames. Below one second there is no
  // leap.
  Clock::Advance(std::max(std::atof(w[1].c_str()) - 1, 0.));
  WaitUntil(1.1, [] { return false; });
  return Answer(w[1] + " s later");
}

// As if the run had begun then: what was before changes neither the chances nor the clock.
bool Driver::Day(const Words& w) {
  // From the run's start to a whole minute, and a little more: there a moment earlier or later rounds to the same.
  constexpr double kMinute = 40.26;
  // The windows' clocks tick once a second of the game's own time: always in the same part of the day's seconds.
  Pass(std::ceil(Clock::TrueGameTime()) - Clock::TrueGameTime());
  // For day 2 with 100 s gone by, this is 172800 + 40.26 - 100 = 172740.26 s. A negative wait
  // would turn the clock back, so it is refused.
  const double wait = std::atof(w[1].c_str()) * 86400 + kMinute - Clock::RealTime();
  if (wait < 0) return Fail("that day has begun already");
  Random::Begin();
  Clock::Advance(wait);
  // The client keeps its clock while that is less than a second off.
  for (const int64_t time : {int64_t(0), Clock::UtcTicks() / 10'000'000})
    TimeDataMgr::Instance()->SetServerTime(int(time));
  return Advance({"advance", "1"});
}

// The middle of what the scene's camera sees, and half its height.
bool Driver::Where(const Words&) {
  const Camera* camera = GameCamera::SceneCamera.Get();
  if (!camera) return Fail("no scene has a camera");
  const Vec3 at = camera->Object()->Position();
  char answer[80];
  std::snprintf(answer, sizeof answer, "%.2f %.2f zoom %.2f", at.x, at.y, camera->Size());
  return Answer(answer);
}

bool Driver::Look(const Words& w) {
  SceneObject* target = Place(w[1]);
  if (!target) return false;
  const std::string path = target->FullPath();
  // Without the smooth move the camera is there at once, and the next command can touch the thing.
  GameCameraMgr::Instance()->MoveToBuilding(target->Position(), /*isSmoothTranslation=*/false);
  App::Get().Advance(3 * kFrame);
  return Answer(path);
}

// Two fingers about the middle of the screen; above 1 they part.
bool Driver::Pinch(const Words& w) {
  constexpr int kSteps = 10;
  const Vec2 middle = MiddleOfScreen();
  // Each finger starts 60 units from the middle: a factor of 2 moves it out to 120, a factor of
  // 0.5 in to 30.
  const float from = 60 * Screen::UnitPixels(), to = from * float(std::atof(w[1].c_str()));
  for (int step = 0; step <= kSteps + 1; ++step) {
    // The step after the last move lifts the fingers where they are, so the bound keeps them from
    // going further.
    const float apart = std::lerp(from, to, float(std::min(step, kSteps)) / kSteps);
    const auto finger = step == 0 ? TouchSystem::Down : step <= kSteps ? TouchSystem::Move : TouchSystem::Up;
    finger(0, middle + Vec2{apart, 0});
    finger(1, middle - Vec2{apart, 0});
    App::Get().Advance(kFrame);
  }
  return Answer("pinched");
}

bool Driver::Tile(const Words& w) {
  const Camera* camera = GameCamera::SceneCamera.Get();
  if (!camera || World::SceneName() != "Map") return Fail("the scene is " + World::SceneName());
  Pass(0.5);
  const Vec2 tile{float(std::atof(w[1].c_str())), float(std::atof(w[2].c_str()))};
  // From tile to world to screen. If a window covers that point it takes the tap, and the answer
  // names it.
  const Vec2 point = camera->ToScreen(CONTransUtil::MapToWorldPosition(tile));
  if (!ShowsScene(point)) return Fail("that tile isn't on the screen");
  return Answer(Stroke(point, {}));
}

bool Driver::Press(const Words& w) {
  SceneObject* target = Place(w.back());
  if (!target) return false;
  const Vec2 point = PlaceInScene(target).value_or(MiddleOf(target));
  const std::string path = target->FullPath();
  const int finger = w[0] == "on" ? std::atoi(w[1].c_str()) : 0;
  // Only finger 0 is remembered for "release". Others are lifted with "up" and their number.
  if (finger == 0) held_ = point;
  TouchSystem::Down(finger, point);
  App::Get().Advance(kFrame);
  return Answer(path);
}

bool Driver::Release(const Words&) {
  if (!held_) return Fail("no finger is down");
  // Forgets the place as it lifts the finger, so a second "release" fails.
  TouchSystem::Up(0, *std::exchange(held_, {}));
  App::Get().Advance(kFrame);
  return Answer("released");
}

bool Driver::Slide(const Words& w) {
  SceneObject* target = Place(w[1]);
  if (!target) return false;
  const Ref<Slider> slider = target->GetBelow<Slider>();
  if (!slider || !slider->IsEnabled()) return Fail(w[1] + " has no slider that can be moved");
  slider->SetValue(float(std::atof(w[2].c_str())));
  // Setting the value is no drag, so the end of one is reported by hand. The slider is tested
  // again, because whoever hears of the new value may have removed it.
  if (slider) slider->onDragFinished();
  App::Get().Advance(kFrame);
  return Answer(slider ? std::to_string(slider->Value()) : "gone");
}

bool Driver::Submit(const Words& w) {
  SceneObject* target = Place(w[1]);
  if (!target) return false;
  const Ref<Input> input = target->GetBelow<Input>();
  if (!input) return Fail(w[1] + " takes no text");
  // A field that is already being written in isn't touched again.
  if (!input->IsSelected() && !Finger(target, {})) return false;
  TouchSystem::Key("Enter");
  App::Get().Advance(kFrame);
  return Answer("submitted");
}

// To the field that is being written in.
bool Driver::Keys(const Words& w) {
  w[0] == "key" ? TouchSystem::Key(w[1]) : TouchSystem::Type(w[1]);
  App::Get().Advance(kFrame);
  return true;
}

bool Driver::Texts(const Words& w) {
  std::vector<SceneObject*> windows = OpenWindows();
  // If the place isn't found, Place has printed why, and the null in the list ends the command in
  // the loop below.
  if (w.size() > 1) windows = {Place(w[1])};
  for (SceneObject* window : windows) {
    if (!window) return false;
    for (Label* label : VisibleLabels(window))
      out_ << PlaceOf(label->Object()) << " \"" << StripMarkup(label->Text()) << '"' << std::endl;
  }
  return true;
}

bool Driver::Frames(const Words&) {
  if (!OwnServices()) return Fail(kNoServices);
  const auto frames = OwnServices()->Frames();
  // Each call shows only the frames since the last one.
  if (framesRead_ == frames.size()) return Answer("none");
  for (; framesRead_ < frames.size(); ++framesRead_) {
    const Services::Frame& frame = frames[framesRead_];
    out_ << (frame.fromClient ? "> " : "< ") << frame.id << " " << frame.name << std::endl;
  }
  return true;
}

bool Driver::Check(const Words&) {
  // One more frame, so that the windows are judged after the last change has been played.
  App::Get().Advance(kFrame);
  std::string all;
  const auto add = [&](const std::string& fault) { all += (all.empty() ? "" : "; ") + fault; };
  for (SceneObject* window : OpenWindows())
    for (const std::string& fault : FaultsOf(window)) add(fault);
  // Taking the errors empties the list, so each is reported by one check only. All faults are
  // gathered into a single message instead of stopping at the first.
  std::unique_lock guard(LogLock());
  for (const std::string& error : std::exchange(errors_, {})) add("the log says " + error);
  guard.unlock();
  return all.empty() ? Answer("nothing wrong") : Fail(all);
}

bool Driver::CheckPictured(const Words&) {
  // Compares the names of all known windows with the pages that "shot" has seen since the driver
  // began.
  const auto windows = WindowNames();
  std::string missing;
  for (const std::string& name : windows)
    if (!pictured_.contains(name)) missing += (missing.empty() ? "" : ", ") + name;
  return missing.empty() ? Answer("all " + std::to_string(windows.size()) + " windows are in a picture")
                         : Fail("no picture shows " + missing);
}

// The next check then minds only the others.
bool Driver::ExpectError(const Words& w) {
  std::unique_lock guard(LogLock());
  // Removes every error that contains the text. None at all is a failure, so an error that was
  // expected and didn't come stops the script.
  const size_t found = std::erase_if(errors_, [&](const std::string& error) { return error.find(w[2]) != error.npos; });
  guard.unlock();
  return found ? Answer("as expected") : Fail("the log has no new error with " + w[2]);
}

}  // namespace KorvGame
