// The services by themselves: korv-services --loginPort=7000 --record=frames.txt --silent=1
// While they run, lines typed in turn their switches ("silent 0") or do something at once ("drop", "kick 2").

#include <unistd.h>

#include <filesystem>
#include <iostream>
#include <iterator>
#include <sstream>

#include "services/LocalServices.h"

using namespace KorvGame::Services;

int main(int count, char** arguments) try {
  ServicesOptions options{.loginPort = 7000, .gamePort = 7001, .chargePort = 7002, .keepsFrames = false};
  const std::map<std::string, int*> numbers = {
      {"loginPort", &options.loginPort}, {"gamePort", &options.gamePort}, {"chargePort", &options.chargePort}};
  const std::map<std::string, std::string*> texts = {{"address", &options.address},
                                                     {"version", &options.version},
                                                     {"hot", &options.hotFolder},
                                                     {"record", &options.recordFile},
                                                     {"tables", &options.tableFolder}};
  options.tableFolder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../content/data/";
  if (const char* salt = std::getenv("KORV_LOGIN_SALT")) options.salt = salt;

  std::vector<std::pair<std::string, int>> switches{{"guide", 1}};
  for (int i = 1; i < count; ++i) {
    const std::string argument = arguments[i];
    const size_t equals = argument.find('=');
    const std::string name = argument.substr(0, equals).erase(0, 2);
    const std::string value = equals == argument.npos ? (++i < count ? arguments[i] : "") : argument.substr(equals + 1);
    if (auto text = texts.find(name); text != texts.end())
      *text->second = value;
    else if (auto number = numbers.find(name); number != numbers.end())
      *number->second = std::atoi(value.c_str());
    else
      switches.emplace_back(name, std::atoi(value.c_str()));
  }

  LocalServices services(options);
  auto obey = [&](const std::string& word, const std::vector<int>& numbers) {
    if (const std::string failure = services.Obey(word, numbers); !failure.empty()) std::cerr << failure << "\n";
  };
  for (auto& [name, value] : switches) obey(name, {value});
  std::cout << "Login service " << services.LoginAddress() << ", game server " << services.GamePort()
            << ", charge server " << services.ChargePort() << std::endl;

  for (std::string line, name; std::getline(std::cin, line);) {
    std::istringstream words(line);
    if (words >> name) obey(name, {std::istream_iterator<int>(words), {}});
  }
  for (;;) pause();  // no terminal: until the process is ended
} catch (const std::system_error& wrong) {
  std::cerr << wrong.what() << "\n";
  return 1;
}
