#include "net/TrustedAddress.h"

#include "util/Hotfix.h"
#include "util/Settings.h"

namespace KorvGame::Net {

bool IsTrustedAddress(const std::string& url) {
  HOTFIX(url);
  constexpr std::string_view kPlain = "http://";
  if (url.starts_with("https://")) return true;
  if (!url.starts_with(kPlain)) return false;
  if (Settings::IsOn("AllowHttp")) return true;
  // Up to the port. Whatever else may stand there, such as a user before the host, is not one of these names.
  const std::string host = url.substr(kPlain.size(), url.find_first_of("/?#", kPlain.size()) - kPlain.size());
  for (std::string_view own : {"127.0.0.1", "localhost", "[::1]"})
    if (host.starts_with(own) && host.find_first_not_of("0123456789", own.size() + 1) == host.npos &&
        (host.size() == own.size() || host[own.size()] == ':'))
      return true;
  return false;
}

}  // namespace KorvGame::Net
