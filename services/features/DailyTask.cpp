// The chores of the day, and the five chests that their points open.

#include "config/records/TaskRecords.pb.h"
#include "protocol/DailyTask.pb.h"
#include "services/Activities.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

// The rows of DailyTaskPB.
const std::map<Deed, int> kChoreOf = {
    {Deed::Harvested, 1}, {Deed::Trained, 2}, {Deed::Built, 3},  {Deed::Researched, 4}, {Deed::Hunted, 5},
    {Deed::Gathered, 6},  {Deed::Wished, 7},  {Deed::Helped, 8}, {Deed::Campaigned, 9}, {Deed::Healed, 10}};

// One day's work of one player: times done by task id, points earned, and the ids of chests
// already opened. CountChore fills it, the reward request reads it and marks the chests, and a new
// day replaces it whole.
struct Chores {
  std::map<int, int> done;
  int points = 0;
  std::set<int> claimed;
};

// The rows follow the castle's present level, so raising the castle during the day changes the
// chests on offer, while points and claimed ids stay.
std::vector<const DailyTaskRewardPB*> ChestsOf(Player& p) {
  std::vector<const DailyTaskRewardPB*> chests;
  for (auto& row : Table<DailyTaskRewardData>().dailytaskrewardpb())
    if (row.level() == p.Of<City>().Level(BuildType::Castle)) chests.push_back(&row);
  return chests;
}

// Points are a threshold and aren't spent: with 60 points, chests at 20, 40 and 60 can all be
// opened, each once.
bool CanOpen(Player& p, const DailyTaskRewardPB& chest) {
  return p.Of<Chores>().points >= chest.points() && !p.Of<Chores>().claimed.contains(chest.boxid());
}

template <class Message>
void ListChests(Player& p, Message& message) {
  for (auto* chest : ChestsOf(p)) {
    BoxState& box = *message.add_stateitem();
    box.set_box_id(chest->boxid());
    // True means already opened, not ready to be opened.
    box.set_state(p.Of<Chores>().claimed.contains(chest->boxid()));
  }
}

void TellChests(Player& p) {
  DailyTaskBoxChangePush push;
  push.set_receive_num(int(std::ranges::count_if(ChestsOf(p), [&](auto* chest) { return CanOpen(p, *chest); })));
  p.Push(push);
}

// A harvest or a batch of soldiers counts once, however large it is.
void CountChore(Player& p, Deed deed, int64_t count, int) {
  const auto chore = kChoreOf.find(deed);
  if (chore == kChoreOf.end() || p.isResident) return;
  const auto& row = RowOf(Table<DailyTaskData>().dailytaskpb(), chore->second);
  // A first deed makes the entry, starting at 0. What is left of the chore caps the count: with 4
  // of 5 done, helping 3 times adds min(3, 1) = 1. The minimum is taken in 64 bits, before the
  // cast to int.
  int& done = p.Of<Chores>().done[row.id()];
  const int times =
      int(std::min<int64_t>(deed == Deed::Helped || deed == Deed::Campaigned ? count : 1, row.num() - done));
  // A finished chore ends here, with no points and no push.
  if (times == 0) return;
  done += times;
  p.Of<Chores>().points += times * row.singlepoints();
  DailyTaskScoreIncreasePush push;
  push.set_increase_score(times * row.singlepoints());
  ListChests(p, push);
  p.PushAfterAnswer(push);
  p.AfterAnswer(TellChests);
}

const Feature dailyTasks([] {
  OnDeed(CountChore);
  OnEntered(TellChests);
  OnNewDay([](Player& p) {
    p.Of<Chores>() = {};
    TellChests(p);
  });
  // "deed KIND COUNT": as if he had done it. Kinds are counted as in services/Deeds.h, from 0.
  OnOrder("deed", [](Player& p, const std::vector<int>& kindAndCount) {
    Did(p, Deed(kindAndCount.at(0)), kindAndCount.at(1));
  });

  On([](Player& p, const DailyTaskListReq&, DailyTaskListResp& answer) {
    for (auto [id, times] : p.Of<Chores>().done) {
      auto& item = *answer.add_item();
      item.set_task_id(id);
      item.set_finished_num(times);
    }
    answer.set_total_score(p.Of<Chores>().points);
    // Midnight is the end of the running day, so its start lies one day before.
    answer.set_open_time(Midnight(p.realm) - kSecondsADay);
    answer.set_end_time(Midnight(p.realm));
    ListChests(p, answer);
  });

  On([](Player& p, const RecvDailyTaskRewardReq& ask, RecvDailyTaskRewardResp& answer) {
    // The list is kept in a local because the iterator found in it is used until the end of the
    // handler.
    const auto chests = ChestsOf(p);
    const auto chest = std::ranges::find(chests, ask.id(), &DailyTaskRewardPB::boxid);
    // The end check must come first, as CanOpen reads the row. CanOpen also refuses a chest that
    // was already claimed.
    Require(chest != chests.end() && CanOpen(p, **chest), kGone);
    p.Of<Chores>().claimed.insert(ask.id());
    for (auto& itemAndCount : Entries((*chest)->reward())) {
      // Here at() throws on an entry with fewer than two numbers, so the plain indexing below
      // stays in range.
      p.Give(itemAndCount.at(0), itemAndCount.at(1));
      AddTo(answer.mutable_item(), itemAndCount[0], itemAndCount[1]);
    }
    p.AfterAnswer(TellChests);
  });
});

}  // namespace
}  // namespace KorvGame::Services
