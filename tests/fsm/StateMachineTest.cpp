/*
 * Drives a state machine and reads its behaviour from a string. The states write their name, the
 * step and the first argument into their machine, so one comparison shows who was called, in which
 * order and with what. The fixture adds the states and keeps the last line logged, by which the
 * refusals are checked.
 */
#include <gtest/gtest.h>

#include "engine/Log.h"
#include "fsm/StateMachine.h"

using namespace KorvGame;
using namespace KorvGame::FSM;

namespace {

// Negative and with wide gaps, so a state cannot be found by using its value as an index.
enum class Mood { Calm = -1, Angry = 4, Asleep = 7, Lost = 900 };

class Guard : public StateMachine<Mood, Guard> {
 public:
  std::string told;
  std::string Take() { return std::exchange(told, {}); }
};

struct Speaking : State<Mood, Guard> {
  Speaking(Mood mood, std::string name) : State(mood), name(std::move(name)) {}
  void Say(const char* step, const StateArgs& args = {}) {
    // The first argument must be an int, or any_cast throws. Entering calm with {1} gives
    // "calm.enter1 ".
    Machine->told += name + "." + step + (args.empty() ? "" : std::to_string(std::any_cast<int>(args[0]))) + " ";
  }
  void Initialize() override { Say("initialize"); }
  void Enter(const StateArgs& args) override { Say("enter", args); }
  void Execute(const StateArgs& args) override { Say("execute", args); }
  void Exit(const StateArgs& args) override { Say("exit", args); }
  std::string name;
};

struct Machine : testing::Test {
  Machine() : listener(Engine::Log::Listen([this](auto, const std::string& line) { logged = line; })) {
    Debuger::EnableLog = true;
    guard.AddState(std::make_unique<Speaking>(Mood::Calm, "calm"));
    guard.AddState(std::make_unique<Speaking>(Mood::Angry, "angry"));
    // A second state for the same mood is ignored: "second" turns up in no trace.
    guard.AddState(std::make_unique<Speaking>(Mood::Angry, "second"));
  }
  ~Machine() override { Engine::Log::Unlisten(listener); }
  std::string Logged() { return std::exchange(logged, {}); }
  Guard guard;
  std::string logged;
  int listener;
};

}  // namespace

TEST_F(Machine, EndsOneStateBeforeItBeginsTheNext) {
  guard.Initialize(Mood::Calm, &guard, {1});
  EXPECT_EQ(guard.Take(), "calm.initialize angry.initialize calm.enter1 ");
  EXPECT_TRUE(guard.IsLastState(Mood::Calm));
  guard.ChangeState(Mood::Angry, {2});
  guard.UpdateState();
  // The arguments of the change go to the state that is left as well as to the one that is
  // entered.
  EXPECT_EQ(guard.Take(), "calm.exit2 angry.enter2 angry.execute ");
  EXPECT_TRUE(guard.IsCurrentState(Mood::Angry) && guard.IsLastState(Mood::Calm));
  guard.ChangeState(Mood::Angry);
  EXPECT_EQ(guard.Take(), "angry.exit angry.enter ");
  // Changing to the same state leaves and enters it again, so it becomes the last state too.
  EXPECT_EQ(guard.LastState(), guard.CurrentState());
  const Speaking other(Mood::Angry, "other");
  EXPECT_TRUE(guard.IsCurrentState(guard.GetState(Mood::Angry)) && !guard.IsCurrentState(&other));
}

TEST_F(Machine, RefusesWhatItDoesNotKnowAndWhatAStateForbids) {
  guard.Initialize(Mood::Asleep, &guard);
  EXPECT_EQ(Logged(), "Asleep Not Find");
  guard.Take();
  guard.UpdateState();
  guard.ChangeState(Mood::Calm);  // not before it has begun
  EXPECT_EQ(guard.Take(), "");

  guard.Initialize(Mood::Calm, &guard);
  guard.Take();
  guard.ChangeState(Mood::Lost);
  EXPECT_EQ(Logged(), "状态机查找不到状态：900");
  auto* calm = guard.CurrentState();
  // From here on the state may be left only for moods that were added to it.
  calm->Transition = true;
  guard.ChangeState(Mood::Angry);
  EXPECT_EQ(Logged(), "状态机查找不到状态转换条件：Angry");
  EXPECT_EQ(guard.Take(), "");
  calm->AddTransition(Mood::Angry);
  calm->AddTransition(Mood::Angry);
  // Adding twice counts once, so a single deletion is enough.
  calm->DeleteTransition(Mood::Angry);
  EXPECT_FALSE(calm->IsTransition(Mood::Angry));
  calm->AddTransition(Mood::Angry);
  guard.ChangeState(Mood::Angry);
  EXPECT_EQ(guard.Take(), "calm.exit angry.enter ");
}
