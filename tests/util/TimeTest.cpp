/*
 * Drives the game's clocks and timers through a headless application and checks what they report
 * and which callbacks they run. Each test moves time itself: Pass advances the application with
 * its frames, while Sleep moves the clock alone and then runs a single frame, as after waking up.
 * The server clock, the timers by handle and the logic timers are reached through shared
 * instances, so the order of the steps within a test matters. The expected numbers are sums of all
 * the time passed or slept up to that point.
 */
#include "../HeadlessApp.h"
#include "util/BaseUtil.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"
#include "util/FromAbove.h"
#include "util/LogicTimeMgr.h"
#include "util/TimeDataMgr.h"
#include "util/TimeMgr.h"

using namespace KorvGame;
namespace Clock = Engine::Clock;

namespace {

class Time : public HeadlessApp {
 protected:
  // The zone is set by a free function and not on the fixture, so it would outlast the test that
  // changed it.
  ~Time() { Clock::SetTimeZone(""); }
  static void Pass(double seconds) { App::Get().Advance(seconds); }
  // The phone is asleep: clocks go on, frames don't.
  static void Sleep(double seconds) {
    // The clock has to move before the frame, so that everything that fell due in the meantime
    // meets just this one frame.
    Clock::Advance(seconds);
    App::Get().Frame();
  }
  static TimeDataMgr& Server() { return *TimeDataMgr::Instance(); }
};

struct Progress {
  int begin = 0, total = 0, pass = 0;
  int begin_time() const { return begin; }
  int total_time() const { return total; }
  int pass_time() const { return pass; }
};
struct LineProgress {
  int total = 0, pass = 0;
  int total_time() const { return total; }
  int pass_time() const { return pass; }
};

}  // namespace

TEST_F(Time, TheServerClockIsSetOnlyWhenItIsOff) {
  Pass(100);  // the application has run for a while before anyone asks
  const int start = int(Clock::UtcSeconds());
  EXPECT_EQ(Server().ServerTime(), start);
  Pass(10);
  // The clock reads start + 10 by now. Being told a time one second off leaves it as it was, while
  // the 490 seconds further down are taken over.
  Server().SetServerTime(start + 11);
  EXPECT_EQ(Server().ServerTime(), start + 10);
  Server().SetServerTime(start + 500);
  EXPECT_EQ(Server().ServerTime(), start + 500);
  Sleep(3600);
  EXPECT_EQ(Server().ServerTime(), start + 4100);
}

TEST_F(Time, TicksComeAtTheirRateAndAFailingListenerDisturbsNobody) {
  int seconds = 0, tenths = 0, frames = 0;
  TimeInfo info;
  // Added first on purpose: if its exception got out of the event, the listener after it would
  // count nothing.
  Server().OnSecondEvent.Add([](int) { throw std::runtime_error("broken window"); });
  // A tick counts only if the time it hands over is what the server clock says at that moment.
  Server().OnSecondEvent.Add([&](int now) { seconds += now == Server().ServerTime(); });
  // Each tick brings the progress of one info up to date, and must also bear a null pointer.
  Server().OnTimerEvent.Add([&](TimerProgress progress) { ++tenths, progress(&info), progress(nullptr); });
  Server().OnUpdateEvent.Add([&] { ++frames; });
  // The listener holds info by reference, so it may be filled after being captured. Of its 10
  // seconds 4 pass, which leaves 6.
  info = TimeInfo(Server().ServerTime(), 10);
  Engine::Log::Echo(false);
  Pass(4);
  Engine::Log::Echo(true);
  EXPECT_EQ(seconds, 4);
  // Tenths don't fall exactly on frames, so one more or less is allowed. Frames are exact: 4
  // seconds at 60 a second are 240.
  EXPECT_NEAR(tenths, 40, 1);
  EXPECT_EQ(frames, 240);
  EXPECT_EQ(info.RemainTime(), 6);
}

