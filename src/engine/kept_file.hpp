#pragma once
// Files that can't be had again, as the one that says who plays here. Each has a copy beside it, which takes its
// place when it is damaged, and only its owner can read them.
#include <functional>
#include <memory>

#include "engine/files.hpp"

namespace engine {

// None when there is none. One that is there and can't be read, as another user's, throws: nobody may begin anew then.
std::optional<std::string> ReadKept(const fs::path& file, const std::function<bool(const std::string&)>& isGood);
bool WriteKept(const fs::path& file, std::string_view content);
void RemoveKept(const fs::path& file);

// Makes a file this program's own for as long as the result is held; null: another program has it.
std::shared_ptr<const int> Reserve(const fs::path& file);

}  // namespace engine
