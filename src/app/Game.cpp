/*
 * Starts the game when built and unhooks it when destroyed. With LocalServices on, the servers are
 * made first and the login settings are pointed at them; then the key handlers are set, and the
 * first scene loads last, when all of this stands. Settle passes the frame on to those servers.
 */
#include "app/Game.h"

#include "app/DeskKeys.h"
#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/Keyboard.h"
#include "engine/World.h"
#include "services/LocalServices.h"
#include "util/Settings.h"

namespace KorvGame {

Game::Game() {
  sRunning = this;
  if (Settings::IsOn("LocalServices")) {
    Services::ServicesOptions options{.salt = Settings::Text("LoginSalt"),
                                      .hotFolder = Settings::Text("HotFolder"),
                                      .gameClock = Engine::Clock::IsManual(),
                                      .keepsFrames = Engine::Clock::IsManual()};
    // An empty ServerVersion leaves the version that the options already have.
    if (const std::string version = Settings::Text("ServerVersion"); !version.empty()) options.version = version;
    services = std::make_unique<Services::LocalServices>(options);
    services->faults.guide = Settings::IsOn("Guide") && !Engine::Clock::IsManual();
    for (const char* endpoint : {"LoginHost.Test", "LoginHost.Production"})
      Settings::Set(endpoint, services->LoginAddress());
    Settings::Set("Translate.FallbackHost", services->LoginAddress());
    // Added only where the services were just made, so Settle may use them unchecked.
    if (Engine::Clock::IsManual()) App::Get().onInput.Add({this, &Game::Settle});
  }
  Engine::Keyboard::onEscape.Set({this, [] { DeskKeys::Escape(); }});
  Engine::Keyboard::onReturn.Set({this, [] { DeskKeys::Return(); }});
  World::Load("Start");
}

Game::~Game() {
  App::Get().onInput.Remove({this, &Game::Settle});
  Engine::Keyboard::onEscape.Clear();
  Engine::Keyboard::onReturn.Clear();
  sRunning = nullptr;
}

void Game::Settle() {
  services->Settle();
}

}  // namespace KorvGame
