/*
 * Checks that Lua scripts can replace C++ operations while the program runs. An operation starts
 * with HOTFIX and its arguments; a script names the class and the operation, and its function then
 * gets those arguments and gives the result. Returning "own" lets the C++ body run, which also
 * happens when the script fails. The classes at the top cover the kinds of arguments, results and
 * inheritance, and the tests install scripts against them. Replacements last as long as their
 * LuaEnvironment, so each test has one of its own.
 */
#include <list>
#include <map>
#include <string>
#include <thread>
#include <vector>

#include "../HeadlessApp.h"
#include "engine/Log.h"
#include "engine/Routine.h"
#include "util/BaseCalls.h"
#include "util/Format.h"
#include "util/Hotfix.h"
#include "util/LuaEnvironment.h"

using namespace KorvGame;

namespace {

// Left incomplete on purpose: HOTFIX has to compile with pointers and references to types it knows
// nothing about.
class Unknown;  // never defined
enum class Mood { Calm = 0, Angry = 7 };
struct Point {
  float x = 0, y = 0;
};
// Its constructor takes away the default one. Type traits call it copyable, since a vector
// declares a copy constructor whatever it holds, but really copying it wouldn't compile.
struct Odd {
  std::vector<std::unique_ptr<int>> parts;
  explicit Odd(int) {}
};

// Operations of every shape that the game has.
struct Thing : Bindable {
  int size = 3;
  std::string name = "thing";
  // Room for values that scripts keep with one object; the replaced Grow(int) counts in it.
  Script::Extras LuaExtendtionDic;

  Thing() {
    size = 4;
    // Comes last, so that a script gets the object with its size already 4.
    HOTFIX_CONSTRUCTED(this);
  }
  int Size() const {
    HOTFIX(this);
    return size;
  }
  // Shares its name with the next one, so a script picks this one as "Grow(int)".
  void Grow(int by) {
    HOTFIX(this, by);
    size += by;
  }
  void Grow(const std::string& word) {
    HOTFIX(this, word);
    size += int(word.size());
  }
  static std::string Title(const char* of, Mood mood) {
    // There is no object to pass, so the script's function has no self either.
    HOTFIX(of, mood);
    return std::string(of) + std::to_string(int(mood));
  }
  // Gives a reference, so a text made by a script must be kept somewhere after the call.
  const std::string& Name() const {
    HOTFIX(this);
    return name;
  }
  // The two references are results as well: the script returns them after the bool, in this order.
  bool TryFind(int key, std::string& found, int& place) {
    HOTFIX(this, key, found, place);
    return false;
  }
  std::optional<int> Maybe(std::optional<int> in) {
    HOTFIX(this, in);
    return std::nullopt;
  }
  std::map<std::string, int> Count(const std::vector<std::string>& words) {
    HOTFIX(this, words);
    return {};
  }
  Thing* Other(Thing* other, Ref<Thing> third) {
    HOTFIX(this, other, third);
    return nullptr;
  }
  int Ask(Delegate<int(int)> question) {
    HOTFIX(this, question);
    return 0;
  }
  Delegate<int(int)> Answer() {
    HOTFIX(this);
    return {};
  }
  Point Middle(Point a, const Point& b) {
    HOTFIX(this, a, b);
    return {};
  }
  // These need only compile: nobody knows what an Unknown is, and nobody can make or copy an Odd.
  void Vague(const Unknown& a, Unknown* b, std::shared_ptr<Unknown> c, Ref<Unknown> d) { HOTFIX(this, a, b, c, d); }
  // References to plain types, containers and optionals, set from the script's results in the
  // order of the parameters.
  void Sort(std::vector<int>& numbers, Point& middle, std::pair<int, std::string>& both, std::optional<int>& last,
            int& count) {
    HOTFIX(this, numbers, middle, both, last, count);
  }
  // A script can't make an Odd, so a reference to one has to come from this body.
  Odd& Strange(std::unique_ptr<Odd> odd, const std::map<int, std::unique_ptr<Odd>>& all) {
    HOTFIX(this, odd, all);
    static Odd one{1};
    return one;
  }
};

// Self tells the shared body which class it runs for. That is how a script can replace GetData for
// Jars and leave Books alone.
template <class Row, class Self, class Key>
struct Shelf : Bindable {
  int GetData(Key id) {
    HOTFIX(this, id);
    return 0;
  }
};
struct Books : Shelf<Point, Books, int> {};
struct Jars : Shelf<Point, Jars, int> {};
// Has a GetData of its own that calls the inherited one. Both start with HOTFIX on the same
// object, so a replacement for Crates could be found twice in one call.
struct Crates : Shelf<Point, Crates, int> {
  int GetData(int id) {
    HOTFIX(this, id);
    return Shelf::GetData(id) + 10;
  }
};

struct Door : Bindable {
  std::string said;
  virtual int Open(int wide) {
    HOTFIX(this, wide);
    said += "door ";
    return wide;
  }
  virtual std::string Sound() const { return "creak"; }
  virtual void Knock(const Odd& who) { said += std::to_string(who.parts.size()); }
};
// Open does its own part and then Door's, doubling the result: without scripts, Open(3) gives 6.
struct Gate : Door {
  int Open(int wide) override {
    HOTFIX(this, wide);
    said += "gate ";
    return Door::Open(wide) * 2;
  }
  std::string Sound() const override { return "clang"; }
  void Knock(const Odd& who) override { HOTFIX(this, who); }
  Routine Close(int steps) {
    HOTFIX_ROUTINE(this, steps);
    said += "closed ";
    co_await NextFrame{};
  }
};
// Lets scripts call Door's version as base.Door.Open, even on a Gate. Sound and Knock have no
// HOTFIX in Door and can be reached all the same.
KORV_BASE_CALL(Door, Open)
KORV_BASE_CALL(Door, Sound)
KORV_BASE_CALL(Door, Knock)

}  // namespace

