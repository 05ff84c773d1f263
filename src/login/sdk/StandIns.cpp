// The outside services of a platform that has none. What they answer is in the settings:
//
//   Google.SignIn = ok, fail or cancel       Google.Id, Google.Email          Push.PlayerId
//   Facebook.SignIn, Facebook.Share          Facebook.Id, Facebook.AppLink    AIHelp.Open, Bugly.Start
//   AppsFlyer.Conversion                     AppsFlyer.Campaign
//   Instagram.SignIn                         Instagram.Id               Phone.Channel, Phone.Country

#include "core/ChannelType.h"
#include "engine/App.h"
#include "engine/Keyboard.h"
#include "login/sdk/OutsideSDKs.h"
#include "login/sdk/OutsideStore.h"
#include "ui/UIMgr.h"
#include "util/EnumName.h"
#include "util/Format.h"
#include "util/Settings.h"
#include "util/Singleton.h"

namespace KorvGame::Outside {
namespace {

// The list grows with each noted call, and nothing here shortens it.
struct Noted : Singleton<Noted> {
  Texts calls;
};

std::string Text(const std::string& text) {
  return text;
}
// Give Note a std::string and not a bare literal: a char pointer converts to bool more readily
// than to a string, and would be written as "yes".
std::string Text(bool value) {
  return value ? "yes" : "no";
}
// Joins with commas, so {"a", "b"} becomes "a,b". Commas inside a text are not escaped.
std::string Text(const Texts& texts) {
  std::string all;
  for (auto& text : texts) all += (all.empty() ? "" : ",") + text;
  return all;
}
// The map is sorted by name, so the same values give the same line whatever order they were put
// in.
std::string Text(const Values& values) {
  std::string all;
  for (auto& [name, value] : values) all += (all.empty() ? "" : ",") + name + "=" + value;
  return all;
}
std::string Text(const HelpDesk::User& user) {
  return Text(Texts{user.language, user.name, user.id, user.server});
}
std::string Text(const HelpDesk::Options& options) {
  return Text(options.tags) + " " + options.showConversation;
}

// Keys and ids go into this list, and never into a log.
template <class... A>
void Note(std::string call, const A&... values) {
  ((call += " " + Text(values)), ...);
  // Each value follows after one space: Note("OneSignal ShowInForeground", true) adds "OneSignal
  // ShowInForeground yes". An empty value still leaves its space.
  Calls().push_back(std::move(call));
}

// An unset setting means "ok", so without any settings the services that ask here succeed.
std::string Said(const std::string& setting) {
  const std::string answer = Settings::Text(setting);
  return answer.empty() ? "ok" : answer;
}

// Puts an answer off until the caller has returned, so that callers can't come to rely on hearing
// it during their own call.
void Later(Action action) {
  App::Get().CallNextFrame(std::move(action));
}

class NotedCrashes : public CrashReports {
 public:
  // Answers at once instead of in a later frame, and IsStarted repeats the result of the latest
  // Start.
  bool Start(const std::string& appId) override {
    Note("Bugly Start", appId);
    return isStarted_ = Said("Bugly.Start") == "ok";
  }
  bool IsStarted() override { return isStarted_; }
  void CaptureExceptions() override { Note("Bugly CaptureExceptions"); }
  void SetUser(const std::string& id) override { Note("Bugly SetUser", id); }

 private:
  bool isStarted_ = false;
};

class NotedPush : public PushMessages, public Bindable {
 public:
  void Start(const std::string& appId) override {
    Note("OneSignal Start", appId);
    // The flag is set before the listeners are told, because one that asks for PlayerId in its
    // callback must already get the id.
    Later({this, [this] {
             isSubscribed_ = true;
             onSubscription();
           }});
  }
  void ShowInForeground(bool shown) override { Note("OneSignal ShowInForeground", shown); }
  std::string PlayerId() override { return isSubscribed_ ? Settings::Text("Push.PlayerId") : ""; }
  void ClearShown() override { Note("OneSignal ClearShown"); }