TEST_F(Time, ADayEndsOnceHoweverManyWereSlept) {
  // A multiple of 86400, so a midnight in UTC. The clock starts 100 seconds before it, is 2
  // seconds short after the first Pass and 3 seconds beyond after the second.
  constexpr int kMidnight = 19700 * 86400;
  int days = 0;
  Server().SetServerTime(kMidnight - 100);
  Server().OnNextDayEvent.Add([&] { ++days; });
  Pass(98);
  EXPECT_EQ(days, 0);
  Pass(5);
  EXPECT_EQ(days, 1);
  // Three midnights go by in this sleep, but the event comes once, raising days from 1 to 2.
  Sleep(3 * 86400);
  Pass(3);
  EXPECT_EQ(days, 2);
  Server().SetServerTime(kMidnight + 9 * 86400 + 5);  // a midnight that was jumped isn't told
  Pass(3);
  EXPECT_EQ(days, 2);
  // The last second of a day gives the midnight that follows. Midnight itself already belongs to
  // the new day and gives the next one.
  EXPECT_EQ(TimeDataMgr::GetDayEndTime(86399), 86400);
  EXPECT_EQ(TimeDataMgr::GetDayEndTime(86400), 2 * 86400);
}

TEST_F(Time, CallsForLater) {
  std::vector<std::string> calls;
  const auto note = [&](const char* name) { return [&calls, name] { calls.push_back(name); }; };
  // Without a delay the call is made at once, before DelayedExecute returns and without a frame.
  Server().DelayedExecute(0, note("now"));
  EXPECT_EQ(calls.size(), 1u);
  Server().DelayedExecute(2, note("2s"));
  // An empty function falls due during the Pass(20) below and must do no harm.
  Server().DelayedExecute(5, nullptr);
  Server().ExecuteForNextFrame(note("next"));
  Server().RepeatFunc(note("never"), 0);
  Pass(1);
  EXPECT_EQ(calls, (std::vector<std::string>{"now", "next"}));
  Pass(1.1);
  EXPECT_EQ(calls.back(), "2s");

  std::vector<int> at;
  const double start = Clock::RealTime();
  // Every second, after a wait of 2, for 3.5 seconds: the first call comes at 2 + 1 = 3, and the
  // last before 5.5 is at 5. Rounding hides the fraction of a frame by which a call is late.
  Server().RepeatFunc([&] { at.push_back(int(std::lround(Clock::RealTime() - start))); }, 1, 2, 3.5f);
  Pass(20);
  EXPECT_EQ(at, (std::vector<int>{3, 4, 5}));
}

TEST_F(Time, CountdownsEndInTheSecondOfTheirEnd) {
  struct Case {
    int now, remain;
    float progress;
    bool ended;
  };
  // The countdown runs from 1000 to 1100. Before its start the progress goes below zero, (900 -
  // 1000) / 100 = -1, but after its end it stays at 1 and the remainder at 0. The 7 is handed
  // through untouched.
  for (const Case& c : {Case{1050, 50, 0.5f, false}, Case{1099, 1, 0.99f, false}, Case{900, 200, -1, false},
                        Case{1100, 0, 1, true}, Case{INT32_MAX, 0, 1, true}}) {
    Server().SetServerTime(c.now);
    const TimeInfo info(Progress{1000, 100, 7});
    EXPECT_EQ(std::tuple(info.RemainTime(), info.TimeProgress(), info.IsTimeEnd(), info.PassTime()),
              std::tuple(c.remain, c.progress, c.ended, 7));
  }
  Server().SetServerTime(5000);
  // Without a beginning of its own, the start is reckoned back from now: 5000 - 30 = 4970.
  TimeInfo line(LineProgress{100, 30});
  EXPECT_EQ(std::tuple(line.StartTime(), line.RemainTime(), line.TimeProgress()), std::tuple(4970, 70, 0.3f));
  // A null source changes nothing, so the 70 seconds stay.
  line.SetTime(static_cast<const Progress*>(nullptr));
  EXPECT_EQ(line.RemainTime(), 70);
  // Start and total together exceed an int, and the remainder stops at the largest one.
  EXPECT_EQ(TimeInfo(INT32_MAX, INT32_MAX).RemainTime(), INT32_MAX);
  // A countdown of no length counts as complete, even with its start 1000 seconds ahead; there is
  // nothing to divide by.
  EXPECT_EQ(TimeInfo(6000, 0).TimeProgress(), 1);
}

