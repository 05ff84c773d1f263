// Requests over HTTP, against the local services.

#include <gmock/gmock.h>

#include <asio.hpp>
#include <filesystem>
#include <fstream>
#include <thread>

#include "NetworkTest.h"
#include "net/BaseHttpProxy.h"
#include "net/Json.h"
#include "net/NetUWRMgr.h"
#include "protocol/Records.pb.h"
#include "services/WebFeature.h"

namespace KorvGame {
namespace {

using PB::Proto::ItemsField;
using PB::Proto::SystemSetInfo;

// Starts local services over a folder with one file and gathers the outcome of each request as a
// short text, in the order of arrival. The folder's name has a space in it, so addresses must be
// escaped on their way out.
class WebTest : public NetworkTest {
 protected:
  WebTest() {
    folder = App::Get().WritableFolder() + "hot/";
    std::filesystem::create_directories(folder + "two words");
    // Three bytes of byte order mark and five of text: a reader gets "hello", but a download puts
    // all 8 bytes on disk.
    std::ofstream(folder + "two words/file.txt") << "\xEF\xBB\xBFhello";
    services =
        std::make_unique<Services::LocalServices>(Services::ServicesOptions{.hotFolder = folder, .gameClock = true});
    file = services->LoginAddress() + "/hot/two words/file.txt?rand=5";
  }
  // "text", "status 404" or "error".
  NetUWRMgr::Callback Note() {
    return {&notes, [this](const WebRequest& answer) {
              answers.push_back(answer.isNetworkError() ? "error"
                                : answer.isHttpError()  ? "status " + std::to_string(answer.Code())
                                                        : answer.Text());
            }};
  }
  // Gives the single answer, or how many there were if it was not exactly one. "0 answers"
  // therefore means that the request is still open, and its answer can yet arrive in the list.
  std::string Asked(const std::string& url, int timeOut = 0) {
    answers.clear();
    NetUWRMgr::Instance()->Get(url, Note(), timeOut);
    Settle();
    return answers.size() == 1 ? answers[0] : std::to_string(answers.size()) + " answers";
  }

  Bindable notes;
  std::string folder, file;
  std::vector<std::string> answers;
};

TEST_F(WebTest, GetsWhatThereIsAndSaysWhatThereIsNot) {
  EXPECT_EQ(Asked(file), "hello");
  EXPECT_EQ(Asked(services->LoginAddress() + "/hot/other.txt"), "status 404");
  EXPECT_EQ(Asked(services->LoginAddress() + "/hot/../../../etc/hostname"), "status 404");
  // The temporary services end with this statement, which leaves an address where nobody listens
  // any more.
  const std::string gone = Services::LocalServices().LoginAddress();
  EXPECT_EQ(Asked(gone), "error");
  // A request that obeyed this variable would go to the dead address and end in "error".
  setenv("http_proxy", gone.c_str(), 1);
  EXPECT_EQ(Asked(file), "hello") << "a proxy was asked for the game's own server";
  unsetenv("http_proxy");
  EXPECT_EQ(Asked(folder + "two words/file.txt"), "hello");
  EXPECT_EQ(Asked("file://" + folder + "two words/file.txt"), "hello");
  EXPECT_EQ(Asked("file://" + folder), "error");
  EXPECT_EQ(Asked("gopher://127.0.0.1/"), "error");
  // These faults count down by one for each file asked for, so the service recovers by itself:
  // after two failures the third request gets the file.
  services->faults.cutFiles = 1;
  EXPECT_EQ(Asked(file), "error");
  services->faults.failFiles = 2;
  EXPECT_EQ(Asked(file), "status 500");
  EXPECT_EQ(Asked(file), "status 500");
  EXPECT_EQ(Asked(file), "hello");
}

TEST_F(WebTest, NothingWaitsForEver) {
  // One for each of the two requests below.
  services->faults.silentFiles = 2;
  EXPECT_EQ(Asked(file), "0 answers");
  // Without a limit of its own a request ends between 29.5 and 30.5 seconds; with a limit of 5 it
  // has ended by 5.5.
  Play(29.5);
  EXPECT_THAT(answers, testing::ElementsAre());
  Play(1);
  EXPECT_THAT(answers, testing::ElementsAre("error"));

  EXPECT_EQ(Asked(file, 5), "0 answers");
  Play(5.5);
  EXPECT_THAT(answers, testing::ElementsAre("error"));
}

// The network's thread may hold the request a little longer, and what a callback holds belongs to the main one.
TEST_F(WebTest, WhatACallbackHoldsGoesWithTheAnswer) {
  const auto held = std::make_shared<int>();
  const auto request =
      WebRequest::Send({.url = file, .keep = [held](const std::string&) { return true; }},
                       {&notes, [this, held](const WebRequest& answer) { answers.push_back(answer.Text()); }});
  Settle();
  EXPECT_THAT(answers, testing::ElementsAre("hello"));
  // Only the test's own pointer is left, although the request object is still alive: both the keep
  // function and the callback have been let go.
  EXPECT_EQ(held.use_count(), 1);
}

// Answers one request with these bytes, and holds the line.
class OddServer {
 public:
  std::string Address() const { return "http://127.0.0.1:" + std::to_string(port_.local_endpoint().port()); }
  void Answer(const std::string& head) {
    port_.accept(line_);
    std::string request;
    // Reads up to the blank line that ends the request's head before anything is answered.
    asio::read_until(line_, asio::dynamic_buffer(request), "\r\n\r\n");
    Say("HTTP/1.1 200 OK\r\n" + head + "\r\n\r\n");
  }
  void Say(const std::string& bytes) {
    // The client may have hung up by now; that error is taken here, since the other form of write
    // would throw.
    asio::error_code gone;
    asio::write(line_, asio::buffer(bytes), gone);
  }

