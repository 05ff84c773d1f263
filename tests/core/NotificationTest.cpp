/*
 * Sends notices through the facade and through a LocalEventCenter and checks who hears them, in
 * what order and with which values. Handlers append words to a string, so one comparison covers
 * calls, order and values together. The facade is one object for the whole process, so mediators
 * and counters can outlive the test that made them; the tests therefore use notice names of their
 * own.
 */
#include <gtest/gtest.h>

#include "core/Command.h"
#include "core/GlobalEventMgr.h"
#include "core/Mediator.h"
#include "core/NotifyPublic.h"
#include "core/Proxy.h"
#include "engine/Log.h"
#include "util/Debuger.h"
#include "util/LuaEnvironment.h"

using namespace KorvGame;

namespace {

struct Window : Bindable {};
inline constexpr Notice<int, bool> ShowThing{"ShowThing"};
inline constexpr Notice<int> LooseThing{"LooseThing"};

inline constexpr Notice<int> Count{"count"};
inline constexpr Notice<std::string> Said{"text"};

// Three handlers hear ShowThing, with two, one and no parameters. A handler is called when the
// first values sent have exactly its types, and the handlers run in the order of the calls to On.
struct ThingMediator : BaseMediator<ThingMediator, Window> {
  ThingMediator() {
    On(ShowThing, &ThingMediator::HandleBoth);
    On(ShowThing, &ThingMediator::HandleFirst);
    On(ShowThing, &ThingMediator::HandleNone);
    On(LooseThing, &ThingMediator::HandleFirst);
    On(Said, &ThingMediator::HandleText);
  }
  void HandleBoth(int a, bool b) { log += "both" + std::to_string(a) + std::to_string(b) + " "; }
  void HandleFirst(int a) { log += "first" + std::to_string(a) + " "; }
  void HandleNone() { log += "none "; }
  void HandleText(const std::string& text) { log += text + " "; }
  std::string log;
};

// The entries written while it lives.
struct Logged {
  Logged() { Debuger::EnableLog = true; }
  std::vector<std::string> lines;
  // Stands after lines because members are initialised in the order of their declaration: the
  // vector must exist before the listener can push into it. The listener keeps this, so the
  // destructor has to take it out.
  int id = Engine::Log::Listen([this](auto, const std::string& line) { lines.push_back(line); });
  ~Logged() { Engine::Log::Unlisten(id); }
};

}  // namespace

