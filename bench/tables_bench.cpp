// The load of a full-size world from its bundles, and what the tables answer afterwards.
// Run: build/release/benchmarks --benchmark_filter=Tables
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <random>
#include <thread>

#include "client.hpp"
#include "core/managers.hpp"
#include "core/text_assets.hpp"
#include "engine/assets/bundle.hpp"
#include "model/table_file.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/tables/indexes.hpp"
#include "state/tables/load.hpp"

namespace {

// Writes a made-up world of tables into bundles in a temporary folder, then times how DataManager
// loads them and how it finds an item. World creates the files and removes them again, and Assets
// hands their contents to the loader through Managers. The load benchmark empties the tables and
// indexes after each pass, so that the next one starts from nothing. Besides the time it reports
// the rows, the size of the files and the memory that the loaded tables hold.
constexpr int Rows = 300'000;

// Values as tables have them: the first field tells rows apart, a third of the others is 0, items are
// named by eight digits, and texts are paths.
class World {
 public:
  World() {
    std::map<std::string, std::map<std::string, std::string>> bundles;
    auto tables = TablesInLoadOrder();
    double weights = 0;
    // The weights are summed first because each table's share of Rows depends on the total.
    for (std::size_t i = 0; i < tables.size(); ++i) weights += Weight(i);
    for (std::size_t i = 0; i < tables.size(); ++i) {
      // Cutting off the fraction and adding one gives each table at least one row. The total
      // therefore ends a little above Rows, by no more than one row a table.
      auto bytes = WriteTable(Table(*tables[i], int(Rows * Weight(i) / weights) + 1));
      fileBytes += bytes.size();
      bundles[tables[i]->bundle][tables[i]->file + std::string(".bytes")] = std::move(bytes);
    }
    // An empty JSON list lets the loader find these files without adding rows.
    for (auto* table : DataManager::JsonTables()) bundles[table->bundle][table->file + std::string(".json")] = "[]";
    for (auto& [name, assets] : bundles) WriteBundle(folder / name / "root", name, assets);
  }
  ~World() { fs::remove_all(folder); }

  const fs::path folder = fs::temp_directory_path() / Random::NewGuid();
  std::size_t fileBytes = 0;

 private:
  // Few are large.
  static double Weight(std::size_t table) { return 1 / (1 + double(table * 37 % 418) / 12); }

