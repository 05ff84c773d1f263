#pragma once
// The accounts that this build's channel offers, and which of them are tied to the player's game account.

#include <memory>
#include <vector>

#include "engine/Delegate.h"
#include "login/AccountVO.h"
#include "util/OrderedMap.h"
#include "util/Singleton.h"

namespace google::protobuf {
template <class T>
class RepeatedPtrField;
}

namespace KorvGame {
namespace PB::Login {
class BindStatus;
}
using PB::Login::BindStatus;

class AccountDataMgr : public Singleton<AccountDataMgr> {
 public:
  using AccountPtr = std::shared_ptr<AccountVO>;
  using SignedIn = Delegate<void(AccountPtr)>;

  void Init();
  void AddAccount(TokenType type, AccountPtr vo);    // the first one of a kind stays
  AccountPtr GetAccountVO(TokenType type) const;     // none when the channel doesn't offer it
  std::vector<AccountPtr> GetAccountVOList() const;  // those that windows offer
  bool GetIsAccountBind() const;
  void Clear();

  void UpdateAccountState(TokenType type, bool state);
  void UpdateAccountState(const google::protobuf::RepeatedPtrField<BindStatus>& binds);  // what isn't in it is not tied
  void ClearAccountState();

  static std::string GetMuskedStr(const std::string& src);  // for addresses that others may read over a shoulder
  static std::string GetTokenTypeDesc(TokenType tokenType);

  // Signs in at the platform's service. The callback gets the account, or none when the player didn't get in.
  static void GetThirdToken(TokenType tokenType, SignedIn action);

 private:
  OrderedMap<TokenType, AccountPtr> _accountDict;
};

// The one account that the device remembers; each way of signing in has its own file.
class LoginDataMgr {
 public:
  static void SaveAccount(TokenType tokenType, const std::string& token);
  static AccountDataMgr::AccountPtr LoadAccount();  // makes the file when there is none
  static bool IsExistsAccount();                    // whether there is a file, if only an empty one
  static std::string GetDataPath();
};

}  // namespace KorvGame
