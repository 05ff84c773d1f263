// Guards every request, also those to come, and those that no test happens to send.

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

#include "TestPaths.h"
#include "services/Feature.h"

namespace KorvGame {
namespace {

using google::protobuf::Descriptor, google::protobuf::DescriptorPool;

// 0 for what doesn't travel to the game server under an id of its own.
int IdOf(const std::string& name) {
  // The pool knows the messages that are linked into the program. A word from the sources that is
  // no message gives null and ends as 0, like a message without an ID.
  const Descriptor* message = DescriptorPool::generated_pool()->FindMessageTypeByName("KorvGame.PB.Proto." + name);
  const auto* id = message ? message->FindEnumValueByName("ID") : nullptr;
  return id ? id->number() : 0;
}

TEST(EveryRequest, ThatTheClientNamesGetsTheReplyThatItListensFor) {
  // The mapping keeps only the last part of each name, so AddMapping<A::WallReq, A::WallResp>
  // gives WallReq and WallResp.
  const std::regex request(R"(\b[A-Z]\w*Req\b)"), mapping(R"(AddMapping<(?:\w+::)*(\w+),\s*(?:\w+::)*(\w+)>)");
  std::map<std::string, std::set<std::string>> replies;  // by request
  for (auto& file : std::filesystem::recursive_directory_iterator(SOURCES)) {
    if (file.path().extension() != ".cpp" && file.path().extension() != ".h") continue;
    std::ifstream in(file.path());
    for (std::string line; std::getline(in, line);) {
      if (line.find("Req") == line.npos && line.find("AddMapping") == line.npos) continue;
      // Naming the key is enough to create an empty set, so requests without a mapping are checked
      // for a handler too.
      for (std::sregex_iterator it(line.begin(), line.end(), request), end; it != end; ++it) replies[it->str()];
      if (std::smatch pair; std::regex_search(line, pair, mapping)) replies[pair[1]].insert(pair[2]);
    }
  }
  std::erase_if(replies, [](auto& entry) { return !IdOf(entry.first); });
  // Had the search found no files or the pattern stopped matching, the loop below would have
  // little to check and pass.
  ASSERT_THAT(replies["WallReq"], testing::ElementsAre("WallResp")) << "the sources were not understood";

  for (auto& [name, heard] : replies) {
    const Services::Handler* handler = Services::FindHandler(IdOf(name));
    EXPECT_TRUE(handler) << "nobody answers " << name;
    if (!handler) continue;
    EXPECT_EQ(handler->ask->GetDescriptor()->name(), name);
    // Two different replies for one request fail here, and a request with none passes.
    EXPECT_THAT(heard, testing::Each(handler->answer->GetDescriptor()->name())) << name;
  }
}

}  // namespace
}  // namespace KorvGame
