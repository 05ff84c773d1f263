/*
 * Checks the wire form of messages byte by byte, in both directions. Messages are written as whole
 * frames or bare bodies and compared as hex text, while hand-written hex is turned into bytes and
 * read back, so an expectation shows exactly what travels. Small helpers convert between bytes and
 * text and wrap the reading and writing of a body. The last test also listens to the log, which it
 * switches on and off itself.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "net/SocketUtil.h"
#include "protocol/Offline.pb.h"
#include "protocol/Session.pb.h"
#include "util/Debuger.h"

namespace KorvGame::Net {
namespace {

using namespace PB::Proto;

std::string Hex(std::string_view bytes) {
  std::string text;
  for (uint8_t b : bytes) {
    char digits[4];
    snprintf(digits, sizeof digits, "%02x ", b);
    text += digits;
  }
  // Drops the space after the last byte; pop_back on an empty string would be undefined.
  if (!text.empty()) text.pop_back();
  return text;
}

std::string Bytes(std::string_view hex) {
  std::string bytes;
  // Each byte takes three places, two digits and a space, so "08 01" is read at 0 and 3.
  for (size_t i = 0; i + 1 < hex.size(); i += 3)
    bytes.push_back(char(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16)));
  return bytes;
}

template <class T>
std::optional<T> Decoded(std::string_view body) {
  T message;
  return SocketUtil::Deserialize(body, &message) ? std::optional(message) : std::nullopt;
}

std::string Encoded(const Message& message) {
  return Hex(SocketUtil::Serialize(message).value());
}

TEST(SocketUtil, FramesAreWhatTheServerReads) {
  ConnectGameServerReq connect;
  connect.set_userid(10001);
  connect.set_session(777);
  connect.set_server_id(5);
  // A header of 15 bytes and a body of 8 make 23, the 00 17 in front; 00 28 is the id 40 and 27 11
  // the user 10001.
  EXPECT_EQ(Hex(SocketUtil::NetSerialize(connect, 40, 10001)),
            "00 17 00 28 00 00 00 27 11 00 00 00 00 00 00 08 91 4e 10 89 06 18 05");

  HeartbeatReq beat;
  EXPECT_EQ(Hex(SocketUtil::NetSerialize(beat, 178, 258)), "00 0f 00 b2 00 00 00 01 02 00 00 00 00 00 00");

  SubmitPushPlayerIdReq longest;
  // Tag and length take 4 bytes, so the body has 32752 and the frame 32767, the most a signed
  // 16-bit length can hold. One more character gives an empty string instead of a frame.
  longest.set_pushplayerid(std::string(32752 - 4, 'x'));
  EXPECT_EQ(SocketUtil::NetSerialize(longest, 112, 1).size(), 32767u);
  longest.mutable_pushplayerid()->push_back('x');
  EXPECT_EQ(SocketUtil::NetSerialize(longest, 112, 1), "");
}

TEST(SocketUtil, ReadsHeadersWithTheirSigns) {
  auto frame = SocketUtil::NetDeserialize(Bytes("00 11 00 b3 07 00 00 01 02 ff fe 65 53 f1 00 08 01"));
  EXPECT_EQ(frame.ProtoID, 179);
  EXPECT_EQ(frame.HeadData, (ProtoHead{17, 179, 7, 258, -2, 1700000000}));
  EXPECT_EQ(Hex(frame.ProtoData), "08 01");
  EXPECT_EQ(SocketUtil::NetDeserialize(SocketUtil::StructToBytes(frame.HeadData)).ProtoData, "");
  // One byte short of a header.
  EXPECT_FALSE(SocketUtil::BytesToStuct(std::string(14, '\0')));
}

TEST(SocketUtil, WritesRequiredFieldsAlwaysAndDefaultsNever) {
  AttrKV pair;
  pair.set_id(1);
  pair.set_value(-1);
  // A negative number is widened to 64 bits first, hence ten bytes for -1.
  EXPECT_EQ(Encoded(pair), "08 01 10 ff ff ff ff ff ff ff ff ff 01");
  EXPECT_EQ(Encoded(AttrKV()), "08 00 10 00");

  // A required record inside is written with its own required fields, an optional one only when it is there.
  BuildPeopleInfo people;
  EXPECT_EQ(Encoded(people), "08 00 10 00 1a 06 08 00 10 00 18 00");

  BitPlayer player;
  player.set_id(7);
  player.set_name("");
  player.set_icon(0);
  EXPECT_EQ(Encoded(player), "08 07 10 00");

  QueryOfflineResp offline;
  offline.set_state(QueryOfflineResp::NO_OFFLINE);
  offline.add_items(1);
  offline.add_items(0);
  // NO_OFFLINE is the default and is left out, while 0 in a list is kept. Below, state 0 differs
  // from the default and is written.
  EXPECT_EQ(Encoded(offline), "38 01 38 00");
  offline.set_state(0);
  EXPECT_EQ(Encoded(offline), "08 00 38 01 38 00");
}

TEST(SocketUtil, ReadsWhatIsIncompleteOrNew) {
  // 58 is the tag of field 11, which the message does not know; it is kept and written out again.
  auto item = Decoded<ItemsField>(Bytes("08 05 10 07 58 09"));
  ASSERT_TRUE(item);
  EXPECT_EQ(item->item_id(), 5);
  EXPECT_EQ(Encoded(*item), "08 05 10 07 58 09");

  auto enter = Decoded<EnterGameServerResp>("");
  ASSERT_TRUE(enter);
  EXPECT_FALSE(enter->has_role_vip_info());
  EXPECT_EQ(enter->info().name(), "");

  auto state = Decoded<SoldierInfo>(Bytes("20 63"));
  ASSERT_TRUE(state);
  EXPECT_EQ(state->soldier_state(), 99);
}

TEST(SocketUtil, RefusesBodiesThatAreNoMessage) {
  std::string deep;
  for (int i = 0; i < 100000; ++i) deep += "\x5b";  // a group that is never closed
  // In turn: a tag without a value, a length of 4294967295, a length of five with two bytes behind
  // it, a wire type that does not exist, and nesting deep enough to exhaust a stack if it were
  // followed without a limit.
  for (const std::string& body : {Bytes("08"), Bytes("1a ff ff ff ff 0f"), Bytes("1a 05 08 01"), Bytes("07 01"), deep})
    EXPECT_FALSE(Decoded<BuildPeopleInfo>(body)) << Hex(body).substr(0, 30);
}

TEST(SocketUtil, IdsComeFromTheSchema) {
  EXPECT_EQ(SocketUtil::GetProtoID<EnterSceneReadyReq>(), 174);
  EXPECT_EQ(SocketUtil::GetProtoID<EnterGameServerResp>(), 174);
  Debuger::EnableLog = true;
  std::string last;
  int sink = Engine::Log::Listen([&](auto, const std::string& text) { last = text; });
  EXPECT_EQ(SocketUtil::GetProtoID<ItemsField>(), -1);
  EXPECT_EQ(last, "Can't Find ItemsField DEF ID");
  EXPECT_FALSE(Decoded<ItemsField>("\x08"));
  EXPECT_EQ(last, "Protobuf Deserialize ItemsField Fail");
  // The listener holds a reference to a local string, so it has to go before the test returns.
  Engine::Log::Unlisten(sink);
  Debuger::EnableLog = false;
}

}  // namespace
}  // namespace KorvGame::Net
