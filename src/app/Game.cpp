#include "app/Game.h"

#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/World.h"
#include "services/LocalServices.h"
#include "util/Settings.h"

namespace KorvGame {

Game::Game() {
  if (Settings::IsOn("LocalServices")) {
    services = std::make_unique<Services::LocalServices>(
        Services::ServicesOptions{.salt = Settings::Text("LoginSalt"), .gameClock = Engine::Clock::IsManual()});
    Settings::Set("LoginHost.Test", services->LoginAddress());
    if (Engine::Clock::IsManual()) App::Get().onInput.Add({this, &Game::Settle});
  }
  World::Load("Start");
}

Game::~Game() {
  App::Get().onInput.Remove({this, &Game::Settle});
}

void Game::Settle() {
  services->Settle();
}

}  // namespace KorvGame
