#pragma once
// Requests to the login service. Each takes its values from the game's state when it is made:
//
//   LoginServerProxy::Instance()->Binding(BindingReq(*account), {this, &AccountMediator::OnBound});

#include "login/AccountVO.h"
#include "login/LoginService.pb.h"

namespace KorvGame {

template <class Record>
class RecordReq {
 public:
  const Record* operator->() const { return &record_; }
  Record* operator->() { return &record_; }
  operator const google::protobuf::Message&() const { return record_; }

 private:
  Record record_;
};

class LoginReq : public RecordReq<PB::Login::LoginReq> {
 public:
  LoginReq();  // with the account that the device remembers
  LoginReq& UpdateVO(const AccountVO& data);
};

class GetServersReq : public RecordReq<PB::Login::GetServersReq> {
 public:
  GetServersReq();
};

// The account is the one that was just signed in at the platform's service.
class BindingReq : public RecordReq<PB::Login::BindingReq> {
 public:
  explicit BindingReq(const AccountVO& vo);
};
class ChangeAccountReq : public RecordReq<PB::Login::ChangeAccountReq> {
 public:
  explicit ChangeAccountReq(const AccountVO& vo);
};

class UnbundlingReq : public RecordReq<PB::Login::UnbundlingReq> {
 public:
  explicit UnbundlingReq(TokenType type);
};

class GiveupAccountReq : public RecordReq<PB::Login::GiveupAccountReq> {
 public:
  explicit GiveupAccountReq(int serverID);
};

}  // namespace KorvGame
