// The games against nonsense prove something only while there is nonsense of every kind.

#include <gmock/gmock.h>

#include "protocol/Chat.pb.h"
#include "services/Spoiler.h"

namespace KorvGame {
namespace {

// The expectations below rest on these values: 14 is twice the 7, and a list of one entry can lose
// it, keep it or gain another.
PB::Proto::NoticeInfo Notice() {
  PB::Proto::NoticeInfo notice;
  notice.set_loop_num(7);
  notice.add_param("Ann");
  return notice;
}

TEST(SpoilerTest, EverySeedMakesEveryKindOfNonsenseAndTheSameAgain) {
  for (int seed = 1; seed <= 5; ++seed) {
    // The twin must get the same calls in the same order, Copies included, or the two drift apart.
    Services::Spoiler spoiler(seed), twin(seed);
    std::set<int> numbers, lengths, copies;
    std::set<std::string> texts;
    int unharmed = 0;
    for (int i = 0; i < 20000; ++i) {
      auto notice = Notice(), again = Notice();
      spoiler.Spoil(notice);
      twin.Spoil(again);
      ASSERT_EQ(notice.SerializePartialAsString(), again.SerializePartialAsString());
      // Compared with a fresh notice, so one that was spoiled into its old self counts as
      // unharmed.
      unharmed += notice.SerializePartialAsString() == Notice().SerializePartialAsString();
      numbers.insert(notice.loop_num());
      lengths.insert(notice.param_size());
      texts.insert(notice.param().begin(), notice.param().end());
      copies.insert({spoiler.Copies(), twin.Copies()});
    }
    EXPECT_THAT(numbers, testing::IsSupersetOf({0, -1, 14, 987654, INT32_MAX, INT32_MIN}));
    // A set is sorted, so this names exactly the lengths that may occur, while the numbers above
    // may include others.
    EXPECT_THAT(lengths, testing::ElementsAre(0, 1, 2));
    EXPECT_THAT(copies, testing::ElementsAre(0, 1, 2));
    // The byte 0xff occurs in no valid UTF-8 text.
    for (const char* part : {"WWWW", "[url=", "{7}", "\xff"})
      EXPECT_THAT(texts, testing::Contains(testing::HasSubstr(part)));
    EXPECT_GT(unharmed, 10000) << "a script would not get far";
  }
}

}  // namespace
}  // namespace KorvGame
