// The login service: who a player is, on which game server he plays, and which accounts of other services lead to him.

#include "engine/Log.h"
#include "net/MailContentType.h"
#include "protocol/Records.pb.h"
#include "services/GameServer.h"
#include "services/Guide.h"
#include "services/Lord.h"
#include "services/Mail.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "services/WebFeature.h"
#include "util/DataUtil.h"
#include "util/Parse.h"

namespace KorvGame::Services {
namespace {

// Answers the login service's web requests around town.accounts, a map from kind and token to a
// user id, so that several accounts can lead to one player. Login finds or makes the player and
// gives him a new session; Bind and Unbind add and remove his entries, ChangeAccount only looks
// one up, and GiveUp leads an account to a new player. The token in SignedIn links the calls:
// Login and Bind set it, and Unbind checks against it before changing anything. Settings in
// town.faults can replace the usual answers.
constexpr int kFirstUser = 10001, kKingdoms = 104;
constexpr int kUnbound = 305, kAlreadyBound = 306;
constexpr int kOtherDevice = 2;  // why somebody is sent away
constexpr int kBindingGold = 100;
enum Kind { kDevice = 0, kTyped = 1, kGameCenter = 2, kGoogle = 3, kFacebook = 4 };
enum State { kNew = 0, kGood = 1, kMaintain = 5, kInactive = 6 };

struct SignedIn {
  std::string token;  // of his last login, or what he tied since
};

// Every kingdom leads to the same game server. Some are closed and the youngest are new, so that there is a choice.
Json Kingdom(const Town& town, int id, int home) {
  // The player's own kingdom comes first and shows the state from town.faults, even where a later
  // rule would fit. Of the others, 40 and 80 are in maintenance, 50 and 100 inactive, and 102 to
  // 104 new.
  const int state = id == home           ? int(town.faults.state)
                    : id % 40 == 0       ? kMaintain
                    : id % 50 == 0       ? kInactive
                    : id > kKingdoms - 3 ? kNew
                                         : kGood;
  return {{"id", id},
          {"serverName", "Kingdom " + std::to_string(id)},
          {"state", state},
          {"ip", town.options.address},
          {"port", town.gamePort},
          {"openSrvCd", int(town.faults.opensIn)},
          {"order", id},
          {"kingName", id % 7 ? "" : "Old King " + std::to_string(id)},
          {"icon", 0},
          {"chargeUrl", town.options.address + ":" + std::to_string(town.chargePort)}};
}

std::string Text(const Json& value) {
  return value.is_null() ? "" : value.get<std::string>();
}

std::string Account(int kind, const std::string& token) {
  // The space ends the number, so that Binds and Unbind can search by kind with starts_with, and
  // "1 " wouldn't match a key such as "10 x".
  return std::to_string(kind) + " " + token;
}

int NewUser(Town& town) {
  return kFirstUser + town.users++;
}

Json Binds(const Town& town, int userId) {
  Json binds = Json::array();
  for (int kind : {kGameCenter, kGoogle, kFacebook}) {
    const std::string start = Account(kind, "");
    const bool isBound = std::any_of(town.accounts.begin(), town.accounts.end(), [&](auto& account) {
      return account.second == userId && account.first.starts_with(start);
    });
    binds.push_back({{"type", kind}, {"state", isBound}});
  }
  return binds;
}

Json Login(Town& town, const Json& ask) {
  if (int result = town.faults.result) return {{"result", result}};
  const int kind = ask.at("loginType");
  const std::string device = ask.at("deviceId"), token = Text(ask.at("token"));
  if (ask.at("sign") != DataUtil::GetMD5(std::to_string(kind) + device + town.options.salt)) {
    Engine::Log::Warning("A login with a wrong signature was refused");
    return {{"result", 1}};
  }
  // An empty token makes the device the account. A known entry is left alone by try_emplace, so
  // NewUser runs, and uses up an id, only for a new one.
  auto [account, isNew] = town.accounts.try_emplace(Account(kind, token.empty() ? device : token));
  if (isNew) account->second = NewUser(town);
  Player& player = town.game.PlayerOf(account->second);
  // Must be read before the next line, since session 0 is the sign that he never logged in.
  const bool hasNeverCome = player.session == 0;
  player.session = 776 + int(++town.logins);
  town.game.KickOut(kOtherDevice, player.id);  // whoever still plays by an older one
  auto& signedIn = player.Of<SignedIn>();
  signedIn.token = token;
  // "name_7" puts him in kingdom 7. The last underscore counts, and a tail that is no number from
  // 1 to 104 leaves his kingdom as it was.
  if (const size_t mark = token.rfind('_'); kind == kTyped && mark != token.npos)
    if (const auto kingdom = Parse<int>(token.substr(mark + 1)); kingdom && *kingdom > 0 && *kingdom <= kKingdoms)
      player.kingdom = *kingdom;
  if (kind == kTyped && token.starts_with("veteran")) town.game.Attempt([&] { MakeVeteran(player); });
  // Only at the first login, as MakeBeginner would otherwise wipe the lessons finished since.
  const bool isBeginner = kind == kTyped && token.starts_with("beginner") && hasNeverCome;
  if (isBeginner) MakeBeginner(player);
  return {{"result", 0},
          {"server", Kingdom(town, player.kingdom, player.kingdom)},
          {"userId", player.id},
          {"isFirst", town.faults.first || isBeginner || (town.faults.guide && hasNeverCome && !player.isVeteran)},
          {"session", player.session},
          {"binds", Binds(town, player.id)},
          {"appVersion", town.options.version},
          {"hotUpdateUrl", "http://" + town.options.address + ":" + std::to_string(town.loginPort) + "/hot/"},
          {"updateUrl", ""},
          {"token", token},
          {"tokenType", kind}};
}

Json GetServers(Town& town, const Json& ask) {
  const int home = town.game.PlayerOf(ask.at("userId")).kingdom;
  Json servers = Json::array();
  for (int id = kKingdoms; id > 0; --id) servers.push_back(Kingdom(town, id, home));
  return {{"servers", servers}};
}

// Whose game it is that an account leads to.
Json Owner(Town& town, int result, int userId, const Json& ask) {
  return {{"result", result},
          {"userId", userId},
          {"token", ask.at("token")},
          {"tokenType", ask.at("tokenType")},
          {"order", town.game.PlayerOf(userId).kingdom},
          {"name", town.game.PlayerOf(userId).name},
          {"level", ShortOf(town.game.PlayerOf(userId)).level()}};
}

Json Bind(Town& town, const Json& ask) {
  const int userId = ask.at("userId");
  const std::string token = Text(ask.at("token"));
  // One step claims a free account or finds who has it. If somebody else does, nothing is changed
  // and the answer describes that owner with kAlreadyBound.
  const int owner = town.accounts.try_emplace(Account(ask.at("tokenType"), token), userId).first->second;
  if (owner == userId) {
    Player& player = town.game.PlayerOf(userId);
    player.Of<SignedIn>().token = token;
    auto& settings = player.Of<PB::Proto::SystemSetInfo>();
    // The flag is set along with the gift mail, so only the first tie is rewarded, however often
    // accounts are tied and untied.
    if (!settings.is_fist_bind()) {
      PB::Proto::Mail gift = NewMail(kSystemMail, MailContentType::AccountBind);
      gift.mutable_content()->set_str_info("NewProcess");  // what a bound account is good for
      AddTo(gift.mutable_items(), kGold, kBindingGold);
      SendMail(player, gift);
    }
    settings.set_is_fist_bind(1);
  }
  return Owner(town, owner == userId ? 0 : kAlreadyBound, owner, ask);
}

Json ChangeAccount(Town& town, const Json& ask) {
  const auto account = town.accounts.find(Account(ask.at("tokenType"), Text(ask.at("token"))));
  if (account == town.accounts.end())
    return {{"result", kUnbound}, {"token", ask.at("token")}, {"tokenType", ask.at("tokenType")}};
  return Owner(town, 0, account->second, ask);
}

// The device leads to the game from then on.
Json Unbind(Town& town, const Json& ask) {
  const int userId = ask.at("userId");
  const std::string device = ask.at("deviceId"), start = Account(ask.at("tokenType"), "");
  std::string& token = town.game.PlayerOf(userId).Of<SignedIn>().token;
  // The token is a reference into the player's record: this check needs the old value, so it must
  // come before the device replaces it.
  if (ask.at("scode") != DataUtil::GetMD5(token + town.options.salt + std::to_string(userId))) return {{"result", 1}};
  token = device;
  // Removes all his accounts of this kind before the device is added; the other way round, a
  // request with kDevice would erase the new entry too.
  std::erase_if(town.accounts, [&](auto& a) { return a.second == userId && a.first.starts_with(start); });
  town.accounts[Account(kDevice, device)] = userId;
  return {{"result", 0}, {"userId", userId}, {"token", device}, {"tokenType", kDevice}, {"binds", Binds(town, userId)}};
}

// A new game in another kingdom. Typed accounts have one in each: "name_7" plays in the seventh.
Json GiveUp(Town& town, const Json& ask) {
  const int kind = ask.at("tokenType"), kingdom = ask.at("serverId");
  // A typed "name" given up for kingdom 7 becomes "name_7", a separate key, so the old game stays
  // reachable. Other kinds keep their token, and their key now leads to the new player.
  const std::string token = Text(ask.at("token")) + (kind == kTyped ? "_" + std::to_string(kingdom) : "");
  const int userId = town.accounts[Account(kind, token)] = NewUser(town);
  town.game.PlayerOf(userId).kingdom = kingdom;
  return {{"result", 0}, {"token", token}, {"tokenType", kind}};
}

// Puts faults.accountResult before the handler: anything but 0 is sent back and the handler
// doesn't run. Login and GetServers are registered without it.
void OnAccount(const std::string& path, Json (*handler)(Town&, const Json&)) {
  OnPost(path, [handler](Town& town, const Json& ask) {
    const int result = town.faults.accountResult;
    return result ? Json{{"result", result}} : handler(town, ask);
  });
}

const Feature login([] {
  OnPost("/loginservice/login", Login);
  OnPost("/loginservice/getServers", GetServers);
  OnAccount("/loginservice/bindChannel", Bind);
  OnAccount("/loginservice/unBindChannel", Unbind);
  OnAccount("/loginservice/changeAccount", ChangeAccount);
  OnAccount("/loginservice/giveupAccount", GiveUp);
});

}  // namespace
}  // namespace KorvGame::Services
