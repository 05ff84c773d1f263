#pragma once
// A server at its worst: makes nonsense of valid messages, the same nonsense for the same seed.

#include <google/protobuf/message.h>

#include <random>

namespace KorvGame::Services {

class Spoiler {
 public:
  explicit Spoiler(int seed) : seed_(seed), chance_(seed) {}
  int Seed() const { return seed_; }

  // In every third message some fields get extreme values, unknown ids or broken texts, or vanish or double.
  void Spoil(google::protobuf::Message& message);
  int Copies();  // of a frame: nearly always one

 private:
  using Field = google::protobuf::FieldDescriptor;
  bool OneIn(int cases) { return chance_() % cases == 0; }
  void SpoilFields(google::protobuf::Message& message);
  void SpoilValue(google::protobuf::Message& message, const Field* field, int index);
  int64_t Number(bool isWide);
  std::string Text();

  int seed_;
  std::mt19937 chance_;
};

}  // namespace KorvGame::Services
