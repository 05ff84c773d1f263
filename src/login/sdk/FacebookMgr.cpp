/*
 * Signs players in through Facebook, asks it about friends, opens its invitation and sharing
 * pages, and reports statistics to it. Requests go to Outside::Facebook and their answers come
 * back later through delegates. The Graph questions share Ask, which needs a login, while the
 * statistics need only a started service and are dropped before that.
 */
#include "login/sdk/FacebookMgr.h"

#include "login/sdk/OutsideSDKs.h"

namespace KorvGame {
namespace {

using Outside::SocialNetwork;
// Compared for equality: of all guide steps, this one alone is reported.
constexpr int kLastGuideStep = 19003;

}  // namespace

void FacebookInstance::Init() {
  HOTFIX(this);
  const auto activate = [] { Outside::Facebook().ActivateApp(); };
  // The app can be activated only once the service runs. If it does already, that happens at once;
  // otherwise activation is left to Start as its callback.
  Outside::Facebook().IsStarted() ? activate() : Outside::Facebook().Start({this, activate});
}

void FacebookInstance::Destroy() {
  HOTFIX(this);
  Outside::Facebook().LogOut();
}

// Ends logged out: the game keeps only the user's id.
void FacebookInstance::SignIn(AccountDataMgr::SignedIn action) {
  HOTFIX(this, action);
  auto& network = Outside::Facebook();
  // A login left over from before is ended first, so that the answer belongs to this attempt.
  if (network.IsLoggedIn()) network.LogOut();
  network.LogIn({"public_profile", "email", "user_friends"},
                {this, [action](const SocialNetwork::Answer& answer) {
                   auto& network = Outside::Facebook();
                   // Success is judged by the login state, not by the answer. Null tells the
                   // caller that the sign-in failed.
                   if (!network.IsLoggedIn()) return action(nullptr);
                   // The existing record is filled in place. Without a record, or with an empty
                   // token, the caller gets null.
                   const auto account = AccountDataMgr::Instance()->GetAccountVO(TokenType::Facebook);
                   if (account) account->Token = answer.text;
                   action(answer.text.empty() ? nullptr : account);
                   // Comes after action, so whatever action does at once still finds the network
                   // logged in.
                   network.LogOut();
                 }});
}

// ---- friends and links ----

void FacebookInstance::Ask(const char* asker, const std::string& query, Answered callback) {
  HOTFIX(this, asker, query, callback);
  // Fails at once, before this method returns, with the asker's name in the text: "GetMyInfo - Not
  // Login in".
  if (!Outside::Facebook().IsLoggedIn()) return callback(false, std::string(asker) + " - Not Login in");
  // Here true means that an answer came; its text is handed on unread.
  Outside::Facebook().Graph(query,
                            {this, [callback](const SocialNetwork::Answer& answer) { callback(true, answer.text); }});
}

void FacebookInstance::GetMyInfo(Answered callback) {
  HOTFIX(this, callback);
  Ask("GetMyInfo", "me?fields=id,name,picture", std::move(callback));
}
void FacebookInstance::GetFBFriendInGame(Answered callback) {
  HOTFIX(this, callback);
  Ask("GetFBFriendInGame", "me/friends?fields=id,name,picture", std::move(callback));
}
void FacebookInstance::GetFBFriendInvitable() {
  HOTFIX(this);
  Ask("GetFBFriendInvitable", "/me/invitable_friends?fields=id,name,picture",
      [](bool, const std::string& text) { Debuger::Log(text); });
}

void FacebookInstance::FBInvite(const std::string& assignedLink, const std::string& previewImageUrl,
                                Answered callback) {
  HOTFIX(this, assignedLink, previewImageUrl, callback);
  // An assigned link goes before the one the game was opened with. Both choices are existing
  // strings, so the reference binds without a copy. If both are empty, no invitation page opens.
  const std::string& link = assignedLink.empty() ? appLinkUrl : assignedLink;
  if (link.empty()) return;
  Outside::Facebook().Invite(link, previewImageUrl,
                             [](const SocialNetwork::Answer& answer) { Debuger::Log("Invited {0}", answer.text); });
}

void FacebookInstance::FBGetAPPLinkUrl() {
  HOTFIX(this);
  Outside::Facebook().GetAppLink({this, [this](const SocialNetwork::Answer& answer) {
                                    Debuger::Log("The game was opened with {0}", answer.text);
                                    // Kept for FBInvite. It arrives with the answer, so it is
                                    // still empty right after this call.
                                    appLinkUrl = answer.text;
                                  }});
}

void FacebookInstance::FBShareLink(const std::string& uri, const std::string& contentTitle,
                                   const std::string& contentDesc, const std::string& picUri, Answered callback) {
  HOTFIX(this, uri, contentTitle, contentDesc, picUri, callback);
  // Cancelling counts as failure even when there is no error, so a player who backs out can give
  // false with an empty text.
  const auto shared = [callback](const SocialNetwork::Answer& answer) {
    const bool isGood = !answer.cancelled && answer.error.empty();
    callback(isGood, isGood ? answer.text : answer.error);
  };
  Outside::Facebook().Share(uri, contentTitle, contentDesc, picUri, {this, shared});
}
void FacebookInstance::Share(const std::string& uri, Answered callback) {
  HOTFIX(this, uri, callback);
  FBShareLink(uri, "", "", "", std::move(callback));
}

// ---- statistics ----

void FacebookInstance::LogEvent(const std::string& name, const std::map<std::string, std::string>& values) {
  HOTFIX(this, name, values);
  // The common gate for the events below, which therefore don't test the service themselves.
  if (Outside::Facebook().IsStarted()) Outside::Facebook().LogEvent(name, values);
}

void FacebookInstance::CompletedRegistration(const std::string& eventName) {
  HOTFIX(this, eventName);
  LogEvent(SocialNetwork::kRegistered, {{SocialNetwork::kRegistrationMethod, eventName}});
}
void FacebookInstance::SetPlayerInfo(const std::string& userID) {
  HOTFIX(this, userID);
  // There is no user call here as in the other sink: the id travels as an event whose name is also
  // its value's key.
  LogEvent(DataStatisticsConst::SetPlayerInfo, {{DataStatisticsConst::SetPlayerInfo, userID}});
}
void FacebookInstance::OnEnterCityScene(const std::string& eventName) {
  HOTFIX(this, eventName);
  LogEvent(eventName);
}
void FacebookInstance::OnCastleLevelUp(int castleLv) {
  HOTFIX(this, castleLv);
  const std::string name = DataStatisticsConst::CastleLevelUp + std::to_string(castleLv);
  // Level 7 sends "CastleLevelUp7" with a value of "7" under that same name.
  LogEvent(name, {{name, std::to_string(castleLv)}});
}
void FacebookInstance::OnGuideCompleted(int guideID) {
  HOTFIX(this, guideID);
  if (guideID == kLastGuideStep)
    LogEvent(DataStatisticsConst::Guide, {{Format("NewbieStep{0}", guideID), std::to_string(guideID)}});
}
void FacebookInstance::OnChargeSuccess(const ChargeInfo& info) {
  HOTFIX(this, info);
  // Narrower than the test in DataStatisticsMgr, which leaves out one channel: here purchases of
  // the two stores alone count.
  if (SDKMgr::Channel() != ChannelType::Google && SDKMgr::Channel() != ChannelType::AppleStore) return;
  // LogPurchase doesn't go through LogEvent, so it needs its own test.
  if (Outside::Facebook().IsStarted()) Outside::Facebook().LogPurchase(info.Amount, info.CoinType);
}

void FacebookMgr::SignIn(AccountDataMgr::SignedIn action) {
  HOTFIX(action);
  Tell(&FacebookInstance::SignIn, action);
}
void FacebookMgr::Share(const std::string& uri, FacebookInstance::Answered callback) {
  HOTFIX(uri, callback);
  Tell(&FacebookInstance::Share, uri, callback);
}

}  // namespace KorvGame
