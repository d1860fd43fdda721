#pragma once
// Small settings of this device, by exact name. They are kept in memory and written soon after a
// change and on exit, to a file that only its owner can read.
#include <string>
#include <string_view>

namespace engine::Prefs {

void Open(const std::string& file);    // a damaged file is kept aside and reported
void Save();                           // now, if anything changed

bool Has(std::string_view name);
int GetInt(std::string_view name, int fallback = 0);
std::string GetString(std::string_view name, std::string_view fallback = {});
void SetInt(std::string_view name, int value);
void SetString(std::string_view name, std::string_view value);
void Delete(std::string_view name);
void DeleteAll();

}  // namespace engine::Prefs
