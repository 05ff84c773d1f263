// What chat and mail cost: one more message and a scrolling frame with few and with many held, the filter of words, and
// the report of the largest rally.

#include "Playing.h"
#include "model/social/ChatDataCenter.h"
#include "model/social/ChatNotifyPublic.h"
#include "model/social/IllegalWordsUtils.h"
#include "model/social/MailBase.h"
#include "model/social/MailMgr.h"
#include "protocol/Chat.pb.h"
#include "protocol/Mail.pb.h"
#include "ui/UIMgr.h"

using namespace KorvGame;
using namespace KorvGame::Bench;

namespace {

// One chat line, sent inside the program as the notification for new messages, so that no
// connection has a part in the time.
void HearOne() {
  PB::Proto::ChatPack pack;
  pack.set_pid(3);
  pack.set_name("Cedric");
  pack.set_type(101);
  pack.set_message("Rich fields around <440:764>, and nobody on them. Who comes along tonight? <003>");
  AppFacade::Instance()->SendNotification(ChatNotifyPublic::NetPushNewMessage, std::vector{pack});
}

// The window is opened first, so the messages arrive while it is there. The loop goes by what
// channel 0 holds and not by what was sent: lines already there count, and a channel that kept
// fewer than asked for would never let it end.
void OpenChatWith(int64_t messages) {
  AppFacade::Instance()->SendNotification(ChatNotifyPublic::OpenChatMainWindow);
  Go(0.5);
  while (ChatDataCenter::Instance()->GetChatChannel(0)->GetLength() < messages) HearOne();
  Go();
}

void OneMoreMessage(benchmark::State& state) {
  const Playing playing;
  OpenChatWith(state.range());
  for (auto _ : state) HearOne();
}
// The count is fixed because each turn adds a message: a run that begins with 50 ends with at most
// 250, one that begins with 5,000 with at most 5,200.
BENCHMARK(OneMoreMessage)->Arg(50)->Arg(5000)->Iterations(200)->Unit(benchmark::kMicrosecond);

void ScrollingChatFrame(benchmark::State& state) {
  const Playing playing;
  OpenChatWith(state.range());
  auto* list = UIMgr::Instance()->Find("ChatMain Panel")->Trans()["scrollViewBg/scrollView"].scrollView();
  int frame = 0;
  for (auto _ : state) {
    // A hundred frames go one way by 30 each, the next hundred go back: frame 99 still gives -30,
    // frame 100 gives 30. The 1,000 iterations are thus five trips of 3,000 there and back.
    list->MoveRelative({0, frame++ / 100 % 2 ? 30.f : -30.f, 0});
    Go();
  }
}
BENCHMARK(ScrollingChatFrame)->Arg(50)->Arg(5000)->Iterations(1000)->Unit(benchmark::kMicrosecond);

void Filter300Letters(benchmark::State& state) {
  const Playing playing;
  // The sentence has 31 letters and is added until 300 are reached, so ten copies with 310 letters
  // are filtered.
  std::string text;
  while (text.size() < 300) text += "Ask a Moderator about the walls";
  for (auto _ : state) benchmark::DoNotOptimize(IllegalWordsUtils::Filter(text));
}
BENCHMARK(Filter300Letters)->Iterations(20000)->Unit(benchmark::kMicrosecond);

// Thirty lords on each side with every kind of soldier, and thirty bonuses: nearly a whole frame of the connection.
PB::Proto::Mail LargestReport() {
  PB::Proto::Mail mail;
  mail.mutable_content()->set_type(306);
  auto& report = *mail.mutable_content()->mutable_fight_report();
  for (auto* side : {report.mutable_attack(), report.mutable_defence()}) {
    side->set_id(1);
    side->mutable_petinfo()->set_character_cfg_id(201);
    for (int i = 0; i < 30; ++i) {
      side->add_units()->set_name("Aldric");
      auto& bonus = *side->add_army_attrs();
      bonus.set_id(30001 + i);
      bonus.set_value(500);
    }
    for (int i = 0; i < 32; ++i) {
      // Four families of eight: i = 0 gives 2010001, i = 5 gives 2020002 and i = 31 gives 2040008.
      const int kind = 2010001 + i % 4 * 10000 + i / 4;
      side->add_soldier_record()->set_cfg_id(kind);
      // The units must have been added by the loop above. Each of the 30 gets all 32 kinds, which
      // makes 960 records a side besides the side's own 32.
      for (auto& troop : *side->mutable_units()) troop.add_soldier_record()->set_cfg_id(kind);
    }
  }
  return mail;
}

void OpeningTheLargestReport(benchmark::State& state) {
  const Playing playing;
  // Built once before the measuring, so that filling the report is no part of an opening.
  const MailBasePtr report = MailBase::Readonly(LargestReport());
  MeasureOpenings(
      state, [&] { MailMgr::EnsureSubWinow(report); }, Popping("MailFightReport Panel2"));
}
BENCHMARK(OpeningTheLargestReport)->Iterations(30)->Unit(benchmark::kMillisecond);

}  // namespace
