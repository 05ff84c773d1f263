#pragma once
// What the login needs of the floors above it.

#include "core/Above.h"

namespace KorvGame::Above {

// The loading pipeline. The login window, or the token, starts it with the first step; the login service's reply lets
// it go on with the second.
namespace GameLoadMgr {
inline Operation<void()> CopyBuiltinResources, CheckVersionUpdate;
}

}  // namespace KorvGame::Above
