/*
 * Keeps the kinds of account that the current channel offers, notes which are bound, and stores
 * one account on the device. Init fills the dictionary that the other methods search; for a type
 * the channel lacks they find null and drop the update. SaveAccount takes its record from there,
 * so it needs Init first, and writes it as JSON. LoadAccount turns the file back into a separate
 * object and leaves the dictionary alone.
 */
#include "login/AccountDataMgr.h"

#include <filesystem>
#include <fstream>

#include "login/LoginRequests.h"
#include "login/LoginServerMgr.h"
#include "login/sdk/FacebookMgr.h"
#include "login/sdk/GameCenterMgr.h"
#include "login/sdk/GoogleMgr.h"
#include "net/Json.h"
#include "ui/UIUtil.h"
#include "util/BaseUtil.h"
#include "util/Utf16.h"

namespace KorvGame {

using enum TokenType;

void AccountDataMgr::Init() {
  HOTFIX(this);
  const ChannelType channel = SDKMgr::Channel();
  auto offers = [&](std::initializer_list<ChannelType> channels) {
    return std::find(channels.begin(), channels.end(), channel) != channels.end();
  };
  // This channel gets its own account alone, without even the default one.
  if (channel == ChannelType::Ostrel) return AddAccount(Ostrel, std::make_shared<OstrelAccountVO>());
  AddAccount(Default, std::make_shared<DefaultAccountVO>());
  if (offers({ChannelType::Google})) AddAccount(Google, std::make_shared<GoogleAccountVO>());
  if (offers({ChannelType::AppleStore})) AddAccount(GameCenter, std::make_shared<GameCenterAccountVO>());
  // The Google channel thus ends up with Default, Google and Facebook, and Samsung with Default
  // and Facebook.
  if (offers({ChannelType::Google, ChannelType::AppleStore, ChannelType::Samsung, ChannelType::CafeBazaar}))
    AddAccount(Facebook, std::make_shared<FacebookAccountVO>());
}

void AccountDataMgr::AddAccount(TokenType type, AccountPtr vo) {
  HOTFIX(this, type, vo);
  _accountDict.Add(type, std::move(vo));
}

// Null if the channel doesn't offer this type, which callers have to test.
AccountDataMgr::AccountPtr AccountDataMgr::GetAccountVO(TokenType type) const {
  HOTFIX(this, type);
  return _accountDict.Get(type);
}

std::vector<AccountDataMgr::AccountPtr> AccountDataMgr::GetAccountVOList() const {
  HOTFIX(this);
  std::vector<AccountPtr> shown;
  for (auto& [type, account] : _accountDict)
    if (account->IsShow) shown.push_back(account);
  return shown;
}

bool AccountDataMgr::GetIsAccountBind() const {
  HOTFIX(this);
  return std::any_of(_accountDict.begin(), _accountDict.end(), [](auto& entry) { return entry.second->State; });
}

void AccountDataMgr::Clear() {
  HOTFIX(this);
  _accountDict.Clear();
}

void AccountDataMgr::UpdateAccountState(TokenType type, bool state) {
  HOTFIX(this, type, state);
  if (auto account = GetAccountVO(type)) account->State = state;
}

void AccountDataMgr::UpdateAccountState(const google::protobuf::RepeatedPtrField<BindStatus>& binds) {
  HOTFIX(this, binds);
  // Cleared first, so that an account missing from the list counts as unbound.
  ClearAccountState();
  for (auto& bind : binds) UpdateAccountState(TokenType(bind.type()), bind.state());
}

void AccountDataMgr::ClearAccountState() {
  HOTFIX(this);
  for (auto& [type, account] : _accountDict) account->State = false;
}

std::string AccountDataMgr::GetMuskedStr(const std::string& src) {
  HOTFIX(src);
  if (src.empty()) return "";
  const std::u16string text = ToUtf16(src);
  // Cuts out the middle four UTF-16 units: abcdefghij has 10, half is 5, and the result is
  // abc****hij. The max and min keep short texts in range; up to four units leave nothing but the
  // stars.
  const size_t half = text.size() / 2;
  return ToUtf8(text.substr(0, std::max<size_t>(half, 2) - 2)) + "****" +
         ToUtf8(text.substr(std::min(half + 2, text.size())));
}

std::string AccountDataMgr::GetTokenTypeDesc(TokenType tokenType) {
  HOTFIX(tokenType);
  switch (tokenType) {
    case GameCenter:
      return UIUtil::XLAT("GameCenter");
    case Google:
      return UIUtil::XLAT("Googleplay");
    case Facebook:
      return UIUtil::XLAT("Facebook");
    default:
      return "";
  }
}

// For a type without a sign-in of its own action is never called, so a caller mustn't wait for it.
void AccountDataMgr::GetThirdToken(TokenType tokenType, SignedIn action) {
  HOTFIX(tokenType, action);
  switch (tokenType) {
    case GameCenter:
      return GameCenterMgr::SignIn(std::move(action));
    case Google:
      return GoogleMgr::SignIn(std::move(action));
    case Facebook:
      return FacebookMgr::SignIn(std::move(action));
    default:
      return;
  }
}

// ---- the account that the device remembers ----

static void LogFailure(const char* operation, const char* why) {
  Debuger::LogError("{0} Error Message=>{1} \nSource=>{2} \nStackTrace=>{3}", operation, why,
                    LoginDataMgr::GetDataPath(), "");
}

// The login model picks the file, so a record saved under one model isn't found under the other.
std::string LoginDataMgr::GetDataPath() {
  HOTFIX();
  return BaseUtil::SPersistent() + (LoginServerMgr::GameLogin() == LoginModel::Login ? "login.data" : "token.data");
}

bool LoginDataMgr::IsExistsAccount() {
  HOTFIX();
  // With an error code exists() doesn't throw; a failed query counts as no account.
  std::error_code ignored;
  return std::filesystem::exists(GetDataPath(), ignored);
}

void LoginDataMgr::SaveAccount(TokenType tokenType, const std::string& token) {
  HOTFIX(tokenType, token);
  // A reply that forgets the token must not cost the player the account he has.
  if (token.empty()) return;
  const auto account = AccountDataMgr::Instance()->GetAccountVO(tokenType);
  if (!account) return;
  // This is the shared object in the dictionary, so the new token holds in memory even if writing
  // the file fails.
  account->Token = account->Email = token;
  LoginServerMgr::LoginInfo().UpdateVO(*account);

  PB::Login::SavedAccount saved;
  saved.set_tokentype(int(tokenType));
  saved.set_token(account->Token);
  saved.set_email(account->Email);
  saved.set_icon(account->Icon);
  saved.set_name(account->Name);
  saved.set_state(account->State);
  saved.set_isshow(account->IsShow);
  const std::string text = Net::ToJson(saved);
  if (!BaseUtil::Write(GetDataPath(), Bytes(text.begin(), text.end()))) LogFailure("SaveAccount", "can't write");
}

AccountDataMgr::AccountPtr LoginDataMgr::LoadAccount() {
  HOTFIX();
  // Not with BaseUtil, which takes an empty file for a broken one.
  std::ifstream in(GetDataPath(), std::ios::binary);
  // Creates an empty file if there was none. Nothing can be read from in then, so the method
  // returns null without logging an error.
  if (!in) std::ofstream{GetDataPath()};
  const std::string text{std::istreambuf_iterator<char>(in), {}};
  if (text.empty()) return nullptr;
  PB::Login::SavedAccount saved;
  // An absent type would read as 0 and pass for a real one, hence the has_ test. The range is
  // checked before the number is cast to TokenType.
  if (!Net::FromJson(text, &saved) || !saved.has_tokentype() || saved.tokentype() < 0 || saved.tokentype() > 4) {
    LogFailure("LoadAccount", "no account record");
    return nullptr;
  }
  return std::make_shared<AccountVO>(AccountVO{TokenType(saved.tokentype()), saved.token(), saved.email(), saved.icon(),
                                               saved.name(), saved.state(), saved.isshow()});
}

}  // namespace KorvGame