TEST(Hotfix, AReplacementReachesWhatItsClassHasOverridden) {
  LuaEnvironment lua;
  lua.DoString(R"lua(
    hotfix("Gate", "Open", function(self, wide)
      assert(base.Door.Sound(self) == "creak")
      return base.Door.Open(self, wide) + 100
    end)
    hotfix("Gate", "Knock", function(self, who) base.Door.Knock(self, who) end))lua");
  Gate gate;
  // Called as a Door, it still arrives at Gate's replacement, which takes 3 from Door's body and
  // adds 100.
  EXPECT_EQ(static_cast<Door&>(gate).Open(3), 103);
  // The base call inside Door's own replacement runs the C++ body, not the replacement again,
  // which would never end.
  lua.DoString("hotfix('Door', 'Open', function(self, wide) return -base.Door.Open(self, wide) end)");
  EXPECT_EQ(Door().Open(3), -3);
  // Gate's base call passes by Door's new replacement too; otherwise this would be 97.
  EXPECT_EQ(gate.Open(3), 103);
  gate.said.clear();
  Odd odd(0);
  odd.parts.resize(7);
  gate.Knock(odd);  // can't be copied: it is the same one
  EXPECT_EQ(gate.said, "7");
  // A base call without an object is an error in the script, not a call on null.
  EXPECT_THROW(lua.DoString("base.Door.Open(nil, 3)"), std::runtime_error);
}

