#include "model/shop/AndroidMyActivity.h"

#include "model/city/FromAbove.h"
#include "login/FromAbove.h"
#include "login/sdk/InstagramMgr.h"
#include "login/sdk/OutsideSDKs.h"
#include "state/UserDataMgr.h"
#include "util/Debuger.h"

namespace KorvGame {

KORV_COMPONENT(AndroidMyActivity)
KORV_FILLS(AndroidMyActivity, Channel)
KORV_FILLS(AndroidMyActivity, BeginLoginInstagram)
KORV_FILLS(AndroidMyActivity, StartQueryFinishedOrder)

namespace {

struct State : Singleton<State> {
  ChannelType channel = ChannelType::Google;
};

}  // namespace

void AndroidMyActivity::Created() {
  HOTFIX(this);
  Init();
}

void AndroidMyActivity::Init() {
  HOTFIX(this);
  auto& host = Outside::Phone();
  host.onCall.Add({this, &AndroidMyActivity::OnCall});
  host.Call("RegisterBackEvent", {Object()->Name(), "NativeCallBack", ""});
  host.Call("RegisterPayBackEvent", {Object()->Name(), "NativePayCallBack", ""});
  State::Instance()->channel = ChannelType(host.AskNumber("getChannelType"));
  if (Channel() != ChannelType::BluePay) return;
  const std::string country = host.AskText("getCountryId");
  UserDataMgr::Instance()->SetPhoneCountryId(country.empty() ? "NULL" : country);
}

// ---- what the game asks of the host ----

ChannelType AndroidMyActivity::Channel() {
  HOTFIX();
  return State::Instance()->channel;
}
void AndroidMyActivity::BeginLoginInstagram() {
  HOTFIX();
  Outside::Phone().Call("startInstagramLogin");
}
void AndroidMyActivity::StartQueryFinishedOrder() {
  HOTFIX();
  Outside::Phone().Call("startQueryOrder");
}
void AndroidMyActivity::SetClipboard(const std::string& text, const std::string& toast) {
  HOTFIX(text, toast);
  Outside::Phone().Call("setClipboard", {text, toast});
}
std::string AndroidMyActivity::GetClipboard() {
  HOTFIX();
  return Outside::Phone().AskText("getClipboard");
}

// ---- what the host tells the game ----

void AndroidMyActivity::OnCall(const std::string& method, const std::string& text) {
  HOTFIX(this, method, text);
  if (method == "LoginResultReturn") return LoginResultReturn(text);
  if (method == "NativeCallBack") NativeCallBack(text);
}

void AndroidMyActivity::NativeCallBack(const std::string& text) {
  HOTFIX(this, text);
  Debuger::LogError(text);
}

void AndroidMyActivity::LoginResultReturn(const std::string& text) {
  HOTFIX(this, text);
  const size_t mark = text.find(';');
  const std::string result = text.substr(0, mark), detail = mark == text.npos ? "" : text.substr(mark + 1);
  if (result == "1") {
    InstagramMgr::SignResult(detail);
  } else if (result == "0") {
    InstagramMgr::SignResult("");
    if (!detail.empty()) Debuger::LogError("Instagram login error:{0}", detail);
  }
}

}  // namespace KorvGame
