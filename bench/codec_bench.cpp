// The codec beside msgpack-cxx on the same bytes. Run: build/release/benchmarks --benchmark_filter=Table\|Login
#include <benchmark/benchmark.h>

#define MSGPACK_NO_BOOST
#include <msgpack.hpp>

#include "client.hpp"
#include "model/json.hpp"
#include "model/table_file.hpp"

namespace {

// The same records as a user of that library would write them.
struct Pet {
  std::int32_t petID, petType, statGroup, petStatType, AccountStatType;
  std::int64_t AccountStatVal, StatBoostItemType, StatBoostItemValue, FusionMaterialType, FusionMaterialValue,
      FusionResult;
  std::string assetPath, prefabName, equipSound;
  std::int32_t enhanceMinuteTime;
  // MSGPACK_DEFINE packs the members as an array by position, without their names, so this order
  // has to match the order in which WriteTable lays out a PetInfoScript. Two swapped members of
  // the same type would still unpack, with their values in the wrong places.
  MSGPACK_DEFINE(petID, petType, statGroup, petStatType, AccountStatType, AccountStatVal, StatBoostItemType,
                 StatBoostItemValue, FusionMaterialType, FusionMaterialValue, FusionResult, assetPath, prefabName,
                 equipSound, enhanceMinuteTime);
};
// The outer array has one element, the list of rows. Each row is an allocation of its own.
struct PetTable { std::vector<std::shared_ptr<Pet>> result; MSGPACK_DEFINE(result); };
struct Item {
  std::int64_t AccountID, ItemUID;
  std::int32_t bindType;
  std::int64_t ItemType, ItemCount, UsedCount;
  std::int32_t awake, enhance;
  // msgpack-cxx reads and writes a timespec as the MessagePack timestamp extension.
  timespec limitedTime;
  std::int64_t tradeCount;
  bool lockItem;
  MSGPACK_DEFINE(AccountID, ItemUID, bindType, ItemType, ItemCount, UsedCount, awake, enhance, limitedTime, tradeCount,
                 lockItem);
};

const std::string& TableFile() {
  // Built on the first call and kept until the process ends, so the table benchmarks share the
  // same 100,000 rows.
  static const auto bytes = [] {
    auto rows = List<Ref<Record>>::Empty();
    for (int i = 0; i < 100'000; ++i) {
      auto row = New<PetInfoScript>();
      row->petID = i;
      row->statGroup = i % 40;
      row->AccountStatVal = i * 37;
      // Nine values take turns, 16'005'001 to 16'005'009: row 10 gets 16'005'002.
      row->StatBoostItemType = row->FusionMaterialType = 16'005'001 + i % 9;
      row->StatBoostItemValue = row->FusionMaterialValue = 500;
      row->FusionResult = 28'000'000 + i;
      row->assetPath = fmt::format("pet/{}", i);
      // At least 19 characters, against five in equipSound, so long and short texts both occur.
      row->prefabName = fmt::format("pet_spirit_of_the_{}", i);
      row->equipSound = "equip";
      row->enhanceMinuteTime = 60;
      rows.push_back(row);
    }
    return WriteTable(rows);
  }();
  return bytes;
}

const Ref<LoginAccountData>& Login() {
  static const auto login = [] {
    auto login = New<LoginAccountData>();
    for (int i = 0; i < 2'000; ++i) {
      auto item = New<ItemData>();
      item->AccountID = 123'456'789;
      item->ItemUID = 9'000'000'000 + i;
      item->ItemType = 3'001'000 + i;
      item->ItemCount = i % 50;
      item->enhance = i % 12;
      // The remainder keeps the day between 1 and 28: item 30 gets 3 May.
      item->limitedTime = DateTime::Of(2024, 5, 1 + i % 28);
      login->items.push_back(item);
    }
    return login;
  }();
  return login;
}

// The count is the size of one pass. Call it after the loop, when iterations() covers the whole
// run.
void Bytes(benchmark::State& state, std::size_t count) {
  state.SetBytesProcessed(state.iterations() * std::int64_t(count));
}

void TableRead(benchmark::State& state) {
  // The result is a temporary, so the time includes freeing the records as well as reading them.
  for (auto _ : state) benchmark::DoNotOptimize(ReadTable(PetInfoScript::Layout, TableFile()));
  Bytes(state, TableFile().size());
}
void TableReadOther(benchmark::State& state) {
  for (auto _ : state) {
    // Two steps are timed: unpack builds a tree of generic objects, and as() turns that into Pet
    // records.
    auto file = msgpack::unpack(TableFile().data(), TableFile().size());
    benchmark::DoNotOptimize(file->as<PetTable>());
  }
  Bytes(state, TableFile().size());
}
void TableWrite(benchmark::State& state) {
  // Read before the loop, so that only the writing is timed.
  auto rows = ReadTable(PetInfoScript::Layout, TableFile());
  for (auto _ : state) benchmark::DoNotOptimize(WriteTable(rows));
  Bytes(state, TableFile().size());
}
void TableWriteOther(benchmark::State& state) {
  // The unpacked tree dies at the end of this statement. The table outlives it because its rows
  // and strings are copies.
  auto table = msgpack::unpack(TableFile().data(), TableFile().size())->as<PetTable>();
  for (auto _ : state) {
    // A new buffer each time, so its growth from empty is part of the cost.
    msgpack::sbuffer bytes;
    msgpack::pack(bytes, table);
    benchmark::DoNotOptimize(bytes.data());
  }
  Bytes(state, TableFile().size());
}
void TableReadJson(benchmark::State& state) {
  std::string text = "[";
  // Before the first row the text is just "[", so the size test puts a comma before each row
  // except the first.
  for (auto& row : ReadTable(PetInfoScript::Layout, TableFile())) text += (text.size() > 1 ? "," : "") + ToJson(row);
  text += "]";
  for (auto _ : state) benchmark::DoNotOptimize(ReadTableJson(PetInfoScript::Layout, text));
  // This rate counts JSON text, so compare the times with TableRead, not the rates.
  Bytes(state, text.size());
}

void LoginRead(benchmark::State& state) {
  auto bytes = Encode(Login());
  for (auto _ : state) benchmark::DoNotOptimize(Decode<LoginAccountData>(bytes));
  Bytes(state, bytes.size());
}
void LoginReadOther(benchmark::State& state) {  // only the items, the rest stays as it was unpacked
  auto bytes = Encode(Login());
  for (auto _ : state) {
    auto login = msgpack::unpack(bytes.data(), bytes.size());
    // The items sit at position 20 of the packet's array. A field added before them in
    // LoginAccountData would shift them, and this index has to follow.
    benchmark::DoNotOptimize(login->via.array.ptr[20].as<std::vector<std::shared_ptr<Item>>>());
  }
  Bytes(state, bytes.size());
}
void LoginWrite(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Encode(Login()));
  // Encodes once more, outside the timing, to learn the size.
  Bytes(state, Encode(Login()).size());
}
void LoginWriteOther(benchmark::State& state) {  // only the items
  auto bytes = Encode(Login());
  auto items = msgpack::unpack(bytes.data(), bytes.size())->via.array.ptr[20].as<std::vector<std::shared_ptr<Item>>>();
  for (auto _ : state) {
    msgpack::sbuffer written;
    msgpack::pack(written, items);
    benchmark::DoNotOptimize(written.data());
  }
  Bytes(state, bytes.size());
}

BENCHMARK(TableRead)->Unit(benchmark::kMillisecond);
BENCHMARK(TableReadOther)->Unit(benchmark::kMillisecond);
BENCHMARK(TableWrite)->Unit(benchmark::kMillisecond);
BENCHMARK(TableWriteOther)->Unit(benchmark::kMillisecond);
BENCHMARK(TableReadJson)->Unit(benchmark::kMillisecond);
BENCHMARK(LoginRead)->Unit(benchmark::kMicrosecond);
BENCHMARK(LoginReadOther)->Unit(benchmark::kMicrosecond);
BENCHMARK(LoginWrite)->Unit(benchmark::kMicrosecond);
BENCHMARK(LoginWriteOther)->Unit(benchmark::kMicrosecond);

}  // namespace
