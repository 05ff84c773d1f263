#pragma once

#include <string>

namespace KorvGame::Net {

// Whether players' tokens may go to a web address, and scripts and tables come from it: over https, or without leaving
// this device. The setting AllowHttp = yes opens it for tests in a local network.
bool IsTrustedAddress(const std::string& url);

}  // namespace KorvGame::Net