TEST_F(Time, HandleTimersCatchUpOnceAFrameAndCountSleep) {
  TimeMgr& timers = *TimeMgr::Instance();
  int fired = 0;
  const int id = timers.ScheduleUpdate([&] { ++fired; }, 1, true);
  EXPECT_EQ(id, 1);
  Pass(2.05);
  EXPECT_EQ(fired, 2);
  Sleep(3.5);  // 5.55 s so far
  EXPECT_EQ(fired, 3);
  // Calls were due at 3, 4 and 5 seconds, and the one frame after the sleep made only the first.
  // The next frames make up for the other two, one each.
  Pass(0.1);
  EXPECT_EQ(fired, 5);
  timers.Pause(id);
  // Paused time doesn't count: the timer goes on from 5.65 seconds, so 0.3 more isn't enough for
  // the sixth call and another 0.1 is.
  Pass(10);
  timers.Resume(id);
  Pass(0.3);
  EXPECT_EQ(fired, 5);
  Pass(0.1);
  EXPECT_EQ(fired, 6);
  timers.SpeedUp(id, 4);
  Pass(1);
  EXPECT_EQ(fired, 10);
  timers.Start(id);  // at the usual speed again
  Pass(1.01);
  EXPECT_EQ(fired, 11);
  timers.Close(id);
  // Closing a timer twice, or the handle 0, must do nothing.
  timers.Close(id);
  timers.Close(0);
  Pass(3);
  EXPECT_EQ(fired, 11);
}

TEST_F(Time, HandleTimersDontMindTheirNeighbours) {
  TimeMgr& timers = *TimeMgr::Instance();
  int once = 0, late = 0;
  double running = 0;
  timers.ScheduleUpdate([] { throw std::runtime_error("broken panel"); }, 0, true);
  const int one = timers.ScheduleOnce([&] { ++once; }, 1, true, [&](double seconds) { running = seconds; });
  // Closes one timer and adds another while the timers are being run, which must not upset the
  // round.
  const int first =
      timers.ScheduleUpdate([&] { timers.Close(one), timers.ScheduleUpdate([&] { ++late; }, 1, true); }, 2, true);
  Engine::Log::Echo(false);
  Pass(1.5);
  EXPECT_EQ(once, 1);
  EXPECT_NEAR(running, 1, 0.02);
  // Started at 1.5 seconds it would fire at 2.5, but the repeating timer closes it at 2. So once
  // stays 1, and the timer added at 2 fires at 3.
  timers.Start(one);  // it had stopped, but is still known
  Pass(0.6);
  timers.Close(first);
  Pass(1);
  EXPECT_EQ(once, 1);
  EXPECT_EQ(late, 1);
  Engine::Log::Echo(true);
}

TEST_F(Time, LocalTimesUseTheOffsetOfTheirMoment) {
  constexpr int kWinter = 1704067200, kSummer = 1719835200;  // 2024-01-01 00:00 and 2024-07-01 12:00 UTC
  Clock::SetTimeZone("Europe/London");                       // in 1970 an hour ahead all year
  EXPECT_EQ(DataUtil::ConvertUnixTime(kWinter), "2024/01/01 00:00:00");
  EXPECT_EQ(DataUtil::GetTimeConvert1(kSummer), "2024-07-01 13:00:00");
  // This one keeps to UTC even in summer, an hour behind the local time above.
  EXPECT_EQ(DataUtil::LondonConvertUnixTime(kSummer), "2024/07/01 12:00:00");
  // The way back must use the offset of each moment too. Zero lies in 1970, when the winter offset
  // would be wrong.
  for (int moment : {kWinter, kSummer, 0})
    EXPECT_EQ(DataUtil::ConvertDateTime(DateTime::FromUnixLocal(moment)), moment);
  EXPECT_EQ(DataUtil::ConverNetTime(DateTime::Of(1, 2, 3, 4, 5, 6, 7)), "0001/02/03 04:05:06.007");
  // GetTime gives the beginning of the current hour, hence the multiple of 3600 and the distance
  // of at most an hour.
  EXPECT_EQ(DataUtil::GetTime() % 3600, 0);
  EXPECT_LE(Clock::UtcSeconds() - DataUtil::GetTime(), 3600);
  EXPECT_EQ(DataUtil::GetCurrTime(), "2023/11/14 22:13:20.000");
}

