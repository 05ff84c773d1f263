#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/Log.h"

namespace KorvGame::Engine {
namespace {

nlohmann::json values = nlohmann::json::object();
bool changed = false;
double saved = 0;

std::string File() {
  return App::Get().WritableFolder() + "preferences.json";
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
    old = std::move(now), changed = true;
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
  changed |= values.erase(key) > 0;
}

void Preferences::Load() {
  std::ifstream in(File());
  values = nlohmann::json::parse(in, nullptr, false);
  if (!values.is_object()) values = nlohmann::json::object();
  changed = false;
}

void Preferences::Save() {
  if (!changed) return;
  changed = false, saved = Clock::RealTime();
  const std::string file = File(), fresh = file + ".new";
  {
    std::ofstream out(fresh);
    out << values.dump(1, ' ', false, nlohmann::json::error_handler_t::replace) << '\n';
    if (!out.flush()) return Log::Error("Can't write " + fresh);
  }
  std::error_code error;
  std::filesystem::rename(fresh, file, error);
  if (error) Log::Error("Can't write " + file + ": " + error.message());
}

void Preferences::SaveLater() {
  if (changed && Clock::RealTime() - saved >= 1) Save();
}

}  // namespace KorvGame::Engine
