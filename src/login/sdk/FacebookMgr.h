/*
 * Gives one instance two roles: an SDK for sign-in, friends and sharing, and a sink that
 * DataStatisticsMgr tells of game moments. FacebookMgr offers static calls for signing in and
 * sharing; the rest is called on the instance.
 */
#pragma once
// The social network: signing in, friends, invitations, shared links, and one of the two statistics.

#include "login/AccountDataMgr.h"
#include "login/sdk/DataStatisticsMgr.h"
#include "login/sdk/SDKMgr.h"

namespace KorvGame {

class FacebookInstance : public ISDK, public IDataStatistics {
 public:
  using Answered = Delegate<void(bool isGood, std::string text)>;

  void Init() override;
  void Destroy() override;

  // The action gets the account record with its new token, or null if the sign-in failed.
  void SignIn(AccountDataMgr::SignedIn action);
  // Needs a login; without one the callback gets false and a reason at once.
  void GetMyInfo(Answered callback);
  void GetFBFriendInGame(Answered callback);
  void GetFBFriendInvitable();
  // Nobody hears how an invitation went.
  void FBInvite(const std::string& assignedLink, const std::string& previewImageUrl, Answered callback);
  // Has to have been answered before FBInvite can do without an assigned link.
  void FBGetAPPLinkUrl();
  // On success the callback gets the answer's text, otherwise its error.
  void FBShareLink(const std::string& uri, const std::string& contentTitle, const std::string& contentDesc,
                   const std::string& picUri, Answered callback);
  void Share(const std::string& uri, Answered callback);

  void CompletedRegistration(const std::string& eventName) override;
  void SetPlayerInfo(const std::string& userID) override;
  void OnEnterCityScene(const std::string& eventName) override;
  void OnCastleLevelUp(int castleLv) override;
  void OnGuideCompleted(int guideID) override;
  void OnChargeSuccess(const ChargeInfo& info) override;

 private:
  // The asker's name serves only to word the failure.
  void Ask(const char* asker, const std::string& query, Answered callback);
  void LogEvent(const std::string& name, const std::map<std::string, std::string>& values = {});
  std::string appLinkUrl;  // what the game was opened with
};

class FacebookMgr : public SDKInstance<FacebookInstance> {
 public:
  static void SignIn(AccountDataMgr::SignedIn action);
  static void Share(const std::string& uri, FacebookInstance::Answered callback = {});
};

}  // namespace KorvGame