 private:
  bool isSubscribed_ = false;
};

// Has no state and no callbacks. Unlike the other services it is made anew by each successful
// OpenHelpDesk and belongs to whoever holds the pointer.
class NotedHelpDesk : public HelpDesk {
 public:
  void SetGameName(const std::string& name) override { Note("AIHelp SetGameName", name); }
  void SetUser(const User& user) override { Note("AIHelp SetUser", user); }
  void ShowConversation(const User& user, const std::string& flag) override {
    Note("AIHelp ShowConversation", user, flag);
  }
  void ShowOperation(const User& user, const std::string& flag) override { Note("AIHelp ShowOperation", user, flag); }
  void ShowQuestions(const Options& options) override { Note("AIHelp ShowQuestions", options); }
  void ShowQuestion(const std::string& id, const Options& options) override {
    Note("AIHelp ShowQuestion", id, options);
  }
};

class NotedGoogle : public PlayGames, public Bindable {
 public:
  void Configure(const Wishes& wishes) override {
    Note("Google Configure", wishes.email, wishes.serverCode, wishes.freshServerCode, wishes.idToken);
  }
  void SetDebugLog(bool on) override { Note("Google SetDebugLog", on); }
  void Activate() override { Note("Google Activate"); }
  bool IsSignedIn() override { return isSignedIn_; }
  void SignIn(Delegate<void(bool)> callback) override {
    Note("Google SignIn");
    // The setting is read when the answer is due, not when SignIn is called. "fail" and "cancel"
    // both arrive as false, and IsSignedIn already agrees with the answer inside the callback.
    Later({this, [this, callback] {
             isSignedIn_ = Said("Google.SignIn") == "ok";
             callback(isSignedIn_);
           }});
  }
  void SignOut() override {
    Note("Google SignOut");
    isSignedIn_ = false;
  }
  // The id and the address come from the settings whether or not anybody is signed in.
  std::string UserId() override { return Settings::Text("Google.Id"); }
  std::string Email() override { return Settings::Text("Google.Email"); }

 private:
  bool isSignedIn_ = false;
};

class NotedFacebook : public SocialNetwork, public Bindable {
 public:
  bool IsStarted() override { return isStarted_; }
  void Start(Action callback) override {
    Note("Facebook Start");
    // IsStarted is true by the time the callback runs, so the callback can go on with whatever
    // waits for it.
    Later({this, [this, callback] {
             isStarted_ = true;
             callback();
           }});
  }
  void ActivateApp() override { Note("Facebook ActivateApp"); }
  bool IsLoggedIn() override { return isLoggedIn_; }
  void LogIn(const Texts& permissions, Callback callback) override {
    Note("Facebook LogIn", permissions);
    Later({this, [this, callback] {
             // Each answer decides the state anew, so a refused or cancelled attempt also ends an
             // earlier login.
             const Answer answer = AnswerTo("Facebook.SignIn", Settings::Text("Facebook.Id"));
             isLoggedIn_ = !answer.cancelled && answer.error.empty();
             callback(answer);
           }});
  }
  void LogOut() override {
    Note("Facebook LogOut");
    isLoggedIn_ = false;
  }
  void Graph(const std::string& query, Callback callback) override {
    Note("Facebook Graph", query);
    // Whatever the query, the answer is a valid but empty list.
    Later([callback] { callback({.text = R"({"data":[]})"}); });
  }
  void Invite(const std::string& link, const std::string& picture, Callback callback) override {
    Note("Facebook Invite", link, picture);
    // An answer left at its defaults is a success without text: not cancelled, and no error.
    Later([callback] { callback({}); });
  }
  void GetAppLink(Callback callback) override {
    Note("Facebook GetAppLink");
    Later([callback] { callback({.text = Settings::Text("Facebook.AppLink")}); });
  }
  void Share(const std::string& link, const std::string& title, const std::string& text, const std::string& picture,
             Callback callback) override {
    Note("Facebook Share", link, title, text, picture);
    // AnswerTo is static, so this needs only the callback and not the object. Sharing doesn't ask
    // for a login first.
    Later([callback] { callback(AnswerTo("Facebook.Share", Settings::Text("Facebook.PostId"))); });
  }
  void LogEvent(const std::string& name, const Values& values) override { Note("Facebook LogEvent", name, values); }
  void LogPurchase(float amount, const std::string& currency) override {
    Note("Facebook LogPurchase", Format("{0} {1}", amount, currency));
  }

