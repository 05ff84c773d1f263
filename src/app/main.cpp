// The client: in a window, or without a display for the driver.

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <iostream>
#include <optional>

#include "app/Driver.h"
#include "app/Gallery.h"
#include "app/Game.h"
#include "engine/App.h"
#include "engine/Template.h"
#include "engine/Widget.h"
#include "services/LocalServices.h"
#include "util/Random.h"
#include "util/Script.h"
#include "util/Settings.h"

using namespace KorvGame;

namespace {

// Every widget kind on one screen.
void ShowSample() {
  // The sample runs without a Game, so its root is made here. If the template can't be found, the
  // root stays empty.
  SceneObject* root = SceneObject::New("UI Root");
  root->SetLayer("UI");
  root->Add<Engine::ScreenFit>();
  if (SceneObject* sample = Template::Load("Sample/Sample Panel")) sample->Copy(root);
}

int Usage() {
  std::cerr << "usage: korv [--headless] [--drive FILE|-] [--preset develop|release] [--sample]\n"
               "            [--pictures FOLDER [WORD]] [--scripts]\n"
               "KORV_SCREEN=1080x2400 gives it a phone's screen of that size.\n";
  return 2;
}

}  // namespace

int main(int count, char** words) {
  Engine::AppOptions options;
  std::string drive, pictures, word, preset = "develop";
  bool sample = false;
  // An option that needs a value and stands last without one matches no branch and ends in Usage.
  for (int i = 1; i < count; ++i) {
    if (!std::strcmp(words[i], "--headless"))
      options.headless = true;
    else if (!std::strcmp(words[i], "--sample"))
      sample = true;
    else if (!std::strcmp(words[i], "--drive") && i + 1 < count)
      drive = words[++i];
    else if (!std::strcmp(words[i], "--preset") && i + 1 < count)
      preset = words[++i];
    else if (!std::strcmp(words[i], "--pictures") && i + 1 < count) {
      pictures = words[++i];
      // The word may be left out: in "--pictures out --sample" the dash shows that another option
      // follows.
      if (i + 1 < count && words[i + 1][0] != '-') word = words[++i];
      options.headless = true;
    } else if (!std::strcmp(words[i], "--scripts"))  // what those of an update may call
      return std::cout << Script::ListOperations(), 0;
    else
      return Usage();
  }
  // Scripts and pictures move the clock by hand; a plain game or the sample lets it run.
  options.manualClock = !drive.empty() || !pictures.empty();
  if (!drive.empty()) Random::Begin(1);  // a script plays the same game every time
  // Both numbers must be read and the shorter side must have at least 100 pixels: "1080" alone is
  // refused, and so is "1080x90". This has to happen before Open takes the options.
  if (const char* size = std::getenv("KORV_SCREEN"))
    if (std::sscanf(size, "%dx%d", &options.width, &options.height) != 2 ||
        std::min(options.width, options.height) < 100)
      return Usage();
  App& app = App::Get();
  app.Open(options);
  if (app.IsQuitting()) return 1;  // there is no window
  // Pictures need no Game. The exit code is 1 as soon as one template logged an error.
  if (!pictures.empty()) {
    const auto errors = ShowAllTemplates(pictures, word);
    for (const std::string& error : errors) std::cout << error << "\n";
    app.Close();
    return errors.empty() ? 0 : 1;
  }
  // Stays empty for the sample. Otherwise the preset has to be in use before the Game is built,
  // because its constructor reads the settings.
  std::optional<Game> game;
  if (sample)
    ShowSample();
  else if (Settings::Use(preset))
    game.emplace();
  else
    return Usage();

  bool good = true;
  if (drive.empty()) {
    if (options.headless)
      std::cerr
          << "Playing without a display until somebody stops it. --drive FILE plays by commands: docs/driver.md\n";
    app.Run();
  } else {
    // The sample has no game, and a game whose settings name other servers has no services.
    if (game && game->services) game->services->KeepInStep();
    Driver driver(std::cout);
    // The language is set before the first command of the script; if that fails, the script isn't
    // begun and the exit code is 1. A "-" reads the commands from standard input.
    if (!Settings::Text("DriveLanguage").empty()) good = driver.Obey("language");
    if (good) good = drive == "-" ? driver.Obey(std::cin) : driver.ObeyFile(drive);
  }
  app.Close();
  return good ? 0 : 1;
}
