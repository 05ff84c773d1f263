#pragma once
// A server at its worst: makes nonsense of valid frames, the same nonsense for the same seed. The seed also says how
// much: after a rare fault the player goes on and meets it deep in a window, dense ones meet each other.

#include <google/protobuf/message.h>

#include <random>

#include "net/SocketUtil.h"

namespace KorvGame::Services {

class Spoiler {
 public:
  explicit Spoiler(int seed);
  int Seed() const { return seed_; }

  // Some fields get extreme values, unknown ids or broken texts, or vanish or double.
  void Spoil(google::protobuf::Message& message);
  void Spoil(Net::ProtoHead& head);  // now and then a refusal, or another time
  int Copies();                      // of a frame: nearly always one

 private:
  using Field = google::protobuf::FieldDescriptor;
  struct Rarity {
    int message, field, frame;  // one in so many is hit
  };
  bool OneIn(int cases) { return chance_() % cases == 0; }
  void SpoilFields(google::protobuf::Message& message);
  void SpoilValue(google::protobuf::Message& message, const Field* field, int index);
  template <class T>
  T Number(T right);
  std::string Text();

  int seed_;
  Rarity rarity_;
  std::mt19937 chance_;
};

}  // namespace KorvGame::Services