TEST(Notification, HandlersGetTheFirstValuesOfExactlyTheirTypes) {
  Facade& facade = *AppFacade::Instance();
  auto mediator = std::make_shared<ThingMediator>();
  facade.RegisterMediator(mediator);
  // Gives the words of the handlers followed by the number of log entries, so a 0 at the end of an
  // expected text means that nothing was logged.
  auto hear = [&](auto&&... message) {
    Logged logged;
    mediator->log.clear();
    facade.SendByName(message...);
    return mediator->log + std::to_string(logged.lines.size());
  };
  EXPECT_EQ(hear("ShowThing", 5, true), "both51 first5 none 0");
  EXPECT_EQ(hear("ShowThing", 5), "first5 none 0");  // too few values: no word about it
  EXPECT_EQ(hear("ShowThing"), "none 0");
  EXPECT_EQ(hear("LooseThing", 5L), "1");  // another type: logged
  EXPECT_EQ(hear("LooseThing", 7, 8, 9), "first7 0");
  EXPECT_EQ(hear("text", "letters"), "letters 0");
  EXPECT_EQ(hear("nobody", 1), "0");

  // Scripts know no int and no bool.
  LuaEnvironment lua;
  mediator->log.clear();
  lua.DoString("AppFacade.SendNotification('ShowThing', 5, true); AppFacade.SendNotification('text', 'letters')");
  EXPECT_EQ(mediator->log, "both51 first5 none letters ");

  // And they may have a controller hear what it never did.
  facade.RemoveMediator("ThingMediator");
  // base calls the list that was replaced, and returning own lets the class's own handler have
  // what the script does not want, so ShowThing is heard as before.
  lua.DoString(R"lua(
    hotfix("ThingMediator", "ListNotificationInterests", function(self)
      local names = base.Mediator.ListNotificationInterests(self)
      names[#names + 1] = "news"
      return names
    end)
    hotfix("ThingMediator", "HandleNotification", function(self, notification)
      if notification:Name() ~= "news" then return own end
      local words, count, isNew, none = notification:Values()
      heard = #words .. words[2] .. count .. tostring(isNew) .. tostring(none)
    end))lua");
  // Registered only after the hotfix, so that the longer list with "news" is in place when the
  // facade takes the mediator in.
  facade.RegisterMediator(mediator);
  EXPECT_EQ(hear("ShowThing", 5, true), "both51 first5 none 0");
  // The script writes 2 words, the second of them b, then 3 and true; a fourth value was not sent
  // and reads as nil, hence 2b3truenil.
  facade.SendByName("news", std::vector<std::string>{"a", "b"}, 3, true);
  lua.DoString("assert(heard == '2b3truenil', heard); AppFacade.SendNotification('news', {'c', 'd', 'e'}, 4)");
  lua.DoString("assert(heard == '3d4nilnil', heard)");
}

namespace {

int sExecuted = 0;
struct GoToCityCommand : SimpleCommand {
  void Execute(const INotification&) override { ++sExecuted; }
};
KORV_COMMAND(GoToCityCommand)

int sTrained = 0;
struct TrainMediator : BaseMediator<TrainMediator, Window> {
  void OnRegister() override { ++sTrained; }
};
KORV_MEDIATOR(TrainMediator)

struct MarketMediator : BaseMediator<MarketMediator, Window> {};
KORV_MEDIATOR(MarketMediator)
struct CityProxy : BaseProxy<CityProxy> {};
KORV_PROXY(CityProxy)

}  // namespace

TEST(AppFacade, TheCitysControllersComeAndGoAndOthersStay) {
  auto* facade = AppFacade::Instance();
  EXPECT_TRUE(facade->HasProxy("CityProxy"));
  EXPECT_TRUE(facade->HasMediator("MarketMediator"));
  EXPECT_FALSE(facade->HasMediator("PVEStageMediator"));
  facade->SendNotification(NotifyPublic::GoToCity);
  facade->SendNotification(NotifyPublic::GoToCity);
  EXPECT_EQ(sExecuted, 2);

  // Holding the pointer keeps the first mediator alive after its removal, so the one made later
  // cannot have the same address and the comparisons below mean something.
  auto first = facade->RetrieveMediator("TrainMediator");
  EXPECT_EQ(TrainMediator::Instance(), first.get());
  facade->InitCityMediator();
  EXPECT_EQ(sTrained, 1);
  facade->RemoveCityMediator();
  EXPECT_FALSE(facade->HasMediator("TrainMediator"));
  EXPECT_TRUE(facade->HasMediator("MarketMediator"));
  facade->InitCityMediator();
  EXPECT_EQ(sTrained, 2);
  EXPECT_NE(facade->RetrieveMediator("TrainMediator"), first);
  EXPECT_EQ(TrainMediator::Instance(), first.get());  // who asks by class keeps the first
}

namespace {

inline constexpr Notice<> Ring{"Ring"};

// Writes its name when it rings, after doing what the test wants.
struct Bell : Mediator {
  Bell(
      std::string name, std::string* log, std::function<void()> first = [] {})
      : Mediator(name) {
    On(Ring, &Bell::Hear);
    log_ = log;
    first_ = std::move(first);
  }
  void Hear() {
    // May remove this very bell, whose name and log are still used below, so whoever delivers the
    // notice must keep it alive until Hear returns.
    first_();
    *log_ += MediatorName() + " ";
  }
  void OnRemove() override { *log_ += "-" + MediatorName() + " "; }
  std::string* log_;
  std::function<void()> first_;
};

}  // namespace

TEST(Notification, IsDeliveredToWhoListenedWhenItWasSent) {
  auto& facade = *AppFacade::Instance();
  std::string log;
  auto ring = [&] {
    log.clear();
    facade.SendNotification(Ring);
    return log;
  };
  // While ringing, a removes itself and b and adds d. The removals are written at once, a and b
  // still ring because they were listening when the notice went out, and d waits for the next one.
  facade.RegisterMediator(std::make_shared<Bell>("a", &log, [&] {
    facade.RemoveMediator("a");
    facade.RemoveMediator("b");
    facade.RegisterMediator(std::make_shared<Bell>("d", &log));
  }));
  facade.RegisterMediator(std::make_shared<Bell>("b", &log));
  facade.RegisterMediator(std::make_shared<Bell>("c", &log));
  facade.RegisterMediator(std::make_shared<Bell>("c", &log));  // the first of a name stays
  EXPECT_EQ(ring(), "-a -b a b c ");
  EXPECT_EQ(ring(), "c d ");
  {
    // Lives on the stack and is handed over by reference, so the facade does not own it; with the
    // end of the block it must be gone from there too.
    Bell window("window", &log);
    facade.RegisterMediator(window);
    EXPECT_EQ(ring(), "c d window ");
  }
  EXPECT_EQ(ring(), "c d ");  // destroyed without a word
  EXPECT_FALSE(facade.HasMediator("window"));
  facade.RemoveMediator("c");
  facade.RemoveMediator("d");
  EXPECT_EQ(ring(), "");
}

// What happens when a constructor asks for the facade while that is being made.
TEST(Notification, ASecondFacadeFails) {
  AppFacade::Instance();
  EXPECT_THROW(AppFacade(), std::logic_error);
  EXPECT_TRUE(AppFacade::Instance()->HasProxy("CityProxy"));
}

TEST(LocalEventCenter, CallsListenersOfExactlyTheEventsTypes) {
  LocalEventCenter events;
  std::string log;
  struct Ear : Bindable {
    std::string* log;
    LocalEventCenter* events;
    void Hear(int n) { *log += std::to_string(n) + " "; }
    void Once(int n) {
      // Takes itself out in the middle of a broadcast; the two listeners behind it must still be
      // called.
      events->RemoveListener(Count, {this, &Ear::Once});
      *log += "once ";
    }
  } ear;
  ear.log = &log;
  ear.events = &events;
  events.AddListener(Count, {&ear, &Ear::Once});
  // Added twice and called twice, which the log shows as 1 1. One RemoveListener takes one of them
  // away, so the 2 is written once.
  events.AddListener(Count, {&ear, &Ear::Hear});
  events.AddListener(Count, {&ear, &Ear::Hear});
  Logged logged;
  // The name "count" already belongs to int, so a listener for float is refused with one log
  // entry, and broadcasts with other types reach nobody.
  EXPECT_FALSE(events.AddListener(Notice<float>("count"), [](float) {}));
  EXPECT_EQ(logged.lines.size(), 1u);
  events.Broadcast(Count, 1);
  events.Broadcast(Notice<float>("count"), 1.f);
  events.Broadcast(Notice<>("count"));
  EXPECT_EQ(log, "once 1 1 ");
  events.RemoveListener(Count, {&ear, &Ear::Hear});
  events.Broadcast(Count, 2);
  EXPECT_EQ(log, "once 1 1 2 ");

  events.AddListener(Notice<>("kept"), [&] { log += "kept"; });
  events.MarkAsPermanent("kept");
  events.Cleanup();
  log.clear();
  events.Broadcast(Count, 3);
  events.Broadcast(Notice<>("kept"));
  EXPECT_EQ(log, "kept");
}