 private:
  // "ok" gives the text, "cancel" sets only the flag, and any other word becomes an error. Judge
  // success by the flag and the error, not by the text, which is empty when the setting behind it
  // is.
  static Answer AnswerTo(const std::string& setting, const std::string& good) {
    const std::string said = Said(setting);
    if (said == "ok") return {.text = good};
    return {.cancelled = said == "cancel", .error = said == "cancel" ? "" : "The network said no"};
  }
  bool isStarted_ = false, isLoggedIn_ = false;
};

class NotedAttribution : public Attribution, public Bindable {
 public:
  void SetDevKey(const std::string& key) override { Note("AppsFlyer SetDevKey", key); }
  void SetDebug(bool on) override { Note("AppsFlyer SetDebug", on); }
  void SetAppId(const std::string& id) override { Note("AppsFlyer SetAppId", id); }
  void Start(const std::string& key, const std::string& receiver) override {
    Note("AppsFlyer Start", key, receiver);
    Later({this, [this] {
             // The second value depends on the first: the campaign when the conversion is known,
             // otherwise the reason why not.
             const bool isKnown = Said("AppsFlyer.Conversion") == "ok";
             onConversion(isKnown, isKnown ? Settings::Text("AppsFlyer.Campaign") : "no connection");
           }});
  }
  void SetUser(const std::string& id) override { Note("AppsFlyer SetUser", id); }
  void Track(const std::string& event, const Values& values) override { Note("AppsFlyer Track", event, values); }
};

class NotedPhone : public HostActivity, public Bindable {
 public:
  void Call(const std::string& method, const Texts& values) override {
    Note("Phone " + method, values);
    // Needs two values, the text to copy and the toast to show; at() throws when one is missing.
    // The call then goes on to the billing below, which ignores methods it doesn't know.
    if (method == "setClipboard") {
      Engine::Keyboard::Copy(values.at(0));
      UIMgr::Instance()->Toast(values.at(1));
    }
    if (method != "startInstagramLogin") return StandInBilling(*this, method, values);
    Later({this, [this] {
             const std::string said = Said("Instagram.SignIn");
             // The game gets one text with a leading mark: "1;" and the id after a success, or
             // "0;fail" when the setting is "fail".
             onCall("LoginResultReturn", said == "ok" ? "1;" + Settings::Text("Instagram.Id") : "0;" + said);
           }});
  }
  // Whatever the method, the answer is the channel. Its name is looked for from Defult to Oppo,
  // both included, so a channel added outside that range wouldn't be found; an unknown or empty
  // name gives Google.
  int AskNumber(const std::string& method) override {
    Note("Phone " + method);
    const std::string channel = Settings::Text("Phone.Channel");
    for (int i = int(ChannelType::Defult); i <= int(ChannelType::Oppo); ++i)
      if (EnumName(ChannelType(i)) == channel) return i;
    return int(ChannelType::Google);
  }
  std::string AskText(const std::string& method) override {
    Note("Phone " + method);
    // Every question but the one for the country gets the text on the clipboard.
    return method == "getCountryId" ? Settings::Text("Phone.Country") : Engine::Keyboard::Copied();
  }
};

// Built together at the first use of any of them. The accessors below hand out references into
// this one object, so state such as a login is shared by all callers.
struct StandIns : Singleton<StandIns> {
  NotedCrashes crashes;
  NotedPush push;
  NotedGoogle google;
  NotedFacebook facebook;
  NotedAttribution attribution;
  NotedPhone phone;
};

}  // namespace

Texts& Calls() {
  return Noted::Instance()->calls;
}

CrashReports& Crashes() {
  return StandIns::Instance()->crashes;
}
PushMessages& Push() {
  return StandIns::Instance()->push;
}
std::shared_ptr<HelpDesk> OpenHelpDesk(const std::string& key, const std::string& domain, const std::string& appId) {
  // Noted before the setting is asked, so a refused opening is on the list too.
  Note("AIHelp Open", key, domain, appId);
  return Said("AIHelp.Open") == "ok" ? std::make_shared<NotedHelpDesk>() : nullptr;
}
PlayGames& Google() {
  return StandIns::Instance()->google;
}
SocialNetwork& Facebook() {
  return StandIns::Instance()->facebook;
}
Attribution& AppsFlyer() {
  return StandIns::Instance()->attribution;
}

HostActivity& Phone() {
  return StandIns::Instance()->phone;
}

}  // namespace KorvGame::Outside
