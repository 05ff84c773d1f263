#pragma once
// Where this build finds what may be updated: Develop reads what the build made, Release what lies on the device.

namespace KorvGame {

enum class AppMode { Develop = 0, Release = 1 };

// The entry component (GameMain) sets it when it starts; it stays so for the whole run.
inline AppMode GameMode = AppMode::Develop;

}  // namespace KorvGame
