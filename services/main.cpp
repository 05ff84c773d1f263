// The services by themselves: korv-services --loginPort=7000 --record=frames.txt --silent=1
// While they run, lines typed in turn their switches ("silent 0") or do something at once ("drop", "kick 2").

#include <unistd.h>

#include <charconv>
#include <filesystem>
#include <iostream>
#include <iterator>
#include <sstream>

#include "services/LocalServices.h"

using namespace KorvGame::Services;

// Runs the services as a process of their own and takes orders from the command line, then from
// standard input. Options fill ServicesOptions before LocalServices is built from it, while
// switches are gathered and obeyed only once it exists. NumberOf turns an option's value into a
// number and throws for anything else, which ends the start with a message.
static int NumberOf(const std::string& option, const std::string& value) {
  int number = 0;
  const auto read = std::from_chars(value.data(), value.data() + value.size(), number);
  // The whole value must be read: for "12x" the reading stops at the x, which is not the closing
  // null, so it is refused.
  if (read.ec == std::errc() && !*read.ptr) return number;
  throw std::invalid_argument("can't obey " + option + "; docs/services.md lists the options");
}

int main(int count, char** arguments) try {
  ServicesOptions options{.loginPort = 7000, .gamePort = 7001, .chargePort = 7002, .keepsFrames = false};
  const std::map<std::string, int*> numbers = {
      {"loginPort", &options.loginPort}, {"gamePort", &options.gamePort}, {"chargePort", &options.chargePort}};
  const std::map<std::string, std::string*> texts = {{"address", &options.address},
                                                     {"version", &options.version},
                                                     {"hot", &options.hotFolder},
                                                     {"record", &options.recordFile},
                                                     {"tables", &options.tableFolder}};
  // Found from the program's own place, so the folder it is started in doesn't matter. The
  // "tables" option can still replace it below.
  options.tableFolder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../content/data/";
  if (const char* salt = std::getenv("KORV_LOGIN_SALT")) options.salt = salt;

  // The guide's default stands first, so a --guide=0 is obeyed after it.
  std::vector<std::pair<std::string, int>> switches{{"guide", 1}};
  for (int i = 1; i < count; ++i) {
    const std::string argument = arguments[i];
    const size_t equals = argument.find('=');
    // The first two characters are dropped as the dashes: "--silent=1" gives "silent".
    const std::string name = argument.substr(0, equals).erase(0, 2);
    // Without an equals sign the next argument is the value and is skipped as an option. If there
    // is none the value is empty, which NumberOf refuses.
    const std::string value = equals == argument.npos ? (++i < count ? arguments[i] : "") : argument.substr(equals + 1);
    if (auto text = texts.find(name); text != texts.end())
      *text->second = value;
    else if (auto number = numbers.find(name); number != numbers.end())
      *number->second = NumberOf(argument, value);
    else
      switches.emplace_back(name, NumberOf(argument, value));
  }
  // An empty name passes, and any other must be an existing folder before the services start.
  for (const std::string& folder : {options.hotFolder, options.tableFolder})
    if (!folder.empty() && !std::filesystem::is_directory(folder))
      throw std::system_error(std::make_error_code(std::errc::not_a_directory), folder);

  LocalServices services(options);
  auto obey = [&](const std::string& word, const std::vector<int>& numbers) {
    const std::string failure = services.Obey(word, numbers);
    if (!failure.empty()) std::cerr << failure << "\n";
    return failure.empty();
  };
  // A switch that fails here ends the program, while a typed one only prints why.
  for (auto& [name, value] : switches)
    if (!obey(name, {value})) return 1;
  std::cout << "Login service " << services.LoginAddress() << ", game server " << services.GamePort()
            << ", charge server " << services.ChargePort() << std::endl;

  for (std::string line, name; std::getline(std::cin, line);) {
    std::istringstream words(line);
    // Numbers are read up to the first word that isn't one: "kick 2" passes {2}, "drop" an empty
    // list. Blank lines do nothing.
    if (words >> name) obey(name, {std::istream_iterator<int>(words), {}});
  }
  // A handled signal makes pause return, so it is called again; leaving main would end the
  // services.
  for (;;) pause();  // no terminal: until the process is ended
} catch (const std::exception& wrong) {
  std::cerr << wrong.what() << "\n";
  return 1;
}
