/*
 * Packs a bundle's assets into one zip file and keeps the bundle's name as the archive's comment.
 */
#include <zip.h>

#include "engine/assets/bundle.hpp"

namespace engine {

void WriteBundle(const fs::path& file, const std::string& name, const std::map<std::string, std::string>& assets) {
  constexpr time_t Written = 1'000'000'000;  // always the same, so that equal content is equal
  if (file.has_parent_path()) fs::create_directories(file.parent_path());
  int failure = 0;
  auto* zip = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &failure);
  if (!zip) throw std::runtime_error(file.string() + " cannot be written");
  zip_set_archive_comment(zip, name.data(), zip_uint16_t(name.size()));
  for (auto& [asset, content] : assets) {
    // The source borrows the string without copying it, and libzip reads it in zip_close, so
    // `assets` must stay unchanged until then.
    auto index = zip_file_add(zip, asset.c_str(), zip_source_buffer(zip, content.data(), content.size(), 0),
                              ZIP_FL_ENC_UTF_8);
    if (index < 0) continue;  // zip_close fails then
    zip_file_set_mtime(zip, zip_uint64_t(index), Written, 0);
    // PNG and Ogg are compressed already; deflating them again costs time and gains next to
    // nothing.
    bool packed = asset.ends_with(".png") || asset.ends_with(".ogg");
    zip_set_file_compression(zip, zip_uint64_t(index), packed ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 1);
  }
  if (zip_close(zip) == 0) return;
  // The text is copied first, because zip_discard frees the archive and its error with it.
  std::string why = zip_strerror(zip);
  zip_discard(zip);
  throw std::runtime_error(file.string() + " cannot be written: " + why);
}

}  // namespace engine