 private:
  // Must stand before the acceptor and the socket, which are built from it and have to be
  // destroyed first.
  asio::io_context io_;
  // Port 0 lets the system pick a free one, which Address reads back.
  asio::ip::tcp::acceptor port_{io_, {asio::ip::address_v4::loopback(), 0}};
  asio::ip::tcp::socket line_{io_};
};

TEST_F(WebTest, AnAnswerThatDripsIsGivenUp) {
  OddServer server;
  const auto request = WebRequest::Send({.url = server.Address()}, Note());
  server.Answer("Content-Length: 100");
  // One byte of the hundred comes each second. The loop waits until it has been counted, 0.01 of
  // progress per byte, and only then moves the clock, so the real network and the game's time stay
  // in step. The request must fail although the line is never quite silent.
  for (int second = 1; second < 60 && answers.empty(); ++second) {
    server.Say("x");
    while (request->Progress() < float(second) / 100 && WebRequest::Waiting()) std::this_thread::yield();
    Frames(60);
  }
  EXPECT_THAT(answers, testing::ElementsAre("error"));
}

// On a slow line one file waits while another comes.
TEST_F(WebTest, WhatOthersGetCountsForAll) {
  OddServer slow, last;
  const auto request = WebRequest::Send({.url = slow.Address()}, Note());
  WebRequest::Send({.url = last.Address()}, Note());
  slow.Answer("Content-Length: 2400");
  last.Answer("Content-Length: 1");
  // 40 of 2400 bytes a second fill the whole minute. The other request gets no byte of its body in
  // that time, twice as long as a silent one is otherwise given, and must still be open at the end
  // because data came for its neighbour.
  for (int second = 1; second <= 60 && answers.empty(); ++second) {
    slow.Say(std::string(40, 'x'));
    while (request->Progress() < float(second) / 60) std::this_thread::yield();
    Frames(60);
  }
  last.Say("y");
  while (answers.size() < 2) App::Get().Frame();
  EXPECT_THAT(answers, testing::UnorderedElementsAre(std::string(2400, 'x'), "y"));
}

// Three megabytes of nothing, in three thousand bytes.
TEST_F(WebTest, AServiceSaysNoMoreThanAMegabyte) {
  // The lengths are given because the bytes contain zeros, at which a plain C string would end.
  const std::string begin("\x78\xda\xed\xc1\x01\x0d\x00\x00\x00\xc2\xa0\xf7\x4f\x6d\x0e\x37\xa0", 17);
  const std::string packed = begin + std::string(3048, '\0') + std::string("\xbe\x0d\x02\xd0\x00\x01", 6);
  // The announced length is only 3071 bytes, so the limit has to be applied to what is unpacked,
  // and for both kinds of request.
  for (const bool isPost : {false, true}) {
    OddServer server;
    answers.clear();
    if (isPost)
      NetUWRMgr::Instance()->PostJson(server.Address(), "{}", {}, Note());
    else
      NetUWRMgr::Instance()->Get(server.Address(), WebHeaders(), Note());
    server.Answer("Content-Encoding: deflate\r\nContent-Length: " + std::to_string(packed.size()));
    server.Say(packed);
    while (answers.empty()) App::Get().Frame();  // the clock stands still
    // Not EXPECT_EQ, which would print the whole text if it failed; the size is enough.
    EXPECT_TRUE(answers[0] == "error") << answers[0].size() << " bytes";
  }
}

TEST_F(WebTest, DownloadsStayBelowTheWritableFolder) {
  const std::string inside = App::Get().WritableFolder() + "new/file.txt", outside = "/tmp/korv-outside.txt";
  // The third path begins with the writable folder but climbs out of it, so comparing the
  // beginning of the text would not be enough.
  for (auto& path : {inside, outside, App::Get().WritableFolder() + "../korv-outside.txt"})
    NetUWRMgr::Instance()->DownloadFile(file, path, Note());
  Settle();
  EXPECT_THAT(answers, testing::UnorderedElementsAre("hello", "error", "error"));
  EXPECT_EQ(std::filesystem::file_size(inside), 8u);
  EXPECT_FALSE(std::filesystem::exists(outside));
}

// ---- services that talk JSON ----

struct ItemService : BaseHttpProxy<ItemService> {};

TEST_F(WebTest, AServiceGetsTheReplyOrNone) {
  std::map<std::string, Services::Json> replies = {
      {"/test/whole", {{"item_id", 5}, {"count", 7}}},    {"/test/part", {{"item_id", 5}, {"ser_id", nullptr}}},
      {"/test/unknown", {{"item_id", 5}, {"colour", 7}}}, {"/test/type", {{"item_id", "5"}}},
      {"/test/large", {{"item_id", UINT64_MAX}}},         {"/test/list", Services::Json::array()},
  };
  std::string asked;
  for (auto& [path, reply] : replies)
    Services::OnPost(path, [&, reply = reply](Services::Town&, const Services::Json& ask) {
      asked = ask.dump();
      return reply;
    });
  // Added after the handlers were registered, so this path is asked for but nobody answers it.
  replies["/test/nobody"];

  ItemService service;
  ItemsField ask;
  ask.set_item_id(1);
  std::map<std::string, int> counts;
  for (auto& [path, reply] : replies)
    service.SendRequest<ItemsField>(path, ask, [&counts, path = path](const ItemsField* item) {
      EXPECT_FALSE(counts.count(path));
      counts[path] = item ? item->count() : -1;
    });
  Settle();
  // A missing or null number is read as 0. An unknown name, a number in quotes, one too large for
  // its field or a list in place of an object costs the whole reply.
  const std::map<std::string, int> expected = {{"/test/whole", 7},  {"/test/part", 0},   {"/test/unknown", -1},
                                               {"/test/type", -1},  {"/test/large", -1}, {"/test/list", -1},
                                               {"/test/nobody", -1}};
  EXPECT_EQ(counts, expected);
  // Unlike the binary form, the JSON names the fields that are not set too.
  EXPECT_EQ(asked, R"({"item_id":1,"count":0,"ser_id":0})");
}

TEST(Json, KeepsOrderNullsAndLists) {
  SystemSetInfo settings;
  const std::string text =
      R"({"ContentList":[{"f1":1,"f2":"ü\"\n"},{"f2":null}],"sound":1,"show_ption":[3,4],"is_comment":true})";
  ASSERT_TRUE(Net::FromJson(text, &settings));
  EXPECT_EQ(settings.contentlist(0).f2(), "ü\"\n");
  const std::string written = Net::ToJson(settings);
  EXPECT_THAT(written, testing::StartsWith(R"({"facebook":0,"googleplay":0,)"));
  // ContentList came first in the text and is written last, so the order is that of the message. A
  // missing f1 becomes 0, but a null f2 stays null.
  EXPECT_THAT(written,
              testing::EndsWith(R"("is_comment":true,"ContentList":[{"f1":1,"f2":"ü\"\n"},{"f1":0,"f2":null}]})"));
  EXPECT_FALSE(Net::FromJson("<html></html>", &settings));
  EXPECT_FALSE(Net::FromJson("", &settings));
}

}  // namespace
}  // namespace KorvGame
