#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/File.h"
#include "engine/Log.h"

namespace KorvGame::Engine {
namespace {

nlohmann::json values = nlohmann::json::object();
bool changed = false, failed = false;  // since it was last saved; the last time
double moved = 0;                      // when something changed, or could not be saved

std::string File() {
  return App::Get().WritableFolder() + "preferences.json";
}
// The same once more: a guest's city and what he has paid for hang on it.
std::string SecondFile() {
  return File() + ".copy";
}

// Each entry stands on a line of its own, so that damage costs no more than the lines it hits.
nlohmann::json WholeLines(const std::string& text) {
  auto found = nlohmann::json::object();
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line);) {
    if (line.ends_with(',')) line.pop_back();
    if (const auto entry = nlohmann::json::parse("{" + line + "}", nullptr, false); entry.is_object())
      found.update(entry);
  }
  return found;
}

template <class T>
T Read(const std::string& key, T fallback, bool (nlohmann::json::*is)() const noexcept) {
  auto it = values.find(key);
  return it != values.end() && ((*it).*is)() ? it->get<T>() : fallback;
}

template <class T>
void Write(const std::string& key, T value) {
  auto& old = values[key];
  if (nlohmann::json now(std::move(value)); old != now || old.type() != now.type())
    old = std::move(now), changed = true, moved = Clock::RealTime();
}

}  // namespace

bool Preferences::Has(const std::string& key) {
  return values.contains(key);
}
int Preferences::GetInt(const std::string& key, int fallback) {
  return Read(key, fallback, &nlohmann::json::is_number_integer);
}
float Preferences::GetFloat(const std::string& key, float fallback) {
  return Read(key, fallback, &nlohmann::json::is_number_float);
}
std::string Preferences::GetText(const std::string& key, const std::string& fallback) {
  return Read(key, fallback, &nlohmann::json::is_string);
}
void Preferences::SetInt(const std::string& key, int value) {
  Write(key, value);
}
void Preferences::SetFloat(const std::string& key, float value) {
  Write(key, double(value));
}
void Preferences::SetText(const std::string& key, const std::string& value) {
  Write(key, value);
}
void Preferences::Remove(const std::string& key) {
  if (values.erase(key)) changed = true, moved = Clock::RealTime();
}

void Preferences::Load() {
  const auto text = ReadFile(File()), second = ReadFile(SecondFile());
  values = nlohmann::json::parse(text.value_or(""), nullptr, false);
  changed = !values.is_object() && (text || second);
  if (values.is_object()) return;
  values = WholeLines(text.value_or(""));
  values.update(WholeLines(second.value_or("")));
  if (changed) Log::Error(File() + " is damaged; " + std::to_string(values.size()) + " entries could be saved");
}

void Preferences::Save() {
  if (!changed) return;
  moved = Clock::RealTime();
  const std::string text = values.dump(1, ' ', false, nlohmann::json::error_handler_t::replace) + '\n';
  changed = !WriteFile(File(), text) || !WriteFile(SecondFile(), text);
  if (changed && !failed) Log::Error("Can't write " + File());
  failed = changed;
}

void Preferences::SaveLater() {
  if (changed && Clock::RealTime() - moved >= 1) Save();  // not while a slider still moves
}

}  // namespace KorvGame::Engine
