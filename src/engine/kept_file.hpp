#pragma once
// Small files that can't be had again, as the one that says who plays here. Each has a copy beside it, which takes its
// place when it is damaged, and only its owner can read them.
#include <functional>

#include "engine/files.hpp"

namespace engine {

std::optional<std::string> ReadKept(const fs::path& file, const std::function<bool(const std::string&)>& isGood);
bool WriteKept(const fs::path& file, std::string_view content);
void RemoveKept(const fs::path& file);

// Makes the folder this program's own until it ends; false: another one has it.
bool Reserve(const fs::path& folder);

}  // namespace engine
