#include "login/LoginRequests.h"

#include "login/AccountDataMgr.h"
#include "login/AccountUtils.h"
#include "login/LoginServerMgr.h"
#include "login/sdk/SDKMgr.h"
#include "state/UserDataMgr.h"

namespace KorvGame {
namespace {

bool IsOstrel() {
  return SDKMgr::Channel() == ChannelType::Ostrel;
}

void Fill(auto& request, const AccountVO& vo) {
  request->set_userid(UserDataMgr::Instance()->UserID());
  request->set_token(vo.Token);
  if (!vo.Email.empty()) request->set_email(vo.Email);
  request->set_tokentype(int(vo.TokenType));
}

}  // namespace

LoginReq::LoginReq() {
  auto& self = *this;
  self->set_channelid(int(SDKMgr::Channel()));
  self->set_versioncode(IsOstrel() ? 2 : 0);
  self->set_deviceid(AccountUtils::CheckDeviceID());
  *self->mutable_driveinfo() = AccountUtils::GetDriveInfo();  // looks for the file that the next line makes
  const auto account = LoginDataMgr::LoadAccount();
  UpdateVO(account ? *account : AccountVO());
  HOTFIX_CONSTRUCTED(this);
}

LoginReq& LoginReq::UpdateVO(const AccountVO& data) {
  HOTFIX(this, data);
  auto& self = *this;
  self->set_logintype(int(IsOstrel() ? TokenType::Ostrel : data.TokenType));
  self->set_token(data.Token);
  self->set_email(data.Email);
  self->set_sign(AccountUtils::GetSign(self->logintype(), self->deviceid()));
  return self;
}

GetServersReq::GetServersReq() {
  auto& self = *this;
  self->set_userid(UserDataMgr::Instance()->UserID());
  self->set_deviceid(AccountUtils::CheckDeviceID());
  HOTFIX_CONSTRUCTED(this);
}

BindingReq::BindingReq(const AccountVO& vo) {
  Fill(*this, vo);
  HOTFIX_CONSTRUCTED(this, vo);
}
ChangeAccountReq::ChangeAccountReq(const AccountVO& vo) {
  Fill(*this, vo);
  HOTFIX_CONSTRUCTED(this, vo);
}

UnbundlingReq::UnbundlingReq(TokenType type) {
  auto& self = *this;
  const LoginReq& login = LoginServerMgr::LoginInfo();
  self->set_userid(UserDataMgr::Instance()->UserID());
  self->set_scode(AccountUtils::GetScode(login->token(), std::to_string(self->userid())));
  self->set_tokentype(int(type));
  self->set_deviceid(login->deviceid());
  HOTFIX_CONSTRUCTED(this, type);
}

// The new game belongs to this device, or to the typed account without its kingdom.
GiveupAccountReq::GiveupAccountReq(int serverID) {
  auto& self = *this;
  const LoginReq& login = LoginServerMgr::LoginInfo();
  self->set_userid(UserDataMgr::Instance()->UserID());
  self->set_serverid(serverID);
  self->set_token(IsOstrel() ? login->token().substr(0, login->token().find('_')) : login->deviceid());
  self->set_tokentype(int(IsOstrel() ? TokenType::Ostrel : TokenType::Default));
  HOTFIX_CONSTRUCTED(this, serverID);
}

}  // namespace KorvGame
