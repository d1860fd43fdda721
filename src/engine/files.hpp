#pragma once
// Files that matter: paths that stay inside their folder, and writes that are whole or not at all.
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

namespace fs = std::filesystem;

// root/relative; none for an absolute path, "..", or anything else that would leave the root.
std::optional<fs::path> SafeJoin(const fs::path& root, std::string_view relative);

std::optional<std::string> ReadFile(const fs::path& path);
enum class Access { Everyone, OwnerOnly };
// Writes a new file beside the old one and renames it, so that a broken write loses nothing.
bool WriteFile(const fs::path& path, std::string_view content, Access access = Access::Everyone);

}  // namespace engine
