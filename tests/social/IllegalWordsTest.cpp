// What the chat hides and what no lord may be called.

#include <gtest/gtest.h>

#include "model/social/IllegalWordsUtils.h"

namespace KorvGame {
namespace {

TEST(IllegalWords, AreFoundHoweverTheyAreWritten) {
  EXPECT_EQ(IllegalWordDetection::Filter("bad", "*"), "bad") << "no words yet";
  // One after the other, since words are only ever added.
  IllegalWordDetection::Init({"bad", "", "дом", "tenletters", "unspeakablyrude"});
  auto hides = [](std::initializer_list<std::pair<std::string, std::string>> cases) {
    for (auto& [text, shown] : cases) EXPECT_EQ(IllegalWordDetection::Filter(text, "*"), shown) << text;
  };
  hides({{"", ""},
         {"hello", "hello"},
         {"so BAD, so bad", "so ***, so ***"},
         {"b.a.d", "*****"},
         {"b a【d", "*****"},
         {"bxad", "bxad"},
         {"TenLetters!", "**********!"},
         {"so unspeakablyrude", "so ***************"},
         {"ba", "ba"},
         {"babad 李", "ba*** 李"},
         {"😀bad😀", "😀***😀"},
         {"ДОМ", "ДОМ"},  // only a Latin capital makes it look at all capitals
         {"ДОМ A", "*** A"},
         {"a rather long text that ends bad", "a rather long text that ends ***"}});
  IllegalWordDetection::Init({"ab", "abc", "ba", "x"});
  hides({{"abc", "**c"}, {"aba", "**a"}, {"xx", "**"}, {"***", "***"}});
}

}  // namespace
}  // namespace KorvGame
