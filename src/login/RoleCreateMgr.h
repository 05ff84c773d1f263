#pragma once
// The rules for names that players choose, for their lord or their companion; and names for those who have no idea.

#include <string>

#include "util/Singleton.h"

namespace KorvGame {

class RoleCreateMgr : public Singleton<RoleCreateMgr> {
 public:
  static constexpr int cMinLength = 3;  // UTF-16 units
  static int cMaxLength();

  // When it is false, the player has been told why.
  bool Validate(const std::string& Name);
  bool ValidateLength(const std::string& Name) const;
  bool ValidateChar(const std::string& Name) const;  // digits, Latin letters, Chinese characters, "·" and "_"
  bool ValidateFilter(const std::string& Name) const;

  const std::string& Pattern();  // the words that nobody may write, with "|" between them

  // Language keys. The last name has room beside a first name of that length; empty when there is none left.
  std::string RandomFirstName() const;
  std::string RandomLastNameLimit(int FirstNameLength) const;

 private:
  std::string mPattern;
};

}  // namespace KorvGame
