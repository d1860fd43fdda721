/*
 * Keeps the device's options as encrypted JSON in one file. Loading resets them first, so a
 * missing file leaves the usual values, which are then written out for the next time.
 */
#include "core/device_options.hpp"

#include <nlohmann/json.hpp>

#include "core/patch/asset_path.hpp"
#include "engine/crypto.hpp"
#include "engine/files.hpp"

static fs::path File() { return ZKAssetPath::downloadTargetZelvworks() / "option.json"; }

void ZROption::LoadData() {
  optionData = {};
  auto file = ReadFile(File());
  bool read = file && Guarded("the device's options", [&] {
    ReadValue(ReadJson(AESENC::AESEncrypt().AESDecrypt256(*file, key.value)), optionData);
  });
  if (!read) SaveData();
}
void ZROption::SaveData() const {
  Json json;
  WriteValue(json, optionData);
  // The folder may not exist yet at the first save.
  fs::create_directories(File().parent_path());
  WriteFile(File(), AESENC::AESEncrypt().AESEncrypt256(json.dump(), key.value));
}

static const Registered<ZROption> registered("ZROption");
