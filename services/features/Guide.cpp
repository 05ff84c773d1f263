// Which lessons of the guide a player has had. Whoever came while the switch "guide" was off has had them all.

#include "services/Guide.h"

#include <set>

#include "config/records/TaskRecords.pb.h"
#include "protocol/NewbieGuide.pb.h"
#include "services/Faults.h"
#include "services/Lord.h"
#include "services/Residents.h"
#include "services/Tables.h"

namespace KorvGame::Services {

using namespace PB::Proto;

namespace {

constexpr int kLastLesson = 99;  // higher numbers are steps, and seconds of the film

struct Lessons {
  std::set<int> finished;
};

void SkipGuide(Player& p) {
  for (auto& node : Table<PB::Table::NewbieGuideData>().newbieguidepb()) p.Of<Lessons>().finished.insert(node.id());
}

const Feature guide([] {
  OnNewPlayer([](Player& p) {
    if (!p.realm.Switches().guide) SkipGuide(p);
  });
  OnVeteran(SkipGuide);
  OnEnterAnswer([](Player& p, EnterGameServerResp& answer) {
    for (int id : p.Of<Lessons>().finished) answer.add_newbie_id(id);
  });
  On([](Player& p, const NewbieGuideReq& ask, NewbieGuideResp& answer) {
    if (ask.id() >= 1 && ask.id() <= kLastLesson) p.Of<Lessons>().finished.insert(ask.id());
    answer.set_id(ask.id());
  });
});

}  // namespace

void MakeBeginner(Player& p) {
  p.Of<Lessons>().finished.clear();
}

}  // namespace KorvGame::Services