using HotfixInFrames = HeadlessApp;
TEST_F(HotfixInFrames, AReplacedRoutineGoesOnWithTheScripts) {
  {
    // The inner block closes the scripts while the app of the fixture is still open.
    LuaEnvironment lua;
    lua.DoString(R"lua(
      steps = 0
      hotfix("Gate", "Close", function(self, count)
        return coroutine.create(function()
          for i = 1, count do steps = i; coroutine.yield() end
          steps = "done"
        end)
      end))lua");
    Gate gate;
    // The coroutine runs up to its first yield at once, so steps is 1 before any frame has passed.
    const RoutineHandle closing = StartRoutine(gate.Close(3));
    for (const char* steps : {"1", "2", "3", "'done'"}) {
      lua.DoString(std::string("assert(steps == ") + steps + ", steps)");
      // Each frame resumes it once: 2, then 3, and in the third frame the loop ends and sets
      // "done".
      Frames();
    }
    EXPECT_FALSE(closing.Running());
    EXPECT_EQ(gate.said, "");
    lua.DoString("hotfix('Gate', 'Close', function() end)");  // none given: it is over at once
    EXPECT_FALSE(StartRoutine(gate.Close(3)).Running());
    lua.DoString("hotfix('Gate', 'Close', nil)");
    // The own body is back and waits for the next frame, so it is still running.
    EXPECT_TRUE(StartRoutine(gate.Close(3)).Running());
    EXPECT_EQ(gate.said, "closed ");
  }
}

TEST(Hotfix, AReplacementTakesTheArgumentsAndGivesTheResult) {
  Thing t, other;
  LuaEnvironment lua;
  // Each replacement gives a result that its own body can't, so a call that slipped past it would
  // show.
  lua.DoString(R"lua(
    hotfix("Thing", "Size", function(self) return 40 end)
    hotfix("Thing", "Title", function(of, mood) return of .. "/" .. mood end)
    hotfix("Thing", "Name", function(self) return "patched" end)
    hotfix("Thing", "TryFind", function(self, key) return true, "at " .. key, key * 2 end)
    hotfix("Thing", "Maybe", function(self, n) return n and n + 1 end)
    hotfix("Thing", "Count", function(self, words)
      local counts = {}
      for i, word in ipairs(words) do counts[word] = (counts[word] or 0) + i end
      return counts
    end)
    hotfix("Thing", "Other", function(self, other, third) return other == third and other or self end)
    hotfix("Thing", "Ask", function(self, question) return question(5) end)
    hotfix("Thing", "Answer", function(self) return function(n) return n * n end end)
    hotfix("Thing", "Middle", function(self, a, b) return b end)
    hotfix("Shelf", "GetData", function(self, id) return id + 1 end)
    hotfix("Jars", "GetData", function(self, id) return id + 2 end)
    hotfix("Shelf<Odd>", "GetData", function(self, id) return id + 3 end)
    hotfix("Thing", "Grow(int)", function(self, by)
      self.LuaExtendtionDic.grown = (self.LuaExtendtionDic.grown or 0) + by
      if self.LuaExtendtionDic.grown > 5 then return own end
    end))lua");
  EXPECT_EQ(t.Size(), 40);
  EXPECT_EQ(Thing::Title("a", Mood::Angry), "a/7");
  EXPECT_EQ(t.Name(), "patched");
  std::string found;
  int place = 0;
  EXPECT_TRUE(t.TryFind(21, found, place));
  // The key 21 comes back as "at 21" and doubled as 42.
  EXPECT_EQ(found + std::to_string(place), "at 2142");
  EXPECT_EQ(t.Maybe(4), 5);
  EXPECT_EQ(t.Maybe({}), std::nullopt);
  // Lua counts from 1, so "a" at places 1 and 3 adds up to 4.
  EXPECT_EQ(t.Count({"a", "b", "a"}), (std::map<std::string, int>{{"a", 4}, {"b", 2}}));
  EXPECT_EQ(t.Other(&other, &other), &other);
  // A null Ref arrives as nil and differs from other, so the script gives self.
  EXPECT_EQ(t.Other(&other, nullptr), &t);
  EXPECT_EQ(t.Ask([](int n) { return n + 100; }), 105);
  EXPECT_EQ(t.Answer()(6), 36);
  EXPECT_EQ(t.Middle({1, 2}, {3, 4}).y, 4);
  EXPECT_EQ(Books().GetData(6), 7);
  EXPECT_EQ(Jars().GetData(6), 8);  // what a class inherits can be replaced for it alone
  EXPECT_EQ((Shelf<Odd, Point, int>().GetData(6)), 9);

  t.Grow(3);  // kept from happening
  // The replacement is for Grow(int) alone, so this one runs as written and takes size from 4 to
  // 8.
  t.Grow("four");
  EXPECT_EQ(t.size, 8);
  // The count kept with the object is now 3 + 3 = 6, above 5, so the script returns "own" and 3 is
  // added.
  t.Grow(3);  // let through
  EXPECT_EQ(t.size, 11);

  // The constructor goes by the name of the class.
  lua.DoString("hotfix('Thing', 'Thing', function(self) made = self end)");
  Thing constructed;  // its own work is done, and then the script's
  EXPECT_EQ(constructed.size, 4);
  lua.DoString("assert(made and not LuaExtention.IsNull(made))");

  int elsewhere = 0;
  std::thread([&] { elsewhere = t.Size(); }).join();
  // The own body answers here with the real size, not the script's 40.
  EXPECT_EQ(elsewhere, 11);  // scripts run on the main thread only

  lua.DoString("hotfix('Thing', 'Size', nil)");
  EXPECT_EQ(t.Size(), 11);
}