TEST_F(Time, AgesAreToldByTheServersClock) {
  FromAbove::XLAT = [](const std::string& key, bool, bool) { return key == "InAMin" ? "just now" : "{0} " + key; };
  const int now = 1'800'000'000;  // far from the device's own
  TimeDataMgr::Instance()->SetServerTime(now);
  // Stores how far the two clocks are apart, 3600 seconds here, so that a device time of now +
  // 3630 is 30 seconds after the server's now.
  TimeMgr::Instance()->CalculateIntervalTime(now + 3600);  // the phone's clock was set since the login
  EXPECT_EQ(TimeMgr::Instance()->GetLastTime(now + 3630), 30);
  struct Case {
    int age;
    const char* text;
  };
  // Each limit is tried from both sides. Parts of a unit are dropped, as in 3599 / 60 = 59, a
  // moment in the future gives no text, and from a full day on the date is told.
  for (auto [age, text] : {Case{-1, ""}, Case{59, "just now"}, Case{60, "1 minsAgo"}, Case{3599, "59 minsAgo"},
                           Case{86399, "23 hoursAgo"}, Case{86400, "2027-1-14"}})
    EXPECT_EQ(DataUtil::GetTimeConvert(now - age), text);
  FromAbove::XLAT = [](const std::string& key, bool, bool) { return key; };
}

TEST_F(Time, UnixTimeCanBeAligned) {
  const int64_t ticks = BaseUtil::ToTicks(1000);
  // Parts of a second round down, but a tick before 1970 gives 0 and not -1.
  EXPECT_EQ(BaseUtil::ToUnixTime(ticks - 1), 999);
  EXPECT_EQ(BaseUtil::ToUnixTime(BaseUtil::ToTicks(0) - 1), 0);
  BaseUtil::AlignSystemTime(100);
  EXPECT_EQ(BaseUtil::ToUnixTime(ticks), 900);
  BaseUtil::AlignSystemTime(-100);
}

TEST_F(Time, LogicTimersRunOnWhatTheyAreFed) {
  LogicTimeMgr& timers = *LogicTimeMgr::Instance();
  std::string told;
  // A timer without an interval is refused, with 0 for its number.
  EXPECT_EQ(timers.AddTimer(
                0, 0, [&] { told += "!"; }, 0),
            0u);
  // Times are in milliseconds, and a last argument of 0 means no limit. The first call comes after
  // delay and interval, at 500.
  const uint32_t endless = timers.AddTimer(
      200, 300, [&] { told += "e"; }, 0);
  EXPECT_EQ(endless, 1u);
  timers.AddTimer<int, std::string>(
      0, 1000, [&](int i, std::string s) { told += s + std::to_string(i); }, 7, "c", 2);
  const auto feed = [&](float seconds) {
    told.clear();
    timers.OnUpdate(seconds);
    return told;
  };
  EXPECT_EQ(feed(0.4f), "");
  // At 1100 in total the endless timer is owed the calls of 500 and 800 but makes one. The step of
  // 0 seconds below makes the next.
  EXPECT_EQ(feed(0.7f), "ec7");  // once a step, and the rest is kept
  EXPECT_EQ(feed(0), "e");
  timers.RemoveTimer(endless);
  EXPECT_EQ(feed(1), "c7");  // the second and last one
  EXPECT_EQ(feed(9), "");
}
