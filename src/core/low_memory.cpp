/*
 * Reads the memory figures every ten seconds of real time and, when they are short, lowers the
 * unload option and releases unused assets.
 */
#include "core/low_memory.hpp"

#include "core/assets/asset.hpp"
#include "core/option.hpp"

void LowMemory::Watch(Component& owner) {
  Every(10, &owner, [] { if (IsShort(ReadFile("/proc/meminfo").value_or(""))) LetGo(); }, FirstTick::AfterInterval, Ticks::Real);
}

bool LowMemory::IsShort(const std::string& memory) {
  auto amount = [&](const char* name) {
    auto at = memory.find(name);
    return at == memory.npos ? 0 : std::strtoull(memory.c_str() + at + std::strlen(name), nullptr, 10);
  };
  // Multiplied, as a division would round: 700000 of 16000000 gives 14000000, which is short. An
  // unreadable file gives 0 < 0, which isn't.
  return amount("MemAvailable:") * 20 < amount("MemTotal:");
}

void LowMemory::LetGo() {
  Managers::Option().DowngradeAssetUnloadOption();
  ZKAsset::ReleaseReference();
  Bundle::ReleaseUnused();
}
