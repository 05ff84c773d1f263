#pragma once
// State machines of scene objects: one object for each state, and orders to change between them.
//
//   class HarvestState : public FSM::State<CityState, CityFSMComponent> {
//    public:
//     HarvestState() : State(CityState::Harvest) {}
//     void Enter(const FSM::StateArgs& args) override;
//   };

#include <any>
#include <memory>
#include <vector>

#include "util/Debuger.h"
#include "util/EnumName.h"
#include "util/Hotfix.h"
#include "util/OrderedMap.h"

namespace KorvGame::FSM {

// What a change brings along; only the states know what it means.
using StateArgs = std::vector<std::any>;
inline const StateArgs kNoArgs;

// T: the enumeration of states, U: the machine.
template <class T, class U>
class State {
 public:
  explicit State(T state) : SelfState(state) { HOTFIX_CONSTRUCTED(this, state); }
  virtual ~State() = default;

  U* Machine = nullptr;
  const T SelfState;
  bool Transition = false;  // only to the states that AddTransition names

  virtual void Initialize() { HOTFIX(this); }
  virtual void Enter(const StateArgs& args) { HOTFIX(this, args); }
  virtual void Execute(const StateArgs& args) { HOTFIX(this, args); }
  virtual void Exit(const StateArgs& args) { HOTFIX(this, args); }

  void AddTransition(T state) {
    HOTFIX(this, state);
    if (!Allows(state)) next_.push_back(state);
  }
  void DeleteTransition(T state) {
    HOTFIX(this, state);
    std::erase(next_, state);
  }
  bool IsTransition(T state) const {
    HOTFIX(this, state);
    return !Transition || Allows(state);
  }

 private:
  bool Allows(T state) const {
    HOTFIX(this, state);
    return std::find(next_.begin(), next_.end(), state) != next_.end();
  }
  std::vector<T> next_;
};

template <class T, class U>
class StateMachine {
 public:
  using StateBase = State<T, U>;

  virtual ~StateMachine() = default;

  StateBase* CurrentState() const {
    HOTFIX(this);
    return current_;
  }
  StateBase* LastState() const { return last_; }

  void AddState(std::unique_ptr<StateBase> state) {  // the first one of a value stays
    HOTFIX(this, state);
    const T value = state->SelfState;
    states_.Add(int(value), std::move(state));
  }

  void Initialize(T state, U* machine, const StateArgs& args = kNoArgs) {
    HOTFIX(this, state, machine, args);
    for (auto& [value, one] : states_) {
      one->Machine = machine;
      one->Initialize();
    }
    current_ = last_ = GetState(state);
    if (current_) current_->Enter(args);
  }

  // Also to the present state, which then ends and begins anew.
  virtual void ChangeState(T state, const StateArgs& args = kNoArgs) {
    HOTFIX(this, state, args);
    const auto* next = states_.Find(int(state));
    if (!next) return Debuger::LogError("状态机查找不到状态：" + EnumName(state));
    if (!current_) return;  // not begun yet
    if (!current_->IsTransition(state)) return Debuger::LogError("状态机查找不到状态转换条件：" + EnumName(state));
    last_ = current_;
    current_->Exit(args);
    current_ = next->get();
    current_->Enter(args);
  }

  void UpdateState(const StateArgs& args = kNoArgs) {
    HOTFIX(this, args);
    if (current_) current_->Execute(args);
  }

  StateBase* GetState(T state) const {
    HOTFIX(this, state);
    if (const auto* found = states_.Find(int(state))) return found->get();
    Debuger::LogError(EnumName(state) + " Not Find");
    return nullptr;
  }
  bool IsCurrentState(T state) const {
    HOTFIX(this, state);
    return current_ && current_->SelfState == state;
  }
  bool IsLastState(T state) const {
    HOTFIX(this, state);
    return last_ && last_->SelfState == state;
  }
  bool IsCurrentState(const StateBase* state) const {
    HOTFIX(this, state);
    return state && current_ == state;
  }

 private:
  StateBase *current_ = nullptr, *last_ = nullptr;
  OrderedMap<int, std::unique_ptr<StateBase>> states_;
};

}  // namespace KorvGame::FSM
