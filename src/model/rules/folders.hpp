#pragma once
// Copying and removing folders. What the file system refuses is thrown as std::filesystem::filesystem_error.
#include "client.hpp"

namespace ExtendedHelper {

// Overwrites nothing; refuses a target inside the source.
void CopyDirectory(const fs::path& source, const fs::path& target);
void RemoveFile(const fs::path& path);
void RemoveDirectory(const fs::path& path);

// Removes the files and folders below `target` that a text file lists, one a line. Lines with "~" and
// empty ones are passed over, paths that leave the folder are refused. False when it couldn't go on.
bool RemoveFileFromList(const fs::path& target, const fs::path& listFile);

}  // namespace ExtendedHelper
