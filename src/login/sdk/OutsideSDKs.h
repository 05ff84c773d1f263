#pragma once
// What the game asks of each service outside it. A platform puts its own behind these; this one has stand-ins that
// write down what they are told and answer what the settings say, in a later frame, as the real ones do.

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/Delegate.h"

namespace KorvGame::Outside {

using Texts = std::vector<std::string>;
using Values = std::map<std::string, std::string>;

class CrashReports {
 public:
  virtual ~CrashReports() = default;
  virtual bool Start(const std::string& appId) = 0;
  virtual bool IsStarted() = 0;
  virtual void CaptureExceptions() = 0;
  virtual void SetUser(const std::string& id) = 0;
};

class PushMessages {
 public:
  virtual ~PushMessages() = default;
  Callbacks<const std::string&> onReceived;                    // the message's text
  Callbacks<const std::string&, const std::string&> onOpened;  // and the button that was pressed
  Callbacks<bool> onPermission;
  Callbacks<> onSubscription;

  virtual void Start(const std::string& appId) = 0;
  virtual void ShowInForeground(bool shown) = 0;
  virtual std::string PlayerId() = 0;  // empty before the device has subscribed
  virtual void ClearShown() = 0;
};

class HelpDesk {
 public:
  struct Options {
    Texts tags;
    std::string showConversation;
  };
  struct User {
    std::string language, name, id, server;
  };
  virtual ~HelpDesk() = default;
  virtual void SetGameName(const std::string& name) = 0;
  virtual void SetUser(const User& user) = 0;
  virtual void ShowConversation(const User& user, const std::string& showConversation) = 0;
  virtual void ShowOperation(const User& user, const std::string& showConversation) = 0;
  virtual void ShowQuestions(const Options& options) = 0;
  virtual void ShowQuestion(const std::string& id, const Options& options) = 0;
};

class PlayGames {
 public:
  struct Wishes {
    bool email, serverCode, freshServerCode, idToken;
  };
  virtual ~PlayGames() = default;
  virtual void Configure(const Wishes& wishes) = 0;
  virtual void SetDebugLog(bool on) = 0;
  virtual void Activate() = 0;
  virtual bool IsSignedIn() = 0;
  virtual void SignIn(Delegate<void(bool)> callback) = 0;
  virtual void SignOut() = 0;
  virtual std::string UserId() = 0;
  virtual std::string Email() = 0;
};

class SocialNetwork {
 public:
  struct Answer {
    bool cancelled = false;
    std::string error;
    std::string text;  // what was asked for: a user id, an address, the id of a post
  };
  using Callback = Delegate<void(const Answer&)>;
  static constexpr const char* kRegistered = "CompletedRegistration";
  static constexpr const char* kRegistrationMethod = "RegistrationMethod";

  virtual ~SocialNetwork() = default;
  virtual bool IsStarted() = 0;
  virtual void Start(Action callback) = 0;
  virtual void ActivateApp() = 0;
  virtual bool IsLoggedIn() = 0;
  virtual void LogIn(const Texts& permissions, Callback callback) = 0;
  virtual void LogOut() = 0;
  virtual void Graph(const std::string& query, Callback callback) = 0;
  virtual void Invite(const std::string& link, const std::string& picture, Callback callback) = 0;
  virtual void GetAppLink(Callback callback) = 0;
  virtual void Share(const std::string& link, const std::string& title, const std::string& text,
                     const std::string& picture, Callback callback) = 0;
  virtual void LogEvent(const std::string& name, const Values& values) = 0;
  virtual void LogPurchase(float amount, const std::string& currency) = 0;
};

// Tells which advertisement brought a player.
class Attribution {
 public:
  static constexpr const char *kRegistered = "CompleteRegistration", *kLogin = "Login",
                              *kTutorial = "TutorialCompletion", *kPurchase = "Purchase";
  static constexpr const char *kRegistrationMethod = "RegistrationMethod", *kLevel = "Level", *kSuccess = "Success",
                              *kContentId = "ContentId", *kContentType = "ContentType", *kRevenue = "Revenue",
                              *kCurrency = "Currency", *kQuantity = "Quantity";

  virtual ~Attribution() = default;
  Callbacks<bool, const std::string&> onConversion;  // whether it knows, and the advertisement or what went wrong
  virtual void SetDevKey(const std::string& key) = 0;
  virtual void SetDebug(bool on) = 0;
  virtual void SetAppId(const std::string& id) = 0;
  virtual void Start(const std::string& key, const std::string& receiver) = 0;
  virtual void SetUser(const std::string& id) = 0;
  virtual void Track(const std::string& event, const Values& values) = 0;
};

// The phone's own program around the game. Either calls the other by name.
class HostActivity {
 public:
  virtual ~HostActivity() = default;
  Callbacks<const std::string&, const std::string&> onCall;  // an operation of the game, and its text

  virtual void Call(const std::string& method, const Texts& values = {}) = 0;
  virtual int AskNumber(const std::string& method) = 0;
  virtual std::string AskText(const std::string& method) = 0;
};

CrashReports& Crashes();
PushMessages& Push();
// None when the service refuses the key or the account's address.
std::shared_ptr<HelpDesk> OpenHelpDesk(const std::string& key, const std::string& domain, const std::string& appId);
PlayGames& Google();
SocialNetwork& Facebook();
Attribution& AppsFlyer();
HostActivity& Phone();

// What the stand-ins were told since the application began, one line a call: "Google SignOut".
Texts& Calls();

}  // namespace KorvGame::Outside
