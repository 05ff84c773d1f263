#pragma once
// How a feature answers JSON over HTTP, on the login service's or the charge server's port:
//
//   static const Feature accounts([] {
//     OnPost("/loginservice/bindChannel", [](Town& town, const Json& ask) { return Json{{"result", 0}}; });
//   });
//
// A reply must hold only keys that the client's record has: one it does not know makes the whole reply count as none.

#include <functional>
#include <nlohmann/json.hpp>
#include <string>

#include "services/Feature.h"

namespace KorvGame::Services {

using Json = nlohmann::ordered_json;
class GameServer;
struct ServicesOptions;

// What the services know of each other.
struct Town {
  const ServicesOptions& options;
  const Faults& faults;
  GameServer& game;
  int loginPort, gamePort, chargePort;
  std::map<std::string, int> accounts{};  // user ids by account
  std::string query{};                    // of the request that is being answered
  int users = 0, logins = 0, orders = 0;
};

// A handler that throws (a missing key, say) answers with status 400. Tests put back the one that answered before.
using PostHandler = std::function<Json(Town&, const Json&)>;
PostHandler OnPost(const std::string& path, PostHandler handler);

}  // namespace KorvGame::Services