// What it needn't copy is the caller's, and what it makes stays for as long as he can need it.
TEST(Hotfix, AReplacementSetsWhatItsCallerPassedAndGivesReferences) {
  Thing t, other;
  LuaEnvironment lua;
  lua.DoString(R"lua(
    hotfix("Thing", "Sort", function(self, numbers, middle, both, last)
      table.sort(numbers)
      return numbers, {x = middle.y, y = middle.x}, {both[1] + 1, both[2] .. "!"}, last and last + 1 or 7, #numbers
    end)
    hotfix("Thing", "Name", function(self) count = (count or 0) + 1; return ("name "):rep(9) .. count end)
    hotfix("Crates", "GetData", function() runs = (runs or 0) + 1; return own end))lua");
  std::vector<int> numbers{3, 1, 2};
  Point middle{4, 5};
  std::pair<int, std::string> both{6, "six"};
  std::optional<int> last;
  int count = 0;
  // The script sorts numbers, swaps x and y, adds to both parts of the pair, fills the empty
  // optional with 7 and gives the length as count.
  t.Sort(numbers, middle, both, last, count);
  EXPECT_EQ(numbers, (std::vector{1, 2, 3}));
  EXPECT_EQ(middle.x, 5);
  EXPECT_EQ(both, std::pair(7, std::string("six!")));
  EXPECT_EQ(last, 7);
  EXPECT_EQ(count, 3);

  // Both references are held at once, so the second result mustn't overwrite the first. At over 45
  // letters the texts are too long for a string's inner buffer, so a stale one would be noticed.
  const std::string &first = t.Name(), &second = t.Name();
  EXPECT_EQ(first.back(), '1');
  EXPECT_EQ(second.back(), '2');

  Crates().GetData(1);
  lua.DoString("assert(runs == 1, runs)");  // and not for the operation that it calls below it
}

TEST(Hotfix, AForgottenOrWrongResultIsNoneAndTheLogTells) {
  std::vector<std::string> log;
  const int id = Engine::Log::Listen([&](auto, const std::string& line) { log.push_back(line); });
  {
    LuaEnvironment lua;
    Thing t;
    // The first returns nothing and the second an empty table, which is wrong for a number or a
    // text but a proper empty map for Count.
    for (const char* body : {"", "return {}"}) {
      for (const char* name : {"Size", "Name", "Title", "Count", "Other", "Strange"})
        lua.DoString(Format("hotfix('Thing', '{0}', function() {1} end)", name, body));
      log.clear();
      EXPECT_EQ(t.Size(), 0);
      EXPECT_EQ(t.Name(), "");
      EXPECT_EQ(Thing::Title("a", Mood::Calm), "");
      // One line for each of the three calls above.
      EXPECT_EQ(log.size(), 3u);
      EXPECT_TRUE(t.Count({"a"}).empty());
      // Only the own body can make these.
      EXPECT_EQ(t.Other(&t, &t), nullptr);
      EXPECT_EQ(t.Strange(nullptr, {}).parts.size(), 0u);
      for (auto& line : log) EXPECT_NE(line.find("Thing::"), std::string::npos) << line;
    }
  }
  Engine::Log::Unlisten(id);
}

