#pragma once
// How the player signs in, and what kind of kingdoms the build serves.

namespace KorvGame {

enum class LoginModel { Login = 0, Token = 1 };        // the client's own window, or a token of the platform
enum class ServerType { Experience = 0, Formal = 1 };  // Formal: kingdom 1 is a test kingdom and closed to players

}  // namespace KorvGame
