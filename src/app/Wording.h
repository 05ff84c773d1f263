#pragma once
// Scripts name texts in English. This finds them in the language that the game speaks.

#include <string>
#include <vector>

namespace KorvGame {

class Wording {
 public:
  explicit Wording(const std::string& english);
  bool Is(const std::string& shown) const;    // all that a label says, without its markup
  bool IsIn(const std::string& shown) const;  // or a part of it

 private:
  std::string english_;
  std::vector<std::vector<std::string>> ways_;    // of saying it; each in pieces, whose order is the language's affair
  std::vector<std::vector<std::string>> longer_;  // texts of which it is a part
};

}  // namespace KorvGame
