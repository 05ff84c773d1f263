#pragma once
// The whole game against servers of its own, played by written commands (docs/driver.md), with a clock that only the
// test moves:
//
//   class MineTest : public GameTest {};
//   TEST_F(MineTest, CanBeStopped) {
//     EnterCity();
//     Do("click \"BuildHarvest Panel/btn\"");
//     EXPECT_EQ(services().Requests().back(), GoldMineSetReq::ID);
//   }

#include <google/protobuf/text_format.h>

#include <sstream>

#include "HeadlessApp.h"
#include "app/Driver.h"
#include "app/Game.h"
#include "core/AppFacade.h"
#include "net/SocketUtil.h"
#include "services/Feature.h"
#include "services/LocalServices.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"
#include "util/Format.h"
#include "util/Settings.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

class GameTest : public HeadlessApp {
 protected:
  explicit GameTest(const std::string& preset = "develop") {
    Settings::Use(preset);
    Settings::Set("LocalServices", "yes");
    Settings::Set("GameLogin", "Token");  // without the login window
  }
  // The facade outlives the game; what it bound to this one must go.
  void TearDown() override {
    AppFacade::Instance()->RemoveCityMediator();
    HeadlessApp::TearDown();
  }
  // Settings may still be changed before it.
  void Start() { game.emplace(); }
  void EnterCity() {
    Start();
    Do("wait scene City 30");
    Do("advance 0.5");
  }
  // With castle 15, every kind of building, soldiers and a full bag.
  void EnterAsVeteran() {
    Settings::Set("GameLogin", "Login");
    Start();
    Do("enter veteran");
  }
  // The client notices a cut line only when its next request or heartbeat goes unanswered.
  void Reconnect() {
    Do("drop");
    Do("wait log EnterGameServerResp 60");
    Do("advance 3");
  }
  // Runs in the server's thread, with the player as the server knows him.
  void OnServer(const std::function<void(Services::Player&)>& work) {
    services().With(Me(), work);
    Frames(3);
  }
  // The requests of that kind which have gone out so far.
  template <class Request>
  std::vector<Request> Sent() {
    std::vector<Request> sent;
    for (auto& frame : services().Frames())
      if (frame.fromClient && frame.id == Request::ID)
        sent.emplace_back().ParsePartialFromString(frame.bytes.substr(Net::ProtoHead::kSize));
    return sent;
  }
  // A message from its text.
  template <class M>
  static M Written(const std::string& text) {
    M message;
    google::protobuf::TextFormat::Parser parser;
    parser.AllowPartialMessage(true);
    EXPECT_TRUE(parser.ParseFromString(text, &message)) << text;
    return message;
  }
  // As if the server had said it, whatever it knows.
  template <class... Messages>
  void Push(const Messages&... messages) {
    OnServer([&](Services::Player& p) { (p.Push(messages), ...); });
  }
  template <class M>
  void Push(const std::string& text) {
    Push(Written<M>(text));
  }
  // The lord's attributes, as only the client knows them.
  static void SetAttributes(const std::map<int, int>& values) {
    google::protobuf::RepeatedPtrField<PB::Proto::AttrKV> list;
    for (auto [id, value] : values) *list.Add() = Written<PB::Proto::AttrKV>(Format("id: {0} value: {1}", id, value));
    ServerDataMgr::Instance()->UpdateHeroAttrDic(list);
  }
  // What the server answers about the player.
  template <class F>
  std::invoke_result_t<F, Services::Player&> Ask(F question) {
    std::invoke_result_t<F, Services::Player&> answer;
    services().With(Me(), [&](Services::Player& p) { answer = question(p); });
    return answer;
  }
  void Refuse(int requestId) { services().faults.refuseId = requestId; }
  Services::LocalServices& services() { return *game->services; }

  // Obeys one command, and gives what it printed.
  std::string Do(const std::string& command) {
    out.str("");
    EXPECT_TRUE(driver.Obey(command)) << command << ": " << out.str();
    std::string said = out.str();
    if (said.ends_with('\n')) said.pop_back();
    return said;
  }

  // ---- what a player does; after each the game goes on for a pause ----

  // With a text: what says so below that place.
  void Click(const std::string& place, const std::string& text = "") {
    Do("click \"" + place + "\"" + (text.empty() ? "" : " \"" + text + "\""));
    Pause();
  }
  void Confirm() { Click("MessageBoxNoTitleTwoButton/BtnConfirm"); }
  template <class... A>
  void Tell(const Notice<A...>& notice, const std::type_identity_t<A>&... values) {
    Notify(notice, values...);
    Pause();
  }
  void Pause() { Do("advance " + std::to_string(pause)); }
  // NotifyPublic::GoToMap, "Map"
  void Visit(const NoticeName& scene, const std::string& name) {
    AppFacade::Instance()->SendByName(scene.name);
    Do("wait scene " + name + " 10");
    Do("advance 2");
  }
  void GoToMap() {
    Do("click \"MainUI Panel/ContainerBottom/Function/WorldBtn\"");
    Do("wait scene Map 10");
    Do("advance 3");
  }

  // ---- and what he sees ----

  std::string Text(const std::string& place) { return Do("text \"" + place + "\""); }
  static bool IsOpen(const std::string& window) { return UIMgr::Instance()->Find(window); }
  static int Me() { return UserDataMgr::Instance()->UserID(); }
  static int Now() { return TimeDataMgr::Instance()->ServerTime(); }

  float pause = 0.4f;  // seconds
  std::optional<Game> game;

 private:
  std::ostringstream out;
  Driver driver{out};
};

}  // namespace KorvGame
