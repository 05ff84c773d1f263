/*
 * Checks chosen names and draws random ones from the tables. Validate runs the three checks and
 * shows a toast for the first that fails; each check can also be called alone, without a toast.
 */
#include "login/RoleCreateMgr.h"

#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "login/FromAbove.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/Utf16.h"

namespace KorvGame {

int RoleCreateMgr::cMaxLength() {
  HOTFIX();
  return TableDataMgr::GetTable<ArgsTable>()->GetArgs("name_len");
}

bool RoleCreateMgr::Validate(const std::string& Name) {
  HOTFIX(this, Name);
  // Length and letters share one text. The word filter is asked only when both have passed.
  const char* fault = !ValidateLength(Name) || !ValidateChar(Name) ? "LordName_Desc01"
                      : !ValidateFilter(Name)                      ? "Error110"
                                                                   : nullptr;
  if (fault) ToastOfKey(fault);
  return !fault;
}

bool RoleCreateMgr::ValidateLength(const std::string& Name) const {
  HOTFIX(this, Name);
  const int length = Utf16Length(Name);
  return length >= cMinLength && length <= cMaxLength();
}

bool RoleCreateMgr::ValidateChar(const std::string& Name) const {
  HOTFIX(this, Name);
  const std::u16string letters = ToUtf16(Name);
  // Goes by UTF-16 units: a character outside the basic plane comes as two surrogates, which lie
  // in none of these ranges, so it is refused.
  return std::all_of(letters.begin(), letters.end(), [](char16_t c) {
    return (c >= u'0' && c <= u'9') || (c >= u'A' && c <= u'Z') || (c >= u'a' && c <= u'z') || c == u'_' ||
           c == u'\u00B7' || (c >= u'\u4E00' && c <= u'\u9FBB');
  });
}

bool RoleCreateMgr::ValidateFilter(const std::string& Name) const {
  HOTFIX(this, Name);
  if (!Above::IllegalWordsUtils::WarningIllegalWords(Name)) return true;
  Debuger::Log("WarningIllegalWords Input:{0}", Name);
  return false;
}

const std::string& RoleCreateMgr::Pattern() {
  HOTFIX(this);
  // Built on the first call and kept: rows "a" and "b" give "a|b".
  if (mPattern.empty())
    for (auto& row : TableDataMgr::GetTable<FilterTable>()->GetAllData())
      mPattern += (mPattern.empty() ? "" : "|") + row->filter();
  return mPattern;
}

std::string RoleCreateMgr::RandomFirstName() const {
  HOTFIX(this);
  return TableDataMgr::GetTable<FirstNameTable>()->Rand();
}

std::string RoleCreateMgr::RandomLastNameLimit(int FirstNameLength) const {
  HOTFIX(this, FirstNameLength);
  // If cMaxLength is 10, a first name of 4 leaves 10 - 4 - 1 = 5. One of 8 leaves 1, which is too
  // little, and the result is empty.
  const int room = cMaxLength() - FirstNameLength - 1;  // beside the dot
  if (room > 1) return TableDataMgr::GetTable<LastNameTable>()->RandLimit(room);
  Debuger::Log("RoleCreateMgr RandomLastNameLimit() Limit Too Low");
  return "";
}

}  // namespace KorvGame
