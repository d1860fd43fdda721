// Feeds the readers with whatever a hostile server or a damaged file may hold. Build the target "fuzz" of the
// preset sanitize, then run build/sanitize/fuzz -max_total_time=600 -max_len=4096
#include <cstddef>

#include "engine/base64.hpp"
#include "model/json.hpp"
#include "model/records.hpp"
#include "model/table_file.hpp"

namespace {

template <class F>
void Try(F&& read) {
  try { read(); } catch (const CodecError&) {}
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  if (size < 2) return 0;
  auto types = AllRecordTypes();
  auto& type = *types[(data[0] << 8 | data[1]) % types.size()];
  std::string_view input(reinterpret_cast<const char*>(data) + 2, size - 2);
  Try([&] {
    auto record = Decode(type, input);
    auto bytes = Encode(record);
    if (Encode(Decode(type, bytes)) != bytes) __builtin_trap();  // what was read must survive
    ToJson(record);
  });
  Try([&] {
    bool holds = HoldsTable(type, input);
    if (ReadTable(type, input).Present() != holds) __builtin_trap();
  });
  Try([&] { FromJson(type, input); });
  engine::FromBase64(input);
  return 0;
}