TEST(Hotfix, AFailingReplacementIsLoggedAndTheOwnBodyRuns) {
  std::vector<std::string> log;
  const int id = Engine::Log::Listen([&](auto, const std::string& line) { log.push_back(line); });
  {
    // The block ends the scripts before the last check, which needs them gone.
    LuaEnvironment lua;
    // self.nothing is nil, so looking into it raises an error.
    lua.DoString("hotfix('Thing', 'Size', function(self) return self.nothing.here end)");
    EXPECT_EQ(Thing().Size(), 4);
  }
  Engine::Log::Unlisten(id);
  ASSERT_EQ(log.size(), 1u);
  EXPECT_NE(log[0].find("Thing::Size"), std::string::npos) << log[0];
  EXPECT_EQ(Thing().Size(), 4);  // and nothing is left of it once the scripts are closed
}

TEST(Hotfix, ScriptsSeeWhenAnObjectIsGone) {
  LuaEnvironment lua;
  auto t = std::make_unique<Thing>();
  // Stores the object in a global, so the script holds on to it after the C++ side has destroyed
  // it.
  lua.DoString("hotfix('Thing', 'Grow', function(self) kept = self end)");
  t->Grow(1);
  lua.DoString("assert(kept.LuaExtendtionDic and not LuaExtention.IsNull(kept))");
  t.reset();
  lua.DoString("assert(LuaExtention.IsNull(kept))");
  // Reading a member of a destroyed object raises an error instead of touching its memory.
  EXPECT_THROW(lua.DoString("return kept.LuaExtendtionDic"), std::runtime_error);
}

// Each would leave a text of ours behind, which the sanitizer finds.
TEST(Hotfix, AnErrorOfTheScriptsLeapsOverNothingOfOurs) {
  LuaEnvironment lua;
  // Lua's errors can jump out of C++ code without running destructors. The 99 letters need memory
  // of their own, and the second argument fails after they have been taken in.
  for (const char* bad : {"print(('x'):rep(99), setmetatable({}, {__tostring = function() error('no name') end}))",
                          "LuaExtention.CreateArray(('x'):rep(99), 'many')"})
    EXPECT_THROW(lua.DoString(bad), std::runtime_error) << bad;
}

TEST(Hotfix, ScriptsReachNoFilesProcessesOrCompiledChunks) {
  LuaEnvironment lua;
  // "\27Lua" is how a compiled chunk begins. load reports a refusal by returning nil, so it takes
  // the assert to make that an error.
  for (const char* bad : {"io.open('x')", "os.execute('x')", "dofile('x')", "loadfile('x')", "debug.getregistry()",
                          "package.loadlib('x', 'y')", "string.dump(print)", "require('../x')", "require('/etc/x')",
                          "assert(load('\\27Lua'))"})
    EXPECT_THROW(lua.DoString(bad), std::runtime_error) << bad;

  std::vector<std::string> asked;
  // A loader gives the source of a module or nothing, and then require fails.
  lua.AddLoader([&](std::string& path) -> std::optional<std::string> {
    asked.push_back(path);
    if (path != "City.Fix_2") return std::nullopt;
    // The three dots hold the name that was asked for, which the script passes on for checking.
    return "local name = ... return {name = name}";
  });
  lua.DoString("assert(require('City.Fix_2').name == 'City.Fix_2'); assert(require('City.Fix_2'))");
  EXPECT_THROW(lua.DoString("require('missing')"), std::runtime_error);
  // City.Fix_2 was required twice but asked for once, since require keeps what it has loaded. The
  // paths refused above never got as far as a loader.
  EXPECT_EQ(asked, (std::vector<std::string>{"City.Fix_2", "missing"}));
}