  List<Ref<Record>> Table(const TableBase& table, int count) {
    auto rows = List<Ref<Record>>::Empty();
    for (int i = 1; i <= count; ++i) {
      auto row = table.rowType.make();
      // Only the first field receives the row number. Rows count from 1 because Fill takes an id
      // of 0 to mean an ordinary field.
      for (auto& field : table.rowType.fields) Fill(*row, field, &field == table.rowType.fields.data() ? i : 0);
      rows.push_back(row);
    }
    return rows;
  }
  void Fill(Record& row, const Field& field, int id) {
    // For a first field the test stops at !id, so no random number is drawn and the value cannot
    // become 0 here.
    bool zero = !id && random_() % 3 == 0;
    std::string_view name = field.name;
    switch (field.type.kind) {
      case FieldKind::Enum:
        FieldOf<std::int32_t>(row, field) = name == "missionType" ? 2 : id ? id : int(random_() % 10);
        break;
      case FieldKind::Int32:
        // As a first field, skillID is shared by three rows: ids 1 to 3 give 1, and 4 to 6 give 2.
        // Elsewhere it lies between 1 and 100.
        FieldOf<std::int32_t>(row, field) = name == "skillID" ? (id ? (id + 2) / 3 : int(random_() % 100 + 1))
                                            : id              ? id
                                            : zero            ? 0
                                                              : int(random_() % 60'000);
        break;
      case FieldKind::Int64:
      case FieldKind::UInt64:
        // Unsigned fields are written through the signed type too; the values are positive, so the
        // bits are the same. Row 5 gets 3'000'005 as its first field.
        FieldOf<std::int64_t>(row, field) = id     ? 3'000'000 + id
                                            : zero ? 0
                                                   : 6'000'000 + std::int64_t(random_() % 1'000'000);
        break;
      case FieldKind::Text: FieldOf<Text>(row, field) = fmt::format("unit/portrait_{}", random_() % 1000); break;
      default: break;
    }
  }
  // The fixed seed gives the same world in each run.
  std::mt19937 random_{1};
};

// Serves as the loader's TextAssets for as long as it lives: the constructor registers it and the
// destructor takes it out again.
struct Assets final : TextAssets {
  explicit Assets(fs::path folder) : folder(std::move(folder)) { Managers::Set<TextAssets>(this); }
  ~Assets() { Managers::Set<TextAssets>(nullptr); }
  // There is no co_await in here, so the answer does not wait for a later frame.
  Task<std::optional<std::string>> LoadTextAsset(std::string bundle, std::string asset) override {
    auto& open = bundles[bundle];
    // A bundle is opened at its first request and kept for the next assets from it.
    if (!open) open = Bundle::Open(folder / bundle / "root");
    co_return open && open->Has(asset) ? std::optional(open->File(asset)) : std::nullopt;
  }
  fs::path folder;
  std::map<std::string, Ref<Bundle>> bundles;
};

// Adds the blocks that malloc maps separately to those in its heap, as large blocks would be
// missing from the first figure.
double MegabytesInUse() {
  auto use = mallinfo2();
  return double(use.uordblks + use.hblkhd) / 1e6;
}

void TablesLoadFromBundles(benchmark::State& state) {
  std::optional<World> world;
  // Its records leave no spare memory behind for those that count.
  std::thread([&] { world.emplace(); }).join();
  std::size_t rows = 0;
  double used = 0;
  for (auto _ : state) {
    Assets assets(world->folder);
    auto before = MegabytesInUse();
    auto load = DataManager::LoadScript();
    // No frame runs in this benchmark, so a load that had to wait would not go on. It has to be
    // finished when the call returns.
    if (!load.Done() || load.Failure())
      return state.SkipWithError(load.Failure() ? Describe(load.Failure()).c_str() : "it waits");
    state.PauseTiming();
    // The open bundles go first, so that the difference below does not count them.
    assets.bundles.clear();
    used = std::max(used, MegabytesInUse() - before);
    rows = 0;
    for (auto* table : TablesInLoadOrder()) {
      rows += table->Count();
      // Without this and the reset of the indexes, the next pass would start with the old records
      // in memory.
      table->Replace(List<Ref<Record>>::Empty());
    }
    DataManager::indexes = {};
    state.ResumeTiming();
  }
  state.counters["rows"] = double(rows);
  state.counters["filesMB"] = double(world->fileBytes) / 1e6;
  state.counters["memoryMB"] = used;
}
BENCHMARK(TablesLoadFromBundles)->Unit(benchmark::kMillisecond)->Iterations(5);

void TablesFindAnItem(benchmark::State& state) {
  auto items = List<Ref<ItemInfoScript>>::Empty();
  for (int i = 0; i < 20'000; ++i) {
    auto item = New<ItemInfoScript>();
    item->ItemType = 3'000'000 + i * 7;
    items.push_back(item);
  }
  Tables().ItemInfo.Replace(items);
  std::int64_t i = 0;
  // The step is one more than a multiple of 7 and the ids lie 7 apart, so one lookup in seven
  // finds an item. The first asks for 3'007'001 and misses; the seventh asks for 3'049'007 and
  // hits.
  for (auto _ : state) benchmark::DoNotOptimize(DataManager::GetItemInfoScriptData(3'000'000 + (i += 7'001) % 140'000));
  Tables().ItemInfo.Clear();
}
BENCHMARK(TablesFindAnItem);

}  // namespace
