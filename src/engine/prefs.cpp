/*
 * Holds the settings in one sorted map and lets a flag and a time decide when the file is written.
 * Open fills the map and, the first time, adds a check to the Draw phase and a save on exit. The
 * setters go through Change, which raises the flag; Save writes the whole map and lowers it.
 */
#include "engine/prefs.hpp"

#include <map>
#include <nlohmann/json.hpp>

#include "engine/kept_file.hpp"
#include "engine/loop.hpp"
#include "engine/time.hpp"

namespace engine::Prefs {

namespace {
using Json = nlohmann::json;
std::map<std::string, Json, std::less<>> values;
std::string path;
bool changed;
double changedAt;

void Change(std::string_view name, Json value) {
  auto at = values.find(name);
  if (at != values.end() && at->second == value) return;
  if (at != values.end()) at->second = std::move(value);
  else values.emplace(name, std::move(value));
  // The time is set only when the flag was down, so a steady run of changes cannot put the write
  // off: changes at 10.0 and 10.4 seconds are both due from 10.5 on.
  if (!std::exchange(changed, true)) changedAt = Clock::Real();
}
const Json* Find(std::string_view name) {
  auto at = values.find(name);
  return at == values.end() ? nullptr : &at->second;
}
}  // namespace

void Open(const std::string& file) {
  bool first = path.empty();
  path = file;
  values.clear();
  changed = false;
  // Text that is no JSON gives a discarded value instead of an exception, and is_object() turns
  // that down too.
  auto read = [](const std::string& text) { return Json::parse(text, nullptr, false); };
  if (auto text = ReadKept(file, [&](auto& one) { return read(one).is_object(); })) {
    auto json = read(*text);
    for (auto& [name, value] : json.items()) values[name] = value;
  }
  if (!first) return;
  Loop::Add(Loop::Phase::Draw, [] { if (changed && Clock::Real() - changedAt >= 0.5) Save(); });
  Loop::AtExit(Save);
}
void Save() {
  if (!changed || path.empty()) return;
  Json json = Json::object();
  for (auto& [name, value] : values) json[name] = value;
  // Invalid UTF-8 is replaced because dump would otherwise throw. After a failed write the flag
  // stays up and the half second starts again, so the next try does not come with the very next
  // frame.
  if (WriteKept(path, json.dump(1, ' ', false, Json::error_handler_t::replace))) changed = false;
  else changedAt = Clock::Real();
}

bool Has(std::string_view name) { return Find(name); }
int GetInt(std::string_view name, int fallback) {
  auto* value = Find(name);
  return value && value->is_number_integer() ? value->get<int>() : fallback;
}
std::string GetString(std::string_view name, std::string_view fallback) {
  auto* value = Find(name);
  return value && value->is_string() ? value->get<std::string>() : std::string(fallback);
}
void SetInt(std::string_view name, int value) { Change(name, value); }
void SetString(std::string_view name, std::string_view value) { Change(name, value); }
void Delete(std::string_view name) {
  auto at = values.find(name);
  if (at == values.end()) return;
  values.erase(at);
  if (!std::exchange(changed, true)) changedAt = Clock::Real();
}
void DeleteAll() {
  if (values.empty()) return;
  values.clear();
  changed = true;
}

}  // namespace engine::Prefs
